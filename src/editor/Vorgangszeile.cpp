#include "editor/Vorgangszeile.h"

#include "documents/Rechnungsnummer.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

static QString Nummer(const Dokumentart& art, qint64 id, const Value& nummer) {
    return art.Typ == Beleg::Rechnung ? Rechnungsnummer(id)
                                      : art.Vorsatz + text::format(nummer, art.Nummer.Formatstring_Nummer());
}

QString Vorgangsnummer(const Cl_Vorgang& vorgang) {
    return Nummer(vorgang.art, vorgang.id_Vorgang, vorgang.nummer);
}

QString Vorgangszeile(const Cl_Vorgang& vorgang) {
    return vorgang.id_Vorgang == 0 ? "<neu>" : Vorgangsnummer(vorgang) + " - " + vorgang.suchname;
}

QString Vorgangszeile(Beleg vorgangstyp, qint64 id) {
    const Dokumentart& art = Dokumentart::von(vorgangstyp);
    Recordset kopf(oDatenbank->cn,
                   "Select Nummer,Suchname from " + art.Tabelle + " where " + art.Key() + "=" + SQL_Zahl(id));
    if (!kopf.next())
        return {};
    return (vorgangstyp == Beleg::Mahnung ? "M" : "") + Nummer(art, id, kopf[0]) + " - " + kopf[1].text();
}
