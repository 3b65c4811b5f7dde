#include "articlewindow/Artikelnavigation.h"

#include "articles/Artikelbaum.h"
#include "articles/Artikelnummer.h"
#include "articles/Artikelzug.h"
#include "articles/Preislistenbaum.h"
#include "articles/Warengruppen.h"
#include "articleupkeep/Gliederung.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QMenu>

static constexpr char Wurzel[] = "root_Artikelstamm";

Artikelnavigation::Artikelnavigation(std::function<DraggedText()> Markierte)
    : Markierte_(std::move(Markierte)) {
    aufbauen();
    on(cb_KategorieArtikel, &ComboBox::chosen, this, &Artikelnavigation::Baum_aufbauen);
    on(cb_GruppenArtikel, &ComboBox::chosen, this, &Artikelnavigation::Baum_aufbauen);

    on(TreeL, &Tree::opened, this, &Artikelnavigation::oeffnen);
    on(TreeL, &Tree::chosen, this, [this](const TreeNode& node) { Q_EMIT gewaehlt(node, false); });
    on(TreeL, &Tree::doubleClicked, this, [this](const TreeNode& node) {
        Q_EMIT gewaehlt(node, true);
        if (ordnung_ != nach_Kategorie || node.level < 2)
            return;
        if (TreeL->childCount(node.key) == 0)
            oeffnen(node);
        else if (!TreeL->isOpen(node.key))
            TreeL->removeChildren(node.key); // read afresh the next time
    });
    TreeL->setContextMenuPolicy(Qt::CustomContextMenu);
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
            TreeL->cancelChosen();
            Q_EMIT gewaehlt(node, false);
            Q_EMIT bestaetigt();
        }
    });
}

void Artikelnavigation::aufbauen() {
    const auto chooser = [](const char* rahmen, const char* name, const char* beschriftung,
                            ComboBox*& combo) {
        auto* frame = named(new QWidget, rahmen);
        auto* zeile = new QHBoxLayout(frame);
        look::space(zeile, false);
        combo = named(new ComboBox, name);
        auto* text = new Label(beschriftung);
        text->setBuddy(combo);
        zeile->addWidget(text);
        zeile->addWidget(combo, 1);
        return frame;
    };
    frm_AuswahlArtikel =
        chooser("frm_AuswahlArtikel", "cb_KategorieArtikel", "Kategorie", cb_KategorieArtikel);
    Frm_AuswahlGruppen = chooser("Frm_AuswahlGruppen", "cb_GruppenArtikel", "Gruppen", cb_GruppenArtikel);
    TreeL = named(new Tree, "TreeL");
    Artikelbilder(TreeL);

    auto* spalte = new QVBoxLayout(this);
    look::space(spalte, false);
    spalte->addWidget(frm_AuswahlArtikel);
    spalte->addWidget(Frm_AuswahlGruppen);
    spalte->addWidget(TreeL, 1);
    setFocusProxy(TreeL);
}

void Artikelnavigation::zeigen(Ordnung ordnung) {
    ordnung_ = ordnung;
    frm_AuswahlArtikel->setVisible(ordnung == nach_Kategorie);
    Frm_AuswahlGruppen->setVisible(ordnung == nach_Gruppen);
    const QSignalBlocker still(cb_GruppenArtikel), auch(cb_KategorieArtikel);
    if (ordnung == nach_Kategorie) {
        const QVariant bisher = cb_KategorieArtikel->key();
        cb_KategorieArtikel->clear();
        const auto stufen = Stufen();
        for (const auto& [name, stufe] : stufen)
            cb_KategorieArtikel->add(name, stufe);
        if (!cb_KategorieArtikel->chooseKey(bisher))
            cb_KategorieArtikel->choose(0);
    } else {
        const QString bisher = Gruppierung();
        cb_GruppenArtikel->clear();
        const auto gruppe = [&](const QString& art, const QString& name, const QString& preisliste = {}) {
            cb_GruppenArtikel->add(art + u'-' + name, preisliste);
            if (cb_GruppenArtikel->count() == 1 || name == bisher)
                cb_GruppenArtikel->choose(cb_GruppenArtikel->count() - 1);
        };
        gruppe("3", "Preisliste");
        const QStringList listen = Texte_lesen(
            oDatenbank->cn, "Select distinct Pref from adp_register where Pref<>'' order by Pref");
        for (const QString& liste : listen)
            gruppe("3", "Preisliste (" + liste + u')', liste);
        gruppe("1", "Warengruppen");
    }
    Baum_aufbauen();
}

QList<std::pair<QString, QVariant>> Artikelnavigation::Stufen() {
    QList<std::pair<QString, QVariant>> stufen;
    for (Recordset zeilen(oDatenbank->cn, "Select Stufe,Bezeichnung from ast_stufe order by Stufe desc");
         zeilen.next();)
        stufen << std::pair(text::format(zeilen[0], u"000") + u'-' + zeilen[1].text(), zeilen[0].wholeOr(0));
    return stufen;
}

