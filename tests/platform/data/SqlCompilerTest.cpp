#include "platform/data/SqlCompiler.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/data/Recordset.h"
#include "platform/data/SqlEngine.h"

class SqlCompilerTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void answers_data();
    void answers();
    void changes_data();
    void changes();
    void refuses_data();
    void refuses();
    void refusesWhatTheServerDoes();
    void tellsNamesAndTypes_data();
    void tellsNamesAndTypes();
    void keepsCounters();
    void changesTypesOfColumns();
    void keepsIndexesOfTextsUsable();
    void seesDefinitionsOfOthers();
    void readsOfficeStatements();
};

namespace {

Connection& withRows(TestOffice& office) {
    Connection& connection = office.database();
    Transaction transaction(connection);
    for (const char* sql : {
             "Create table Artikel (Artikel_id counter Constraint [PK_Artikel] Primary Key, Matchcode TEXT "
             "(10),"
             " Kurztext TEXT (50), Stufe LONG, VK CURRENCY, Faktor FLOAT, Preis TEXT (30), [Memo] MEMO,"
             " Datum_Überführung DATETIME)",
             "Create table Ast_Zubehör_A (A_A_id counter Constraint [PK_A] Primary Key, Artikel_id LONG,"
             " Artikel_n_id LONG, Menge FLOAT)",
             "Insert into Artikel (Matchcode,Kurztext,Stufe,VK,Faktor,Preis,Datum_Überführung)"
             " values ('PU-100','Ölpumpe',100,1250,0.5,1250.0,#03/07/2024 14:05:09#)",
             "Insert into Artikel (Matchcode,Kurztext,Stufe,VK,Faktor,Preis) values "
             "('pu_200','ÖLFILTER',102,802.75,2,'007')",
             "Insert into Artikel (Matchcode,Stufe,VK) values ('Lü_001',100,0)",
             "Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id,Menge) values (3,1,2)",
             "Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id,Menge) values (3,2,4)",
             "Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id) values (9,9)",
         })
        connection.execute(sql);
    transaction.commit();
    return connection;
}

QString rows(Connection& connection, const QString& sql) {
    return Recordset(connection, sql).allText(u"|", u";");
}

} // namespace

