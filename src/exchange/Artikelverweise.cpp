#include "exchange/Artikelverweise.h"

#include "database/cl_Datenbank.h"
#include "exchange/Artikelimport.h"
#include "shell/SQL_Text.h"

#include <QHash>

Artikelverweise::Artikelverweise(qint64 hersteller_id) {
    // What belongs to the articles themselves is replaced with them.
    static const struct {
        const char *tabelle, *key, *spalte;
        const char* bedingung = "";
    } stellen[] = {
        {"Ast_A_A", "A_A_id", "Artikel_n_id",
         " and V.Artikel_id not in (Select Artikel_id from Artikel where Hersteller_id=%1)"},
        {"adp_S_Item", "S_Item_ID", "Item_ID",
         " and exists (Select * from adp_Struktur as S where S.Struktur_ID=V.Struktur_ID)"},
        {"adp_S_Itemtext", "S_Itemtext_ID", "Item_ID",
         " and exists (Select * from adp_Struktur as S where S.Struktur_ID=V.Struktur_ID)"},
        {"Ast_Zubehör_A", "A_A_id", "Artikel_id"},
        {"Ast_Zubehör_A", "A_A_id", "Artikel_n_id"},
        {"AST_Merkmalsgruppe_A", "Gruppe_A_id", "Artikel_n_id"},
        {"AST_Alternativgruppe_A", "Gruppe_A_id", "Artikel_n_id"},
        {"AST_Frage_A", "Frage_A_id", "Artikel_id"},
        {"AST_Merkmal_A", "Merkmal_A_id", "Artikel_id"},
        {"AST_Leistung_A", "Leistung_A_id", "Artikel_id"},
        {"AST_Leistung_A", "Leistung_A_id", "Artikel_n_id"},
        {"Lager", "Lager_id", "Artikel_id"},
        {"STL_V_A", "V_A_ID", "Artikel_id"},
        {"STL_V_A", "V_A_ID", "Artikel_n_id"},
        {"STL_L_A", "L_A_ID", "Artikel_id"},
    };
    const QString hersteller = SQL_Zahl(hersteller_id);
    for (const auto& stelle : stellen) {
        QString sql = QString("Select V.%1,A.Matchcode from %2 as V inner join Artikel as A on "
                              "A.Artikel_id=V.%3 where A.Hersteller_id=")
                          .arg(stelle.key, stelle.tabelle, stelle.spalte)
                      + hersteller + QString(stelle.bedingung).replace("%1", hersteller);
        for (Recordset zeile(oDatenbank->cn, sql); zeile.next();)
            verweise_ << Verweis{stelle.tabelle, stelle.key, stelle.spalte, zeile[0].whole(),
                                 zeile[1].text()};
    }
}

void Artikelverweise::wiederherstellen() const {
    QHash<QString, qint64> neue_ids;
    for (const Verweis& verweis : verweise_) {
        auto neue = neue_ids.constFind(verweis.Matchcode);
        if (neue == neue_ids.cend())
            neue = neue_ids.insert(verweis.Matchcode, Artikel_id_von(verweis.Matchcode));
        if (*neue != 0)
            oDatenbank->cn.execute(QString("Update %1 set %2=%3 where %4=%5")
                                       .arg(verweis.tabelle, verweis.spalte)
                                       .arg(*neue)
                                       .arg(verweis.key)
                                       .arg(verweis.id));
    }
}
