#include "exchange/Preislistenimport.h"

#include "database/cl_Datenbank.h"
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
XMLSatz gepruefte_Wurzel(const QString& pfad, const QStringList& erwartet) {
    XMLSatz wurzel = XMLImport::pruefen(pfad);
    if (!erwartet.contains(wurzel.Name, Qt::CaseInsensitive))
        throw Error(
            QString("Die XML-Datei '%1' enthält nicht das Element '%2'!").arg(pfad, erwartet.first()));
    return wurzel;
}

bool fortsetzen(const QString& frage) {
    return ask(frage + "\nFortsetzen ?");
}

bool Bestand_bestaetigen(const QString& pfad, const QString& hersteller, const Bestand& bestand) {
    if (hersteller.isEmpty())
        return fortsetzen("Die ausgewählte XML-Datei '" + pfad
                          + "'\nenthält kein Herstellerattribut zur Überprüfung des Bestandsnamens!");
    if (hersteller == bestand.name)
        return fortsetzen("Der Import der ausgewählten XML-Datei '" + pfad + "'\nerfolgt in Bestand '"
                          + hersteller + "'");
    return fortsetzen("Das Herstellerattribut '" + hersteller + "' in der XML-Datei '" + pfad
                      + "'\nstimmt nicht mit der Voreinstellung '" + bestand.name + "' überein!");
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
    if (!files::fileExists(dateien.fragemodus))
        dateien.fragemodus.clear();
    return dateien;
}

void Verwaiste_loeschen(const QString& tabelle, const QString& spalte, const QString& ziel,
                        const QString& key) {
    oDatenbank->cn.execute(
        QString("Delete from %1 where %2<>0 and not exists (Select * from %3 where %3.%4=%1.%2)")
            .arg(tabelle, spalte, ziel, key));
}

void Preisliste_loeschen(const Bestand& bestand) {
    for (const char* tabelle : {"adp_Struktur", "adp_register"})
        oDatenbank->cn.execute("Delete from " + QString(tabelle) + " where Pref"
                               + (bestand.Pref().isEmpty() ? " is Null" : u'=' + SQL_Text(bestand.Pref())));
    for (const char* tabelle : {"adp_S_Text", "adp_S_Item", "adp_S_Itemtext"})
        Verwaiste_loeschen(tabelle, "Struktur_ID", "adp_Struktur", "Struktur_ID");
}

/// The manufacturer's articles of before. Those that come again keep their keys, so that whatever refers to
/// them stays in order, and all that the files do not tell; the others go.
class Alte_Artikel {
public:
    explicit Alte_Artikel(const Bestand& bestand)
        : hersteller_(SQL_Zahl(bestand.hersteller)), alte_(SQL_Zahl(-bestand.hersteller)) {
        oDatenbank->cn.execute("Update Artikel set Hersteller_id=" + alte_
                               + ",Auslauf_Artikel=0 where Hersteller_id=" + hersteller_);
        oDatenbank->cn.execute("Update Artikel set Hersteller_id=0 where Hersteller_id is Null");
    }
    void loeschen() const {
        // A page may show articles that no article master tells of.
        oDatenbank->cn.execute(
            "Delete from Artikel where Hersteller_id=" + alte_
            + " and not exists (Select * from adp_S_Item as SI where SI.Item_ID=Artikel.Artikel_id)");
        oDatenbank->cn.execute("Update Artikel set Hersteller_id=" + hersteller_
                               + " where Hersteller_id=" + alte_);
        for (const char* tabelle : {"adp_S_Item", "adp_S_Itemtext"})
            Verwaiste_loeschen(tabelle, "Item_ID", "Artikel", "Artikel_id");
        for (const char* tabelle : {"Ast_A_A", "ast_Datanorm"})
            Verwaiste_loeschen(tabelle, "Artikel_id", "Artikel", "Artikel_id");
    }

private:
    QString hersteller_, alte_;
};

void Registertexte_nachtragen() {
    Connection& cn = oDatenbank->cn;
    for (Recordset seite(cn, "Select Struktur_ID,Reg,Kapitel,Seite from adp_Struktur where Register is Null "
                             "and Reg is not Null");
         seite.next();)
        cn.execute("Update adp_Struktur set Register="
                   + SQL_Text(seite[1].text() + u'.' + seite[2].text() + u'.' + seite[3].text())
                   + " where Struktur_ID=" + SQL_Zahl(seite[0]));
    for (Recordset reg(cn, "Select Reg_ID,Reg,Kapitel from adp_register where Register is Null and Reg is "
                           "not Null");
         reg.next();)
        cn.execute("Update adp_register set Register="
                   + SQL_Text(reg[1].text() + (reg[2].wholeOr(0) > 0 ? u'.' + reg[2].text() : QString()))
                   + " where Reg_ID=" + SQL_Zahl(reg[0]));
}

