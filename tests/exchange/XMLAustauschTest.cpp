#include "Test.h"
#include "WorkingOffice.h"
#include "articles/Artikelableitung.h"
#include "articles/Artikelpreise.h"
#include "exchange/Fragemodus.h"
#include "exchange/Preislistenexport.h"
#include "exchange/Preislistenimport.h"
#include "exchange/XMLImport.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/text/Dates.h"

#include <QDir>

/// The exchange of articles and price lists between offices.
class XMLAustauschTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void cleanup() { text::fixNow({}); }
    void bringsAllThereAndBack();
    void keepsPricesOfItsOwnArticles();
    void writesThePagesAsTheyAre();
    void translatesSuppliers();
    void leavesOutWhatItCannotUse();
    void keepsWhatRefersToArticles();
    void changesNothingWhenItFails();
    void readsNoTextsOfTheFilesOwn();
    void exchangesWhatTheSelectorKnows();
    void copiesPictures();
};

static const QString fertig = "Import erfolgreich beendet";

/// Asks for what every import here asks.
static void importieren(WorkingOffice& office, const QString& datei, const QString& hersteller, int fragen,
                        const QString& Ende = fertig) {
    for (int i = 0; i < fragen; ++i)
        office.dialogs.answer(Answer::Yes);
    QVERIFY(Import_XML_Preislistenbestand(datei, hersteller));
    const QStringList gefragt = office.dialogs.asked();
    QCOMPARE(gefragt.size(), fragen + 1);
    QCOMPARE(gefragt.last().section("\r\rDer Stand davor", 0, 0), Ende);
}

/// Keys are those of the writing database, and which list prices are calculated is each office's own affair;
/// what is left must be the same everywhere.
static QString ohne_Eigenes(const QString& datei) {
    return QString::fromUtf8(files::readBytes(datei))
        .remove(QRegularExpression("<(ID|VK_Berechnung)>\\d+</\\1>"));
}

static void Dateien_mitnehmen(const QDir& von, const QDir& nach) {
    for (const QString name : {"Liste.XML", "Liste_Artikelstamm.xml"})
        QVERIFY(QFile::copy(von.filePath(name), nach.filePath(name)));
    QVERIFY(nach.mkpath("Liste"));
    const QDir bilder(von.filePath("Liste"));
    for (const QString& name : bilder.entryList(QDir::Files))
        QVERIFY(QFile::copy(bilder.filePath(name), nach.filePath("Liste/" + name)));
}

static QMap<QString, QByteArray> Bilder(const QString& ordner) {
    QMap<QString, QByteArray> bilder;
    for (const QString& name : files::list(ordner, "*.jpg"))
        bilder[name] = files::readBytes(ordner + name);
    return bilder;
}

