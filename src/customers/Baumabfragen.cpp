#include "customers/Baumabfragen.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Busy.h"
#include "platform/text/Case.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

namespace {

/// A tree of rows grouped by the first letters of a column.
struct Gruppierung {
    QString Wurzel; ///< key of the root
    QChar Art;      ///< first letter of the groups' keys
    QString Tabelle;
    const char* Spalte = "Suchname";
    QString Bedingung = {};
    int Laenge[2] = {Suchname_Laenge[0], Suchname_Laenge[1]};
    const char* Text[2] = {"%1", "%1"};
};

QList<Gruppierung> Vorgaenge() {
    QList<Gruppierung> arten;
    for (const Dokumentart& art : Dokumentart::alle())
        if (!art.Gruppiert.isEmpty())
            arten << Gruppierung{.Wurzel = art.Name,
                                 .Art = QChar(art.Baumkey[0]).toUpper(),
                                 .Tabelle = art.Tabelle,
                                 .Bedingung = " and " + art.Gruppiert};
    return arten;
}

QList<Gruppierung> Adressen() {
    return {
        {"K", u'K', "Adressen"},
        {"S", u'S', "Adressen"},
        {"A", u'A', "Adressarchiv"},
        {"P", u'P', "Adressen", "PLZ", {}, {1, 3}, {"BEREICH: %1", "PLZ: %1.."}},
        {"Q", u'Q', "Adressarchiv", "PLZ", {}, {1, 3}, {"BEREICH: %1", "PLZ: %1.."}},
    };
}

/// 0 below the root, 1 below the first groups, -1 elsewhere.
int Stufe_unter(const Gruppierung& art, const TreeNode& node) {
    if (node.key == art.Wurzel)
        return 0;
    return node.key.size() == 1 + art.Laenge[0] && node.key[0] == art.Art ? 1 : -1;
}

QStringList Anfaenge_lesen(const Gruppierung& art, int stufe, const QString& oben) {
    const QString spalte = art.Spalte;
    QString sql = QString("select distinct left(%1,%2) as Text1 from %3 where %1<>''")
                      .arg(spalte)
                      .arg(art.Laenge[stufe])
                      .arg(art.Tabelle);
    if (stufe > 0)
        sql += " and " + spalte + " like " + SQL_Text(Like_maskieren(oben) + "%");
    return Texte_lesen(oDatenbank->cn, sql + art.Bedingung + " order by 1");
}

/// The groups below a node, without their place in the tree.
QList<TreeNode> Gruppen(const QList<Gruppierung>& arten, const TreeNode& node) {
    QList<TreeNode> knoten;
    for (const Gruppierung& art : arten)
        if (const int stufe = Stufe_unter(art, node); stufe >= 0)
            for (const QString& anfang : Anfaenge_lesen(art, stufe, node.key.mid(1)))
                knoten << TreeNode{.key = art.Art + anfang,
                                   .text = QString(art.Text[stufe]).arg(anfang),
                                   .tag = anfang,
                                   .openable = stufe == 0};
    return knoten;
}

QList<TreeNode> Verkaeufer() {
    QList<TreeNode> knoten;
    Recordset zeilen(oDatenbank->cn, "select Mitarbeiter_id,Suchname,Signatur from Mitarbeiter where not "
                                     "Konto_Provision is Null order by Suchname,Signatur");
    while (zeilen.next()) {
        const QString id = zeilen[0].text();
        const QString signatur = zeilen[2].text();
        knoten << TreeNode{.key = u'V' + id,
                           .text =
                               zeilen[1].text() + (signatur.isEmpty() ? QString() : " (" + signatur + ")"),
                           .tag = id};
    }
    return knoten;
}

void anfuegen(Tree* tree, const TreeNode& node, const QList<TreeNode>& gruppen) {
    for (TreeNode gruppe : gruppen) {
        gruppe.parent = node.key;
        while (tree->has(gruppe.key))
            gruppe.key += u'.';
        tree->add(gruppe);
    }
    tree->setOpen(node.key, true);
}

} // namespace

void Subnodes_Vorgang(Tree* tree, const TreeNode& node, bool Eintraege_folgen) {
    if (tree->childCount(node.key) > 0)
        return;
    const BusyPointer beschaeftigt;
    QList<TreeNode> gruppen = Gruppen(Vorgaenge(), node);
    for (TreeNode& gruppe : gruppen)
        gruppe.openable |= Eintraege_folgen;
    anfuegen(tree, node, gruppen);
}

void Subnodes_Adressen(Tree* tree, const TreeNode& node, bool Eintraege_folgen) {
    if (tree->childCount(node.key) > 0)
        return;
    const BusyPointer beschaeftigt;
    QList<TreeNode> gruppen = node.key == "V" ? Verkaeufer() : Gruppen(Adressen(), node);
    for (TreeNode& gruppe : gruppen) {
        gruppe.text = text::upper(gruppe.text);
        gruppe.openable |= Eintraege_folgen;
    }
    anfuegen(tree, node, gruppen);
}
