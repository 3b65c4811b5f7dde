/*
 * Sets up offices from layers of text files with Buero_anlegen and checks that they open without
 * questions and that their data fit together. The first tests use offices that WorkingOffice has
 * set up, one empty and one with sample data. The others call Buero_anlegen themselves, with
 * faulty files, an occupied folder or the remains of an interrupted attempt.
 */
#include "database/NeuesBuero.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"
#include "shell/Dokumentart.h"

class NeuesBueroTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void opensNewOffice();
    void opensSampleOffice();
    void refersToWhatIsThere();
    void saysWhereAFileIsWrong_data();
    void saysWhereAFileIsWrong();
    void keepsWhatIsThere();
    void goesOnAfterAnInterruption();
};

void NeuesBueroTest::opensNewOffice() {
    WorkingOffice office;
    QCOMPARE(office.dialogs.asked(), QStringList());
    QCOMPARE(DB_Zugang, 2);
    QCOMPARE(einstellungen.MwSt_Satz, 19);
    QCOMPARE(Naechste_Nummer(Beleg::Angebot, 0), "000001");
    // An empty entry means that no file is set, which is allowed; a named one must exist among the
    // print templates.
    for (const QString& file : std::as_const(einstellungen.Textdateien))
        QVERIFY2(file.isEmpty() || files::fileExists(einstellungen.Pfad_Druckvorlagen + file),
                 qPrintable(file));
}

void NeuesBueroTest::opensSampleOffice() {
    WorkingOffice office(Dialect::Embedded, true);
    QCOMPARE(office.dialogs.asked(), QStringList());
    QCOMPARE(DB_Zugang, 2);
    QCOMPARE(einstellungen.Benutzer_Signatur, "HO");
    QVERIFY(office.number("Select count(*) from Artikel") > 400);
    // Compares the raw file: the sample must already be in its final state, so that opening it
    // again stores nothing.
    const auto bytes = [] { return files::readBytes("C:\\KMZ.MDB"); };
    const QByteArray before = bytes();
    Arbeitsdatenbank_oeffnen();
    QCOMPARE(bytes(), before);

    // Prices are those that the program reckons: the supplier's less the discount, or the sum of the parts.
    const QString wrong = " not between -0.501 and 0.501";
    QCOMPARE(office.rows("Select A.Matchcode from (Artikel as A inner join ast_Datanorm as DN on "
                         "DN.Artikel_id=A.Artikel_id) inner join AST_Rabattgruppe as RG on RG.RGR=DN.RGR "
                         "and RG.Liefer=DN.Lieferant where A.EK-DN.EK*(1-RG.Prozent)"
                         + wrong),
             "");
    // Assemblies cost the sum of their parts: 2 at 500 and 1 at 250 make 1250. One without parts
    // has Null as its sum and is not reported.
    QCOMPARE(office.rows("Select A.Matchcode from Artikel as A where A.Stufe in (101,102) and "
                         "A.EK-(select sum(AA.Menge*T.EK_Manuell) from Ast_A_A as AA inner join Artikel as T "
                         "on T.Artikel_id=AA.Artikel_n_id where AA.Artikel_id=A.Artikel_id)"
                         + wrong),
             "");
    QCOMPARE(office.rows("Select Matchcode from Artikel where VK-EK_Manuell*VK_Faktor" + wrong), "");
}

void NeuesBueroTest::refersToWhatIsThere() {
    WorkingOffice office(Dialect::Embedded, true);
    Recordset pictures(oDatenbank->cn, "Select Datasource from adp_S_Text where Nametext='Abbildung' union "
                                       "Select Datasource from adp_S_Itemtext where Nametext='Abbildung'");
    // Guards the loop, which would check nothing if the query came back empty.
    QVERIFY(pictures.rowCount() > 30);
    while (pictures.next())
        QVERIFY2(files::fileExists(einstellungen.Pfad_Preisliste + "Bausteine\\" + pictures[0].text()),
                 qPrintable(pictures[0].text()));
    // Each text completes a query for rows that refer to nothing. Null is excluded from the list
    // of Warengruppen because "not in" is never true for a list that contains Null, and the check
    // would then find nothing whatever the data.
    for (const char* nowhere :
         {"Artikel where Hersteller_id not in (select ID from ast_Hersteller)",
          "Artikel where Stufe not in (select Stufe from ast_stufe)",
          "Artikel where Warengruppe not in (select Warengruppe from AST_Warengruppen where not Warengruppe "
          "is Null)",
          "ast_Datanorm where Lieferant not in (select Lieferant from ast_Lieferant)"})
        QCOMPARE(office.rows(QString("Select * from ") + nowhere), "");

    oDNDatenbank = std::make_unique<cl_Datenbank>();
    // The file name comes from the first supplier; chopped removes the "/" that ends the row.
    oDNDatenbank->Datenbank =
        office.rows("Select DN_Datenbank from ast_Lieferant where Lieferant=1").chopped(1);
    oDNDatenbank->datenpfad = einstellungen.Pfad_Datenbank;
    oDNDatenbank->Ado_Login(false);
    oDNDatenbank->checkopen();
    QVERIFY(SQL_Anzahl(oDNDatenbank->cn, "DNA_Datanorm") > 100);
    QVERIFY_THROWS_EXCEPTION(DataError,
                             oDNDatenbank->cn.execute("Insert into DNA_Datanorm (KBN) values ('WT150')"));
    // This database is global as well and must be closed before the office is gone.
    oDNDatenbank.reset();
}

