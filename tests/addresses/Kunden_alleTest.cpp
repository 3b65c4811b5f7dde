#include "addresses/Kunden_alle.h"

#include "OpenWindow.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "addresses/Adressarchiv.h"
#include "addresses/Adressen.h"

class Kunden_alleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void listsWhatBelongsToANode();
    void findsACustomerByKeys();
    void entersChangesAndCopies();
    void asksWhoIsMeant_data();
    void asksWhoIsMeant();
    void knowsWhoIsACustomer();
    void isUpToDateWhenTheUserReturns();
    void minglesWithTheChangesOfOthers();
    void keepsHalfTypedAddresses();
    void guardsSearchNamesEditedInPlace();
    void deletesOnlyUnusedAddresses();
    void handsOneCustomerOver();
    void handsOverWhomTheOverviewFinds();
    void takesAddressesFromTheArchive();
};

/// Four customers and one sales representative.
struct FourCustomers : WorkingOffice {
    FourCustomers() {
        for (const char* row : {"'Lindt',11,'68165','0621 1'", "'Meier',12,'68309','0621 2'",
                                "'Meyer',13,'50678',Null", "'O''Neill',14,Null,Null"})
            run(QString("Insert into Adressen (Suchname,Nummer,PLZ,Telefon1) values (%1)").arg(row));
        run("Insert into Mitarbeiter (Suchname,Signatur,Konto_Provision) values ('Weber','WB','4711')");
        run("Insert into Vorgang (Adressen_id,Vertreter_id) values (1,1)");
        run("Insert into Vorgang (Adressen_id,Vertreter_id) values (1,1)");
    }
};

struct Customers : FourCustomers, OpenWindow<Kunden_alle> {
    explicit Customers(Kunden_alle::Uebernahme picked = {})
        : OpenWindow(new Kunden_alle(std::move(picked))) {}

    void type(const char* box, const char* text) const { control<TextBox>(box)->setText(text); }
    QString typed(const char* box) const { return control<TextBox>(box)->text(); }
    bool frameShows() const { return control<QWidget>("Pic_rand")->isVisible(); }
    Grid* grid() const { return control<Grid>("fgrid"); }

    /// Opens a node's list as Enter does.
    void choose(const char* node) const {
        QVERIFY(control<Tree>("tree_left")->select(node));
        QTest::keyClick(control<Tree>("tree_left"), Qt::Key_Return);
    }
    QString listed(const char* column = "suchname") const {
        QStringList names;
        for (int row = 1; row <= grid()->rowCount(); ++row)
            names << grid()->text(row, column);
        return names.join(u'|');
    }
    QString status() const { return control<Label>("status2")->text(); }
};

void Kunden_alleTest::listsWhatBelongsToANode() {
    const Customers office;
    QCOMPARE(office.listed(), "Lindt|Meier|Meyer|O'Neill");
    QCOMPARE(office.status(), "Anz. 4/0");
    QCOMPARE(office.grid()->text(1, "anschrift"), "\r68165 \r");

    auto* tree = office.control<Tree>("tree_left");
    for (const char* node : {"K", "KM", "KO", "P", "P6", "V"})
        tree->setOpen(node, true);
    const std::pair<const char*, const char*> lists[] = {
        {"KM", "Meier|Meyer"}, {"KO'", "O'Neill"},
        {"P6", "Lindt|Meier"}, {"P681", "Lindt"},
        {"V1", "Lindt"},       {"V", "Weber"},
        {"MRoot", "Weber"},    {"KRoot", "Lindt|Meier|Meyer|O'Neill"}};
    for (const auto& [node, names] : lists) {
        office.choose(node);
        QCOMPARE(office.listed(), names);
    }
}

void Kunden_alleTest::findsACustomerByKeys() {
    const Customers office;
    QCOMPARE(QApplication::focusWidget(), office.grid());
    QTest::keyClicks(office.grid(), "mey");
    QCOMPARE(office.status(), "Anz. 4/1");
    QTest::keyClick(office.grid(), Qt::Key_Return);
    QVERIFY(office.frameShows());
    QCOMPARE(office.typed("tx_suchnameneu"), "Meyer");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape);
    QVERIFY(!office.frameShows());
    QCOMPARE(QApplication::focusWidget(), office.grid());
}

