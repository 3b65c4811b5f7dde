#include "printengine/Katalogtexte.h"

QHash<qint64, Katalogtext> Katalogtexte_von(const Recordset& positionen) {
    QList<qint64> artikel;
    for (int zeile = 0, spalte = positionen.fieldIndex("A_ID"); zeile < positionen.rowCount(); ++zeile)
        artikel << positionen.value(zeile, spalte).wholeOr(0);
    return Katalogtexte_lesen(artikel, {.Papier = true});
}

Positionsbeschreibung Beschreibung_lesen(cl_PrintV& druck, const Recordset& position,
                                         const Katalogtext& katalog) {
    Positionsbeschreibung beschreibung{RichText::fromRtf(position["LANG"].text()), {}};
    if (position["LP"].wholeOr(0) == 0 && katalog.Text.length() > 0)
        beschreibung.Text = katalog.Text;
    QString bild = position["Bild"].text();
    if (bild.isEmpty())
        bild = katalog.Bild;
    if (bild.contains(u'\\')) // a bare name leads to no file
        beschreibung.Bild = druck.Bilder.laden(bild);
    return beschreibung;
}
