#include "Vorgangsfenster.h"
#include "browser/Vorgangsbaum.h"
#include "platform/forms/Controls.h"
#include "platform/text/Dates.h"

class JournaleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void entersAndCorrectsPayments();
    void showsThePaymentThatWasStored();
    void beginsForTheMarkedRow();
    void opensTheBookThatWasClickedLast();
    void cancelsAndDeletesSeveral();
    void printsWhatIsMarked();
    void asksNothingAboutABookThatWasLeft();
    void copies_data();
    void copies();
    void copiesNoUnsavedChanges();
    void changesTheCustomer();
};

namespace {

struct Journalfenster : Vorgangsfenster {
    using Vorgangsfenster::Vorgangsfenster;
    Grid* fgrid = feld<Grid>("fgrid");

    /// Goes into the book of a node as the keyboard does.
    void buch(const QString& key) const {
        baum->setFocus();
        waehlen(key);
        QTest::keyClick(baum, Qt::Key_Return);
        QVERIFY(fgrid->hasFocus());
    }
    QString nummern() const { return gridText(*fgrid, {"Nummer"}); }
    bool bestaetigen(const char* name, int index, const QString& erwartet) {
        dialogs.answer(Answer::Yes);
        druecken(name, index);
        return dialogs.asked().join(u'/').startsWith(erwartet);
    }
};

} // namespace

void JournaleTest::entersAndCorrectsPayments() {
    Journalfenster buero;
    buero.anlegen(2, {1, 2});
    const QString offen = "Select Brutto_offen from Rechnung order by Nummer";
    QCOMPARE(buero.rows(offen), "13609/13609/");
    buero.buch("Rroot");
    QCOMPARE(buero.nummern(), "R000002/R000001/");
    QCOMPARE(buero.befehle(), "1 7 8 9 10");

    // Of the marked invoice what is open.
    buero.fgrid->setCurrent(2);
    auto* zahlungen = buero.feld<Grid>("fgrid_zahlungen");
    QTRY_VERIFY(zahlungen->isVisible());
    QCOMPARE(buero.baum->selected().key, "r0.1");
    QTest::mouseClick(zahlungen->viewport(), Qt::LeftButton); // beside the rows, if any
    QCOMPARE(buero.befehle(), "2 8 9");
    buero.druecken("cmd1", 2);
    QCOMPARE(QApplication::focusWidget()->objectName(), "tx_Zahlnummer");
    buero.tippen({"7", "", "", "", "", ""});
    QCOMPARE(buero.rows(offen), "0/13609/");
    QCOMPARE(gridText(*zahlungen, {"Beleg"}), "7/");
    QCOMPARE(buero.fgrid->shown(2, "BRUTTO_OFFEN"), "0,00");

    // It was for the other one.
    zahlungen->setCurrent(1);
    QTest::keyClick(zahlungen, Qt::Key_Return);
    buero.tippen({"", ""});
    QTest::keyClicks(QApplication::focusWidget(), "2");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_S, Qt::ControlModifier);
    QCOMPARE(buero.rows(offen), "13609/0/");
    auto* eingabe = buero.feld<QWidget>("Frm_EditZahlungseingang");
    QVERIFY(!eingabe->isVisible());

    // One that nobody has typed is for the invoice that was marked then.
    QTest::mouseClick(zahlungen->viewport(), Qt::LeftButton); // beside the rows, if any
    buero.druecken("cmd1", 2);
    buero.fgrid->setFocus();
    buero.fgrid->setCurrent(1);
    QVERIFY(!eingabe->isVisible());

    // What was typed stays until the user gives it up.
    QTest::mouseClick(zahlungen->viewport(), Qt::LeftButton); // beside the rows, if any
    buero.druecken("cmd1", 2);
    buero.tippen({"8"});
    buero.dialogs.answer(Answer::Back);
    buero.fgrid->setCurrent(1);
    QTest::keyClick(buero.fgrid, Qt::Key_Return);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QVERIFY(eingabe->isVisible() && buero.fgrid->isVisible());
    QTRY_COMPARE(gridText(*zahlungen, {"Beleg"}), "7/"); // those of the marked one
    for (const Answer antwort : {Answer::Back, Answer::Discard}) {
        buero.dialogs.answer(antwort);
        buero.waehlen("Zroot");
        QTest::keyClick(buero.baum, Qt::Key_Return);
        QCOMPARE(buero.dialogs.asked(), QStringList{"Die Zahlung wurde noch nicht gespeichert!\r"
                                                    "Können die Angaben verworfen werden ?"});
        QCOMPARE(eingabe->isVisible(), antwort == Answer::Back);
    }
    QCOMPARE(buero.befehle(), "2 7 8 9");
    buero.fgrid->setCurrent(1);
    QTest::keyClick(buero.fgrid, Qt::Key_Return);
    buero.tippen({"9"}); // goes with the payment
    QVERIFY(buero.bestaetigen("cmd1", 7, "Zahlung vom 02.03.2026 über 136,09 EUR\rsoll gelöscht werden."));
    QVERIFY(!eingabe->isVisible());
    QCOMPARE(buero.rows(offen), "13609/13609/");
    QCOMPARE(buero.befehle(), "2");
}

