#include "selectoradmin/Wissensnavigation.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "selectoradmin/Wissenszweige.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

Wissensnavigation::Wissensnavigation() {
    Wissensbaum_einrichten(TreeL);
    cb_GruppenArtikel->add("3-Preisliste");
    cb_GruppenArtikel->add("1-Warengruppen");
    cb_GruppenArtikel->choose(0);
    on(TreeL, &QWidget::customContextMenuRequested, this, [this](const QPoint& stelle) {
        const TreeNode node = TreeL->selected();
        if (ordnung_ >= Alternativgruppen && node && TreeL->nodeAt(stelle).key == node.key)
            Q_EMIT Menue_gewuenscht(node, TreeL->viewport()->mapToGlobal(stelle));
    });
}

void Wissensnavigation::zeigen(Ordnung ordnung) {
    ordnung_ = ordnung;
    Auswahl_zeigen(ordnung == Artikel ? Kategorien : ordnung == Preisliste ? Gruppen : keine);
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    if (ordnung == Artikel)
        Kategorien_anbieten({db.Stufe_Artikel, db.Stufe_Arbeitszeit, db.Stufe_Sonderleistung});
    neu_aufbauen();
}

bool Wissensnavigation::zeigt_Preisliste() const {
    return ordnung_ == Preisliste && cb_GruppenArtikel->currentIndex() == 0;
}

QString Wissensnavigation::Ueberschrift() const {
    switch (ordnung_) {
    case Artikel:
        return Kategoriename();
    case Preisliste:
        return Gruppierung();
    case Alternativgruppen:
        return "Alternativgruppen";
    default:
        return "Merkmalsgruppen";
    }
}

// The trees

void Wissensnavigation::Baum_aufbauen() {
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
        return Wissenswahl{.Zubehoer_von = id, .Artikel = node.text};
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
