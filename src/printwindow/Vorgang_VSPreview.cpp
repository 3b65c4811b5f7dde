#include "printwindow/Vorgang_VSPreview.h"

#include "database/Arbeitsdatenbank.h"
#include "documents/Vorgangsablauf.h"
#include "gridframe/Frm_spalten.h"
#include "layoutwindows/Dokumentlayout.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Panes.h"
#include "platform/print/PrintPreview.h"
#include "printwindow/Ausgabe_Planung.h"
#include "printwindow/Ausgabe_Vorgang.h"
#include "printwindow/Druckabfragen.h"
#include "printwindow/Druckbedenken.h"
#include "printwindow/Planungsfelder.h"

#include <QScrollBar>

Vorgang_VSPreview::Vorgang_VSPreview(const QString& DruckerLayout, int Kopien, bool preview)
    : PreviewWindow("Vorgang_VSPreview", "Seitenvorschau Vorgang", preview), Kopien_(Kopien),
      Pic_rand(named(new FloatingPanel(this), "Pic_rand")), Spalten_(new Frm_spalten(Pic_rand)) {
    Spalten_->setDrucklayout(DruckerLayout);
    Spalten_->layout()->addWidget(hintLabel("Gilt nur für diese Vorschau."));
    auto* pdf = named(new PictureButton("document-save-as", "als PDF Speichern"), "cmd1", 4);
    auto* layout =
        named(new PictureButton("document-properties", "Einstellung des Dokumentlayouts"), "cmd2", 0);
    auto* spalten =
        named(new PictureButton("object-columns", "Spalten auswählen und Formatieren"), "cmd2", 1);
    addPageCommand(pdf);
    addCommand(layout);
    addCommand(spalten);
    on(pdf, &PictureButton::clicked, this, &Vorgang_VSPreview::PDF_speichern);
    on(layout, &PictureButton::clicked, this, &Vorgang_VSPreview::Dokumentlayout_einstellen);
    on(spalten, &PictureButton::clicked, this, &Vorgang_VSPreview::Spalten_waehlen);
    on(Spalten_, &Frm_spalten::bestaetigt, this, &Vorgang_VSPreview::Spalten_uebernehmen);
}

void Vorgang_VSPreview::drucken(const std::function<void()>& einrichten) {
    const auto fertig = qScopeGuard([this] {
        if (isHidden())
            unload(); // nobody else would
    });
    einrichten();
    Ausdruck_erstellen();
}

void Vorgang_VSPreview::Drucken_Vorgang(const Druckauftrag& auftrag) {
    drucken([&] {
        Druckform_ = auftrag.Druckform;
        if (Dokumentart::von(Druckform_).ausfuehrlich)
            Spalten_->layout()->addWidget(
                hintLabel("Mit oder ohne Einzelpreise: „EP“ im Vorgang, vor dem Druck."));
        ids_ = auftrag.ids;
        felder_ = Positionsfelder(auftrag.Druckform, auftrag.Variante, auftrag.mitPosPreisen);
        mitErhoehung_ = auftrag.mitErhoehung;
        Bedenken_ = [this, auftrag] { return Druckbedenken(Spalten_->Drucklayout(), auftrag); };
        Ausgabe_ = [this, auftrag](cl_PrintV& druck) {
            const QList<int> anfaenge = Ausgabe_Vorgang(druck, auftrag, felder_);
            Anfaenge_.clear();
            for (int i = 0; i < anfaenge.size(); ++i)
                Anfaenge_.insert(anfaenge[i], auftrag.ids[i]);
        };
    });
}

void Vorgang_VSPreview::Drucken_Planung(const Planungsauftrag& auftrag) {
    drucken([&] {
        if (auftrag.ids.isEmpty())
            throw Error("Bitte Druckvorgänge auswählen !");
        Druckform_ = Beleg::Planung;
        ids_ = auftrag.ids;
        felder_ = Planungsfelder(auftrag);
        Bedenken_ = [this, auftrag] { return Druckbedenken(Spalten_->Drucklayout(), auftrag); };
        Ausgabe_ = [this, auftrag](cl_PrintV& druck) { Ausgabe_Planung(druck, auftrag, felder_); };
    });
}

