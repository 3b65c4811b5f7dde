#include "catalogue/cPRLSeite.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Twips.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"

#include <QSet>

namespace {

using Art = Katalogelement::Art;
using Inhalt = Katalogelement::Inhalt;

/// Names that begin with "_" are the template's own.
Inhalt Inhalt_von(const QString& Name) {
    static const std::map<QString, Inhalt, text::Less> inhalte = {
        {"Seite", Inhalt::Vorlage},       {"Register", Inhalt::Stelle},
        {"Gruppe", Inhalt::Titel},        {"Logo", Inhalt::Logo},
        {"Abbildung", Inhalt::Abbildung}, {"Typbeschreibung", Inhalt::Typbeschreibung},
        {"Produkt", Inhalt::Produkt}};
    const auto bekannter = inhalte.find(Name);
    return bekannter != inhalte.end() ? bekannter->second
           : Name.startsWith(u'_')    ? Inhalt::Vorlage
                                      : Inhalt::Bloecke;
}

Art Art_von(const QString& Item_typ) {
    const QString typ = Item_typ.trimmed().toUpper();
    return typ == "FRAME"   ? Art::Bereich
           : typ == "TEXT"  ? Art::Text
           : typ == "TABLE" ? Art::Tabelle
           : typ == "IMAGE" ? Art::Bild
                            : Art::Luft;
}

/// "2000;^2200;;>2000"
Spalten Spalten_lesen(const QString& format) {
    Spalten spalten;
    if (format.trimmed().isEmpty())
        return spalten;
    for (const QString& eintrag : format.split(u';')) {
        const QString text = eintrag.trimmed();
        const bool marke = !text.isEmpty() && !text[0].isDigit();
        spalten.append({text.isEmpty() ? restliche_Breite : text.mid(marke ? 1 : 0).toDouble(),
                        text.startsWith(u'^')   ? Qt::AlignHCenter
                        : text.startsWith(u'>') ? Qt::AlignRight
                                                : Qt::AlignLeft});
    }
    return spalten;
}

Katalogelement Element(const Recordset& zeile) {
    const auto farbe = [&](const char* feld) { return fromBgr(quint32(zeile[feld].wholeOr(0))); };
    const QString name = zeile["Name"].text().trimmed();
    Katalogelement element{
        .Name = name, .art = Art_von(zeile["Item_typ"].text()), .inhalt = Inhalt_von(name)};
    element.frame = zeile["frame"].numberOr(0);
    element.Indentleft = zeile["Indentleft"].numberOr(0);
    element.Indenttop = zeile["Indenttop"].numberOr(0);
    element.Width = zeile["Width"].numberOr(0);
    element.Height = zeile["Height"].numberOr(0);
    constexpr double duenne_Linie = 100;
    if (element.art == Art::Bild && element.Height > duenne_Linie && !text::same(name, u"_GS"))
        element.Height = 0; // only the office's logo and thin lines have a height of their own
    const qint64 align = zeile["Align"].wholeOr(0);
    element.Align = align == 1 ? Qt::AlignHCenter : align == 2 ? Qt::AlignRight : Qt::AlignLeft;
    element.Datasource = zeile["Datasource"].text();
    element.Datamember = zeile["Datamember"].text();
    element.Dataformat = Spalten_lesen(zeile["Dataformat"].text());
    element.Font = zeile["Font"].text();
    element.ForeColor = farbe("ForeColor");
    element.BorderColor = farbe("BorderColor");
    if (zeile["Backstyle"].wholeOr(1) != 1)
        element.BackColor = farbe("BackColor");
    return element;
}

/// Tells from their places in the template what comes again on further sheets and what stands beside
/// pictures.
void einteilen(QList<Katalogelement>& muster) {
    for (Katalogelement& element : muster) {
        if (element.inhalt > Inhalt::Logo || element.art == Art::Tabelle)
            break;
        element.kopf = Katalogelement::Kopf::Blatt;
    }
    double rechts_vom_Bild = 0;
    for (qsizetype i = 0; i < muster.size(); ++i) {
        Katalogelement& element = muster[i];
        if (element.inhalt == Inhalt::Abbildung)
            rechts_vom_Bild = element.Indentleft + element.Width - Katalogelement::Bildversatz;
        else if (element.art == Art::Text && element.Width == 0 && rechts_vom_Bild > 0)
            element.neben_Bild = element.Indentleft >= rechts_vom_Bild;
        if (element.inhalt == Inhalt::Typbeschreibung) {
            element.kopf = Katalogelement::Kopf::Gruppe;
            for (qsizetype kopf = i - 1; kopf >= 0 && muster[kopf].art == Art::Tabelle; --kopf) {
                muster[kopf].kopf = Katalogelement::Kopf::Tabelle;
                muster[kopf].mit_naechstem = true;
            }
        }
    }
}

/// A text or picture of the page or, with an Artikel_id, of an article on it.
struct Block {
    qint64 Artikel_id;
    QString Art, Datasource, Memo;

