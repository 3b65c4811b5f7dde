#include "articleupkeep/Gliederung.h"

#include "Artikelbuero.h"
#include "Test.h"

class GliederungTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void addsPlacesOnce();
    void movesArticles();
};

void GliederungTest::addsPlacesOnce() {
    Artikelbuero office;
    office.run("Delete from adp_register");
    office.run("Insert into adp_register (Pref,Reg,Kapitel) values ('alt','A',0)");
    QCOMPARE(Naechster_Preislistenabschnitt({}), "A");
    Neuanlage_Preislistenabschnitt({"A"}, "Sanitär");
    QCOMPARE(Naechster_Preislistenabschnitt({}), "B");
    QCOMPARE(Naechster_Preislistenabschnitt({"A"}), "1");
    Neuanlage_Preislistenabschnitt({"A", "3"}, "WC's");
    Neuanlage_Preislistenabschnitt({"A", " 3", "12"}, "");
    QCOMPARE(office.rows("Select Reg,Kapitel,Nametext from adp_register where Pref is Null"),
             "A|0|Sanitär/A|3|WC's/");
    QCOMPARE(office.rows("Select Reg,Kapitel,Seite,Register from adp_Struktur"), "A|3|12|A.3.12/");
    QCOMPARE(Naechster_Preislistenabschnitt({"A"}), "4");
    QCOMPARE(Naechster_Preislistenabschnitt({"A", "3"}), "13");
    for (const QStringList& pfad : {QStringList{"A"}, {"A", "3"}, {"A", "3", "12"}})
        QCOMPARE(Meldung([&] { Neuanlage_Preislistenabschnitt(pfad, "x"); }),
                 "Preislistenabschnitt bereits vergeben!");
    for (const char* kapitel : {"", "0", "1,5", "x"})
        QCOMPARE(Meldung([&] {
                     Neuanlage_Preislistenabschnitt({"A", kapitel}, "x");
                 }),
                 "Bitte für Kapitel eine ganze Zahl eingeben!");
    Neuanlage_Preislistenabschnitt({"Z"}, "");
    QCOMPARE(Naechster_Preislistenabschnitt({}), "");

    Neuanlage_Warengruppe({"ROH"}, "Rohre");
    Neuanlage_Warengruppe({"ROH", "KU"}, "Kupfer");
    QCOMPARE(office.rows("Select Hauptwarengruppe,Warengruppe,Bezeichnung from AST_Warengruppen"),
             "ROH||Rohre/ROH|KU|Kupfer/");
    office.run("Insert into Warengruppen (Hauptwarengruppe,Warengruppe) values ('ROH','ST')");
    for (const QStringList& pfad : {QStringList{"ROH"}, {"ROH", "KU"}, {"ROH", "ST"}})
        QCOMPARE(Meldung([&] { Neuanlage_Warengruppe(pfad, "x"); }),
                 "Warengruppe bzw. Hauptwarengruppe bereits vorhanden!");

    QCOMPARE(Meldung([] { Neuanlage_Preislistenabschnitt({" "}, "x"); }), "Bitte Register angeben!");
    for (const QStringList& pfad : {QStringList{""}, {"ROH", " "}})
        QCOMPARE(Meldung([&] { Neuanlage_Warengruppe(pfad, "x"); }), "Bitte Warengruppe angeben!");
}

void GliederungTest::movesArticles() {
    Artikelbuero office;
    const qint64 a = office.Artikel("A"), b = office.Artikel("B"), c = office.Artikel("C");
    office.run("Insert into adp_Struktur (Reg) values ('A')");
    const qint64 seite = oDatenbank->cn.lastKey();
    const QString stand = "Select nn,Item_ID from adp_S_Item where Struktur_ID=" + office.zahl(seite)
                          + " order by nn",
                  A = office.zahl(a), B = office.zahl(b), C = office.zahl(c);
    Auf_Seite_setzen(seite, {a, b});
    Auf_Seite_setzen(seite, {b, 4711, c});
    QCOMPARE(office.rows(stand), "1|" + A + "/2|" + B + "/3|" + C + "/");
    QCOMPARE(Meldung([&] { Auf_Seite_setzen(99, {a}); }), "Die Seite ist nicht mehr vorhanden.");
    for (const QString& struktur : {office.zahl(seite), QString("0")})
        office.run("Insert into adp_S_Itemtext (Struktur_ID,Item_ID) values (" + struktur + u',' + A + ")");
    Von_Seite_nehmen(seite, {a, b});
    QCOMPARE(office.rows(stand), "3|" + C + "/");
    QCOMPARE(office.rows("Select Struktur_ID from adp_S_Itemtext"), "0/");

    Warengruppe_zuordnen({"ROH", "KU"}, {a, b});
    Warengruppe_zuordnen({"ROH"}, {b});
    QCOMPARE(office.rows("Select Hauptwarengruppe,Warengruppe from Artikel order by Matchcode"),
             "ROH|KU/ROH|/|/");
}

REGISTER_TEST(GliederungTest)
#include "GliederungTest.moc"
