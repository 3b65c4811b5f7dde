#include "selectoradmin/Zuordnungsbefehle.h"

#include "platform/forms/Dialogs.h"
#include "selectoradmin/Artikelgruppen.h"

using Ordnung = Wissensnavigation::Ordnung;

Zuordnungsbefehle::Zuordnungsbefehle(const Wissensteile& teile, QObject* parent)
    : QObject(parent), teile_(teile) {}

template<class Liste>
static const Liste& nicht_leer(const Liste& gewaehlte) {
    if (gewaehlte.isEmpty())
        throw Error("Es wurden keine Datensätze ausgewählt");
    return gewaehlte;
}

// Assigning

std::optional<Zuordnungsbefehle::Zuordnung> Zuordnungsbefehle::Zuordnung_der_Artikel() const {
    const Ordnung ordnung = teile_.navigation->gezeigt();
    const Antwortbereich::Ansicht ansicht = teile_.antworten->ansicht();
    const bool Leistungen = ansicht == Antwortbereich::Leistungen;
    if (!Leistungen && ansicht != Antwortbereich::keine)
        return {};
    const Zuordnung Zubehoer = {"als Zubehör", &Zuordnungsbefehle::als_Zubehoer};
    switch (ordnung) {
    case Ordnung::Artikel:
        return Leistungen ? std::nullopt : std::optional(Zubehoer);
    case Ordnung::Preisliste:
        return {};
    case Ordnung::Alternativgruppen:
        if (!Leistungen && teile_.navigation->gewaehlter_Knoten().level == 3)
            return Zubehoer;
        return Zuordnung{"zur Alternativgruppe", &Zuordnungsbefehle::zur_Alternativgruppe};
    default:
        return Zuordnung{Leistungen ? "als Merkmal" : "zum Merkmal", &Zuordnungsbefehle::zum_Merkmal};
    }
}

bool Zuordnungsbefehle::kann_zuordnen() const {
    return teile_.tabelle->inhalt() != Wissenstabelle::Seiten
           && (teile_.antworten->ansicht() == Antwortbereich::Fragen
               || teile_.antworten->ansicht() == Antwortbereich::Leistungen || Zuordnung_der_Artikel());
}

void Zuordnungsbefehle::Zuordnen() {
    if (teile_.antworten->ansicht() == Antwortbereich::Fragen)
        teile_.pane->oeffnen<FRM_Zuordnung>("Zuordnung zur Frage",
                                            [this](Ausschluss ausschluss, bool Preisliste) {
                                                Q_EMIT zugeordnet(zur_Antwort(ausschluss, Preisliste));
                                            });
    else if (const auto zuordnung = Zuordnung_der_Artikel())
        teile_.pane->oeffnen<FRM_Alternativzuordnung>("Artikelzuordnung", zuordnung->Titel, [=, this] {
            const qsizetype anzahl = (this->*zuordnung->ausfuehren)();
            if (teile_.antworten->ansicht() == Antwortbereich::Leistungen) // what was marked is not above
                Q_EMIT Liste_geaendert();
            Q_EMIT zugeordnet(anzahl);
        });
    else if (teile_.antworten->ansicht() == Antwortbereich::Leistungen)
        teile_.pane->oeffnen<FRM_Leistungszuordnung>("Artikelzuordnung",
                                                     [this] { Q_EMIT zugeordnet(zur_Leistung()); });
}

/// Groups and features take what is marked among the services below, as long as those are shown.
QList<qint64> Zuordnungsbefehle::Artikel_ids() const {
    return nicht_leer(teile_.antworten->ansicht() == Antwortbereich::Leistungen
                          ? teile_.antworten->Leistungen_ids()
                          : teile_.tabelle->Artikel_ids());
}

qsizetype Zuordnungsbefehle::als_Zubehoer() {
    const qint64 id = teile_.navigation->Artikel_id(teile_.navigation->gewaehlter_Knoten());
    if (id == 0)
        throw Error("Bitte im Baum den Artikel auswählen, der das Zubehör bekommt!");
    const QList<qint64> ids = nicht_leer(teile_.tabelle->Artikel_ids());
    Zuordnen_Zubehoer(id, ids);
    return ids.size();
}

qsizetype Zuordnungsbefehle::zur_Alternativgruppe() {
    const qint64 id = Wissensnavigation::Gruppe_id(teile_.navigation->gewaehlter_Knoten());
    if (id == 0)
        throw Error("Bitte im Baum die Gruppe auswählen!");
    const QList<qint64> ids = Artikel_ids();
    Einfuegen_Gruppenartikel(id, ids);
    Q_EMIT Knoten_geaendert();
    return ids.size();
}

