#include "lineitems/Positionszeilen.h"

#include "database/OffenePosten.h"
#include "database/Schema.h"
#include "lineitems/Artikelaufnahme.h"
#include "platform/forms/Colors.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

namespace {

constexpr QRgb Titelfarbe = look::heading, Warnfarbe = qRgb(248, 0, 0);

GridColumn Text(const char* key, const char* titel, double breite, int laenge = 0, const char* tip = "") {
    return {.key = key, .title = titel, .width = breite, .typingLimit = laenge, .tip = tip};
}

int Belegtext(const char* spalte) {
    return Textlaenge("Vorgang_pos", spalte);
}

GridColumn Zahl(const char* key, const char* titel, double breite, Range bereich = {},
                const char* format = "#,##0.00", const char* tip = "") {
    return {.key = key,
            .title = titel,
            .format = format,
            .width = breite,
            .alignment = Qt::AlignRight,
            .range = bereich,
            .tip = tip};
}

/// An amount of money that is stored in that column.
GridColumn Geld(const char* key, const char* titel, double breite, const char* tabelle, const char* spalte) {
    return Zahl(key, titel, breite, Zahlenbereich(tabelle, spalte) / 100);
}

GridColumn Datum(const char* key, const char* titel) {
    return {.key = key, .title = titel, .format = "dd.mm.yyyy", .width = 1200};
}

Value Waehrung(qint64 hundertstel) {
    return double(hundertstel) / 100;
}

qint64 Hundertstel(const QString& text) {
    return text::toHundredths(text::numberOrZero(text));
}

/// What all kinds of rows have in common.
template<class Liste>
class Zeilen : public Positionszeilen {
public:
    Zeilen(const Vorgangsstand& stand, Liste Cl_Vorgang::*liste) : stand_(stand), welche_(liste) {}

    int rowCount() const override { return liste().size(); }
    const Positionsmelder& Melder() const override { return liste(); }
    qint64 id(int stelle) const override { return liste()[stelle].id; }
    Postyp typ(int stelle) const override { return liste()[stelle].typ; }
    bool leer(int stelle) const override { return liste()[stelle] == std::decay_t<decltype(liste()[0])>(); }
    void einfuegen(int stelle) override { liste().einfuegen(stelle); }
    std::function<int(bool)> entfernen(int stelle) override {
        const auto zeile = liste()[stelle];
        const auto Preis_geben = stand_.oVorgang->Preisvorgabe_merken();
        liste().entfernen(stelle);
        return [=, this](bool unveraendert) {
            auto wieder = zeile;
            if (!unveraendert)
                wieder.id = 0;
            const int dort = qMin(stelle, int(liste().size()));
            liste().einfuegen(dort, wieder);
            if (unveraendert)
                Preis_geben();
            return dort;
        };
    }
    int kopieren(int von, int nach) override {
        auto zeile = liste()[von];
        zeile.id = 0;
        liste().einfuegen(nach, zeile);
        return nach;
    }
    int verschieben(int von, int nach) override { return liste().verschieben(von, nach); }
    void Fertig() override { liste().Fertig(); }

protected:
    const Cl_Vorgang& vorgang() const { return *stand_.oVorgang; }
    Liste& liste() const { return (*stand_.oVorgang).*welche_; }

private:
    const Vorgangsstand& stand_;
    Liste Cl_Vorgang::*welche_;
};

class Belegzeilen : public Zeilen<cl_EPositionen> {
public:
    using Zeilen::Zeilen;
    using S = Positionsspalte;

