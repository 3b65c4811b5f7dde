#include "layoutwindows/Blattmarken.h"

#include "layouts/Dokumentlayout_Werte.h"
#include "platform/forms/Twips.h"
#include "platform/text/Numbers.h"

const QList<Blattmarke>& Blattmarke::alle() {
    using D = Drucklayout;
    static const QList<Blattmarke> marken = {
        {"tx_kopfleft", "L_Kopfleft", "Anschriftfeld: linker Rand", &D::AdrMarginleft, Qt::LeftEdge,
         Qt::TopEdge},
        {"tx_Kopfright", "L_Kopfright", "Nummernfeld: rechter Rand", &D::AdrMarginright, Qt::RightEdge,
         Qt::TopEdge},
        {"tx_pagetop", "L_Pagetop", "Oberer Seitenrand", &D::PageMarginTop, Qt::TopEdge, Qt::RightEdge},
        {"tx_numfeldtop", "L_Numfeldtop", "Nummernfeld: Abstand von oben", &D::NumMarginTop, Qt::TopEdge,
         Qt::RightEdge},
        {"tx_pagebottom", "L_PageBottom", "Unterer Seitenrand", &D::PageMarginBottom, Qt::BottomEdge,
         Qt::RightEdge},
        {"tx_pageright", "L_Pageright", "Rechter Seitenrand", &D::PageMarginright, Qt::RightEdge,
         Qt::BottomEdge},
        {"tx_pageleft", "L_Pageleft", "Linker Seitenrand", &D::PageMarginleft, Qt::LeftEdge, Qt::BottomEdge},
        {"tx_adressetop", "L_adressetop", "Anschriftfeld: Abstand von oben", &D::AdrMarginTop, Qt::TopEdge,
         Qt::LeftEdge},
    };
    return marken;
}

Blattmarke::Spanne Blattmarke::erlaubt(const Drucklayout& blatt, const QSizeF& papier) const {
    const auto teil = [&](double anteil) {
        return text::toWhole32(anteil * (waagerecht() ? papier.width() : papier.height()));
    };
    const int ferner_Rand = text::toWhole32(waagerecht() ? papier.width() : papier.height()) - teil(0.8);
    if (Wert == &Drucklayout::PageMarginTop)
        return {0, teil(0.2) - 1};
    if (Wert == &Drucklayout::PageMarginBottom)
        return {1, ferner_Rand};
    if (Wert == &Drucklayout::AdrMarginleft)
        return {blatt.PageMarginleft, teil(0.2) - 1};
    if (Wert == &Drucklayout::AdrMarginright)
        return {0, ferner_Rand};
    if (Wert == &Drucklayout::NumMarginTop)
        return {blatt.PageMarginTop, teil(0.3)};
    if (Wert == &Drucklayout::AdrMarginTop) // may reach into the margin, where a letterhead has its address
        return {qMax(0, blatt.PageMarginTop - int(2 * Layouteinheit)), teil(0.3)};
    return {0, teil(0.2)};
}

bool Blattmarke::setzen(Drucklayout& blatt, int wert, const QSizeF& papier) const {
    const auto [von, bis] = erlaubt(blatt, papier);
    if (wert < von || wert > bis)
        return false;
    blatt.*Wert = wert;
    if (Wert == &Drucklayout::PageMarginTop)
        blatt.NumMarginTop = qMax(blatt.NumMarginTop, wert);
    return true;
}

bool Blattmarke::schieben(Drucklayout& blatt, int schritte, const QSizeF& papier) const {
    constexpr double zehntel = twipsPerCentimetre / 10;
    const auto [von, bis] = erlaubt(blatt, papier);
    const qint64 ziel = text::toWhole(blatt.*Wert / zehntel) + schritte;
    return von <= bis && setzen(blatt, qBound(von, text::toWhole32(double(ziel) * zehntel), bis), papier);
}

Blattaufteilung::Blattaufteilung(const Drucklayout& blatt, const QSizeF& papier, double Briefpapiergrenze)
    : Raender(QPointF(blatt.PageMarginleft, blatt.PageMarginTop),
              QPointF(papier.width() - blatt.PageMarginright, papier.height() - blatt.PageMarginBottom)),
      Druckbereich(Raender), Nummernfeld(0, blatt.NumMarginTop, 2950, 2200) {
    if (Briefpapiergrenze > 0)
        Druckbereich.setTop(Briefpapiergrenze);
    constexpr double Linienlaenge = 1820;
    Adresslinie = {double(blatt.AdrMarginleft), double(blatt.AdrMarginTop),
                   blatt.AdrMarginleft + Linienlaenge, double(blatt.AdrMarginTop)};
    Nummernfeld.moveRight(papier.width() - blatt.AdrMarginright);
}
