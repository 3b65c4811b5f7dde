#include "printwindow/Ausgabe_Vorgang.h"

#include "Druckbelege.h"
#include "PageTexts.h"
#include "printwindow/Druckabfragen.h"

class Ausgabe_VorgangTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void numbersThePagesOfEachDocument();
    void printsEveryKindOfDocument_data();
    void printsEveryKindOfDocument();
    void printsDocumentsOfOldPrograms();
    void explainsMissingTaxOnItsInvoiceOnly();
    void takesACancelledInvoiceBackLineByLine();
    void keepsAShortClosingWithTheSums();
    void printsTheUnitBehindTheQuantity();
    void dunsForInvoicesByTheirNumbersOnPaper();
    void addsUpCommissionsByGroups();
    void readsTheSameOnSqlServer();
};

/// The texts on each page of a job, joined by "|".
static QStringList Seiten(const Druckauftrag& auftrag, bool mitEinheit = false) {
    cl_PrintV druck("Standard");
    cFeldliste felder = Positionsfelder(auftrag.Druckform, auftrag.Variante, auftrag.mitPosPreisen);
    if (mitEinheit)
        felder["ME"].Visible = true;
    Ausgabe_Vorgang(druck, auftrag, felder);
    return pageTexts(druck);
}

void Ausgabe_VorgangTest::numbersThePagesOfEachDocument() {
    Druckbelege buero;
    const QString langer_Brief = QString("Eine Zeile\r").repeated(70);
    buero.run("Update Anschreiben set anschreiben='" + langer_Brief + "' where Bezeichnung='Angebot'");
    QStringList arten;
    for (const QString& seite :
         Seiten({.Druckform = Beleg::Angebot, .ids = {buero.Angebot, buero.Angebot}, .mitAnschreiben = true}))
        arten << (seite.contains("|Anschreiben|") ? "Brief"
                  : seite.contains("|Angebot|")   ? "Angebot"
                                                  : "weiter")
                     + seite.section("Seite:", -1).section(u'|', 0, 0);
    QCOMPARE(arten, QStringList({"Brief 1", "weiter 2", "Angebot 1", "Brief 1", "weiter 2", "Angebot 1"}));

    // Where there is none, nobody gets an empty one.
    QCOMPARE(Seiten({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}, .mitAnschreiben = true}).size(),
             1);

    // Nothing but letters
    buero.run("Update Anschreiben set anschreiben='Kurz'");
    const QStringList briefe = Seiten({.Druckform = Beleg::Angebot,
                                       .ids = {buero.Angebot, buero.Angebot},
                                       .Variante = 0,
                                       .mitAnschreiben = true});
    QCOMPARE(briefe.size(), 2);
    QVERIFY(briefe[1].contains("|Kurz|") && briefe[1].contains("Seite: 1") && !briefe[1].contains("WT150"));
}

