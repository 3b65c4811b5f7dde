#include "evaluation/Ertragsrahmen.h"

#include "evaluation/Nachkalkulation.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Format.h"

#include <QGridLayout>

namespace {

constexpr auto Prozentformat = "#,##0.0";
constexpr int Betragsbreite = 90, Prozentbreite = 50;

Label* Zahl(const char* name, int index, const char* text, int breite) {
    auto* zahl = named(new Label(text), name, index);
    zahl->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    zahl->setMinimumWidth(breite);
    return zahl;
}

/// "" for a part of nothing.
QString Prozentsatz(qint64 teil, qint64 ganzes) {
    constexpr double Hundert = 100;
    return ganzes == 0 ? QString()
                       : text::format(Hundert * double(teil) / double(ganzes), QString(Prozentformat));
}

} // namespace

Ertragsrahmen::Ertragsrahmen(const char* name, const QString& titel, int Liste, const QList<Zeile>& zeilen)
    : QGroupBox(titel) {
    setObjectName(name);
    auto* raster = new QGridLayout(this);
    look::space(raster);
    raster->setVerticalSpacing(2);
    enum { Titelspalte, Betragsspalte, Prozentspalte, Wovon, Listentitel, Listenspalte, Rest };
    for (const Zeile& zeile : zeilen) {
        const int nummer = int(anzeigen_.size());
        Anzeige anzeige = {zeile, Zahl("Label2", zeile.Betrag, "0,00", Betragsbreite), nullptr};
        raster->addWidget(new Label(zeile.Titel), nummer, Titelspalte);
        raster->addWidget(anzeige.Betrag, nummer, Betragsspalte);
        if (zeile.Prozent >= 0) {
            anzeige.Prozent = Zahl("Label3", zeile.Prozent, "0,0", Prozentbreite);
            raster->addWidget(anzeige.Prozent, nummer, Prozentspalte);
            raster->addWidget(new Label(nummer == 0 ? "% von" : "in %"), nummer, Wovon);
        }
        anzeigen_ << anzeige;
    }
    Listenpreis_ = Zahl("Label2", Liste, "0,00", Betragsbreite);
    raster->addWidget(new Label("Listenpr.:"), 0, Listentitel);
    raster->addWidget(Listenpreis_, 0, Listenspalte);
    raster->setColumnStretch(Rest, 1);
    raster->setRowStretch(int(zeilen.size()), 1);
}

void Ertragsrahmen::zeigen(const Ertrag& ertrag) {
    Listenpreis_->setText(Betragstext(ertrag.Liste));
    for (const auto& [zeile, betrag, prozent] : std::as_const(anzeigen_)) {
        const qint64 wert = zeile.Wert(ertrag);
        betrag->setText(Betragstext(wert));
        if (prozent)
            prozent->setText(Prozentsatz(wert, &zeile == &anzeigen_[0].zeile ? ertrag.Liste : ertrag.VK));
        if (!zeile.Gewinn)
            continue;
        QPalette farben = palette();
        farben.setColor(QPalette::WindowText, QColor(wert > 0 ? look::heading : look::warning));
        betrag->setPalette(farben);
        prozent->setPalette(farben);
    }
}
