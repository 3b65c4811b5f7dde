#include "articlewindow/Artikelnavigation.h"

#include "articles/Artikelzug.h"
#include "articleupkeep/Gliederung.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "shell/SQL_Text.h"

#include <QKeyEvent>
#include <QMenu>

Artikelnavigation::Artikelnavigation(std::function<DraggedText()> Markierte)
    : Markierte_(std::move(Markierte)) {
    on(TreeL, &QWidget::customContextMenuRequested, this, &Artikelnavigation::Knotenmenue);

    TreeL->setDrops([this](const TreeNode& node, const DraggedText& text) { return nimmt(node, text); });
    on(TreeL, &Tree::dropped, this, &Artikelnavigation::ablegen);
    on(TreeL, &Tree::keyPressed, this, [this](QKeyEvent* event) {
        const TreeNode node = TreeL->selected();
        if (event->key() == Qt::Key_Insert) {
            event->accept();
            if (const DraggedText text = Markierte_(); nimmt(node, text))
                ablegen(node, text);
        } else if (node && isEnter(event)) {
            event->accept();
            Q_EMIT gewaehlt(node, false);
            Q_EMIT bestaetigt();
        }
    });
}

void Artikelnavigation::zeigen(Ordnung ordnung) {
    ordnung_ = ordnung;
    Auswahl_zeigen(ordnung == nach_Kategorie ? Kategorien : Gruppen);
    if (ordnung == nach_Kategorie) {
        Kategorien_anbieten();
    } else {
        const QSignalBlocker still(cb_GruppenArtikel);
        const QString bisher = Gruppierung();
        cb_GruppenArtikel->clear();
        const auto gruppe = [&](const QString& art, const QString& name, const QString& preisliste = {}) {
            cb_GruppenArtikel->add(art + u'-' + name, preisliste);
            if (cb_GruppenArtikel->count() == 1 || name == bisher)
                cb_GruppenArtikel->choose(cb_GruppenArtikel->count() - 1);
        };
        gruppe("3", "Preisliste");
        const QStringList listen = Preislisten();
        for (const QString& liste : listen)
            gruppe("3", "Preisliste (" + liste + u')', liste);
        gruppe("1", "Warengruppen");
    }
    neu_aufbauen();
}

int Artikelnavigation::Stufe() const {
    return ordnung_ == nach_Kategorie ? Kategorie() : 0;
}

QString Artikelnavigation::Ueberschrift() const {
    return ordnung_ == nach_Kategorie ? Kategoriename() : Gruppierung();
}

QString Artikelnavigation::Preisliste() const {
    return cb_GruppenArtikel->key().toString();
}

// The trees

void Artikelnavigation::Baum_aufbauen() {
    if (ordnung_ == nach_Kategorie) {
        TreeL->setInhalt({.Artikel = true});
        Kategoriebaum();
    } else {
        const QString liste = Preisliste(), key = zeigt_Preisliste() ? "V" : "W";
        TreeL->setInhalt({.Preisliste = liste, .ganz = true});
        TreeL->Wurzel({.key = key,
                       .text = !zeigt_Preisliste() ? "Warengruppen"
                               : liste.isEmpty()   ? "aktuelle Preisliste"
                                                   : "Preisliste (" + liste + u')',
                       .picture = "root"});
        TreeL->setOpen(key, true);
    }
}

void Artikelnavigation::neu_laden(const QStringList& pfad) {
    zeigen(ordnung_);
    if (pfad.isEmpty())
        return;
    QString key = (zeigt_Preisliste() ? u'V' : u'W') + pfad.join(u'.');
    if (zeigt_Preisliste() && pfad.size() == 3) // a page's key is its id
        for (const QString& seite : TreeL->children("V" + pfad.mid(0, 2).join(u'.')))
            if (TreeL->Knoten(TreeL->node(seite)).Stelle == pfad)
                key = seite;
    TreeL->select(key);
}

void Artikelnavigation::Lieferanten_neu_laden() {
    if (!TreeL->has("DL"))
        return;
    TreeL->reload("DL");
    TreeL->setOpen("DL", true);
    TreeL->select("DL");
}

void Artikelnavigation::auffrischen() {
    if (ordnung_ == nach_Kategorie)
        TreeL->reload();
}

// What the nodes stand for

