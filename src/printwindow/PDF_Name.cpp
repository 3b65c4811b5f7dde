#include "printwindow/PDF_Name.h"

#include "printwindow/Druckabfragen.h"
#include "shell/cVorgangsnummer.h"

QString PDF_Name(const Druckauftrag& auftrag) {
    const auto [prefix, format] = auftrag.Druckform == "Angebot"    ? std::pair("AN_", &Nummer_Angebot)
                                  : auftrag.Druckform == "Auftrag"  ? std::pair("AB_", &Nummer_Auftrag)
                                  : auftrag.Druckform == "Rechnung" ? std::pair("R_", &Nummer_Rechnung)
                                                                    : std::pair("M_", &Nummer_Mahnung);
    const Recordset kopf = Kopf_lesen(auftrag.Druckform, auftrag.ids.last());
    cVorgangsnummer nummer = *format;
    nummer.setDatum(kopf["Vorgangsdatum"]);
    nummer.setValue(int(kopf["Vorgangsnummer"].whole()));
    // A credit note has the number of its invoice.
    const bool gutschrift = auftrag.Druckform == "Rechnung" && kopf["Vorgangsart"].text() == "Gutschrift";
    QString name = (gutschrift ? "G_" : prefix) + nummer.FormatedNumber();
    if (const QString suchname = kopf["Suchname"].text().simplified(); !suchname.isEmpty())
        name += "_" + suchname;
    static const QRegularExpression unzulaessig(R"([\\/:*?"<>|])");
    return name.replace(unzulaessig, "-");
}
