#include "articles/Datanorm.h"

#include "articles/Artikelableitung.h"
#include "articles/Artikelnummer.h"
#include "articles/Artikelpreise.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Schema.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Length.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <map>
#include <set>

namespace {

/// A section that names no database would lead to the working database.
void anmelden(const QString& abschnitt) {
    if (!(INI_Lesen(abschnitt, "Datenbank") + INI_Lesen(abschnitt, "Datenbankpfad")).isEmpty())
        oDNDatenbank->Login_ini(abschnitt, true);
}

/// Where the supplier's row says; the settings' section of that name says it where the row does not.
void anmelden(const Recordset& lieferant) {
    cl_Datenbank& db = *oDNDatenbank;
    db.Datenbank = lieferant["DN_Datenbank"].text();
    db.server = lieferant["DN_Server"].text();
    const bool datei = text::same(files::suffixOf(db.Datenbank), u"mdb");
    if (datei)
        db.datenpfad = einstellungen.Pfad_Datenbank;
    if (datei ? files::fileExists(files::join(db.datenpfad, db.Datenbank))
              : !db.Datenbank.isEmpty() && !db.server.isEmpty())
        db.Ado_Login(true);
    else
        anmelden(lieferant["DB_Name"].text());
}

/// What the supplier's articles have in common.
struct Herkunft {
    explicit Herkunft(int Lieferant) : Nummer(Lieferant) {
        Recordset zeile(oDatenbank->cn, "Select L.VK_Faktor,H.ID from ast_Lieferant as L left join "
                                        "ast_Hersteller as H on H.Hersteller=L.DB_Name where L.Lieferant="
                                            + SQL_Zahl(Lieferant));
        if (zeile.next()) {
            VK_Faktor = zeile[0].numberOr(1);
            Hersteller_id = zeile[1].wholeOr(0);
        }
    }
    int Nummer;
    double VK_Faktor = 1;
    qint64 Hersteller_id = 0;
    QString heute = oDatenbank->inSQL_Datetime(text::now());
};

/// One record on its way into the article master.
qint64 uebernehmen(const Recordset& satz, const Herkunft& lieferant) {
    Connection& cn = oDatenbank->cn;
    const QString KBN = satz["KBN"].text(), Kurztext = SQL_Text(Datanorm_Kurztext(satz)),
                  RGR = SQL_Text(satz["Rabattgruppe"]);
    const double preis = Datanorm_Preis(satz).numberOr(0);
    QStringList nummern;
    for (const QString& ende : Nummernenden(lieferant.Nummer))
        nummern << SQL_Text(KBN + ende);

    Recordset bekannter(cn, "Select Artikel_id from Artikel where Matchcode in (" + nummern.join(u',')
                                + ") order by Artikel_id");
    if (bekannter.next()) {
        const QString id = " where Artikel_id=" + SQL_Zahl(bekannter[0]);
        const bool nichts_neues = preis == 0 && satz["Rabattgruppe"].isEmpty();
        cn.execute("Update Artikel set Kurztext=" + Kurztext
                   + ",Rabattgruppe=" + (nichts_neues ? "Rabattgruppe" : RGR) + id);
        cn.execute("Update ast_Datanorm set Datum_Update=" + lieferant.heute + u',' + Datanorm_Angaben(satz)
                   + id + " and Lieferant=" + SQL_Zahl(lieferant.Nummer));
        return bekannter[0].whole();
    }

    cn.execute("Insert into Artikel (Matchcode,Kurztext,Einheit,Stufe,VK_Liste,Rabattgruppe,EK,Hersteller_id,"
               "Aktualisierung_VK,Aktualisierung_EK,VK_Faktor) values ("
               + QStringList{nummern[0], Kurztext, SQL_Text(satz["Mengeneinheit"]),
                             SQL_Zahl(arbeitsdatenbank.Stufe_Artikel),
                             SQL_Zahl(text::toWhole(preis * lieferant.VK_Faktor)), RGR,
                             SQL_Zahl(text::toWhole(preis)), SQL_Zahl(lieferant.Hersteller_id), "1", "1",
                             SQL_Zahl(lieferant.VK_Faktor)}
                     .join(u',')
               + u')');
    const qint64 id = cn.lastKey();
    cn.execute("Insert into ast_Datanorm (Artikel_id,KBN,Lieferant,EK,VK_Faktor,RGR,Datum_Update) values ("
               + QStringList{SQL_Zahl(id), SQL_Text(KBN), SQL_Zahl(lieferant.Nummer), SQL_Zahl(preis),
                             SQL_Zahl(lieferant.VK_Faktor), RGR, lieferant.heute}
                     .join(u',')
               + u')');
    return id;
}

/// As a fraction: from a percentage, or else from what is left of the price. What is no discount takes
/// nothing off.
double Rabatt(const Recordset& gruppe) {
    const auto zahl = [&](const char* spalte) {
        const Value wert = Feldwert(gruppe, spalte);
        return wert.isText()   ? text::toNumber(wert.text())
               : wert.isNull() ? std::nullopt
                               : std::optional(wert.number());
    };
    const auto prozent = zahl("Prozent");
    const double rabatt = prozent ? *prozent / 100 : 1 - zahl("anzahl").value_or(1);
    return Zahlenbereich("AST_Rabattgruppe", "Prozent").contains(rabatt) ? rabatt : 0;
}

} // namespace

