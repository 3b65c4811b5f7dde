#pragma once

#include "platform/forms/Controls.h"

#include <array>

/// What the lines of a postal address are, in the order in which they are typed.
struct Anschriftzeile {
    const char* Tip;
    const char* Spalte; ///< of the table "Adressen"; a document's begins with "l"
};
inline constexpr std::array Anschriftzeilen = {
    Anschriftzeile{"Anrede", "Anrede"},
    Anschriftzeile{"Name Teil1", "Anschrift1"},
    Anschriftzeile{"Name Teil2", "Anschrift2"},
    Anschriftzeile{"Name Teil3", "Anschrift3"},
    Anschriftzeile{"Strasse/Postfach", "Strasse"},
    Anschriftzeile{"Land", "LKZ"},
    Anschriftzeile{"PLZ", "PLZ"},
    Anschriftzeile{"Ort", "Ort"},
};

/// A postal address to type in, as it will be seen through the window of the envelope.
class Anschriftfenster : public QFrame {
    Q_OBJECT
public:
    /// A customer's, or a document's for its delivery.
    explicit Anschriftfenster(const QString& name, bool Lieferung = false);

    QString Zeile(int i) const { return zeilen_[size_t(i)]->text(); }
    void setZeile(int i, const QString& text);
    void beginnen(); ///< puts the cursor where the name goes

Q_SIGNALS:
    void geaendert(int i); ///< by the user
    void verlassen();      ///< one of the lines

private:
    void Hinweise_zeigen(bool bearbeitet);
    std::array<TextBox*, Anschriftzeilen.size()> zeilen_;
};
