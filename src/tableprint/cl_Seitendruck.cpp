#include "tableprint/cl_Seitendruck.h"

#include "gridframe/Druckspalten.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/print/PrintOutput.h"
#include "platform/text/Dates.h"

namespace {

// Kept free beside narrow tables and above the bottom margin.
constexpr double Leftspace = 500, Rightspace = 1500, Bottomspace = 1000;
constexpr double Kopfluft = 100; // above and below the headings

} // namespace

Drucktabelle::Drucktabelle(const cl_flexgrid& liste) : felder(liste.felder) {
    const Grid* grid = liste.grid();
    if (!grid)
        return;
    if (const QString titel = grid->window()->windowTitle(); !titel.isEmpty())
        Name = titel;
    QList<int> spalten;
    for (cFeld& feld : felder) {
        spalten << grid->column(feld.Feldname);
        feld.ValueAlign = grid->columns().value(spalten.last()).alignment;
        if (feld.Header.isEmpty())
            feld.Header = feld.Feldname;
        if (feld.HeaderAlign == Qt::AlignLeft)
            feld.HeaderAlign = feld.ValueAlign;
    }
    for (int zeile = 1; zeile <= grid->rowCount(); ++zeile) {
        QStringList texte;
        for (const int spalte : std::as_const(spalten))
            texte << grid->shown(zeile, spalte).trimmed();
        Zeilen << texte;
    }
}

cl_Seitendruck::cl_Seitendruck(const Drucklayout& Blatt)
    : PrintDocument(paperOf(Blatt.Druckername)), Layout(Blatt) {
    onNewPage([this] { neue_Seite(); });
}

void cl_Seitendruck::FGTabellendruck(const Drucktabelle& tabelle) {
    Spalten_einrichten(tabelle);
    settings.penColor = qRgb(160, 160, 160);
    Titel_ = tabelle.Titel;
    mitKopf_ = !tabelle.Zeilen.isEmpty() && !Spalten_.isEmpty();
    start(tabelle.Name);
    Schrift(false);
    settings.tableBorder = PrintSettings::All;
    PrintTable zeile;
    QList<int> gedruckt;
    for (const cFeld& feld : std::as_const(Spalten_)) {
        zeile.columns << PrintTable::Column{feld.width, feld.ValueAlign};
        gedruckt << tabelle.felder.Position(feld.Feldname);
    }
    for (const QStringList& texte : tabelle.Zeilen) {
        zeile.rows = {{}};
        for (const int spalte : std::as_const(gedruckt))
            zeile.rows[0] << texte[spalte];
        table(zeile);
    }
    end();
}

/// Chooses the printed columns, their widths and the margins beside them.
void cl_Seitendruck::Spalten_einrichten(const Drucktabelle& tabelle) {
    settings = {};
    settings.marginLeft = Layout.PageMarginleft;
    settings.marginRight = Layout.PageMarginright;
    settings.marginBottom = Layout.PageMarginBottom + Bottomspace;

    double gewuenscht = 0;
    for (const cFeld& feld : Druckspalten(tabelle.felder, textWidth()))
        gewuenscht += tabelle.felder[feld.Feldname].Papierbreite();
    const double frei = qBound(0.0, textWidth() - gewuenscht, Leftspace + Rightspace);
    settings.marginLeft += qMin(frei, Leftspace);
    settings.marginRight += qMax(0.0, frei - Leftspace);

    // Texts shrink with their columns as long as everybody can read them.
    Verkleinerung_ = qBound(0.875, textWidth() / qMax(1.0, gewuenscht), 1.0);
    Spalten_ = Druckspalten(tabelle.felder, textWidth());
    if (!tabelle.Zeilen.isEmpty() && gewuenscht > textWidth())
        Platz_verteilen(tabelle);
}

