/*
 * Opens working databases in many states and checks what Arbeitsdatenbank_oeffnen makes of them:
 * it refuses them, upgrades them, lays them out or tidies them up. The tests work on the global
 * oDatenbank, which Buero creates and releases, and spoil its tables by plain SQL before they open
 * it. The outcome is read from the tables, from DB_Zugang (2 when usable, -1 when refused) and
 * from the dialogs asked. The last tests draw document numbers, at the end from several processes
 * at once.
 */
#include "database/Arbeitsdatenbank.h"

#include "FailingDisk.h"
#include "Test.h"
#include "TestOffice.h"
#include "database/NeuesBuero.h"
#include "database/Schema.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"
#include "shell/Dokumentart.h"
#include "shell/Einstellungen.h"
#include "shell/cVorgangsnummer.h"

#include <fcntl.h>
#include <set>
#include <sys/wait.h>
#include <unistd.h>

class ArbeitsdatenbankTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void cleanup();
    void refusesOtherVersions_data();
    void refusesOtherVersions();
    void upgradesAnOlderDatabase();
    void keepsPricesAndManufacturers();
    void changesNothingTheSecondTime();
    void takesBackAnInterruptedUpgrade();
    void laysOutAnEmptyDatabase();
    void waitsForNobody();
    void saysThatAShareTakesNothing();
    void putsThePrefixBeforeEveryTable();
    void cleansUp();
    void readsTheCompanysHeader();
    void drawsNumbers();
    void drawsEachNumberOnce();
};

/// The working database of an office, open, with the tables of this version.
struct Buero : TestOffice {
    // The order matters: the file must exist before the login, and the dialect must be set before
    // Tabellen_pruefen creates the tables in it. The version row is replaced last, so a test can
    // pretend to any version although the tables are those of this one.
    explicit Buero(int version = 5, int updateversion = 0) {
        Connection::createFile("C:\\KMZ.MDB");
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Datenbank = "KMZ.MDB";
        oDatenbank->Ado_Login(false);
        oDatenbank->checkopen();
        oDatenbank->cn.speak(usualDialect());
        Tabellen_pruefen(oDatenbank->cn, Schema());
        run("Delete from db_version");
        run(QString("Insert into db_version (Version,Updateversion) values (%1,%2)")
                .arg(version)
                .arg(updateversion));
    }
    // The global connection goes first, because the destructor of TestOffice runs after this body.
    ~Buero() { oDatenbank.reset(); }

    static void run(const QString& sql) { oDatenbank->cn.execute(sql); }
    /// The database of an older program lacks this column.
    static void without(const QString& table, const QString& column) {
        run("Alter table " + table + " drop column " + column);
    }
    // Columns are separated by "|" and each row ends with "/", so two rows of two columns read
    // "0|1600/0|760/".
    static QString rows(const QString& sql) { return Recordset(oDatenbank->cn, sql).allText(u"|", u"/"); }
    /// Every row and column of the whole database.
    static QString everything() {
        // Column names and indexes are part of the text, so comparing two of these also finds a
        // changed layout, not just changed data.
        QString text;
        for (const QString& table : oDatenbank->cn.tables()) {
            text += table;
            for (const Field& field : oDatenbank->cn.columns(table))
                text += u' ' + field.name;
            text += u'\n' + rows("Select * from [" + table + "]") + u'\n';
        }
        return text + oDatenbank->cn.indexes().join(u' ');
    }
};

// Runs after each test function, even one that failed, and so releases the clock that cleansUp
// pins.
void ArbeitsdatenbankTest::cleanup() {
    text::fixNow({});
}

