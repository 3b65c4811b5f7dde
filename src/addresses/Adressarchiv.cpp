#include "addresses/Adressarchiv.h"

#include "addresses/FRM_NeueAdresse.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "shell/SQL_Text.h"

qint64 Übernahme_kundenadresse(qint64 archiv_id) {
    Recordset archiv(oDatenbank->cn, "select * from adressarchiv where adressen_id=" + SQL_Zahl(archiv_id));
    if (!archiv.next())
        return 0;
    Adresssatz kunde;
    for (const char* spalte : {"Suchname", "Anschrift1", "Anschrift2", "Anschrift3", "Strasse", "LKZ", "PLZ",
                               "Ort", "Telefon1", "Telefon2", "Mobil", "Fax", "EMail"})
        kunde.Werte[spalte] = archiv[spalte].text();

    Adressmangel mangel = kunde.speichern();
    if (mangel == Adressmangel::Suchname_vergeben
        && !ask("Suchname bereits vorhanden!\nTrotzdem übernehmen ?"))
        return 0;
    while (mangel == Adressmangel::Suchname_vergeben) {
        kunde.Werte["Suchname"] += u'+';
        mangel = kunde.speichern();
    }
    if (mangel != Adressmangel::Keiner)
        say(Adressmeldung(mangel));
    return kunde.id;
}
