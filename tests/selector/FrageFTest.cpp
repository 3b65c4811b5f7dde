#include "selector/FrageF.h"

#include "GridText.h"
#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"
#include "platform/grid/GridModel.h"
#include "selector/Fragenbaum.h"

#include <QAction>

class FrageFTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void leadsToAnArticle();
    void showsWhatIsExcluded();
    void offersAccessories();
    void takesKeysWithoutQuestions();
};

/// The sample office, its selector, and what stands for the open document.
struct Auswahlfenster : WorkingOffice {
    Angebotsartikel artikel;
    QPointer<FrageF> fenster;
    Tree *baum, *fragen, *zubehoer;
    Grid* liste;

    explicit Auswahlfenster(const char* im_Angebot = "", bool Zubehörmodus = false)
        : WorkingOffice(usualDialect(), true) {
        if (*im_Angebot)
            artikel.Abgleich_Angebotsartikel({id(im_Angebot)});
        fenster = new FrageF(artikel, Zubehörmodus);
        fenster->open();
        baum = findControl<Tree>(fenster, "TreeL");
        fragen = findControl<Tree>(fenster, "Tree_Fragen");
        zubehoer = findControl<Tree>(fenster, "Tree_zubehör");
        liste = findControl<Grid>(fenster, "Artikel_Grid");
    }
    ~Auswahlfenster() { delete fenster; }

    static qint64 id(const char* Matchcode) {
        return number(QString("Select Artikel_id from Artikel where Matchcode='%1'").arg(Matchcode));
    }
    void antworten(const char* key) const { Q_EMIT fragen->taken(fragen->node(key)); }
    void Los() const { findControl<QPushButton>(fenster, "Command2")->click(); }
    void waehlen(const QString& key) const {
        QVERIFY(baum->select(key));
        Q_EMIT baum->chosen(baum->node(key));
    }
    QString kennzeichen(const QString& key) const {
        const TreeNode node = baum->node(key);
        return node.bold ? "bold" : node.italic ? "italic" : "";
    }
    QString Zubehoer() const {
        QStringList nummern;
        for (const QString& gruppe : zubehoer->children("*"))
            for (const QString& artikel_key : zubehoer->children(gruppe))
                nummern << zubehoer->node(artikel_key).text.section(u' ', 0, 0);
        return nummern.join(u' ');
    }
};

void FrageFTest::leadsToAnArticle() {
    Auswahlfenster auswahl;
    QCOMPARE(auswahl.kennzeichen("V02"), "italic"); // nobody has asked for heating
    auswahl.antworten("F1.11.111");                 // gas
    auswahl.antworten("F1.12.123");                 // 14 to 19 kW
    QCOMPARE(auswahl.fragen->node("F1").picture, "ja");
    QCOMPARE(auswahl.kennzeichen("V02"), "italic");
    auswahl.Los();
    QCOMPARE(auswahl.kennzeichen("V02") + auswahl.kennzeichen("V01"), "bolditalic");
    auswahl.waehlen("V02.1");
    QCOMPARE(gridText(*auswahl.liste, {"matchcode", "VK_Liste"}), "KE119|3085,6/");

    QSignalSpy aufnehmen(auswahl.fenster, &FrageF::Aufnehmen);
    auswahl.dialogs.answer(Answer::No);
    auswahl.dialogs.answer(Answer::Yes);
    Q_EMIT auswahl.liste->taken(1, 1);
    QTest::keyClick(auswahl.liste, Qt::Key_Return);
    QCOMPARE(auswahl.dialogs.asked(), QStringList(2, "Als Position ins Angebot aufnehmen"));
    QCOMPARE(aufnehmen.size(), 1);
    QCOMPARE(aufnehmen[0][0].toLongLong(), auswahl.id("KE119"));

    // A second click on the pane's button
    auswahl.artikel.Abgleich_Angebotsartikel({auswahl.id("KE119")});
    auswahl.dialogs.answer(Answer::No);
    findControl<QPushButton>(auswahl.fenster, "cmd_Speichernpos")->click();
    QCOMPARE(auswahl.dialogs.asked().last(), "Der Artikel steht schon im Angebot.\rNoch einmal aufnehmen?");
    QCOMPARE(aufnehmen.size(), 1);
}

void FrageFTest::showsWhatIsExcluded() {
    Auswahlfenster auswahl("KE125");
    auswahl.artikel.umschalten(auswahl.id("KE125"));
    for (QAction* eintrag : auswahl.fenster->findChildren<QAction*>("mnu_ansicht(4)"))
        eintrag->trigger();
    auswahl.antworten("F1.13.131"); // water is heated in the boiler
    auswahl.waehlen("V02.1");
    const auto* zeilen = qobject_cast<GridModel*>(auswahl.liste->model());
    QString waehlbar;
    for (int zeile = 1; zeile <= auswahl.liste->rowCount(); ++zeile)
        if (!zeilen->isItalic(zeile, 1))
            waehlbar += auswahl.liste->text(zeile, "matchcode") + ' ';
    QCOMPARE(waehlbar, "KE125K WP1H ");
    QVERIFY(auswahl.liste->rowCount() > 10);

    // What is switched off stays in the document, also when something else takes its place.
    int ersatz = 1;
    while (auswahl.liste->text(ersatz, "matchcode") != "KE125K")
        ++ersatz;
    auswahl.dialogs.answer(Answer::No);
    Q_EMIT auswahl.liste->taken(ersatz, 1);
    QVERIFY(auswahl.dialogs.asked().last().contains("KE125 Gas"));

    auswahl.liste->setCurrent(5);
    auswahl.Los();
    QCOMPARE(auswahl.liste->currentRow(), 5);
}

void FrageFTest::offersAccessories() {
    Auswahlfenster auswahl("HK10610", true);
    QCOMPARE(auswahl.Zubehoer(), "HV1RE MH-HK MH-ABG HV1K HV1KE HV1VE HV1VD");
    auswahl.artikel.Abgleich_Angebotsartikel({auswahl.id("HK10610"), auswahl.id("HV1KE")});
    auswahl.waehlen("Z"); // one head is enough
    QCOMPARE(auswahl.Zubehoer(), "HV1RE MH-HK MH-ABG HV1VE HV1VD");
    const QString kopf = QString("Z.%1").arg(auswahl.id("HV1KE"));
    Q_EMIT auswahl.baum->taken(auswahl.baum->node(kopf)); // switched off
    QCOMPARE(auswahl.kennzeichen(kopf), "italic");
    auswahl.waehlen("Z");
    QCOMPARE(auswahl.Zubehoer(), "HV1RE MH-HK MH-ABG HV1K HV1KE HV1VE HV1VD");

    // One comes, for however many.
    const qint64 heizkoerper = auswahl.id("HK10610");
    auswahl.artikel.Abgleich_Angebotsartikel({heizkoerper}, {{heizkoerper, 5}});
    const QString gruppe = auswahl.zubehoer->children("*").value(0);
    auswahl.dialogs.answer(Answer::No);
    Q_EMIT auswahl.zubehoer->taken(auswahl.zubehoer->node(auswahl.zubehoer->children(gruppe).value(0)));
    QVERIFY(auswahl.dialogs.asked().last().contains("mit der Anzahl 5."));
}

void FrageFTest::takesKeysWithoutQuestions() {
    WorkingOffice office;
    Fragenbaum baum;
    baum.Laden_Fragenbaum();
    QTest::keyClick(&baum, Qt::Key_Space);
    QVERIFY(!baum.selected());
}

REGISTER_TEST(FrageFTest)
#include "FrageFTest.moc"