Sortiment DN_Datenbank_oeffnen(int Lieferant) {
    oDNDatenbank.reset();
    auto sonst = Sortiment::Keines;
    if (Lieferant == 0) {
        oDNDatenbank = std::make_unique<cl_Datenbank>();
        anmelden("Sonstige");
    } else {
        Recordset zeile(oDatenbank->cn, "Select DB_Name,DN_Datenbank,DN_Server from ast_Lieferant "
                                        "where Lieferant="
                                            + SQL_Zahl(Lieferant));
        if (!zeile.next() || zeile["DB_Name"].isEmpty())
            return Sortiment::Keines;
        sonst = Sortiment::Nicht_erreichbar;
        oDNDatenbank = std::make_unique<cl_Datenbank>();
        anmelden(zeile);
    }
    if (!oDNDatenbank->Name.isEmpty())
        oDNDatenbank->checkopen();
    if (oDNDatenbank->cn.isOpen())
        return Sortiment::Offen;
    oDNDatenbank.reset();
    return sonst;
}

Connection& Sortiment_von(int Lieferant) {
    if (DN_Datenbank_oeffnen(Lieferant) != Sortiment::Offen)
        throw Error("Die Datanorm-Datenbank des Lieferanten ist nicht erreichbar!");
    return oDNDatenbank->cn;
}

QString Datanorm_Kurztext(const Recordset& satz) {
    const QString zweite = satz["Kurztext2"].text().trimmed();
    return text::cut(satz["Kurztext1"].text() + (zweite.isEmpty() ? QString() : u' ' + zweite),
                     Textlaenge("Artikel", "Kurztext"));
}

Value Datanorm_Preis(const Recordset& satz) {
    const Value preis = satz["Listenpreis"];
    const double zahl = preis.numberOr(0); // 0: on request
    return zahl != 0 && Zahlenbereich("ast_Datanorm", "EK").contains(zahl) ? preis : Value();
}

/// The supplier's group; an article keeps its own one when the office knows that and not the new one: without
/// a discount it would cost its list price.
static QString neue_RGR(const Value& RGR) {
    const QString neue = SQL_Text(RGR), kennt = " exists (Select * from AST_Rabattgruppe as RG where "
                                                "RG.Liefer=ast_Datanorm.Lieferant and RG.RGR=";
    return RGR.isEmpty() ? neue
                         : "case when" + kennt + "ast_Datanorm.RGR) and not" + kennt + neue
                               + ") then RGR else " + neue + " end";
}

QString Datanorm_Angaben(const Recordset& satz) {
    const Value preis = Datanorm_Preis(satz);
    const QString RGR = neue_RGR(satz["Rabattgruppe"]);
    if (!preis.isNull())
        return "RGR=" + RGR + ",EK=" + SQL_Zahl(preis.whole());
    // The last price known stays, with the discount on it. A net one gets none by that.
    return satz["Rabattgruppe"].isEmpty() ? QString("RGR=RGR")
                                          : "RGR=case when RGR is Null then RGR else " + RGR + " end";
}

