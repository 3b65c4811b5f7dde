#include "articles/Artikelliste.h"

#include "articles/Artikelnummer.h"
#include "articles/Datanorm.h"
#include "database/Schema.h"
#include "platform/data/DataError.h"
#include "platform/forms/Busy.h"
#include "platform/text/Case.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QSet>

namespace {

const QList<std::pair<QString, QString>> ja_nein = {{"0", "nein"}, {"1", "ja"}};

cFeld lesen(const QString& name, const QString& term, const QString& titel, const QString& format = {},
            double faktor = 1) {
    return {.Feldname = name,
            .SQLTerm = term,
            .Header = titel,
            .Formatstring = format,
            .Faktor = faktor,
            .Readonly = true};
}

/// A column of the article itself.
cFeld schreiben(const QString& name, const QString& spalte, const QString& titel, const QString& format = {},
                double faktor = 1) {
    cFeld feld = lesen(name, "A." + spalte, titel, format, faktor);
    feld.Readonly = false;
    feld.EditFeldname = "Artikel,A_ID," + spalte;
    return feld;
}

/// What the user enters here is read from the cell.
cFeld nur_Zelle(const QString& name, const QString& titel) {
    return {.Feldname = name, .SQLTerm = "''", .Header = titel};
}

cFeldliste Allgemeine_Spalten() {
    cFeldliste felder = {
        lesen("Datum", "A.Datum_Stand", "Akt.-Dat.", "dd.mm.yy"),
        lesen("matchcode", "A.Matchcode", "A.-Nr."),
        schreiben("Bezeichnung", "Kurztext", "Bezeichnung"),
        schreiben("Rabatt", "Rabatt", "Rab."),
        schreiben("Hersteller", "Hersteller_id", "Herst."),
        schreiben("Menge", "Menge", "VPE", "#,##0.00"),
        schreiben("einheit", "Einheit", "ME"),
        schreiben("Hauptwarengruppe", "Hauptwarengruppe", "Haupt-WGr."),
        schreiben("Warengruppe", "Warengruppe", "WGr."),
        schreiben("LSGruppe", "LSGruppe", "LS-Gruppe"),
        schreiben("Produkttyp", "Produkttyp", "Produkttyp"),
    };
    felder["Bezeichnung"].Mitgehend = "Produkttyp";
    felder["Hersteller"].Auswahl = {{"0", ""}}; // of no maker
    felder["Hersteller"].ParameterSQL = "Select ID as D,Hersteller as N from ast_hersteller";
    return felder;
}

cFeldliste Preisspalten() {
    cFeldliste felder = {
        lesen("matchcode", "A.Matchcode", "A.-Nr."),
        lesen("Bezeichnung", "A.Kurztext", "Bezeichnung"),
        lesen("einheit", "A.Einheit", "ME"),
        lesen("EK", "A.EK", "EK ber.", "#,##0.00", 100),
        schreiben("EK_autom", "Aktualisierung_EK", "EK autom."),
        schreiben("EK_Manuell", "EK_Manuell", "EK/ME", "#,##0.00", 100),
        schreiben("VK_Faktor", "VK_Faktor", "VK-Faktor", "##0.00##"),
        lesen("VK", "A.VK", "VK ber.", "#,##0.00", 100),
        schreiben("VK_autom", "Aktualisierung_VK", "VK autom."),
        schreiben("VK_Liste", "VK_Liste", "Listenpreis", "#,##0.00", 100),
    };
    felder["EK_autom"].Auswahl = felder["VK_autom"].Auswahl = ja_nein;
    felder["EK_autom"].Tip = "Bei „ja“ übernimmt „Berechn.“ den Wert aus „EK ber.“ als EK/ME";
    felder["VK_Faktor"].Tip =
        "„VK ber.“ ist EK/ME mal VK-Faktor. Bei Faktor 1 kosten Leistungen und Pakete,\n"
        "was ihre Teile im Verkauf kosten.";
    felder["VK_autom"].Tip = "Bei „ja“ übernimmt „Berechn.“ den Wert aus „VK ber.“ als Listenpreis";
    return felder;
}

/// A supplier's articles, to correct their numbers.
cFeldliste Nummernspalten() {
    cFeldliste felder = {
        lesen("Matchcode", "A.Matchcode", "A.-Nr."),
        lesen("KBN", "DN.KBN", "KBN"),
        lesen("Status", "''", "Datanorm"),
        nur_Zelle("NKBN", "neue KBN"),
    };
    if (!einstellungen.Pfad_Systemhaus.isEmpty())
        felder << lesen("Upd", "''", "Update") << nur_Zelle("NArtN", "A.-Nr. neu")
               << nur_Zelle("Koli", "Koli");
    felder << lesen("Bezeichnung", "A.Kurztext", "Bezeichnung")
           << lesen("Datum", "DN.Datum_Update", "Datum Update", "dd.mm.yy");
    felder["KBN"].Tip = "Artikelnummer des Lieferanten";
    return felder;
}

cFeldliste Spalten(const Listenwahl& wahl, Artikelliste::Ansicht ansicht, bool mit_Schluesseln) {
    cFeldliste felder = {lesen("A_ID", "A.Artikel_id", "A_ID"), lesen("stufe", "A.Stufe", "stufe")};
    if (wahl.Struktur_id != 0)
        felder.prepend(lesen("SI_ID", "SI.S_Item_ID", "SI_ID"));
    for (cFeld& feld : felder)
        feld.Visible = mit_Schluesseln;
    if (wahl.Struktur_id != 0)
        felder << cFeld{
            .Feldname = "nn", .SQLTerm = "SI.nn", .Header = "Pos.", .EditFeldname = "adp_S_Item,SI_ID,nn"};
    felder << (ansicht == Artikelliste::Preise ? Preisspalten()
               : wahl.Lieferant != 0           ? Nummernspalten()
                                               : Allgemeine_Spalten());
    for (cFeld& feld : felder)
        feld.VarCol = feld.Feldname == "Bezeichnung" || feld.Feldname == "Produkttyp";
    return felder;
}

/// The column that a price typed by hand switches off, so that the next calculation leaves it alone.
QString Automatik(const QString& preis) {
    return text::same(preis, u"EK_Manuell") ? "EK_autom" : text::same(preis, u"VK_Liste") ? "VK_autom" : "";
}

} // namespace

