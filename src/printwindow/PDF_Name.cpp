#include "printwindow/PDF_Name.h"

#include "database/Lesen.h"
#include "printwindow/Druckabfragen.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

static QString Dateiname(const QString& vorsatz, const Recordset& kopf, cVorgangsnummer nummer,
                         const QString& zusatz = {}) {
    nummer.setDatum(kopf["Vorgangsdatum"]);
    nummer.setValue(int(kopf["Vorgangsnummer"].wholeOr(0)));
    QString name = vorsatz + nummer.FormatedNumber() + zusatz;
    if (const QString suchname = kopf["Suchname"].text().simplified(); !suchname.isEmpty())
        name += "_" + suchname;
    static const QRegularExpression unzulaessig(R"([\\/:*?"<>|])");
    return name.replace(unzulaessig, "-");
}

QString PDF_Name(const Druckauftrag& auftrag) {
    const Dokumentart& art = Dokumentart::von(auftrag.Druckform);
    const Recordset kopf = Kopf_lesen(auftrag.Druckform, auftrag.ids.last());
    const QString wievielte = Feldwert(kopf, "Belegnummer").text().section(u'/', 1); // "2" of "G000017/2"
    QString zusatz = wievielte.isEmpty() ? "" : "-" + wievielte;
    if (!Feldwert(kopf, "Datum_Storno").isNull())
        zusatz += "-Storno";
    return Dateiname(art.Art(int(Feldwert(kopf, "Vorgangstyp_id").wholeOr(0))).Dateivorsatz, kopf, art.Nummer,
                     zusatz);
}

QString PDF_Name(const Planungsauftrag& auftrag) {
    static const QHash<Planungsliste, QString> vorsatz = {{Planungsliste::Artikelliste, "A_"},
                                                          {Planungsliste::Stueckliste, "S_"},
                                                          {Planungsliste::Lieferschein, "L_"},
                                                          {Planungsliste::Packliste, "P_"},
                                                          {Planungsliste::Bestellung, "B_"}};
    const bool lieferung =
        auftrag.Liste == Planungsliste::Lieferschein || auftrag.Liste == Planungsliste::Packliste;
    QString zusatz = lieferung && auftrag.SubID != 0 ? "-" + QString::number(auftrag.SubID) : QString();
    if (auftrag.Liste == Planungsliste::Bestellung) {
        Recordset lieferant(oDatenbank->cn,
                            "Select Firma from ast_Lieferant where Lieferant=" + SQL_Zahl(auftrag.SubID));
        zusatz = "_" + (lieferant.next() ? lieferant[0].text().simplified() : "Sonstige");
    }
    return Dateiname(vorsatz[auftrag.Liste], Kopf_lesen(Beleg::Planung, auftrag.ids.last()), Nummer_Auftrag,
                     zusatz);
}
