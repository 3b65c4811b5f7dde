#include "Druckbuero.h"

class RSTabellendruckTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void printsTitlesAndOptionalPositions();
    void printsLongTextsWhole();
    void keepsPricesBesideTheFirstLine();
    void keepsTheLastPositionWithTheSums();
    void showsTextsAndPicturesOfTheCatalogue();
    void printsDunnedInvoicesAsNumbered();
    void framesTheRowsThatStandTogether();
};

/// Prints the positions of a stored quotation, made of rows as eingeben() takes them.
static QStringList Positionen_drucken(Druckbuero& buero, const QStringList& zeilen, cFeldliste felder,
                                      Positionsdruck typ = Positionsdruck::Einfach,
                                      const QString& dazu = {}) {
    auto angebot = Neuer_Vorgang(Beleg::Angebot, 2);
    buero.eingeben(angebot->Positionen, zeilen);
    angebot->Summen_berechnen();
    angebot->speichern();
    if (!dazu.isEmpty())
        buero.run("Update Vorgang_pos set " + dazu);
    if (buero.druck.pageCount() == 0)
        buero.druck.NeuerAuftrag("Test");
    else
        buero.druck.neues_Dokument();
    const int seite = buero.druck.pageCount();
    Recordset positionen = buero.Positionen("Angebot", angebot->id_Vorgang, felder);
    RSTabellendruck(buero.druck, {}, felder, positionen, typ);
    QStringList gedruckt;
    for (int i = seite; i <= buero.druck.pageCount(); ++i) {
        const QStringList alle = buero.Zeilen(i);
        const auto kopf = std::find_if(alle.begin(), alle.end(),
                                       [](const QString& zeile) { return zeile.startsWith("Pos|"); });
        for (auto zeile = kopf;
             zeile != alle.end() && !zeile->startsWith("Seite:") && !zeile->startsWith("Hollwegen"); ++zeile)
            gedruckt << *zeile;
    }
    return gedruckt;
}

void RSTabellendruckTest::printsTitlesAndOptionalPositions() {
    Druckbuero buero;
    cFeldliste felder = buero.Felder("Angebot");
    const QString kopf = "Pos|Menge|Art.-Nr.|Bezeichnung|VK/ME|Gesamt";
    QCOMPARE(Positionen_drucken(buero,
                                {"0|Bad|1", "0|Sanitär|1", "1|WT|A\\B #12|2|1234,56", "2|WC|teuer|1|3000",
                                 "2|WB|billig|1|1", "1|MO|Montage|12,35|3,33", "0|Küche|2", "2|SP|Spüle|1|80",
                                 "0|Rest|3", "0|Ende|4"},
                                felder),
             (QStringList{kopf, "Bad", "Sanitär", "1|2,00|WT|A\\B #12|1.234,56|2.469,12",
                          "Opt.|1,00|WC|teuer|-|-", "Aufpreis:|530,88", "Opt.|1,00|WB|billig|-|-",
                          "Minderpreis:|-2.468,12", "2|12,35|MO|Montage|3,33|41,13", "Küche",
                          "Opt.|1,00|SP|Spüle|-|-", "Aufpreis:|80,00", "Rest", "Ende"}));

    // Nothing of one document is left for the next: neither its last title nor prices and numbers.
    felder.removeAt(felder.Position("Preis4"));
    QCOMPARE(Positionen_drucken(buero, {"2|WC|teuer|1|3000", "1|MO|Montage|1|1"}, felder),
             (QStringList{kopf, "Opt.|1,00|WC|teuer|-|-", "1|1,00|MO|Montage|1,00|1,00"}));
}

