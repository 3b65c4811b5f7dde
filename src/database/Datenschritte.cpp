#include "database/Datenschritte.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Belegkopf.h"
#include "database/OffenePosten.h"
#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"
#include "platform/forms/UserStore.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

static void ausfuehren(const QString& sql) {
    oDatenbank->cn.execute(sql);
}

static Recordset lesen(const QString& sql) {
    return {oDatenbank->cn, sql};
}

static qint64 zaehlen(const QString& woraus) {
    return lesen("Select count(*) as Anzahl" + woraus).value(0, 0).wholeOr(0);
}

void DB_Update_V5() {
    ausfuehren("Update ast_Lieferant set Firma='Hallvig Morrent' where Firma='Hallvig'");
    ausfuehren("Update ast_Lieferant set Firma='Hallvig Morrent Ersatzteile' "
               "where Firma='Hallvig Ersatzteile'");
    ausfuehren("Update ast_Hersteller set Hersteller='Hallvig Morrent' where Hersteller='Hallvig'");
    // Files have an ending, databases on a server have none.
    ausfuehren("Update ast_Lieferant set DN_Datenbank=DN_Datenbank+'.MDB' where DN_Datenbank<>'' "
               "and upper(right(DN_Datenbank,4))<>'.MDB' and (DN_Server is Null or DN_Server='')");
}

/// Leaves each article one supplier.
static void Lieferanten_bereinigen() {
    // A large office would wait for this at every start: it is done only where rows were added since this
    // workstation did it last.
    const QString datenbank = files::real(oDatenbank->Name).replace(u'/', u'|'),
                  bestand = lesen("Select (select count(*) from ast_Datanorm) as Anzahl,"
                                  "(select max(Datanorm_id) from ast_Datanorm) as letzte")
                                .allText(u" bis ", u"");
    if (userstore::read("Lieferanten bereinigt", datenbank) == bestand)
        return;
    // Counting over the index tells fastest that no article is there twice.
    if (zaehlen(" from ast_Datanorm")
        > zaehlen(" from (select distinct Artikel_id from ast_Datanorm) as artikel")) {
        Recordset mehrfach = lesen("Select Artikel_id, min(Datanorm_id) as erste from ast_Datanorm "
                                   "where Artikel_id<>0 group by Artikel_id having count(*)>1");
        while (mehrfach.next())
            ausfuehren("Delete from ast_Datanorm where Artikel_id=" + SQL_Zahl(mehrfach["Artikel_id"])
                       + " and Datanorm_id>" + SQL_Zahl(mehrfach["erste"]));
        if (mehrfach.rowCount() > 0)
            return;
    }
    userstore::write("Lieferanten bereinigt", datenbank, bestand);
}

/// Null counts as an ordinary invoice; a down payment is none.
static void Rechnungsarten_nachtragen() {
    const QString ohne_Art = "Vorgangstyp_id is Null";
    if (SQL_Anzahl(oDatenbank->cn, "Rechnung", ohne_Art) == 0)
        return;
    QString faelle;
    const auto& arten = Dokumentart::von(Beleg::Rechnung).Arten;
    for (qsizetype id = 0; id < arten.size(); ++id)
        faelle += " when " + SQL_Text(arten[id].Name) + " then " + SQL_Zahl(id);
    ausfuehren("Update Rechnung set Vorgangstyp_id=case Vorgangsart" + faelle + " else "
               + SQL_Zahl(int(Art_Rechnung)) + " end where " + ohne_Art);
}

/// The counters go on behind the documents that are there.
static void Nummernkreis_fortsetzen() {
    ausfuehren("Update Nummern set ANummer=" + SQL_Zahl(Hoechste_Nummer(Dokumentart::von(Beleg::Auftrag)))
               + ",RNummer=" + SQL_Zahl(Hoechste_Nummer(Dokumentart::von(Beleg::Rechnung))));
}

void Nummernkreis_nachtragen() {
    if (SQL_Anzahl(oDatenbank->cn, "Nummern", "Nummernkreis=1") > 0)
        return;
    const auto tabelle = std::ranges::find(Schema(), "Nummern", &Tabelle::Name);
    for (const Tabelle::Zeilen& zeilen : tabelle->Anfang)
        ausfuehren("Insert into Nummern (" + zeilen.Spalten + ") Values (" + zeilen.Werte.join(u',') + ")");
    Nummernkreis_fortsetzen();
}

void DB_Bereinigung() {
    if (SQL_Anzahl(oDatenbank->cn, "adp_register") == 0)
        ausfuehren("Insert into adp_register (Datum_Stand) values (" + oDatenbank->inSQL_Datetime(text::now())
                   + ")");

    Lieferanten_bereinigen();
    Rechnungsarten_nachtragen();
    if (SQL_Anzahl(oDatenbank->cn, "Vorgang", "stufe is Null") > 0)
        ausfuehren("Update Vorgang set stufe=" + SQL_Zahl(int(Stufe_Angebot)) + " where stufe is Null");
    Nummernkreis_nachtragen();
    for (const QString tabelle : {"adp_S_Itemtext", "adp_S_Item", "adp_S_Text"}) {
        Recordset verwaist = lesen("Select Struktur_ID from (select distinct Struktur_ID from " + tabelle
                                   + " where Struktur_ID>0) as seiten where not exists (select * from "
                                     "adp_Struktur as s where s.Struktur_ID=seiten.Struktur_ID)");
        while (verwaist.next())
            ausfuehren("Delete from " + tabelle + " where Struktur_ID=" + SQL_Zahl(verwaist[0]));
    }
}

