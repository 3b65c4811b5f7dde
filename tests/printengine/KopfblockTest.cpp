#include "Druckbuero.h"
#include "platform/text/Dates.h"

class KopfblockTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init() { text::fixNow(text::dateTime(2026, 12, 24)); }
    void cleanup() { text::fixNow({}); }

    void printsAddresses();
    void printsTheDataBox_data();
    void printsTheDataBox();
    void numbersThePagesOfEachDocument();
};

/// The texts of a part of the head, which a query of one row fills.
static QStringList Texte(Druckbuero& buero, const std::function<void(const QPointF&)>& drucken) {
    const int vorher = int(buero.druck.steps(1).size());
    const PrintSettings einstellung = buero.druck.settings;
    drucken({5000, 5000});
    QTest::qCompare(buero.druck.settings.marginLeft, einstellung.marginLeft, "left", "before", __FILE__,
                    __LINE__);
    QStringList texte;
    for (const QString& schritt : buero.druck.steps(1).mid(vorher))
        if (schritt.startsWith("text"))
            texte << schritt.section(u'"', 1, -2);
    return texte;
}

void KopfblockTest::printsAddresses() {
    Druckbuero buero;
    buero.druck.NeuerAuftrag("Test");
    const Dokumentlayout_Werte layout;
    Recordset rs(oDatenbank->cn,
                 "Select Null as Anrede,'A|B #1' as Anschrift1,' ' as Anschrift2,'Hof' as "
                 "Anschrift3,'Weg 1' as Strasse,'D' as LKZ,'12345' as PLZ,'Bäk' as Ort,"
                 "Null as lAnschrift1,Null as lAnschrift2,Null as lAnschrift3,Null as lStrasse,"
                 "Null as lLKZ,Null as lPLZ,'Lindt' as lOrt from db_version");
    rs.next();
    const QStringList anschrift = {"A|B #1", "Hof", "Weg 1", "D 12345 Bäk"};
    double mitAbsender = 0, ohneAbsender = 0;
    QCOMPARE(
        Texte(buero,
              [&](const QPointF& ort) { mitAbsender = Anschrift_drucken(buero.druck, layout, rs, ort); }),
        QStringList{arbeitsdatenbank.Firmenkopf_Werte.anschrift} + anschrift);
    arbeitsdatenbank.Firmenkopf_Werte.sperre_Adresse = true;
    QCOMPARE(
        Texte(buero,
              [&](const QPointF& ort) { ohneAbsender = Anschrift_drucken(buero.druck, layout, rs, ort); }),
        anschrift);
    QCOMPARE(ohneAbsender, mitAbsender); // the window in the envelope stays where it is

    const auto zweite = [&](const QPointF& ort) { Zweitanschrift_drucken(buero.druck, layout, rs, ort); };
    QCOMPARE(Texte(buero, zweite), (QStringList{"Lieferanschrift", "Lindt"}));
    for (const char* keine :
         {"Select '' as lOrt from db_version",
          "Select 'A' as Anschrift1,'Bäk' as Ort,'A' as lAnschrift1,'Bäk' as lOrt from db_version"}) {
        rs.open(oDatenbank->cn, keine);
        rs.next();
        QCOMPARE(Texte(buero, zweite), QStringList());
    }
}

