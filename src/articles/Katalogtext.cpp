#include "articles/Katalogtext.h"

#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"
#include "shell/Attributtext.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

namespace {

/// The catalogue's entries for an article: as attribute texts, and the file name of its picture.
struct Bausteine {
    QString Text, Produkt, Hinweis, Bild;
    bool Angebotstext = false; ///< Text is the article's own

    void Text_merken(const QString& art, bool eigener, QString memo) {
        if (memo.isEmpty() || Angebotstext || eigener != (art == "Angebotstext"))
            return;
        if (memo.endsWith("\\013"))
            memo += " \\010 ";
        if (eigener || art == "Typbeschreibung")
            Text = memo;
        else if (art == "Produktbeschreibung")
            Produkt = memo;
        else if (art == "Artikelhinweis")
            Hinweis = memo;
        Angebotstext = eigener;
    }
};

Bausteine Bausteine_lesen(qint64 Artikel_id, const Katalogtextwahl& wahl) {
    Recordset zeilen(oDatenbank->cn,
                     "Select T.Nametext,T.Struktur_ID,T.Memo,T.Datasource,S.Struktur_ID as Seite,S.Pref from "
                     "adp_S_Itemtext "
                     "as T left join adp_Struktur as S on S.Struktur_ID=T.Struktur_ID where T.Item_ID="
                         + SQL_Zahl(Artikel_id) + (wahl.Text ? "" : " and T.Nametext='Abbildung'")
                         + " order by T.Struktur_ID,T.S_Itemtext_ID");
    Bausteine bausteine;
    bool eigenes_Bild = false;
    while (zeilen.next()) {
        const QString art = zeilen["Nametext"].text();
        const bool eigener = zeilen["Struktur_ID"].wholeOr(0) == 0;
        if (art != "Abbildung") {
            bausteine.Text_merken(art, eigener, zeilen["Memo"].text());
            continue;
        }
        const bool aktuell = !zeilen["Seite"].isNull() && zeilen["Pref"].text().trimmed().isEmpty();
        if (bausteine.Bild.isEmpty() || (wahl.aktuelles_Bild && aktuell && !eigenes_Bild)) {
            bausteine.Bild = zeilen["Datasource"].text();
            eigenes_Bild = eigener;
        }
    }
    return bausteine;
}

} // namespace

Katalogtext Katalogtext_lesen(qint64 Artikel_id, const Katalogtextwahl& wahl) {
    const Bausteine bausteine = Bausteine_lesen(Artikel_id, wahl);
    Katalogtext katalog;
    if (!bausteine.Bild.isEmpty())
        katalog.Bild = files::join(files::join(einstellungen.Pfad_Preisliste, "Bausteine"), bausteine.Bild);
    const QString text = bausteine.Text + bausteine.Hinweis;
    if ((text + bausteine.Produkt).isEmpty())
        return katalog;
    katalog.Text = Attributtext_to_RTF(wahl.Papier ? text : text + bausteine.Produkt, false);
    if (wahl.Papier && !bausteine.Produkt.isEmpty()) {
        RichText produkt = Attributtext_to_RTF(bausteine.Produkt, false);
        produkt.select(0, produkt.length());
        produkt.setBold(false);
        produkt.setFontSize(10);
        katalog.Text.select(katalog.Text.length(), 0);
        katalog.Text.replaceSelection(produkt);
    }
    return katalog;
}
