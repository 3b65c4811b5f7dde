/*
 * Shows a tree of questions or services beside a list, and keeps the answers and services that the
 * user registers there. zeigen() picks the view, empties the list and rebuilds the tree; a chosen
 * node then goes through Knoten_zeigen(), which picks a Wissensliste, to auflisten(), which puts
 * it into the grid and ends in kennzeichnen(). tabelle_ and liste_ change together: unless liste_
 * is keine there is a table, and the questions about the current row rest on that. Registered
 * answers live in Antwortvektor_, apart from the grid, and so outlast a change of view. Wishes to
 * change questions or exclusions leave as signals.
 */
#include "selectoradmin/Antwortbereich.h"

#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "selectoradmin/Fragen.h"
#include "selectoradmin/Wissenszweige.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>

constexpr char Leistungswurzel[] = "root_Artikelstamm";
constexpr QRgb registriert = qRgb(255, 0, 0);

Antwortbereich::Antwortbereich() : Splitter(Qt::Horizontal) {
    // Both pages must be built before the connections below, since they create ATree and the
    // buttons in cmd7.
    baumseite_ = Baumseite();
    addWidget(baumseite_);
    addWidget(Listenseite());
    setFractions({0.4, 0.6});
    // An explicit hide keeps the pane from appearing along with its parent, and ansicht() answers
    // keine until zeigen() has run.
    hide();

    // A left click lists the node anew even if its list is already shown; chosen and taken pass
    // false and leave such a list alone.
    on(ATree, &Tree::clicked, this, [this](const TreeNode& node, Qt::MouseButton knopf) {
        if (knopf == Qt::LeftButton)
            Knoten_zeigen(node, true);
    });
    on(ATree, &Tree::chosen, this, [this](const TreeNode& node) { Knoten_zeigen(node, false); });
    on(ATree, &Tree::taken, this, [this](const TreeNode& node) { Knoten_zeigen(node, false); });
    on(cmd7[0], &PictureButton::clicked, this, &Antwortbereich::registrieren);
    on(cmd7[1], &PictureButton::clicked, this, &Antwortbereich::alle_loeschen);
    on(cmd7[2], &PictureButton::clicked, this, &Antwortbereich::aus_Vektor_entfernen);
    // Changes nothing itself: the marked answers go out with the signal, and the list stays as it
    // is until the receiver has it filled again. With no row marked it throws, so receivers get at
    // least one id.
    on(cmd7[3], &PictureButton::clicked, this, [this] {
        const QList<qint64> werte = ids(Liste::Ausschluss, "ID");
        if (werte.isEmpty())
            throw Error("Es wurden keine Datensätze ausgewählt");
        Q_EMIT Ausschluss_aufheben(werte);
    });
}

static PictureButton* Knopf(const char* name, int index, const char* bild, const char* text, const char* tip,
                            QBoxLayout* zeile) {
    auto* knopf = named(new PictureButton(bild, tip), name, index);
    knopf->setText(text);
    // The button is created without a parent; Qt gives it one through the layout, at the latest
    // when that layout is itself put into a page.
    zeile->addWidget(knopf);
    return knopf;
}

QWidget* Antwortbereich::Baumseite() {
    FRM_Icons = named(new QWidget, "FRM_Icons");
    auto* zeile = new QHBoxLayout(FRM_Icons);
    look::space(zeile, false);
    on(Knopf("cmd4", 0, "list-add", "Neu", "Neue Frage", zeile), &PictureButton::clicked, this,
       &Antwortbereich::Frage_neu);
    on(Knopf("cmd5", 0, "document-edit", "Ändern", "Die gewählte Frage mit ihren Antworten ändern", zeile),
       &PictureButton::clicked, this, &Antwortbereich::Frage_aendern);
    on(Knopf("cmd5", 1, "edit-delete", "Löschen", "Die gewählte Frage mit ihren Antworten löschen", zeile),
       &PictureButton::clicked, this, &Antwortbereich::Frage_loeschen);
    zeile->addStretch();

    ATree = named(new Artikelauswahl, "ATree");
    Wissensbaum_einrichten(ATree);
    auto* seite = new QWidget;
    auto* spalte = new QVBoxLayout(seite);
    look::space(spalte, false);
    spalte->addWidget(FRM_Icons);
    spalte->addWidget(ATree, 1);
    return seite;
}

