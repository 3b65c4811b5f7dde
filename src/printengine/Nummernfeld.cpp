#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "platform/text/Dates.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "printengine/Kopfblock.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"
#include "shell/cVorgangsnummer.h"

namespace {

QString Datumstext(const Value& datum) {
    return text::format(datum, u"dd.mm.yyyy");
}

QString Monatsname(int monat, bool kurz) {
    static const QStringList lang = {"Januar", "Februar", "März",      "April",   "Mai",      "Juni",
                                     "Juli",   "August",  "September", "Oktober", "November", "Dezember"};
    static const QStringList abgekuerzt = {"Jan.", "Feb.", "März",  "April", "Mai",  "Juni",
                                           "Juli", "Aug.", "Sept.", "Okt.",  "Nov.", "Dez."};
    return (kurz ? abgekuerzt : lang).value(monat - 1);
}

/// The values of one document.
class Kopfwerte {
public:
    Kopfwerte(const Recordset& rs, Beleg Kopftyp, int Variante);

    bool ist(Beleg typ) const { return Kopftyp_ == typ; }
    Value Feld(const char* name) const { return Feldwert(rs_, name); }

    QString Titel() const;
    QString Nummer() const { return istGutschrift() ? Feld("Belegnummer").text() : Nummer_.FormatedNumber(); }
    QString Datum() const;
    QString Bezugsnummer() const;
    QString Bezugsdatum(bool kurz) const;
    QString Kunde() const;
    QString Bearbeiterzeichen(int stellen) const;
    QString letzter_Wert() const;
    bool istGutschrift() const {
        return ist(Beleg::Rechnung) && Feld("Vorgangstyp_id").wholeOr(0) == Art_Gutschrift;
    }
    /// What a credit note corrects, or a cancellation takes back.
    QString Rechnung() const;
    bool Storniert() const { return ist(Beleg::Rechnung) && !Feld("Datum_Storno").isNull(); }

    const Dokumentart::Datenfeld& Art;
    QString Signatur, Dokumentanrede; ///< of the clerk

private:
    /// No day for an old document without one: every other is later.
    QDate Vorgangstag() const { return rs_["Vorgangsdatum"].dateOr({}).date(); }

