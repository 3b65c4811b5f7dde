/*
 * Checks how much of each invoice is still open once payments, credit notes, advances and
 * cancellations are set against one another. The first test feeds the bare calculation with lists
 * in a short notation. The others store invoices and payments and let Berechnen_OP or the opening
 * of the database find what belongs together and write the results. Expected rows follow the order
 * of the ids, which come from the order of the inserts.
 */
#include "database/OffenePosten.h"

#include "Test.h"
#include "WorkingOffice.h"

class OffenePostenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void settlesInvoices_data();
    void settlesInvoices();
    void findsWhatHangsTogether();
    void completesOlderDatabases();
    void findsTheOrdersOfCreditNotes();
};

/// An invoice as "kind number/order gross paid", with "*" behind it when it is cancelled.
static OffenePosten Posten(const QString& text) {
    const QStringList teile = text.split(u' ');
    // Without a slash, value(1) is an empty text and the order becomes 0, which means none.
    const QStringList bezug = teile[1].split(u'/');
    // The place in this list is the kind's number: R is 0, T is 1, G is 2 and A is 3. "A 1/7 3000
    // 0" is thus number 1 of order 7 with kind 3.
    const QStringList arten{"R", "T", "G", "A"};
    return {.Nummer = bezug[0].toInt(),
            .Rolle = {.Vorgangstyp_id = int(arten.indexOf(teile[0])), .Vorgang_id = bezug.value(1).toInt()},
            .storniert = teile.size() > 4,
            .Brutto = teile[2].toLongLong(),
            .Zahlungen = teile[3].toLongLong()};
}

void OffenePostenTest::settlesInvoices_data() {
    QTest::addColumn<QStringList>("posten");
    QTest::addColumn<QString>("offen");
    // The open amounts are expected in the order of the invoices given, separated by blanks.
    const auto fall = [](const char* name, const QStringList& posten, const char* offen) {
        QTest::newRow(name) << posten << QString(offen);
    };
    // The amount exceeds 32 bits and would be cut off in an int. A cancelled invoice counts as 0,
    // so what was paid on it is owed back.
    fall("unpaid", {"R 1 12345678901 0"}, "12345678901");
    fall("overpaid", {"R 1 11900 12000"}, "-100");
    fall("cancelled after a payment", {"R 1 11900 1900 *"}, "-1900");

    // A credit note is set against the invoice of the same number: 11900-1900-5000 leaves 5000,
    // and the note itself 0. If either is cancelled, the other stands alone. The number 0 connects
    // nothing.
    fall("credited in part", {"R 1 11900 1900", "G 1 -5000 0"}, "5000 0");
    fall("credited, paid back on the credit note", {"G 1 -11900 -11900", "R 1 11900 11900"}, "0 0");
    fall("credit note cancelled", {"R 1 11900 0", "G 1 -5000 0 *"}, "11900 0");
    fall("credited invoice cancelled", {"R 1 11900 0 *", "G 1 -5000 -1000"}, "0 -4000");
    fall("credit notes alone", {"G 1 -5000 0", "G 1 -1 0"}, "-5000 -1");
    fall("without numbers", {"R 0 11900 0", "G 0 -5000 0"}, "11900 -5000");

    // Advances stand for themselves until the order has a final invoice. That one then covers the
    // whole order: they drop to 0, and it is reduced by what was paid on them, as in
    // 10000-1000-3000-500 = 5500.
    fall("advances before the final invoice", {"A 1/7 3000 3000", "T 2/7 2000 500"}, "0 1500");
    fall("final invoice with unpaid advance", {"A 1/7 3000 0", "R 2/7 10000 0"}, "0 10000");
    fall("final invoice after paid advances", {"A 1/7 3000 3000", "T 2/7 2000 500", "R 3/7 10000 1000"},
         "0 0 5500");
    // Credit notes and advances work together: 10000-3000-4000 leaves 3000. An advance that was
    // paid and paid back cancels out and leaves the full 10000.
    fall("final invoice credited", {"A 1/7 3000 3000", "R 2/7 10000 0", "G 2/7 -4000 0"}, "0 3000 0");
    fall("credited advance", {"A 1/7 3000 3000", "G 1/7 -3000 -3000", "R 2/7 10000 0"}, "0 0 10000");
    fall("credited advance cancelled, paid back",
         {"A 1/7 3000 3000 *", "G 1/7 -3000 -3000 *", "R 2/7 10000 0"}, "0 0 10000");
    fall("cancelled advance", {"A 1/7 3000 1000 *", "R 2/7 10000 0"}, "0 9000");
    // When the final invoice is cancelled, the advances come back and its payment is spread over
    // them in turn: of 4000 the first takes 3000 and the second 1000, which leaves 2000-500-1000 =
    // 500. What is left over stays on the final invoice as a negative amount.
    fall("final invoice cancelled", {"A 1/7 3000 0", "T 2/7 2000 500", "R 3/7 10000 4000 *"}, "0 500 0");
    fall("final invoice cancelled, too much paid", {"A 1/7 3000 0", "R 2/7 10000 4000 *"}, "0 -1000");
    // The replacing invoice also takes over the payment on the cancelled one: 9000-500-3000-1000 =
    // 4500.
    fall("final invoice replaced", {"A 1/7 3000 3000", "R 2/7 10000 1000 *", "R 3/7 9000 500"}, "0 0 4500");
    // The advances of 3000 cover the first invoice of 1000; the remaining 2000 exceed the second
    // by 500.
    fall("two final invoices", {"A 1/7 3000 3000", "R 2/7 1000 0", "R 3/7 1500 0"}, "0 0 -500");
    fall("other orders", {"A 1/7 3000 0", "R 2/8 10000 0", "R 3 500 0"}, "3000 10000 500");
}