void ArbeitsdatenbankTest::refusesOtherVersions_data() {
    QTest::addColumn<int>("version");
    QTest::addColumn<int>("updateversion");
    QTest::addColumn<QStringList>("says");
    // Versions from which no upgrade leads get this sentence alone. A newer one, such as 5.3 or
    // 12.0, gets the longer text and a second one with both versions. A number as large as
    // 2'000'000'000 is not taken for a newer version.
    const QString unfit = "Die Datenbank ist nicht für das Programm geeignet!\n";
    QTest::newRow("too old") << 4 << 1 << QStringList(unfit);
    const QString check = unfit + "Überprüfen Sie bitte Programm- und Datenbankversion!";
    QTest::newRow("newer") << 5 << 3 << QStringList({check, "Ist: 5.3 Soll: 5.0"});
    QTest::newRow("much newer") << 12 << 0 << QStringList({check, "Ist: 12.0 Soll: 5.0"});
    QTest::newRow("no number of a version") << 2'000'000'000 << 0 << QStringList(unfit);
    QTest::newRow("none") << -1 << 0 << QStringList(unfit);
    QTest::newRow("no working database") << -2 << 0 << QStringList(unfit);
    QTest::newRow("another program's table") << -3 << 0 << QStringList(unfit);
}

void ArbeitsdatenbankTest::refusesOtherVersions() {
    QFETCH(int, version);
    QFETCH(int, updateversion);
    Buero buero(version, updateversion);
    // Negative versions are marks for this test: -1 empties the table, -2 drops it, and -3 puts
    // one in its place that lacks the column Updateversion.
    if (version < 0)
        Buero::run(version == -1 ? "Delete from db_version" : "Drop table db_version");
    if (version == -3)
        Buero::run("Create table db_version (Version integer)");
    // Gives an upgrade something to do, so that one started in spite of the refusal would show in
    // the comparison below.
    Buero::without("Rechnung", "Steuerschuld");
    const QString before = Buero::everything();
    Arbeitsdatenbank_oeffnen();
    QTEST(buero.dialogs.asked(), "says");
    QCOMPARE(DB_Zugang, -1);
    QCOMPARE(Buero::everything(), before);
    QCOMPARE(oDatenbank->checkclose(), 0);
    QCOMPARE(oDatenbank->Name, ""); // no window takes it for a usable one
}

// Takes the tables back to an older state, in which each removed column, table or odd value is the
// starting point of one upgrade step. The tests that call it start from version 4.2. The row ids
// that the later inserts refer to, such as Artikel_id 1, come from the order of the inserts here.
static void makeOld() {
    Buero::without("Rechnung", "Steuerschuld");
    for (const char* column : {"EK_Manuell", "VPE", "VPE_Korr", "Aktualisierung_EK"})
        Buero::without("Artikel", column);
    Buero::run("Drop table Nummern");
    Buero::run("Drop table Dokumentlayout");
    // A narrower type than the present one. The upgrade must widen it, or the 34 characters that
    // upgradesAnOlderDatabase stores later would not fit.
    Buero::run("Alter table Mahnung alter column "
               + FieldDescriptionfromCode("Mahnungsart", "200 (16)", usualDialect()));
    // Rates are texts in percent here and become hundredths of a percent: '16' turns into 1600,
    // '7.6' into 760, and a missing rate into 1900.
    Buero::run("Insert into Rechnung (Nummer,MWST_Satz) values (12,'16')");
    Buero::run("Insert into Rechnung (Nummer,MWST_Satz) values (11,'7.6')");
    Buero::run("Insert into Rechnung (MWST_Satz) values (Null)");
    // The numbers 57, 60 and 99 belong to different stages but share one counter, so the new table
    // Nummern must go on from 99. For invoices it goes on from 12.
    for (const char* row : {"80,57,'7'", "100,60,'7'", "120,99,'7'"})
        Buero::run(QString("Insert into Vorgang (stufe,Nummer,MWST_Satz) values (%1)").arg(row));
    // Three cases of prices: both missing, which gives 1000 for each; a list price of 0 at Stufe
    // 100, which takes over VK, here 900; and the same at Stufe 101, where it stays 0.
    Buero::run("Insert into Artikel (Stufe,VK,VK_Liste) values (100,Null,Null)");
    Buero::run("Insert into Artikel (Stufe,VK,VK_Liste) values (100,900,0)");
    Buero::run("Insert into Artikel (Stufe,VK,VK_Liste) values (101,800,0)");
    // The first article has two purchase prices; 500 is the one that must end up in EK_Manuell.
    Buero::run("Insert into ast_Datanorm (Artikel_id,EK) values (1,500)");
    Buero::run("Insert into ast_Datanorm (Artikel_id,EK) values (1,300)");
    Buero::run("Delete from ast_Lieferant");
    // The name 'preise' lacks an ending and gets ".MDB". 'neu.mdb' has one in small letters and
    // stays, and so does 'DN', which is a database on a server and not a file. The first supplier
    // is renamed as well, but not the second, whose name merely begins alike.
    Buero::run("Insert into ast_Lieferant (Firma,DN_Datenbank) values ('Hallvig','preise')");
    Buero::run("Insert into ast_Lieferant (Firma,DN_Datenbank) values ('Hallvig Nord','neu.mdb')");
    Buero::run("Insert into ast_Lieferant (Firma,DN_Datenbank,DN_Server) values ('Varnek','DN','SERVER1')");
}