void Ausgabe_VorgangTest::printsEveryKindOfDocument_data() {
    QTest::addColumn<Druckauftrag>("auftrag");
    QTest::addColumn<QStringList>("vorhanden");
    QTest::addColumn<QStringList>("fehlend");
    const QStringList summen{"Gesamt Netto [EUR] :|1.711,75", "325,23", "2.036,98"};
    QTest::newRow("short quotation") << Druckauftrag{.Druckform = Beleg::Angebot}
                                     << QStringList{"Angebot|",          "000017",
                                                    "Gern bieten wir",   "114,36|228,72",
                                                    "12,35|8,33|102,88", "Aufpreis:|900,00",
                                                    "Wir freuen uns"}
                                            + summen
                                     << QStringList{"L-Preis"};
    QTest::newRow("without prices and sums")
        << Druckauftrag{.Druckform = Beleg::Angebot, .mitPosPreisen = false, .mitSummen = false}
        << QStringList{"WT150", "12,35"} << QStringList{"114,36", "228,72", "Gesamt"};
    QTest::newRow("detailed quotation")
        << Druckauftrag{.Druckform = Beleg::Angebot, .Variante = 2}
        << QStringList{"2,00|WT150|Waschtisch Liva, 50 cm|114,36|228,72", "|HEIZUNG|3|"} + summen
        << QStringList{"L-Preis"};
    QTest::newRow("order") << Druckauftrag{.Druckform = Beleg::Auftrag}
                           << QStringList{"Auftragsbestätigung|", "228,72"} + summen
                           << QStringList{"L-Preis", "Aufpreis"};
    QTest::newRow("order with list prices")
        << Druckauftrag{.Druckform = Beleg::Auftrag, .Variante = 3, .mitPosPreisen = false}
        << QStringList{"Bausatz|", "L-Preis", "228,72|228,72", "Listenpreis"} + summen << QStringList();
    QTest::newRow("invoice") << Druckauftrag{.Druckform = Beleg::Rechnung}
                             << QStringList{"Rechnung|", "sofort", "Rechnungsbetrag [EUR] :|2.036,98"}
                             << QStringList{"L-Preis", "Steuerschuldnerschaft"};
    QTest::newRow("credit note") << Druckauftrag{.Druckform = Beleg::Rechnung}
                                 << QStringList{"Gutschrift|zu Rechnung 000001 vom", "|G000001|", "-2,00",
                                                "-2.036,98"}
                                 << QStringList{"sofort"};
    QTest::newRow("dunning letter") << Druckauftrag{.Druckform = Beleg::Mahnung}
                                    << QStringList{"Erinnerung|", "000001|Rechnung vom 24.12.2026|1.977,48|",
                                                   "Mahngebühr [EUR] :|5,00", "Zahlbetrag [EUR] :|1.182,48"}
                                    << QStringList();
}

void Ausgabe_VorgangTest::printsEveryKindOfDocument() {
    QFETCH(Druckauftrag, auftrag);
    QFETCH(QStringList, vorhanden);
    QFETCH(QStringList, fehlend);
    Druckbelege buero;
    buero.run("Update Vorgang_pos set Produkttyp='Waschtisch Liva, 50 cm' where Matchcode='WT150'");
    const bool gutschrift = QTest::currentDataTag() == QByteArray("credit note");
    auftrag.ids = {gutschrift                             ? buero.Gutschrift
                   : auftrag.Druckform == Beleg::Angebot  ? buero.Angebot
                   : auftrag.Druckform == Beleg::Auftrag  ? buero.Auftrag
                   : auftrag.Druckform == Beleg::Rechnung ? buero.Rechnung
                                                          : buero.Mahnung};
    const QString seiten = Seiten(auftrag).join(u'\n');
    for (const QString& text : vorhanden)
        QVERIFY2(seiten.contains(text), qPrintable(text + " is missing: " + seiten));
    for (const QString& text : fehlend)
        QVERIFY2(!seiten.contains(text), qPrintable(text + " is there: " + seiten));
}

/// Which left many columns empty.
void Ausgabe_VorgangTest::printsDocumentsOfOldPrograms() {
    const Druckbelege buero;
    for (const auto& [art, titel] : {std::pair(Beleg::Angebot, "Angebot"),
                                     {Beleg::Auftrag, "Auftragsbestätigung"},
                                     {Beleg::Rechnung, "Rechnung"},
                                     {Beleg::Mahnung, "Mahnung"}}) {
        const Dokumentart& a = Dokumentart::von(art);
        buero.run("Insert into " + a.Tabelle + " (VK_Preis,VK_mwst,datum_bis) values ('10000','1900',Now())");
        const qint64 id = buero.number("Select max(" + a.Key() + ") from " + a.Tabelle);
        buero.run("Insert into " + a.Positionstabelle() + " (" + a.Key() + ",nn,Postyp) values ("
                  + QString::number(id) + ",1,1)");
        if (art != Beleg::Mahnung)
            buero.run("Update " + a.Positionstabelle() + " set Menge_gesamt=1,VK_Preis='1234.5' where "
                      + a.Key() + "=" + QString::number(id));
        Arbeitsdatenbank_oeffnen();
        const QString seite = Seiten({.Druckform = art, .ids = {id}}).join(u'|');
        QVERIFY2(seite.contains(titel), qPrintable(seite));
        if (art != Beleg::Mahnung)
            QVERIFY2(seite.contains("|12,34|12,34|") && seite.contains("MwSt. 19,0% [EUR] :|19,00|"),
                     qPrintable(seite));
    }
}

