#include "journals/Journal.h"

#include "gridframe/cl_flexgrid.h"
#include "journals/Journalfilter.h"
#include "journals/Zahlungen.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Panes.h"
#include "tableprint/Tab_VSPreview.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QScrollBar>
#include <QSet>
#include <QSignalBlocker>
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

    on(fgrid, &Grid::selectionMoved, this, [this] { Timer_Rechnungsbuch->start(); });
    for (Grid* grid : {fgrid, fgrid_zahlungen}) {
        on(grid, &Grid::selectionMoved, this, [this, grid] { Zeilen_melden(grid); });
        grid->installEventFilter(this);
        grid->viewport()->installEventFilter(this);
        on(grid, &Grid::taken, this, [this, grid](int zeile) { Zeile_oeffnen(grid, zeile); });
    }
    on(fgrid, &Grid::keyPressed, this, [this](QKeyEvent* event) {
        if (event->key() != Qt::Key_Delete)
            return;
        event->accept();
        Zeilen_melden(fgrid);
        Q_EMIT Loeschen_gewuenscht();
    });
    setFocusProxy(fgrid);
}

Journal::~Journal() {
    if (oVorschau)
        oVorschau->unload();
}

bool Journal::Anzeigen_Journal(const TreeNode& knoten) {
    if (!Journalbuch::zu(knoten))
        return false;
    const bool wieder = knoten_.key == knoten.key;
    const int oben = fgrid->verticalScrollBar()->value();
    knoten_ = knoten;
    unten_ = false;
    Laden();
    const QSignalBlocker still(fgrid);
    fgrid->setSelectedRows({}); // the row is in view again, but he hasn't chosen it
    Zahlungen_zeigen();
    if (wieder && fgrid->currentIndex().isValid()) { // the row that he opened stands where it stood
        fgrid->verticalScrollBar()->setValue(oben);
        fgrid->scrollTo(fgrid->currentIndex());
    }
    return true;
}

