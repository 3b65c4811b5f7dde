#include "journals/Journal.h"

#include "documents/Vorgangsablauf.h"
#include "gridframe/cl_flexgrid.h"
#include "journals/Journalfilter.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Panes.h"
#include "tableprint/Tab_VSPreview.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QTimer>

constexpr int Wartezeit = 500;        // until a marked row's payments come
constexpr int Wartezeit_Filter = 300; // while dates are typed

Journal::Journal(QWidget* parent)
    : QWidget(parent), FRM_Filter(new Journalfilter), teilung_(new Splitter(Qt::Vertical)),
      fgrid(named(new Grid, "fgrid")), fgrid_zahlungen(named(new Grid, "fgrid_zahlungen")),
      Timer_Rechnungsbuch(new QTimer(this)), Timer_Filter(new QTimer(this)) {
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte, false);
    spalte->addWidget(FRM_Filter);
    spalte->addWidget(teilung_, 1);
    teilung_->addWidget(fgrid);
    teilung_->addWidget(fgrid_zahlungen);
    teilung_->setFractions({0.7, 0.3});
    fgrid_zahlungen->hide();

    for (const auto& [timer, dauer] :
         {std::pair(Timer_Rechnungsbuch, Wartezeit), std::pair(Timer_Filter, Wartezeit_Filter)}) {
        timer->setSingleShot(true);
        timer->setInterval(dauer);
    }
    on(Timer_Rechnungsbuch, &QTimer::timeout, this, &Journal::Zahlungen_zeigen);
    on(Timer_Filter, &QTimer::timeout, this, &Journal::Laden);
    on(FRM_Filter, &Journalfilter::geaendert, this, [this] { Timer_Filter->start(); });

    on(fgrid, &Grid::selectionMoved, this, [this] {
        Timer_Rechnungsbuch->start();
        Zeile_melden(); // whatever the user does next is for its customer
        Q_EMIT Stand_geaendert();
    });
    for (Grid* grid : {fgrid, fgrid_zahlungen}) {
        grid->setDoubleClickEdits(false);
        on(grid, &Grid::reached, this, [this, grid] { Liste_betreten(grid == fgrid_zahlungen); });
        on(grid, &Grid::cellDoubleClicked, this, [this, grid](int zeile) { Zeile_oeffnen(grid, zeile); });
        on(grid, &Grid::keyPressed, this, [this, grid](QKeyEvent* event) { Taste(grid, event); });
    }
    setFocusProxy(fgrid);
}

Journal::~Journal() {
    if (oVorschau)
        oVorschau->unload();
}

bool Journal::Anzeigen_Journal(const TreeNode& knoten) {
    if (!Journalbuch::zu(knoten))
        return false;
    knoten_ = knoten;
    Laden();
    return true;
}

void Journal::Laden() {
    buch_ = Journalbuch::zu(knoten_); // anew: it knows what is due today
    if (!buch_)
        return;
    const BusyPointer beschaeftigt;
    Timer_Filter->stop();
    const QString id = Journal_Liste ? Journal_Liste->cGridSpalteText(buch_->Key) : QString();
    if (Journal_Liste && Journal_Liste->felder.Position(buch_->Key) + 1 == buch_->felder.size())
        Spalten_behalten();
    FRM_Filter->einrichten(*buch_);
    const Grid::Filling fuellen(fgrid);
    Journal_Liste = std::make_unique<cl_flexgrid>(buch_->felder);
    Journal_Liste->fg_show(fgrid, buch_->SQL_From(FRM_Filter->Bedingungen(*buch_)));
    fgrid->scrollToTop();
    geladen(id);
}

/// As the user has set them on the screen and for paper.
void Journal::Spalten_behalten() {
    for (int i = 0; i < buch_->felder.size(); ++i) {
        const cFeld& bisher = Journal_Liste->felder[i];
        cFeld& feld = buch_->felder[i];
        if (!feld.VarCol)
            feld.width = fgrid->columns()[i + 1].width;
        feld.Druck = bisher.Druck;
        feld.Druckbreite = bisher.Druckbreite;
    }
}

/// The same row is marked as before.
void Journal::geladen(const QString& id) {
    if (const int zeile = Journal_Liste->Zeile_von(buch_->Key, id); zeile > 0)
        fgrid->setCurrent(zeile);
    Zahlungen_zeigen();
    Q_EMIT Stand_geaendert();
}

void Journal::auffrischen() {
    if (!Journal_Liste)
        return;
    if (FRM_Filter->veraltet())
        return Laden();
    const QString id = Journal_Liste->cGridSpalteText(buch_->Key);
    Journal_Liste->fg_refresh();
    geladen(id);
}

QList<qint64> Journal::markierte() const {
    return Journal_Liste ? Journal_Liste->Ids(buch_->Key) : QList<qint64>();
}