QList<qint64> Datanorm_Uebernahme(const QList<qint64>& dn_ids, int Lieferant) {
    Connection& sortiment = Sortiment_von(Lieferant);
    const Herkunft herkunft(Lieferant);
    QHash<qint64, qint64> artikel; // by dn_id
    Transaction alles(oDatenbank->cn, Locks::Articles);
    Rabattgruppen_uebernehmen(Lieferant, false);
    for (const QString& ids : SQL_Listen(dn_ids))
        for (Recordset saetze(sortiment, "Select * from DNA_Datanorm where dn_id in (" + ids + ")");
             saetze.next();)
            artikel[saetze["dn_id"].whole()] = uebernehmen(saetze, herkunft);
    // Sold again, with the services that were given up with them.
    for (const QString& ids : SQL_Listen(artikel.values() + Abgeleitete_von(artikel.values())))
        oDatenbank->cn.execute("Update Artikel set Auslauf_Artikel=0 where Auslauf_Artikel<>0 and "
                               "Artikel_id in ("
                               + ids + ")");
    alles.commit();

    QList<qint64> Artikel_ids;
    for (const qint64 dn_id : dn_ids)
        if (const auto einer = artikel.constFind(dn_id); einer != artikel.constEnd())
            Artikel_ids << *einer;
    return Artikel_ids;
}

QStringList Kleinere_Rabatte(int Lieferant) {
    std::map<QString, double, text::Less> seine;
    for (Recordset gruppen(oDNDatenbank->cn, "Select * from rb_Datanorm"); gruppen.next();)
        seine[gruppen["Rabattgruppe"].text()] = Rabatt(gruppen);
    QStringList kleinere;
    for (Recordset gruppen(oDatenbank->cn,
                           "Select RGR,Prozent from AST_Rabattgruppe as RG where Liefer="
                               + SQL_Zahl(Lieferant) + " and not " + falscher_Rabatt
                               + " and RGR in (Select DN.RGR from ast_Datanorm as DN where DN.Lieferant="
                               + SQL_Zahl(Lieferant) + ") order by RGR");
         gruppen.next();) {
        constexpr double genau = 0.00005, Hundert = 100;
        const double unserer = gruppen[1].numberOr(0), seiner = seine[gruppen[0].text()];
        if (seiner > 0 && unserer > seiner + genau) // 0: many suppliers don't tell it
            kleinere << QString("%1 %2 statt %3 %")
                            .arg(gruppen[0].text(), text::fromNumber(seiner * Hundert),
                                 text::fromNumber(unserer * Hundert));
    }
    return kleinere;
}

void Rabattgruppen_uebernehmen(int Lieferant, bool auffrischen) {
    Connection& cn = oDatenbank->cn;
    const QString liefer = SQL_Zahl(Lieferant);
    std::set<QString, text::Less> bekannte;
    for (Recordset zeilen(cn, "Select RGR from AST_Rabattgruppe where Liefer=" + liefer); zeilen.next();)
        bekannte.insert(zeilen[0].text());
    bool sagt_Rabatte = false; // else the office keeps those that it has agreed on
    for (Recordset gruppen(oDNDatenbank->cn, "Select * from rb_Datanorm"); gruppen.next();)
        sagt_Rabatte |= Rabatt(gruppen) > 0;

    Transaction alle(cn, Locks::Articles);
    for (Recordset gruppen(oDNDatenbank->cn, "Select * from rb_Datanorm"); gruppen.next();) {
        const QString code = gruppen["Rabattgruppe"].text(), prozent = SQL_Zahl(Rabatt(gruppen)),
                      bezeichnung = SQL_Text(gruppen["Rabattgruppe_Text"]);
        if (code.isEmpty())
            continue;
        if (bekannte.insert(code).second)
            cn.execute("Insert into AST_Rabattgruppe (RGR,Liefer,Prozent,Bezeichnung) values ("
                       + SQL_Text(code) + u',' + liefer + u',' + prozent + u',' + bezeichnung + u')');
        else if (auffrischen)
            cn.execute("Update AST_Rabattgruppe set Prozent=" + (sagt_Rabatte ? prozent : "Prozent")
                       + ",Bezeichnung=" + bezeichnung + " where RGR=" + SQL_Text(code)
                       + " and Liefer=" + liefer);
    }
    alle.commit();
}
