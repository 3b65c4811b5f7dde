#include "database/Schema.h"

#include "database/Schemateile.h"
#include "database/cl_Datenbank.h"

const QList<Tabelle>& Schema() {
    // What others refer to comes first, so that data can be filled in in this order.
    static const QList<Tabelle> schema = Schema_Verwaltung() + Schema_Adressen() + Schema_Artikel()
                                         + Schema_Preisliste() + Schema_Auswahl() + Schema_Vorgaenge()
                                         + Schema_Rechnungen();
    return schema;
}

void Leere_Tabellen_fuellen(Connection& cn) {
    if (SQL_Anzahl(cn, "ast_Hersteller") == 0)
        cn.execute("Insert into ast_Hersteller (Hersteller,ID) values ('Sonstige',1)");
}
