#include "browser/Artikelquellen.h"

#include "articles/Artikelauswahl.h"
#include "articles/Artikelzug.h"
#include "articles/Datanorm_eigenschaft.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

Artikelquellen::Artikelquellen(QWidget* parent)
    : QWidget(parent), lb_tree_left(named(new Label, "lb_tree_left")),
      tree_left(named(new Artikelauswahl({.Artikel = true}), "tree_left")) {
    auto* spalte = new QVBoxLayout(this);
    spalte->setContentsMargins({});
    spalte->setSpacing(look::gap / 2);
    spalte->addWidget(lb_tree_left);
    spalte->addWidget(tree_left, 1);
    setFocusProxy(tree_left);

    // The supplier's articles are in the pane.
    tree_left->setLoader("DL", [this](const TreeNode& node) {
        QList<TreeNode> lieferanten = tree_left->Zweig(node);
        for (TreeNode& lieferant : lieferanten)
            lieferant.openable = false;
        return lieferanten;
    });
    tree_left->setDragText([this](const TreeNode& node) {
        const qint64 id = tree_left->Knoten(node).Artikel_id;
        return id != 0 ? Artikelzug({id}).Text() : DraggedText();
    });
    on(tree_left, &Tree::clicked, this, [this](const TreeNode&, Qt::MouseButton knopf) {
        geklickt_ = knopf == Qt::LeftButton;
        aufgenommen_ = false;
        Q_EMIT geklickt();
    });
    on(tree_left, &Tree::moved, this, [this] { geklickt_ = aufgenommen_ = false; });
    on(tree_left, &Tree::keyPressed, this, [this](QKeyEvent* taste) {
        if (aufgenommen_ && writes(taste)
            && (taste->text()[0].isDigit() || tree_left->selected().key == "Eingabe"))
            Q_EMIT Menge_getippt(taste);
    });
    on(tree_left, &Tree::chosen, this, [this](const TreeNode& node) {
        if (const qint64 id = tree_left->Knoten(node).Artikel_id)
            Q_EMIT Artikel_gewaehlt(id);
        else if (geklickt_)
            oeffnen(node);
    });
    on(tree_left, &Tree::taken, this, [this](const TreeNode& node) {
        const qint64 id = tree_left->Knoten(node).Artikel_id;
        aufgenommen_ = id != 0 && QGuiApplication::mouseButtons() == Qt::NoButton;
        if (id == 0)
            return oeffnen(node);
        Q_EMIT Aufnehmen({id});
        if (aufgenommen_) // by Enter: the arrow keys lead on to the next one
            tree_left->setFocus();
    });
}

void Artikelquellen::Laden_Katalogbaum(const QString& titel, const QString& Preisliste) {
    if (titel == lb_tree_left->text())
        return auffrischen();
    lb_tree_left->setText(titel);
    tree_left->clear();
    tree_left->setInhalt({.Artikel = true, .Preisliste = Preisliste});
    QList<Legendenbild> legende = tree_left->Legende();
    for (const auto& [name, bild, bedeutung] :
         {std::tuple("Eingabe", "document-edit", "Sonderposition eingeben"),
          {"Suche", "edit-find", "Suchen in der Preisliste"},
          {"Zubehör", "package-x-generic", "Zubehör zu den Positionen"},
          {"Sortimente", "view-barcode", "Sortimente der Lieferanten"}}) {
        tree_left->addPicture(name, look::icon(bild));
        legende << Legendenbild{name, bedeutung};
    }
    if (arbeitsdatenbank.Stufe_Leistung <= 0)
        return;

    if (SQL_Anzahl(oDatenbank->cn, "adp_register", "Reg<>''") > 0) {
        tree_left->Wurzel({.key = "V", .text = "Preisliste", .picture = "root"});
        tree_left->setOpen("V", true);
        tree_left->select("V");
    }
    if (Preisliste.isEmpty()) {
        tree_left->Wurzel({.key = "L", .text = "Leistungen", .picture = "Leistung"});
        if (arbeitsdatenbank.Stufe_Paket > 0)
            tree_left->Wurzel({.key = "P", .text = "Pakete", .picture = "Paket"});
    }
    tree_left->add(Hauptknoten({.key = "Eingabe", .text = "Eingabe", .picture = "Eingabe"}));
    tree_left->add(Hauptknoten({.key = "Suche", .text = "Suchen", .picture = "Suche"}));
    if (Preisliste.isEmpty())
        tree_left->add(Hauptknoten({.key = "Zubehör", .text = "Zubehör", .picture = "Zubehör"}));
    tree_left->Wurzel({.key = "DL", .text = "Liefersortimente", .picture = "Sortimente"});
    Legende_anzeigen(tree_left, legende);
}

/// What stands for something outside the tree.
void Artikelquellen::oeffnen(const TreeNode& node) {
    if (node.key == "Eingabe")
        Q_EMIT Eingabe_Sonderposition();
    else if (node.key == "Suche")
        DNPane()->Artikelstamm_zeigen(arbeitsdatenbank.Stufe_Leistung);
    else if (node.key == "Zubehör")
        Q_EMIT Zubehoer_zeigen();
    else if (const auto lieferant = tree_left->Knoten(node).Lieferant)
        DNPane()->Sortiment_zeigen(*lieferant, node.text);
}

Datanorm_eigenschaft* Artikelquellen::DNPane() {
    if (!DNPane_) {
        DNPane_ = new Datanorm_eigenschaft(window());
        on(DNPane_, &Datanorm_eigenschaft::aufgenommen, this, &Artikelquellen::Aufnehmen);
    }
    return DNPane_;
}

void Artikelquellen::eingegeben() {
    aufgenommen_ = tree_left->selected().key == "Eingabe";
}

void Artikelquellen::auffrischen() {
    tree_left->reload();
}

void Artikelquellen::Suche_schliessen() {
    if (DNPane_)
        DNPane_->hide();
}
