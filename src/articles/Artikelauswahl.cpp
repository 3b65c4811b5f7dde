#include "articles/Artikelauswahl.h"

#include "articles/Artikelzweige.h"
#include "articles/Warengruppen.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "platform/forms/Look.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

using Art = Artikelknoten::Art;

namespace {

/// What one of the keys stands for.
Artikelknoten Wurzelknoten(const QString& key) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const auto nummern = [](int Stufe, Artikelknoten::Bestand bestand, std::optional<int> Lieferant = {}) {
        return Artikelknoten{.art = Art::Nummern, .Stufe = Stufe, .Lieferant = Lieferant, .bestand = bestand};
    };
    const QMap<QString, Artikelknoten> wurzeln = {
        {"L", nummern(db.Stufe_Leistung, Artikelknoten::in_Gebrauch)},
        {"I", nummern(db.Stufe_Leistung, Artikelknoten::Auslauf)},
        {"P", nummern(db.Stufe_Paket, Artikelknoten::in_Gebrauch)},
        {"Q", nummern(db.Stufe_Paket, Artikelknoten::Auslauf)},
        {"G", nummern(db.Stufe_SArtikel, Artikelknoten::in_Gebrauch)},
        {"H", nummern(db.Stufe_SArtikel, Artikelknoten::Auslauf)},
        {"S", nummern(db.Stufe_Sonderleistung, Artikelknoten::alle)},
        {"X", nummern(db.Stufe_Artikel, Artikelknoten::in_Gebrauch, 0)},
        {"x", nummern(db.Stufe_Artikel, Artikelknoten::Auslauf, 0)},
        {"DL", {.art = Art::Lieferant, .Stufe = db.Stufe_Artikel}},
        {"R", {.art = Art::Rabattgruppe}},
        {"W", {.art = Art::Warengruppe}},
        {"V", {.art = Art::Preisliste}},
        {"Z", {.art = Art::Preisliste, .bestand = Artikelknoten::Auslauf}},
    };
    return wurzeln.value(key);
}

bool gibt_es(const QString& tabelle, const QString& bedingung = {}) {
    return SQL_Anzahl(oDatenbank->cn, tabelle, bedingung) > 0;
}

} // namespace

Artikelauswahl::Artikelauswahl(Artikelinhalt inhalt, QWidget* parent)
    : Tree(parent), inhalt_(std::move(inhalt)) {
    Artikelbilder(this);
    setLoader({}, [this](const TreeNode& node) { return Zweig(node); });
}

void Artikelauswahl::Wurzel(TreeNode node) {
    node.openable = !QStringList{"I", "Q", "H"}.contains(node.key);
    node.value = QVariant::fromValue(Wurzelknoten(node.key));
    add(Hauptknoten(node));
}

void Artikelauswahl::setInhalt(const Artikelinhalt& inhalt) {
    inhalt_ = inhalt;
    reload();
}

QList<TreeNode> Artikelauswahl::Zweig(const TreeNode& node) const {
    QList<TreeNode> nodes = Artikelzweig(node, Knoten(node), inhalt_);
    if (marken_)
        markieren(nodes);
    return nodes;
}

Artikelknoten Artikelauswahl::Knoten(const TreeNode& node) const {
    auto knoten = node.value.value<Artikelknoten>();
    knoten.Preisliste = inhalt_.Preisliste;
    return knoten;
}

