#include "addresses/Adressliste.h"

#include "addresses/FRM_NeueAdresse.h"
#include "customers/Baumabfragen.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Twips.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

constexpr int Zeilen_Anschrift = 3;

QString untereinander(const QStringList& zeilen) {
    QStringList terme;
    for (const QString& zeile : zeilen) {
        QStringList felder;
        for (const QString& feld : zeile.split(u' '))
            felder << oDatenbank->subst_Null("ADR." + feld, "''");
        terme << felder.join("+' '+");
    }
    return "(" + terme.join("+char(13)+") + ")";
}

static cFeldliste Uebersicht(bool mitarbeiter) {
    cFeldliste felder = {
        cFeld::Versteckt("ID", mitarbeiter ? "ADR.Mitarbeiter_id" : "ADR.Adressen_id"),
        mitarbeiter ? cFeld{"Nummer", "ADR.Signatur", "Signatur", 1050}
                    : cFeld{"Nummer", "ADR.Nummer", "Adr.-Nr.", 900, einstellungen.Kundennummer_Format},
        {"suchname", "ADR.Suchname", "Suchname", 2000},
        {"adresse", untereinander({"Anschrift1", "Anschrift2", "Anschrift3"}),
         mitarbeiter ? "Mitarbeiter" : "Kunde", 2700},
        {"anschrift", untereinander({"Strasse", "PLZ Ort", "LKZ"}), "Anschrift", 2250},
        {"Telefon", untereinander({"Telefon1", "Telefon2", "Mobil"}), "Telefon", 1550},
        {"Fax", untereinander(mitarbeiter ? QStringList{"Fax"} : QStringList{"Fax", "EMail"}), "Fax/Email",
         3250},
    };
    if (mitarbeiter) {
        felder << cFeld{"Konto", "ADR.Konto_Provision", "Prov.-Konto", 1300}
               << cFeld{"Konto1", "ADR.Konto_Sicherung", "Sich.-Konto", 1300};
    } else {
        felder << cFeld{"Konto", "ADR.Konto", "Konto", 750};
        felder["suchname"].Tip = "Zum Suchen tippen Sie den Suchnamen. Entf löscht.";
        felder["anschrift"].Tip = "Straßen und Orte findet die „Übersicht“.";
    }
    for (cFeld& feld : felder) {
        feld.Mehrzeilig = true;          // texts of one line, too, begin at the top
        feld.VarCol = feld.width > 1600; // numbers keep their room
    }
    return felder;
}

static cFeldliste Kurzliste(bool mitarbeiter) {
    return {
        {"A_ID", mitarbeiter ? "ADR.Mitarbeiter_id" : "ADR.Adressen_id", "", 900},
        mitarbeiter ? cFeld{"Nummer", "ADR.Signatur", "Sign."}
                    : cFeld{"Nummer", "ADR.Nummer", "Kd.-Nr.", 1200, einstellungen.Kundennummer_Format},
        {.Feldname = "suchname",
         .SQLTerm = "ADR.Suchname",
         .Header = "Suchname",
         .width = 4000,
         .VarCol = true},
        {.Feldname = "Strasse", .SQLTerm = "ADR.Strasse", .Header = "Straße", .width = 3000, .VarCol = true},
        {.Feldname = "Ort", .SQLTerm = "ADR.Ort", .Header = "Ort", .width = 2500, .VarCol = true},
    };
}

static bool istMitarbeiter(const TreeNode& knoten) {
    return knoten.key == "V" || knoten.key == "M";
}

static cFeldliste Felder(bool mitarbeiter, Adressliste::Ansicht ansicht) {
    if (ansicht == Adressliste::Kurz)
        return Kurzliste(mitarbeiter);
    if (ansicht == Adressliste::Allgemein)
        return Uebersicht(mitarbeiter);
    if (mitarbeiter)
        return {
            cFeld::Versteckt("ID", "ADR.Mitarbeiter_id"),
            {.Feldname = "Nummer",
             .SQLTerm = "ADR.Signatur",
             .Header = "Signatur",
             .width = 1000,
             .Readonly = true},
            {"suchname", "ADR.Suchname", "Suchname", 1800},
            {"Name1", "ADR.Anschrift1", "Name 1", 1800},
            {"Name2", "ADR.Anschrift2", "Name 2", 1800},
            {"Name3", "ADR.Anschrift3", "Name 3", 1800},
            {"Strasse", "ADR.Strasse", "Straße", 1800},
            {"PLZ", "ADR.PLZ", "PLZ", 800},
            {"Ort", "ADR.Ort", "Ort", 1800},
            {"LKZ", "ADR.LKZ", "Land", 800},
            {"Konto", "ADR.Konto_Provision", "Prov.-Konto", 1300},
            {"Konto1", "ADR.Konto_Sicherung", "Sich.-Konto", 1300},
        };
    return {
        cFeld::Versteckt("ID", "ADR.Adressen_id"),
        {.Feldname = "Nummer",
         .SQLTerm = "ADR.Nummer",
         .Header = "Adr.-Nr.",
         .width = 1000,
         .Formatstring = einstellungen.Kundennummer_Format,
         .Readonly = true},
        {"suchname", "ADR.Suchname", "Suchname", 1800},
        {"Anschrift1", "ADR.Anschrift1", "Name", 1800},
        {"Anschrift2", "ADR.Anschrift2", "Name 2", 1800},
        {"Anschrift3", "ADR.Anschrift3", "Name 3", 1800},
        {"Strasse", "ADR.Strasse", "Straße", 1800},
        {"PLZ", "ADR.PLZ", "PLZ", 800},
        {"Ort", "ADR.Ort", "Ort", 1800},
        {"LKZ", "ADR.LKZ", "Land", 800},
        {"Konto", "ADR.Konto", "Konto", 800},
    };
}

