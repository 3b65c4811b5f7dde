#include "addresses/Adressfelder.h"

#include "database/Schema.h"
#include "database/Schreiben.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Case.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>
#include <QGridLayout>
#include <QGroupBox>
#include <QRegularExpression>

namespace {

constexpr int Breite_kurz = 70;

enum class Platz {
    Anschrift, ///< a line of the postal address
    Dahinter,  ///< in the line of the field before it
    Daneben,   ///< on the right
};

enum class Art {
    Text,
    Name, ///< finds who is looked for by name
    Kurz,
    Telefon,
};

struct Adressfeld {
    const char *Adressen, *Mitarbeiter; ///< its column in either table; "" where it has none
    const char *Titel, *Name, *Tip;
    enum Platz Platz;
    enum Art Art = Art::Text;
};

/// In the order of Tab. The windows show search name, number and signature in their heads.
constexpr Adressfeld Felder[] = {
    {"Anrede", "", "Anrede:", "Tx_anrede", "", Platz::Anschrift},
    {"Anschrift1", "Anschrift1", "Name:", "tx_anschrift1", "Anschrift 1. Zeile", Platz::Anschrift, Art::Name},
    {"Anschrift2", "Anschrift2", "", "tx_anschrift2", "Anschrift 2. Zeile", Platz::Anschrift, Art::Name},
    {"Anschrift3", "Anschrift3", "", "tx_anschrift3", "Anschrift 3. Zeile", Platz::Anschrift, Art::Name},
    {"Strasse", "Strasse", "Straße:", "tx_strasse", "Strasse und Hausnummer bzw. PSF", Platz::Anschrift},
    {"LKZ", "LKZ", "Land:", "tx_LKZ", "Länderkennzeichen", Platz::Anschrift, Art::Kurz},
    {"PLZ", "PLZ", "PLZ/Ort:", "tx_PLZ", "PLZ", Platz::Anschrift, Art::Kurz},
    {"Ort", "Ort", "", "tx_ort", "Ort", Platz::Dahinter},
    {"Telefon1", "Telefon1", "Tel1:", "Tx_telefon1", "", Platz::Daneben, Art::Telefon},
    {"Telefon2", "Telefon2", "Tel2:", "Tx_telefon2", "", Platz::Daneben, Art::Telefon},
    {"Mobil", "Mobil", "Mob.:", "tx_Mobil", "", Platz::Daneben, Art::Telefon},
    {"Fax", "Fax", "Fax:", "tx_fax", "", Platz::Daneben, Art::Telefon},
    {"Email", "", "E-Mail:", "tx_email", "", Platz::Daneben},
    {"Konto", "Konto_Provision", "Konto:", "tx_Konto", "", Platz::Daneben, Art::Kurz},
};

QString Tabellenname(bool mitarbeiter) {
    return mitarbeiter ? "Mitarbeiter" : "Adressen";
}

Recordset Zeile(bool mitarbeiter, qint64 id) {
    Recordset zeile(oDatenbank->cn, "Select * from " + Tabellenname(mitarbeiter) + " where "
                                        + Tabellenname(mitarbeiter) + "_id=" + SQL_Zahl(id));
    zeile.next();
    return zeile;
}

const QStringList Namenszeilen{"Anschrift1", "Anschrift2", "Anschrift3"};

/// "Meyer" is "Meier", corrected; "Hartmann" is not "Hoffmann".
bool dasselbe_Wort(QStringView eines, QStringView anderes) {
    const qsizetype laenge = qMax(eines.size(), anderes.size());
    for (; !eines.isEmpty() && !anderes.isEmpty() && eines.front() == anderes.front(); eines = eines.mid(1))
        anderes = anderes.mid(1);
    for (; !eines.isEmpty() && !anderes.isEmpty() && eines.back() == anderes.back(); eines.chop(1))
        anderes.chop(1);
    const qsizetype verschieden = qMax(eines.size(), anderes.size());
    return verschieden <= 2 && 2 * verschieden < laenge;
}

/// Without what many are called, which tells nobody apart.
QStringList Namensworte(const QString& name) {
    static const QRegularExpression belanglos(
        "\\W+|\\b(frau|herrn?|und|eheleute|familie|dr|fa|firma|gmbh|co|kg)\\b",
        QRegularExpression::UseUnicodePropertiesOption);
    return text::fold(name).split(belanglos, Qt::SkipEmptyParts);
}

/// Whether a word of the one name is left in the other. Who has married or trades in another form keeps one.
bool ein_Wort_gemeinsam(const QString& name, const QString& anderer) {
    const QStringList andere = Namensworte(anderer);
    return std::ranges::any_of(Namensworte(name), [&](const QString& wort) {
        return std::ranges::any_of(andere,
                                   [&](const QString& anderes) { return dasselbe_Wort(wort, anderes); });
    });
}

} // namespace

