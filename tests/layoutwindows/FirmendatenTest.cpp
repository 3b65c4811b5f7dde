#include "layoutwindows/Firmendaten.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"
#include "platform/text/Error.h"

#include <QBuffer>

static const QString Vorlagen = "C:\\Preisliste\\templates\\";
static const QString Logostand =
    "Select [name],Dataformat,Datasource,indenttop,width,height from frames"
    " where register='_Muster' and pnn=1 and [name] in ('_GS','_Produktkopf') order by [name]";

static void Bild_schreiben(const QString& pfad, const QSize& groesse, const char* format = "JPG") {
    QImage bild(groesse, QImage::Format_RGB32);
    bild.fill(Qt::darkGreen);
    QBuffer datei;
    bild.save(&datei, format);
    files::writeBytes(pfad, datei.data());
}

/// As the page templates of older offices have one.
static void Ueberschrift_einfuegen() {
    WorkingOffice::run("Insert into frames (register,pnn,[name],Dataformat,indenttop,width,height) values "
                       "('_Muster',1,'_Produktkopf','0;10400',0,0,0)");
}

class FirmendatenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writesOnlyWhatWasChanged();
    void storesTheLogo_data();
    void storesTheLogo();
    void takesOnlyJpegs();
    void storesNothingByHalves();
    void reportsATemplateWithoutALogo();
};

void FirmendatenTest::writesOnlyWhatWasChanged() {
    WorkingOffice office;
    const Firmendaten bisher = Laden_Firmendaten();
    Firmendaten daten = bisher;
    daten.Felder["anschrift1"] = "O'Brien & Söhne";
    daten.Absender_gesperrt = true;
    office.run("Update Firmendaten set ort='Bremen'"); // by a colleague
    office.run("Update db_version set anschrift='Bahnhof 1'");
    speichern_Firmendaten(daten, bisher);
    QCOMPARE(office.rows("Select anschrift1,ort,email from Firmendaten"), "O'Brien & Söhne|Bremen|/");
    QCOMPARE(office.rows("Select anschrift,sperre_adresse from db_version"), "Bahnhof 1|1/");
    QVERIFY(arbeitsdatenbank.Firmenkopf_Werte.sperre_Adresse);

    daten.Felder["anschrift1"] = "";
    speichern_Firmendaten(daten, Laden_Firmendaten());
    QCOMPARE(office.number("Select count(*) from Firmendaten where anschrift1 is Null"), 1);
}

void FirmendatenTest::storesTheLogo_data() {
    QTest::addColumn<QString>("datei");
    QTest::addColumn<QSize>("groesse");
    QTest::addColumn<int>("hoehe"); // proposed
    QTest::addColumn<int>("neue_Hoehe");
    QTest::addColumn<QString>("stand");
    QTest::newRow("same width") << "C:\\logo.jpg" << QSize(400, 200) << 1200 << 1200
                                << "_GS||_logo.jpg|0|2400|1200/_Produktkopf|0;10400||0|0|0/";
    QTest::newRow("wider") << "C:\\logo.jpg" << QSize(400, 200) << 1200 << 1400
                           << "_GS||_logo.jpg|0|2800|1400/_Produktkopf|0;10000||0|0|0/";
    QTest::newRow("no heading beside it")
        << "C:\\logo.jpg" << QSize(400, 200) << 1200 << 1400 << "_GS||_logo.jpg|0|2800|1400/";
    QTest::newRow("lies there already") << Vorlagen + "_neu.jpg" << QSize(300, 200) << 1600 << 1600
                                        << "_GS||_neu.jpg|0|2400|1600/_Produktkopf|0;10400||0|0|0/";
}

