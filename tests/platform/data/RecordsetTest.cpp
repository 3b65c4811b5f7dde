#include "platform/data/Recordset.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/data/EmbeddedProvider.h"
#include "platform/data/KeyedQuery.h"
#include "platform/text/Dates.h"

class RecordsetTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void findsFieldsByName();
    void walks();
    void filters_data();
    void filters();
    void writesThroughTheKey();
    void refusesWhatColumnsCannotHold_data();
    void refusesWhatColumnsCannotHold();
    void tellsWhereColumnsComeFrom_data();
    void tellsWhereColumnsComeFrom();

private:
    Connection& articles(Dialect dialect = Dialect::Embedded);
    std::optional<TestOffice> office_;
};

Connection& RecordsetTest::articles(Dialect dialect) {
    office_.emplace();
    Connection& connection = office_->database(Dialect::Embedded);
    for (const char* statement : {
             "Create table Artikel (Artikel_id counter Constraint [PK_Artikel] Primary Key)",
             "Alter table Artikel add column Matchcode TEXT (10)",
             "Alter table Artikel add column VK LONG",
             "Alter table Artikel add column Gewicht FLOAT",
             "Alter table Artikel add column Datum_Überführung DATETIME",
             "Insert into Artikel (Matchcode,VK,Gewicht,Datum_Überführung) values ('Öl',5,1.5,#03/07/2024 "
             "14:05:09#)",
             "Insert into Artikel (Matchcode,VK) values ('PU',7)",
             "Insert into Artikel (VK) values (9)",
             "Create table Teil (Teil_id counter Constraint [PK_Teil] Primary Key)",
             "Alter table Teil add column Artikel_id LONG",
             "Alter table Teil add column Menge LONG",
             "Insert into Teil (Artikel_id,Menge) values (2,30)",
         })
        connection.execute(statement);
    return office_->database(dialect);
}

/// The number of the DataError that `work` throws; 0 for none.
template<class Work>
static int failure(Work work) {
    try {
        work();
        return 0;
    } catch (const DataError& error) {
        return error.number();
    }
}

void RecordsetTest::findsFieldsByName() {
    Recordset rows(articles(),
                   "Select T.*,A.*,A.VK as PREIS,0 as Pos from Artikel as A inner join Teil as T on "
                   "A.Artikel_id=T.Artikel_id");
    QVERIFY(rows.next());
    QCOMPARE(rows["teil_ID"].whole(), 1);
    QCOMPARE(rows["DATUM_ÜBERFÜHRUNG"], Value());
    QCOMPARE(rows["preis"], Value(7));
    QCOMPARE(rows["a.vk"], Value(7));
    QCOMPARE(rows.fieldIndex("Artikel_id"), 1);
    QCOMPARE(rows.fieldIndex("t.artikel_id"), 1);
    QCOMPARE(rows.fieldIndex("A.Artikel_id"), 3);
    QCOMPARE(rows.fieldIndex("Teil"), -1);
    QCOMPARE(rows.fields()[rows.fieldIndex("Pos")].type, FieldType::Integer);
    QCOMPARE(rows.fields()[rows.fieldIndex("Matchcode")].size, 10);
    QCOMPARE(failure([&] { rows["Teil"]; }), int(DataError::NoSuchField));
}

void RecordsetTest::walks() {
    Connection& connection = articles();
    const QString all = "Select * from Artikel order by Artikel_id";
    Recordset rows(connection, all);
    QCOMPARE(failure([&] { rows["VK"]; }), int(DataError::NoRow));
    QVERIFY(rows.next());
    QCOMPARE(rows["Datum_Überführung"], Value(text::dateTime(2024, 3, 7, 14, 5, 9)));
    QCOMPARE(rows["Gewicht"], Value(1.5));
    QCOMPARE(rows.value(2, 2), Value(9));
    QVERIFY(rows.goTo(2) && !rows.next() && !rows.next());
    QCOMPARE(failure([&] { rows["VK"]; }), int(DataError::NoRow));
    QCOMPARE(rows.allText(u"|", u"#"), "1|Öl|5|1,5|07.03.2024 14:05:09#2|PU|7||#3||9||#");

    connection.execute("Delete from Artikel where VK=7");
    QCOMPARE(rows.rowCount(), 3);
    rows.open(connection, all);
    QCOMPARE(rows.rowCount(), 2);
    rows.close();
    QCOMPARE(failure([&] { rows.next(); }), int(DataError::NotOpen));
    rows.open(connection, all);

    office_.reset(); // a recordset outlives its connection
    QVERIFY(rows.next());
    QCOMPARE(rows["Matchcode"].text(), "Öl");
}

void RecordsetTest::filters_data() {
    QTest::addColumn<QString>("condition");
    QTest::addColumn<QString>("shown");
    QTest::newRow("number") << "vk=5 and Gewicht>1 "
                            << "1";
    QTest::newRow("or before and") << "VK=9 or VK=7 and KUERZEL='pu'"
                                   << "2 3";
    QTest::newRow("any case") << "kuerzel='ÖL'"
                              << "1";
    QTest::newRow("no null") << "KUERZEL<>'PU'"
                             << "1";
    QTest::newRow("not null") << "not (KUERZEL is null) and not KUERZEL='PU'"
                              << "1";
    QTest::newRow("list") << "VK in (5,9)"
                          << "1 3";
    QTest::newRow("pattern") << "KUERZEL like 'ö%' or [KUERZEL] like '_U'"
                             << "1 2";
    QTest::newRow("date") << "Datum>=#03/07/2024# and Datum<#03/08/2024#"
                          << "1";
    QTest::newRow("negative") << "VK>-1"
                              << "1 2 3";
    QTest::newRow("all") << " "
                         << "1 2 3";
    QTest::newRow("none") << "VK=6"
                          << "";
}

