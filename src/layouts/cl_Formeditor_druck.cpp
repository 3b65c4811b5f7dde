#include "layouts/cl_Formeditor_druck.h"

#include "platform/files/Files.h"
#include "shell/Bilder.h"

void cl_Formeditor_druck::laden_Briefpapier(const QString& datei) {
    setBriefpapier(files::fileExists(datei) ? datei_laden(datei) : Briefpapier());
}

void cl_Formeditor_druck::setBriefpapier(const Briefpapier& papier) {
    Papier = papier;
    Papier.Bilder.removeIf([](const Bild_Typ& bild) { return !files::fileExists(bild.Pfad); });
    Texte.clear();
    for (const Zeile_Typ& zeile : Papier.Zeilen)
        Texte << RichText::fromRtf(zeile.Text);
}

QList<double> cl_Formeditor_druck::Elemente_zeichnen(PrintDocument& document) {
    QList<double> Hoehen;
    for (int i = 0; i < Texte.size(); ++i) {
        const Zeile_Typ& zeile = Papier.Zeilen[i];
        Hoehen << document.textBox(Texte[i], zeile.Left, zeile.Top, zeile.Width);
    }
    for (const Bild_Typ& bild : Papier.Bilder)
        document.picture(Bilder.laden(bild.Pfad), {bild.Left, bild.Top, bild.Width, bild.Height});
    return Hoehen;
}

void cl_Formeditor_druck::Seitenzahl(PrintDocument& document, int seite) {
    document.setFooter("||Seite: " + QString::number(seite));
}

void cl_Formeditor_druck::NeueSeite(PrintDocument& document) {
    Elemente_zeichnen(document);
    if (!Papier.Logos.isEmpty() && !Logo_Datei.isEmpty()) {
        const Logo_Typ& kasten = Papier.Logos.first();
        QRectF platz(kasten.Left, kasten.Top, kasten.Width, kasten.Height);
        const QImage logo = Bilder.laden(Logo_Datei, "Logo: ");
        if (!logo.isNull()) // as large as it can be, from the corner that was placed on the sheet
            platz.setSize(Bild_einpassen(double(logo.width()) / logo.height(), platz).size());
        document.picture(logo, platz);
    }
    if (get_margintop() > 0)
        document.settings.marginTop = get_margintop();
}
