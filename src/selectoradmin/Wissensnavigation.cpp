#include "selectoradmin/Wissensnavigation.h"

#include "articles/Artikelsuche.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "selectoradmin/Wissenszweige.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>

static constexpr char Artikelwurzel[] = "root_Artikelstamm";

Wissensnavigation::Wissensnavigation() {
    aufbauen();
    on(cb_KategorieArtikel, &ComboBox::chosen, this, &Wissensnavigation::Baum_aufbauen);
    on(cb_GruppenArtikel, &ComboBox::chosen, this, &Wissensnavigation::Baum_aufbauen);
    on(TreeL, &Tree::chosen, this, [this](const TreeNode& node) { Q_EMIT gewaehlt(node, false); });
    on(TreeL, &Tree::taken, this, [this](const TreeNode& node) { Q_EMIT gewaehlt(node, true); });
    TreeL->setContextMenuPolicy(Qt::CustomContextMenu);
    on(TreeL, &QWidget::customContextMenuRequested, this, [this](const QPoint& stelle) {
        const TreeNode node = TreeL->selected();
        if (ordnung_ >= Alternativgruppen && node && TreeL->nodeAt(stelle).key == node.key)
            Q_EMIT Menue_gewuenscht(node, TreeL->viewport()->mapToGlobal(stelle));
    });
}

void Wissensnavigation::aufbauen() {
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte, false);
    const auto auswahl = [spalte](const char* rahmen, const char* name, const char* beschriftung,
                                  ComboBox*& liste) {
        auto* frame = named(new QWidget, rahmen);
        auto* zeile = new QHBoxLayout(frame);
        look::space(zeile, false);
        liste = named(new ComboBox, name);
        auto* text = new Label(beschriftung);
        text->setBuddy(liste);
        zeile->addWidget(text);
        zeile->addWidget(liste, 1);
        spalte->addWidget(frame);
        return frame;
    };
    frm_AuswahlArtikel =
        auswahl("frm_AuswahlArtikel", "cb_KategorieArtikel", "Kategorie", cb_KategorieArtikel);
    Frm_AuswahlGruppen = auswahl("Frm_AuswahlGruppen", "cb_GruppenArtikel", "Gruppen", cb_GruppenArtikel);
    TreeL = named(new Artikelauswahl, "TreeL");
    Wissensbaum_einrichten(TreeL);
    spalte->addWidget(TreeL, 1);
    setFocusProxy(TreeL);

    cb_GruppenArtikel->add("3-Preisliste");
    cb_GruppenArtikel->add("1-Warengruppen");
    cb_GruppenArtikel->choose(0);
}

void Wissensnavigation::zeigen(Ordnung ordnung) {
    ordnung_ = ordnung;
    frm_AuswahlArtikel->setVisible(ordnung == Artikel);
    Frm_AuswahlGruppen->setVisible(ordnung == Preisliste);
    if (ordnung == Artikel) {
        const Arbeitsdatenbank& db = arbeitsdatenbank;
        const QSignalBlocker still(cb_KategorieArtikel);
        const QVariant bisher = cb_KategorieArtikel->key();
        cb_KategorieArtikel->clear();
        for (const auto& [name, stufe] : Artikelstufen())
            if (!QList{db.Stufe_Artikel, db.Stufe_Arbeitszeit, db.Stufe_Sonderleistung}.contains(
                    stufe.toInt()))
                cb_KategorieArtikel->add(name, stufe);
        if (!cb_KategorieArtikel->chooseKey(bisher))
            cb_KategorieArtikel->choose(0);
    }
    Baum_aufbauen();
}

bool Wissensnavigation::zeigt_Preisliste() const {
    return ordnung_ == Preisliste && cb_GruppenArtikel->currentIndex() == 0;
}

QString Wissensnavigation::Ueberschrift() const {
    switch (ordnung_) {
    case Artikel:
        return cb_KategorieArtikel->currentText().section(u'-', 1);
    case Preisliste:
        return cb_GruppenArtikel->currentText().section(u'-', 1);
    case Alternativgruppen:
        return "Alternativgruppen";
    default:
        return "Merkmalsgruppen";
    }
}

// The trees

void Wissensnavigation::Baum_aufbauen() {
    const BusyPointer beschaeftigt;
    TreeL->clear();
    TreeL->setInhalt({.Artikel = ordnung_ == Artikel,
                      .ganz = ordnung_ == Preisliste,
                      .Seitenbedingung = zeigt_Preisliste() ? Seitenbedingung_ : QString()});
    if (ordnung_ == Artikel) {
        Kategoriebaum();
    } else if (ordnung_ == Preisliste) {
        const char* key = zeigt_Preisliste() ? "V" : "W";
        TreeL->Wurzel({.key = key,
                       .text = zeigt_Preisliste() ? "aktuelle Preisliste" : "Warengruppen",
                       .picture = "root"});
        TreeL->setOpen(key, true);
        TreeL->select(key);
    } else if (ordnung_ == Alternativgruppen) {
        eigene_Wurzel(Gruppenwurzel, "Alternative Gruppen", Gruppenzweig);
    } else {
        eigene_Wurzel(Merkmalswurzel, "Merkmalsgruppen", Merkmalszweig);
    }
    Q_EMIT gewechselt();
}

