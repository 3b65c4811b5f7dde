#include "printengine/Summenblock.h"

#include "platform/text/Case.h"
#include "platform/text/Format.h"
#include "shell/Betrag.h"

static QString Waehrungstext(const QString& waehrung) {
    const QString rand(waehrung.size() < 3 ? 1 : 0, u' ');
    return "[" + rand + waehrung + rand + "] :";
}

void Summenblock::Summe(const QString& Beschriftung, qint64 Betrag, double Abstand, bool mitZweitwaehrung) {
    const QString waehrung = einstellungen.Waehrung.trimmed();
    const QString zweite = einstellungen.Zweitwaehrung.trimmed();
    QList<Zeile>& zeilen = Abschnitte_.last().Zeilen;
    zeilen.append({Beschriftung + " " + Waehrungstext(waehrung), Betragstext(Betrag), Abstand});
    if (mitZweitwaehrung && !zweite.isEmpty() && !text::same(zweite, waehrung)) {
        const double betrag = double(Betrag) / 100 / einstellungen.Zweitwaehrung_Faktor;
        zeilen.append({Waehrungstext(zweite), text::format(betrag, u"#,##0.00"), 0});
    }
}

void Summenblock::Hinweis(const QString& Beschriftung, const QString& Betrag, double Abstand) {
    Abschnitte_.last().Zeilen.append({Beschriftung, Betrag, Abstand, true});
}

void Summenblock::Uebertrag(const QString& Beschriftung, qint64 Betrag) {
    Summenblock uebertrag;
    uebertrag.Summe(Beschriftung, Betrag, 0, false);
    Abschnitte_.append({uebertrag.Abschnitte_.first().Zeilen, {}});
}

/// Gives each line as a table while the document has the settings to print or measure it with.
void Summenblock::setzen(cl_PrintV& druck, const QFont& font, const QList<Zeile>& zeilen,
                         const Verwendung& verwendung) {
    constexpr double Betragsbreite = 1400;
    const PrintSettings vorher = druck.settings;
    const double breite = druck.textWidth();
    for (const Zeile& zeile : zeilen) {
        druck.settings.setFont(font);
        if (zeile.klein) {
            druck.settings.fontSize = 8;
            druck.settings.bold = false;
        }
        druck.settings.spaceBefore = zeile.Abstand;
        verwendung({{{breite - Betragsbreite, Qt::AlignRight}, {Betragsbreite, Qt::AlignRight}},
                    {{zeile.Beschriftung, zeile.Betrag}}});
    }
    druck.settings = vorher;
}

double Summenblock::Hoehe(cl_PrintV& druck, const QFont& font, const QList<Zeile>& zeilen) {
    double hoehe = 0;
    setzen(druck, font, zeilen, [&](const PrintTable& zeile) { hoehe += druck.measure(zeile).height(); });
    return hoehe;
}

double Summenblock::Hoehe(cl_PrintV& druck, const Dokumentlayout_Werte& layout) const {
    double hoehe = 0;
    for (const Abschnitt& abschnitt : Abschnitte_)
        hoehe += Hoehe(druck, layout.TabFont[2], abschnitt.Zeilen);
    return hoehe;
}

void Summenblock::drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout) const {
    const QFont& font = layout.TabFont[2];
    const auto drucke = [&](const PrintTable& zeile) { druck.table(zeile); };
    for (const Abschnitt& abschnitt : Abschnitte_) {
        const double unten = druck.pageHeight() - druck.settings.marginBottom;
        if (druck.y + Hoehe(druck, font, abschnitt.Zeilen) > unten + 1
            && druck.y > druck.settings.marginTop) {
            druck.newPage();
            setzen(druck, font, abschnitt.Uebertrag, drucke);
        }
        setzen(druck, font, abschnitt.Zeilen, drucke);
    }
}