void FirmendatenTest::storesTheLogo() {
    WorkingOffice office;
    QFETCH(QString, datei);
    QFETCH(QSize, groesse);
    QFETCH(int, neue_Hoehe);
    QFETCH(QString, stand);
    office.run("Update frames set indenttop=0 where [name]='_GS'");
    if (stand.contains("_Produktkopf"))
        Ueberschrift_einfuegen();
    Bild_schreiben(datei, groesse);
    Firmendaten bisher = Laden_Firmendaten();
    bisher.Logo = Laden_Firmenlogo();
    Firmendaten daten = bisher;
    QVERIFY(Logo_ersetzen(*daten.Logo, datei));
    QTEST(daten.Logo->Hoehe, "hoehe");
    daten.Logo->Hoehe = neue_Hoehe;
    speichern_Firmendaten(daten, bisher);
    QCOMPARE(office.rows(Logostand), stand);

    // What was stored is the logo now, and storing it again takes nothing from the heading beside it.
    const Firmenlogo logo = Laden_Firmenlogo();
    QCOMPARE(logo.Hoehe, neue_Hoehe);
    QCOMPARE(files::readBytes(logo.Datei), files::readBytes(datei));
    QCOMPARE(arbeitsdatenbank.Firmenkopf_Werte.Brieflogo, logo.Datei);
    QCOMPARE(office.rows("Select Brieflogo from db_version"), logo.Datei + "/");
    speichern_Firmendaten(daten, bisher);
    QCOMPARE(office.rows(Logostand), stand);
    QCOMPARE(office.dialogs.asked(), QStringList());
}

void FirmendatenTest::takesOnlyJpegs() {
    WorkingOffice office;
    Bild_schreiben("C:\\bild.jpg", {400, 200}, "PNG");
    files::writeBytes("C:\\halb.jpg", "\xFF\xD8\xFF\xC0");
    const Firmenlogo bisher = Laden_Firmenlogo();
    for (const QString datei : {"C:\\bild.jpg", "C:\\halb.jpg"}) {
        Firmenlogo logo = bisher;
        QVERIFY(!Logo_ersetzen(logo, datei));
        QVERIFY(logo == bisher);
        QCOMPARE(office.dialogs.asked(),
                 QStringList("Kein korrektes JPEG-Format " + datei
                             + "\rDas bisherige Logo bleibt. Bitte speichern Sie das neue zuerst als JPEG."));
    }
}

void FirmendatenTest::storesNothingByHalves() {
    WorkingOffice office;
    Bild_schreiben("C:\\logo.jpg", {400, 200});
    Firmendaten bisher = Laden_Firmendaten();
    bisher.Logo = Laden_Firmenlogo();
    Firmendaten daten = bisher;
    daten.Felder["ort"] = "Bremen";
    QVERIFY(Logo_ersetzen(*daten.Logo, "C:\\logo.jpg"));
    QString vorher = office.rows(Logostand);
    const auto bleibt = [&] {
        QVERIFY_THROWS_EXCEPTION(Error, speichern_Firmendaten(daten, bisher));
        QCOMPARE(office.rows(Logostand), vorher);
        QCOMPARE(office.rows("Select ort from Firmendaten"), "/");
        QVERIFY(!arbeitsdatenbank.Firmenkopf_Werte.Brieflogo.endsWith("logo.jpg"));
    };
    daten.Logo->Hoehe = 0;
    bleibt();
    daten.Logo->Hoehe = 9000; // 18000 wide
    bleibt();
    // The old logo is still there.
    QVERIFY(files::readBytes(Vorlagen + "_logo.jpg") != files::readBytes("C:\\logo.jpg"));
    daten.Logo->Hoehe = 1200;
    files::remove("C:\\logo.jpg");
    bleibt();
    // Another height for a picture that a colleague has replaced
    daten.Logo = bisher.Logo;
    daten.Logo->Hoehe = 900;
    office.run("Update frames set Datasource='_neu.jpg' where [name]='_GS'");
    vorher = office.rows(Logostand);
    bleibt();
}

void FirmendatenTest::reportsATemplateWithoutALogo() {
    WorkingOffice office;
    office.run("Update frames set Datasource='_weg.jpg' where [name]='_GS'");
    const Firmenlogo logo = Laden_Firmenlogo();
    QCOMPARE(logo.Verhaeltnis, 0);
    QCOMPARE(logo.Breite(), 2400);
    QCOMPARE(office.dialogs.asked(),
             QStringList("Firmenlogo '" + Vorlagen
                         + "_weg.jpg' nicht gefunden!\rÜberprüfen Sie die Pfadeinstellung!"));

    Ueberschrift_einfuegen();
    office.run("Update frames set Dataformat='0' where [name]='_Produktkopf'");
    QVERIFY_THROWS_EXCEPTION(Error, Laden_Firmenlogo());
}

REGISTER_TEST(FirmendatenTest)
#include "FirmendatenTest.moc"
