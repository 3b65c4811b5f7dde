#include "layoutwindows/Firmendaten.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/files/Pictures.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"
#include "shell/Bilder.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

namespace {

QString Vorlagenordner(const QString& ordner) {
    return files::join(ordner, "templates\\");
}

constexpr int Zeilenbreite = 10400; ///< of the price list's pages

/// The logo in the price list's page template, and the heading beside it, which some templates have: the two
/// share the page's width.
struct Seitenkopf {
    qint64 Logo_id = 0, Produktkopf_id = 0;
    QString Datei;
    int Abstand_oben = 0, Breite = 0, Hoehe = 0;
    QStringList Produktkopf_Format; ///< its second entry is a width

    Seitenkopf();
    /// What the logo takes of the page's width, the heading loses. An Error when nothing would be left, or
    /// when `bisher` is to change in size only and a colleague has put another picture in its place.
    void verteilen(const Firmenlogo& logo, const std::optional<Firmenlogo>& bisher);
};

Seitenkopf::Seitenkopf() {
    Recordset rahmen(oDatenbank->cn, "Select * from frames where register='_Muster' and pnn=1"
                                     " and ([name]='_Produktkopf' or [name]='_GS')");
    while (rahmen.next()) {
        if (rahmen["name"].text() == "_GS") {
            Logo_id = rahmen["frames_id"].whole();
            Datei = rahmen["Datasource"].text();
            Abstand_oben = int(rahmen["indenttop"].wholeOr(0));
            Breite = int(rahmen["width"].wholeOr(0));
            Hoehe = int(rahmen["height"].wholeOr(0));
        } else if (rahmen["name"].text() == "_Produktkopf") {
            Produktkopf_id = rahmen["frames_id"].whole();
            Produktkopf_Format = rahmen["Dataformat"].text().split(u';');
        }
    }
    if (Logo_id == 0 || (Produktkopf_id != 0 && !text::isNumber(Produktkopf_Format.value(1))))
        throw Error("Der Seitenvorlage der Preisliste fehlt der Platz für ein Firmenlogo.");
}

void Seitenkopf::verteilen(const Firmenlogo& logo, const std::optional<Firmenlogo>& bisher) {
    if (bisher && logo.Datei == bisher->Datei && files::nameOf(bisher->Datei) != Datei)
        throw Error("Das Firmenlogo wurde inzwischen an einem anderen Arbeitsplatz geändert.");
    const double platz =
        Produktkopf_id == 0 ? Zeilenbreite : text::numberOrZero(Produktkopf_Format[1]) + Breite;
    const double rest = platz - logo.Breite();
    if (rest < 1)
        throw Error("Das Firmenlogo ist zu breit für die Seiten der Preisliste.");
    if (Produktkopf_id != 0)
        Produktkopf_Format[1] = QString::number(text::toWhole32(rest));
}

/// Returns the copy's full path.
QString Logo_kopieren(const QString& datei) {
    const QString ordner = Vorlagenordner(einstellungen.Pfad_Preisliste);
    try {
        files::makeFolder(ordner);
    } catch (const Error&) {
        throw Error("Kann Zielverzeichnis\r" + ordner + "\rnicht erzeugen!");
    }
    const QString name = files::nameOf(datei);
    const QString ziel = ordner + (name.startsWith(u'_') ? "" : "_") + name;
    if (files::real(datei) != files::real(ziel))
        files::copy(datei, ziel);
    return ziel;
}

void Logo_eintragen(const Firmenlogo& logo, const std::optional<Firmenlogo>& bisher, const QString& datei) {
    Seitenkopf kopf;
    kopf.verteilen(logo, bisher);
    Connection& cn = oDatenbank->cn;
    if (kopf.Produktkopf_id != 0)
        cn.execute("Update frames set Dataformat=" + SQL_Text(kopf.Produktkopf_Format.join(u';'))
                   + " where frames_id=" + SQL_Zahl(kopf.Produktkopf_id));
    cn.execute("Update frames set indenttop=" + SQL_Zahl(logo.Abstand_oben)
               + ",width=" + SQL_Zahl(logo.Breite()) + ",height=" + SQL_Zahl(logo.Hoehe) + ",Datasource="
               + SQL_Text(files::nameOf(datei)) + " where frames_id=" + SQL_Zahl(kopf.Logo_id));
    cn.execute("Update db_version set Brieflogo=" + SQL_Text(datei));
}

} // namespace

