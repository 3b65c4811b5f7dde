#include "exchange/Preislistenimport.h"

#include "database/Datenbankkopien.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "exchange/Altbestand.h"
#include "exchange/Artikelimport.h"
#include "exchange/Bausteinbilder.h"
#include "exchange/Fragemodus.h"
#include "exchange/Seitenimport.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "shell/Einstellungen.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"

namespace {

/// The stock that is replaced.
struct Bestand {
    qint64 hersteller = 0;
    QString name;
    QString Pref() const { return name == u"Sonstige" ? name : QString(); }
};

/// "" stands for what there is none of.
struct Dateien {
    QString preisliste = {}, artikelstamm = {}, fragemodus = {};
    QString bilder_von = {}, bilder_nach = {};
};

std::optional<Bestand> Bestand_aus(const QString& voreinstellung) {
    bool ist_Zahl = false;
    const Bestand bestand{voreinstellung.section(u'-', 0, 0).trimmed().toInt(&ist_Zahl),
                          voreinstellung.section(u'-', 1).trimmed()};
    return ist_Zahl && bestand.hersteller > 0 ? std::optional(bestand) : std::nullopt;
}

/// Reads the whole file, so that nothing is deleted for one that is broken.
XMLImport::Umfang gepruefte_Datei(const QString& pfad, const QStringList& erwartet) {
    showStep("Die Datei wird geprüft ...");
    XMLImport::Umfang datei = XMLImport::pruefen(pfad);
    if (!erwartet.contains(datei.Wurzel.Name, Qt::CaseInsensitive))
        throw Error(
            QString("Die XML-Datei '%1' enthält nicht das Element '%2'!").arg(pfad, erwartet.first()));
    return datei;
}

bool fortsetzen(const QString& frage) {
    return ask(frage + "\nFortsetzen ?");
}

/// What the user decides on: whose articles the file changes, and what becomes of the price list.
QString Folgen(const Bestand& bestand, std::optional<int> neue_Seiten) {
    Connection& cn = oDatenbank->cn;
    const QString artikel =
        QString("\n\nDer Hersteller '%1' hat hier %2 Artikel. Alle Artikel der Datei werden ihm zugeordnet. "
                "Texte, Preise und Teile, die Sie an ihnen geändert haben, werden ersetzt.")
            .arg(bestand.name)
            .arg(SQL_Anzahl(cn, "Artikel", "Hersteller_id=" + SQL_Zahl(bestand.hersteller)));
    if (!neue_Seiten)
        return artikel + "\nDie Datei bringt nur Artikel, keine Seiten der Preisliste.";
    return artikel + " Seine übrigen Artikel werden gelöscht oder, wenn sie verwendet werden, Auslaufartikel."
           + QString("\n\nDie Preisliste%1 wird ganz ersetzt, auch die Seiten anderer Hersteller.\n"
                     "Seiten bisher: %2, künftig: %3.")
                 .arg(bestand.Pref().isEmpty() ? QString() : " '" + bestand.Pref() + u'\'')
                 .arg(SQL_Anzahl(cn, "adp_Struktur", Alte_Seiten::Bedingung(bestand.Pref())))
                 .arg(*neue_Seiten)
           + (bestand.Pref().isEmpty()
                  ? ""
                  : "\nDie Seiten kommen nur mit einem anderen Hersteller in die aktuelle Preisliste. "
                    "Fehlt er, legen Sie ihn unter „Einstellungen“, „Kriterien und allg. Daten“ an und "
                    "öffnen „Import“ neu.")
           + (cn.dialect() == Dialect::Embedded
                  ? "\nDer jetzige Stand der Datenbank wird vorher aufbewahrt."
                  : "\nAuf einem Server wird der jetzige Stand nicht aufbewahrt.");
}

bool Bestand_bestaetigen(const QString& pfad, const QString& hersteller, const Bestand& bestand,
                         std::optional<int> neue_Seiten) {
    const QString folgen = Folgen(bestand, neue_Seiten);
    if (hersteller.isEmpty())
        return fortsetzen("Die ausgewählte XML-Datei '" + pfad
                          + "'\nenthält kein Herstellerattribut zur Überprüfung des Bestandsnamens!"
                          + folgen);
    if (hersteller == bestand.name)
        return fortsetzen("Der Import der ausgewählten XML-Datei '" + pfad + "'\nerfolgt in Bestand '"
                          + hersteller + "'" + folgen);
    return fortsetzen("Das Herstellerattribut '" + hersteller + "' in der XML-Datei '" + pfad
                      + "'\nstimmt nicht mit der Voreinstellung '" + bestand.name + "' überein!" + folgen);
}

/// Looks for what lies beside the file; empty when the user gave up because something is missing.
std::optional<Dateien> Dateien_neben(const QString& pfad) {
    constexpr qsizetype Endung = 4;
    const QString name = pfad.chopped(qMin(Endung, pfad.size()));
    Dateien dateien{.preisliste = pfad,
                    .artikelstamm = name + "_Artikelstamm.xml",
                    .fragemodus = name + "_Fragemodus.xml",
                    .bilder_von = name,
                    .bilder_nach = files::join(einstellungen.Pfad_Preisliste, "Bausteine")};
    if (!files::folderExists(dateien.bilder_von)) {
        if (!fortsetzen("Das Verzeichnis der Bildbausteine '" + dateien.bilder_von
                        + "'\nwurde nicht gefunden!"))
            return {};
        dateien.bilder_von.clear();
    }
    if (!files::folderExists(dateien.bilder_nach)) {
        if (!fortsetzen("Das Zielverzeichnis für Bildbausteine '" + dateien.bilder_nach
                        + "'\nwurde nicht gefunden!"))
            return {};
        dateien.bilder_nach.clear();
    }
    if (!files::fileExists(dateien.artikelstamm)) {
        if (!ask("Die XML-Datei '" + dateien.artikelstamm
                 + "'\nwurde nicht gefunden!\nImport ohne Artikelstamm fortsetzen ?"))
            return {};
        dateien.artikelstamm.clear();
    }
    if (!files::fileExists(dateien.fragemodus)
        || (SQL_Anzahl(oDatenbank->cn, "AST_Frage") + SQL_Anzahl(oDatenbank->cn, "Ast_Zubehör_A") > 0
            && !ask("Neben der Datei liegt auch Auswahlwissen.\rSoll es alle Fragen und alles Zubehör "
                    "ersetzen, die es hier gibt ?")))
        dateien.fragemodus.clear();
    return dateien;
}

/// Positions of documents whose article is gone get the one that has their number. Others keep theirs, which
/// may have another number by now.
void Positionen_verknuepfen() {
    for (const QString tabelle : {"Vorgang_pos", "Rechnung_pos"})
        oDatenbank->cn.execute(
            QString("Update %1 set Artikel_id=(Select min(A.Artikel_id) from Artikel as A where "
                    "A.Matchcode=%1.Matchcode) where exists (Select * from Artikel as A where "
                    "A.Matchcode=%1.Matchcode) and not exists (Select * from Artikel as A where "
                    "A.Artikel_id=%1.Artikel_id)")
                .arg(tabelle));
}

struct Ergebnis {
    QString Stand_davor; ///< where it is kept
    QStringList bilder, hinweise;
    Loeschergebnis alte_Artikel;
};

void Artikelstamm_importieren(const QString& pfad, const Bestand& bestand, Ergebnis& ergebnis) {
    constexpr int Pause = 100; // records between two paintings
    Artikelimport import(bestand.hersteller);
    const std::pair<const char*, void (Artikelimport::*)(const XMLSatz&)> schritte[] = {
        {"Die Artikel werden eingelesen", &Artikelimport::Import_Artikel},
        {"Ihre Bestandteile werden eingelesen", &Artikelimport::Import_Positionen}};
    for (const auto& [was, schritt] : schritte) {
        int anzahl = 0;
        for (XMLImport datei(pfad); datei.next();) {
            if (anzahl++ % Pause == 0)
                showStep(QString("%1: %2 ...").arg(was).arg(anzahl));
            try {
                (import.*schritt)(datei.Satz());
            } catch (const DataError& fehler) {
                if (fehler.number() == DataError::Lost || fehler.number() == DataError::Timeout)
                    throw;
                throw Error("Artikel " + datei.Satz().Wert(u"LeistNr") + ": " + fehler.text());
            }
        }
    }
    import.Listenpreise_beibehalten();
    ergebnis.bilder << import.Bilder;
    ergebnis.hinweise << import.Fehlende_Teile;
    QStringList& ausgelassene = import.Ausgelassene;
    if (ausgelassene.isEmpty())
        return;
    ergebnis.hinweise << QString("%1 Datensätze ohne brauchbare Artikelnummer oder mit ungültigen Zahlen "
                                 "wurden ausgelassen!")
                             .arg(ausgelassene.size());
    ausgelassene.removeAll(QString());
    ausgelassene.removeDuplicates();
    for (const QString& nummer : std::as_const(ausgelassene))
        ergebnis.hinweise << "Ausgelassen: " + nummer;
}

void Seiten_importieren(const QString& pfad, const Bestand& bestand, Ergebnis& ergebnis) {
    Seitenimport import(bestand.Pref());
    for (XMLImport datei(pfad); datei.next();) {
        showStep(QString("Die Seiten der Preisliste werden eingelesen: %1 ...").arg(import.Seiten + 1));
        import.Import_Preisliste(datei.Satz());
    }
    if (import.Seiten == 0)
        throw Error("Keine Seite der Preisliste kann importiert werden. Es wurde nichts geändert.");
    ergebnis.bilder << import.Bilder;
    ergebnis.hinweise << import.Hinweise;
}

Ergebnis importieren(const Dateien& dateien, const Bestand& bestand) {
    const BusyPointer busy;
    Ergebnis ergebnis;
    ergebnis.Stand_davor = Stand_aufbewahren();
    const LongCommand geduld(oDatenbank->cn);
    Transaction alles(oDatenbank->cn, Locks::Articles);
    const bool mit_Artikeln = !dateien.artikelstamm.isEmpty();
    std::optional<Alte_Seiten> alte_Seiten;
    std::optional<Alte_Artikel> alte_Artikel;
    if (!dateien.preisliste.isEmpty()) {
        alte_Seiten.emplace(bestand.Pref());
        if (mit_Artikeln)
            alte_Artikel.emplace(bestand.hersteller);
    }
    if (mit_Artikeln)
        Artikelstamm_importieren(dateien.artikelstamm, bestand, ergebnis);
    if (alte_Seiten)
        Seiten_importieren(dateien.preisliste, bestand, ergebnis);
    showStep("Die neuen Artikel werden mit Vorgängen und Auswahlwissen verknüpft ...");
    Registertexte_nachtragen();
    alles.lockDocuments(); // whose positions follow, and which keep articles from being deleted
    Positionen_verknuepfen();
    if (alte_Seiten)
        alte_Seiten->Wissen_uebertragen();
    if (alte_Artikel)
        ergebnis.alte_Artikel = alte_Artikel->aufgeben();
    if (!dateien.fragemodus.isEmpty())
        Lesen_XML_Fragemodus(dateien.fragemodus);
    alles.commit();
    showStep("Die Abbildungen werden kopiert ...");
    if (!dateien.bilder_von.isEmpty() && !dateien.bilder_nach.isEmpty())
        ergebnis.hinweise << Bilder_kopieren(ergebnis.bilder, dateien.bilder_von, dateien.bilder_nach, true);
    return ergebnis;
}

} // namespace

