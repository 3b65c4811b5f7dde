#include "layoutwindows/frm_Formeditor.h"

#include "Test.h"
#include "TestOffice.h"
#include "layoutwindows/Briefpapieransicht.h"
#include "layoutwindows/frm_Formeditor_frames.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"

#include <QMenu>

class frm_FormeditorTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void leavesFilesAsTheyAre();
    void dragsItems();
    void movesItemsByKeys();
    void closesOnlyAfterASaveThatSucceeded();
    void asksBeforeChangesAreDropped();
    void asksBeforeAColleaguesWorkIsReplaced();
    void editedTextsStayWhereTheyAre();
    void placesNewLogos();
    void keepsPicturesInProportion();
    void offersToClearFurtherPages();
};

static const QString Datei = "C:\\Brief.flt";

namespace {

struct Editor {
    explicit Editor(const QString& datei = Datei) : fenster(new frm_Formeditor(Drucklayout(), datei)) {
        fenster->resize(900, 800);
        fenster->show();
        ansicht = findControl<Briefpapieransicht>(fenster, "VSPrinter1");
    }
    QPoint ort(double x, double y) const { return ansicht->fromPage({x, y}); }
    void maus(void (*ereignis)(QWidget*, Qt::MouseButton, Qt::KeyboardModifiers, QPoint, int),
              Qt::MouseButton knopf, const QPoint& ort) const {
        ereignis(ansicht->viewport(), knopf, {}, ort, -1);
    }
    /// What the popup menu offers.
    QStringList menue() const {
        QStringList eintraege;
        for (const QAction* eintrag : fenster->findChild<QMenu*>("popupmenu1")->actions())
            if (eintrag->isVisible())
                eintraege << eintrag->text();
        return eintraege;
    }
    void waehlen(const QString& befehl) const {
        for (QAction* eintrag : fenster->findChildren<QAction*>())
            if (eintrag->text() == befehl)
                eintrag->trigger();
    }

    QPointer<frm_Formeditor> fenster;
    Briefpapieransicht* ansicht;
};

void ok(frm_Formeditor_frames&& dialog, const char* knopf) {
    findControl<QPushButton>(&dialog, knopf)->click();
}

} // namespace

void frm_FormeditorTest::leavesFilesAsTheyAre() {
    TestOffice office;
    const QString inhalt = "T  567    8750   233    8750   {\\rtf1\\ansi  \\b Alt \\b0 }\r\n"
                           "B  1      2      101    99999  C:\\fort.jpg\r\n"
                           "L  123    456    789    1011   \r\n"
                           "D  0      1999   11906  1999   \r\n";
    files::write(Datei, inhalt);
    Editor editor;
    QCOMPARE(office.dialogs.asked(), QStringList{"Datei:C:\\fort.jpg\rkonnte nicht gefunden werden!"});
    QCOMPARE(editor.fenster->windowTitle(), "Briefpapier - Editor (C:\\Brief.flt)");

    Briefpapierblatt blatt({}, {11906, 16838});
    blatt.beginnen(datei_laden(Datei));
    using E = Blattelement;
    ok(frm_y(blatt, {E::Grenzlinie}, nullptr), "frm_y_cmdOK");
    ok(frm_logo(blatt, {E::Logo}, nullptr), "frm_logo_cmd_ok");
    ok(frm_eigenschaften(blatt, {E::Zeile}, nullptr), "frm_eigenschaften_ok");
    ok(frm_rtf(blatt, {E::Zeile}, nullptr), "frm_rtf_cmd_ok");
    QVERIFY(!blatt.geaendert());

    office.dialogs.answerPath(Datei);
    office.dialogs.answer(Answer::Yes);
    editor.waehlen("&Speichern");
    QCOMPARE(files::read(Datei), inhalt);
    QVERIFY(editor.fenster->unload()); // without a question
}

void frm_FormeditorTest::dragsItems() {
    TestOffice office;
    files::write(Datei, "L  2000   3000   1000   2000   \r\n");
    Editor editor;
    const auto* speichern = findControl(editor.fenster, "menue_cmd", 3);
    const QPoint logo = editor.ort(3000, 3500);
    const auto ziehen = [&](const QPoint& von, const QPoint& nach) {
        QTest::mouseMove(editor.ansicht->viewport(), von);
        editor.maus(&QTest::mousePress, Qt::LeftButton, von);
        QTest::mouseMove(editor.ansicht->viewport(), nach);
        editor.maus(&QTest::mouseRelease, Qt::LeftButton, nach);
    };
    ziehen(logo, editor.ort(5000, 6000));
    QVERIFY(speichern->isHidden()); // only after "Positionieren"

    QTest::mouseMove(editor.ansicht->viewport(), logo);
    editor.maus(&QTest::mousePress, Qt::RightButton, logo);
    editor.maus(&QTest::mouseRelease, Qt::RightButton, logo);
    QCOMPARE(editor.menue(), (QStringList{"&Positionieren", "&Löschen", "&Eigenschaften"}));
    editor.waehlen("&Positionieren");
    const QPoint ziel = editor.ort(5000, 6000);
    ziehen(logo, ziel);
    QVERIFY(!speichern->isHidden());
    office.dialogs.answerPath(Datei);
    office.dialogs.answer(Answer::Yes);
    editor.waehlen("&Speichern");
    QVERIFY(speichern->isHidden());
    const Logo_Typ abgelegt = datei_laden(Datei).Logos.first();
    const QPointF genau = editor.ansicht->toPage(ziel);
    QVERIFY(qAbs(abgelegt.Left - genau.x()) <= 0.5 && qAbs(abgelegt.Top - genau.y()) <= 0.5);
    QCOMPARE(abgelegt.Width, 2000);
    editor.fenster->unload();
}

