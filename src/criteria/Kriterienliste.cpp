#include "criteria/Kriterienliste.h"

#include "articleupkeep/Rabattgruppe.h"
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
    : cl_flexgrid(mit_Schluessel(kriterium)), Welches(kriterium) {
    Schluessel = Welches.ID;
}

void Kriterienliste::zeigen(Grid* grid) {
    fg_show(grid, QString("from %1 order by %2").arg(Welches.Tabelle, Welches.Sortierung),
            Eingabe::Speichern);
    grid->fitColumns();
    grid->setHint(Welches.Hinweis, true);
}

QString Kriterienliste::aktuelle_Id() const {
    return cGridSpalteText(Welches.ID);
}

void Kriterienliste::nachLaden() {
    if (QLatin1StringView(Welches.Tabelle) != "ast_Lieferant")
        return;
    const int nummer = grid_->column("Lieferant");
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile)
        grid_->setRight(zeile, nummer,
                        grid_->text(zeile, nummer).isEmpty() ? Grid::Right::Editable : Grid::Right::AsColumn);
}

void Kriterienliste::validate(GridEdit& edit) {
    const QString& spalte = grid_->columns()[edit.column].key;
    if (spalte == "Bezeichnung" && QLatin1StringView(Welches.Key) == "ast_stufe") {
        if (istProgrammstufe(grid_->text(edit.row, edit.column)) || istProgrammstufe(edit.text))
            throw Error("Artikel werden an dieser Bezeichnung erkannt. Sie bleibt, wie sie ist.");
    } else if (spalte == "Lieferant") {
        const Kriterium& lieferanten = *Kriterium::von("ast_Lieferant");
        const QString nummer = lieferanten.Eingaben[0].SQL_Wert(edit.text);
        if (SQL_Anzahl(oDatenbank->cn, "ast_Lieferant", "Lieferant=" + nummer) > 0)
            throw Error(lieferanten.schon_da);
        if (SQL_Anzahl(oDatenbank->cn, "ast_Lieferant",
                       "Lieferant>0 and Lieferant_id=" + grid_->text(edit.row, Welches.ID))
            > 0)
            throw Error("Der Lieferant hat inzwischen eine Nummer.");
    } else if (spalte == "RGR") {
        Umbenennen_Rabattgruppe(grid_->text(edit.row, Welches.ID).toLongLong(),
                                grid_->text(edit.row, edit.column), edit.text);
        edit.text = edit.text.trimmed();
    } else if (spalte == "Liefer") {
        if (SQL_Anzahl(oDatenbank->cn, Welches.Tabelle,
                       "Rabattgruppe_id=" + grid_->text(edit.row, Welches.ID) + " and "
                           + Rabattgruppe_benutzt)
            > 0)
            throw Error("Die Rabattgruppe hat noch Artikel. Sie bleibt bei ihrem Lieferanten.");
    } else {
        for (const Kriterium::Eingabe& eingabe : Welches.Eingaben)
            if (spalte == eingabe.Spalte)
                eingabe.SQL_Wert(edit.text);
    }
    cl_flexgrid::validate(edit);
}

bool Kriterienliste::notStored(const GridEdit&, const DataError& error) {
    if (error.number() != DataError::Refused)
        return false;
    say("Eingegebener Wert ist nicht zulässig!");
    return true;
}
