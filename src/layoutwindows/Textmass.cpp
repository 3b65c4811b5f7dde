#include "layoutwindows/Textmass.h"

#include "platform/print/Typesetter.h"

namespace {

constexpr double Schritt = 10;
constexpr double Ueberhang = 5;

class Satz {
public:
    explicit Satz(const RichText& text) : text_(text) {}
    TextLines lines(double breite) { return Typesetter{schlicht_, bilder_, gesetzt_}.lines(text_, breite); }

private:
    const RichText& text_;
    PrintSettings schlicht_;
    PrintPictures bilder_;
    RecentTexts gesetzt_;
};

QList<int> Umbrueche(const TextLines& text) {
    QList<int> enden;
    for (const TextLines::Line& zeile : text.lines)
        enden << zeile.end;
    return enden;
}

/// Numbers, which never break, reach out of a box that is too narrow for them.
bool ragt_hinaus(const TextLines& text, double breite) {
    double links = 0, rechts = 0;
    for (const TextLines::Line& zeile : text.lines)
        for (const PrintStep& schritt : zeile.steps) {
            if (const auto* bild = std::get_if<PictureStep>(&schritt))
                rechts = qMax(rechts, bild->rectangle.right());
            const auto* worte = std::get_if<TextStep>(&schritt);
            if (!worte)
                continue;
            links = qMin(links, worte->place.x());
            for (const QGlyphRun& zeichen : worte->glyphs) {
                const double letztes =
                    zeichen.rawFont().advancesForGlyphIndexes({zeichen.glyphIndexes().last()}).first().x();
                rechts = qMax(rechts, worte->place.x() + zeichen.positions().last().x() + letztes);
            }
        }
    return links < -Ueberhang || rechts > breite + Ueberhang;
}

} // namespace

double Texthoehe(const RichText& text, double breite) {
    return Satz(text).lines(breite).height();
}

bool bricht_um(const RichText& text, double breite) {
    constexpr double beliebig = 1e6;
    Satz satz(text);
    return satz.lines(breite).lines.size() > satz.lines(beliebig).lines.size();
}

double min_width_rtf(const RichText& text, double breite, int zeilen) {
    Satz satz(text);
    TextLines vorlage = satz.lines(breite);
    for (const double hoechstens = 1.1 * breite; vorlage.lines.size() > zeilen && breite < hoechstens;)
        vorlage = satz.lines(breite += 5 * Schritt);

    const QList<int> umbrueche = Umbrueche(vorlage);
    int gut = 0, zu_schmal = int(breite / Schritt); // in steps less than `breite`
    while (zu_schmal - gut > 1) {
        const int mitte = (gut + zu_schmal) / 2;
        const double schmaler = breite - mitte * Schritt;
        const TextLines gesetzt = satz.lines(schmaler);
        (Umbrueche(gesetzt) == umbrueche && !ragt_hinaus(gesetzt, schmaler) ? gut : zu_schmal) = mitte;
    }
    return breite - gut * Schritt;
}
