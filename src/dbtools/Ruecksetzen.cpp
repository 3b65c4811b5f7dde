#include "dbtools/Ruecksetzen.h"

#include "articleupkeep/Artikelverweise.h"
#include "database/Datenbankkopien.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Dates.h"
#include "shell/UI_Modul.h"

static void leeren(const QStringList& tabellen) {
    for (const QString& tabelle : tabellen)
        oDatenbank->cn.execute("Delete from " + tabelle);
}

static void Vorgaenge_leeren() {
    leeren({"Anschreiben", "Vorgangstext", "Zahlungen", "Mahnung_pos", "Mahnung", "Rechnung_pos", "Rechnung",
            "Provision_pos", "STL_V_A", "STL_L_A", "Vorgang_pos", "Vorgang"});
}

/// With all that refers to articles, so after the documents. The templates of the price list's pages stay.
static void Artikelstamm_leeren() {
    for (const Artikelverweis& verweis : Artikelverweis::alle())
        leeren({verweis.Tabelle});
    leeren({"Artikel", "adp_register", "adp_S_Text", "adp_Struktur", "ast_Lieferant", "AST_Frage_Struktur",
            "AST_Rabattgruppe"});
    oDatenbank->cn.execute("Insert into adp_register (Datum_Stand) values ("
                           + oDatenbank->inSQL_Datetime(text::now()) + ")");
    oDatenbank->cn.execute(
        "Delete from Frames where (Register is Null or Register<>'_Muster') and (pnn is Null or pnn<>1)");
}

/// Returns where the state before it is kept.
static QString loeschen(bool auch_Artikelstamm) {
    const BusyPointer beschaeftigt;
    const Datenbankzugang zugang;
    const QString vorher = Stand_aufbewahren();
    showStep("Die Daten werden gelöscht ...");
    const LongCommand geduld(oDatenbank->cn);
    Transaction alles(oDatenbank->cn);
    Vorgaenge_leeren();
    if (auch_Artikelstamm)
        Artikelstamm_leeren();
    alles.commit();
    return vorher;
}

/// Others than the usual one can be chosen.
static QString Datenbank_genannt() {
    const bool datei = oDatenbank->cn.dialect() == Dialect::Embedded;
    return "Datenbank: " + (datei ? files::real(oDatenbank->Datei()) : oDatenbank->Name) + "\r\r";
}

void Vorgaenge_zuruecksetzen() {
    if (!ask("Achtung !!!\r\rAlle Vorgänge werden gelöscht.\rKunden-Adressdaten, Artikelstamm und "
             "alle\raktuellen Programmeinstellungen bleiben erhalten.\r\r"
             + Datenbank_genannt() + "Fortsetzen ?")
        || !Alle_Fenster_entladen())
        return;
    const QString vorher = loeschen(false);
    say("Datenbank wurde zurückgesetzt." + Kopie_genannt(vorher));
}

void Alles_zuruecksetzen() {
    if (!confirm("Achtung !!!\r\rDiese Funktion entfernt den gesamten Artikelstamm\reinschließlich "
                 "Preisliste und aller Vorgänge.\rAdressen bleiben erhalten.\r\r"
                 + Datenbank_genannt() + "Soll das Löschen ausgeführt werden ?\r")
        || !ask("Artikelstamm wirklich löschen ?") || !Alle_Fenster_entladen())
        return;
    const QString vorher = loeschen(true);
    say("Löschen des gesamten Artikelstamms abgeschlossen" + Kopie_genannt(vorher));
}
