#include "articles/Artikelzweige.h"

#include "articles/Artikelnummer.h"
#include "articles/Warengruppen.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

using Art = Artikelknoten::Art;

namespace {

QVariant mit_Stelle(Artikelknoten knoten, const QStringList& Stelle) {
    knoten.Stelle = Stelle;
    return QVariant::fromValue(knoten);
}

QList<TreeNode> Lieferanten(Artikelknoten einer) {
    QList<TreeNode> knoten;
    Recordset zeilen(
        oDatenbank->cn,
        "select Lieferant,Firma,DB_Name from ast_Lieferant where Lieferant>0 order by Lieferant");
    while (zeilen.next()) {
        einer.Lieferant = int(zeilen[0].whole());
        knoten << TreeNode{.key = "DL" + text::format(zeilen[0], u"000"),
                           .text = (zeilen[1].isNull() ? zeilen[2] : zeilen[1]).text(),
                           .value = QVariant::fromValue(einer),
                           .openable = true};
    }
    return knoten;
}

QList<TreeNode> Rabattgruppen(const Artikelknoten& alle) {
    QList<TreeNode> knoten;
    for (Recordset zeilen(oDatenbank->cn, "select distinct Rabattgruppe,Rabattgruppe+' - '+Bezeichnung from "
                                          "Rabattgruppen order by 1");
         zeilen.next();)
        knoten << TreeNode{.key = u'R' + zeilen[0].text(),
                           .text = zeilen[1].text(),
                           .value = mit_Stelle(alle, {zeilen[0].text()})};
    return knoten;
}

QList<TreeNode> Gruppenzweig(const TreeNode& oben, const Artikelknoten& gruppen, bool ganz) {
    QList<TreeNode> knoten;
    for (const Warengruppe& gruppe : Warengruppen()) {
        const bool haupt = gruppe.Nummer.isEmpty();
        const QString nummer = haupt ? gruppe.Hauptwarengruppe : gruppe.Nummer;
        const QString unter = haupt ? QString("W") : u'W' + gruppe.Hauptwarengruppe;
        if (!ganz && unter != oben.key)
            continue;
        QString text = gruppe.Bezeichnung.isEmpty() ? nummer : gruppe.Bezeichnung;
        if (ganz && !gruppe.Bezeichnung.isEmpty())
            text.prepend(nummer + " - ");
        knoten << TreeNode{.key = gruppe.Key(),
                           .text = text,
                           .picture = !ganz   ? ""
                                      : haupt ? "Register"
                                              : "Kapitel",
                           .parent = unter,
                           .value = mit_Stelle(gruppen, haupt ? QStringList{nummer}
                                                              : QStringList{gruppe.Hauptwarengruppe, nummer}),
                           .openable = haupt && !ganz};
    }
    return knoten;
}

/// The beginnings of the numbers below a group, the first longer than its own.
QStringList Anfaenge_lesen(const Artikelknoten& gruppe) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    if (!gruppe.Anfang.isEmpty() && gruppe.Anfang.size() != db.Matchcode_Stellen1)
        return {};
    return Texte_lesen(oDatenbank->cn,
                       QString("select distinct left(A.Matchcode,%1) from Artikel as A where A.Matchcode<>'' "
                               "and %2 order by 1")
                           .arg(gruppe.Anfang.isEmpty() ? db.Matchcode_Stellen1 : db.Matchcode_Stellen2)
                           .arg(gruppe.Artikelbedingung()));
}

