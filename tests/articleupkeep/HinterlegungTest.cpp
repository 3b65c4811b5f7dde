#include "articleupkeep/Hinterlegung.h"

#include "Artikelbuero.h"
#include "Test.h"
#include "articles/Artikelpreise.h"
#include "articleupkeep/Artikelfusion.h"

class HinterlegungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void insertsReplacesRemoves();
    void followsTheNextParts();
    void refusesRings();
    void mergesArticles();
    void takesOverFromDoubles();
    void refusesMerges();
};

static QString Liste(qint64 behaelter) {
    return WorkingOffice::rows(
        "Select AA.nn,A.Matchcode,AA.Menge from Ast_A_A as AA inner join Artikel as A on "
        "A.Artikel_id=AA.Artikel_n_id where AA.Artikel_id="
        + QString::number(behaelter) + " order by AA.nn");
}

static qint64 Zeile(qint64 teil) {
    return WorkingOffice::number("Select A_A_id from Ast_A_A where Artikel_n_id=" + QString::number(teil));
}

void HinterlegungTest::insertsReplacesRemoves() {
    Artikelbuero office;
    const qint64 paket = office.Artikel("P", 101), a = office.Artikel("A"), b = office.Artikel("B"),
                 c = office.Artikel("C"), d = office.Artikel("D");
    office.Teil(paket, a, 4);
    office.Teil(paket, b, 9);
    Einfuegen_Hinterlegung(paket, {c, 4711}); // the second one is gone
    QCOMPARE(Liste(paket), "1|A|2/2|B|2/3|C|1/");
    Einfuegen_Hinterlegung(paket, {d, a}, Zeile(b));
    QCOMPARE(Liste(paket), "1|A|2/2|D|2/3|A|1/5|C|1/");
    QCOMPARE(office.number("Select hochrechnen from Ast_A_A where A_A_id=" + office.zahl(Zeile(d))), 0);
    const qint64 entfernte = Zeile(c);
    for (int i = 0; i < 2; ++i) // also by a colleague
        Einfuegen_Hinterlegung(paket, {}, entfernte);
    QCOMPARE(Meldung([&] { Einfuegen_Hinterlegung(paket, {b}, entfernte); }),
             "Der Eintrag, der ersetzt werden soll, ist nicht mehr vorhanden.");
    QCOMPARE(Liste(paket), "1|A|2/2|D|2/3|A|1/");
}

void HinterlegungTest::followsTheNextParts() {
    Artikelbuero office;
    const qint64 alter = office.Artikel("A"), neuer = office.Artikel("N");
    office.run("Update Artikel set EK_Manuell=900");
    for (const bool automatisch : {true, false}) {
        const qint64 paket = office.Artikel("P", 101);
        const QString dieses = " where Artikel_id=" + office.zahl(paket);
        office.Teil(paket, alter);
        office.run("Update Artikel set EK=500,EK_Manuell=500,Aktualisierung_EK=" + office.zahl(automatisch)
                   + dieses);
        Einfuegen_Hinterlegung(paket, {}, Zeile(alter));
        Berechnen_Preise(); // from nothing
        Einfuegen_Hinterlegung(paket, {neuer});
        Berechnen_Preise();
        QCOMPARE(office.number("Select EK_Manuell from Artikel" + dieses), automatisch ? 900 : 500);
    }
}

void HinterlegungTest::refusesRings() {
    Artikelbuero office;
    const qint64 aussen = office.Artikel("A", 102), mitte = office.Artikel("M", 101),
                 innen = office.Artikel("I", 101);
    Einfuegen_Hinterlegung(aussen, {mitte});
    Einfuegen_Hinterlegung(mitte, {innen});
    for (const qint64 teil : {aussen, mitte, innen})
        QCOMPARE(Meldung([&] { Einfuegen_Hinterlegung(innen, {teil}); }),
                 "'I - Text I' würde sich selbst enthalten!");
    QCOMPARE(Liste(innen), "");
}

