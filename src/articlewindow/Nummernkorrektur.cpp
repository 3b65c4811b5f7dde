#include "articlewindow/Nummernkorrektur.h"

#include "articles/Datanorm.h"
#include "articlewindow/dn_Edit.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>
#include <QSet>

static constexpr char vorhanden[] = "ja", fehlt[] = "fehlt";

Nummernkorrektur::Nummernkorrektur(AST_Allgemein_eigenschaft* pane, Grid* grid) : grid_(grid) {
    auto* leiste = new QHBoxLayout(this);
    look::space(leiste, false);
    const auto knopf = [&](const char* name, int index, const char* text, const char* tip, auto befehl) {
        auto* button = named(new QPushButton(text), name, index);
        button->setToolTip(tip);
        leiste->addWidget(button);
        on(button, &QPushButton::clicked, this, befehl);
        return button;
    };
    Command1 =
        knopf("Command1", -1, "Prüfen", "Welche Nummern führt der Lieferant noch?", [this] { Pruefen(); });
    Command2 = knopf("Command2", -1, "Korr.-File", "Neue Nummern aus einer Datei lesen oder darin speichern",
                     [pane] { pane->Korrekturfile(); });
    Command3 = knopf("Command3", -1, "Korrektur", "Die neuen Nummern in den Artikelstamm übernehmen",
                     [this] { Korrigieren(); });
    leiste->addSpacing(2 * look::margin);
    CMD_Updfile = {
        knopf("CMD_Updfile", 0, "Update", "Artikelset-Datei einlesen", [pane] { pane->Artikelset(); }),
        knopf("CMD_Updfile", 1, "Abgleich", "Artikel kennzeichnen, die in der Datei stehen",
              [this] { Abgleichen(); }),
        knopf("CMD_Updfile", 2, "Upd.-File", "Die gekennzeichneten Änderungen ausführen",
              [this] { Update_ausfuehren(); }),
    };
    leiste->addStretch();
    hide();
    on(grid, &Grid::taken, this, &Nummernkorrektur::Datensatz_bearbeiten);
}

void Nummernkorrektur::setListe(Artikelliste* liste, bool mit_Sortiment) {
    liste_ = liste;
    setVisible(liste);
    if (!liste)
        return;
    Command1->setVisible(mit_Sortiment);
    for (QPushButton* knopf : std::as_const(CMD_Updfile))
        knopf->setVisible(!einstellungen.Pfad_Systemhaus.isEmpty());
    on(liste, &cGridTabelle::DataModified, this, &Nummernkorrektur::bearbeitet);
    Korrekturen_anzeigen();
}

QStringList Nummernkorrektur::gelistete_KBN() const {
    QStringList nummern;
    for (int zeile = 1; liste_ && zeile <= grid_->rowCount(); ++zeile)
        if (const QString KBN = grid_->text(zeile, "KBN"); !KBN.isEmpty())
            nummern << KBN;
    return nummern;
}

// Corrections

void Nummernkorrektur::Korrekturen_anzeigen() {
    const int KBN = grid_->column("KBN"), NKBN = grid_->column("NKBN");
    QSet<QString> gezeigte;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        const QString alte = grid_->text(zeile, KBN);
        const QString neue = Korrekturen.NKBN(liste_->Wahl.Lieferant, alte);
        const bool zeigen = !neue.isEmpty() && !gezeigte.contains(alte);
        if (zeigen)
            gezeigte << alte;
        if (zeigen || !grid_->text(zeile, NKBN).isEmpty())
            grid_->setText(zeile, NKBN, zeigen ? neue : QString());
    }
    if (!gezeigte.isEmpty())
        grid_->fitColumns();
}

void Nummernkorrektur::bearbeitet(int Row, int Col) {
    if (Row < 1 || Col != grid_->column("NKBN"))
        return;
    Korrekturen.eintragen(liste_->Wahl.Lieferant, grid_->text(Row, "KBN"), grid_->text(Row, Col));
    grid_->fitColumns();
}

void Nummernkorrektur::korrigieren(const QString& KBN) {
    if (!liste_ || grid_->currentRow() < 1)
        throw Error("Bitte markieren Sie den Artikel, dessen Nummer sich ändert.");
    grid_->setText(grid_->currentRow(), "NKBN", KBN);
    bearbeitet(grid_->currentRow(), grid_->column("NKBN"));
}

void Nummernkorrektur::Korrigieren() {
    const BusyPointer beschaeftigt;
    const QString meldung = Korrekturen.ausfuehren(liste_->Wahl.Lieferant).Meldung();
    Q_EMIT geaendert();
    if (!meldung.isEmpty())
        say(meldung);
}

// Against the supplier's price database

int Nummernkorrektur::Status_ermitteln() {
    const BusyPointer beschaeftigt;
    QSet<QString> nummern;
    for (Recordset saetze(Sortiment_von(liste_->Wahl.Lieferant), "Select KBN from DNA_Datanorm");
         saetze.next();)
        nummern << text::fold(saetze[0].text());
    const Grid::Filling fuellen(grid_);
    const int KBN = grid_->column("KBN"), NKBN = grid_->column("NKBN"), status = grid_->column("Status");
    int erste = 0;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        const bool gibt_es = nummern.contains(text::fold(grid_->text(zeile, KBN)));
        grid_->setText(zeile, status, gibt_es ? vorhanden : fehlt);
        if (!gibt_es && erste == 0 && grid_->text(zeile, NKBN).isEmpty())
            erste = zeile;
    }
    return erste;
}

void Nummernkorrektur::Pruefen() {
    if (const int zeile = Status_ermitteln(); zeile > 0) {
        grid_->setCurrent(zeile, grid_->column("NKBN"));
        Q_EMIT Nummer_gesucht();
    }
}

void Nummernkorrektur::Datensatz_bearbeiten(int Row, int Col) {
    if (!liste_ || Row < 1 || Col != grid_->column("Status") || grid_->text(Row, Col) != vorhanden)
        return;
    Recordset satz(Sortiment_von(liste_->Wahl.Lieferant),
                   "Select dn_id from DNA_Datanorm where KBN=" + SQL_Text(grid_->text(Row, "KBN")));
    if (!satz.next())
        grid_->setText(Row, Col, fehlt);
    else if (dn_Edit::anzeigen(satz[0].whole()))
        Status_ermitteln();
}

// Article sets

QList<Setzeile> Nummernkorrektur::Setzeilen() const {
    QList<Setzeile> zeilen;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile)
        zeilen << Setzeile{.Artikel_id = grid_->text(zeile, "A_ID").toLongLong(),
                           .KBN = grid_->text(zeile, "KBN"),
                           .Upd = grid_->text(zeile, "Upd"),
                           .NArtN = grid_->text(zeile, "NArtN"),
                           .Koli = grid_->text(zeile, "Koli")};
    return zeilen;
}

void Nummernkorrektur::Abgleichen() {
    const BusyPointer beschaeftigt;
    QList<Setzeile> zeilen = Setzeilen();
    Abgleich_Update(zeilen);
    const Grid::Filling fuellen(grid_);
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        grid_->setText(zeile, "Upd", zeilen[zeile - 1].Upd);
        grid_->setText(zeile, "NArtN", zeilen[zeile - 1].NArtN);
        grid_->setText(zeile, "Koli", zeilen[zeile - 1].Koli);
    }
    grid_->fitColumns();
}

void Nummernkorrektur::Update_ausfuehren() {
    const BusyPointer beschaeftigt;
    const QString meldung = Ausfuehren_Update(Setzeilen(), liste_->Wahl.Lieferant).Meldung();
    if (!meldung.isEmpty())
        say(meldung);
}