void SqlCompilerTest::answers_data() {
    QTest::addColumn<QString>("jet");
    QTest::addColumn<QString>("sqlServer"); // "" when it is the same
    QTest::addColumn<QString>("expected");
    const auto add = [](const char* name, const char* jet, const char* expected, const char* sqlServer = "") {
        QTest::newRow(name) << jet << sqlServer << expected;
    };

    // Names and texts in any case
    add("names", "SELECT MATCHCODE FROM ARTIKEL WHERE DATUM_ÜBERFÜHRUNG IS NULL AND ARTIKEL.ARTIKEL_ID=3",
        "Lü_001;");
    add("equal", "select Artikel_id from Artikel where Matchcode='LÜ_001' or kurztext in ('ölPUMPE','x')",
        "1;3;");
    add("unequal", "select Artikel_id from Artikel where Matchcode<>'LÜ_001'", "1;2;");
    add("on expressions",
        "select Artikel_id from Artikel where left(Kurztext,2)='öl' and 'PU'=left(Matchcode,2)", "1;2;",
        "select Artikel_id from Artikel where substring(Kurztext,1,2)='öl'");
    add("like", "select Artikel_id from Artikel where Kurztext like 'öl%' and not Kurztext like '%Ü_P%'",
        "1;2;");
    add("like with a class",
        "select Artikel_id from Artikel where Matchcode like '%[_]001' or Matchcode like 'pu[_]%'", "2;3;");
    add("distinct", "select distinct left(Matchcode,2) as T from Artikel", "Lü;PU;",
        "select distinct substring(Matchcode,1,2) as T from Artikel");
    add("groups", "select count(*) as n from Artikel group by left(Matchcode,2) order by 1", "1;2;",
        "select count(*) as n from Artikel group by substring(Matchcode,1,2) order by 1");
    add("order", "select Matchcode from Artikel order by Matchcode desc", "pu_200;PU-100;Lü_001;");
    add("union",
        "select distinct 'PU' as T from Artikel union select left(Matchcode,2) from Artikel order by 1 desc",
        "PU;Lü;", "select 'PU' as T union select substring(Matchcode,1,2) from Artikel order by 1 desc");
    add("quotes", "select 'It''s' as a, \"4\"\"\" as b from Artikel where Artikel_id=1", "It's|4\";",
        "select N'It''s' as \"a\", '4\"' as b from Artikel where Artikel_id=1");

    // Operators
    add("two minus signs", "select VK --50 as n from Artikel where Artikel_id=1", "1300;",
        "select VK- -50 as n --, 7\nfrom Artikel where Artikel_id=1");
    add("plus on texts", "select Matchcode+' - '+Kurztext as T from Artikel",
        "PU-100 - Ölpumpe;pu_200 - ÖLFILTER;;");
    add("plus on amounts", "select Preis + -50 as n, Preis+VK as m from Artikel where Artikel_id=1",
        "1200|2500;");
    add("ampersand", "select Matchcode & '.' & Stufe & '.' & Kurztext as T from Artikel where Artikel_id=3",
        "Lü_001.100.;",
        "select Matchcode+'.'+convert(varchar,Stufe)+'.'+isnull(Kurztext,'') as T from Artikel where "
        "Artikel_id=3");
    add("division", "select 7/2 as a, VK/0 as b from Artikel where Artikel_id=1", "3,5|;",
        "select 7/2.0 as a, Null as b");
    add("whole division", "select clng(7/2-0.1) as a, clng(-3.5+0.1) as b", "3|-3;",
        "select 7/2 as a, convert(int,-3.5) as b");
    add("no blanks",
        "select VK from Artikel where Stufe=100and Faktor between.1and 1 and Kurztext='ölpumpe'or 1=0",
        "1250;");

    // Functions
    add("Null",
        "select IIF(isnull(Kurztext),'-',Kurztext) as T from Artikel where not Faktor is Null or "
        "Artikel_id=3",
        "Ölpumpe;ÖLFILTER;-;",
        "select isnull(Kurztext,'-') as T from Artikel where Faktor is not Null or Artikel_id=3");
    add("conversions",
        "select cdbl(Preis)*0.01 as a, clng(2.5) as b, clng(VK) as c, trim(str(Stufe)) as d from Artikel",
        "12,5|2|1250|100;0,07|2|803|102;|2|0|100;",
        "select convert(float,Preis)*0.01 as a, 2 as b, convert(int,round(VK,0)) as c, "
        "convert(varchar,Stufe) as d from Artikel");
    add("choices", "select IIF(Stufe=100,'A','L')+IIF(isnull(Faktor),'*','') as T from Artikel", "A;L;A*;",
        "select case when Stufe=100 then 'A' else 'L' end + case when Faktor is Null then '*' else '' end as "
        "T"
        " from Artikel");
    add("sums", "select sum(cdbl(Preis)) as a, max(Stufe) as Stufe, count(*) as n from Artikel",
        "1257|102|3;",
        "select sum(convert(float,Preis)) as a, max(Stufe) as Stufe, count(*) as n from Artikel");
    add("dates",
        "select year(Datum_Überführung) as y, Datediff('d',Datum_Überführung,#03/09/2024 01:00:00#) as d "
        "from Artikel"
        " where Datum_Überführung between#03/07/2024#and #03/07/2024 14:05:09#",
        "2024|2;",
        "select datepart(yy,Datum_Überführung) as y, datediff(d,Datum_Überführung,'20240309 01:00:00') as d"
        " from Artikel where Datum_Überführung='20240307 14:05:09'");

    // Tables
    add("joins in brackets",
        "select A.Matchcode,B.Matchcode from ((Ast_Zubehör_A as AA left join Artikel as A on "
        "A.Artikel_id=AA.Artikel_id)"
        " inner join Artikel as B on B.Artikel_id=AA.Artikel_n_id) order by AA.Menge desc",
        "Lü_001|pu_200;Lü_001|PU-100;");
    add("join on the right",
        "select A.Artikel_id,B.Artikel_id from Artikel as A left join (Ast_Zubehör_A as AA left join Artikel "
        "as B"
        " on B.Artikel_id=AA.Artikel_n_id) on AA.Artikel_id=A.Artikel_id order by 1,2",
        "1|;2|;3|1;3|2;");
    add("condition for missing rows",
        "select A.Artikel_id,AA.A_A_id,B.Artikel_id from Artikel as A left join (Ast_Zubehör_A as AA left "
        "join Artikel as"
        " B on B.Stufe=102) on AA.Artikel_id=A.Artikel_id where A.Artikel_id=1",
        "1||;");
    add("correlated",
        "select Matchcode,(select count(*) from Ast_Zubehör_A where "
        "Ast_Zubehör_A.Artikel_id=Artikel.Artikel_id)"
        " as n from Artikel where exists (select * from Artikel as A1 where A1.Stufe>Artikel.Stufe)",
        "PU-100|0;Lü_001|2;");
    add("Null first", "select distinct Faktor from Artikel", ";0,5;2;");
    add("order by names", "select VK as Stufe, Artikel_id as n from Artikel order by STUFE, Artikel.Faktor",
        "0|3;802,75|2;1250|1;");
    const QString many =
        "select Artikel_id from Artikel where Artikel_id=3" + QString(" or Stufe=5").repeated(900);
    QTest::newRow("hundreds of terms") << many << ""
                                       << "3;";
    add("top", "Select Top 1 Matchcode from Artikel order by Artikel_id desc;", "Lü_001;");
}

