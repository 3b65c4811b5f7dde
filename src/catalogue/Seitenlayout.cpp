#include "catalogue/Seitenlayout.h"

#include <QFileInfo>

using Art = Katalogelement::Art;
using Inhalt = Katalogelement::Inhalt;
using Kopf = Katalogelement::Kopf;

namespace {

// Twips
constexpr double Luft = 100;         // that an element without contents takes
constexpr double Leerzeile = 80;     // a text without letters
constexpr double Zeilenabstand = 50; // below a row of the table
constexpr double Textrand = 60;      // above and below a text on a ground of its own
constexpr double Bildtitel = 100;    // around the title of a picture, above and below
constexpr double ueber_dem_Fuss = 200;

constexpr int hoechstens_Blaetter = 10; // for one text

/// "Arial,16,B"
void Schrift_Lesen(const QString& schrift, PrintSettings& settings) {
    const QStringList teile = schrift.split(u',');
    if (teile.first().trimmed().isEmpty())
        return;
    settings.fontName = teile.first().trimmed();
    if (const double groesse = teile.value(1).toDouble(); groesse > 0)
        settings.fontSize = groesse;
    const QString art = teile.mid(2).join(QString()).toUpper();
    settings.bold = art.contains(u'B');
    settings.italic = art.contains(u'I');
    settings.underline = art.contains(u'U');
}

/// Takes from a text what fits into a height, maybe nothing.
QString abtrennen(const PrintDocument& druck, QString& text, double hoehe, double spaltenbreite = 0) {
    const bool rtf = RichText::isRtf(text);
    const int zeichen = druck.fit(text, hoehe, spaltenbreite);
    if (zeichen == 0)
        return {};
    RichText anfang = RichText::fromRtf(text), rest = anfang;
    const int ende = zeichen - (anfang.plainText()[zeichen - 1] == u'\r'); // else an empty line follows
    anfang.select(ende, anfang.length() - ende);
    anfang.replaceSelection(QString());
    rest.select(0, zeichen);
    rest.replaceSelection(QString());
    text = rtf ? rest.rtf() : rest.plainText();
    return rtf ? anfang.rtf() : anfang.plainText();
}

} // namespace

void Seitenlayout::zeichnen(const QList<Katalogelement>& seite) {
    Seite_ = seite;
    Flaechen.clear();
    Einstellung_ = druck_.settings;
    Anfang_ = druck_.y;
    Stapel_ = Framestapel({"0", Einstellung_.marginLeft, druck_.textWidth(), Anfang_, Anfang_});
    neben_Bild_ = Tabellenende_ = 0;
    zusammen_bis_ = lange_Gruppe_ = -1;
    for (int i = 0; i < Seite_.size(); ++i) {
        Element_zeichnen(i);
        druck_.settings = Einstellung_;
        if (Seite_[i].kopf == Kopf::Blatt)
            Anfang_ = Stapel_.unten();
    }
}

void Seitenlayout::Element_zeichnen(int nummer) {
    hier_ = nummer;
    const Katalogelement& element = Seite_[nummer];
    Stapel_.platzieren(element.Name, element.art == Art::Bereich ? element.Dataformat : Spalten());
    if (element.art == Art::Bereich)
        return;
    const Framesatz& bereich = Stapel_.hier();
    Platz platz{bereich.Left + element.Indentleft, bereich.ymax + element.Indenttop,
                bereich.Breite - element.Indentleft};
    platz.y = qMax(platz.y, Stapel_.Seite().y0); // as far up as it goes
    if (element.neben_Bild)
        platz.y = neben_Bild_ + qMax(0.0, element.Indenttop);
    einstellen(element);
    switch (element.art) {
    case Art::Text:
        Text_zeichnen(element, platz);
        break;
    case Art::Tabelle:
        Tabelle_zeichnen(element, platz);
        break;
    case Art::Bild:
        Bild_zeichnen(element, platz);
        break;
    default:
        platz.y = bereich.ymax + qMax(Luft, element.Indenttop);
    }
    Framesatz& belegt = Stapel_.hier();
    if (element.neben_Bild) {
        neben_Bild_ = platz.y;
        platz.y = qMax(platz.y, belegt.ymax);
    }
    belegt.ymax = platz.y;
    if (element.art != Art::Tabelle)
        Tabellenende_ = 0;
}

double Seitenlayout::Rest(double y) const {
    return druck_.pageHeight() - Einstellung_.marginBottom - ueber_dem_Fuss - y;
}

