#pragma once

#include "articlewindow/Artikelrahmen.h"
#include "shell/Befehlspane.h"

/// The command pane of a window that lists articles. Each function opens the frame of one command, filled for
/// what the window shows; the frame runs it and tells the window what has changed.
///
///     pane = new AST_Allgemein_eigenschaft(*this, this);
///     on(cmd4[0], &PictureButton::clicked, this, [this] { pane->Artikel(Bearbeitung::Neuanlage); });
class AST_Allgemein_eigenschaft : public Befehlspane {
    Q_OBJECT
public:
    AST_Allgemein_eigenschaft(Artikelsicht& sicht, Window* owner);

    void Artikel(Bearbeitung art); ///< of the level that is shown
    void Eigenschaften();
    void Loeschen();
    void Kalkulation();
    void Berechnen(); ///< at once for purchased articles, with all that is made of them
    void XML_Export();
    void XML_Import();

    void Lieferant_neu();
    void Lieferant_loeschen(int Lieferant);

    // For the supplier whose articles are listed
    void Rabattgruppen();
    void Datanorm_Aktualisierung();
    void Korrekturfile();
    void Artikelset();

    /// Below a place of the price list: {} adds a register, {"A"} a chapter there, {"A", "3"} a page.
    void Preislistenabschnitt(const QStringList& oben);
    /// With a main group one below it.
    void Warengruppe(const QString& Hauptwarengruppe = {}, const QString& Bezeichnung = {});

private:
    Artikelsicht& sicht_;
};
