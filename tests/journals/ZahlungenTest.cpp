#include "journals/Zahlungen.h"

#include "Daten.h"
#include "FailingDisk.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "documents/Vorgangsablauf.h"
#include "journals/FRM_EditZahlungseingang.h"
#include "platform/forms/Window.h"
#include "platform/text/Dates.h"

class ZahlungenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void findsTheInvoice_data();
    void findsTheInvoice();
    void entersAStatement();
    void goesOnToTheNextDay();
    void doubtsWhatWasBookedBefore();
    void proposesAmountAndAccount();
    void correctsTheInvoice();
    void asksForTheFinalInvoice();
    void asksNothingForCreditOfTheSameOrder();
    void writesNothingWrong();
    void givesBackWhatACancelledInvoiceGot();
    void storesOnceWhenTheConnectionBreaks();
};

namespace {

/// Invoices as "kind,number,order,gross,cancelled", with ids from 1; all for one customer.
struct Kasse : WorkingOffice {
    explicit Kasse(const QStringList& rechnungen) {
        for (const QString& werte : rechnungen)
            run(mitDaten(
                "Insert into Rechnung (Vorgangstyp_id,Nummer,Vorgang_id,VK_brutto,Datum_Storno,Vorgangsart,"
                "Adressen_id) values ("
                + werte + ",'Anzahlung',5)"));
        run("Update Rechnung set Brutto_offen=VK_brutto");
        run("Insert into Konto (Konto,Kontoname) values ('1000','Kasse')");
        fenster.open();
    }

    Window fenster{"Kasse"};
    FRM_EditZahlungseingang rahmen{&fenster};

    template<class Control>
    Control* feld(const QString& name) const {
        return findControl<Control>(&rahmen, name);
    }
    /// Types texts from the focused box on, each with Enter.
    static void tippen(const QStringList& texte) {
        for (const QString& text : texte) {
            QTest::keyClicks(QApplication::focusWidget(), text);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        }
    }
    QString offen() const { return rows("Select Brutto_offen from Rechnung order by Rechnung_id"); }
};

} // namespace

void ZahlungenTest::findsTheInvoice_data() {
    QTest::addColumn<QStringList>("rechnungen");
    QTest::addColumn<QString>("ziel");
    const auto fall = [](const char* name, const QStringList& rechnungen, const char* ziel) {
        QTest::newRow(name) << rechnungen << QString(ziel);
    };
    fall("none", {"0,2,0,'1',Null"}, "");
    fall("before its credit note", {"2,1,0,'-1',Null", "0,1,0,'1',Null", "2,1,0,'-1',Null"}, "2/0");
    fall("credit notes alone", {"2,1,0,'-1',Null", "2,1,0,'-1',Null"}, "1/0");
    fall("valid before cancelled", {"0,1,0,'1',Null", "0,1,0,'1',#01.01.2026#"}, "1/0");
    fall("advance with final invoice", {"3,1,7,'1',Null", "0,2,7,'1',Null"}, "1/2");
    fall("final invoice cancelled", {"3,1,7,'1',Null", "0,2,7,'1',#01.01.2026#"}, "1/0");
    fall("no order", {"1,1,0,'1',Null", "0,2,0,'1',Null"}, "1/0");
}

void ZahlungenTest::findsTheInvoice() {
    QFETCH(QStringList, rechnungen);
    const Kasse kasse(rechnungen);
    const auto ziel = Rechnung_zur_Zahlung(1);
    QTEST(ziel ? QString("%1/%2").arg(ziel->Rechnung_id).arg(ziel->Schlussrechnung_id) : QString(), "ziel");
}

