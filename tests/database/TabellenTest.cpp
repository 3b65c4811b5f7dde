#include "database/Tabellen.h"

#include "Test.h"
#include "TestOffice.h"
#include "database/cl_Datenbank.h"
#include "platform/data/Recordset.h"

class TabellenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void makesTables();
    void addsWhatIsMissing();
    void reportsWhatIsRefused();
    void leavesNothingHalfDone();
    void changesTypes();
    void countsRows();
    void fillsGuids();
    void putsThePrefixBeforeNames();
};

static const Tabelle Stufen = {
    .Name = "ast_stufe",
    .Key = "Stufe_id",
    .Spalten = {{"Stufe", "3"}, {"Bezeichnung", "200 (50)"}},
    .Indizes = {{"Stufe"}},
    .Anfang = {{"Stufe_id,Stufe,Bezeichnung", {"0,100,'Artikel'"}}, {"Stufe,Bezeichnung", {"101,'Paket'"}}}};

static QString rows(Connection& cn, const QString& sql) {
    return Recordset(cn, sql).allText(u"|", u"/");
}

static QStringList namesOf(const QList<Field>& fields) {
    QStringList names;
    for (const Field& field : fields)
        names << field.name;
    return names;
}

void TabellenTest::makesTables() {
    const Tabelle alles = {"Alles",
                           "Alles_id",
                           {{"Ganz", "3"},
                            {"Auch_ganz", "20 (30)"},
                            {"Zahl", "5"},
                            {"Betrag", "131 (18,0)"},
                            {"Datum", "135"},
                            {"Text", "200 (5)"},
                            {"Memo", "201"},
                            {"UniKey", " 10 "}}};
    const QList<FieldType> types = {FieldType::Integer, FieldType::Integer,  FieldType::Integer,
                                    FieldType::Double,  FieldType::Money,    FieldType::Date,
                                    FieldType::Text,    FieldType::LongText, FieldType::Guid};
    TestOffice office;
    Connection& cn = office.database(usualDialect());
    QVERIFY(Tabelle_pruefen(cn, alles));
    const QList<Field> fields = cn.columns("Alles");
    QCOMPARE(fields.size(), types.size());
    for (int i = 0; i < fields.size(); ++i)
        QCOMPARE(fields[i].type, types[i]);
    QCOMPARE(fields[6].size, 5);

    QVERIFY(Tabelle_pruefen(cn, Stufen));
    QCOMPARE(rows(cn, "Select * from ast_stufe"), "0|100|Artikel/1|101|Paket/");
    QCOMPARE(cn.indexes(), QStringList{"ast_stufe.IX_Stufe"});

    cn.execute("Delete from ast_stufe");
    QVERIFY(!Tabelle_pruefen(cn, Stufen));
    QCOMPARE(SQL_Anzahl(cn, "ast_stufe"), 0); // an old table keeps its rows as they are
}

void TabellenTest::addsWhatIsMissing() {
    TestOffice office;
    Connection& cn = office.database(usualDialect());
    Tabelle_pruefen(cn, {"AST_STUFE", "Stufe_id", {{"bezeichnung", "200 (10)"}}});
    cn.execute("Insert into ast_stufe (Bezeichnung) values ('Paket')");
    QVERIFY(!Tabellen_vollstaendig(cn, {Stufen}));
    const Ergaenzungen neues = Tabellen_pruefen(cn, {Stufen});
    QVERIFY(neues.neu("ast_Stufe", "STUFE") && !neues.neu("ast_stufe", "Bezeichnung")
            && !neues.neu("ast_stufe"));
    QCOMPARE(namesOf(cn.columns("ast_stufe")), QStringList({"Stufe_id", "bezeichnung", "Stufe"}));
    QCOMPARE(cn.columns("ast_stufe")[1].size, 10);
    QCOMPARE(rows(cn, "Select * from ast_stufe"), "1|Paket|/");
    QVERIFY(Tabellen_vollstaendig(cn, {Stufen}));

    // Nothing is written where nothing is missing: not even another workstation's work is in the way.
    Connection other(cn.address());
    other.open();
    const Transaction working(other);
    QVERIFY(Tabellen_pruefen(cn, {Stufen}).neue_Spalten.isEmpty());
}

void TabellenTest::reportsWhatIsRefused() {
    TestOffice office;
    Connection& cn = office.database();
    QVERIFY(Tabelle_pruefen(cn, {"T", "T_id", {{"a", "3"}}, {{"missing"}}}));
    const QStringList asked = office.dialogs.asked();
    QCOMPARE(asked.size(), 1);
    QVERIFY2(asked[0].startsWith("-2147217900: "), qPrintable(asked[0]));
    QVERIFY(Tabelle_existiert(cn, "t"));
}