void frm_FormeditorTest::movesItemsByKeys() {
    TestOffice office;
    Editor editor("");
    Drucklayout& layout = editor.fenster->Drucklayout_Werte;
    const int vorher = layout.NumMarginTop;
    editor.ansicht->setFocus();
    QTest::keyClick(editor.ansicht, Qt::Key_Tab); // the first item of an empty letterhead
    QVERIFY(editor.ansicht->Auswahl() == Blattelement{Blattelement::numMarginTop});
    const auto abwaerts_und = [&](Qt::Key taste) {
        editor.waehlen("&Positionieren");
        QTest::keyClick(editor.ansicht, Qt::Key_Down);
        QTest::keyClick(editor.ansicht, taste);
    };
    abwaerts_und(Qt::Key_Escape); // takes it back
    abwaerts_und(Qt::Key_Return);
    abwaerts_und(Qt::Key_Tab);
    QTest::keyClick(editor.ansicht, Qt::Key_Backtab);
    abwaerts_und(Qt::Key_Down);
    QCOMPARE(layout.NumMarginTop, vorher); // until it is saved
    office.dialogs.answerPath(Datei);
    editor.waehlen("&Speichern");
    QCOMPARE(layout.NumMarginTop, vorher + 4 * 57);
    editor.fenster->unload();
}

void frm_FormeditorTest::closesOnlyAfterASaveThatSucceeded() {
    TestOffice office;
    files::write(Datei, "L  2000   3000   1000   2000   \r\n");
    Editor editor;
    editor.ansicht->waehlen({Blattelement::Logo});
    editor.waehlen("&Löschen");
    const auto schliessen = [&](Answer antwort, const QString& pfad) {
        office.dialogs.answer(antwort);
        if (antwort == Answer::Yes)
            office.dialogs.answerPath(pfad);
        return editor.fenster->unload();
    };
    QVERIFY(!schliessen(Answer::Cancel, {}));
    QVERIFY(!schliessen(Answer::Yes, ""));
    office.dialogs.asked();
    QVERIFY(!schliessen(Answer::Yes, "C:\\keinOrdner\\a.flt"));
    QCOMPARE(office.dialogs.asked().size(), 3); // the last one says why
    QCOMPARE(editor.fenster->Edit_FormLayout, Datei);
    QVERIFY(!findControl(editor.fenster, "menue_cmd", 3)->isHidden());
    QVERIFY(schliessen(Answer::Yes, "C:\\neu.flt"));
    QCOMPARE(editor.fenster->Edit_FormLayout, "C:\\neu.flt");
}

void frm_FormeditorTest::asksBeforeChangesAreDropped() {
    TestOffice office;
    files::write(Datei, "L  2000   3000   1000   2000   \r\n");
    files::write("C:\\kein.flt", "L  2000   3000   1000   2000   \r\nTabelle der Briefe\r\n");
    Editor editor;
    editor.ansicht->waehlen({Blattelement::Logo});
    editor.waehlen("&Löschen");
    office.dialogs.answer(Answer::Cancel);
    editor.waehlen("&Neu");
    QCOMPARE(editor.fenster->Edit_FormLayout, Datei);

    office.dialogs.answer(Answer::No);
    office.dialogs.answerPath("C:\\kein.flt");
    office.dialogs.asked();
    editor.waehlen("Ö&ffnen");
    QCOMPARE(office.dialogs.asked().size(), 3);
    QCOMPARE(editor.fenster->Edit_FormLayout, "");
    QCOMPARE(editor.fenster->windowTitle(), "Briefpapier - Editor ( neu )");
    QVERIFY(editor.fenster->unload()); // nothing of it has stayed

    Editor fehlt("C:\\fehlt.flt");
    QCOMPARE(office.dialogs.asked(), QStringList{"Datei: C:\\fehlt.flt\rkonnte nicht geöffnet werden!"});
    QCOMPARE(fehlt.fenster->Edit_FormLayout, "");
    fehlt.fenster->unload();
}