void Journal::loeschen() {
    const QList<qint64> ids = markierte();
    if (ids.isEmpty())
        return say("Keine Vorgänge zum Löschen ausgewählt!");
    const QString anzahl = ids.size() > 1 ? QString("%1 selektierte").arg(ids.size()) : "Selektierte",
                  folge = buch_->vorgangstyp ? Loeschfolge(*buch_->vorgangstyp, ids) : Zahlungshinweis(ids);
    if (!ask(anzahl + " Vorgänge sollen gelöscht werden.\r\r" + (folge.isEmpty() ? "" : folge + "\r\r")
             + "Löschen ausführen ?"))
        return;
    if (!buch_->vorgangstyp) {
        Zahlungen_loeschen(ids);
        return auffrischen();
    }
    const Beleg typ = *buch_->vorgangstyp;
    const QList<qint64> geloeschte = Vorgaenge_loeschen(typ, ids);
    Q_EMIT Belege_geaendert(typ, geloeschte);
    auffrischen();
    if (const QString hinweis = Loeschhinweis(typ); geloeschte.size() < ids.size() && !hinweis.isEmpty())
        say(hinweis);
}

void Journal::Storno_aufheben() {
    const QList<qint64> ids = markierte();
    if (ids.isEmpty())
        return say("Keine Rechnung ausgewählt!");
    if (!ask("Storno der Rechnung(en) aufheben?"))
        return;
    ::Storno_aufheben(ids);
    Q_EMIT Belege_geaendert(Beleg::Rechnung, {});
    auffrischen();
    if (const QString hinweis = Abzugshinweis(ids); !hinweis.isEmpty())
        say(hinweis);
}

void Journal::Drucken_Liste() {
    if (oVorschau)
        oVorschau->unload();
    auto* vorschau = new Tab_VSPreview;
    oVorschau = vorschau;
    vorschau->Drucken_Tabelle(*Journal_Liste);
}

bool Journal::leer() const {
    return fgrid->rowCount() == 0;
}

int Journal::einzige_Zeile() const {
    const QList<int> zeilen = fgrid->selectedRows();
    return zeilen.size() == 1 ? zeilen[0] : 0;
}

qint64 Journal::Rechnung_der_Zahlungen() const {
    return fgrid_zahlungen->isHidden() ? 0 : fgrid->text(einzige_Zeile(), buch_->Key).toLongLong();
}

bool Journal::in_Zahlungen() const {
    return (buch_ && !buch_->vorgangstyp) || (unten_ && !fgrid_zahlungen->isHidden());
}

void Journal::Liste_betreten(bool unten) {
    if (std::exchange(unten_, unten) != unten)
        Q_EMIT Stand_geaendert();
}

void Journal::Zeile_melden() {
    if (!buch_ || !buch_->vorgangstyp)
        return;
    const int zeile = einzige_Zeile();
    Q_EMIT Beleg_gewaehlt(*buch_->vorgangstyp, fgrid->text(zeile, buch_->Key).toLongLong(),
                          fgrid->text(zeile, "ADR_ID").toLongLong());
}

/// Of the marked invoice.
void Journal::Zahlungen_zeigen() {
    const int zeile = Belegart() == Beleg::Rechnung ? einzige_Zeile() : 0;
    if (zeile > 0) {
        const Journalbuch buch =
            Journalbuch::Zahlungen_zur_Rechnung(fgrid->text(zeile, buch_->Key).toLongLong());
        Zahlungen_Liste = std::make_unique<cl_flexgrid>(buch.felder);
        Zahlungen_Liste->fg_show(fgrid_zahlungen, buch.SQL_From());
    }
    if (fgrid_zahlungen->isHidden() == (zeile > 0)) {
        fgrid_zahlungen->setVisible(zeile > 0);
        if (zeile > 0)
            fgrid->scrollTo(fgrid->currentIndex());
    }
}

void Journal::Zeile_oeffnen(const Grid* grid, int zeile) {
    if (zeile < 1 || grid->selectedRows().size() != 1)
        return;
    if (grid == fgrid_zahlungen || !buch_->vorgangstyp)
        Q_EMIT Zahlung_oeffnen(grid->text(zeile, "Zahlungen_ID").toLongLong());
    else if (knoten_.key != "R5") // what is cancelled stays closed
        Q_EMIT Dokument_oeffnen(*buch_->vorgangstyp, grid->text(zeile, buch_->Key).toLongLong());
    if (!isVisible()) // nobody waits for the marked row's payments
        Timer_Rechnungsbuch->stop();
}

void Journal::Taste(const Grid* grid, QKeyEvent* event) {
    if (isEnter(event)) {
        event->accept();
        Zeile_oeffnen(grid, grid->currentRow());
    } else if (event->key() == Qt::Key_Delete && grid == fgrid) {
        event->accept();
        loeschen();
    }
}
