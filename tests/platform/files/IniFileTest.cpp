#include "platform/files/IniFile.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"

class IniFileTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void keepsCommentsAndOrder();
    void findsWhatWasWrittenToASectionThatStandsTwice();
    void keepsTheEncoding_data();
    void keepsTheEncoding();
};

static const char* const path = "C:\\a.ini";

void IniFileTest::keepsCommentsAndOrder() {
    const TestOffice office;
    files::write(path,
                 "; oben\r\nlose=1\r\n\r\n [A] x\r\n y = 1=2 ; alt\r\n;y=3\r\nText\r\n[ohne\r\ny=4\r\n[B]");
    IniFile ini = IniFile::read(path);
    QCOMPARE(ini.value("a", "Y"), "1=2");
    QCOMPARE(ini.value("A", "Text"), std::nullopt);
    QCOMPARE(ini.value("ohne", "y"), std::nullopt);
    ini.set("a", "neu", "1\r\n[C]");
    ini.set("b", "z", "2");
    ini.write(path);
    QCOMPARE(files::read(path),
             "; oben\r\nlose=1\r\n[A] x\r\n y = 1=2 ; alt\r\n;y=3\r\nText\r\nneu=1  [C]\r\n"
             "[ohne\r\ny=4\r\n[B]\r\nz=2\r\n");
}

void IniFileTest::findsWhatWasWrittenToASectionThatStandsTwice() {
    const TestOffice office;
    files::write(path, "[A]\r\nx=1\r\n[B]\r\n[a]\r\nx=2\r\ny=2\r\n");
    IniFile ini = IniFile::read(path);
    QCOMPARE(ini.value("A", "x"), "2");
    QCOMPARE(ini.value("A", "y"), std::nullopt); // not in the first
    for (const char* key : {"x", "y", "z"}) {
        ini.set("A", key, "3");
        QCOMPARE(ini.value("A", key), "3");
    }
    ini.write(path);
    QCOMPARE(files::read(path), "[A]\r\nx=3\r\ny=3\r\nz=3\r\n[B]\r\n[a]\r\nx=3\r\ny=3\r\n");
}

void IniFileTest::keepsTheEncoding_data() {
    QTest::addColumn<QByteArray>("before");
    QTest::addColumn<QString>("value");
    QTest::addColumn<QByteArray>("after");
    const auto bytes = [](const char* text) { return QByteArray(text); };
    QTest::newRow("Windows") << bytes("[A]\r\nStra\xDF"
                                      "e=\xD6l\r\n")
                             << "Öl"
                             << bytes("[A]\r\nStra\xDF"
                                      "e=\xE4\r\n");
    QTest::newRow("one line in UTF-8") << bytes("[A]\r\n;\xDF\r\n;\xDF\x85\r\nStraße=Öl\r\n") << "Öl"
                                       << bytes("[A]\r\n;\xDF\r\n;\xDF\x85\r\nStra\xDF"
                                                "e=\xE4\r\n");
    QTest::newRow("UTF-8") << bytes("[A]\nStraße=Öl\n") << "Öl" << bytes("[A]\r\nStraße=ä\r\n");
    QTest::newRow("marked") << bytes("\xEF\xBB\xBF[A]\nStraße=Öl\n") << "Öl"
                            << bytes("\xEF\xBB\xBF[A]\r\nStraße=ä\r\n");
}

void IniFileTest::keepsTheEncoding() {
    QFETCH(QByteArray, before);
    const TestOffice office;
    files::writeBytes(path, before);
    IniFile ini = IniFile::read(path);
    QTEST(ini.value("A", "Straße").value_or(""), "value");
    ini.set("A", "Straße", "ä");
    ini.write(path);
    QTEST(files::readBytes(path), "after");
    ini.set("A", "Ort", "Łódź");
    ini.write(path);
    QCOMPARE(IniFile::read(path).value("A", "Ort"), "Łódź");
}

REGISTER_TEST(IniFileTest)
#include "IniFileTest.moc"
