#include "exchange/Excel.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"

#include <QProcess>

#include <clocale>

class ExcelTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void keepsNumbersAndDates();
    void asksBeforeItReplaces();
};

static QString Teil(const QString& datei, const QString& teil) {
    QProcess unzip;
    unzip.start("unzip", {"-p", files::real(datei), teil});
    unzip.waitForFinished();
    return QString::fromUtf8(unzip.readAllStandardOutput());
}

void ExcelTest::keepsNumbersAndDates() {
    QCOMPARE(setlocale(LC_TIME, nullptr), "de_DE.UTF-8"); // C writes a point anyway
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Kurztext,VK_Liste,Stufe,Datum_Stand,Einheit) values "
               "('007','=1+1',123456,102,'24.12.2025','3.4.')");
    Grid grid;
    cl_flexgrid liste(cFeldliste{
        cFeld::Versteckt("ID", "Artikel_id"),
        {"Matchcode", "Matchcode", "Nummer"},
        {"Kurztext"},
        {"VK", "VK_Liste", "Preis", 1200, "#,##0.00", 100},
        {"Stufe", "Stufe", "Stufe", 600, "\\S000"},
        {"Stand", "Datum_Stand", "Stand", 1000, "dd.mm.yyyy"},
        {"Einheit"},
    });
    liste.fg_show(&grid, "from Artikel");
    QVERIFY(Export_Excel(grid, "C:\\Artikel.xls"));
    const QString blatt = Teil("C:\\Artikel.xlsx", "xl/worksheets/sheet1.xml");
    QString zellen;
    const QRegularExpression zelle("<c r=\"([A-Z]\\d)\"[^>]*>(?:<v>|<is><t[^>]*>)([^<]*)");
    for (auto treffer = zelle.globalMatch(blatt); treffer.hasNext();) {
        const QRegularExpressionMatch eine = treffer.next();
        zellen += eine.captured(1) + u'=' + eine.captured(2) + (eine.captured().contains("<t") ? "\"|" : "|");
    }
    QCOMPARE(zellen, "A1=Nummer\"|B1=Kurztext\"|C1=Preis\"|D1=Stufe\"|E1=Stand\"|F1=Einheit\"|"
                     "A2=007\"|B2==1+1\"|C2=1234.56|D2=102|E2=46015|F2=3.4.\"|");
    QVERIFY(blatt.contains("state=\"frozen\""));
    const QString formate = Teil("C:\\Artikel.xlsx", "xl/styles.xml");
    for (const char* format : {"\\S000", "dd.mm.yyyy"})
        QVERIFY(formate.contains("formatCode=\"" + QString(format) + '"'));
}

void ExcelTest::asksBeforeItReplaces() {
    TestOffice office;
    Grid grid;
    grid.setColumns({{.key = "A"}});
    files::writeBytes("C:\\L.xlsx", "alt");
    office.dialogs.answer(Answer::No);
    QVERIFY(!Export_Excel(grid, "C:\\L"));
    QCOMPARE(files::readBytes("C:\\L.xlsx"), "alt");
    QVERIFY(!Export_Excel(grid, "C:\\fehlt\\L"));
    const QStringList gefragt = office.dialogs.asked();
    QCOMPARE(gefragt[0], "Das File 'C:\\L.xlsx' existiert bereits.\nSoll das File überschrieben werden ?");
    QVERIFY(gefragt[1].startsWith("Kann nicht speichern.\n"));
    QVERIFY(Export_Excel(grid, "Umsatz"));
    QCOMPARE(office.dialogs.asked().last(), files::real("Umsatz.xlsx") + "\rwurde erzeugt");
}

REGISTER_TEST(ExcelTest)
#include "ExcelTest.moc"
