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

constexpr char andere_Stufen[] = "root2";

struct Bereich {
    QChar Art;
    int Arbeitsdatenbank::*Stufe;
    Artikelknoten::Bestand bestand;
};
constexpr Bereich Nummernbereiche[] = {
    {u'L', &Arbeitsdatenbank::Stufe_Leistung, Artikelknoten::in_Gebrauch},
    {u'I', &Arbeitsdatenbank::Stufe_Leistung, Artikelknoten::Auslauf},
    {u'P', &Arbeitsdatenbank::Stufe_Paket, Artikelknoten::in_Gebrauch},
    {u'Q', &Arbeitsdatenbank::Stufe_Paket, Artikelknoten::Auslauf},
    {u'G', &Arbeitsdatenbank::Stufe_SArtikel, Artikelknoten::in_Gebrauch},
    {u'H', &Arbeitsdatenbank::Stufe_SArtikel, Artikelknoten::Auslauf},
    {u'S', &Arbeitsdatenbank::Stufe_Sonderleistung, Artikelknoten::alle},
    {u'X', &Arbeitsdatenbank::Stufe_Artikel, Artikelknoten::in_Gebrauch},
    {u'x', &Arbeitsdatenbank::Stufe_Artikel, Artikelknoten::Auslauf},
};

/// "007DAB" below "DL": supplier 7, numbers with "AB".
Artikelknoten Lieferantenknoten(const QString& key) {
    Artikelknoten knoten{.art = Art::Lieferant, .Stufe = arbeitsdatenbank.Stufe_Artikel};
    if (key.size() > 2)
        knoten.Lieferant = key.mid(2, 3).toInt();
    if (key.size() > 6) {
        knoten.art = Art::Nummern;
        knoten.Anfang = key.mid(6);
    }
    return knoten;
}