void Wissensnavigation::Kategoriebaum() {
    TreeL->add(Hauptknoten(
        {.key = Artikelwurzel, .text = "Artikelstamm (" + Ueberschrift() + u')', .picture = "root"}));
    const int stufe = cb_KategorieArtikel->key().toInt();
    const bool Leistung = stufe == arbeitsdatenbank.Stufe_Leistung;
    if (!Leistung && stufe != arbeitsdatenbank.Stufe_Paket)
        return;
    const QString art = Leistung ? "Leistungen" : "Pakete", offen = Leistung ? "L" : "P";
    TreeL->Wurzel({.key = offen, .text = art, .parent = Artikelwurzel});
    TreeL->Wurzel({.key = Leistung ? "I" : "Q", .text = art + " (Auslauf)", .parent = Artikelwurzel});
    TreeL->setOpen(Artikelwurzel, true);
    TreeL->setOpen(offen, true);
}

void Wissensnavigation::eigene_Wurzel(const char* key, const char* text, const Tree::Loader& zweig) {
    TreeL->add(Hauptknoten({.key = key, .text = text, .picture = "root", .openable = true}));
    TreeL->setLoader(key, zweig);
    TreeL->setOpen(key, true);
}

// What the nodes stand for

qint64 Wissensnavigation::Artikel_id(const TreeNode& node) const {
    if (node.root == Gruppenwurzel)
        return node.level == 3 ? Key_Suffix(node.key).toLongLong() : 0;
    return TreeL->Knoten(node).Artikel_id;
}

qint64 Wissensnavigation::Gruppe_id(const TreeNode& node) {
    return node.root == Gruppenwurzel ? node.key.section(u'.', 1, 1).toLongLong() : 0;
}

std::optional<Antwort> Wissensnavigation::Merkmal(const TreeNode& node) {
    if (node.root != Merkmalswurzel || node.level == 1)
        return {};
    return Antwort{node.key.section(u'.', 1, 1).toLongLong(), node.key.section(u'.', 2, 2).toLongLong()};
}

QList<qint64> Wissensnavigation::Seiten(const TreeNode& node) const {
    const Artikelknoten knoten = TreeL->Knoten(node);
    const QString welche = knoten.Seitenbedingung(), &gezeigte = TreeL->Inhalt().Seitenbedingung;
    if (knoten.art == Artikelknoten::Art::Preisliste || welche.isEmpty())
        return {};
    return Ids_lesen(oDatenbank->cn, "Select S.Struktur_ID from adp_Struktur as S where " + welche
                                         + (gezeigte.isEmpty() ? QString() : " and (" + gezeigte + ')'));
}

static QString gibt_es(const char* tabelle, const char* spalte, const QString& id, const QString& weiter) {
    return QString("exists (Select * from %1 as W where W.%2=%3").arg(tabelle, spalte, id) + weiter + ')';
}

std::optional<Wissenswahl> Wissensnavigation::Liste_von(const TreeNode& node) const {
    if (!node)
        return {};
    if (const qint64 id = Artikel_id(node); id != 0)
        return Wissenswahl{.Zubehoer_von = id};
    if (node.root == Gruppenwurzel)
        return Wissenswahl{
            .Artikelbedingung =
                gibt_es("AST_Alternativgruppe_A", "Artikel_n_id", "A.Artikel_id",
                        node.level == 1 ? QString() : " and W.Gruppe_id=" + SQL_Zahl(Gruppe_id(node)))};
    if (node.root == Merkmalswurzel) {
        const QString welche = node.level == 1 ? QString()
                                               : (node.level == 2 ? " and W.Frage_id=" : " and W.Value_id=")
                                                     + SQL_Zahl(Key_Suffix(node.key));
        return Wissenswahl{.Artikelbedingung = gibt_es("AST_Merkmal_A", "Artikel_id", "A.Artikel_id", welche),
                           .Seitenbedingung =
                               gibt_es("AST_Frage_Struktur", "Struktur_id", "S.Struktur_ID", welche),
                           .mit_Antworten = node.level == 2};
    }
    const Artikelknoten knoten = TreeL->Knoten(node);
    const bool nichts = knoten.art == Artikelknoten::Art::keine
                        || (knoten.art == Artikelknoten::Art::Warengruppe && knoten.Stelle.isEmpty());
    return nichts ? std::nullopt : std::optional(Wissenswahl{.Artikelbedingung = knoten.Artikelbedingung()});
}
