#include "articles/Artikelpreise.h"

#include "database/Arbeitsdatenbank.h"
#include "shell/SQL_Text.h"

namespace {

const QString mit_Lieferant =
    " exists (Select * from ast_Datanorm as DN where DN.Artikel_id=Artikel.Artikel_id)";
const QString mit_Teilen = " exists (Select * from Ast_A_A as AA where AA.Artikel_id=Artikel.Artikel_id)";

/// Halves go to the even number.
QString ganze_Cent(const QString& betrag) {
    return QString(oDatenbank->cn.dialect() == Dialect::Embedded
                       ? "clng(%1)"
                       : "case when Round(%1,0)-%1=0.5 then 2*Round(%1/2,0) else Round(%1,0) end")
        .arg(betrag);
}

/// The supplier's price less the discount group; of several suppliers the first one's.
QString EK_Lieferant(bool gerundet) {
    const QString preis = "(DN.EK*(1-" + oDatenbank->subst_Null("RG.Prozent", "0") + "))";
    return "(Select max(" + (gerundet ? ganze_Cent(preis) : preis)
           + ") from ast_Datanorm as DN left join AST_Rabattgruppe as RG on (RG.Liefer=DN.Lieferant and "
             "RG.RGR=DN.RGR) where DN.Datanorm_id=(Select min(D1.Datanorm_id) from ast_Datanorm as D1 where "
             "D1.Artikel_id=Artikel.Artikel_id))";
}

/// What the parts cost; one without a price leaves the sum open.
const QString EK_Teile =
    "(Select case when count(*)=count(AA.Menge*A1.EK_Manuell) then sum(AA.Menge*A1.EK_Manuell) end "
    "from Ast_A_A as AA left join Artikel as A1 on A1.Artikel_id=AA.Artikel_n_id "
    "where AA.Artikel_id=Artikel.Artikel_id)";

/// Changes prices of the articles for which a condition holds.
struct Auswahl {
    QString bedingung;

    void setzen(const QString& werte, const QString& nur = {}) const {
        oDatenbank->cn.execute("Update Artikel set " + werte + " where " + bedingung
                               + (nur.isEmpty() ? QString() : " and" + nur));
    }
    /// The other prices follow EK: in one pass, whose right sides all read the old values.
    void folgen(std::optional<double> LP_Faktor = {}) const {
        setzen("Aktualisierung_EK=0",
               " Aktualisierung_EK=1 and not" + mit_Teilen + " and not" + mit_Lieferant);
        const QString ek = "case when Aktualisierung_EK=1 and EK is not Null then EK else EK_Manuell end",
                      vk = u'(' + ek + ")*" + oDatenbank->subst_Null("VK_Faktor", "1");
        setzen("EK_Manuell=" + ek
               + (LP_Faktor ? ",VK_Liste=(" + ek + ")*" + SQL_Zahl(*LP_Faktor)
                            : ",VK=" + vk + ",VK_Liste=case when Aktualisierung_VK=1 then " + vk
                                  + " else VK_Liste end"));
    }
};

void berechnen(const Preisberechnung& auftrag, const Auswahl& welche) {
    const int einkauf = arbeitsdatenbank.Stufe_Artikel;
    if (auftrag.Stufe > einkauf && auftrag.Stufe != arbeitsdatenbank.Stufe_Arbeitszeit)
        welche.setzen("EK=" + EK_Teile);
    else if (auftrag.Stufe == einkauf)
        welche.setzen("EK=" + EK_Lieferant(true), " Aktualisierung_EK=1 and" + mit_Lieferant);
    welche.folgen(auftrag.LP_Faktor);
    if (auftrag.LP_festhalten)
        welche.setzen("Aktualisierung_VK=0");
}

} // namespace

void VK_Faktor_pruefen(double faktor) {
    constexpr double hoechster = 1000;
    if (!(faktor >= 0 && faktor < hoechster))
        throw Error("Ein VK-Faktor liegt zwischen 0 und 1000.");
}

void Preis_pruefen(double preis) {
    constexpr double hoechster = 1e9;
    if (!(std::abs(preis) < hoechster))
        throw Error("Ein Preis hat höchstens neun Stellen vor dem Komma.");
}

void Preise_aktualisieren(qint64 Artikel_id) {
    const Auswahl dieser{"Artikel_id=" + SQL_Zahl(Artikel_id)};
    Transaction alles(oDatenbank->cn);
    dieser.setzen("EK=" + EK_Lieferant(false), mit_Lieferant);
    dieser.setzen("EK=" + EK_Teile, " Aktualisierung_EK=1 and not" + mit_Lieferant + " and" + mit_Teilen);
    dieser.folgen();
    alles.commit();
}

void Berechnen_Preise(const Preisberechnung& auftrag) {
    if (auftrag.LP_Faktor)
        VK_Faktor_pruefen(*auftrag.LP_Faktor);
    const QString stufe = "Stufe=" + SQL_Zahl(auftrag.Stufe);
    Transaction alles(oDatenbank->cn);
    if (auftrag.Artikel_ids) {
        for (const QString& ids : SQL_Listen(*auftrag.Artikel_ids))
            berechnen(auftrag, {stufe + " and Artikel_id in (" + ids + ")"});
    } else {
        berechnen(auftrag, {stufe});
        if (auftrag.Stufe == arbeitsdatenbank.Stufe_Artikel)
            for (const int verkauf : {arbeitsdatenbank.Stufe_Paket, arbeitsdatenbank.Stufe_Leistung})
                berechnen({.Stufe = verkauf}, {"Stufe=" + SQL_Zahl(verkauf)});
    }
    alles.commit();
}
