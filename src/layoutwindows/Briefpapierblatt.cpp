#include "layoutwindows/Briefpapierblatt.h"

#include "layoutwindows/Textmass.h"
#include "platform/files/Files.h"

namespace {

constexpr double Markerlaenge = 1600;
constexpr double Markerhoehe = 100; // where markers are found, from their line down
constexpr double Liniendicke = 60;
constexpr double neue_Grenze = 2000;

// What a letterhead file can hold.
constexpr double kleinste_Stelle = -9999;
constexpr double kleinste_Laenge = 1;
constexpr double groesste_Laenge = 99999;

constexpr double Rest = twipsPerCentimetre; // of an item at least on the page, where the mouse can take it

/// One direction of an item's place.
struct Spanne {
    double Stelle, Laenge;
    bool operator==(const Spanne&) const = default;

    Spanne begrenzt(double seite) const {
        const double laenge = qBound(kleinste_Laenge, Laenge, groesste_Laenge);
        const double rest = qMin(laenge, Rest);
        return {qBound(qMax(rest - laenge, kleinste_Stelle), Stelle, seite - rest), laenge};
    }
};

template<class Element>
QRectF Rechteck(const Element& element) {
    return {element.Left, element.Top, element.Width, element.Height};
}

template<class Element>
void setRechteck(Element& element, const QRectF& platz) {
    element.Left = platz.left();
    element.Top = platz.top();
    element.Width = platz.width();
    element.Height = platz.height();
}

/// Its edges count, too.
bool enthaelt(const QRectF& platz, const QPointF& stelle) {
    return platz.left() <= stelle.x() && stelle.x() <= platz.right() && platz.top() <= stelle.y()
           && stelle.y() <= platz.bottom();
}

} // namespace

Briefpapierblatt::Briefpapierblatt(const Drucklayout& blatt, const QSizeF& seite)
    : Seite(seite), AdrMarginTop(blatt.AdrMarginTop), NumMarginTop(blatt.NumMarginTop), Blatt_(blatt) {
    beginnen();
}

void Briefpapierblatt::zurueck(const Stand& stand) {
    Briefpapier = stand.Briefpapier;
    AdrMarginTop = stand.AdrMarginTop;
    NumMarginTop = stand.NumMarginTop;
}

void Briefpapierblatt::beginnen(const std::optional<::Briefpapier>& papier) {
    Briefpapier = papier.value_or(::Briefpapier());
    if (Briefpapier.Grenzlinie == Linie_Typ())
        Briefpapier.Grenzlinie = {0, neue_Grenze, Seite.width(), neue_Grenze};
    Texthoehen_.clear();
    gesichert();
}

void Briefpapierblatt::gesichert() {
    gesichert_ = jetzt();
}

bool Briefpapierblatt::geaendert() const {
    return jetzt() != gesichert_;
}

QList<Blattelement> Briefpapierblatt::Elemente() const {
    QList<Blattelement> elemente;
    const auto alle = [&](Blattelement::Arten art, qsizetype anzahl) {
        for (int i = 0; i < anzahl; ++i)
            elemente.append({art, i});
    };
    alle(Blattelement::Zeile, Briefpapier.Zeilen.size());
    alle(Blattelement::Bild, Briefpapier.Bilder.size());
    alle(Blattelement::Logo, Briefpapier.Logos.size());
    return elemente << Blattelement{Blattelement::numMarginTop} << Blattelement{Blattelement::AdrMarginTop}
                    << Blattelement{Blattelement::Grenzlinie};
}

Blattelement Briefpapierblatt::finden(const QPointF& stelle, double griff) const {
    const QList<Blattelement> elemente = Elemente();
    for (const Blattelement& element : elemente)
        if (enthaelt(Platz(element), stelle))
            return element;
    for (const Blattelement& element : elemente) {
        const QRectF platz = Platz(element);
        if (qMin(platz.width(), platz.height()) < 2 * griff
            && enthaelt(platz.adjusted(-griff, -griff, griff, griff), stelle))
            return element;
    }
    return {};
}

QRectF Briefpapierblatt::Platz(const Blattelement& element) const {
    switch (element.Art) {
    case Blattelement::Nichts:
        break;
    case Blattelement::Zeile: {
        QRectF platz = Rechteck(Briefpapier.Zeilen[element.Index]);
        platz.setHeight(Texthoehen_.value(element.Index, platz.height()));
        return platz;
    }
    case Blattelement::Bild:
        return Rechteck(Briefpapier.Bilder[element.Index]);
    case Blattelement::Logo:
        return Rechteck(Briefpapier.Logos[element.Index]);
    case Blattelement::numMarginTop:
        return {Seite.width() - Markerlaenge - Blatt_.PageMarginright, NumMarginTop, Markerlaenge,
                Markerhoehe};
    case Blattelement::AdrMarginTop:
        return {double(Blatt_.PageMarginleft), AdrMarginTop, Markerlaenge, Markerhoehe};
    case Blattelement::Grenzlinie: {
        const Linie_Typ& linie = Briefpapier.Grenzlinie;
        return {linie.X1, linie.Y1, linie.X2 - linie.X1, Liniendicke};
    }
    }
    return {};
}