/// Whatever the books were filtered by.
void JournaleTest::showsThePaymentThatWasStored() {
    Journalfenster buero;
    buero.buch("Rroot");
    auto* kunde = buero.feld<TextBox>("tx_SucheKunde");
    kunde->setFocus();
    kunde->setText("Ahlbeck");
    QTest::keyClick(kunde, Qt::Key_Return);
    buero.waehlen("Zroot");
    QTest::keyClick(buero.baum, Qt::Key_Return);
    buero.druecken("cmd1", 2);
    buero.tippen({"7", "010120", "", "119", "", ""}); // of an older year, too
    QCOMPARE(gridText(*buero.fgrid, {"Beleg"}), "7/");
}

void JournaleTest::beginsForTheMarkedRow() {
    Journalfenster buero;
    buero.anlegen(2, {1, 2});
    buero.buch("Rroot");
    buero.fgrid->setCurrent(1);
    QTest::keyClick(buero.fgrid, Qt::Key_Down);
    buero.druecken("cmd1", 1); // at once
    QCOMPARE(buero.text("k_Nummer_alt"), "000001");

    // Who comes again has chosen none yet.
    buero.fenster->findChild<Vorgangsbaum*>()->Anzeigen_Kundenknoten(2);
    buero.waehlen("K1.2");
    buero.buch("Rroot");
    buero.druecken("cmd1", 1);
    QCOMPARE(buero.text("k_Nummer_alt"), "000002");
}

void JournaleTest::opensTheBookThatWasClickedLast() {
    Journalfenster buero;
    buero.anlegen(2, {1});
    buero.buch("Rroot");
    buero.fgrid->setCurrent(1);
    buero.baum->select("Auftrag");
    QTest::mouseClick(buero.baum->viewport(), Qt::LeftButton, {},
                      buero.baum->visualRect(buero.baum->currentIndex()).center());
    QTRY_COMPARE(buero.fenster->windowTitle(), "Auftragsbuch");

    // A command given at once, with Ctrl held before the click, is for the book that it brings.
    for (const auto& [buch, dort] : {std::pair("Zroot", "tx_Zahlnummer"), {"Rroot", "CMD_Neurvorgang"}}) {
        buero.baum->select(buch);
        QTest::mouseClick(buero.baum->viewport(), Qt::LeftButton, {},
                          buero.baum->visualRect(buero.baum->currentIndex()).center());
        QTest::simulateEvent(buero.baum, true, Qt::Key_N, Qt::ControlModifier, {}, false);
        QTRY_COMPARE(QApplication::focusWidget()->objectName(), dort);
    }
}