void HinterlegungTest::mergesArticles() {
    Artikelbuero office;
    const qint64 alter = office.Liefervon(1, "ALT"), ziel = office.Liefervon(2, "ZIEL"),
                 beide = office.Artikel("BEIDE", 101), einer = office.Artikel("EINER", 101);
    office.Teil(beide, alter, 1);
    office.Teil(beide, ziel, 2);
    office.Teil(einer, alter);
    office.Teil(ziel, alter); // would become a part of itself
    office.Teil(ziel, office.Artikel("EIGENES", 101), 3);
    office.Teil(alter, office.Artikel("SEINES", 101), 4);
    for (const int seite : {17, 18})
        office.aufSeite(alter, seite);
    office.aufSeite(ziel, 18);
    for (const int seite : {0, 17, 18})
        office.run("Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext) values (" + office.zahl(seite)
                   + u',' + office.zahl(alter) + ",'T" + office.zahl(seite) + "')");
    for (const char* tabelle : {"Vorgang_pos", "Rechnung_pos", "STL_L_A"})
        office.run(QString("Insert into %1 (Artikel_id) values (%2)").arg(tabelle).arg(alter));
    office.run(QString("Insert into STL_V_A (Artikel_id,Artikel_n_id) values (%1,%1)").arg(alter));
    // Answer 5 excludes both, 6 the old one alone, and each is an accessory of the other.
    const auto wissen = [&](const QString& tabelle, QString werte) {
        office.run("Insert into " + tabelle + " values ("
                   + werte.replace("ALT", office.zahl(alter)).replace("ZIEL", office.zahl(ziel)) + ")");
    };
    for (const char* werte : {"5,ALT", "5,ZIEL", "6,ALT"})
        wissen("AST_Frage_A (Value_id,Artikel_id)", werte);
    // Both have 99, which one of them got with a group.
    for (const char* werte :
         {"ALT,ZIEL,0", "ZIEL,ALT,0", "ALT,97,0", "ALT,99,7", "ZIEL,99,0", "98,ALT,0", "98,ZIEL,0"})
        wissen("Ast_Zubehör_A (Artikel_id,Artikel_n_id,Gruppe_n_id)", werte);

    Exec_Fusion(ziel, "ALT_001");
    const QString T = office.zahl(ziel) + u'/';
    QCOMPARE(Liste(beide), "2|ZIEL_002|2/");
    QCOMPARE(Liste(einer), "1|ZIEL_002|2/");
    QCOMPARE(Liste(ziel), "3|EIGENES|2/");
    QCOMPARE(office.rows("Select Struktur_ID from adp_S_Item order by Struktur_ID"), "17/18/");
    QCOMPARE(office.rows("Select Struktur_ID,Item_ID from adp_S_Itemtext"), "17|" + T);
    QCOMPARE(office.rows("Select Artikel_id from Vorgang_pos")
                 + office.rows("Select Artikel_id from Rechnung_pos")
                 + office.rows("Select Artikel_id from STL_L_A"),
             T + T + T);
    QCOMPARE(office.rows("Select Artikel_id,Artikel_n_id from STL_V_A"), office.zahl(ziel) + u'|' + T);
    QCOMPARE(office.rows("Select Value_id,Artikel_id from AST_Frage_A order by Value_id"),
             "5|" + T + "6|" + T);
    QCOMPARE(office.rows("Select Artikel_id,Artikel_n_id from Ast_Zubehör_A order by Artikel_n_id"),
             "98|" + T + office.zahl(ziel) + "|97/" + office.zahl(ziel) + "|99/");
    QCOMPARE(office.rows("Select Artikel_id,Lieferant from ast_Datanorm"), office.zahl(ziel) + "|2/");
    QCOMPARE(office.Nummern("Stufe=100"), "ZIEL_002/");
}

void HinterlegungTest::takesOverFromDoubles() {
    Artikelbuero office;
    const auto texte = [&](qint64 artikel, const char* zeilen) {
        for (const QString& zeile : QString(zeilen).split(u'|'))
            office.run("Insert into adp_S_Itemtext (Item_ID,Struktur_ID,Nametext,[Memo]) values ("
                       + office.zahl(artikel) + u',' + zeile + ')');
    };
    const auto Texte = [&] {
        return office.rows(
            "Select Struktur_ID,Nametext,[Memo] from adp_S_Itemtext order by Struktur_ID,[Memo]");
    };
    const qint64 teil = office.Artikel("T"), huelle = office.Artikel("H", 101);
    for (const bool eigene : {false, true}) {
        office.run("Delete from adp_S_Itemtext");
        const qint64 alter = office.Artikel("P", 101), neuer = office.Artikel("P", 101);
        office.Teil(alter, teil, 1);
        office.Teil(alter, office.Artikel("U"), 2);
        texte(alter, "0,'Typbeschreibung','a'|0,'Hinweis','b'|0,'Abbildung','c'|17,'Hinweis','d'");
        if (eigene) {
            office.Teil(neuer, teil, 7);
            texte(neuer, "0,'Angebotstext','neu'");
        }
        Doppelten_zusammenfassen(neuer, alter);
        QCOMPARE(Liste(neuer), eigene ? "7|T|2/" : "1|T|2/2|U|2/");
        QCOMPARE(Texte(), eigene ? "0|Abbildung|c/0|Angebotstext|neu/17|Hinweis|d/"
                                 : "0|Typbeschreibung|a/0|Hinweis|b/0|Abbildung|c/17|Hinweis|d/");
    }
    // What would contain itself then stays double.
    const qint64 alter = office.Artikel("R", 101), neuer = office.Artikel("R", 101);
    office.Teil(alter, huelle);
    office.Teil(huelle, neuer);
    QVERIFY(Meldung([&] { Doppelten_zusammenfassen(neuer, alter); }).contains("zusammengefaßt"));
    QCOMPARE(Liste(alter) + Liste(neuer), "1|H|2/");
}

void HinterlegungTest::refusesMerges() {
    Artikelbuero office;
    const qint64 ziel = office.Artikel("ZIEL", 101), alter = office.Artikel("ALT", 101),
                 dazwischen = office.Artikel("MITTE", 101);
    office.Artikel("ANDERS", 102);
    office.Teil(ziel, dazwischen);
    office.Teil(dazwischen, alter);
    QCOMPARE(Meldung([&] { Exec_Fusion(ziel, "NEIN"); }), "Artikel 'NEIN' nicht gefunden!");
    for (const char* nummer : {"ZIEL", "ANDERS", "ALT"})
        QCOMPARE(Meldung([&] { Exec_Fusion(ziel, nummer); }),
                 QString("Die Artikel 'ZIEL' und '%1'\rkönnen nicht zusammengefaßt werden!").arg(nummer));
    QCOMPARE(office.number("Select count(*) from Artikel"), 4);

    office.run("Drop table Ast_Zubehör_A"); // fails halfway
    QVERIFY_THROWS_EXCEPTION(DataError, Doppelten_zusammenfassen(alter, dazwischen));
    QCOMPARE(Liste(ziel) + Liste(dazwischen), "1|MITTE|2/1|ALT|2/");
}

REGISTER_TEST(HinterlegungTest)
#include "HinterlegungTest.moc"