void ArbeitsdatenbankTest::upgradesAnOlderDatabase() {
    Buero buero(4, 2);
    makeOld();
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(buero.dialogs.asked(), QStringList());
    QCOMPARE(DB_Zugang, 2);
    QCOMPARE(Buero::rows("Select Version,Updateversion from db_version"), "5|0/");
    QCOMPARE(Buero::rows("Select Steuerschuld,MWST_Satz from Rechnung"), "0|1600/0|760/0|1900/");
    QCOMPARE(Buero::rows("Select MWST_Satz from Vorgang"), "700/700/700/"); // had its column already
    QCOMPARE(Buero::rows("Select EK_Manuell,VK,VK_Liste,VPE,VPE_Korr,Aktualisierung_EK from Artikel"),
             "500|1000|1000|1|0|0/0|900|900|1|0|0/0|800|0|1|0|0/");
    QCOMPARE(Buero::rows("Select Nummernkreis,ANummer,RNummer,ANFormat,ProvFormat from Nummern"),
             "1|99|12|000000|jjjjmm/");
    // The format must have reached the global object, too, not just the table.
    QCOMPARE(Nummer_Auftrag.Formatstring(), "000000");
    QCOMPARE(Buero::rows("Select Variante,count(*) from Dokumentlayout group by Variante"), "0|6/1|6/");
    QCOMPARE(Buero::rows("Select Firma,DN_Datenbank from ast_Lieferant"),
             "Hallvig Morrent|preise.MDB/Hallvig Nord|neu.mdb/Varnek|DN/");
    Buero::run("Insert into Mahnung (Mahnungsart) values ('4. Mahnung mit Androhung der Klage')");
    QCOMPARE(oDatenbank->checkclose(), 0);

    // With the embedded dialect the upgrade leaves a copy of the file beside it; on a server there
    // is none.
    const QStringList before = files::list("C:\\", "KMZ 2*.SAV");
    QCOMPARE(before.size(), usualDialect() == Dialect::Embedded ? 1 : 0);
    if (before.isEmpty())
        return;
    // The copy must be a database that opens by itself and still says 4.2, which shows that it was
    // taken before the version was raised.
    Connection kept({.file = "C:\\" + before[0]});
    kept.open();
    QCOMPARE(Recordset(kept, "Select Version,Updateversion from db_version").allText(u"|", u"/"), "4|2/");
}