void SqlCompilerTest::answers() {
    QFETCH(QString, jet);
    QFETCH(QString, sqlServer);
    QFETCH(QString, expected);
    TestOffice office;
    withRows(office);
    QCOMPARE(rows(office.database(), jet), expected);
    QCOMPARE(rows(office.database(Dialect::SqlServer), sqlServer.isEmpty() ? jet : sqlServer), expected);
}

void SqlCompilerTest::changes_data() {
    QTest::addColumn<QString>("sql");
    QTest::addColumn<Dialect>("dialect");
    QTest::addColumn<int>("matched");
    QTest::addColumn<QString>("query");
    QTest::addColumn<QString>("expected");
    const auto add = [](const char* name, const char* sql, int matched, const char* query,
                        const char* expected, Dialect dialect = Dialect::Embedded) {
        QTest::newRow(name) << sql << dialect << matched << query << expected;
    };
    const char* prices = "select Preis from Artikel";
    const char* all = "select VK from Artikel";

    add("refund", "update Artikel set Preis= VK --500 where Artikel_id=1", 1, prices, "1750;007;;");
    add("amounts stay whole", "update Artikel set Preis=clng(cdbl(IIF(isnull(Preis),0,Preis)/ 2.0))", 3,
        prices, "625;4;0;");
    add("text appended", "update Artikel set Preis=Preis + '00'", 3, prices, "125000;00700;;");
    add("to the column's type",
        "update Artikel set Stufe='12,5',VK='12.34567',Datum_Überführung='24.12.2026' where Artikel_id=1", 1,
        "select Stufe,VK,Datum_Überführung from Artikel where Artikel_id=1", "12|12,3457|24.12.2026;");
    add("join adds up",
        "Update Artikel as A left Join (Ast_Zubehör_A as AA left Join Artikel as B on "
        "AA.Artikel_n_id=B.Artikel_id)"
        " on AA.Artikel_id=A.Artikel_id Set a.VK= A.VK+(AA.Menge*B.VK) where A.Artikel_id=3",
        2, all, "1250;802,75;5711;");
    add("join, target not named",
        "Update Artikel as A,Ast_Zubehör_A as AA set Matchcode=IIF(AA.Menge=2,'zwei','') where"
        " AA.Artikel_n_id=A.Artikel_id and Menge<3",
        1, "select Matchcode from Artikel", "zwei;pu_200;Lü_001;");
    add("join of the server",
        "Update Artikel set VK=A.VK+AA.Menge from Artikel as A inner join Ast_Zubehör_A as AA on "
        "AA.Artikel_id=A.Artikel_id",
        1, all, "1250;802,75;2;", Dialect::SqlServer);
    add("own rows", "Update Artikel set Stufe=(select max(Stufe)+1 from Artikel) where Stufe=100", 2,
        "select Stufe from Artikel", "103;102;103;");
    add("insert from nothing",
        "Insert into Artikel (Stufe,Matchcode) Select IIF(isnull(max(Stufe)),0,max(Stufe))+1 as Stufe ,'x'"
        " from Artikel where Stufe>500",
        1, "select Matchcode,Stufe from Artikel where Artikel_id=4", "x|1;");
    add("delete with a star",
        "DELETE * FROM Ast_Zubehör_A AS aa WHERE not exists (select * from Artikel where"
        " artikel.artikel_id=AA.artikel_n_id);",
        1, "select A_A_id from Ast_Zubehör_A", "1;2;");
    add("delete from a join",
        "delete AA.* from Ast_Zubehör_A as AA inner join Artikel as A on A.Artikel_id=AA.Artikel_n_id"
        " where A.Stufe=102",
        1, "select A_A_id from Ast_Zubehör_A", "1;3;");
    add("delete of the server", "delete from Ast_Zubehör_A from Ast_Zubehör_A as AA where AA.Menge>3", 1,
        "select A_A_id from Ast_Zubehör_A", "1;3;", Dialect::SqlServer);
    add("given key",
        "Set Identity_Insert Artikel ON;Insert into Artikel (Artikel_id,VK) Values (0,1);"
        "Set Identity_Insert Artikel OFF;",
        1, "select Artikel_id from Artikel where VK=1", "0;", Dialect::SqlServer);
}

