#include "addresses/Adressen.h"

#include "OpenWindow.h"
#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"

class AdressenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void groupsWhomTheOfficeKnows();
    void searches();
    void showsForWhomAnEmployeeSells();
    void entersAddresses();
};

/// Three customers, of whom one has documents, and two employees.
struct KnownPeople : WorkingOffice {
    KnownPeople() {
        for (const char* row : {"'Lindt',11,'68165','Mannheim','Meierhofstraße 3'",
                                "'Meier',12,'50678','Köln',Null", "'Neumeier',13,'50679','Köln-Deutz',Null"})
            run(QString("Insert into Adressen (Suchname,Nummer,PLZ,Ort,Strasse) values (%1)").arg(row));
        run("Insert into Mitarbeiter (Suchname,Signatur,Konto_Provision) values ('Weber','WB','4711')");
        run("Insert into Mitarbeiter (Suchname,Signatur) values ('Kurz','KZ')");
        run("Insert into Vorgang (Adressen_id,Vertreter_id) values (2,1)");
    }
};

struct Overview : KnownPeople, OpenWindow<Adressen> {
    Overview() : OpenWindow(new Adressen(nullptr)) {}

    Grid* grid() const { return control<Grid>("VSFlexGrid1"); }
    QString listed() const {
        QStringList names;
        for (int row = 1; row <= grid()->rowCount(); ++row)
            names << grid()->text(row, "suchname");
        return names.join(u'|');
    }
    QString choose(const char* node) const {
        auto* tree = control<Tree>("TreeL");
        if (!tree->select(node))
            return "no such node";
        QTest::keyClick(tree, Qt::Key_Return);
        return listed();
    }
};

void AdressenTest::groupsWhomTheOfficeKnows() {
    const Overview office;
    const auto tree = [&] { return treeText(*office.control<Tree>("TreeL"), "root_Adressstamm"); };
    QCOMPARE(office.grid()->rowCount(), 0);
    QCOMPARE(office.window->windowTitle(), "Adressen (Kunden)");
    QCOMPARE(tree(), "KL:L+|KM:M+|KN:N+");
    QCOMPARE(office.choose("root_Adressstamm"), "Lindt|Meier|Neumeier");
    QCOMPARE(office.choose("KM"), "Meier");
    auto* groups = office.control<ComboBox>("cb_GruppenAdressen");
    groups->choose(1);
    QCOMPARE(office.choose("P5"), "Meier|Neumeier");
    groups->choose(2); // those with documents
    QCOMPARE(tree(), "DM:M+");
    QCOMPARE(office.choose("root_Adressstamm"), "Meier");

    office.press("cmd1(2)");
    QCOMPARE(office.choose("root_Mitarbeiterstamm"), "Kurz|Weber");
    QCOMPARE(office.choose("V1"), "Meier"); // sold to by that employee
    office.control<ComboBox>("cb_KategorieMitarbeiter")->choose(1);
    QCOMPARE(office.choose("root_Mitarbeiterstamm"), "Weber");
}

void AdressenTest::searches() {
    Overview office;
    office.run("Update Adressen set Anschrift1='Großbäckerei' where Suchname='Lindt'");
    const auto find = [&](const char* number, const char* name, const char* town) {
        office.control<TextBox>("tx_kbn")->setText(number);
        office.control<TextBox>("tx_bez")->setText(name);
        office.control<TextBox>("tx_ort")->setText(town);
        office.press("cmd_suche(0)");
        return office.listed();
    };
    QCOMPARE(find("", "meier", ""), "Meier|Neumeier|Lindt"); // who lives in such a street comes last
    QCOMPARE(find("", "meier", "deutz"), "Neumeier");
    QCOMPARE(find("0011", "", ""), "Lindt");
    for (const char* heard : {"meierhofstr. 3", "meierhofstr 3", "gross", "groß"})
        QCOMPARE(find("", heard, ""), "Lindt");
    QCOMPARE(find("", "grosser", ""), "");
    office.run("Update Adressen set Anschrift1='Karl Meier',Mobil='0171 39200-30' where Suchname='Meier'");
    for (const char* told : {"meier karl", "+49 (0) 171 / 3920030", "0171/39200 30", "3920030"})
        QCOMPARE(find("", told, ""), "Meier");
    QCOMPARE(find("1 or 1=1", "", ""), "");
    office.control<CheckBox>("chk_volltext")->setChecked(false);
    QCOMPARE(find("", "meier", ""), "Meier|Lindt");
    office.press("cmd_suche(2)");
    QVERIFY(office.control<TextBox>("tx_bez")->text().isEmpty());
    QVERIFY(office.control<CheckBox>("chk_volltext")->isChecked());
    office.press("cmd1(2)");
    QCOMPARE(find("kz", "", ""), "Kurz");

    office.press("cmd1(1)");
    office.press("cmd_suche(2)");
    office.control<TextBox>("tx_bez")->setFocus();
    for (const auto& [typed, found] : {std::pair("lindt\r", "Lindt"), {"neu\r", "Neumeier"}}) {
        QTest::keyClicks(QApplication::focusWidget(), typed);
        QCOMPARE(office.listed(), found);
        QCoreApplication::processEvents();
    }
}

