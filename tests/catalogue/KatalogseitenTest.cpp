#include "Katalogbuero.h"
#include "catalogue/Seitenlayout.h"
#include "platform/text/Error.h"

class KatalogseitenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void showsWhatThePageHolds();
    void pricesArticlesAsTheyMayBeDiscounted();
    void goesOnBelowTheHeads();
    void repeatsOnlyShortDescriptions();
    void endsTextsThatGoOnForEver();
    void keepsPicturesOnTheirSheet();
    void putsTextsBesidePictures();
    void scalesWideTables();
    void findsBlocksInTheirFolders();
    void survivesAnEmptyTemplate();
    void takesOnlyThePagesOfItsSection();
};

void KatalogseitenTest::showsWhatThePageHolds() {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.2.3", "Waschtische");
    buero.Text(seite, "Produktbeschreibung", "Erste\\013 \\010 Zweite", "A.rtf");
    buero.Text(seite, "Hinweis", "Vorsicht | Glas", "B.rtf");
    buero.Artikel(seite, "W1", "60 cm | weiß");
    buero.Artikel(seite, "W2", "80 cm");
    buero.Artikel(seite, "W3", "Griff");
    buero.Artikel(seite, "W4", "");
    buero.run("Update Artikel set Kurztext='Hahn' where Matchcode='W4'"); // of the office's own
    buero.run("Delete from adp_S_Item where Item_ID=4");                  // without a place it stands first
    for (const char* zeile :
         {"1,'Typbeschreibung','T1.rtf','Liva'", "2,'Typbeschreibung','T1.rtf','Liva'",
          "2,'Artikelhinweis','H.rtf','ohne Ablauf'", "3,'Typbeschreibung','T2.rtf','Zubehör'",
          "4,'Typbeschreibung','T0.rtf','Armatur'"})
        buero.run(
            QString("Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext,Datasource,[Memo]) values "
                    "(%1,%2)")
                .arg(seite)
                .arg(zeile));
    const auto druck = buero.zeichnen(seite, {.Stand = "12/2026"});
    QCOMPARE(pageTexts(*druck),
             QStringList(
                 "01|2.3|Waschtische|Erste|Zweite|Vorsicht | "
                 "Glas|Leistung|Leist.-Nr.|EUR/Stück|Armatur|Hahn|W4|100,00|Liva|60 cm "
                 "| weiß|W1|100,00|80 cm|W2|100,00|ohne Ablauf|Zubehör|Griff|W3|100,00|Stand: 12/2026|Alle "
                 "Preise verstehen sich zzgl. der jeweiligen gesetzlichen Mehrwertsteuer.|Preisänderungen "
                 "und Änderungen in der technischen Ausführung vorbehalten."));
}

void KatalogseitenTest::pricesArticlesAsTheyMayBeDiscounted() {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Preise");
    buero.Artikel(seite, "R", "", 1234565);
    buero.Artikel(seite, "F", "", 1234565, "F");
    const QString texte = pageTexts(*buero.zeichnen(seite, {.Faktor = 0.9})).first();
    QVERIFY2(texte.contains("|R|11.111,09|F|12.345,65|"), qPrintable(texte));
    // As quotations do: from the price that is shown, though older ones have fractions of a cent.
    buero.run("Update Artikel set VK_Liste=10000.5");
    QVERIFY(pageTexts(*buero.zeichnen(seite, {.Faktor = 0.9})).first().contains("|R|90,01|F|100,01|"));
}

void KatalogseitenTest::goesOnBelowTheHeads() {
    Katalogbuero buero;
    buero.run("Update Frames set Datasource='_fehlt.rtf' where Name='_Linie'"); // all else keeps its place
    const qint64 seite = buero.Seite("01.1.1", "Rohre");
    const QString lang = QString("Dieser Satz steht sehr oft hier. ").repeated(600);
    buero.Text(seite, "Produktbeschreibung", lang.trimmed(), "A.rtf");
    for (int i = 1; i <= 100; ++i)
        buero.Artikel(seite, QString("N%1").arg(i), QString("Rohr %1").arg(i));
    const auto druck = buero.zeichnen(seite);
    const QStringList blaetter = pageTexts(*druck);
    QCOMPARE(blaetter.join(u' ').count("Satz"), 600);
    int nummer = 0;
    for (int blatt = 1; blatt <= blaetter.size(); ++blatt) {
        const QString& texte = blaetter[blatt - 1];
        QVERIFY2(texte.startsWith("01|1.1|Rohre|"), qPrintable(texte));
        QCOMPARE(texte.contains("|N"), texte.contains("|Leist.-Nr.|"));
        for (const QString& text : texte.split(u'|'))
            if (text.startsWith(u'N'))
                QCOMPARE(text, QString("N%1").arg(++nummer));
        for (const QString& schritt : druck->steps(blatt))
            if (schritt.startsWith("text ") && !schritt.endsWith("6"))
                QVERIFY2(schritt.section(u' ', 1, 1).section(u',', 1).toInt() < 16838 - 800,
                         qPrintable(schritt));
    }
    QCOMPARE(nummer, 100);
}

