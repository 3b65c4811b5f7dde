#include "browser/Vorgangsbaum.h"

#include "browser/Kundenvorgaenge.h"
#include "browser/Vorgangssuche.h"
#include "customers/Baumabfragen.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>
#include <QKeyEvent>

namespace {
struct Bild {
    const char *Name, *Icon, *Bedeutung;
    bool Journal = false;
};
constexpr Bild Bilder[] = {
    {"überführt", "mail-forward", "Vorgang überführt"},
    {"Storno", "dialog-cancel", "Rechnung storniert"},
    {"Kunden", "system-users", "Vorgänge nach Kunden"},
    {"root", "view-list-tree", "Angebot/Auftrag nach Suchname", true},
    {"berechnet", "dialog-ok-apply", "Vorgang besitzt Schlußrechnung"},
    {"Schlußrechnung", "task-complete", "Schlußrechnung zum Auftrag"},
    {"Buchteil", "view-list-text", "Teil des Rechnungsbuches", true},
};
} // namespace

static bool hatJournal(const TreeNode& node) {
    return node && node.root != "Kroot" && !istLegende(node);
}

Vorgangsbaum::Vorgangsbaum(Vorgangsstand& stand, QWidget* parent)
    : QWidget(parent), stand_(stand), tree_left(named(new Tree, "tree_left")), Frm_search(new Vorgangssuche),
      Lb_Treeitem(named(new Label({}, tree_left), "Lb_Treeitem")) {
    auto* spalte = new QVBoxLayout(this);
    spalte->setContentsMargins({});
    spalte->setSpacing(look::gap / 2);
    spalte->addWidget(named(new Label("Vorgänge"), "lb_tree_left"));
    spalte->addWidget(tree_left, 1);
    spalte->addWidget(Frm_search);
    setFocusProxy(tree_left);
    Frm_search->hide();
    Lb_Treeitem->hide();
    Lb_Treeitem->setAutoFillBackground(true);
    for (const Bild& bild : Bilder)
        tree_left->addPicture(bild.Name, look::icon(bild.Icon));
    QPixmap leer(look::smallIconSize, look::smallIconSize);
    leer.fill(Qt::transparent);
    tree_left->addPicture("offen", leer);

    on(tree_left, &Tree::clicked, this, [this](const TreeNode& node, Qt::MouseButton knopf) {
        if (knopf != Qt::LeftButton)
            return;
        Auswahl(node);
        if (node.key == "Suchen")
            Frm_search->setFocus(Qt::TabFocusReason); // typing replaces the number there
    });
    on(tree_left, &Tree::chosen, this, [this](const TreeNode& node) {
        if (hatJournal(node))
            Q_EMIT Journal_zeigen(node, false);
    });
    tree_left->setLoader({}, [this](const TreeNode& node) { return Zweig(node); });
    on(tree_left, &Tree::taken, this, &Vorgangsbaum::oeffnen);
    on(tree_left, &Tree::keyPressed, this, &Vorgangsbaum::Taste);
    on(tree_left, &Tree::moved, this, &Vorgangsbaum::Auswahl);
    on(tree_left, &Tree::pressed, this, [this](const TreeNode&, Qt::MouseButton knopf) {
        if (knopf != Qt::RightButton || !QGuiApplication::keyboardModifiers().testFlag(Qt::AltModifier))
            return;
        Lb_Treeitem->setText(tree_left->selected().key);
        Lb_Treeitem->adjustSize();
        Lb_Treeitem->show();
    });
    on(tree_left, &Tree::released, Lb_Treeitem, [this] { Lb_Treeitem->hide(); });

    on(Frm_search, &Vorgangssuche::aufgegeben, Frm_search, [this] { Frm_search->hide(); });
    on(Frm_search, &Vorgangssuche::gesucht, this, [this](qint64 id) {
        const QString key = "K0." + QString::number(id);
        einziger_Kunde(key);
        tree_left->select(key);
        Auswahl(tree_left->selected());
        Frm_search->show();    // for the next number
        tree_left->setFocus(); // the keys go on to the documents
    });
}

