#include "exchange/Fragemodus.h"

#include "database/Datenbankkopien.h"
#include "database/Schema.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "exchange/Artikelimport.h"
#include "exchange/XMLExport.h"
#include "exchange/XMLImport.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "shell/SQL_Text.h"

namespace {

/// A kind of record; it stands for a row of the table "AST_" with its name.
struct Satzart {
    const char* Name;
    const char* SQL; ///< behind "Select "
    /// Elements that tell by number what an id column refers to.
    struct Verweis {
        const char *element, *spalte;
    };
    QList<Verweis> Verweise = {};
};

/// In the order of the file, which is also one in which they can be stored.
const QList<Satzart>& Satzarten() {
    static const QList<Satzart> arten = {
        {"Frage", "Frage_id,Frage,px,py,nn,Spalte,Antwortart as Antwortart,Antwortstyle as Antwortstyle,"
                  "TipText,TipTitel,TipBreite,TipStyle from AST_Frage where Frage_id>0 order by Frage_id"},
        {"Frage_Frage", "Frage_Frage_id,Frage_id,Frage_n_id,Value_id from AST_Frage_Frage where Frage_id>0 "
                        "order by Frage_id,Frage_Frage_id"},
        {"Frage_Value",
         "Frage_Value_id,Frage_id,nn,Wert from AST_Frage_Value where Frage_Value_id>0 order by "
         "Frage_id,nn,Frage_Value_id"},
        {"Frage_Struktur",
         "F.Frage_Struktur_id as Frage_Struktur_id,F.Frage_id as Frage_id,F.Value_id as Value_id,"
         "S.Struktur_ID as Struktur_id,S.Register as Register from AST_Frage_Struktur as F inner join "
         "adp_Struktur as S on S.Struktur_ID=F.Struktur_id order by S.Register,F.Frage_Struktur_id",
         {{"Register", "Struktur_id"}}},
        {"Frage_A",
         "F.Frage_A_id as Frage_A_id,F.Frage_id as Frage_id,F.Value_id as Value_id,F.Artikel_id as "
         "Artikel_id,A.Matchcode as Matchcode from AST_Frage_A as F inner join Artikel as A on "
         "A.Artikel_id=F.Artikel_id order by F.Frage_id,F.Value_id,F.Frage_A_id",
         {{"Matchcode", "Artikel_id"}}},
        {"Merkmal_A",
         "F.Merkmal_A_id as Merkmal_A_id,F.Frage_id as Frage_id,F.Value_id as Value_id,F.Artikel_id as "
         "Artikel_id,A.Matchcode as Matchcode from AST_Merkmal_A as F inner join Artikel as A on "
         "A.Artikel_id=F.Artikel_id order by F.Frage_id,F.Value_id,F.Merkmal_A_id",
         {{"Matchcode", "Artikel_id"}}},
        {"Alternativgruppe", "Gruppe_id,Gruppenname,nn,alternativ as Alternativ from AST_Alternativgruppe "
                             "where Gruppe_id>0 order by Gruppe_id,nn"},
        {"Alternativgruppe_A",
         "G.Gruppe_A_id as Gruppe_A_id,G.Gruppe_id as Gruppe_id,G.Artikel_n_id as Artikel_n_id,"
         "A.Matchcode as Matchcode from AST_Alternativgruppe_A as G inner join Artikel as A on "
         "A.Artikel_id=G.Artikel_n_id order by G.Gruppe_id,A.Matchcode,G.Gruppe_A_id",
         {{"Matchcode", "Artikel_n_id"}}},
        {"Zubehör_A",
         "Z.A_A_id as A_A_id,Z.Gruppe_n_id as Gruppe_n_id,Z.nn as nn,Z.Menge as Menge,"
         "Z.Artikel_id as Artikel_id,A.Matchcode as Matchcode,Z.Artikel_n_id as Artikel_n_id,"
         "AN.Matchcode as Zubehör from "
         "((Ast_Zubehör_A as Z inner join Artikel as A on A.Artikel_id=Z.Artikel_id) inner join Artikel as "
         "AN "
         "on AN.Artikel_id=Z.Artikel_n_id) order by A.Matchcode,Z.nn,Z.A_A_id",
         {{"Matchcode", "Artikel_id"}, {"Zubehör", "Artikel_n_id"}}},
        {"Leistung_A",
         "L.Leistung_A_id as Leistung_A_id,L.Artikel_id as Artikel_id,A.Matchcode as Leistung,"
         "L.Artikel_n_id as Artikel_n_id,AN.Matchcode as Matchcode from ((AST_Leistung_A as L inner join "
         "Artikel as A on A.Artikel_id=L.Artikel_id) inner join Artikel as AN on "
         "AN.Artikel_id=L.Artikel_n_id) order by A.Matchcode,L.Leistung_A_id",
         {{"Leistung", "Artikel_id"}, {"Matchcode", "Artikel_n_id"}}},
    };
    return arten;
}

qint64 Seite_id_von(const QString& register_) {
    Recordset seite(oDatenbank->cn, "Select Struktur_ID from adp_Struktur where Pref is Null and Register="
                                        + SQL_Text(register_) + " order by Struktur_ID");
    return seite.next() ? seite[0].whole() : 0;
}

/// The record's values by column. Empty when it leads to something that is not here, or holds a number that
/// is none. What the table has no column for is passed over.
std::optional<QMap<QString, QString>> Werte(const XMLSatz& satz, const Satzart& art, const QString& tabelle) {
    const QList<Field> felder = oDatenbank->cn.columns(tabelle);
    QMap<QString, QString> werte;
    for (const Field& feld : felder) {
        const auto teil = std::find_if(satz.Teile.begin(), satz.Teile.end(),
                                       [&](const XMLSatz& t) { return text::same(t.Name, feld.name); });
        if (teil == satz.Teile.end())
            continue;
        if (feld.isNumber() && !teil->Text.isEmpty()) {
            const Spalte* spalte = Schemaspalte_suchen(tabelle, feld.name); // none for the key
            const std::optional<double> zahl = XML_Zahl(teil->Text, spalte ? spalte->Bereich : Range());
            if (!zahl)
                return {};
            werte[feld.name] = SQL_Zahl(*zahl);
        } else {
            werte[feld.name] = SQL_Text(teil->Text);
        }
    }
    for (const Satzart::Verweis& verweis : art.Verweise) {
        const QString nummer = satz.Wert(QString(verweis.element));
        const qint64 id =
            verweis.element == QLatin1StringView("Register") ? Seite_id_von(nummer) : Artikel_id_von(nummer);
        if (id == 0)
            return {};
        const auto feld = std::find_if(felder.begin(), felder.end(), [&](const Field& f) {
            return text::same(f.name, QString(verweis.spalte));
        });
        werte[feld->name] = SQL_Zahl(id);
    }
    return werte;
}

void Fragemodus_Loeschen() {
    for (const char* tabelle :
         {"Ast_Zubehör_A", "Ast_Alternativgruppe_A", "Ast_Merkmal_A", "Ast_Leistung_A", "Ast_Frage_A",
          "Ast_Frage_Struktur", "Ast_Frage_Frage", "Ast_Frage_Value", "Ast_Alternativgruppe", "Ast_Frage"})
        oDatenbank->cn.execute("Delete from " + QString(tabelle));
}

} // namespace