qint64 Artikelnavigation::Artikel_id(const TreeNode& node) const {
    return TreeL->Knoten(node).Artikel_id;
}

TreeNode Artikelnavigation::Lieferantenknoten(TreeNode node) const {
    while (node && node.parent != "DL")
        node = TreeL->node(node.parent);
    return node;
}

std::optional<Listenwahl> Artikelnavigation::Liste_von(const TreeNode& node) const {
    using enum Artikelknoten::Art;
    Artikelknoten knoten = TreeL->Knoten(node);
    if (node.key == Artikelwurzel)
        return Listenwahl{.Bedingung = "A.Stufe=" + SQL_Zahl(Stufe())};
    if (knoten.art == Seite)
        return Listenwahl{.Struktur_id = knoten.Seite_id};
    if (knoten.art == Lieferant && !knoten.Lieferant)
        return Listenwahl{.Was = Listenwahl::Lieferanten};
    if (knoten.art == keine || (knoten.art == Warengruppe && knoten.Stelle.isEmpty()))
        return {};

    const int lieferant = knoten.Lieferant.value_or(0);
    if (lieferant == 0) {
        if (knoten.bestand == Artikelknoten::Auslauf) // whoever delivered them
            knoten.Lieferant.reset();
        return Listenwahl{.Bedingung = knoten.Artikelbedingung()};
    }
    // All that he delivers, whatever its number says.
    QString bedingung;
    if (knoten.Artikel_id != 0)
        bedingung = knoten.Artikelbedingung();
    else if (!knoten.Anfang.isEmpty())
        bedingung = "A.Matchcode like " + SQL_Text(Like_maskieren(knoten.Anfang) + u'%');
    return Listenwahl{.Bedingung = bedingung, .Lieferant = lieferant};
}

// New places, and articles that are put there

void Artikelnavigation::Knotenmenue(const QPoint& stelle) {
    const TreeNode node = TreeL->nodeAt(stelle);
    if (ordnung_ != nach_Gruppen || !Preisliste().isEmpty() || !node)
        return;
    if (TreeL->selected().key != node.key) {
        TreeL->select(node.key);
        Q_EMIT gewaehlt(node, false);
    }
    const bool preisliste = zeigt_Preisliste();
    const QString name = preisliste ? "mnu_Preisliste" : "mnu_warengruppe";
    auto* menue = named(new QMenu(this), name);
    menue->setAttribute(Qt::WA_DeleteOnClose);
    const QStringList pfad = TreeL->Knoten(node).Stelle;
    const QStringList eintraege = preisliste ? QStringList{"neues Register", "neues Kapitel", "neue Seite"}
                                             : QStringList{"neue Hauptwarengruppe", "neue Warengruppe"};
    for (int tiefe = 0; tiefe < eintraege.size() && tiefe <= pfad.size(); ++tiefe) {
        QAction* aktion = menue->addAction(eintraege[tiefe]);
        aktion->setObjectName(name + QString("(%1)").arg(tiefe));
        on(aktion, &QAction::triggered, this, [this, preisliste, node, oben = pfad.mid(0, tiefe)] {
            if (preisliste)
                Q_EMIT Abschnitt_gewuenscht(oben);
            else
                Q_EMIT Warengruppe_gewuenscht(
                    oben.value(0),
                    (node.level == 3 ? TreeL->node(node.parent) : node).text.section(" - ", 1));
        });
    }
    menue->popup(TreeL->viewport()->mapToGlobal(stelle));
}

bool Artikelnavigation::nimmt(const TreeNode& node, const DraggedText& text) const {
    const Artikelzug zug(text);
    return zug && !zug.Lieferant && ordnung_ == nach_Gruppen && node.level > 1
           && (!zeigt_Preisliste() || TreeL->Knoten(node).Seite_id != 0);
}

void Artikelnavigation::ablegen(const TreeNode& node, const DraggedText& text) {
    const QList<qint64> ids = Artikelzug(text).ids;
    const Artikelknoten knoten = TreeL->Knoten(node);
    if (knoten.Seite_id != 0)
        Auf_Seite_setzen(knoten.Seite_id, ids);
    else if (ask(node.text + " zuordnen ?"))
        Warengruppe_zuordnen(knoten.Stelle, ids);
    else
        return;
    Q_EMIT Artikel_verschoben(node.text);
}