Artikelknoten Nummernknoten(const QString& key) {
    const auto* bereich = std::find_if(std::begin(Nummernbereiche), std::end(Nummernbereiche),
                                       [&](const Bereich& einer) { return key.startsWith(einer.Art); });
    if (bereich == std::end(Nummernbereiche))
        return {};
    const bool Einkauf = bereich->Stufe == &Arbeitsdatenbank::Stufe_Artikel;
    return {.art = Art::Nummern,
            .Stufe = arbeitsdatenbank.*bereich->Stufe,
            .Lieferant = Einkauf ? std::optional(0) : std::nullopt,
            .Anfang = key.mid(1),
            .bestand = bereich->bestand};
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
    node.openable = !QStringList{"I", "Q", "H"}.contains(node.key) && node.parent != andere_Stufen;
    add(Hauptknoten(node));
    wurzeln_ << node.key;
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

// What the keys say: "LABC" are services whose numbers begin with "ABC", "LABC.4711" is one of them; "V01.3"
// is a chapter, "v17" a page, "v17.4711" an article on it; "W20.2010" is a product group, "RKER" a discount
// group. Codes of the price list and of groups are in the tags, since they may contain dots; so are the
// numbers of articles, while groups of numbers have no tag.
Artikelknoten Artikelauswahl::Knoten(const TreeNode& node) const {
    TreeNode wurzel = node;
    while (wurzel && !wurzeln_.contains(wurzel.key))
        wurzel = this->node(wurzel.parent);
    if (!wurzel)
        return {};
    const QChar art = wurzel.key[0];
    const bool Preisliste = art == u'V' || art == u'Z', Gruppen = art == u'W' || art == u'R';
    if (Preisliste ? node.key.startsWith(u'v') && node.key.contains(u'.') : !Gruppen && !node.tag.isEmpty()) {
        Artikelknoten artikel = Knoten(this->node(node.parent));
        artikel.art = Art::Artikel;
        artikel.Artikel_id = Key_Suffix(node.key).toLongLong();
        return artikel;
    }
    if (wurzel.key.startsWith("DL"))
        return Lieferantenknoten(node.key);
    if (wurzel.parent == andere_Stufen)
        return {.art = Art::Nummern, .Stufe = wurzel.key.mid(1).toInt()};
    if (!Preisliste && !Gruppen)
        return Nummernknoten(node.key);

    Artikelknoten knoten{.Preisliste = inhalt_.Preisliste};
    for (TreeNode stelle = node; stelle.key != wurzel.key; stelle = this->node(stelle.parent))
        knoten.Stelle.prepend(stelle.tag);
    if (art == u'W')
        knoten.art = Art::Warengruppe;
    else if (art == u'R')
        knoten.art = Art::Rabattgruppe;
    else if (node.key[0] == u'v')
        knoten.art = Art::Seite;
    else
        knoten.art =
            std::array{Art::Preisliste, Art::Register, Art::Kapitel}.at(size_t(knoten.Stelle.size()));
    if (knoten.art == Art::Seite)
        knoten.Seite_id = node.key.mid(1).toLongLong();
    if (art == u'Z')
        knoten.bestand = Artikelknoten::Auslauf;
    return knoten;
}

void Artikelauswahl::alle_Wurzeln() {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const auto titel = [this](const char* key, const char* text) {
        add(Hauptknoten({.key = key, .text = text}));
        return QString(key);
    };

    const QString verkauf = titel("root", "Artikelstamm(Verkauf)");
    if (db.Stufe_Leistung > 0) {
        if (gibt_es("adp_register", "Reg<>''"))
            Wurzel({.key = "V", .text = "Preisliste", .parent = verkauf});
        Wurzel({.key = "L", .text = "Leistungen", .parent = verkauf});
    }
    if (db.Stufe_Paket > 0)
        Wurzel({.key = "P", .text = "Pakete", .parent = verkauf});
    if (db.Stufe_SArtikel > 0) {
        Wurzel({.key = "G", .text = "GS-Artikel", .parent = verkauf});
        if (gibt_es("Rabattgruppen"))
            Wurzel({.key = "R", .text = "Rabattgruppen", .parent = verkauf});
        if (!Warengruppen().isEmpty())
            Wurzel({.key = "W", .text = "Warengruppen", .parent = verkauf});
    }
    if (db.Stufe_Sonderleistung > 0)
        Wurzel({.key = "S", .text = "Sonderleistungen", .parent = verkauf});

    const bool alte_Preislisten = gibt_es("adp_Struktur", "Pref is not Null");
    if (alte_Preislisten || gibt_es("Artikel", "Auslauf_Artikel=1")) {
        const QString auslauf = titel("root_auslauf", "Auslaufpositionen(Verkauf)");
        if (db.Stufe_Leistung > 0) {
            if (alte_Preislisten)
                Wurzel({.key = "Z", .text = "Preisliste(alt)", .parent = auslauf});
            Wurzel({.key = "I", .text = "Leistungen(alt)", .parent = auslauf});
        }
        if (db.Stufe_Paket > 0)
            Wurzel({.key = "Q", .text = "Pakete(alt)", .parent = auslauf});
        if (db.Stufe_SArtikel > 0)
            Wurzel({.key = "H", .text = "GS-Artikel(alt)", .parent = auslauf});
    }

    if (db.Stufe_Artikel > 0)
        Wurzel({.key = "DL", .text = "Artikel", .parent = titel("root1", "Artikelstamm(Einkauf)")});

    QList<qint64> stufen;
    for (const int stufe :
         {db.Stufe_Leistung, db.Stufe_Paket, db.Stufe_SArtikel, db.Stufe_Sonderleistung, db.Stufe_Artikel})
        if (stufe > 0)
            stufen << stufe;
    if (stufen.isEmpty())
        return;
    Recordset andere(oDatenbank->cn, "select distinct Stufe from Artikel where Stufe not in ("
                                         + SQL_Liste(stufen) + ") order by 1");
    if (andere.rowCount() > 0)
        titel(andere_Stufen, "Sonstige");
    while (andere.next())
        Wurzel({.key = "X" + andere[0].text(),
                .text = "Typ " + text::fromNumberWithSign(andere[0].number()),
                .parent = andere_Stufen});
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
        const bool seite = node->key.startsWith(u'v');
        if (seite ? node->key.contains(u'.') : !node->key.startsWith(u'V'))
            continue; // no part of the price list
        const bool marke = !marken_ ? !seite
                           : seite  ? marken_->contains(node->key.mid(1).toLongLong())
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
