#include "articles/Artikelpreise.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "shell/SQL_Text.h"

#include <QSet>

namespace {

// Prices are computed in the database, for all articles at once. Six decimals are kept before the last
// rounding, so that half a cent is one in either database.

/// Halves go up, as prices are shown.
QString ganze_Cent(const QString& betrag) {
    return "Round(Round(" + betrag + ",6),0)";
}

/// What is paid to suppliers: halves go to the even number.
QString ganze_Cent_EK(const QString& betrag) {
    return QString("case when Round(%1,0)-%1=0.5 then 2*Round(%1/2,0) else Round(%1,0) end")
        .arg("Round(" + betrag + ",6)");
}

const QString mit_Lieferant =
    " exists (Select * from ast_Datanorm as DN where DN.Artikel_id=Artikel.Artikel_id)";
const QString mit_Teilen = " exists (Select * from Ast_A_A as AA where AA.Artikel_id=Artikel.Artikel_id)";
/// Parts that have parts of their own.
const QString Baugruppen =
    " from Ast_A_A as AA inner join Ast_A_A as Teil on Teil.Artikel_id=AA.Artikel_n_id";
const QString mit_Baugruppen = " exists (Select *" + Baugruppen + " where AA.Artikel_id=Artikel.Artikel_id)";

/// The supplier's price less the discount group; of several suppliers the first one's.
QString EK_Lieferant() {
    return "(Select max(" + ganze_Cent_EK("(DN.EK*(1-" + oDatenbank->subst_Null("RG.Prozent", "0") + "))")
           + ") from ast_Datanorm as DN left join AST_Rabattgruppe as RG on (RG.Liefer=DN.Lieferant and "
             "RG.RGR=DN.RGR) where DN.Datanorm_id=(Select min(D1.Datanorm_id) from ast_Datanorm as D1 where "
             "D1.Artikel_id=Artikel.Artikel_id))";
}

/// What the parts cost; one without a price leaves the sum open.
const QString EK_Teile = "(Select case when count(*)=count(AA.Menge*A1.EK_Manuell) then "
                         + ganze_Cent_EK("sum(AA.Menge*" + ganze_Cent("A1.EK_Manuell") + ")")
                         + " end from Ast_A_A as AA left join Artikel as A1 on A1.Artikel_id=AA.Artikel_n_id "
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
        const QString ek = ganze_Cent(
                          "case when Aktualisierung_EK=1 and EK is not Null then EK else EK_Manuell end"),
                      vk = ganze_Cent(ek + "*" + oDatenbank->subst_Null("VK_Faktor", "1"));
        setzen("EK_Manuell=" + ek
               + (LP_Faktor ? ",VK_Liste=" + ganze_Cent(ek + "*" + SQL_Zahl(*LP_Faktor))
                            : ",VK=" + vk + ",VK_Liste=case when Aktualisierung_VK=1 then " + vk
                                  + " else VK_Liste end"));
    }
};

void berechnen(const Preisberechnung& auftrag, const Auswahl& welche) {
    const QString eingekauft =
        "(Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + " and" + mit_Lieferant + ")";
    welche.setzen("EK=" + EK_Lieferant(), " Aktualisierung_EK=1 and " + eingekauft);
    welche.setzen("EK=" + EK_Teile, " not " + eingekauft);
    welche.folgen(auftrag.LP_Faktor);
    if (auftrag.LP_festhalten)
        welche.setzen("Aktualisierung_VK=0");
}

/// The parts that have parts of their own, by what they are in.
using Verschachtelung = QHash<qint64, QList<qint64>>;

bool enthaelt_sich(const Verschachtelung& teile, qint64 Artikel_id) {
    QSet<qint64> gesehen;
    for (QList<qint64> offen = teile.value(Artikel_id); !offen.isEmpty();) {
        const qint64 teil = offen.takeLast();
        if (teil == Artikel_id)
            return true;
        if (!gesehen.contains(teil)) {
            gesehen << teil;
            offen << teile.value(teil);
        }
    }
    return false;
}

/// Takes out those whose parts are all priced; without any, those that contain themselves.
QList<qint64> naechste_Schicht(Verschachtelung& offen, QList<qint64>& ringe) {
    QList<qint64> schicht, im_Ring;
    for (auto [id, teile] : offen.asKeyValueRange())
        if (std::none_of(teile.begin(), teile.end(), [&](qint64 teil) { return offen.contains(teil); }))
            schicht << id;
    if (schicht.isEmpty())
        for (const qint64 id : offen.keys())
            if (enthaelt_sich(offen, id))
                im_Ring << id;
    for (const qint64 id : schicht + im_Ring)
        offen.remove(id);
    ringe << im_Ring;
    return schicht;
}

} // namespace

void Preise_aktualisieren(qint64 Artikel_id) {
    const Auswahl dieser{"Artikel_id=" + SQL_Zahl(Artikel_id)};
    Transaction alles(oDatenbank->cn, Locks::Articles);
    dieser.setzen("EK=" + EK_Lieferant(), mit_Lieferant);
    dieser.setzen("EK=" + EK_Teile, " Aktualisierung_EK=1 and not" + mit_Lieferant + " and" + mit_Teilen);
    dieser.folgen();
    alles.commit();
}

QStringList Berechnen_Preise(const Preisberechnung& auftrag) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    Connection& cn = oDatenbank->cn;
    const LongCommand geduld(cn);
    Transaction alles(cn, Locks::Articles);

    const QString ohne_Teile = " not" + mit_Teilen, einfache = mit_Teilen + " and not" + mit_Baugruppen;
    if (auftrag.Artikel_ids) {
        const QStringList listen = SQL_Listen(*auftrag.Artikel_ids);
        for (const QString& schritt : {ohne_Teile, einfache})
            for (const QString& ids : listen)
                berechnen(auftrag, {"Artikel_id in (" + ids + ") and" + schritt});
    } else {
        const QString stufen = SQL_Liste({db.Stufe_Artikel, db.Stufe_Paket, db.Stufe_Leistung});
        berechnen(auftrag, {"Stufe in (" + stufen + ") and" + ohne_Teile});
        berechnen(auftrag, {einfache});
    }

    Verschachtelung offen;
    for (Recordset teile(cn, "Select distinct AA.Artikel_id,AA.Artikel_n_id" + Baugruppen); teile.next();)
        offen[teile[0].wholeOr(0)] << teile[1].wholeOr(0);
    const QList<qint64> gewaehlte = auftrag.Artikel_ids.value_or(QList<qint64>());
    const auto Listen = [&, nur = QSet<qint64>(gewaehlte.begin(), gewaehlte.end())](QList<qint64> ids) {
        if (auftrag.Artikel_ids)
            ids.removeIf([&](qint64 id) { return !nur.contains(id); });
        return SQL_Listen(ids);
    };
    QList<qint64> ringe;
    while (!offen.isEmpty())
        for (const QString& ids : Listen(naechste_Schicht(offen, ringe)))
            berechnen(auftrag, {"Artikel_id in (" + ids + ")"});

    QStringList hinweise;
    for (const QString& ids : Listen(ringe))
        for (const QString& nummer : Texte_lesen(cn, "Select Matchcode from Artikel where Artikel_id in ("
                                                         + ids + ") order by Matchcode"))
            hinweise << QString("„%1“ enthält sich selbst und behält seine Preise.").arg(nummer);
    alles.commit();
    return hinweise;
}