void AdressenTest::showsForWhomAnEmployeeSells() {
    const Overview office;
    office.press("cmd1(2)");
    office.choose("root_Mitarbeiterstamm");
    office.grid()->setCurrent(2);
    office.press("cmd3(1)");
    const auto* tree = office.control<Tree>("Btree");
    QCOMPARE(treeText(*tree, ""), "A.1:Weber - WB+|End:Zurück");
    QCOMPARE(treeText(*tree, "A.1"), "K1.2:Meier");
    office.grid()->setCurrent(1); // sells to nobody: all who do
    QCOMPARE(treeText(*tree, "root_MitarbeiterProv"), "V1:WEBER (WB)+");
    office.press("cmd3(1)");
    QVERIFY(!tree->isVisible());
}

void AdressenTest::entersAddresses() {
    Overview office;
    auto* pane = office.window->findChild<SidePane*>();
    auto* name = findControl<TextBox>(pane, "tx_suchnameneu");
    auto* save = findControl<QPushButton>(pane, "cmd_matchcode");
    office.choose("KM");
    office.grid()->setCurrent(1);
    office.press("cmd4(1)");
    name->setText("Meierling");
    office.dialogs.answer(Answer::Yes);
    save->click();
    QCOMPARE(office.listed(), "Meierling");
    office.press("cmd4(0)");
    name->setText("Maler");

    office.dialogs.answer(Answer::Back); // goes on typing
    QVERIFY(!office.window->unload());
    QVERIFY(pane->isVisible());
    save->click();
    QCOMPARE(office.listed(), "Maler|Meierling");
    office.press("cmd4(1)");
    name->setText("Malerin");
    office.grid()->setCurrent(2);
    save->click();
    QCOMPARE(office.grid()->selectedRows(), QList{2}); // as marked meanwhile

    // Renamed, he is no longer what was searched for.
    office.control<TextBox>("tx_bez")->setText("Malerin");
    office.press("cmd_suche(0)");
    office.grid()->setCurrent(1);
    office.press("cmd4(1)");
    name->setText("Tischler");
    office.dialogs.answer(Answer::Yes);
    save->click();
    QCOMPARE(office.grid()->text(office.grid()->currentRow(), "suchname"), "Tischler");

    // The third employee, while the third customer is in the list
    office.choose("root_Adressstamm");
    office.press("cmd1(2)");
    office.press("cmd4(0)");
    name->setText("Zorn");
    findControl<TextBox>(pane, "tx_signatur")->setText("ZO");
    save->click();
    QCOMPARE(office.listed(), "Kurz|Weber|Zorn");
    QCOMPARE(office.grid()->text(office.grid()->currentRow(), "suchname"), "Zorn");
    QCOMPARE(treeText(*office.control<Tree>("TreeL"), "root_Mitarbeiterstamm"),
             "V2:KURZ (KZ)|V1:WEBER (WB)|V3:ZORN (ZO)");

    office.control<ComboBox>("cb_KategorieMitarbeiter")->choose(1); // she sells nothing
    office.press("cmd4(1)");
    name->setText("Zorn-Meier");
    save->click();
    QCOMPARE(office.grid()->text(office.grid()->currentRow(), "suchname"), "Zorn-Meier");
}

REGISTER_TEST(AdressenTest)
#include "AdressenTest.moc"
