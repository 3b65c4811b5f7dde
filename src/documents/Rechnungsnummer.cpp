#include "documents/Rechnungsnummer.h"

#include "database/cl_Datenbank.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

QString SQL_Rechnungsnummer(const QString& X) {
    const Dokumentart& art = Dokumentart::von(Beleg::Rechnung);
    const QString nullen = art.Nummer.Formatstring_Nummer(), zahl = "convert(varchar," + X + ".Nummer)",
                  stellen = QString::number(nullen.size());
    const QString nummer = "right(" + SQL_Text(nullen) + "+" + zahl + ",case when len(" + zahl + ")>"
                           + stellen + " then len(" + zahl + ") else " + stellen + " end)";
    // Those before it count even when they were cancelled: their papers are out.
    const QString wievielte = "(select count(*) from Rechnung as G where G.Nummer=" + X + ".Nummer and "
                              + SQL_istGutschrift("G") + " and G.Rechnung_id<=" + X + ".Rechnung_id)";
    return "case when " + SQL_istGutschrift(X) + " then " + SQL_Text(art.Arten[Art_Gutschrift].Vorsatz) + "+"
           + nummer + "+(case when " + wievielte + ">1 then '/'+convert(varchar," + wievielte
           + ") else '' end) else " + SQL_Text(art.Vorsatz) + "+" + nummer + " end";
}

QString SQL_Gutschriftnummer(const QString& X) {
    return "case when " + SQL_istGutschrift(X) + " then " + SQL_Rechnungsnummer(X) + " end";
}

QString Rechnungsnummer(qint64 Rechnung_id) {
    Recordset rechnung(oDatenbank->cn,
                       "Select " + SQL_Rechnungsnummer("R")
                           + " as Nummer from Rechnung as R where R.Rechnung_id=" + SQL_Zahl(Rechnung_id));
    return rechnung.next() ? rechnung[0].text() : QString();
}

QString SQL_Datum_der_Rechnung(const QString& X) {
    return "(select max(E.Datum_Rechnung) from Rechnung as E where E.Nummer=" + X
           + ".Nummer and not E.Nummer=0 and not " + SQL_istGutschrift("E") + ")";
}
