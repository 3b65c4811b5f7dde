#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"
#include "platform/richtext/RichTextBox.h"

class QGroupBox;

/// The three texts of a document: the covering letter, and those before and after the positions, each with
/// its font bar and with files to read from and save to.
class Dokumenttexte : public QObject, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Dokumenttexte(Vorgangsstand& stand);

    QWidget* Zusatztexte() const {
        return Zusatztexte_;
    }                             ///< page with the texts before and after the positions
    QWidget* Anschreiben() const; ///< editor of the covering letter

    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

    bool getippt() const; ///< something that a document without positions would lose
    /// The office's texts for a document of that kind: in a new one, and in place of those for another kind.
    /// What the user has written stays.
    void Standardtexte_laden(const Cl_Vorgang& vorgang);
    /// The one before (1) or after (2) the positions, as RTF; nothing when there is none or it can't be read.
    static std::optional<QString> Standardtext(int index, const Cl_Vorgang& vorgang);

protected:
    bool eventFilter(QObject* box, QEvent* event) override;

private:
    struct Text {
        QGroupBox* Rahmen;
        RichTextBox* Box;
        TextBox* tx_quelle; ///< name of its file
        bool eigener() const;
    };
    Text anlegen(int index);
    bool ersetzlich(int index) const;
    static bool lesen(const Text& text, const QString& datei);
    static void speichern(const Text& text);
    void suchen(int index);

    Vorgangsstand& stand_;
    std::array<Text, 3> texte_; ///< as the document numbers them
    QWidget* Zusatztexte_;
};
