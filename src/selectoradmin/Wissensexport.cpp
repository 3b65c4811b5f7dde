#include "selectoradmin/Wissensexport.h"

#include "exchange/Fragemodus.h"
#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"

Wissensexport::Wissensexport() : Dateirahmen("FRM_XMLExport", "XML-File:") {
    datei_ =
        Dateizeilen({"tx_xmlpfad", "tx_xmlfile", "cmd_PicPfad"}, "Pfad auswählen", "XML (*.xml)", Schreiben);
    Knopf("cmd_XMLExport", "Export", [this] {
        constexpr QLatin1StringView Endung(".XML");
        QString pfad = datei_.Pfad();
        if (pfad.endsWith(Endung, Qt::CaseInsensitive))
            pfad.chop(Endung.size());
        pfad += Endung;
        if (!files::fileExists(pfad)
            || ask("Das XML-File: " + pfad + " existiert bereits!\rSoll das File überschrieben werden ?",
                   window()->parentWidget()->windowTitle()))
            Schreiben_XML_Fragemodus(pfad);
        Q_EMIT fertig();
    });
}
