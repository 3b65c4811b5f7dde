/*
 * Replaces old pages and articles in two steps. The constructors set the old state aside: pages
 * are deleted, with their rows of AST_Frage_Struktur remembered by register text, and articles are
 * marked by a negative manufacturer id. New pages must be in the table before Wissen_uebertragen()
 * ties those rows to them, and aufgeben() deletes or discontinues the articles that still bear the
 * mark.
 */
#include "exchange/Altbestand.h"

#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

static void Verwaiste_loeschen(const QString& tabelle, const QString& spalte, const QString& ziel,
                               const QString& key) {
    // References of 0 or Null stay, as <>0 is true for neither. The whole table is searched, not
    // just the rows of one list.
    oDatenbank->cn.execute(
        QString("Delete from %1 where %2<>0 and not exists (Select * from %3 where %3.%4=%1.%2)")
            .arg(tabelle, spalte, ziel, key));
}

QString Alte_Seiten::Bedingung(const QString& pref) {
    // Begins with the column, so that a query can put an alias before it, as in S.Pref. Null needs
    // its own form, since = never matches it.
    return "Pref" + (pref.isEmpty() ? " is Null" : u'=' + SQL_Text(pref));
}

Alte_Seiten::Alte_Seiten(const QString& pref) : dieser_Liste_(Bedingung(pref)) {
    Connection& cn = oDatenbank->cn;
    // Comes first, as the register text is the key that outlasts the deletion below; the pages'
    // ids do not.
    Registertexte_nachtragen();
    for (Recordset wissen(cn, "Select S.Register,F.Frage_Struktur_id from AST_Frage_Struktur as F inner join "
                              "adp_Struktur as S on S.Struktur_ID=F.Struktur_id where S."
                                  + dieser_Liste_);
         wissen.next();)
        wissen_.insert(wissen[0].text(), wissen[1].whole());
    for (const char* tabelle : {"adp_Struktur", "adp_register"})
        cn.execute("Delete from " + QString(tabelle) + " where " + dieser_Liste_);
    for (const char* tabelle : {"adp_S_Text", "adp_S_Item", "adp_S_Itemtext"})
        Verwaiste_loeschen(tabelle, "Struktur_ID", "adp_Struktur", "Struktur_ID");
}

void Alte_Seiten::Wissen_uebertragen() const {
    Connection& cn = oDatenbank->cn;
    // Descending, so that among pages with the same register the lowest id is written last: 40,
    // then 31 leaves 31.
    for (Recordset seite(cn, "Select Register,Struktur_ID from adp_Struktur where " + dieser_Liste_
                                 + " order by Struktur_ID desc");
         seite.next();)
        for (const QString& ids : SQL_Listen(wissen_.values(seite[0].text())))
            cn.execute("Update AST_Frage_Struktur set Struktur_id=" + SQL_Zahl(seite[1])
                       + " where Frage_Struktur_id in (" + ids + ")");
    // Rows whose register has not come back still point to deleted pages and go now.
    Verwaiste_loeschen("AST_Frage_Struktur", "Struktur_id", "adp_Struktur", "Struktur_ID");
}

Alte_Artikel::Alte_Artikel(qint64 hersteller)
    : hersteller_(SQL_Zahl(hersteller)), alte_(" where Hersteller_id=" + SQL_Zahl(-hersteller)) {
    // Manufacturer 12 becomes -12, which alte_ looks for later. The id must not be 0, as its
    // negative would mark nothing.
    oDatenbank->cn.execute("Update Artikel set Hersteller_id=" + SQL_Zahl(-hersteller)
                           + ",Auslauf_Artikel=0 where Hersteller_id=" + hersteller_);
    oDatenbank->cn.execute("Update Artikel set Hersteller_id=0 where Hersteller_id is Null");
}

Loeschergebnis Alte_Artikel::aufgeben() const {
    Connection& cn = oDatenbank->cn;
    Loeschergebnis ergebnis;
    // With a package goes what only that used.
    for (qint64 weg = -1; weg != 0; ergebnis.geloescht += weg) {
        // Clearing the remains can free further articles, so this repeats until nothing is
        // deleted: passes of 5, 2 and 0 make 7. The -1 only starts the loop and is not counted.
        weg = cn.execute("Delete from Artikel" + alte_ + " and not" + Artikel_in_Benutzung());
        Artikelreste_loeschen();
    }
    // A page may show articles that no article master tells of.
    cn.execute("Update Artikel set Hersteller_id=" + hersteller_ + alte_
               + " and exists (Select * from adp_S_Item as SI where SI.Item_ID=Artikel.Artikel_id)");
    // Articles shown on a page have just got their positive id back, so alte_ no longer matches
    // them. The rest are still in use and are kept as discontinued.
    ergebnis.ausgelaufen =
        cn.execute("Update Artikel set Auslauf_Artikel=1,Hersteller_id=" + hersteller_ + alte_);
    return ergebnis;
}

void Registertexte_nachtragen() {
    Connection& cn = oDatenbank->cn;
    // Fills only texts that are Null, so a second call leaves them alone. Reg 3, Kapitel 4 and
    // Seite 12 give 3.4.12.
    for (Recordset seite(cn, "Select Struktur_ID,Reg,Kapitel,Seite from adp_Struktur where Register is Null "
                             "and Reg is not Null");
         seite.next();)
        cn.execute("Update adp_Struktur set Register="
                   + SQL_Text(seite[1].text() + u'.' + seite[2].text() + u'.' + seite[3].text())
                   + " where Struktur_ID=" + SQL_Zahl(seite[0]));
    // Reg 3 with Kapitel 4 gives 3.4; if Kapitel is Null or 0, just 3.
    for (Recordset reg(cn, "Select Reg_ID,Reg,Kapitel from adp_register where Register is Null and Reg is "
                           "not Null");
         reg.next();)
        cn.execute("Update adp_register set Register="
                   + SQL_Text(reg[1].text() + (reg[2].wholeOr(0) > 0 ? u'.' + reg[2].text() : QString()))
                   + " where Reg_ID=" + SQL_Zahl(reg[0]));
}
