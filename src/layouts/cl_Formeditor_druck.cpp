#include "layouts/cl_Formeditor_druck.h"

#include "platform/files/Files.h"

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

void cl_Formeditor_druck::NeueSeite(PrintDocument& document) {
    Elemente_zeichnen(document);
    if (!Papier.Logos.isEmpty() && !Logo_Datei.isEmpty()) {
        const Logo_Typ& logo = Papier.Logos.first();
        document.picture(Bilder.laden(Logo_Datei, "Logo: "), {logo.Left, logo.Top, logo.Width, logo.Height});
    }
    if (get_margintop() > 0)
        document.settings.marginTop = get_margintop();
}