void RSTabellendruckTest::printsLongTextsWhole() {
    QStringList lang;
    for (int i = 0; i < 150; ++i)
        lang << "Absatz " + QString::number(i);
    const QString langtext =
        "Langposition=1,Langtext=" + SQL_Text("{\\rtf1 " + lang.join("\\par ") + "\\par}");
    for (const auto typ : {Positionsdruck::Einfach, Positionsdruck::Ausfuehrlich}) {
        Druckbuero buero;
        const QStringList gedruckt =
            Positionen_drucken(buero, {"1|WT|Waschtisch|2|10"}, buero.Felder("Angebot", typ), typ, langtext);
        QStringList absaetze;
        for (const QString& zeile : gedruckt)
            if (zeile.contains("Absatz"))
                absaetze << zeile.section(u'|', 0, 0);
        QCOMPARE(absaetze, lang);
        QVERIFY(buero.druck.pageCount() >= 3);
        QCOMPARE(gedruckt.count("Pos|Menge|Art.-Nr.|Bezeichnung|VK/ME|Gesamt"), buero.druck.pageCount());
        if (typ == Positionsdruck::Einfach) // the prices stand at the end
            QCOMPARE(gedruckt.last(), "Absatz 149|10,00|20,00");
    }
}

void RSTabellendruckTest::keepsPricesBesideTheFirstLine() {
    Druckbuero buero;
    const QString zweizeilig = QString("Waschtisch ").repeated(8).trimmed();
    const QStringList gedruckt =
        Positionen_drucken(buero, {"1|WT|" + zweizeilig + "|2|10"}, buero.Felder("Angebot"),
                           Positionsdruck::Einfach, "Langposition=1,Langtext=Null");
    QVERIFY2(gedruckt[1].endsWith("|10,00|20,00"), qPrintable(gedruckt.join(u'\n')));
}

void RSTabellendruckTest::keepsTheLastPositionWithTheSums() {
    Druckbuero buero;
    QStringList zeilen;
    for (int i = 1; i <= 60; ++i)
        zeilen << QString("1|N%1|Rohr|1|1").arg(i);
    zeilen.insert(59, "0|Zuletzt|1");
    auto angebot = Neuer_Vorgang(Beleg::Angebot, 2);
    buero.eingeben(angebot->Positionen, zeilen);
    angebot->Summen_berechnen();
    angebot->speichern();
    // Whatever the positions leave of the last page, the sums never stand alone.
    for (int unten = 1500; unten < 5000; unten += 300) {
        Drucklayout blatt = Laden_Drucklayout();
        blatt.PageMarginBottom = unten;
        cl_PrintV druck(blatt);
        druck.NeuerAuftrag("Test");
        const Dokumentlayout_Werte layout;
        const Summenblock summen = RSSummen(Beleg::Angebot, angebot->id_Vorgang);
        const cFeldliste felder = buero.Felder("Angebot");
        Recordset positionen = buero.Positionen("Angebot", angebot->id_Vorgang, felder);
        RSTabellendruck(druck, layout, felder, positionen, Positionsdruck::Einfach,
                        summen.Hoehe(druck, layout));
        const int seite = druck.pageCount();
        summen.drucken(druck, layout);
        QCOMPARE(druck.pageCount(), seite);
        const QString letzte = druck.steps(seite).join(u'\n');
        QVERIFY(letzte.contains("Zuletzt"));
        QVERIFY(letzte.contains("\"N60\""));
        QVERIFY(druck.y <= druck.pageHeight() - unten + 1);
    }
}

