#pragma once

#include "documents/Vorgangsstand.h"

#include <span>

class PictureButton;

/// The toolbar. It shows just what can be done now, each command always in its own place.
class Befehlsleiste : public QWidget {
    Q_OBJECT
public:
    /// As the buttons are numbered: cmd1(5) is "Speichern".
    enum Befehl {
        Neu = 1,
        Speichern = 5,
        Storno = 6,
        Loeschen = 7,
        Druck = 10,
        Ueberfuehren = 15,
        Schlussrechnung = 16,
        Gutschrift = 17,
    };

    explicit Befehlsleiste(const Vorgangsstand& stand, QWidget* parent = nullptr);

    /// After another document was opened or another node selected. Follows unsaved changes by itself.
    void zeigen(const TreeNode& knoten, const TreeNode& darueber);

Q_SIGNALS:
    void gewaehlt(int befehl);

private:
    struct Eintrag;
    static std::span<const Eintrag> Eintraege();
    void zeigen();

    // What a command can be used on.
    bool offeneRechnung() const;
    bool offenerAuftrag() const;
    bool entstehtAus(const TreeNode& knoten) const;

    const Vorgangsstand& stand_;
    TreeNode knoten_, darueber_;
    QList<PictureButton*> cmd1; ///< by Eintraege()
};
