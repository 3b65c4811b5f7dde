#include "FailingDisk.h"
#include "Vorgangsfenster.h"
#include "browser/Vorgangsbaum.h"
#include "documents/Vorgangsablauf.h"
#include "platform/richtext/RichTextBox.h"
#include "platform/text/Dates.h"

class Vorgang_editTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void goesFromQuotationToCreditNote();
    void asksBeforeAPartBecomesTheFinalInvoice();
    void guardsUnsavedDocuments();
    void convertsAfterSavingAnothers();
    void stopsWithoutCustomer();
    void keepsRefusedChangesOfTheCustomer();
    void asksWhetherItIsTheSameCustomer();
    void asksBeforeAStoredOneGetsAnotherCustomer();
    void asksForWhomTheNextIs();
    void givesAnotherNumber();
    void cancelsInvoices();
    void cancelsWhatTheCustomerHas();
    void leavesEverythingInPlaceWhileTyping();
    void takesTheMarkedOrder();
    void keepsTheChoiceOutOfSight();
    void knowsAnInvoicesKindWhateverItIsCalled();
    void goesOnTyping();
    void asksBeforeItChangesAnInvoice();
    void keepsTheOpenDocumentWhenAnotherIsGone();
    void savesAnewWhatAColleagueHasDeleted();
    void asksBeforeItOverwritesAColleaguesChanges();
    void keepsTheDocumentWhoseConversionIsRefused();
    void keepsWhatWasTypedInThePanel();
    void staysOpenUntilTheDatabaseIsFree();
    void suggestsAClerk();
    void keepsTheCustomerOfABilledOrder();
    void tellsThatThePlanningStays();
    void isOfTheDayOfItsFirstChange();
    void learnsOfWhatChangedMeanwhile();
};

void Vorgang_editTest::goesFromQuotationToCreditNote() {
    Vorgangsfenster buero;
    const qint64 kunden = buero.number("Select count(*) from Adressen");

    // A quotation for a new customer.
    QCOMPARE(buero.befehle(), "1 10 20");
    buero.tippen({"Hans Meier", "", "", "Am Markt 5", "D", "50667", "Köln"});
    QCOMPARE(buero.feld<TextBox>("TX_Suchname")->text(), "Meier,H");
    QCOMPARE(buero.befehle(), "1 10 20"); // nothing to save without positions
    buero.tippen({"", "", "2", "WT150", "1,5", "", "Anfahrt", "45,55"});
    QCOMPARE(buero.befehle(), "1 5 10 20");
    buero.druecken("cmd_f10");
    buero.feld<OptionButton>("opt_preis", 1)->choose();
    buero.tippen({"1,75"});
    buero.druecken("cmd3", 1);
    buero.feld<RichTextBox>("RichTextBoxN")->setFocus();
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_X);
    // 2 x 114,36 + 1,5 x 45,55 = 297,05; less 1,75 % = 5,20
    QCOMPARE(buero.text("lbl_BruttoGesamt"), "347,30");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.befehle(), "1 3 7 10 15 18 20");
    QCOMPARE(buero.number("Select count(*) from Adressen"), kunden + 1);
    QCOMPARE(buero.rows("Select V.Nummer,V.stufe,V.Suchname,A.Anschrift1,V.lOrt,V.VK_Preis,V.Nachlass_"
                        "netto,V.VK_mwst,V.VK_brutto,V.Rabatt_prozent from Vorgang as V,Adressen as A "
                        "where V.Adressen_id=A.Adressen_id"),
             "1|80|Meier,H|Hans Meier|Köln|29705|520|5545|34730|1/");
    QCOMPARE(buero.rows("Select Pos,Matchcode,Menge_gesamt,VK_preis from Vorgang_pos"),
             "1|WT150|2|11436/2||1,5|4555/");
    QVERIFY(buero.rows("Select Nachsatztext from Vorgangstext").contains("xSteht oben"));

    // Found again in the tree and turned into an order, which keeps the number.
    buero.druecken("cmd1", 1);
    buero.druecken("CMD_Neurvorgang");
    QCOMPARE(buero.text("V_nummer"), "<neu>");
    buero.doppelklick("n0.1");
    QCOMPARE(buero.text("lbl_BruttoGesamt"), "347,30");
    QCOMPARE(buero.befehle(), "1 3 7 10 15 18 20");
    buero.druecken("cmd1", 15);
    QCOMPARE(buero.text("V_nummer"), "1");
    QCOMPARE(buero.befehle(), "1 5 10 20");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Nummer,stufe,Suchname,VK_brutto from Vorgang order by stufe"),
             "1|80|Meier,H|34730/1|100|Meier,H|34730/");
    QCOMPARE(buero.number("Select count(*) from Vorgang where not Datum_Überführung is Null"), 1);

    // The final invoice, then a credit note for it.
    QCOMPARE(buero.befehle(), "1 3 7 10 16 18 20");
    buero.druecken("cmd1", 16);
    QCOMPARE(buero.text("Lb_VorgangZu"), "zu A000001 - Meier,H");
    QCOMPARE(buero.befehle(), "1 5 10 20");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.befehle(), "1 6 7 10 17 20");
    QCOMPARE(buero.rows("Select Nummer,Vorgang_id,Vorgangsart,VK_Preis,VK_brutto,Brutto_offen from Rechnung"),
             "1|2|Rechnung|29705|34730|34730/");
    buero.druecken("cmd1", 17);
    QCOMPARE(buero.text("lbl_BruttoGesamt"), "-347,30");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.befehle(), "1 6 7 10 20");
    QCOMPARE(buero.rows("Select Nummer,Vorgang_id,Vorgangsart,VK_brutto,Brutto_offen from Rechnung"),
             "1|2|Rechnung|34730|0/1|2|Gutschrift|-34730|0/");
    buero.doppelklick("r0.1");
    buero.druecken("cmd1", 17);
    buero.dialogs.answer(Answer::No); // once is enough
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    buero.dialogs.answer(Answer::Discard);
    buero.doppelklick("r0.1");
    QCOMPARE(buero.befehle(), "1 6 7 10 17 20");
    QCOMPARE(buero.dialogs.asked().size(), 1);

    // What others are made from stays; the rest can go, the last one first.
    const auto loeschen = [&](const QString& key) {
        buero.waehlen(key);
        buero.dialogs.answer(Answer::Yes);
        buero.druecken("cmd1", 7);
        return buero.dialogs.asked().size() == 1;
    };
    QVERIFY(!loeschen("u0.2"));
    for (const char* key : {"r0.2", "r0.1", "u0.2", "n0.1"})
        QVERIFY2(loeschen(key), key);
    for (const char* tabelle : {"Vorgang", "Vorgang_pos", "Vorgangstext", "Rechnung", "Rechnung_pos"})
        QCOMPARE(buero.number(QString("Select count(*) from ") + tabelle), 0);
    QVERIFY(buero.fenster->unload());
}