void OffenePostenTest::settlesInvoices() {
    QFETCH(QStringList, posten);
    QList<OffenePosten> liste;
    for (const QString& text : std::as_const(posten))
        liste << Posten(text);
    // Works on the whole list in place, since the amount of one invoice depends on the others.
    Offene_Betraege_berechnen(liste);
    QStringList offen;
    for (const OffenePosten& einer : std::as_const(liste))
        offen << QString::number(einer.Brutto_offen());
    QTEST(offen.join(u' '), "offen");
}

void OffenePostenTest::findsWhatHangsTogether() {
    const WorkingOffice buero;
    // Number, order, customer, kind, gross
    for (const char* werte : {"1,7,5,3,'3000'", "2,7,5,0,'10000'", "2,7,5,2,'-4000'", "3,8,5,0,'500'",
                              "4,7,6,3,'700'", "Null,0,5,0,'1'"})
        buero.run(QString("Insert into Rechnung (Nummer,Vorgang_id,Adressen_id,Vorgangstyp_id,VK_brutto) "
                          "values (%1)")
                      .arg(werte));
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'2999')");
    const QString offen = "Select Brutto_offen from Rechnung order by Rechnung_id";
    // The credit note alone is named, but the whole order is reckoned: 10000-4000-2999 = 3001. The
    // advance of customer 6 has the same order number and is reckoned, too, but not merged, so its
    // 700 stay. The invoices of order 8 and of no order keep their Null.
    Berechnen_OP({3});
    QCOMPARE(buero.rows(offen), "0/3001/0//700//");

    // Must be asked before the deletion, because afterwards nothing links the advance to the
    // deleted invoice. The advance then stands alone again with 3000-2999 = 1.
    const QList<qint64> betroffene = Verbundene_Rechnungen({2});
    buero.run("Delete from Rechnung where Rechnung_id in (2,3)");
    Berechnen_OP(betroffene);
    QCOMPARE(buero.rows(offen), "1//700//");
}

