#include "shell/Einstellungen.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "platform/text/Value.h"
#include "shell/Dokumentart.h"

Einstellungen einstellungen;

namespace {

const QString Buero = "C:\\"; // where the settings name no folder

QString mitBackslash(const QString& pfad) {
    return pfad.endsWith(u'\\') ? pfad : pfad + "\\";
}

QString Ordner(const QString& abschnitt, const QString& key, const QString& vorgabe) {
    const QString ordner = INI_Lesen(abschnitt, key);
    return mitBackslash(ordner.isEmpty() ? vorgabe : ordner); // "" would be the root of all disks
}

/// As the settings name it, also while a share is missing.
QString Ordner_der_Druckvorlagen() {
    return Ordner("Allgemein", "Druckvorlagen", einstellungen.Pfad_Preisliste + "Abbildungen");
}

bool Ja(const QString& abschnitt, const QString& key) {
    return !INI_Lesen(abschnitt, key, "nein").startsWith(u'N', Qt::CaseInsensitive);
}

void Ordner_laden() {
    Einstellungen& e = einstellungen;
    const QString daten = Ordner("Allgemein", "Datenpfad", Buero);
    e.Pfad_Datenbank = Ordner("Allgemein", "Datenbankpfad", Buero);
    e.Pfad_Systemhaus = INI_Lesen("Allgemein", "Systemhauspfad");
    e.Pfad_Preisliste = Ordner("Allgemein", "Preisliste", daten + "Preisliste");
    const QString laufwerk = e.Pfad_Preisliste.section(u'\\', 0, 0);
    try {
        files::makeFolder(e.Pfad_Preisliste + "Abbildungen");
    } catch (const Error& error) {
        say(error.text());
    }
    e.Pfad_Druckvorlagen = Ordner_der_Druckvorlagen();
    if (!files::folderExists(e.Pfad_Druckvorlagen))
        e.Pfad_Druckvorlagen = "C:\\";
    e.Pfad_Unterlagen = Ordner("Unterlagen", "Pfad", laufwerk + "\\Unterlagen");
    e.Pfad_PDFArchiv = INI_Lesen("PDFArchiv", "Pfad", daten);

    // The resources lie beside the price list in every office that was laid out as usual.
    e.Pfad_Ressourcen = Ordner("Allgemein", "Ressourcen", {});
    const QString preisliste = "Preisliste\\";
    if (e.Pfad_Ressourcen == "\\" && text::same(e.Pfad_Preisliste.right(preisliste.size()), preisliste)) {
        const QString neben = e.Pfad_Preisliste.chopped(preisliste.size()) + "Ressourcen\\";
        if (files::folderExists(neben)) {
            e.Pfad_Ressourcen = neben;
            try {
                INI_Schreiben("Allgemein", "Ressourcen", neben);
            } catch (const Error&) { // settings that only the administrator may change
            }
        }
    }
}

/// Where rates and currencies stand: with the tax rate.
QString Abschnitt_der_Saetze() {
    const bool alt =
        INI_Lesen("Sonstige", "MwSt-Satz").isEmpty() && !INI_Lesen("Rechnung", "MwSt-Satz").isEmpty();
    return alt ? "Rechnung" : "Sonstige";
}

void Zweitwaehrung_laden() {
    Einstellungen& e = einstellungen;
    const QString abschnitt = Abschnitt_der_Saetze();
    e.Zweitwaehrung = INI_Lesen(abschnitt, "ZweitWährung", "EUR");
    const double faktor = text::numberOrZero(INI_Lesen(abschnitt, "ZweitWährungFaktor", "1"));
    e.Zweitwaehrung_Faktor = faktor > 0 ? faktor : text::same(e.Zweitwaehrung, u"EURO") ? 1.95583 : 0;
    if (e.Zweitwaehrung_Faktor == 0) {
        if (!e.Zweitwaehrung.isEmpty() && e.Zweitwaehrung != e.Waehrung)
            say("Angabe des Faktors der Zweitwährung fehlerhaft!\rBis zur Korrektur wird " + e.Zweitwaehrung
                + " nicht gedruckt");
        e.Zweitwaehrung_Faktor = 1;
    }
    if (e.Zweitwaehrung_Faktor == 1)
        e.Zweitwaehrung.clear();
}

/// None for what is no percentage, such as -5.
static std::optional<double> Prozentsatz(const QString& text) {
    const std::optional<double> satz = text::toNumber(text);
    return satz && Range{0, 100}.contains(*satz) ? satz : std::nullopt;
}

void Saetze_laden() {
    Einstellungen& e = einstellungen;
    const QString abschnitt = Abschnitt_der_Saetze(), mwst = INI_Lesen(abschnitt, "MwSt-Satz");
    e.Waehrung = e.Waehrung_Vorgabe = INI_Lesen(abschnitt, "Währung", "EUR");
    Zweitwaehrung_laden();
    e.Filterjahr = INI_Lesen("Rechnung", "Filterjahr");

    e.MwSt_Satz = Prozentsatz(mwst).value_or(19);
    if (!Prozentsatz(mwst))
        say("Angabe des MwSt-Satzes fehlerhaft!\rBis zur Korrektur wird "
            + text::format(e.MwSt_Satz, u"#,##0.0") + " benutzt");
    const auto satz = [&](const QString& key, double vorgabe) {
        return Prozentsatz(INI_Lesen(abschnitt, key)).value_or(vorgabe);
    };
    e.Prov_Liste = satz("Prov_Liste", 20);
    e.Prov_Nachlass = satz("Prov_Nachlass", 50);
    e.Prov_VK = satz("Prov_VK", 0);
}

bool istStandard(const QString& layout) {
    return layout.isEmpty() || layout == "Standard";
}

/// Whole numbers of a page layout, by setting key.
struct Layoutzahl {
    const char* key;
    int Drucklayout::*feld;
};
constexpr Layoutzahl Layoutzahlen[] = {
    {"Kopien", &Drucklayout::Kopien},
    {"PageMarginleft", &Drucklayout::PageMarginleft},
    {"PageMarginright", &Drucklayout::PageMarginright},
    {"PageMarginTop", &Drucklayout::PageMarginTop},
    {"PageMarginBottom", &Drucklayout::PageMarginBottom},
    {"AdrMarginleft", &Drucklayout::AdrMarginleft},
    {"AdrMarginright", &Drucklayout::AdrMarginright},
    {"AdrMarginTop", &Drucklayout::AdrMarginTop},
    {"NumMarginTop", &Drucklayout::NumMarginTop},
};

void Laden_Textdateien() {
    const auto lesen = [](const char* art) {
        for (const char* stelle : {"vor", "nach"})
            if (const QString key = QString(stelle) + art; *art)
                einstellungen.Textdateien[key] = INI_Lesen("Rechnung", key);
    };
    for (const Dokumentart& art : Dokumentart::alle()) {
        lesen(art.Texte);
        for (const Dokumentart::Unterart& unterart : art.Arten)
            lesen(unterart.Texte);
    }
    einstellungen.Titel_Zweitadresse = INI_Lesen("Rechnung", "Titel_Zweitadresse", "Lieferanschrift");
}

} // namespace

