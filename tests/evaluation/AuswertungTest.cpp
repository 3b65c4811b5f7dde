#include "evaluation/Auswertung.h"

#include "../documents/Vorgangsbuero.h"
#include "database/Arbeitsdatenbank.h"
#include "documents/Vorgangsablauf.h"
#include "platform/text/Dates.h"

class AuswertungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void countsInvoicesToTheCent();
    void countsArticlesOnce();
    void countsDeliveriesOnce();
};

static Auswertungsfilter Heute(Auswertungsfilter::Datumsart nach) {
    return {.nach = nach, .von = text::today(), .bis = text::today()};
}

static QString Summen(const Auswertung& auswertung) {
    Recordset zeile(oDatenbank->cn, auswertung.Summen.SQL(auswertung.Quelle));
    zeile.next();
    return zeile[1].text() + "|" + zeile[2].text();
}

static qint64 speichern(const std::unique_ptr<Cl_Vorgang>& vorgang) {
    vorgang->Summen_berechnen();
    vorgang->speichern();
    return vorgang->id_Vorgang;
}

static qint64 Auftrag(const QStringList& positionen, double rabatt) {
    auto auftrag = Neuer_Vorgang(Beleg::Auftrag, 1);
    auftrag->Vorgangsart = "Neubau";
    Vorgangsbuero::eingeben(auftrag->Positionen, positionen);
    auftrag->Nachlass_prozent_geben(rabatt);
    return speichern(auftrag);
}

static qint64 Anzahlung(qint64 Auftrag, const QString& betrag) {
    auto rechnung = Neuer_Vorgang(Beleg::Rechnung, 1);
    rechnung->Vorgangstyp_id = Art_Anzahlung;
    rechnung->Vorgangsart = "Anzahlung";
    rechnung->Bezugsvorgang_id = Auftrag;
    Vorgangsbuero::eingeben(rechnung->Positionen, {"1||Anzahlung|1|" + betrag});
    return speichern(rechnung);
}

void AuswertungTest::countsInvoicesToTheCent() {
    Vorgangsbuero buero;
    buero.run("Insert into Adressen (Adressen_id,Suchname) values (1,'Lindt')");
    const QStringList positionen = {"1|PU|Pumpe|3|33,33", "2|PX|Bessere|1|99", "1|RO|Rohr|2,5|3,33"};
    QList<qint64> zaehlen;
    const qint64 fertiger = Auftrag(positionen, 3.3), laufender = Auftrag(positionen, 0);
    Anzahlung(fertiger, "17,11"); // is in the final invoice
    zaehlen << speichern(Schlussrechnung_aus_Auftrag(fertiger)) << Anzahlung(laufender, "21,07");
    auto ohne_Auftrag = Neuer_Vorgang(Beleg::Rechnung, 1);
    buero.eingeben(ohne_Auftrag->Positionen, positionen);
    zaehlen << speichern(ohne_Auftrag);
    Rechnung_stornieren(speichern(Kopie_von(Beleg::Rechnung, zaehlen.last(), 1)));
    zaehlen << speichern(Gutschrift_aus_Rechnung(zaehlen[0]));

    qint64 netto = 0;
    for (const qint64 id : std::as_const(zaehlen)) {
        Cl_Vorgang rechnung(Beleg::Rechnung);
        rechnung.Laden(id);
        netto += rechnung.Netto_SQL_VALUE - rechnung.Nachlass_netto_SQL_Value;
    }
    Auswertungsfilter filter = Heute(Auswertungsfilter::nach_Rechnung);
    QCOMPARE(Summen(Umsatz_auswerten(0, filter)), QString("4|%1").arg(netto));
    filter.Vorgangsart = "Neubau"; // of the orders
    filter.bis = text::dateTime(9999, 12, 31);
    QCOMPARE(Summen(Umsatz_auswerten(0, filter)).section(u'|', 0, 0), "3");
    filter.bis = filter.von = text::today().addDays(-1);
    QCOMPARE(Summen(Umsatz_auswerten(0, filter)), "0|");
}

void AuswertungTest::countsArticlesOnce() {
    Vorgangsbuero buero;
    buero.run("Insert into Adressen (Adressen_id,Suchname) values (1,'Lindt')");
    const int stufe = arbeitsdatenbank.Stufe_Leistung;
    for (const char* artikel :
         {"1,'A.1','x',0", "2,'A.2','x',1", "3,'AB','x',0"}) // the second is discontinued
        buero.run("Insert into Artikel (Artikel_id,Matchcode,Kurztext,Auslauf_Artikel,Stufe) values ("
                  + QString(artikel) + "," + QString::number(stufe) + ")");
    buero.run("Insert into Artikel (Artikel_id,Matchcode,Stufe) values (4,'P',"
              + QString::number(arbeitsdatenbank.Stufe_Paket) + ")");
    Auftrag({"1|A.1|x|0,35|3,3", "1|A.2|x|2|10", "2|A.1|x|7|10", "1|AB|x|1|50", "1||frei|1|8", "1|P|x|1|5"},
            0);
    buero.run("Update Vorgang_pos set Artikel_id=(Select A.Artikel_id from Artikel as A where "
              "A.Matchcode=Vorgang_pos.Matchcode)");
    const auto verkauft = [&](const std::optional<Artikelknoten>& knoten) {
        return Summen(Verkauf_auswerten(knoten, Heute(Auswertungsfilter::nach_Auftrag)));
    };
    QCOMPARE(verkauft(Artikelknoten{.art = Artikelknoten::Art::Nummern, .Stufe = stufe, .Anfang = "A."}),
             "2,35|2116"); // 0,35 times 3,30 is 1,16
    QCOMPARE(verkauft({}), "2|1300"); // also the package that was sold as it is
}

void AuswertungTest::countsDeliveriesOnce() {
    Vorgangsbuero buero;
    buero.run("Insert into Artikel (Artikel_id,Matchcode,Stufe) values (1,'P',"
              + QString::number(arbeitsdatenbank.Stufe_Artikel) + ")");
    buero.run("Insert into Adressen (Adressen_id,Suchname) values (1,'Lindt')");
    const QString id = QString::number(Auftrag({"1|P|Pumpe|3|10"}, 0));
    buero.run("Insert into STL_V_A (V_A_ID,Vorgang_id,EK) values (1," + id + ",250)");
    for (const char* menge : {"2", "Null"})
        buero.run("Insert into STL_L_A (V_id,Artikel_id,Menge_geliefert_temp) values (1,1," + QString(menge)
                  + ")");
    const auto kosten = [](const Einkaufsauswahl& auswahl, int Lieferant = 0) {
        Auswertungsfilter filter = Heute(Auswertungsfilter::nach_Rechnung);
        filter.Lieferant = Lieferant;
        return Summen(Einkauf_auswerten(auswahl, filter));
    };
    QCOMPARE(kosten({Einkaufsauswahl::ohne_Lieferant}, 7), "2|500");
    for (const char* lieferant : {"7,'Bad#1.2'", "8,Null"})
        buero.run("Insert into ast_Datanorm (Artikel_id,Lieferant,Lagergruppe) values (1,"
                  + QString(lieferant) + ")");
    QCOMPARE(kosten({Einkaufsauswahl::ohne_Lieferant}), "|");
    QCOMPARE(kosten({Einkaufsauswahl::Lieferanten}), "2|500");
    QCOMPARE(kosten({Einkaufsauswahl::Lieferanten}, 9), "|");
    QCOMPARE(kosten({Einkaufsauswahl::Bestellgruppen, "Bad#1.2"}), "2|500");
}

REGISTER_TEST(AuswertungTest)
#include "AuswertungTest.moc"