static void Artikelpreise_nachtragen() {
    // The supplier's price, else none; each article has one supplier left.
    ausfuehren("Update Artikel set EK_Manuell=(select min(EK) from ast_Datanorm as DN "
               "where DN.Artikel_id=Artikel.Artikel_id) where EK_Manuell is Null");
    ausfuehren("Update Artikel set EK_Manuell=0 where EK_Manuell is Null");
    ausfuehren("Update Artikel set VK=EK_Manuell*2 where VK is Null");
    ausfuehren("Update Artikel set VK_Liste=VK where VK_Liste is Null or (VK_Liste=0 and Stufe="
               + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + ")");
}

/// The next calculation finds the same sales prices, and leaves alone what was typed.
static void Preisberechnung_nachtragen() {
    const std::pair<const char*, const char*> werte[] = {
        {"VK_Faktor", "EK_Manuell<>0 and VK is not Null then VK/EK_Manuell else 1"},
        {"Aktualisierung_VK", "EK_Manuell<>0 and VK_Liste=VK then 1 else 0"},
        {"Aktualisierung_EK", "EK_Manuell=EK then 1 else 0"},
    };
    for (const auto& [spalte, wert] : werte)
        ausfuehren(QString("Update Artikel set %1=case when %2 end where %1 is Null").arg(spalte, wert));
}

/// Rates were percents, "19" or "7,6"; now they are hundredths of a percent.
static void Steuersaetze_umrechnen(const QString& tabelle) {
    QString faelle;
    for (Recordset saetze = lesen("Select distinct MWST_Satz from " + tabelle); saetze.next();)
        if (const auto satz = text::storedNumber(saetze[0].text()); satz && std::abs(*satz) < 1000)
            faelle += " when " + SQL_Text(saetze[0]) + " then "
                      + SQL_Text(QString::number(text::toHundredths(*satz)));
    ausfuehren(
        "Update " + tabelle + " set Steuerschuld=0"
        + (faelle.isEmpty() ? QString() : ",MWST_Satz=case MWST_Satz" + faelle + " else MWST_Satz end"));
}

/// A credit note belongs to its invoice's order. Older programs wrote the invoice's own id instead, which may
/// be the right order's, too.
static void Gutschriften_zuordnen() {
    const auto ihre = [](const QString& X) { return X + ".Nummer=G.Nummer and not " + SQL_istGutschrift(X); };
    // Without an order there is no need to look through all other invoices without one.
    Recordset falsche =
        lesen("Select G.Rechnung_id,R.Vorgang_id from Rechnung as G inner join Rechnung as R on "
              "R.Rechnung_id=G.Vorgang_id where G.Nummer>0 and G.Vorgang_id>0 and "
              + SQL_istGutschrift("G") + " and " + ihre("R")
              + " and not exists (select * from Rechnung as X where X.Vorgang_id=G.Vorgang_id and "
              + ihre("X") + ")");
    if (falsche.rowCount() == 0)
        return;
    Transaction alle(oDatenbank->cn, Locks::Documents);
    while (falsche.next()) {
        ausfuehren("Update Rechnung set Vorgang_id=" + SQL_Zahl(falsche[1].wholeOr(0))
                   + " where Rechnung_id=" + SQL_Zahl(falsche[0]));
        Berechnen_OP({falsche[0].whole()});
    }
    alle.commit();
}

void DB_Update_Spalten(const Ergaenzungen& neues) {
    if (neues.neu("Artikel", "EK_Manuell"))
        Artikelpreise_nachtragen();
    if (neues.neu("Artikel", "VPE"))
        ausfuehren("Update Artikel set VPE=1,VPE_Korr=0 where VPE is Null");
    if (neues.neu("Artikel", "Aktualisierung_EK") || neues.neu("Artikel", "Aktualisierung_VK")
        || neues.neu("Artikel", "VK_Faktor"))
        Preisberechnung_nachtragen();
    if (neues.neu("ast_Hersteller", "ID")) // articles referred to the key
        ausfuehren("Update ast_Hersteller set ID=Hersteller_id");

    if (neues.neu("Nummern"))
        Nummernkreis_fortsetzen();
    if (neues.neu("Nummern", "ANFormat"))
        ausfuehren("Update Nummern set ANFormat='000000',AFormat='000000',RFormat='000000',MFormat='000',"
                   "ProvFormat='jjjjmm',KFormat='000000'");

    for (const char* tabelle : {"Rechnung", "Vorgang"})
        if (neues.neu(tabelle, "Steuerschuld"))
            Steuersaetze_umrechnen(tabelle);
    Belegsummen_nachtragen();
    Gutschriften_zuordnen();
    if (neues.neu("Rechnung", "Brutto_offen"))
        Alle_OP_berechnen();
    else if (neues.neu("Rechnung", "Offen_ohne_Gebuehr"))
        Alle_Mahngebuehren_abziehen();

    // Were shorter once.
    for (const auto& [tabelle, spalte] :
         {std::pair("ast_Datanorm", "RGR"), {"Rechnung", "Vorgangsart"}, {"Mahnung", "Mahnungsart"}})
        Spalte_aendern(oDatenbank->cn, tabelle, Schemaspalte(tabelle, spalte));

    // One layout of the plans has variant 0.
    const QString planung = " from Dokumentlayout where Dokumentname='Planung' and Variante=0";
    const Recordset layouts = lesen("Select min(Dokument_ID) as erstes, count(*) as Anzahl" + planung);
    if (layouts.value(0, 1).wholeOr(0) > 1)
        ausfuehren("Update Dokumentlayout set Variante=1 where Dokumentname='Planung' and Variante=0 "
                   "and Dokument_ID<>"
                   + SQL_Zahl(layouts.value(0, 0)));
}
