#include "selector/FrageF.h"

#include "database/Lesen.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Numbers.h"
#include "positionpanel/FRM_AngebotsForm.h"
#include "selector/Fragenbaum.h"
#include "selector/Zubehoerbaum.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QAction>
#include <QStackedWidget>

// The quotation's articles stand below a root of their own, beside the price list.
const QString Preislistenwurzel = "V", Angebotswurzel = "Z";

static bool istAngebotsartikel(const TreeNode& node) {
    return node.parent == Angebotswurzel;
}

FrageF::FrageF(Angebotsartikel& artikel, bool Zubehörmodus_)
    : Modulfenster("FrageF"), Zubehörmodus(Zubehörmodus_), artikel_(artikel) {
    const BusyPointer beschaeftigt;
    aufbauen();
    verbinden();
    umschalten(Zubehörmodus ? Zubehoer : Reset);
    (Zubehörmodus ? static_cast<QWidget*>(Tree_zubehoer) : Tree_Fragen)->setFocus();
}

FrageF::~FrageF() = default;

void FrageF::verbinden() {
    for (int i = 0; i < CMD_Tree.size(); ++i)
        on(CMD_Tree[i], &PictureButton::clicked, this, [this, i] { umschalten(Ansicht(i)); });
    on(Command2, &QPushButton::clicked, this, &FrageF::Anzeigen_Knotenartikel);
    on(&artikel_, &Angebotsartikel::geaendert, this, [this] {
        const QString gewaehlt = baum_->selected().key;
        Laden_Angebotspositionen();
        if (baum_->selected().key != gewaehlt) // it is gone, or the first has come
            Anzeigen_Knotenartikel();
    });

    on(baum_, &Tree::chosen, this, &FrageF::Anzeigen_Knotenartikel);
    on(baum_, &Tree::taken, this, [this](const TreeNode& node) {
        if (istAngebotsartikel(node))
            artikel_.umschalten(Key_Suffix(node.key).toLongLong());
        Anzeigen_Knotenartikel();
    });
    on(baum_, &Tree::clicked, this, [this](const TreeNode& node, Qt::MouseButton knopf) {
        if (knopf != Qt::RightButton || !istAngebotsartikel(node))
            return;
        artikel_.umschalten(Key_Suffix(node.key).toLongLong());
        baum_->select(node.key);
        Anzeigen_Knotenartikel();
    });

    on(Artikel_Grid, &Grid::currentMoved, this, &FrageF::Anzeigen_Positionsbereich);
    on(Artikel_Grid, &Grid::taken, this, [this](int zeile) { Aufnahme(Artikel_in_Zeile(zeile)); });
    on(Tree_zubehoer, &Tree::chosen, this, &FrageF::Anzeigen_Positionsbereich);
    on(Tree_zubehoer, &Tree::taken, this, [this](const TreeNode& node) {
        Anzeigen_Positionsbereich();
        Aufnahme(Zubehoerbaum::Artikel_id(node));
    });
}

// What the tree shows

void FrageF::umschalten(Ansicht ansicht) {
    const BusyPointer beschaeftigt;
    if (ansicht == Reset)
        Tree_Fragen->Laden_Fragenbaum();
    CMD_Tree[Preisliste]->setChecked(ansicht != Zubehoer);
    CMD_Tree[Zubehoer]->setChecked(ansicht == Zubehoer);
    Command2->setVisible(ansicht != Zubehoer);
    baum_->clear();
    if (ansicht != Zubehoer) {
        baum_->setInhalt({.ganz = true, .nur_mit_Seiten = ansicht == Reset});
        baum_->Wurzel({.key = Preislistenwurzel, .text = "aktuelle Preisliste"});
        baum_->setOpen(Preislistenwurzel, true);
        baum_->select(Preislistenwurzel);
    }
    Laden_Angebotspositionen();
    Anzeigen_Knotenartikel();
}

/// What is selected stays so if it can.
void FrageF::Laden_Angebotspositionen() {
    const QString gewaehlt = baum_->selected().key;
    baum_->remove(Angebotswurzel);
    if (!artikel_.alle().isEmpty()) {
        baum_->add(Hauptknoten({.key = Angebotswurzel, .text = "Angebotspositionen", .picture = "root"}));
        for (const TreeNode& node : Angebotsknoten())
            baum_->add(node);
        baum_->setOpen(Angebotswurzel, true);
    }
    for (const QString& key : {gewaehlt, Angebotswurzel, Preislistenwurzel})
        if (!baum_->selected())
            baum_->select(key);
}

