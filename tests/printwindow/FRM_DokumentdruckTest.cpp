#include "printwindow/FRM_Dokumentdruck.h"

#include "Druckbelege.h"
#include "GridText.h"
#include "platform/files/Paths.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "printwindow/Druckbedenken.h"
#include "printwindow/Vorgang_VSPreview.h"
#include "shell/Einstellungen.h"

class FRM_DokumentdruckTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void asksForWhatIsMissing();
    void showsWhatIsTickedOnce();
    void asksOnceBeforeGapsGoOnPaper();
    void asksBeforeItRemindsOfWhatIsPaid();
    void takesWholeCopies();
    void raisesTheDunningLevel_data();
    void raisesTheDunningLevel();
    void raisesItForPrintedLettersOnly();
};

static void ankreuzen(const QWidget& rahmen, const QList<int>& ausgaben) {
    for (const int i : {0, 2, 3})
        findControl<QAbstractButton>(&rahmen, "Chk_druck", i)->setChecked(ausgaben.contains(i));
}

static QList<QWidget*> Vorschaufenster() {
    QList<QWidget*> offene;
    for (QWidget* fenster : QApplication::topLevelWidgets())
        if (fenster->isVisible() && qobject_cast<Vorgang_VSPreview*>(fenster))
            offene << fenster;
    return offene;
}

void FRM_DokumentdruckTest::asksForWhatIsMissing() {
    Druckbelege buero;
    FRM_Dokumentdruck rahmen;
    const Druckauftrag angebot{.Druckform = Beleg::Angebot, .ids = {buero.Angebot}};
    rahmen.Laden(Beleg::Angebot);
    QCOMPARE(findControl<QAbstractButton>(&rahmen, "Chk_druck", 3)->nextInFocusChain()->objectName(),
             "Grid_Kopien");
    QVERIFY(!rahmen.Drucken_Dokumente(angebot, true));
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Bitte Druckausgabe angeben !\rKreuzen Sie oben an, was gedruckt werden soll."});

    ankreuzen(rahmen, {2});
    QVERIFY(!rahmen.Drucken_Dokumente({.Druckform = Beleg::Angebot}, true));
    QCOMPARE(buero.dialogs.asked(), QStringList{"Bitte Druckvorgänge auswählen !"});

    // Without a printer the job fails and leaves no hidden window behind.
    QVERIFY_THROWS_EXCEPTION(Error, rahmen.Drucken_Dokumente(angebot, false));
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    for (const QWidget* fenster : QApplication::topLevelWidgets())
        QVERIFY(!qobject_cast<const Vorgang_VSPreview*>(fenster));
}

void FRM_DokumentdruckTest::showsWhatIsTickedOnce() {
    Druckbelege buero;
    const Druckauftrag angebot{.Druckform = Beleg::Angebot, .ids = {buero.Angebot}};
    {
        FRM_Dokumentdruck rahmen;
        rahmen.Laden(Beleg::Angebot);
        auto* kopien = findControl<Grid>(&rahmen, "Grid_Kopien");
        QCOMPARE(rowTexts(*kopien, 1), QStringList({"1", "Standard"}));
        kopien->setText(2, 0, "2");

        ankreuzen(rahmen, {0, 2, 3}); // the letter goes with both of them
        QVERIFY(rahmen.Drucken_Dokumente(angebot, true));
        QCOMPARE(Vorschaufenster().size(), 2);
        ankreuzen(rahmen, {0});
        QVERIFY(rahmen.Drucken_Dokumente(angebot, true));
        QCOMPARE(Vorschaufenster().size(), 1);

        for (const int zeile : {1, 2})
            kopien->setText(zeile, 0, "0");
        QVERIFY(!rahmen.Drucken_Dokumente(angebot, true));
        QCOMPARE(buero.dialogs.asked(), QStringList{"Bitte Anzahl der Exemplare angeben !"});
        kopien->setText(1, 0, "1");
        QVERIFY(rahmen.Drucken_Dokumente(angebot, true));

        rahmen.Laden(Beleg::Mahnung); // no choice holds for the next document
        QCOMPARE(rowTexts(*kopien, 2), QStringList({"0", "Vordruck"}));
        QVERIFY(!rahmen.Drucken_Dokumente({.Druckform = Beleg::Mahnung, .ids = {buero.Mahnung}}, true));
    }
    QCOMPARE(Vorschaufenster().size(), 0); // they go with the window that opened them
}

