#include "positionpanel/Frm_ArtikelEdit.h"

#include "../lineitems/Blattbuero.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Boxes.h"
#include "platform/richtext/RichTextBox.h"
#include "platform/tree/Tree.h"

#include <QImage>
#include <QMimeData>

class Frm_ArtikelEditTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsEachKindOfRow();
    void savesIntoTheRowThatWasOpened();
    void comesBeforeLaterDecisions_data();
    void comesBeforeLaterDecisions();
    void goesWithItsRow();
    void followsAnotherNumber();
    void keepsTheCataloguesTextUntilItIsChanged();
    void entersFreePositions();
    void asksBeforeChangesAreLost();
    void storesPictures();
    void goesOnWithoutAPictureThatCannotBeStored();
    void listsTheParts();
};

namespace {

struct Panelbuero : Blattbuero {
    Panelbuero() : panel(stand, *positionen, &fenster) {
        fenster.layout()->addWidget(&panel);
        panel.show();
    }
    Frm_ArtikelEdit panel;

    template<class Control = TextBox>
    Control* im(const char* name, int index = -1) const {
        return findControl<Control>(&panel, name, index);
    }
    void eingeben(const char* name, const QString& text) const {
        im<>(name)->setFocus();
        im<>(name)->selectAll();
        QTest::keyClicks(im<>(name), text);
    }
    void druecken(const char* name, int index = -1) const { im<QPushButton>(name, index)->click(); }
    Position& position(int stelle) const { return vorgang().Positionen[stelle]; }
    QString bild(const char* name, QRgb farbe) const {
        QImage neues(40, 30, QImage::Format_RGB32);
        neues.fill(farbe);
        const QString pfad = folder() + "/" + name;
        neues.save(pfad);
        return pfad;
    }
    void ablegen(const QString& datei) const {
        QMimeData daten;
        daten.setUrls({QUrl::fromLocalFile(datei)});
        QDragEnterEvent herein({5, 5}, Qt::CopyAction, &daten, Qt::LeftButton, {});
        QCoreApplication::sendEvent(im<PictureBox>("Pos_Image"), &herein);
        QVERIFY(herein.isAccepted());
        QDropEvent los(QPointF(5, 5), Qt::CopyAction, &daten, Qt::LeftButton, {});
        QCoreApplication::sendEvent(im<PictureBox>("Pos_Image"), &los);
    }
};

} // namespace

void Frm_ArtikelEditTest::showsEachKindOfRow() {
    Panelbuero buero;
    const auto sichtbare = [&](int stelle) {
        if (!buero.panel.Bearbeiten_Position(stelle))
            return QString();
        QStringList namen = {buero.panel.findChild<Label*>()->text()};
        for (const char* name :
             {"tx_Sonderpreis", "Tx_Produkttyp", "tx_quelle(5)", "cmd_Hinterlegung(0)", "cmd_ResetPos"})
            if (findControl(&buero.panel, name)->isVisible())
                namen << name;
        return namen.join(u' ');
    };
    const auto fuellen = [&](Beleg art) {
        buero.neu(art);
        cl_EPositionen& positionen = buero.vorgang().Positionen;
        positionen.einfuegen(0, {.typ = Postyp::Titel, .Titel = "BAD", .Kurztext = "Alles für das Bad"});
        positionen.einfuegen(1, {.Nummer = "WT150", .Menge = 1});
        Artikelaufnahme(buero.stand).Suchen_Artikelnummer(1);
        positionen.Fertig();
    };
    fuellen(Beleg::Angebot);
    QCOMPARE(sichtbare(1),
             "Angebots-/Auftragsposition tx_Sonderpreis Tx_Produkttyp tx_quelle(5) cmd_Hinterlegung(0)");
    QVERIFY(buero.im<RichTextBox>("RichTextBoxP")->plain().startsWith("Waschtisch Liva 50 x 42 cm, weiß"));
    QCOMPARE(buero.im<>("Tx_Produkttyp")->toolTip(), "Bezeichnung in ausführlichem Angebot/Auftrag");
    QCOMPARE(sichtbare(0), "Titel eines Vorgangs");
    QCOMPARE(buero.im<>("tx_matchcodeneu")->text() + "|" + buero.im<>("tx_Kurztextneu")->text(),
             "BAD|Alles für das Bad");
    buero.eingeben("tx_matchcodeneu", "Bad 2");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.position(0).Titel + "|" + buero.position(0).Kurztext, "Bad 2|Alles für das Bad");

    fuellen(Beleg::Auftrag);
    QCOMPARE(sichtbare(1), "Angebots-/Auftragsposition tx_Sonderpreis Tx_Produkttyp tx_quelle(5)");
    fuellen(Beleg::Rechnung);
    QCOMPARE(sichtbare(1), "Rechnungsposition tx_Sonderpreis");
    QCOMPARE(buero.im<RichTextBox>("RichTextBoxP")->plain(), "");
}