void XMLAustauschTest::bringsAllThereAndBack() {
    text::fixNow(text::dateTime(2026, 3, 1, 8, 30, 1));
    const XML_Exportauftrag auftrag{
        .Ordner = "C:\\", .Datei = "Liste.xml", .Gruppierung = "Preisliste", .mitEK = true};
    const QTemporaryDir unterwegs;
    QString seiten, artikel;
    QMap<QString, QByteArray> bilder;
    {
        WorkingOffice office(usualDialect(), true);
        office.run("Update Artikel set Kurztext='Rohr <1/2\"> & Bogen' where Matchcode='WT150'");
        office.run("Update adp_S_Itemtext set [Memo]='eins" + QString("\r\nzwei\v")
                   + "drei' where "
                     "Struktur_ID=0 and Item_ID in (Select Artikel_id from Artikel where Matchcode='WT150')");
        QCOMPARE(Export_XML_Artikelstamm(auftrag),
                 QStringList({"Liste.XML (Seiten)", "Liste_Artikelstamm.xml (Artikel)", "Liste (Bilder)"}));
        QCOMPARE(office.dialogs.asked(), QStringList());
        for (int i = 0; i < 2; ++i) // the first time gives the articles their dates
            office.dialogs.answer(Answer::Yes);
        QVERIFY(Export_XML_Artikelstamm(auftrag));
        Dateien_mitnehmen(office.folder(), unterwegs.path());
        seiten = ohne_Eigenes("C:\\Liste.XML");
        artikel = ohne_Eigenes("C:\\Liste_Artikelstamm.xml");
        bilder = Bilder("C:\\Liste\\");
        // Single articles that neither a page nor a service shows stay at home.
        QCOMPARE(office.rows("Select Matchcode from Artikel where UniKey is Null and Stufe>=50"),
                 "BOHR_0/GERUEST_0/");
        QVERIFY(bilder.contains("Badewanne.jpg"));
    }
    WorkingOffice office;
    office.run("Insert into ast_Hersteller (Hersteller,ID) values ('Kerandis',2)");
    // Numbered as in the other office, so that the files can be compared.
    for (const char* firma : {"1,'Velbring Sanitärgroßhandel GmbH'", "2,'Ostermark Heiztechnik KG'",
                              "3,'Talhoff Rohr + Armatur GmbH'"})
        office.run("Insert into ast_Lieferant (Lieferant,Firma) values (" + QString(firma) + ")");
    Dateien_mitnehmen(unterwegs.path(), office.folder());
    importieren(office, "C:\\Liste.XML", "2 - Kerandis", 1);
    QCOMPARE(Bilder(einstellungen.Pfad_Preisliste + "Bausteine\\"), bilder);
    QCOMPARE(office.rows("Select [Memo] from adp_S_Itemtext as T inner join Artikel as A on "
                         "A.Artikel_id=T.Item_ID where T.Struktur_ID=0 and A.Matchcode='WT150'"),
             "eins\r\nzweidrei/eins\r\nzweidrei/");

    for (int i = 0; i < 2; ++i)
        office.dialogs.answer(Answer::Yes);
    QVERIFY(Export_XML_Artikelstamm(auftrag));
    QCOMPARE(ohne_Eigenes("C:\\Liste.XML"), seiten);
    QCOMPARE(ohne_Eigenes("C:\\Liste_Artikelstamm.xml"), artikel);
    // The suppliers' discounts came along.
    const QString preise = "Select EK_Manuell,VK_Liste from Artikel where Stufe>100 order by Matchcode",
                  vorher = office.rows(preise);
    Berechnen_Preise();
    QCOMPARE(office.rows(preise), vorher);
    office.run("Update AST_Rabattgruppe set Prozent=38"); // as older offices have it
    for (int i = 0; i < 2; ++i)
        office.dialogs.answer(Answer::Yes);
    QVERIFY(Export_XML_Artikelstamm(auftrag));
    QVERIFY(!ohne_Eigenes("C:\\Liste_Artikelstamm.xml").contains("<Rabattfaktor>-"));
}

void XMLAustauschTest::keepsPricesOfItsOwnArticles() {
    WorkingOffice office(usualDialect(), true);
    office.run("Update Artikel set Produktzusatz='zu '+Matchcode");
    office.run("Update Ast_A_A set hochrechnen=0 where nn=1");
    const auto Stand = [&] {
        Berechnen_Preise();
        return office.rows(
                   "Select "
                   "Artikel_id,Matchcode,Produktzusatz,Stufe,Menge,Einheit,Rabatt,Rabattgruppe,LSGruppe,EK,"
                   "EK_Manuell,VK,VK_Liste,VK_Faktor,Aktualisierung_EK,Aktualisierung_VK,"
                   "Auslauf_Artikel from Artikel order by Artikel_id")
               + office.rows("Select Artikel_id,Lieferant,KBN,RGR,EK from ast_Datanorm order by Datanorm_id")
               + office.rows("Select Artikel_id,Artikel_n_id,Menge,hochrechnen from Ast_A_A order by "
                             "Artikel_id,nn");
    };
    const QString vorher = Stand();
    for (const bool mitEK : {false, true}) {
        office.dialogs.answer(Answer::Yes);
        office.dialogs.answer(Answer::Yes);
        QVERIFY(Export_XML_Artikelstamm(
            {.Ordner = "C:\\", .Datei = "Liste", .Gruppierung = "Preisliste", .mitEK = mitEK}));
        QCOMPARE(files::readBytes("C:\\Liste_Artikelstamm.xml").contains("<Rabattfaktor>0"), mitEK);
        office.dialogs.asked();
        office.dialogs.answer(Answer::Yes);
        QVERIFY(Import_XML_Preislistenbestand("C:\\Liste.XML", "2 - Kerandis"));
        QCOMPARE(Stand(), vorher);
    }
}

static QString Seite(const QString& guid, const QString& inhalt) {
    return "<Seite><GUID>" + guid
           + "</GUID><Header>Rohre</Header><Register>A</Register><Registerheader>Sanitär</Registerheader>"
             "<Kapitel>2</Kapitel><Kapitelheader>Kupfer</Kapitelheader><Seite>3</Seite>"
             "<Stand>31.12.2004</Stand>"
           + inhalt + "</Seite>";
}
static const QString guid = "{6F9619FF-8B86-D011-B42D-00CF4FC964FF}";

