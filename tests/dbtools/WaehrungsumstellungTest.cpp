#include "dbtools/Waehrungsumstellung.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "database/OffenePosten.h"
#include "database/Schema.h"
#include "documents/Vorgangsablauf.h"

class WaehrungsumstellungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void goesThereAndBack();
    void roundsEveryAmount();
    void keepsPaidWhatWasPaid();
    void letsNobodyBringOldAmountsBack();
    void changesNothingAfterARefusedValue();
    void refusesSenselessChanges();
    void changesTheNameAlone();
};

constexpr double DM = 1.95583;

/// Every table but for the time of change, which a change of currency renews.
static QMap<QString, QString> alles() {
    QMap<QString, QString> tabellen;
    for (const Tabelle& tabelle : Schema()) {
        QStringList spalten;
        for (const Spalte& spalte : tabelle.Spalten)
            if (spalte.Name != "Datum_Stand")
                spalten << u'[' + spalte.Name + u']';
        tabellen[tabelle.Name] =
            WorkingOffice::rows("Select " + spalten.join(u',') + " from " + tabelle.Name);
    }
    return tabellen;
}

/// An order with advance and final invoice, paid in three instalments, and one that is open in part.
static void Belege(double menge) {
    auto angebot = Neuer_Vorgang(Beleg::Angebot, 1);
    for (const int preis : {3333, 1, 99999})
        angebot->Positionen.einfuegen(0,
                                      {.typ = Postyp::Position, .Menge = menge, .VK = preis, .Liste = preis});
    angebot->Positionen.Fertig();
    angebot->Nachlass_geben(4321);
    angebot->speichern();
    const auto auftrag = Auftrag_aus_Angebot(angebot->id_Vorgang);
    auftrag->speichern();
    const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
    rechnung->speichern();
    const qint64 brutto = rechnung->Brutto_SQL_VALUE;
    for (const qint64 rate :
         {brutto / 3, brutto / 7, brutto - brutto / 3 - brutto / 7 - (menge > 2 ? 5000 : 0)})
        WorkingOffice::run("Insert into Zahlungen (Rechnung_id,Betrag) values ("
                           + QString::number(rechnung->id_Vorgang) + ",'" + QString::number(rate) + "')");
    Berechnen_OP({rechnung->id_Vorgang});
}

/// From the larger unit to the smaller one no amount loses anything.
void WaehrungsumstellungTest::goesThereAndBack() {
    const WorkingOffice office(usualDialect(), true);
    for (const double menge : {1.5, 2.0, 7.25})
        Belege(menge);
    office.run("Insert into Mahnung (VK_preis,Versandkosten,VK_brutto) values ('1001','333','1334')");
    office.run("Insert into Provision_pos (VK_Liste,Betrag) values (12345,67)");
    office.run("Update Artikel set EK=12.5 where Matchcode='WT150'");
    const auto vorher = alles();
    Umstellen_Waehrung("DM", 1 / DM);
    const auto dazwischen = alles();
    for (const char* tabelle :
         {"Artikel", "ast_Datanorm", "Vorgang", "Vorgang_pos", "Rechnung", "Rechnung_pos", "Zahlungen",
          "Mahnung", "Provision_pos", "Frames", "db_version"})
        QVERIFY2(dazwischen[tabelle] != vorher[tabelle], tabelle);
    QVERIFY(dazwischen["Frames"].contains("Leistung|Leist.-Nr.|DM/Stück"));

    Umstellen_Waehrung("EUR", DM);
    const auto nachher = alles();
    for (auto [tabelle, zeilen] : vorher.asKeyValueRange())
        QCOMPARE(tabelle + u'\n' + nachher[tabelle], tabelle + u'\n' + zeilen);
}

void WaehrungsumstellungTest::roundsEveryAmount() {
    const WorkingOffice office;
    // The schema says which columns these are: all get one amount, and all of them the same new one.
    QStringList betraege;
    for (const Tabelle& tabelle : Schema()) {
        QStringList spalten;
        for (const Spalte& spalte : tabelle.Spalten)
            if (spalte.Geld && spalte.Name != "Brutto_offen")
                spalten << spalte.Name;
        if (spalten.isEmpty())
            continue;
        for (const char* betrag : {"1000", "-1001", "4000000000", "Null"})
            office.run("Insert into " + tabelle.Name + " (" + spalten.join(u',') + ") values ("
                       + QStringList(spalten.size(), betrag).join(u',') + ")");
        betraege << "Select " + spalten.join(u',') + " from " + tabelle.Name;
    }
    Umstellen_Waehrung("Taler", 2);
    for (const QString& abfrage : std::as_const(betraege)) {
        const qsizetype anzahl = abfrage.count(u',') + 1;
        QString wanted;
        for (const char* betrag : {"500", "-501", "2000000000", ""})
            wanted += QStringList(anzahl, betrag).join(u'|') + u'/';
        QCOMPARE(abfrage + office.rows(abfrage), abfrage + wanted);
    }
}

