#include "planning/Frm_druck.h"

#include "planning/Materialliste.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Dates.h"

#include <QGridLayout>
#include <QGroupBox>

QList<std::pair<int, QString>> Lieferungsnamen(const Planung& planung) {
    QList<std::pair<int, QString>> namen;
    if (planung.steht_aus())
        namen << std::pair(0, QString("ausstehend"));
    const auto& lieferungen = planung.Lieferungen();
    for (auto lieferung = lieferungen.cbegin(); lieferung != lieferungen.cend(); ++lieferung)
        namen << std::pair(lieferung.key(),
                           QString("L%1 - ").arg(lieferung.key()) + text::fromDate(lieferung->Datum));
    return namen;
}

Frm_druck::Frm_druck(QWidget* parent) : Druckrahmen("Frm_druck", parent) {
    constexpr int Listenbreite = 280, Listenhoehe = 76;
    auto* umfang = new QGroupBox("Planung");
    auto* gitter = new QGridLayout(umfang);
    look::space(gitter);
    const auto kaestchen = [](const char* name, const char* text) { return named(new CheckBox(text), name); };
    const auto anbieten = [&](Angebot angebot, QWidget* daneben) {
        const int zeile = gitter->rowCount();
        gitter->addWidget(angebot.gewaehlt, zeile, 0, Qt::AlignTop);
        gitter->addWidget(daneben, zeile, 1);
        daneben->setEnabled(false);
        on(angebot.gewaehlt, &CheckBox::toggled, daneben, [daneben](bool ja) { daneben->setEnabled(ja); });
        angebote_ << angebot;
    };
    const auto artikel = [&](const char* name, const char* text, const char* name0, Planungsliste liste,
                             bool mitLieferanten = false) {
        auto* mit_Null = kaestchen(name0, "incl. 0-Pos.");
        anbieten({.gewaehlt = kaestchen(name, text),
                  .Liste = liste,
                  .mit_Null = mit_Null,
                  .mitLieferanten = mitLieferanten},
                 mit_Null);
    };
    const auto auswahl = [&](const char* name, const char* text, const char* listenname,
                             Planungsliste liste) {
        auto* entries = named(new TickList, listenname);
        entries->setFixedSize(Listenbreite, Listenhoehe);
        anbieten({.gewaehlt = kaestchen(name, text), .Liste = liste, .Auswahl = entries}, entries);
    };
    using enum Planungsliste;
    artikel("chk_Stückliste", "Stückliste", "Chk_stückliste0", Stueckliste);
    artikel("chk_artikelliste", "Artikelliste", "chk_artikelliste0", Artikelliste);
    artikel("Chk_artikellieferant", "Artikelliste mit Lieferanten", "Chk_artikellieferant0", Artikelliste,
            true);
    auswahl("chk_Lieferung", "Lieferschein", "list_Lieferung", Lieferschein);
    auswahl("chk_Packliste", "Packliste", "List_Packlisten", Packliste);
    auswahl("chk_bestellung", "Bestellung", "List_bestellung", Bestellung);
    angebote_.last().gewaehlt->setToolTip("Der ganze Bedarf"); // a longer one would hide the suppliers' ticks
    setAngebot(umfang);
    Knoepfe("cmd_druck", {{"Vorschau", true}, {"Drucken", false}});
}

void Frm_druck::Laden(const Planung& planung, int gezeigte) {
    gezeigte_ = gezeigte;
    const bool dieselbe = Vorgang_id_ == planung.Vorgang_id();
    Vorgang_id_ = planung.Vorgang_id();
    Inhalt_geaendert();
    for (const Angebot& angebot : std::as_const(angebote_)) {
        if (!angebot.Auswahl)
            continue;
        QSet<int> angekreuzte;
        for (int zeile = 0; dieselbe && zeile < angebot.Auswahl->count(); ++zeile)
            if (angebot.Auswahl->isTicked(zeile))
                angekreuzte << angebot.Auswahl->key(zeile).toInt();
        angebot.Auswahl->clear();
        for (const auto& [nummer, name] : angebot.Liste == Planungsliste::Bestellung
                                              ? Materiallieferanten(Vorgang_id_)
                                              : Lieferungsnamen(planung))
            angebot.Auswahl->add(name, nummer, angekreuzte.contains(nummer));
    }
}

/// The ticked ones. Without any it is the delivery in view, or the only one there is; what is outstanding is
/// packed, but no delivery yet.
QList<int> Frm_druck::gewaehlte(const Angebot& angebot) const {
    const bool Lieferschein = angebot.Liste == Planungsliste::Lieferschein;
    QList<int> alle, angekreuzte, gebuchte;
    for (int zeile = 0; angebot.Auswahl && zeile < angebot.Auswahl->count(); ++zeile) {
        const int nummer = angebot.Auswahl->key(zeile).toInt();
        alle << nummer;
        if (nummer != 0)
            gebuchte << nummer;
        if (angebot.Auswahl->isTicked(zeile))
            angekreuzte << nummer;
    }
    const bool passt = angebot.Liste == Planungsliste::Packliste || (Lieferschein && gezeigte_ > 0);
    return !angekreuzte.isEmpty()                                  ? angekreuzte
           : passt && alle.contains(gezeigte_)                     ? QList<int>{gezeigte_}
           : Lieferschein && gezeigte_ < 0 && gebuchte.size() == 1 ? gebuchte
           : alle.size() == 1                                      ? alle
                                                                   : QList<int>();
}

/// An Error while it is open which delivery or supplier a ticked one is for.
QList<Druckrahmen::Ausgabe> Frm_druck::Auftraege() const {
    QList<Ausgabe> auftraege;
    for (const Angebot& angebot : angebote_) {
        if (!angebot.gewaehlt->isChecked())
            continue;
        Planungsauftrag auftrag{.Liste = angebot.Liste,
                                .ids = {Vorgang_id_},
                                .mitLieferanten = angebot.mitLieferanten,
                                .mitNullmengen = angebot.mit_Null && angebot.mit_Null->isChecked()};
        if (!angebot.Auswahl) {
            auftraege << auftrag;
            continue;
        }
        const QList<int> nummern = gewaehlte(angebot);
        if (nummern.isEmpty()) // the others don't come out without it
            throw Error("Bitte Druckausgabe angeben !"
                        + (angebot.Auswahl->count() == 0 ? QString()
                                                         : "\rKreuzen Sie neben „" + angebot.gewaehlt->text()
                                                               + "“ an, was gedruckt werden soll."));
        for (const int nummer : nummern) {
            auftrag.SubID = nummer;
            auftraege << auftrag;
        }
    }
    return auftraege;
}

bool Frm_druck::Lieferung_gewaehlt() const {
    return std::ranges::any_of(angebote_, [](const Angebot& angebot) {
        return angebot.gewaehlt->isChecked()
               && (angebot.Liste == Planungsliste::Lieferschein || angebot.Liste == Planungsliste::Packliste);
    });
}

bool Frm_druck::Drucken(bool vorschau) {
    return drucken(Auftraege(), vorschau);
}