void OffenePostenTest::completesOlderDatabases() {
    const WorkingOffice buero;
    buero.run("Alter table Rechnung drop column Brutto_offen");
    // The kind is given as a word and must be turned into its number; without a word it is 0, an
    // ordinary invoice.
    for (const char* werte : {"1,7,'Anzahlung','3000'", "2,7,'Rechnung','10000'", "3,8,'Teilrechnung','500'",
                              "3,8,'Gutschrift','-100'", "4,0,Null,'1'"})
        buero.run(
            QString("Insert into Rechnung (Nummer,Vorgang_id,Vorgangsart,VK_brutto) values (%1)").arg(werte));
    // Without a gross amount it is put together from the parts: 10000-1500+1500 = 10000. After the
    // 2000 paid on the advance, 8000 remain.
    buero.run("Update Rechnung set VK_brutto=Null,VK_preis='10000',Nachlass_netto='1500',VK_mwst='1500.0' "
              "where Nummer=2");
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'2000')");
    Arbeitsdatenbank_oeffnen();
    const QString rechnungen = "Select Vorgangstyp_id,Brutto_offen from Rechnung order by Rechnung_id";
    QCOMPARE(buero.rows(rechnungen), "3|0/0|8000/1|400/2|0/0|1/");

    buero.run("Update Rechnung set Brutto_offen='7'"); // only once
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(buero.rows(rechnungen), "3|7/0|7/1|7/2|7/0|7/");

    // The reminder adds a charge of 500 to an invoice of 1, and 502 were paid, so -501 includes
    // the charge and -1 does not.
    buero.run("Insert into Mahnung (Versandkosten) values ('500')");
    buero.run("Insert into Mahnung_pos (Mahnung_id,Rechnung_id,VK_Zahlung) values (1,5,'1')");
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (5,'502')");
    buero.run("Update Rechnung set Brutto_offen='-501' where Rechnung_id=5");
    buero.run("Alter table Rechnung drop column Offen_ohne_Gebuehr");
    Arbeitsdatenbank_oeffnen();
    // Adding this column must not reckon the other one again, so the 7 stays. The invoice without
    // a reminder gets no value.
    QCOMPARE(buero.rows("Select Brutto_offen,Offen_ohne_Gebuehr from Rechnung where Rechnung_id>3"),
             "7|/-501|-1/");
}

void OffenePostenTest::findsTheOrdersOfCreditNotes() {
    const WorkingOffice buero;
    // Number, order, kind, gross
    for (const char* werte : {"1,7,3,'6000'", "2,7,0,'10000'", "2,2,2,'-4000'", // the invoice's id
                              "3,0,0,'1'", "3,4,2,'-1'",                        // and that has no order
                              "4,6,0,'1'", "4,6,2,'-1'",                        // the order's, too
                              "5,9,0,'1'", "5,8,0,'1'", "5,9,2,'-1'",           // another invoice's
                              "6,20,0,'1'", "6,21,0,'1'", "6,12,2,'-1'",        // a number used twice
                              "7,1,2,'-1'"})                                    // without an invoice
        buero.run(QString("Insert into Rechnung (Nummer,Vorgang_id,Vorgangstyp_id,VK_brutto,Adressen_id) "
                          "values (%1,5)")
                      .arg(werte));
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'6000')");
    const QString offen = "Select Brutto_offen from Rechnung where Nummer=2";
    // A repeated id does no harm. The credit note still has the wrong order at this point, yet it
    // must be counted: 10000-6000-4000 = 0.
    Berechnen_OP({1, 1}); // as a payment's correction does
    QCOMPARE(buero.rows(offen), "0/0/");
    // The amount that results when the credit note is left out: 10000-6000. Opening the database
    // must correct it along with the orders.
    buero.run("Update Rechnung set Brutto_offen='4000' where Rechnung_id=2"); // as it did once
    // The second round shows that a corrected order is not taken for an id again; 7 is one of the
    // ids here, too.
    for (int i = 0; i < 2; ++i) {
        Arbeitsdatenbank_oeffnen();
        QCOMPARE(buero.rows("Select Vorgang_id from Rechnung where Vorgangstyp_id=2 order by Rechnung_id"),
                 "7/0/6/9/21/1/");
        QCOMPARE(buero.rows(offen), "0/0/");
    }
}

REGISTER_TEST(OffenePostenTest)
#include "OffenePostenTest.moc"