void ZahlungenTest::entersAStatement() {
    Kasse kasse({"0,120,0,'11900',Null", "0,121,0,'50000',Null"});
    kasse.rahmen.Neu();
    kasse.rahmen.setFocus(Qt::TabFocusReason);
    QTRY_VERIFY(kasse.feld<TextBox>("tx_Zahlnummer")->hasFocus());
    kasse.tippen({"17", "0103", "120", "119", "", ""});
    QCOMPARE(QApplication::focusWidget()->objectName(), "Tx_ZahlRNummer");
    kasse.tippen({"121", "1,56", "Rest folgt", "", "0", "-12,5", "", ""});
    QCOMPARE(kasse.dialogs.asked(), QStringList());
    QCOMPARE(kasse.rows("Select Nummer,Konto,Rechnung_id,Datum_Zahlung,Betrag,Bemerkung from Zahlungen"),
             "17|01000|1|01.03.2026|11900|/17|01000|2|01.03.2026|156|Rest folgt/"
             "17|01000|0|01.03.2026|-1250|/");
    QCOMPARE(kasse.offen(), "0/49844/");

    // Once more, perhaps by a colleague: of a day before, or again a part.
    for (const auto& [nummer, betrag, erste] : {std::tuple("120", "20", "119,00"), {"121", "1,56", "1,56"}}) {
        kasse.feld<TextBox>("Tx_ZahlRNummer")->setText(nummer);
        kasse.feld<TextBox>("Tx_zahlbetrag")->setText(betrag);
        kasse.dialogs.answer(Answer::No);
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        QCOMPARE(kasse.dialogs.asked(),
                 QStringList{QString("Für die Rechnung %1 ist schon die Zahlung vom 01.03.2026 über %2 EUR "
                                     "gebucht.\rSoll die neue Zahlung trotzdem gebucht werden ?")
                                 .arg(nummer, erste)});
    }
    QCOMPARE(kasse.offen(), "0/49844/");
    for (const QString id : {"1", "2"}) {
        kasse.run("Insert into Mahnung (Versandkosten) values ('" + id + "00')");
        kasse.run("Insert into Mahnung_pos (Mahnung_id,Rechnung_id,VK_Zahlung) values (" + id
                  + ",1,'11900')");
    }
    kasse.feld<TextBox>("Tx_ZahlRNummer")->setText("120");
    kasse.feld<TextBox>("Tx_zahlbetrag")->setText("3"); // the reminders' fees
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.dialogs.asked(), QStringList());
    kasse.feld<TextBox>("Tx_ZahlRNummer")->setText("121");
    kasse.feld<TextBox>("Tx_zahlbetrag")->setText("5000");
    kasse.dialogs.answer(Answer::No);
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.dialogs.asked(),
             QStringList{"Damit sind für diese Rechnung 4.501,56 EUR zu viel gezahlt.\r"
                         "Soll die neue Zahlung trotzdem gebucht werden ?"});

    kasse.rahmen.Aendern(2); // it was 1,56
    kasse.feld<TextBox>("Tx_zahlbetrag")->setText("501");
    kasse.dialogs.answer(Answer::No);
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.dialogs.asked(), QStringList{"Damit sind für diese Rechnung 1,00 EUR zu viel gezahlt.\r"
                                                "Soll die Änderung trotzdem gespeichert werden ?"});
    QCOMPARE(kasse.offen(), "-300/49844/");
}

void ZahlungenTest::goesOnToTheNextDay() {
    Kasse kasse({});
    kasse.rahmen.Neu();
    auto* datum = kasse.feld<DateBox>("Datum_Beleg");
    const auto zurueck = qScopeGuard([] { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); });
    text::fixNow(text::dateTime(2026, 3, 3));
    QTRY_COMPARE(datum->text(), "03.03.2026");
    QVERIFY(kasse.rahmen.aufgeben()); // without a question

    kasse.feld<TextBox>("Tx_zahlbetrag")->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(QApplication::focusWidget(), "5");
    text::fixNow(text::dateTime(2026, 3, 4));
    QTest::qWait(1100); // longer than date boxes need
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.rows("Select Datum_Zahlung from Zahlungen"), "03.03.2026/"); // it was typed then
    QCOMPARE(datum->text(), "04.03.2026");
    QTest::keyClicks(datum, "0103");
    kasse.dialogs.answer(Answer::Back);
    QVERIFY(!kasse.rahmen.aufgeben());
}

void ZahlungenTest::doubtsWhatWasBookedBefore() {
    Kasse kasse({"0,120,0,'11900',Null"});
    const auto fraglich = [](qint64 betrag, int tag) {
        Abschluss abschluss;
        try {
            Zahlung_speichern(
                {.Konto = "01000", .Rechnung_id = 1, .Datum = text::dateTime(2026, 3, tag), .Betrag = betrag},
                {}, abschluss, false);
        } catch (const Fragliche_Zahlung&) {
            return true;
        }
        return false;
    };
    QVERIFY(!fraglich(2000, 1));
    QVERIFY(fraglich(2000, 2));  // by a colleague who leaves today's date
    QVERIFY(!fraglich(2000, 3)); // it is the bank's
    QVERIFY(!fraglich(-500, 1));
    QVERIFY(fraglich(-500, 2)); // given back twice
}

