#include "catalogue/frm_PrlView.h"

#include "database/Tabellen.h"
#include "platform/forms/Busy.h"
#include "platform/print/PageBar.h"
#include "platform/print/PrintDialog.h"
#include "platform/print/PrintPreview.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"

#include <QElapsedTimer>
#include <QMenu>
#include <QScrollBar>

using Art = Artikelknoten::Art;

frm_PrlView::frm_PrlView() : Modulfenster("frm_PrlView", "FRM_PrlView") {
    aufbauen();
    Laden_Rabattcodes();
    Laden_Preislisten();
    DTPicker1->setToday();
    weiter_.setSingleShot(true);

    on(cb_GruppenArtikel, &ComboBox::chosen, this, &frm_PrlView::Preisliste_gewaehlt);
    on(Combo1, &ComboBox::chosen, this, &frm_PrlView::Preise_geaendert);
    on(DTPicker1, &DateBox::changed, this, &frm_PrlView::Preise_geaendert);
    for (const auto gewaehlt : {&Tree::chosen, &Tree::taken})
        on(baum_, gewaehlt, this, &frm_PrlView::Knoten_gewaehlt);
    baum_->setContextMenuPolicy(Qt::CustomContextMenu);
    on(baum_, &QWidget::customContextMenuRequested, this, &frm_PrlView::Anzeigen_Popupmenue);
    on(&weiter_, &QTimer::timeout, this, &frm_PrlView::weiterzeichnen);

    Preisliste_gewaehlt();
    Fensterposition_laden(*this, FM_Name);
    guarded([] { const cPRLSeite vorlage; }); // tells at once when it is missing
}

void frm_PrlView::unloading() {
    verbergen();
    Modulfenster::unloading();
}

void frm_PrlView::Laden_Preislisten() {
    cb_GruppenArtikel->add("Preisliste", QString());
    const QStringList listen = Preislisten();
    for (const QString& pref : listen)
        cb_GruppenArtikel->add("Preisliste (" + pref + ")", pref);
    // A new office may have imported a maker's list and no pages of its own.
    const bool eigene = SQL_Anzahl(oDatenbank->cn, "adp_Struktur", "Pref is Null or Pref=''") > 0;
    cb_GruppenArtikel->choose(eigene || cb_GruppenArtikel->count() == 1 ? 0 : 1);
}

/// Each with the percentage of the list price that is left. The first to show are list prices.
void frm_PrlView::Laden_Rabattcodes() {
    Recordset codes(oDatenbank->cn, "Select Kurz,Rabatt from Rabatte where Rabatt is not Null order by Kurz");
    while (codes.next())
        Combo1->add(codes[0].text(), codes[1].number());
    Combo1->setCurrentIndex(Combo1->findData(100.0));
}

void frm_PrlView::Preisliste_gewaehlt() {
    verbergen();
    const QString name = cb_GruppenArtikel->currentText(), pref = cb_GruppenArtikel->key().toString();
    StatusBar1->setText(1, pref.isEmpty() ? "aktuelle Preisliste" : name);
    baum_->clear();
    baum_->setInhalt({.Preisliste = pref, .ganz = true});
    baum_->Wurzel({.key = "V", .text = name});
    baum_->setOpen("V", true);
    for (const QString& register_ : baum_->children("V"))
        baum_->setOpen(register_, true);
}

cPRLAbschnitt::Preise frm_PrlView::Preise() const {
    const double prozent = Combo1->currentIndex() < 0 ? 100 : Combo1->key().toDouble();
    QString stand = text::format(DTPicker1->value(), u"mm/yyyy");
    if (prozent != 100)
        stand += " (" + Combo1->currentText() + ")";
    return {.Faktor = prozent / 100, .Stand = stand};
}

void frm_PrlView::Preise_geaendert() {
    if (gezeigt_ && Preise() != preise_)
        auffrischen();
}

void frm_PrlView::activated() {
    if (std::exchange(veraltet_, false) && gezeigt_)
        auffrischen();
}