void Kunden_alleTest::entersChangesAndCopies() {
    Customers office;
    office.choose("Eingabe");
    QVERIFY(office.frameShows());
    office.type("tx_suchnameneu", "Lindt");
    office.press("cmd_matchcode");
    QCOMPARE(office.dialogs.asked(), QStringList{"Suchname bereits vorhanden!"});
    QTest::keyClicks(QApplication::focusWidget(), "Adam"); // replaces it
    office.press("cmd_matchcode");
    QVERIFY(!office.frameShows());
    QCOMPARE(office.listed("Nummer"), "15|11|12|13|14");
    QCOMPARE(office.grid()->currentRow(), 1);
    QCOMPARE(office.control<Tree>("tree_left")->selected().key, "K");

    office.run("Update Adressen set Anschrift1='Meier' where Nummer=12");
    office.grid()->setCurrent(3);
    office.press("cmd1(2)");
    QTest::keyClicks(QApplication::focusWidget(), " KG"); // behind the name
    QCOMPARE(office.control<Label>("Lb_Kunde")->text(), "000012");
    office.type("tx_Kundennummer", "0020");
    office.type("Tx_telefon1", "");
    office.press("cmd_matchcode");
    QCOMPARE(office.rows("Select Suchname,Anschrift1 from Adressen where Telefon1 is Null and Nummer=20"),
             "Meier|Meier KG/");

    office.grid()->setCurrent(2);
    office.press("cmd1(0)");
    QCOMPARE(office.typed("tx_PLZ"), "68165");
    QCOMPARE(office.typed("Tx_telefon1"), "");
    QCOMPARE(office.control<Label>("Lb_Kunde")->text(), "<neu>");
    QVERIFY(office.control<TextBox>("tx_Kundennummer")->isHidden());
    office.type("tx_suchnameneu", "Lindt2");
    office.press("cmd_matchcode");
    QCOMPARE(office.rows("Select Nummer,PLZ from Adressen where Suchname='Lindt2'"), "21|68165/");

    // What is marked meanwhile stays so, and an untouched frame goes.
    office.grid()->setCurrent(1);
    office.press("cmd1(2)");
    office.type("Tx_telefon1", "0621 9");
    office.grid()->setCurrent(2);
    office.press("cmd_matchcode");
    QCOMPARE(office.grid()->selectedRows(), QList{2});
    office.press("cmd1(2)");
    office.grid()->setCurrent(3);
    QVERIFY(!office.frameShows());

    office.control<Tree>("tree_left")->setOpen("K", true);
    office.choose("KM");
    office.grid()->setCurrent(1);
    office.press("cmd1(2)");
    office.type("tx_suchnameneu", "Zander"); // who belongs elsewhere
    office.dialogs.answer(Answer::Yes);
    office.press("cmd_matchcode");
    QCOMPARE(office.grid()->text(office.grid()->currentRow(), "suchname"), "Zander");

    office.choose("MRoot");
    office.press("cmd1(1)");
    office.type("tx_suchnameneu", "Kurz");
    office.type("tx_Konto", "4712");
    office.press("cmd_matchcode");
    QCOMPARE(office.dialogs.asked().last(), "Bitte Signatur (Kürzel) angeben!");
    office.type("tx_signatur", "KU");
    office.press("cmd_matchcode");
    QCOMPARE(office.listed(), "Kurz|Weber");
    QCOMPARE(office.rows("Select Signatur,Konto_Provision from Mitarbeiter where Suchname='Kurz'"),
             "KU|4712/");
}

void Kunden_alleTest::asksWhoIsMeant_data() {
    QTest::addColumn<QString>("before"); // the street
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("street");
    QTest::addColumn<bool>("asked");
    const auto row = [](const char* title, const char* before, const char* name, const char* street,
                        bool asked) { QTest::newRow(title) << before << name << street << asked; };
    row("somebody else", "Weg 1", "Kurz", "Hof 3", true);
    row("moved", "Weg 1", "Frau Dr. Meier", "Hof 3", false);
    row("misspelt", "Weg 1", "Meyer", " weg1", false);
    row("the neighbour", "Weg 1", "Frau Dr. Kurz", "Weg 1", true);
    row("married", "Weg 1", "Kurz-Meier", "Weg 1", false);
    row("somebody else for who has called", "", "Kurz", "Hof 3", true);
    row("where the caller lives", "", "Meier", "Hof 3", false);
    row("where a customer lives", "", "Meier", "Hof 1", true);
    row("the rest of the caller's name, too", "", "Karl Meier", "Hof 3", false);
    row("another one of that name", "Weg 1", "Karl Meier", "Hof 3", true);
}

