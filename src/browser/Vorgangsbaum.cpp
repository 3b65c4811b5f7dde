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
    on(tree_left, &Tree::opened, this, &Vorgangsbaum::Zweig_lesen);
    on(tree_left, &Tree::doubleClicked, this, &Vorgangsbaum::Doppelklick);
    on(tree_left, &Tree::keyPressed, this, &Vorgangsbaum::Taste);
    on(tree_left, &Tree::keyReleased, this, [this] {
        if (const TreeNode node = tree_left->selected(); node && node.key != gewaehlt_) {
            Auswahl(node);
            tree_left->chooseSoon();
        }
    });
    on(tree_left, &Tree::pressed, this, [this](const TreeNode&, Qt::MouseButton knopf) {
        if (knopf != Qt::RightButton || !QGuiApplication::keyboardModifiers().testFlag(Qt::AltModifier))
            return;
        Lb_Treeitem->setText(tree_left->selected().key);
        Lb_Treeitem->adjustSize();
        Lb_Treeitem->show();
    });
    on(tree_left, &Tree::released, Lb_Treeitem, [this] { Lb_Treeitem->hide(); });

    on(Frm_search, &Vorgangssuche::aufgegeben, Frm_search, [this] { Frm_search->hide(); });
    on(Frm_search, &Vorgangssuche::gesucht, this, [this](qint64 id, const QString& suchname) {
        tree_left->removeChildren("Kroot");
        if (id == 0)
            return;
        const QString key = "K0." + QString::number(id);
        einziger_Kunde(key, suchname);
        tree_left->select(key);
        tree_left->setFocus(); // the keys go on to the documents
    });
}

// What the tree holds

void Vorgangsbaum::Laden_Vorgangsbaum(bool mit_Journalen) {
    tree_left->clear();
    const auto hauptknoten = [this](const char* key, const char* text, const char* bild, bool offen) {
        tree_left->add(Hauptknoten({.key = key, .text = text, .picture = bild, .openable = offen}));
    };
    hauptknoten("Kroot", "Kunden-Adresstamm", "", true);
    Zweig_lesen(tree_left->node("Kroot"));
    tree_left->select("Kroot");
    merken(tree_left->selected());
    if (mit_Journalen) {
        hauptknoten("Angebot", "Angebote", "root", true);
        hauptknoten("Auftrag", "Aufträge", "root", true);
    }
    if (mit_Journalen && stand_.Rechnung) {
        hauptknoten("Rroot", "Rechnungen", "root", false);
        int nummer = 0;
        for (const char* teil :
             {"Schlußrechnungen", "Abschlagsrechn. o. SR", "Abschlagsrechn. m. SR", "Sonstige", "Stornos"})
            tree_left->add({.key = "R" + QString::number(++nummer),
                            .text = teil,
                            .picture = "Buchteil",
                            .parent = "Rroot",
                            .bold = true});
        hauptknoten("Zroot", "Zahlungseingang", "root", true);
        Laden_Kontenknoten();
        hauptknoten("Mroot", "Mahnungen", "root", false);
    }
    QList<Legendenbild> legende;
    for (const Bild& bild : Bilder)
        if (mit_Journalen || !bild.Journal)
            legende << Legendenbild{bild.Name, bild.Bedeutung};
    Legende_anzeigen(tree_left, legende);
}

/// The children of an opened branch, as they are in the database now.
void Vorgangsbaum::Zweig_lesen(const TreeNode& node) {
    if (istLegende(node) || !Vorgangstyp_von(node.key).isEmpty() || node.key == "Rroot")
        return;
    const QString auswahl = tree_left->selected().key;
    if (node.key != "Kroot") {
        tree_left->removeChildren(node.key);
    } else if (tree_left->childCount("Kroot") < 2) { // a single customer gives way to all
        tree_left->removeChildren("Kroot");
        tree_left->add({.key = "Suchen", .text = "Suchen", .parent = "Kroot", .bold = true});
        tree_left->add(Hauptknoten(
            {.key = "K", .text = "Kunden", .picture = "Kunden", .parent = "Kroot", .openable = true}));
    }

    if (istKunde(node.key))
        Laden_Kundenvorgaenge(tree_left, node.key, stand_.Rechnung);
    else if (node.key == "Zroot")
        Laden_Kontenknoten();
    else if (node.root != "Kroot")
        Subnodes_Vorgang(tree_left, node);
    else if (node.level == 4)
        Laden_Kundenliste(node);
    else if (node.level > 1)
        Subnodes_Adressen(tree_left, node, true);
    tree_left->setOpen(node.key, true);
    if (!tree_left->selected()) // it was among the old children
        tree_left->select(auswahl);
}

