#include "browser/Artikelquellen.h"

#include "articles/Artikelbaum.h"
#include "articles/Artikelzug.h"
#include "articles/Datanorm_eigenschaft.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>
#include <QKeyEvent>

static bool istArtikel(const TreeNode& node) {
    return !node.tag.isEmpty();
}

static bool istLieferant(const TreeNode& node) {
    return node.parent == "DL";
}

Artikelquellen::Artikelquellen(QWidget* parent)
    : QWidget(parent), lb_tree_left(named(new Label, "lb_tree_left")),
      tree_left(named(new Tree, "tree_left")) {
    auto* spalte = new QVBoxLayout(this);
    spalte->setContentsMargins({});
    spalte->setSpacing(look::gap / 2);
    spalte->addWidget(lb_tree_left);
    spalte->addWidget(tree_left, 1);
    setFocusProxy(tree_left);

    on(tree_left, &Tree::clicked, this, [this](const TreeNode&, Qt::MouseButton knopf) {
        geklickt_ = knopf == Qt::LeftButton;
        Q_EMIT geklickt();
    });
    on(tree_left, &Tree::chosen, this, [this](const TreeNode& node) {
        if (istArtikel(node))
            Q_EMIT Artikel_gewaehlt(Key_Suffix(node.key).toLongLong());
        else if (geklickt_)
            oeffnen(node);
    });
    on(tree_left, &Tree::doubleClicked, this, [this](const TreeNode& node) {
        if (tree_left->childCount(node.key) == 0 || tree_left->isOpen(node.key))
            Laden_Katalogknoten(node);
        oeffnen(node);
    });
    on(tree_left, &Tree::opened, this, &Artikelquellen::Laden_Katalogknoten);
    on(tree_left, &Tree::keyPressed, this, &Artikelquellen::Taste);
    tree_left->setDragText([](const TreeNode& node) {
        return istArtikel(node) ? Artikelzug({Key_Suffix(node.key).toLongLong()}).Text() : DraggedText();
    });
}

void Artikelquellen::Laden_Katalogbaum(const QString& titel, const QString& Preisliste) {
    if (titel == lb_tree_left->text())
        return;
    lb_tree_left->setText(titel);
    Preisliste_ = Preisliste;
    tree_left->clear();
    QList<Legendenbild> legende = Artikelbilder(tree_left);
    for (const auto& [name, bild, bedeutung] :
         {std::tuple("Eingabe", "document-edit", "Sonderposition eingeben"),
          {"Suche", "edit-find", "Suchen in der Preisliste"},
          {"Sortimente", "view-barcode", "Sortimente der Lieferanten"}}) {
        tree_left->addPicture(name, look::icon(bild));
        legende << Legendenbild{name, bedeutung};
    }
    if (arbeitsdatenbank.Stufe_Leistung <= 0)
        return;

    const auto knoten = [this](const char* key, const char* text, const char* bild, bool openable) {
        tree_left->add(Hauptknoten({.key = key, .text = text, .picture = bild, .openable = openable}));
    };
    if (SQL_Anzahl(oDatenbank->cn, "adp_register", "Reg<>''") > 0) {
        knoten("V", "Preisliste", "root", true);
        Laden_Katalogknoten(tree_left->node("V"));
        tree_left->select("V");
    }
    if (Preisliste.isEmpty()) {
        knoten("L", "Leistungen", "Leistung", true);
        if (arbeitsdatenbank.Stufe_Paket > 0)
            knoten("P", "Pakete", "Paket", true);
    }
    knoten("Eingabe", "Eingabe", "Eingabe", false);
    knoten("Suche", "Suchen", "Suche", false);
    knoten("DL", "Liefersortimente", "Sortimente", true);
    Legende_anzeigen(tree_left, legende);
}

/// What is below a node, as it is in the database now.
void Artikelquellen::Laden_Katalogknoten(const TreeNode& node) {
    if (!node.openable || istLegende(node))
        return;
    tree_left->removeChildren(node.key);
    if (!tree_left->selected()) // it was among them
        tree_left->select(node.key);
    Subnodes_Artikelstamm(tree_left, node, {.Artikel = true, .Preisliste = Preisliste_});
    if (node.key == "DL")
        for (const QString& key : tree_left->children(node.key)) {
            TreeNode lieferant = tree_left->node(key);
            lieferant.openable = false; // into the pane
            tree_left->change(lieferant);
        }
}

/// What stands for something outside the tree.
void Artikelquellen::oeffnen(const TreeNode& node) {
    if (istArtikel(node))
        Q_EMIT Aufnehmen({Key_Suffix(node.key).toLongLong()});
    else if (node.key == "Eingabe")
        Q_EMIT Eingabe_Sonderposition();
    else if (node.key == "Suche")
        DNPane()->Artikelstamm_zeigen(arbeitsdatenbank.Stufe_Leistung);
    else if (istLieferant(node))
        DNPane()->Sortiment_zeigen(node.key.mid(2).toInt(), node.text);
}

void Artikelquellen::Taste(QKeyEvent* event) {
    geklickt_ = false;
    const TreeNode node = tree_left->selected();
    if (!node || event->isAutoRepeat() || !isEnter(event))
        return;
    event->accept();
    tree_left->cancelChosen();
    if (!node.openable)
        return oeffnen(node);
    if (tree_left->isOpen(node.key) && tree_left->childCount(node.key) > 0)
        tree_left->setOpen(node.key, false);
    else
        Laden_Katalogknoten(node);
}

Datanorm_eigenschaft* Artikelquellen::DNPane() {
    if (!DNPane_) {
        DNPane_ = new Datanorm_eigenschaft(window());
        on(DNPane_, &Datanorm_eigenschaft::aufgenommen, this, &Artikelquellen::Aufnehmen);
    }
    return DNPane_;
}

void Artikelquellen::Suche_schliessen() {
    if (DNPane_)
        DNPane_->hide();
}