QWidget* Antwortbereich::Listenseite() {
    lb_Grid3 = named(new Label, "lb_Grid3");
    QFont fett = lb_Grid3->font();
    fett.setBold(true);
    lb_Grid3->setFont(fett);
    auto* zeile = new QHBoxLayout;
    look::space(zeile, false);
    zeile->addWidget(lb_Grid3, 1);
    // The position in this list counts from 0, the index in the button's name from 1: cmd7[0] is
    // the one named with 1. The rest of the class uses the position, so the order here must not
    // change.
    cmd7 = {
        Knopf("cmd7", 1, "dialog-ok", "Registr.", "Antwort registrieren", zeile),
        Knopf("cmd7", 2, "edit-clear", "Leeren", "Alle Antworten löschen", zeile),
        Knopf("cmd7", 3, "list-remove", "Entf.", "Selektierte Antwort aus dem Vektor entfernen", zeile),
        Knopf("cmd7", 4, "list-remove", "Aufheben",
              "Der Artikel wird durch die selektierte Antwort nicht mehr ausgeschlossen", zeile),
    };
    VSFlexGrid3 = named(new Grid, "VSFlexGrid3");
    for (QWidget* teil : QList<QWidget*>{cmd7[0], VSFlexGrid3})
        look::keepPlace(teil);

    auto* seite = new QWidget;
    auto* spalte = new QVBoxLayout(seite);
    look::space(spalte, false);
    spalte->addLayout(zeile);
    spalte->addWidget(VSFlexGrid3, 1);
    return seite;
}

void Antwortbereich::zeigen(Ansicht ansicht, qint64 Artikel_id) {
    const BusyPointer beschaeftigt;
    // Stored before anything is rebuilt, because Baum_aufbauen() reads it.
    ansicht_ = ansicht;
    Artikel_id_ = Artikel_id;
    baumseite_->setVisible(ansicht != Bezug);
    FRM_Icons->setVisible(ansicht == Fragen);
    // Also forgets Knoten_, so that a node of the new tree is not taken for the one listed before,
    // even with an equal key.
    nichts_auflisten();
    Baum_aufbauen();
    if (ansicht == Bezug)
        auflisten(Liste::Ausschluss, Wissensliste_Ausschluss(Artikel_id));
    show();
}

void Antwortbereich::folgen(qint64 Artikel_id) {
    // Outside the Bezug the article is not even noted; zeigen() gets it anew when that view is
    // opened.
    if (ansicht() != Bezug || Artikel_id == Artikel_id_)
        return;
    Artikel_id_ = Artikel_id;
    if (Artikel_id == 0)
        nichts_auflisten();
    else
        auflisten(Liste::Ausschluss, Wissensliste_Ausschluss(Artikel_id));
}

void Antwortbereich::Fragen_neu_laden(qint64 neue) {
    // An answer that is gone excludes nothing, and its question can be answered anew.
    const QList<qint64> vorhandene = Vorhandene_Antworten(Antwortvektor_);
    // Done in whatever view is shown, since the vector is kept across views and auswahl() hands it
    // out.
    Antwortvektor_.removeIf([&](const Antwort& antwort) { return !vorhandene.contains(antwort.Value_id); });
    if (ansicht() != Fragen)
        return;
    // Must be read before the reload, as Frage_id() asks the tree for its selection.
    const qint64 gewaehlte = neue != 0 ? neue : Frage_id();
    ATree->reload(Fragenwurzel);
    // Reloaded nodes have lost their bold type. Knoten_zeigen() below does not always restore it,
    // because nichts_auflisten() marks nothing.
    kennzeichnen();
    // The key of a node may differ after the reload, so the question is sought by the id at the
    // end of the key. The first node that can be selected wins.
    if (gewaehlte != 0 && Frage_id() != gewaehlte) // it may stand below another now, or below several
        for (const QString& key : Fragenknoten())
            if (Key_Suffix(key).toLongLong() == gewaehlte && ATree->select(key))
                break;
    Knoten_zeigen(ATree->selected(), true);
}

// The tree

void Antwortbereich::Baum_aufbauen() {
    ATree->clear();
    // Asks ansicht_, not ansicht(): zeigen() calls this before show(), when a hidden pane would
    // still answer keine.
    if (ansicht_ == Fragen) {
        ATree->add(Hauptknoten({.key = Fragenwurzel, .text = "Fragen", .picture = "root", .openable = true}));
        ATree->setLoader(Fragenwurzel, Fragenzweig);
        ATree->setOpen(Fragenwurzel, true);
        // Comes after the root has been opened, because it walks the questions below it.
        kennzeichnen();
    } else if (ansicht_ == Leistungen) {
        ATree->add(Hauptknoten({.key = Leistungswurzel, .text = "Artikelstamm", .picture = "root"}));
        for (const auto& [key, text] : {std::pair("L", "Leistungen"), {"P", "Pakete"}}) {
            ATree->Wurzel({.key = key, .text = text, .parent = Leistungswurzel});
            ATree->setOpen(key, true);
        }
        ATree->setOpen(Leistungswurzel, true);
    }
}

