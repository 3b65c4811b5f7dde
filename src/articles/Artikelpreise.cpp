#include "articles/Artikelpreise.h"

#include "articles/Artikelableitung.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "platform/forms/Busy.h"
#include "platform/text/Numbers.h"
#include "shell/Betrag.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"

#include <QSet>

#include <unordered_set>

namespace {

// Prices are computed in the database, for all articles at once. Products and sums are rounded to six
// decimals before they are to whole cents, so that half a cent is one in either database. Conditions begin
// with a blank: " and" + mit_Teilen.

const QString mit_Lieferant =
    " exists (Select * from ast_Datanorm as DN where DN.Artikel_id=Artikel.Artikel_id)";
const QString mit_Teilen = " exists (Select * from Ast_A_A as AA where AA.Artikel_id=Artikel.Artikel_id)";
/// Nothing to compute from: the price in force stays.
const QString ohne_Quelle = " EK_Manuell is not Null and not" + mit_Teilen + " and not" + mit_Lieferant;
/// Parts that have parts of their own.
const QString Baugruppen =
    " from Ast_A_A as AA inner join Ast_A_A as Teil on Teil.Artikel_id=AA.Artikel_n_id "
    "where AA.Artikel_id>0";

/// A purchase price in whole cents: halves go to the even number.
QString EK_aus(const QString& preis, const QString& quelle) {
    return "(Select case when Round(Preis,0)-Preis=0.5 then 2*Round(Preis/2,0) else Round(Preis,0) end from "
           "(Select "
           + preis + " as Preis from " + quelle + ") as Gerechnet)";
}

/// The supplier's price less the discount group. 0 is none: he has it on request.
QString EK_Lieferant() {
    return EK_aus("max(Round(DN.EK*(1-" + oDatenbank->subst_Null("RG.Prozent", "0") + "),6))",
                  "ast_Datanorm as DN left join AST_Rabattgruppe as RG on (RG.Liefer=DN.Lieferant and "
                  "RG.RGR=DN.RGR) where DN.EK<>0 and DN.Artikel_id=Artikel.Artikel_id");
}

/// What an article's parts come to by this price of theirs; one that has none leaves the sum open.
QString Summe_der_Teile(const QString& preis) {
    return "case when count(*)=count(AA.Menge*" + preis + ") then Round(sum(AA.Menge*Round(" + preis
           + ",0)),6) end";
}
const QString Teile = "Ast_A_A as AA left join Artikel as A1 on A1.Artikel_id=AA.Artikel_n_id where "
                      "AA.Artikel_id=Artikel.Artikel_id";
const QString EK_Teile = EK_aus(Summe_der_Teile("A1.EK_Manuell"), Teile);
const QString VK_Teile = "(Select Round("
                         + Summe_der_Teile("case when A1.VK_Liste<>0 then A1.VK_Liste else A1.VK end")
                         + ",0) from " + Teile + ")";

QString eingekauft() {
    return " (Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + " and" + mit_Lieferant + ")";
}

/// Sold for what its parts are.
QString verkauft_Teile() {
    return mit_Teilen + " and not" + eingekauft();
}

QString Faktor() {
    return oDatenbank->subst_Null("VK_Faktor", "1");
}

/// Sold at its list price within what costs as much as its parts.
QString in_Summe() {
    return " exists (Select * from Ast_A_A as AA inner join Artikel as A1 on A1.Artikel_id=AA.Artikel_id "
           "where AA.Artikel_n_id=Artikel.Artikel_id and "
           + oDatenbank->subst_Null("A1.VK_Faktor", "1") + "=1 and A1.Aktualisierung_VK=1)";
}

QString wird_verkauft() {
    return ' ' + oDatenbank->subst_Null("Auslauf_Artikel", "0") + "=0";
}

/// Changes prices of the articles for which a condition holds.
struct Auswahl {
    QString bedingung;

    void setzen(const QString& werte, const QString& nur = {}) const {
        oDatenbank->cn.execute("Update Artikel set " + werte + " where " + bedingung
                               + (nur.isEmpty() ? QString() : " and" + nur));
    }
    /// The other prices follow EK. While that is unknown, other costs than 0 stay in force. Halves go up, as
    /// sales prices are shown. Where nothing is known to compute from, a list price stays.
    void folgen(std::optional<double> LP_Faktor) const {
        const QString ek = "Round(case when Aktualisierung_EK=1 and (EK is not Null or EK_Manuell=0) then EK "
                           "else EK_Manuell end,0)";
        const auto mal = [&](const QString& faktor) { return "Round(Round(" + ek + "*" + faktor + ",6),0)"; };
        setzen("EK_Manuell=" + ek
               + (LP_Faktor ? QString()
                            : ",VK=case when " + Faktor() + "=1 and" + verkauft_Teile() + " then " + VK_Teile
                                  + " else " + mal(Faktor()) + " end"));
        const QString lp =
            LP_Faktor ? mal(SQL_Zahl(*LP_Faktor)) : QString("case when Aktualisierung_VK=1 then VK end");
        setzen("VK_Liste=" + lp, ' ' + lp + "<>0");
    }
};