    const Recordset& rs_;
    const Beleg Kopftyp_;
    const int Variante_;
    cVorgangsnummer Nummer_;
};

Kopfwerte::Kopfwerte(const Recordset& rs, Beleg Kopftyp, int Variante)
    : Art(Dokumentart::von(Kopftyp).Kopf), rs_(rs), Kopftyp_(Kopftyp), Variante_(Variante),
      Nummer_(*Art.Nummer) {
    Nummer_.setDatum(rs["Vorgangsdatum"]);
    Nummer_.setValue(int(rs["Vorgangsnummer"].wholeOr(0)));

    if (const Value id = Feld("Bearbeiter_id"); !id.isNull()) {
        Recordset bearbeiter(oDatenbank->cn,
                             "Select Signatur,Dokumentanrede from Mitarbeiter where Mitarbeiter_id="
                                 + SQL_Zahl(id));
        if (bearbeiter.next()) {
            Signatur = bearbeiter["Signatur"].text();
            Dokumentanrede = bearbeiter["Dokumentanrede"].text();
        }
    }
}

QString Kopfwerte::Titel() const {
    QString titel = "Anschreiben";
    if (ist(Beleg::Planung))
        titel = "Auftrag";
    else if (ist(Beleg::Angebot) || ist(Beleg::Auftrag))
        titel = Variante_ == 3                     ? "Bausatz"
                : Variante_ != 1 && Variante_ != 2 ? titel
                : ist(Beleg::Angebot)              ? "Angebot"
                                                   : "Auftragsbestätigung";
    else if (Variante_ != 0)
        // The document's own kind: "Gutschrift", "Zahlungserinnerung"
        titel = !Feld("Vorgangsart").isEmpty() ? Feld("Vorgangsart").text()
                : !Feld("Header").isEmpty()    ? Feld("Header").text()
                                               : Dokumentart::von(Kopftyp_).Name;
    return Storniert() ? "Storno (" + titel + ")" : titel;
}

/// The number stays as it was written.
QString Kopfwerte::Datum() const {
    cVorgangsnummer nummer = Nummer_;
    if (Storniert())
        nummer.setDatum(Feld("Datum_Storno"));
    return nummer.FormatedDate();
}

QString Kopfwerte::Rechnung() const {
    if (Storniert())
        return (istGutschrift() ? "zu Gutschrift " : "zu Rechnung ") + Nummer() + " vom "
               + Nummer_.FormatedDate();
    if (!istGutschrift() || Feld("Rechnungsdatum").isNull())
        return {};
    cVorgangsnummer rechnung = Nummer_;
    rechnung.setDatum(Feld("Rechnungsdatum"));
    return "zu Rechnung " + rechnung.FormatedNumber() + " vom " + rechnung.FormatedDate();
}

QString Kopfwerte::Bezugsnummer() const {
    const Value nummer = Feld("VNummer");
    if (nummer.isNull())
        return Feld("Bestellangabe").text();
    cVorgangsnummer bezug = *Art.Bezug;
    bezug.setDatum(Feld("vor_Datum"));
    bezug.setValue(int(nummer.whole()));
    return bezug.FormatedNumber();
}

/// Of an order the month in which it is expected to be delivered. New quotations and orders, also those to
/// suppliers, have the day on which they were written there, which says nothing.
QString Kopfwerte::Bezugsdatum(bool kurz) const {
    const Value datum = Feld("vor_Datum");
    const bool Vorschau =
        ist(Beleg::Angebot) || ist(Beleg::Auftrag) || (ist(Beleg::Planung) && Feld("VNummer").isNull());
    if (Vorschau && !datum.isNull() && datum.date().date() <= Vorgangstag())
        return {};
    if (!ist(Beleg::Auftrag) || datum.isNull())
        return Datumstext(datum);
    return Monatsname(datum.date().date().month(), kurz) + " " + text::format(datum, u"yyyy");
}

QString Kopfwerte::Kunde() const {
    const Value nummer = Feld("Kundennummer");
    if (ist(Beleg::Provision))
        return text::format(nummer, u"00000") + "-" + Feld("Suchname").text();
    const QString konto = Feld("Konto").text();
    return text::format(nummer, einstellungen.Kundennummer_Format) + (konto.isEmpty() ? "" : "-" + konto);
}

/// Signature, year, and the selling price in percent of the list price.
QString Kopfwerte::Bearbeiterzeichen(int stellen) const {
    if (Signatur.isEmpty())
        return {};
    const double liste = Feld("VK_Liste").numberOr(0);
    const double verhaeltnis = liste == 0 ? 0 : Feld("VK_Preis").numberOr(0) / liste * 100;
    return Signatur.left(stellen) + "/" + text::format(text::today(), u"yy")
           + text::format(text::toWhole(verhaeltnis), u"000");
}

/// What stands last in pairs.
QString Kopfwerte::letzter_Wert() const {
    if (ist(Beleg::Mahnung) || ist(Beleg::Provision))
        return Signatur;
    if (!ist(Beleg::Rechnung))
        return Bearbeiterzeichen(5);
    if (Storniert() || istGutschrift())
        return {}; // nothing to pay
    const Value faellig = Feld("Datum2");
    const bool spaeter = !faellig.isNull() && faellig.date().date() > Vorgangstag();
    return spaeter ? Datumstext(faellig) : "sofort";
}

/// The box while it grows downwards.
class Kasten {
public:
    Kasten(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const QPointF& ort)
        : druck_(druck), layout_(layout), vorher_(druck.settings), breite_(layout.Breite[1]) {
        druck.settings.marginLeft = ort.x();
        druck.y = oben_ = ort.y();
    }

    void Titel(const QString& titel, Qt::Alignment ausrichtung) {
        druck_.settings.setFont(layout_.NFFont[0]);
        const PrintTable tabelle{{{breite_, ausrichtung}}, {{titel}}};
        if (layout_.NFBackground)
            Rechteck(druck_.measure(tabelle), true);
        druck_.table(tabelle);
        if (layout_.NFBackground)
            druck_.y += 40; // clear of the shading's edge
    }
    /// Values that need more than their half take what the labels leave.
    void Zeilen(const QList<QStringList>& zeilen, const QFont& font) {
        druck_.settings.setFont(font);
        const auto Bedarf = [&](int spalte) {
            QStringList texte;
            for (const QStringList& zeile : zeilen)
                texte << zeile[spalte];
            return std::ranges::max(druck_.columnWidths(texte));
        };
        const double rechts = qMax(breite_ / 2, qMin(Bedarf(1), breite_ - Bedarf(0)));
        druck_.table({{{breite_ - rechts}, {rechts}}, zeilen});
    }
    void Paar(const QStringList& texte, const QFont& font) {
        druck_.settings.setFont(font);
        druck_.table({{{breite_ / 2}, {breite_ / 2, Qt::AlignHCenter}}, {texte}});
    }
    void Zeile(const QString& text, Qt::Alignment ausrichtung = Qt::AlignLeft) {
        druck_.table({{{breite_, ausrichtung}}, {{text}}});
    }
    void Abstand(double abstand) { druck_.y += abstand; }
    void Rahmen() {
        if (layout_.NFTableborder)
            Rechteck({druck_.settings.marginLeft, oben_, breite_, druck_.y - oben_}, false);
    }
    double schliessen() {
        druck_.settings = vorher_;
        return druck_.y - oben_;
    }

private:
    void Rechteck(const QRectF& ort, bool grau) {
        druck_.settings.filled = grau;
        druck_.settings.brushColor = qRgb(192, 192, 192);
        druck_.settings.penWidth = 3;
        druck_.rectangle(ort);
    }

