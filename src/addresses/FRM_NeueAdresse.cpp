#include "addresses/FRM_NeueAdresse.h"

#include "customers/Baumabfragen.h"
#include "platform/forms/Dialogs.h"

FRM_NeueAdresse::FRM_NeueAdresse(bool uebernehmen, QWidget* parent) : QGroupBox(parent) {
    aufbauen(uebernehmen);
    Neu(false);
}

void FRM_NeueAdresse::beginnen(const QString& caption) {
    setTitle(caption);
    Lb_Kundennummer->setVisible(!Mitarbeiter());
    Lb_Kunde->setVisible(!Mitarbeiter());
    Lb_Kunde->setText(felder_->Nummer());
    felder_->Feld(Mitarbeiter() ? "Konto_Provision" : "Konto")
        ->setToolTip(Mitarbeiter() ? "Wer hier ein Konto hat, ist in Vorgängen als „Vertr.“ wählbar."
                                   : "Zusatz zur Kundennummer (Buchungskonto)");
    for (const char* spalte : {"Suchname", "Anschrift1"}) // the user goes on behind the name
        felder_->Feld(spalte)->end(false);
    setFocusProxy(felder_->Feld(felder_->id() == 0 ? "Suchname" : "Anschrift1"));
}

bool Adresse_verwerfen(const QString& Suchname) {
    return askToDiscard("Die Adresse " + (Suchname.isEmpty() ? "" : "von „" + Suchname + "“ ")
                        + "wurde noch nicht gespeichert!\rKönnen die Angaben verworfen werden ?");
}

bool FRM_NeueAdresse::aufgeben() {
    if (geaendert() && !Adresse_verwerfen())
        return false;
    felder_->verwerfen();
    return true;
}

void FRM_NeueAdresse::Neu(bool mitarbeiter) {
    felder_->Neu(mitarbeiter);
    beginnen(mitarbeiter ? "Neuer Mitarbeiter" : "Neue Adresse");
}

bool FRM_NeueAdresse::Kopie(bool mitarbeiter, qint64 id) {
    if (!felder_->Kopie(mitarbeiter, id))
        return false;
    beginnen(mitarbeiter ? "Neuer Mitarbeiter" : "Neue Adresse");
    return true;
}

bool FRM_NeueAdresse::Aendern(bool mitarbeiter, qint64 id) {
    if (!felder_->Laden(mitarbeiter, id))
        return false;
    beginnen("Adressdaten ändern");
    return true;
}

void FRM_NeueAdresse::speichern(bool uebernehmen) {
    if (!felder_->gemeint("Einen anderen legen Sie mit „Neu“ an."))
        return;
    if (const Adressmangel mangel = felder_->speichern(); mangel != Adressmangel::Keiner)
        return melden(mangel);
    Q_EMIT gespeichert(felder_->id(), uebernehmen);
}

void FRM_NeueAdresse::melden(Adressmangel mangel) {
    say(Adressmeldung(mangel));
    switch (mangel) {
    case Adressmangel::Signatur_fehlt:
    case Adressmangel::Signatur_vergeben:
        return backTo(felder_->Feld("Signatur"));
    case Adressmangel::Nummer_ungueltig:
    case Adressmangel::Nummer_vergeben:
        return backTo(felder_->Feld("Nummer"));
    default:
        backTo(felder_->Feld("Suchname"));
    }
}

QString Adressmeldung(Adressmangel mangel) {
    switch (mangel) {
    case Adressmangel::Keiner:
        break;
    case Adressmangel::Suchname_fehlt:
        return "Bitte Suchname angeben!";
    case Adressmangel::Suchname_kurz:
        return QString("Suchname unzulässig.\nBitte mindestens %1 Zeichen eingeben!").arg(Suchname_Laenge[1]);
    case Adressmangel::Suchname_vergeben:
        return "Suchname bereits vorhanden!";
    case Adressmangel::Signatur_fehlt:
        return "Bitte Signatur (Kürzel) angeben!";
    case Adressmangel::Signatur_vergeben:
        return "Signatur bereits vorhanden!";
    case Adressmangel::Nummer_ungueltig:
        return "Kundennummer ungültig!";
    case Adressmangel::Nummer_vergeben:
        return "Kundennummer bereits vorhanden!";
    case Adressmangel::Geloescht:
        return "Der Datensatz wurde inzwischen gelöscht.";
    }
    return {};
}