bool Seitenlayout::am_Anfang(const Platz& platz) const {
    return platz.y <= Anfang_ + qMax(0.0, Seite_[hier_].Indenttop);
}

bool Seitenlayout::kuerzen(QString& text, double hoehe, double spaltenbreite) const {
    const double hoechstens = (hoechstens_Blaetter - 1) * Rest(Anfang_); // it may begin in the middle of one
    if (im_Kopf_ || hoehe <= hoechstens)
        return false;
    QString rest = text;
    RichText anfang = RichText::fromRtf(abtrennen(druck_, rest, hoechstens, spaltenbreite));
    anfang.select(anfang.length(), 0);
    anfang.replaceSelection("\r… (Der Text ist hier gekürzt.)");
    text = RichText::isRtf(text) ? anfang.rtf() : anfang.plainText();
    return true;
}

/// Repeats the heads; what was begun goes on below them.
void Seitenlayout::neues_Blatt(Platz& platz) {
    const PrintSettings eigene = std::exchange(druck_.settings, Einstellung_);
    druck_.newPage();
    const int hier = hier_;
    const bool in_Tabelle = Seite_[hier].art == Art::Tabelle;
    int gruppe = in_Tabelle ? hier : -1; // the description of the articles that go on
    while (gruppe >= 0 && Seite_[gruppe].kopf != Kopf::Gruppe)
        --gruppe;
    const Framestapel begonnen = std::exchange(
        Stapel_, Framestapel({"0", Einstellung_.marginLeft, druck_.textWidth(), druck_.y, druck_.y}));
    Tabellenende_ = 0;
    im_Kopf_ = true;
    const auto fertig = qScopeGuard([this] { im_Kopf_ = false; });
    for (int i = 0; i < hier; ++i)
        if (Seite_[i].kopf == Kopf::Blatt || (i == gruppe && i != lange_Gruppe_)
            || (Seite_[i].kopf == Kopf::Tabelle && in_Tabelle))
            Element_zeichnen(i);
    hier_ = hier;
    platz.y = Anfang_ = neben_Bild_ = Stapel_.unten();
    Stapel_ = begonnen;
    Stapel_.fortsetzen(Anfang_);
    druck_.settings = eigene;
}

void Seitenlayout::einstellen(const Katalogelement& element) {
    PrintSettings& settings = druck_.settings = Einstellung_;
    Schrift_Lesen(element.Font, settings);
    settings.textColor = element.ForeColor;
    settings.penColor = element.BorderColor;
    if (element.art == Art::Tabelle && element.BackColor)
        settings.spaceBefore = settings.spaceAfter = Zeilenabstand;
}

void Seitenlayout::merken(const QRectF& ort) {
    Flaechen << Flaeche{hier_, druck_.pageCount(), ort};
}

void Seitenlayout::Grund_zeichnen(const Katalogelement& element, const QRectF& ort) {
    merken(ort);
    if (!element.BackColor)
        return;
    const PrintSettings eigene = druck_.settings;
    druck_.settings.penStyle = Qt::NoPen;
    druck_.settings.brushColor = *element.BackColor;
    druck_.settings.filled = true;
    druck_.rectangle(ort);
    druck_.settings = eigene;
}

void Seitenlayout::Text_zeichnen(const Katalogelement& element, Platz& platz) {
    const bool baustein = !element.Datasource.trimmed().isEmpty() || !element.Memo.isEmpty();
    if (element.Width > 0)
        platz.w = qMin(platz.w, element.Width);
    QString text = baustein ? Bausteine_.Text(element, druck_.settings.fontSize) : element.Datamember;
    if (text.isEmpty()) {
        if (!baustein) {
            const double hoehe = element.Height > 0 ? element.Height : Leerzeile;
            Grund_zeichnen(element, {platz.x, platz.y, platz.w, hoehe});
            platz.y += hoehe;
        }
        return;
    }
    if (!baustein && element.inhalt == Inhalt::Stelle)
        return Registermarke(element, platz);
    druck_.settings.alignment = baustein ? Qt::AlignLeft : element.Align;
    const double oben = element.BackColor ? Textrand : 0, seitlich = 2 * oben;
    const double breite = platz.w - 2 * seitlich;
    druck_.settings.marginLeft = platz.x + seitlich;
    druck_.settings.marginRight = druck_.pageWidth() - druck_.settings.marginLeft - breite;
    const auto drucken = [&](const QString& teil) {
        const double belegt = druck_.measure(teil).height() + 2 * oben;
        Grund_zeichnen(element, {platz.x, platz.y, platz.w, belegt});
        druck_.textBox(teil, platz.x + seitlich, platz.y + oben, breite);
        platz.y += belegt;
    };
    double hoehe = druck_.measure(text).height();
    if (kuerzen(text, hoehe))
        hoehe = druck_.measure(text).height();
    while (!im_Kopf_ && hoehe + 2 * oben > Rest(platz.y)) {
        const QString teil = abtrennen(druck_, text, Rest(platz.y) - 2 * oben);
        if (!teil.isEmpty())
            drucken(teil);
        else if (am_Anfang(platz))
            break; // taller than any sheet
        neues_Blatt(platz);
        hoehe = druck_.measure(text).height();
    }
    drucken(text);
}