void Vorgang_editTest::asksBeforeAPartBecomesTheFinalInvoice() {
    Vorgangsfenster buero;
    buero.druecken("cmd6", 1);
    buero.erfassen(1);
    buero.druecken("cmd6", 2);
    auto* art = buero.feld<ComboBox>("Combo2");
    art->chooseText("Teilrechnung");
    const QStringList abschlag{"", "1", "", "Abschlag", "10"};
    buero.positionen(abschlag);
    buero.druecken("cmd1", 5);
    buero.druecken("cmd1", 1);
    buero.druecken("CMD_Neurvorgang");
    buero.positionen(abschlag);
    buero.dialogs.answer(Answer::No);
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QVERIFY(QApplication::focusWidget() != art); // he may be typing on
    art->chooseText("Teilrechnung");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Vorgangstyp_id from Rechnung where Vorgang_id=1"), "1/1/");
}

void Vorgang_editTest::guardsUnsavedDocuments() {
    Vorgangsfenster buero;
    buero.tippen({"Hans Meier"}); // a new customer, and no position yet
    buero.dialogs.answer(Answer::Back);
    QVERIFY(!buero.fenster->unload());
    QCOMPARE(buero.dialogs.asked(), QStringList{"Die Adresse wurde noch nicht gespeichert!\r"
                                                "Können die Angaben verworfen werden ?"});
    for (const Answer verwerfen : {Answer::Back, Answer::Discard}) { // she was there already
        buero.dialogs.answer(verwerfen);
        buero.fenster->Übernahme_kundenadresse(1);
        QVERIFY(buero.dialogs.asked().value(0).startsWith("Die Adresse"));
        QCOMPARE(buero.feld<TextBox>("TX_adr", 1)->text(),
                 verwerfen == Answer::Back ? "Hans Meier" : "Karin Ahlbeck");
    }
    const QStringList frage{"Der Vorgang wurde noch nicht gespeichert!\r"
                            "Können die nicht gespeicherten Angaben verworfen werden ?"};
    buero.druecken("cmd3", 2); // a letter, and no position yet
    QTest::keyClick(buero.feld<RichTextBox>("RichTextBox0"), Qt::Key_X);
    buero.dialogs.answer(Answer::Back);
    buero.druecken("cmd1", 1);
    QCOMPARE(buero.dialogs.asked(), frage);
    buero.druecken("cmd3", 0);
    buero.positionen({"", "1", "WT150"});

    // A new one is given up only when the user says so.
    buero.dialogs.answer(Answer::Back);
    buero.druecken("cmd6", 1);
    QCOMPARE(buero.dialogs.asked(), frage);
    QCOMPARE(buero.fenster->vorgangstyp(), Beleg::Angebot);
    QCOMPARE(buero.zeilen({"Nummer"}), "WT150//");
    buero.dialogs.answer(Answer::Back);
    QVERIFY(!buero.fenster->unload());
    QCOMPARE(buero.dialogs.asked(), frage);
    buero.dialogs.answer(Answer::Discard);
    buero.druecken("cmd6", 1);
    QCOMPARE(buero.dialogs.asked(), frage);
    QCOMPARE(buero.fenster->Vorgang_stufe(), 100);
    QCOMPARE(buero.zeilen({"Nummer"}), "");

    // A stored one is saved, with what is being typed just now.
    buero.erfassen(1);
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.grid->setFocus();
    QTest::keyClick(buero.grid, Qt::Key_3);
    QVERIFY(buero.grid->isEditing());
    buero.druecken("cmd6", 0);
    QCOMPARE(buero.fenster->vorgangstyp(), Beleg::Angebot);
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "3/");
    buero.doppelklick("u0.1");
    buero.feld<DateBox>("VDatum", 0)->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(QApplication::focusWidget(), "0506");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Datum_AB from Vorgang"), "05.06.2026/");
    const auto stelle = [&] {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
        return buero.feld<QWidget>("cmd1", 7)->x();
    };
    const int vorher = stelle();
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"4"});
    QCOMPARE(stelle(), vorher); // the change may end by a click on it
    buero.feld<DateBox>("VDatum", 0)->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(QApplication::focusWidget(), "32.12.2026");
    buero.druecken("cmd1", 5); // saves nothing
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.rows("Select Datum_AB from Vorgang"), "05.06.2026/");
    QVERIFY(buero.fenster->findChild<PictureButton*>("cmd1(5)")->isVisible());
    QVERIFY(buero.fenster->unload());
    QCOMPARE(buero.dialogs.asked(), QStringList());
}

