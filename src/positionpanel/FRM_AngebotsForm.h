#pragma once

#include "gridframe/cGridTabelle.h"
#include "layouts/Bilddateien.h"
#include "platform/forms/Controls.h"

class PictureBox;
class QTabWidget;
class RichTextBox;

/// An article as quotations describe it, and what it consists of: for whoever chooses one.
///
///     rahmen->Laden_Angebotstext(4711);
///     on(rahmen, &FRM_AngebotsForm::Aufnehmen, this, &Vorgang_edit::Aufnahme_Artikel);
class FRM_AngebotsForm : public QWidget {
    Q_OBJECT
public:
    /// Where customers look on, its costs stand on the sheet of its parts alone.
    explicit FRM_AngebotsForm(QWidget* parent = nullptr, bool mit_Einkauf = true);
    /// Begins with the description, or leaves the user who compares articles on the sheet where he is. An
    /// Error when there is no such article any more.
    void Laden_Angebotstext(qint64 Artikel_id, bool Blatt_behalten = false);

Q_SIGNALS:
    void Aufnehmen(const QString& Matchcode); ///< it is to go into the document

private:
    void gLaden_Hinterlegung();

    qint64 Artikel_id_ = 0;
    Bilddateien Bilder_;
    std::unique_ptr<cGridTabelle> Tabelle_Hinterlegung_;

    Label *tx_matchcodeneu, *tx_Kurztextneu, *tx_Produkttyp, *tx_Quelle;
    NumberLabel *tx_Sonderpreis, *tx_Sonderpreis_LP, *lbAufschlag; ///< purchase and list price
    QTabWidget* AstEditTab;
    RichTextBox* RichTextBoxP;
    PictureBox* Pos_Image;
    Grid* AStGrid;
    QPushButton* cmd_Speichernpos;
};