void Kunden_alleTest::asksWhoIsMeant() {
    QFETCH(QString, before);
    QFETCH(QString, name);
    QFETCH(QString, street);
    QFETCH(bool, asked);
    Customers office;
    office.run("Update Adressen set Anschrift1='Frau Dr. Meier',Strasse='" + before + "' where Nummer=12");
    office.run("Update Adressen set Anschrift1='Karl Meier',Strasse='Hof 1',PLZ='68309' where Nummer=13");
    office.grid()->setCurrent(2);
    office.press("cmd1(2)");
    office.control<TextBox>("tx_anschrift1")->setText(name);
    office.control<TextBox>("tx_strasse")->setText(street);
    if (asked)
        office.dialogs.answer(Answer::No);
    office.press("cmd_matchcode");
    QCOMPARE(!office.dialogs.asked().isEmpty(), asked);
    QCOMPARE(office.frameShows(), asked); // with what was typed
    QCOMPARE(office.rows("Select Anschrift1,Strasse from Adressen where Nummer=12")
                 == "Frau Dr. Meier|" + before + '/',
             asked);
}

void Kunden_alleTest::knowsWhoIsACustomer() {
    Customers office;
    office.run("Update Adressen set Anschrift1='Monika Meier',Strasse='Hauptstr. 5' where Nummer=12");
    office.choose("Eingabe");
    for (const auto& [box, text] : {std::pair("tx_suchnameneu", "Meier,M"),
                                    {"tx_anschrift1", "Meier"},
                                    {"tx_strasse", "Hauptstraße 5"},
                                    {"tx_PLZ", "68309"}})
        office.type(box, text);
    office.dialogs.answer(Answer::No);
    office.press("cmd_matchcode");
    QVERIFY(office.dialogs.asked().value(0).startsWith("„Meier“ steht"));
    QVERIFY(office.frameShows());
    office.type("tx_anschrift1", "Kurz"); // a neighbour
    office.press("cmd_matchcode");
    office.press("cmd1(0)"); // and his wife
    office.type("tx_suchnameneu", "Kurz,A");
    office.press("cmd_matchcode");
    QCOMPARE(office.dialogs.asked(), QStringList());
}

void Kunden_alleTest::isUpToDateWhenTheUserReturns() {
    Customers office;
    const auto leaveAndReturn = [&](const char* meanwhile =
                                        "Insert into Adressen (Suchname) values ('Adam')") {
        auto* other = new Window("Other");
        other->open();
        QVERIFY(QTest::qWaitForWindowActive(other));
        office.run(meanwhile);
        office.window->open();
        QVERIFY(QTest::qWaitForWindowActive(office.window));
        other->unload();
    };
    office.grid()->setCurrent(3, 5);
    leaveAndReturn();
    QCOMPARE(office.listed(), "Adam|Lindt|Meier|Meyer|O'Neill");
    QCOMPARE(office.grid()->currentRow(), 4);    // still Meyer
    QCOMPARE(office.grid()->currentColumn(), 5); // gets the next keys

    // A click comes together with the window, on the row that was seen there.
    const auto clickOn = [&](int row, const char* meanwhile) {
        Grid* grid = office.grid();
        const QPoint place = grid->visualRect(grid->model()->index(row - 1, 5)).center();
        leaveAndReturn(meanwhile);
        QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, place);
        return grid->selectedRows();
    };
    QCOMPARE(clickOn(3, "Insert into Adressen (Suchname) values ('Abel')"), QList{4}); // Meier
    QCOMPARE(clickOn(3, "Delete from Adressen where Suchname='Lindt'"), QList<int>());

    office.choose("Eingabe");
    office.type("tx_suchnameneu", "Hal");
    leaveAndReturn();
    QVERIFY(office.frameShows());
    QCOMPARE(office.typed("tx_suchnameneu"), "Hal");
    office.dialogs.answer(Answer::Yes);
}

