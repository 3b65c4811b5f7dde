#include "articles/Artikelbaum.h"

#include "articles/Artikelnummer.h"
#include "articles/Preislistenbaum.h"
#include "articles/Warengruppen.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "database/Tabellen.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Look.h"
#include "platform/text/Format.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

namespace {

constexpr char aktuell[] = " and (Auslauf_Artikel is Null or Auslauf_Artikel=0)";

/// Articles that a tree groups by the beginning of their numbers.
struct Artikelart {
    QChar Art; ///< first letter of the keys
    int Arbeitsdatenbank::*Stufe;
    bool listbar; ///< the articles themselves can be listed, too
    const char* Bedingung = "";
};
constexpr Artikelart Arten[] = {
    {u'L', &Arbeitsdatenbank::Stufe_Leistung, true, aktuell},
    {u'P', &Arbeitsdatenbank::Stufe_Paket, true, aktuell},
    {u'S', &Arbeitsdatenbank::Stufe_Sonderleistung, true},
    {u'G', &Arbeitsdatenbank::Stufe_SArtikel, false, aktuell},
    {u'X', &Arbeitsdatenbank::Stufe_Artikel, false, aktuell},
    {u'x', &Arbeitsdatenbank::Stufe_Artikel, false, " and Auslauf_Artikel<>0"},
    {u'D', &Arbeitsdatenbank::Stufe_Artikel, true},
};

/// A node above articles: "DL007DAB" are those of supplier 7 whose numbers begin with "AB".
struct Gruppe {
    const Artikelart* art;
    QString wurzel;               ///< what the keys of all groups begin with
    std::optional<int> Lieferant; ///< 0: articles without one; nothing: any
    QString anfang;               ///< of the article numbers

    explicit Gruppe(const QString& key)
        : art(std::find_if(std::begin(Arten), std::end(Arten),
                           [&](const Artikelart& eine) { return key.startsWith(eine.Art); })) {
        if (art == std::end(Arten)) {
            art = nullptr;
            return;
        }
        wurzel = key.left(1);
        if (art->Art == u'D') {
            wurzel = key.left(5) + u'D';
            Lieferant = key.mid(2, 3).toInt();
        } else if (art->Stufe == &Arbeitsdatenbank::Stufe_Artikel) {
            Lieferant = 0;
        }
        anfang = key.mid(wurzel.size());
    }
    /// " and ..." for the article numbers.
    QString Bedingung() const {
        return (anfang.isEmpty() ? QString()
                                 : " and Matchcode like " + SQL_Text(Like_maskieren(anfang) + u'%'))
               + (Lieferant ? " and " + Nummernbedingung(*Lieferant) : QString());
    }
    bool letzte() const { return anfang.size() >= arbeitsdatenbank.Matchcode_Stellen2; }
};

QStringList Anfaenge_lesen(const Gruppe& gruppe) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    if (!gruppe.anfang.isEmpty() && gruppe.anfang.size() != db.Matchcode_Stellen1)
        return {};
    const QString sql =
        QString("select distinct left(Matchcode,%1) from Artikel where Matchcode<>'' and Stufe=%2%3")
            .arg(gruppe.anfang.isEmpty() ? db.Matchcode_Stellen1 : db.Matchcode_Stellen2)
            .arg(db.*gruppe.art->Stufe)
            .arg(QLatin1StringView(gruppe.art->Bedingung));
    return Texte_lesen(oDatenbank->cn, sql + gruppe.Bedingung() + " order by 1");
}

