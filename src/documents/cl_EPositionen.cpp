#include "documents/cl_EPositionen.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

#include <cmath>

int cl_EPositionen::ZuLaden(int stelle, const QString& Basistabelle, qint64 Vorgang_id,
                            const QList<qint64>& ids, bool mitLangtext, bool Storno) {
    cl_EPositionen quelle;
    quelle.Laden(Basistabelle, Vorgang_id);
    int anzahl = 0;
    for (Position& position : quelle) {
        if (!ids.isEmpty() && !ids.contains(position.id))
            continue;
        position.id = 0; // a position of its own
        if (!mitLangtext)
            position.Langtext.clear();
        if (Storno)
            position.Menge = -position.Menge;
        einfuegen(stelle + anzahl++, position);
    }
    Fertig();
    return anzahl;
}

/// For a position whose article is gone; 0 when there is none.
static qint64 Ersatzartikel(const Position& position, const QString& Tabelle) {
    if (position.Nummer.isEmpty())
        return 0;
    const QString nummer = SQL_Text(position.Nummer), zeile = Tabelle + "_pos",
                  zusammengefasst = "Select A.Artikel_id,P.Matchcode from " + zeile
                                    + " as P inner join Artikel as A on A.Artikel_id=P.Artikel_id where P."
                                    + zeile + "_id=" + SQL_Zahl(position.id) + " and P.Matchcode=" + nummer,
                  neu_angelegt = "Select Artikel_id,Matchcode from Artikel where Matchcode=" + nummer
                                 + " order by Artikel_id";
    for (const QString& suche : {zusammengefasst, neu_angelegt})
        for (Recordset artikel(oDatenbank->cn, suche); artikel.next();)
            if (text::same(artikel[1].text(), position.Nummer)) // a server ignores accents, too
                return artikel[0].whole();
    return 0;
}

QStringList cl_EPositionen::Artikel_abgleichen(const QString& Tabelle) {
    QList<qint64> genannte;
    for (const Position& position : std::as_const(zeilen_))
        if (position.Artikel_id != 0)
            genannte << position.Artikel_id;
    if (genannte.isEmpty())
        return {};
    const QList<qint64> vorhandene = Ids_lesen(
        oDatenbank->cn, "Select Artikel_id from Artikel where Artikel_id in (" + SQL_Liste(genannte) + ")");
    QStringList freie;
    for (Position& position : zeilen_) {
        if (position.Artikel_id == 0 || vorhandene.contains(position.Artikel_id))
            continue;
        position.Artikel_id = Ersatzartikel(position, Tabelle);
        if (position.Artikel_id == 0)
            freie << QStringList{position.Pos, position.Nummer, position.Kurztext}.join(u' ').simplified();
    }
    return freie;
}

/// The sums must leave room for discount and tax, too.
void cl_EPositionen::pruefen(const Position& weitere) const {
    for (const Preis preis : {&Position::VK, &Position::Liste, &Position::EK}) {
        qint64 summe = Zeilenbetrag(weitere.*preis, weitere.Menge);
        for (const Position& position : zeilen_) {
            const qint64 betrag = Zeilenbetrag(position.*preis, position.Menge);
            if (position.zaehlt())
                summe = Anteil(summe + betrag, 1, 1);
        }
    }
}

void cl_EPositionen::einfuegen(int stelle, const Position& zeile) {
    pruefen(zeile);
    Positionsliste::einfuegen(stelle, zeile);
}

void cl_EPositionen::aendern(const std::function<void()>& aenderung) {
    const QList<Position> vorher = zeilen_;
    try {
        aenderung();
        pruefen();
    } catch (...) {
        zeilen_ = vorher;
        throw;
    }
}

void cl_EPositionen::Fertig() {
    for (Position& zeile : zeilen_) {
        if (!zeile.Langposition)
            zeile.Langtext.clear();
        if (zeile.typ == Postyp::Titel) {
            zeile.Menge = 0;
            zeile.VK = zeile.Liste = zeile.EK = 0;
        }
    }
    Positionen_nummerieren(zeilen_);
    Positionsliste::Fertig();
}

Position cl_EPositionen::Ersetzte(int stelle) const {
    do
        --stelle;
    while (stelle >= 0 && !zeilen_[stelle].zaehlt() && zeilen_[stelle].typ != Postyp::Titel);
    return stelle >= 0 && zeilen_[stelle].zaehlt() ? zeilen_[stelle] : Position();
}

qint64 cl_EPositionen::Einzelpreis(int stelle) const {
    const Position& zeile = zeilen_[stelle];
    return zeile.typ == Postyp::Option ? zeile.Liste - Ersetzte(stelle).Liste : zeile.VK;
}

qint64 cl_EPositionen::Gesamt(int stelle) const {
    const Position& zeile = zeilen_[stelle];
    return zeile.typ == Postyp::Option ? zeile.Aufpreis(Ersetzte(stelle)) : zeile.Gesamt();
}

qint64 cl_EPositionen::Summe(Preis preis, bool nur_Rabattfaehige) const {
    qint64 summe = 0;
    for (const Position& position : zeilen_)
        if (position.zaehlt() && (!nur_Rabattfaehige || position.rabattfaehig()))
            summe += Zeilenbetrag(position.*preis, position.Menge);
    return summe;
}

qint64 cl_EPositionen::Summe_VKMin() const {
    qint64 summe = 0;
    for (const Position& position : zeilen_)
        if (position.zaehlt())
            summe += position.rabattfaehig()  ? Prozent(Zeilenbetrag(position.Liste, position.Menge), 60)
                     : position.Rabtyp == "F" ? position.Gesamt()
                                              : Zeilenbetrag(position.Liste, position.Menge);
    return summe;
}