/// With `neu`, also a node that is shown already.
void Antwortbereich::Knoten_zeigen(const TreeNode& node, bool neu) {
    if (!neu && node.key == Knoten_)
        return;
    // Sent while the former list and Knoten_ are still in place; a receiver that asks for the
    // current answer does not see the new node's rows yet.
    if (node.key != Knoten_)
        Q_EMIT gewechselt();
    // Nodes at level 2 are the branches "L" and "P", which list nothing themselves. Below them the
    // key is passed on without its first character.
    if (node.root == Leistungswurzel && node.level > 2)
        auflisten(Liste::Leistungen, Wissensliste_Leistungen(node.key.mid(1)));
    else if (node.key == Fragenwurzel && !Antwortvektor_.isEmpty())
        auflisten(Liste::Antwortvektor, Wissensliste_Antwortvektor(Antwortvektor_));
    else if (const qint64 id = Frage_id(); id != 0)
        auflisten(Liste::Antworten, Wissensliste_Antworten(id));
    else
        nichts_auflisten();
    // Set last, since nichts_auflisten() clears it and the comparison above needs the former key.
    Knoten_ = node.key;
}

// Goes two levels deep: a question directly below the root, then at once those below it.
QStringList Antwortbereich::Fragenknoten() const {
    QStringList keys;
    for (const QString& oben : ATree->children(Fragenwurzel))
        keys << oben << ATree->children(oben);
    return keys;
}

// Level 1 is the root, which is no question, so its key is never read as an id. With another view,
// or the pane hidden, an empty node gives 0 as well.
qint64 Antwortbereich::Frage_id() const {
    const TreeNode node = ansicht() == Fragen ? ATree->selected() : TreeNode();
    return node.level > 1 ? Key_Suffix(node.key).toLongLong() : 0;
}

// The list

void Antwortbereich::auflisten(Liste welche, const Wissensliste& liste) {
    // Read before the grid is filled anew, as it depends on the current row. When the answers to a
    // question are listed again with answer 42 current, "42" is looked up in the new table and its
    // row becomes current once more.
    const QString antwort = QString::number(aktuelle_Antwort().Value_id);
    auto tabelle = liste.zeigen(VSFlexGrid3, Test_);
    if (!tabelle)
        return;
    // Taken over only now that there is a table: without one, the former table stays together with
    // its liste_.
    tabelle_ = std::move(tabelle);
    liste_ = welche;
    lb_Grid3->setText(welche == Liste::Leistungen   ? "Leistungen"
                      : welche == Liste::Ausschluss ? "Ausschlussbedingungen"
                                                    : "Antwort");
    // registrieren() can take from these two lists and no other, so its button appears with them
    // alone.
    const bool waehlbar = welche == Liste::Antworten || welche == Liste::Leistungen;
    cmd7[0]->setVisible(waehlbar);
    cmd7[1]->setVisible(welche != Liste::Ausschluss);
    cmd7[2]->setVisible(welche == Liste::Antwortvektor);
    cmd7[3]->setVisible(welche == Liste::Ausschluss);
    VSFlexGrid3->show();
    // Rows count from 1, as the loop in kennzeichnen() shows, so 0 makes no row the current one.
    VSFlexGrid3->setCurrent(welche == Liste::Antworten ? tabelle_->Zeile_von("ID", antwort) : 0);
    kennzeichnen();
}

void Antwortbereich::nichts_auflisten() {
    // Table and kind are dropped together. ids() and the functions for the current row compare
    // liste_ before they touch tabelle_, so they return nothing from here on.
    tabelle_.reset();
    liste_ = Liste::keine;
    Knoten_.clear();
    lb_Grid3->clear();
    VSFlexGrid3->setRowCount(0);
    VSFlexGrid3->hide();
    for (PictureButton* knopf : std::as_const(cmd7))
        knopf->hide();
}