/// A description of so many lines, and enough articles below it for another sheet.
static QStringList Blaetter(int zeilen) {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Rohre");
    for (int i = 1; i <= 60; ++i)
        buero.Artikel(seite, QString("N%1").arg(i), "Rohr");
    buero.run(QString("Insert into adp_S_Itemtext (Struktur_ID,Item_ID,Nametext,Datasource,[Memo]) values "
                      "(%1,1,'Typbeschreibung','T.rtf','%2')")
                  .arg(QString::number(seite), QString("Zeile\\013 \\010 ").repeated(zeilen)));
    return pageTexts(*buero.zeichnen(seite));
}

void KatalogseitenTest::repeatsOnlyShortDescriptions() {
    const QStringList kurz = Blaetter(5), lang = Blaetter(50);
    QCOMPARE(kurz.last().count("Zeile"), 5);
    QCOMPARE(lang.last().count("Zeile"), 0);
    QCOMPARE(lang.join(u' ').count("Zeile"), 50);
    QVERIFY(lang.last().contains("|Leist.-Nr.|"));
}

void KatalogseitenTest::endsTextsThatGoOnForEver() {
    const QStringList in_Tabelle = Blaetter(50'000);
    QCOMPARE(in_Tabelle.filter("Zeile").size(), 10);
    QCOMPARE(in_Tabelle.join(u' ').count("(Der Text ist hier gekürzt.)"), 1);
    QVERIFY(in_Tabelle.last().contains("|N60|"));

    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Rohre");
    buero.Text(seite, "Hinweis", QString("Zeile\\013 \\010 ").repeated(50'000));
    const QStringList frei = pageTexts(*buero.zeichnen(seite));
    QCOMPARE(frei.size(), 10);
    QVERIFY(frei.last().contains("(Der Text ist hier gekürzt.)"));
}

void KatalogseitenTest::keepsPicturesOnTheirSheet() {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Bilder");
    for (const QSize groesse : {QSize(300, 1000), {100, 1000}, {1000, 300}}) {
        QImage bild(groesse, QImage::Format_RGB32);
        bild.fill(Qt::red);
        const QString name = QString::number(groesse.height()) + u'x' + QString::number(groesse.width());
        QVERIFY(bild.save(buero.folder() + "/Preisliste/Bausteine/" + name + ".png"));
        buero.Text(seite, "Abbildung", {}, name + ".png");
    }
    const auto druck = buero.zeichnen(seite);
    const QStringList blaetter = pageTexts(*druck);
    QCOMPARE(blaetter.size(), 3);
    for (int blatt = 1; blatt <= blaetter.size(); ++blatt) {
        const QString titel = blaetter[blatt - 1].section(u'|', 3, 3);
        QVERIFY2(titel.contains(u'x'), qPrintable(blaetter[blatt - 1])); // each has one below the heading
        const int unten = Ort(*druck, blatt, titel).y();
        QVERIFY2(unten > 2000 && unten < 16838 - 800 - 200, qPrintable(QString::number(unten)));
    }
}

void KatalogseitenTest::putsTextsBesidePictures() {
    Katalogbuero buero;
    const qint64 ohne = buero.Seite("01.1.1", "Ohne"), mit = buero.Seite("01.1.2", "Mit");
    QImage hoch(300, 600, QImage::Format_RGB32);
    hoch.fill(Qt::red);
    QVERIFY(hoch.save(buero.folder() + "/Preisliste/Bausteine/Hoch.png"));
    buero.Text(mit, "Abbildung", {}, "Hoch.png");
    for (const qint64 seite : {ohne, mit}) {
        buero.Text(seite, "Produktbeschreibung", "Text", "A.rtf");
        buero.Text(seite, "Hinweis", "Hinweis", "B.rtf");
        buero.Artikel(seite, QString("N%1").arg(seite), "Artikel");
    }
    const auto orte = [&](qint64 id) {
        const QList<Katalogelement> seite = cPRLSeite().cLoadSeiten({id}).first();
        PrintDocument druck;
        druck.start("Test");
        Seitenlayout layout(druck, buero.bausteine);
        layout.zeichnen(seite);
        QHash<QString, QRectF> nach_Name;
        for (const Seitenlayout::Flaeche& flaeche : layout.Flaechen)
            nach_Name[seite[flaeche.Element].Name] = flaeche.Ort;
        return nach_Name;
    };
    const auto allein = orte(ohne), daneben = orte(mit);
    const QRectF bild = daneben["Abbildung"], text = daneben["Produktbeschreibung"];
    QCOMPARE(bild.height(), 2 * bild.width());
    QCOMPARE(text.top(), bild.top()); // whatever its shape
    QVERIFY(text.left() > bild.right());
    QVERIFY(daneben["Hinweis"].top() > text.bottom());
    QVERIFY(daneben["_TabKopf"].top() > bild.bottom());
    // Without one they stand below the heading.
    QCOMPARE(allein["Produktbeschreibung"].topLeft(), QPointF(allein["Gruppe"].left(), text.top()));
}

void KatalogseitenTest::scalesWideTables() {
    Katalogbuero buero;
    buero.run("Update Frames set Dataformat='10000;^5000;>5000' where Item_typ='TABLE'");
    const qint64 seite = buero.Seite("01.1.1", "Breit");
    buero.Artikel(seite, "N1", "Artikel");
    const auto druck = buero.zeichnen(seite);
    const int preis = Ort(*druck, 1, "100,00").x();
    QVERIFY2(preis > 9000 && preis < 11306, qPrintable(QString::number(preis)));
    QVERIFY(druck->steps(1).join(u'\n').contains(QRegularExpression("line 6103,"))); // half of 10406
}

void KatalogseitenTest::findsBlocksInTheirFolders() {
    Katalogbuero buero;
    einstellungen.Pfad_Ressourcen = "C:\\Ressourcen\\";
    const QDir ordner(buero.folder());
    for (const char* datei : {"Ressourcen/Hinweis/A.rtf", "Preisliste/Bausteine/A.rtf",
                              "Preisliste/Bausteine/B.rtf", "Ressourcen/Templates/_C.rtf"}) {
        ordner.mkpath(QFileInfo(datei).path());
        QFile neu(ordner.filePath(datei));
        QVERIFY(neu.open(QFile::WriteOnly));
    }
    const auto datei = [](const char* name, Katalogelement::Art art = Katalogelement::Art::Text) {
        return Baustein_Datei({.Name = "Hinweis", .art = art, .Datasource = name});
    };
    QCOMPARE(datei("A.rtf"), "C:\\Ressourcen\\Hinweis\\A.rtf");
    QCOMPARE(datei("b.RTF"), "C:\\Preisliste\\Bausteine\\b.RTF");
    QCOMPARE(datei("_C.rtf"), "C:\\Ressourcen\\Templates\\_C.rtf");
    QCOMPARE(datei("D.rtf"), "C:\\Preisliste\\Templates\\_Fehler.rtf");
    QCOMPARE(datei("", Katalogelement::Art::Bild), "C:\\Preisliste\\Templates\\_Fehler.jpg");
}

void KatalogseitenTest::survivesAnEmptyTemplate() {
    Katalogbuero buero;
    const qint64 seite = buero.Seite("01.1.1", "Leer");
    buero.run("Update Frames set Backstyle=Null,BackColor=Null,Width=Null,Height=Null,Font=Null");
    for (const QString& schritt : buero.zeichnen(seite)->steps(1))
        QVERIFY2(!schritt.contains("filled"), qPrintable(schritt));
    buero.run("Delete from Frames");
    QVERIFY_THROWS_EXCEPTION(Error, buero.zeichnen(seite));
}

void KatalogseitenTest::takesOnlyThePagesOfItsSection() {
    Katalogbuero buero;
    for (const char* stelle : {"10.1.1", "1.10.1", "1.1.10", "1.1.2"})
        buero.Seite(stelle, QString("S%1").arg(stelle));
    buero.Seite("1.1.1", "Alt", "2025");
    const auto titel = [&](const QString& bedingung) {
        QStringList seiten = pageTexts(*buero.zeichnen(bedingung));
        for (QString& seite : seiten)
            seite = seite.section(u'|', 2, 2);
        return seiten.join(u' ');
    };
    QCOMPARE(titel("S.Reg='1' and S.Pref is Null"), "S1.1.2 S1.1.10 S1.10.1");
}

REGISTER_TEST(KatalogseitenTest)
#include "KatalogseitenTest.moc"