QList<TreeNode> FrageF::Angebotsknoten() const {
    QList<qint64> ids;
    for (const Angebotsartikel::Eintrag& eintrag : artikel_.alle())
        ids << eintrag.Artikel_id;
    Recordset zeilen(oDatenbank->cn,
                     "Select A.Artikel_id,A.Matchcode,A.Kurztext,(Select count(*) from Ast_Zubehör_A as Z "
                     "where Z.Artikel_id=A.Artikel_id) as Teile from Artikel as A where A.Artikel_id in ("
                         + SQL_Liste(ids) + ')');
    QHash<qint64, TreeNode> gefundene;
    while (zeilen.next())
        gefundene[zeilen["Artikel_id"].whole()] = {
            .key = Angebotswurzel + '.' + zeilen["Artikel_id"].text(),
            .text = zeilen["Matchcode"].text() + " - " + zeilen["Kurztext"].text(),
            .picture = zeilen["Teile"].whole() > 0 ? "ArtikelOn" : "ArtikelOhne",
            .parent = Angebotswurzel,
            .bold = true};
    QList<TreeNode> nodes;
    for (const Angebotsartikel::Eintrag& eintrag : artikel_.alle())
        if (TreeNode node = gefundene.value(eintrag.Artikel_id)) {
            if (eintrag.Aus) {
                node.picture = "ArtikelOff";
                node.bold = false;
                node.italic = true;
            }
            nodes << node;
        }
    return nodes;
}

// What is below

Auswahl FrageF::Stand() const {
    return {.Antworten = Tree_Fragen ? Tree_Fragen->Antworten() : QList<Antwort>(), .Artikel = artikel_.an()};
}

/// Asks the database what remains: of the price list, and of the chosen node's articles or accessories.
void FrageF::Anzeigen_Knotenartikel() {
    const BusyPointer beschaeftigt;
    const TreeNode node = baum_->selected();
    const Auswahl auswahl = Stand();
    if (node.root == Angebotswurzel) {
        Tree_zubehoer->nodes_Zubehör(
            istAngebotsartikel(node) ? QList<qint64>{Key_Suffix(node.key).toLongLong()} : auswahl.Artikel,
            auswahl);
        liste_->setCurrentWidget(Tree_zubehoer);
    } else if (node) {
        const QList<qint64> seiten =
            Ids_lesen(oDatenbank->cn, "Select S.Struktur_ID from adp_Struktur as S where "
                                          + baum_->Knoten(baum_->node(node.root)).Seitenbedingung() + " and "
                                          + Seite_waehlbar(auswahl));
        baum_->kennzeichnen(QSet<qint64>(seiten.begin(), seiten.end()));
        Laden_Artikelliste(baum_->Knoten(node).Artikelbedingung(), auswahl);
        liste_->setCurrentWidget(Artikel_Grid);
    }
    liste_->setVisible(bool(node));
    StatusBar1->setText(
        1,
        !node ? "Im Vorgang steht noch kein Artikel, zu dem es Zubehör geben könnte."
        : node.key == Preislistenwurzel && baum_->childCount(node.key) == 0
            ? "Die aktuelle Preisliste hat noch keine Seiten, aus denen sich wählen ließe."
        : node.picture == "ArtikelOff"
            ? "Ausgeschaltet heißt: Die Auswahl übergeht den Artikel. Er steht weiter im Angebot."
        : node.root != Angebotswurzel && !auswahl.Artikel.isEmpty() && !Ausgeschlossene_anzeigen->isChecked()
            ? "Die Liste zeigt nur, was zum Angebot noch passt."
            : "");
    Anzeigen_Positionsbereich();
}

void FrageF::Laden_Artikelliste(const QString& bedingung, const Auswahl& auswahl) {
    const QString uebrige = bedingung + " and not " + Artikel_ausgeschlossen(auswahl);
    const bool alle = Ausgeschlossene_anzeigen->isChecked();
    const QSignalBlocker still(Artikel_Grid);
    const Grid::Filling fuellung(Artikel_Grid);
    const QString gewaehlt = Artikel_Grid->text(Artikel_Grid->currentRow(), "A_ID");
    Tabelle_Artikel_ = std::make_unique<cl_flexgrid>(cFeldliste{
        cFeld::Versteckt("A_ID", "A.Artikel_id"),
        {"matchcode", "A.Matchcode", "A.-Nr.", 1500},
        cFeld::Versteckt("stufe", "A.Stufe"),
        {.Feldname = "Bezeichnung", .SQLTerm = "A.Kurztext", .width = 3000, .VarCol = true},
        {"VK_Liste", "A.VK_Liste", "Liste", 1200, "#,##0.00", 100},
    });
    Tabelle_Artikel_->fg_show(Artikel_Grid, "from Artikel as A where " + (alle ? bedingung : uebrige)
                                                + " order by A.Matchcode");
    Artikel_Grid->setBold(-1, -1, true);
    if (alle)
        Ausgeschlossene_kennzeichnen(uebrige);
    Artikel_Grid->setCurrent(qMax(1, Tabelle_Artikel_->Zeile_von("A_ID", gewaehlt)));
}