    QList<GridColumn> Spalten() const override {
        return {Text("Pos", "Pos.", 600, 0,
                     "Zum Verschieben: rechte Maustaste, „Ausschneiden“ und „Darüber einfügen“."),
                Text("Titel", "Titel", 650, Belegtext("Titel"),
                     "Für einen Titel über der Position: rechte Maustaste, „Titel eingeben“."),
                Zahl("Menge", "Anz.", 1000, Zahlenbereich("Vorgang_pos", "Menge_gesamt"), Mengenformat,
                     "Mit 0 zählt die Position nicht zur Summe. „Alternativ“ schreiben Sie selbst in ihre "
                     "Texte (F4)."),
                Text("Nummer", "Leist.-Nr.", 1400, Belegtext("Kurztext")), // titles are typed here
                Text("Kurztext", "Leistung", 5000, Belegtext("Kurztext"),
                     "Ausführliche Angebote drucken dafür „Prod.-Typ“ und den langen Text (F4)."),
                Text("Rabtyp", "Rab.", 600, Belegtext("Rabtyp")),
                Geld("VK_Preis", "E-Preis", 1100, "Vorgang_pos", "VK_preis"),
                Zahl("Gesamt", "G-Preis", 1200),
                Geld("Liste", "Liste", 1100, "Vorgang_pos", "VK_Liste"),
                Geld("EK_PREIS", "EK", 1100, "Vorgang_pos", "EK_preis")};
    }

    QString Hinweis() const override {
        const Cl_Vorgang& v = vorgang();
        const bool rechnung = v.vorgangstyp == Beleg::Rechnung;
        const bool abschlag = rechnung && Rechnungsrolle{v.Vorgangstyp_id}.istAbschlag();
        QString zum_Auftrag;
        if (rechnung && !abschlag)
            zum_Auftrag = "\nDie Rechnung zu einem Auftrag beginnen Sie dort, mit „SR“.";
        else if (abschlag && v.Bezugsvorgang_id == 0)
            zum_Auftrag = "\nDie Schlußrechnung zieht diese Rechnung nur ab, wenn Sie zuerst den Auftrag "
                          "öffnen und dort „R“ wählen.";
        if (abschlag && v.Vorgangstyp_id == Art_Anzahlung)
            return "Eine Anzahlung ist eine Position mit eigenem Text, zum Beispiel „30 % Anzahlung“, und "
                   "dem Nettobetrag als Preis.\n"
                   "Wählen Sie dafür mit der rechten Maustaste „Position eingeben“."
                   + zum_Auftrag;
        return "Tippen Sie Anzahl und Leistungsnummer, oder wählen Sie links unter „Preisliste“ eine "
               "Leistung mit einem Doppelklick.\n"
               "Für eigenen Text wählen Sie mit der rechten Maustaste „Position eingeben“."
               + zum_Auftrag;
    }

    Value value(int row, int column) const override {
        const Position& zeile = liste()[row - 1];
        const bool titel = zeile.typ == Postyp::Titel, zahlen = zeile.typ > Postyp::Titel;
        switch (S(column)) {
        case S::Pos:
            return zeile.Pos;
        case S::Titel:
            return zeile.Titel;
        case S::Menge:
            return zahlen || zeile.Menge != 0 ? Value(zeile.Menge) : Value();
        case S::Nummer:
            return titel ? zeile.Kurztext : zeile.Nummer;
        case S::Kurztext:
            return titel ? QString() : zeile.Kurztext;
        case S::Rabtyp:
            return zeile.Rabtyp;
        case S::VK_Preis:
            return zahlen ? Waehrung(liste().Einzelpreis(row - 1)) : Value();
        case S::Gesamt:
            return zahlen ? Gesamt(row - 1) : Value();
        case S::Liste:
            return zahlen ? Waehrung(zeile.Liste) : Value();
        case S::EK:
            return zahlen ? Waehrung(zeile.EK) : Value();
        }
        return {};
    }

    bool versteht(int row, int column, const QString& text) const override {
        if (S(column) == S::Nummer)
            return typ(row - 1) == Postyp::Titel || text.size() <= Belegtext("Matchcode");
        if (S(column) == S::Rabtyp) // "10" would be no discount, but another type
            return std::ranges::none_of(text, [](QChar zeichen) { return zeichen.isDigit(); });
        const bool texte = S(column) == S::Titel || S(column) == S::Kurztext;
        return texte || text::isNumber(text);
    }

