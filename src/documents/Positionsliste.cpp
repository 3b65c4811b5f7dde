#include "documents/Positionsliste.h"

#include "database/Schreiben.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

namespace {

/// A column of a position table and the member that holds it.
template<class Zeile>
struct Feld {
    const char* Name;
    std::variant<QString Zeile::*, double Zeile::*, qint64 Zeile::*, int Zeile::*, bool Zeile::*,
                 Postyp Zeile::*, Value Zeile::*>
        Wert;
};

const std::vector<Feld<Position>>& Felder(const Position*) {
    using P = Position;
    static const std::vector<Feld<P>> felder = {
        {"Postyp", &P::typ},
        {"Pos", &P::Pos},
        {"Titel", &P::Titel},
        {"Matchcode", &P::Nummer},
        {"Kurztext", &P::Kurztext},
        {"Menge_gesamt", &P::Menge},
        {"Einheit", &P::Einheit},
        {"Rabtyp", &P::Rabtyp},
        {"VK_preis", &P::VK},
        {"VK_Liste", &P::Liste},
        {"EK_preis", &P::EK},
        {"Artikel_id", &P::Artikel_id},
        {"Produkttyp", &P::Produkttyp},
        {"Langposition", &P::Langposition},
        {"Langtext", &P::Langtext},
        {"Abbildung", &P::Abbildung},
    };
    return felder;
}

const std::vector<Feld<Mahnposition>>& Felder(const Mahnposition*) {
    using M = Mahnposition;
    static const std::vector<Feld<M>> felder = {
        {"Postyp", &M::typ},
        {"Mahnstufe", &M::Mahnstufe},
        {"Matchcode", &M::Nummer},
        {"Kurztext", &M::Kurztext},
        {"VK_Gesamt", &M::Rechnungsbetrag},
        {"Datum_Rechnung", &M::Datum_Rechnung},
        {"Datum_Zahlung", &M::Datum_Faellig},
        {"VK_Offen", &M::Offen},
        {"VK_Zahlung", &M::Faellig},
        {"Rechnung_id", &M::Rechnung_id},
    };
    return felder;
}

const std::vector<Feld<Provisionsposition>>& Felder(const Provisionsposition*) {
    using P = Provisionsposition;
    static const std::vector<Feld<P>> felder = {
        {"Postyp", &P::typ},
        {"Pos", &P::Pos},
        {"Titel", &P::Titel},
        {"Nummer", &P::Nummer},
        {"Vorgang", &P::Vorgang},
        {"Datum_Vorgang", &P::Datum_Vorgang},
        {"VK_Liste", &P::Liste},
        {"VK_Preis", &P::VK},
        {"VK_ListeProv", &P::Liste_provisioniert},
        {"VK_Prov", &P::VK_provisioniert},
        {"Betrag", &P::Provision},
        {"Vorgang_id", &P::Vorgang_id},
    };
    return felder;
}

// From the database into a member; an Error for an amount that is no number.
void lesen(QString& ziel, const Value& wert) {
    ziel = wert.text();
}
void lesen(Value& ziel, const Value& wert) {
    ziel = wert;
}
void lesen(double& ziel, const Value& wert) {
    ziel = wert.isEmpty() ? 0 : wert.number();
}
void lesen(Postyp& ziel, const Value& wert) {
    ziel = Postyp(wert.wholeOr(int(Postyp::Neu)));
}
template<class Zahl>
void lesen(Zahl& ziel, const Value& wert) {
    ziel = Zahl(wert.isEmpty() ? 0 : wert.whole());
}

QString SQL(const QString& wert) {
    return SQL_Text(wert);
}
QString SQL(const Value& datum) {
    return oDatenbank->inSQL_Datetime(datum, {}, true);
}
QString SQL(double wert) {
    return SQL_Zahl(wert);
}
template<class Zahl>
QString SQL(Zahl wert) {
    return SQL_Zahl(qint64(wert));
}

struct Tabellennamen {
    explicit Tabellennamen(const QString& kopf)
        : Positionen(kopf + "_pos"), Kopfkey(kopf + "_id"), Key(kopf + "_pos_id") {}
    QString Positionen, Kopfkey, Key;
};

/// With what else the query selects behind the rows' own fields, if anything.
template<class Zeile>
QList<Zeile> Zeilen_lesen(const Tabellennamen& namen, qint64 id, QList<qint64>* nn = nullptr) {
    const auto& felder = Felder(static_cast<const Zeile*>(nullptr));
    QString spalten;
    for (const auto& feld : felder)
        spalten += QString(",") + feld.Name;
    Recordset rs(oDatenbank->cn, "Select " + namen.Key + ",nn" + spalten + " from " + namen.Positionen
                                     + " where " + namen.Kopfkey + "=" + SQL_Zahl(id) + " order by nn");
    QList<Zeile> zeilen;
    zeilen.reserve(rs.rowCount());
    while (rs.next()) {
        Zeile& zeile = zeilen.emplace_back();
        zeile.id = rs[0].whole();
        if (nn)
            *nn << rs[1].wholeOr(0);
        int spalte = 2;
        for (const auto& feld : felder)
            std::visit([&](auto wert) { lesen(zeile.*wert, rs[spalte]); }, feld.Wert), ++spalte;
    }
    return zeilen;
}

} // namespace