void JournaleTest::cancelsAndDeletesSeveral() {
    Journalfenster buero;
    buero.anlegen(2, {1, 2, 3});
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (2,'1')");
    buero.buch("Rroot");
    buero.druecken("cmd1", 7);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Keine Vorgänge zum Löschen ausgewählt!"});
    buero.fgrid->setSelectedRows({1, 2, 3});
    buero.dialogs.answer(Answer::Yes);
    QTest::keyClick(buero.fgrid, Qt::Key_Delete);
    QVERIFY(buero.dialogs.asked().value(1).startsWith("Es konnten nicht alle selektierten Rechnungen"));
    QCOMPARE(buero.nummern(), "R000002/");

    // The one that was open has become a new one.
    buero.druecken("cmd3", 0);
    QCOMPARE(buero.befehle(), "1 5 10 20");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Nummer from Rechnung order by Rechnung_id"), "2/3/");

    buero.run("Update Rechnung set Datum_Storno=Datum_Rechnung,Brutto_offen='0'");
    buero.buch("R5");
    QCOMPARE(buero.befehle(), "1 7 8 9 10 19");
    buero.fgrid->setSelectedRows({1, 2});
    QVERIFY(buero.bestaetigen("cmd1", 19, "Storno der Rechnung(en) aufheben?"));
    QCOMPARE(buero.rows("Select Datum_Storno,Brutto_offen from Rechnung order by Nummer"), "|13608/|13609/");

    // A new one from the book is for the marked customer.
    buero.buch("Angebot");
    buero.druecken("cmd1", 1);
    QCOMPARE(buero.fenster->vorgangstyp(), Beleg::Angebot);
}

void JournaleTest::printsWhatIsMarked() {
    Journalfenster buero;
    buero.anlegen(0, {1, 2});
    buero.positionen({"3"}); // still unsaved below the book
    buero.buch("Angebot");
    buero.druecken("cmd1", 10);
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Bitte Druckvorgänge auswählen !\rDie Tabelle selbst drucken Sie mit „Liste“."});
    buero.fgrid->setSelectedRows({1, 2});
    buero.druecken("cmd1", 10);
    buero.druecken("Chk_druck", 2);
    buero.druecken("cmd_Dokumentdruck", 1);
    QCOMPARE(buero.dialogs.asked(), QStringList());
    QVERIFY(!buero.feld<QWidget>("FRM_Dokumentdruck")->isVisible());
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "1/3/");
    buero.druecken("cmd1", 9);
    QStringList fenster;
    for (const QWidget* eines : QApplication::topLevelWidgets())
        if (eines->isVisible())
            fenster << eines->objectName();
    fenster.sort();
    QCOMPARE(fenster, (QStringList{"Tab_VSPreview", "Vorgang_VSPreview", "Vorgang_edit"}));
}

void JournaleTest::asksNothingAboutABookThatWasLeft() {
    Journalfenster buero;
    buero.anlegen(0, {1});
    buero.druecken("cmd6", 1);
    buero.positionen({"", "1", "WT150"});
    buero.feld<QWidget>("Combo1")->setFocus();
    buero.buch("Angebot");
    buero.fgrid->setCurrent(1);
    buero.druecken("cmd1", 10);
    buero.dialogs.answer(Answer::Back);
    Q_EMIT buero.fgrid->taken(1, 1);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QVERIFY(!buero.feld<QWidget>("FRM_Dokumentdruck")->isVisible());

    buero.buch("Angebot");
    buero.fgrid->setCurrent(1);
    buero.dialogs.answer(Answer::Discard);
    Q_EMIT buero.fgrid->taken(1, 1);
    QCOMPARE(QApplication::focusWidget(), buero.grid); // not the discount
}

void JournaleTest::copies_data() {
    QTest::addColumn<int>("kunde");
    QTest::addColumn<QString>("kopie");
    QTest::newRow("same customer") << 1 << "2|1|Bad|Hof|02.03.2026/";
    QTest::newRow("another one") << 2 << "2|2|Bäckerei Pohlmann|Venloer Straße 512|02.03.2026/";
    QTest::newRow("new customer") << 0 << "2|43|Neu|Weg 1|02.03.2026/";
}

