#pragma once

#include "layouts/Bilddateien.h"
#include "platform/forms/Controls.h"
#include "platform/richtext/RichTextBox.h"
#include "platform/tree/Tree.h"
#include "positionpanel/Positionsentwurf.h"

class PictureBox;
class Positionsblatt;
enum class Positionsspalte;
class QStackedWidget;

/// One position in full: number, texts, prices, picture, and what its article consists of. It stays open
/// while the user works in the grid. What he types here is the panel's until he saves it, goes on to another
/// position or with the same row there, or decides about prices. With the row it is gone.
///
///     rahmen->Bearbeiten_Position(2);
///     Pic_rand->show(rahmen, ...);
class Frm_ArtikelEdit : public QWidget, private Positionsarbeit {
    Q_OBJECT
public:
    Frm_ArtikelEdit(Vorgangsstand& stand, Positionsblatt& blatt, QWidget* parent = nullptr);

    /// Both first take over what has been entered, or ask when it has no text; false when the user stays
    /// with it.
    bool Bearbeiten_Position(int stelle);
    bool Eingabe_Sonderposition();
    /// To the box for what is changed after a click in that column of the grid; else it is the short text.
    void Feld_zeigen(Positionsspalte spalte);
    /// Asks what becomes of changes that are not saved; false when the user stays with them.
    bool verlassen();

    /// Puts into the document what has been entered; false when something is left to mend.
    bool Eingabe_beenden() override { return !geaendert() || speichern(); }
    /// After the document was replaced.
    void neuer_Vorgang() { stand_.Position_in_Arbeit = nullptr; }

Q_SIGNALS:
    void Bearbeiten_beendet(); ///< there is nothing to show any more
    void eingefuegt();         ///< a new position has come

private:
    int stelle() const override { return entwurf_.stelle(); }
    void aufbauen();
    void verbinden();
    void anzeigen();
    void Bild_anzeigen();
    void Knoepfe_anzeigen();
    bool geaendert() const { return stand_.Position_in_Arbeit != nullptr; } ///< and not saved
    void setGeaendert();
    bool weitergehen();
    void verwerfen();
    bool speichern();
    void einfuegen();
    void zuruecksetzen();
    void Bild_waehlen(const QString& pfad);
    void Bild_suchen();
    void Bild_eingeben();
    void Hinterlegung_zeigen(bool zeigen);

    Vorgangsstand& stand_;
    Positionsblatt& blatt_;
    Positionsentwurf entwurf_;
    bool Typ_folgt_ = false;         ///< the product type goes along with the short text
    QPersistentModelIndex begonnen_; ///< in the grid, where the user was when he began a new one
    Bilddateien Bilder_;

    Label *Titel_, *Hinweis_;
    TextBox *tx_matchcodeneu, *tx_Kurztextneu, *Tx_Produkttyp, *tx_quelle;
    NumberBox *tx_Sonderpreis, *tx_Sonderpreis_LP, *tx_Sonderpreis_EK;
    QList<QWidget*> Preise_, Produkttyp_, Bildteile_; ///< what some kinds of rows do not have
    Label* Nummer_;                                   ///< caption
    RichTextBox* RichTextBoxP;
    PictureBox* Pos_Image;
    QStackedWidget* pic_STL; ///< the long text, or the parts
    Tree* Tree_STL;
    QPushButton *cmd_Hinterlegung0, *cmd_Hinterlegung1, *cmd_ResetPos, *cmd_Speichernpos;
};
