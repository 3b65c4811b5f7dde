#include "planning/Materialliste.h"

#include "exchange/UGL.h"
#include "parts/Planungslisten.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static Planungsauftrag Bestellung(qint64 Vorgang_id, int Lieferant) {
    return {.Liste = Planungsliste::Bestellung, .ids = {Vorgang_id}, .SubID = Lieferant};
}

static cFeldliste Felder(int Lieferant) {
    const auto preis = [](const char* name, const char* term, const char* titel) {
        return cFeld{.Feldname = name,
                     .SQLTerm = term,
                     .Header = titel,
                     .width = 1350,
                     .Formatstring = "#,##0.00",
                     .Faktor = 100};
    };
    cFeldliste felder = {
        {"Nummer", Lieferant == 0 ? "VA.Matchcode" : "DN.KBN", Lieferant == 0 ? "Art.-Nr." : "Best.-Nr.",
         1700},
        {.Feldname = "Kurztext",
         .SQLTerm = "VA.Kurztext",
         .Header = "Bezeichnung",
         .width = 4000,
         .VarCol = true},
        {"Menge", "sum(VA.Menge_gesamt)", "Menge", 1100, Mengenformat},
        {"Einheit", "VA.Einheit", "ME", 600},
        preis("Preis2", // on average: free positions of one name may have several
              "case when sum(VA.Menge_gesamt)>0 then "
              "sum(convert(float,VA.EK)*VA.Menge_gesamt)/sum(VA.Menge_gesamt) end",
              "EK/ME"),
        {.Feldname = "Gesamt",
         .Header = "Gesamt",
         .width = 1300,
         .Rechnung = [](const Zeilenzahl& zahl) { return zahl("Menge") * zahl("Preis2"); }},
        cFeld::Versteckt("Matchcode", "min(VA.Matchcode)"),
    };
    if (Lieferant != 0)
        felder.insert(4, preis("Preis1", "max(DN.EK)", "Listenpreis"));
    return felder;
}

Materialliste::Materialliste(qint64 Vorgang_id, int Lieferant)
    : cl_fgAllgemein(Felder(Lieferant)), Vorgang_id_(Vorgang_id), Lieferant_(Lieferant) {}

void Materialliste::zeigen(Grid* grid) {
    fg_show(grid, Planungsabfrage(Bestellung(Vorgang_id_, Lieferant_)));
}

void Materialliste::Export_UGL() const {
    Recordset vorgang(oDatenbank->cn,
                      "Select Nummer,Suchname,lAnschrift1,lAnschrift2,lAnschrift3,lStrasse,lPLZ,"
                      "lOrt from Vorgang where Vorgang_id="
                          + SQL_Zahl(Vorgang_id_));
    if (!vorgang.next())
        throw Error("Der Auftrag ist nicht mehr vorhanden.");
    const auto feld = [&](const char* name) { return vorgang[name].text(); };
    QList<Position> positionen;
    for (int row = 1; row <= grid()->rowCount(); ++row) {
        const auto zahl = [&](const char* spalte) { return text::numberOrZero(grid()->text(row, spalte)); };
        const QString nummer = grid()->text(row, "Nummer");
        const qint64 preis = text::toHundredths(zahl("Preis2"));
        positionen << Position{.typ = Postyp::Position,
                               .Nummer = nummer.isEmpty() ? grid()->text(row, "Matchcode") : nummer,
                               .Kurztext = grid()->text(row, "Kurztext"),
                               .Menge = zahl("Menge"),
                               .Einheit = grid()->text(row, "Einheit"),
                               .VK = preis,
                               .Liste = preis};
    }
    ::Export_UGL(
        {.art = UGL_Kopf::Bestellung,
         .Nummer = vorgang["Nummer"].wholeOr(0),
         .Suchname = feld("Suchname"),
         .Anschrift = UGL_Kopf::Lieferanschrift{feld("lAnschrift1"), feld("lAnschrift2"), feld("lAnschrift3"),
                                                feld("lStrasse"), feld("lPLZ"), feld("lOrt")},
         .Lieferant = Lieferant_},
        positionen);
}

QList<std::pair<int, QString>> Materiallieferanten(qint64 Vorgang_id) {
    QList<std::pair<int, QString>> lieferanten;
    const auto anbieten = [&](int nummer, const QString& name) {
        lieferanten << std::pair(nummer, QString::number(nummer) + " - " + name);
    };
    for (Recordset zeilen = Planungslieferanten(Vorgang_id); zeilen.next();)
        anbieten(int(zeilen["Lieferant"].whole()), zeilen["Firma"].text());
    if (Recordset(oDatenbank->cn, "Select VA.Matchcode " + Planungsabfrage(Bestellung(Vorgang_id, 0)))
            .rowCount()
        > 0)
        anbieten(0, "Sonstige");
    return lieferanten;
}