    cl_PrintV& druck_;
    const Dokumentlayout_Werte& layout_;
    const PrintSettings vorher_;
    const double breite_;
    double oben_;
};

/// Of an order whose goods leave the store: those who hand them over sign by hand.
constexpr int Stufe_Auslieferung = 121;

void in_Zeilen(Kasten& kasten, const Kopfwerte& werte, const QFont& font) {
    QList<QStringList> zeilen;
    const auto zeile = [&](const char* titel, const QString& wert) {
        if (*titel && !wert.isEmpty())
            zeilen.append({titel, wert});
    };
    zeile(werte.istGutschrift() ? "Gutschrift-Nr.:" : werte.Art.Nr, werte.Nummer());
    zeile(werte.Art.Datum, werte.Datum());
    zeile(werte.Art.vorDatum, werte.Bezugsdatum(true));
    zeile(werte.Art.Kunde, werte.Kunde());
    zeile(werte.Art.Bestellangabe, werte.Feld("Bestellangabe").text());
    zeile(werte.Art.Bearbeiter, werte.Bearbeiterzeichen(-1));
    if (werte.Feld("Stufe").wholeOr(0) == Stufe_Auslieferung)
        zeilen << QStringList{"", ""} << QStringList{"Lagerist:", ""} << QStringList{"Fahrer:", ""};
    kasten.Zeilen(zeilen, font);
    kasten.Abstand(50);
    kasten.Rahmen();
}

void in_Paaren(Kasten& kasten, const Kopfwerte& werte, const Dokumentlayout_Werte& layout, int Variante) {
    auto paare = werte.Art.Paare;
    if (werte.ist(Beleg::Planung) && (Variante == 3 || Variante == 4))
        paare[1] = {"Lieferung", "Lieferdatum"};
    if (werte.istGutschrift())
        paare[0][0] = "Gutschrift-Nr.";
    const QStringList inhalt[] = {{werte.Nummer(), werte.Datum()},
                                  {werte.Bezugsnummer(), werte.Bezugsdatum(false)},
                                  {werte.Kunde(), werte.letzter_Wert()}};
    for (int i = 0; i < 3; ++i) {
        if (!*paare[i][0] || inhalt[i].join(QString()).isEmpty())
            continue;
        const auto titel = [&](int k) { return inhalt[i][k].isEmpty() ? "" : paare[i][k]; };
        kasten.Paar({titel(0), titel(1)}, layout.NFFont[1]);
        kasten.Paar(inhalt[i], layout.NFFont[2]);
        kasten.Abstand(100);
    }
    kasten.Rahmen();
    if (!werte.Dokumentanrede.isEmpty()) {
        kasten.Abstand(40);
        kasten.Zeile("Bearbeiter: " + werte.Dokumentanrede);
    }
}

} // namespace

double Nummernfeld_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const Recordset& rs,
                           const QPointF& ort, Beleg Kopftyp, int Variante) {
    const Kopfwerte werte(rs, Kopftyp, Variante);
    Kasten kasten(druck, layout, ort);
    const Qt::Alignment ausrichtung = layout.NFLayout ? Qt::AlignHCenter : Qt::AlignLeft;
    kasten.Titel(werte.Titel(), ausrichtung);
    if (const QString rechnung = werte.Rechnung(); !rechnung.isEmpty()) {
        druck.settings.setFont(layout.NFFont[2]);
        kasten.Zeile(rechnung, ausrichtung);
        kasten.Abstand(60);
    }
    if (layout.NFLayout)
        in_Paaren(kasten, werte, layout, Variante);
    else
        in_Zeilen(kasten, werte, layout.NFFont[1]);
    return kasten.schliessen();
}
