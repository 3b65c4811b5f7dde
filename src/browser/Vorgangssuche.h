#pragma once

#include "platform/forms/Controls.h"

#include <QFrame>

/// Finds a customer by the number of an invoice, of a quotation or order, or by the customer's own. The one
/// that is typed takes the place of the others; Enter and the button look for it.
class Vorgangssuche : public QFrame {
    Q_OBJECT
public:
    explicit Vorgangssuche(QWidget* parent = nullptr);

Q_SIGNALS:
    void gesucht(qint64 id_Kunde); ///< whose row has the number
    void aufgegeben();             ///< no number was typed

private:
    struct Feld {
        const char *Name, *Beschriftung, *Tabelle;
        NumberBox* box = nullptr;
    };
    bool suchen(const Feld& feld);

    QList<Feld> felder_;
};