void SqlCompilerTest::changes() {
    QFETCH(QString, sql);
    QFETCH(Dialect, dialect);
    QFETCH(QString, query);
    TestOffice office;
    withRows(office);
    QTEST(int(office.database(dialect).execute(sql)), "matched");
    QTEST(rows(office.database(), query), "expected");
}

void SqlCompilerTest::refuses_data() {
    QTest::addColumn<QString>("sql");
    QTest::addColumn<int>("number");
    QTest::addColumn<QString>("says");
    const auto add = [](const char* sql, int number, const char* says) {
        QTest::newRow(sql) << sql << number << says;
    };
    add("", DataError::Syntax, "Keine SQL-Anweisung");
    add("Delete from Artikel;Delete from Ast_Zubehör_A", DataError::Syntax, "»Delete from Ast");
    add("Select Matchcode from Artikel where Stufe in ()", DataError::Syntax, "in (»)");
    add("Select Matchcode from Artikel where Kurztext='a", DataError::Syntax, "»'a");
    add("Select Artikel_id from Artikel as A, Ast_Zubehör_A as AA", DataError::Syntax, "mehreren Tabellen");
    add("Drop index Nix on Artikel", DataError::Syntax, "„Nix“ gibt es nicht");
    add("Select Nix from Artikel", DataError::Syntax, "„Nix“");
    add("Select * from Nix", DataError::Missing, "„Nix“");
    add("Select nix(VK) from Artikel", DataError::Syntax, "»nix(VK)");
    add("Select VK from Artikel order by 2", DataError::Syntax, "»2");
    add("Update Artikel set VK=VK/0", DataError::Refused, "Division durch Null");
    add("Update Artikel set VK=cdbl(Kurztext)", DataError::Refused, "„Ölpumpe“ ist keine Zahl");
    add("Update Artikel set Stufe=clng('3000000000')", DataError::Refused, "3000000000");
    add("Update Artikel set Matchcode='12345678901'", DataError::Refused,
        "Matchcode: „12345678901“ ist länger als 10");
    add("Update Artikel set Matchcode=Matchcode+'12345'", DataError::Refused, "länger als 10");
    add("Update Artikel set Datum_Überführung='morgen'", DataError::Refused, "kein Datum");
    add("Insert into Artikel (Artikel_id) values (1)", DataError::Syntax, "Artikel_id");
    add("Select VK from Artikel where Stufe=\4", DataError::Syntax, "Zeichen");
    const QString deep = "Select " + QString(3000, u'(') + "1" + QString(3000, u')') + " from Artikel",
                  minus = "Select " + QString("- ").repeated(100000) + "VK from Artikel",
                  sum = "Select VK" + QString("+VK").repeated(100000) + " from Artikel";
    for (const QString& sql : {deep, minus, sum})
        QTest::newRow(qPrintable(sql.left(20))) << sql << int(DataError::Syntax) << "zu tief geschachtelt";
}