void FRM_DokumentdruckTest::asksOnceBeforeGapsGoOnPaper() {
    Druckbelege buero;
    buero.run("Update Vorgang_pos set Kurztext='!!! nicht gefunden !!!' where Matchcode='WT150'");
    QFile::remove(files::real(Laden_Drucklayout().FormLayout));
    einstellungen.Textdateien["nachAngebot"] = "Gruss.rtf";
    const auto zurueck = qScopeGuard([] { einstellungen.Textdateien.clear(); });
    const Druckauftrag angebot{.Druckform = Beleg::Angebot, .ids = {buero.Angebot}};
    const QString frage = "Das Briefpapier fehlt: C:\\Druckvorlagen\\Briefpapier.flt\r"
                          "Der Text fehlt: C:\\Druckvorlagen\\Gruss.rtf\r"
                          "Artikel WT150: !!! nicht gefunden !!!\r\rTrotzdem drucken ?";
    FRM_Dokumentdruck rahmen;
    rahmen.Laden(Beleg::Angebot);
    findControl<Grid>(&rahmen, "Grid_Kopien")->setText(2, 0, "1");
    ankreuzen(rahmen, {2, 3});
    buero.dialogs.answer(Answer::No);
    QVERIFY(!rahmen.Drucken_Dokumente(angebot, false));
    QCOMPARE(buero.dialogs.asked(), QStringList{frage});

    ankreuzen(rahmen, {2});
    QVERIFY(rahmen.Drucken_Dokumente(angebot, true));
    QVERIFY(buero.dialogs.asked().isEmpty()); // only looked at
    const auto speichern = [&] {
        findControl<QAbstractButton>(Vorschaufenster()[0], "cmd1", 4)->click();
        return buero.dialogs.asked();
    };
    buero.dialogs.answer(Answer::No);
    QCOMPARE(speichern(), QStringList{frage});
    buero.dialogs.answer(Answer::Yes);
    for (int i = 0; i < 2; ++i)
        buero.dialogs.answerPath("");
    QCOMPARE(speichern(), QStringList({frage, "Als PDF speichern"}));
    QCOMPARE(speichern(), QStringList{"Als PDF speichern"});
    einstellungen.Textdateien.clear();
    QFile::remove(files::real(INI_Datei));
    buero.dialogs.answer(Answer::No);
    QCOMPARE(speichern(),
             QStringList{"Die Datei mit den Seitenlayouts fehlt: " + INI_Datei + "\r\rTrotzdem drucken ?"});
}

void FRM_DokumentdruckTest::asksBeforeItRemindsOfWhatIsPaid() {
    Druckbelege buero;
    const auto bedenken = [&](const QString& offen) {
        buero.run("Update Rechnung set Brutto_offen='" + offen + "'");
        return Druckbedenken("Standard", {.Druckform = Beleg::Mahnung, .ids = {buero.Mahnung}}).join(u'|');
    };
    QCOMPARE(bedenken("117748") + bedenken("17748"),
             "Rechnung 000001: offen sind jetzt 177,48 statt 1.177,48 EUR");
    buero.run("Update Rechnung set Adressen_id=Adressen_id+1"); // it had the wrong customer
    QCOMPARE(bedenken("117748"), "Rechnung 000001: offen sind jetzt 0,00 statt 1.177,48 EUR");
}