void KopfblockTest::printsTheDataBox_data() {
    QTest::addColumn<Beleg>("Kopftyp");
    QTest::addColumn<int>("Variante");
    QTest::addColumn<int>("NFLayout");
    QTest::addColumn<QString>("felder");
    QTest::addColumn<QString>("texte");
    const auto fall = [](const char* name, Beleg typ, int variante, int layout, const QString& felder,
                         const char* texte) {
        QTest::newRow(name) << typ << variante << layout << felder << texte;
    };
    const QString frei = ",Null as VNummer,Null as vor_Datum";
    fall(
        "quotation", Beleg::Angebot, 2, 0,
        ",convert(datetime,'20261231') as vor_Datum,'870' as VK_Preis,'1000' as VK_Liste",
        "Angebot|Ang.-Nr.:|000017|Vorg.-Dat.:|24.12.2026|gültig bis:|31.12.2026|Kd.-Nr.:|000005-1200|Bearb.:|"
        "HO/26087");
    fall("quotation without a term", Beleg::Angebot, 1, 1, ",convert(datetime,'20261224') as vor_Datum",
         "Angebot|Angebotsnummer|Datum|000017|24.12.2026|Kundennummer|Bearb.KZ|000005-1200|HO/26000|"
         "Bearbeiter: Martin Hollwegen");
    fall("covering letter", Beleg::Angebot, 0, 0, frei,
         "Anschreiben|Ang.-Nr.:|000017|Vorg.-Dat.:|24.12.2026|Kd.-Nr.:|000005-1200|Bearb.:|HO/26000");
    fall("order, delivery in a month", Beleg::Auftrag, 1, 0,
         ",convert(datetime,'20271001') as vor_Datum,'am Tor' as Bestellangabe",
         "Auftragsbestätigung|AB.-Nr.:|000017|Vorg.-Dat.:|24.12.2026|vor.-Lief.:|Okt. 2027|Kd.-Nr.:|"
         "000005-1200|Bestellang.:|am Tor|Bearb.:|HO/26000");
    fall("order, goods leave the store", Beleg::Auftrag, 1, 0, frei + ",121 as Stufe",
         "Auftragsbestätigung|AB.-Nr.:|000017|Vorg.-Dat.:|24.12.2026|Kd.-Nr.:|000005-1200|Bearb.:|HO/26000|"
         "Lagerist:|Fahrer:");
    fall("kit, delivery is over", Beleg::Auftrag, 3, 1,
         ",convert(datetime,'20261224') as vor_Datum,12 as VNummer",
         "Bausatz|Auftragsnummer|Datum|000017|24.12.2026|Bestellangaben|000012|Kundennummer|"
         "Bearb.KZ|000005-1200|HO/26000|Bearbeiter: Martin Hollwegen");
    const QString bezug = ",convert(datetime,'20261201') as vor_Datum,12 as VNummer";
    const QString rechnung =
        "|Rechnungs-Nr.|Datum|000017|24.12.2026|Auftragsnummer|v. Datum|000012|01.12.2026"
        "|Kundennummer|";
    const QString schluss = "|Bearbeiter: Martin Hollwegen";
    fall("invoice", Beleg::Rechnung, 1, 1, bezug + ",convert(datetime,'20261225') as Datum2",
         qPrintable("Rechnung" + rechnung + "Zahlbar bis|000005-1200|25.12.2026" + schluss));
    fall("invoice due at once", Beleg::Rechnung, 1, 1, bezug + ",convert(datetime,'20261224') as Datum2",
         qPrintable("Rechnung" + rechnung + "Zahlbar bis|000005-1200|sofort" + schluss));
    const QString storno = ",convert(datetime,'20270102 13:05:09') as Datum_Storno";
    fall("cancelled invoice", Beleg::Rechnung, 1, 1,
         bezug + ",convert(datetime,'20261225') as Datum2" + storno,
         qPrintable("Storno (Rechnung)|zu Rechnung 000017 vom 24.12.2026"
                    + QString(rechnung).replace("24.12.2026", "02.01.2027") + "000005-1200" + schluss));
    const QString gutschrift = ",'Gutschrift' as Vorgangsart,2 as Vorgangstyp_id,'G000017/2' as Belegnummer";
    fall("cancelled credit note", Beleg::Rechnung, 1, 0, frei + gutschrift + storno,
         "Storno (Gutschrift)|zu Gutschrift G000017/2 vom 24.12.2026|Gutschrift-Nr.:|G000017/2|Datum:|"
         "02.01.2027|Kd.-Nr.:|000005-1200|Bearb.:|HO/26000");
    fall("credit note", Beleg::Rechnung, 1, 1,
         frei + gutschrift + ",convert(datetime,'20261201') as Rechnungsdatum",
         qPrintable("Gutschrift|zu Rechnung 000017 vom 01.12.2026|Gutschrift-Nr.|Datum|G000017/2|24.12.2026|"
                    "Kundennummer|000005-1200"
                    + schluss));
    fall("credit note in lines, without invoice", Beleg::Rechnung, 1, 0, frei + gutschrift,
         "Gutschrift|Gutschrift-Nr.:|G000017/2|Datum:|24.12.2026|Kd.-Nr.:|000005-1200|Bearb.:|HO/26000");
    fall("dunning letter", Beleg::Mahnung, 1, 1, ",'1. Mahnung' as Vorgangsart",
         "1. Mahnung|Mahnung|Datum|00017|24.12.2026|Kundennummer|Bearbeiter|000005-1200|HO|"
         "Bearbeiter: Martin Hollwegen");
}

void KopfblockTest::printsTheDataBox() {
    QFETCH(const Beleg, Kopftyp);
    QFETCH(const int, Variante);
    QFETCH(const int, NFLayout);
    QFETCH(const QString, felder);
    Druckbuero buero;
    buero.druck.NeuerAuftrag("Test");
    Dokumentlayout_Werte layout;
    layout.NFLayout = NFLayout;
    layout.Breite[1] = 5000;
    Recordset rs(
        oDatenbank->cn,
        "Select 17 as Vorgangsnummer,convert(datetime,'20261224') as Vorgangsdatum,5 as Kundennummer,"
        "'1200' as Konto,1 as Bearbeiter_id"
            + felder + " from db_version");
    rs.next();
    const QStringList texte = Texte(buero, [&](const QPointF& ort) {
        Nummernfeld_drucken(buero.druck, layout, rs, ort, Kopftyp, Variante);
    });
    QTEST(texte.join(u'|'), "texte");
}

void KopfblockTest::numbersThePagesOfEachDocument() {
    Druckbuero buero;
    QList<int> seiten;
    buero.druck.Seitenwechsel = [&] { seiten << buero.druck.VorgangSeite; };
    buero.druck.NeuerAuftrag({});
    const double links = buero.druck.settings.marginLeft;
    buero.druck.Fliesstext(QString("Zeile\r").repeated(80), 100);
    buero.druck.neues_Dokument();
    buero.druck.Fliesstext(" \r ");
    buero.druck.end();
    QCOMPARE(seiten, (QList<int>{1, 2, 1}));
    QVERIFY(buero.Zeilen(2).contains("Seite: 2"));
    QVERIFY(buero.Zeilen(3).contains("Seite: 1"));
    QVERIFY(buero.Zeilen(3).join(u'|').contains("Hollwegen Haustechnik GmbH"));
    QCOMPARE(buero.druck.settings.marginLeft, links);
}

REGISTER_TEST(KopfblockTest)
#include "KopfblockTest.moc"