/// The articles of a group. Those whose numbers are too short for the groups below it are listed beside them.
void Subnodes_Artikel(Tree* tree, const QString& key, const Gruppe& gruppe) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    QString sql = "select A.Artikel_id,A.Matchcode,A.Kurztext,A.Fremd_artikel,A.Stufe,";
    if (!gruppe.Lieferant)
        sql +=
            "A.Matchcode as Nummer,(select count(*) from Ast_A_A as AA where AA.Artikel_id=A.Artikel_id) as "
            "Teile from Artikel as A where ";
    else
        sql += "DN.KBN as Nummer,1 as Teile from Artikel as A inner join ast_Datanorm as DN on "
               "DN.Artikel_id=A.Artikel_id where DN.Lieferant="
               + SQL_Zahl(*gruppe.Lieferant) + " and ";
    // Below services stands everything that is sold and no package.
    sql += gruppe.art->Art == u'L' ? "A.Stufe not in (" + SQL_Liste({db.Stufe_Artikel, db.Stufe_Paket}) + ")"
                                   : "A.Stufe=" + SQL_Zahl(db.*gruppe.art->Stufe);
    sql += " and A.Matchcode"
           + (gruppe.letzte() ? " like " + SQL_Text(Like_maskieren(gruppe.anfang) + u'%')
                              : u'=' + SQL_Text(gruppe.anfang));
    for (Recordset artikel(oDatenbank->cn, sql + " order by 6"); artikel.next();) {
        const QString blatt = key + u'.' + artikel["Artikel_id"].text();
        if (!tree->has(blatt)) // a supplier may have it under two numbers
            tree->add({.key = blatt,
                       .text = artikel["Nummer"].text() + " - " + artikel["Kurztext"].text(),
                       .picture = Artikelbild(artikel),
                       .parent = key,
                       .tag = artikel["Matchcode"].text()});
    }
}

void Artikelgruppen(Tree* tree, const QString& key, bool mit_Artikeln) {
    const Gruppe gruppe(key);
    if (!gruppe.art)
        return;
    mit_Artikeln &= gruppe.art->listbar;
    for (const QString& anfang : Anfaenge_lesen(gruppe)) {
        const QString unter = gruppe.wurzel + anfang;
        if (!tree->has(unter))
            tree->add({.key = unter,
                       .text = anfang,
                       .parent = key,
                       .openable = gruppe.anfang.isEmpty() || mit_Artikeln});
    }
    if (mit_Artikeln && !gruppe.anfang.isEmpty())
        Subnodes_Artikel(tree, key, gruppe);
}

void Rabattgruppen(Tree* tree) {
    for (Recordset zeilen(oDatenbank->cn, "select distinct Rabattgruppe,Rabattgruppe+' - '+Bezeichnung from "
                                          "Rabattgruppen order by 1");
         zeilen.next();)
        if (const QString key = u'R' + zeilen[0].text(); !tree->has(key))
            tree->add({.key = key, .text = zeilen[1].text(), .parent = "R"});
}

/// The main groups, or those below one.
void Gruppenknoten(Tree* tree, const QString& oben) {
    for (const Warengruppe& gruppe : Warengruppen()) {
        const bool haupt = gruppe.Nummer.isEmpty();
        const QString key = gruppe.Key(), nummer = haupt ? gruppe.Hauptwarengruppe : gruppe.Nummer;
        if (oben == (haupt ? "W" : u'W' + gruppe.Hauptwarengruppe) && !tree->has(key))
            tree->add({.key = key,
                       .text = gruppe.Bezeichnung.isEmpty() ? nummer : gruppe.Bezeichnung,
                       .parent = oben,
                       .openable = haupt});
    }
}

void Lieferanten(Tree* tree) {
    Recordset zeilen(oDatenbank->cn, "select Lieferant,Firma,DB_Name from ast_Lieferant order by Lieferant");
    while (zeilen.next()) {
        const QString key = "DL" + text::format(zeilen[0], u"000");
        if (!tree->has(key))
            tree->add({.key = key,
                       .text = (zeilen[1].isNull() ? zeilen[2] : zeilen[1]).text(),
                       .parent = "DL",
                       .openable = true});
    }
}

bool gibt_es(const QString& tabelle, const QString& bedingung = {}) {
    return SQL_Anzahl(oDatenbank->cn, tabelle, bedingung) > 0;
}

} // namespace

void Subnodes_Artikelstamm(Tree* tree, const TreeNode& node, const Artikelbaum& art) {
    const QString& key = node.key;
    if (key.isEmpty() || tree->childCount(key) > 0)
        return;
    const BusyPointer beschaeftigt;
    switch (key[0].unicode()) {
    case u'V':
    case u'Z':
    case u'v':
        Subnodes_Preisliste(tree, node, art.Preisliste, art.Artikel);
        return;
    case u'R':
        if (key == "R")
            Rabattgruppen(tree);
        break;
    case u'W':
        Gruppenknoten(tree, key);
        break;
    default:
        if (key == "DL")
            Lieferanten(tree);
        else if (!key.contains(u'.'))
            Artikelgruppen(tree, key, art.Artikel);
    }
    tree->setOpen(key, true);
}