void SqlCompilerTest::refuses() {
    QFETCH(QString, sql);
    QFETCH(QString, says);
    TestOffice office;
    Connection& connection = withRows(office);
    const QString before = rows(connection, "Select * from Artikel");
    try {
        if (sql.startsWith("Select"))
            rows(connection, sql);
        else
            connection.execute(sql);
        QFAIL("No error");
    } catch (const DataError& error) {
        QTEST(error.number(), "number");
        QVERIFY2(error.text().contains(says), qPrintable(error.text()));
    }
    QCOMPARE(rows(connection, "Select * from Artikel"), before);
}

void SqlCompilerTest::refusesWhatTheServerDoes() {
    TestOffice office;
    withRows(office);
    Connection& server = office.database(Dialect::SqlServer);
    for (const char* sql : {
             "Select cdbl(Preis) as a from Artikel",
             "Select VK from Artikel where isnull(Faktor)",
             "Select VK from Artikel where Datum_Überführung=#03/07/2024#",
             "Select VK from Artikel where Matchcode=\"PU-100\"",
             "Select datediff('d',Datum_Überführung,getdate()) as a from Artikel",
             "Select VK from Artikel where Stufe",
             "Select Stufe=100 as a from Artikel",
             "Select case when Stufe then 1 end as a from Artikel",
             "Select distinct Stufe from Artikel order by VK",
             "Select VK,count(*) as n from Artikel group by Stufe",
             "Select Stufe,count(*) as n from Artikel group by Stufe order by VK",
             "Select VK from Artikel where [Memo]='a'",
             "Select distinct [Memo] from Artikel",
             "Select VK from Artikel order by [Memo]",
             "Select VK,VK from Artikel order by VK",
             "Select a from (select VK as a from Artikel)",
             "Select a from (select VK as a from Artikel order by VK) as T",
             "Select VK from (select VK*2 from Artikel) as T",
             "Delete * from Artikel",
             "Delete from Artikel as A where A.VK=0",
             "Update Artikel as A set VK=0",
             "Update Artikel as A inner join Ast_Zubehör_A as AA on AA.Artikel_id=A.Artikel_id set VK=0",
         }) {
        try {
            if (QByteArray(sql).startsWith("Select"))
                rows(server, sql);
            else
                server.execute(sql);
            QFAIL(sql);
        } catch (const DataError& error) {
            QVERIFY2(error.number() == DataError::Syntax, sql);
        }
    }
    // ... but not these
    rows(server,
         "Select left(Matchcode,2) as a,sum(VK)/count(*) as b,(select max(Stufe) from Artikel) as c "
         "from Artikel as A group by left(A.Matchcode,2) having count(*)>0 order by left(Matchcode,2)");
    rows(server,
         "Select distinct A.VK,datepart(yy,Datum_Überführung) as y from Artikel as A order by A.VK,y");
    rows(server, "Select VK from Artikel where [Memo] like 'a%' or not [Memo] is Null");
}