static void schreiben(const QString& datei, const QString& wurzel, const QString& inhalt) {
    files::writeBytes(datei,
                      ("<" + wurzel + ">" + inhalt + "</" + wurzel.section(u' ', 0, 0) + ">").toUtf8());
}

void XMLAustauschTest::writesThePagesAsTheyAre() {
    WorkingOffice office;
    text::fixNow(text::dateTime(2026, 3, 1, 8, 30, 1));
    office.run("Insert into Artikel (Matchcode,Produkttyp,Stufe,VK_Liste,Menge,Hersteller_id) values "
               "('R15','Rohr',102,12345,1.5,2)");
    office.run("Insert into adp_register (Reg,Kapitel,Nametext) values ('A',0,'Sanitär')");
    office.run("Insert into adp_register (Reg,Kapitel,Nametext) values ('A',2,'Kupfer')");
    office.run("Insert into adp_Struktur (Reg,Kapitel,Seite,Nametext) values ('A',2,3,'Rohre')");
    office.run("Insert into adp_S_Item (Struktur_ID,Item_ID,nn) values (1,1,7)");
    for (const char* text : {"'Hinweis','a','eins',1", "'Verweis',Null,Null,2"})
        office.run(
            "Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext,Datasource,[Memo],nn) values (1,1,"
            + QString(text) + ")");
    QVERIFY(Export_XML_Artikelstamm({.Ordner = "C:\\", .Datei = "L", .Gruppierung = "Warengruppen"}));
    const QRegularExpression guids("<GUID>\\{[-0-9A-F]{36}\\}</GUID>");
    QCOMPARE(
        QString::fromUtf8(files::readBytes("C:\\L.XML")).replace(guids, "<GUID/>"),
        "<Preisliste><Seite><GUID/><Header>Rohre</Header><Register>A</Register><Registerheader>Sanitär"
        "</Registerheader><Kapitel>2</Kapitel><Kapitelheader>Kupfer</Kapitelheader><Seite>3</Seite>"
        "<Stand>01.03.2026 08:30:01</Stand><ID>1</ID><Seitenbausteine/><Leistungen><Leistung><Pos>7</Pos>"
        "<LeistNr>R15</LeistNr><Kurztext>Rohr</Kurztext><Preis>12345</Preis><Stand/></Leistung>"
        "<Bausteine><Baustein Bausteintyp=\"Hinweis\"><Datasource>a</Datasource><Shortrtf>eins</Shortrtf>"
        "</Baustein><Baustein Bausteintyp=\"Verweis\"><Datasource/><Shortrtf/></Baustein></Bausteine>"
        "</Leistungen></Seite></Preisliste>");
    QCOMPARE(QString::fromUtf8(files::readBytes("C:\\L_Artikelstamm.xml")).replace(guids, "<GUID/>"),
             "<Artikelstamm><Artikel Kathegorie=\"Leistung\"><GUID/><LeistNr>R15</LeistNr>"
             "<Bezeichnung1>Rohr</Bezeichnung1><Menge>1,5</Menge><Listenpreis>12345</Listenpreis>"
             "<Stand>01.03.2026 08:30:01</Stand><ID>1</ID><Angebotsbausteine/><Positionen/></Artikel>"
             "</Artikelstamm>");

    // Both files or none
    files::makeFolder("C:\\M_Artikelstamm.xml");
    QVERIFY_THROWS_EXCEPTION(
        Error, Export_XML_Artikelstamm({.Ordner = "C:\\", .Datei = "M", .Gruppierung = "Preisliste"}));
    QVERIFY(!files::fileExists("C:\\M.XML"));

    office.run("Update adp_register set Pref='2024'");
    office.run("Update adp_Struktur set Pref='2024'");
    QVERIFY(Export_XML_Artikelstamm({.Ordner = "C:\\", .Datei = "alte", .Gruppierung = "Preisliste (2024)"}));
    QVERIFY(files::readBytes("C:\\alte.XML").startsWith("<Preisliste><Seite Abschnitt=\"2024\">"));
    office.run("Update adp_Struktur set Pref=Null");

    office.dialogs.answer(Answer::No);
    QVERIFY(Export_XML_Artikelstamm({.Ordner = "C:\\", .Datei = "L", .Gruppierung = "Preisliste"}));
    QVERIFY(
        Export_XML_Artikelstamm({.Ordner = "C:\\", .Datei = "L", .Gruppierung = "Preisliste (Sonstige)"}));
    QVERIFY(!Export_XML_Artikelstamm({.Ordner = "C:\\", .Datei = " ", .Gruppierung = "Preisliste"}));
    QVERIFY(!Export_XML_Artikelstamm({.Ordner = "C:\\fehlt", .Datei = "L", .Gruppierung = "Preisliste"}));
    QCOMPARE(office.dialogs.asked(),
             (QStringList{"Das XML-File: C:\\L.XML existiert bereits!\nSoll das File überschrieben werden ?",
                          "Keine Preislisten-Seiten ausgewählt!", "Bitte Filename angeben!",
                          "Bitte gültigen Pfad angeben!"}));
}