void Kunden_alleTest::minglesWithTheChangesOfOthers() {
    Customers office;
    office.grid()->setCurrent(3);
    office.run("Delete from Adressen where Suchname='Meyer'");
    office.press("cmd1(2)");
    QVERIFY(!office.frameShows());
    QCOMPARE(office.dialogs.asked(), QStringList{"Der Datensatz wurde inzwischen gelöscht."});
    QCOMPARE(office.listed(), "Lindt|Meier|O'Neill");

    office.grid()->setCurrent(2);
    office.press("cmd1(2)");
    office.run("Update Adressen set Ort='Bonn' where Suchname='Meier'");
    office.type("Tx_telefon1", "0621 3");
    office.press("cmd_matchcode");
    QCOMPARE(office.rows("Select Ort,Telefon1 from Adressen where Nummer=12"), "Bonn|0621 3/");

    // Both have typed a telephone number
    for (const auto& [answer, stored] : {std::pair(Answer::No, "0621 8/"), {Answer::Yes, "0621 9/"}}) {
        office.press("cmd1(2)");
        office.run("Update Adressen set Telefon1='0621 8' where Suchname='Meier'");
        office.type("Tx_telefon1", "0621 9");
        office.dialogs.answer(answer);
        office.press("cmd_matchcode");
        QCOMPARE(office.dialogs.asked(),
                 QStringList{"Die Adresse wurde inzwischen an einem anderen Arbeitsplatz geändert.\r"
                             "Dort steht jetzt: 0621 8\r"
                             "Soll Ihre Fassung die des anderen Arbeitsplatzes ersetzen ?"});
        QCOMPARE(office.rows("Select Telefon1 from Adressen where Nummer=12"), stored);
        office.run("Update Adressen set Telefon1='0621 3' where Suchname='Meier'");
    }

    office.press("cmd1(2)");
    office.run("Delete from Adressen where Suchname='Meier'");
    office.press("cmd_matchcode");
    QCOMPARE(office.rows("Select Ort,Telefon1 from Adressen where Nummer=12"), "Bonn|0621 3/");
    QVERIFY(!office.frameShows());
}

void Kunden_alleTest::keepsHalfTypedAddresses() {
    Customers office;
    const QString question =
        "Die Adresse wurde noch nicht gespeichert!\rKönnen die Angaben verworfen werden ?";
    office.press("cmd1(1)");
    QTest::keyClicks(QApplication::focusWidget(), "Ha");
    const std::function<void()> ways[] = {
        [&] { QTest::keyClick(QApplication::focusWidget(), Qt::Key_Escape); },
        [&] { office.window->close(); },
        [&] { office.press("cmd1(1)"); },
        [&] { office.choose("P"); },
    };
    for (const auto& leave : ways) {
        office.dialogs.answer(Answer::Back);
        leave();
        QCOMPARE(office.dialogs.asked(), QStringList{question});
        QVERIFY(office.frameShows());
        QCOMPARE(office.typed("tx_suchnameneu"), "Ha");
        QCOMPARE(QApplication::focusWidget(), office.control<TextBox>("tx_suchnameneu"));
    }
    office.dialogs.answer(Answer::Discard);
    office.window->close();
    QVERIFY(!office.window->isVisible());
}

void Kunden_alleTest::guardsSearchNamesEditedInPlace() {
    Customers office;
    office.run("Update Adressen set Anschrift1='L. Meier' where Nummer=11");
    office.press("cmd3(1)");
    Grid* grid = office.grid();
    const auto edit = [&](const char* column, const QString& text) {
        grid->edit(1, grid->column(column));
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Delete);
        QTest::keyClicks(QApplication::focusWidget(), text);
        grid->finishEdit();
        return office.rows("Select Suchname from Adressen where Nummer=11");
    };
    QCOMPARE(edit("suchname", "meier"), "Lindt/");
    QCOMPARE(edit("suchname", ""), "Lindt/");
    QCOMPARE(edit("suchname", "L"), "Lindt/");
    QCOMPARE(grid->text(1, "suchname"), "Lindt");
    QCOMPARE(office.dialogs.asked(),
             (QStringList{"Suchname bereits vorhanden!", "Bitte Suchname angeben!",
                          "Suchname unzulässig.\nBitte mindestens 2 Zeichen eingeben!"}));
    for (const char* column : {"suchname", "Anschrift1"}) { // somebody else is typed over him
        office.dialogs.answer(Answer::No);
        QCOMPARE(edit(column, "Kurz"), "Lindt/");
        QCOMPARE(office.dialogs.asked().size(), 1);
    }
    QCOMPARE(office.number("Select count(*) from Adressen where Anschrift1='L. Meier'"), 1);
    QCOMPARE(edit("suchname", "Lindt AG "), "Lindt AG/");
    office.run("Update Vorgang set lAnschrift1='L. Meier',lPLZ='68165'");
    edit("PLZ", "");
    QCOMPARE(office.rows("Select Nummer from Adressen where PLZ is Null"), "11/14/");
    QCOMPARE(office.number("Select count(*) from Vorgang where lPLZ is Null"), 2); // they deliver to him

    const QString others = "Select * from Adressen where Nummer<>11", before = office.rows(others);
    const auto type = [grid](const QString& column, const QStringList& texts) {
        if (!column.isEmpty()) { // he clicks there
            for (const int row : {2, 1})
                grid->setCurrent(row, grid->column(column));
            Q_EMIT grid->cellClicked(1, grid->column(column));
        }
        for (const QString& text : texts) {
            for (const QChar character : text)
                QTest::keyClicks(QApplication::focusWidget(), character);
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        }
    };
    type("Strasse", {"Weg 1", "50999", "Bonn", "D", "1100", "Meier"}); // line by line
    type("Strasse", {"Weg 2", "", "Ulm"});                             // what is right is passed
    QTest::keyClick(grid, Qt::Key_Tab);
    type("", {"1100", "Meier"});
    QCOMPARE(office.rows("Select Strasse,PLZ,Ort,LKZ,Konto from Adressen where Nummer=11"),
             "Weg 2|50999|Ulm|D|1100/");
    QCOMPARE(office.rows(others), before);
    for (const char* first : {"1110", "1111"}) // corrected
        type("Konto", {first, "1112", "1113"});
    QCOMPARE(office.rows("Select Konto from Adressen order by Suchname").section('/', 0, 2),
             "1111/1112/1113");
}

