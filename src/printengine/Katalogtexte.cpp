#include "printengine/Katalogtexte.h"

#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"
#include "shell/Attributtext.h"
#include "shell/SQL_Text.h"

namespace {

struct Katalog {
    QString Text, Produkt, Hinweis; ///< attribute texts
    QString Bild;
};

/// Texts at level 0 hold for the article everywhere, the others for one page of the catalogue. A quotation
/// text at level 0 stands for all of them; without one, the last of each kind counts.
Katalog Katalog_lesen(const Value& Artikel_id) {
    Recordset texte(oDatenbank->cn, "Select Nametext,struktur_id,memo,datasource from "
                                        + oDatenbank->Table("adp_S_Itemtext")
                                        + " where item_id=" + SQL_Zahl(Artikel_id) + " order by struktur_id");
    Katalog katalog;
    bool Angebotstext = false;
    while (texte.next()) {
        const QString art = texte["Nametext"].text();
        const bool ueberall = texte["struktur_id"].wholeOr(0) == 0;
        QString memo = texte["memo"].text();
        if (art == "Abbildung" && katalog.Bild.isEmpty())
            katalog.Bild = texte["datasource"].text();
        if (memo.isEmpty() || Angebotstext)
            continue;
        if (memo.endsWith("\\013"))
            memo += " \\010 ";
        if (ueberall) {
            Angebotstext = art == "Angebotstext";
            if (Angebotstext)
                katalog.Text = memo;
        } else if (art == "Typbeschreibung") {
            katalog.Text = memo;
        } else if (art == "Produktbeschreibung") {
            katalog.Produkt = memo;
        } else if (art == "Artikelhinweis") {
            katalog.Hinweis = memo;
        }
    }
    return katalog;
}

RichText Katalogtext(const Katalog& katalog) {
    RichText text = Attributtext_to_RTF(katalog.Text + katalog.Hinweis, false);
    if (!katalog.Produkt.isEmpty()) {
        RichText produkt = Attributtext_to_RTF(katalog.Produkt, false);
        produkt.select(0, produkt.length());
        produkt.setBold(false);
        produkt.setFontSize(10);
        text.select(text.length(), 0);
        text.replaceSelection(produkt);
    }
    return text;
}

} // namespace

Positionsbeschreibung Beschreibung_lesen(cl_PrintV& druck, const Recordset& position) {
    const bool Langposition = position["LP"].wholeOr(0) != 0;
    QString bild = position["Bild"].text();
    Positionsbeschreibung beschreibung{RichText::fromRtf(position["LANG"].text()), {}};
    if ((!Langposition || bild.isEmpty()) && !position["A_ID"].isNull()) {
        const Katalog katalog = Katalog_lesen(position["A_ID"]);
        if (bild.isEmpty() && !katalog.Bild.isEmpty())
            bild = files::join(files::join(einstellungen.Pfad_Preisliste, "Bausteine"), katalog.Bild);
        if (!Langposition && !(katalog.Text + katalog.Hinweis + katalog.Produkt).isEmpty())
            beschreibung.Text = Katalogtext(katalog);
    }
    if (bild.contains(u'\\')) // a bare name leads to no file
        beschreibung.Bild = druck.Bilder.laden(bild);
    return beschreibung;
}