void ArbeitsdatenbankTest::keepsPricesAndManufacturers() {
    // This database has the current version already, so the missing columns must be completed
    // without any step from one version to the next.
    const Buero buero;
    for (const char* column : {"Aktualisierung_EK", "Aktualisierung_VK"})
        Buero::without("Artikel", column);
    Buero::without("ast_Hersteller", "ID");
    Buero::run("Insert into ast_Hersteller (Hersteller) values ('Hallvig')");
    // A missing factor is VK divided by EK_Manuell: 900/500 gives 1,8 and 900/600 gives 1,5, while
    // the given 2 is kept. With 0 or Null as divisor it is 1. The two marks are 1 where EK equals
    // EK_Manuell and VK equals VK_Liste; without an EK both are 0, although the fourth row has 700
    // twice.
    for (const char* row : {"500,500,900,900,Null", "500,600,900,1000,Null", "500,500,900,900,2",
                            "Null,0,700,700,Null", "Null,Null,Null,700,Null"})
        Buero::run(QString("Insert into Artikel (EK,EK_Manuell,VK,VK_Liste,VK_Faktor) values (%1)").arg(row));
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(Buero::rows("Select VK_Faktor,Aktualisierung_EK,Aktualisierung_VK from Artikel"),
             "1,8|1|1/1,5|0|0/2|1|1/1|0|0/1|0|0/");
    // The entry for all others must get ID 1, so the manufacturer that was there before moves to
    // 2.
    QCOMPARE(Buero::rows("Select ID,Hersteller from ast_Hersteller"), "1|Sonstige/2|Hallvig/");
}

void ArbeitsdatenbankTest::changesNothingTheSecondTime() {
    Buero buero(4, 2);
    makeOld();
    Arbeitsdatenbank_oeffnen();
    // Taken after the upgrade: the second opening must find nothing left to convert, or a rate of
    // 1600 would be multiplied again.
    const QString before = Buero::everything();
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(Buero::everything(), before);
    QCOMPARE(buero.dialogs.asked(), QStringList());
}

void ArbeitsdatenbankTest::takesBackAnInterruptedUpgrade() {
    Buero buero(4, 2);
    makeOld();
    // Makes the step that appends the ending fail in the middle of the upgrade. All that was
    // changed up to then must be taken back, including dropped or added columns.
    Buero::run("Insert into ast_Lieferant (DN_Datenbank) values ('" + QString(255, u'x')
               + "')"); // no room for ".MDB"
    const QString before = Buero::everything();
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(buero.dialogs.asked().size(), 1);
    QCOMPARE(DB_Zugang, -1);
    QCOMPARE(Buero::everything(), before);

    Buero::run("Delete from ast_Lieferant where DN_Datenbank like 'xx%'");
    oDatenbank->ok = 2; // logged in again
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(DB_Zugang, 2);
    // The rates have been converted exactly once, so nothing of the failed attempt was left
    // behind.
    QCOMPARE(Buero::rows("Select MWST_Satz from Rechnung"), "1600/760/1900/");
}

void ArbeitsdatenbankTest::laysOutAnEmptyDatabase() {
    TestOffice office;
    Connection::createFile("C:\\KMZ.MDB");
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->Datenbank = "KMZ.MDB";
    oDatenbank->Ado_Login(false);
    // No leads to the question and one more message, and the database stays unusable. asked()
    // hands out what came since its last call, so the later Yes counts 1 and not 3.
    office.dialogs.answer(Answer::No);
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(DB_Zugang, -1);
    QCOMPARE(office.dialogs.asked().size(), 2);

    oDatenbank->Ado_Login(false);
    office.dialogs.answer(Answer::Yes);
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(DB_Zugang, 2);
    QCOMPARE(office.dialogs.asked().size(), 1);
    const Datenbankzugang zugang;
    QVERIFY(SQL_Anzahl(oDatenbank->cn, "Frames", "Register='_Muster'") > 10);
    // Laying out again what is already laid out must not add a second version row.
    Arbeitsdatenbank_anlegen(oDatenbank->cn); // another desk was asked, too
    QCOMPARE(SQL_Anzahl(oDatenbank->cn, "db_version", "Version=5"), 1);
}