QString in_Gruppe(const QString& gruppe) {
    return " exists (Select * from ast_Datanorm as DN inner join AST_Rabattgruppe as RG on "
           "(RG.Liefer=DN.Lieferant and RG.RGR=DN.RGR) where DN.Artikel_id=Artikel.Artikel_id and "
           + gruppe + ')';
}

QStringList Bedingungen(const QList<qint64>& Artikel_ids) {
    QStringList listen = SQL_Listen(Artikel_ids);
    for (QString& liste : listen)
        liste = "Artikel_id in (" + liste + ")";
    return listen;
}

/// All else that they consist of, down to the last screw.
QList<qint64> Teile_von(const QList<qint64>& Artikel_ids) {
    std::unordered_set<qint64> bekannte(Artikel_ids.begin(), Artikel_ids.end());
    QList<qint64> alle;
    for (QList<qint64> stufe = Artikel_ids, teile; !stufe.isEmpty(); stufe = std::exchange(teile, {})) {
        for (const QString& welche : Bedingungen(stufe))
            teile << Ids_lesen(oDatenbank->cn, "Select distinct Artikel_n_id from Ast_A_A where " + welche);
        teile.removeIf([&](qint64 teil) { return !bekannte.insert(teil).second; });
        alle << teile;
    }
    return alle;
}

/// Takes the articles of such groups out of what is priced. A line for each group that has any there.
QStringList Falsche_auslassen(QStringList& bedingungen) {
    Connection& cn = oDatenbank->cn;
    Recordset gruppen(cn, "Select RG.Rabattgruppe_id,RG.RGR,RG.Prozent,L.Firma from AST_Rabattgruppe as RG "
                          "left join ast_Lieferant as L on L.Lieferant=RG.Liefer where "
                              + QString(falscher_Rabatt) + " order by L.Firma,RG.RGR");
    QStringList hinweise;
    while (gruppen.next()) {
        qint64 anzahl = 0;
        for (const QString& welche : std::as_const(bedingungen))
            anzahl += SQL_Anzahl(cn, "Artikel",
                                 welche + " and" + in_Gruppe("RG.Rabattgruppe_id=" + SQL_Zahl(gruppen[0])));
        if (anzahl > 0)
            hinweise << QString("Die Rabattgruppe „%1“ (%2) hat %3 % Rabatt. Artikel, die ihre Preise "
                                "behalten: %4.")
                            .arg(gruppen[1].text(), gruppen[3].text(),
                                 text::fromNumber(gruppen[2].number() * 100), QString::number(anzahl));
    }
    if (gruppen.rowCount() > 0)
        for (QString& welche : bedingungen)
            welche += " and not" + in_Gruppe(falscher_Rabatt);
    return hinweise;
}

/// Names the first ones of those for which `nur` holds, and says what to do.
QStringList Genannte(const QString& was, const QStringList& bedingungen, const QString& nur,
                     const QString& Rat = {}) {
    QStringList nummern;
    for (const QString& welche : bedingungen)
        nummern << Texte_lesen(oDatenbank->cn,
                               "Select Matchcode from Artikel where " + welche + " and" + nur);
    if (nummern.isEmpty())
        return {};
    nummern.sort();
    return {was + ": " + Die_ersten(nummern) + u'.' + Rat};
}