void FRM_DokumentdruckTest::takesWholeCopies() {
    Druckbelege buero;
    FRM_Dokumentdruck rahmen;
    auto* kopien = findControl<Grid>(&rahmen, "Grid_Kopien");
    rahmen.show();
    QVERIFY(QTest::qWaitForWindowActive(&rahmen));
    const auto eingeben = [&](const QString& text) {
        kopien->edit(1, 0);
        QTest::keyClicks(QApplication::focusWidget(), text);
        kopien->finishEdit();
        return kopien->text(1, 0);
    };
    QCOMPARE(eingeben("12"), "12");
    QCOMPARE(eingeben("2,5"), "12");
    QVERIFY(buero.dialogs.asked().value(0).contains("2,5"));
}

void FRM_DokumentdruckTest::raisesTheDunningLevel_data() {
    QTest::addColumn<QList<int>>("ausgaben");
    QTest::addColumn<int>("vorher");
    QTest::addColumn<int>("nachher");
    QTest::newRow("raised") << QList<int>{3} << 1 << 2;
    QTest::newRow("to the highest") << QList<int>{2, 3} << 3 << 4;
    QTest::newRow("no further") << QList<int>{3} << 4 << 4;
    QTest::newRow("not asked for") << QList<int>{0, 2} << 1 << 1;
}

void FRM_DokumentdruckTest::raisesTheDunningLevel() {
    QFETCH(QList<int>, ausgaben);
    QFETCH(int, vorher);
    QFETCH(int, nachher);
    Druckbelege buero;
    for (const char* tabelle : {"Mahnung_pos", "Rechnung"})
        buero.run(QString("Update %1 set Mahnstufe=%2").arg(tabelle).arg(vorher));
    FRM_Dokumentdruck rahmen;
    rahmen.Laden(Beleg::Mahnung);
    ankreuzen(rahmen, ausgaben);
    QVERIFY(rahmen.Drucken_Dokumente({.Druckform = Beleg::Mahnung, .ids = {buero.Mahnung}}, true));
    const auto stufe = [&] {
        return buero.number("Select Mahnstufe from Rechnung where Rechnung_id="
                            + QString::number(buero.Rechnung));
    };
    QCOMPARE(stufe(), vorher); // only looked at
    const auto speichern = [&](const QString& datei) {
        for (QWidget* fenster : Vorschaufenster()) {
            buero.dialogs.answerPath("C:\\PDF\\" + fenster->windowTitle() + datei);
            for (int fragen = 0; fragen < 2; ++fragen) // it was credited; the file exists
                buero.dialogs.answer(Answer::Yes);
            findControl<QAbstractButton>(fenster, "cmd1", 4)->click();
        }
    };
    speichern("1.pdf");
    QCOMPARE(stufe(), nachher);
    QCOMPARE(buero.number("Select count(*) from Rechnung where Mahnstufe<>" + QString::number(vorher)),
             nachher == vorher ? 0 : 1);
    buero.run("Update Rechnung set Mahnstufe=0"); // it was paid meanwhile
    speichern("2.pdf");
    QCOMPARE(stufe(), 0);
}

void FRM_DokumentdruckTest::raisesItForPrintedLettersOnly() {
    Druckbelege buero;
    const auto zweite = Neuer_Vorgang(Beleg::Mahnung, 2);
    zweite->Gemahnte.einfuegen(0, {.typ = Postyp::Position, .Faellig = 1, .Rechnung_id = buero.Gutschrift});
    zweite->speichern();
    struct Vorschau : Vorgang_VSPreview {
        using Vorgang_VSPreview::printed;
    } vorschau;
    vorschau.Drucken_Vorgang(
        {.Druckform = Beleg::Mahnung, .ids = {buero.Mahnung, zweite->id_Vorgang}, .mitErhoehung = true});
    buero.run("Update Rechnung set Mahnstufe=0");
    vorschau.printed(2, 2);
    QCOMPARE(buero.rows("Select Mahnstufe from Rechnung order by Rechnung_id"), "0/1/");
}

REGISTER_TEST(FRM_DokumentdruckTest)
#include "FRM_DokumentdruckTest.moc"
