#include "Blattbuero.h"
#include "Drag.h"
#include "articles/Artikelzug.h"
#include "articles/Datanorm.h"
#include "documents/Vorgangsablauf.h"
#include "lineitems/Frm_Posgrid.h"

class PositionsblattTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void laysOutEachKind();
    void givesRights();
    void typesPositions();
    void beginsWithTheFirstKey();
    void storesWhatWasTyped();
    void pricesByTheDiscountGroup();
    void findsNumbersWithoutTheirEnd();
    void saysThatMaterialHasNoPrice();
    void pricesOptionalPositions();
    void makesTitles();
    void takesPackagesApart();
    void refusesWhatIsNoNumber();
    void leavesAllAsItWasWhenAnAmountIsTooLarge();
    void goesOnTypingAfterACorrection();
    void marksWhatIsTypedInNext();
    void addsAndRemovesRows();
    void holdsRowsForPasting();
    void givesDeletedRowsBack();
    void showsPriceColumns();
    void takesWhatIsDropped();
    void takesPositionsOfOthers();
    void creditsWhatIsTypedWithoutSign();
    void typesDunningLetters();
    void typesCommissionStatements();
};

void PositionsblattTest::laysOutEachKind() {
    Blattbuero buero;
    const char* belege = "Pos.|Titel|Anz.|Leist.-Nr.|Leistung|E-Preis|G-Preis";
    for (const auto& [art, titel] :
         {std::pair(Beleg::Angebot, belege),
          {Beleg::Auftrag, belege},
          {Beleg::Rechnung, belege},
          {Beleg::Mahnung,
           "MSt.|Re.-Nr.|Rechnung|Re.-Betrag|Re.-Dat.|Dat.-Fällig|Betrag Offen|Betrag fällig"},
          {Beleg::Provision, "Pos.|Titel|Vorg.-Nr.|Vorgang|Vorg.-Dat.|VK Ges.|prov.Betrag LP|prov.Betrag VK|"
                             "Prov. Netto"}}) {
        buero.neu(art);
        QStringList gezeigte;
        for (int spalte = 1; spalte < buero.grid()->columnCount(); ++spalte)
            if (!buero.grid()->isColumnHidden(spalte))
                gezeigte << buero.grid()->text(0, spalte);
        QCOMPARE(gezeigte.join(u'|'), titel);
        QCOMPARE(buero.grid()->rowCount(), 0);
        QCOMPARE(buero.grid()->backColor(0, 0), qRgb(0, 0, 255)); // a heading as in other lists
    }
}

void PositionsblattTest::givesRights() {
    Blattbuero buero;
    const auto offen = [&](int zeile) {
        QStringList spalten;
        for (int spalte = 0; spalte < buero.grid()->columnCount(); ++spalte)
            if (buero.grid()->isEditable(zeile, spalte))
                spalten << buero.grid()->columns()[spalte].key;
        return spalten.join(u' ');
    };
    cl_EPositionen& positionen = buero.vorgang().Positionen;
    positionen.einfuegen(0, {.typ = Postyp::Titel});
    positionen.einfuegen(1, {.typ = Postyp::Position});
    positionen.einfuegen(2, {.typ = Postyp::Option, .Artikel_id = 17});
    positionen.einfuegen(3);
    QCOMPARE(offen(1), "Titel Nummer");
    QCOMPARE(offen(2), "Menge Nummer Kurztext Rabtyp VK_Preis Liste EK_PREIS");
    QCOMPARE(offen(3), "Menge Nummer Rabtyp VK_Preis Liste EK_PREIS");
    QCOMPARE(offen(4), "Titel Menge Nummer Kurztext");
    QCOMPARE(buero.grid()->textColor(1, 4), qRgb(0, 0, 255));
    QCOMPARE(buero.grid()->textColor(2, 4), 0);

    buero.neu(Beleg::Mahnung);
    buero.vorgang().Gemahnte.einfuegen(0);
    QCOMPARE(offen(1), "Mahnstufe Nummer Kurztext VK1 VK2");
}

void PositionsblattTest::typesPositions() {
    Blattbuero buero;
    buero.tippen({"", "2", "wt150",                       // found in any letter case
                  "1,505", "XY", "Sonderbogen", "12,345", // unknown: text and price follow
                  "", "", "Anfahrt", "45",                // without a number
                  "1", "WC110"});
    QCOMPARE(buero.zeilen({"Pos", "Menge", "Nummer", "Kurztext", "VK_Preis", "Gesamt"}),
             "1|2|WT150|Waschtisch Liva 50 x 42 cm, weiß|114,36|228,72/"
             "2|1,505|XY|Sonderbogen|12,34|18,57/"
             "3|1||Anfahrt|45|45/"
             "4|1|WC110|Wand-Tiefspül-WC Liva ohne Spülrand, weiß|229,68|229,68/"
             "|||||/");
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 52197);
    QCOMPARE(buero.grid()->shown(1, "Menge") + " " + buero.grid()->shown(2, "Menge"), "2,00 1,505");
    QVERIFY(buero.stand.geaendert());
}

