#include "articleupkeep/Artikelsatz.h"

#include "articles/Artikelnummer.h"
#include "articles/Artikelpreise.h"
#include "articleupkeep/Lieferantensatz.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Schreiben.h"
#include "database/Tabellen.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

// All callers hold a transaction: no other workstation can take the number meanwhile.
static void Nummer_pruefen(const QString& nummer, const QString& meldung, qint64 ausser = 0) {
    if (SQL_Anzahl(oDatenbank->cn, "Artikel",
                   "Matchcode=" + SQL_Text(nummer) + " and Artikel_id<>" + SQL_Zahl(ausser))
        > 0)
        throw Eingabefehler("Matchcode", meldung);
}

static constexpr char vorhanden[] = "Artikel-Nr. bereits vorhanden!",
                      vergeben[] = "Artikel-Nr. bereits vergeben!",
                      geloescht[] = "Der Artikel ist nicht mehr vorhanden.";

static QString getippt(const QString& nummer) {
    if (nummer.trimmed().isEmpty())
        throw Eingabefehler("Matchcode", "Bitte Artikel angeben!");
    return nummer.trimmed();
}

static void schreiben(qint64 Artikel_id, const QString& nummer, const QString& Kurztext) {
    const QString text = SQL_Text(Kurztext);
    if (oDatenbank->cn.execute("Update Artikel set Matchcode=" + SQL_Text(nummer) + ",Kurztext=" + text
                               + ",Produkttyp=" + SQL_mitgehend("Produkttyp", "Kurztext", text)
                               + " where Artikel_id=" + SQL_Zahl(Artikel_id))
        == 0)
        throw Error(geloescht);
}

qint64 Neuanlage_Artikel(const Artikelangaben& angaben) {
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    const QString nummer = Artikelnummer(getippt(angaben.Nummer), angaben.Lieferant);
    Nummer_pruefen(nummer, vorhanden);
    cn.execute(
        "Insert into Artikel (Matchcode,Kurztext,VK_Liste,Fremd_artikel,Stufe,Aktualisierung_EK,VK_Faktor) "
        "values ("
        + SQL_Text(nummer) + u',' + SQL_Text(angaben.Kurztext) + ",0,0,"
        + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + ",1," + SQL_Zahl(VK_Faktor_von(angaben.Lieferant))
        + ")");
    const qint64 neuer = cn.lastKey();
    if (angaben.Lieferant > 0)
        cn.execute("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN,EK,VK_Faktor) Select "
                   + SQL_Zahl(neuer) + ",Lieferant," + SQL_Text(angaben.KBN)
                   + ",0,VK_Faktor from ast_Lieferant where Lieferant=" + SQL_Zahl(angaben.Lieferant));
    alles.commit();
    return neuer;
}

void Umbenennen_Artikel(qint64 Artikel_id, const Artikelangaben& angaben) {
    Transaction alles(oDatenbank->cn);
    const QString welcher = " where Artikel_id=" + SQL_Zahl(Artikel_id);
    const QString bisher = Texte_lesen(oDatenbank->cn, "Select Matchcode from Artikel" + welcher).value(0);
    const QString getippte = getippt(angaben.Nummer);
    // One of the office's own making stays as it is, unless nothing else would tell the supplier.
    const bool bleibt =
        getippte == bisher
        && (angaben.Lieferant == Lieferant_in(bisher)
            || (angaben.Lieferant > 0
                && SQL_Anzahl(oDatenbank->cn, "ast_Datanorm", "Artikel_id=" + SQL_Zahl(Artikel_id)) > 0));
    const QString nummer = bleibt ? bisher : Artikelnummer(getippte, angaben.Lieferant, bisher);
    Nummer_pruefen(nummer, vergeben, Artikel_id);
    schreiben(Artikel_id, nummer, angaben.Kurztext);
    // The old discount group means nothing to another supplier.
    oDatenbank->cn.execute("Update ast_Datanorm set RGR=Null,EK=(Select " + EK_beim_Lieferanten()
                           + " from Artikel" + welcher + ")" + welcher + " and Lieferant<>"
                           + SQL_Zahl(angaben.Lieferant));
    oDatenbank->cn.execute(angaben.Lieferant > 0
                               ? "Update ast_Datanorm set Lieferant=" + SQL_Zahl(angaben.Lieferant)
                                     + ",KBN=" + SQL_Text(angaben.KBN) + welcher
                               : "Delete from ast_Datanorm" + welcher);
    alles.commit();
}

/// With these columns from `quelle`, or their first values.
static qint64 Leistung_einfuegen(const Leistungsangaben& angaben, const QString& spalten,
                                 const QString& werte, const QString& quelle = {}) {
    const QString nummer = getippt(angaben.Nummer), kurztext = SQL_Text(angaben.Kurztext);
    Nummer_pruefen(nummer, vorhanden);
    if (oDatenbank->cn.execute("Insert into Artikel (Matchcode,Kurztext,Produkttyp,Fremd_artikel,"
                               "Aktualisierung_EK,VK_Faktor,"
                               + spalten + ") Select " + SQL_Text(nummer) + u',' + kurztext + u',' + kurztext
                               + ",0,1,1," + werte + quelle)
        == 0)
        throw Error(geloescht);
    return oDatenbank->cn.lastKey();
}

qint64 Neuanlage_Leistung(const Leistungsangaben& angaben) {
    Transaction alles(oDatenbank->cn);
    const bool Stunden = angaben.Stufe == arbeitsdatenbank.Stufe_Arbeitszeit; // sold by a factor
    const qint64 neue = Leistung_einfuegen(angaben, "Stufe,VK_Liste,Aktualisierung_VK",
                                           SQL_Zahl(angaben.Stufe) + (Stunden ? ",0,1" : ",0,0"));
    alles.commit();
    return neue;
}

qint64 Kopieren_Leistung(qint64 Quelle_id, const Leistungsangaben& angaben, bool mit_Hinterlegung) {
    const QString uebernommen = "Stufe,VK_Liste,Rabatt,VPE,Einheit",
                  der_Quelle = " where Artikel_id=" + SQL_Zahl(Quelle_id);
    Transaction alles(oDatenbank->cn);
    const qint64 neue = Leistung_einfuegen(angaben, uebernommen + ",Aktualisierung_VK", uebernommen + ",0",
                                           " from Artikel" + der_Quelle);
    if (mit_Hinterlegung)
        oDatenbank->cn.execute("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge,hochrechnen,nn) Select "
                               + SQL_Zahl(neue) + ",Artikel_n_id,Menge,hochrechnen,nn from Ast_A_A"
                               + der_Quelle);
    alles.commit();
    return neue;
}

void Umbenennen_Leistung(qint64 Artikel_id, const QString& nummer, const QString& Kurztext) {
    Transaction alles(oDatenbank->cn);
    const QString neue = getippt(nummer);
    Nummer_pruefen(neue, vergeben); // its own one, too
    schreiben(Artikel_id, neue, Kurztext);
    alles.commit();
}