qsizetype Zuordnungsbefehle::zum_Merkmal() {
    const std::optional<Antwort> merkmal = Wissensnavigation::Merkmal(teile_.navigation->gewaehlter_Knoten());
    if (!merkmal || merkmal->Value_id == 0)
        throw Error("Bitte im Baum das Merkmal auswählen!");
    const QList<qint64> ids = Artikel_ids();
    Zuordnen_Merkmal(*merkmal, ids);
    return ids.size();
}

qsizetype Zuordnungsbefehle::zur_Leistung() {
    const qint64 id = teile_.antworten->aktuelle_Leistung();
    if (id == 0)
        throw Error("Bitte unten die Leistung auswählen!");
    const QList<qint64> ids = nicht_leer(teile_.tabelle->Artikel_ids());
    Zuordnen_Leistung(id, ids);
    return ids.size();
}

qsizetype Zuordnungsbefehle::zur_Antwort(Ausschluss ausschluss, bool Preisliste) {
    const Antwort antwort = teile_.antworten->aktuelle_Antwort();
    if (antwort.Value_id == 0)
        throw Error("Bitte unten die Antwort auswählen!");
    const QList<qint64> ids =
        nicht_leer(Preisliste ? teile_.navigation->Seiten(teile_.navigation->gewaehlter_Knoten())
                              : teile_.tabelle->Artikel_ids());
    (Preisliste ? Zuordnen_Seiten : Zuordnen_Antwort)(antwort, ausschluss, ids);
    return ids.size();
}

void Zuordnungsbefehle::von_Gruppe() {
    teile_.pane->VonGruppe([this](qint64 Gruppe_id) {
        Setzen_Zubehoergruppe(Gruppe_id, nicht_leer(teile_.tabelle->Zubehoerzeilen()));
        Q_EMIT Liste_geaendert();
    });
}

// Taking away

bool Zuordnungsbefehle::kann_entfernen() const {
    const TreeNode node = teile_.navigation->gewaehlter_Knoten();
    return teile_.tabelle->inhalt() == Wissenstabelle::Zubehoer
           || (teile_.navigation->gezeigt() >= Ordnung::Alternativgruppen && node.level > 1);
}

void Zuordnungsbefehle::Entfernen() {
    if (!kann_entfernen())
        return;
    nicht_leer(teile_.tabelle->markierte_Zeilen());
    const QString wovon = teile_.tabelle->inhalt() == Wissenstabelle::Zubehoer
                              ? teile_.tabelle->Wahl().Artikel
                              : teile_.navigation->gewaehlter_Knoten().text;
    if (!ask("'" + wovon
             + "'\rDie Zuordnung ausgewählter Artikel zu Fragen/Antworten wird aufgehoben!\rFunktion "
               "Fortsetzen?"))
        return;
    aufheben();
    Q_EMIT Liste_geaendert();
}

void Zuordnungsbefehle::aufheben() {
    const TreeNode node = teile_.navigation->gewaehlter_Knoten();
    const Wissenstabelle& tabelle = *teile_.tabelle;
    if (tabelle.inhalt() == Wissenstabelle::Zubehoer) {
        Entfernen_Zubehoer(tabelle.Wahl().Zubehoer_von, tabelle.Zubehoer_ids());
    } else if (const qint64 gruppe = Wissensnavigation::Gruppe_id(node); gruppe != 0) {
        Entfernen_Gruppenartikel(gruppe, tabelle.Artikel_ids());
        Q_EMIT Knoten_geaendert();
    } else if (const std::optional<Antwort> merkmal = Wissensnavigation::Merkmal(node)) {
        Transaction alles(oDatenbank->cn);
        Entfernen_Merkmal(*merkmal, tabelle.Artikel_ids());
        for (const auto& [antwort, seiten] : tabelle.Seiten_nach_Antworten().asKeyValueRange())
            Entfernen_Seitenzuordnung({merkmal->Value_id != 0 ? merkmal->Value_id : antwort}, seiten);
        alles.commit();
    }
}

void Zuordnungsbefehle::alles_loeschen() {
    if (ask("Die gesamte Zuordnung der Fragen/Antworten wird gelöscht!\rFunktion Fortsetzen?"))
        teile_.pane->oeffnen<FRM_ZuordnungLoeschen>("Löschen", [this](const QList<Zuordnungsart>& arten) {
            Loeschen_Zuordnung(arten);
            Q_EMIT Knoten_geaendert();
            Q_EMIT Liste_geaendert();
        });
}