template<class Zeile>
void Positionsliste<Zeile>::Laden(const QString& Tabelle, qint64 id) {
    zeilen_ = id == 0 ? QList<Zeile>() : Zeilen_lesen<Zeile>(Tabellennamen(Tabelle), id);
    Fertig();
}

template<class Zeile>
void Positionsliste<Zeile>::speichern(const QString& Tabelle, qint64 id) {
    const Tabellennamen namen(Tabelle);
    // As they are now: a colleague may have changed them.
    QHash<qint64, std::pair<Zeile, qint64>> vorhandene;
    QList<qint64> nn;
    const QList<Zeile> alte = Zeilen_lesen<Zeile>(namen, id, &nn);
    for (qsizetype i = 0; i < alte.size(); ++i)
        vorhandene.insert(alte[i].id, {alte[i], nn[i]});

    const QString stand = oDatenbank->inSQL_Datetime(text::now());
    const auto& felder = Felder(static_cast<const Zeile*>(nullptr));
    gespeicherte_ids_.clear();
    QStringList anweisungen; // travel together: on its own, each would take a moment
    QList<qsizetype> neue;   // the places of rows that get their keys there
    qint64 nummer = 0;
    for (const Zeile& zeile : std::as_const(zeilen_)) {
        if (zeile.typ == Postyp::Neu) {
            gespeicherte_ids_ << 0;
            continue;
        }
        ++nummer;
        const auto alte_zeile = vorhandene.constFind(zeile.id);
        const bool vorhanden = alte_zeile != vorhandene.constEnd();
        Satzwerte werte;
        if (!vorhanden || alte_zeile->second != nummer)
            werte << std::pair("nn", SQL_Zahl(nummer));
        for (const auto& feld : felder)
            std::visit(
                [&](auto wert) {
                    if (!vorhanden || alte_zeile->first.*wert != zeile.*wert)
                        werte << std::pair(feld.Name, SQL(zeile.*wert));
                },
                feld.Wert);
        if (!vorhanden) {
            werte << std::pair(namen.Kopfkey, SQL_Zahl(id));
            neue << gespeicherte_ids_.size();
        }
        if (!werte.isEmpty()) {
            werte << std::pair("Datum_Stand", stand);
            anweisungen << SQL_Satz(namen.Positionen, namen.Key, vorhanden ? zeile.id : 0, werte);
        }
        gespeicherte_ids_ << zeile.id;
        if (vorhanden)
            vorhandene.erase(alte_zeile); // a copy of the row is a row of its own
    }
    if (!vorhandene.isEmpty())
        anweisungen << "Delete from " + namen.Positionen + " where " + namen.Key + " in ("
                           + SQL_Liste(vorhandene.keys()) + ")";
    const QList<qint64> keys = oDatenbank->cn.executeAll(anweisungen);
    for (qsizetype i = 0; i < neue.size(); ++i)
        gespeicherte_ids_[neue[i]] = keys[i];
}

template<class Zeile>
void Positionsliste<Zeile>::gespeichert() {
    for (int stelle = 0; stelle < size(); ++stelle)
        zeilen_[stelle].id = gespeicherte_ids_[stelle];
    Fertig();
}

template class Positionsliste<Position>;
template class Positionsliste<Mahnposition>;
template class Positionsliste<Provisionsposition>;

/// What is typed here needs no type of the user: whoever types anything wants it saved.
void Mahnpositionen::Fertig() {
    for (Mahnposition& zeile : zeilen_)
        if (zeile.typ == Postyp::Neu && zeile != Mahnposition())
            zeile.typ = Postyp::Position;
    Positionsliste::Fertig();
}

void Provisionspositionen::Fertig() {
    Positionen_nummerieren(zeilen_);
    Positionsliste::Fertig();
}