/// The open document is saved first.
void Vorgang_editTest::convertsAfterSavingAnothers() {
    Vorgangsfenster buero;
    for (const int kunde : {2, 1}) {
        buero.druecken("cmd6", 1);
        buero.druecken("cmd6", 0);
        buero.fenster->Übernahme_kundenadresse(kunde);
        buero.positionen({"", QString::number(kunde), "WT150"});
        buero.druecken("cmd1", 5);
    }
    buero.doppelklick("Kroot");
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"9"});
    buero.waehlen("Suchen");
    buero.feld<TextBox>("tx_VNr")->setFocus();
    buero.tippen({"1"});
    buero.waehlen("n0.1");
    buero.druecken("cmd1", 15);
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "2/9/");
    QCOMPARE(buero.zeilen({"Menge"}), "2/");
    QCOMPARE(buero.baum->selected().text, "AN000001 - Bäckerei Pohlmann");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Nummer,stufe,Adressen_id,Suchname from Vorgang order by Nummer,stufe"),
             "1|80|2|Bäckerei Pohlmann/1|100|2|Bäckerei Pohlmann/2|80|1|Ahlbeck, Karin/");
}

void Vorgang_editTest::stopsWithoutCustomer() {
    Vorgangsfenster buero;
    buero.positionen({"", "1", "WT150"});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Bitte Suchname des Kunden angeben!"});
    QCOMPARE(buero.befehle(), "1 5 10 20");
    QCOMPARE(QApplication::focusWidget()->objectName(), "tx_suchnameneu");
    const int kunden = buero.number("Select count(*) from Adressen");
    buero.tippen({"Ahlbeck"}); // is called otherwise
    buero.dialogs.answer(Answer::No);
    buero.druecken("cmd1", 5);
    QVERIFY(buero.dialogs.asked().value(0).startsWith("Einen Kunden „Ahlbeck“ gibt es noch nicht."));
    QCOMPARE(QApplication::focusWidget()->objectName(), "tx_suchnameneu");
    buero.tippen({"ahlbeck, karin"});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Adressen_id,Suchname,lAnschrift1 from Vorgang"),
             "1|Ahlbeck, Karin|Karin Ahlbeck/");
    QCOMPARE(buero.number("Select count(*) from Adressen"), kunden);
}

void Vorgang_editTest::keepsRefusedChangesOfTheCustomer() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    buero.positionen({"4"});
    buero.druecken("cmd_adresse", 2);
    buero.feld<TextBox>("tx_suchnameneu")->setText("Bäckerei Pohlmann");
    buero.dialogs.answer(Answer::Yes); // it is still the same customer
    buero.druecken("cmd6", 1);
    QCOMPARE(buero.dialogs.asked().last(), "Suchname des Kunden bereits vorhanden!");
    QCOMPARE(buero.fenster->vorgangstyp(), Beleg::Angebot);
    QVERIFY(buero.feld<TextBox>("tx_suchnameneu")->isVisible());
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "4/");
}

void Vorgang_editTest::asksWhetherItIsTheSameCustomer() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    const auto gespeichert = [&] {
        return buero.rows("Select * from Adressen") + buero.rows("Select lAnschrift1 from Vorgang");
    };
    const QString vorher = gespeichert();
    for (const auto& [zeile, text] : {std::pair(1, "Kurt Lindt"), {4, "Weg 1"}}) {
        buero.feld<TextBox>("TX_adr", zeile)->setFocus(Qt::TabFocusReason);
        QTest::keyClicks(QApplication::focusWidget(), text);
    }
    buero.dialogs.answer(Answer::No);
    buero.druecken("cmd1", 5);
    QVERIFY(buero.dialogs.asked().value(0).contains("derselbe Kunde"));
    QCOMPARE(gespeichert(), vorher);
    QCOMPARE(buero.feld<TextBox>("TX_adr", 1)->text(), "Kurt Lindt");
    for (const Answer verwerfen : {Answer::Back, Answer::Discard}) {
        buero.dialogs.answer(Answer::No);
        buero.dialogs.answer(verwerfen);
        QCOMPARE(buero.fenster->unload(), verwerfen == Answer::Discard);
    }
    QCOMPARE(gespeichert(), vorher);
}

void Vorgang_editTest::asksBeforeAStoredOneGetsAnotherCustomer() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    buero.dialogs.answer(Answer::No); // he may have meant the next one
    QTimer::singleShot(0, buero.fenster, [] {
        QWidget* kunden = QApplication::activeModalWidget();
        findControl<Grid>(kunden, "fgrid")->setCurrent(2);
        findControl<QPushButton>(kunden, "Command1")->click();
    });
    buero.druecken("cmd_adresse", 3);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); // the list, before its database goes
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.feld<TextBox>("TX_Suchname")->text(), "Ahlbeck, Karin");
}

void Vorgang_editTest::asksForWhomTheNextIs() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    buero.druecken("cmd1", 1);
    QCOMPARE(buero.text("lb_Kunde"), "Ahlbeck, Karin");
    buero.fenster->Übernahme_kundenadresse(2); // which answers it
    QVERIFY(!buero.feld<QWidget>("FRM_VorgangNeu")->isVisible());
    QCOMPARE(buero.feld<TextBox>("TX_Suchname")->text(), "Bäckerei Pohlmann");
    buero.druecken("cmd1", 1);
    QCOMPARE(buero.text("lb_Kunde"), "Bäckerei Pohlmann");
    buero.waehlen("K1.2"); // and so does a look elsewhere
    QVERIFY(!buero.feld<QWidget>("FRM_VorgangNeu")->isVisible());
    buero.druecken("cmd1", 1);
    buero.tippen({"3", "WT150"}); // without an answer: for him
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "3|WT150/|/");
    buero.dialogs.answer(Answer::Discard);
    buero.druecken("cmd1", 1);
    QTimer::singleShot(0, buero.fenster, [] { QApplication::activeModalWidget()->close(); });
    buero.druecken("cmd_adresse", 3); // another one, who isn't in the list
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    buero.fenster->open();
    QVERIFY(QTest::qWaitForWindowActive(buero.fenster));
    QCOMPARE(buero.feld<TextBox>("TX_Suchname")->text(), "");
    for (const char* gehoert : {"Kurt Lund", "Kurt Lindt"}) {
        buero.feld<TextBox>("TX_adr", 1)->setFocus(Qt::TabFocusReason);
        buero.tippen({gehoert});
    }
    buero.positionen({"", "1", "WT155"});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select V.Nummer,V.Suchname,A.Suchname from Vorgang as V,Adressen as A where "
                        "V.Adressen_id=A.Adressen_id order by V.Nummer"),
             "1|Ahlbeck, Karin|Ahlbeck, Karin/2|Lindt,K|Lindt,K/");
}

