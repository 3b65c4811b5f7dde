#include "Test.h"
#include "WorkingOffice.h"
#include "articles/Datanorm.h"
#include "articlewindow/ast_datanorm.h"
#include "articlewindow/dn_Edit.h"
#include "platform/files/Files.h"

class DatanormfensterTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void exportsServices();
    void editsRecords();
};

void DatanormfensterTest::exportsServices() {
    WorkingOffice office(Dialect::Embedded, true);
    ast_datanorm fenster;
    auto* datei = findControl<TextBox>(&fenster, "tx_exportfile");
    auto* leistungen = findControl<CheckBox>(&fenster, "chk_Leistungen");
    auto* Export = findControl<QPushButton>(&fenster, "Command1");
    datei->clear();
    Export->click();
    datei->setText("C:\\dn.001");
    leistungen->setChecked(false);
    Export->click();
    QCOMPARE(office.dialogs.asked(),
             QStringList({"Bitte geben Sie einen Filenamen an!", "Bitte wählen Sie Exportmenge!"}));
    leistungen->setChecked(true);
    Export->click();
    const QString inhalt = files::read("C:\\dn.001");
    QVERIFY(inhalt.startsWith("V;050;A;") && inhalt.count("\r\nA;N;") > 10);

    files::write("C:\\dn.001", "alt");
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(antwort);
        Export->click();
        QCOMPARE(files::read("C:\\dn.001") == "alt", antwort == Answer::No);
    }
}

void DatanormfensterTest::editsRecords() {
    WorkingOffice office(Dialect::Embedded, true);
    Connection& sortiment = Sortiment_von(1);
    const auto bearbeiten = [&](const char* KBN, const char* knopf) {
        QTimer::singleShot(0, [=] {
            QWidget* fenster = QApplication::activeModalWidget();
            findControl<TextBox>(fenster, "Text1", 0)->setText(KBN);
            findControl<QPushButton>(fenster, knopf)->click();
            fenster->close();
        });
        return dn_Edit::anzeigen(1);
    };
    const QString KBN = Recordset(sortiment, "Select KBN from DNA_Datanorm where dn_id=1").value(0, 0).text();
    office.dialogs.answer(Answer::No); // then the old number stands there again
    QVERIFY(!bearbeiten("neu", "Command1"));
    QVERIFY(!bearbeiten("neu", "Command2"));
    QCOMPARE(office.dialogs.asked(),
             QStringList({"Artikelnummeränderung '" + KBN + "' -> 'neu' gefordert!\rÄnderung durchführen ?",
                          "Artikelnummer wurde geändert!"}));
    office.dialogs.answer(Answer::Yes);
    QVERIFY(bearbeiten("neu", "Command1"));
    QCOMPARE(
        Recordset(sortiment, "Select alternativ,Zustand from DNA_Datanorm where dn_id=1").allText(u"|", u"/"),
        "neu|X/");
    office.dialogs.answer(Answer::Yes);
    QVERIFY(bearbeiten(KBN.toUtf8().constData(), "Command2"));
    oDNDatenbank.reset();
}

REGISTER_TEST(DatanormfensterTest)
#include "DatanormfensterTest.moc"
