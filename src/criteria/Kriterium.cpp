#include "criteria/Kriterium.h"

#include "articleupkeep/Lieferantensatz.h"
#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

const Kriterium* Kriterium::von(const QString& key) {
    const QList<Kriterium>& kriterien = alle();
    const auto gefunden = std::find_if(kriterien.begin(), kriterien.end(),
                                       [&](const Kriterium& eins) { return key == eins.Key; });
    return gefunden == kriterien.end() ? nullptr : &*gefunden;
}

QString Kriterium::Eingabe::SQL_Wert(const QString& getippt) const {
    const QString text = getippt.trimmed();
    if (text.isEmpty() && *fehlt)
        throw Eingabefehler(Spalte, fehlt);
    const std::optional<double> zahl = text::toNumber(text);
    switch (Art) {
    case Text:
        return SQL_Text(text);
    case Lieferantennummer:
        if (const int nummer = ::Lieferantennummer(text))
            return SQL_Zahl(nummer);
        throw Eingabefehler(Spalte, "Unzulässige Lieferantennummer!\rBitte Lieferantennummer im "
                                    "Bereich 1 bis 999 angeben!");
    case Kontonummer:
        if (static const QRegularExpression nummer("^[0-9]{1,5}$"); nummer.match(text).hasMatch())
            return SQL_Text(text);
        throw Eingabefehler(Spalte, "Konto-Nummer unzulässig!");
    case Prozentsatz:
        if (zahl && Zahlenbereich("Rabatte", "Rabatt").contains(*zahl))
            return SQL_Zahl(*zahl);
        throw Eingabefehler(Spalte, "Prozentsatz unzulässig!");
    }
    return {};
}

qint64 Kriterium::anlegen(const QStringList& texte) const {
    QStringList spalten, werte;
    for (int i = 0; i < Eingaben.size(); ++i) {
        spalten << Eingaben[i].Spalte;
        werte << Eingaben[i].SQL_Wert(texte.value(i));
    }
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn);
    if (SQL_Anzahl(cn, Tabelle, spalten[0] + u'=' + werte[0]) > 0)
        throw Eingabefehler(spalten[0], schon_da);
    if (*Folgenummer) {
        const Recordset letzte(cn, QString("Select max(%1) from %2").arg(Folgenummer, Tabelle));
        spalten << Folgenummer;
        werte << SQL_Zahl(letzte.value(0, 0).wholeOr(0) + 1);
    }
    cn.execute(QString("Insert into %1 (%2) values (%3)").arg(Tabelle, spalten.join(u','), werte.join(u',')));
    const qint64 id = cn.lastKey();
    alles.commit();
    return id;
}

void Kriterium::loeschen(qint64 id) const {
    Connection& cn = oDatenbank->cn;
    const QString zeile = QString(ID) + u'=' + SQL_Zahl(id);
    Transaction alles(cn);
    if (*bleibt && SQL_Anzahl(cn, Tabelle, zeile + " and " + bleibt) > 0)
        throw Error(*benutzt ? benutzt : "Eintrag kann nicht gelöscht werden!");
    const auto nennt_sie = [&](const Verweis& verweis) {
        return QString("%1=(Select %2 from %3 as E where E.%4)")
            .arg(verweis.Spalte, Verweiswert, Tabelle, zeile);
    };
    for (const Verweis& verweis : Verweise)
        if (SQL_Anzahl(cn, verweis.Tabelle, nennt_sie(verweis)) > 0)
            throw Error(benutzt);
    for (const Verweis& verweis : gehen_mit)
        cn.execute(QString("Delete from %1 where %2").arg(verweis.Tabelle, nennt_sie(verweis)));
    cn.execute(QString("Delete from %1 where %2").arg(Tabelle, zeile));
    alles.commit();
}

void Signatur_aendern(qint64 Mitarbeiter_id, const QString& Signatur) {
    const Kriterium& mitarbeiter = *Kriterium::von("Mitarbeiter");
    const QString signatur = mitarbeiter.Eingaben[0].SQL_Wert(Signatur);
    Transaction alles(oDatenbank->cn);
    if (SQL_Anzahl(oDatenbank->cn, "Mitarbeiter", "Signatur=" + signatur) > 0)
        throw Eingabefehler("Signatur", mitarbeiter.schon_da);
    oDatenbank->cn.execute("Update Mitarbeiter set Signatur=" + signatur
                           + " where Mitarbeiter_ID=" + SQL_Zahl(Mitarbeiter_id));
    alles.commit();
}