/// The sheet that is shown stays in view.
void frm_PrlView::auffrischen() {
    const BusyPointer beschaeftigt;
    const int blatt = VSPrinter1->page(), ausschnitt = VSPrinter1->verticalScrollBar()->value();
    zeigen(was_);
    while (gezeigt_->Dokument->pageCount() <= blatt && gezeigt_->naechste_Seite()) {
    }
    VSPrinter1->refresh();
    VSPrinter1->setPage(blatt);
    VSPrinter1->verticalScrollBar()->setValue(ausschnitt);
    leiste_->refresh();
}

void frm_PrlView::Knoten_gewaehlt(const TreeNode& node) {
    StatusBar1->setText(1, node.text);
    const Artikelknoten was = baum_->Knoten(node);
    if (was.art == Art::Seite)
        zeigen(was);
}

void frm_PrlView::Anzeigen_Popupmenue(const QPoint& stelle) {
    const TreeNode node = baum_->nodeAt(stelle);
    if (!node)
        return;
    baum_->select(node.key);
    StatusBar1->setText(1, node.text);
    const Artikelknoten was = baum_->Knoten(node);
    mnu_popup->clear();
    const auto eintrag = [&](int index, const char* text, auto aktion) {
        QAction* neu = mnu_popup->addAction(text);
        neu->setObjectName(QString("mnu_men(%1)").arg(index));
        on(neu, &QAction::triggered, this, [this, was, aktion] { (this->*aktion)(was); });
        return neu;
    };
    eintrag(6, "&Anzeigen", &frm_PrlView::zeigen)
        ->setEnabled(was.art == Art::Preisliste ? einstellungen.Preview_Gesamt
                     : was.art == Art::Register ? einstellungen.Preview_Register
                                                : true);
    eintrag(11, "&Drucken", &frm_PrlView::drucken);
    mnu_popup->popup(baum_->viewport()->mapToGlobal(stelle));
}

void frm_PrlView::verbergen() {
    weiter_.stop();
    gezeigt_.reset();
    VSPrinter1->setDocument(nullptr);
    Blatt_zeigen("leer");
}

void frm_PrlView::zeigen(const Artikelknoten& was) {
    const BusyPointer beschaeftigt;
    auto gescheitert = qScopeGuard([this] { verbergen(); });
    weiter_.stop();
    preise_ = Preise();
    auto abschnitt =
        std::make_unique<cPRLAbschnitt>(was.Seitenbedingung(), was.Stelle.join(u'.'), preise_, bausteine_);
    abschnitt->naechste_Seite();
    if (abschnitt->naechste_Seite()) // the first one is complete now
        weiter_.start(0);
    was_ = was;
    gezeigt_ = std::move(abschnitt);
    VSPrinter1->setDocument(gezeigt_->Dokument);
    leiste_->refresh();
    Blatt_zeigen("Pic_Blatt");
    gescheitert.dismiss();
}

void frm_PrlView::weiterzeichnen() {
    constexpr int Pause = 50; // ms until the user's clicks and keys count again
    QElapsedTimer uhr;
    uhr.start();
    bool mehr = true;
    while (mehr && uhr.elapsed() < Pause)
        mehr = gezeigt_->naechste_Seite();
    VSPrinter1->refresh();
    leiste_->refresh();
    if (mehr)
        weiter_.start(0);
}

void frm_PrlView::drucken(const Artikelknoten& was) {
    cPRLAbschnitt druck(was.Seitenbedingung(), was.Stelle.join(u'.'), Preise(), bausteine_);
    const std::optional<PrintOrder> auftrag =
        askForPrinter(druck.Dokument->name(), einstellungen.Pfad_PDFArchiv);
    if (!auftrag)
        return;
    const BusyPointer beschaeftigt;
    while (druck.naechste_Seite())
        showLateStep(QString("Seite %1 wird gezeichnet ...").arg(druck.Dokument->pageCount()));
    print(*druck.Dokument, *auftrag);
}
