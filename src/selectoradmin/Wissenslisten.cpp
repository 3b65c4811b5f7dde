#include "selectoradmin/Wissenslisten.h"

#include "database/Arbeitsdatenbank.h"
#include "selectoradmin/Antwortzuordnung.h"
#include "shell/SQL_Text.h"

std::unique_ptr<cGridTabelle> Wissensliste::zeigen(Grid* grid, bool Test) const {
    static const QStringList Texte = {"Bezeichnung", "Produkttyp", "Frage", "Antwort", "Kurztext"};
    auto tabelle = std::make_unique<cGridTabelle>(felder);
    for (cFeld& feld : tabelle->felder) {
        feld.Visible |= Test;
        feld.VarCol |= Texte.contains(feld.Feldname);
    }
    tabelle->Breite_nach_Inhalt = true;
    tabelle->cShowGrid(grid, SQLFrom, SQLWhere, sqlOrder);
    return tabelle->grid() ? std::move(tabelle) : nullptr;
}

QString Artikel_nach_Antworten(const QString& Bedingung, Antwortmodus modus, const Auswahl& auswahl) {
    QStringList teile(!Bedingung.isEmpty(), Bedingung);
    if (modus == Antwortmodus::Uebrige)
        teile << "not " + Artikel_ausgeschlossen(auswahl);
    else if (modus == Antwortmodus::Ausgeschlossene)
        teile << Artikel_ausgeschlossen(auswahl);
    return teile.join(" and ");
}

QString Seiten_nach_Antworten(Antwortmodus modus, const Auswahl& auswahl) {
    if (modus == Antwortmodus::Uebrige)
        return Seite_waehlbar(auswahl);
    if (modus == Antwortmodus::Ausgeschlossene)
        return '(' + Seite_mit_Artikel(Artikel_ausgeschlossen(auswahl)) + " or ("
               + Seite_ausgeschlossen(auswahl) + " and " + Seite_mit_Artikel("1=1") + "))";
    return {};
}

namespace {

cFeld lesen(const QString& name, const QString& term, const QString& titel) {
    return {.Feldname = name, .SQLTerm = term, .Header = titel, .Readonly = true};
}

/// `ziel` says where an edit goes: "Artikel,A_ID,Kurztext".
cFeld schreiben(const QString& name, const QString& term, const QString& titel, const QString& ziel) {
    return {.Feldname = name, .SQLTerm = term, .Header = titel, .EditFeldname = ziel};
}

cFeld Schluessel(const QString& name, const QString& term) {
    cFeld feld = cFeld::Versteckt(name, term);
    feld.Readonly = true;
    return feld;
}

/// Questions with their answers.
Wissensliste Fragen_und_Antworten(const QString& Bedingung) {
    return {{Schluessel("V_ID", "FV.Frage_id"), Schluessel("ID", "FV.Frage_Value_id"),
             lesen("Frage", "F.Frage", "Frage"), lesen("Antwort", "FV.Wert", "Wert")},
            "AST_Frage_Value as FV left join AST_Frage as F on F.Frage_id=FV.Frage_id",
            Bedingung,
            "F.nn,FV.nn,FV.Frage_Value_id"};
}

} // namespace

Wissensliste Wissensliste_Artikel(const QString& Bedingung, Antwortmodus modus, const Auswahl& auswahl) {
    cFeldliste felder = {
        Schluessel("A_ID", "A.Artikel_id"),
        lesen("matchcode", "A.Matchcode", "A.-Nr."),
        Schluessel("stufe", "A.Stufe"),
        schreiben("Bezeichnung", "A.Kurztext", "Bezeichnung", "Artikel,A_ID,Kurztext"),
        schreiben("Rabatt", "A.Rabatt", "Rab.", "Artikel,A_ID,Rabatt"),
    };
    felder["Bezeichnung"].Mitgehend = "Produkttyp";
    if (modus == Antwortmodus::Alle)
        felder << schreiben("LSGruppe", "A.LSGruppe", "LS-Gruppe", "Artikel,A_ID,LSGruppe")
               << schreiben("Produkttyp", "A.Produkttyp", "Produkttyp", "Artikel,A_ID,Produkttyp");
    return {felder, "Artikel as A", Artikel_nach_Antworten(Bedingung, modus, auswahl), "A.Matchcode"};
}