void Frm_ArtikelEditTest::savesIntoTheRowThatWasOpened() {
    Panelbuero buero;
    buero.tippen({"", "2", "WT150", "1", "WT155", "1", "WC110"});
    buero.taste(Qt::Key_Delete);
    buero.panel.Bearbeiten_Position(1);
    buero.eingeben("tx_Kurztextneu", "Waschtisch im WC");

    // Rows move around it, and its quantity changes.
    buero.position(1).Menge = 3;
    buero.grid()->setCurrent(1);
    buero.positionen->Aufnahme_Artikel("WT160");
    buero.vorgang().Positionen.verschieben(2, 0);
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.zeilen({"Menge", "Nummer", "Kurztext"}).section(u'/', 0, 1),
             "3|WT155|Waschtisch im WC/2|WT150|Waschtisch Liva 50 x 42 cm, weiß");

    // Detailed quotations say what was typed, unless the article has a product type of its own.
    QVERIFY(buero.position(1).Produkttyp != "" && buero.position(1).Produkttyp != buero.position(1).Kurztext);
    buero.position(0).Produkttyp = buero.position(0).Kurztext;
    for (const int stelle : {0, 1}) {
        buero.panel.Bearbeiten_Position(stelle);
        buero.eingeben("tx_Kurztextneu", buero.position(stelle).Produkttyp); // passing through says nothing
        buero.im<>("tx_Kurztextneu")->selectAll();
        buero.taste(Qt::Key_Delete);
        buero.eingeben("tx_Kurztextneu", "Waschtisch im Bad");
        buero.druecken("cmd_Speichernpos");
        QCOMPARE(buero.position(stelle).Produkttyp == "Waschtisch im Bad", stelle == 0);
    }
    buero.panel.Bearbeiten_Position(0);
    buero.eingeben("Tx_Produkttyp", "Liva");
    buero.eingeben("tx_Kurztextneu", "Liva im Bad");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.position(0).Produkttyp, "Liva"); // as he has typed it
}

void Frm_ArtikelEditTest::comesBeforeLaterDecisions_data() {
    QTest::addColumn<QString>("entscheidung");
    QTest::addColumn<qint64>("netto");
    for (const auto& [entscheidung, netto] :
         {std::pair("Festpreis", 10'000), {"Rabattgruppe", 10'292}, {"Zelle", 5'000}, {"Nachlass", 10'000}})
        QTest::newRow(entscheidung) << QString(entscheidung) << qint64(netto);
}

void Frm_ArtikelEditTest::comesBeforeLaterDecisions() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.panel.Bearbeiten_Position(0);
    buero.eingeben("tx_Sonderpreis", "300");
    QFETCH(QString, entscheidung);
    if (entscheidung == "Rabattgruppe") {
        buero.feld<ComboBox>("Combo1")->chooseText("10 %");
    } else if (entscheidung == "Zelle") {
        buero.grid()->setFocus();
        buero.grid()->setCurrent(1, buero.grid()->column("VK_Preis"));
        buero.tippen({"50"});
    } else {
        const bool festpreis = entscheidung == "Festpreis";
        buero.feld<OptionButton>("opt_preis", festpreis ? 0 : 2)->choose();
        buero.feld<OptionButton>("Opt_brutto_netto", 1)->choose();
        auto* box = buero.feld<NumberBox>(festpreis ? "tx_Festbrutto" : "tx_nachlass_dm");
        box->setFocus();
        box->selectAll();
        buero.tippen({festpreis ? "119" : "200"});
    }
    buero.druecken("cmd_Speichernpos");
    const Cl_Vorgang& vorgang = buero.vorgang();
    QTEST(vorgang.Netto_SQL_VALUE - vorgang.Nachlass_netto_SQL_Value, "netto");
}

void Frm_ArtikelEditTest::goesWithItsRow() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150", "1", "WT155"});
    const QSignalSpy beendet(&buero.panel, &Frm_ArtikelEdit::Bearbeiten_beendet);
    buero.panel.Bearbeiten_Position(0);
    buero.eingeben("tx_Kurztextneu", "Waschtisch");
    buero.grid()->setFocus();
    buero.grid()->setCurrent(1);
    buero.taste(Qt::Key_Delete);
    QCOMPARE(beendet.size(), 1);
    QVERIFY(buero.panel.Eingabe_beenden());
    QCOMPARE(buero.zeilen({"Nummer"}), "WT155//");

    // A new one comes where it was begun, and the row that was clicked meanwhile stays the current one.
    buero.grid()->setCurrent(1);
    buero.panel.Eingabe_Sonderposition();
    buero.eingeben("tx_Kurztextneu", "Anfahrt");
    buero.positionen->Aufnahme_Artikel("WC110");
    buero.dialogs.answer(Answer::Yes);
    buero.panel.Bearbeiten_Position(1);
    buero.grid()->setFocus();
    buero.taste(Qt::Key_Delete);
    QCOMPARE(buero.zeilen({"Nummer"}), "WT155/SL//");
}

