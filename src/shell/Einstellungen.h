#pragma once

#include <QMap>
#include <QString>

/// The settings file (see IniFile), whose path the command line names. Every write replaces it safely and
/// keeps its owner and access rights.
///
///     const QString sign = INI_Lesen("Allgemein", "Signatur");
///     INI_Schreiben("Rechnung", "vorAngebot", "Angebot.rtf");
extern QString INI_Datei;

QString INI_Lesen(const QString& abschnitt, const QString& key, const QString& vorgabe = {});
int INI_Lesen_Zahl(const QString& abschnitt, const QString& key, int vorgabe = 0);
void INI_Schreiben(const QString& abschnitt, const QString& key, const QString& wert);

/// A page layout: the default one, or a named one that the user keeps in a section of its own. Lengths in
/// twips.
struct Drucklayout {
    QString Druckername; ///< "": the default printer
    QString FormLayout;  ///< path of the letterhead file
    int PageMarginTop = 400;
    int PageMarginleft = 1300;
    int PageMarginright = 600;
    int PageMarginBottom = 1000;
    int AdrMarginleft = 1300;
    int AdrMarginright = 1400;
    int AdrMarginTop = 1000;
    int NumMarginTop = 3000;
    int FormTop = 400;
    int Kopien = 0;
    bool operator==(const Drucklayout&) const = default;
};

/// What the program read at its start. Later changes of the file count from the next start on, except where a
/// window changes both. Folders end in "\" unless noted.
struct Einstellungen {
    QString Pfad_Datenbank, Pfad_Preisliste, Pfad_Druckvorlagen, Pfad_Unterlagen, Pfad_Ressourcen;
    QString Pfad_Systemhaus, Pfad_PDFArchiv; ///< as they stand in the file
    bool Preview_Gesamt = false, Preview_Register = false;

    double MwSt_Satz = 19;                   ///< percent
    QString Waehrung = "EUR", Zweitwaehrung; ///< no second one while its factor is 1 or wrong
    QString Waehrung_Vorgabe = "EUR";        ///< Waehrung with a working database that names none
    double Zweitwaehrung_Faktor = 1;         ///< amounts in the second currency are divided by it
    double Prov_Liste = 20, Prov_Nachlass = 50, Prov_VK = 0; ///< commission rates in percent
    QString Filterjahr;
    QString Benutzer_Signatur;

    QString Kundennummer_Format = "000000"; ///< the working database's

    /// File names of the texts before and after the positions, by setting key: Textdateien["vorAngebot"].
    QMap<QString, QString> Textdateien;
    QString Titel_Zweitadresse = "Lieferanschrift";
};
extern Einstellungen einstellungen;

/// The path of a text file, by its key in Textdateien; "" when none is named.
QString Textdatei(const QString& key);
/// Reads all of them and makes the pictures folder.
void INI_Laden();
/// Also for later starts. A factor that the settings keep as a text: "1,95583".
void Zweitwaehrung_speichern(const QString& waehrung, const QString& faktor);
/// The page layouts that the user chooses from, the default one first.
inline constexpr const char* Drucklayoutnamen[] = {"Standard", "Vordruck", "Spezial"};
/// "" and "Standard" mean the default page layout.
Drucklayout Laden_Drucklayout(const QString& name = {});
/// Writes what differs from `bisher`, as it was loaded: the rest may be a colleague's by now.
void speichern_Drucklayout(const QString& name, const Drucklayout& layout, const Drucklayout& bisher);
