#include "Vorgangsbuero.h"
#include "database/Schema.h"
#include "platform/text/Dates.h"

class Cl_VorgangTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { text::fixNow(text::dateTime(2026, 12, 24, 13, 5, 9)); }
    void cleanup() { text::fixNow({}); }

    void storesAndLoads();
    void storesOnlyWhatChanged();
    void leavesNothingBehindAfterAFailure();
    void keepsTextsThatCannotBeReplaced();
    void readsOldRows();
    void turnsIntoTheNextKind();
    void dunsInvoices();
    void storesCommissions();
    void addsThePrefix();
};

static const QStringList Zeilen = {"0|Heizung|TITEL 1", "1|PU-100|Pumpe O'Neil|2,5|12,5",
                                   "2|PU-200|Bessere|1|20", "1||frei\tmit Tabulator|1.250|0,01"};

void Cl_VorgangTest::storesAndLoads() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsbuero buero(dialect);
        buero.run("Update Nummern set ANummer=16");
        Cl_Vorgang angebot("Angebot");
        angebot.Laden(&buero.grid);
        QCOMPARE(angebot.nummer, 0);
        QVERIFY(angebot.Datum(0).isNull());
        angebot.id_Kunde = 5;
        angebot.suchname = "Lindt";
        angebot.Set_Datum(0, text::today());
        angebot.Set_Lieferanschrift(7, "Bäk");
        angebot.Set_RTF(2, "{\\rtf1 Danke}");
        angebot.Nachlass_netto_SQL_Value = 500;
        angebot.Festpreis = true;
        angebot.Rabattprozent = true;
        buero.eingeben(angebot.Positionen, Zeilen);
        buero.grid.setText(2, "LP", "1");
        buero.grid.setText(2, "Lang", "{\\rtf1 lang}");
        buero.grid.setText(2, "EK_PREIS", "7,5");
        angebot.Positionen.Einfügezeile(); // never filled
        QVERIFY(angebot.speichern());
        QCOMPARE(angebot.nummer, 17);

        const QString kopf =
            "Select Nummer,stufe,Datum_Stand,Vorgangsdatum,Datum_bis,Suchname,lOrt,lPLZ,VK_Preis,"
            "Nachlass_netto,Fest_Brutto,Rabatt_prozent,Rabatt_netto from Vorgang";
        QCOMPARE(buero.rows(kopf), "17|80|24.12.2026 13:05:09|24.12.2026||Lindt|Bäk||4375|500|0|1|0/");
        QCOMPARE(
            buero.rows("Select nn,Postyp,Titel,Matchcode,Kurztext,Menge_gesamt,VK_Preis,VK_Liste,EK_preis,"
                       "Artikel_id,Langposition,Langtext from Vorgang_pos order by nn"),
            "1|0|TITEL 1||Heizung|0|0|0|0|0|0|/"
            "2|1||PU-100|Pumpe O'Neil|2,5|1250|1250|750|0|1|{\\rtf1 lang}/"
            "3|2||PU-200|Bessere|1|0|2000|0|0|0|/"
            "4|1|||frei\tmit Tabulator|1250|1|1|0|0|0|/");
        const QStringList spalten = {"VP_id",    "nn",     "Pos",  "Titel", "Nummer",
                                     "Kurztext", "Gesamt", "Lang", "A_id"};
        const QString gespeichert = buero.zeilen(spalten);
        QVERIFY(gespeichert.startsWith("1|1||TITEL 1|Heizung||||0/2|2|1||PU-100|Pumpe O'Neil|31,25|"));

        Cl_Vorgang geladen("Angebot");
        geladen.Laden(&buero.grid, angebot.id_Vorgang);
        QCOMPARE(buero.zeilen(spalten), gespeichert);
        QCOMPARE(geladen.RTF(0) + geladen.RTF(2) + geladen.RTF(3), "{\\rtf1 Danke}");
        QVERIFY(geladen.Rabatt && geladen.Rabattprozent && !geladen.Rabattbrutto && !geladen.Festpreis);
        QVERIFY(geladen.speichern());
        QCOMPARE(buero.rows("Select count(*) from Vorgang"), "1/");
        QCOMPARE(buero.zeilen(spalten), gespeichert);
    }
}