void Ausgabe_VorgangTest::explainsMissingTaxOnItsInvoiceOnly() {
    Druckbelege buero;
    buero.run("Update Rechnung set Steuerschuld=1 where Rechnung_id=" + QString::number(buero.Rechnung));
    buero.run("Update Rechnung set Steuerschuld=Null where Rechnung_id=" + QString::number(buero.Gutschrift));
    const QStringList seiten =
        Seiten({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung, buero.Gutschrift}});
    QCOMPARE(seiten.size(), 2);
    QVERIFY(seiten[0].contains("Steuerschuldnerschaft") && !seiten[0].contains("MwSt."));
    QVERIFY(!seiten[1].contains("Steuerschuldnerschaft") && seiten[1].contains("MwSt."));
}

void Ausgabe_VorgangTest::takesACancelledInvoiceBackLineByLine() {
    Druckbelege buero;
    buero.run("Update Rechnung set Datum_Storno=Datum_Rechnung");
    buero.run("Update Rechnung_pos set Menge_gesamt=0.335 where Matchcode='PU-200'");
    buero.run("Insert into Vorgangstext (Tabelle,Bezeichnung,Id,Vorsatztext,Nachsatztext) values "
              "('Rechnung','Rechnung',"
              + QString::number(buero.Rechnung) + ",'Wir berechnen:','Bitte überweisen Sie den Betrag.')");
    const QStringList seiten =
        Seiten({.Druckform = Beleg::Rechnung, .ids = {buero.Gutschrift, buero.Rechnung}});
    const QString seite = seiten.last(); // in the columns of the first
    QVERIFY(seite.contains("Wir berechnen:") && !seite.contains("Bitte überweisen"));
    for (const char* text :
         {"-2,00|WT150|", "|114,36|-228,72", "-0,335|PU-200|", "|8,33|-2,79", "|-1.711,75"})
        QVERIFY2(seite.contains(text), qPrintable(text + (" is missing: " + seite)));
}

void Ausgabe_VorgangTest::keepsAShortClosingWithTheSums() {
    Druckbelege buero;
    buero.run("Update Vorgangstext set Nachsatztext='Mit freundlichen Grüßen'");
    for (int zeilen = 10; zeilen < 40; ++zeilen) {
        buero.run("Update Vorgangstext set Vorsatztext='" + QString("Zeile\r").repeated(zeilen) + "'");
        const QString letzte = Seiten({.Druckform = Beleg::Angebot, .ids = {buero.Angebot}}).last();
        QVERIFY2(letzte.contains("Gesamt Brutto") && letzte.contains("Mit freundlichen"), qPrintable(letzte));
    }
}

void Ausgabe_VorgangTest::printsTheUnitBehindTheQuantity() {
    Druckbelege buero;
    buero.run("Update Rechnung_pos set Einheit='Stk'");
    buero.run("Update Vorgang_pos set Einheit='Stk'");
    QVERIFY(
        Seiten({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}}, true)[0].contains("|2,00|Stk|WT150"));
    QVERIFY(
        Seiten({.Druckform = Beleg::Angebot, .ids = {buero.Angebot}}, true)[0].contains("|2,00|Stk|114,36"));
}