    /// A text that was typed for this page alone has no name.
    QString Name() const { return Datasource.trimmed().isEmpty() ? Memo : Datasource; }
};

struct Artikel {
    qint64 Artikel_id;
    QStringList Zellen;
};

struct Seiteninhalt {
    QString Register, Nametext;
    QList<Block> Bloecke = {};
    QList<Artikel> Artikelliste = {};

    QList<Block> Bloecke_von(const QString& art, qint64 Artikel_id = 0) const {
        QList<Block> bloecke;
        QSet<QString> schon;
        for (const Block& block : Bloecke)
            if (block.Art == art && !block.Name().isEmpty()
                && (Artikel_id == 0 || block.Artikel_id == Artikel_id) && !schon.contains(block.Name())) {
                schon << block.Name();
                bloecke << block;
            }
        return bloecke;
    }
};

QHash<qint64, QStringList> Artikelzeilen(const QString& seiten, double Faktor) {
    QHash<qint64, QStringList> zeilen;
    Recordset artikel(oDatenbank->cn,
                      "Select Artikel_id,Produkttyp,Kurztext,Matchcode,VK_Liste,Rabatt from Artikel where "
                      "Artikel_id in (Select Item_ID from adp_S_Item where "
                          + seiten + " union Select Item_ID from adp_S_Itemtext where " + seiten + ")");
    while (artikel.next()) {
        const char* name = artikel["Produkttyp"].isEmpty() ? "Kurztext" : "Produkttyp";
        const qint64 preis =
            Verkaufspreis(Artikelpreis(artikel["VK_Liste"]), artikel["Rabatt"].text(), 100 * Faktor);
        zeilen.insert(artikel["Artikel_id"].whole(),
                      {artikel[name].text(), artikel["Matchcode"].text(), Betragstext(preis)});
    }
    return zeilen;
}

/// By Struktur_ID.
QHash<qint64, Seiteninhalt> Inhalte_lesen(const QList<qint64>& ids, double Faktor) {
    Connection& cn = oDatenbank->cn;
    const QString seiten = "Struktur_ID in (" + SQL_Liste(ids) + ")";
    QHash<qint64, Seiteninhalt> inhalte;
    for (Recordset titel(cn, "Select Struktur_ID,Register,Nametext from adp_Struktur where " + seiten);
         titel.next();)
        inhalte.insert(titel[0].whole(), {.Register = titel[1].text(), .Nametext = titel[2].text()});

    const QHash<qint64, QStringList> zeilen = Artikelzeilen(seiten, Faktor);
    const auto Artikel_aufnehmen = [&](Seiteninhalt& inhalt, qint64 id, bool vorn = false) {
        const auto gleicher = [id](const Artikel& artikel) { return artikel.Artikel_id == id; };
        if (zeilen.contains(id)
            && std::none_of(inhalt.Artikelliste.begin(), inhalt.Artikelliste.end(), gleicher))
            inhalt.Artikelliste.insert(vorn ? 0 : inhalt.Artikelliste.size(), Artikel{id, zeilen[id]});
    };
    for (Recordset artikel(cn, "Select Struktur_ID,Item_ID from adp_S_Item where " + seiten
                                   + " order by nn,S_Item_ID");
         artikel.next();)
        Artikel_aufnehmen(inhalte[artikel[0].whole()], artikel[1].wholeOr(0));

    Recordset bloecke(
        cn, "Select Struktur_ID,0 as Artikel_id,nn,Nametext,Datasource,[Memo] from adp_S_Text where " + seiten
                + " union all Select Struktur_ID,Item_ID,nn,Nametext,Datasource,[Memo] from "
                  "adp_S_Itemtext where "
                + seiten + " order by 2,3,5");
    while (bloecke.next()) {
        Seiteninhalt& inhalt = inhalte[bloecke[0].whole()];
        const Block block{bloecke[1].wholeOr(0), bloecke[3].text(), bloecke[4].text(),
                          bloecke[5].isNull() ? QString() : bloecke[5].text()};
        inhalt.Bloecke << block;
        if (block.Art == "Typbeschreibung") // which is enough to bring an article onto the page, at its top
            Artikel_aufnehmen(inhalt, block.Artikel_id, true);
    }
    return inhalte;
}

/// Puts a page together.
class Aufbau {
public:
    explicit Aufbau(const Seiteninhalt& inhalt) : inhalt_(inhalt) {}