/// All but these, and what the document has already.
void FrageF::Ausgeschlossene_kennzeichnen(const QString& uebrige) {
    const QList<qint64> ids =
        Ids_lesen(oDatenbank->cn, "Select A.Artikel_id from Artikel as A where " + uebrige);
    QSet<qint64> waehlbare(ids.begin(), ids.end());
    for (const Angebotsartikel::Eintrag& eintrag : artikel_.alle())
        waehlbare.remove(eintrag.Artikel_id);
    for (int zeile = 1; zeile <= Artikel_Grid->rowCount(); ++zeile)
        if (!waehlbare.contains(Artikel_in_Zeile(zeile))) {
            Artikel_Grid->setBold(zeile, -1, false);
            Artikel_Grid->setItalic(zeile, -1, true);
        }
}

qint64 FrageF::Artikel_in_Zeile(int zeile) const {
    return Artikel_Grid->text(zeile, "A_ID").toLongLong();
}

qint64 FrageF::gewaehlter_Artikel() const {
    if (!baum_->selected())
        return 0;
    return liste_->currentWidget() == Artikel_Grid ? Artikel_in_Zeile(Artikel_Grid->currentRow())
                                                   : Zubehoerbaum::Artikel_id(Tree_zubehoer->selected());
}

/// How quotations describe the chosen article. One that a colleague has deleted leaves nothing to see.
void FrageF::Anzeigen_Positionsbereich() {
    bool da = false;
    const auto zeigen = qScopeGuard([&] { FRM_AngebotsForm_->setVisible(da); });
    gezeigter_Artikel_ = Details_anzeigen->isChecked() ? gewaehlter_Artikel() : 0;
    if (gezeigter_Artikel_ == 0)
        return;
    FRM_AngebotsForm_->Laden_Angebotstext(gezeigter_Artikel_, true);
    da = true;
}

/// Accessories come once, however many they are for: five radiators, one thermostat.
QString FrageF::Anzahlhinweis(qint64 Artikel_id) const {
    double menge = 0;
    Recordset haupt(oDatenbank->cn, "Select Artikel_id,max(case when Menge>0 then Menge else 1 end) from "
                                    "Ast_Zubehör_A where Artikel_n_id="
                                        + SQL_Zahl(Artikel_id) + " group by Artikel_id");
    while (haupt.next())
        menge += artikel_.Menge(haupt[0].wholeOr(0)) * haupt[1].numberOr(1);
    return menge <= 1 ? QString()
                      : "\r\rZu den Artikeln im Angebot gehört es rechnerisch mit der Anzahl "
                            + text::fromNumber(menge) + ". Aufgenommen wird es mit der Anzahl 1.";
}

/// Articles that the clerk has switched off stay in the document, also when he takes another for them.
QString FrageF::Ersatzhinweis(qint64 Artikel_id) const {
    QList<qint64> aus;
    for (const Angebotsartikel::Eintrag& eintrag : artikel_.alle())
        if (eintrag.Aus)
            aus << eintrag.Artikel_id;
    if (aus.isEmpty())
        return {};
    QString ersetzte;
    Recordset zeilen(oDatenbank->cn, "Select A.Matchcode,A.Kurztext from Artikel as A where A.Artikel_id in ("
                                         + SQL_Liste(aus) + ") and " + Alternative_zu({Artikel_id}));
    while (zeilen.next())
        ersetzte += '\r' + zeilen[0].text() + ' ' + zeilen[1].text();
    return ersetzte.isEmpty() ? QString()
                              : "\r\rIm Angebot steht weiter, bis Sie es dort löschen:" + ersetzte;
}

void FrageF::Aufnahme(qint64 Artikel_id, bool fragen) {
    const auto& da = artikel_.alle();
    const bool schon_da = da.contains({Artikel_id, false}) || da.contains({Artikel_id, true});
    if (Artikel_id == 0)
        return;
    const QString ersatz = schon_da ? QString() : Ersatzhinweis(Artikel_id);
    if ((fragen || schon_da || !ersatz.isEmpty())
        && !ask(schon_da ? "Der Artikel steht schon im Angebot.\rNoch einmal aufnehmen?"
                         : "Als Position ins Angebot aufnehmen" + Anzahlhinweis(Artikel_id) + ersatz))
        return;
    Q_EMIT Aufnehmen(Artikel_id);
}