QString Gruppenbedingung(const TreeNode& node) {
    const Gruppe gruppe(node.key);
    if (!gruppe.art || gruppe.anfang.isEmpty())
        return {};
    return "A.Stufe=" + SQL_Zahl(arbeitsdatenbank.*gruppe.art->Stufe) + aktuell + gruppe.Bedingung();
}

void nodes_Artikelstamm(Tree* tree) {
    const Arbeitsdatenbank& db = arbeitsdatenbank;
    const auto knoten = [&](const QString& key, const QString& text, const QString& oben = {},
                            bool openable = true) {
        tree->add(Hauptknoten({.key = key,
                               .text = text,
                               .picture = oben.isEmpty() ? QString() : "root",
                               .parent = oben,
                               .openable = openable && !oben.isEmpty()}));
    };

    knoten("root", "Artikelstamm(Verkauf)");
    if (db.Stufe_Leistung > 0) {
        if (gibt_es("adp_register", "Reg<>''"))
            knoten("V", "Preisliste", "root");
        knoten("L", "Leistungen", "root");
    }
    if (db.Stufe_Paket > 0)
        knoten("P", "Pakete", "root");
    if (db.Stufe_SArtikel > 0) {
        knoten("G", "GS-Artikel", "root");
        if (gibt_es("Rabattgruppen"))
            knoten("R", "Rabattgruppen", "root");
        if (!Warengruppen().isEmpty())
            knoten("W", "Warengruppen", "root");
    }
    if (db.Stufe_Sonderleistung > 0)
        knoten("S", "Sonderleistungen", "root");

    const bool alte_Preislisten = gibt_es("adp_Struktur", "Pref is not Null");
    if (alte_Preislisten || gibt_es("Artikel", "Auslauf_Artikel=1")) {
        const QString oben = "root_auslauf";
        knoten(oben, "Auslaufpositionen(Verkauf)");
        if (db.Stufe_Leistung > 0) {
            if (alte_Preislisten)
                knoten("Z", "Preisliste(alt)", oben);
            knoten("I", "Leistungen(alt)", oben, false);
        }
        if (db.Stufe_Paket > 0)
            knoten("Q", "Pakete(alt)", oben, false);
        if (db.Stufe_SArtikel > 0)
            knoten("H", "GS-Artikel(alt)", oben, false);
    }

    if (db.Stufe_Artikel > 0) {
        knoten("root1", "Artikelstamm(Einkauf)");
        knoten("DL", "Artikel", "root1");
    }

    QList<qint64> stufen;
    for (const int stufe :
         {db.Stufe_Leistung, db.Stufe_Paket, db.Stufe_SArtikel, db.Stufe_Sonderleistung, db.Stufe_Artikel})
        if (stufe > 0)
            stufen << stufe;
    if (stufen.isEmpty())
        return;
    Recordset andere(oDatenbank->cn, "select distinct Stufe from Artikel where Stufe not in ("
                                         + SQL_Liste(stufen) + ") order by 1");
    if (andere.rowCount() > 0)
        knoten("root2", "Sonstige");
    while (andere.next())
        knoten("X" + andere[0].text(), "Typ " + text::fromNumberWithSign(andere[0].number()), "root2", false);
}

QList<Legendenbild> Artikelbilder(Tree* tree) {
    static constexpr struct {
        const char *Name, *Icon, *Bedeutung;
    } bilder[] = {
        {"root", "view-list-tree", "Teil des Artikelstamms"},
        {"Register", "folder-book", "Register der Preisliste"},
        {"Kapitel", "folder", "Kapitel der Preisliste"},
        {"Seite", "view-pages-single", "Seite der Preisliste"},
        {"Leistung", "configure", "Leistung"},
        {"GS_Leistung", "tools-wizard", "zentral gepflegte Leistung"},
        {"Leistung_voll", "applications-engineering", "zentral gepflegte Leistung mit Bestandteilen"},
        {"Paket", "package-x-generic", "Paket"},
        {"dn_ohne", "view-barcode", "Artikel"},
        {"dn_mit", "object-group", "Artikel mit Bestandteilen"},
    };
    QList<Legendenbild> legende;
    for (const auto& bild : bilder) {
        tree->addPicture(bild.Name, look::icon(bild.Icon));
        legende << Legendenbild{bild.Name, bild.Bedeutung};
    }
    return legende;
}