    void Element(const Katalogelement& element) {
        switch (element.inhalt) {
        case Inhalt::Vorlage:
            Seite << element;
            break;
        case Inhalt::Stelle:
            Text(element, inhalt_.Register);
            break;
        case Inhalt::Titel:
            Text(element, inhalt_.Nametext);
            break;
        default:
            for (const Block& block :
                 inhalt_.Bloecke_von(element.Name).mid(0, element.inhalt == Inhalt::Logo ? 1 : -1))
                Block_zeigen(element, block);
        }
    }

    /// `form`: the description and what follows it in its frame.
    void Artikel_zeigen(const QList<Katalogelement>& form) {
        QString typ;
        for (const Artikel& artikel : inhalt_.Artikelliste) {
            const qsizetype anfang = Seite.size();
            for (const Block& block : inhalt_.Bloecke_von(form.first().Name, artikel.Artikel_id))
                if (block.Name() != std::exchange(typ, block.Name()))
                    Block_zeigen(form.first(), block);
            for (const Katalogelement& element : form.mid(1)) {
                if (element.inhalt == Inhalt::Produkt) {
                    Seite << element;
                    Seite.last().Zellen = artikel.Zellen;
                }
                for (const Block& block : inhalt_.Bloecke_von(element.Name, artikel.Artikel_id))
                    Block_zeigen(element, block);
            }
            for (qsizetype i = anfang; i + 1 < Seite.size(); ++i)
                Seite[i].mit_naechstem = true;
        }
    }

    QList<Katalogelement> Seite;

private:
    void Text(const Katalogelement& element, const QString& text) {
        if (text.isEmpty())
            return;
        Seite << element;
        Seite.last().Datamember = text;
    }
    void Block_zeigen(const Katalogelement& element, const Block& block) {
        Seite << element;
        Seite.last().Datasource = block.Datasource;
        Seite.last().Memo = block.Memo;
    }

    const Seiteninhalt& inhalt_;
};

} // namespace

cPRLSeite::cPRLSeite(int Muster_Nr) {
    Recordset zeilen(oDatenbank->cn, "Select * from Frames where Register like '" + Like_maskieren("_")
                                         + "%' and pnn=" + SQL_Zahl(Muster_Nr) + " order by frame,pnne");
    while (zeilen.next())
        Muster << Element(zeilen);
    if (Muster.isEmpty())
        throw Error("In der Arbeitsdatenbank fehlt die Vorlage für die Seiten der Preisliste (Tabelle "
                    "„Frames“). Ohne sie lassen sie sich nicht zeigen.");
    einteilen(Muster);
}

static QList<Katalogelement> fuellen(const QList<Katalogelement>& muster, const Seiteninhalt& inhalt) {
    Aufbau aufbau(inhalt);
    if (!muster.isEmpty() && muster.first().Name != "Seite")
        aufbau.Seite << Katalogelement{.kopf = Katalogelement::Kopf::Blatt}; // a little room at the top
    for (qsizetype i = 0; i < muster.size(); ++i) {
        if (muster[i].kopf == Katalogelement::Kopf::Tabelle && inhalt.Artikelliste.isEmpty())
            continue;
        if (muster[i].inhalt != Inhalt::Typbeschreibung) {
            aufbau.Element(muster[i]);
            continue;
        }
        QList<Katalogelement> form{muster[i]};
        while (i + 1 < muster.size() && muster[i + 1].frame == form.first().frame)
            form << muster[++i];
        aufbau.Artikel_zeigen(form);
    }
    const auto ist_Abbildung = [](const Katalogelement& element) {
        return element.inhalt == Inhalt::Abbildung;
    };
    if (std::none_of(aufbau.Seite.begin(), aufbau.Seite.end(), ist_Abbildung))
        for (Katalogelement& element : aufbau.Seite)
            if (std::exchange(element.neben_Bild, false))
                element.Indentleft = 0; // which only left room for the pictures
    return aufbau.Seite;
}

QList<QList<Katalogelement>> cPRLSeite::cLoadSeiten(const QList<qint64>& Struktur_ids) const {
    const QHash<qint64, Seiteninhalt> inhalte = Inhalte_lesen(Struktur_ids, PreisFaktor);
    QList<QList<Katalogelement>> seiten;
    for (const qint64 id : Struktur_ids)
        seiten << fuellen(Muster, inhalte.value(id));
    return seiten;
}