void Vorgang_editTest::givesAnotherNumber() {
    Vorgangsfenster buero;
    for (const char* artikel : {"WT150", "WT155"}) {
        buero.fenster->Übernahme_kundenadresse(1);
        buero.positionen({"", "1", artikel});
        buero.druecken("cmd1", 5);
        buero.druecken("cmd6", 1);
        buero.druecken("cmd6", 0);
    }
    buero.doppelklick("n0.1");
    buero.druecken("cmd_VNR_edit");
    auto* nummer = buero.feld<TextBox>("tx_VNummer");
    for (const char* unzulaessig : {"2", "0", "x"}) {
        nummer->setText(unzulaessig);
        buero.druecken("CMD_VNR_Speichern");
        QCOMPARE(buero.dialogs.asked(), QStringList{"Vorgangsnummer unzulässig !"});
    }
    nummer->setText("50");
    QCOMPARE(buero.text("lb_Vnummer"), "000050");
    QVERIFY(buero.text("lb_Naechste").startsWith("Neue zählen dann ab 51."));
    buero.druecken("CMD_VNR_Speichern");
    QVERIFY(!nummer->isVisible());
    QCOMPARE(buero.text("V_nummer"), "50");
    QCOMPARE(buero.baum->selected().text, "AN000050 - Ahlbeck, Karin");
}

/// Whoever was looked at before.
void Vorgang_editTest::leavesEverythingInPlaceWhileTyping() {
    Vorgangsfenster buero;
    buero.anlegen(1, {2, 1});
    const auto stelle = [&] {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
        return buero.feld<QWidget>("cmd1", 16)->x();
    };
    buero.fenster->findChild<Vorgangsbaum*>()->Anzeigen_Kundenknoten(2);
    buero.waehlen("u0.1");
    buero.druecken("cmd1", 3);
    const int vorher = stelle();
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"9"});
    QVERIFY(buero.feld<QWidget>("FRM_KopieKunde")->isVisible());
    QVERIFY(!buero.feld<QWidget>("cmd1", 7)->isVisible());
    QCOMPARE(stelle(), vorher);
}

void Vorgang_editTest::takesTheMarkedOrder() {
    Vorgangsfenster buero;
    buero.anlegen(1, {1, 1});
    buero.doppelklick("u0.1");
    buero.druecken("cmd6", 0);
    buero.waehlen("u0.2");
    buero.positionen({"", "1", "WT150"});
    buero.dialogs.answer(Answer::Discard);
    buero.druecken("cmd6", 2);
    QCOMPARE(buero.text("Lb_VorgangZu"), "zu A000002 - Ahlbeck, Karin");
}

/// Neither a panel that is taken over nor storing changes it.
void Vorgang_editTest::keepsTheChoiceOutOfSight() {
    Vorgangsfenster buero;
    buero.anlegen(1, {2, 1});
    buero.druecken("CMD_Tree", 2);
    buero.grid->setCurrent(1, buero.grid->column("Kurztext"));
    QTest::keyClick(buero.grid, Qt::Key_F4);
    QTest::keyClicks(QApplication::focusWidget(), "x");
    buero.fenster->findChild<Vorgangsbaum*>()->Anzeigen_Kundenknoten(2);
    buero.waehlen("u0.1");
    buero.druecken("CMD_Tree", 3);
    buero.druecken("cmd1", 5);
    buero.druecken("CMD_Tree", 2);
    QCOMPARE(buero.baum->selected().key, "u0.1");
    buero.druecken("cmd6", 2);
    QCOMPARE(buero.text("Lb_VorgangZu"), "zu A000001 - Bäckerei Pohlmann");
}

/// One question, and nothing of what was typed since.
void Vorgang_editTest::cancelsWhatTheCustomerHas() {
    Vorgangsfenster buero;
    buero.anlegen(2, {1});
    const QString betraege = "Select VK_brutto,Menge_gesamt from Rechnung inner join Rechnung_pos on "
                             "Rechnung_pos.Rechnung_id=Rechnung.Rechnung_id";
    const QString berechnete = buero.rows(betraege);
    buero.fenster->Laden_Vorgang(Beleg::Rechnung, 1);
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"5"});
    buero.dialogs.answer(Answer::Yes);
    buero.druecken("cmd1", 6);
    QCOMPARE(buero.number("Select count(*) from Rechnung where Datum_Storno is Null"), 0);
    QCOMPARE(buero.rows(betraege), berechnete);
    QCOMPARE(buero.text("V_nummer"), "<neu>");
}

