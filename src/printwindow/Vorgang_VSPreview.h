#pragma once

#include "gridframe/cFeldliste.h"
#include "parts/Planungslisten.h"
#include "platform/print/PreviewWindow.h"
#include "printwindow/Druckauftrag.h"

class FloatingPanel;
class Frm_spalten;
class cl_PrintV;

/// Prints business documents and the lists of planned orders. Each job opens a window of its own.
///
///     auto* fenster = new Vorgang_VSPreview("Standard", 1);      // page layout, copies; to look at first
///     fenster->Drucken_Vorgang({.Druckform = Beleg::Rechnung, .ids = {17, 18}});
///     (new Vorgang_VSPreview("Vordruck", 2, false))->Drucken_Vorgang(...);   // straight to the printer
///     fenster->Drucken_Planung({Planungsliste::Lieferschein, {7}, 1});         // delivery 1 of order 7
class Vorgang_VSPreview : public PreviewWindow {
    Q_OBJECT
public:
    explicit Vorgang_VSPreview(const QString& DruckerLayout = "Standard", int Kopien = 1,
                               bool preview = true);
    void Drucken_Vorgang(const Druckauftrag& auftrag);
    void Drucken_Planung(const Planungsauftrag& auftrag);

    /// Stores what was typed into the documents beside the preview, before they are printed. False: it was
    /// refused.
    std::function<bool(Beleg Druckform, const QList<qint64>& ids)> Speichern;

Q_SIGNALS:
    /// These documents have come out, on paper or as a PDF.
    void gedruckt(Beleg Druckform, const QList<qint64>& ids);

protected:
    /// Whoever comes back to it sees the documents as they are stored now.
    void activated() override;
    bool mayPrint() override;
    void printed(int from, int to) override;

private:
    /// `einrichten` sets what the job needs: the members Druckform_, ids_, felder_, Bedenken_ and Ausgabe_.
    void drucken(const std::function<void()>& einrichten);
    void Ausdruck_erstellen();
    bool veraltet() const; ///< the documents were stored again since they were drawn
    void auffrischen();    ///< the same part of the pages stays in view
    /// To be asked before pages leave the window. False: the user has been told, and sees the new ones.
    bool noch_aktuell();
    void Spalten_waehlen();
    void Spalten_uebernehmen();
    void PDF_speichern();
    void Dokumentlayout_einstellen();

    const int Kopien_;
    Beleg Druckform_{};
    cFeldliste felder_;
    std::function<void(cl_PrintV& druck)> Ausgabe_;
    QList<qint64> ids_;
    QStringList Stand_; ///< of the documents when they were drawn
    std::function<QStringList()> Bedenken_;
    QStringList hingenommene_;   ///< doubts in spite of which the user prints
    QMap<int, qint64> Anfaenge_; ///< the documents by their first pages
    bool mitErhoehung_ = false;  ///< letters that come out raise levels
    QSet<qint64> erhoeht_;       ///< that have done so
    FloatingPanel* Pic_rand;
    Frm_spalten* Spalten_;
};
