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

void cl_EPositionen::setPreis(int Row, qint64 preis) {
    grid_->setText(Row, "VK_Preis", text::fromNumber(double(preis) / 100));
    grid_->setText(Row, "Gesamt", text::fromNumber(Betrag::Zeile(preis, Menge(Row)).Wert()));
}

void cl_EPositionen::Preis_übernehmen(int Row) {
    setPreis(Row, text::toWhole(Zahl(grid_->text(Row, "VK"))));
}

QList<Positionswert> cl_EPositionen::Positionswerte(QAnyStringView bezug) const {
    const int postyp = grid_->column("Postyp"), rabtyp = grid_->column("Rabtyp"),
              menge = grid_->column("Menge"), preis = grid_->column("VK_Preis"),
              bezugspreis = grid_->column(bezug);
    QList<Positionswert> werte;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile)
        if (grid_->text(zeile, postyp) == "1")
            werte << Positionswert{.Menge = Zahl(grid_->text(zeile, menge)),
                                   .Preis = text::toHundredths(Zahl(grid_->text(zeile, preis))),
                                   .Bezug = text::toHundredths(Zahl(grid_->text(zeile, bezugspreis))),
                                   .Rabatt = grid_->text(zeile, rabtyp) == "R"};
    return werte;
}

cl_EPositionen::Gesamtsummen cl_EPositionen::Summen() const {
    Gesamtsummen summen;
    for (const Positionswert& wert : Positionswerte("Liste")) {
        const Betrag gesamt = wert.Gesamt(), liste = Betrag::Zeile(wert.Bezug, wert.Menge);
        summen.Gesamt += gesamt;
        summen.Liste += liste;
        if (wert.Rabatt) {
            summen.Gesamt_R += gesamt;
            summen.Liste_R += liste;
        }
    }
    return summen;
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