QStringList Namensspalten(bool mitarbeiter) {
    QStringList spalten{"Suchname"};
    for (const Adressfeld& feld : Felder)
        if (const QString spalte = mitarbeiter ? feld.Mitarbeiter : feld.Adressen;
            feld.Art == Art::Name && !spalte.isEmpty())
            spalten << spalte;
    return spalten;
}

Adressfelder::Adressfelder(const QStringList& ohne, bool gerahmt) {
    QWidget* frm_anschrift = named(gerahmt ? new QGroupBox("Anschrift") : new QWidget, "frm_anschrift");
    auto *anschrift = new QGridLayout(frm_anschrift), *daneben = new QGridLayout;
    look::space(anschrift, gerahmt);
    look::space(daneben, false);
    daneben->setContentsMargins(0, 0, 0, look::margin); // its lines stand beside those of the postal address
    daneben->setColumnStretch(2, 1);
    for (const Adressfeld& feld : Felder) {
        if (ohne.contains(feld.Adressen))
            continue;
        auto* box = named(new TextBox, feld.Name);
        box->setToolTip(feld.Tip);
        box->setYieldsBlanks(feld.Art == Art::Telefon);
        if (feld.Art == Art::Kurz)
            box->setFixedWidth(Breite_kurz);
        boxen_ << Box{box, nullptr, feld.Adressen, feld.Mitarbeiter, feld.Platz != Platz::Daneben};

        QGridLayout* spalte = feld.Platz == Platz::Daneben ? daneben : anschrift;
        const int zeile = spalte->rowCount();
        if (feld.Platz == Platz::Dahinter) {
            spalte->addWidget(box, zeile - 1, 2);
            continue;
        }
        if (gerahmt && feld.Art == Art::Name) { // the frame's title says enough
            spalte->addWidget(box, zeile, 0, 1, 3);
            continue;
        }
        boxen_.last().titel = named(new Label(feld.Titel), QString("Lb_") + feld.Adressen);
        spalte->addWidget(boxen_.last().titel, zeile, 0);
        spalte->addWidget(box, zeile, 1, 1, feld.Art == Art::Kurz ? 1 : 2);
    }
    daneben->setRowStretch(gerahmt ? 0 : daneben->rowCount(), 1);
    auto* alles = new QHBoxLayout(this);
    look::space(alles, false);
    alles->setSpacing(2 * look::margin);
    alles->addWidget(frm_anschrift, 1);
    alles->addLayout(daneben, 1);
}

void Adressfelder::Kopffeld(TextBox* box, const QString& Adressen, const QString& Mitarbeiter, Label* titel) {
    boxen_ << Box{box, titel, Adressen, Mitarbeiter, Adressen == "Suchname"};
}

TextBox* Adressfelder::Feld(const QString& spalte) const {
    for (const Box& feld : boxen_)
        if (Spalte(feld) == spalte)
            return feld.box;
    return nullptr;
}

void Adressfelder::beginnen(bool mitarbeiter, qint64 id) {
    mitarbeiter_ = mitarbeiter;
    id_ = id;
    abschluss_ = {};
    nummer_ = "<neu>";
    for (const Box& feld : std::as_const(boxen_)) {
        const QString spalte = Spalte(feld);
        feld.box->clear();
        // A new customer gets his number when he is stored.
        feld.box->setVisible(!spalte.isEmpty() && !(spalte == "Nummer" && id == 0));
        if (feld.titel)
            feld.titel->setVisible(!spalte.isEmpty());
        if (const int laenge = spalte.isEmpty() ? 0 : Textlaenge(Tabellenname(mitarbeiter), spalte))
            feld.box->setTypingLimit(laenge);
    }
    gelesen_ = Werte();
}