void SqlCompilerTest::tellsNamesAndTypes_data() {
    QTest::addColumn<QString>("sql");
    QTest::addColumn<QString>("fields");
    const auto add = [](const char* sql, const char* fields) { QTest::newRow(sql) << sql << fields; };
    add("select matchCODE, A.Kurztext as KURZ, [Memo] from Artikel as A",
        "matchCODE 202 10,KURZ 202 50,Memo 201 0");
    add("select 0 as Pos, cdbl(Preis) as a, '' as LANG, Null as n, #03/07/2024# as d from Artikel",
        "Pos 3 0,a 5 0,LANG 202 0,n 202 0,d 7 0");
    add("select VK, VK*2 as a, VK*Faktor as b, sum(VK) as c, sum(Stufe) as d, max(Stufe) as e, Stufe/2 as f "
        "from Artikel",
        "VK 6 0,a 6 0,b 5 0,c 6 0,d 5 0,e 3 0,f 5 0");
    add("select IIF(isnull(Stufe),0,Stufe) as Stufe, IIF(Stufe=1,0,Preis) as b, count(*) as c from Artikel",
        "Stufe 3 0,b 202 0,c 3 0");
    add("select * from Ast_Zubehör_A as A inner join Ast_Zubehör_A as B on A.A_A_id=B.Menge where 1=0",
        "A.A_A_id 3 0,A.Artikel_id 3 0,A.Artikel_n_id 3 0,A.Menge 5 0,"
        "B.A_A_id 3 0,B.Artikel_id 3 0,B.Artikel_n_id 3 0,B.Menge 5 0");
    add("select AA.*, A.Artikel_id as Artikel_id from Ast_Zubehör_A as AA, Artikel as A",
        "A_A_id 3 0,Artikel_id 3 0,Artikel_n_id 3 0,Menge 5 0,Artikel_id 3 0");
}

void SqlCompilerTest::tellsNamesAndTypes() {
    QFETCH(QString, sql);
    TestOffice office;
    Connection& connection = withRows(office);
    const auto described = [&](const Recordset& recordset) {
        QStringList fields;
        for (const Field& field : recordset.fields())
            fields << QString("%1 %2 %3").arg(field.name).arg(int(field.type)).arg(field.size);
        return fields.join(u',');
    };
    QTEST(described(Recordset(connection, sql)), "fields");
    QCOMPARE(
        described(Recordset(office.database(Dialect::SqlServer), "select VK,Datum_Überführung from Artikel")),
        "VK 131 0,Datum_Überführung 135 0");
}

void SqlCompilerTest::keepsCounters() {
    TestOffice office;
    Connection& connection = office.database(Dialect::SqlServer);
    connection.execute("CREATE TABLE Stufe (Stufe_id int identity (1,1) NOT NULL) ON [PRIMARY]");
    connection.execute(
        "ALTER TABLE Stufe WITH NOCHECK ADD CONSTRAINT [PK_Stufe] PRIMARY KEY NONCLUSTERED (Stufe_id )"
        "  ON [PRIMARY]");
    connection.execute("ALTER TABLE Stufe ADD  Bezeichnung VARCHAR (50) NULL");
    connection.execute("Insert into Stufe (Stufe_id) values (0)");
    connection.execute("Insert into Stufe (Bezeichnung) values ('a')");
    connection.execute("Insert into Stufe (Bezeichnung) values ('b')");
    connection.execute("Delete from Stufe where Stufe_id=2");
    connection.execute("ALTER TABLE Stufe Alter Column [Bezeichnung]  VARCHAR (60) NULL"); // writes it anew
    connection.execute("Insert into Stufe (Bezeichnung) values ('c')");
    QCOMPARE(rows(connection, "Select Stufe_id from Stufe"), "0;1;3;");
}

