#include "exchange/Artikelstammexport.h"

#include "articles/Artikelpreise.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "exchange/Untersaetze.h"
#include "platform/forms/Busy.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

#include <QSet>

QList<qint64> Artikel_ergaenzen(const QList<qint64>& ids) {
    Connection& cn = oDatenbank->cn;
    QList<qint64> alle;
    QSet<qint64> bekannt;
    const auto aufnehmen = [&](const QString& sql) {
        for (const qint64 id : Ids_lesen(cn, sql))
            if (id != 0 && !bekannt.contains(id)) {
                bekannt << id;
                alle << id;
            }
    };
    QSet<qint64> hersteller;
    for (const QString& teil : SQL_Listen(ids)) {
        aufnehmen("Select Artikel_id from Artikel where Artikel_id in (" + teil + ")");
        for (const qint64 id :
             Ids_lesen(cn, "Select distinct Hersteller_id from Artikel where Artikel_id in (" + teil + ")"))
            hersteller << id;
    }
    for (const QString& teil : SQL_Listen(hersteller.values()))
        aufnehmen("Select Artikel_id from Artikel where Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Leistung)
                  + " and Hersteller_id in (" + teil + ") order by Artikel_id");
    // Each pass asks for the parts of what the one before has found.
    for (qsizetype von = 0; von < alle.size();) {
        const QStringList neue = SQL_Listen(alle.mid(von));
        von = alle.size();
        for (const QString& teil : neue)
            aufnehmen("Select distinct Artikel_n_id from Ast_A_A where Artikel_id in (" + teil + ")");
    }
    return alle;
}

void Export_registrieren(const QString& tabelle, const QString& key, const QList<qint64>& ids) {
    Connection& cn = oDatenbank->cn;
    const QSet<qint64> dabei(ids.begin(), ids.end());
    QList<qint64> neue = Ids_lesen(cn, "Select " + key + " from " + tabelle
                                           + " where Datum_Registration is Null or Datum_Stand is Null");
    neue.removeIf([&](qint64 id) { return !dabei.contains(id); });
    Transaction alles(cn);
    for (const QString& teil : SQL_Listen(neue)) {
        const QString diese = " where " + key + " in (" + teil + ") and ";
        cn.execute("Update " + tabelle + " set Datum_Registration=" + oDatenbank->inSQL_Datetime(text::now())
                   + diese + "Datum_Registration is Null");
        cn.execute("Update " + tabelle + " set Datum_Stand=Datum_Registration" + diese
                   + "Datum_Stand is Null");
    }
    GUID_nachtragen(cn, tabelle, key, "UniKey");
    alles.commit();
}

namespace {

class Artikelstamm {
public:
    Artikelstamm(XMLExport& xml, const QList<qint64>& ids, bool mitEK)
        : ids_(ids.begin(), ids.end()), mitEK_(mitEK), xml_(xml) {}

    void schreiben() {
        const Arbeitsdatenbank& stufen = arbeitsdatenbank;
        eigene(stufen.Stufe_Leistung, "Leistung");
        eigene(stufen.Stufe_Paket, "Paket");
        Lieferantenartikel(stufen.Stufe_Artikel);
        // Services consist of working time, too, and of whatever other levels the office has.
        for (Recordset stufe(
                 cn_, "Select Stufe,Bezeichnung from ast_stufe where Stufe not in ("
                          + SQL_Liste({stufen.Stufe_Leistung, stufen.Stufe_Paket, stufen.Stufe_Artikel})
                          + ") order by Stufe desc");
             stufe.next();)
            eigene(int(stufe[0].wholeOr(0)), stufe[1].text());
    }

private:
    /// Those of one level by number, in portions.
    QStringList Teile(int stufe) {
        QList<qint64> ids = Ids_lesen(cn_, "Select Artikel_id from Artikel where Stufe=" + SQL_Zahl(stufe)
                                               + " order by Matchcode,Artikel_id");
        ids.removeIf([this](qint64 id) { return !ids_.contains(id); });
        return SQL_Listen(ids);
    }

    void eigene(int stufe, const QString& kathegorie) {
        const QString spalten =
            "Select " + SQL_Text(kathegorie)
            + " as Kathegorie,A.UniKey as [GUID],A.Matchcode as LeistNr,A.Kurztext as Kurztext,"
              "A.Produkttyp as Bezeichnung1,A.Produktart as Bezeichnung2,A.Produktzusatz as Bezeichnung3,"
              "A.LSGruppe as LSGruppe,A.Menge as Menge,A.Einheit as ME,A.Rabatt as Rabatt,"
              "A.VK_Liste as Listenpreis,"
            + (mitEK_ ? "A.Aktualisierung_VK as VK_Berechnung,A.Aktualisierung_EK as EK_Berechnung,"
                        "A.EK_Manuell as EK,"
                      : "")
            + "A.Datum_Stand as Stand,A.Artikel_id as ID from Artikel as A where A.Artikel_id in (";
        for (const QString& teil : Teile(stufe)) {
            std::optional<Untersaetze> texte;
            if (stufe == arbeitsdatenbank.Stufe_Leistung)
                texte.emplace(cn_, "Select Item_ID,Nametext as Bausteintyp,Datasource as Datasource,"
                                   "[Memo] as Shortrtf from adp_S_Itemtext where Struktur_ID=0 and Item_ID "
                                   "in ("
                                       + teil + ") order by S_Itemtext_ID");
            Untersaetze bestandteile(cn_, Bestandteile(teil));
            for (Recordset artikel(cn_, spalten + teil + ") order by A.Matchcode,A.Artikel_id");
                 artikel.next();) {
                xml_.beginnen("Artikel");
                xml_.Spalten(artikel, {.Attribute = {"Kathegorie"}});
                const qint64 id = artikel["ID"].whole();
                if (texte)
                    Untergruppe("Angebotsbausteine", "Baustein", "Bausteintyp", *texte, id);
                Untergruppe("Positionen", "Position", "Kathegorie", bestandteile, id);
                xml_.enden();
            }
            repaintNow();
        }
    }

