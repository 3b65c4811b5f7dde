#include "customers/Baumabfragen.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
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
        {"D", u'D', "Adressen", "Suchname", " and " + SQL_hat_Dokumente("Adressen")},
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

QList<TreeNode> Gruppen(const QList<Gruppierung>& arten, const TreeNode& node, bool Eintraege_folgen) {
    QList<TreeNode> knoten;
    QSet<QString> vergeben{node.key};
    for (const Gruppierung& art : arten)
        if (const int stufe = Stufe_unter(art, node); stufe >= 0)
            for (const QString& anfang : Anfaenge_lesen(art, stufe, node.key.mid(1))) {
                QString key = art.Art + anfang;
                while (vergeben.contains(key))
                    key += u'.';
                vergeben << key;
                knoten << TreeNode{.key = key,
                                   .text = QString(art.Text[stufe]).arg(anfang),
                                   .tag = anfang,
                                   .openable = stufe == 0 || Eintraege_folgen};
            }
    return knoten;
}

QList<TreeNode> Mitarbeiter(bool alle, bool Eintraege_folgen) {
    QList<TreeNode> knoten;
    Recordset zeilen(oDatenbank->cn, "select Mitarbeiter_id,Suchname,Signatur from Mitarbeiter"
                                         + QString(alle ? "" : " where not Konto_Provision is Null")
                                         + " order by Suchname,Signatur");
    while (zeilen.next()) {
        const QString id = zeilen[0].text();
        const QString signatur = zeilen[2].text();
        knoten << TreeNode{.key = u'V' + id,
                           .text =
                               zeilen[1].text() + (signatur.isEmpty() ? QString() : " (" + signatur + ")"),
                           .tag = id,
                           .openable = Eintraege_folgen};
    }
    return knoten;
}

} // namespace

QList<TreeNode> Vorgangsgruppen(const TreeNode& node, bool Eintraege_folgen) {
    return Gruppen(Vorgaenge(), node, Eintraege_folgen);
}

QList<TreeNode> Adressgruppen(const TreeNode& node, bool Eintraege_folgen) {
    QList<TreeNode> gruppen = node.key == "V" || node.key == "M"
                                  ? Mitarbeiter(node.key == "M", Eintraege_folgen)
                                  : Gruppen(Adressen(), node, Eintraege_folgen);
    for (TreeNode& gruppe : gruppen)
        gruppe.text = text::upper(gruppe.text);
    return gruppen;
}

QString SQL_hat_Dokumente(const QString& Adressen) {
    QStringList arten;
    for (const char* tabelle : {"Vorgang", "Rechnung", "Mahnung"})
        arten << QString("exists (select * from %1 as D where D.Adressen_id=%2.Adressen_id)")
                     .arg(tabelle, Adressen);
    return "(" + arten.join(" or ") + ")";
}

QString SQL_Kunde_von(const QString& Adressen, const QString& Mitarbeiter_id) {
    return Adressen + ".Adressen_id in (select V.Adressen_id from Vorgang as V where V.Vertreter_id="
           + SQL_Zahl(Mitarbeiter_id) + ")";
}