int Artikelnavigation::Stufe() const {
    return ordnung_ == nach_Kategorie ? cb_KategorieArtikel->key().toInt() : 0;
}

QString Artikelnavigation::Gruppierung() const {
    return cb_GruppenArtikel->currentText().section(u'-', 1);
}

QString Artikelnavigation::Ueberschrift() const {
    return ordnung_ == nach_Kategorie ? cb_KategorieArtikel->currentText().section(u'-', 1) : Gruppierung();
}

QString Artikelnavigation::Preisliste() const {
    return cb_GruppenArtikel->key().toString();
}

// The trees

void Artikelnavigation::Baum_aufbauen() {
    const BusyPointer beschaeftigt;
    TreeL->cancelChosen();
    TreeL->clear();
    if (ordnung_ == nach_Kategorie) {
        Kategoriebaum();
    } else if (zeigt_Preisliste()) {
        const QString liste = Preisliste();
        TreeL->add(
            Hauptknoten({.key = "V",
                         .text = liste.isEmpty() ? "aktuelle Preisliste" : "Preisliste (" + liste + u')',
                         .picture = "root"}));
        Laden_Preislistenbaum(TreeL, "V", {.Preisliste = liste});
        TreeL->setOpen("V", true);
    } else {
        Warengruppenbaum();
    }
    Q_EMIT gewechselt();
}

void Artikelnavigation::Kategoriebaum() {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const int stufe = Stufe();
    TreeL->add(
        Hauptknoten({.key = Wurzel, .text = "Artikelstamm (" + Ueberschrift() + u')', .picture = "root"}));
    const auto knoten = [&](const char* key, const char* text, bool openable = true) {
        TreeL->add(Hauptknoten({.key = key, .text = text, .parent = Wurzel, .openable = openable}));
    };
    const char* offen = nullptr;
    if (stufe == db.Stufe_Leistung) {
        knoten(offen = "L", "Leistungen");
        knoten("I", "Leistungen (Auslauf)", false);
    } else if (stufe == db.Stufe_Paket) {
        knoten(offen = "P", "Pakete");
        knoten("Q", "Pakete (Auslauf)", false);
    } else if (stufe == db.Stufe_Artikel) {
        knoten(offen = "DL", "Liefersortimente");
        knoten("X", "Artikel o. Lieferant");
        knoten("x", "Artikel (Auslauf)");
    } else if (stufe == db.Stufe_Sonderleistung) {
        knoten(offen = "S", "Sonderleistungen");
    }
    TreeL->setOpen(Wurzel, true);
    if (offen)
        oeffnen(TreeL->node(offen));
}

void Artikelnavigation::Warengruppenbaum() {
    TreeL->add(Hauptknoten({.key = Wurzel, .text = "Warengruppen", .picture = "root"}));
    for (const Warengruppe& gruppe : Warengruppen()) {
        const bool haupt = gruppe.Nummer.isEmpty();
        const QString key = gruppe.Key(), nummer = haupt ? gruppe.Hauptwarengruppe : gruppe.Nummer;
        if (!TreeL->has(key))
            TreeL->add({.key = key,
                        .text = gruppe.Bezeichnung.isEmpty() ? nummer : nummer + " - " + gruppe.Bezeichnung,
                        .picture = haupt ? "Register" : "Kapitel",
                        .parent = haupt ? QString(Wurzel) : u'W' + gruppe.Hauptwarengruppe,
                        .tag = nummer});
    }
    TreeL->setOpen(Wurzel, true);
}

void Artikelnavigation::oeffnen(const TreeNode& node) {
    if (ordnung_ == nach_Kategorie && node.key != Wurzel)
        Subnodes_Artikelstamm(TreeL, node, {.Artikel = true});
}

void Artikelnavigation::neu_laden(const QStringList& pfad) {
    zeigen(ordnung_);
    if (pfad.isEmpty())
        return;
    QString key = zeigt_Preisliste() ? u'V' + pfad.join(u'.') : u'W' + pfad.join(u'.');
    if (zeigt_Preisliste() && pfad.size() == 3) { // a page's key is its id
        const QString kapitel = "V" + pfad.mid(0, 2).join(u'.');
        for (const QString& seite : TreeL->children(kapitel))
            if (Pfad(TreeL->node(seite)) == pfad)
                key = seite;
    }
    TreeL->select(key);
}

void Artikelnavigation::Lieferanten_neu_laden() {
    if (!TreeL->has("DL"))
        return;
    TreeL->removeChildren("DL");
    oeffnen(TreeL->node("DL"));
    TreeL->select("DL");
}

QStringList Artikelnavigation::offene_Knoten(const QString& key) const {
    if (!TreeL->isOpen(key))
        return {};
    QStringList offene = {key};
    for (const QString& unter : TreeL->children(key))
        offene << offene_Knoten(unter);
    return offene;
}