    void take(int row, int column, const QString& text) override {
        Position zeile = liste()[row - 1];
        switch (S(column)) {
        case S::Titel:
            zeile.Titel = text;
            if (zeile.typ == Postyp::Neu) {
                zeile.typ = Postyp::Titel;
                zeile.Titel = text::upper(text);
            }
            break;
        case S::Menge:
            Menge_geben(zeile, text);
            break;
        case S::Nummer:
            (zeile.typ == Postyp::Titel ? zeile.Kurztext : zeile.Nummer) = text.trimmed();
            break;
        case S::Kurztext:
            if (zeile.Typ_folgt_Text())
                zeile.Produkttyp = text;
            zeile.Kurztext = text;
            break;
        case S::Rabtyp:
            zeile.Rabtyp = text::upper(text);
            break;
        case S::VK_Preis:
            zeile.VK_geben(Hundertstel(text));
            break;
        case S::Liste:
            zeile.Liste = Hundertstel(text);
            break;
        case S::EK:
            zeile.EK = Hundertstel(text);
            break;
        case S::Pos:
        case S::Gesamt:
            break;
        }
        liste().aendern([&] { liste()[row - 1] = zeile; });
    }

    bool isEditable(int row, int column) const override {
        const Postyp typ = this->typ(row - 1);
        const bool neu = typ == Postyp::Neu, titel = typ == Postyp::Titel;
        switch (S(column)) {
        case S::Titel:
            return neu || titel;
        case S::Menge:
            return !titel;
        case S::Nummer:
            return true;
        case S::Kurztext:
            return neu || (!titel && liste()[row - 1].Artikel_id == 0);
        case S::Rabtyp:
        case S::VK_Preis:
        case S::Liste:
        case S::EK:
            return !neu && !titel;
        default:
            return false;
        }
    }

    /// What a credit note gives back stays given back, however much it is, also after none of it: only "+1"
    /// charges it.
    void Menge_geben(Position& zeile, const QString& text) const {
        const double menge = text::numberOrZero(text);
        const bool Rueckgabe =
            vorgang().istGutschrift() && (zeile.Menge < 0 || zeile.war_Rueckgabe) && !text.contains(u'+');
        zeile.Menge = Rueckgabe && menge > 0 ? -menge : menge;
        zeile.war_Rueckgabe = Rueckgabe && menge == 0;
    }

    /// Showing a row never fails, whatever another program has stored there.
    Value Gesamt(int stelle) const {
        try {
            return Waehrung(liste().Gesamt(stelle));
        } catch (const Error&) {
            return "?";
        }
    }

    /// An article brings the rest.
    QList<int> Eingabefelder(int stelle, bool Nummer_zuerst) const override {
        if (typ(stelle) == Postyp::Titel)
            return {int(S::Titel), int(S::Nummer)};
        const int erstes = int(Nummer_zuerst ? S::Nummer : S::Menge),
                  zweites = int(Nummer_zuerst ? S::Menge : S::Nummer);
        if (liste()[stelle].Artikel_id == 0)
            return {erstes, zweites, int(S::Kurztext), int(S::VK_Preis)};
        return Nummer_zuerst ? QList{erstes, zweites} : QList<int>();
    }

    Look look(int row, int column) const override {
        const Position& zeile = liste()[row - 1];
        const bool titel = zeile.typ == Postyp::Titel,
                   unbekannt = S(column) == S::Kurztext && zeile.Kurztext == Nicht_gefunden;
        return {.text = titel       ? Titelfarbe
                        : unbekannt ? Warnfarbe
                                    : 0,
                .italic = zeile.typ == Postyp::Option && S(column) >= S::Menge,
                .spills = titel};
    }
};

class Mahnzeilen : public Zeilen<Mahnpositionen> {
public:
    using Zeilen::Zeilen;
    using S = Mahnspalte;

    QList<GridColumn> Spalten() const override {
        GridColumn stufe = Text("Mahnstufe", "MSt.", 650);
        stufe.range = Zahlenbereich("Mahnung_pos", "Mahnstufe");
        return {stufe,
                Text("Nummer", "Re.-Nr.", 1000, Textlaenge("Mahnung_pos", "Matchcode")),
                Text("Kurztext", "Rechnung", 5000, Textlaenge("Mahnung_pos", "Kurztext")),
                Zahl("Liste", "Re.-Betrag", 1300),
                Datum("Datum1", "Re.-Dat."),
                Datum("DATUM2", "Dat.-Fällig"),
                Geld("VK1", "Betrag Offen", 1500, "Mahnung_pos", "VK_Offen"),
                Geld("VK2", "Betrag fällig", 1500, "Mahnung_pos", "VK_Zahlung")};
    }

