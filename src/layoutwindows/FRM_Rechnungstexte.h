#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "shell/cVorgangsnummer.h"

class QGridLayout;
class QTabWidget;

/// Settings of the documents: the last numbers given out, the number formats, and the texts before and after
/// the positions.
///
///     (new FRM_Rechnungstexte)->openModal();
class FRM_Rechnungstexte : public Window {
    Q_OBJECT
public:
    FRM_Rechnungstexte();

protected:
    Closing mayClose() override;

private:
    enum Seite { Rechnungen, Mahnungen, Vorgaenge };

    struct Nummernkreis {
        const char *Spalte, *Tabelle; ///< counter, and whose numbers it gives
        const char* Meldung;          ///< when the numbers that would come next are taken
        NumberBox* Box = nullptr;
        int geladen = 0;
    };
    struct Maske {
        const char* Spalte;
        Seite seite;
        cVorgangsnummer& Format;
        NumberBox* Nummer = nullptr; ///< whose number the preview shows
        TextBox* Box = nullptr;      ///< without one the format is only kept
        Label* Anzeige = nullptr;
        cVorgangsnummer Vorschau = Format;

        bool geaendert() const { return Vorschau.Formatstring() != Format.Formatstring(); }
    };

    void aufbauen();
    QGridLayout* Seite_anlegen(Seite seite, const QString& titel, const QString& tip);
    void Nummernfeld(QGridLayout* seite, Nummernkreis& kreis, const QString& name, const QString& titel);
    void Maskenfeld(QGridLayout* seite, Maske& maske, NumberBox* nummer, const QString& box,
                    const QString& anzeige, const QString& titel, const QString& wessen);
    void Laden();
    void Vorschau_zeigen();
    void Datei_waehlen(TextBox* box);
    void Masken_pruefen(Seite seite) const;
    bool geaendert() const;
    void Uebernehmen(Seite seite);
    void Nummer_speichern(Nummernkreis& kreis);

    /// Without it there are the texts alone: numbers and formats stand in there.
    const bool mit_Datenbank_;
    QTabWidget* Seiten;
    std::array<Nummernkreis, 2> Kreise = {
        Nummernkreis{"ANummer", "Vorgang", "Es existieren Vorgänge mit Vorgangsnummer im Bereich"},
        Nummernkreis{"RNummer", "Rechnung", "Es existieren Rechnungen mit Rechnungsnummer im Bereich"}};
    std::array<Maske, 5> Masken = {
        Maske{"ANFormat", Vorgaenge, Nummer_Angebot}, Maske{"AFormat", Vorgaenge, Nummer_Auftrag},
        Maske{"RFormat", Rechnungen, Nummer_Rechnung}, Maske{"MFormat", Mahnungen, Nummer_Mahnung},
        Maske{"ProvFormat", Vorgaenge, Nummer_Provision}};
    QMap<QString, TextBox*> Textdateien; ///< by their settings keys: "vorAngebot"
};
