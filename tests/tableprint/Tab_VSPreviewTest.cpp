#include "tableprint/Tab_VSPreview.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/print/PrintPreview.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"

class Tab_VSPreviewTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void printsAllRowsUnderTheirHeadings();
    void keepsWideTablesOnThePage();
    void keepsWidthsThatTheUserChose();
    void printsTheChosenColumns();
    void leavesNoHiddenWindowBehind();
};

static cFeldliste Felder(double breite) {
    return {cFeld::Versteckt("ID"),
            {.Feldname = "Nummer", .Header = "Nr.", .width = breite},
            {.Feldname = "Name", .Header = "Name", .width = breite},
            {.Feldname = "Ort", .Header = "Ort", .width = breite}};
}

/// The texts of a page with their left ends.
static QList<std::pair<QString, double>> texte(const PrintDocument& druck, int seite) {
    static const QRegularExpression muster("^text ([\\d.]+),[\\d.]+ \"(.*)\"");
    QList<std::pair<QString, double>> texte;
    for (const QString& schritt : druck.steps(seite))
        if (const auto fund = muster.match(schritt); fund.hasMatch())
            texte << std::pair(fund.captured(2), fund.captured(1).toDouble());
    return texte;
}
static QString seite(const PrintDocument& druck, int nummer) {
    QStringList worte;
    for (const auto& [text, links] : texte(druck, nummer))
        worte << text;
    return worte.join(u' ');
}

void Tab_VSPreviewTest::printsAllRowsUnderTheirHeadings() {
    text::fixNow(text::dateTime(2026, 5, 17));
    Drucktabelle tabelle;
    tabelle.felder = Felder(2000);
    for (int i = 1; i <= 120; ++i)
        tabelle.Zeilen << QStringList{"", QString::number(i), QString("Kunde|%1#").arg(i), "Köln"};
    tabelle.Zeilen[59][2] = QStringList(150, "Zeile").join(u'\r'); // higher than a page
    cl_Seitendruck druck;
    druck.FGTabellendruck(tabelle);
    text::fixNow({});

    QString alles;
    for (int i = 1; i <= druck.pageCount(); ++i) {
        const QString text = seite(druck, i);
        QVERIFY2(text.startsWith("Nr. Name Ort "), qPrintable(text));
        QVERIFY2(text.endsWith(QString(" Stand: 17.05.2026 Seite: %1").arg(i)), qPrintable(text));
        alles += text + " ";
    }
    QVERIFY(druck.pageCount() > 3);
    for (int i = 1; i <= 120; ++i)
        if (i != 60)
            QCOMPARE(alles.count(QString(" %1 Kunde|%1# Köln ").arg(i)), 1);
    QCOMPARE(alles.count("Zeile"), 150);

    tabelle.Zeilen.clear();
    druck.FGTabellendruck(tabelle);
    QCOMPARE(druck.pageCount(), 1);
    QVERIFY(seite(druck, 1).startsWith("Stand: "));
}

void Tab_VSPreviewTest::keepsWideTablesOnThePage() {
    Drucktabelle tabelle;
    tabelle.felder = Felder(9000);
    tabelle.Zeilen = {{"", "1", "Rheinische Werkstätten", "Köln"}};
    cl_Seitendruck druck;
    druck.FGTabellendruck(tabelle);
    const auto alle = texte(druck, 1);
    QCOMPARE(seite(druck, 1).section(u' ', 0, 6), "Nr. Name Ort 1 Rheinische Werkstätten Köln");
    for (const auto& [text, links] : alle)
        QVERIFY2(links < druck.pageWidth() - druck.Layout.PageMarginright - 300, qPrintable(text));
}