void ZahlungenTest::proposesAmountAndAccount() {
    Kasse kasse({"0,120,0,'11900',Null", "0,121,0,'50000',Null"});
    kasse.run("Insert into Adressen (Adressen_id,Suchname) values (5,'Lindt')");
    auto *nummer = kasse.feld<NumberBox>("Tx_ZahlRNummer"), *betrag = kasse.feld<NumberBox>("Tx_zahlbetrag");
    kasse.rahmen.Neu(1);
    nummer->setFocus(Qt::TabFocusReason);
    QTRY_VERIFY(nummer->hasFocus());
    kasse.tippen({"120"}); // once more
    QCOMPARE(betrag->stored(), 11900);
    nummer->setFocus(Qt::TabFocusReason);
    kasse.tippen({"121"});
    QCOMPARE(kasse.feld<Label>("Lb_Rechnung")->text(), "offen 500,00: Lindt");
    QCOMPARE(betrag->stored(), 0);
    kasse.tippen({"45"});
    nummer->setFocus(Qt::TabFocusReason);
    kasse.tippen({"120"});
    QCOMPARE(betrag->stored(), 4500); // this one was typed

    auto* konto = kasse.feld<ComboBox>("Cb_konto");
    konto->chooseText("01200 - Bankkonto");
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    kasse.rahmen.Neu(1);
    QTest::keyClicks(konto, "sko");
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(konto->currentText(), "08730 - Skonto"); // there may be more of them, but no money comes there
    QVERIFY(!kasse.feld<Label>("Lb_noch_Skonto")->isHidden());
    kasse.rahmen.Neu(2);
    QCOMPARE(konto->currentText(), "01200 - Bankkonto");
    QVERIFY(kasse.feld<Label>("Lb_noch_Skonto")->isHidden());
    kasse.rahmen.Neu(2, "01000");
    QCOMPARE(konto->currentText(), "01000 - Kasse");
    for (const char* wohin : {"01200", "01000"}) // mostly the bank
        kasse.run(QString("Insert into Zahlungen (Konto) values ('%1')").arg(wohin));
    FRM_EditZahlungseingang morgen;
    morgen.Neu(0);
    konto = findControl<ComboBox>(&morgen, "Cb_konto");
    QCOMPARE(konto->currentText(), "01200 - Bankkonto");
    QTest::keyClicks(konto, "1000");
    QCOMPARE(konto->currentText(), "01000 - Kasse");
}

void ZahlungenTest::correctsTheInvoice() {
    Kasse kasse({"0,120,0,'11900',Null", "0,121,0,'50000',Null"});
    Zahlung_speichern(
        {.Konto = "01200", .Rechnung_id = 1, .Datum = text::today(), .Betrag = 100, .Bemerkung = "x"});
    QCOMPARE(kasse.offen(), "11800/50000/");
    auto* nummer = kasse.feld<TextBox>("Tx_ZahlRNummer");
    for (const auto& [neue, offen] : {std::pair("121", "11900/49900/"), {"", "11900/50000/"}}) {
        kasse.rahmen.Aendern(1);
        nummer->setFocus();
        nummer->setText(neue);
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        QCOMPARE(kasse.offen(), offen);
    }
    QCOMPARE(kasse.rows("Select Konto,Rechnung_id,Betrag,Bemerkung from Zahlungen"), "01200|0|100|x/");
    // The next payment, typed over this one
    const auto daruebertippen = [&](const char* rechnung, int tag, Answer antwort, qint64 betrag = 200,
                                    qint64 beleg = 0) {
        kasse.rahmen.Aendern(1);
        kasse.feld<DateBox>("Datum_Beleg")->setValue(text::dateTime(2026, 3, tag));
        nummer->setText(rechnung);
        kasse.feld<NumberBox>("Tx_zahlbetrag")->setStored(betrag);
        kasse.feld<NumberBox>("tx_Zahlnummer")->setStored(beleg);
        kasse.dialogs.answer(antwort);
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        QVERIFY(kasse.dialogs.asked().value(0).startsWith("Die Zahlung vom 02.03.2026 über 1,00 EUR wird"));
    };
    daruebertippen("", 1, Answer::Cancel);
    daruebertippen("121", 1, Answer::Cancel, 100); // rates are alike
    daruebertippen("", 1, Answer::Cancel, 100, 17);
    QCOMPARE(kasse.rows("Select Betrag from Zahlungen"), "100/");
    daruebertippen("121", 2, Answer::No);
    QCOMPARE(kasse.rows("Select Rechnung_id,Betrag from Zahlungen"), "0|100/2|200/");
    Zahlungen_loeschen({2});
    daruebertippen("99", 2, Answer::Yes); // and there is no such invoice
    nummer->clear();
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.rows("Select Rechnung_id,Betrag from Zahlungen"), "0|200/");
    kasse.rahmen.Aendern(1); // without an invoice
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.offen(), "11900/50000/");
    kasse.run("Update Rechnung set Datum_Storno=#01/01/2026#");
    kasse.rahmen.Aendern(1);
    nummer->setText("120");
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->setFocus();
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.fenster.focusWidget(), nummer);
    QCOMPARE(kasse.dialogs.asked(),
             QStringList{"Die Rechnung 120 ist storniert.\nBitte eine gültige Rechnung angeben."});
    QCOMPARE(kasse.rows("Select Rechnung_id from Zahlungen"), "0/");
}

