#include "start/Startziele.h"

#include "addresses/Kunden_alle.h"
#include "articlewindow/AST_Allgemein.h"
#include "catalogue/frm_PrlView.h"
#include "criteria/Partner_kriterien.h"
#include "dbtools/Datenbankdatei.h"
#include "dbtools/FRM_Waehrung.h"
#include "dbtools/Frm_tabelle.h"
#include "dbtools/Ruecksetzen.h"
#include "dbtools/SQL_Wartung.h"
#include "dbtools/ast_Konsistenz.h"
#include "editor/Vorgang_edit.h"
#include "evaluation/FRM_Auswertung.h"
#include "evaluation/F_Kalkulation.h"
#include "layoutwindows/Dokumentlayout.h"
#include "layoutwindows/FRM_Rechnungstexte.h"
#include "layoutwindows/V_Blattlayout.h"
#include "planning/ast_Stueckliste.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"
#include "selectoradmin/AST_Expert.h"
#include "shell/Einstellungen.h"
#include "shell/UI_Modul.h"
#include "start/AboutBox.h"
#include "start/Standarddrucker.h"
#include "start/ast_Setdb.h"
#include "start/frm_ini2.h"

#include <QDesktopServices>
#include <QUrl>

namespace {

/// A module window: pressing its button again closes the open one and shows a fresh one.
template<class Fenster>
std::function<void()> Modul(QPointer<Window>& offen) {
    return [&offen] {
        if (offen && !offen->unload())
            return offen->open();
        const BusyPointer beschaeftigt;
        offen = new Fenster;
        offen->open();
    };
}

template<class Fenster>
void Dialog() {
    (new Fenster)->openModal();
}

/// One that changes what module windows show.
template<class Fenster>
void Dialog_allein() {
    if (Alle_Fenster_entladen())
        Dialog<Fenster>();
}

/// The one that is open comes to the front.
void Kriterien_zeigen() {
    if (!Fenster_Kriterien)
        Fenster_Kriterien = new Partner_kriterien;
    Fenster_Kriterien->open();
}

void Konsistenz_testen() {
    einstellungen.Pfad_Systemhaus.isEmpty() ? Dialog<ast_Konsistenz>() : Dialog<Frm_tabelle>();
}

void Update_starten() {
    if (const QString programm = Dialogs::current().openFile({.title = "Update", .filter = "Programme (*)"});
        !programm.isEmpty())
        Programm_starten(programm);
}

void Unterlagen_oeffnen() {
    QString& ordner = einstellungen.Pfad_Unterlagen;
    if (!files::folderExists(ordner))
        ordner = "C:\\";
    if (!QDesktopServices::openUrl(QUrl::fromLocalFile(files::real(ordner))))
        throw Error("Der Ordner '" + ordner + "' lässt sich nicht öffnen.");
}

} // namespace

using enum Startziel::Bedingung;