void Kunden_alleTest::deletesOnlyUnusedAddresses() {
    Customers office;
    office.run("Insert into Rechnung (Adressen_id) values (2)");
    office.run("Insert into Mahnung (Adressen_id) values (3)");
    QTest::keyClick(office.grid(), Qt::Key_Delete);
    office.grid()->selectAll();
    office.dialogs.answer(Answer::No);
    QTest::keyClick(office.grid(), Qt::Key_Delete);
    office.dialogs.answer(Answer::Yes);
    QTest::keyClick(office.grid(), Qt::Key_Delete);
    const QString question = "4 selektierte Datensätze sollen gelöscht werden.\nLöschen ausführen?";
    QCOMPARE(office.dialogs.asked(), (QStringList{"Keine Datensätze selektiert!", question, question,
                                                  "Es konnten nicht alle Datensätze gelöscht werden!\r"
                                                  "Kunden mit Vorgängen bleiben erhalten."}));
    QCOMPARE(office.listed(), "Lindt|Meier|Meyer");

    office.choose("V"); // their ids are those of another table
    office.grid()->selectAll();
    QTest::keyClick(office.grid(), Qt::Key_Delete);
    QCOMPARE(office.number("Select count(*) from Mitarbeiter"), 1);
}

void Kunden_alleTest::handsOneCustomerOver() {
    qint64 picked = 0;
    Customers office([&](qint64 id) { picked = id; });
    QVERIFY(!office.control<Tree>("tree_left")->has("MRoot"));
    office.press("Command1");
    office.grid()->selectAll();
    office.press("Command1");
    QCOMPARE(office.dialogs.asked(),
             (QStringList{"Bitte einen Kunden markieren!", "Bitte genau einen Kunden markieren!"}));
    QVERIFY(office.window->isVisible());
    office.grid()->setCurrent(2);
    Q_EMIT office.grid()->taken(2, 1);
    QCOMPARE(picked, 2);
    QVERIFY(!office.window->isVisible());
}

void Kunden_alleTest::handsOverWhomTheOverviewFinds() {
    qint64 picked = 0;
    Customers office([&](qint64 id) { picked = id; });
    office.press("cmd1(11)");
    auto* overview = office.window->findChild<Adressen*>();
    findControl<QPushButton>(overview, "cmd_suche(0)")->click();
    auto* list = findControl<Grid>(overview, "VSFlexGrid1");
    findControl<PictureButton>(overview, "cmd4(0)")->click();
    overview->findChild<TextBox*>("tx_suchnameneu")->setText("Ha");
    for (const auto& [answer, customer] : {std::pair(Answer::Back, 0), {Answer::Discard, 2}}) {
        list->setCurrent(2);
        office.dialogs.answer(answer);
        QTest::keyClick(list, Qt::Key_Return);
        QCOMPARE(picked, customer);
        QCOMPARE(office.window->isVisible(), customer == 0);
    }
}

void Kunden_alleTest::takesAddressesFromTheArchive() {
    WorkingOffice office;
    office.run("Insert into adressarchiv (suchname,ort) values ('Lindt','Köln')");
    for (const char* name : {"lindt", "Lindt+"})
        office.run(QString("Insert into Adressen (Suchname,Nummer) values ('%1',7)").arg(name));
    office.dialogs.answer(Answer::No);
    QCOMPARE(Übernahme_kundenadresse(1), 0);
    office.dialogs.answer(Answer::Yes);
    QCOMPARE(Übernahme_kundenadresse(1), 3);
    QCOMPARE(office.rows("Select Suchname,Nummer from Adressen where Ort='Köln'"), "Lindt++|8/");
    QCOMPARE(Übernahme_kundenadresse(2), 0);
}

REGISTER_TEST(Kunden_alleTest)
#include "Kunden_alleTest.moc"