void ZahlungenTest::asksForTheFinalInvoice() {
    Kasse kasse({"3,1,7,'3000',Null", "0,2,7,'10000',Null"});
    for (const Answer antwort : {Answer::Cancel, Answer::No, Answer::Yes}) {
        kasse.rahmen.Neu(1);
        kasse.feld<NumberBox>("Tx_zahlbetrag")->setStored(1500);
        QStringList fragen{"Für die Anzahlung 1 existiert eine Schlussrechnung 2.\r\n"
                           "Zahlungseingang auf Schlussrechnung umbuchen?"};
        kasse.dialogs.answer(antwort);
        if (antwort == Answer::Yes) { // the one before counts for the final invoice, too
            fragen << "Für die Rechnung 1 ist schon die Zahlung vom 02.03.2026 über 15,00 EUR gebucht.\r"
                      "Soll die neue Zahlung trotzdem gebucht werden ?";
            kasse.dialogs.answer(Answer::Yes);
        }
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        QCOMPARE(kasse.dialogs.asked(), fragen);
    }
    QCOMPARE(kasse.rows("Select Rechnung_id from Zahlungen"), "1/2/");
    QCOMPARE(kasse.offen(), "0/7000/");                            // wherever it was booked
    kasse.run("Update Rechnung set Adressen_id=6 where Nummer=2"); // another customer's
    QCOMPARE(Rechnung_zur_Zahlung(1)->Schlussrechnung_id, 0);
    // As in the book. An older program may have deleted the payment, and left the second column.
    for (const auto& [brutto, ohne_Gebuehr, offen] : {std::tuple(-600, -100, -100), {7000, 0, 7000}}) {
        kasse.run(QString("Update Rechnung set Brutto_offen='%1',Offen_ohne_Gebuehr='%2' where Nummer=2")
                      .arg(brutto)
                      .arg(ohne_Gebuehr));
        kasse.rahmen.Neu(2);
        QCOMPARE(kasse.feld<NumberBox>("Tx_zahlbetrag")->stored(), offen);
    }
}

void ZahlungenTest::asksNothingForCreditOfTheSameOrder() {
    Kasse kasse({"0,1,7,'10000',Null", "0,2,7,'5000',Null"});
    Zahlung_speichern({.Konto = "01200", .Rechnung_id = 1, .Datum = text::today(), .Betrag = 12000});
    kasse.rahmen.Neu(2);
    kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
    QCOMPARE(kasse.dialogs.asked(), QStringList());
    QCOMPARE(kasse.offen(), "-2000/0/");
}