/// What would be sold for nothing or at an old price without a word.
QStringList Offene_Preise(const QStringList& bedingungen, bool aus_Kosten) {
    const QString ohne_Kosten = "(EK is Null and Aktualisierung_EK=1)",
                  offen = verkauft_Teile() + " and "
                          + (aus_Kosten ? ohne_Kosten
                                        : "(VK is Null or (" + Faktor() + "<>1 and " + ohne_Kosten + "))");
    QList<qint64> offene;
    for (const QString& welche : bedingungen)
        offene << Ids_lesen(oDatenbank->cn,
                            "Select Artikel_id from Artikel where " + welche + " and" + offen);
    return Genannte("Ihren Preis behalten, weil ein Teil keinen hat", bedingungen, offen)
           + Genannte("Diese Teile haben keinen Einkaufspreis", Bedingungen(Teile_von(offene)),
                      " EK_Manuell is Null and not" + mit_Teilen,
                      " Kostet es nichts, tragen Sie als EK/ME 0 ein.")
           + Genannte("Noch keinen Listenpreis haben", bedingungen,
                      " Stufe<>" + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel)
                          + " and (EK_Manuell<>0 or VK<>0) and " + oDatenbank->subst_Null("VK_Liste", "0")
                          + "=0",
                      " Tragen Sie ihn unter „Preise“ ein oder stellen Sie dort „VK autom.“ auf „ja“ und "
                      "berechnen Sie noch einmal.");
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

QString EK_beim_Lieferanten() {
    return "case when" + in_Gruppe(falscher_Rabatt) + " then Artikel.EK else " + EK_Lieferant() + " end";
}

QString Teile_geaendert() {
    // A new part may cost something, but have no sales price yet.
    return " case when " + Faktor() + "=1 then " + oDatenbank->subst_Null(VK_Teile, EK_Teile) + '-'
           + oDatenbank->subst_Null("VK", "-1") + " when Aktualisierung_EK=1 then " + EK_Teile + '-'
           + oDatenbank->subst_Null("EK", "-1") + " end<>0";
}

QList<qint64> Mit_bisherigem_Faktor(const QList<qint64>& Artikel_ids, double VK_Faktor) {
    const QString neuer = SQL_Zahl(VK_Faktor);
    QList<qint64> ids;
    for (const QString& welche : Bedingungen(Verkaufsartikel_von(Artikel_ids)))
        ids << Ids_lesen(oDatenbank->cn,
                         "Select Artikel_id from Artikel where " + welche + " and " + Faktor()
                             + "<>1 and VK_Faktor<>" + neuer + " and" + wird_verkauft() + " and (VK_Faktor<"
                             + neuer
                             + " or exists (Select * from Ast_A_A as AA inner join Artikel as A1 on "
                               "A1.Artikel_id=AA.Artikel_n_id where AA.Artikel_id=Artikel.Artikel_id and "
                               "A1.VK_Faktor=Artikel.VK_Faktor))");
    return ids;
}

QStringList Unter_Einkaufspreis(const std::optional<QList<qint64>>& Artikel_ids) {
    return Genannte("Unter dem Einkaufspreis verkauft werden",
                    Artikel_ids ? Bedingungen(*Artikel_ids) : QStringList("Artikel_id>0"),
                    " VK_Liste>0 and VK_Liste<EK_Manuell and "
                        + oDatenbank->subst_Null("Aktualisierung_VK", "0") + "=0 and" + wird_verkauft()
                        + " and (Stufe<>" + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + " or" + in_Summe()
                        + ")");
}

QMap<QString, qint64> Teurer_als_getippt(int Lieferant, const std::optional<QList<qint64>>& Artikel_ids) {
    QMap<QString, qint64> preise;
    const QStringList gemeinte =
        Artikel_ids ? Bedingungen(*Artikel_ids)
                    : QStringList("Artikel_id in (Select Artikel_id from ast_Datanorm where Lieferant="
                                  + SQL_Zahl(Lieferant) + ")");
    for (const QString& welche : gemeinte)
        for (Recordset artikel(oDatenbank->cn, "Select Matchcode," + EK_beim_Lieferanten()
                                                   + " from Artikel where " + welche
                                                   + " and Aktualisierung_EK=0 and" + wird_verkauft()
                                                   + " and EK_Manuell<" + EK_beim_Lieferanten());
             artikel.next();)
            preise[artikel[0].text()] = Artikelpreis(artikel[1]);
    return preise;
}

QStringList Veraltete_mit(const QList<qint64>& Artikel_ids) {
    QList<qint64> uebrige;
    for (const QString& teile : SQL_Listen(Artikel_ids))
        uebrige << Ids_lesen(oDatenbank->cn,
                             "Select distinct Artikel_id from Ast_A_A where Artikel_n_id in (" + teile + ")");
    const QSet<qint64> berechnete(Artikel_ids.begin(), Artikel_ids.end());
    uebrige.removeIf([&](qint64 id) { return berechnete.contains(id); });
    return Genannte("Noch zum alten Preis, bis Sie auch sie berechnen", Bedingungen(uebrige),
                    " Aktualisierung_VK=1 and" + wird_verkauft() + " and not" + eingekauft() + " and"
                        + Teile_geaendert());
}