/// The place in the price list, "01.2.3", as a mark at the right edge: "01" above "2.3".
void Seitenlayout::Registermarke(const Katalogelement& element, Platz& platz) {
    const Framesatz& seite = Stapel_.Seite();
    if (element.Width > 0)
        platz = {seite.Left + seite.Breite - element.Width, platz.y, element.Width};
    const QString oben = element.Datamember.section(u'.', 0, 0),
                  unten = element.Datamember.section(u'.', 1, 2);
    druck_.settings.alignment = element.Align;
    druck_.settings.marginLeft = platz.x;
    druck_.settings.marginRight = druck_.pageWidth() - platz.x - platz.w;
    const double hoehe = druck_.measure(oben).height();
    Grund_zeichnen(element,
                   {platz.x, platz.y, platz.w, (unten.isEmpty() ? hoehe : 2 * hoehe) + 2 * Textrand});
    platz.y += Textrand;
    druck_.textBox(oben, platz.x, platz.y, platz.w);
    platz.y += hoehe;
    while (druck_.measure(unten).height() > hoehe && druck_.settings.fontSize > 1)
        --druck_.settings.fontSize;
    druck_.textBox(unten, platz.x, platz.y, platz.w);
}

PrintTable Seitenlayout::Tabelle(const Katalogelement& element, double breite) {
    if (element.Width > 0)
        breite = qMin(breite, element.Width);
    PrintTable tabelle{element.Dataformat, {}};
    if (tabelle.columns.isEmpty())
        tabelle.columns.append(PrintTable::Column{restliche_Breite});
    double belegt = 0;
    for (const PrintTable::Column& spalte : std::as_const(tabelle.columns))
        belegt += qMax(0.0, spalte.width);
    for (PrintTable::Column& spalte : tabelle.columns) {
        if (spalte.width == restliche_Breite)
            spalte.width = qMax(0.0, breite - belegt);
        else if (belegt > breite)
            spalte.width *= breite / belegt;
    }
    if (!element.Zellen.isEmpty())
        tabelle.rows = {element.Zellen};
    else if (!element.Datasource.trimmed().isEmpty() || !element.Memo.isEmpty())
        tabelle.rows = {{Bausteine_.Text(element, druck_.settings.fontSize)}};
    else
        for (const QString& zeile : element.Datamember.split(u';'))
            tabelle.rows << zeile.split(u'|');
    return tabelle;
}

/// Begins a new sheet when a row does not fit with those that must stand on its sheet.
void Seitenlayout::Zeilen_zusammenhalten(double hoehe, Platz& platz) {
    if (im_Kopf_ || am_Anfang(platz) || hier_ <= zusammen_bis_)
        return;
    const PrintSettings eigene = druck_.settings;
    double alle = hoehe;
    int letzte = hier_;
    while (Seite_[letzte].mit_naechstem && letzte + 1 < Seite_.size()) {
        const Katalogelement& element = Seite_[++letzte];
        einstellen(element);
        alle += element.Indenttop + Zeilenabstand;
        if (element.art == Art::Tabelle)
            alle += druck_.measure(Tabelle(element, platz.w)).height();
    }
    druck_.settings = eigene;
    if (alle <= Rest(Anfang_)) // else no sheet holds them together
        zusammen_bis_ = letzte;
    else
        alle = hoehe;
    if (alle > Rest(platz.y) && hoehe <= Rest(Anfang_)) // what is higher than a sheet begins here
        neues_Blatt(platz);
}