void ZahlungenTest::writesNothingWrong() {
    Kasse kasse({"0,120,0,'11900',#01.01.2026#"});
    const auto speichern = [&] {
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        return kasse.dialogs.asked().join(u'/');
    };
    kasse.rahmen.Neu();
    kasse.feld<TextBox>("Tx_ZahlRNummer")->setText("99");
    QCOMPARE(speichern(), "Rechnungsnummer 99 nicht gefunden!");
    kasse.feld<TextBox>("Tx_ZahlRNummer")->clear();
    QCOMPARE(speichern(), "Bitte einen Betrag angeben!");
    QTest::keyClicks(kasse.feld<NumberBox>("Tx_zahlbetrag"), "800");
    QCOMPARE(kasse.feld<NumberBox>("Tx_zahlbetrag")->stored(), 80000);
    kasse.rahmen.Neu(1);
    QCOMPARE(speichern(), "Die Rechnung 120 ist storniert.\nBitte eine gültige Rechnung angeben.");
    einstellungen.Waehrung = "DM"; // a colleague has changed it meanwhile
    kasse.rahmen.Neu(1);
    QVERIFY(speichern().startsWith("Die Datenbank wurde inzwischen von DM auf EUR umgestellt."));
    einstellungen.Waehrung = "EUR";
    kasse.run("Delete from Konto");
    kasse.rahmen.Neu();
    QCOMPARE(speichern(), "Bitte ein Konto angeben!");
    QCOMPARE(kasse.number("Select count(*) from Zahlungen"), 0);

    // Corrected while a colleague has changed or deleted it.
    kasse.run("Insert into Konto (Konto) values ('1000')");
    kasse.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'100')");
    kasse.rahmen.Aendern(1);
    QCOMPARE(speichern(), "Bitte ein Konto angeben!"); // its own is gone
    kasse.run("Update Zahlungen set Konto='01000'");
    kasse.rahmen.Aendern(1);
    QCOMPARE(speichern(), ""); // on the cancelled invoice it was before
    kasse.rahmen.Aendern(1);
    kasse.run("Update Zahlungen set Betrag='200'");
    QCOMPARE(speichern(), "Die Zahlung wurde inzwischen an einem anderen Arbeitsplatz geändert.");
    QCOMPARE(kasse.rows("Select Betrag from Zahlungen"), "200/");
    kasse.run("Delete from Zahlungen");
    QCOMPARE(speichern(), "Die Zahlung ist nicht mehr vorhanden.");
}

void ZahlungenTest::givesBackWhatACancelledInvoiceGot() {
    Kasse kasse({"0,120,0,'11900',Null"});
    Zahlung_speichern({.Konto = "01200", .Rechnung_id = 1, .Datum = text::today(), .Betrag = 5000});
    Rechnung_stornieren(1);
    for (const bool zuviel : {true, false}) {
        kasse.rahmen.Neu(1);
        kasse.feld<NumberBox>("Tx_zahlbetrag")->setStored(zuviel ? -5001 : -5000);
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        QCOMPARE(kasse.dialogs.asked().value(0),
                 zuviel ? "Für die stornierte Rechnung 120 sind nur noch 50,00 EUR zurückzuzahlen." : "");
    }
    QCOMPARE(kasse.offen(), "0/");
    for (const int betrag : {-5001, -4000}) { // corrected
        kasse.rahmen.Aendern(2);
        kasse.feld<NumberBox>("Tx_zahlbetrag")->setStored(betrag);
        kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
        QCOMPARE(kasse.dialogs.asked().size(), int(betrag == -5001));
    }
    QCOMPARE(kasse.offen(), "-1000/");
}

void ZahlungenTest::storesOnceWhenTheConnectionBreaks() {
    for (const bool doch_gespeichert : {false, true}) {
        Kasse kasse({"0,120,0,'11900',Null", "0,121,0,'50000',Null"});
        const auto speichern = [&](bool bricht_ab) {
            std::optional<LostCommit> freigabe;
            if (bricht_ab)
                freigabe.emplace(doch_gespeichert);
            kasse.feld<QPushButton>("Cmd_SpeichernZE")->click();
            QCOMPARE(kasse.dialogs.asked().size(), int(bricht_ab));
        };
        kasse.rahmen.Neu(1);
        speichern(true);
        kasse.feld<NumberBox>("Tx_zahlbetrag")->setStored(1900);
        speichern(false);
        QCOMPARE(kasse.rows("Select Rechnung_id,Betrag from Zahlungen"), "1|1900/");
        kasse.rahmen.Aendern(1);
        speichern(true);
        speichern(false); // and it isn't a colleague's now
        QCOMPARE(kasse.offen(), "10000/50000/");

        kasse.rahmen.Neu(1);
        speichern(true);
        kasse.feld<TextBox>("Tx_ZahlRNummer")->setText("121"); // the next one, typed over it
        speichern(false);
        QCOMPARE(kasse.offen(), doch_gespeichert ? "0/40000/" : "10000/40000/");
    }
}

REGISTER_TEST(ZahlungenTest)
#include "ZahlungenTest.moc"
