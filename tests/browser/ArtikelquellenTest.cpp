#include "browser/Artikelquellen.h"

#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"
#include "articles/Datanorm_eigenschaft.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

class ArtikelquellenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void leadsToArticles();
    void opensWhatIsNoArticle();
};

namespace {
/// The tree in a window, with what it has asked for.
struct Quellenbuero : WorkingOffice {
    Quellenbuero() : WorkingOffice(usualDialect(), true) {
        (new QVBoxLayout(&fenster))->addWidget(quellen = new Artikelquellen);
        quellen->Laden_Katalogbaum("aktuelle Preisliste");
        baum = findControl<Tree>(&fenster, "tree_left");
        on(quellen, &Artikelquellen::Aufnehmen, quellen, [this](const QList<qint64>& ids) {
            for (const qint64 id : ids)
                gewollt << "+"
                               + rows("Select Matchcode from Artikel where Artikel_id="
                                      + QString::number(id));
        });
        on(quellen, &Artikelquellen::Menge_getippt, quellen,
           [this](const QKeyEvent* taste) { gewollt << taste->text() + "x"; });
        on(quellen, &Artikelquellen::Artikel_gewaehlt, quellen, [this] { gewollt << "?"; });
        on(quellen, &Artikelquellen::Eingabe_Sonderposition, quellen, [this] { gewollt << "Eingabe"; });
        fenster.resize(400, 600);
        fenster.show();
        if (!QTest::qWaitForWindowActive(&fenster))
            qFatal("The window does not get the focus");
        quellen->setFocus();
    }

    QWidget fenster;
    Artikelquellen* quellen;
    Tree* baum;
    QStringList gewollt;

    /// Goes there from where the tree stands, opening what is on the way.
    void gehen(const QStringList& texte) const {
        for (const QString& text : texte) {
            QString ziel;
            for (const QString& key : baum->children(baum->selected().key))
                if (baum->node(key).text.contains(text))
                    ziel = key;
            QVERIFY2(baum->select(ziel), qPrintable(text));
            if (baum->node(ziel).openable)
                taste(Qt::Key_Return);
        }
    }
    static void taste(Qt::Key key) { QTest::keyClick(QApplication::focusWidget(), key); }
    QString hauptknoten() const {
        QStringList texte;
        for (const QString& key : baum->children({}))
            texte << baum->node(key).text;
        return texte.join(u'|');
    }
};
} // namespace

void ArtikelquellenTest::leadsToArticles() {
    Quellenbuero buero;
    QCOMPARE(buero.hauptknoten(),
             "Preisliste|Leistungen|Pakete|Eingabe|Suchen|Zubehör|Liefersortimente|Legende");
    buero.gehen({"Sanitär", "Waschtische", "Waschtische Liva", "WT150"});
    buero.taste(Qt::Key_Return);
    buero.taste(Qt::Key_4); // of it
    buero.baum->select("L");
    buero.taste(Qt::Key_Return);
    buero.taste(Qt::Key_4);
    buero.gehen({"WT", "WT1", "WT155"});
    Q_EMIT buero.baum->taken(buero.baum->selected());
    QCOMPARE(buero.gewollt.join(u' '), "+WT150/ 4x +WT155/");

    // Who comes back to it sees what there is by now.
    buero.run("Update Artikel set Kurztext='Neu' where Matchcode='WT155'");
    buero.quellen->Laden_Katalogbaum("aktuelle Preisliste");
    QCOMPARE(buero.baum->selected().text, "WT155 - Neu");

    // The other price list, too.
    buero.quellen->Laden_Katalogbaum("Sonstige", "Sonstige");
    QCOMPARE(buero.hauptknoten(), "Preisliste|Eingabe|Suchen|Liefersortimente|Legende");
}

void ArtikelquellenTest::opensWhatIsNoArticle() {
    Quellenbuero buero;
    const auto pane = [&] {
        const auto* fenster = buero.fenster.findChild<Datanorm_eigenschaft*>();
        return fenster && fenster->isVisible() ? fenster->windowTitle() : QString();
    };
    // On its way the keyboard opens nothing, but shows articles.
    buero.baum->select("P");
    buero.taste(Qt::Key_Down);
    QCOMPARE(buero.baum->selected().text, "Eingabe");
    QTest::qWait(600);
    QCOMPARE(buero.gewollt, QStringList());
    buero.taste(Qt::Key_Return);
    buero.baum->select("L");
    buero.taste(Qt::Key_Return);
    buero.gehen({"WT", "WT1", "WT150"});
    buero.taste(Qt::Key_Down);
    QTRY_COMPARE(buero.gewollt.join(u' '), "Eingabe ?");

    buero.baum->select("Suche");
    buero.taste(Qt::Key_Return);
    QCOMPARE(pane(), "Aktuelle Preisliste");
    buero.quellen->Suche_schliessen();
    QCOMPARE(pane(), "");
    buero.baum->setFocus();
    buero.baum->select("DL");
    buero.taste(Qt::Key_Return);
    Q_EMIT buero.baum->taken(buero.baum->node("DL001"));
    QCOMPARE(pane(), "Sortiment Velbring Sanitärgroßhandel GmbH (Datanorm 001)");
    Q_EMIT buero.baum->taken(buero.baum->node("DL002"));
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Eine Datenbank mit dem Sortiment 'Ostermark Heiztechnik KG' ist nicht verfügbar!"});
    QCOMPARE(pane(), "");
}

REGISTER_TEST(ArtikelquellenTest)
#include "ArtikelquellenTest.moc"
