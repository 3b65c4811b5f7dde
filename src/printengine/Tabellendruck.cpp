#include "printengine/Tabellendruck.h"

#include "gridframe/Druckspalten.h"

Tabellendruck::Tabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                             Stil stil)
    : Schrift(layout.TabFont[1]), druck_(druck), layout_(layout),
      Spalten_(Druckspalten(felder, druck.textWidth())), stil_(stil) {
    druck.Seitenkopf = [this] { Kopf_drucken(); };
}

Tabellendruck::~Tabellendruck() {
    Rahmen_schliessen();
    druck_.Seitenkopf = nullptr;
}

double Tabellendruck::Breite_fest() const {
    double breite = 0;
    for (const cFeld& feld : Spalten_) {
        if (feld.VarCol)
            break;
        breite += feld.width;
    }
    return breite;
}

PrintTable Tabellendruck::Kopf() const {
    PrintTable kopf{{}, {{}}};
    for (const cFeld& feld : Spalten_) {
        kopf.columns.append({feld.width, feld.HeaderAlign});
        kopf.rows[0] << (feld.Header.isEmpty() ? feld.Feldname : feld.Header);
    }
    return kopf;
}

PrintTable Tabellendruck::Tabelle(const QStringList& zellen) const {
    PrintTable tabelle{{}, {zellen}};
    for (const cFeld& feld : Spalten_)
        tabelle.columns.append({feld.width, feld.ValueAlign});
    return tabelle;
}

void Tabellendruck::Band(const QRectF& ort, bool gefuellt, bool gerahmt) const {
    const PrintSettings vorher = druck_.settings;
    druck_.settings.filled = gefuellt;
    druck_.settings.brushColor = qRgb(224, 250, 254);
    druck_.settings.penWidth = 3;
    if (!gerahmt)
        druck_.settings.penStyle = Qt::NoPen;
    druck_.rectangle(ort);
    druck_.settings = vorher;
}

void Tabellendruck::Kopf_drucken() const {
    const PrintSettings vorher = druck_.settings;
    PrintSettings& jetzt = druck_.settings;
    jetzt.spaceBefore = jetzt.spaceAfter = 0;
    jetzt.lineSpacing = 100;
    jetzt.setFont(layout_.TabFont[0]);
    const PrintTable kopf = Kopf();
    if (stil_ == Liste) {
        jetzt.tableBorder =
            layout_.TabheaderTableborder ? PrintSettings::RowsAndColumns : PrintSettings::Frame;
        if (layout_.TabheaderBackground)
            Band(druck_.measure(kopf), true, true);
    } else {
        jetzt.tableBorder = PrintSettings::NoBorder;
        jetzt.fontSize = 6;
        jetzt.bold = false;
    }
    druck_.table(kopf);
    druck_.y += 20;
    druck_.settings = vorher;
}

void Tabellendruck::Platz_schaffen(double hoehe, double Bottomspace) {
    constexpr double Anfang = 2000; // enough to begin a row with that no page can hold
    const double unten = druck_.pageHeight() - druck_.settings.marginBottom;
    const double Seitenhoehe = unten - druck_.settings.marginTop;
    const double kopf = begonnen_ ? 0 : druck_.measure(Kopf()).height();
    double noetig = kopf + hoehe;
    if (noetig > Seitenhoehe)
        noetig = kopf + Anfang;
    else if (noetig + Bottomspace <= Seitenhoehe)
        noetig += Bottomspace;
    if (druck_.y + noetig > unten && druck_.y > druck_.settings.marginTop) {
        Rahmen_schliessen();
        druck_.newPage();
    } else if (!begonnen_) {
        Kopf_drucken();
    }
    begonnen_ = true;
}

PrintSettings Tabellendruck::Zeilenform() const {
    PrintSettings form = druck_.settings;
    form.setFont(Schrift);
    form.tableBorder = stil_ == Liste ? layout_.TabTableborder : PrintSettings::Columns;
    form.lineSpacing = stil_ == Liste ? layout_.TabZeilen : 100;
    form.spaceBefore = stil_ == Liste ? Abstand : 0;
    return form;
}

double Tabellendruck::Hoehe(const QStringList& zellen) const {
    const PrintSettings vorher = std::exchange(druck_.settings, Zeilenform());
    const double hoehe = druck_.measure(Tabelle(zellen)).height();
    druck_.settings = vorher;
    return hoehe;
}

void Tabellendruck::Rahmenlinie(double y) const {
    double rechts = druck_.settings.marginLeft;
    for (const cFeld& feld : Spalten_)
        rechts += feld.width;
    druck_.line(druck_.settings.marginLeft, y, rechts, y);
}

void Tabellendruck::Rahmen_schliessen() {
    if (Rahmenende_.seite == druck_.pageCount())
        Rahmenlinie(Rahmenende_.y);
    Rahmenende_ = {};
}

void Tabellendruck::Zeile(const QStringList& zellen) {
    const PrintSettings vorher = std::exchange(druck_.settings, Zeilenform());
    const PrintTable tabelle = Tabelle(zellen);
    if (stil_ == Baender)
        Band(druck_.measure(tabelle), layout_.TabheaderBackground, layout_.TabheaderTableborder);
    const bool gerahmt = druck_.settings.tableBorder == PrintSettings::Frame;
    if (gerahmt) {
        druck_.settings.tableBorder = PrintSettings::Sides;
        if (Rahmenende_.seite != druck_.pageCount() || druck_.y > Rahmenende_.y + 1) {
            Rahmen_schliessen();
            Rahmenlinie(druck_.y);
        }
    }
    druck_.table(tabelle);
    if (gerahmt)
        Rahmenende_ = {druck_.pageCount(), druck_.y};
    druck_.settings = vorher;
}

void Tabellendruck::Zeile_ergaenzen(const QStringList& zellen) {
    const PrintSettings vorher = std::exchange(druck_.settings, Zeilenform());
    druck_.settings.tableBorder = PrintSettings::NoBorder;
    druck_.settings.spaceBefore = 0;
    const PrintTable tabelle = Tabelle(zellen);
    druck_.y -= druck_.measure(tabelle).height();
    druck_.table(tabelle);
    druck_.settings = vorher;
}
