#include "articles/Katalogtext.h"

#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"
#include "shell/Attributtext.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

namespace {

/// The catalogue's entries for an article: as attribute texts, and the file name of its picture.
struct Bausteine {
    QString Text, Produkt, Hinweis, Bild;
    bool Angebotstext = false; ///< Text is the article's own
    bool eigenes_Bild = false;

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

void Bausteine_lesen(const QString& Artikel_ids, const Katalogtextwahl& wahl,
                     QHash<qint64, Bausteine>& alle) {
    Recordset zeilen(oDatenbank->cn,
                     "Select T.Item_ID,T.Nametext,T.Struktur_ID,T.Memo,T.Datasource,S.Struktur_ID as Seite,"
                     "S.Pref from adp_S_Itemtext "
                     "as T left join adp_Struktur as S on S.Struktur_ID=T.Struktur_ID where T.Item_ID in ("
                         + Artikel_ids + ")" + (wahl.Text ? "" : " and T.Nametext='Abbildung'")
                         + " order by T.Struktur_ID,T.S_Itemtext_ID");
    while (zeilen.next()) {
        Bausteine& bausteine = alle[zeilen["Item_ID"].whole()];
        const QString art = zeilen["Nametext"].text();
        const bool eigener = zeilen["Struktur_ID"].wholeOr(0) == 0;
        if (art != "Abbildung") {
            bausteine.Text_merken(art, eigener, zeilen["Memo"].text());
            continue;
        }
        const bool aktuell = !zeilen["Seite"].isNull() && zeilen["Pref"].text().trimmed().isEmpty();
        if (bausteine.Bild.isEmpty() || (wahl.aktuelles_Bild && aktuell && !bausteine.eigenes_Bild)) {
            bausteine.Bild = zeilen["Datasource"].text();
            bausteine.eigenes_Bild = eigener;
        }
    }
}

QString Bildpfad(const QString& datei) {
    return datei.isEmpty() ? QString()
                           : files::join(files::join(einstellungen.Pfad_Preisliste, "Bausteine"), datei);
}

Katalogtext zusammengesetzt(const Bausteine& bausteine, const Katalogtextwahl& wahl) {
    Katalogtext katalog;
    katalog.Bild = Bildpfad(bausteine.Bild);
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

} // namespace

QHash<qint64, Katalogtext> Katalogtexte_lesen(const QList<qint64>& Artikel_ids, const Katalogtextwahl& wahl) {
    QHash<qint64, Bausteine> alle;
    for (const QString& ids : SQL_Listen(Artikel_ids))
        Bausteine_lesen(ids, wahl, alle);
    QHash<qint64, Katalogtext> texte;
    for (auto bausteine = alle.cbegin(); bausteine != alle.cend(); ++bausteine)
        texte.insert(bausteine.key(), zusammengesetzt(*bausteine, wahl));
    return texte;
}

Katalogtext Katalogtext_lesen(qint64 Artikel_id, const Katalogtextwahl& wahl) {
    return Katalogtexte_lesen({Artikel_id}, wahl).value(Artikel_id);
}

static QString eigener(qint64 Artikel_id, const char* art) {
    return " from adp_S_Itemtext where Struktur_ID=0 and Nametext='" + QString(art)
           + "' and Item_ID=" + SQL_Zahl(Artikel_id);
}

Katalogtext Eigener_Text_lesen(qint64 Artikel_id) {
    Katalogtext eigene;
    // Of several the one that Katalogtext_lesen() takes.
    Recordset text(oDatenbank->cn,
                   "Select [Memo]" + eigener(Artikel_id, "Angebotstext") + " order by S_Itemtext_ID");
    while (text.next())
        if (!text[0].isEmpty()) {
            eigene.Text = Attributtext_to_RTF(text[0].text());
            break;
        }
    Recordset bild(oDatenbank->cn,
                   "Select Datasource" + eigener(Artikel_id, "Abbildung") + " order by S_Itemtext_ID");
    if (bild.next())
        eigene.Bild = Bildpfad(bild[0].text());
    return eigene;
}

void Eigener_Text_speichern(qint64 Artikel_id, const RichText& text) {
    Connection& cn = oDatenbank->cn;
    const QString attributtext = RTF_to_Attributtext(text); // has no pictures
    Transaction alles(cn);
    cn.execute("Delete" + eigener(Artikel_id, "Angebotstext"));
    if (!Attributtext_to_RTF(attributtext).plainText().trimmed().isEmpty()
        && cn.execute("Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext,[Memo],Datum_Stand) Select "
                      "0,Artikel_id,'Angebotstext',"
                      + SQL_Text(attributtext) + u',' + oDatenbank->inSQL_Datetime(text::now())
                      + " from Artikel where Artikel_id=" + SQL_Zahl(Artikel_id))
               == 0)
        throw Error("Der Artikel ist nicht mehr vorhanden.");
    alles.commit();
}
