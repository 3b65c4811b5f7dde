#include "exchange/UGL.h"

#include "exchange/Festfelder.h"
#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/Hinweise.h"

// Columns count from 0 here.

static QString Kopfsatz(const UGL_Kopf& kopf) {
    static const QMap<UGL_Kopf::Art, QString> arten = {
        {UGL_Kopf::Angebot, "AN"}, {UGL_Kopf::Auftrag, "AB"}, {UGL_Kopf::Bestellung, "BE"}};
    const QString nummer = Zahlfeld(kopf.Nummer, 15), heute = text::today().toString("yyyyMMdd");
    return Textfeld("KOP", 23) + arten[kopf.art] + nummer + Textfeld(kopf.Suchname, 50) + nummer + heute
           + "EUR04.00" + Textfeld({}, 40) + heute;
}

static QString Adresssatz(const UGL_Kopf::Lieferanschrift& a) {
    return "ADR" + Textfeld(a.Anschrift1, 30) + Textfeld(a.Anschrift2, 30) + Textfeld(a.Anschrift3, 30)
           + Textfeld(a.Strasse, 30) + Textfeld({}, 3) + Textfeld(a.PLZ.trimmed(), 6) + Textfeld(a.Ort, 30);
}

static QString Positionssatz(const Position& position, int nr, bool bestellung) {
    const QString nummer = Zahlfeld(nr, 10);
    return "POA" + nummer + nummer + Textfeld(position.Nummer, 15) + Mengenfeld(position.Menge, 11)
           + Textfeld(position.Kurztext, 80) + Zahlfeld(position.Liste, 11) + (bestellung ? "1" : "0")
           + Zahlfeld(position.Gesamt(), 11) + Zahlfeld(0, 10) + Textfeld({}, 18) + " H "
           + Textfeld(position.Einheit.isEmpty() ? "St." : position.Einheit, 3) + (bestellung ? "1" : "2")
           + 'B';
}

void UGL_schreiben(const QString& datei, const UGL_Kopf& kopf, const QList<Position>& positionen) {
    QStringList zeilen{Kopfsatz(kopf)};
    if (kopf.Anschrift)
        zeilen << Adresssatz(*kopf.Anschrift);
    int nr = 0;
    for (const Position& position : positionen) {
        if (!position.zaehlt())
            continue;
        try {
            zeilen << Positionssatz(position, ++nr, kopf.art == UGL_Kopf::Bestellung);
        } catch (const Error& fehler) {
            throw Error(QString("Position %1 (%2): ").arg(nr).arg(position.Nummer) + fehler.text());
        }
    }
    files::LineWriter ugl(datei, text::CodePage::Dos850);
    for (const QString& zeile : std::as_const(zeilen))
        ugl.write(zeile);
    ugl.write("END");
    ugl.commit();
}

static void Kopf_pruefen(const QString& zeile) {
    constexpr qsizetype kuerzester = 166;
    bool ist_Zahl = false;
    const int version = zeile.mid(116, 2).trimmed().toInt(&ist_Zahl);
    if (zeile.size() < kuerzester || !zeile.startsWith("KOP") || !ist_Zahl)
        throw Error("Keine gültige UGL-Datei!");
    if (version <= 1)
        throw Error("Falsche UGL-Version; muss mindestens 2.0 sein!");
}

/// The text stands in two lines of 40 characters. One that is full goes on in the second.
static QString Kurztext(const QString& zeile) {
    const QString erste = zeile.mid(49, 40), zweite = zeile.mid(89, 40);
    if (!erste.endsWith(u' '))
        return (erste + zweite).trimmed();
    return (erste.trimmed() + u' ' + zweite.trimmed()).trimmed();
}

static std::optional<qint64> Zahl(const QString& zeile, int von, int breite) {
    bool ist_Zahl = false;
    const qint64 zahl = zeile.mid(von, breite).trimmed().toLongLong(&ist_Zahl);
    return ist_Zahl ? std::optional(zahl) : std::nullopt;
}