/// Answered questions are bold, registered rows red.
void Antwortbereich::kennzeichnen() {
    // werte are the ids whose rows turn red. It stays empty for lists other than services and
    // answers, so their rows all get the plain colours.
    QList<qint64> fragen, werte = liste_ == Liste::Leistungen ? Leistungen_ : QList<qint64>();
    for (const Antwort& antwort : std::as_const(Antwortvektor_)) {
        fragen << antwort.Frage_id;
        if (liste_ == Liste::Antworten)
            werte << antwort.Value_id;
    }
    // A node is changed only when its type really differs. A question with several nodes gets each
    // of them marked, as the id is compared and not the key.
    for (const QString& key : Fragenknoten()) {
        TreeNode node = ATree->node(key);
        if (const bool beantwortet = fragen.contains(Key_Suffix(key).toLongLong());
            node.bold != beantwortet) {
            node.bold = beantwortet;
            ATree->change(node);
        }
    }
    // Every row is coloured, not just the registered ones, so that a row whose registration was
    // replaced or cleared loses its red.
    for (int zeile = VSFlexGrid3->rowCount(); zeile > 0; --zeile) {
        const bool rot = werte.contains(VSFlexGrid3->text(zeile, "ID").toLongLong());
        VSFlexGrid3->setBackColor(zeile, -1, rot ? registriert : Grid::lockedColor);
        VSFlexGrid3->setTextColor(zeile, -1, rot ? qRgb(255, 255, 255) : 0);
    }
}

QList<qint64> Antwortbereich::ids(Liste welche, const char* spalte, bool alle) const {
    // A kind other than the one listed gives an empty list, not an error, so callers need not know
    // what the grid shows at the moment.
    return ansicht() != keine && liste_ == welche ? tabelle_->Ids(spalte, alle) : QList<qint64>();
}

Antwort Antwortbereich::aktuelle_Antwort() const {
    if (ansicht() != Fragen || liste_ != Liste::Antworten)
        return {};
    // The column V_ID gives the question, ID the answer itself; the order is that of the fields of
    // Antwort.
    return {tabelle_->cGridSpalteText("V_ID").toLongLong(), tabelle_->cGridSpalteText("ID").toLongLong()};
}

qint64 Antwortbereich::aktuelle_Leistung() const {
    return ansicht() == Leistungen && liste_ == Liste::Leistungen
               ? tabelle_->cGridSpalteText("ID").toLongLong()
               : 0;
}

QList<qint64> Antwortbereich::Leistungen_ids() const {
    return ids(Liste::Leistungen, "ID");
}

// Registered answers

Auswahl Antwortbereich::auswahl() const {
    // The marks decide whether services count at all, not which: with two of five listed services
    // marked, all five are handed on.
    return {.Antworten = Antwortvektor_,
            .Leistungen = Leistungen_ids().isEmpty() ? QList<qint64>() : ids(Liste::Leistungen, "ID", true)};
}

void Antwortbereich::registrieren() {
    if (const qint64 leistung = aktuelle_Leistung(); leistung != 0) {
        if (!Leistungen_.contains(leistung))
            Leistungen_ << leistung;
    } else if (const Antwort neue = aktuelle_Antwort(); neue.Value_id != 0) {
        // Keeps one answer to a question and its place in the order. With {11, 42}, {12, 50}
        // registered, answer 43 to question 11 gives {11, 43}, {12, 50}; an answer to question 13
        // goes to the end.
        const auto bisher = std::find_if(Antwortvektor_.begin(), Antwortvektor_.end(),
                                         [&](const Antwort& eine) { return eine.Frage_id == neue.Frage_id; });
        if (bisher == Antwortvektor_.end())
            Antwortvektor_ << neue;
        else
            *bisher = neue;
    }
    kennzeichnen();
}

void Antwortbereich::alle_loeschen() {
    if (!ask("Antwortliste löschen ?", {}, true))
        return;
    // Answers and services go together, whichever list the button was pressed for.
    Antwortvektor_.clear();
    Leistungen_.clear();
    // The list of the vector has lost its content; lists of answers or services stay and just lose
    // their red rows.
    if (liste_ == Liste::Antwortvektor)
        nichts_auflisten();
    kennzeichnen();
}

void Antwortbereich::aus_Vektor_entfernen() {
    const QList<qint64> werte = ids(Liste::Antwortvektor, "ID");
    Antwortvektor_.removeIf([&](const Antwort& antwort) { return werte.contains(antwort.Value_id); });
    // The root is still selected, so this lists what is left of the vector, or nothing once it is
    // empty.
    Knoten_zeigen(ATree->selected(), true);
    // Needed for the empty vector: then nothing is listed, auflisten() does not run, and the last
    // question would stay bold.
    kennzeichnen();
}
