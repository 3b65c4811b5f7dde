#pragma once

#include "gridframe/cFeldliste.h"
#include "platform/print/PrintDocument.h"
#include "shell/Einstellungen.h"

class cl_flexgrid;

/// What a list shows, as texts, so that it can be printed while the list goes on changing.
struct Drucktabelle {
    Drucktabelle() = default;
    explicit Drucktabelle(const cl_flexgrid& liste);

    cFeldliste felder; ///< all columns, with those that are not printed
    QList<QStringList> Zeilen;
    QString Titel = {};       ///< above the first page's headings
    QString Name = "Tabelle"; ///< of the print job
};

/// A list on paper, with headings, date and page number on each page.
///
///     cl_Seitendruck druck("Vordruck");     // a page layout: printer, paper and margins
///     druck.FGTabellendruck(Drucktabelle(liste));
///     print(druck, {.printer = druck.Layout.Druckername});
class cl_Seitendruck : public PrintDocument {
public:
    explicit cl_Seitendruck(const QString& Drucklayout = {})
        : cl_Seitendruck(Laden_Drucklayout(Drucklayout)) {}
    explicit cl_Seitendruck(const Drucklayout& Blatt);

    const Drucklayout Layout;
    std::function<void()> Seitenwechsel; ///< told of each page when its headings are there

    void FGTabellendruck(const Drucktabelle& tabelle);

private:
    struct Spaltenbedarf {
        QMap<double, double> Stufen; ///< how much its texts suffer when it gets narrower than these widths
        double noetig = 0;           ///< what heading and numbers need
        double lesbar = 0;           ///< the same with the longest word
        double Wunsch = 0;           ///< what the user chose beyond that
        double breite() const { return Stufen.lastKey(); }
    };

    void Spalten_einrichten(const Drucktabelle& tabelle);
    void Platz_verteilen(const Drucktabelle& tabelle);
    Spaltenbedarf Bedarf(const cFeld& feld, const Drucktabelle& tabelle);
    void Schrift(bool kopf);
    void neue_Seite();
    void Tabellenkopf_drucken();

    cFeldliste Spalten_; ///< the printed ones, as wide as on the page
    double Verkleinerung_ = 1;
    bool mitKopf_ = false;
    QString Titel_;
};