void WaehrungsumstellungTest::keepsPaidWhatWasPaid() {
    const WorkingOffice office;
    for (const double menge : {1.0, 1.25, 1.5, 1.75, 2.0})
        Belege(menge);
    QCOMPARE(office.rows("Select distinct Brutto_offen from Rechnung"), "0/");
    Umstellen_Waehrung("XYZ", DM);
    QCOMPARE(office.rows("Select distinct Brutto_offen from Rechnung"), "0/");
    QList<qint64> ids;
    for (const OffenePosten& einer : Alle_Posten())
        ids << einer.Rechnung_id;
    Berechnen_OP(ids); // as the next payment does
    QCOMPARE(office.rows("Select distinct Brutto_offen from Rechnung"), "0/");
    // What is printed below a document adds up.
    for (Recordset kopf(oDatenbank->cn, "Select VK_Preis,Nachlass_netto,VK_mwst,VK_brutto from Rechnung");
         kopf.next();)
        QCOMPARE(kopf[0].whole() - kopf[1].whole() + kopf[2].whole(), kopf[3].whole());
}

void WaehrungsumstellungTest::letsNobodyBringOldAmountsBack() {
    const WorkingOffice office;
    Belege(1);
    for (const Beleg art : {Beleg::Angebot, Beleg::Rechnung}) {
        Cl_Vorgang offener(art);
        offener.Laden(1);
        Umstellen_Waehrung("Geld für " + Dokumentart::von(art).Name, 2);
        QVERIFY_THROWS_EXCEPTION(Fremde_Aenderung, offener.speichern());
        einstellungen.Waehrung = "EUR"; // as a colleague's program still has it
        QVERIFY_THROWS_EXCEPTION(Error, offener.speichern(true));
        QVERIFY_THROWS_EXCEPTION(Error, Cl_Vorgang(art).Laden(1));
        einstellungen.Waehrung = Waehrung_der_Datenbank();
    }
}

void WaehrungsumstellungTest::changesNothingAfterARefusedValue() {
    const WorkingOffice office(usualDialect(), true);
    Belege(1);
    office.run("Insert into Zahlungen (Betrag) values ('siehe Brief')");
    const auto vorher = alles();
    QVERIFY_THROWS_EXCEPTION(Error, Umstellen_Waehrung("DM", 0.5));
    QCOMPARE(alles(), vorher);
    QCOMPARE(einstellungen.Waehrung, "EUR");
    office.run("Delete from Zahlungen where Betrag='siehe Brief'");
    Umstellen_Waehrung("DM", 0.5);
    QCOMPARE(einstellungen.Waehrung, "DM");
}

void WaehrungsumstellungTest::refusesSenselessChanges() {
    const WorkingOffice office;
    const auto vorher = alles();
    for (const double faktor : {0.0, -1.0, std::nan("")})
        QVERIFY_THROWS_EXCEPTION(Error, Umstellen_Waehrung("DM", faktor));
    QVERIFY_THROWS_EXCEPTION(Error, Umstellen_Waehrung("eur", 2));
    QCOMPARE(alles(), vorher);
}

void WaehrungsumstellungTest::changesTheNameAlone() {
    const WorkingOffice office;
    office.run("Update Frames set Datamember='Preis in EUR|Europa' where Name='_TabKopf'");
    office.run("Insert into Artikel (VK) values (1000)");
    Umbenennen_Waehrung("O'Taler");
    QCOMPARE(office.rows("Select Datamember from Frames where Name='_TabKopf'"), "Preis in O'Taler|Europa/");
    QCOMPARE(office.rows("Select Wtyp_DB from db_version"), "O'Taler/");
    QCOMPARE(office.rows("Select VK from Artikel"), "1000/");
    office.run("Update db_version set Wtyp_DB=Null"); // the settings tell it then
    QCOMPARE(Waehrung_der_Datenbank(), "EUR");
    Umbenennen_Waehrung("Euro");
    QCOMPARE(Waehrung_der_Datenbank(), "Euro");
}

REGISTER_TEST(WaehrungsumstellungTest)
#include "WaehrungsumstellungTest.moc"
