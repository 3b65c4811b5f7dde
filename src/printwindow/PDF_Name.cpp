#include "printwindow/PDF_Name.h"

#include "documents/Dokumentart.h"
#include "printwindow/Druckabfragen.h"

QString PDF_Name(const Druckauftrag& auftrag) {
    const Dokumentart& art = Dokumentart::von(auftrag.Druckform);
    const Recordset kopf = Kopf_lesen(auftrag.Druckform, auftrag.ids.last());
    cVorgangsnummer nummer = art.Nummer;
    nummer.setDatum(kopf["Vorgangsdatum"]);
    nummer.setValue(int(kopf["Vorgangsnummer"].whole()));
    // A credit note has the number of its invoice.
    const bool gutschrift = auftrag.Druckform == "Rechnung" && kopf["Vorgangsart"].text() == "Gutschrift";
    QString name = (gutschrift ? "G_" : art.Dateivorsatz) + nummer.FormatedNumber();
    if (const QString suchname = kopf["Suchname"].text().simplified(); !suchname.isEmpty())
        name += "_" + suchname;
    static const QRegularExpression unzulaessig(R"([\\/:*?"<>|])");
    return name.replace(unzulaessig, "-");
}