void Frm_ArtikelEditTest::followsAnotherNumber() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.panel.Bearbeiten_Position(0);
    buero.eingeben("tx_matchcodeneu", "wc110");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.position(0).Nummer, "WC110");
    QCOMPARE(buero.position(0).Artikel_id,
             buero.number("Select Artikel_id from Artikel where Matchcode='WC110'"));
    QVERIFY(!buero.im<RichTextBox>("RichTextBoxP")->plain().contains("Waschtisch")); // the new article's text
    buero.eingeben("tx_matchcodeneu", "XY");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.position(0).Artikel_id, 0);
}

void Frm_ArtikelEditTest::keepsTheCataloguesTextUntilItIsChanged() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.panel.Bearbeiten_Position(0);
    auto* text = buero.im<RichTextBox>("RichTextBoxP");
    const QString katalog = text->plain();
    buero.eingeben("tx_Kurztextneu", "Anderer Waschtisch");
    buero.eingeben("tx_Sonderpreis", "1");
    buero.druecken("cmd_Speichernpos");
    QVERIFY(!buero.position(0).Langposition);

    text->setFocus();
    QTest::keyClicks(text, "Neu: ");
    buero.druecken("cmd_Speichernpos");
    QVERIFY(buero.position(0).Langposition);
    buero.panel.Bearbeiten_Position(0);
    QCOMPARE(text->plain(), "Neu: " + katalog);

    buero.stand.Rabattfaktor = 90;
    buero.druecken("cmd_ResetPos");
    QVERIFY(buero.position(0).Langposition); // until it is saved
    buero.druecken("cmd_Speichernpos");
    QVERIFY(!buero.position(0).Langposition);
    QCOMPARE(text->plain(), katalog);
    QCOMPARE(buero.zeilen({"Kurztext", "VK_Preis"}).section(u'/', 0, 0),
             "Waschtisch Liva 50 x 42 cm, weiß|102,92");

    buero.vorgang().Festpreis_geben(10'000);
    buero.panel.Bearbeiten_Position(0);
    buero.druecken("cmd_ResetPos");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.vorgang().Brutto_SQL_VALUE, 10'000);

    buero.eingeben("tx_Kurztextneu", "X");
    QTest::keyClicks(text, "x");
    buero.run("Delete from Artikel where Matchcode='WT150'");
    buero.druecken("cmd_ResetPos");
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Die ursprüngliche Information aus dem Artikelstamm\rist nicht mehr verfügbar!"});
    QCOMPARE(buero.im<>("tx_Kurztextneu")->text(), "X");
}

void Frm_ArtikelEditTest::entersFreePositions() {
    Panelbuero buero;
    buero.panel.Eingabe_Sonderposition();
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Bitte Kurzbezeichnung der Angebotsposition eingeben!"});
    buero.eingeben("tx_Kurztextneu", "Anfahrt");
    buero.eingeben("tx_Sonderpreis", "45");
    buero.druecken("cmd_Speichernpos");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.zeilen({"Menge", "Nummer", "Kurztext", "Rabtyp", "VK_Preis", "Liste"}),
             "1|SL|Anfahrt|R|45|45/");
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 4500);
}

void Frm_ArtikelEditTest::asksBeforeChangesAreLost() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150", "1", "WT155"});
    buero.panel.Bearbeiten_Position(0);
    buero.eingeben("tx_Kurztextneu", "Eins");
    buero.panel.Bearbeiten_Position(1); // he goes on
    QCOMPARE(buero.position(0).Kurztext, "Eins");
    QCOMPARE(buero.im<>("tx_Kurztextneu")->text(), "Waschtisch Liva 55 x 45 cm, weiß");
    for (const Answer antwort : {Answer::Cancel, Answer::No, Answer::Yes}) {
        buero.eingeben("tx_Kurztextneu", "Zwei");
        buero.dialogs.answer(antwort);
        QCOMPARE(buero.panel.verlassen(), antwort != Answer::Cancel);
        QCOMPARE(buero.dialogs.asked().size(), 1);
        QCOMPARE(buero.position(1).Kurztext == "Zwei", antwort == Answer::Yes);
    }
    buero.panel.Eingabe_Sonderposition();
    buero.eingeben("tx_Sonderpreis", "45"); // without a text he can only give it up
    buero.dialogs.answer(Answer::No);
    QVERIFY(buero.panel.Bearbeiten_Position(0));

    // The row where he began a new one is still the marked one when he goes back to it.
    buero.grid()->setCurrent(1);
    buero.panel.Eingabe_Sonderposition();
    buero.eingeben("tx_Kurztextneu", "Anfahrt");
    buero.panel.Bearbeiten_Position(0);
    QCOMPARE(buero.position(1).Kurztext, "Anfahrt");
    QCOMPARE(buero.grid()->currentRow(), 1);
}