QRectF Briefpapierblatt::erlaubt(const Blattelement& element, QRectF platz) const {
    const QRectF bisher = Platz(element);
    if (element.istLinie()) {
        // Below the border line there must be room for the document.
        const double tiefste = Seite.height() - Blatt_.PageMarginBottom - Rest;
        return {bisher.left(), platz.top() == bisher.top() ? platz.top() : qBound(0.0, platz.top(), tiefste),
                bisher.width(), bisher.height()};
    }
    // What is not changed stays, wherever it stands.
    Spanne quer{platz.left(), platz.width()}, hoch{platz.top(), platz.height()};
    if (quer != Spanne{bisher.left(), bisher.width()})
        quer = quer.begrenzt(Seite.width());
    if (hoch != Spanne{bisher.top(), bisher.height()})
        hoch = hoch.begrenzt(Seite.height());
    return {quer.Stelle, hoch.Stelle, quer.Laenge, hoch.Laenge};
}

std::optional<double> Briefpapierblatt::Kopf_unter_Grenze() const {
    const double grenze = Briefpapier.Grenzlinie.Y1;
    double ende = grenze;
    for (const Blattelement& element : Elemente()) {
        const QRectF platz = Platz(element);
        const bool imRand =
            platz.right() <= Blatt_.PageMarginleft || platz.left() >= Seite.width() - Blatt_.PageMarginright;
        if (!element.istLinie() && !imRand && platz.top() < grenze
            && platz.bottom() <= qMin(AdrMarginTop, NumMarginTop))
            ende = qMax(ende, platz.bottom());
    }
    return ende > grenze + Liniendicke ? std::optional(ende) : std::nullopt;
}

void Briefpapierblatt::setPlatz(const Blattelement& element, const QRectF& gewuenscht) {
    const QRectF platz = erlaubt(element, gewuenscht);
    switch (element.Art) {
    case Blattelement::Nichts:
        break;
    case Blattelement::Zeile: {
        Zeile_Typ& zeile = Briefpapier.Zeilen[element.Index];
        zeile.Left = platz.left();
        zeile.Top = platz.top();
        if (std::exchange(zeile.Width, platz.width()) != platz.width())
            zeile.Height = Texthoehe(RichText::fromRtf(zeile.Text), zeile.Width);
        break;
    }
    case Blattelement::Bild:
        setRechteck(Briefpapier.Bilder[element.Index], platz);
        break;
    case Blattelement::Logo:
        setRechteck(Briefpapier.Logos[element.Index], platz);
        break;
    case Blattelement::numMarginTop:
        NumMarginTop = platz.top();
        break;
    case Blattelement::AdrMarginTop:
        AdrMarginTop = platz.top();
        break;
    case Blattelement::Grenzlinie:
        if (platz.top() != Briefpapier.Grenzlinie.Y1)
            Briefpapier.Grenzlinie = {0, platz.top(), Seite.width(), platz.top()};
        break;
    }
}

void Briefpapierblatt::loeschen(const Blattelement& element) {
    if (element.Art == Blattelement::Zeile) {
        Briefpapier.Zeilen.removeAt(element.Index);
        Texthoehen_.clear();
    } else if (element.Art == Blattelement::Bild) {
        Briefpapier.Bilder.removeAt(element.Index);
    } else if (element.Art == Blattelement::Logo) {
        Briefpapier.Logos.clear();
    }
}

void Briefpapierblatt::zeichnen(PrintDocument& document) {
    PrintSettings raender;
    raender.marginLeft = Blatt_.PageMarginleft;
    raender.marginRight = Blatt_.PageMarginright;
    raender.marginBottom = Blatt_.PageMarginBottom;
    document.settings = raender;
    document.start("Briefpapier");
    cl_Formeditor_druck::Seitenzahl(document, 1);
    PrintSettings& stift = document.settings;

    stift.penColor = qRgb(0, 0, 255);
    stift.penWidth = twipsPerPixel;
    stift.penStyle = Qt::DashLine;
    const double rechts = Seite.width() - Blatt_.PageMarginright;
    const double unten = Seite.height() - Blatt_.PageMarginBottom;
    document.line(Blatt_.PageMarginleft, 0, Blatt_.PageMarginleft, Seite.height());
    document.line(rechts, 0, rechts, Seite.height());
    document.line(0, Blatt_.PageMarginTop, Seite.width(), Blatt_.PageMarginTop);
    document.line(0, unten, Seite.width(), unten);
    stift.penStyle = Qt::DotLine;
    stift.penWidth = 2 * twipsPerPixel;
    for (const auto art : {Blattelement::numMarginTop, Blattelement::AdrMarginTop}) {
        const QRectF marker = Platz({art});
        document.line(marker.left(), marker.top(), marker.right(), marker.top());
    }
    stift.penColor = qRgb(255, 0, 0);
    stift.penStyle = Qt::SolidLine;
    stift.penWidth = Liniendicke;
    const Linie_Typ& grenze = Briefpapier.Grenzlinie;
    document.line(grenze.X1, grenze.Y1, grenze.X2, grenze.Y2);

    stift = raender;
    Druck_.setBriefpapier(Briefpapier);
    Texthoehen_ = Druck_.Elemente_zeichnen(document);

    stift.penColor = qRgb(128, 128, 128);
    stift.penStyle = Qt::DotLine;
    for (const Bild_Typ& bild : std::as_const(Briefpapier.Bilder))
        if (!files::fileExists(bild.Pfad)) // still there to be chosen anew or deleted
            document.rectangle(Rechteck(bild));
    stift.penColor = qRgb(0, 255, 0);
    stift.penStyle = Qt::SolidLine;
    stift.filled = true;
    for (const Logo_Typ& logo : std::as_const(Briefpapier.Logos))
        document.rectangle(Rechteck(logo));
    document.end();
}