void XMLAustauschTest::translatesSuppliers() {
    WorkingOffice office;
    office.run("Insert into ast_Lieferant (Lieferant,Firma,VK_Faktor) values (3,'Nordlicht',1.4)");
    office.run("Insert into AST_Rabattgruppe (Liefer,RGR,Prozent) values (3,'R1',0.4)");
    schreiben(
        "C:\\A.xml", "Artikelstamm",
        "<Artikel Kathegorie='Artikel'><LeistNr>4711_007</LeistNr><Lieferant>NORDLICHT</Lieferant>"
        "<BestNr>K1</BestNr><EK>999</EK><Rabattgruppe>R1</Rabattgruppe><Rabattfaktor>0,7</Rabattfaktor>"
        "</Artikel><Artikel Kathegorie='Artikel'><LeistNr>4712_001</LeistNr><Lieferant>Südstern</Lieferant>"
        "<Rabattgruppe>R1</Rabattgruppe><Rabattfaktor>0,7</Rabattfaktor></Artikel>"
        "<Artikel Kathegorie='Artikel'><LeistNr>LOHN_0</LeistNr></Artikel>"
        "<Artikel Kathegorie='Paket'><LeistNr>P</LeistNr><Menge>1.234,5</Menge><Positionen>"
        "<Position><ArtNr>4711_007</ArtNr><Anzahl>2.5</Anzahl></Position>"
        "<Position><ArtNr>4711_007</ArtNr><Anzahl>1</Anzahl></Position>"
        "<Position><ArtNr>P</ArtNr><Anzahl>1</Anzahl></Position>"
        "<Position><ArtNr>4712_001</ArtNr><Anzahl>1</Anzahl><Berechnung>0</Berechnung></Position>"
        "<Position><ArtNr>Rohr_100</ArtNr><Anzahl>3</Anzahl></Position>"
        "</Positionen></Artikel><Artikel Kathegorie='Leistung'><LeistNr>ROHR_100</LeistNr></Artikel>"
        "<Artikel Kathegorie='Artikel'><LeistNr>4711_007</LeistNr><Lieferant>Südstern</Lieferant></Artikel>");
    for (int i = 0; i < 2; ++i) { // the second time it changes what the first has made
        importieren(office, "C:\\A.xml", "1 - Sonstige", 1);
        QCOMPARE(office.rows("Select Matchcode,Stufe,Menge,VK_Faktor from Artikel order by Artikel_id"),
                 "4711_003|100|1|1,4/4712_004|100|1|1,42857142857143/LOHN_0|100|1|1/P|101|1234,5|1/"
                 "ROHR_100|102|1|1/4711_004|100|1|1/");
        QCOMPARE(office.rows("Select Artikel_id,Lieferant,KBN,EK from ast_Datanorm order by Artikel_id"),
                 "1|3|K1|999/2|4||/6|4||/");
        QCOMPARE(office.rows("Select Lieferant,Firma from ast_Lieferant order by Lieferant"),
                 "3|Nordlicht/4|Südstern/");
        QCOMPARE(office.rows("Select Liefer,RGR,Prozent from AST_Rabattgruppe order by Liefer"),
                 "3|R1|0,4/4|R1|0,3/");
        QCOMPARE(office.rows("Select Artikel_id,Artikel_n_id,nn,Menge,hochrechnen from Ast_A_A order by nn"),
                 "4|1|1|2,5|1/4|2|4|1|0/4|5|5|3|1/");
        if (i == 0) {
            office.run("Update Artikel set Rabatt='R' where Artikel_id=1");
            office.run("Update ast_Datanorm set RGR='R9' where Artikel_id=1");
            office.run("Update ast_Datanorm set RGR=Null where Artikel_id=2"); // as an older file left it
        }
    }
    QCOMPARE(office.rows("Select Rabatt from Artikel where Artikel_id=1"), "R/");
    QCOMPARE(office.rows("Select RGR from ast_Datanorm order by Artikel_id"), "R9/R1//");
    schreiben("C:\\A.xml", "Artikelstamm", // a net price, from which R9 must take nothing
              "<Artikel Kathegorie='Artikel'><LeistNr>4711_007</LeistNr><Lieferant>Nordlicht</Lieferant>"
              "<EK>500</EK><Rabattfaktor>1</Rabattfaktor></Artikel>");
    importieren(office, "C:\\A.xml", "1 - Sonstige", 1);
    QCOMPARE(office.rows("Select EK from ast_Datanorm where Artikel_id=1"), "999/");

    // 1 is still the end of an article's number.
    office.run("Update ast_Lieferant set Lieferant=999 where Lieferant=4");
    office.run("Insert into Artikel (Matchcode) values ('ALT_001')");
    for (const QString rabatt : {"", "<Rabattfaktor>0,7</Rabattfaktor>"}) {
        schreiben("C:\\A.xml", "Artikelstamm",
                  "<Artikel Kathegorie='Artikel'><LeistNr>5_001</LeistNr><Lieferant>Ost</Lieferant>"
                  "<EK>102</EK><Rabattgruppe>R1</Rabattgruppe>"
                      + rabatt + "</Artikel>");
        importieren(office, "C:\\A.xml", "1 - Sonstige", 1);
        Artikel_ableiten(office.number("Select Artikel_id from Artikel where Matchcode='5_002'"));
    }
    QCOMPARE(office.rows("Select Lieferant from ast_Lieferant where Firma='Ost'"), "2/");
    // Still sold at the supplier's list price, to the cent.
    QCOMPARE(office.rows("Select Matchcode,EK,VK_Liste from Artikel where Matchcode like '5%'"),
             "5_002|71|102/5|71|102/");

    // A record that cannot be used does not give up the article that it means.
    schreiben("C:\\L.xml", "Preisliste", Seite(guid, ""));
    schreiben("C:\\L_Artikelstamm.xml", "Artikelstamm",
              "<Artikel Kathegorie='Artikel'><LeistNr>4711_007</LeistNr><Lieferant>Nordlicht</Lieferant>"
              "<Listenpreis>viel</Listenpreis></Artikel>");
    for (int i = 0; i < 2; ++i)
        office.dialogs.answer(Answer::Yes);
    QVERIFY(Import_XML_Preislistenbestand("C:\\L.xml", "1 - Sonstige"));
    QCOMPARE(office.rows("Select Matchcode,Auslauf_Artikel from Artikel where Hersteller_id=1"),
             "4711_003|0/");
}