void Frm_ArtikelEditTest::storesPictures() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.panel.Bearbeiten_Position(0);
    const auto abgelegt = [&](QRgb farbe) {
        buero.ablegen(buero.bild("Bad.png", farbe));
        QFile::remove(buero.folder() + "/Bad.png"); // it need not stay there
        buero.druecken("cmd_Speichernpos");
        return buero.position(0).Abbildung;
    };
    const QString ordner = einstellungen.Pfad_Preisliste + "Abbildungen\\";
    QVERIFY(QDir(files::real(ordner)).removeRecursively()); // the first picture makes it
    QCOMPARE(abgelegt(qRgb(255, 0, 0)), ordner + "Bad.png");
    const QByteArray rotes = files::readBytes(ordner + "Bad.png");
    QCOMPARE(abgelegt(qRgb(255, 0, 0)), ordner + "Bad.png"); // the same picture asks nothing

    buero.dialogs.answer(Answer::No);
    QCOMPARE(abgelegt(qRgb(0, 255, 0)), ordner + "Bad (2).png");
    QCOMPARE(files::readBytes(ordner + "Bad.png"), rotes);
    buero.dialogs.answer(Answer::Yes);
    QCOMPARE(abgelegt(qRgb(0, 0, 255)), ordner + "Bad.png");
    QVERIFY(files::readBytes(ordner + "Bad.png") != rotes);
    QCOMPARE(buero.dialogs.asked(),
             QStringList(
                 2,
                 "Die Abbildung 'Bad.png' existiert bereits !\rSoll die Abbildung überschrieben werden ?\r\r"
                 "Alle Vorgänge, in denen sie steht, zeigen dann die neue. Bei „Nein“ bleiben beide."));

    // The catalogue gives its own again, and not that of another article.
    buero.druecken("cmd_ResetPos");
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.position(0).Abbildung, "");
    const QString anderes = einstellungen.Pfad_Preisliste + "Bausteine\\Eckventil.jpg";
    buero.im<>("tx_quelle", 5)->setText(anderes);
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.position(0).Abbildung, anderes);
}

void Frm_ArtikelEditTest::goesOnWithoutAPictureThatCannotBeStored() {
    Panelbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.panel.Bearbeiten_Position(0);
    files::write(buero.folder() + "/Text.jpg", "kein Bild");
    buero.ablegen(buero.folder() + "/Text.jpg");
    QCOMPARE(buero.dialogs.asked().size(), 1);

    buero.ablegen(buero.bild("Bad.png", 0));
    buero.eingeben("tx_Kurztextneu", "Waschtisch");
    files::makeFolder(einstellungen.Pfad_Preisliste + "Abbildungen\\Bad.png"); // in its place
    buero.druecken("cmd_Speichernpos");
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.position(0).Kurztext + "|" + buero.position(0).Abbildung, "Waschtisch|");
}

void Frm_ArtikelEditTest::listsTheParts() {
    Panelbuero buero;
    buero.tippen({"", "1", "MS-WT"});
    buero.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) Select Artikel_id,Artikel_n_id,9,0 "
              "from Ast_A_A where Artikel_id=" // one part is listed twice
              + QString::number(buero.position(0).Artikel_id) + " and nn=1");
    buero.panel.Bearbeiten_Position(0);
    buero.druecken("cmd_Hinterlegung", 0);
    auto* baum = buero.im<Tree>("Tree_STL");
    QVERIFY(baum->isVisible());
    const QString wurzel = baum->children("").value(0);
    QCOMPARE(baum->childCount(wurzel), int(buero.number("Select count(*) from Ast_A_A where Artikel_id="
                                                        + QString::number(buero.position(0).Artikel_id))));
    const QStringList teile = baum->children(wurzel);
    QVERIFY(baum->node(teile.first()).bold && !baum->node(teile.last()).bold);
    buero.druecken("cmd_Hinterlegung", 1);
    QVERIFY(buero.im<RichTextBox>("RichTextBoxP")->isVisible());
}

REGISTER_TEST(Frm_ArtikelEditTest)
#include "Frm_ArtikelEditTest.moc"