// What the tree holds

void Vorgangsbaum::Laden_Vorgangsbaum(bool mit_Journalen) {
    tree_left->clear();
    const auto hauptknoten = [this](const char* key, const char* text, const char* bild, bool offen) {
        tree_left->add(Hauptknoten({.key = key, .text = text, .picture = bild, .openable = offen}));
    };
    hauptknoten("Kroot", "Kunden-Adressstamm", "", true);
    tree_left->setOpen("Kroot", true);
    waehlen("Kroot");
    if (mit_Journalen) {
        hauptknoten("Angebot", "Angebote", "root", true);
        hauptknoten("Auftrag", "Aufträge", "root", true);
    }
    if (mit_Journalen && stand_.Rechnung) {
        hauptknoten("Rroot", "Rechnungen", "root", false);
        for (const auto& [key, teil] : {std::pair("R1", "Schlußrechnungen"),
                                        {"R2", "Abschlagsrechn. o. SR"},
                                        {"R3", "Abschlagsrechn. m. SR"},
                                        {"R4", "Sonstige"},
                                        {"R5", "Stornos"}})
            tree_left->add(
                {.key = key, .text = teil, .picture = "Buchteil", .parent = "Rroot", .bold = true});
        hauptknoten("Zroot", "Zahlungseingang", "root", true);
        tree_left->setOpen("Zroot", true); // the accounts are there, but closed
        tree_left->setOpen("Zroot", false);
        hauptknoten("Mroot", "Mahnungen", "root", false);
    }
    QList<Legendenbild> legende;
    for (const Bild& bild : Bilder)
        if (mit_Journalen || !bild.Journal)
            legende << Legendenbild{bild.Name, bild.Bedeutung};
    Legende_anzeigen(tree_left, legende);
}

/// What is below a node, as it is in the database now.
QList<TreeNode> Vorgangsbaum::Zweig(const TreeNode& node) const {
    if (node.key == "Kroot")
        return {{.key = "Suchen", .text = "Suchen", .bold = true},
                Hauptknoten({.key = "K", .text = "Kunden", .picture = "Kunden", .openable = true})};
    if (istKunde(node.key))
        return Kundenvorgaenge(node.key, stand_.Rechnung);
    if (node.key == "Zroot")
        return Konten();
    if (node.root != "Kroot")
        return Vorgangsgruppen(node);
    return node.level == 4 ? Kunden(node) : Adressgruppen(node, true);
}

QList<TreeNode> Vorgangsbaum::Kunden(const TreeNode& gruppe) {
    // A group with a single letter holds the names that have no second one.
    const QString& anfang = gruppe.tag;
    const QString welche = anfang.size() < Suchname_Laenge[1]
                               ? "=" + SQL_Text(anfang)
                               : " like " + SQL_Text(Like_maskieren(anfang) + "%");
    QList<TreeNode> knoten;
    for (Recordset kunden(oDatenbank->cn, "select Adressen_id,Suchname from Adressen where Suchname" + welche
                                              + " order by Suchname,Nummer");
         kunden.next();)
        knoten << TreeNode{.key = "K1." + kunden[0].text(), .text = kunden[1].text(), .openable = true};
    return knoten;
}

QList<TreeNode> Vorgangsbaum::Konten() {
    QList<TreeNode> knoten;
    for (Recordset konten(oDatenbank->cn, "select Konto,Kontoname from Konto order by Konto"); konten.next();)
        knoten << TreeNode{.key = "Z" + konten[0].text().trimmed(),
                           .text = konten[0].text() + " - " + konten[1].text()};
    return knoten;
}

/// As his name is now.
static QString Suchname(const QString& kunde) {
    Recordset adresse(oDatenbank->cn, "select Suchname from Adressen where Adressen_id="
                                          + SQL_Zahl(Key_Suffix(kunde).toLongLong()));
    return adresse.next() ? adresse[0].text() : QString();
}