void ArbeitsdatenbankTest::waitsForNobody() {
    Buero buero;
    // Brings the database up to date first, so that the next opening has nothing to write and need
    // not wait for the other connection's transaction.
    Arbeitsdatenbank_oeffnen();
    const QString before = Buero::everything();
    Connection other(oDatenbank->cn.address());
    other.open();
    const Transaction working(other);
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(buero.dialogs.asked(), QStringList());
    QCOMPARE(DB_Zugang, 2);
    QCOMPARE(Buero::everything(), before);
}

void ArbeitsdatenbankTest::saysThatAShareTakesNothing() {
    Buero buero;
    // File locks matter to the embedded database, so it is chosen here whatever the tests usually
    // run with.
    oDatenbank->cn.speak(Dialect::Embedded);
    Arbeitsdatenbank_oeffnen();
    // Without the failing share the same database opens silently, so the message below comes from
    // the refused lock.
    QCOMPARE(buero.dialogs.asked(), QStringList());
    // Stands in for fcntl and refuses write locks on more than one byte, as if another held them;
    // the rest goes to the real call. The comma sets errno before -1 is returned. The plus turns
    // the lambda into a function pointer, so it cannot capture anything.
    const FailingDisk share(
        "fcntl", +[](int file, int command, flock* lock) {
            // as whoever stores needs it
            const bool alone = command == F_SETLK && lock->l_type == F_WRLCK && lock->l_len > 1;
            return alone ? errno = EACCES, -1 : fcntl(file, command, lock);
        });
    Arbeitsdatenbank_oeffnen();
    QVERIFY(buero.dialogs.asked().value(0).contains("kennt keine Dateisperren"));
}

void ArbeitsdatenbankTest::putsThePrefixBeforeEveryTable() {
    Buero buero;
    for (const QString& table : oDatenbank->cn.tables())
        Buero::run("Drop table [" + table + "]");
    // Must be set before Tabellen_pruefen, which then creates the tables under their prefixed
    // names. The statements of this test write the prefix out themselves.
    oDatenbank->cn.setTablePrefix("ab_");
    Tabellen_pruefen(oDatenbank->cn, Schema());
    Buero::run("Insert into ab_db_version (Version,Updateversion) values (4,2)");
    Buero::run("Insert into ab_Rechnung (Nummer) values (12)");
    Buero::run("Drop table ab_Nummern");
    // The first round upgrades from 4.2 and creates the dropped ab_Nummern; the second meets a
    // finished database.
    for (int i = 0; i < 2; ++i) {
        Arbeitsdatenbank_oeffnen();
        QCOMPARE(buero.dialogs.asked(), QStringList());
        QCOMPARE(DB_Zugang, 2);
    }
    QCOMPARE(Naechste_Nummer(Beleg::Rechnung, 1), "000013");
    // The prefix is taken away before the names are listed, so that a table created without it
    // would be found.
    oDatenbank->cn.setTablePrefix("");
    for (const QString& table : oDatenbank->cn.tables())
        QVERIFY2(table.startsWith("ab_"), qPrintable(table));
}