    QString Hinweis() const override {
        return "Tippen Sie eine Rechnungsnummer, oder wählen Sie links eine Rechnung und dann „Aufnahme“.\n"
               "Fehlt der Kunde, wählen Sie ihn zuerst mit der Lupe über der Anschrift.";
    }

    Value value(int row, int column) const override {
        const Mahnposition& zeile = liste()[row - 1];
        const auto betrag = [&](qint64 hundertstel) {
            return zeile.typ == Postyp::Neu && hundertstel == 0 ? Value() : Waehrung(hundertstel);
        };
        switch (S(column)) {
        case S::Mahnstufe:
            return zeile.typ == Postyp::Neu && zeile.Mahnstufe == 0 ? Value() : zeile.Mahnstufe;
        case S::Nummer:
            return zeile.Nummer;
        case S::Kurztext:
            return zeile.Kurztext;
        case S::Rechnungsbetrag:
            return betrag(zeile.Rechnungsbetrag);
        case S::Datum_Rechnung:
            return zeile.Datum_Rechnung;
        case S::Datum_Faellig:
            return zeile.Datum_Faellig;
        case S::Offen:
            return betrag(zeile.Offen);
        case S::Faellig:
            return betrag(zeile.Faellig);
        }
        return {};
    }

    bool versteht(int, int column, const QString& text) const override {
        return S(column) == S::Nummer || S(column) == S::Kurztext || text::isNumber(text);
    }

    void take(int row, int column, const QString& text) override {
        Mahnposition& zeile = liste()[row - 1];
        switch (S(column)) {
        case S::Mahnstufe:
            zeile.Mahnstufe = text::toWhole32(text::numberOrZero(text));
            break;
        case S::Nummer:
            if (zeile.Rechnung_id != 0 && !text.trimmed().isEmpty()) // another one: it claims nothing of this
                zeile = {.id = zeile.id, .typ = zeile.typ};
            zeile.Nummer = text;
            zeile.Rechnung_id = 0;
            break;
        case S::Kurztext:
            zeile.Kurztext = text;
            break;
        case S::Offen:
            zeile.Offen = Hundertstel(text);
            break;
        case S::Faellig:
            zeile.Faellig = Hundertstel(text);
            break;
        default:
            break;
        }
    }

    bool isEditable(int, int column) const override {
        switch (S(column)) {
        case S::Mahnstufe:
        case S::Nummer:
        case S::Kurztext:
        case S::Offen:
        case S::Faellig:
            return true;
        default:
            return false;
        }
    }

    /// A known invoice brings the rest.
    QList<int> Eingabefelder(int stelle, bool) const override {
        if (liste()[stelle].Rechnung_id != 0)
            return {int(S::Nummer)};
        return {int(S::Nummer), int(S::Kurztext), int(S::Offen), int(S::Faellig)};
    }

    Look look(int row, int column) const override {
        const bool unbekannt = S(column) == S::Kurztext && liste()[row - 1].Kurztext == Nicht_gefunden;
        return {.text = unbekannt ? Warnfarbe : 0};
    }
};

class Provisionszeilen : public Zeilen<Provisionspositionen> {
public:
    using Zeilen::Zeilen;
    using S = Provisionsspalte;