void Cl_VorgangTest::storesOnlyWhatChanged() {
    Vorgangsbuero buero;
    Cl_Vorgang rechnung("Rechnung");
    rechnung.Laden(&buero.grid);
    rechnung.id_Kunde = 5;
    buero.eingeben(rechnung.Positionen, {"1|A|a|1|1", "1|B|b|1|1", "1|C|c|1|1"});
    rechnung.speichern();

    buero.run("Insert into Rechnung_pos (Rechnung_id,nn,Postyp) values (99,1,1)");
    buero.run("Delete from Rechnung_pos where Matchcode='C'"); // by another workstation
    buero.grid.removeRow(1);
    buero.grid.setCurrent(0);
    buero.eingeben(rechnung.Positionen, {"1|D|d|1|1"});
    rechnung.speichern();
    QCOMPARE(buero.rows("Select Rechnung_Pos_ID,Rechnung_id,nn,Matchcode from Rechnung_pos order by 2,3"),
             "2|1|1|B/5|1|2|C/6|1|3|D/4|99|1|/");
    QCOMPARE(buero.zeilen({"VP_id"}), "2/5/6/");

    buero.grid.clearRows();
    rechnung.speichern();
    QCOMPARE(buero.rows("Select Rechnung_id from Rechnung_pos"), "99/");

    buero.run("Delete from Rechnung");
    QVERIFY_THROWS_EXCEPTION(Error, rechnung.speichern());
    QVERIFY_THROWS_EXCEPTION(Error, rechnung.Laden(&buero.grid, 1));
}

void Cl_VorgangTest::leavesNothingBehindAfterAFailure() {
    Vorgangsbuero buero;
    Cl_Vorgang angebot("Angebot");
    angebot.Laden(&buero.grid);
    buero.eingeben(angebot.Positionen, Zeilen);
    QVERIFY_THROWS_EXCEPTION(Error, angebot.speichern()); // no customer
    QCOMPARE(angebot.nummer, 0);

    angebot.id_Kunde = 5;
    buero.grid.setText(4, "Menge", "99999999999999"); // no sum holds that
    QVERIFY_THROWS_EXCEPTION(Error, angebot.speichern());
    buero.grid.setText(4, "Menge", "1250");

    buero.grid.setText(4, "Titel", QString(31, u'x')); // longer than its column
    const QStringList spalten = {"VP_id", "Nummer", "Kurztext"};
    const QString vorher = buero.zeilen(spalten);
    QVERIFY_THROWS_EXCEPTION(DataError, angebot.speichern());
    QCOMPARE(buero.zeilen(spalten), vorher);
    QCOMPARE(angebot.id_Vorgang, 0);
    QCOMPARE(buero.number("Select count(*) from Vorgang") + buero.number("Select count(*) from Vorgang_pos"),
             0);

    const int nummer = angebot.nummer;
    buero.grid.setText(4, "Titel", {});
    QVERIFY(angebot.speichern());
    QCOMPARE(angebot.nummer, nummer);
    QCOMPARE(buero.rows("Select Kurztext from Vorgang_pos where Postyp=0"), "Heizung/");

    // The same for a stored one: nothing is lost.
    buero.grid.removeRow(2);
    buero.grid.setText(3, "Menge", "viel");
    QVERIFY_THROWS_EXCEPTION(Error, angebot.speichern());
    QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 4);
}

void Cl_VorgangTest::keepsTextsThatCannotBeReplaced() {
    Vorgangsbuero buero;
    Cl_Vorgang angebot("Angebot");
    angebot.Laden(&buero.grid);
    angebot.id_Kunde = 5;
    angebot.Set_RTF(0, "Brief");
    angebot.Set_RTF(1, "davor");
    QVERIFY(angebot.speichern());

    buero.run("Alter table Anschreiben drop column anschreiben");
    angebot.Set_RTF(0, "neuer Brief");
    angebot.Set_RTF(1, {});
    angebot.suchname = "Lindt";
    QVERIFY(!angebot.speichern());
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(buero.rows("Select count(*) from Anschreiben") + buero.rows("Select count(*) from Vorgangstext"),
             "1/0/");
    QCOMPARE(buero.rows("Select Suchname from Vorgang"), "Lindt/");
}