/// Positions of documents follow the articles by their numbers.
void Positionen_verknuepfen() {
    for (const QString tabelle : {"Vorgang_pos", "Rechnung_pos"})
        oDatenbank->cn.execute(QString("Update %1 set Artikel_id=(Select min(A.Artikel_id) from Artikel as A "
                                       "where A.Matchcode=%1.Matchcode) where exists (Select * from Artikel "
                                       "as A where A.Matchcode=%1.Matchcode)")
                                   .arg(tabelle));
}

struct Ergebnis {
    QStringList bilder, hinweise;
};

void Artikelstamm_importieren(const QString& pfad, const Bestand& bestand, Ergebnis& ergebnis) {
    constexpr int Pause = 100; // records between two paintings
    Artikelimport import(bestand.hersteller);
    int anzahl = 0;
    for (const auto schritt : {&Artikelimport::Import_Artikel, &Artikelimport::Import_Positionen})
        for (XMLImport datei(pfad); datei.next();) {
            try {
                (import.*schritt)(datei.Satz());
            } catch (const DataError& fehler) {
                throw Error("Artikel " + datei.Satz().Wert(u"LeistNr") + ": " + fehler.text());
            }
            if (++anzahl % Pause == 0)
                repaintNow();
        }
    ergebnis.bilder << import.Bilder;
    if (import.ausgelassen > 0)
        ergebnis.hinweise << QString("%1 Datensätze ohne brauchbare Artikelnummer oder mit ungültigen Zahlen "
                                     "wurden ausgelassen!")
                                 .arg(import.ausgelassen);
}

Ergebnis importieren(const Dateien& dateien, const Bestand& bestand) {
    const BusyPointer busy;
    Ergebnis ergebnis;
    Transaction alles(oDatenbank->cn);
    std::optional<Alte_Artikel> alte;
    if (!dateien.preisliste.isEmpty()) {
        Preisliste_loeschen(bestand);
        alte.emplace(bestand);
        Seitenimport seiten(bestand.Pref());
        for (XMLImport datei(dateien.preisliste); datei.next();) {
            seiten.Import_Preisliste(datei.Satz());
            repaintNow();
        }
        ergebnis = {seiten.Bilder, seiten.Hinweise};
    }
    if (!dateien.artikelstamm.isEmpty())
        Artikelstamm_importieren(dateien.artikelstamm, bestand, ergebnis);
    if (alte)
        alte->loeschen();
    Registertexte_nachtragen();
    Positionen_verknuepfen();
    if (!dateien.fragemodus.isEmpty())
        Lesen_XML_Fragemodus(dateien.fragemodus);
    alles.commit();
    if (!dateien.bilder_von.isEmpty() && !dateien.bilder_nach.isEmpty())
        ergebnis.hinweise << Bilder_kopieren(ergebnis.bilder, dateien.bilder_von, dateien.bilder_nach);
    return ergebnis;
}

} // namespace

bool Import_XML_Preislistenbestand(const QString& pfad, const QString& voreinstellung) {
    const std::optional<Bestand> bestand = Bestand_aus(voreinstellung);
    if (!bestand) {
        say("Bitte einen Hersteller auswählen!");
        return false;
    }
    const XMLSatz wurzel = gepruefte_Wurzel(pfad, {"Preisliste", "Artikelstamm"});
    const bool nurArtikelstamm = text::same(wurzel.Name, u"Artikelstamm");
    if (!Bestand_bestaetigen(pfad, wurzel.Attribut("Hersteller"), *bestand))
        return false;
    const std::optional<Dateien> dateien =
        nurArtikelstamm ? Dateien{.artikelstamm = pfad} : Dateien_neben(pfad);
    if (!dateien)
        return false;
    if (!nurArtikelstamm && !dateien->artikelstamm.isEmpty())
        gepruefte_Wurzel(dateien->artikelstamm, {"Artikelstamm"});
    if (!dateien->fragemodus.isEmpty())
        gepruefte_Wurzel(dateien->fragemodus, {"FrageModus"});

    Hinweise_zeigen(importieren(*dateien, *bestand).hinweise);
    say("Import erfolgreich beendet");
    return true;
}