void Journal::Laden() {
    buch_ = Journalbuch::zu(knoten_); // anew: it knows what is due today
    if (!buch_)
        return;
    const BusyPointer beschaeftigt;
    Timer_Filter->stop();
    const QList<qint64> bisher = markierte();
    const QSignalBlocker still(fgrid);
    if (Journal_Liste && Journal_Liste->felder.size() == buch_->felder.size()
        && Journal_Liste->felder.Position(buch_->Key) >= 0)
        Spalten_behalten();
    FRM_Filter->einrichten(*buch_);
    const Grid::Filling fuellen(fgrid);
    Journal_Liste = std::make_unique<cl_flexgrid>(buch_->felder);
    Journal_Liste->fg_show(fgrid, buch_->SQL_From(FRM_Filter->Bedingungen(*buch_)));
    fgrid->setHint(FRM_Filter->sucht_Kunden()
                       ? "Nichts gefunden: " + FRM_Filter->Ueberschrift().section(u'\r', 0, 0)
                             + ".\nMitten im Namen suchen Sie mit * davor und dahinter."
                       : "");
    fgrid->scrollToTop();
    geladen(bisher);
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

QList<int> Journal::Zeilen(const QList<qint64>& ids) const {
    const QSet<qint64> gesuchte(ids.begin(), ids.end());
    const int spalte = fgrid->column(buch_->Key);
    QList<int> zeilen;
    for (int zeile = 1; zeilen.size() < gesuchte.size() && zeile <= fgrid->rowCount(); ++zeile)
        if (gesuchte.contains(fgrid->text(zeile, spalte).toLongLong()))
            zeilen << zeile;
    return zeilen;
}

void Journal::geladen(const QList<qint64>& markierte) {
    const QList<int> zeilen = Zeilen(markierte);
    if (zeilen.size() == 1)
        fgrid->setCurrent(zeilen[0]); // into view
    fgrid->setSelectedRows(zeilen);
    Zahlungen_zeigen();
    Q_EMIT Zeilen_geladen();
}

void Journal::auffrischen() {
    if (!Journal_Liste)
        return;
    if (FRM_Filter->veraltet())
        return Laden();
    const QList<qint64> bisher = markierte();
    const QSignalBlocker still(fgrid);
    Journal_Liste->fg_refresh();
    geladen(bisher);
}

void Journal::Zahlung_zeigen(qint64 Zahlungen_id) {
    if (Belegart() || (!Konto().isEmpty() && Zahlung_lesen(Zahlungen_id).Konto != Konto()))
        return; // it stands below its invoice, or in another book
    while (Zeilen({Zahlungen_id}).isEmpty() && FRM_Filter->lockern())
        Laden();
    fgrid->scrollTo(fgrid->model()->index(Zeilen({Zahlungen_id}).value(0) - 1, 0));
}

QList<qint64> Journal::markierte() const {
    return Journal_Liste ? Journal_Liste->Ids(buch_->Key) : QList<qint64>();
}

Gewaehltes Journal::gewaehltes() const {
    if (unten_ && !fgrid_zahlungen->isHidden())
        return {.wo = Gewaehltes::Buch, .ids = Zahlungen_Liste->Ids("Zahlungen_ID")};
    const QList<int> zeilen = fgrid->selectedRows();
    const auto kunde = [this](int zeile) { return fgrid->text(zeile, "ADR_ID").toLongLong(); };
    const qint64 erster = zeilen.isEmpty() ? 0 : kunde(zeilen[0]);
    const bool einziger = std::ranges::all_of(zeilen, [&](int zeile) { return kunde(zeile) == erster; });
    return {.wo = Gewaehltes::Buch,
            .id_Kunde = einziger ? erster : 0,
            .vorgangstyp = Belegart(),
            .ids = markierte()};
}

void Journal::Drucken_Liste() {
    FRM_Filter->Kunde_gewaehlt(); // the button leaves the focus there
    if (Timer_Filter->isActive())
        Laden();
    if (oVorschau)
        oVorschau->unload();
    auto* vorschau = new Tab_VSPreview;
    oVorschau = vorschau;
    vorschau->Drucken_Tabelle(*Journal_Liste, FRM_Filter->Ueberschrift());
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

/// Who clicks into a list, be it on the marked row, or goes there with Tab means what is marked in it. The
/// focus alone also comes with the window, or because something else was closed.
bool Journal::eventFilter(QObject* object, QEvent* event) {
    const bool klick = event->type() == QEvent::MouseButtonRelease;
    if (klick || (event->type() == QEvent::KeyRelease && isTab(static_cast<QKeyEvent*>(event))))
        guarded([&] {
            if (isVisible()) // a double-click has opened something else
                Zeilen_melden(isPartOf(object, fgrid_zahlungen) ? fgrid_zahlungen : fgrid);
        });
    return false;
}

void Journal::Zeilen_melden(const Grid* grid) {
    unten_ = grid == fgrid_zahlungen;
    Q_EMIT gewaehlt(gewaehltes());
}

/// Of the marked invoice.
void Journal::Zahlungen_zeigen() {
    const QSignalBlocker still(fgrid_zahlungen);
    const int zeile = Belegart() == Beleg::Rechnung ? einzige_Zeile() : 0;
    if (zeile > 0) {
        const Journalbuch buch =
            Journalbuch::Zahlungen_zur_Rechnung(fgrid->text(zeile, buch_->Key).toLongLong());
        Zahlungen_Liste = std::make_unique<cl_flexgrid>(buch.felder);
        Zahlungen_Liste->fg_show(fgrid_zahlungen, buch.SQL_From());
        fgrid_zahlungen->setHint(fgrid->text(zeile, "Stand") == "O"
                                     ? "Für eine Zahlung klicken Sie hierher und dann auf „Neu“."
                                     : "");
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
