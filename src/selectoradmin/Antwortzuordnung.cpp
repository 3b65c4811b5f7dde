/*
 * Writes and deletes the rows that tie answers to articles and pages, and services to the articles
 * they make needless. A Zuordnungstabelle describes one such table, so that zuordnen() and
 * loeschen() serve exclusions of articles, exclusions of pages and features with the same
 * statements; the public functions mostly pick the table and the condition. Assigning first
 * deletes what is there and then inserts, both in one transaction, which is why a repeated call
 * leaves a single row.
 */
#include "selectoradmin/Antwortzuordnung.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

namespace {

/// A table that says which answers concern which articles or pages.
struct Zuordnungstabelle {
    const char *Name, *Spalte; ///< ... and what it assigns
    const char *Quelle, *Id;   ///< where that is kept
};
// The second entry is the column in the table of assignments, the last one the key in the source.
// They can differ in spelling, as with Struktur_id and Struktur_ID.
constexpr Zuordnungstabelle Artikelausschluss = {"AST_Frage_A", "Artikel_id", "Artikel", "Artikel_id"},
                            Seitenausschluss = {"AST_Frage_Struktur", "Struktur_id", "adp_Struktur",
                                                "Struktur_ID"},
                            Merkmale = {"AST_Merkmal_A", "Artikel_id", "Artikel", "Artikel_id"};

// in("Value_id", "3,7") gives "Value_id in (3,7)".
QString in(const char* spalte, const QString& liste) {
    return spalte + (" in (" + liste + ')');
}

// Takes the ids in portions from SQL_Listen(), one statement for each, and adds up the deleted
// rows. The transaction makes the portions one step; when zuordnen() calls, it lies within the
// caller's.
qint64 loeschen(const Zuordnungstabelle& tabelle, const QList<qint64>& ids, const QString& bedingung) {
    qint64 geloescht = 0;
    Transaction alles(oDatenbank->cn);
    for (const QString& liste : SQL_Listen(ids))
        geloescht += oDatenbank->cn.execute("Delete from " + QString(tabelle.Name) + " where "
                                            + in(tabelle.Spalte, liste) + " and " + bedingung);
    alles.commit();
    return geloescht;
}

/// What a colleague has deleted meanwhile is assigned nothing.
void zuordnen(const Zuordnungstabelle& tabelle, const Antwort& antwort, Ausschluss ausschluss,
              const QList<qint64>& ids) {
    // frage is a complete condition, "Frage_id=11", and is used again below as "FV.Frage_id=11".
    const QString frage = "Frage_id=" + SQL_Zahl(antwort.Frage_id), wert = SQL_Zahl(antwort.Value_id);
    const bool andere = ausschluss == Ausschluss::andere_Antworten;
    Transaction alles(oDatenbank->cn);
    // The check matters most for andere_Antworten: were answer 42 gone, "<>42" would fit every
    // answer left to the question, and all of them would exclude the articles.
    if (SQL_Anzahl(oDatenbank->cn, "AST_Frage_Value", frage + " and Frage_Value_id=" + wert) == 0)
        throw Error("Die Antwort ist nicht mehr vorhanden.");
    // Take question 11 with answers 41, 42 and 43, and 42 as the chosen one. For andere_Antworten
    // all rows of question 11 go, those of 42 included, and 41 and 43 are inserted. For
    // diese_Antwort only the row of 42 is replaced, and rows of 41 or 43 stay.
    loeschen(tabelle, ids, andere ? frage : "Value_id=" + wert);
    // Pairs each fitting answer with each article or page still in the source: two answers and
    // three articles give six rows. If the question has no other answer, andere_Antworten inserts
    // none.
    for (const QString& liste : SQL_Listen(ids))
        oDatenbank->cn.execute(QString("Insert into %1 (Frage_id,Value_id,%2) Select FV.Frage_id,"
                                       "FV.Frage_Value_id,Q.%4 from AST_Frage_Value as FV,%3 as Q where ")
                                   .arg(tabelle.Name, tabelle.Spalte, tabelle.Quelle, tabelle.Id)
                               + "FV." + frage + " and FV.Frage_Value_id" + (andere ? "<>" : "=") + wert
                               + " and Q." + in(tabelle.Id, liste));
    alles.commit();
}

// An empty list would give "in ()", which is not valid SQL; "1=0" fits no row, so nothing is
// deleted.
QString Wertbedingung(const QList<qint64>& Value_ids) {
    return Value_ids.isEmpty() ? QString("1=0") : in("Value_id", SQL_Liste(Value_ids));
}

} // namespace