Wissensliste Wissensliste_Zubehoer(qint64 Artikel_id) {
    cFeldliste felder = {
        Schluessel("V_ID", "AA.Artikel_id"),
        Schluessel("ID", "AA.Artikel_n_id"),
        schreiben("nn", "AA.nn", "nn", "Ast_Zubehör_A,AA_ID,nn"),
        Schluessel("AA_ID", "AA.A_A_id"),
        Schluessel("A_ID", "A.Artikel_id"),
        schreiben("Menge", "AA.Menge", "Menge", "Ast_Zubehör_A,AA_ID,Menge"),
        schreiben("einheit", "A.Einheit", "ME", "Artikel,A_ID,Einheit"),
        lesen("matchcode", "A.Matchcode", "A.-Nr."),
        lesen("Bezeichnung", "A.Kurztext", "Bezeichnung"),
        schreiben("Gruppe", "AA.Gruppe_n_id", "aus Gruppe", "Ast_Zubehör_A,AA_ID,Gruppe_n_id"),
    };
    felder["Menge"].Formatstring = "#,##0.00";
    felder["Gruppe"].Auswahl = {{"0", ""}}; // of no group
    felder["Gruppe"].ParameterSQL =
        "Select Gruppe_id as D,Gruppenname as N from AST_Alternativgruppe order by 2";
    return {felder, "Ast_Zubehör_A as AA left join Artikel as A on A.Artikel_id=AA.Artikel_n_id",
            "AA.Artikel_id=" + SQL_Zahl(Artikel_id), "AA.nn,A.Matchcode"};
}

Wissensliste Wissensliste_Seiten(const QString& Bedingung, bool mit_Antworten) {
    Wissensliste liste = {
        {Schluessel("A_ID", "S.Struktur_ID"), lesen("matchcode", "S.Register", "Seite"),
         schreiben("Bezeichnung", "S.Nametext", "Bezeichnung", "adp_Struktur,A_ID,Nametext")},
        "adp_Struktur as S",
        Bedingung + " and (S.Pref is Null or S.Pref='')",
        "S.Reg,S.Kapitel,S.Seite"};
    if (mit_Antworten) {
        liste.felder << lesen("Antwort", "F.Wert", "Antwort") << Schluessel("F_ID", "F.Frage_Value_id");
        liste.SQLFrom =
            "(adp_Struktur as S left join AST_Frage_Struktur as SF on SF.Struktur_id=S.Struktur_ID) left "
            "join AST_Frage_Value as F on F.Frage_Value_id=SF.Value_id";
    }
    return liste;
}

Wissensliste Wissensliste_Antworten(qint64 Frage_id) {
    return {{Schluessel("V_ID", "FV.Frage_id"), Schluessel("ID", "FV.Frage_Value_id"),
             lesen("Antwort", "FV.Wert", "Wert")},
            "AST_Frage_Value as FV",
            "FV.Frage_id=" + SQL_Zahl(Frage_id),
            "FV.nn,FV.Frage_Value_id"};
}

Wissensliste Wissensliste_Leistungen(const QString& Anfang) {
    return {{Schluessel("V_ID", "A.Artikel_id"), Schluessel("ID", "A.Artikel_id"),
             lesen("Leistung", "A.Matchcode", "Leistung"), lesen("Kurztext", "A.Kurztext", "Bezeichnung")},
            "Artikel as A",
            "A.Stufe in (" + SQL_Liste({arbeitsdatenbank.Stufe_Leistung, arbeitsdatenbank.Stufe_Paket})
                + ") and A.Matchcode like " + SQL_Text(Like_maskieren(Anfang) + u'%'),
            "A.Matchcode"};
}

Wissensliste Wissensliste_Ausschluss(qint64 Artikel_id) {
    const QString id = SQL_Zahl(Artikel_id);
    return Fragen_und_Antworten(
        "(exists (Select * from AST_Frage_A as FA where FA.Value_id=FV.Frage_Value_id and FA.Artikel_id=" + id
        + ") or exists (Select * from AST_Frage_Struktur as FS inner join adp_S_Item as SI on "
          "SI.Struktur_ID=FS.Struktur_id where FS.Value_id=FV.Frage_Value_id and SI.Item_ID="
        + id + ") or " + Ausschluss_durch_Merkmal(Artikel_id) + ')');
}

Wissensliste Wissensliste_Antwortvektor(const QList<Antwort>& antworten) {
    QList<qint64> werte;
    for (const Antwort& antwort : antworten)
        werte << antwort.Value_id;
    return Fragen_und_Antworten(werte.isEmpty() ? QString("1=0")
                                                : "FV.Frage_Value_id in (" + SQL_Liste(werte) + ')');
}