void Vorgang_editTest::cancelsInvoices() {
    Vorgangsfenster buero;
    buero.fenster->Übernahme_kundenadresse(1);
    buero.druecken("cmd6", 2);
    auto* steuerschuld = buero.feld<CheckBox>("chk_Steuerschuldner");
    steuerschuld->click();
    buero.erfassen(1);
    buero.feld<ComboBox>("Combo2")->chooseText("Gutschrift");
    QVERIFY(buero.feld<RichTextBox>("RichTextBoxN")->plain().contains("überweisen wir"));
    buero.feld<ComboBox>("Combo2")->chooseText("Rechnung");
    buero.dialogs.answer(Answer::Yes);
    buero.druecken("cmd1", 6);
    QCOMPARE(buero.rows("Select Datum_Storno from Rechnung").left(10), "02.03.2026");
    QVERIFY(!buero.baum->has("r0.1"));
    QCOMPARE(buero.text("V_nummer"), "<neu>");
    QCOMPARE(buero.befehle(), "1 10 20");
    QVERIFY(steuerschuld->isChecked()); // taxed alike, while it is for the same customer
    QCOMPARE(buero.text("LB_Mwst"), "0,0");
    buero.positionen({"", "1", "WT150"});
    buero.druecken("CMD_NeuerVorgangAndererKunde");
    QVERIFY(!steuerschuld->isChecked());
    QCOMPARE(buero.text("LB_Mwst"), "19,0");
    buero.fenster->Übernahme_kundenadresse(1);
    steuerschuld->click();
    buero.fenster->Übernahme_kundenadresse(2);
    QVERIFY(steuerschuld->isChecked()); // as the user has chosen
    buero.dialogs.answer(Answer::Discard);

    // Whoever is looked at meanwhile, another down payment for the same order takes its place, at its rate.
    buero.druecken("cmd6", 1);
    buero.erfassen(1);
    buero.run("Update Vorgang set MWST_Satz='700'");
    buero.druecken("cmd6", 2);
    QCOMPARE(buero.text("LB_Mwst"), "7,0");
    buero.feld<ComboBox>("Combo2")->chooseText("Anzahlung");
    buero.positionen({"", "1", "WT150"});
    buero.druecken("cmd1", 5);
    buero.fenster->findChild<Vorgangsbaum*>()->Anzeigen_Kundenknoten(2);
    buero.waehlen("K1.2");
    buero.dialogs.answer(Answer::Yes);
    buero.druecken("cmd1", 6);
    QCOMPARE(buero.text("lb_Kunde"), "Ahlbeck, Karin");
    QCOMPARE(buero.text("Lb_VorgangZu"), "zu A000001 - Ahlbeck, Karin");
    QCOMPARE(buero.feld<ComboBox>("Combo2")->currentText(), "Anzahlung");
    steuerschuld->click();
    buero.druecken("cmd1", 16); // at once the final one
    QVERIFY(steuerschuld->isChecked());
    QCOMPARE(buero.text("lbl_mwst"), "0,00");
    buero.dialogs.answer(Answer::Discard);
    buero.druecken("cmd1", 1); // or another job
    QCOMPARE(buero.text("Lb_VorgangZu"), "");

    // Who has sold the order gets nothing of another customer's invoice, nor does that one get its discount.
    const auto *vertreter = buero.feld<ComboBox>("Combo5"), *rabattgruppe = buero.feld<ComboBox>("Combo1");
    buero.run("Update Vorgang set Vertreter_id=3");
    buero.run("Update Vorgang_pos set VK_preis='10292'");
    buero.waehlen("u0.1");
    buero.druecken("cmd1", 1);
    QCOMPARE(vertreter->currentText(), "Aydemir, Deniz");
    QCOMPARE(rabattgruppe->currentText(), "10 %");
    buero.druecken("CMD_NeuerVorgangAndererKunde");
    QCOMPARE(vertreter->currentText(), "ohne");
    QCOMPARE(rabattgruppe->currentText(), "0 %");
}

void Vorgang_editTest::knowsAnInvoicesKindWhateverItIsCalled() {
    Vorgangsfenster buero;
    buero.run("Insert into Rechnung (Nummer,Adressen_id,Vorgang_id,Vorgangstyp_id,Vorgangsart) values "
              "(1,1,0,3,'Rechnung')"); // a down payment
    buero.fenster->Laden_Vorgang(Beleg::Rechnung, 1);
    QCOMPARE(buero.feld<ComboBox>("Combo2")->currentText(), "Anzahlung");
    buero.positionen({"", "1", "WT150"});
    buero.dialogs.answer(Answer::Yes); // it was stored before
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows("Select Vorgangstyp_id,Vorgangsart,VK_Preis,Datum_bis from Rechnung"),
             "3|Rechnung|11436|/");

    buero.run("Update Rechnung set Vorgang_id=7");
    buero.run("Insert into Rechnung (Nummer,Adressen_id,Vorgang_id,Vorgangstyp_id) values (2,1,7,0)");
    buero.druecken("cmd1", 17); // what the final invoice takes off
    QVERIFY(buero.dialogs.asked().last().startsWith("Die Schlußrechnung 2 "));
}

