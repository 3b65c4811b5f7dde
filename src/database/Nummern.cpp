#include "database/Arbeitsdatenbank.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"
#include "shell/cVorgangsnummer.h"

/// Counts up and reads in one: whoever comes second waits for the first.
static qint64 hochzaehlen(const QString& zaehler, int nummernkreis) {
    const QString welcher = " where Nummernkreis=" + SQL_Zahl(nummernkreis);
    Transaction ziehung(oDatenbank->cn);
    if (oDatenbank->cn.execute("Update Nummern set " + zaehler + "=" + oDatenbank->subst_Null(zaehler, "0")
                               + "+1" + welcher)
        == 0)
        throw Error(QString("Der Nummernkreis %1 fehlt in der Datenbank.").arg(nummernkreis));
    const qint64 nummer =
        Recordset(oDatenbank->cn, "Select " + zaehler + " from Nummern" + welcher).value(0, 0).whole();
    ziehung.commit();
    return nummer;
}

QString Naechste_Nummer(const QString& vorgangstyp, qint64 adressen_id, int nummernkreis) {
    if (text::same(vorgangstyp, u"Mahnung")) {
        // Whoever else draws for this customer waits here until the transaction ends.
        oDatenbank->cn.execute("Update Adressen set Nummer=Nummer where Adressen_id="
                               + SQL_Zahl(adressen_id));
        const Recordset hoechste(oDatenbank->cn, "Select max(Nummer) as Nr from Mahnung where Adressen_id="
                                                     + SQL_Zahl(adressen_id));
        return QString::number(hoechste.value(0, 0).wholeOr(0) + 1);
    }
    struct Art {
        const char *Name, *Zaehler;
        const cVorgangsnummer& Format;
    };
    for (const Art& art :
         {Art{"Angebot", "ANummer", Nummer_Angebot}, Art{"Auftrag", "ANummer", Nummer_Auftrag},
          Art{"Rechnung", "RNummer", Nummer_Rechnung}})
        if (text::same(vorgangstyp, QString(art.Name)))
            return QString::number(hochzaehlen(art.Zaehler, nummernkreis))
                .rightJustified(art.Format.Formatstring_Nummer().size(), u'0');
    return {};
}
