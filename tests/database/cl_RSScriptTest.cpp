#include "database/cl_RSScript.h"

#include "Test.h"
#include "TestOffice.h"
#include "platform/files/Files.h"

class cl_RSScriptTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void copiesRowsThroughText();
    void takesNothingButValues();
    void readsScripts();
};

static const Tabelle Quelle = {
    "Quelle",
    "Quelle_id",
    {{"Nr", "3"}, {"Preis", "5"}, {"Name", "200 (20)"}, {"Stand", "135"}, {"Stufe", "3"}}};

static QString rows(Connection& cn, const QString& sql) {
    return Recordset(cn, sql).allText(u"|", u"/");
}

void cl_RSScriptTest::copiesRowsThroughText() {
    TestOffice office;
    Connection& cn = office.database(usualDialect());
    Tabelle ziel = Quelle;
    ziel.Name = "Ziel";
    ziel.Key = "Ziel_id";
    Tabellen_pruefen(cn, {Quelle, ziel});
    cn.execute("Insert into Quelle (Nr,Preis,Name,Stand,Stufe) values (1,12.5,'O''Hara, Rohr','20240131 "
               "12:30:05',9)");
    cn.execute("Insert into Quelle (Nr,Name,Stufe) values (2,'neu',9)");
    cn.execute("Insert into Ziel (Nr,Preis,Stufe) values (1,3,9)");

    Recordset quelle(cn, "Select * from Quelle");
    cl_RSScript script;
    script.SetRSFieldList(quelle);
    cn.execute("Create table Temp (" + script.GetFullFieldDescriptionforScript("QUELLE_ID", cn.dialect())
               + ")");
    const QString spalten = script.GetFieldnameString("quelle_id");
    QCOMPARE(spalten, "Nr,Preis,Name,Stand,Stufe");
    while (quelle.next())
        cn.execute("Insert into Temp (" + spalten + ") values ("
                   + script.GetScriptDataforInsert(script.GetRSDataforScript(quelle), cn.dialect()) + ")");

    cn.execute(cl_RSScript::SQLAlterTable("Temp", "Ziel_id", cn.dialect()));
    cn.execute(
        cl_RSScript::SQLUpdatePrimaryKey("Ziel", "Temp", "Ziel_id", "Nr,Stufe", "Stufe=9", cn.dialect()));
    cn.execute(cl_RSScript::SQLInsertNew("Ziel", "Temp", "Ziel_id", "Nr", "Stufe=9"));
    cn.execute(cl_RSScript::SQLUpdatePrimaryKey("Ziel", "Temp", "Ziel_id", "Nr", "", cn.dialect()));
    script.SetRSFieldList(Recordset(cn, "Select * from Temp"));
    cn.execute(script.SQLUpdateTable("Ziel", "Temp", "Ziel_id", cn.dialect()));
    QCOMPARE(rows(cn, "Select * from Ziel"), "1|1|12,5|O'Hara, Rohr|31.01.2024 12:30:05|9/2|2||neu||9/");
    cn.execute(cl_RSScript::SQLModRelation("Ziel", "Temp", "'alt", "Name", "Stufe=8", cn.dialect()));
    QCOMPARE(rows(cn, "Select Name from Ziel"), "O'Hara, Rohr'alt/neu'alt/");
}

void cl_RSScriptTest::takesNothingButValues() {
    TestOffice office;
    Tabelle_pruefen(office.database(), Quelle);
    cl_RSScript script;
    script.SetRSFieldList(Recordset(office.database(), "Select Nr,Name from Quelle"));
    QCOMPARE(script.GetScriptDataforInsert("%,'100 %'", Dialect::Embedded), "Null,'100 %'");
    for (const char* zeile : {"1", "1,2,3", "(select 1),'a'", "1,'a' + 'b", "1,'a');Delete from Quelle;--"})
        QVERIFY_THROWS_EXCEPTION(Error, script.GetScriptDataforInsert(zeile, Dialect::Embedded));

    // The same holds for the names and conditions of a script.
    QCOMPARE(
        cl_RSScript::SQLInsertNew("Ziel", "Temp", "id", "A,B", "X='a'"),
        "Insert Into [Ziel] ([A],[B],[X]) SELECT T2.[A],T2.[B],'a' from [Temp] as T2 where T2.[id] is NULL");
    for (const char* bedingung : {"X=1 or 1=1", "X", "]=1"})
        QVERIFY_THROWS_EXCEPTION(Error, cl_RSScript::SQLInsertNew("Ziel", "Temp", "id", "A", bedingung));
    QVERIFY_THROWS_EXCEPTION(Error,
                             cl_RSScript::SQLAlterTable("Ziel] drop Column [A", "B", Dialect::Embedded));
}

void cl_RSScriptTest::readsScripts() {
    TestOffice office;
    files::write("C:\\kopie.txt",
                 "[artikel] Stamm\r\nSourcetable = Quelle\r\nWhere=Nr=5\r\n[Andere]\r\nOrder=Nr\r\n"
                 "[Artikel_Description]\r\nTable=Nr,Farbe\r\nNr=3\r\nFarbe=200 (20)\r\n");
    cl_RSScript script;
    script.sc_ReadObject("C:\\kopie.txt", "Artikel");
    QCOMPARE(script.sc_GetItem("Table"), "Quelle");
    QCOMPARE(script.sc_GetItem("WHERE"), "Nr=5");
    QCOMPARE(script.sc_GetItem("ORDER"), "");
    Tabelle_pruefen(office.database(), Quelle);
    script.SetRSFieldList(Recordset(office.database(), "Select * from Quelle"));
    QCOMPARE(script.AlterScripttable("Artikel", "C:\\kopie.txt", Dialect::Embedded), "[Farbe] TEXT (20)");
    QCOMPARE(script.FieldDescriptionforScript(script.Fieldindex("name")), "NAME=200 (20)");
}

REGISTER_TEST(cl_RSScriptTest)
#include "cl_RSScriptTest.moc"