/// Of the list price: cable is priced by 100 m. Orders to a supplier say 10, but have the price of one.
static int Preiseinheit(const QString& kopf, const QString& zeile) {
    static const QMap<QChar, int> einheiten = {{u'1', 10}, {u'2', 100}, {u'3', 1000}};
    return kopf.mid(23, 2) == "BE" ? 1 : einheiten.value(zeile[140], 1);
}

static void Position_lesen(const QString& kopf, const QString& zeile, UGL_Inhalt& inhalt) {
    constexpr double Tausendstel = 1000;
    const qint64 tausendstel = Zahl(zeile, 38, 11).value_or(0), betrag = Zahl(zeile, 141, 11).value_or(0);
    const double menge = tausendstel == 0 ? 1 : double(tausendstel) / Tausendstel;
    const qint64 einzeln = text::toWhole(text::roundShown(double(betrag) / menge, 0));
    Position position;
    position.typ = Postyp::Position;
    position.Nummer = zeile.mid(23, 15).trimmed();
    position.Kurztext = Kurztext(zeile);
    position.Menge = menge;
    position.Einheit = zeile.mid(183, 3).trimmed();
    position.Rabtyp = "R";
    position.VK = position.EK = position.Liste = einzeln;
    if (const auto liste = Zahl(zeile, 129, 11); liste && zeile[186] != u'3')
        position.Liste = text::toWhole(text::roundShown(double(*liste) / Preiseinheit(kopf, zeile), 0));
    inhalt.Positionen << position;
    if (position.Gesamt() != betrag)
        inhalt.Abweichungen << QString("%1 %2: %3 statt %4")
                                   .arg(position.Nummer, position.Kurztext, Betragstext(position.Gesamt()),
                                        Betragstext(betrag));
}

UGL_Inhalt UGL_lesen(const QString& datei) {
    constexpr qsizetype kuerzeste_Position = 188;
    UGL_Inhalt inhalt;
    QString kopf;
    for (files::LineReader zeilen(datei, text::CodePage::Dos850); zeilen.next();) {
        QString zeile = zeilen.line();
        zeile.remove(QChar(u'\0'));
        if (kopf.isEmpty())
            Kopf_pruefen(kopf = zeile);
        else if (zeile.startsWith("POA") && zeile.size() >= kuerzeste_Position)
            Position_lesen(kopf, zeile, inhalt);
    }
    if (kopf.isEmpty())
        Kopf_pruefen(kopf);
    return inhalt;
}

bool Export_UGL(const UGL_Kopf& kopf, const QList<Position>& positionen) {
    QString name = kopf.art == UGL_Kopf::Angebot ? "AN" : kopf.art == UGL_Kopf::Auftrag ? "A" : "BE";
    name += text::format(kopf.Nummer, u"000000");
    if (kopf.art == UGL_Kopf::Bestellung)
        name += u'_' + text::format(kopf.Lieferant, u"000");
    QString datei;
    do {
        datei = Dialogs::current().saveFile({.title = "UGL-Dateien speichern unter...",
                                             .name = name + ".ugl",
                                             .filter = "UGL-Dateien (*.ugl)",
                                             .suffix = "ugl"});
        if (datei.isEmpty())
            return false;
    } while (files::fileExists(datei)
             && !ask("Das File '" + datei + "' existiert bereits.\nSoll das File überschrieben werden ?"));
    try {
        UGL_schreiben(datei, kopf, positionen);
    } catch (const Error& fehler) {
        say(fehler.text());
        return false;
    }
    return true;
}

std::optional<QList<Position>> Import_UGL() {
    const QString datei =
        Dialogs::current().openFile({.title = "UGL-Datei öffnen...", .filter = "UGL-Dateien (*.*)"});
    if (datei.isEmpty())
        return {};
    try {
        const UGL_Inhalt inhalt = UGL_lesen(datei);
        if (!inhalt.Abweichungen.isEmpty())
            Hinweise_zeigen(QStringList("Durch gerundete Einzelpreise ändern sich Beträge:")
                            + inhalt.Abweichungen);
        return inhalt.Positionen;
    } catch (const Error& fehler) {
        say(fehler.text());
        return {};
    }
}