void Cl_VorgangTest::readsOldRows() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsbuero buero(dialect);
        buero.run("Insert into Vorgang (Nummer,stufe) values (7,80)");
        buero.run("Insert into Vorgang (Nummer,stufe,Rabatt_prozent,Nachlass_netto) values (7,100,1,'0')");
        buero.run("Insert into Vorgang_pos (Vorgang_id,nn) values (2,1)"); // without a type
        buero.run(
            "Insert into Vorgang_pos (Vorgang_id,nn,Postyp,VK_preis,VK_Liste,Menge_gesamt,Rabtyp,Langtext) "
            "values (2,2,1,'1250','1500',2,'F','alt')");
        Cl_Vorgang auftrag("Auftrag");
        auftrag.Laden(&buero.grid, 2);
        QCOMPARE(auftrag.Bezugsvorgang_id, 1);
        QCOMPARE(auftrag.Datum(0), Value(text::now()));
        QVERIFY(auftrag.Datum(1).isNull());
        QVERIFY(!auftrag.Rabatt && !auftrag.Rabattprozent);
        QCOMPARE(buero.zeilen({"VK_Preis", "Liste", "FPreis", "Gesamt", "Lang"}), "||||/12,5|15|12,5|25|/");

        auftrag.id_Kunde = 5;
        QVERIFY(auftrag.speichern());
        QCOMPARE(buero.rows("Select Vorgang_Pos_ID,nn from Vorgang_pos"), "2|1/");
    }
}

void Cl_VorgangTest::turnsIntoTheNextKind() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsbuero buero(dialect);
        Cl_Vorgang angebot("Angebot");
        angebot.Laden(&buero.grid);
        angebot.id_Kunde = 5;
        angebot.Nachlass_netto_SQL_Value = 500;
        buero.eingeben(angebot.Positionen, Zeilen);
        buero.grid.setText(2, "LP", "1");
        buero.grid.setText(2, "Lang", "{\\rtf1 lang}");
        angebot.speichern();

        Cl_Vorgang auftrag("Auftrag");
        auftrag.Laden(&buero.grid);
        auftrag.id_Kunde = 5;
        auftrag.nummer = angebot.nummer;
        auftrag.Bezugsvorgang_id = angebot.id_Vorgang;
        auftrag.ZuLaden("Vorgang", angebot.id_Vorgang, true);
        auftrag.Überführung = true;
        QCOMPARE(buero.zeilen({"VP_id", "Pos", "Nummer", "Menge", "Gesamt", "Lang"}),
                 "||Heizung|||/|1|PU-100|2,5|31,25|{\\rtf1 lang}/|Opt.|PU-200|1|7,5|/|2||1250|12,5|/");
        QVERIFY(auftrag.speichern());
        QCOMPARE(buero.rows("Select Nummer,stufe,Datum_Überführung from Vorgang order by stufe"),
                 QString("%1|80|24.12.2026 13:05:09/%1|100|/").arg(angebot.nummer));
        QCOMPARE(buero.number("Select count(*) from Vorgang_pos"), 8);

        Cl_Vorgang rechnung("Rechnung");
        rechnung.Laden(&buero.grid);
        rechnung.id_Kunde = 5;
        rechnung.Vorgangsart = "Rechnung";
        rechnung.Bezugsvorgang_id = auftrag.id_Vorgang;
        rechnung.ZuLaden("Vorgang", auftrag.id_Vorgang, false);
        rechnung.speichern();
        QCOMPARE(buero.rows("Select Vorgang_id,Brutto_offen from Rechnung"),
                 QString("%1|4611/").arg(auftrag.id_Vorgang));

        Cl_Vorgang gutschrift("Rechnung");
        gutschrift.Laden(&buero.grid);
        gutschrift.id_Kunde = 5;
        gutschrift.nummer = rechnung.nummer;
        gutschrift.Vorgangsart = "Gutschrift";
        gutschrift.Vorgangstyp_id = 2;
        gutschrift.ZuLaden("Rechnung", rechnung.id_Vorgang, false);
        QCOMPARE(buero.zeilen({"Menge", "Gesamt"}), "|/-2,5|-31,25/-1|-7,5/-1250|-12,5/");
        QCOMPARE(gutschrift.Nachlass_netto_SQL_Value, -500);
        buero.grid.removeRow(4); // this one was delivered
        gutschrift.speichern();
        QCOMPARE(buero.rows("Select Brutto_offen from Rechnung order by Rechnung_id"), "1487/0/");

        // Single positions, below the current row.
        angebot.Laden(&buero.grid, angebot.id_Vorgang);
        buero.grid.setCurrent(2);
        angebot.Positionen.ZuLaden("Vorgang", auftrag.id_Vorgang, {8, 6}, true, true);
        QCOMPARE(buero.zeilen({"Pos", "Menge"}), "|/1|2,5/2|2,5/3|1250/Opt.|1/4|1250/");
    }
}