void RecordsetTest::filters() {
    QFETCH(QString, condition);
    Recordset rows(articles(), "Select Artikel_id,Matchcode as KUERZEL,VK,Gewicht,Datum_Überführung as Datum "
                               "from Artikel order by Artikel_id");
    rows.setFilter("VK=7");
    rows.next();
    rows.setFilter(condition);
    QStringList shown;
    while (rows.next())
        shown << rows[0].text();
    QTEST(shown.join(u' '), "shown");
    QCOMPARE(rows.rowCount(), shown.size());
    QVERIFY(failure([&] { rows.setFilter("Farbe=1"); }));
    QVERIFY(failure([&] { rows.setFilter("VK=1; Delete from Artikel"); }));
    QCOMPARE(rows.rowCount(), shown.size());
}

void RecordsetTest::writesThroughTheKey() {
    for (const Dialect dialect : {Dialect::Embedded, Dialect::SqlServer}) {
        Connection& connection = articles(dialect);
        Recordset rows(
            connection,
            "Select A.Matchcode as KUERZEL,A.VK,A.Gewicht,A.Datum_Überführung as D,T.Menge,A.VK+1 as N "
            "from (Artikel as A left join Teil as T on A.Artikel_id=T.Artikel_id) order by A.Artikel_id",
            Recordset::Updatable);
        QCOMPARE(rows.fields().size(), 6);
        rows.setFilter("VK=7");
        rows.next();
        rows.set("kuerzel", "O'Neill");
        rows.set("VK", "12,5");
        rows.set("Gewicht", "1.234,5");
        rows.set("D", "24.12.2026 13:05");
        QCOMPARE(rows["KUERZEL"].text(), "O'Neill");
        rows.update();
        const QString written = "O'Neill\t12\t1234,5\t24.12.2026 13:05:00";
        QCOMPARE(rows.allText().section(u'\t', 0, 3), written);
        QCOMPARE(Recordset(connection,
                           "Select Matchcode,VK,Gewicht,Datum_Überführung from Artikel where Artikel_id=2")
                     .allText(),
                 written + "\r");
        QCOMPARE(Recordset(connection, "Select VK from Artikel order by Artikel_id").allText(), "5\r12\r9\r");

        rows.set("D", ""); // cleared
        rows.update();
        QVERIFY(rows["D"].isNull());
        rows.set("VK", 3);
        rows.goTo(0); // left without update()
        QCOMPARE(rows["VK"], Value(12));

        QVERIFY(failure([&] { rows.set("Menge", 1); })); // of another table
        QVERIFY(failure([&] { rows.set("N", 1); }));
        connection.execute("Delete from Artikel where Artikel_id=2");
        rows.set("VK", 1);
        QCOMPARE(failure([&] { rows.update(); }), int(DataError::NoRow));
        QCOMPARE(rows["VK"], Value(12));

        rows.open(connection, "Select max(VK)+1 as VK from Artikel", Recordset::Updatable);
        QVERIFY(rows.next() && failure([&] { rows.set("VK", 1); }));
    }
}

void RecordsetTest::refusesWhatColumnsCannotHold_data() {
    QTest::addColumn<QString>("field");
    QTest::addColumn<QString>("value");
    QTest::newRow("letters") << "VK"
                             << "zwölf";
    QTest::newRow("decimal point") << "Gewicht"
                                   << "12.5";
    QTest::newRow("too large") << "VK"
                               << "3000000000";
    QTest::newRow("no such day") << "Datum_Überführung"
                                 << "31.02.2026";
    QTest::newRow("too long") << "Matchcode"
                              << "12345678901";
}

void RecordsetTest::refusesWhatColumnsCannotHold() {
    QFETCH(QString, field);
    QFETCH(QString, value);
    Recordset rows(articles(), "Select * from Artikel", Recordset::Updatable);
    rows.next();
    const Value before = rows[field];
    QCOMPARE(failure([&] { rows.set(field, value); }), int(DataError::Refused));
    QCOMPARE(rows[field], before);
}

void RecordsetTest::tellsWhereColumnsComeFrom_data() {
    QTest::addColumn<QString>("sql");
    for (const char* sql :
         {"Select * from Artikel", "Select A.*,1 as N,T.Menge as M from Artikel as A,Teil as T",
          "Select *,VK from (Teil as T left join Artikel on T.Artikel_id=Artikel.Artikel_id)",
          "Select Menge,VK,count(*) as Anz from Teil,Artikel group by Menge,VK"})
        QTest::newRow(sql) << sql;
}

// What is worked out for a server must agree with what the embedded database knows.
void RecordsetTest::tellsWhereColumnsComeFrom() {
    QFETCH(QString, sql);
    Connection& connection = articles();
    EmbeddedProvider provider("C:\\test.mdb", 0);
    Result result;
    provider.read(sql, result);
    QList<SqlPlan::Column> found(result.columns.size());
    findOrigins(
        sql, [&](const QString& table) { return connection.columns(table); }, found);
    for (int i = 0; i < found.size(); ++i) {
        QCOMPARE(found[i].table, result.columns[i].table);
        QCOMPARE(found[i].tableName, result.columns[i].tableName);
        QCOMPARE(found[i].column, result.columns[i].column);
    }
}

REGISTER_TEST(RecordsetTest)
#include "RecordsetTest.moc"
