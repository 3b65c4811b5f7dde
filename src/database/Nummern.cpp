#include "database/Arbeitsdatenbank.h"
#include "database/Datenschritte.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

/// Counts up and reads in one: whoever comes second waits for the first. Numbers that a document was given by
/// hand are passed over.
static qint64 hochzaehlen(const Dokumentart& art, int nummernkreis) {
    const QString zaehler = art.Zaehler, welcher = " where Nummernkreis=" + SQL_Zahl(nummernkreis);
    Transaction ziehung(oDatenbank->cn, Locks::Documents);
    if (nummernkreis == 1)
        Nummernkreis_nachtragen();
    qint64 nummer = 0;
    do {
        if (oDatenbank->cn.execute("Update Nummern set " + zaehler + "="
                                   + oDatenbank->subst_Null(zaehler, "0") + "+1" + welcher)
            == 0)
            throw Error(QString("Der Nummernkreis %1 fehlt in der Datenbank.").arg(nummernkreis));
        nummer =
            Recordset(oDatenbank->cn, "Select " + zaehler + " from Nummern" + welcher).value(0, 0).whole();
    } while (SQL_Anzahl(oDatenbank->cn, art.Tabelle, "Nummer=" + SQL_Zahl(nummer)) > 0);
    ziehung.commit();
    return nummer;
}

QString Naechste_Nummer(Beleg vorgangstyp, qint64 adressen_id, int nummernkreis) {
    const Dokumentart& art = Dokumentart::von(vorgangstyp);
    if (art.je_Kunde()) {
        // Whoever else draws for this customer waits here until the transaction ends.
        oDatenbank->cn.execute("Update Adressen set Nummer=Nummer where Adressen_id="
                               + SQL_Zahl(adressen_id));
        const Recordset hoechste(oDatenbank->cn, "Select max(Nummer) as Nr from " + art.Tabelle
                                                     + " where Adressen_id=" + SQL_Zahl(adressen_id));
        return QString::number(hoechste.value(0, 0).wholeOr(0) + 1);
    }
    return QString::number(hochzaehlen(art, nummernkreis))
        .rightJustified(art.Nummer.Formatstring_Nummer().size(), u'0');
}

qint64 Hoechste_Nummer(const Dokumentart& art, qint64 ohne) {
    QString sql = "Select max(Nummer) as Nr from " + art.Tabelle + " where Nummer<>" + SQL_Zahl(ohne);
    if (art.Tabelle == "Vorgang")
        sql += " and stufe in (" + Dokumentart::von(Beleg::Angebot).Stufenliste() + ","
               + Dokumentart::von(Beleg::Auftrag).Stufenliste() + ")";
    return Recordset(oDatenbank->cn, sql).value(0, 0).wholeOr(0);
}