void Cl_VorgangTest::dunsInvoices() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsbuero buero(dialect);
        for (int i = 0; i < 3; ++i)
            buero.run("Insert into Rechnung (Mahnstufe) values (0)");
        Cl_Vorgang mahnung("Mahnung");
        mahnung.Laden(&buero.grid);
        mahnung.id_Kunde = 5;
        mahnung.Vorgangsart = "Mahnung";
        mahnung.Vorgangstyp_id = 2;
        mahnung.Zusatz_SQL_VALUE = 250;
        for (int i = 1; i <= 2; ++i) {
            mahnung.Positionen.Einfügezeile();
            buero.grid.setText(i, "Nummer", "R00" + QString::number(i)); // as typed, without a type
            buero.grid.setText(i, "A_id", QString::number(i + 1));
            buero.grid.setText(i, "Mahnstufe", QString::number(i));
            buero.grid.setText(i, "Datum1", "1.2.2026");
            buero.grid.setText(i, "VK1", "123.456.789,01");
            mahnung.Positionen.Fertig();
        }
        QVERIFY(mahnung.speichern());
        QCOMPARE(mahnung.nummer, 1);
        QCOMPARE(buero.rows("Select Mahnstufe from Rechnung order by Rechnung_id"), "0/1/2/");
        QCOMPARE(
            buero.rows("Select Datum_Rechnung,Datum_Zahlung,VK_Offen,VK_Zahlung from Mahnung_pos where nn=1"),
            "01.02.2026||12345678901|0/");

        Cl_Vorgang geladen("Mahnung");
        geladen.Laden(&buero.grid, 1);
        QCOMPARE(geladen.Zusatz_SQL_VALUE, 250);
        QCOMPARE(geladen.Vorgangsart, "Mahnung");
        QCOMPARE(geladen.Vorgangstyp_id, 2);
        QCOMPARE(buero.grid.shown(1, "Datum1") + buero.grid.shown(1, "VK1"), "01.02.2026123.456.789,01");
    }
}

void Cl_VorgangTest::storesCommissions() {
    for (const Dialect dialect : bothDialects) {
        Vorgangsbuero buero(dialect);
        Cl_Vorgang provision("Provision");
        provision.Laden(&buero.grid);
        provision.Positionen.Einfügezeile();
        for (const auto& [spalte, text] :
             {std::pair("Postyp", "1"), std::pair("Nummer", "A17"), std::pair("Kurztext", "Heizung"),
              std::pair("Datum1", "24.12.26"), std::pair("VK_Preis", "1.000,5"), std::pair("BETRAG", "12,34"),
              std::pair("A_id", "17")})
            buero.grid.setText(1, spalte, text);
        provision.Positionen.Fertig();
        QVERIFY(provision.speichern());
        QCOMPARE(
            buero.rows("Select Provision_id,Vorgang_id,Nummer,Vorgang,Datum_Vorgang,VK_Preis,Betrag from "
                       "Provision_pos"),
            "1|17|A17|Heizung|24.12.2026|100050|1234/");
        provision.Laden(&buero.grid, provision.id_Vorgang);
        QCOMPARE(buero.zeilen({"Nummer", "VK_Preis", "BETRAG", "VK"}), "A17|1000,5|12,34|1234/");
        QCOMPARE(provision.Positionen.Summe("Betrag").Hundertstel(), 1234);
    }
}

void Cl_VorgangTest::addsThePrefix() {
    Vorgangsbuero buero;
    oDatenbank->cn.setTablePrefix("ab_");
    for (const char* tabelle : {"Vorgang", "Vorgang_pos", "Nummern", "Anschreiben", "Vorgangstext"})
        Tabelle_pruefen(oDatenbank->cn, *std::find_if(Schema().begin(), Schema().end(),
                                                      [&](const Tabelle& t) { return t.Name == tabelle; }));
    Cl_Vorgang angebot("Angebot");
    angebot.Laden(&buero.grid);
    angebot.id_Kunde = 5;
    buero.eingeben(angebot.Positionen, Zeilen);
    QVERIFY(angebot.speichern());
    angebot.Laden(&buero.grid, angebot.id_Vorgang);
    QCOMPARE(buero.grid.rowCount(), 4);
    QCOMPARE(buero.number("Select count(*) from ab_Vorgang_pos"), 4);
}

REGISTER_TEST(Cl_VorgangTest)
#include "Cl_VorgangTest.moc"