/// Columns that had to shrink share the page by their contents: the one whose texts suffer least gives way
/// until all fit. Widths that the user chose are kept as long as the others have engste_Breite of theirs:
/// their longest words are broken before.
void cl_Seitendruck::Platz_verteilen(const Drucktabelle& tabelle) {
    QList<Spaltenbedarf> bedarf;
    double gewaehlte = 0, noetig = 0, engste = 0, Wuensche = 0;
    for (const cFeld& spalte : std::as_const(Spalten_)) {
        const cFeld& feld = tabelle.felder[spalte.Feldname];
        const Spaltenbedarf einer = Bedarf(feld, tabelle);
        if (einer.Wunsch > 0) {
            gewaehlte += einer.lesbar;
            Wuensche += einer.Wunsch;
        } else {
            noetig += einer.noetig;
            engste += qMin(einer.lesbar, engste_Breite * feld.Papierbreite());
        }
        bedarf << einer;
    }
    const double frei = textWidth() - gewaehlte - qMax(noetig, engste);
    const double erfuellt = Wuensche > 0 ? qBound(0.0, frei / Wuensche, 1.0) : 0;
    double summe = 0, fest = 0;
    for (Spaltenbedarf& spalte : bedarf) {
        if (spalte.Wunsch > 0 && erfuellt > 0) {
            spalte.Stufen = {{spalte.lesbar + spalte.Wunsch * erfuellt, 0}};
            fest += spalte.breite();
        }
        summe += spalte.breite();
    }
    while (summe > textWidth()) {
        Spaltenbedarf* schmaler = nullptr;
        double breite = 0, preis = 0; // the best offer: what each twip costs
        for (Spaltenbedarf& spalte : bedarf) {
            double schaden = 0;
            for (auto stufe = std::prev(spalte.Stufen.end()); stufe != spalte.Stufen.begin();) {
                schaden += stufe.value();
                --stufe;
                const double angebot = schaden / (spalte.breite() - stufe.key());
                if (schmaler && angebot >= preis)
                    continue;
                schmaler = &spalte;
                breite = stufe.key();
                preis = angebot;
            }
        }
        if (!schmaler)
            break;
        summe -= schmaler->breite() - breite;
        schmaler->Stufen.erase(schmaler->Stufen.upperBound(breite), schmaler->Stufen.end());
    }
    for (int i = 0; i < Spalten_.size(); ++i) {
        const bool gewaehlt = bedarf[i].Wunsch > 0 && erfuellt > 0;
        Spalten_[i].width = bedarf[i].breite() * (gewaehlt ? 1 : (textWidth() - fest) / (summe - fest));
    }
}

cl_Seitendruck::Spaltenbedarf cl_Seitendruck::Bedarf(const cFeld& feld, const Drucktabelle& tabelle) {
    static const QRegularExpression zeilenende("[\\r\\n]+"), leerraum("\\s+");
    constexpr double Stufe = 20, umbruch = 1, zerrissen = 15, unlesbar = 1000;
    Spaltenbedarf bedarf;
    const auto merken = [&](const QStringList& texte, double schaden) {
        for (const double breite : columnWidths(texte)) {
            const double stufe = qMin(std::ceil(breite / Stufe) * Stufe, feld.Papierbreite());
            bedarf.Stufen[stufe] += schaden;
            if (schaden >= unlesbar)
                bedarf.noetig = qMax(bedarf.noetig, stufe);
            if (schaden >= zerrissen)
                bedarf.lesbar = qMax(bedarf.lesbar, stufe);
        }
    };
    QStringList zeilen, woerter;
    const int spalte = tabelle.felder.Position(feld.Feldname);
    for (const QStringList& texte : tabelle.Zeilen) {
        zeilen << texte[spalte].split(zeilenende);
        woerter << texte[spalte].split(leerraum);
    }
    Schrift(true);
    merken({feld.Header}, unlesbar);
    Schrift(false);
    merken(zeilen, feld.ValueAlign == Qt::AlignRight ? unlesbar : umbruch);
    merken(woerter, zerrissen);
    for (const double breite : columnWidths(woerter)) // each further piece hurts again
        for (const int stuecke : {2, 3})
            bedarf.Stufen[std::ceil(breite / stuecke / Stufe) * Stufe] += zerrissen;
    if (!feld.VarCol)
        bedarf.Wunsch = qMax(0.0, feld.Druckbreite - bedarf.lesbar);
    return bedarf;
}

void cl_Seitendruck::Schrift(bool kopf) {
    settings.fontSize = (kopf ? 10 : 8) * Verkleinerung_;
    settings.bold = kopf;
}

void cl_Seitendruck::neue_Seite() {
    settings.marginTop = y = Layout.PageMarginTop;
    setFooter("Stand: " + text::fromDate(text::today()) + "||Seite: " + QString::number(pageCount()));
    if (pageCount() == 1 && !Titel_.isEmpty()) {
        settings.fontSize = 10;
        settings.bold = true;
        text(Titel_);
        y += 2 * Kopfluft;
    }
    if (mitKopf_)
        Tabellenkopf_drucken();
    settings.marginTop = y;
    if (Seitenwechsel)
        Seitenwechsel();
}

void cl_Seitendruck::Tabellenkopf_drucken() {
    PrintTable kopf{{}, {{}}};
    for (const cFeld& feld : std::as_const(Spalten_)) {
        kopf.columns << PrintTable::Column{feld.width, feld.HeaderAlign};
        kopf.rows[0] << feld.Header;
    }
    Schrift(true);
    settings.spaceBefore = settings.spaceAfter = Kopfluft;
    settings.brushColor = qRgb(192, 192, 192);
    settings.filled = true;
    settings.tableBorder = PrintSettings::RowsAndColumns;
    rectangle(measure(kopf));
    table(kopf);
}