void XMLAustauschTest::leavesOutWhatItCannotUse() {
    WorkingOffice office;
    schreiben("C:\\L.xml", "Preisliste Hersteller='Sonstige'",
              Seite("", "")
                  + Seite(guid, "<Leistungen><Bausteine><Baustein/></Bausteine><Leistung><Pos>1</Pos>"
                                "<LeistNr>NEU</LeistNr><Kurztext>Rohr</Kurztext></Leistung>"
                                "<Bausteine><Baustein><Shortrtf>Text\\013</Shortrtf></Baustein>"
                                "</Bausteine></Leistungen>"));
    schreiben(
        "C:\\L_Artikelstamm.xml", "Artikelstamm",
        "<Artikel Kathegorie='Leistung'/>"
        "<Artikel Kathegorie='Artikel'><LeistNr>1_002</LeistNr><Lieferant>Sonstige</Lieferant></Artikel>"
        "<Artikel Kathegorie='Leistung'><LeistNr>X</LeistNr><Listenpreis>viel</Listenpreis></Artikel>"
        "<Artikel Kathegorie='Leistung'><LeistNr>Y</LeistNr><Listenpreis>1e20</Listenpreis></Artikel>"
        "<Artikel Kathegorie='Paket'><LeistNr>P</LeistNr><Positionen><Position><ArtNr>FEHLT</ArtNr>"
        "<Anzahl>1</Anzahl></Position></Positionen></Artikel>");
    for (int i = 0; i < 2; ++i)
        office.dialogs.answer(Answer::Yes);
    QVERIFY(Import_XML_Preislistenbestand("C:\\L.xml", "1 - Sonstige"));
    const QStringList gefragt = office.dialogs.asked();
    const bool aufbewahrt = usualDialect() == Dialect::Embedded;
    QVERIFY(gefragt[0].contains("Seiten bisher: 0, künftig: 2.\n"));
    QCOMPARE(gefragt[0].contains("wird vorher aufbewahrt"), aufbewahrt);
    QCOMPARE(gefragt.last().startsWith(fertig + "\r\rDer Stand davor"), aufbewahrt);
    QCOMPARE(gefragt.value(2),
             "In „P“ fehlt das Teil „FEHLT“: Diesen Artikel gibt es nicht.\n4 Datensätze ohne brauchbare "
             "Artikelnummer oder mit ungültigen Zahlen wurden "
             "ausgelassen!\nAusgelassen: 1_002\nAusgelassen: X\nAusgelassen: Y\nSeite A.2.3 "
             "konnte nicht importiert werden !");
    QCOMPARE(office.rows("Select Pref,Register,Nametext,UniKey,Datum_Stand from adp_Struktur"),
             "Sonstige|A.2.3|Rohre|" + guid + "|31.12.2004/");
    QCOMPARE(office.rows("Select Kapitel,Register,Nametext from adp_register where Pref='Sonstige'"),
             "0|A|Sanitär/2|A.2|Kupfer/");
    QCOMPARE(office.rows("Select Matchcode,Stufe,Produkttyp,VK_Liste from Artikel"),
             "P|101||/NEU|102|Rohr|0/");
    QCOMPARE(office.rows("Select nn,Item_ID,[Memo] from adp_S_Itemtext"), "1|2|Text\\013 /");
}