void ArbeitsdatenbankTest::cleansUp() {
    text::fixNow(text::dateTime(2024, 3, 7, 14, 5, 9));
    const Buero buero;
    // The rows get the ids 1 to 7. Of the three for article 17 just the first stays, so 2 and 6
    // go. The value 0 and Null stand for no article and are not duplicates of one another.
    for (const char* artikel : {"17", "17", "0", "0", "18", "17", "Null"})
        Buero::run(QString("Insert into ast_Datanorm (Artikel_id) values (%1)").arg(artikel));
    Buero::run("Insert into adp_Struktur (Kapitel) values (1)");
    // There is one structure, with id 1. Texts and items of page 2 have lost theirs and are
    // deleted, while those of page 0 stay.
    for (const char* table : {"adp_S_Text", "adp_S_Item", "adp_S_Itemtext"})
        for (const char* page : {"0", "1", "2"})
            Buero::run(QString("Insert into %1 (Struktur_ID) values (%2)").arg(table, page));
    Buero::run("Delete from Dokumentlayout");
    // Three equal layouts: one keeps variant 0 and the others become variant 1.
    for (int i = 0; i < 3; ++i)
        Buero::run("Insert into Dokumentlayout (Dokumentname,Variante) values ('Planung',0)");

    Buero::run("Insert into Vorgang (Nummer) values (57)");
    // Without a row the counters are set up anew from the documents: 57 for offers and orders, 0
    // for invoices, as there are none.
    Buero::run("Delete from Nummern");

    Arbeitsdatenbank_oeffnen();
    QCOMPARE(Buero::rows("Select stufe from Vorgang"), "80/");
    QCOMPARE(Buero::rows("Select Nummernkreis,ANummer,RNummer,KFormat from Nummern"), "1|57|0|000000/");
    QCOMPARE(Buero::rows("Select Datanorm_id from ast_Datanorm"), "1/3/4/5/7/");
    for (const char* table : {"adp_S_Text", "adp_S_Item", "adp_S_Itemtext"})
        QCOMPARE(Buero::rows(QString("Select Struktur_ID from ") + table), "0/1/");
    QCOMPARE(Buero::rows("Select Datum_Stand from adp_register"), "07.03.2024 14:05:09/");
    QCOMPARE(Buero::rows("Select Variante from Dokumentlayout"), "0/1/1/");
}

void ArbeitsdatenbankTest::readsTheCompanysHeader() {
    const Buero buero;
    einstellungen.Pfad_Preisliste = "P:\\Preise\\";
    Buero::run("Update db_version set Wtyp_DB='CHF'");
    // Two version rows share the work: the header comes from this one, which has an address, but
    // the currency from the first, so CHF wins over EUR.
    Buero::run("Insert into db_version (Version,Updateversion,anschrift,Brieflogo,sperre_Adresse,Wtyp_DB) "
               "values (5,0,'Rohrbau Lindt','C:\\Bilder\\logo.jpg',1,'EUR')");
    Arbeitsdatenbank_oeffnen();
    const auto& kopf = arbeitsdatenbank.Firmenkopf_Werte;
    QCOMPARE(kopf.anschrift, "Rohrbau Lindt");
    // Of the stored path just the file name counts; it is looked for with an underscore before it
    // in the templates folder of the price list.
    QCOMPARE(kopf.Brieflogo, "P:\\Preise\\templates\\_logo.jpg");
    QVERIFY(kopf.sperre_Adresse);
    QCOMPARE(einstellungen.Waehrung, "CHF");
    QCOMPARE(arbeitsdatenbank.Stufe_Paket, 101);
    QCOMPARE(arbeitsdatenbank.Stufe_Sonderleistung, 9);
    QCOMPARE(Buero::rows("Select Kopffontsize1,Kopfbold2 from db_version"), "12|0/12|0/");

    // kopf is a reference to the global header, so it shows the new values after the next opening.
    // The old logo and currency must not linger when the fields are Null.
    Buero::run("Update db_version set Wtyp_DB=Null,Brieflogo=Null"); // as another database may have it
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(einstellungen.Waehrung, "EUR");
    QCOMPARE(kopf.Brieflogo, "");
    // The settings are global and would otherwise reach the next test.
    einstellungen = {};
}

