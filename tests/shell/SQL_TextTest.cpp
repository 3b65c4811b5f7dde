#include "shell/SQL_Text.h"

#include "Test.h"
#include "platform/text/Error.h"

class SQL_TextTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void schreibtLiterale() {
        QCOMPARE(SQL_Text("O'Hara"), "'O''Hara'");
        QCOMPARE(SQL_Text(1.5), "'1,5'");
        QCOMPARE(SQL_Text({}), "Null");
        QCOMPARE(SQL_Text({}, ""), "''");
        QCOMPARE(SQL_Text(""), "Null");
        QCOMPARE(SQL_Text("", {}, "-"), "'-'");
        QCOMPARE(SQL_Zahl("1.234,5"), "1234.5");
        QCOMPARE(SQL_Zahl(-0.25), "-.25");
        QCOMPARE(SQL_Zahl(0), "0");
        QVERIFY_THROWS_EXCEPTION(Error, SQL_Zahl("1 or 1=1"));
        QCOMPARE(SQL_Cent(0.125), "12");
        QCOMPARE(SQL_Cent(0.375), "38");
        QCOMPARE(SQL_Cent(2.5, true), "200");
        QCOMPARE(SQL_Listen(QList<qint64>(1001, 7)), QStringList{"7"}); // else its rows come twice
        QCOMPARE(Like_maskieren("a_b%[c]"), "a[_]b[%][[]c]");
    }
};

REGISTER_TEST(SQL_TextTest)
#include "SQL_TextTest.moc"