Artikelliste::Artikelliste(Listenwahl wahl, Ansicht ansicht, bool mit_Schluesseln)
    : cGridTabelle(Spalten(wahl, ansicht, mit_Schluesseln)), Wahl(std::move(wahl)) {
    Breite_nach_Inhalt = true;
    Headerheight = 560; // for titles in two lines: the names need the room
}

bool Artikelliste::zeigen(Grid* grid) {
    QString quelle = "Artikel as A", reihenfolge = "A.Matchcode";
    QStringList bedingungen(!Wahl.Bedingung.isEmpty(), Wahl.Bedingung);
    if (Wahl.Struktur_id != 0) {
        quelle = "adp_S_Item as SI inner join Artikel as A on A.Artikel_id=SI.Item_ID";
        bedingungen << "SI.Struktur_ID=" + SQL_Zahl(Wahl.Struktur_id);
        reihenfolge.prepend("SI.nn,");
    }
    if (Wahl.Lieferant != 0) {
        quelle += " left join ast_Datanorm as DN on DN.Artikel_id=A.Artikel_id";
        bedingungen << Lieferbedingung(Wahl.Lieferant);
    }
    cShowGrid(grid, quelle, bedingungen.join(" and "), reihenfolge);
    if (!this->grid())
        return false;
    const auto anpassen = [grid](const char* name, const auto& aendern) {
        if (const int i = grid->column(name); i >= 0) {
            GridColumn spalte = grid->columns()[i];
            aendern(spalte);
            grid->changeColumn(i, spalte);
        }
    };
    // Long texts take the room that the other columns leave; numbers to be typed get that of the old ones.
    anpassen("Bezeichnung", [](GridColumn& spalte) { spalte.width = qMin(spalte.width, 4900.0); });
    anpassen("Produkttyp", [](GridColumn& spalte) { spalte.width = qMin(spalte.width, 1700.0); });
    if (const int KBN = grid->column("KBN"); KBN >= 0)
        for (const char* neue : {"NKBN", "NArtN"})
            anpassen(neue, [&](GridColumn& spalte) {
                spalte.width = qMax(spalte.width, grid->columns()[KBN].width);
                spalte.typingLimit = Textlaenge("ast_Datanorm", "KBN");
            });
    return true;
}

/// Of the marked row, or else of the current one: Ctrl and a click part them.
static QString Zelle(const cl_flexgrid& liste, const char* Feldname) {
    const QList<int> markierte = liste.grid() ? liste.grid()->selectedRows() : QList<int>();
    return markierte.size() == 1 ? liste.grid()->text(markierte[0], Feldname)
                                 : liste.cGridSpalteText(Feldname);
}