/// The table is one for the eye: its lines reach up to the element before.
void Seitenlayout::Spaltenlinien(const Spalten& spalten, const QRectF& ort) {
    const double oben = Tabellenende_ > 0 ? qMin(Tabellenende_, ort.top()) : ort.top();
    double x = ort.left();
    for (const PrintTable::Column& spalte : spalten.mid(0, spalten.size() - 1)) {
        x += spalte.width;
        druck_.line(x, oben, x, ort.bottom());
    }
}

void Seitenlayout::Tabelle_zeichnen(const Katalogelement& element, Platz& platz) {
    PrintTable tabelle = Tabelle(element, platz.w);
    QString& text = tabelle.rows.first().first();
    QSizeF groesse = druck_.measure(tabelle).size();
    if (element.Zellen.isEmpty() && kuerzen(text, groesse.height(), tabelle.columns.first().width))
        groesse = druck_.measure(tabelle).size();
    if (element.kopf == Kopf::Gruppe && groesse.height() > druck_.pageHeight() / 3)
        lange_Gruppe_ = hier_;
    Zeilen_zusammenhalten(groesse.height(), platz);
    const auto drucken = [&](double abstand) {
        QRectF ort({platz.x, platz.y}, groesse);
        Grund_zeichnen(element, ort);
        druck_.settings.marginLeft = platz.x;
        druck_.y = platz.y;
        druck_.table(tabelle);
        platz.y = ort.bottom() + abstand;
        if (!element.BackColor) {
            ort.setBottom(platz.y);
            Spaltenlinien(tabelle.columns, ort);
            if (!element.mit_naechstem) // an article ends
                druck_.line(ort.left(), ort.bottom(), ort.right(), ort.bottom());
        }
        Tabellenende_ = ort.bottom();
    };
    while (!im_Kopf_ && groesse.height() > Rest(platz.y) && element.Zellen.isEmpty()) { // longer than a sheet
        QString rest = text;
        text = abtrennen(druck_, rest, Rest(platz.y), tabelle.columns.first().width);
        if (rest.isEmpty())
            break;
        if (!text.isEmpty()) {
            groesse = druck_.measure(tabelle).size();
            drucken(0);
        } else if (am_Anfang(platz)) {
            text = rest;
            break;
        }
        neues_Blatt(platz);
        text = rest;
        groesse = druck_.measure(tabelle).size();
    }
    drucken(element.Datasource.isEmpty() || !element.mit_naechstem ? Zeilenabstand : 0);
}

void Seitenlayout::Bild_zeichnen(const Katalogelement& element, Platz& platz) {
    const QImage bild = Bausteine_.Bild(element);
    const bool abbildung = element.inhalt == Inhalt::Abbildung;
    const double breite = element.Width > 0 ? qMin(element.Width, platz.w) : platz.w;
    const double links = platz.x - (abbildung ? Katalogelement::Bildversatz : 0);

    PrintSettings& schrift = druck_.settings;
    Schrift_Lesen("Arial,8", schrift);
    schrift.alignment = Qt::AlignHCenter;
    schrift.marginLeft = links;
    schrift.marginRight = druck_.pageWidth() - links - breite;
    const QString titel = abbildung ? QFileInfo(element.Datasource).completeBaseName() : QString();
    const double titelhoehe = titel.isEmpty() ? 0 : druck_.measure(titel).height() + Bildtitel;

    const double hoehe = element.Height > 0 ? element.Height : Rest(Anfang_) - titelhoehe;
    const QSizeF groesse =
        bild.isNull() ? QSizeF(0, 0) : QSizeF(bild.size()).scaled(breite, hoehe, Qt::KeepAspectRatio);
    if (!im_Kopf_ && groesse.height() + titelhoehe > Rest(platz.y)) {
        if (am_Anfang(platz))
            platz.y = Anfang_;
        else
            neues_Blatt(platz);
    }
    if (abbildung && (hier_ == 0 || Seite_[hier_ - 1].inhalt != element.inhalt))
        neben_Bild_ = platz.y;
    QRectF ort({links, platz.y}, groesse);
    if (groesse.width() > groesse.height())
        ort.translate((breite - groesse.width()) / 2, 0);
    merken(ort);
    druck_.picture(bild, ort);
    platz.y += element.Height > 0 ? element.Height : groesse.height();
    if (!titel.isEmpty()) {
        const double mindestens = druck_.columnWidths({titel}).first();
        druck_.textBox(titel, ort.left(), platz.y + Bildtitel / 2,
                       qMin(qMax(ort.width(), mindestens), breite));
    }
    platz.y += titelhoehe;
}