static qint64 EK_zusammen(qint64 Artikel_id, const QSet<qint64>& in_Artikeln) {
    double summe = 0;
    for (Recordset teile(oDatenbank->cn,
                         "Select Artikel.Artikel_id,"
                             + oDatenbank->subst_Null("Artikel.EK_Manuell", EK_beim_Lieferanten())
                             + ",AA.Menge from Ast_A_A as AA inner join Artikel on "
                               "Artikel.Artikel_id=AA.Artikel_n_id where AA.Artikel_id="
                             + SQL_Zahl(Artikel_id));
         teile.next();)
        if (const qint64 teil = teile[0].whole(); !in_Artikeln.contains(teil))
            summe += teile[2].numberOr(0)
                     * double(teile[1].isNull() ? EK_zusammen(teil, in_Artikeln + QSet{teil})
                                                : Artikelpreis(teile[1]));
    return text::toWhole(summe);
}

qint64 EK_der_Teile(qint64 Artikel_id) {
    return EK_zusammen(Artikel_id, {Artikel_id});
}

QStringList Berechnen_Preise(const Preisberechnung& auftrag) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    Connection& cn = oDatenbank->cn;
    const LongCommand geduld(cn);
    Transaction alles(cn, Locks::Articles);
    QStringList hinweise;
    const QList<qint64> gewaehlte = auftrag.Artikel_ids.value_or(QList<qint64>()),
                        teile = Teile_von(gewaehlte);
    QList<qint64> ids = gewaehlte;
    if (auftrag.LP_Faktor)
        hinweise = Berechnen_Preise({.Artikel_ids = teile});
    else
        ids << teile;
    const auto zusammenzaehlen = [&](const Auswahl& welche) {
        showLateStep("Die Preise werden berechnet ...");
        welche.setzen("EK=" + EK_Teile, " not" + eingekauft());
        welche.folgen(auftrag.LP_Faktor);
    };

    QList<qint64> stufen = {db.Stufe_Artikel, db.Stufe_Paket, db.Stufe_Leistung};
    if (db.Stufe_Arbeitszeit > 0)
        stufen << db.Stufe_Arbeitszeit;
    // Of other levels only what is a part.
    QStringList alle = auftrag.Artikel_ids
                           ? Bedingungen(ids)
                           : QStringList("(Stufe in (" + SQL_Liste(stufen)
                                         + ") or Artikel_id in (Select Artikel_n_id from Ast_A_A))");
    hinweise << Falsche_auslassen(alle);
    for (const QString& welche : std::as_const(alle)) {
        Auswahl{welche}.setzen("EK=" + EK_Lieferant(), " Aktualisierung_EK=1 and" + eingekauft());
        Auswahl{welche}.setzen("Aktualisierung_EK=0", ohne_Quelle);
        Auswahl{welche + " and not" + mit_Teilen}.folgen(auftrag.LP_Faktor);
    }

    Verschachtelung offen;
    for (const QString& welche : auftrag.Artikel_ids ? Bedingungen(ids) : QStringList("Artikel_id>0"))
        for (Recordset zeilen(cn, "Select distinct AA.Artikel_id,AA.Artikel_n_id" + Baugruppen + " and AA."
                                      + welche);
             zeilen.next();)
            offen[zeilen[0].whole()] << zeilen[1].whole();
    if (auftrag.Artikel_ids) {
        ids.removeIf([&](qint64 id) { return offen.contains(id); });
        for (const QString& welche : Bedingungen(ids))
            zusammenzaehlen({welche + " and" + mit_Teilen});
    } else {
        zusammenzaehlen({"not Artikel_id in (Select AA.Artikel_id" + Baugruppen + ") and" + mit_Teilen});
    }
    QList<qint64> ringe;
    while (!offen.isEmpty())
        for (const QString& welche : Bedingungen(naechste_Schicht(offen, ringe)))
            zusammenzaehlen({welche});

    if (auftrag.LP_festhalten)
        for (const QString& welche : Bedingungen(gewaehlte))
            Auswahl{welche}.setzen("Aktualisierung_VK=0");
    for (const QString& welche : Bedingungen(ringe))
        for (const QString& nummer :
             Texte_lesen(cn, "Select Matchcode from Artikel where " + welche + " order by Matchcode"))
            hinweise << QString("„%1“ enthält sich selbst und behält seine Preise.").arg(nummer);
    hinweise << Offene_Preise(alle, auftrag.LP_Faktor.has_value());
    alles.commit();
    return hinweise;
}