QList<qint64> Artikelliste::Artikel_ids(bool alle) const {
    return Ids("A_ID", alle);
}

qint64 Artikelliste::aktueller_Artikel() const {
    return Zelle(*this, "A_ID").toLongLong();
}

int Artikelliste::aktuelle_Stufe() const {
    return Zelle(*this, "stufe").toInt();
}

bool Artikelliste::waehlen(qint64 Artikel_id, const QString& Spalte) {
    const int zeile = Zeile_von("A_ID", QString::number(Artikel_id));
    if (zeile > 0)
        grid()->setCurrent(zeile, qMax(grid()->column(Spalte), grid()->column("matchcode")));
    return zeile > 0;
}

void Artikelliste::markieren(const QList<qint64>& Artikel_ids) {
    const QSet<qint64> gesuchte(Artikel_ids.begin(), Artikel_ids.end());
    const int spalte = grid()->column("A_ID");
    QList<int> zeilen;
    for (int zeile = 1; !gesuchte.isEmpty() && zeile <= grid()->rowCount(); ++zeile)
        if (gesuchte.contains(grid()->text(zeile, spalte).toLongLong()))
            zeilen << zeile;
    grid()->setSelectedRows(zeilen);
}

void Artikelliste::validate(GridEdit& edit) {
    if (text::same(felder[edit.column - 1].Feldname, u"Rabatt"))
        edit.text = text::upper(edit.text.trimmed());
    try {
        cGridTabelle::validate(edit);
    } catch (const DataError& fehler) {
        if (fehler.number() == DataError::NoRow)
            QMetaObject::invokeMethod(this, &Artikelliste::veraltet, Qt::QueuedConnection);
        throw;
    }
}

Satzwerte Artikelliste::Folgewerte(const cFeld& feld) const {
    const QString schalter = Automatik(feld.Feldname);
    return schalter.isEmpty() ? Satzwerte()
                              : Satzwerte{{felder[schalter].EditFeldname.section(u',', -1), "0"}};
}

void Artikelliste::nachrechnen(int Row, int Col) {
    if (const QString schalter = Automatik(felder[Col - 1].Feldname); !schalter.isEmpty())
        grid()->setText(Row, schalter, "0");
    cGridTabelle::nachrechnen(Row, Col);
}

Lieferantenliste::Lieferantenliste(bool mit_Schluesseln)
    : cGridTabelle({
        lesen("L_ID", "L.Lieferant_id", "L_ID"),
        lesen("Nummer", "L.Lieferant", "Lief.-Nr.", "000"),
        lesen("Firma", "L.Firma", "Lieferant"),
        lesen("DB_Name", "L.DB_Name", "Bestand"),
        lesen("VK_Faktor", "L.VK_Faktor", "VK-Faktor", "##0.00##"),
        lesen("Artikel", "(select count(*) from ast_Datanorm as DN where DN.Lieferant=L.Lieferant)",
              "Artikel"),
        lesen("Saetze", "''", "Datanorm"),
    }) {
    felder["L_ID"].Visible = mit_Schluesseln;
    felder["Saetze"].Tip = "Artikel in der Datanorm-Datenbank des Lieferanten. Es geht auch ohne sie.";
    Breite_nach_Inhalt = true;
}

static QString Datensaetze(int Lieferant) {
    switch (DN_Datenbank_oeffnen(Lieferant)) {
    case Sortiment::Offen:
        return Recordset(oDNDatenbank->cn, "Select count(*) from DNA_Datanorm").value(0, 0).text();
    case Sortiment::Nicht_erreichbar:
        return "nicht erreichbar";
    default:
        return {};
    }
}

bool Lieferantenliste::zeigen(Grid* grid) {
    const BusyPointer beschaeftigt;
    cShowGrid(grid, "ast_Lieferant as L", "L.Lieferant>0", "L.Lieferant");
    if (!this->grid())
        return false;
    for (int zeile = 1; zeile <= grid->rowCount(); ++zeile)
        grid->setText(zeile, "Saetze", Datensaetze(grid->text(zeile, "Nummer").toInt()));
    grid->fitColumns();
    return true;
}

int Lieferantenliste::aktueller_Lieferant() const {
    return Zelle(*this, "Nummer").toInt();
}