void XMLAustauschTest::keepsWhatRefersToArticles() {
    WorkingOffice office;
    // The new list has X alone. Of the others BELEGT stands in a document, HAHN belongs to a package of
    // another maker, and nobody uses ALT and its part.
    for (const char* artikel : {"'X',102,2", "'ALT',102,2", "'ALTTEIL',100,2", "'BELEGT',100,2",
                                "'HAHN',100,2", "'EIGEN',101,1", "'TEIL',100,1"})
        office.run("Insert into Artikel (Matchcode,Stufe,Hersteller_id) values (" + QString(artikel) + ")");
    office.run("Update Artikel set Warengruppe='20' where Artikel_id=1");
    for (const char* teil : {"6,1,1,4", "1,7,1,5", "2,3,1,1", "6,5,2,1"})
        office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge) values (" + QString(teil) + ")");
    // The second one was sold when HAHN still had the number X.
    for (const char* position : {"'X',0", "'X',5", "'frei',0", "'BELEGT',4"})
        office.run("Insert into Vorgang_pos (Matchcode,Artikel_id) values (" + QString(position) + ")");
    for (const char* seite : {"'Sonstige','B',1,1,'", "Null,'A',2,3,'", "Null,'A',2,4,'"})
        office.run("Insert into adp_Struktur (Pref,Reg,Kapitel,Seite,UniKey) values (" + (seite + guid)
                   + "')");
    office.run("Insert into adp_S_Item (Struktur_ID,Item_ID,nn) values (1,1,1)");
    for (const char* wissen : {"5,1", "6,2", "7,2", "8,3"})
        office.run("Insert into AST_Frage_Struktur (Value_id,Struktur_id) values (" + QString(wissen) + ")");

    schreiben("C:\\L.xml", "Preisliste", Seite(guid, "<Seitenbausteine><Baustein/></Seitenbausteine>"));
    schreiben("C:\\L_Artikelstamm.xml", "Artikelstamm",
              "<Artikel Kathegorie='Leistung'><LeistNr>X</LeistNr></Artikel>");
    importieren(office, "C:\\L.xml", "2 - Kerandis", 2,
                fertig + "\n\n2 Artikel wurden gelöscht.\r2 Artikel wurden Auslauf-Artikel.");
    QCOMPARE(office.rows("Select Artikel_id,Matchcode,Warengruppe from Artikel order by Artikel_id"),
             "1|X|20/4|BELEGT|/5|HAHN|/6|EIGEN|/7|TEIL|/");
    QCOMPARE(office.rows("Select Matchcode,Hersteller_id from Artikel where Auslauf_Artikel=1"),
             "BELEGT|2/HAHN|2/");
    QCOMPARE(office.rows("Select Artikel_id,Artikel_n_id,Menge from Ast_A_A"), "6|1|4/1|7|5/6|5|1/");
    QCOMPARE(office.rows("Select Matchcode,Artikel_id from Vorgang_pos"), "X|1/X|5/frei|0/BELEGT|4/");
    QCOMPARE(office.rows("Select Item_ID from adp_S_Item"), "1/");
    QCOMPARE(office.rows("Select Struktur_ID from adp_S_Text"), "4/"); // not the other page of that GUID
    // What the selector knows of A.2.3 is that of the new page; A.2.4 is gone.
    QCOMPARE(office.rows("Select Value_id,Struktur_id from AST_Frage_Struktur"), "5|1/6|4/7|4/");
}