void SqlCompilerTest::changesTypesOfColumns() {
    TestOffice office;
    Connection& connection = withRows(office);
    connection.execute("Create unique index Nummer on Artikel (Matchcode,Stufe desc)");
    connection.execute("ALTER TABLE Artikel Alter Column [Stufe]  TEXT (3) ");
    QCOMPARE(rows(connection, "Select Stufe + 'x' as T from Artikel where Artikel_id=1"), "100x;");
    QCOMPARE(connection.columns("artikel")[3].size, 3);
    QCOMPARE(connection.indexes(), QStringList{"Artikel.Nummer"});
    QVERIFY_THROWS_EXCEPTION(DataError,
                             connection.execute("ALTER TABLE Artikel Alter Column [Stufe]  TEXT (2) "));
    QCOMPARE(connection.columns("Artikel")[3].size, 3);
    QVERIFY_THROWS_EXCEPTION(
        DataError, connection.execute("Insert into Artikel (Matchcode,Stufe) values ('PU-100','100')"));
    connection.execute("Drop index Nummer on Artikel");
    connection.execute("Insert into Artikel (Matchcode,Stufe) values ('PU-100','100')");
}

void SqlCompilerTest::keepsIndexesOfTextsUsable() {
    TestOffice office;
    Connection& connection = withRows(office);
    connection.execute("Create index Matchcode on Artikel (Matchcode)");
    sqlite3* database = nullptr;
    QCOMPARE(sqlite3_open(qPrintable(office.folder() + "/test.mdb"), &database), SQLITE_OK);
    SqlCompiler compiler(database);
    for (const char* sql :
         {"select VK from Artikel where Matchcode='pu-100'", "select VK from Artikel order by Matchcode",
          "select B.VK from Ast_Zubehör_A as A inner join Artikel as B on B.Matchcode=left(A.Menge,1)"}) {
        QList<Value> parameters;
        engine::Rows plan(database, "EXPLAIN QUERY PLAN "
                                        + compiler.compile(sql, Dialect::Embedded, parameters).sql[0]);
        QString steps;
        while (plan.next())
            steps += plan.text(3) + u'\n';
        QVERIFY2(steps.contains("Artikel.Matchcode") && !steps.contains("TEMP"), qPrintable(steps));
    }
    sqlite3_close_v2(database);
}

void SqlCompilerTest::seesDefinitionsOfOthers() {
    TestOffice office;
    Connection& mine = withRows(office);
    Connection& other = office.database(Dialect::SqlServer);
    const QString all = "Select * from Ast_Zubehör_A";
    QCOMPARE(Recordset(mine, all).fields().size(), 4);
    other.execute("ALTER TABLE Ast_Zubehör_A ADD nn INT NULL");
    QCOMPARE(Recordset(mine, all).fields().size(), 5);
    mine.execute("Update Ast_Zubehör_A set nn=1");
}

// The shapes of statements that the program sends, over all its tables: each must be understood.
void SqlCompilerTest::readsOfficeStatements() {
    TestOffice office;
    QFile file(TEST_DATA "/Statements.txt");
    QVERIFY(file.open(QIODevice::ReadOnly));
    QStringList failed;
    Transaction transaction(office.database());
    for (const QString& line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts)) {
        const bool server = line.startsWith(u'!');
        const QString sql = server ? line.mid(1) : line;
        office.database().speak(server ? Dialect::SqlServer : Dialect::Embedded);
        try {
            if (sql.trimmed().startsWith("select", Qt::CaseInsensitive))
                rows(office.database(), sql);
            else
                office.database().execute(sql);
        } catch (const Error& error) {
            failed << error.text();
        }
    }
    QCOMPARE(failed.join(u'\n'), QString());
}

REGISTER_TEST(SqlCompilerTest)
#include "SqlCompilerTest.moc"