void Artikelnavigation::auffrischen() {
    if (ordnung_ != nach_Kategorie)
        return;
    const QString gewaehlter = TreeL->selected().key;
    for (const QString& art : TreeL->children(Wurzel)) {
        // Those that were opened with the tree and had nothing to show
        const bool leer = TreeL->childCount(art) == 0 && QStringList{"L", "P", "S"}.contains(art);
        const QStringList offene = leer ? QStringList{art} : offene_Knoten(art);
        if (!offene.isEmpty())
            TreeL->removeChildren(art);
        for (const QString& key : offene)
            oeffnen(TreeL->node(key));
    }
    TreeL->select(gewaehlter);
}

// What the nodes stand for

qint64 Artikelnavigation::Artikel_id(const TreeNode& node) {
    const bool blatt = !node.tag.isEmpty() && node.key.contains(u'.') && !node.key.startsWith(u'W');
    return blatt ? Key_Suffix(node.key).toLongLong() : 0;
}

TreeNode Artikelnavigation::Lieferantenknoten(TreeNode node) const {
    while (node && node.parent != "DL")
        node = TreeL->node(node.parent);
    return node;
}

std::optional<Listenwahl> Artikelnavigation::Liste_von(const TreeNode& node) const {
    if (!node)
        return {};
    if (ordnung_ == nach_Gruppen && zeigt_Preisliste()) {
        if (node.key.startsWith(u'v'))
            return Listenwahl{.Struktur_id = node.key.mid(1).toLongLong()};
        return Listenwahl{
            .Bedingung =
                "A.Artikel_id in (Select SI.Item_ID from adp_S_Item as SI inner join adp_Struktur as S on "
                "S.Struktur_ID=SI.Struktur_ID where "
                + Seiten_von(node, Preisliste()) + u')'};
    }
    if (ordnung_ == nach_Gruppen) {
        const QStringList pfad = Pfad(node);
        if (pfad.isEmpty())
            return {};
        return Listenwahl{.Bedingung =
                              "A.Hauptwarengruppe=" + SQL_Text(pfad[0])
                              + (pfad.size() > 1 ? " and A.Warengruppe=" + SQL_Text(pfad[1]) : QString())};
    }

    if (node.key == "DL")
        return Listenwahl{.Was = Listenwahl::Lieferanten};
    Listenwahl wahl;
    QString anfang = node.key.mid(1);
    if (const TreeNode lieferant = Lieferantenknoten(node)) {
        wahl.Lieferant = lieferant.key.mid(2).toInt();
        anfang = node.key.mid(lieferant.key.size() + 1);
    }
    if (const qint64 id = Artikel_id(node)) {
        wahl.Bedingung = "A.Artikel_id=" + SQL_Zahl(id);
        return wahl;
    }
    QStringList bedingungen;
    if (wahl.Lieferant == 0)
        bedingungen << "A.Stufe=" + SQL_Zahl(Stufe());
    if (node.key != Wurzel && wahl.Lieferant == 0) {
        const QChar art = node.key[0];
        const QString auslauf = oDatenbank->subst_Null("A.Auslauf_Artikel", "0");
        if (QStringView(u"LPX").contains(art))
            bedingungen << auslauf + "=0";
        if (QStringView(u"IQx").contains(art))
            bedingungen << auslauf + "<>0";
        if (art == u'X')
            bedingungen << Nummernbedingung(0);
    }
    if (node.key != Wurzel && !anfang.isEmpty())
        bedingungen << "A.Matchcode like " + SQL_Text(Like_maskieren(anfang) + u'%');
    wahl.Bedingung = bedingungen.join(" and ");
    return wahl;
}

QStringList Artikelnavigation::Pfad(const TreeNode& node) const {
    if (node.level < 2)
        return {};
    if (!zeigt_Preisliste())
        return node.level == 2 ? QStringList{node.tag} : QStringList{TreeL->node(node.parent).tag, node.tag};
    return node.text.section(": ", 0, 0).split(u'.');
}

// New places, and articles that are put there

void Artikelnavigation::Knotenmenue(const QPoint& stelle) {
    const TreeNode node = TreeL->selected();
    if (ordnung_ != nach_Gruppen || !Preisliste().isEmpty() || !node || TreeL->nodeAt(stelle).key != node.key)
        return;
    const bool preisliste = zeigt_Preisliste();
    const QString name = preisliste ? "mnu_Preisliste" : "mnu_warengruppe";
    auto* menue = named(new QMenu(this), name);
    menue->setAttribute(Qt::WA_DeleteOnClose);
    const QStringList pfad = Pfad(node);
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
           && (!zeigt_Preisliste() || node.key.startsWith(u'v'));
}

void Artikelnavigation::ablegen(const TreeNode& node, const DraggedText& text) {
    const QList<qint64> ids = Artikelzug(text).ids;
    if (zeigt_Preisliste())
        Auf_Seite_setzen(node.key.mid(1).toLongLong(), ids);
    else if (ask(node.text + " zuordnen ?"))
        Warengruppe_zuordnen(Pfad(node), ids);
    else
        return;
    Q_EMIT Artikel_verschoben();
}
