#include "printwindow/Vorgang_VSPreview.h"

#include "Druckbelege.h"
#include "PageTexts.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "platform/grid/Grid.h"
#include "printwindow/Ausgabe_Vorgang.h"
#include "printwindow/Druckabfragen.h"
#include "printwindow/PDF_Name.h"

#include <QTabBar>

class Vorgang_VSPreviewTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void savesPdfFilesSafely();
    void proposesNamesThatFilesCanHave();
    void endsFailedJobs();
    void printsTheChosenColumns();
    void printsAgainInTheChangedLayout();
    void showsWhatWasStoredMeanwhile();
    void choosesPaperAndPrinterByLayout();
};

static Vorgang_VSPreview* Vorschau(const Druckauftrag& auftrag) {
    auto* fenster = new Vorgang_VSPreview;
    fenster->Drucken_Vorgang(auftrag);
    return fenster;
}

void Vorgang_VSPreviewTest::savesPdfFilesSafely() {
    Druckbelege buero;
    Window* fenster = Vorschau({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}});
    auto* pdf = findControl<PictureButton>(fenster, "cmd1", 4);
    const QString datei = "C:\\PDF\\Rechnung.pdf";

    buero.dialogs.answerPath("");
    pdf->click();
    QCOMPARE(buero.dialogs.asked(), QStringList{"Als PDF speichern"});

    buero.dialogs.answerPath(datei);
    pdf->click();
    QCOMPARE(buero.dialogs.asked(),
             QStringList({"Als PDF speichern", files::real(datei) + "\rwurde erzeugt"}));
    QVERIFY(files::readBytes(datei).startsWith("%PDF"));

    files::write(datei, "alt");
    const QString frage = "Datei existiert bereits, überschreiben ?";
    buero.dialogs.answerPath(datei);
    buero.dialogs.answer(Answer::No);
    pdf->click();
    QCOMPARE(buero.dialogs.asked(), QStringList({"Als PDF speichern", frage}));
    QCOMPARE(files::read(datei), "alt");

    buero.dialogs.answerPath(datei);
    buero.dialogs.answer(Answer::Yes);
    pdf->click();
    QCOMPARE(buero.dialogs.asked(),
             QStringList({"Als PDF speichern", frage, files::real(datei) + "\rwurde erzeugt"}));
    QVERIFY(files::readBytes(datei).startsWith("%PDF"));

    buero.dialogs.answerPath("C:\\gibtesnicht\\Rechnung.pdf");
    pdf->click();
    const QStringList gefragt = buero.dialogs.asked();
    QCOMPARE(gefragt.size(), 2);
    QVERIFY2(!gefragt[1].contains("wurde erzeugt"), qPrintable(gefragt[1]));
    fenster->unload();
}

void Vorgang_VSPreviewTest::proposesNamesThatFilesCanHave() {
    Druckbelege buero;
    Nummer_Angebot.setFormatstring("000/jj");
    Nummer_Rechnung.setFormatstring("0");
    QCOMPARE(PDF_Name({.Druckform = Beleg::Angebot, .ids = {buero.Auftrag, buero.Angebot}}),
             "AN_017-" + text::format(text::today(), u"yy") + "_Müller-Söhne");
    buero.run("Update Rechnung set Suchname=Null");
    QCOMPARE(PDF_Name({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}}), "R_1");
    buero.run("Update Rechnung set Vorgangstyp_id=2");
    QCOMPARE(PDF_Name({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}}), "G_1");
    Rechnung_stornieren(buero.Rechnung);
    QCOMPARE(PDF_Name({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}}), "G_1-Storno");
}

void Vorgang_VSPreviewTest::endsFailedJobs() {
    Druckbelege buero;
    const qint64 geloescht = 999;
    for (const bool vorschau : {true, false}) {
        QPointer<Vorgang_VSPreview> fenster = new Vorgang_VSPreview("Standard", 1, vorschau);
        QVERIFY_THROWS_EXCEPTION(
            Error, fenster->Drucken_Vorgang(
                       {.Druckform = Beleg::Angebot, .ids = {buero.Angebot, geloescht, buero.Angebot}}));
        QVERIFY(!QApplication::overrideCursor());
        if (vorschau) { // what there is can be looked at, no more
            QVERIFY(fenster->isVisible() && fenster->isEnabled());
            QVERIFY(!findControl<PictureButton>(fenster, "cmd1", 0)->isEnabled());
            QVERIFY(!findControl<PictureButton>(fenster, "cmd1", 4)->isEnabled());
            fenster->unload();
        }
        QTRY_VERIFY(!fenster);
    }
}