void XMLAustauschTest::changesNothingWhenItFails() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Stufe,Hersteller_id) values ('ALT',102,2)");
    office.run("Insert into adp_Struktur (Reg,Kapitel,Seite) values ('B',1,7)");
    schreiben("C:\\L.xml", "Preisliste", Seite(guid, ""));
    QString meldung;
    const auto misslingt = [&](const QString& hersteller) {
        for (int i = 0; i < 3; ++i)
            office.dialogs.answer(Answer::Yes);
        try {
            return !Import_XML_Preislistenbestand("C:\\L.xml", hersteller);
        } catch (const Error& fehler) {
            meldung = fehler.text();
            return true;
        }
    };
    files::writeBytes("C:\\L_Artikelstamm.xml", "<Artikelstamm><Artikel></Artikelstamm>");
    QVERIFY(misslingt("2 - Kerandis"));
    files::writeBytes("C:\\L_Artikelstamm.xml", "<FrageModus/>");
    QVERIFY(misslingt("2 - Kerandis"));
    schreiben("C:\\L_Artikelstamm.xml", "Artikelstamm",
              "<Artikel Kathegorie='Leistung'><LeistNr>X</LeistNr><ME>zu lang</ME></Artikel>");
    QVERIFY(misslingt("2 - Kerandis"));
    QVERIFY2(meldung.startsWith("Artikel X: Einheit"), qPrintable(meldung));
    schreiben("C:\\L_Artikelstamm.xml", "Artikelstamm", "");
    for (const QString& unbrauchbar : {QString(), Seite("", "")}) {
        schreiben("C:\\L.xml", "Preisliste", unbrauchbar);
        QVERIFY(misslingt("2 - Kerandis"));
        QCOMPARE(meldung, "Keine Seite der Preisliste kann importiert werden. Es wurde nichts geändert.");
    }
    schreiben("C:\\L.xml", "Preisliste", Seite(guid, ""));
    schreiben("C:\\L_Fragemodus.xml", "FrageModus",
              "<Frage><Frage_id>1</Frage_id></Frage><Frage><Frage_id>1</Frage_id></Frage>");
    QVERIFY(misslingt("2 - Kerandis"));
    office.dialogs.asked();
    for (const char* hersteller : {"", "0 - X", "X"}) { // the stock of all articles without manufacturer
        QVERIFY(!Import_XML_Preislistenbestand("C:\\L.xml", hersteller));
        QCOMPARE(office.dialogs.asked(), QStringList("Bitte einen Hersteller auswählen!"));
    }
    QCOMPARE(office.rows("Select Matchcode from Artikel"), "ALT/");
    QCOMPARE(office.rows("Select Seite from adp_Struktur"), "7/");
}

void XMLAustauschTest::readsNoTextsOfTheFilesOwn() {
    WorkingOffice office;
    const auto lesen = [](const QByteArray& text) {
        files::writeBytes("C:\\E.xml",
                          "<!DOCTYPE L [<!ENTITY lang 'immer wieder'>]><L><S>" + text + "</S></L>");
        XMLImport datei("C:\\E.xml");
        return datei.next() ? datei.Satz().Text : QString();
    };
    QCOMPARE(lesen("B&amp;B f&#252;r &lt;1 &#x20AC;"), "B&B für <1 €");
    QVERIFY_THROWS_EXCEPTION(Error, lesen("&lang;"));
}