void NeuesBueroTest::saysWhereAFileIsWrong_data() {
    QTest::addColumn<QString>("file");
    QTest::addColumn<QString>("content");
    QTest::addColumn<QString>("says");
    // The file name decides the table, the first line names the columns, and the values follow
    // with tabs between them.
    QTest::newRow("table") << "Kunden.tsv"
                           << "Suchname"
                           << "gehört zu keiner Tabelle";
    QTest::newRow("column") << "Adressen.tsv"
                            << "Suchnahme\nLindt"
                            << "Zeile 1: „Suchnahme“ gibt es nicht";
    QTest::newRow("number") << "Adressen.tsv"
                            << "Suchname\tNummer\nLindt\t1\nKranz\teins"
                            << "Zeile 3: ";
    // The heading asks for an Artikel_id that is looked up by the Matchcode. The empty line is
    // passed over but still counted, so the message says 3.
    QTest::newRow("reference") << "Lager.tsv"
                               << "Artikel_id:Artikel.Matchcode\n\nPU-1"
                               << "Zeile 3: „PU-1“ gibt es nicht";
    QTest::newRow("too many") << "anrede.tsv"
                              << "anrede\nFrau\tHerr"
                              << "Zeile 2: es sind mehr Werte";
}

void NeuesBueroTest::saysWhereAFileIsWrong() {
    QFETCH(QString, file);
    QFETCH(QString, content);
    QFETCH(QString, says);
    const TestOffice office;
    const QTemporaryDir layer;
    // In a layer the database is a folder of this name, with one text file for each table.
    files::makeFolder(layer.filePath("KMZ.MDB"));
    files::writeBytes(layer.filePath("KMZ.MDB/" + file), content.toUtf8());
    const QString folder = office.folder() + "/new";
    try {
        // The faulty layer lies on top of one that works by itself, so the error can come from
        // nothing but the file written above.
        Buero_anlegen(folder, {SAMPLE "/every-office", layer.path()});
        QFAIL("no error");
    } catch (const Error& error) {
        QVERIFY2(error.text().contains(says), qPrintable(error.text()));
    }
    // A failed attempt must not leave a folder that a later one would take for an office.
    QVERIFY(!QFileInfo::exists(folder));
}

void NeuesBueroTest::keepsWhatIsThere() {
    const TestOffice office;
    files::write("C:\\Notizen.txt", "wichtig");
    // A folder with foreign files in it is refused, not filled or emptied.
    QVERIFY_THROWS_EXCEPTION(Error, Buero_anlegen(office.folder(), {SAMPLE "/every-office"}));
    QCOMPARE(files::read("C:\\Notizen.txt"), "wichtig");
}

void NeuesBueroTest::goesOnAfterAnInterruption() {
    const TestOffice office;
    const QString folder = office.folder() + "/new";
    // Hidden entries are listed, too, so a working folder left behind would show in the
    // comparison.
    const auto entries = [&] { return QDir(folder).entryList(QDir::AllEntries | QDir::Hidden); };
    // The first interruption: the office was still being built. What is there cannot be relied on,
    // so it is built anew; a size above 100'000 shows that the four bytes of "half" were not kept.
    files::makeFolder(folder + "/.wird-angelegt");
    files::write(folder + "/.wird-angelegt/KMZ.MDB", "half");
    Buero_anlegen(folder, {SAMPLE "/every-office"});
    const QStringList whole = entries();
    QVERIFY(files::readBytes("C:\\KMZ.MDB").size() > 100'000);

    // The second interruption: the office was complete, but one file had not been moved to its
    // place. The folder is occupied, yet this time it is no error; the file is moved and the
    // working folder disappears.
    QDir(folder).mkdir(".angelegt");
    QDir(folder).rename("Plenvo.ini", ".angelegt/Plenvo.ini");
    Buero_anlegen(folder, {SAMPLE "/every-office"});
    QCOMPARE(entries(), whole);
}

REGISTER_TEST(NeuesBueroTest)
#include "NeuesBueroTest.moc"
