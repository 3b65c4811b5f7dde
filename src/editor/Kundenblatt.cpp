#include "editor/Kundenblatt.h"

#include "addresses/FRM_NeueAdresse.h"
#include "customers/Baumabfragen.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

Kundenblatt::Kundenblatt(QWidget* parent) : QWidget(parent) {
    aufbauen();
    Laden(0);
}

bool Kundenblatt::Laden(qint64 id) {
    std::optional<Recordset> zeile;
    if (id != 0) {
        zeile.emplace(oDatenbank->cn, "Select * from Adressen where Adressen_id=" + SQL_Zahl(id));
        if (!zeile->next())
            return false;
    }
    id_ = id;
    Lb_Kundennummer->setText(zeile ? text::format((*zeile)["Nummer"], einstellungen.Kundennummer_Format)
                                   : "<neu>");
    for (auto feld = felder_.cbegin(); feld != felder_.cend(); ++feld) {
        feld.value()->setText(zeile ? (*zeile)[feld.key()].text() : QString());
        feld.value()->setCursorPosition(0);
    }
    geladen_ = Werte();
    return true;
}

QMap<QString, QString> Kundenblatt::Werte() const {
    QMap<QString, QString> werte;
    for (auto feld = felder_.cbegin(); feld != felder_.cend(); ++feld)
        werte[feld.key()] = feld.value()->text();
    return werte;
}

static QString Meldung(Adressmangel mangel) {
    switch (mangel) {
    case Adressmangel::Suchname_fehlt:
        return "Bitte Suchname des Kunden angeben!";
    case Adressmangel::Suchname_kurz:
        return "Suchname des Kunden unzulässig.\rBitte mindestens "
               + text::fromNumberWithSign(Suchname_Laenge[1]) + " Zeichen eingeben!";
    case Adressmangel::Suchname_vergeben:
        return "Suchname des Kunden bereits vorhanden!";
    default:
        return Adressmeldung(mangel);
    }
}

bool Kundenblatt::vorhanden() const {
    return id_ != 0 && SQL_Anzahl(oDatenbank->cn, "Adressen", "Adressen_id=" + SQL_Zahl(id_)) > 0;
}

bool Kundenblatt::speichern() {
    Adresssatz satz{.id = id_, .Werte = Werte(), .Gelesen = id_ == 0 ? QMap<QString, QString>() : geladen_};
    const Adressmangel mangel = satz.speichern();
    Feld("Suchname")->setText(satz.Werte["Suchname"]);
    if (mangel != Adressmangel::Keiner) {
        say(Meldung(mangel));
        return false;
    }
    return Laden(satz.id);
}
