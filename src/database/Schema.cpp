#include "database/Schema.h"

#include "database/Schemateile.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"

#include <QRegularExpression>

const QList<Tabelle>& Schema() {
    // What others refer to comes first, so that data can be filled in in this order.
    static const QList<Tabelle> schema = Schema_Verwaltung() + Schema_Adressen() + Schema_Artikel()
                                         + Schema_Preisliste() + Schema_Auswahl() + Schema_Vorgaenge()
                                         + Schema_Rechnungen();
    return schema;
}

const Spalte* Schemaspalte_suchen(const QString& tabelle, const QString& spalte) {
    for (const Tabelle& eine : Schema())
        if (text::same(eine.Name, tabelle))
            for (const Spalte& gesucht : eine.Spalten)
                if (text::same(gesucht.Name, spalte))
                    return &gesucht;
    return nullptr;
}

const Spalte& Schemaspalte(const QString& tabelle, const QString& spalte) {
    if (const Spalte* gesucht = Schemaspalte_suchen(tabelle, spalte))
        return *gesucht;
    throw Error("Die Arbeitsdatenbank hat keine Spalte " + tabelle + u'.' + spalte + u'.');
}

int Textlaenge(const QString& tabelle, const QString& spalte) {
    static const QRegularExpression text("^200 \\((\\d+)\\)$");
    return text.match(Schemaspalte(tabelle, spalte).Feldtyp_Code).captured(1).toInt();
}

Range Zahlenbereich(const QString& tabelle, const QString& spalte) {
    return Schemaspalte(tabelle, spalte).Bereich;
}

void Leere_Tabellen_fuellen(Connection& cn) {
    if (SQL_Anzahl(cn, "ast_Hersteller") == 0)
        cn.execute("Insert into ast_Hersteller (Hersteller,ID) values ('Sonstige',1)");
}
