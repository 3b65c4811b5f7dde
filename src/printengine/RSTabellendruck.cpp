#include "printengine/RSTabellendruck.h"

#include "database/Lesen.h"
#include "documents/Position.h"
#include "platform/text/Case.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "printengine/Katalogtexte.h"
#include "printengine/Tabellendruck.h"
#include "shell/cVorgangsnummer.h"

namespace {

/// Tables without this column have positions only.
Postyp Typ(const Recordset& zeile) {
    return Postyp(Feldwert(zeile, "Postyp").wholeOr(int(Postyp::Position)));
}

/// Something that stands between the rows, with the settings that it is printed with.
struct Block {
    PrintTable tabelle;
    PrintSettings form;
};

class Positionstabelle {
public:
    Positionstabelle(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     const Recordset& rs, Positionsdruck typ)
        : druck_(druck), layout_(layout), felder_(felder), rs_(rs), typ_(typ),
          tabelle_(druck, layout, felder,
                   typ == Positionsdruck::Ausfuehrlich ? Tabellendruck::Baender : Tabellendruck::Liste) {
        if (typ == Positionsdruck::Ausfuehrlich)
            katalogtexte_ = Katalogtexte_von(rs);
    }

    void Titel_merken();
    void Position(double Bottomspace);
    /// Titles that no position follows.
    void letzte_Titel(double Bottomspace);
    /// What the amounts since the last title come to.
    void Zwischensumme();

private:
    struct Zellen {
        QStringList Zeile;
        QStringList weitere; ///< those behind a long text stand at its end
    };
    QStringList Summenzellen() const; ///< none before a group has had a position
    Zellen Zellen_lesen();
    Value Wert(const cFeld& feld) const;
    Value Rechnungsnummer() const;
    QString Zelle(const cFeld& feld, const Value& wert, bool ganzzahlig);
    QString Langbeschreibung(const cFeld& feld, const Value& wert) const;

    QList<Block> Titel();
    QList<Block> Aufpreis();
    double Hoehe(const QList<Block>& bloecke) const;
    void drucken(const QList<Block>& bloecke) const;

    struct Beschreibung {
        QList<Block> Text;
        QImage Bild;
        QSizeF Bildgroesse{0, 0};
        double Hoehe = 0;
    };
    Beschreibung Beschreibung_setzen() const;
    void drucken(const Beschreibung& beschreibung);

    bool optional() const { return Typ(rs_) == Postyp::Option; }
    bool Langposition() const { return Feldwert(rs_, "LP").wholeOr(0) != 0; }

    cl_PrintV& druck_;
    const Dokumentlayout_Werte& layout_;
    const cFeldliste& felder_;
    const Recordset& rs_;
    const Positionsdruck typ_;
    Tabellendruck tabelle_;
    QHash<qint64, Katalogtext> katalogtexte_; ///< by article, for detailed quotations

