#include "articleupkeep/Artikelverweise.h"

const QList<Artikelverweis>& Artikelverweis::alle() {
    static const QList<Artikelverweis> verweise = {
        {"Vorgang_pos", "Artikel_id", haelt_ihn},
        {"Rechnung_pos", "Artikel_id", haelt_ihn},
        {"STL_V_A", "Artikel_id", haelt_ihn},
        {"STL_V_A", "Artikel_n_id", haelt_ihn},
        {"STL_L_A", "Artikel_id", haelt_ihn},
        {"Ast_A_A", "Artikel_n_id", haelt_ihn, QStringList{"Artikel_id"}},
        {"adp_S_Item", "Item_ID", haelt_ihn, QStringList{"Struktur_ID"}},

        {"Ast_A_A", "Artikel_id", geht_mit},
        {"adp_S_Itemtext", "Item_ID", geht_mit},
        {"ast_Datanorm", "Artikel_id", geht_mit, QStringList{}},
        {"Lager", "Artikel_id", geht_mit, QStringList{}},

        {"AST_Frage_A", "Artikel_id", weiss_von_ihm, QStringList{"Frage_id", "Value_id"}},
        {"AST_Merkmal_A", "Artikel_id", weiss_von_ihm, QStringList{"Frage_id", "Value_id"}},
        {"AST_Merkmalsgruppe_A", "Artikel_n_id", weiss_von_ihm, QStringList{"MerkmalsGruppe_id"}},
        {"AST_Alternativgruppe_A", "Artikel_n_id", weiss_von_ihm, QStringList{"Gruppe_id"}},
        {"AST_Leistung_A", "Artikel_id", weiss_von_ihm, QStringList{"Artikel_n_id"}},
        {"AST_Leistung_A", "Artikel_n_id", weiss_von_ihm, QStringList{"Artikel_id"}},
        {"Ast_Zubehör_A", "Artikel_id", weiss_von_ihm, QStringList{"Artikel_n_id"}},
        {"Ast_Zubehör_A", "Artikel_n_id", weiss_von_ihm, QStringList{"Artikel_id"}},
    };
    return verweise;
}
