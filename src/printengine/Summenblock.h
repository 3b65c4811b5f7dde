#pragma once

#include "layouts/Dokumentlayout_Werte.h"
#include "printengine/cl_PrintV.h"

/// The sums that close a document, line by line, ready to be measured and printed.
///
///     const Summenblock summen = RSSummen(Beleg::Rechnung, 17);
///     RSTabellendruck(druck, layout, felder, positionen, typ, summen.Hoehe(druck, layout));
///     summen.drucken(druck, layout);
class Summenblock {
public:
    /// An amount in hundredths: "Netto [EUR] :". If the office has a second currency, a line with it follows.
    void Summe(const QString& Beschriftung, qint64 Betrag, double Abstand, bool mitZweitwaehrung = true);
    /// A small line that explains or lists.
    void Hinweis(const QString& Beschriftung, const QString& Betrag = {}, double Abstand = 0);
    /// Here the block may go on on a new page, which then begins with this sum.
    void Uebertrag(const QString& Beschriftung, qint64 Betrag);

    double Hoehe(cl_PrintV& druck, const Dokumentlayout_Werte& layout) const;
    void drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout) const;

private:
    struct Zeile {
        QString Beschriftung, Betrag;
        double Abstand; ///< above
        bool klein = false;
    };
    /// Stays on one page.
    struct Abschnitt {
        QList<Zeile> Uebertrag, Zeilen;
    };
    using Verwendung = std::function<void(const PrintTable&)>;
    static void setzen(cl_PrintV& druck, const QFont& font, const QList<Zeile>& zeilen,
                       const Verwendung& verwendung);
    static double Hoehe(cl_PrintV& druck, const QFont& font, const QList<Zeile>& zeilen);

    QList<Abschnitt> Abschnitte_{{}};
};