/// The articles of a group. Those whose numbers are too short for the groups below it are listed beside them.
QList<TreeNode> Artikel_lesen(const TreeNode& node, const Artikelknoten& gruppe) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    QString sql = "select A.Artikel_id,A.Matchcode,A.Kurztext,A.Fremd_artikel,A.Stufe,";
    if (!gruppe.Lieferant)
        sql +=
            "A.Matchcode as Nummer,(select count(*) from Ast_A_A as AA where AA.Artikel_id=A.Artikel_id) as "
            "Teile from Artikel as A where ";
    else
        sql += "DN.KBN as Nummer,1 as Teile from Artikel as A inner join ast_Datanorm as DN on "
               "DN.Artikel_id=A.Artikel_id where DN.Lieferant="
               + SQL_Zahl(*gruppe.Lieferant) + " and ";
    // Below services stands everything that is sold and no package.
    sql += gruppe.Stufe == db.Stufe_Leistung
               ? "A.Stufe not in (" + SQL_Liste({db.Stufe_Artikel, db.Stufe_Paket}) + ")"
               : "A.Stufe=" + SQL_Zahl(gruppe.Stufe);
    const bool letzte = gruppe.Anfang.size() >= db.Matchcode_Stellen2;
    sql += " and A.Matchcode"
           + (letzte ? " like " + SQL_Text(Like_maskieren(gruppe.Anfang) + u'%')
                     : u'=' + SQL_Text(gruppe.Anfang));
    QList<TreeNode> knoten;
    Artikelknoten einer = gruppe;
    einer.art = Art::Artikel;
    for (Recordset artikel(oDatenbank->cn, sql + " order by 6"); artikel.next();) {
        einer.Artikel_id = artikel["Artikel_id"].whole();
        knoten << TreeNode{.key = node.key + u'.' + artikel["Artikel_id"].text(),
                           .text = artikel["Nummer"].text() + " - " + artikel["Kurztext"].text(),
                           .picture = Artikelbild(artikel),
                           .value = QVariant::fromValue(einer)};
    }
    return knoten;
}

QList<TreeNode> Nummernzweig(const TreeNode& node, const Artikelknoten& gruppe, bool mit_Artikeln) {
    const QString wurzel = gruppe.Lieferant.value_or(0) > 0 ? node.key.left(5) + u'D' : node.key.left(1);
    mit_Artikeln &= !QStringView(u"GXx").contains(node.key[0]);
    QList<TreeNode> knoten;
    Artikelknoten unter = gruppe;
    unter.art = Art::Nummern;
    for (const QString& anfang : Anfaenge_lesen(gruppe)) {
        unter.Anfang = anfang;
        knoten << TreeNode{.key = wurzel + anfang,
                           .text = anfang,
                           .value = QVariant::fromValue(unter),
                           .openable = gruppe.Anfang.isEmpty() || mit_Artikeln};
    }
    if (mit_Artikeln && !gruppe.Anfang.isEmpty())
        knoten << Artikel_lesen(node, gruppe);
    return knoten;
}

} // namespace

QString Artikelbild(const Recordset& artikel) {
    const qint64 stufe = artikel["Stufe"].wholeOr(0);
    const bool teile = artikel["Teile"].wholeOr(0) > 0;
    if (stufe == arbeitsdatenbank.Stufe_Artikel)
        return teile ? "dn_mit" : "dn_ohne";
    if (stufe == arbeitsdatenbank.Stufe_Paket)
        return "Paket";
    if (artikel["Fremd_artikel"].wholeOr(0) != 1)
        return "Leistung";
    return teile ? "Leistung_voll" : "GS_Leistung";
}

QList<TreeNode> Artikelzweig(const TreeNode& node, const Artikelknoten& knoten, const Artikelinhalt& inhalt) {
    switch (knoten.art) {
    case Art::keine:
    case Art::Artikel:
        return {};
    case Art::Rabattgruppe:
        return Rabattgruppen(knoten);
    case Art::Warengruppe:
        return Gruppenzweig(node, knoten, inhalt.ganz);
    case Art::Lieferant:
        if (!knoten.Lieferant)
            return Lieferanten(knoten);
        [[fallthrough]];
    case Art::Nummern:
        return Nummernzweig(node, knoten, inhalt.Artikel);
    default:
        return Preislistenzweig(node, knoten, inhalt);
    }
}