void JournaleTest::copies() {
    QFETCH(int, kunde);
    Journalfenster buero;
    buero.anlegen(0, {1});
    buero.run("Update Vorgang set Suchname='Bad',lStrasse='Hof',Vorgangsdatum=#01/01/2026#");
    buero.run("Update Vorgangstext set Vorsatztext='{\\rtf1 eigener Text}',Nachsatztext=Null");
    buero.druecken("CMD_Tree", 2);
    buero.doppelklick("n0.1");
    buero.druecken("cmd1", 3);
    QCOMPARE(buero.text("Lb_Kopie"), "Kundenauswahl zu AN000001 - Bad");
    auto* kunden = buero.feld<Grid>("Kundegrid");
    QCOMPARE(kunden->text(kunden->currentRow(), "suchname"), "Ahlbeck, Karin");
    if (kunde == 0)
        buero.feld<OptionButton>("opt_kundenkopie", 0)->click();
    else
        kunden->setCurrent(kunde);
    buero.druecken("CMD_KundenKopie");
    QVERIFY(!buero.feld<QWidget>("FRM_KopieKunde")->isVisible());
    QCOMPARE(buero.text("V_nummer"), "<neu>");
    QVERIFY(!buero.feld<QWidget>("cmd1", 7)->isVisible()); // would delete the other one
    if (kunde == 0)
        buero.tippen({"Neu", "", "", "Weg 1"});
    buero.feld<ComboBox>("Combo2")->chooseText("Neubau"); // brings no text back
    buero.druecken("cmd1", 5);
    QTEST(buero.rows("Select Nummer,Adressen_id,Suchname,lStrasse,Vorgangsdatum from Vorgang where "
                     "Vorgang_id=2"),
          "kopie");
    QCOMPARE(buero.rows("Select Vorgang_id,Matchcode from Vorgang_pos"), "1|WT150/2|WT150/");
    QCOMPARE(buero.rows("Select Vorsatztext,Nachsatztext from Vorgangstext where Id=2"),
             "{\\rtf1 eigener Text}|/");
}

void JournaleTest::copiesNoUnsavedChanges() {
    Journalfenster buero;
    buero.anlegen(0, {1});
    buero.druecken("cmd1", 3);
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"9"}); // beside the open panel
    buero.druecken("CMD_KundenKopie");
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.befehle(), "1 5 7 10 15 18 20");
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "1/");

    // A book above it shows what is stored.
    buero.buch("Angebot");
    QCOMPARE(buero.fgrid->shown(1, "VK_Brutto"), "136,09");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.fgrid->shown(1, "VK_Brutto"), "1.224,80");
}

void JournaleTest::changesTheCustomer() {
    Journalfenster buero;
    buero.anlegen(0, {1});
    buero.run("Update Vorgang set Suchname='Bad',lStrasse='Hof'"); // and her name at the site
    buero.doppelklick("n0.1");
    buero.druecken("cmd1", 3);
    buero.feld<OptionButton>("opt_kundenkopie", 2)->click();
    QTest::keyClicks(buero.feld<Grid>("Kundegrid"), "?"); // nobody is called so
    buero.druecken("CMD_KundenKopie");
    QVERIFY(buero.feld<QWidget>("FRM_KopieKunde")->isVisible());
    buero.feld<Grid>("Kundegrid")->setCurrent(2);
    buero.druecken("CMD_KundenKopie");
    buero.druecken("cmd1", 5);
    const QString gespeichert = "Select A.Suchname,V.Suchname,V.lAnschrift1,V.lStrasse from Vorgang as V,"
                                "Adressen as A where A.Adressen_id=V.Adressen_id order by V.Vorgang_id";
    QCOMPARE(buero.rows(gespeichert), "Bäckerei Pohlmann|Bad|Bäckerei Pohlmann e.K.|Hof/");

    // A copy for him that becomes somebody else's after all
    buero.druecken("cmd1", 3);
    buero.druecken("CMD_KundenKopie");
    buero.fenster->Übernahme_kundenadresse(1);
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows(gespeichert), "Bäckerei Pohlmann|Bad|Bäckerei Pohlmann e.K.|Hof/"
                                      "Ahlbeck, Karin|Ahlbeck, Karin|Karin Ahlbeck|Meisenpfad 14/");
}

REGISTER_TEST(JournaleTest)
#include "JournaleTest.moc"