QMap<QString, QString> Adressfelder::Werte() const {
    QMap<QString, QString> werte;
    for (const Box& feld : boxen_)
        if (!feld.box->isHidden())
            werte[Spalte(feld)] = feld.box->text();
    return werte;
}

void Adressfelder::zeigen(const QMap<QString, QString>& werte) {
    for (const auto& [spalte, wert] : werte.asKeyValueRange())
        if (TextBox* box = Feld(spalte); box && box->text() != wert) {
            box->setText(wert);
            box->setCursorPosition(0);
        }
}

void Adressfelder::Neu(bool mitarbeiter) {
    beginnen(mitarbeiter, 0);
}

bool Adressfelder::Kopie(bool mitarbeiter, qint64 id) {
    const Recordset zeile = Zeile(mitarbeiter, id);
    if (zeile.rowCount() == 0)
        return false;
    beginnen(mitarbeiter, 0);
    for (const Box& feld : std::as_const(boxen_))
        if (feld.kopieren && !Spalte(feld).isEmpty())
            zeigen({{Spalte(feld), zeile[Spalte(feld)].text()}});
    gelesen_ = Werte();
    return true;
}

bool Adressfelder::Laden(bool mitarbeiter, qint64 id) {
    const Recordset zeile = Zeile(mitarbeiter, id);
    if (zeile.rowCount() == 0)
        return false;
    beginnen(mitarbeiter, id);
    for (const Box& feld : std::as_const(boxen_))
        if (!Spalte(feld).isEmpty())
            zeigen({{Spalte(feld), zeile[Spalte(feld)].text()}});
    if (!mitarbeiter)
        nummer_ = text::format(zeile["Nummer"], einstellungen.Kundennummer_Format);
    gelesen_ = Werte();
    return true;
}

/// A street and its number, however they are written.
static QString Strasse(const QString& text) {
    static const QRegularExpression belanglos("str(aße|asse)?|\\W",
                                              QRegularExpression::UseUnicodePropertiesOption);
    return text::fold(text).remove(belanglos);
}

/// The search name of another in the same house whose name has all words of this one's; empty without one.
static QString schon_Kunde(const QMap<QString, QString>& neuer, qint64 id) {
    const QStringList worte = Namensworte(neuer["Anschrift1"] + u' ' + neuer["Anschrift2"]);
    Recordset kunde(oDatenbank->cn, "Select Suchname,Strasse,Anschrift1,Anschrift2 from Adressen where PLZ="
                                        + SQL_Text(neuer["PLZ"].trimmed()) + " and Adressen_id<>"
                                        + SQL_Zahl(id));
    while (!worte.isEmpty() && kunde.next()) {
        const QString name = kunde[2].text() + u' ' + kunde[3].text();
        if (Strasse(kunde[1].text()) == Strasse(neuer["Strasse"])
            && std::ranges::all_of(worte,
                                   [&](const QString& wort) { return ein_Wort_gemeinsam(wort, name); }))
            return kunde[0].text();
    }
    return {};
}

bool Adressfelder::gemeint(const QString& sonst) const {
    if (id_ != 0 && !Adresse_gemeint(mitarbeiter_, gelesen_, Werte(), sonst))
        return false;
    // Who has called tells his street only later. Who copies a customer to enter his wife knows it.
    const bool erste_Strasse = (id_ == 0 || gelesen_["Strasse"].isEmpty()) && geaendert("Strasse");
    const QString bekannter = mitarbeiter_ || !erste_Strasse ? QString() : schon_Kunde(Werte(), id_);
    return bekannter.isEmpty()
           || ask("„" + bekannter
                  + "“ steht mit dieser Anschrift schon unter den Kunden.\r"
                    "Soll dieser trotzdem gespeichert werden ?");
}

