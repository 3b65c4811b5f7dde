#include "printengine/Katalogtexte.h"

#include "articles/Katalogtext.h"

Positionsbeschreibung Beschreibung_lesen(cl_PrintV& druck, const Recordset& position) {
    const bool Langposition = position["LP"].wholeOr(0) != 0;
    QString bild = position["Bild"].text();
    Positionsbeschreibung beschreibung{RichText::fromRtf(position["LANG"].text()), {}};
    if ((!Langposition || bild.isEmpty()) && !position["A_ID"].isNull()) {
        const Katalogtext katalog =
            Katalogtext_lesen(position["A_ID"].whole(), {.Text = !Langposition, .Papier = true});
        if (bild.isEmpty())
            bild = katalog.Bild;
        if (katalog.Text.length() > 0)
            beschreibung.Text = katalog.Text;
    }
    if (bild.contains(u'\\')) // a bare name leads to no file
        beschreibung.Bild = druck.Bilder.laden(bild);
    return beschreibung;
}