void Artikelauswahl::alle_Wurzeln() {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const auto titel = [this](const char* key, const char* text) {
        add(Hauptknoten({.key = key, .text = text}));
        return QString(key);
    };
    const auto ast = [this](const QString& stamm, const char* key, const char* text) {
        Wurzel({.key = key, .text = text, .picture = "root", .parent = stamm});
    };

    const QString verkauf = titel("root", "Artikelstamm(Verkauf)");
    if (db.Stufe_Leistung > 0) {
        if (gibt_es("adp_register", "Reg<>''"))
            ast(verkauf, "V", "Preisliste");
        ast(verkauf, "L", "Leistungen");
    }
    if (db.Stufe_Paket > 0)
        ast(verkauf, "P", "Pakete");
    if (db.Stufe_SArtikel > 0) {
        ast(verkauf, "G", "GS-Artikel");
        if (gibt_es("Rabattgruppen"))
            ast(verkauf, "R", "Rabattgruppen");
        if (!Warengruppen().isEmpty())
            ast(verkauf, "W", "Warengruppen");
    }
    if (db.Stufe_Sonderleistung > 0)
        ast(verkauf, "S", "Sonderleistungen");

    const bool alte_Preislisten = gibt_es("adp_Struktur", "Pref is not Null");
    if (alte_Preislisten || gibt_es("Artikel", "Auslauf_Artikel=1")) {
        const QString auslauf = titel("root_auslauf", "Auslaufpositionen(Verkauf)");
        if (db.Stufe_Leistung > 0) {
            if (alte_Preislisten)
                ast(auslauf, "Z", "Preisliste(alt)");
            ast(auslauf, "I", "Leistungen(alt)");
        }
        if (db.Stufe_Paket > 0)
            ast(auslauf, "Q", "Pakete(alt)");
        if (db.Stufe_SArtikel > 0)
            ast(auslauf, "H", "GS-Artikel(alt)");
    }

    if (db.Stufe_Artikel > 0)
        ast(titel("root1", "Artikelstamm(Einkauf)"), "DL", "Artikel");

    QList<qint64> stufen;
    for (const int stufe :
         {db.Stufe_Leistung, db.Stufe_Paket, db.Stufe_SArtikel, db.Stufe_Sonderleistung, db.Stufe_Artikel})
        if (stufe > 0)
            stufen << stufe;
    if (stufen.isEmpty())
        return;
    Recordset andere(oDatenbank->cn, "select distinct Stufe from Artikel where Stufe not in ("
                                         + SQL_Liste(stufen) + ") order by 1");
    if (andere.rowCount() == 0)
        return;
    const QString sonstige = titel("root2", "Sonstige");
    while (andere.next())
        add(Hauptknoten({.key = "X" + andere[0].text(),
                         .text = "Typ " + text::fromNumberWithSign(andere[0].number()),
                         .picture = "root",
                         .parent = sonstige,
                         .value = QVariant::fromValue(
                             Artikelknoten{.art = Art::Nummern, .Stufe = int(andere[0].wholeOr(0))})}));
}

QStringList Preislisten() {
    return Texte_lesen(oDatenbank->cn, "Select Pref from adp_register where Pref<>'' union Select Pref from "
                                       "adp_Struktur where Pref<>'' order by 1");
}

// Marks

static QList<TreeNode> vorhandene_Knoten(const Tree& tree, const QString& key) {
    QList<TreeNode> nodes{tree.node(key)};
    for (const QString& unter : tree.children(key))
        nodes << vorhandene_Knoten(tree, unter);
    return nodes;
}

void Artikelauswahl::kennzeichnen(const std::optional<QSet<qint64>>& Seiten) {
    marken_ = Seiten;
    if (!has("V"))
        return;
    QList<TreeNode> nodes = vorhandene_Knoten(*this, "V");
    markieren(nodes);
    for (const TreeNode& node : nodes)
        change(node);
}

/// Nodes come after those above them, so the last ones tell first.
void Artikelauswahl::markieren(QList<TreeNode>& nodes) const {
    QSet<QString> mit_Marke;
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        const Artikelknoten knoten = Knoten(*node);
        if (knoten.art < Art::Preisliste)
            continue; // no part of the price list
        const bool seite = knoten.art == Art::Seite;
        const bool marke = !marken_ ? !seite
                           : seite  ? marken_->contains(knoten.Seite_id)
                                    : mit_Marke.contains(node->key);
        node->bold = marke;
        node->italic = marken_ && !marke;
        if (marke)
            mit_Marke << node->parent;
    }
}

QList<Legendenbild> Artikelauswahl::Artikelbilder(Tree* tree) {
    static constexpr struct {
        const char *Name, *Icon, *Bedeutung;
    } bilder[] = {
        {"root", "view-list-tree", "Teil des Artikelstamms"},
        {"Register", "folder-book", "Register der Preisliste"},
        {"Kapitel", "folder", "Kapitel der Preisliste"},
        {"Seite", "view-pages-single", "Seite der Preisliste"},
        {"Leistung", "configure", "Leistung"},
        {"GS_Leistung", "tools-wizard", "zentral gepflegte Leistung"},
        {"Leistung_voll", "applications-engineering", "zentral gepflegte Leistung mit Bestandteilen"},
        {"Paket", "package-x-generic", "Paket"},
        {"dn_ohne", "view-barcode", "Artikel"},
        {"dn_mit", "object-group", "Artikel mit Bestandteilen"},
    };
    QList<Legendenbild> legende;
    for (const auto& bild : bilder) {
        tree->addPicture(bild.Name, look::icon(bild.Icon));
        legende << Legendenbild{bild.Name, bild.Bedeutung};
    }
    return legende;
}