    QList<GridColumn> Spalten() const override {
        const auto laenge = [](const char* spalte) { return Textlaenge("Provision_pos", spalte); };
        QList<GridColumn> spalten = {
            Text("Pos", "Pos.", 600),
            Text("Titel", "Titel", 650, laenge("Titel")),
            Text("Nummer", "Vorg.-Nr.", 1000, laenge("Vorgang")), // titles are typed here
            Text("Kurztext", "Vorgang", 2500, laenge("Vorgang")),
            Datum("Datum1", "Vorg.-Dat."),
            Zahl("Liste", "LP Ges.", 1300),
            Zahl("VK_Preis", "VK Ges.", 1300),
            Geld("LPreis", "prov.Betrag LP", 1500, "Provision_pos", "VK_ListeProv"),
            Geld("FPreis", "prov.Betrag VK", 1500, "Provision_pos", "VK_Prov"),
            Geld("BETRAG", "Prov. Netto", 1200, "Provision_pos", "Betrag")};
        spalten[int(S::Liste) - 1].hidden = true;
        return spalten;
    }

    Value value(int row, int column) const override {
        const Provisionsposition& zeile = liste()[row - 1];
        const bool titel = zeile.typ == Postyp::Titel;
        switch (S(column)) {
        case S::Pos:
            return zeile.Pos;
        case S::Titel:
            return zeile.Titel;
        case S::Nummer:
            return titel ? zeile.Vorgang : zeile.Nummer;
        case S::Vorgang:
            return titel ? QString() : zeile.Vorgang;
        case S::Datum:
            return zeile.Datum_Vorgang;
        default:
            return zeile.typ > Postyp::Titel ? Waehrung(zeile.*Betrag(column)) : Value();
        }
    }

    bool versteht(int row, int column, const QString& text) const override {
        if (S(column) == S::Nummer)
            return typ(row - 1) == Postyp::Titel || text.size() <= Textlaenge("Provision_pos", "Nummer");
        return S(column) < S::Datum || text::isNumber(text);
    }

    void take(int row, int column, const QString& text) override {
        Provisionsposition& zeile = liste()[row - 1];
        if (zeile.typ == Postyp::Neu)
            zeile.typ = S(column) == S::Titel ? Postyp::Titel : Postyp::Position;
        switch (S(column)) {
        case S::Titel:
            zeile.Titel = text;
            break;
        case S::Nummer:
            (zeile.typ == Postyp::Titel ? zeile.Vorgang : zeile.Nummer) = text;
            break;
        case S::Vorgang:
            zeile.Vorgang = text;
            break;
        default:
            zeile.*Betrag(column) = Hundertstel(text);
        }
    }

    bool isEditable(int row, int column) const override {
        const Postyp typ = this->typ(row - 1);
        switch (S(column)) {
        case S::Titel:
            return typ <= Postyp::Titel;
        case S::Nummer:
            return true;
        case S::Vorgang:
            return typ != Postyp::Titel;
        case S::Liste_provisioniert:
        case S::VK_provisioniert:
        case S::Provision:
            return typ > Postyp::Titel;
        default:
            return false;
        }
    }

    QList<int> Eingabefelder(int stelle, bool) const override {
        if (typ(stelle) == Postyp::Titel)
            return {int(S::Titel), int(S::Nummer)};
        return {int(S::Nummer), int(S::Vorgang), int(S::Provision)};
    }

    Look look(int row, int) const override {
        const bool titel = typ(row - 1) == Postyp::Titel;
        return {.text = titel ? Titelfarbe : 0, .spills = titel};
    }

private:
    static qint64 Provisionsposition::*Betrag(int column) {
        using P = Provisionsposition;
        switch (S(column)) {
        case S::Liste:
            return &P::Liste;
        case S::VK:
            return &P::VK;
        case S::Liste_provisioniert:
            return &P::Liste_provisioniert;
        case S::VK_provisioniert:
            return &P::VK_provisioniert;
        default:
            return &P::Provision;
        }
    }
};

} // namespace

std::unique_ptr<Positionszeilen> Positionszeilen::von(const Vorgangsstand& stand) {
    if (stand.vorgangstyp() == Beleg::Mahnung)
        return std::make_unique<Mahnzeilen>(stand, &Cl_Vorgang::Gemahnte);
    if (stand.vorgangstyp() == Beleg::Provision)
        return std::make_unique<Provisionszeilen>(stand, &Cl_Vorgang::Provisionen);
    return std::make_unique<Belegzeilen>(stand, &Cl_Vorgang::Positionen);
}