void Vorgang_editTest::goesOnTyping() {
    Vorgangsfenster buero;
    buero.fenster->Übernahme_kundenadresse(1);
    buero.positionen({"2", "WT150", "3", "WC110"});
    buero.druecken("cmd1", 5);
    buero.tippen({"5"});
    QVERIFY(!buero.feld<QWidget>("cmd1", 5)->isVisible()); // a quantity alone is nothing to save
    buero.tippen({"WT155"});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/3|WC110/5|WT155/|/");
    QCOMPARE(buero.rows("Select nn,Menge_gesamt,Matchcode from Vorgang_pos"),
             "1|2|WT150/2|3|WC110/3|5|WT155/");

    buero.grid->setCurrent(1, buero.grid->column("VK_Preis")); // only to look at it
    buero.druecken("cmd_f10");
    buero.feld<OptionButton>("opt_preis", 0)->click();
    buero.tippen({"750"});
    QCOMPARE(buero.text("lbl_BruttoGesamt"), "750,00");
    buero.tippen({"1", "WT150"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/3|WC110/5|WT155/1|WT150/|/");
    buero.druecken("cmd1", 5);

    buero.dialogs.answer(Answer::No); // no reminder of what is due
    buero.druecken("cmd6", 3);
    buero.positionen({"1234", "Mai", "20", "10"});
    buero.druecken("cmd1", 5);
    buero.tippen({"1235"});
    QCOMPARE(buero.zeilen({"Nummer"}), "1234/1235/");

    // After a correction and a look at the texts, too.
    buero.dialogs.answer(Answer::Discard);
    buero.druecken("cmd6", 0);
    buero.positionen({"2", "WT150", "7", "WT155"});
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    QTest::keyClicks(buero.grid, "4");
    for (const int blatt : {1, 0})
        buero.druecken("cmd3", blatt);
    buero.tippen({"3", "WC110"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "4|WT150/7|WT155/3|WC110/|/");

    // Or after the customer's name.
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    QTest::keyClicks(buero.grid, "5");
    QTest::mouseClick(buero.feld<TextBox>("TX_Suchname"), Qt::LeftButton);
    buero.grid->setFocus(Qt::TabFocusReason);
    buero.tippen({"6", "WT160"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "5|WT150/7|WT155/3|WC110/6|WT160/|/");

    // But Tab goes along the row where nothing was typed, also for who ends new ones by it.
    for (const QChar taste : QString("2\tWC110\t"))
        QTest::keyClick(QApplication::focusWidget(), taste.toLatin1());
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.tippen({"4"});
    buero.grid->setCurrent(1, buero.grid->column("Menge")); // only to look at it
    buero.druecken("cmd1", 5);
    QTest::keyClick(buero.grid, Qt::Key_Tab);
    QCOMPARE(buero.grid->currentRow(), 1);
}

void Vorgang_editTest::asksBeforeItChangesAnInvoice() {
    Vorgangsfenster buero;
    buero.druecken("cmd6", 2);
    buero.erfassen(1);
    const auto menge = [&](const QString& getippt) {
        buero.fenster->open(); // perhaps behind a preview
        QVERIFY(QTest::qWaitForWindowActive(buero.fenster));
        for (const char* spalte : {"Nummer", "Menge"}) // he goes there anew: else it would be the next one's
            buero.grid->setCurrent(1, buero.grid->column(spalte));
        buero.positionen({getippt});
    };
    const auto gespeichert = [&] { return buero.rows("Select Menge_gesamt from Rechnung_pos"); };
    // Whether a question came, and it was the only one.
    const auto gefragt = [&](const std::function<void()>& befehl, Answer antwort) {
        buero.dialogs.asked();
        buero.dialogs.answer(antwort);
        befehl();
        return buero.dialogs.asked().value(0).contains(" war schon gespeichert");
    };
    const auto speichern = [&] { buero.druecken("cmd1", 5); };
    const auto drucken = [&] { buero.druecken("cmd1", 10); };

    menge("2"); // a new one is saved again and again
    speichern();
    QVERIFY(buero.dialogs.asked().isEmpty());
    QCOMPARE(gespeichert(), "2/");

    buero.doppelklick("r0.1");
    menge("27");
    QVERIFY(gefragt(speichern, Answer::No));
    QCOMPARE(buero.zeilen({"Menge"}).left(3), "27/"); // still there, and still to be saved
    QVERIFY(gefragt(drucken, Answer::Cancel));        // Esc loses nothing
    QCOMPARE(buero.zeilen({"Menge"}).left(3), "27/");
    buero.grid->setCurrent(1);
    QVERIFY(gefragt(drucken, Answer::No));
    QCOMPARE(buero.zeilen({"Menge"}).left(2), "2/");
    QCOMPARE(buero.grid->currentRow(), 1); // where the user was
    QVERIFY(buero.feld<QWidget>("FRM_Dokumentdruck")->isVisible());
    menge("27");
    QVERIFY(gefragt([&] { buero.doppelklick("r0.1"); }, Answer::No));
    QCOMPARE(gespeichert(), "2/");

    // What is refused can still be dropped.
    buero.run("Update Rechnung set Vorgangstyp_id=2,VK_brutto='-1'");
    buero.doppelklick("r0.1");
    menge("27");
    const auto verlassen = [&] { buero.doppelklick("r0.1"); };
    QVERIFY(gefragt(verlassen, Answer::Yes));
    QCOMPARE(buero.zeilen({"Menge"}).left(3), "27/");
    menge("-2");
    QVERIFY(gefragt(speichern, Answer::Yes));
    menge("+27"); // the user knows, but is stuck without the question
    verlassen();
    QVERIFY(gefragt(verlassen, Answer::No));
    QCOMPARE(buero.zeilen({"Menge"}).left(3), "-2/");
    buero.run("Update Rechnung set Vorgangstyp_id=0");
    buero.doppelklick("r0.1");

    menge("3");
    QVERIFY(gefragt(speichern, Answer::Yes));
    menge("4");
    speichern(); // the user knows
    QVERIFY(buero.dialogs.asked().isEmpty());
    QCOMPARE(gespeichert(), "4/");

    // A preview shows it, its PDF goes out.
    drucken();
    buero.druecken("Chk_druck", 2);
    buero.druecken("cmd_Dokumentdruck", 1);
    menge("5");
    speichern();
    QVERIFY(buero.dialogs.asked().isEmpty());
    for (QWidget* fenster : QApplication::topLevelWidgets())
        if (fenster->isVisible() && fenster->objectName() == "Vorgang_VSPreview") {
            fenster->activateWindow(); // which draws it anew
            QVERIFY(QTest::qWaitForWindowActive(fenster));
            buero.dialogs.answerPath("C:\\PDF\\Rechnung.pdf");
            findControl<QAbstractButton>(fenster, "cmd1", 4)->click();
        }
    menge("6");
    QVERIFY(gefragt(speichern, Answer::Yes));
    QCOMPARE(gespeichert(), "6/");

    // Its customer's address stands on it, too; other notes change nothing of it.
    buero.doppelklick("r0.1");
    buero.feld<TextBox>("TX_adr", 4)->setFocus();
    QTest::keyClicks(QApplication::focusWidget(), "#");
    QVERIFY(gefragt([&] { buero.fenster->unload(); }, Answer::No));
    QVERIFY(!buero.fenster || !buero.fenster->isVisible());
    QCOMPARE(buero.number("Select count(*) from Adressen where Strasse like '%#%'"), 0);

    buero.oeffnen();
    buero.fenster->Laden_Vorgang(Beleg::Rechnung, 1);
    menge("7");
    buero.run("Delete from Rechnung"); // by a colleague
    QVERIFY(gefragt([&] { buero.druecken("cmd1", 1); }, Answer::No));
    QVERIFY(!buero.zeilen({"Menge"}).contains(u'7'));
}

void Vorgang_editTest::keepsTheOpenDocumentWhenAnotherIsGone() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    buero.run("Delete from Vorgang"); // by a colleague
    buero.doppelklick("n0.1");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Der Vorgang ist nicht mehr vorhanden."});
    QCOMPARE(buero.text("V_nummer"), "1");
    QCOMPARE(buero.zeilen({"Nummer"}).left(6), "WT150/");
}

void Vorgang_editTest::savesAnewWhatAColleagueHasDeleted() {
    Vorgangsfenster buero;
    buero.fenster->Übernahme_kundenadresse(1);
    buero.fenster->Übernahme_kundenadresse(4711); // chosen from a list that was out of date
    QCOMPARE(buero.dialogs.asked(), QStringList{"Der Datensatz wurde inzwischen gelöscht."});
    QCOMPARE(buero.feld<TextBox>("TX_Suchname")->text(), "Ahlbeck, Karin");

    // The customer, before a document uses her.
    buero.positionen({"", "1", "WT150"});
    buero.run("Delete from Adressen where Adressen_id=1");
    buero.druecken("cmd1", 5);
    const QString gespeichert = "Select V.Nummer,A.Anschrift1,P.Menge_gesamt from Vorgang as V,Adressen as "
                                "A,Vorgang_pos as P where A.Adressen_id=V.Adressen_id and "
                                "P.Vorgang_id=V.Vorgang_id";
    QCOMPARE(buero.rows(gespeichert), "1|Karin Ahlbeck|1/");

    // The document while it is being changed.
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"4"});
    for (const char* tabelle : {"Vorgang_pos", "Vorgang"})
        buero.run(QString("Delete from ") + tabelle);
    QVERIFY(!buero.fenster->unload());
    QCOMPARE(buero.dialogs.asked(), QStringList{"Der Vorgang wurde inzwischen gelöscht.\nBeim nächsten "
                                                "Speichern wird er neu angelegt."});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows(gespeichert), "1|Karin Ahlbeck|4/");
}

