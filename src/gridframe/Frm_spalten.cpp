/*
 * Shows a list of columns as rows with a tick and a width, and writes back what the user changed.
 * zeigen() fills the grid, validate() checks a width while it is edited, and uebernehmen()
 * compares the grid with the list. Row i + 1 stands for entry i, so uebernehmen() needs the same
 * list in the same order as zeigen(). The button changes nothing itself: it only emits
 * bestaetigt(), and the owner then fetches widths, ticks and layout.
 */
#include "gridframe/Frm_spalten.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>

Frm_spalten::Frm_spalten(QWidget* parent)
    : QGroupBox("Tabellenumfang", parent), Spaltengrid(named(new Grid, "Spaltengrid")),
      Cb_drucker(named(new ComboBox, "Cb_drucker")) {
    setObjectName("Frm_spalten");
    // Brings the edits of the grid to validate().
    Spaltengrid->addListener(this);
    auto* rahmen = named(new QGroupBox("Druckspalten"), "Frame1");
    look::space(new QVBoxLayout(rahmen));
    rahmen->layout()->addWidget(Spaltengrid);
    Spaltengrid->setFixedSize(334, 320);

    for (const char* layout : Drucklayoutnamen)
        Cb_drucker->add(layout);
    Cb_drucker->setCurrentIndex(0);
    Cb_drucker->setToolTip("Bestimmt verwendeten Drucker und ein Seitenlayout");
    auto* ok = named(new QPushButton("ok"), "Command1");
    auto* unten = new QHBoxLayout;
    look::space(unten, false);
    unten->addWidget(named(new Label("Drucker-Layoutname"), "Label3"));
    unten->addWidget(Cb_drucker, 1);
    unten->addWidget(ok);

    auto* layout = new QVBoxLayout(this);
    look::space(layout);
    layout->addWidget(rahmen);
    layout->addLayout(unten);
    on(ok, &QPushButton::clicked, this, &Frm_spalten::bestaetigt);
}

/// A star before the width of a column that takes its share.
static QString Breitentext(const cFeld& feld) {
    return (feld.VarCol ? "*" : "") + text::fromNumber(qRound64(feld.Papierbreite()));
}

// The star is taken off before the check, so "*1200" is tested as 1200. A text that is no number
// passes; uebernehmen() treats it like a width of 0.
void Frm_spalten::validate(GridEdit& edit) {
    constexpr Range breiten{0, 20000}; // twips, wider than any paper here
    const QString breite = edit.text.trimmed();
    if (const auto zahl = text::toNumber(breite.startsWith(u'*') ? breite.mid(1) : breite); zahl)
        text::numberWithin(text::fromNumber(*zahl), breiten);
}

void Frm_spalten::zeigen(const cFeldliste& felder) {
    const Grid::Filling filling(Spaltengrid);
    Spaltengrid->setColumns(
        {{.key = "Spalte", .title = "Spalte", .width = 3980},
         {.key = "Breite", .title = "Breite", .alignment = Qt::AlignRight, .editable = true}});
    for (const cFeld& feld : felder) {
        const int row =
            Spaltengrid->addRow({feld.Header.isEmpty() ? feld.Feldname : feld.Header, Breitentext(feld)});
        // The tick sits in the first column, where uebernehmen() looks for it.
        Spaltengrid->setTick(row, 0, feld.wird_gedruckt());
    }
}

// "1200" gives a fixed column of 1200, "*1200" one that takes its share with 1200 as its
// proportion. "0" or an empty text also makes it take its share, but leaves Druckbreite as it was.
void Frm_spalten::uebernehmen(cFeldliste& felder) const {
    for (int i = 0; i < felder.size(); ++i) {
        cFeld& feld = felder[i];
        // Rows of the grid count from 1 because of the heading, its columns from 0.
        QString breite = Spaltengrid->text(i + 1, 1).trimmed();
        // Columns that the user leaves alone go on following the screen.
        if (breite != Breitentext(feld)) {
            // Must be decided before the star is removed: with it the text is no number and counts
            // as 0.
            feld.VarCol = text::numberOrZero(breite) <= 0;
            if (feld.VarCol)
                breite.remove(0, 1);
            if (const double zahl = text::numberOrZero(breite); zahl > 0)
                feld.Druckbreite = zahl;
        }
        // Written only when the tick differs, so that an untouched column keeps the setting it
        // had.
        if (const bool angekreuzt = Spaltengrid->isTicked(i + 1, 0); angekreuzt != feld.wird_gedruckt())
            feld.Druck = angekreuzt;
    }
}

QString Frm_spalten::Drucklayout() const {
    return Cb_drucker->currentText();
}

void Frm_spalten::setDrucklayout(const QString& name) {
    Cb_drucker->chooseText(name);
}