void XMLAustauschTest::exchangesWhatTheSelectorKnows() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Stufe) values ('A',102)");
    office.run("Insert into Artikel (Matchcode,Stufe) values ('B',102)");
    office.run("Insert into adp_Struktur (Reg,Kapitel,Seite,Register) values ('A',1,1,'A.1.1')");
    office.run("Insert into AST_Frage (Frage,TipText,px) values ('Wie''s?','',12)");
    office.run("Insert into AST_Frage (Frage) values ('Und?')");
    office.run("Delete from AST_Frage where Frage_id=1");
    office.run("Insert into AST_Frage_Value (Frage_id,nn,Wert) values (2,1,'ja')");
    office.run("Insert into AST_Frage_A (Frage_id,Value_id,Artikel_id) values (2,1,1)");
    office.run("Insert into AST_Frage_Struktur (Frage_id,Value_id,Struktur_id) values (2,1,1)");
    office.run("Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id,nn,Menge) values (1,2,1,2.5)");
    Schreiben_XML_Fragemodus("C:\\F.XML");
    const QByteArray datei = files::readBytes("C:\\F.XML");

    // Another article has the key here, and one is missing.
    office.run("Update Artikel set Matchcode='C' where Artikel_id=1");
    office.run("Insert into Artikel (Matchcode,Stufe) values ('A',102)");
    QVERIFY(Import_XML_Fragemodus("C:\\F.XML"));
    QCOMPARE(office.rows("Select Frage_id,Frage from AST_Frage"), "2|Und?/");
    QCOMPARE(office.rows("Select Frage_id,Artikel_id from AST_Frage_A"), "2|3/");
    QCOMPARE(office.rows("Select Artikel_id,Artikel_n_id,Menge from Ast_Zubehör_A"), "3|2|2,5/");
    // Other files do not tell how many.
    files::writeBytes("C:\\F1.XML", QByteArray(datei).replace("<Menge>2,5</Menge>", ""));
    office.run("Update Ast_Zubehör_A set Menge=7");
    QVERIFY(Import_XML_Fragemodus("C:\\F1.XML"));
    QCOMPARE(office.rows("Select Menge from Ast_Zubehör_A"), "7/");
    QCOMPARE(office.number("Select count(*) from AST_Frage_Struktur"), 1);
    office.run("Update Artikel set Matchcode='D' where Artikel_id=3");
    QVERIFY(Import_XML_Fragemodus("C:\\F.XML"));
    QCOMPARE(office.number("Select count(*) from AST_Frage_A"), 0);

    schreiben("C:\\G.xml", "FrageModus",
              "<Frage><Frage_id>1</Frage_id></Frage><Frage><Frage_id>1</Frage_id></Frage>");
    QVERIFY_THROWS_EXCEPTION(Error, Import_XML_Fragemodus("C:\\G.xml"));
    QCOMPARE(office.rows("Select Frage_id from AST_Frage"), "2/");
    schreiben("C:\\G.xml", "FrageModus", "<Frage><Frage_id>5); Delete from Artikel</Frage_id></Frage>");
    QVERIFY(Import_XML_Fragemodus("C:\\G.xml"));
    QCOMPARE(office.number("Select count(*) from AST_Frage"), 0);
    schreiben("C:\\G.xml", "Preisliste", "");
    office.dialogs.asked();
    QVERIFY(!Import_XML_Fragemodus("C:\\G.xml"));
    QCOMPARE(office.dialogs.asked(),
             QStringList("Die XML-Datei ist offensichtlich keine Beschreibung des Fragemodus!"));
}

void XMLAustauschTest::copiesPictures() {
    WorkingOffice office;
    const auto bild = [](const QString& name) {
        return "<Baustein Bausteintyp='Abbildung'><Datasource>" + name + "</Datasource></Baustein>";
    };
    schreiben("C:\\L.xml", "Preisliste",
              Seite(guid, "<Seitenbausteine>" + bild("..\\Plenvo.ini") + bild("fehlt.jpg") + bild("da.jpg")
                              + bild("gleich.jpg") + "</Seitenbausteine>"));
    schreiben("C:\\L_Artikelstamm.xml", "Artikelstamm", "");
    files::makeFolder("C:\\L");
    const QString eigene = einstellungen.Pfad_Preisliste + "Bausteine";
    files::makeFolder(eigene);
    for (const QString& ordner : {QString("C:\\L"), eigene})
        files::writeBytes(files::join(ordner, "gleich.jpg"), "gleich");
    files::writeBytes("C:\\L\\da.jpg", "neu");
    files::writeBytes(eigene + "\\da.jpg", "eigenes");
    text::fixNow(text::dateTime(2026, 3, 1, 8, 30, 1));
    files::writeBytes("C:\\Plenvo.ini.jpg", "");
    office.dialogs.answer(Answer::Yes);
    QVERIFY(Import_XML_Preislistenbestand("C:\\L.xml", "1 - Sonstige"));
    QCOMPARE(
        office.dialogs.asked().value(1),
        "Abbildungen, die durch andere ersetzt wurden: 1. Die bisherigen liegen daneben, mit dem Datum im "
        "Namen.\nAbbildung '..\\Plenvo.ini' hat keinen zulässigen Dateinamen!\n"
        "Abbildung 'fehlt.jpg' nicht gefunden!");
    QCOMPARE(files::readBytes(eigene + "\\da.jpg"), "neu");
    const QString behalten = "da 2026-03-01 08.30.01.jpg";
    QCOMPARE(files::list(eigene, "*.jpg"), (QStringList{behalten, "da.jpg", "gleich.jpg"}));
    QCOMPARE(files::readBytes(files::join(eigene, behalten)), "eigenes");
}

REGISTER_TEST(XMLAustauschTest)
#include "XMLAustauschTest.moc"
