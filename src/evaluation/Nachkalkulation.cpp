/*
 * Loads an order with its positions, the employees and the planned bill of materials, and reckons
 * what it costs and earns. The public lists may be changed from outside; rechnen() then derives
 * the costs of the parts, the material by article and the totals, and the getters return what it
 * last found. planung_ keeps the stored state beside the working copy Teile. Both must hold the
 * same rows in the same order, since new purchase prices are found by comparing them row by row.
 */
#include "evaluation/Nachkalkulation.h"

#include "database/cl_Datenbank.h"
#include "documents/cl_EPositionen.h"
#include "parts/Artikelteile.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

static QList<Position> Positionen_lesen(qint64 Vorgang_id) {
    cl_EPositionen gespeicherte;
    gespeicherte.Laden("Vorgang", Vorgang_id);
    QList<Position> positionen(gespeicherte.begin(), gespeicherte.end());
    Recordset vorgang(oDatenbank->cn,
                      "Select Nachlass_netto from Vorgang where Vorgang_id=" + SQL_Zahl(Vorgang_id));
    // The discount of the order joins as a last position with quantity 1 and a negative price:
    // 5000 becomes a VK of -5000 and lowers the sums without further special cases. If the order
    // is not found, or the value is Null or 0, none is added.
    if (const qint64 nachlass = vorgang.next() ? vorgang[0].wholeOr(0) : 0; nachlass != 0)
        positionen << Position{
            .typ = Postyp::Position, .Kurztext = "Nachlass", .Menge = 1, .Rabtyp = "R", .VK = -nachlass};
    return positionen;
}

// Everyone starts with 0 hours at a rate of 0 and so adds no cost until something is entered.
static QList<Nachkalkulation::Arbeitszeit> Mitarbeiter_lesen() {
    QList<Nachkalkulation::Arbeitszeit> arbeitszeiten;
    for (Recordset mitarbeiter(oDatenbank->cn, "Select Signatur,Suchname from Mitarbeiter order by Suchname");
         mitarbeiter.next();)
        arbeitszeiten << Nachkalkulation::Arbeitszeit{mitarbeiter[0].text(), mitarbeiter[1].text()};
    return arbeitszeiten;
}

static QList<Nachkalkulation::Material> Material_von(const Stueckliste& teile) {
    QList<Nachkalkulation::Material> material;
    QHash<qint64, qsizetype> stellen; // by article
    for (int i = 0; i < teile.size(); ++i) {
        if (!teile.ist_Ware(i))
            continue;
        const qint64 artikel = teile[i].Artikel_id;
        // Free positions have article 0 and are never joined; the entry that stellen gets for 0 is
        // not read.
        const qsizetype stelle = artikel == 0 ? -1 : stellen.value(artikel, -1);
        if (stelle >= 0) {
            // Article 7 in rows 2 and 5 with 3 and 4 pieces becomes one entry with Zeile 2 and
            // Menge 7.
            material[stelle].Menge += teile[i].Menge_gesamt;
        } else {
            stellen[artikel] = material.size();
            material << Nachkalkulation::Material{i, teile[i].Menge_gesamt};
        }
    }
    // Rounded after adding, so that a tiny floating-point remainder does not keep an article whose
    // quantities cancel out. Entries are removed only after the loop, as stellen holds places in
    // this list.
    for (auto& artikel : material)
        artikel.Menge = Stuecklistenzeile::gerundet(artikel.Menge);
    material.removeIf([](const auto& artikel) { return artikel.Menge == 0; });
    // Articles without a number come last, as false sorts before true. The sort is stable, so
    // these keep the order of the bill of materials.
    std::stable_sort(material.begin(), material.end(), [&](const auto& a, const auto& b) {
        const QString &eine = teile[a.Zeile].Matchcode, &andere = teile[b.Zeile].Matchcode;
        return eine.isEmpty() || andere.isEmpty() ? eine.isEmpty() < andere.isEmpty()
                                                  : text::compare(eine, andere) < 0;
    });
    return material;
}

Nachkalkulation::Nachkalkulation(qint64 Vorgang_id)
    : Positionen(Positionen_lesen(Vorgang_id)), Arbeitszeiten(Mitarbeiter_lesen()), planung_(Vorgang_id) {
    // Not in the initializer list: Teile is declared before planung_ and would be built before it.
    Teile = planung_.Liste();
    rechnen();
}

qint64 Nachkalkulation::Kosten(const Material& material) const {
    return Zeilenbetrag(Teile[material.Zeile].EK.value_or(0), material.Menge);
}

