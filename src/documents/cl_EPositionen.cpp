#include "documents/cl_EPositionen.h"

#include "documents/Positionsspalten.h"
#include "platform/forms/Guard.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static constexpr QRgb Titelfarbe = qRgb(0, 0, 255);

void cl_EPositionen::Laden(Grid* grid, const QString& vorgangstyp, qint64 Vorgang_id) {
    const Positionsart& art = Positionsart::von(vorgangstyp);
    const cFeldliste neue_felder = art.Felder();
    oeffnen(neue_felder.SQL("from " + art.Postabelle() + " as VP where VP." + art.Key() + "="
                            + SQL_Zahl(Vorgang_id) + " order by VP.nn"),
            Eingabe::Behalten);
    felder = neue_felder;
    art_ = &art;
    vorgangstyp_ = vorgangstyp;

    const Grid::Filling filling(grid);
    if (grid != grid_)
        on(grid, &Grid::cellClicked, this, &cl_EPositionen::Klick);
    zeigen(grid);
    GridColumn nummer = grid->columns()[grid->column("Nummer")];
    nummer.typingLimit = Laenge("Kurztext"); // titles are typed here
    grid->changeColumn(grid->column("Nummer"), nummer);
    grid->setRowHeight(0, 350);
    grid->setRowHeight(-1, 300);
    const int Postyp = grid->column("Postyp"), Rabtyp = grid->column("Rabtyp"), Lang = grid->column("Lang");
    for (int zeile = 1; zeile <= grid->rowCount(); ++zeile) {
        if (!grid->text(zeile, Lang).isEmpty() && grid->text(zeile, "LP") != "1")
            grid->setText(zeile, Lang, {});
        if (grid->text(zeile, Rabtyp) == "F")
            grid->setText(zeile, "FPreis", grid->text(zeile, "VK_Preis"));
        if (grid->text(zeile, Postyp) == "0") {
            grid->setText(zeile, "Nummer", grid->text(zeile, "Kurztext"));
            grid->setText(zeile, "Kurztext", {});
        }
    }
    Gridfertig();
}

int cl_EPositionen::Laenge(QAnyStringView spalte) const {
    return zeilen_->fields()[zeilen_->fieldIndex(spalte)].size;
}

/// On the heading or in the narrow first column it selects whole rows.
void cl_EPositionen::Klick(int Row, int Column) {
    if (Row < 0)
        return;
    grid_->setSelecting(Row == 0 || Column == 0 ? Grid::Selecting::Row : Grid::Selecting::Cells);
    if (Row == 0)
        grid_->setCurrent(0);
}

void cl_EPositionen::ZuLaden(const QString& Basistabelle, qint64 Vorgang_id, const QList<qint64>& ids,
                             bool mitLangtext, bool Storno) {
    const Positionsart& quelle = Positionsart::von(Basistabelle);
    cFeldliste spalten = felder;
    spalten["VP_id"].SQLTerm = "''"; // they become new positions
    if (!mitLangtext && spalten.Position("Lang") >= 0)
        spalten["Lang"].SQLTerm = "''";
    Recordset positionen(
        oDatenbank->cn,
        spalten.SQL(
            "from " + quelle.Postabelle() + " as VP where VP." + quelle.Key() + "=" + SQL_Zahl(Vorgang_id)
            + (ids.isEmpty() ? QString() : " and VP." + quelle.Poskey() + " in (" + SQL_Liste(ids) + ")")
            + " order by VP.nn"));

    const Grid::Filling filling(grid_);
    while (positionen.next()) {
        QStringList zellen = {{}};
        for (int i = 0; i < spalten.size(); ++i)
            zellen << spalten[i].Zelltext(positionen[i]);
        Zeile_anlegen(zellen);
        const int zeile = grid_->currentRow();
        const bool titel = grid_->text(zeile, "Postyp") == "0";
        if (titel)
            grid_->setText(zeile, "Nummer", grid_->text(zeile, "Kurztext"));
        else if (Storno && art_->Tabelle == "Rechnung")
            grid_->setText(zeile, "Menge", text::fromNumber(-Menge(zeile)));
        if (grid_->text(zeile, "LP") == "0")
            grid_->setText(zeile, "Lang", {});
    }
    Gridfertig();
}

int cl_EPositionen::Col(QAnyStringView spalte) const {
    return felder.Position(spalte) + 1;
}

bool cl_EPositionen::Leer() const {
    for (int zeile = 1; grid_ && zeile <= grid_->rowCount(); ++zeile)
        if (!grid_->text(zeile, "Postyp").isEmpty())
            return false;
    return true;
}

void cl_EPositionen::Einfügezeile() {
    Zeile_anlegen({});
    Fertig();
}