void Schreiben_XML_Fragemodus(const QString& datei) {
    const Datenbankzugang zugang;
    const BusyPointer busy;
    showStep("Das Auswahlwissen wird geschrieben ...");
    XMLExport xml(datei, "FrageModus");
    for (const Satzart& art : Satzarten())
        for (Recordset satz(oDatenbank->cn, "Select " + QString(art.SQL)); satz.next();) {
            xml.beginnen(art.Name);
            xml.Spalten(satz);
            xml.enden();
        }
    xml.speichern();
}

void Lesen_XML_Fragemodus(const QString& pfad) {
    const Datenbankzugang zugang;
    Connection& cn = oDatenbank->cn;
    const BusyPointer busy;
    showStep("Das Auswahlwissen wird eingelesen ...");
    const LongCommand geduld(cn);
    Transaction alles(cn, Locks::Articles);
    Recordset mengen(cn, "Select Artikel_id,Artikel_n_id,Menge from Ast_Zubehör_A where Menge is not Null");
    Fragemodus_Loeschen();
    for (XMLImport datei(pfad); datei.next();) {
        const XMLSatz& satz = datei.Satz();
        const auto art = std::find_if(Satzarten().begin(), Satzarten().end(),
                                      [&](const Satzart& a) { return satz.Name == QString(a.Name); });
        if (art == Satzarten().end())
            continue;
        const QString tabelle = "AST_" + satz.Name;
        const auto werte = Werte(satz, *art, tabelle);
        if (!werte || werte->isEmpty())
            continue;
        // The rows keep their keys, since they refer to each other by them.
        cn.execute(SQL_mit_Key(cn, tabelle,
                               "Insert into " + tabelle + " (" + werte->keys().join(u',') + ") values ("
                                   + werte->values().join(u',') + ")"));
        repaintNow();
    }
    while (mengen.next()) // which not every file tells
        cn.execute("Update Ast_Zubehör_A set Menge=" + SQL_Zahl(mengen[2])
                   + " where Menge is Null and Artikel_id=" + SQL_Zahl(mengen[0])
                   + " and Artikel_n_id=" + SQL_Zahl(mengen[1]));
    alles.commit();
}

bool Import_XML_Fragemodus(const QString& pfad) {
    bool erkannt = false;
    try {
        erkannt = text::same(XMLImport::pruefen(pfad).Wurzel.Name, u"FrageModus");
    } catch (const Error&) {
        // The message below says it all.
    }
    if (!erkannt) {
        say("Die XML-Datei ist offensichtlich keine Beschreibung des Fragemodus!");
        return false;
    }
    const QString vorher = Stand_aufbewahren();
    Lesen_XML_Fragemodus(pfad);
    say("Import erfolgreich beendet" + Kopie_genannt(vorher));
    return true;
}
