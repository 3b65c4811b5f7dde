/*
 * Keeps groups of articles in AST_Alternativgruppe and their members in AST_Alternativgruppe_A.
 * Functions that write several rows do so in one transaction, and those that call each other open
 * theirs one within the other. New groups and pasted lists of numbers both fill a group through
 * Einfuegen_Gruppenartikel(), which checks that the group is there and keeps a member from being
 * entered twice.
 */
#include "selectoradmin/Artikelgruppen.h"

#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

const QString nicht_vorhanden = "Die Gruppe ist nicht mehr vorhanden.";

static void Name_pruefen(const QString& Name) {
    // A name of blanks counts as none, but a valid one is stored as typed, with any blanks around
    // it.
    if (Name.trimmed().isEmpty())
        throw Eingabefehler("Gruppenname", "Bitte eine Bezeichnung angeben!");
}

// bedingung follows the table name directly, so it is either empty or starts with " where". The id
// as second key gives groups of the same name a fixed order.
static QList<Artikelgruppe> Gruppen_lesen(const QString& bedingung) {
    QList<Artikelgruppe> gruppen;
    for (Recordset zeilen(oDatenbank->cn, "Select Gruppe_id,Gruppenname,alternativ from AST_Alternativgruppe"
                                              + bedingung + " order by Gruppenname,Gruppe_id");
         zeilen.next();)
        gruppen << Artikelgruppe{zeilen[0].whole(), zeilen[1].text(), zeilen[2].wholeOr(0) == 1};
    return gruppen;
}

QList<Artikelgruppe> Artikelgruppen() {
    return Gruppen_lesen({});
}

Artikelgruppe Laden_Alternativgruppe(qint64 Gruppe_id) {
    const QList<Artikelgruppe> gruppen = Gruppen_lesen(" where Gruppe_id=" + SQL_Zahl(Gruppe_id));
    if (gruppen.isEmpty())
        throw Error(nicht_vorhanden);
    return gruppen[0];
}

qint64 Neuanlage_Alternativgruppe(const QString& Name, const QList<qint64>& Artikel_ids) {
    Name_pruefen(Name);
    Connection& cn = oDatenbank->cn;
    // Holds the group and its articles together: if adding the articles fails, no empty group
    // stays behind.
    Transaction alles(cn);
    if (SQL_Anzahl(cn, "AST_Alternativgruppe", "Gruppenname=" + SQL_Text(Name)) > 0)
        throw Eingabefehler("Gruppenname", "Gruppe bereits vorhanden!");
    cn.execute("Insert into AST_Alternativgruppe (Gruppenname,nn) values (" + SQL_Text(Name) + ",1)");
    // Must be read right after the insert, before other rows are written.
    const qint64 id = cn.lastKey();
    Einfuegen_Gruppenartikel(id, Artikel_ids);
    alles.commit();
    return id;
}

void Aendern_Alternativgruppe(qint64 Gruppe_id, const QString& Name, bool alternativ) {
    Name_pruefen(Name);
    // No row changed means that the group has been deleted in the meantime. Unlike for a new
    // group, the name is not compared with those of other groups.
    if (oDatenbank->cn.execute("Update AST_Alternativgruppe set Gruppenname=" + SQL_Text(Name)
                               + ",alternativ=" + SQL_Zahl(int(alternativ))
                               + " where Gruppe_id=" + SQL_Zahl(Gruppe_id))
        == 0)
        throw Error(nicht_vorhanden);
}

void Loeschen_Alternativgruppe(qint64 Gruppe_id) {
    const QString id = SQL_Zahl(Gruppe_id);
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    // Comes first so that no accessory still refers to the group when it goes; the members follow,
    // then the group. A group that is already gone raises no error.
    cn.execute("Update Ast_Zubehör_A set Gruppe_n_id=Null where Gruppe_n_id=" + id);
    cn.execute("Delete from AST_Alternativgruppe_A where Gruppe_id=" + id);
    cn.execute("Delete from AST_Alternativgruppe where Gruppe_id=" + id);
    alles.commit();
}

void Einfuegen_Gruppenartikel(qint64 Gruppe_id, const QList<qint64>& Artikel_ids) {
    const QString id = SQL_Zahl(Gruppe_id);
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    if (SQL_Anzahl(cn, "AST_Alternativgruppe", "Gruppe_id=" + id) == 0)
        throw Error(nicht_vorhanden);
    // Deleting first keeps members single: adding 17 and 20 to a group of 12 and 17 takes 17 out
    // and puts 17 and 20 in, which leaves 12, 17 and 20.
    Entfernen_Gruppenartikel(Gruppe_id, Artikel_ids);
    for (const QString& liste : SQL_Listen(Artikel_ids))
        cn.execute("Insert into AST_Alternativgruppe_A (Gruppe_id,Artikel_n_id) Select " + id
                   + ",Artikel_id from Artikel where Artikel_id in (" + liste + ')');
    alles.commit();
}

void Entfernen_Gruppenartikel(qint64 Gruppe_id, const QList<qint64>& Artikel_ids) {
    Transaction alles(oDatenbank->cn);
    for (const QString& liste : SQL_Listen(Artikel_ids))
        oDatenbank->cn.execute("Delete from AST_Alternativgruppe_A where Gruppe_id=" + SQL_Zahl(Gruppe_id)
                               + " and Artikel_n_id in (" + liste + ')');
    alles.commit();
}

Matchcodeaufnahme Aufnehmen_Matchcodeliste(qint64 Gruppe_id, const QString& liste) {
    Matchcodeaufnahme ergebnis;
    if (liste.trimmed().isEmpty())
        return ergebnis;
    // A comma at the end of a line is one separator with the line end, so it must be tried before
    // the bare comma: "100,⏎200" with a line end there gives two entries, not three with an empty
    // one between.
    static const QRegularExpression trenner(",\\s*[\\r\\n]+|,|[\\r\\n]+");
    const QStringList nummern = liste.trimmed().split(trenner);
    // Counts the entries as split, empty ones included: "100,,200" counts as three, though two are
    // looked up.
    ergebnis.angegeben = nummern.size();
    QList<qint64> ids;
    for (const QString& nummer : nummern)
        if (!nummer.trimmed().isEmpty())
            ids << Ids_lesen(oDatenbank->cn,
                             "Select Artikel_id from Artikel where Matchcode=" + SQL_Text(nummer.trimmed()));
    // Runs even if no number was found, so a deleted group is still reported.
    Einfuegen_Gruppenartikel(Gruppe_id, ids);
    // These are the articles found. A Matchcode that several articles share adds several.
    ergebnis.aufgenommen = ids.size();
    return ergebnis;
}