void Zuordnen_Antwort(const Antwort& antwort, Ausschluss ausschluss, const QList<qint64>& Artikel_ids) {
    zuordnen(Artikelausschluss, antwort, ausschluss, Artikel_ids);
}

void Zuordnen_Seiten(const Antwort& antwort, Ausschluss ausschluss, const QList<qint64>& Struktur_ids) {
    zuordnen(Seitenausschluss, antwort, ausschluss, Struktur_ids);
}

void Zuordnen_Merkmal(const Antwort& antwort, const QList<qint64>& Artikel_ids) {
    // With diese_Antwort the other features stay, so an article can have several answers to one
    // question as features.
    zuordnen(Merkmale, antwort, Ausschluss::diese_Antwort, Artikel_ids);
}

void Zuordnen_Leistung(qint64 Leistung_id, const QList<qint64>& Artikel_ids) {
    const QString leistung = SQL_Zahl(Leistung_id);
    Transaction alles(oDatenbank->cn);
    // The insert below looks up the articles but takes the service's id as a plain number, so a
    // deleted service would go unnoticed without this.
    if (SQL_Anzahl(oDatenbank->cn, "Artikel", "Artikel_id=" + leistung) == 0)
        throw Error("Die Leistung ist nicht mehr vorhanden.");
    for (const QString& liste : SQL_Listen(Artikel_ids)) {
        // Artikel_id is the service here and Artikel_n_id the article it makes needless; both are
        // keys of Artikel.
        oDatenbank->cn.execute("Delete from AST_Leistung_A where Artikel_id=" + leistung + " and "
                               + in("Artikel_n_id", liste));
        oDatenbank->cn.execute("Insert into AST_Leistung_A (Artikel_id,Artikel_n_id) Select " + leistung
                               + ",Artikel_id from Artikel where " + in("Artikel_id", liste));
    }
    alles.commit();
}

void Entfernen_Merkmal(const Antwort& antwort, const QList<qint64>& Artikel_ids) {
    loeschen(Merkmale, Artikel_ids,
             antwort.Value_id != 0 ? "Value_id=" + SQL_Zahl(antwort.Value_id)
                                   : "Frage_id=" + SQL_Zahl(antwort.Frage_id));
}

qint64 Entfernen_Artikelausschluss(const QList<qint64>& Value_ids, const QList<qint64>& Artikel_ids) {
    return loeschen(Artikelausschluss, Artikel_ids, Wertbedingung(Value_ids));
}

qint64 Entfernen_Seitenzuordnung(const QList<qint64>& Value_ids, const QList<qint64>& Struktur_ids) {
    return loeschen(Seitenausschluss, Struktur_ids, Wertbedingung(Value_ids));
}

QString Ausschluss_durch_Merkmal(qint64 Artikel_id) {
    // Gives the text of a condition and runs nothing. The query that takes it up must have
    // AST_Frage_Value under the name FV.
    return Merkmal_widerspricht(SQL_Zahl(Artikel_id), "=FV.Frage_id", "=FV.Frage_Value_id");
}

const QList<Zuordnungsart>& Zuordnungsarten() {
    // Tabelle goes into the Delete of Loeschen_Zuordnung() as it stands, so each entry must name a
    // real table.
    static const QList<Zuordnungsart> arten = {
        {"chkFrageArtikel", "Ausschluß v. Artikeln durch Fragen", "AST_Frage_A"},
        {"chkFrageStruktur", "Ausschluß v. Preislistenteilen", "AST_Frage_Struktur"},
        {"chkFragenFragen", "Fragenstruktur", "AST_Frage_Frage"},
        {"chk_FrageAA", "Ausschluß v. Artikeln durch Artikel", "AST_Leistung_A"},
        {"chk_AlternativgruppeA", "Artikel in Alternativgruppen", "AST_Alternativgruppe_A"},
        {"chk_Merkmalsgruppe", "Artikel in Merkmalsgruppen", "AST_Merkmal_A"},
    };
    return arten;
}

void Loeschen_Zuordnung(const QList<Zuordnungsart>& arten) {
    Transaction alles(oDatenbank->cn);
    // There is no condition: every row of the table goes. If one table fails, the others keep
    // their rows too.
    for (const Zuordnungsart& art : arten)
        oDatenbank->cn.execute("Delete from " + QString(art.Tabelle));
    alles.commit();
}
