#pragma once

#include "layouts/Dokumentlayout.h"
#include "printengine/cl_PrintV.h"

/// The lines of sums that close a document, ready to be measured and printed.
///
///     const Summenblock summen = RSSummen("Rechnung", 17);
///     RSTabellendruck(druck, layout, felder, positionen, typ, summen.Hoehe(druck, layout));
///     summen.drucken(druck, layout);
class Summenblock {
public:
    /// An amount in hundredths behind its label: "Netto [EUR] :". A second currency of the office gets a line
    /// of its own below it.
    void Summe(const QString& Beschriftung, qint64 Betrag, double Abstand = 250,
               bool mitZweitwaehrung = true);

    /// Small lines: what is taken off or explained.
    void Hinweis(const QString& Beschriftung, const QString& Betrag = {}, double Abstand = 0);
    /// What follows stays together; where it needs a new page, that begins with this sum.
    void Uebertrag(const QString& Beschriftung, qint64 Betrag);

    double Hoehe(const cl_PrintV& druck, const Dokumentlayout_Werte& layout) const;
    void drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout) const;

private:
    struct Zeile {
        QString Beschriftung, Betrag;
        double Abstand;
        bool klein = false;
    };
    void drucken(cl_PrintV& druck, const QList<Zeile>& zeilen) const;

    QList<Zeile> Zeilen_, Abzuege_;
    QList<Zeile> Uebertrag_;
};

/// The sums of a stored document, whose head is in the table "Vorgang", "Rechnung" or "Mahnung". A final
/// invoice takes off the down payments and partial invoices of its order; a cancelled one has all amounts
/// with the opposite sign. Variante 3 shows the list price, too.
Summenblock RSSummen(const QString& Tabelle, qint64 id, int Variante = 1);