void PositionsblattTest::beginsWithTheFirstKey() {
    Blattbuero buero;
    buero.tippen({"2", "wt150"});
    buero.grid()->setCurrent(2, buero.grid()->column("Pos")); // he clicks at the beginning of the new row
    buero.tippen({"3", "wt155"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/3|WT155/|/");
    buero.grid()->setCurrent(3, buero.grid()->column("VK_Preis")); // a row too low
    buero.tippen({"99"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/3|WT155/|/");
    buero.grid()->setCurrent(1);
    QTest::mouseClick(buero.grid()->viewport(), Qt::RightButton, {}, {100, 150}); // below them all
    buero.tippen({"4", "wt160"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/3|WT155/4|WT160/|/|/");

    buero.neu(Beleg::Angebot);
    buero.positionen->Artikel_aufnehmen({1});
    buero.grid()->setCurrent(1, buero.grid()->column("Kurztext")); // its text is the article's
    buero.tippen({"Waschtisch"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "1|WT150/|/");

    buero.neu(Beleg::Angebot);
    buero.taste(Qt::Key_Return);
    QTest::mouseClick(buero.grid()->viewport(), Qt::LeftButton, {}, {100, 150}); // below the row
    buero.tippen({"2", "wt150"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/|/");
    for (const auto& [getippt, zeile] :
         {std::pair(QStringList{"2", " wt150 "}, "2|WT150/|/"),
          std::pair(QStringList{"-2", "wt150"}, "-2|WT150/|/"),
          std::pair(QStringList{",5", "wt150"}, "0,5|WT150/|/"),
          std::pair(QStringList{"", "wt150", "3", "wt155"}, "1|WT150/3|WT155/|/"),
          // Whoever has typed the others: this clerk begins otherwise.
          std::pair(QStringList{"wt150", "3", "wt155"}, "3|WT150/1|WT155/")}) {
        buero.neu(Beleg::Angebot);
        buero.tippen(getippt);
        QCOMPARE(buero.zeilen({"Menge", "Nummer"}), zeile);
    }
    buero.neu(Beleg::Angebot);
    buero.tippen({" "}); // is no number
    QVERIFY(buero.vorgang().Leer());
    buero.neu(Beleg::Angebot);
    buero.tippen({"2", "WT150"}); // the first clerk is back: he is told
    QCOMPARE(buero.dialogs.asked().size(), 1);
    buero.neu(Beleg::Angebot);
    buero.tippen({"-2", "WT150", "3", "WT155"}); // which can't be a number
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "-2|WT150/3|WT155/|/");

    // After a correction, Up finds nothing above the first row: what follows is not for what stands there.
    buero.grid()->setCurrent(1, buero.grid()->column("Menge"));
    QTest::keyClicks(buero.grid(), "4");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Up);
    buero.tippen({"wt150", "3"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "4|WT150/3|WT155/|/");

    // He begins one by Enter and corrects a price before he goes on.
    buero.neu(Beleg::Angebot);
    buero.vorgang().Positionen.einfuegen(0, {.typ = Postyp::Position, .Nummer = "WT150", .Menge = 2});
    buero.grid()->setCurrent(0);
    buero.tippen({""});
    buero.grid()->setCurrent(1, buero.grid()->column("VK_Preis"));
    buero.tippen({"5", "3", "wt155"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/3|WT155/|/");
}

void PositionsblattTest::storesWhatWasTyped() {
    Blattbuero buero;
    buero.run("Update Artikel set EK_Manuell='14817.5' where Matchcode='WC110'"); // shown as 148,18
    buero.tippen({"", "2", "WT150"});
    buero.taste(Qt::Key_Insert); // a row that stays empty
    buero.taste(Qt::Key_Insert);
    buero.tippen({"1", "WC110"});
    buero.vorgang().id_Kunde = 1;
    QVERIFY(buero.vorgang().speichern());
    QCOMPARE(buero.zeilen({"Pos", "Nummer"}), "1|WT150/|/|/2|WC110/|/"); // typing goes on where it was
    QCOMPARE(buero.rows("Select Pos,Matchcode,Menge_gesamt,VK_preis,EK_preis,Produkttyp from Vorgang_pos"),
             "1|WT150|2|11436|7378|50 x 42 cm, weiß/2|WC110|1|22968|14818|Ohne Spülrand, weiß/");
    QCOMPARE(buero.rows("Select VK_Preis,VK_mwst,VK_brutto,MWST_Satz,VK_Liste from Vorgang"),
             "45840|8710|54550|1900|45840/");
}

void PositionsblattTest::pricesByTheDiscountGroup() {
    Blattbuero buero;
    buero.run("Update Artikel set Rabatt='F' where Matchcode='WC110'");
    buero.run("Update Artikel set VK_Liste=Null,EK_Manuell=Null where Matchcode='WT155'");
    buero.feld<ComboBox>("Combo1")->chooseText("10 %");
    buero.grid()->setFocus();
    buero.tippen({"", "1", "WT150", "1", "WC110", "1", "WT155", "1", "XY"});
    QCOMPARE(buero.zeilen({"Nummer", "Rabtyp", "VK_Preis", "Liste"}),
             "WT150|R|102,92|114,36/WC110|F|229,68|229,68/WT155|R|0|0/XY|R|0|0/");
    QCOMPARE(buero.vorgang().Positionen[2].EK, 7998); // as its part: nobody has calculated it yet
    const int kurztext = buero.grid()->column("Kurztext");
    QCOMPARE(buero.grid()->text(4, kurztext), "!!! nicht gefunden !!!");
    QCOMPARE(buero.grid()->textColor(4, kurztext), qRgb(248, 0, 0));

    // A free position's typed price is what its discounts start from.
    for (const char* preis : {"50", "60"}) {
        buero.grid()->setCurrent(4, buero.grid()->column("VK_Preis"));
        buero.tippen({preis});
    }
    buero.feld<ComboBox>("Combo1")->chooseText("5 %");
    QCOMPARE(buero.zeilen({"VK_Preis", "Liste"}).section(u'/', 3, 3), "57|60");
    buero.grid()->setFocus();

    // Another number in an old row: price and text are the new article's, the long text goes.
    buero.vorgang().Positionen[3].Langposition = true;
    buero.vorgang().Positionen[3].Langtext = "alt";
    buero.grid()->setCurrent(4, buero.grid()->column("Nummer"));
    buero.tippen({"WT150"});
    QCOMPARE(buero.zeilen({"Kurztext", "VK_Preis"}).section(u'/', 3, 3),
             "Waschtisch Liva 50 x 42 cm, weiß|108,64");
    QCOMPARE(buero.vorgang().Positionen[3].Langtext, "");
    QCOMPARE(buero.grid()->textColor(4, kurztext), 0);

    // An unknown one leaves nothing of the old article but its prices.
    buero.vorgang().Positionen[3].Abbildung = "alt.jpg";
    buero.grid()->setCurrent(4, buero.grid()->column("Nummer"));
    buero.tippen({"XX"});
    QCOMPARE(buero.zeilen({"Kurztext", "VK_Preis"}).section(u'/', 3, 3), "!!! nicht gefunden !!!|108,64");
    QCOMPARE(buero.vorgang().Positionen[3].Abbildung, "");
    QCOMPARE(buero.vorgang().Positionen[3].Einheit, "");
}

void PositionsblattTest::findsNumbersWithoutTheirEnd() {
    Blattbuero buero;
    for (const char* nummer : {"1003_0", "1003_0X", "10031_0", "1004_0", "1004_001", "1005_0", "1005"})
        buero.run(QString("Insert into Artikel (Matchcode,VK_Liste) values ('%1',200)").arg(nummer));
    buero.run("Insert into Artikel (Matchcode) values ('1006_001')"); // material, not for sale
    buero.tippen({"", "2", "1003", "1", "1005", "1", "1004"});
    QCOMPARE(buero.zeilen({"Nummer", "Gesamt"}), "1003_0|4/1005|2/1004|0/");
    buero.neu(Beleg::Angebot);
    buero.tippen({"", "1", "1006"});
    QCOMPARE(buero.zeilen({"Nummer"}), "1006/");
}

void PositionsblattTest::saysThatMaterialHasNoPrice() {
    Blattbuero buero;
    buero.run("Insert into Artikel (Matchcode,Stufe,EK_Manuell) values ('KU15_001',100,640)");
    buero.run("Insert into Artikel (Matchcode,Stufe) values ('GRATIS',102)");
    const auto sagt_es = [&] { return buero.feld<Label>("Lb_ohne_Preis")->text().contains("„KU15_001“"); };
    buero.tippen({"", "1", "GRATIS", "6", "KU15_001"});
    QVERIFY(sagt_es());
    buero.grid()->setCurrent(2, buero.grid()->column("VK_Preis"));
    buero.tippen({"9"});
    QVERIFY(!sagt_es());
    buero.tippen({"1", "KU15_001"});
    QVERIFY(sagt_es());
    buero.grid()->setCurrent(3);
    buero.taste(Qt::Key_Delete);
    QCOMPARE(buero.feld<Label>("Lb_ohne_Preis")->text(), "");

    buero.run("Insert into Artikel (Matchcode,Stufe,EK_Manuell) values ('FAHRT',102,2000)");
    buero.neu(Beleg::Angebot);
    buero.tippen({"", "1", "FAHRT"});
    QVERIFY(buero.feld<Label>("Lb_ohne_Preis")->text().startsWith("„FAHRT“"));
    // A new package: nothing was calculated yet, but its parts cost something.
    buero.run("Insert into Artikel (Matchcode,Stufe,EK_Manuell) values ('PAKET',101,0)");
    buero.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) Select P.Artikel_id,T.Artikel_id,1 from "
              "Artikel as P,Artikel as T where P.Matchcode='PAKET' and T.Matchcode='FAHRT'");
    buero.grid()->setCurrent(1, buero.grid()->column("Nummer"));
    buero.tippen({"PAKET"});
    QVERIFY(buero.feld<Label>("Lb_ohne_Preis")->text().startsWith("„PAKET“"));
    buero.run("Update Artikel set VK_Liste=5000 where Matchcode='FAHRT'");
    buero.grid()->setCurrent(1, buero.grid()->column("Nummer"));
    buero.tippen({"FAHRT"});
    QCOMPARE(buero.zeilen({"Nummer", "Gesamt"}), "FAHRT|50/|/");
}

void PositionsblattTest::pricesOptionalPositions() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150", "2", "WT160"}); // 114,36 and 136,46
    buero.vorgang().Positionen[1].typ = Postyp::Option;
    buero.vorgang().Positionen.Fertig();
    buero.grid()->setCurrent(2, buero.grid()->column("Menge"));
    buero.tippen({"3"});
    QCOMPARE(buero.zeilen({"Pos", "VK_Preis", "Gesamt"}), "1|114,36|114,36/Opt.|22,1|295,02/||/");
    buero.grid()->setCurrent(1, buero.grid()->column("Nummer"));
    buero.tippen({"WT160"});
    QCOMPARE(buero.zeilen({"VK_Preis"}), "136,46/0//");
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 13646);
}

void PositionsblattTest::makesTitles() {
    Blattbuero buero;
    buero.taste(Qt::Key_Insert);
    buero.grid()->setCurrent(1, buero.grid()->column("Titel"));
    buero.tippen({"Bad", "Alles für das Bad im Erdgeschoss und im Keller", "1", "WT150"});
    buero.grid()->setCurrent(1, buero.grid()->column("Titel"));
    buero.tippen({"Bad 2"});
    QCOMPARE(buero.zeilen({"Pos", "Titel", "Menge", "Nummer"}),
             "|Bad 2||Alles für das Bad im Erdgeschoss und im Keller/1||1|WT150/|||/");

    for (const auto& [getippt, zeilen] :
         {std::pair(QStringList{"Bad", "2", "WT150"}, "|BAD||/1||2|WT150/|||/"), // without a second text
          std::pair(QStringList{"Bad", "2. Etage", "2", "WT150"}, "|BAD||2. Etage/1||2|WT150/|||/")}) {
        buero.neu(Beleg::Angebot);
        buero.taste(Qt::Key_Insert);
        buero.grid()->setCurrent(1, buero.grid()->column("Titel"));
        buero.tippen(getippt);
        QCOMPARE(buero.zeilen({"Pos", "Titel", "Menge", "Nummer"}), zeilen);
    }
}

void PositionsblattTest::takesPackagesApart() {
    Blattbuero buero;
    buero.tippen({"", "1", "PK-WT60"}); // one that is typed stays whole
    QCOMPARE(buero.zeilen({"Nummer", "VK_Preis"}), "PK-WT60|446,33/|/");
    buero.neu(Beleg::Angebot);
    QSignalSpy warnung(buero.positionen, &Positionsblatt::EK_Warnung);
    buero.run("Delete from Artikel where Matchcode='AR8SF'"); // it is derived anew
    buero.positionen->Aufnahme_Artikel("pk-wt60");
    QCOMPARE(buero.zeilen({"Pos", "Titel", "Menge", "Nummer", "VK_Preis"}),
             "|PK-WT60||Waschplatz 60 cm komplett|/1||1|WT160|136,46/2||1|AR1M|135,73/3||2|AR8EVF|18,58/"
             "4||1|AR8SF|32,83/5||1|MS-WT|104,15/");
    QCOMPARE(warnung.size(), 0);

    // Without a service among its parts a package is one position.
    buero.run("Update Artikel set Stufe=100 where Matchcode='MS-WT'");
    buero.positionen->Aufnahme_Artikel("PK-WT60");
    QCOMPARE(buero.zeilen({"Pos", "Nummer", "VK_Preis"}).section(u'/', 6), "6|PK-WT60|446,33/");
    QCOMPARE(warnung.size(), 1); // an article of the price list "Sonstige"
}

void PositionsblattTest::refusesWhatIsNoNumber() {
    Blattbuero buero;
    buero.tippen({"", "2", "WT150"});
    for (const char* spalte : {"Menge", "VK_Preis"}) {
        buero.grid()->setCurrent(1, buero.grid()->column(spalte));
        buero.tippen({"12x"});
    }
    buero.grid()->setCurrent(1, buero.grid()->column("VK_Preis"));
    buero.tippen({"4006381333931"}); // a barcode
    buero.grid()->setCurrent(1, buero.grid()->column("Nummer"));
    buero.tippen({QString(31, u'9')}); // only titles are that long
    buero.grid()->setCurrent(1, buero.grid()->column("Menge"));
    const QString zahl = "Hier steht eine Zahl, zum Beispiel 1.234,50.";
    const QString barcode =
        "„4006381333931“ geht hier nicht. Bitte eine Zahl von -1.000.000.000 bis 1.000.000.000 eingeben.";
    QCOMPARE(buero.dialogs.asked(), (QStringList{zahl, zahl, barcode, "Diese Nummer ist zu lang."}));
    buero.tippen({"1.250"});
    QCOMPARE(buero.zeilen({"Nummer", "VK_Preis", "Gesamt"}), "WT150|114,36|142950/||/");
}

void PositionsblattTest::leavesAllAsItWasWhenAnAmountIsTooLarge() {
    Blattbuero buero;
    buero.run("Update Artikel set VK_Liste=99000000000 where Matchcode='WT155'");
    buero.tippen({"", "1", "WT150", "900000000"});
    buero.tippen({"WT155"});
    QCOMPARE(buero.dialogs.asked(), QStringList{"Der Betrag ist zu groß."});
    QCOMPARE(buero.zeilen({"Menge", "Nummer", "VK_Preis"}), "1|WT150|114,36/900000000||/");

    auto& positionen = buero.vorgang().Positionen;
    positionen[0].EK = 100'000'000'000;
    positionen[0].Menge = 1'000;
    QVERIFY_THROWS_EXCEPTION(Error, positionen.Kosten_aufschlagen(50'000));
    QCOMPARE(positionen[0].VK, 11436);
}

/// What follows a correction is the next row, never another text of one that stands.
void PositionsblattTest::goesOnTypingAfterACorrection() {
    Blattbuero buero;
    const auto korrigieren = [&](int zeile, const char* spalte, const QStringList& getippt) {
        buero.grid()->setCurrent(zeile, buero.grid()->column(spalte));
        buero.tippen(getippt);
    };
    const auto zeilen = [&] { return buero.zeilen({"Titel", "Menge", "Nummer", "VK_Preis"}); };
    buero.tippen({"", "2", "WT150", "1", "WT155", "1", "WC110"});
    buero.vorgang().Positionen[1].typ = Postyp::Option;     // costs what its list price is more
    korrigieren(1, "VK_Preis", {"100", "3", "WC110", "4"}); // in the row that has been begun
    korrigieren(2, "VK_Preis", {"101", "WT155"});           // of which the quantity is typed
    buero.taste(Qt::Key_Delete);
    korrigieren(1, "VK_Preis", {}); // as in a document that was opened again, which is saved meanwhile
    QTest::keyClicks(buero.grid(), "9");
    QVERIFY(buero.grid()->settle());
    buero.tippen({"", "5", "WT150"});
    buero.taste(Qt::Key_Delete);
    buero.vorgang().Positionen.einfuegen(0, {.typ = Postyp::Titel, .Titel = "BAD"});
    korrigieren(1, "Titel", {"A", "6", "WT155"});
    buero.taste(Qt::Key_F9);
    korrigieren(2, "EK_PREIS", {"50", "7"});
    QCOMPARE(zeilen(), "A|||/|2|WT150|9/|1|WT155|9,61/|1|WC110|229,68/|3|WC110|229,68/|4|WT155|123,97/"
                       "|5|WT150|114,36/|6|WT155|123,97/|7||/");
    buero.neu(Beleg::Angebot);
    buero.tippen({"", "1", "", "Anfahrt"});
    korrigieren(1, "Menge", {"2", "35", "3"}); // its price follows
    QCOMPARE(zeilen(), "|2||35/|3||/");
    buero.neu(Beleg::Angebot);
    for (int stelle = 0; stelle < 50; ++stelle)
        buero.vorgang().Positionen.einfuegen(stelle, {.typ = Postyp::Position});
    korrigieren(1, "VK_Preis", {"100"}); // others may have to be corrected there, too
    QCOMPARE(buero.grid()->rowAt({}), 1);
    buero.tippen({"8"});
    QVERIFY(buero.grid()->rowAt({}) > 1);

    buero.neu(Beleg::Mahnung);
    buero.tippen({"", "1234", "Rechnung vom Mai", "119", "100"});
    korrigieren(1, "VK2", {"90", "1235"});
    QCOMPARE(buero.zeilen({"Nummer", "VK2"}), "1234|90/1235|0/");
    buero.neu(Beleg::Provision);
    buero.tippen({"", "U1234", "Bad Lindt", "12,34"});
    korrigieren(1, "BETRAG", {"12", "U1235"});
    QCOMPARE(buero.zeilen({"Nummer", "BETRAG"}), "U1234|12/U1235|0/");
}

void PositionsblattTest::marksWhatIsTypedInNext() {
    Blattbuero buero;
    const auto id = [&](const char* nummer) {
        return buero.number(QString("Select Artikel_id from Artikel where Matchcode='%1'").arg(nummer));
    };
    const QList<qint64> artikel = {id("WT150"), id("WC110")};
    const std::tuple<const char*, bool, std::function<void()>> befehle[] = {
        {"several", true, [&] { buero.positionen->Artikel_aufnehmen(artikel); }},
        {"one", false, [&] { buero.positionen->Artikel_aufnehmen({artikel[0]}); }},
        {"the cell above", false, [&] { buero.taste(Qt::Key_Up); }},
        {"one with a text of its own, then saved", false,
         [&] {
             const Position fracht{.typ = Postyp::Position, .Kurztext = "Fracht", .Menge = 1};
             const auto einfuegen = [&](int& stelle) {
                 buero.vorgang().Positionen.einfuegen(stelle++, fracht);
             };
             buero.positionen->aufnehmen(einfuegen, true);
             buero.stand.setGeaendert(false);
         }},
        {"a click below them all", true,
         [&] {
             QWidget* flaeche = buero.grid()->viewport();
             QTest::mouseClick(flaeche, Qt::LeftButton, {}, {100, flaeche->height() - 5});
         }},
        {"the cell above once more", false, [&] { buero.taste(Qt::Key_Up); }},
        {"saved while it was open", true,
         [&] {
             QTest::keyClicks(buero.grid(), "4");
             QVERIFY(buero.grid()->settle());
         }},
        {"deleted", true,
         [&] {
             buero.grid()->setCurrent(1);
             buero.taste(Qt::Key_Delete);
         }},
        {"given back", true, [&] {
             buero.grid()->setCurrent(2);
             buero.taste(Qt::Key_Delete);
             QTest::keyClick(buero.grid(), Qt::Key_Z, Qt::ControlModifier);
         }}};
    for (const auto& [was, woanders, befehl] : befehle) {
        befehl();
        const QPersistentModelIndex markierte = buero.grid()->currentIndex();
        QVERIFY2(buero.grid()->marksRow() == woanders, was);
        QTest::keyClicks(buero.grid(), "7");
        QVERIFY2((buero.grid()->currentIndex() != markierte) == woanders, was);
        buero.taste(Qt::Key_Escape);
    }

    buero.neu(Beleg::Angebot);
    buero.positionen->Artikel_aufnehmen(artikel);
    buero.taste(Qt::Key_Tab);
    buero.tippen({"2", "WT155"});
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "1|WT150/1|WC110/2|WT155/|/");

    buero.neu(Beleg::Angebot);
    buero.tippen({"2", "WT150", "", "WC110", "3", "WT155"}, Qt::Key_Right); // an empty quantity is one piece
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "2|WT150/1|WC110/3|WT155/|/");
}

void PositionsblattTest::addsAndRemovesRows() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150", "1", "WT155", "1", "WC110"});
    buero.taste(Qt::Key_Delete);
    const auto nummern = [&] { return buero.zeilen({"Pos", "Nummer"}); };
    QCOMPARE(nummern(), "1|WT150/2|WT155/3|WC110/");

    buero.vorgang().Nachlass_geben(100);
    buero.summen->Berechnen_Summen();
    buero.grid()->setCurrent(2);
    buero.stand.setGeaendert(false);
    for (const QStringList& getippt : {QStringList(), {"2"}}) {
        buero.taste(Qt::Key_Insert);
        buero.tippen(getippt);
        buero.taste(Qt::Key_Delete);
        QCOMPARE(buero.vorgang().Nachlass_netto_SQL_Value, 100); // what was no position takes nothing along
        QVERIFY(!buero.stand.geaendert());
    }
    buero.vorgang().Positionen.einfuegen(0, {.typ = Postyp::Titel, .Kurztext = "Bad"});
    buero.grid()->setCurrent(1);
    buero.taste(Qt::Key_Delete);
    QCOMPARE(buero.vorgang().Nachlass_netto_SQL_Value, 100); // nor does a heading
    buero.grid()->setCurrent(2);
    buero.taste(Qt::Key_Delete);
    QCOMPARE(nummern(), "1|WT150/2|WC110/");
    QCOMPARE(buero.vorgang().Vorgabe(), Preisvorgabe::Gesamt);
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 34404);

    buero.grid()->setCurrent(1);
    buero.taste(Qt::Key_Down);
    QCOMPARE(buero.grid()->rowCount(), 2);
    buero.taste(Qt::Key_Down);
    QCOMPARE(buero.grid()->rowCount(), 3);

    // An article takes the place of the empty row; after a click on the heading it comes first of all.
    buero.positionen->Aufnahme_Artikel("WT155");
    QCOMPARE(nummern(), "1|WT150/2|WC110/3|WT155/");
    QVERIFY(buero.feld<Label>("Lb_ohne_Preis")->text().startsWith("Der Nachlaß von 1,00 ist")); // still
    Q_EMIT buero.grid()->cellClicked(0, 2);
    buero.taste(Qt::Key_Delete);
    buero.positionen->Aufnahme_Artikel("WT160");
    QCOMPARE(nummern(), "1|WT160/2|WT150/3|WC110/4|WT155/");

    buero.grid()->setCurrent(4);
    buero.taste(Qt::Key_Delete);
    QVERIFY(buero.grid()->settle()); // as commands do, such as "Speichern"
    buero.tippen({"3", "WT155"});    // in its place, and not in that of the row above
    QCOMPARE(nummern(), "1|WT160/2|WT150/3|WC110/4|WT155/|/");

    buero.tippen({"5"}); // and then finds the article in a tree
    buero.positionen->Aufnahme_Artikel("WC110");
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "1|WT160/1|WT150/1|WC110/3|WT155/5|WC110/");

    buero.grid()->setCurrent(2, buero.grid()->column("Kurztext"));
    buero.taste(Qt::Key_Delete);
    buero.tippen({"7", "WT165"}); // nor in that of the row below
    QCOMPARE(nummern(), "1|WT160/2|WT165/|/3|WC110/4|WT155/5|WC110/");

    buero.grid()->setCurrent(5);
    buero.taste(Qt::Key_Delete);
    buero.taste(Qt::Key_Down); // behind the last all the same
    buero.tippen({"1", "WT150"});
    QCOMPARE(nummern(), "1|WT160/2|WT165/|/3|WC110/4|WC110/5|WT150/|/");

    while (buero.grid()->rowCount() > 0)
        buero.taste(Qt::Key_Delete);
    buero.positionen->Aufnahme_Artikel("WT150");
    buero.tippen({"4"}); // of it
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "4|WT150/|/");

    // A credit note keeps its invoice's percentage, but not for what is credited instead of all that.
    buero.neu(Beleg::Rechnung);
    buero.vorgang().id_Kunde = 1;
    buero.vorgang().Nachlass_prozent_geben(10);
    buero.tippen({"", "1", "WT150"});
    buero.vorgang().speichern();
    buero.zeigen(Gutschrift_aus_Rechnung(buero.vorgang().id_Vorgang));
    for (const auto& [nummer, nachlass] : {std::pair("WT150", 10.0), {"WC110", 0.0}}) {
        buero.grid()->setCurrent(1);
        buero.taste(Qt::Key_Delete);
        buero.tippen({"-1", nummer});
        QCOMPARE(buero.vorgang().Nachlass_prozent(), nachlass);
    }
    buero.vorgang().Nachlass_prozent_geben(10);
    buero.grid()->setCurrent(1);
    buero.taste(Qt::Key_Delete);
    buero.positionen->Aufnahme_Artikel("PK-WT60"); // several at once
    QCOMPARE(buero.vorgang().Nachlass_prozent(), 0);
    buero.vorgang().Nachlass_prozent_geben(5); // his own, also for what follows
    buero.tippen({"", "-1", "WT155"});
    QCOMPARE(buero.vorgang().Nachlass_prozent(), 5);
}

void PositionsblattTest::holdsRowsForPasting() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150", "1", "WT155", "1", "WC110"});
    buero.taste(Qt::Key_Delete);
    for (int i = 0; i < 3; ++i)
        buero.vorgang().Positionen[i].id = i + 1;
    const auto zeilen = [&] {
        QString text;
        for (const Position& position : buero.vorgang().Positionen)
            text += position.Nummer + u'|' + QString::number(position.id) + u'/';
        return text;
    };

    const QString anfang = "Position eingeben|Bearbeiten|Kopieren|Ausschneiden|",
                  ende = "Neue Zeile darunter|Titel eingeben";
    QCOMPARE(buero.waehlen("Kopieren", 1), anfang + "Löschen|Löschen rückgängig|" + ende);
    QCOMPARE(buero.waehlen("Einfügen", 3),
             anfang + "Einfügen|Löschen|Löschen rückgängig|Darüber einfügen|" + ende);
    QCOMPARE(zeilen(), "WT150|1/WT155|2/WC110|3/WT150|0/");
    buero.waehlen("Löschen", 4);

    // A row that comes in above it changes nothing.
    buero.waehlen("Ausschneiden", 2);
    buero.grid()->setCurrent(1);
    buero.positionen->Aufnahme_Artikel("WT160");
    buero.vorgang().Nachlass_geben(1'000);
    buero.waehlen("Einfügen", 4);
    QCOMPARE(zeilen(), "WT150|1/WT160|0/WC110|3/WT155|2/");
    QCOMPARE(buero.vorgang().Nachlass_netto_SQL_Value, 1'000); // all is still there

    // Back in its place it stands as before: what is typed next comes last.
    buero.waehlen("Ausschneiden", 2);
    buero.waehlen("Einfügen", 2);
    buero.tippen({"3", "WC110"});
    QCOMPARE(zeilen(), "WT150|1/WT160|0/WC110|3/WT155|2/WC110|0/|0/");

    buero.grid()->setCurrent(2);
    QWidget* flaeche = buero.grid()->viewport();
    QTest::mousePress(flaeche, Qt::RightButton, {}, {5, flaeche->height() - 1}); // below them all
    QCOMPARE(buero.grid()->currentRow(), 2);                                     // which the menu is for

    // All that are marked go together, wherever they were.
    buero.neu(Beleg::Angebot);
    buero.tippen({"", "1", "WT150", "1", "WT155", "1", "WC110", "1", "WT160"});
    buero.taste(Qt::Key_Delete);
    for (const auto& [von, nach, danach] : {std::tuple(1, 4, "WC110|0/WT160|0/WT150|0/WT155|0/"),
                                            std::tuple(3, 1, "WC110|0/WT150|0/WT155|0/WT160|0/"),
                                            std::tuple(2, 3, "WC110|0/WT150|0/WT155|0/WT160|0/")}) {
        buero.grid()->setCurrent(von);
        QTest::keyClick(buero.grid(), Qt::Key_Down, Qt::ShiftModifier);
        QTest::keyClick(buero.grid(), Qt::Key_X, Qt::ControlModifier);
        buero.grid()->setCurrent(nach);
        QTest::keyClick(buero.grid(), Qt::Key_V, Qt::ControlModifier);
        QCOMPARE(zeilen(), danach);
    }

    buero.waehlen("Ausschneiden", 1);
    buero.neu(Beleg::Angebot);
    QCOMPARE(buero.waehlen("", 0), "Position eingeben|Titel eingeben");
    buero.neu(Beleg::Mahnung);
    Q_EMIT buero.grid()->menuWanted(0, 0, {});
    QVERIFY(!QApplication::activePopupWidget());
    buero.vorgang().Gemahnte.einfuegen(0);
    buero.vorgang().Gemahnte.einfuegen(1, {.typ = Postyp::Position, .Rechnung_id = 1});
    QCOMPARE(buero.waehlen("Kopieren", 1), "Kopieren|Ausschneiden|Löschen|Neue Zeile darunter");
    buero.waehlen("Einfügen", 1);
    buero.waehlen("Kopieren", 3);
    buero.waehlen("Einfügen", 1);
    QCOMPARE(buero.grid()->rowCount(), 3); // an invoice counts once
    QCOMPARE(buero.grid()->currentRow(), 3);
}

void PositionsblattTest::givesDeletedRowsBack() {
    Blattbuero buero;
    buero.vorgang().id_Kunde = 1;
    buero.waehlen("Titel eingeben", 0);
    buero.tippen({"1", "Bad", "1", "WT150", "2", "WT155", "3", "WC110"});
    buero.taste(Qt::Key_Delete);
    const auto speichern = [&] {
        buero.vorgang().speichern();
        buero.stand.setGeaendert(false);
    };
    const auto stand = [&] {
        return QList(std::as_const(buero.vorgang().Positionen).begin(),
                     std::as_const(buero.vorgang().Positionen).end());
    };
    const auto loeschen = [&] {
        buero.grid()->setCurrent(2, int(Positionsspalte::Menge));
        buero.taste(Qt::Key_Delete);
    };
    const auto zuruecknehmen = [&] { QTest::keyClick(buero.grid(), Qt::Key_Z, Qt::ControlModifier); };
    speichern();
    const QList<Position> alles = stand();
    QCOMPARE(alles.size(), 4);

    loeschen();
    buero.grid()->setSelectedRows({1, 3}); // the current one was left out by Strg
    buero.taste(Qt::Key_Delete);
    QCOMPARE(stand().size(), 1);
    zuruecknehmen(); // both at once
    QCOMPARE(stand().size(), 3);
    buero.waehlen("Löschen rückgängig", 0);
    QVERIFY(stand() == alles);
    zuruecknehmen(); // that was all
    speichern();
    buero.neu(Beleg::Angebot, buero.vorgang().id_Vorgang);
    QVERIFY(stand() == alles); // the same rows, once

    // After something else the menu alone does it, and the row is another one.
    loeschen();
    speichern();
    zuruecknehmen();
    QCOMPARE(stand().size(), 3);
    buero.waehlen("Löschen rückgängig", 1);
    speichern();
    buero.neu(Beleg::Angebot, buero.vorgang().id_Vorgang);
    QCOMPARE(stand().size(), 4);
    QVERIFY(stand()[1].id > alles[3].id && stand()[1].Nummer == alles[1].Nummer);

    // Strg+Z takes back what was done last.
    for (const std::function<void()>& anderes : {std::function<void()>(speichern),
                                                 {[&] { buero.feld<ComboBox>("Combo7")->chooseText("7,0"); }},
                                                 {[&] { buero.taste(Qt::Key_Insert); }},
                                                 {[&] { buero.neu(Beleg::Angebot); }}}) {
        loeschen();
        anderes();
        const QList<Position> jetzt = stand();
        zuruecknehmen();
        QVERIFY(stand() == jetzt);
    }
}

void PositionsblattTest::showsPriceColumns() {
    Blattbuero buero;
    einstellungen.Pfad_Systemhaus = "C:\\Haus";
    const auto preise = [&] {
        QStringList spalten;
        for (const char* spalte : {"VK_Preis", "Gesamt", "Rabtyp", "Liste", "EK_PREIS"})
            if (const int nummer = buero.grid()->column(spalte);
                nummer >= 0 && !buero.grid()->isColumnHidden(nummer))
                spalten << spalte;
        return spalten.join(u' ');
    };
    const auto breite = [&] {
        int alle = 0;
        for (int spalte = 0; spalte < buero.grid()->columnCount(); ++spalte)
            alle += buero.grid()->columnWidth(spalte);
        return alle - buero.grid()->viewport()->width();
    };
    QCOMPARE(preise(), "VK_Preis Gesamt");
    buero.taste(Qt::Key_F11);
    QCOMPARE(preise(), "");
    QCOMPARE(breite(), 0);
    buero.feld<QAbstractButton>("cmd_F9")->click(); // comes with the next "EP"
    QCOMPARE(preise(), "");
    buero.taste(Qt::Key_F11);
    QCOMPARE(preise(), "VK_Preis Gesamt Rabtyp Liste EK_PREIS");
    QCOMPARE(breite(), 0);
    buero.neu(Beleg::Rechnung);
    QCOMPARE(preise(), "VK_Preis Gesamt Rabtyp Liste EK_PREIS");

    auto* vorgabe = buero.feld<QWidget>("frm_preisvorgabe");
    buero.taste(Qt::Key_F12);
    QVERIFY(buero.summen->isHidden());
    buero.taste(Qt::Key_F8);
    QVERIFY(vorgabe->isVisible());
    buero.taste(Qt::Key_F8);
    QVERIFY(!vorgabe->isVisible() && !buero.summen->isHidden());
}

void PositionsblattTest::takesWhatIsDropped() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150", "1", "WC110"});
    buero.taste(Qt::Key_Delete);
    const auto id = [&](const char* nummer) {
        return buero.number(QString("Select Artikel_id from Artikel where Matchcode like '%1'").arg(nummer));
    };
    // A purchased article is sold by its own number; one that is gone leaves nothing.
    const QString artikel = Artikelzug({id("WT155"), 999'999, id("AR8SF[_]%")}).Text().text;
    QWidget* flaeche = buero.grid()->viewport();
    const QPoint erste = buero.grid()->visualRect(buero.grid()->model()->index(0, 2)).center();
    QVERIFY(drop(flaeche, erste, artikel));
    QVERIFY(!drop(flaeche, erste, "Artikel"));
    const qint64 letzter = id("WT160");
    buero.run("Update Artikel set Matchcode='WT160 ' where Matchcode='WT160'"); // as a file may bring it
    QVERIFY(drop(flaeche, {100, flaeche->height() - 5}, Artikelzug({letzter}).Text().text));
    QCOMPARE(buero.zeilen({"Pos", "Menge", "Nummer"}), "1|1|WT150/2|1|WT155/3|1|AR8SF/4|1|WC110/5|1|WT160/");
    QCOMPARE(buero.vorgang().Positionen[4].Artikel_id, letzter);
    QVERIFY(buero.stand.geaendert());

    buero.grid()->setCurrent(1);
    buero.taste(Qt::Key_Delete);
    QVERIFY(drop(flaeche, erste, Artikelzug({letzter}).Text().text)); // below the row that is first now
    QCOMPARE(buero.zeilen({"Nummer"}), "WT155/WT160/AR8SF/WC110/WT160/");
    buero.taste(Qt::Key_Delete);
    buero.run("Delete from Artikel where Artikel_id=" + QString::number(letzter));
    QVERIFY_THROWS_EXCEPTION(Error, buero.positionen->Artikel_aufnehmen({letzter}));
    buero.tippen({"2", "WC110"}); // still where the row was deleted
    QCOMPARE(buero.zeilen({"Menge", "Nummer"}), "1|WT155/2|WC110/|/1|AR8SF/1|WC110/1|WT160/");

    // A supplier's record becomes an article first.
    buero.run("Delete from Artikel where Matchcode like 'AR8GV%'");
    buero.neu(Beleg::Angebot);
    const qint64 satz =
        Recordset(Sortiment_von(1), "Select dn_id from DNA_Datanorm where KBN='AR8GV'").value(0, 0).whole();
    buero.grid()->clearFocus(); // it was dragged from elsewhere
    QVERIFY(drop(flaeche, {100, flaeche->height() - 5}, Artikelzug({satz}, 1).Text().text));
    buero.tippen({"3"}); // of it
    QCOMPARE(buero.zeilen({"Menge", "Nummer", "VK_Preis"}), "3|AR8GV|16,71/||/");

    buero.neu(Beleg::Mahnung);
    QVERIFY(!drop(flaeche, {100, flaeche->height() - 5}, artikel));
}

void PositionsblattTest::takesPositionsOfOthers() {
    Blattbuero buero;
    buero.tippen({"", "2", "WT150", "1", "WC110", "3", "XY", "Bogen", "12"});
    buero.taste(Qt::Key_Delete);
    buero.vorgang().Positionen[0].Langposition = true;
    buero.vorgang().Positionen[0].Langtext = "eigener Text";
    buero.vorgang().id_Kunde = 1;
    buero.vorgang().speichern();
    const qint64 angebot = buero.vorgang().id_Vorgang;

    for (const Beleg art : {Beleg::Auftrag, Beleg::Rechnung}) {
        buero.neu(art);
        Q_EMIT buero.grid()->dropped(-1, Positionszug(angebot, {1, 3}).Text());
        QCOMPARE(buero.zeilen({"Menge", "Nummer", "VK_Preis"}), "2|WT150|114,36/3|XY|12/");
        QCOMPARE(buero.vorgang().Positionen[0].Langtext.isEmpty(), art == Beleg::Rechnung);
        buero.positionen->Positionen_aufnehmen(Positionszug(angebot));
        QCOMPARE(buero.grid()->rowCount(), 5);
        buero.vorgang().id_Kunde = 1;
        buero.vorgang().speichern(); // as positions of its own
        QCOMPARE(buero.number("Select count(*) from Vorgang_pos where Vorgang_id=1"), 3);
    }

    // Of a single one, the quantity can be typed; a heading has none.
    buero.neu(Beleg::Rechnung);
    buero.run("Update Vorgang_pos set Postyp=0,Titel='BAD' where Vorgang_id=1 and nn=2");
    for (const qint64 id : {1, 2}) {
        buero.positionen->Positionen_aufnehmen(Positionszug(angebot, {id}));
        buero.tippen({"1"});
    }
    QCOMPARE(buero.zeilen({"Titel", "Menge", "Nummer"}),
             "|1|WT150/BAD||Wand-Tiefspül-WC Liva ohne Spülrand, weiß/|1|/");

    // From a file: the article is ours, all else the sender's.
    buero.neu(Beleg::Angebot);
    buero.positionen->Positionen_aufnehmen(
        QList<Position>{{.typ = Postyp::Position,
                         .Nummer = "wt150",
                         .Kurztext = "Waschtisch",
                         .Menge = 2,
                         .Einheit = "Krt",
                         .VK = 5},
                        {.typ = Postyp::Position, .Nummer = "PK-WT60", .Menge = 1, .VK = 6},
                        {.typ = Postyp::Position, .Nummer = "XY", .Menge = 1, .VK = 7}});
    QCOMPARE(buero.zeilen({"Menge", "Nummer", "Kurztext", "VK_Preis"}),
             "2|WT150|Waschtisch|0,05/1|PK-WT60||0,06/1|XY||0,07/");
    QCOMPARE(buero.vorgang().Positionen[0].Einheit, "Krt");
    QVERIFY(buero.vorgang().Positionen[0].Artikel_id != 0);

    // The list to choose from shows a heading wherever it stands.
    buero.run("Update Vorgang_pos set Titel='KELLER',Kurztext=Null where Vorgang_id=1 and nn=1");
    buero.run("Update Vorgang_pos set Titel='BAD',Kurztext='' where Vorgang_id=1 and nn=2");
    Frm_Posgrid liste;
    liste.Laden_Posgrid({.key = "n0.1"});
    QCOMPARE(gridText(*findControl<Grid>(&liste, "Pos_grid"), {"Pos", "Bezeichnung"}),
             "1|KELLER/|BAD/2|Bogen/");
}

void PositionsblattTest::creditsWhatIsTypedWithoutSign() {
    Blattbuero buero;
    for (const auto& [art, getippt, menge] : {std::tuple(Art_Gutschrift, QStringList{"1,5"}, -1.5),
                                              {Art_Gutschrift, {"-1"}, -1.0},
                                              {Art_Gutschrift, {"0", "1"}, -1.0}, // after all
                                              {Art_Gutschrift, {"+1"}, 1.0},      // is charged
                                              {Art_Gutschrift, {"+1", "0", "1"}, 1.0},
                                              {Art_Rechnung, {"1"}, 1.0}}) {
        buero.neu(Beleg::Rechnung);
        buero.vorgang().Vorgangstyp_id = art;
        buero.vorgang().Positionen.einfuegen(0, {.typ = Postyp::Position, .Menge = -2, .VK = 1'000});
        for (const QString& text : getippt) {
            buero.grid()->setCurrent(1, buero.grid()->column("Menge"));
            buero.tippen({text});
        }
        QCOMPARE(buero.vorgang().Positionen[0].Menge, menge);
    }
}

void PositionsblattTest::typesDunningLetters() {
    Blattbuero buero;
    buero.neu(Beleg::Mahnung);
    buero.positionen->Aufnahme_Artikel("WT150");
    QCOMPARE(buero.grid()->rowCount(), 0);
    buero.tippen({"", "1234", "Rechnung vom Mai", "119", "100"});
    QCOMPARE(buero.zeilen({"Nummer", "Kurztext", "VK1", "VK2"}), "1234|Rechnung vom Mai|119|100/|||/");

    // A known number brings the rest, another one says so.
    buero.run("Insert into Rechnung (Nummer,Vorgangsart,Brutto_offen,Datum_bis) values "
              "(7,'Anzahlung','5000',#01/01/2020#)");
    buero.tippen({"7", "1235"});
    QCOMPARE(buero.zeilen({"Nummer", "Kurztext", "VK1", "VK2"}).section(u'/', 1),
             "000007|Anzahlung|50|50/1235|!!! nicht gefunden !!!|0|0/");
    QCOMPARE(buero.grid()->textColor(3, buero.grid()->column("Kurztext")), qRgb(248, 0, 0));

    // The tree adds it below, but not twice.
    buero.grid()->setCurrent(1);
    buero.positionen->Lade_Mahnposition(1);
    QCOMPARE(buero.grid()->rowCount(), 3);
    QCOMPARE(buero.grid()->currentRow(), 2);
    // Nor does typing, and the next number gets a row of its own. But a text alone is worth keeping.
    buero.grid()->setCurrent(3);
    buero.taste(Qt::Key_Insert);
    buero.tippen({"7"});
    QCOMPARE(buero.grid()->currentRow(), 2);
    buero.tippen({"8"});
    QCOMPARE(buero.zeilen({"Nummer"}), "1234/000007/1235/8/");
    buero.taste(Qt::Key_Insert);
    buero.grid()->setCurrent(buero.grid()->currentRow(), buero.grid()->column("Mahnstufe"));
    buero.tippen({"2", "", "Verzugszinsen", "10,50", ""});
    buero.vorgang().id_Kunde = 1;
    buero.vorgang().speichern();
    QCOMPARE(buero.rows("Select Mahnstufe,VK_Offen from Mahnung_pos where Kurztext='Verzugszinsen'"),
             "2|1050/");
}

void PositionsblattTest::typesCommissionStatements() {
    Blattbuero buero;
    buero.neu(Beleg::Provision);
    buero.positionen->Aufnahme_Artikel("WT150");
    QCOMPARE(buero.grid()->rowCount(), 0);
    buero.tippen({"", "U1234", "Bad Lindt", "12,34", "U1235"});
    buero.vorgang().Provisionen.einfuegen(0, {.typ = Postyp::Titel, .Vorgang = "Mai"});
    buero.vorgang().Provisionen.Fertig();
    QCOMPARE(buero.zeilen({"Pos", "Nummer", "Kurztext", "BETRAG"}),
             "|Mai||/1|U1234|Bad Lindt|12,34/2|U1235||0/");
    QVERIFY(!buero.grid()->isEditable(1, buero.grid()->column("BETRAG")));
}

REGISTER_TEST(PositionsblattTest)
#include "PositionsblattTest.moc"