int Firmenlogo::Breite() const {
    return Verhaeltnis > 0 ? text::toWhole32(Hoehe * Verhaeltnis) : Platzbreite;
}

Firmendaten Laden_Firmendaten() {
    Firmendaten daten;
    const Datenbankzugang zugang;
    Recordset zeile(oDatenbank->cn, "Select * from Firmendaten order by Firmendaten_id");
    const bool vorhanden = zeile.next();
    for (const char* feld : {"anschrift1", "anschrift2", "anschrift3", "strasse", "lkz", "plz", "ort",
                             "telefon1", "telefon2", "mobil", "fax", "email"})
        daten.Felder[feld] = vorhanden ? zeile[feld].text() : QString();
    Firmenkopf_laden();
    daten.Absender = arbeitsdatenbank.Firmenkopf_Werte.anschrift;
    daten.Absender_gesperrt = arbeitsdatenbank.Firmenkopf_Werte.sperre_Adresse;
    return daten;
}

void speichern_Firmendaten(const Firmendaten& daten, const Firmendaten& bisher) {
    const bool neues_Logo = daten.Logo && daten.Logo != bisher.Logo;
    if (neues_Logo && daten.Logo->Breite() <= 0)
        throw Error("Bitte eine Höhe für das Firmenlogo angeben!");
    const Datenbankzugang zugang;
    QString logodatei;
    if (neues_Logo) {
        Seitenkopf().verteilen(*daten.Logo, bisher.Logo); // before a file is replaced
        logodatei = Logo_kopieren(daten.Logo->Datei);
    }

    Connection& cn = oDatenbank->cn;
    const auto aendern = [&](const QString& tabelle, const QStringList& werte) {
        if (!werte.isEmpty())
            cn.execute("Update " + tabelle + " set " + werte.join(u','));
    };
    Transaction aenderung(cn);
    QStringList werte;
    for (auto feld = daten.Felder.cbegin(); feld != daten.Felder.cend(); ++feld)
        if (feld.value() != bisher.Felder[feld.key()])
            werte << feld.key() + "=" + SQL_Text(feld.value());
    aendern("Firmendaten", werte);
    werte.clear();
    if (daten.Absender != bisher.Absender)
        werte << "anschrift=" + SQL_Text(daten.Absender);
    if (daten.Absender_gesperrt != bisher.Absender_gesperrt)
        werte << "sperre_adresse=" + SQL_Zahl(int(daten.Absender_gesperrt));
    aendern("db_version", werte);
    if (neues_Logo)
        Logo_eintragen(*daten.Logo, bisher.Logo, logodatei);
    aenderung.commit();

    Firmenkopf_laden();
}

Firmenlogo Laden_Firmenlogo() {
    const Datenbankzugang zugang;
    const Seitenkopf kopf;
    Firmenlogo logo{.Datei = Vorlagenordner(einstellungen.Pfad_Preisliste) + kopf.Datei,
                    .Abstand_oben = kopf.Abstand_oben,
                    .Hoehe = kopf.Hoehe,
                    .Platzbreite = kopf.Breite};
    const QString ressource = Vorlagenordner(einstellungen.Pfad_Ressourcen) + kopf.Datei;
    if (!files::fileExists(logo.Datei) && files::fileExists(ressource))
        logo.Datei = ressource;
    if (!files::fileExists(logo.Datei)) {
        say("Firmenlogo '" + logo.Datei + "' nicht gefunden!\rÜberprüfen Sie die Pfadeinstellung!");
        return logo;
    }
    logo.Verhaeltnis = JPEG_Seitenverhaeltnis(logo.Datei);
    if (logo.Verhaeltnis > 0)
        logo.Hoehe = text::toWhole32(kopf.Breite / logo.Verhaeltnis);
    return logo;
}

bool Logo_ersetzen(Firmenlogo& logo, const QString& datei) {
    if (files::readPicture(datei).isNull() || !files::readBytes(datei).startsWith("\xFF\xD8")) {
        say("Kein korrektes JPEG-Format " + datei
            + "\rDas bisherige Logo bleibt. Bitte speichern Sie das neue zuerst als JPEG.");
        return false;
    }
    const double verhaeltnis = JPEG_Seitenverhaeltnis(datei);
    if (verhaeltnis <= 0)
        return false;
    logo.Datei = datei;
    logo.Verhaeltnis = verhaeltnis;
    logo.Hoehe = text::toWhole32(logo.Platzbreite / verhaeltnis);
    return true;
}