bool Import_XML_Preislistenbestand(const QString& pfad, const QString& voreinstellung) {
    const std::optional<Bestand> bestand = Bestand_aus(voreinstellung);
    if (!bestand) {
        say("Bitte einen Hersteller auswählen!");
        return false;
    }
    const XMLImport::Umfang datei = gepruefte_Datei(pfad, {"Preisliste", "Artikelstamm"});
    const bool nurArtikelstamm = text::same(datei.Wurzel.Name, u"Artikelstamm");
    if (!Bestand_bestaetigen(pfad, datei.Wurzel.Attribut("Hersteller"), *bestand,
                             nurArtikelstamm ? std::nullopt : std::optional(datei.Saetze)))
        return false;
    const std::optional<Dateien> dateien =
        nurArtikelstamm ? Dateien{.artikelstamm = pfad} : Dateien_neben(pfad);
    if (!dateien)
        return false;
    if (!nurArtikelstamm && !dateien->artikelstamm.isEmpty())
        gepruefte_Datei(dateien->artikelstamm, {"Artikelstamm"});
    if (!dateien->fragemodus.isEmpty())
        gepruefte_Datei(dateien->fragemodus, {"FrageModus"});

    const Ergebnis ergebnis = importieren(*dateien, *bestand);
    Hinweise_zeigen(ergebnis.hinweise);
    const Loeschergebnis& alte = ergebnis.alte_Artikel;
    say("Import erfolgreich beendet"
        + (alte.geloescht + alte.ausgelaufen > 0 ? "\n\n" + alte.Meldung() : QString())
        + Kopie_genannt(ergebnis.Stand_davor));
    return true;
}
