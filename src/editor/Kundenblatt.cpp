#include "editor/Kundenblatt.h"

#include "addresses/FRM_NeueAdresse.h"
#include "customers/Baumabfragen.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Numbers.h"

Kundenblatt::Kundenblatt(QWidget* parent) : QWidget(parent) {
    aufbauen();
    Laden(0);
}

bool Kundenblatt::Laden(qint64 id) {
    if (id == 0)
        felder_->Neu(false);
    else if (!felder_->Laden(false, id))
        return false;
    Lb_Kundennummer->setText(Nummer());
    return true;
}

static QString Meldung(Adressmangel mangel, bool neuer) {
    switch (mangel) {
    case Adressmangel::Suchname_fehlt:
        return "Bitte Suchname des Kunden angeben!";
    case Adressmangel::Suchname_kurz:
        return "Suchname des Kunden unzulässig.\rBitte mindestens "
               + text::fromNumberWithSign(Suchname_Laenge[1]) + " Zeichen eingeben!";
    case Adressmangel::Suchname_vergeben:
        return QString("Suchname des Kunden bereits vorhanden!")
               + (neuer ? "\rEinen vorhandenen wählen Sie mit der Lupe über der Anschrift." : "");
    default:
        return Adressmeldung(mangel);
    }
}

bool Kundenblatt::speichern() {
    const Adressmangel mangel = felder_->speichern();
    Lb_Kundennummer->setText(Nummer());
    if (mangel == Adressmangel::Keiner)
        return true;
    say(Meldung(mangel, id() == 0));
    return false;
}