void Vorgangsbaum::Laden_Kundenliste(const TreeNode& gruppe) {
    // A group with a single letter holds the names that have no second one.
    const QString& anfang = gruppe.tag;
    const QString welche = anfang.size() < Suchname_Laenge[1]
                               ? "=" + SQL_Text(anfang)
                               : " like " + SQL_Text(Like_maskieren(anfang) + "%");
    Recordset kunden(oDatenbank->cn, "select Adressen_id,Suchname from Adressen where Suchname" + welche
                                         + " order by Suchname,Nummer");
    while (kunden.next())
        if (const QString key = "K1." + kunden[0].text(); !tree_left->has(key))
            tree_left->add({.key = key, .text = kunden[1].text(), .parent = gruppe.key, .openable = true});
}

void Vorgangsbaum::Laden_Kontenknoten() {
    Recordset konten(oDatenbank->cn, "select Konto,Kontoname from Konto order by Konto");
    while (konten.next())
        if (const QString key = "Z" + konten[0].text().trimmed(); !tree_left->has(key))
            tree_left->add(
                {.key = key, .text = konten[0].text() + " - " + konten[1].text(), .parent = "Zroot"});
}

void Vorgangsbaum::einziger_Kunde(const QString& key, const QString& suchname) {
    tree_left->removeChildren("Kroot");
    tree_left->add({.key = key, .text = suchname, .parent = "Kroot", .openable = true});
    Laden_Kundenvorgaenge(tree_left, key, stand_.Rechnung);
    tree_left->setOpen("Kroot", true);
    tree_left->setOpen(key, true);
}

void Vorgangsbaum::Anzeigen_Kundenknoten(qint64 id_Kunde, const QString& dokument) {
    if (id_Kunde == 0)
        return;
    Recordset kunde(oDatenbank->cn, "select Suchname from Adressen where Adressen_id=" + SQL_Zahl(id_Kunde));
    const QString key = "K1." + QString::number(id_Kunde);
    einziger_Kunde(key, kunde.next() ? kunde[0].text() : QString());
    if (!tree_left->select(dokument.isEmpty() ? Vorgangskey(stand_.vorgangstyp(), stand_.oVorgang->id_Vorgang)
                                              : dokument))
        tree_left->select(key);
    merken(tree_left->selected());
}

void Vorgangsbaum::waehlen(const QString& key) {
    if (tree_left->select(key))
        merken(tree_left->selected());
}

void Vorgangsbaum::Kundenknoten_auffrischen() {
    const QString offener = QString::number(stand_.oVorgang->id_Kunde);
    for (const QString& key : {stand_.Kundenknoten.key, "K1." + offener, "K0." + offener}) {
        if (tree_left->childCount(key) == 0 || !istKunde(key))
            continue;
        const bool offen = tree_left->isOpen(key);
        Zweig_lesen(tree_left->node(key));
        tree_left->setOpen(key, offen);
        if (!tree_left->selected())
            tree_left->select(key);
    }
    merken(tree_left->selected());
}

// What the user does

void Vorgangsbaum::Auswahl(const TreeNode& node) {
    if (istLegende(node))
        return;
    merken(node);
    Q_EMIT Knoten_gewaehlt(node);
}

void Vorgangsbaum::merken(const TreeNode& node) {
    gewaehlt_ = node.key;
    Frm_search->setVisible(node.key == "Suchen");
    if (node.root != "Kroot")
        return;
    const QString art = Vorgangstyp_von(node.key);
    stand_.Vorgangsknoten = art.isEmpty() || art == "Mahnung" ? TreeNode() : node;
    TreeNode kunde = node;
    while (!kunde.key.startsWith(u'K') && kunde.level > 1)
        kunde = tree_left->node(kunde.parent);
    stand_.Kundenknoten = istKunde(kunde.key) ? kunde : TreeNode();
}

void Vorgangsbaum::Doppelklick(const TreeNode& node) {
    if (const QString art = Vorgangstyp_von(node.key); !art.isEmpty()) {
        Q_EMIT Dokument_oeffnen(art, Key_Suffix(node.key).toLongLong());
        tree_left->setOpen(node.key, true);
    } else if (node.key == "Suchen") {
        Frm_search->setFocus(Qt::TabFocusReason);
    } else if (const int kinder = tree_left->childCount(node.key);
               tree_left->isOpen(node.key) || kinder == 0 || (node.key == "Kroot" && kinder == 1)) {
        Zweig_lesen(node);
    }
}

void Vorgangsbaum::Taste(QKeyEvent* event) {
    const TreeNode node = tree_left->selected();
    const bool eingabe = isEnter(event);
    if (!node || event->isAutoRepeat()
        || !(eingabe || (event->key() == Qt::Key_Right && !Vorgangstyp_von(node.key).isEmpty())))
        return;
    event->accept();
    tree_left->cancelChosen();
    if (hatJournal(node)) {
        Q_EMIT Journal_zeigen(node, true);
        return;
    }
    if (tree_left->childCount(node.key) > 0)
        tree_left->setOpen(node.key, !tree_left->isOpen(node.key));
    Doppelklick(node);
}