bool cl_EPositionen::Festpreis(qint64 netto, bool mindestens) {
    const qint64 ganzes = Summe(&Position::Liste, true);
    qint64 teil = netto;
    for (const Position& position : std::as_const(zeilen_))
        if (position.zaehlt() && !position.folgt_Liste())
            teil -= position.Gesamt();
    if (ganzes == 0 || (ganzes > 0 ? teil < 0 : teil > 0)) // the others cost more than that
        return false;
    aendern([&] {
        for (Position& position : zeilen_)
            if (position.folgt_Liste())
                position.VK = Anteil(position.Liste, teil, ganzes);
        if (mindestens)
            Aufrunden(netto);
        else
            Rest_verteilen(netto - Summe(&Position::VK));
    });
    Fertig();
    return true;
}

/// How many hundredths a price may differ from its share without standing out. None becomes 0.
static qint64 Spielraum(qint64 preis) {
    return qMin(std::abs(preis) / 2, qMax<qint64>(2, std::abs(preis) / 100));
}

/// A hundredth more on the price changes the total by the quantity, so only whole quantities up to `rest` can
/// take of it, one hundredth in each round.
void cl_EPositionen::Rest_verteilen(qint64 rest) {
    QList<Position*> empfaenger;
    for (Position& position : zeilen_)
        if (position.folgt_Liste() && position.Menge != 0 && position.Menge == std::rint(position.Menge))
            empfaenger << &position;

    for (int runde = 1; rest != 0 && !empfaenger.isEmpty(); ++runde) {
        QList<Position*> weitere;
        for (Position* position : std::as_const(empfaenger)) {
            if (rest == 0 || std::abs(position->Menge) > double(std::abs(rest))
                || runde > Spielraum(position->VK))
                continue;
            const int richtung = (position->Menge > 0) == (rest > 0) ? 1 : -1;
            position->VK += richtung;
            rest -= richtung * qint64(position->Menge);
            weitere << position;
        }
        empfaenger = weitere;
    }
}

/// Every price goes up by a hundredth. Then, from the largest quantity down, each gives back what the sum
/// allows, or takes what it still lacks, as far as nobody notices. Less is left over when some of the largest
/// do neither: how many, is tried.
void cl_EPositionen::Aufrunden(qint64 netto) {
    QList<int> empfaenger;
    for (int i = 0; i < size(); ++i) {
        Position& position = zeilen_[i];
        if (!position.folgt_Liste() || position.Menge == 0)
            continue;
        position.VK += position.Menge > 0 ? 1 : position.VK > 1 ? -1 : 0;
        empfaenger << i;
    }
    std::ranges::stable_sort(empfaenger, std::greater(), [&](int i) { return std::abs(zeilen_[i].Menge); });

    const QList<Position> aufgerundete = zeilen_;
    const qint64 zuviel = Summe(&Position::VK) - netto;
    QList<Position> beste = aufgerundete;
    for (qint64 kleinster = zuviel; kleinster != 0 && !empfaenger.isEmpty(); empfaenger.removeFirst()) {
        zeilen_ = aufgerundete;
        qint64 rest = zuviel;
        for (const int i : std::as_const(empfaenger)) {
            Position& position = zeilen_[i];
            const qint64 vorher = position.Gesamt(), hoechstens = Spielraum(position.VK);
            const double teil = double(rest) / position.Menge;
            position.VK -= qBound(
                -hoechstens, qint64(position.Menge > 0 ? std::floor(teil) : std::ceil(teil)), hoechstens);
            rest -= vorher - position.Gesamt();
        }
        if (rest >= 0 && (rest < kleinster || kleinster < 0)) {
            kleinster = rest;
            beste = zeilen_;
        }
    }
    zeilen_ = beste;
}

void cl_EPositionen::PosRabatt(Preis bezug, double prozent) {
    aendern([&] {
        for (Position& position : zeilen_)
            if (position.zaehlt() && position.*bezug != 0 && (position.rabattfaehig() || prozent == 100))
                position.VK = Prozent(position.*bezug, prozent);
    });
    Fertig();
}

std::optional<double> cl_EPositionen::Rabattstufe(QList<double> stufen) const {
    QList<const Position*> alle;
    using Artikel = QSet<std::pair<QString, qint64>>; // each once: what one costs says nothing about others
    QMap<double, Artikel> artikel;                    // by whole percentages, as levels are
    for (const Position& position : zeilen_)
        if (position.folgt_Liste() && position.VK != 0 // a gift says nothing about it either
            && (position.Artikel_id != 0 || position.VK != position.Liste)) {
            alle << &position;
            artikel[std::round(double(position.VK) * 100 / double(position.Liste))]
                << std::pair(position.Nummer, position.Liste);
        }
    const auto haeufigste = std::ranges::max_element(artikel, {}, &Artikel::size);
    if (haeufigste != artikel.end() && haeufigste->size() > 1)
        stufen << haeufigste.key();
    const auto gilt = [&](double prozent) {
        Artikel diese;
        int zeilen = 0;
        for (const Position* position : alle)
            if (position->VK == Prozent(position->Liste, prozent)) {
                ++zeilen;
                diese << std::pair(position->Nummer, position->Liste);
            }
        return 2 * zeilen > alle.size() && (prozent == 100 || diese.size() > artikel.value(100).size());
    };
    const auto stufe = std::ranges::find_if(stufen, gilt);
    return stufe == stufen.end() ? std::nullopt : std::optional(*stufe);
}

void cl_EPositionen::Kosten_aufschlagen(double prozent) {
    aendern([&] {
        for (Position& position : zeilen_)
            if (position.zaehlt() && position.rabattfaehig() && position.EK != 0)
                position.VK = Prozent(position.EK, prozent);
    });
    Fertig();
}
