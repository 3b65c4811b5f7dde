#include "articles/Artikelpreise.h"

#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

/// What the supplier takes for it; none when price or discount group are missing.
static std::optional<Value> EK_Lieferant(const QString& id) {
    Recordset zeile(oDatenbank->cn, "Select DN.EK*(1-RG.Prozent) as EK from "
                                        + oDatenbank->Table("ast_Datanorm") + " as DN inner join "
                                        + oDatenbank->Table("AST_Rabattgruppe")
                                        + " as RG on (RG.Liefer=DN.Lieferant and RG.RGR=DN.RGR)"
                                          " where DN.Artikel_id="
                                        + id);
    return zeile.next() ? std::optional(zeile[0]) : std::nullopt;
}

/// What its parts cost; none without parts. One part without a price leaves the sum open: Null.
static std::optional<Value> EK_Bestandteile(const QString& id) {
    Recordset teile(oDatenbank->cn, "Select AA.Menge*A.EK_Manuell as EK from " + oDatenbank->Table("Ast_A_A")
                                        + " as AA left join " + oDatenbank->Table("Artikel")
                                        + " as A on A.Artikel_id=AA.Artikel_n_id where AA.Artikel_id=" + id);
    if (teile.rowCount() == 0)
        return {};
    double summe = 0;
    while (teile.next()) {
        if (teile[0].isNull())
            return Value();
        summe += teile[0].number();
    }
    return summe;
}

void Preise_aktualisieren(qint64 Artikel_id) {
    const QString id = SQL_Zahl(Artikel_id);
    const auto setzen = [&](const QString& werte, const QString& bedingung = {}) {
        oDatenbank->cn.execute("Update " + oDatenbank->Table("Artikel") + " set " + werte
                               + " where Artikel_id=" + id + bedingung);
    };
    const auto EK_setzen = [&](const Value& ek, const QString& bedingung = {}) {
        setzen("EK=" + (ek.isNull() ? QString("Null") : SQL_Zahl(ek)), bedingung);
    };

    Transaction alles(oDatenbank->cn);
    if (const auto lieferant = EK_Lieferant(id))
        EK_setzen(*lieferant);
    else if (const auto teile = EK_Bestandteile(id))
        EK_setzen(*teile, " and Aktualisierung_EK=1");
    else
        setzen("Aktualisierung_EK=0");
    setzen("EK_Manuell=EK", " and Aktualisierung_EK=1");
    setzen("VK=EK_Manuell*VK_Faktor");
    setzen("VK_Liste=VK", " and Aktualisierung_VK=1");
    alles.commit();
}
