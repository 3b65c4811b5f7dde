#include "planning/Auftragsliste.h"

#include "customers/Baumabfragen.h"
#include "platform/text/Format.h"
#include "shell/Dokumentart.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

namespace {

// Levels of the tree: roots, two of groups, then these
constexpr int Gruppenebene = 3, Kundenebene = 4, Auftragsebene = 5;

/// Which orders belong to a node, as a condition on "Vorgang as V".
QString Bedingung(const TreeNode& node) {
    QString bedingung =
        node.root == "Planung"
            ? "V.stufe in (" + Dokumentart::von(Beleg::Planung).Stufenliste()
                  + ") and exists (select * from STL_V_A as VA where VA.Vorgang_id=V.Vorgang_id)"
            : "V.stufe in (" + Dokumentart::von(Beleg::Auftrag).Stufenliste() + ")";
    if (node.level == Auftragsebene)
        return bedingung + " and V.Vorgang_id=" + SQL_Zahl(Key_Suffix(node.key));
    if (node.level == Kundenebene)
        bedingung += " and V.Adressen_id=" + SQL_Zahl(Key_Suffix(node.key));
    if (node.tag.isEmpty())
        return bedingung;
    // A second group with a single letter holds the names that have no other.
    const bool ganz = node.level >= Gruppenebene && node.tag.size() < Suchname_Laenge[1];
    return bedingung + " and V.Suchname"
           + (ganz ? '=' + SQL_Text(node.tag) : " like " + SQL_Text(Like_maskieren(node.tag) + u'%'));
}

QList<TreeNode> Kunden(const TreeNode& gruppe) {
    QList<TreeNode> knoten;
    Recordset kunden(oDatenbank->cn, "Select V.Adressen_id,min(A.Suchname),min(V.Suchname) from Vorgang as V "
                                     "left join Adressen as A on A.Adressen_id=V.Adressen_id where "
                                         + Bedingung(gruppe)
                                         + " and V.Adressen_id>0 group by V.Adressen_id order by 2");
    while (kunden.next())
        knoten << TreeNode{.key = gruppe.key + u'.' + kunden[0].text(),
                           .text = (kunden[1].isEmpty() ? kunden[2] : kunden[1]).text(),
                           .tag = gruppe.tag,
                           .openable = true};
    return knoten;
}

QList<TreeNode> Auftraege(const TreeNode& kunde) {
    QList<TreeNode> knoten;
    const Dokumentart& art = Dokumentart::von(Beleg::Auftrag);
    Recordset auftraege(oDatenbank->cn,
                        "Select V.Vorgang_id,V.Nummer,V.Suchname,V.stufe from Vorgang as V where "
                            + Bedingung(kunde) + " order by V.Nummer");
    while (auftraege.next())
        knoten << TreeNode{.key = kunde.key[0].toLower() + kunde.key.mid(1) + u'.' + auftraege[0].text(),
                           .text = art.Vorsatz + text::format(auftraege[1], art.Nummer.Formatstring_Nummer())
                                   + " - " + auftraege[2].text(),
                           .picture = auftraege[3].wholeOr(0) == Stufe_Auftrag ? "" : "überführt",
                           .tag = kunde.tag};
    return knoten;
}

} // namespace

QList<TreeNode> Planungszweig(const TreeNode& node) {
    if (node.level == Gruppenebene)
        return Kunden(node);
    return node.level == Kundenebene ? Auftraege(node) : Vorgangsgruppen(node, true);
}

qint64 Auftrag_von(const TreeNode& node) {
    return node.level == Auftragsebene ? Key_Suffix(node.key).toLongLong() : 0;
}

std::unique_ptr<cl_fgAllgemein> Auftraege_zeigen(Grid* grid, const TreeNode& node, bool mit_Preisen) {
    const QString nummer = Dokumentart::von(Beleg::Auftrag).Nummer.Formatstring_Nummer();
    const QString stand = "case when V.stufe=" + SQL_Zahl(Stufe_Planung_Stern)
                          + " then 'P*' when V.stufe=" + SQL_Zahl(Stufe_Planung) + " then 'P' else '' end";
    cFeldliste felder = {
        {.Feldname = "Stand", .SQLTerm = stand, .Header = "St", .width = 500, .Tip = "P: in der Planung"},
        {"Nummer", "V.Nummer", "V.-Nr.", 1000, nummer},
        {.Feldname = "Suchname", .SQLTerm = "V.Suchname", .Header = "Vorgang", .width = 2500, .VarCol = true},
        {"Datum_AB", "V.Datum_AB", "Datum", 1200, "dd.mm.yyyy"},
        {"vor_Lieferung", "V.vor_Lieferung", "vor. Lief.", 1200, "dd.mm.yyyy"},
        {"KNummer", "A.Nummer", "KNr.", 1000, einstellungen.Kundennummer_Format},
        {.Feldname = "Kunde", .SQLTerm = "A.Suchname", .Header = "Kunde", .width = 2500, .VarCol = true},
        cFeld::Versteckt("Vorgang_ID", "V.Vorgang_id"),
    };
    if (mit_Preisen) {
        const auto preis = [](const char* name, const QString& term, const char* titel) {
            return cFeld{name, term, titel, 1400, "#,##0.00", 100};
        };
        const auto zahl = [](const char* feld) {
            return "convert(float," + oDatenbank->subst_Null(feld, "'0'") + ")";
        };
        felder.removeAt(felder.Position("vor_Lieferung"));
        felder << preis("VK_Preis", zahl("V.VK_preis") + "-" + zahl("V.Nachlass_netto"), "VK-Preis")
               << preis("VK_Liste", zahl("V.VK_Liste"), "Listenpreis");
    }
    auto liste = std::make_unique<cl_fgAllgemein>(felder);
    liste->fg_show(grid, "from Vorgang as V left join Adressen as A on A.Adressen_id=V.Adressen_id where "
                             + Bedingung(node) + " order by "
                             + (mit_Preisen ? "V.Suchname,V.Nummer" : "V.Nummer desc")
                             + ",V.Vorgang_id desc");
    return liste;
}
