#include "criteria/Kriterienliste.h"

#include "articleupkeep/Lieferantensatz.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "platform/data/DataError.h"
#include "platform/forms/Dialogs.h"
#include "shell/SQL_Text.h"

static cFeldliste mit_Schluessel(const Kriterium& kriterium) {
    cFeldliste felder = kriterium.Felder;
    if (felder.Position(kriterium.ID) < 0)
        felder << cFeld::Versteckt(kriterium.ID);
    return felder;
}

Kriterienliste::Kriterienliste(const Kriterium& kriterium)
    : cl_flexgrid(mit_Schluessel(kriterium)), Welches(kriterium) {}

void Kriterienliste::zeigen(Grid* grid) {
    fg_show(grid, QString("from %1 order by %2").arg(Welches.Tabelle, Welches.Sortierung),
            Eingabe::Speichern);
    grid->fitColumns();
}

qint64 Kriterienliste::aktuelle_Id() const {
    return cGridSpalteText(Welches.ID).toLongLong();
}

void Kriterienliste::nachLaden() {
    if (QLatin1StringView(Welches.Tabelle) != "ast_Lieferant")
        return;
    const int nummer = grid_->column("Lieferant");
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile)
        if (grid_->text(zeile, nummer).isEmpty())
            grid_->setRight(zeile, nummer, Grid::Right::Editable);
}

void Kriterienliste::validate(GridEdit& edit) {
    const QString& spalte = grid_->columns()[edit.column].key;
    if (spalte == "Bezeichnung" && QLatin1StringView(Welches.Key) == "ast_stufe") {
        if (istProgrammstufe(grid_->text(edit.row, edit.column)) || istProgrammstufe(edit.text))
            throw Error("Artikel werden an dieser Bezeichnung erkannt. Sie bleibt, wie sie ist.");
    } else if (spalte == "Lieferant") {
        const int nummer = Lieferantennummer(edit.text);
        if (nummer == 0)
            throw Error(
                "Unzulässige Lieferantennummer!\rBitte Lieferantennummer im Bereich 1 bis 999 angeben!");
        if (SQL_Anzahl(oDatenbank->cn, "ast_Lieferant", "Lieferant=" + SQL_Zahl(nummer)) > 0)
            throw Error("Lieferantennummer existiert bereits!");
    }
    cl_flexgrid::validate(edit);
}

bool Kriterienliste::notStored(const GridEdit&, const DataError& error) {
    if (error.number() != DataError::Refused)
        return false;
    say("Eingegebener Wert ist nicht zulässig!");
    return true;
}
