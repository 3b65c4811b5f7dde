#pragma once

#include "browser/Kundenvorgaenge.h"
#include "documents/Vorgangswahl.h"

#include <span>

class Journal;
class PictureButton;

/// The toolbar. It shows just what can be done now: what is there for the open document from the left, saving
/// at the right edge.
class Befehlsleiste : public QWidget {
    Q_OBJECT
public:
    /// As the buttons are numbered: cmd1(5) is "Speichern".
    enum Befehl {
        Neu = 1,
        Zahlung = 2, ///< a new one
        Kopie = 3,
        Speichern = 5,
        Storno = 6,
        Loeschen = 7,
        Excel = 8,
        Liste = 9,
        Druck = 10,
        Aufnahme = 14, ///< positions of another document
        Ueberfuehren = 15,
        Schlussrechnung = 16,
        Gutschrift = 17,
        Export = 18,
        Storno_aufheben = 19,
        Import = 20,
    };

    Befehlsleiste(const Vorgangsstand& stand, const Vorgangswahl& wahl, QWidget* parent = nullptr);

    /// After the user has pointed at something, or documents were stored or deleted: with the document that
    /// the tree marks, nothing while it is out of sight, and with the journal while it lies above the
    /// document. Follows unsaved changes by itself.
    void zeigen(const std::optional<Belegknoten>& markierter, const Journal* journal);
    const QWidget* Knopf(Befehl befehl) const; ///< what the command asks for appears below it

Q_SIGNALS:
    void gewaehlt(int befehl);

private:
    struct Eintrag;
    static std::span<const Eintrag> Eintraege();
    void zeigen();

    // What a command can be used on.
    bool loeschbar() const;
    bool offeneRechnung() const;
    bool offenerVorgang() const;
    bool kannAufnehmen() const;
    bool entstehtAus(qint64 Vorgang_id) const;
    bool in_Zahlungen() const;
    bool inListe() const;

    const Vorgangsstand& stand_;
    const Vorgangswahl& wahl_;
    std::optional<Belegknoten> markierter_; ///< whose positions the open document can take
    const Journal* journal_ = nullptr;
    QList<PictureButton*> cmd1; ///< by Eintraege()
};