Adressliste::Adressliste(const TreeNode& knoten, Ansicht ansicht_, const QString& Bedingung,
                         const QString& zuerst)
    : cl_flexgrid(Felder(istMitarbeiter(knoten), ansicht_)), Knoten(knoten), ansicht(ansicht_),
      Mitarbeiter(istMitarbeiter(knoten)), Bedingung_(Bedingung), zuerst_(zuerst) {
    Headerheight = 400;
    Schluessel = ansicht == Kurz ? "A_ID" : "ID";
}

bool Adressliste::gibt_es(const TreeNode& knoten) {
    return knoten && QStringView(u"KPV").contains(knoten.key[0]);
}

QString Adressliste::Titel() const {
    if (Mitarbeiter)
        return "Mitarbeiter-Verkauf";
    if (Knoten.key.startsWith(u'V'))
        return "Kunden - Mitarbeiter " + Knoten.text;
    return Knoten.key.startsWith(u'P') ? "Adressen nach PLZ" : "Kunden-Adressen";
}

QString Adressliste::Filter() const {
    return Knoten.tag;
}

void Adressliste::zeigen(Grid* grid) {
    QStringList bedingungen;
    if (!Bedingung_.isEmpty())
        bedingungen << Bedingung_;
    if (const QString filter = Filter(); !filter.isEmpty())
        bedingungen << (Knoten.key.startsWith(u'V')
                            ? SQL_Kunde_von("ADR", filter)
                            : QString("ADR.") + (Knoten.key.startsWith(u'P') ? "PLZ" : "Suchname") + " like "
                                  + SQL_Text(Like_maskieren(filter) + "%"));
    QString from = Mitarbeiter ? " from Mitarbeiter as ADR" : " from Adressen as ADR";
    if (!bedingungen.isEmpty())
        from += " where " + bedingungen.join(" and ");
    from += " order by " + (zuerst_.isEmpty() ? QString() : "case when " + zuerst_ + " then 0 else 1 end,")
            + (Mitarbeiter && ansicht != Kurz ? "ADR.Signatur" : "ADR.Suchname");

    const Grid::Filling filling(grid);
    const int zeilen = ansicht == Allgemein ? Zeilen_Anschrift : 1;
    grid->setRowHeight(-1, toTwips(zeilen * grid->fontMetrics().lineSpacing() + 6));
    fg_show(grid, from, ansicht == Editieren ? Eingabe::Speichern : Eingabe::Keine);
    // An address is typed line by line, and ends there: the next row is another one's. Who begins in the last
    // column types it down, as for everybody's accounts.
    on(grid, &Grid::cellClicked, this, [this] { begonnene_Zeile_ = 0; });
    on(grid, &Grid::currentMoved, this, [this](int zeile, int, int vorige) {
        if (zeile != vorige)
            begonnene_Zeile_ = 0;
    });
    on(grid, &Grid::cellDone, this, [this, grid](int zeile, int, bool* bleibt, bool mit_Tab) {
        if (grid->moveAlong())
            begonnene_Zeile_ = zeile;
        else
            *bleibt = mit_Tab || begonnene_Zeile_ == zeile;
    });
}

void Adressliste::validate(GridEdit& edit) {
    cl_flexgrid::validate(edit);
    if (edit.refused)
        return;
    const cFeld& feld = felder[edit.column - 1];
    const QString spalte = feld.TabellenFeldName();
    QMap<QString, QString> vorher;
    for (const cFeld& eines : felder)
        vorher[eines.TabellenFeldName()] = grid()->text(edit.row, eines.Feldname);
    QMap<QString, QString> jetzt = vorher;
    jetzt[spalte] = edit.text;
    if (!Adresse_gemeint(Mitarbeiter, vorher, jetzt,
                         "Einen anderen finden Sie unter „Allg.“, einen neuen legen Sie mit „Neu“ an."))
        return edit.refuse();
    Adresssatz satz{.Tabelle = Mitarbeiter ? "Mitarbeiter" : "Adressen",
                    .id = grid()->text(edit.row, "ID").toLongLong(),
                    .Werte = {{spalte, edit.text}}};
    if (const Adressmangel mangel = satz.speichern(); mangel != Adressmangel::Keiner) {
        say(Adressmeldung(mangel));
        return edit.refuse();
    }
    edit.text = satz.Werte[spalte];
    zeilen_->reread(edit.row - 1, zeilen_->fieldIndex(feld.Feldname)); // the grid has nothing left to store
}