    QString Bestandteile(const QString& ids) const {
        const QString paket = SQL_Zahl(arbeitsdatenbank.Stufe_Paket);
        return "Select AA.Artikel_id,"
               + (cn_.dialect() == Dialect::Embedded
                      ? "IIF(A.Stufe=" + paket + ",'Paket','Artikel')"
                      : "case when A.Stufe=" + paket + " then 'Paket' else 'Artikel' end")
               + " as Kathegorie,AA.nn as Pos,A.Matchcode as ArtNr,A.Kurztext as Kurztext,AA.Menge as Anzahl,"
                 "AA.hochrechnen as Berechnung from Ast_A_A as AA inner join Artikel as A on "
                 "A.Artikel_id=AA.Artikel_n_id where AA.Artikel_id in ("
               + ids + ") order by AA.nn,AA.A_A_id";
    }

    void Untergruppe(const QString& gruppe, const QString& element, const QString& attribut,
                     Untersaetze& saetze, qint64 id) {
        xml_.beginnen(gruppe);
        saetze.jeder(id, [&](const Recordset& satz) {
            xml_.beginnen(element);
            xml_.Spalten(satz, {.Attribute = {attribut}, .leere = XMLExport::LeereFehlt, .von = 1});
            xml_.enden();
        });
        xml_.enden();
    }

    /// Without a supplier it is the office's own, with its prices.
    void Lieferantenartikel(int stufe) {
        const auto eigene = [](const QString& spalte, const QString& sonst = "Null") {
            return "case when AD.Datanorm_id is Null then A." + spalte + " else " + sonst + " end";
        };
        const QString preise = eigene("Rabatt") + " as Rabatt," + eigene("VK_Liste") + " as Listenpreis,"
                               + (mitEK_ ? eigene("Aktualisierung_VK") + " as VK_Berechnung,"
                                               + eigene("Aktualisierung_EK") + " as EK_Berechnung,"
                                         : QString()),
                      ek = mitEK_ ? eigene("EK_Manuell", "AD.EK") : "AD.EK";
        // What the discount group leaves of the supplier's price; without a group that is net.
        const QString rest = "(Select max(1-RG.Prozent) from AST_Rabattgruppe as RG where "
                             "RG.Liefer=AD.Lieferant and RG.RGR=AD.RGR and not "
                             + QString(falscher_Rabatt) + ')',
                      gruppe = "AD.RGR as Rabattgruppe,case when AD.RGR<>'' then " + (mitEK_ ? rest : "Null")
                               + " when AD.Datanorm_id>0 then 1 end as Rabattfaktor,";
        for (const QString& teil : Teile(stufe)) {
            for (Recordset artikel(
                     cn_, "Select 'Artikel' as Kathegorie,A.UniKey as [GUID],A.Matchcode as LeistNr,"
                          "A.Kurztext as Kurztext,A.Produkttyp as Bezeichnung1,A.Produktart as Bezeichnung2,"
                          "A.Produktzusatz as Bezeichnung3,A.Menge as Menge,A.Einheit as ME,"
                              + preise + "AL.Firma as Lieferant,AD.KBN as BestNr," + ek + " as EK," + gruppe
                              + "AD.Datum_Update as Stand,"
                                "A.Artikel_id as ID from ((Artikel as A left join ast_Datanorm as AD on "
                                "AD.Artikel_id=A.Artikel_id) left join ast_Lieferant as AL on "
                                "AL.Lieferant=AD.Lieferant)"
                                " where A.Artikel_id in ("
                              + teil + ") order by A.Matchcode,A.Artikel_id");
                 artikel.next();) {
                xml_.beginnen("Artikel");
                xml_.Spalten(artikel, {.Attribute = {"Kathegorie"}});
                xml_.enden();
            }
            repaintNow();
        }
    }

    Connection& cn_ = oDatenbank->cn;
    QSet<qint64> ids_;
    bool mitEK_;
    XMLExport& xml_;
};

} // namespace

void Artikelstamm_schreiben(XMLExport& xml, const QList<qint64>& ids, bool mitEK) {
    Export_registrieren("Artikel", "Artikel_id", ids);
    Artikelstamm(xml, ids, mitEK).schreiben();
}
