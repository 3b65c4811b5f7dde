#pragma once

#include "platform/data/Recordset.h"

/// The number in a row's cell of that column.
using Zeilenzahl = std::function<double(QAnyStringView Feldname)>;

/// One column of a query that is shown in a grid or printed as a table.
struct cFeld {
    QString Feldname;     ///< the column's key, in any letter case
    QString SQLTerm = {}; ///< what the query selects; empty: the field called Feldname
    QString Header = {};  ///< empty: Feldname
    double width = 1200;  ///< twips
    QString Formatstring = {};
    double Faktor = 1; ///< 100 for amounts in hundredths: shown divided, written multiplied
    QString Tip = {};  ///< where the mouse rests on the title
    bool Visible = true;
    bool Readonly = false;
    bool Mehrzeilig = false;                         ///< the texts hold line ends
    QList<std::pair<QString, QString>> Auswahl = {}; ///< stored and shown texts; the user chooses from them
    QString ParameterSQL = {}; ///< query that gives the Auswahl: its field D is stored, N is shown

    // What becomes of an edit
    QString EditFeldname = {}; ///< "Artikel,A_ID,Kurztext": table, key of the column with its id, field
    QString Mitgehend = {};    ///< field of the same record that changes, too, while it holds the same
    QString Editfeld = {};     ///< the number goes, times Faktor, into this column instead

    /// Computes the column from the row's other cells, also after each edit:
    /// [](const Zeilenzahl& zahl) { return zahl("Menge") * zahl("Preis"); }
    std::function<double(const Zeilenzahl& zahl)> Rechnung = {};
    bool Subtotal = false; ///< a cGridTabelle shows its sum at the top

    // Print
    Qt::Alignment ValueAlign = Qt::AlignLeft, HeaderAlign = Qt::AlignLeft;
    bool VarCol = false;                             ///< takes its share of the room that is left
    bool PrintByFlag1 = false, PrintByFlag2 = false; ///< summed below each title; never printed, only read
    std::optional<bool> Druck = {}; ///< what the user chose for paper; until then as on the screen
    double Druckbreite = 0;         ///< likewise, or what its texts need; 0: the width

    /// Terms in the further parts of a UNION, where they differ.
    QStringList Unionterme = {};

    /// A key column that nobody sees.
    static cFeld Versteckt(const QString& Feldname, const QString& SQLTerm = {}) {
        return {.Feldname = Feldname, .SQLTerm = SQLTerm, .Visible = false};
    }
    bool wird_gedruckt() const { return Druck.value_or(Visible); }
    double Papierbreite() const { return Druckbreite > 0 ? Druckbreite : width; }
    /// False for a column that is computed alone.
    bool wird_gelesen() const { return !SQLTerm.isEmpty() || !Rechnung; }
    /// A field's value as the grid's cell holds it.
    QString Zelltext(const Value& wert) const;
    /// The table's own name of the selected field: "A.kurztext" gives "kurztext".
    QString TabellenFeldName() const;
};

/// The columns of a list, as data. Screen, print and SQL all read them from here.
///
///     cFeldliste felder = {
///         cFeld::Versteckt("Rechnung_ID", "R.Rechnung_ID"),
///         {"Nummer", "R.Nummer", "Re.-Nr.", 1000},
///         {"VK_Brutto", "R.VK_Brutto", "Re.-Betrag", 1300, "#,##0.00", 100},
///     };
///     felder["nummer"].Formatstring = "\\R000000";
///     felder.SQL("from Rechnung as R order by R.Nummer desc");
///
/// Terms need no dialect of their own for amounts: select the stored hundredths and give the Faktor.
class cFeldliste : public QList<cFeld> {
public:
    using QList::QList;
    using QList::operator[];

    int Position(QAnyStringView Feldname) const; ///< from 0; -1: there is none
    cFeld& operator[](QAnyStringView Feldname);  ///< an Error when there is none
    const cFeld& operator[](QAnyStringView Feldname) const;

    /// "Select ..., ... " with what follows it. Behind each UNION stands only its from-part; its columns are
    /// put in.
    QString SQL(const QString& SQL_From) const;
};