/// Texts that stand in some of these columns of the one and in none of the other.
static bool nur_in(const QMap<QString, QString>& werte, const QMap<QString, QString>& andere,
                   const QStringList& spalten) {
    QSet<QString> texte;
    for (const QString& spalte : spalten)
        texte << text::fold(werte[spalte]).remove(u' ');
    for (const QString& spalte : spalten)
        texte.remove(text::fold(andere[spalte]).remove(u' '));
    texte.remove({});
    return !texte.isEmpty();
}

/// Who only drops a line of his name, adds one or moves it is still the same.
static bool umbenannt(const QMap<QString, QString>& vorher, const QMap<QString, QString>& jetzt) {
    return nur_in(vorher, jetzt, Namenszeilen) && nur_in(jetzt, vorher, Namenszeilen);
}

bool Adresse_gemeint(bool mitarbeiter, const QMap<QString, QString>& vorher,
                     const QMap<QString, QString>& jetzt, const QString& sonst) {
    const auto name = [](const auto& werte) {
        QStringList zeilen;
        for (const QString& spalte : Namenszeilen)
            zeilen << werte[spalte];
        return zeilen.join(u' ');
    };
    // Who has called tells his street only later, with the rest of his name.
    const bool umgezogen = nur_in(vorher, jetzt, {"Strasse"});
    const bool ein_anderer =
        umbenannt(vorher, jetzt) && (umgezogen || !ein_Wort_gemeinsam(name(vorher), name(jetzt)));
    // A search name comes from the name. Else somebody may have looked for another one here.
    const bool anders_gesucht =
        nur_in(jetzt, vorher, {"Suchname"})
        && !ein_Wort_gemeinsam(jetzt["Suchname"], vorher["Suchname"] + u' ' + name(jetzt));
    return !(ein_anderer || anders_gesucht)
           || ask("„" + vorher["Suchname"] + "“ erhält einen anderen " + (ein_anderer ? "Namen" : "Suchnamen")
                  + (ein_anderer && umgezogen ? " und eine andere Straße" : "")
                  + ", auch in den vorhandenen Vorgängen.\rIst es noch derselbe "
                  + (mitarbeiter ? "Mitarbeiter" : "Kunde") + " ?\r\r" + sonst
                  + (mitarbeiter ? "" : "\rEine Baustelle gehört in die „Lieferanschrift“ eines Vorgangs."));
}

bool Adressfelder::umgezogen() const {
    const auto strasse = [](const auto& werte) {
        static const QRegularExpression nummer("(?<=\\pL)\\d.*");
        return Strasse(werte["Strasse"]).remove(nummer);
    };
    const QMap<QString, QString> jetzt = Werte();
    const QString alte = strasse(gelesen_), neue = strasse(jetzt);
    // Most towns have a Hauptstraße.
    const bool anderer_Ort = geaendert("Strasse") && geaendert("PLZ") && !gelesen_["PLZ"].isEmpty();
    return id_ != 0 && !alte.isEmpty() && !neue.isEmpty() && (anderer_Ort || !dasselbe_Wort(alte, neue))
           && !umbenannt(gelesen_, jetzt); // else it was asked whether he is the same
}

void Adressfelder::Anschrift_behalten() {
    for (const QString& spalte : Namenszeilen + QStringList{"Anrede", "Strasse", "LKZ", "PLZ", "Ort"})
        zeigen({{spalte, gelesen_[spalte]}});
}

Adressmangel Adressfelder::speichern() {
    Adresssatz satz{.Tabelle = Tabellenname(mitarbeiter_),
                    .id = id_,
                    .Werte = Werte(),
                    .Gelesen = id_ == 0 ? QMap<QString, QString>() : gelesen_,
                    .abschluss = abschluss_};
    try {
        const Adressmangel mangel = satz.speichern();
        id_ = satz.id; // 0 when others have deleted him
        zeigen(satz.Werte);
        if (mangel == Adressmangel::Keiner)
            Laden(mitarbeiter_, satz.id);
        return mangel;
    } catch (const CommitInDoubt&) {
        abschluss_ = satz.abschluss;
        throw;
    } catch (const Fremde_Aenderung& fremde) {
        if (!ask(fremde.Frage(satz.Fremde.values())))
            zeigen(satz.Fremde);
        gelesen_.insert(satz.Fremde); // now he has seen it
    }
    return speichern();
}