void cl_EPositionen::Zeile_anlegen(const QStringList& zellen) {
    const bool Kopf_markiert =
        grid_->selecting() == Grid::Selecting::Row && grid_->backColor(0, 1) == grid_->selectionColor();
    const int aktuelle = grid_->currentRow();
    const bool ans_Ende = !Kopf_markiert && (aktuelle == 0 || aktuelle == grid_->rowCount());
    const int neue = grid_->addRow(zellen, Kopf_markiert && grid_->rowCount() > 0 ? 1
                                           : ans_Ende                             ? 0
                                                                                  : aktuelle + 1);
    grid_->setSelecting(Grid::Selecting::Cells);
    grid_->setCurrent(neue, 3);
}

void cl_EPositionen::Nummerieren() {
    const int Postyp = grid_->column("Postyp"), Pos = grid_->column("Pos"), Titel = grid_->column("Titel");
    int nummer = 0;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        const QString postyp = grid_->text(zeile, Postyp);
        if (postyp == "0") {
            grid_->setText(zeile, Pos, {});
        } else if (postyp != "2") {
            grid_->setText(zeile, Pos, QString::number(++nummer));
            grid_->setText(zeile, Titel, {});
        }
    }
}

void cl_EPositionen::Gridfertig() {
    const Grid::Filling filling(grid_);
    Nummerieren();
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile)
        Fertig(zeile);
}

void cl_EPositionen::Fertig(int Row) {
    if (Row == 0)
        Row = grid_->currentRow();
    if (Row < 1)
        return;
    QString postyp = grid_->text(Row, "Postyp");
    // A dunned invoice needs no type of the user: whoever types one wants it saved.
    if (art_->Tabelle == "Mahnung") {
        if (postyp.isEmpty() && !(grid_->text(Row, "Nummer") + grid_->text(Row, "VK2")).isEmpty())
            grid_->setText(Row, "Postyp", postyp = "1");
    } else if (postyp == "0") {
        for (const char* spalte : {"Menge", "VK_Preis", "Gesamt", "Liste", "EK_PREIS"})
            grid_->setText(Row, spalte, {});
    } else if (art_->Tabelle == "Provision") {
        grid_->setText(Row, "VK", text::fromNumber(Preis(Row, "BETRAG")));
    } else if (postyp == "1") {
        const qint64 preis = Preis(Row, "VK_Preis");
        grid_->setText(Row, "VK", text::fromNumber(preis));
        setPreis(Row, preis);
    } else if (postyp == "2") {
        grid_->setText(Row, "Pos", "Opt.");
        setPreis(Row, Aufpreis(Row));
    }
    Aussehen(Row, postyp);
}

/// What an optional position costs more than the one that it replaces.
qint64 cl_EPositionen::Aufpreis(int Row) const {
    int ersetzte = Row - 1;
    while (grid_->text(ersetzte, "Postyp") == "2")
        --ersetzte;
    const bool keine = ersetzte < 1 || grid_->text(ersetzte, "Postyp") == "0";
    return keine ? 0 : Preis(Row, "Liste") - Preis(ersetzte, "Liste");
}

/// Colours and rights follow the row's type. They are only set when it changes: the row value keeps for which
/// one they are.
void cl_EPositionen::Aussehen(int Row, const QString& postyp) {
    enum { Option = 64 }; // beside Positionsspalte::Eingabe
    int typ = postyp.isEmpty() ? Positionsspalte::Neu
              : postyp == "0"  ? Positionsspalte::Titel
                               : Positionsspalte::Position;
    if (typ == Positionsspalte::Position && text::numberOrZero(grid_->text(Row, "A_id")) == 0)
        typ |= Positionsspalte::Freie;
    if (postyp == "2")
        typ |= Option;
    const int bisher = grid_->rowValue(Row);
    if (typ == bisher)
        return;
    grid_->setRowValue(Row, typ);

    for (int i = 0; i < art_->Spalten.size(); ++i) {
        const bool frei = art_->Spalten[i].eingabe & typ;
        if (grid_->isEditable(Row, i + 1) != frei)
            grid_->setRight(Row, i + 1, frei ? Grid::Right::Editable : Grid::Right::Locked);
    }
    if ((typ | bisher) & Positionsspalte::Titel) {
        grid_->setTextColor(Row, -1, typ & Positionsspalte::Titel ? Titelfarbe : 0);
        grid_->setSpills(Row, typ & Positionsspalte::Titel);
    }
    if ((typ | bisher) & Option)
        for (int spalte = grid_->column("Menge"); spalte < grid_->columnCount(); ++spalte)
            grid_->setItalic(Row, spalte, typ & Option);
}

void cl_EPositionen::validate(GridEdit& edit) {
    const Positionsspalte::Form form = art_->Spalten[edit.column - 1].form;
    const bool zuLang = edit.column == Col("Nummer") && grid_->text(edit.row, "Postyp") != "0"
                        && edit.text.size() > Laenge("Nummer");
    const bool verstanden = form == Positionsspalte::Text    ? !zuLang
                            : form == Positionsspalte::Datum ? edit.text.isEmpty() || text::isDate(edit.text)
                                                             : text::isNumber(edit.text);
    if (!verstanden) {
        QApplication::beep();
        edit.refuse();
        return;
    }
    cl_flexgrid::validate(edit);
}
