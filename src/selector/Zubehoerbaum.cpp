#include "selector/Zubehoerbaum.h"

#include "articles/Artikelauswahl.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

Zubehoerbaum::Zubehoerbaum(QWidget* parent) : Tree(parent) {
    Artikelauswahl::Artikelbilder(this);
}

void Zubehoerbaum::nodes_Zubehör(const QList<qint64>& Artikel_ids, Auswahl auswahl) {
    auswahl.nach_Seiten = false;
    clear();
    add({.key = "*", .text = "Zubehör", .picture = "root", .bold = true});
    if (Artikel_ids.isEmpty())
        return;
    Recordset zeilen(
        oDatenbank->cn,
        "Select "
        "G.Gruppe_id,G.Gruppenname,A.Artikel_id,A.Matchcode,A.Kurztext,A.Stufe,A.Fremd_artikel,(Select "
        "count(*) from Ast_A_A as T where T.Artikel_id=A.Artikel_id) as Teile from (Ast_Zubehör_A as Z inner "
        "join Artikel as A on A.Artikel_id=Z.Artikel_n_id) left join AST_Alternativgruppe as G on "
        "G.Gruppe_id=Z.Gruppe_n_id where Z.Artikel_id in ("
            + SQL_Liste(Artikel_ids) + ") and not " + Artikel_ausgeschlossen(auswahl)
            + " order by G.Gruppenname,Z.nn,A.Matchcode");
    while (zeilen.next()) {
        const qint64 id = zeilen["Gruppe_id"].wholeOr(0);
        const QString gruppe = "*." + QString::number(id),
                      artikel = gruppe + '.' + zeilen["Artikel_id"].text();
        if (!has(gruppe))
            add(Hauptknoten({.key = gruppe,
                             .text = id == 0 ? "Sonstige" : zeilen["Gruppenname"].text(),
                             .picture = "Kapitel",
                             .parent = "*"}));
        if (!has(artikel)) // several articles have it
            add({.key = artikel,
                 .text = zeilen["Matchcode"].text() + " - " + zeilen["Kurztext"].text(),
                 .picture = Artikelbild(zeilen),
                 .parent = gruppe,
                 .bold = true});
    }
    setOpen("*", true);
    for (const QString& gruppe : children("*"))
        setOpen(gruppe, true);
    scrollToTop();
}

qint64 Zubehoerbaum::Artikel_id(const TreeNode& node) {
    return node.level == 3 ? Key_Suffix(node.key).toLongLong() : 0;
}