/// His documents, where they are in the tree, and his name.
static void nachlesen(Tree* baum, const QString& kunde) {
    baum->reload(kunde);
    if (baum->childCount(kunde) == 0)
        return;
    TreeNode knoten = baum->node(kunde);
    knoten.text = Suchname(kunde);
    baum->change(knoten);
}

void Vorgangsbaum::einziger_Kunde(const QString& key) {
    tree_left->setOpen("Kroot", true);
    tree_left->removeChildren("Kroot");
    tree_left->add({.key = key, .text = Suchname(key), .parent = "Kroot", .openable = true});
    tree_left->setOpen(key, true);
}

void Vorgangsbaum::Anzeigen_Kundenknoten(qint64 id_Kunde, const QString& dokument) {
    if (id_Kunde == 0)
        return;
    QString key = "K0." + QString::number(id_Kunde);
    if (!tree_left->has(key))
        key = "K1." + QString::number(id_Kunde);
    if (!tree_left->has(key))
        einziger_Kunde(key);
    else if (tree_left->isOpen(key))
        nachlesen(tree_left, key);
    else
        tree_left->setOpen(key, true);
    const QString offenes = Vorgangskey(stand_.vorgangstyp(), stand_.oVorgang->id_Vorgang);
    const QString gesuchtes = dokument.isEmpty() ? offenes : dokument;
    waehlen(tree_left->has(gesuchtes) ? gesuchtes : key);
}

void Vorgangsbaum::auffrischen() {
    QStringList unter{"Kroot"};
    while (!unter.isEmpty())
        for (const QString& key : tree_left->children(unter.takeLast()))
            if (istKunde(key))
                nachlesen(tree_left, key);
            else
                unter << key;
}

void Vorgangsbaum::waehlen(const QString& key) {
    if (tree_left->select(key))
        Frm_search->setVisible(key == "Suchen");
}

Gewaehltes Vorgangsbaum::gewaehltes() const {
    TreeNode knoten = gewaehlter_Knoten();
    Gewaehltes gewaehltes{.wo = Gewaehltes::Baum};
    if (const auto beleg = Belegknoten_von(knoten)) {
        gewaehltes.vorgangstyp = beleg->vorgangstyp;
        gewaehltes.ids = {beleg->id};
    }
    while (knoten && !istKunde(knoten.key))
        knoten = tree_left->node(knoten.parent);
    gewaehltes.id_Kunde = Key_Suffix(knoten.key).toLongLong();
    return gewaehltes;
}

// What the user does

void Vorgangsbaum::Auswahl(const TreeNode& node) {
    if (istLegende(node))
        return;
    Frm_search->setVisible(node.key == "Suchen");
    if (node.root == "Kroot")
        Q_EMIT gewaehlt(gewaehltes());
}

void Vorgangsbaum::oeffnen(const TreeNode& node) {
    if (const auto beleg = Belegknoten_von(node)) {
        Q_EMIT Dokument_oeffnen(beleg->vorgangstyp, beleg->id);
        tree_left->setOpen(node.key, true);
    } else if (node.key == "Suchen") {
        Frm_search->setFocus(Qt::TabFocusReason);
    } else if (node.key == "Kroot" && tree_left->childCount("Kroot") == 1) {
        tree_left->reload("Kroot"); // a single customer gives way to all
        tree_left->setOpen("Kroot", true);
    } else if (hatJournal(node) && (!node.openable || tree_left->childCount(node.key) == 0)) {
        // Others were opened or closed.
        Q_EMIT Journal_zeigen(node, false);
    }
}

void Vorgangsbaum::Taste(QKeyEvent* event) {
    const TreeNode node = tree_left->selected();
    const bool hinein = isEnter(event) && hatJournal(node);
    const bool Dokument = event->key() == Qt::Key_Right && Belegknoten_von(node);
    if (isRepeated(event) || !(hinein || Dokument))
        return;
    event->accept();
    if (hinein)
        Q_EMIT Journal_zeigen(node, true);
    else
        oeffnen(node);
}