void Vorgang_VSPreviewTest::printsTheChosenColumns() {
    Druckbelege buero;
    Window* fenster = Vorschau({.Druckform = Beleg::Angebot, .ids = {buero.Angebot}});
    const auto spalten = [&] {
        findControl<PictureButton>(fenster, "cmd2", 1)->click();
        const auto* grid = findControl<Grid>(fenster, "Spaltengrid");
        QStringList alle;
        for (int zeile = 1; zeile <= grid->rowCount(); ++zeile)
            alle << (grid->isTicked(zeile, 0) ? "+" : "-") + grid->text(zeile, 0);
        return alle.join(u' ');
    };
    QCOMPARE(spalten(), "+Pos +Art.-Nr. +Bezeichnung +Menge -ME +VK/ME +Gesamt -L-Preis");
    findControl<Grid>(fenster, "Spaltengrid")->setTick(5, 0, true);
    findControl<QPushButton>(fenster, "Command1")->click();
    QVERIFY(findControl<PictureButton>(fenster, "cmd1", 4)->isEnabled());
    QCOMPARE(spalten(), "+Pos +Art.-Nr. +Bezeichnung +Menge +ME +VK/ME +Gesamt -L-Preis");
    fenster->unload();
}

void Vorgang_VSPreviewTest::printsAgainInTheChangedLayout() {
    Druckbelege buero;
    Window* fenster = Vorschau({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}});
    QWidget* seiten = findControl(fenster, "VSP");
    const QImage vorher = seiten->grab().toImage();
    QString karte;
    QTimer::singleShot(0, fenster, [&] {
        auto* layout = qobject_cast<Window*>(QApplication::activeModalWidget());
        const auto* karten = findControl<QTabBar>(layout, "TabStrip1");
        karte = karten->tabText(karten->currentIndex());
        findControl<NumberBox>(layout, "Tx_Einzug", 1)->setText("3");
        findControl<QPushButton>(layout, "Command1")->click();
        layout->unload();
    });
    findControl<PictureButton>(fenster, "cmd2", 0)->click();
    QCOMPARE(karte, "Rechnung");
    QVERIFY(seiten->grab().toImage() != vorher);
    fenster->unload();
}

void Vorgang_VSPreviewTest::showsWhatWasStoredMeanwhile() {
    Druckbelege buero;
    buero.run("Insert into Rechnung (Nummer,Adressen_id,Vorgang_id,Vorgangstyp_id,VK_brutto) values (7,2,"
              + QString::number(buero.Auftrag) + ",3,'100')"); // a down payment
    Window* fenster = Vorschau({.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}});
    QVERIFY(QTest::qWaitForWindowActive(fenster));
    QWidget* seiten = findControl(fenster, "VSP");
    const QImage vorher = seiten->grab().toImage();
    Window kunden("Kunden");
    kunden.open();
    QVERIFY(QTest::qWaitForWindowActive(&kunden));
    buero.run("Update Adressen set Strasse='Neue Gasse 7'");
    buero.run("Update Nummern set RFormat='R-0000'");
    fenster->activateWindow();
    QTRY_VERIFY(seiten->grab().toImage() != vorher);
    QCOMPARE(Nummer_Rechnung.Formatstring(), "R-0000");

    auto* pdf = findControl<PictureButton>(fenster, "cmd1", 4);
    for (const char* aenderung :
         {"Adressen set Strasse='Alte Gasse 7'", "Rechnung set Datum_Storno=#01/01/2026# where Nummer=7"}) {
        buero.run(QString("Update ") + aenderung); // by a colleague, while it stays in front
        pdf->click();
        QCOMPARE(buero.dialogs.asked(),
                 QStringList{"Was hier gedruckt wird, wurde inzwischen geändert.\r"
                             "Bitte sehen Sie die neuen Seiten durch und geben Sie sie dann "
                             "noch einmal aus."});
    }
    buero.dialogs.answerPath("");
    pdf->click();
    QCOMPARE(buero.dialogs.asked(), QStringList{"Als PDF speichern"});
    fenster->unload();
}

/// The office's own letterhead on the standard printer, printed paper in another one.
void Vorgang_VSPreviewTest::choosesPaperAndPrinterByLayout() {
    Druckbelege buero;
    const Druckauftrag auftrag{.Druckform = Beleg::Rechnung, .ids = {buero.Rechnung}};
    for (const QString layout : {"Standard", "Vordruck", "Spezial"}) {
        INI_Schreiben(layout == "Standard" ? "Drucklayout" : layout, "Druckername", "Drucker " + layout);
        cl_PrintV druck(layout);
        Ausgabe_Vorgang(druck, auftrag, Positionsfelder(Beleg::Rechnung, 1, true));
        QCOMPARE(pageTexts(druck).first().contains("Musterbank"), layout == "Standard");

        // No test has a printer; the message names the one that was asked for.
        QString meldung;
        try {
            (new Vorgang_VSPreview(layout, 1, false))->Drucken_Vorgang(auftrag);
        } catch (const Error& fehler) {
            meldung = fehler.text();
        }
        QCOMPARE(meldung, layout == "Standard"
                              ? noPrinter()
                              : "Den Drucker „Drucker " + layout + "“ gibt es auf diesem Rechner nicht.");
    }
}

REGISTER_TEST(Vorgang_VSPreviewTest)
#include "Vorgang_VSPreviewTest.moc"
