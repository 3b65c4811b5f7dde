#include "layouts/cl_Formeditor_druck.h"

#include "platform/files/Files.h"

void cl_Formeditor_druck::laden_Briefpapier(const QString& datei) {
    Papier = files::fileExists(datei) ? datei_laden(datei) : Briefpapier();
    Papier.Bilder.removeIf([](const Bild_Typ& bild) { return !files::fileExists(bild.Pfad); });
    Texte.clear();
    for (const Zeile_Typ& zeile : Papier.Zeilen)
        Texte << RichText::fromRtf(zeile.Text);
}

void cl_Formeditor_druck::NeueSeite(PrintDocument& document) {
    for (int i = 0; i < Texte.size(); ++i)
        document.textBox(Texte[i], Papier.Zeilen[i].Left, Papier.Zeilen[i].Top, Papier.Zeilen[i].Width);
    for (const Bild_Typ& bild : Papier.Bilder)
        document.picture(Bilder.laden(bild.Pfad), {bild.Left, bild.Top, bild.Width, bild.Height});
    if (!Papier.Logos.isEmpty()) {
        const Logo_Typ& logo = Papier.Logos.first();
        document.picture(Bilder.laden(Logo_Datei, "Logo: "), {logo.Left, logo.Top, logo.Width, logo.Height});
    }
    if (get_margintop() > 0)
        document.settings.marginTop = get_margintop();
}
