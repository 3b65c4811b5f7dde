#include "exchange/Preislistenexport.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "exchange/Altbestand.h"
#include "exchange/Artikelstammexport.h"
#include "exchange/Bausteinbilder.h"
#include "exchange/Untersaetze.h"
#include "exchange/XMLExport.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "shell/Einstellungen.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

namespace {

QList<qint64> Laden_Seitenliste(const QString& gruppierung) {
    static const QRegularExpression aeltere("^Preisliste \\((.+)\\)$");
    const QString liste = aeltere.match(gruppierung).captured(1);
    return Ids_lesen(oDatenbank->cn, "Select Struktur_ID from adp_Struktur where "
                                         + Alte_Seiten::Bedingung(liste)
                                         + " order by Reg desc,Kapitel,Seite");
}

/// The articles of a page, each followed by its texts there; one without any has an empty group.
void Leistungen_schreiben(XMLExport& xml, Untersaetze& texte, qint64 seite) {
    constexpr int Kopf = 6;     // behind the page: Pos, LeistNr, Kurztext, Preis, Stand
    constexpr int Baustein = 7; // behind its key
    QList<Value> vorige;
    texte.jeder(seite, [&](const Recordset& text) {
        bool neu = vorige.isEmpty();
        for (int i = 1; i < Kopf && !neu; ++i)
            neu = !text[i].isNull() && !vorige[i - 1].isNull() && text[i] != vorige[i - 1];
        if (neu) {
            if (!vorige.isEmpty())
                xml.enden();
            vorige.clear();
            for (int i = 1; i < Kopf; ++i)
                vorige << text[i];
            xml.beginnen("Leistung");
            xml.Spalten(text, {.leere = XMLExport::LeereBleibt, .von = 1, .bis = Kopf});
            xml.enden();
            xml.beginnen("Bausteine");
        }
        if (text[Kopf].isNull())
            return;
        xml.beginnen("Baustein");
        xml.Spalten(text, {.Attribute = {"Bausteintyp"}, .leere = XMLExport::LeereBleibt, .von = Baustein});
        xml.enden();
    });
    if (!vorige.isEmpty())
        xml.enden();
}

void Preisliste_schreiben(XMLExport& xml, const QList<qint64>& seiten) {
    Connection& cn = oDatenbank->cn;
    QList<qint64> ids =
        Ids_lesen(cn, "Select Struktur_ID from adp_Struktur order by Kapitel,Seite,Reg,Struktur_ID");
    const QSet<qint64> gewaehlt(seiten.begin(), seiten.end());
    ids.removeIf([&](qint64 id) { return !gewaehlt.contains(id); });
    for (const QString& teil : SQL_Listen(ids)) {
        Untersaetze bausteine(cn, "Select Struktur_ID,nn as NN,Nametext as Bausteintyp,Datasource as "
                                  "Datasource,[Memo] as Shortrtf from adp_S_Text where Struktur_ID in ("
                                      + teil + ") order by nn,S_Text_ID");
        Untersaetze leistungen(
            cn, "Select SI.Struktur_ID,SI.nn as Pos,A.Matchcode as LeistNr,A.Produkttyp as Kurztext,"
                "A.VK_Liste as Preis,A.Datum_Stand as Stand,SIT.S_Itemtext_ID,SIT.Nametext as Bausteintyp,"
                "SIT.Datasource as Datasource,SIT.[Memo] as Shortrtf from ((adp_S_Item as SI inner join "
                "Artikel as A on A.Artikel_id=SI.Item_ID) left join adp_S_Itemtext as SIT on "
                "(SIT.Struktur_ID=SI.Struktur_ID and SIT.Item_ID=SI.Item_ID)) where SI.Struktur_ID in ("
                    + teil + ") order by SI.nn,SI.S_Item_ID,SIT.nn,SIT.S_Itemtext_ID");
        for (Recordset seite(
                 cn,
                 "Select S.Pref as Abschnitt,S.UniKey as [GUID],S.Nametext as Header,S.Reg as Register,"
                 "R0.Nametext as Registerheader,S.Kapitel as Kapitel,R1.Nametext as Kapitelheader,"
                 "S.Seite as Seite,S.Datum_Stand as Stand,S.Struktur_ID as ID from ((adp_Struktur as S inner "
                 "join adp_register as R0 on R0.Reg=S.Reg) inner join adp_register as R1 on R1.Reg=S.Reg) "
                 "where R0.Kapitel=0 and R1.Kapitel=S.Kapitel and (R0.Pref=S.Pref or (R0.Pref is Null and "
                 "S.Pref is Null)) and (R1.Pref=S.Pref or (R1.Pref is Null and S.Pref is Null)) and "
                 "S.Struktur_ID in ("
                     + teil + ") order by S.Kapitel,S.Seite,S.Reg,S.Struktur_ID");
             seite.next();) {
            const qint64 id = seite["ID"].whole();
            xml.beginnen("Seite");
            xml.Spalten(seite, {.Attribute = {"Abschnitt"}});
            xml.beginnen("Seitenbausteine");
            bausteine.jeder(id, [&](const Recordset& baustein) {
                xml.beginnen("Baustein");
                xml.Spalten(baustein,
                            {.Attribute = {"Bausteintyp"}, .leere = XMLExport::LeereFehlt, .von = 1});
                xml.enden();
            });
            xml.enden();
            xml.beginnen("Leistungen");
            Leistungen_schreiben(xml, leistungen, id);
            xml.enden();
            xml.enden();
        }
        repaintNow();
    }
}

QStringList Bilder_der_Seiten(const QList<qint64>& seiten) {
    QStringList namen;
    for (const QString& teil : SQL_Listen(seiten))
        namen << Texte_lesen(oDatenbank->cn,
                             "Select distinct Datasource from adp_S_Itemtext where Nametext='Abbildung' and "
                             "Struktur_ID in ("
                                 + teil + ")")
              << Texte_lesen(oDatenbank->cn,
                             "Select distinct Datasource from adp_S_Text where (Nametext='Abbildung' or "
                             "Nametext='Logo') and Struktur_ID in ("
                                 + teil + ")");
    return namen;
}

/// Pictures of articles that no page shows.
QStringList Bilder_der_Artikel() {
    return Texte_lesen(
        oDatenbank->cn,
        "Select distinct Datasource from adp_S_Itemtext where Nametext='Abbildung' and Struktur_ID=0 "
        "and Datasource not in (Select Datasource from adp_S_Itemtext where Nametext='Abbildung' and "
        "Struktur_ID<>0 and Datasource is not Null)");
}

bool ueberschreiben(const QString& datei, const QString& titel) {
    return !files::fileExists(datei)
           || ask("Das XML-File: " + datei + " existiert bereits!\nSoll das File überschrieben werden ?",
                  titel);
}

/// Nothing is written when there is nothing to write or the user wants to keep the old file.
void Export_XML_Artikel(std::optional<XMLExport>& xml, const QList<qint64>& ids, const QString& datei,
                        const XML_Exportauftrag& auftrag) {
    if (ids.isEmpty()) {
        say("Keine Leistungen ausgewählt!");
        return;
    }
    if (!ueberschreiben(datei, auftrag.Titel))
        return;
    const BusyPointer busy;
    showStep("Die Artikel werden geschrieben ...");
    xml.emplace(datei, "Artikelstamm");
    Artikelstamm_schreiben(*xml, Artikel_ergaenzen(ids), auftrag.mitEK);
}

QStringList Export_XML_Seiten(const QList<qint64>& seiten, const QString& name,
                              const XML_Exportauftrag& auftrag) {
    const QString datei = name + ".XML";
    std::optional<XMLExport> preisliste, artikelstamm;
    if (!auftrag.nurArtikelstamm) {
        if (files::fileExists(datei) ? !ueberschreiben(datei, auftrag.Titel)
                                     : files::folderExists(name)
                                           && !ask("Das Abbildungsverzeichnis: " + name
                                                       + " existiert bereits!\nSoll das Verzeichnis benutzt "
                                                         "werden ?",
                                                   auftrag.Titel))
            return {};
        const BusyPointer busy;
        showStep("Die Seiten der Preisliste werden geschrieben ...");
        Export_registrieren("adp_Struktur", "Struktur_ID", seiten);
        preisliste.emplace(datei, "Preisliste");
        Preisliste_schreiben(*preisliste, seiten);
    }

    QList<qint64> artikel;
    for (const QString& teil : SQL_Listen(seiten))
        artikel << Ids_lesen(oDatenbank->cn,
                             "Select distinct Item_ID from adp_S_Item where Struktur_ID in (" + teil + ")");
    constexpr QLatin1StringView Artikelstamm("_Artikelstamm");
    const bool benannt = auftrag.nurArtikelstamm && name.endsWith(Artikelstamm, Qt::CaseInsensitive)
                         && files::nameOf(name).size() > Artikelstamm.size();
    const QString artikeldatei = name + (benannt ? QString() : QString(Artikelstamm)) + ".xml";
    Export_XML_Artikel(artikelstamm, artikel, artikeldatei, auftrag);
    for (const auto schritt : {&XMLExport::beenden, &XMLExport::speichern})
        for (auto* xml : {&preisliste, &artikelstamm})
            if (*xml)
                (**xml.*schritt)();
    QStringList geschrieben;
    if (preisliste)
        geschrieben << files::nameOf(datei) + " (Seiten)";
    if (artikelstamm)
        geschrieben << files::nameOf(artikeldatei) + " (Artikel)";
    if (auftrag.nurArtikelstamm)
        return geschrieben;

    QStringList bilder = Bilder_der_Seiten(seiten);
    if (artikelstamm)
        bilder << Bilder_der_Artikel();
    if (bilder.isEmpty())
        return geschrieben;
    QStringList hinweise;
    {
        const BusyPointer busy;
        showStep("Die Abbildungen werden kopiert ...");
        files::makeFolder(name);
        hinweise = Bilder_kopieren(bilder, files::join(einstellungen.Pfad_Preisliste, "Bausteine"), name);
    }
    Hinweise_zeigen(hinweise);
    if (files::folderExists(name)) // else none was found
        geschrieben << files::nameOf(name) + " (Bilder)";
    return geschrieben;
}

} // namespace

std::optional<QStringList> Export_XML_Artikelstamm(const XML_Exportauftrag& auftrag) {
    QString name = auftrag.Datei.trimmed();
    if (name.isEmpty()) {
        say("Bitte Filename angeben!");
        return {};
    }
    if (!files::folderExists(auftrag.Ordner)) {
        say("Bitte gültigen Pfad angeben!");
        return {};
    }
    if (name.size() > 3 && name.endsWith(u".xml", Qt::CaseInsensitive))
        name.chop(4);
    const QList<qint64> seiten = Laden_Seitenliste(auftrag.Gruppierung);
    if (!seiten.isEmpty())
        return Export_XML_Seiten(seiten, files::join(auftrag.Ordner, name), auftrag);
    say("Keine Preislisten-Seiten ausgewählt!"
        + QString(auftrag.Gruppierung.isEmpty() ? "\rWählen Sie zuerst oben „Preisliste“." : ""));
    return QStringList();
}
