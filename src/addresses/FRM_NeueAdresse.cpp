#include "addresses/FRM_NeueAdresse.h"

#include "customers/Baumabfragen.h"
#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"

FRM_NeueAdresse::FRM_NeueAdresse(bool uebernehmen, QWidget* parent) : QGroupBox(parent) {
    aufbauen(uebernehmen);
    gelesen_ = Werte();
}

void FRM_NeueAdresse::beginnen(const QString& caption, bool mitarbeiter, qint64 id) {
    setTitle(caption);
    mitarbeiter_ = mitarbeiter;
    Bearbeitung_id = id;
    for (const Feld& feld : std::as_const(felder_)) {
        const bool gibt_es = !Spalte(feld).isEmpty();
        feld.box->clear();
        feld.box->setVisible(gibt_es);
        if (feld.titel)
            feld.titel->setVisible(gibt_es);
        if (gibt_es && feld.box != tx_Kundennummer)
            feld.box->setTypingLimit(Textlaenge(mitarbeiter ? "Mitarbeiter" : "Adressen", Spalte(feld)));
    }
    tx_Kundennummer->setVisible(!mitarbeiter && id != 0); // a new customer gets one when it is stored
    Lb_Kundennummer->setVisible(!mitarbeiter);
    Lb_Kunde->setVisible(!mitarbeiter);
    Lb_Kunde->setText("<neu>");
    setFocusProxy(id == 0 ? tx_suchnameneu : tx_anschrift1);
    gelesen_ = Werte();
}

QMap<QString, QString> FRM_NeueAdresse::Werte() const {
    QMap<QString, QString> werte;
    for (const Feld& feld : felder_)
        if (!feld.box->isHidden())
            werte[Spalte(feld)] = feld.box->text();
    return werte;
}

bool Adresse_verwerfen() {
    return ask("Die Adresse wurde noch nicht gespeichert!\rKönnen die Angaben verworfen werden ?");
}

bool FRM_NeueAdresse::aufgeben() {
    if (geaendert() && !Adresse_verwerfen())
        return false;
    gelesen_ = Werte();
    return true;
}

static Recordset Zeile(bool mitarbeiter, qint64 id) {
    Recordset zeile(oDatenbank->cn, (mitarbeiter ? "select * from Mitarbeiter where Mitarbeiter_id="
                                                 : "select * from Adressen where Adressen_id=")
                                        + QString::number(id));
    zeile.next();
    return zeile;
}

void FRM_NeueAdresse::Neu(bool mitarbeiter) {
    beginnen(mitarbeiter ? "Neuer Mitarbeiter" : "Neue Adresse", mitarbeiter, 0);
}

bool FRM_NeueAdresse::Kopie(bool mitarbeiter, qint64 id) {
    const Recordset zeile = Zeile(mitarbeiter, id);
    if (zeile.rowCount() == 0)
        return false;
    Neu(mitarbeiter);
    static const QStringList kopiert = {"Suchname", "Anschrift1", "Anschrift2", "Anschrift3",
                                        "Strasse",  "LKZ",        "PLZ",        "Ort"};
    for (const Feld& feld : std::as_const(felder_))
        if (kopiert.contains(Spalte(feld)))
            feld.box->setText(zeile[Spalte(feld)].text());
    gelesen_ = Werte();
    return true;
}

bool FRM_NeueAdresse::Aendern(bool mitarbeiter, qint64 id) {
    const Recordset zeile = Zeile(mitarbeiter, id);
    if (zeile.rowCount() == 0)
        return false;
    beginnen("Adressdaten ändern", mitarbeiter, id);
    for (const Feld& feld : std::as_const(felder_))
        if (!Spalte(feld).isEmpty())
            feld.box->setText(zeile[Spalte(feld)].text());
    if (!mitarbeiter)
        Lb_Kunde->setText(text::format(zeile["Nummer"], einstellungen.Kundennummer_Format));
    gelesen_ = Werte();
    return true;
}

void FRM_NeueAdresse::speichern(bool uebernehmen) {
    Adresssatz satz{.Tabelle = mitarbeiter_ ? "Mitarbeiter" : "Adressen",
                    .id = Bearbeitung_id,
                    .Werte = Werte(),
                    .Gelesen = Bearbeitung_id == 0 ? QMap<QString, QString>() : gelesen_};
    const Adressmangel mangel = satz.speichern();
    for (const Feld& feld : std::as_const(felder_))
        if (!feld.box->isHidden())
            feld.box->setText(satz.Werte[Spalte(feld)]);
    if (mangel != Adressmangel::Keiner)
        return melden(mangel);
    Bearbeitung_id = satz.id;
    gelesen_ = Werte();
    Q_EMIT gespeichert(satz.id, uebernehmen);
}

void FRM_NeueAdresse::melden(Adressmangel mangel) {
    say(Adressmeldung(mangel));
    switch (mangel) {
    case Adressmangel::Signatur_fehlt:
    case Adressmangel::Signatur_vergeben:
        tx_signatur->setFocus();
        break;
    case Adressmangel::Nummer_ungueltig:
    case Adressmangel::Nummer_vergeben:
        tx_Kundennummer->setFocus();
        break;
    default:
        tx_suchnameneu->setFocus();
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
