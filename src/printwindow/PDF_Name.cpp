#include "printwindow/PDF_Name.h"

#include "printengine/Feldwert.h"
#include "printwindow/Druckabfragen.h"
#include "shell/Dokumentart.h"

QString PDF_Name(const Druckauftrag& auftrag) {
    const Dokumentart& art = Dokumentart::von(auftrag.Druckform);
    const Recordset kopf = Kopf_lesen(auftrag.Druckform, auftrag.ids.last());
    cVorgangsnummer nummer = art.Nummer;
    nummer.setDatum(kopf["Vorgangsdatum"]);
    nummer.setValue(int(kopf["Vorgangsnummer"].whole()));
    QString name = art.Art(Feldwert(kopf, "Vorgangsart").text()).Dateivorsatz + nummer.FormatedNumber();
    if (const QString suchname = kopf["Suchname"].text().simplified(); !suchname.isEmpty())
        name += "_" + suchname;
    static const QRegularExpression unzulaessig(R"([\\/:*?"<>|])");
    return name.replace(unzulaessig, "-");
}