void Vorgang_editTest::asksBeforeItOverwritesAColleaguesChanges() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    const auto kollege = [&](int menge) {
        Cl_Vorgang seiner(Beleg::Angebot);
        seiner.Laden(1);
        seiner.Positionen[0].Menge = menge;
        QVERIFY(seiner.speichern());
    };
    const QString ueberschreiben = "Der Vorgang wurde inzwischen an einem anderen Arbeitsplatz geändert.\r"
                                   "Soll Ihre Fassung die des anderen Arbeitsplatzes ersetzen ?",
                  verwerfen = "Soll Ihre Fassung verworfen werden ?";
    const QString menge = "Select Menge_gesamt from Vorgang_pos";
    const auto aendern = [&](const char* neue) {
        buero.grid->setCurrent(1, buero.grid->column("Menge"));
        buero.positionen({neue});
    };

    kollege(7);
    aendern("4");
    buero.dialogs.answer(Answer::No);
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked(), QStringList{ueberschreiben});
    QCOMPARE(buero.rows(menge), "7/");
    QCOMPARE(buero.zeilen({"Menge"}).left(2), "4/"); // still there, and still to be saved
    buero.dialogs.answer(Answer::No);
    buero.dialogs.answer(Answer::Back);
    QVERIFY(!buero.fenster->unload());
    QCOMPARE(buero.dialogs.asked(), QStringList({ueberschreiben, verwerfen}));
    buero.dialogs.answer(Answer::Yes);
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows(menge), "4/");
    aendern("5");
    buero.druecken("cmd1", 5); // no question after one's own save

    kollege(8);
    aendern("6");
    buero.dialogs.asked();
    buero.dialogs.answer(Answer::No);
    buero.dialogs.answer(Answer::Discard);
    buero.doppelklick("n0.1"); // to see what the colleague has done
    QCOMPARE(buero.dialogs.asked(), QStringList({ueberschreiben, verwerfen}));
    QCOMPARE(buero.zeilen({"Menge"}).left(2), "8/");
}

void Vorgang_editTest::keepsTheDocumentWhoseConversionIsRefused() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    QVERIFY(Auftrag_aus_Angebot(1)->speichern()); // by a colleague
    buero.druecken("cmd1", 15);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Das Angebot wurde inzwischen überführt."});
    QCOMPARE(buero.fenster->vorgangstyp(), Beleg::Angebot);
    QCOMPARE(buero.zeilen({"Nummer"}).left(6), "WT150/");

    // Both had turned it into its final invoice before one of them saved it.
    buero.fenster->Laden_Vorgang(Beleg::Auftrag, 2);
    buero.druecken("cmd1", 16);
    QVERIFY(Schlussrechnung_aus_Auftrag(2)->speichern());
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Der Auftrag besitzt inzwischen eine Schlußrechnung."});
    QCOMPARE(buero.text("V_nummer"), "<neu>");
    QCOMPARE(buero.number("Select count(*) from Rechnung"), 1);

    // What is billed later stands for itself.
    buero.dialogs.answer(Answer::Discard);
    buero.fenster->Laden_Vorgang(Beleg::Auftrag, 2);
    buero.druecken("cmd6", 2);
    QCOMPARE(buero.text("Lb_VorgangZu"), "");
}

void Vorgang_editTest::staysOpenUntilTheDatabaseIsFree() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    {
        const UnreadableDisk share;
        buero.positionen({"4"});
        QCOMPARE(buero.dialogs.asked().size(), 1);
    }
    QVERIFY(buero.feld<PictureButton>("cmd1", 5)->isVisible()); // "Speichern", although that was refused
    {
        Connection kollege(oDatenbank->cn.address());
        kollege.open();
        const Transaction sperre(kollege);
        oDatenbank->cn.setCommandTimeout(1);
        QVERIFY(!buero.fenster->unload());
        QCOMPARE(buero.dialogs.asked().size(), 1);
    }
    QVERIFY(buero.fenster->unload());
    QCOMPARE(buero.rows("Select Menge_gesamt from Vorgang_pos"), "4/");
}