void TabellenTest::leavesNothingHalfDone() {
    TestOffice office;
    Connection& cn = office.database();
    const Tabelle alt = {"Alt", "Alt_id", {{"a", "3"}}};
    Tabelle_pruefen(cn, alt);
    cn.setCommandTimeout(1);
    const QList<Tabelle> neu = {{"Alt", "Alt_id", {{"a", "3"}, {"b", "3"}}}, Stufen};
    {
        Connection other(cn.address());
        other.open();
        const Transaction working(other);
        QVERIFY_THROWS_EXCEPTION(DataError, Tabellen_pruefen(cn, neu)); // no column counts as missing for it
    }
    {
        const Transaction interrupted(cn);
        QVERIFY(Tabellen_pruefen(cn, neu).neu("Alt", "b"));
    }
    QCOMPARE(namesOf(cn.columns("Alt")), QStringList({"Alt_id", "a"}));
    QVERIFY(!Tabelle_existiert(cn, "ast_stufe"));
    QVERIFY(Tabellen_pruefen(cn, neu).neu("Alt", "b"));
}

void TabellenTest::changesTypes() {
    TestOffice office;
    Connection& cn = office.database(usualDialect());
    Tabelle_pruefen(cn, {"T", "T_id", {{"RGR", "200 (4)"}}, {{"RGR"}}});
    cn.execute("Insert into T (RGR) values ('ab')");
    Spalte_aendern(cn, "t", {"rgr", "200 (6)"});
    QCOMPARE(cn.columns("T")[1].size, 6);
    Spalte_aendern(cn, "T", {"RGR", "200 (2)"}); // never cut
    Spalte_aendern(cn, "T", {"missing", "3"});
    QCOMPARE(cn.columns("T")[1].size, 6);
    QCOMPARE(rows(cn, "Select * from T"), "1|ab/");
    QVERIFY(Tabellen_vollstaendig(cn, {{"T", "T_id", {{"RGR", "200 (4)"}}, {{"RGR"}}}}));
}

void TabellenTest::countsRows() {
    TestOffice office;
    Connection& cn = office.database();
    Tabelle_pruefen(cn, Stufen);
    QCOMPARE(SQL_Anzahl(cn, "ast_stufe"), 2);
    QCOMPARE(SQL_Anzahl(cn, "ast_stufe", "Stufe>100"), 1);
    QCOMPARE(SQL_Anzahl(cn, "gibt_es_nicht"), 0);
}

void TabellenTest::fillsGuids() {
    TestOffice office;
    Connection& cn = office.database();
    Tabelle_pruefen(cn, {"T", "T_id", {{"Datum_Registration", "135"}, {"UniKey", "10"}}});
    const QString old = Neue_GUID();
    static const QRegularExpression form("^\\{[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}\\}$");
    QVERIFY(form.match(old).hasMatch());
    cn.execute("Insert into T (UniKey) values (Null)");
    cn.execute("Insert into T (Datum_Registration) values (#03/07/2024#)");
    cn.execute("Insert into T (Datum_Registration,UniKey) values (#03/07/2024#,'" + old + "')");
    GUID_nachtragen(cn, "T", "T_id", "UniKey");
    Recordset keys(cn, "Select UniKey from T");
    QVERIFY(keys.value(0, 0).isNull());
    QVERIFY(form.match(keys.value(1, 0).text()).hasMatch() && keys.value(1, 0).text() != old);
    QCOMPARE(keys.value(2, 0).text(), old);
}

void TabellenTest::putsThePrefixBeforeNames() {
    const TestOffice office;
    Connection::createFile("C:\\KMZ.MDB");
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->datenpfad = "C:\\";
    oDatenbank->Datenbank = "KMZ.MDB";
    oDatenbank->cn.setTablePrefix("ab_");
    oDatenbank->Ado_Login(false);
    const Datenbankzugang zugang;
    Tabelle_pruefen(oDatenbank->cn, Stufen);
    QCOMPARE(oDatenbank->cn.tables(), QStringList{"ast_stufe"});
    QVERIFY(Tabelle_existiert(oDatenbank->cn, "AST_Stufe"));
    QVERIFY(Tabelle_existiert(oDatenbank->cn, "ab_ast_stufe"));
    QVERIFY(Tabellen_vollstaendig(oDatenbank->cn, {Stufen}));
    QCOMPARE(Stufe_von_Bezeichnung("PAKET"), 101);
    QCOMPARE(Stufe_von_Bezeichnung("Pa'ket"), 0);
    oDatenbank->cn.setTablePrefix("");
    QCOMPARE(oDatenbank->cn.tables(), QStringList{"ab_ast_stufe"});
}

REGISTER_TEST(TabellenTest)
#include "TabellenTest.moc"