void Tab_VSPreviewTest::keepsWidthsThatTheUserChose() {
    const auto breite = [](const Drucktabelle& tabelle, const QString& von, const QString& bis) {
        cl_Seitendruck druck;
        druck.FGTabellendruck(tabelle);
        const auto alle = texte(druck, 1);
        const auto links = [&](const QString& titel) {
            return std::ranges::find(alle, titel, &std::pair<QString, double>::first)->second;
        };
        return (bis.isEmpty() ? druck.pageWidth() - druck.Layout.PageMarginright : links(bis)) - links(von);
    };
    Drucktabelle tabelle;
    tabelle.felder = Felder(5000);
    tabelle.felder["Ort"].Druckbreite = 4000;
    tabelle.Zeilen = {{"", "1", "Rheinische Werkstätten für Heizungsbau und Sanitärtechnik", "Köln"}};
    QVERIFY(std::abs(breite(tabelle, "Ort", "") - 4000) < 200);

    // The longest words of all others together fill the page.
    tabelle.felder.clear();
    for (const auto& [name, spaltenbreite] : {std::pair("Suchname", 2000.0),
                                              {"Kunde", 2700.0},
                                              {"Anschrift", 2250.0},
                                              {"Telefon", 1550.0},
                                              {"EMail", 3250.0}})
        tabelle.felder << cFeld{
            .Feldname = name, .Header = name, .width = spaltenbreite, .VarCol = spaltenbreite > 1600};
    tabelle.felder["Telefon"].Druckbreite = 2500;
    tabelle.Zeilen = {{"Sanitärgroßhandlung", "Wohnungsbaugenossenschaft", "Bürgermeister-Schmidt-Straße",
                       "0221/4711", "buchhaltung@wohnungsbau-koeln-rodenkirchen.example"}};
    const double telefon = breite(tabelle, "Telefon", "EMail"), email = breite(tabelle, "EMail", "");
    QVERIFY2(std::abs(telefon - 2500) < 200, qPrintable(QString::number(telefon)));
    QVERIFY2(email > 1800, qPrintable(QString::number(email))); // about 60 % of its own
}

/// A list of 200 customers on the screen.
struct Liste : WorkingOffice {
    Liste() {
        for (int i = 1; i <= 200; ++i)
            run(QString("Insert into Adressen (Nummer,Suchname,Ort) values (%1,'Lindt','Köln')").arg(i));
        anzeige.felder["Name"].SQLTerm = "Suchname";
        anzeige.fg_show(&grid, " from Adressen order by Nummer");
    }
    Grid grid;
    cl_flexgrid anzeige{{{.Feldname = "Nummer", .Header = "Nr."}, {.Feldname = "Name"}, {.Feldname = "Ort"}}};
};

void Tab_VSPreviewTest::printsTheChosenColumns() {
    Liste liste;
    const QPointer fenster = new Tab_VSPreview;
    fenster->Drucken_Tabelle(liste.anzeige);
    auto* vorschau = findControl<PrintPreview>(fenster, "VSP");
    vorschau->setPage(2);
    findControl<QPushButton>(fenster, "cmd2", 1)->click();
    auto* spalten = findControl<Grid>(fenster, "Spaltengrid");
    QCOMPARE(spalten->shown(2, 0), "Name");
    spalten->setTick(2, 0, false);
    QCOMPARE(findControl<ComboBox>(fenster, "Cb_drucker")->currentText(), "Standard");
    findControl<QPushButton>(fenster, "Command1")->click();
    QVERIFY(findControl(fenster, "Pic_rand")->isHidden());
    QCOMPARE(findControl<TextBox>(fenster, "tx_snum")->text(), QString::number(vorschau->page()));

    liste.anzeige.fg_Layoutrefresh();
    QVERIFY(!liste.grid.columns()[2].hidden);
    cl_Seitendruck druck;
    druck.FGTabellendruck(Drucktabelle(liste.anzeige));
    QVERIFY(seite(druck, 1).startsWith("Nr. Ort 1 Köln 2 "));
    fenster->unload();
}

void Tab_VSPreviewTest::leavesNoHiddenWindowBehind() {
    if (!defaultPrinter().isEmpty())
        QSKIP("This would print");
    Liste liste;
    const QPointer fenster = new Tab_VSPreview(false);
    QVERIFY_THROWS_EXCEPTION(Error, fenster->Drucken_Tabelle(liste.anzeige));
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(!fenster);
}

REGISTER_TEST(Tab_VSPreviewTest)
#include "Tab_VSPreviewTest.moc"