void Ausgabe_VorgangTest::dunsForInvoicesByTheirNumbersOnPaper() {
    Druckbelege buero;
    Nummer_Rechnung.setFormatstring("RE-jj/0000");
    const auto seite = [&] { return Seiten({.Druckform = Beleg::Mahnung, .ids = {buero.Mahnung}})[0]; };
    const QString jahr = text::format(text::today(), u"yy");
    QVERIFY2(seite().contains("|RE-" + jahr + "/0001|Rechnung vom"), qPrintable(seite()));
    buero.run("Update Rechnung set Vorgangstyp_id=2");
    QVERIFY2(seite().contains("|G0001|Rechnung vom"), qPrintable(seite()));
    Nummer_Rechnung.setFormatstring("000000");
    QVERIFY2(seite().contains("|G000001|Rechnung vom"), qPrintable(seite())); // on one line
    buero.run("Update Mahnung_pos set Matchcode='alte Nr. 1'");
    QVERIFY2(seite().contains("|alte Nr. 1|Rechnung vom"), qPrintable(seite()));
}

void Ausgabe_VorgangTest::addsUpCommissionsByGroups() {
    Vorgangsbuero buero(usualDialect(), true);
    buero.run("Insert into Provision (Provision_id,Nummer,Datum_Provision,Mitarbeiter_id,Bearbeiter_id,"
              "Adressen_id,VK_NettoGesamt,VK_MwST) values (5,12,#06/30/2026#,2,1,1,6050,1150)");
    buero.run(
        "Update Mitarbeiter set Konto_Provision='4711',Anschrift1='Vera Vogt',Strasse='Weg 1',PLZ='50667',"
        "Ort='Köln' where Mitarbeiter_id=2");
    for (const char* position : {"1,1,'Vorab',1000", "2,0,'Bäder',0", "3,1,'Lindt',2000", "4,1,'Dorn',1050",
                                 "5,0,'Heizungen',0", "6,1,'Ahlbeck',2000"})
        buero.run("Insert into Provision_pos (Provision_id,Titel,Nummer,VK_Preis,nn,Postyp,Vorgang,Betrag) "
                  "values (5,'Juni','A7',0,"
                  + QString(position) + ")");
    buero.run("Insert into Anschreiben (Id,Tabelle,Bezeichnung,anschreiben) values "
              "(5,'Provision','Provision','Guten Tag')");
    const Druckauftrag auftrag{.Druckform = Beleg::Provision, .ids = {5}, .mitAnschreiben = true};
    QStringList seiten = Seiten(auftrag);
    QCOMPARE(seiten.size(), 2);
    QVERIFY2(seiten[0].contains("|Karin Ahlbeck|"), qPrintable(seiten[0]));
    QVERIFY2(seiten[1].contains("|Prov. Netto|A7|Vorab|10,00|Juni - Bäder|A7|Lindt|20,00|A7|Dorn|10,50|"
                                "Zwischensumme:|0,00|0,00|0,00|30,50|Juni - Heizungen|A7|Ahlbeck|20,00|"
                                "Zwischensumme:|0,00|0,00|0,00|20,00|Nettobetrag [EUR] :|60,50|"),
             qPrintable(seiten[1]));
    QVERIFY2(seiten[1].contains("|Vera Vogt|Weg 1|"), qPrintable(seiten[1]));

    buero.run("Update Dokumentlayout set LAdresse=1 where Dokumentname='Provision'");
    seiten = Seiten(auftrag);
    QVERIFY2(seiten[1].contains("|Vera Vogt,Weg 1,50667 Köln|Hollwegen Haustechnik GmbH|"),
             qPrintable(seiten[1]));
}

void Ausgabe_VorgangTest::readsTheSameOnSqlServer() {
    Druckbelege buero;
    const auto alles = [&] {
        QStringList seiten;
        for (const int variante : {1, 2})
            seiten << Seiten({.Druckform = Beleg::Angebot, .ids = {buero.Angebot}, .Variante = variante});
        return seiten << Seiten({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}})
                      << Seiten({.Druckform = Beleg::Mahnung, .ids = {buero.Mahnung}});
    };
    const QStringList jet = alles();
    oDatenbank->cn.speak(Dialect::SqlServer);
    QCOMPARE(alles(), jet);
}

REGISTER_TEST(Ausgabe_VorgangTest)
#include "Ausgabe_VorgangTest.moc"