    struct Gruppe {
        QString Text, Langtext;
    };
    QList<Gruppe> Gruppen_; ///< their titles wait for the next position
    int Laufnummer_ = 0;
    ::Position Ersetzte_; ///< the last one below this title that was not optional
    /// In hundredths, by column; from the first title on.
    std::optional<QHash<QString, qint64>> Gruppensummen_;
};

void Positionstabelle::Titel_merken() {
    Zwischensumme();
    Gruppensummen_.emplace();
    Ersetzte_ = {};
    const QString titel = Feldwert(rs_, "Titel").text().trimmed();
    Gruppen_.append({(titel.isEmpty() ? titel : titel + " - ") + Feldwert(rs_, "Kurztext").text(),
                     Langposition() ? Feldwert(rs_, "LANG").text() : QString()});
}

QStringList Positionstabelle::Summenzellen() const {
    if (!Gruppensummen_ || Gruppensummen_->isEmpty())
        return {};
    QStringList zellen;
    for (const cFeld& feld : tabelle_.Spalten())
        zellen << (feld.PrintByFlag1 ? Betragstext(Gruppensummen_->value(feld.Feldname))
                   : feld.VarCol     ? "Zwischensumme:"
                                     : "");
    return zellen;
}

void Positionstabelle::Zwischensumme() {
    const QStringList zellen = Summenzellen();
    if (zellen.isEmpty())
        return;
    const QFont schrift = tabelle_.Schrift;
    tabelle_.Schrift.setBold(true);
    tabelle_.Platz_schaffen(tabelle_.Hoehe(zellen));
    tabelle_.Zeile(zellen);
    tabelle_.Schrift = schrift;
    Gruppensummen_->clear();
}

/// As the customer has it on the invoice. What was typed in place of the stored number stays.
Value Positionstabelle::Rechnungsnummer() const {
    const Value gespeichert = rs_["Matchcode"], nummer = Feldwert(rs_, "RNummer"),
                gutschrift = Feldwert(rs_, "GNummer");
    if (nummer.isNull() || text::toNumber(gespeichert.text()) != nummer.number())
        return gespeichert;
    if (!gutschrift.isNull())
        return gutschrift;
    cVorgangsnummer rechnung = Nummer_Rechnung;
    rechnung.setDatum(rs_["RDatum"]);
    rechnung.setValue(int(nummer.whole()));
    return rechnung.FormatedNumber();
}

Value Positionstabelle::Wert(const cFeld& feld) const {
    if (typ_ == Positionsdruck::Mahnung && text::same(feld.Feldname, u"Matchcode"))
        return Rechnungsnummer();
    const Value wert = rs_[feld.Feldname];
    const bool gesamt = text::same(feld.Feldname, u"Preis3") || text::same(feld.Feldname, u"Preis4");
    if (!gesamt || wert.isEmpty() || rs_.fieldIndex("Menge") < 0)
        return wert;
    return Zeilenbetrag(wert.whole(), rs_["Menge"].numberOr(0));
}

QString Positionstabelle::Zelle(const cFeld& feld, const Value& wert, bool ganzzahlig) {
    if (optional() && ganzzahlig)
        return "Opt.";
    if (optional() && feld.Feldname.startsWith("Preis", Qt::CaseInsensitive))
        return "- ";
    const bool nummer = text::same(feld.Feldname, u"nn") || text::same(feld.Feldname, u"Pos");
    if (ganzzahlig && nummer && typ_ != Positionsdruck::Mahnung)
        return QString::number(++Laufnummer_);
    if (feld.PrintByFlag1) {
        if (Gruppensummen_)
            (*Gruppensummen_)[feld.Feldname] += wert.wholeOr(0);
        if (wert.wholeOr(0) == 0)
            return {};
    }
    if (feld.Formatstring.isEmpty())
        return wert.text();
    if (feld.Faktor == 1 || wert.isEmpty())
        return text::format(wert, feld.Formatstring);
    const bool betrag = feld.Faktor == 100; // old ones are "1234.5"
    return text::format((betrag ? double(wert.whole()) : wert.number()) / feld.Faktor, feld.Formatstring);
}

/// A long position's description: the short text as the table has it, below it the plain long text. Empty
/// without one, or when no hidden column belongs to this one.
QString Positionstabelle::Langbeschreibung(const cFeld& feld, const Value& wert) const {
    if (typ_ == Positionsdruck::Ausfuehrlich || !Langposition() || !feld.VarCol)
        return {};
    for (const cFeld& lang : felder_) {
        if (!lang.PrintByFlag2 || lang.Header != feld.Header)
            continue;
        const QString kurztext = wert.text();
        const QString langtext = RichText::fromRtf(rs_[lang.Feldname].text()).plainText().trimmed();
        if (langtext.isEmpty())
            return {};
        const QFont& font = layout_.TabFont[1];
        RichText text = RichText::fromPlain(kurztext + "\r" + langtext);
        text.select(0, text.length());
        text.setFontName(font.family());
        text.setFontSize(font.pointSizeF());
        text.select(0, int(kurztext.size()));
        text.setBold(font.bold());
        text.setItalic(font.italic());
        text.setUnderline(font.underline());
        return text.rtf();
    }
    return {};
}

Positionstabelle::Zellen Positionstabelle::Zellen_lesen() {
    Zellen zellen;
    for (const cFeld& feld : tabelle_.Spalten()) {
        const int spalte = rs_.fieldIndex(feld.Feldname);
        const Value wert = Wert(feld);
        const QString lang = Langbeschreibung(feld, wert);
        QStringList& ziel = zellen.weitere.isEmpty() ? zellen.Zeile : zellen.weitere;
        if (lang.isEmpty()) {
            ziel << Zelle(feld, wert, rs_.fields()[spalte].type == FieldType::Integer);
        } else {
            zellen.Zeile << lang;
            zellen.weitere = QStringList(zellen.Zeile.size(), QString());
        }
    }
    return zellen;
}

/// Begins where the texts of the positions begin: behind their numbers and quantities.
QList<Block> Positionstabelle::Titel() {
    double einzug = 0;
    for (const cFeld& feld : tabelle_.Spalten()) {
        if (!QStringList{"nn", "Nummer", "Menge", "ME"}.contains(feld.Feldname, Qt::CaseInsensitive))
            break;
        einzug += feld.width;
    }
    const QList<PrintTable::Column> spalten{{einzug}, {druck_.textWidth() - einzug}};
    PrintSettings fett = druck_.settings;
    fett.setFont(layout_.TabFont[1]);
    PrintSettings normal = fett;
    fett.bold = true;
    fett.spaceBefore = 100;
    normal.bold = false;
    normal.spaceBefore = 0;
    QList<Block> titel;
    for (const Gruppe& gruppe : std::exchange(Gruppen_, {})) {
        if (!gruppe.Text.isEmpty())
            titel.append({{spalten, {{"", gruppe.Text}}}, fett});
        if (!gruppe.Langtext.isEmpty())
            titel.append({{spalten, {{"", gruppe.Langtext}}}, normal});
    }
    return titel;
}

/// What an optional position would cost more than the one that it replaces.
QList<Block> Positionstabelle::Aufpreis() {
    if (felder_.Position("Preis4") < 0)
        return {};
    const ::Position diese{.Menge = Feldwert(rs_, "Menge").numberOr(0), .Liste = rs_["Preis4"].wholeOr(0)};
    if (!optional()) {
        Ersetzte_ = diese;
        return {};
    }
    constexpr double Betragsbreite = 1400;
    const qint64 mehr = diese.Aufpreis(Ersetzte_);
    PrintSettings form = druck_.settings;
    form.setFont(layout_.TabFont[1]);
    form.spaceBefore = 50;
    return {{{{{druck_.textWidth() - Betragsbreite, Qt::AlignRight}, {Betragsbreite, Qt::AlignRight}},
              {{mehr < 0 ? "Minderpreis:" : "Aufpreis:", Betragstext(mehr)}}},
             form}};
}

double Positionstabelle::Hoehe(const QList<Block>& bloecke) const {
    const PrintSettings vorher = druck_.settings;
    double hoehe = 0;
    for (const Block& block : bloecke) {
        druck_.settings = block.form;
        hoehe += druck_.measure(block.tabelle).height();
    }
    druck_.settings = vorher;
    return hoehe;
}

void Positionstabelle::drucken(const QList<Block>& bloecke) const {
    const PrintSettings vorher = druck_.settings;
    for (const Block& block : bloecke) {
        druck_.settings = block.form;
        druck_.table(block.tabelle);
    }
    druck_.settings = vorher;
}

constexpr double Abstand_Beschreibung = 100; ///< above and below

/// The picture below the narrow columns on the left, the text beside it.
Positionstabelle::Beschreibung Positionstabelle::Beschreibung_setzen() const {
    Beschreibung beschreibung;
    if (typ_ != Positionsdruck::Ausfuehrlich)
        return beschreibung;
    const Positionsbeschreibung inhalt =
        Beschreibung_lesen(druck_, rs_, katalogtexte_.value(rs_["A_ID"].wholeOr(0)));
    const double links = tabelle_.Breite_fest();
    double hoehe = 0;
    if (!inhalt.Text.plainText().trimmed().isEmpty()) {
        beschreibung.Text = {
            {{{{links}, {druck_.textWidth() - links}}, {{"", inhalt.Text.rtf()}}}, druck_.settings}};
        hoehe = Hoehe(beschreibung.Text);
    }
    if (!inhalt.Bild.isNull()) {
        const double breite = 0.9 * links;
        beschreibung.Bild = inhalt.Bild;
        beschreibung.Bildgroesse =
            QSizeF(inhalt.Bild.size()).scaled({breite, qMax(breite, hoehe)}, Qt::KeepAspectRatio);
        hoehe = qMax(hoehe, beschreibung.Bildgroesse.height());
    }
    if (hoehe > 0)
        beschreibung.Hoehe = hoehe + 2 * Abstand_Beschreibung;
    return beschreibung;
}

void Positionstabelle::drucken(const Beschreibung& beschreibung) {
    if (beschreibung.Hoehe == 0)
        return;
    druck_.y += Abstand_Beschreibung;
    tabelle_.Platz_schaffen(beschreibung.Bildgroesse.height());
    const int seite = druck_.pageCount();
    const QPointF ort(druck_.settings.marginLeft + 0.05 * tabelle_.Breite_fest(), druck_.y);
    const QRectF bild(ort, beschreibung.Bildgroesse);
    druck_.picture(beschreibung.Bild, bild);
    drucken(beschreibung.Text);
    if (druck_.pageCount() == seite)
        druck_.y = qMax(druck_.y, bild.bottom());
    druck_.y += Abstand_Beschreibung;
}

void Positionstabelle::Position(double Bottomspace) {
    const Zellen zellen = Zellen_lesen();
    const QList<Block> titel = Titel(), aufpreis = Aufpreis();
    const Beschreibung beschreibung = Beschreibung_setzen();
    if (const QStringList summe = Summenzellen(); Bottomspace > 0 && !summe.isEmpty())
        Bottomspace += tabelle_.Hoehe(summe);
    tabelle_.Platz_schaffen(
        Hoehe(titel) + tabelle_.Hoehe(zellen.Zeile) + Hoehe(aufpreis) + beschreibung.Hoehe, Bottomspace);
    drucken(titel);
    tabelle_.Zeile(zellen.Zeile);
    if (!zellen.weitere.isEmpty())
        tabelle_.Zeile_ergaenzen(zellen.weitere);
    drucken(aufpreis);
    drucken(beschreibung);
}

void Positionstabelle::letzte_Titel(double Bottomspace) {
    const QList<Block> titel = Titel();
    if (titel.isEmpty())
        return;
    tabelle_.Platz_schaffen(Hoehe(titel), Bottomspace);
    drucken(titel);
}

} // namespace

void RSTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& positionen, Positionsdruck typ, double Bottomspace) {
    const auto istTitel = [&] { return Typ(positionen) == Postyp::Titel; };
    Positionstabelle tabelle(druck, layout, felder, positionen, typ);
    while (positionen.next()) {
        if (istTitel())
            tabelle.Titel_merken();
        else
            tabelle.Position(positionen.row() == positionen.rowCount() - 1 ? Bottomspace : 0);
    }
    tabelle.letzte_Titel(Bottomspace);
    tabelle.Zwischensumme();
}