void ArbeitsdatenbankTest::drawsNumbers() {
    const Buero buero;
    Arbeitsdatenbank_oeffnen();
    Buero::run("Update Nummern set ANummer=60,RNummer=Null,RFormat='R-0000/jj'");
    // Opens again after the change by hand, so that the new format and the missing RNummer are
    // taken in.
    Arbeitsdatenbank_oeffnen();
    // Offers and orders draw from the same counter, hence 61 and then 62. Invoices have their own,
    // which starts at 1 after Null, and of their format just the four digits appear.
    QCOMPARE(Naechste_Nummer(Beleg::Angebot, 1), "000061");
    QCOMPARE(Naechste_Nummer(Beleg::Auftrag, 1), "000062");
    QCOMPARE(Naechste_Nummer(Beleg::Rechnung, 1), "0001");
    QCOMPARE(Buero::rows("Select ANummer,RNummer from Nummern"), "62|1/");
    QVERIFY_THROWS_EXCEPTION(Error, Naechste_Nummer(Beleg::Rechnung, 1, 2));
    Buero::run("Delete from Nummern");
    QCOMPARE(Naechste_Nummer(Beleg::Rechnung, 1), "0001");

    // The counter stands at 1, but 2 and 3 are taken already, so the next draw must skip to 4.
    for (const char* vergebene : {"2", "3"}) // by hand
        Buero::run(QString("Insert into Rechnung (Nummer) values (%1)").arg(vergebene));
    QCOMPARE(Naechste_Nummer(Beleg::Rechnung, 1), "0004");

    // Reminders are counted for each customer by the highest number stored: customer 7 goes on
    // after 3, customer 8 begins with 1.
    Buero::run("Insert into Mahnung (Adressen_id,Nummer) values (7,3)");
    QCOMPARE(Naechste_Nummer(Beleg::Mahnung, 7), "4");
    QCOMPARE(Naechste_Nummer(Beleg::Mahnung, 8), "1");
}

constexpr int draws = 25;

// The life of one forked workstation. It must not return into the test runner, which exists a
// second time in this process: noexcept ends it on an exception, and _exit leaves without running
// destructors or exit handlers inherited from the parent.
[[noreturn]] static void drawNumbers(int pipe) noexcept {
    // Who waits for a lock gets it before this one goes on.
    const FailingDisk slow(
        "fcntl", +[](int file, int command, flock* lock) {
            // The lock is released before the pause, which gives the other processes time to take
            // it between two steps of this one.
            const int done = fcntl(file, command, lock);
            if (lock->l_type == F_UNLCK)
                usleep(2000);
            return done;
        });
    oDatenbank->checkopen();
    for (int draw = 0; draw < draws; ++draw) {
        const int number = Naechste_Nummer(Beleg::Rechnung, 1).toInt();
        // A write this small to a pipe is not split, so numbers from several processes cannot mix.
        if (write(pipe, &number, sizeof number) != sizeof number)
            break;
        // Reminder numbers come from the stored rows, so drawing and inserting must be one
        // transaction. Otherwise two processes could read the same highest number before either
        // stores its own.
        Transaction letter(oDatenbank->cn);
        Buero::run("Insert into Mahnung (Adressen_id,Nummer) values (7," + Naechste_Nummer(Beleg::Mahnung, 7)
                   + ")");
        letter.commit();
    }
    _exit(0);
}

void ArbeitsdatenbankTest::drawsEachNumberOnce() {
    const Buero buero;
    Arbeitsdatenbank_oeffnen();
    constexpr int workstations = 4;
    int ends[2];
    QCOMPARE(pipe(ends), 0);
    // Closed before the fork, so that no two processes share a connection; each child opens its
    // own.
    oDatenbank->closeall();
    for (int i = 0; i < workstations; ++i)
        if (fork() == 0)
            drawNumbers(ends[1]);
    ::close(ends[1]);
    // Reading ends when no process holds the writing end any more. That is why the parent closes
    // its own copy first; otherwise it would wait for itself.
    QList<int> drawn;
    for (int number; read(ends[0], &number, sizeof number) == sizeof number;)
        drawn << number;
    ::close(ends[0]);
    while (wait(nullptr) > 0) {
    }
    QCOMPARE(drawn.size(), workstations * draws);
    // A number drawn twice would make the set smaller than the list.
    QCOMPARE(std::set(drawn.begin(), drawn.end()).size(), size_t(drawn.size()));
    oDatenbank->checkopen();
    // Four processes with 25 reminders each make 100 rows, and a highest number of 100 shows that
    // none was skipped.
    QCOMPARE(Buero::rows("Select max(Nummer),count(*) from Mahnung"), "100|100/");
}

REGISTER_TEST(ArbeitsdatenbankTest)
#include "ArbeitsdatenbankTest.moc"
