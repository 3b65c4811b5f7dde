#include "printengine/Kopfblock.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Postanschrift.h"
#include "shell/Einstellungen.h"

/// Prints one block below the other.
namespace {
struct Spalte {
    cl_PrintV& druck;
    QPointF ort;
    double breite;
    double y = ort.y();

    void drucken(const QString& text, double abstand = 0) {
        if (!text.isEmpty())
            y += abstand + druck.textBox(text, ort.x(), y + abstand, breite);
    }
};
} // namespace

double Anschrift_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                         const QPointF& ort) {
    constexpr double Standardbreite = 8 * Layouteinheit;
    const PrintSettings vorher = druck.settings;
    Spalte spalte{druck, ort, layout.Breite[0] > 0 ? layout.Breite[0] : Standardbreite};

    druck.settings.setFont(QFont("Arial", 6));
    const auto& firma = arbeitsdatenbank.Firmenkopf_Werte;
    if (firma.sperre_Adresse) {
        spalte.y += druck.measure("A").height();
    } else {
        druck.settings.underline = true;
        spalte.drucken(rs.fieldIndex("Absender") >= 0 ? rs["Absender"].text() : firma.anschrift);
    }
    spalte.y += 100;

    druck.settings.setFont(layout.AdrFont[0]);
    if (rs.fieldIndex("Anrede") >= 0) // its line stays free when there is none
        spalte.drucken(rs["Anrede"].isEmpty() ? " " : rs["Anrede"].text());
    const auto [namen, stadt] = Postanschrift(rs);
    spalte.drucken(namen);
    spalte.drucken(stadt, 100);
    druck.settings = vorher;
    return spalte.y - ort.y();
}

double Zweitanschrift_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                              const QPointF& ort) {
    const auto [namen, stadt] = Postanschrift(rs, "l");
    if ((namen.isEmpty() && stadt.isEmpty()) || Postanschrift(rs) == Postanschrift(rs, "l"))
        return 0;
    const PrintSettings vorher = druck.settings;
    Spalte spalte{druck, ort, 8 * Layouteinheit};
    druck.settings.setFont(layout.AdrFont[1]);
    spalte.drucken(einstellungen.Titel_Zweitadresse);
    druck.settings.setFont(layout.AdrFont[2]);
    spalte.drucken(namen, 50);
    spalte.drucken(stadt);
    druck.settings = vorher;
    return spalte.y - ort.y();
}

void Kopfblock_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                       Beleg Kopftyp, int Variante) {
    Kopfblock_drucken(druck, layout, rs, Kopftyp, Variante, rs);
}

void Kopfblock_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                       Beleg Kopftyp, int Variante, const Recordset& Anschrift) {
    constexpr double Mindesthoehe = 4 * Layouteinheit;
    constexpr double Abstand = 1.5 * Layouteinheit;
    const Drucklayout& blatt = druck.Blatt();

    const QPointF fenster(blatt.AdrMarginleft, blatt.AdrMarginTop);
    const double anschrift = Anschrift.isOpen() ? Anschrift_drucken(druck, layout, Anschrift, fenster) : 0;
    double unten = fenster.y() + qMax(Mindesthoehe, Abstand + anschrift);
    if (layout.LAdresse)
        unten += Zweitanschrift_drucken(druck, layout, rs, QPointF(blatt.PageMarginleft, unten));

    const QPointF rechts(druck.pageWidth() - blatt.AdrMarginright - layout.Breite[1], blatt.NumMarginTop);
    const double hoehe = Nummernfeld_drucken(druck, layout, rs, rechts, Kopftyp, Variante);
    druck.y = qMax(unten, rechts.y() + hoehe) + layout.Abstand[1];
}