void Zweitwaehrung_speichern(const QString& waehrung, const QString& faktor) {
    const QString abschnitt = Abschnitt_der_Saetze();
    INI_Schreiben(abschnitt, "ZweitWährung", waehrung);
    INI_Schreiben(abschnitt, "ZweitWährungFaktor", faktor);
    Zweitwaehrung_laden();
}

QString Textdatei(const QString& key) {
    const QString datei = einstellungen.Textdateien.value(key);
    if (datei.isEmpty() || files::isAbsolute(datei))
        return datei;
    const QString vorhanden = files::join(einstellungen.Pfad_Druckvorlagen, datei);
    return files::fileExists(vorhanden) ? vorhanden : files::join(Ordner_der_Druckvorlagen(), datei);
}

void INI_Laden() {
    for (char16_t laufwerk = u'A'; laufwerk <= u'Z'; ++laufwerk)
        files::mapDrive(laufwerk, INI_Lesen("Laufwerke", QChar(laufwerk)));
    Ordner_laden();
    einstellungen.Preview_Gesamt = Ja("Preisliste", "PreviewGesamt");
    einstellungen.Preview_Register = Ja("Preisliste", "PreviewRegister");
    Saetze_laden();
    Laden_Textdateien();
    einstellungen.Benutzer_Signatur = INI_Lesen("Allgemein", "Signatur");
}

Drucklayout Laden_Drucklayout(const QString& name) {
    const QString abschnitt = istStandard(name) ? "Drucklayout" : name;
    Drucklayout layout;
    for (const auto& [key, feld] : Layoutzahlen)
        layout.*feld = INI_Lesen_Zahl(abschnitt, key, layout.*feld);

    // The default layout always prints where the computer does; a named one may have a printer of its own,
    // but no letterhead.
    layout.FormTop = layout.PageMarginTop;
    if (istStandard(name)) {
        layout.FormLayout = INI_Lesen(abschnitt, "FormLayout");
        layout.FormTop = INI_Lesen_Zahl(abschnitt, "FormTop", layout.FormTop);
    } else {
        layout.Druckername = INI_Lesen(abschnitt, "Druckername");
    }
    return layout;
}

void speichern_Drucklayout(const QString& name, const Drucklayout& layout, const Drucklayout& bisher) {
    Drucklayout jetzt = Laden_Drucklayout(name);
    if (jetzt.Druckername.isEmpty())
        jetzt.Druckername = layout.Druckername; // the default printer as its user saw it
    const bool standard = istStandard(name) || name == "Drucklayout";
    const QString abschnitt = standard ? "Drucklayout" : name;
    const auto schreiben = [&](const QString& key, auto Drucklayout::*feld) {
        const auto& wert = layout.*feld == bisher.*feld ? jetzt.*feld : layout.*feld;
        if (const QString text = Value(wert).text(); INI_Lesen(abschnitt, key) != text)
            INI_Schreiben(abschnitt, key, text);
    };
    if (standard) {
        schreiben("FormLayout", &Drucklayout::FormLayout);
        schreiben("FormTop", &Drucklayout::FormTop);
    } else {
        schreiben("Druckername", &Drucklayout::Druckername);
    }
    for (const auto& [key, feld] : Layoutzahlen)
        schreiben(key, feld);
}
