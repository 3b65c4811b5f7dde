#pragma once

#include "platform/forms/Controls.h"

/// Asks into which Excel file a list is to be written.
class FRM_Excel : public QWidget {
    Q_OBJECT
public:
    /// `was` says what is in the list.
    explicit FRM_Excel(const QString& was, QWidget* parent = nullptr);
    void Laden();

Q_SIGNALS:
    void Speichern(const QString& datei);

private:
    bool Datei_waehlen(); ///< false when the user gave up

    TextBox* Tx_Excelfile;
};
