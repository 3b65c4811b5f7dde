#include "customers/Adresssatz.h"

#include "customers/Baumabfragen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

static QString Schluessel(const QString& tabelle) {
    return tabelle == "Mitarbeiter" ? "Mitarbeiter_id" : "Adressen_id";
}

static bool vergeben(const QString& tabelle, const QString& spalte, const QString& wert, qint64 id) {
    const QString key = Schluessel(tabelle);
    return Recordset(oDatenbank->cn, "select " + key + " from " + tabelle + " where " + spalte + "=" + wert
                                         + " and " + key + "<>" + QString::number(id))
               .rowCount()
           > 0;
}

static Adressmangel Suchname_Form(QString& suchname) {
    suchname = suchname.trimmed();
    return suchname.isEmpty()                     ? Adressmangel::Suchname_fehlt
           : suchname.size() < Suchname_Laenge[1] ? Adressmangel::Suchname_kurz
                                                  : Adressmangel::Keiner;
}

Adressmangel Suchname_pruefen(const QString& Tabelle, QString& suchname, qint64 id) {
    const Adressmangel mangel = Suchname_Form(suchname);
    return mangel == Adressmangel::Keiner && vergeben(Tabelle, "Suchname", SQL_Text(suchname), id)
               ? Adressmangel::Suchname_vergeben
               : mangel;
}

static Adressmangel Nummer_pruefen(QString& nummer, qint64 id) {
    const double zahl = text::numberOrZero(nummer);
    if (qAbs(zahl) > std::numeric_limits<int>::max() || text::toWhole(zahl) == 0)
        return Adressmangel::Nummer_ungueltig;
    nummer = QString::number(text::toWhole(zahl));
    return vergeben("Adressen", "Nummer", nummer, id) ? Adressmangel::Nummer_vergeben : Adressmangel::Keiner;
}

static Adressmangel pruefen(Adresssatz& satz) {
    const bool mitSuchname = satz.id == 0 || satz.Werte.contains("Suchname");
    const bool mitSignatur = satz.Werte.contains("Signatur");
    Adressmangel mangel = mitSuchname ? Suchname_Form(satz.Werte["Suchname"]) : Adressmangel::Keiner;
    if (mangel == Adressmangel::Keiner && mitSignatur) {
        satz.Werte["Signatur"] = satz.Werte["Signatur"].trimmed();
        if (satz.Werte["Signatur"].isEmpty())
            mangel = Adressmangel::Signatur_fehlt;
    }
    if (mangel == Adressmangel::Keiner && mitSuchname)
        mangel = Suchname_pruefen(satz.Tabelle, satz.Werte["Suchname"], satz.id);
    if (mangel == Adressmangel::Keiner && mitSignatur
        && vergeben(satz.Tabelle, "Signatur", SQL_Text(satz.Werte["Signatur"]), satz.id))
        mangel = Adressmangel::Signatur_vergeben;
    if (mangel == Adressmangel::Keiner && satz.Werte.contains("Nummer"))
        mangel = Nummer_pruefen(satz.Werte["Nummer"], satz.id);
    return mangel;
}

Adressmangel Adresssatz::speichern() {
    // Within the transaction no other workstation can take the same name or number.
    Transaction aenderung(oDatenbank->cn);
    if (const Adressmangel mangel = pruefen(*this); mangel != Adressmangel::Keiner)
        return mangel;

    qint64 neu = id;
    QStringList spalten = Werte.keys(), werte;
    for (const QString& spalte : std::as_const(spalten))
        werte << (spalte == "Nummer" ? Werte[spalte] : SQL_Text(Werte[spalte]));
    if (id != 0) {
        for (int i = 0; i < spalten.size(); ++i)
            spalten[i] += u'=' + werte[i];
        if (oDatenbank->cn.execute("Update " + Tabelle + " set " + spalten.join(u',') + " where "
                                   + Schluessel(Tabelle) + u'=' + QString::number(id))
            == 0)
            return Adressmangel::Geloescht;
    } else {
        QString quelle;
        if (Tabelle == "Adressen") {
            spalten << "Nummer";
            werte << oDatenbank->subst_Null("max(Nummer)", "0") + "+1";
            quelle = " from " + Tabelle;
        }
        oDatenbank->cn.execute("Insert into " + Tabelle + " (" + spalten.join(u',') + ") Select "
                               + werte.join(u',') + quelle);
        neu = oDatenbank->cn.lastKey();
    }
    aenderung.commit();
    id = neu;
    return Adressmangel::Keiner;
}