QList<Startziel> Startknoepfe() {
    const bool systemhaus = !einstellungen.Pfad_Systemhaus.isEmpty();
    const std::function<void()> datanorm = [] { Programm_starten("datanorm"); };
    return {
        {"auswahl_cmd(0)", "Vorgänge", Modul<Vorgang_edit>(Fenster_Vorgang), NurMitZugang,
         "x-office-document", "Angebote, Aufträge, Rechnungen"},
        {"Umschalt_cmd(2)", "Kunden", Modul<Kunden_alle>(Fenster_Kunden), NurMitLogin, "x-office-contact",
         "Anschriften und Mitarbeiter"},
        {"auswahl_cmd(1)", "Auftragsplanung", Modul<ast_Stueckliste>(Fenster_Stueckliste), NurMitZugang,
         "x-office-calendar", "Stücklisten und Lieferungen"},
        {"auswahl_cmd(4)", "Artikel", Modul<AST_Allgemein>(Fenster_Artikel), NurMitZugang, "view-barcode",
         "Artikelstamm und Lieferanten"},
        {"auswahl_cmd(6)", "Preisliste", Modul<frm_PrlView>(Fenster_Preisliste), NurMitZugang,
         "x-office-address-book", "Katalog mit Bildern und Preisen"},
        systemhaus ? Startziel{"auswahl_cmd(5)", "Auswahlwissen", Modul<AST_Expert>(Fenster_Expert),
                               NurMitZugang, "x-office-drawing", "Fragen und Antworten zu Artikeln"}
                   : Startziel{"auswahl_cmd(5)", "Unterlagen", Unterlagen_oeffnen, NurMitZugang,
                               "inode-directory", "Ordner mit Dokumenten"},
        {"auswahl_cmd(2)", "Nachkalkulation", Modul<F_Kalkulation>(Fenster_Kalkulation), NurMitZugang,
         "x-office-spreadsheet", "Kosten und Ertrag der Aufträge"},
        {"auswahl_cmd(3)", "Auswertungen", Modul<FRM_Auswertung>(Fenster_Auswertung), NurMitZugang,
         "application-vnd.oasis.opendocument.chart", "Verkauf, Einkauf, Umsatz"},
        {"auswahl_cmd(7)", "DATANORM", Programm_vorhanden("datanorm") ? datanorm : nullptr, NurMitZugang,
         "application-sql", "Daten der Lieferanten einlesen"},
    };
}

QList<Startziel> Startmenues() {
    const QList<Startziel> dokument = {
        {"mnu_drucker(0)", "Standarddrucker", Standarddrucker_waehlen},
        {"mnu_drucker(3)", "Seitenlayout", Dialog<V_Blattlayout>, NurMitZugang},
        {"mnu_drucker(4)", "Dokumentenlayout", Dialog<Dokumentlayout>, NurMitZugang},
        {"mnu_drucker(7)", "-"},
        {"mnu_drucker(8)", "Rechnungstexte", Dialog<FRM_Rechnungstexte>},
    };
    const QList<Startziel> einstellung = {
        {"mnu_einstellung(15)", "Kriterien und allg. Daten", Kriterien_zeigen, NurMitZugang},
        {"mnu_einstellung(16)", "Startparameter", Dialog<frm_ini2>},
        {"mnu_einstellung(17)", "-"},
        {"mnu_einstellung(18)", "Arbeitsdatenbank", Dialog_allein<ast_Setdb>},
    };
    const QList<Startziel> ruecksetzen = {
        {"mnu_DBReset(1)", "Vorgänge Löschen", Vorgaenge_zuruecksetzen, NurMitZugang},
        {"mnu_DBReset(5)", "alles Löschen", Alles_zuruecksetzen, NurMitZugang},
    };
    const QList<Startziel> datenbank = {
        {"mnu_db(1)", "Konsistenztest", Konsistenz_testen, NurMitZugang},
        {"mnu_db(9)", "-"},
        {"mnu_db(10)", "Komprimieren", Datenbank_komprimieren, NurDatei},
        {"mnu_db(11)", "Sichern", Datenbank_sichern, NurDatei},
        {"mnu_db(12)", "Wiederherstellen", Datenbank_wiederherstellen, NurDatei},
        {"mnu_db(17)", "-"},
        {"mnu_db(21)", "Währungsumstellung", Dialog_allein<FRM_Waehrung>, NurMitZugang},
        {"mnu_db(25)", "-"},
        {"mnu_db(28)", "Wartung", Dialog_allein<SQL_Wartung>, NurMitLogin},
        {.Name = "mnu_db(29)", .Text = "DB Rücksetzen", .Untermenue = ruecksetzen},
        {"mnu_db(30)", "Update", Update_starten},
    };
    return {
        {.Name = "mnu_main(2)", .Text = "&Dokument", .Untermenue = dokument},
        {.Name = "mnu_main(3)", .Text = "&Einstellungen", .Untermenue = einstellung},
        {.Name = "mnu_main(5)", .Text = "Daten&bank", .Untermenue = datenbank},
        {.Name = "mnu_main(10)",
         .Text = "&Info",
         .Untermenue = {{"mnu_info(1)", "Über...", Dialog<AboutBox>}}},
    };
}