void Vorgang_editTest::keepsWhatWasTypedInThePanel() {
    Vorgangsfenster buero;
    buero.erfassen(1);
    buero.druecken("cmd_adresse", 2);
    QTest::keyClicks(QApplication::focusWidget(), "0221 99");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
    QCOMPARE(QApplication::focusWidget(), buero.grid); // where the user was
    QVERIFY(buero.fenster->unload());
    QCOMPARE(buero.rows("Select Telefon1 from Adressen where Adressen_id=1"), "0221 99/");
}

void Vorgang_editTest::suggestsAClerk() {
    Vorgangsfenster buero;
    const auto* liste = buero.feld<ComboBox>("Combo3");
    const auto neuer = [&](const char* signatur) {
        einstellungen.Benutzer_Signatur = signatur;
        buero.druecken("cmd6", buero.fenster->vorgangstyp() == Beleg::Angebot);
        return liste->currentIndex();
    };
    const QByteArray dritter = liste->itemText(2).toUtf8();
    for (const char* unbekannt : {"", "??"})
        QCOMPARE(neuer(unbekannt), 0);
    QCOMPARE(neuer(dritter), 2);
    buero.feld<ComboBox>("Combo3")->choose(1);
    QCOMPARE(neuer(""), 1);
}

void Vorgang_editTest::keepsTheCustomerOfABilledOrder() {
    Vorgangsfenster buero;
    buero.druecken("cmd6", 1);
    buero.erfassen(1);
    buero.run("Insert into Rechnung (Vorgang_id,Vorgangstyp_id,Adressen_id) values (1,3,1)");
    buero.druecken("cmd1", 3);
    buero.feld<OptionButton>("opt_kundenkopie", 2)->choose();
    auto* kunden = buero.feld<Grid>("Kundegrid");
    kunden->setCurrent(2);
    buero.druecken("CMD_KundenKopie");
    QVERIFY(buero.dialogs.asked().value(0).startsWith("Der Auftrag hat bereits Rechnungen"));
    QVERIFY_THROWS_EXCEPTION(Error, buero.fenster->Übernahme_kundenadresse(2)); // from the list of customers
    QCOMPARE(buero.text("adr_suchname"), "Ahlbeck, Karin");
}

void Vorgang_editTest::learnsOfWhatChangedMeanwhile() {
    Vorgangsfenster buero;
    Window kriterien("Partner_kriterien");
    const auto aendern = [&](const char* rabatt) {
        kriterien.open();
        QVERIFY(QTest::qWaitForWindowActive(&kriterien));
        buero.run(QString("Update Rabatte set Rabatt=%1 where Kurz='10 %'").arg(rabatt));
        buero.fenster->open();
        QVERIFY(QTest::qWaitForWindowActive(buero.fenster));
    };
    buero.feld<ComboBox>("Combo1")->chooseText("10 %");
    const auto* bearbeiter = buero.feld<ComboBox>("Combo3");
    const QString gewaehlter = bearbeiter->currentText();
    buero.run("Insert into Mitarbeiter (Suchname,Signatur) values ('Abel','AA')");
    aendern("80"); // for a document that is still empty
    QCOMPARE(bearbeiter->itemText(0), "AA");
    QCOMPARE(bearbeiter->currentText(), gewaehlter);
    buero.positionen({"", "1", "WT150"});
    aendern("70");
    buero.positionen({"1", "WT150"});
    QCOMPARE(buero.zeilen({"VK_Preis"}), "91,49/91,49//");
}

void Vorgang_editTest::tellsThatThePlanningStays() {
    Vorgangsfenster buero;
    buero.druecken("cmd6", 1);
    buero.erfassen(1);
    buero.run("Insert into STL_V_A (Vorgang_id) values (1)");
    for (const auto& [spalte, text] : {std::pair("VK_Preis", "99"), {"Menge", "5"}}) {
        QCOMPARE(buero.dialogs.asked(), QStringList());
        buero.grid->setCurrent(1, buero.grid->column(spalte));
        buero.positionen({text});
        buero.druecken("cmd1", 5);
    }
    QVERIFY(buero.dialogs.asked().value(0).contains("Auftragsplanung"));
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"6"});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked(), QStringList()); // once is enough
    Window planung("Planung");                      // where he may follow
    planung.open();
    QVERIFY(QTest::qWaitForWindowActive(&planung));
    buero.fenster->open();
    QVERIFY(QTest::qWaitForWindowActive(buero.fenster));
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"7"});
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    buero.dialogs.answer(Answer::No);
    buero.druecken("cmd1", 7);
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"A000001 - Ahlbeck, Karin\rsoll gelöscht werden.\r\rDie Planung wird mit gelöscht."
                         "\r\rLöschen ausführen ?"});
}

void Vorgang_editTest::isOfTheDayOfItsFirstChange() {
    Vorgangsfenster buero;
    const auto zurueck = qScopeGuard([] { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); });
    const auto naechster_Tag = [](int tag) {
        text::fixNow(text::dateTime(2027, 1, tag));
        QTest::qWait(1100); // longer than date boxes need
    };
    naechster_Tag(2);
    buero.fenster->Übernahme_kundenadresse(1);
    naechster_Tag(3);
    buero.positionen({"", "1", "WT150"});
    buero.druecken("cmd1", 5);
    const QString daten = "Select Vorgangsdatum,Datum_bis from Vorgang";
    QCOMPARE(buero.rows(daten), "02.01.2027|02.01.2027/");
    buero.feld<DateBox>("VDatum", 0)->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(QApplication::focusWidget(), "3012");
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows(daten), "30.12.2026|30.12.2026/"); // and isn't open to the second of January alone

    buero.run("Update Vorgang set Vorgangsdatum=Null,Datum_bis=Null"); // by an old program
    buero.doppelklick("n0.1");
    buero.grid->setCurrent(1, buero.grid->column("Menge"));
    buero.positionen({"2"});
    naechster_Tag(4);
    buero.druecken("cmd1", 5);
    QCOMPARE(buero.rows(daten), "|/");
}

REGISTER_TEST(Vorgang_editTest)
#include "Vorgang_editTest.moc"
