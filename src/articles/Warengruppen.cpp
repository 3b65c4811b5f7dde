#include "articles/Warengruppen.h"

#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"

QList<Warengruppe> Warengruppen() {
    const auto aus = [](const QString& tabelle, const QString& rang) {
        return "Select Hauptwarengruppe," + oDatenbank->subst_Null("Warengruppe", "''")
               + " as Nummer,Bezeichnung," + rang + " as Rang from " + tabelle
               + " where Hauptwarengruppe<>''";
    };
    QList<Warengruppe> gruppen;
    for (Recordset zeilen(oDatenbank->cn, aus("AST_Warengruppen", "1") + " union all "
                                              + aus("Warengruppen", "2") + " order by 1,2,4");
         zeilen.next();) {
        Warengruppe gruppe{zeilen[0].text(), zeilen[1].text(), zeilen[2].text()};
        if (gruppen.isEmpty() || !text::same(gruppen.last().Hauptwarengruppe, gruppe.Hauptwarengruppe)) {
            if (!gruppe.Nummer.isEmpty()) // nobody has named the main group
                gruppen << Warengruppe{gruppe.Hauptwarengruppe, {}, {}};
        } else if (text::same(gruppen.last().Nummer, gruppe.Nummer)) {
            continue;
        } else {
            gruppe.Hauptwarengruppe = gruppen.last().Hauptwarengruppe;
        }
        gruppen << gruppe;
    }
    return gruppen;
}
