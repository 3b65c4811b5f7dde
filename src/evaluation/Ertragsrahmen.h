#pragma once

#include "platform/forms/Controls.h"

#include <QGroupBox>

struct Ertrag;

/// What an order or a part of it brings in, line by line: its price, less its costs.
class Ertragsrahmen : public QGroupBox {
    Q_OBJECT
public:
    struct Zeile {
        const char* Titel;
        int Betrag, Prozent; ///< indexes of its Label2 and Label3; the percentage is that of the price
        qint64 (*Wert)(const Ertrag&);
        bool Gewinn = false; ///< in the colours of profit and loss
    };
    /// The first line is the price; behind it stands the list price (Label2 with index `Liste`), of which it
    /// is a percentage.
    Ertragsrahmen(const char* name, const QString& titel, int Liste, const QList<Zeile>& zeilen);

    void zeigen(const Ertrag& ertrag);

private:
    struct Anzeige {
        Zeile zeile;
        Label *Betrag, *Prozent;
    };
    QList<Anzeige> anzeigen_;
    Label* Listenpreis_;
};