void frm_FormeditorTest::asksBeforeAColleaguesWorkIsReplaced() {
    TestOffice office;
    const QString fremd = "D  0      3000   11906  3000   \r\n";
    files::write(Datei, "D  0      2000   11906  2000   \r\n");
    Editor editor;
    files::write(Datei, fremd);
    office.dialogs.answerPath(Datei);
    office.dialogs.answer(Answer::No);
    editor.waehlen("&Speichern");
    QCOMPARE(office.dialogs.asked().last(), "Die Datei wurde inzwischen geändert, überschreiben ?");
    QCOMPARE(files::read(Datei), fremd);
    editor.fenster->unload();
}

void frm_FormeditorTest::editedTextsStayWhereTheyAre() {
    Briefpapierblatt blatt({}, {11906, 16838});
    blatt.beginnen(Briefpapier{{{6000, 500, 233, 4000, "{\\rtf1\\qr Telefon 0221\\par}"},
                                {1000, 500, 700, 1500, "{\\rtf1 Heizung Klima Wartung}"},
                                {1000, 900, 233, 5000, "{\\rtf1 Bad}"}},
                               {},
                               {},
                               {}});
    for (int i = 0; i < 3; ++i) {
        frm_rtf dialog(blatt, {Blattelement::Zeile, i}, nullptr);
        dialog.show();
        auto* text = findControl<RichTextBox>(&dialog, "RichTextBox1");
        text->select(0, 1);
        text->replaceSelection("X");
        findControl<QPushButton>(&dialog, "frm_rtf_cmd_ok")->click();
    }
    const QList<Zeile_Typ>& zeilen = blatt.Briefpapier.Zeilen;
    QVERIFY(RichText::fromRtf(zeilen[0].Text).plainText() == "Xelefon 0221");
    QCOMPARE(zeilen[0].Width, 4000);                            // still ends at the margin
    QVERIFY(zeilen[1].Width <= 1500 && zeilen[1].Height > 600); // three lines as before
    QVERIFY(zeilen[2].Width < 1000);                            // no wider than it needs
}

void frm_FormeditorTest::placesNewLogos() {
    Briefpapierblatt blatt({}, {11906, 16838});
    ok(frm_logo(blatt, {Blattelement::Logo, -1}, nullptr), "frm_logo_cmd_ok");
    QCOMPARE(blatt.Briefpapier.Logos, (QList<Logo_Typ>{{4961.25, 7796.25, 1190.7, 1984.5}}));
}

void frm_FormeditorTest::keepsPicturesInProportion() {
    TestOffice office;
    QImage bild(1000, 500, QImage::Format_RGB32);
    bild.fill(Qt::blue);
    einstellungen.Pfad_Druckvorlagen = "C:\\";
    const QTemporaryDir stick;
    QVERIFY(bild.save(stick.filePath("blau.png")));
    Briefpapierblatt blatt({}, {11906, 16838});
    frm_eigenschaften dialog(blatt, {Blattelement::Bild, -1}, nullptr);
    auto* ok = findControl<QPushButton>(&dialog, "frm_eigenschaften_ok");
    auto* breite = findControl<NumberBox>(&dialog, "Text3");
    ok->click();
    QCOMPARE(office.dialogs.asked(), QStringList{"Es wurde kein Bild ausgewählt"});
    office.dialogs.answerPath(files::pathText(stick.filePath("blau.png")));
    findControl<QPushButton>(&dialog, "Picture2")->click();
    QCOMPARE(breite->text(), "26,50");
    office.dialogs.asked();
    breite->setText("17,7");
    ok->click();
    QCOMPARE(office.dialogs.asked(), QStringList{"Bild ist breiter als:17,6 cm"});
    breite->setText("0");
    ok->click();
    QCOMPARE(office.dialogs.asked(), QStringList{"Bitte Größe angeben !"});
    breite->setText("10");
    QVERIFY(QFile::rename(stick.filePath("blau.png"), stick.filePath("fort.png")));
    ok->click();
    QVERIFY(office.dialogs.asked().value(0).endsWith("nicht gefunden.") && !blatt.geaendert());
    QVERIFY(QFile::rename(stick.filePath("fort.png"), stick.filePath("blau.png")));
    ok->click();
    QCOMPARE(blatt.Briefpapier.Bilder, (QList<Bild_Typ>{{3118, 7001.5, 2835, 5670, "C:\\blau.png"}}));
}

void frm_FormeditorTest::offersToClearFurtherPages() {
    TestOffice office;
    files::write(Datei, "L  5000   500    400    2000   \r\nD  0      800    11906  800    \r\n");
    Editor editor;
    for (const Answer darunter : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(darunter);
        office.dialogs.answerPath(Datei);
        office.dialogs.answer(Answer::Yes);
        editor.waehlen("&Speichern");
        QCOMPARE(datei_laden(Datei).Grenzlinie.Y1, darunter == Answer::Yes ? 900 : 800);
    }
    editor.fenster->unload();
}

REGISTER_TEST(frm_FormeditorTest)
#include "frm_FormeditorTest.moc"