void Vorgang_VSPreview::Ausdruck_erstellen() {
    Stand_ = Druckstand(Druckform_, ids_);
    Firmenkopf_laden();
    Nummernformate_laden();
    const auto druck = std::make_shared<cl_PrintV>(Spalten_->Drucklayout());
    druck->Seitenwechsel = [this] { pageBegun(); };
    run(druck, {.printer = druck->Blatt().Druckername, .copies = Kopien_}, [&] { Ausgabe_(*druck); });
}

/// What was deleted meanwhile can still be looked at.
bool Vorgang_VSPreview::veraltet() const {
    const QStringList stand = Druckstand(Druckform_, ids_);
    return stand != Stand_ && stand.size() >= Stand_.size();
}

void Vorgang_VSPreview::auffrischen() {
    erhoeht_.clear();               // what comes out next are other letters
    QWidget* fokus = focusWidget(); // its button is out of use meanwhile
    const int seite = VSP->page();
    const QPoint ausschnitt(VSP->horizontalScrollBar()->value(), VSP->verticalScrollBar()->value());
    Ausdruck_erstellen();
    VSP->setPage(seite);
    VSP->horizontalScrollBar()->setValue(ausschnitt.x());
    VSP->verticalScrollBar()->setValue(ausschnitt.y());
    if (fokus)
        fokus->setFocus();
}

void Vorgang_VSPreview::activated() {
    try {
        if (!veraltet())
            return;
    } catch (const DataError&) { // finished pages need no database
        return;
    }
    auffrischen();
}

bool Vorgang_VSPreview::noch_aktuell() {
    if (!veraltet())
        return true;
    auffrischen();
    say("Was hier gedruckt wird, wurde inzwischen geändert.\r"
        "Bitte sehen Sie die neuen Seiten durch und geben Sie sie dann noch einmal aus.");
    return false;
}

bool Vorgang_VSPreview::mayPrint() {
    if ((Speichern && !Speichern(Druckform_, ids_)) || !noch_aktuell())
        return false;
    QStringList neue = Bedenken_();
    neue.removeIf([this](const QString& eines) { return hingenommene_.contains(eines); });
    if (neue.isEmpty())
        return true;
    if (!Trotzdem_drucken(neue))
        return false;
    hingenommene_ << neue;
    return noch_aktuell(); // the question may have waited for long
}

void Vorgang_VSPreview::printed(int from, int to) {
    QList<qint64> ids;
    for (auto vorgang = Anfaenge_.cbegin(); vorgang != Anfaenge_.cend() && vorgang.key() <= to; ++vorgang)
        if (const auto naechster = std::next(vorgang);
            naechster == Anfaenge_.cend() || naechster.key() > from)
            ids << *vorgang;
    Q_EMIT gedruckt(Druckform_, ids);
    ids.removeIf([this](qint64 id) { return erhoeht_.contains(id); });
    if (!mitErhoehung_ || ids.isEmpty())
        return;
    Mahnstufe_erhoehen(ids);
    erhoeht_ += QSet(ids.begin(), ids.end());
}

void Vorgang_VSPreview::Dokumentlayout_einstellen() {
    (new Dokumentlayout)->Einstellung(Druckform_);
    Ausdruck_erstellen();
}

/// Without those that only serve the others.
static cFeldliste waehlbar(const cFeldliste& felder) {
    cFeldliste gewaehlte;
    for (const cFeld& feld : felder)
        if (!feld.PrintByFlag2)
            gewaehlte << feld;
    return gewaehlte;
}

void Vorgang_VSPreview::Spalten_waehlen() {
    Spalten_->zeigen(waehlbar(felder_));
    Pic_rand->show(Spalten_, VSP->pos());
}

void Vorgang_VSPreview::Spalten_uebernehmen() {
    cFeldliste gewaehlte = waehlbar(felder_);
    Spalten_->uebernehmen(gewaehlte);
    for (const cFeld& feld : std::as_const(gewaehlte))
        felder_[feld.Feldname] = feld;
    Pic_rand->hide();
    Ausdruck_erstellen();
}

void Vorgang_VSPreview::PDF_speichern() {
    if (!mayPrint())
        return;
    const QString datei = askForPdf(document()->name(), einstellungen.Pfad_PDFArchiv);
    if (datei.isEmpty() || !noch_aktuell())
        return;
    {
        const BusyPointer beschaeftigt;
        writePdf(*document(), datei);
        printed(1, document()->pageCount());
    }
    say(files::real(datei) + "\rwurde erzeugt"); // as the file manager names it
}