void RSTabellendruckTest::showsTextsAndPicturesOfTheCatalogue() {
    Druckbuero buero;
    const auto typ = Positionsdruck::Ausfuehrlich;
    const cFeldliste felder = buero.Felder("Angebot", typ);
    const QString artikel = "Artikel_id=(Select Artikel_id from Artikel where Matchcode='WT150')";
    const auto drucken = [&](const QString& dazu) {
        const QString text = Positionen_drucken(buero, {"1|WT150|Liva|1|10"}, felder, typ, dazu).join(u'\n');
        const int bilder = int(buero.druck.steps(buero.druck.pageCount()).filter("picture").size());
        return std::pair(text, bilder);
    };
    const auto [ohne, rahmen] = drucken("Artikel_id=Null");
    const auto [katalog, einBild] = drucken(artikel);
    QVERIFY(katalog.contains("Sanitärkeramik"));
    QCOMPARE(einBild, rahmen + 1);
    const auto [eigener, auchEinBild] = drucken(artikel + ",Langposition=1,Langtext='Eigener Text'");
    QVERIFY(eigener.contains("Eigener Text") && !eigener.contains("Sanitärkeramik"));
    QCOMPARE(auchEinBild, rahmen + 1);
    QCOMPARE(buero.dialogs.asked(), QStringList());
    const auto [fehlt, keins] = drucken(artikel + ",Abbildung='C:\\fehlt.jpg'");
    QVERIFY(fehlt.contains("Sanitärkeramik"));
    QCOMPARE(keins, rahmen);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Datei: C:\\fehlt.jpg\rKonnte nicht geöffnet werden!"});
}

void RSTabellendruckTest::printsDunnedInvoicesAsNumbered() {
    Druckbuero buero;
    buero.run(
        "Insert into Mahnung_pos (Mahnung_id,nn,Postyp,Matchcode,Kurztext,VK_Gesamt,VK_Offen,VK_Zahlung) "
        "values (1,3,1,'000119','Rechnung',123456789,11900,11900)");
    const cFeldliste felder = buero.Felder("Mahnung");
    Recordset positionen = buero.Positionen("Mahnung", 1, felder);
    buero.druck.NeuerAuftrag("Test");
    RSTabellendruck(buero.druck, {}, felder, positionen, Positionsdruck::Mahnung);
    QVERIFY2(buero.Zeilen(1).contains("3|000119|Rechnung|1.234.567,89|119,00|119,00"),
             qPrintable(buero.Zeilen(1).join(u'\n')));
}

void RSTabellendruckTest::framesTheRowsThatStandTogether() {
    Druckbuero buero;
    QStringList zeilen(60, "1|WT|Waschtisch|1|1");
    zeilen.insert(2, "0|Heizung|Heizung");
    auto angebot = Neuer_Vorgang(Beleg::Angebot, 2);
    buero.eingeben(angebot->Positionen, zeilen);
    angebot->speichern();
    const cFeldliste felder = buero.Felder("Angebot");
    Dokumentlayout_Werte layout;
    const auto Linien = [&](int border) { // across each page, but not those of the headings
        layout.TabTableborder = border;
        buero.druck.NeuerAuftrag("Test");
        Recordset positionen = buero.Positionen("Angebot", angebot->id_Vorgang, felder);
        RSTabellendruck(buero.druck, layout, felder, positionen, Positionsdruck::Einfach);
        QList<int> anzahl;
        for (int seite = 1; seite <= buero.druck.pageCount(); ++seite) {
            QSet<QString> hoehen;
            for (const QString& schritt : buero.druck.steps(seite).filter(QRegularExpression("^line "))) {
                const QStringList von = schritt.section(u' ', 1, 1).split(u','),
                                  bis = schritt.section(u' ', 2, 2).split(u',');
                if (von[1] == bis[1] && bis[0].toDouble() - von[0].toDouble() > 8000)
                    hoehen.insert(von[1]);
            }
            anzahl << int(hoehen.size()) - 2;
        }
        return anzahl;
    };
    QCOMPARE(Linien(PrintSettings::Frame), (QList<int>{4, 2}));
    QCOMPARE(Linien(PrintSettings::NoBorder), (QList<int>{0, 0}));
    QCOMPARE(Linien(PrintSettings::FrameAndRows)[0], Linien(PrintSettings::All)[0]);
    QVERIFY(Linien(PrintSettings::FrameAndRows)[0] > 20);
}

REGISTER_TEST(RSTabellendruckTest)
#include "RSTabellendruckTest.moc"
