#pragma once

#include "platform/forms/Controls.h"
#include "shell/cVorgangsnummer.h"

class Cl_Vorgang;

/// Asks for another number of a stored document and shows how it will look.
class FRM_VNR_Edit : public QWidget {
    Q_OBJECT
public:
    explicit FRM_VNR_Edit(QWidget* parent = nullptr);
    void Laden(const Cl_Vorgang& vorgang);

Q_SIGNALS:
    void Speichern(const QString& nummer); ///< as it was typed

private:
    TextBox* tx_VNummer;
    Label *lb_Vnummer, *lb_Naechste;
    qint64 hoechste_ = 0; ///< among the others
    cVorgangsnummer oVorgangsnummer;
};
