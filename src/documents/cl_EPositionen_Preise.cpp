#include "documents/Positionsrechnung.h"
#include "documents/cl_EPositionen.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"

// The grid feeds the calculations, which know nothing of it.

static double Zahl(const QString& zelle) {
    return zelle.trimmed().isEmpty() ? 0 : Value(zelle).number();
}

double cl_EPositionen::Menge(int Row) const {
    return Zahl(grid_->text(Row, "Menge"));
}

qint64 cl_EPositionen::Preis(int Row, QAnyStringView spalte) const {
    return text::toHundredths(Zahl(grid_->text(Row, spalte)));
}

void cl_EPositionen::setBetrag(int Row, QAnyStringView spalte, Betrag betrag) {
    grid_->setText(Row, spalte, text::fromNumber(betrag.Wert()));
}

void cl_EPositionen::Preis_übernehmen(int Row) {
    const qint64 preis = text::toWhole(Zahl(grid_->text(Row, "VK")));
    setBetrag(Row, "VK_Preis", Betrag::Hundertstel(preis));
    setBetrag(Row, "Gesamt", Betrag::Zeile(preis, Menge(Row)));
}

QList<Positionswert> cl_EPositionen::Positionswerte(QAnyStringView bezug) const {
    QList<Positionswert> werte;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile)
        if (grid_->text(zeile, "Postyp") == "1")
            werte << Positionswert{.Menge = Menge(zeile),
                                   .Preis = Preis(zeile, "VK_Preis"),
                                   .Bezug = Preis(zeile, bezug),
                                   .Rabatt = grid_->text(zeile, "Rabtyp") == "R"};
    return werte;
}

Betrag cl_EPositionen::Preise_setzen(const QList<Positionswert>& werte) {
    const Grid::Filling filling(grid_);
    int zeile = 0;
    for (const Positionswert& wert : werte) {
        while (grid_->text(++zeile, "Postyp") != "1") {
        }
        grid_->setText(zeile, "VK", text::fromNumber(wert.Preis));
        Preis_übernehmen(zeile);
    }
    return ::Summe(werte);
}

Betrag cl_EPositionen::Festpreis(Betrag Fest_Netto, QAnyStringView BezugsfeldName) {
    QList<Positionswert> werte = Positionswerte(BezugsfeldName);
    return Festpreis_verteilen(werte, Fest_Netto) ? Preise_setzen(werte) : Betrag();
}

Betrag cl_EPositionen::PosRabatt(QAnyStringView spalte, double Rabatt_faktor) {
    QList<Positionswert> werte = Positionswerte(spalte);
    Rabatt_anwenden(werte, Rabatt_faktor);
    return Preise_setzen(werte);
}

Betrag cl_EPositionen::Summe(QAnyStringView spalte, const QString& Rabatttyp) const {
    const QString key = text::fold(spalte.toString());
    const int postyp = grid_->column("Postyp"), rabtyp = grid_->column("Rabtyp"),
              menge = grid_->column("Menge");
    const bool mitMenge = menge >= 0;
    if (mitMenge && !QStringList{"gesamt", "liste", "ek_preis", "vk_preis"}.contains(key))
        return {};
    const int preis = grid_->column(mitMenge && key == "gesamt" ? "VK_Preis" : spalte);
    if (preis < 0 || (mitMenge && !QStringList{"gesamt", "liste", "ek_preis", "vk_preis"}.contains(key)))
        return {};
    Betrag summe;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        if (grid_->text(zeile, postyp) != "1"
            || (mitMenge && !Rabatttyp.isEmpty() && grid_->text(zeile, rabtyp) != Rabatttyp))
            continue;
        const qint64 betrag = text::toHundredths(Zahl(grid_->text(zeile, preis)));
        summe += mitMenge && key != "vk_preis" ? Betrag::Zeile(betrag, Zahl(grid_->text(zeile, menge)))
                                               : Betrag::Hundertstel(betrag);
    }
    return summe;
}

Betrag cl_EPositionen::Summe_VKMin() const {
    Betrag summe;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        if (grid_->text(zeile, "Postyp") != "1")
            continue;
        const QString rabtyp = grid_->text(zeile, "Rabtyp");
        const Betrag preis = Betrag::Zeile(Preis(zeile, rabtyp == "F" ? "FPreis" : "Liste"), Menge(zeile));
        summe += rabtyp == "R" ? preis.mal(6, 10) : preis;
    }
    return summe;
}