void Nachkalkulation::rechnen() {
    const QList<Stueckliste::Platz> plaetze = Teile.Plaetze();
    teilekosten_.fill(0, Teile.size());
    // Runs from the end, as parts stand after what they belong to, so a row is complete before it
    // is added to the one above. Parts of 200 and 300 in rows 1 and 2 have brought row 0 to 500
    // when the loop gets there.
    for (int i = int(Teile.size()) - 1; i >= 0; --i) {
        if (Teile.ist_Ware(i))
            teilekosten_[i] = Zeilenbetrag(Teile[i].EK.value_or(0), Teile[i].Menge_gesamt);
        if (plaetze[i].oben >= 0)
            teilekosten_[plaetze[i].oben] += teilekosten_[i];
    }

    material_ = Material_von(Teile);
    gesamt_ = rabattfaehig_ = nicht_rabattfaehig_ = {};
    for (const Material& material : std::as_const(material_))
        gesamt_.Material += Kosten(material);
    for (const Arbeitszeit& arbeitszeit : std::as_const(Arbeitszeiten))
        gesamt_.Arbeitszeit += arbeitszeit.Kosten();
    for (const Position& position : std::as_const(Positionen)) {
        if (!position.zaehlt())
            continue;
        // A position goes into the total and into just one of the two shares, so the shares add up
        // to the total.
        for (Ertrag* ertrag : {&gesamt_, position.rabattfaehig() ? &rabattfaehig_ : &nicht_rabattfaehig_}) {
            ertrag->Liste += position.Listensumme();
            ertrag->VK += position.Gesamt();
        }
    }
    // Material is charged to one share and hours to the other. Sales of 1000 open to discounts and
    // 400 others, with material 600 and hours 300, leave 400 and 100, together the 500 of the
    // whole order.
    rabattfaehig_.Material = gesamt_.Material;
    nicht_rabattfaehig_.Arbeitszeit = gesamt_.Arbeitszeit;
}

QStringList Nachkalkulation::andere_Mengen() const {
    struct Mengen {
        double verkauft = 0, geplant = 0;
    };
    QMap<QString, Mengen> mengen; // by number; free positions may have none
    for (const Position& position : Positionen)
        if (position.zaehlt() && position.id != 0) // not the discount on the whole order
            mengen[position.Nummer].verkauft += Stuecklistenzeile::gerundet(position.Menge);
    // Needs the sold quantities complete, as a planned row counts if its number is sold or if it
    // has a selling price itself. It reads the stored planning, not the changeable Teile.
    for (const Stuecklistenzeile& teil : planung_.Liste())
        if (teil.Ebene == 1 && (mengen.contains(teil.Matchcode) || teil.VK != 0 || teil.VK_Liste != 0))
            mengen[teil.Matchcode].geplant += teil.Menge;
    // The difference is rounded first, as sums of fractions seldom meet exactly. With 5 sold and 3
    // planned, the line names the 3 before the 5.
    QStringList andere;
    for (const auto& [nummer, menge] : mengen.asKeyValueRange())
        if (Stuecklistenzeile::gerundet(menge.verkauft - menge.geplant) != 0)
            andere << QString("%1: %2 statt %3")
                          .arg(nummer.isEmpty() ? "Freie Positionen" : nummer,
                               text::format(menge.geplant, QString(Mengenformat)),
                               text::format(menge.verkauft, QString(Mengenformat)));
    return andere;
}

void Nachkalkulation::EK_aktualisieren() {
    QList<qint64> ids;
    for (const Material& material : std::as_const(material_))
        if (const qint64 artikel = Teile[material.Zeile].Artikel_id; artikel != 0)
            ids << artikel;
    QHash<qint64, qint64> preise;
    for (const Stuecklistenzeile& artikel : Artikelzeilen_lesen(ids))
        preise[artikel.Artikel_id] = artikel.EK_Manuell;
    // Sets all goods rows of an article, while material_ knows only the first. Rows whose article
    // was not found keep their price.
    for (int i = 0; i < Teile.size(); ++i)
        if (const auto preis = preise.constFind(Teile[i].Artikel_id);
            preis != preise.cend() && Teile.ist_Ware(i))
            Teile[i].EK = *preis;
    rechnen();
}

QMap<qint64, qint64> Nachkalkulation::neue_Preise() const {
    // An article is judged by its first row. Prices are optional: none before and 0 now is a
    // change, and a price taken away is passed on as 0.
    QMap<qint64, qint64> preise;
    for (const Material& material : material_)
        if (const auto& preis = Teile[material.Zeile].EK; preis != planung_.Liste()[material.Zeile].EK)
            preise[Teile[material.Zeile].id] = preis.value_or(0);
    return preise;
}

void Nachkalkulation::EK_speichern() {
    const QMap<qint64, qint64> preise = neue_Preise();
    if (preise.isEmpty())
        return;
    // A copy, as planung_ is read again after a failure and the earlier prices are needed for
    // comparison.
    const Stueckliste vorige = planung_.Liste();
    try {
        planung_.EK_aendern(preise);
    } catch (const Error&) {
        // Own prices return only where the stored one is as before. With 500 stored, 600 typed and
        // 550 from a colleague, 550 stays; had he left the 500, the 600 would stand here again,
        // still to be stored. The Error goes on only after everything is reckoned anew.
        planung_.neu_lesen();
        Teile = planung_.Liste();
        for (const auto& [id, preis] : preise.asKeyValueRange())
            if (const int zeile = Teile.finden(id);
                zeile >= 0 && Teile[zeile].EK == vorige[vorige.finden(id)].EK)
                Teile.EK_setzen(zeile, preis);
        rechnen();
        throw;
    }
    // Once the stored rows are taken over, neue_Preise() finds no difference any more.
    Teile = planung_.Liste();
    rechnen();
}
