#include "criteria/Partner_kriterien.h"

#include "GridText.h"
#include "OpenWindow.h"
#include "Test.h"
#include "WorkingOffice.h"

/// The window on an office, worked in by mouse and keys.
struct Kriterienfenster : WorkingOffice, OpenWindow<Partner_kriterien> {
    void waehlen(const char* baum, const char* key) const {
        auto* tree = control<Tree>(baum);
        QVERIFY2(tree->select(key), key);
        Q_EMIT tree->clicked(tree->node(key), Qt::LeftButton);
    }
    void tippen(int zeile, const char* spalte, const QString& text) const {
        grid->edit(zeile, grid->column(spalte));
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Delete);
        QTest::keyClicks(QApplication::focusWidget(), text);
        grid->finishEdit();
    }

    Grid* grid = control<Grid>("fgrid");
};

class Partner_kriterienTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void editsLists();
    void keepsWhatProgramAndArticlesRelyOn();
    void renamesDiscountGroupsWithTheirArticles();
    void refusesPercentagesOutOfRange();
    void classifiesArticles();
    void givesASupplierToThoseWithout();
};

void Partner_kriterienTest::editsLists() {
    Kriterienfenster buero;
    QVERIFY(!buero.grid->isVisible());
    buero.waehlen("tree_left", "anrede");
    buero.press("cmd1(0)");
    auto* box = buero.control<TextBox>("Tx_anrede");
    QTest::keyClicks(box, "Frau");
    buero.window->hide(); // to another window and back
    buero.window->open();
    QCOMPARE(box->text(), "Frau");
    buero.press("cmd_anrede");
    QCOMPARE(gridText(*buero.grid, {"anrede"}), "Frau/");
    QVERIFY(!box->isVisible());
    QCOMPARE(buero.window->focusWidget(), buero.grid);
    for (const Answer antwort : {Answer::No, Answer::Yes}) { // the next entry, or a correction
        buero.dialogs.answer(antwort);
        for (const char* getippt : {"H", "errn"})
            QTest::keyClicks(buero.window->focusWidget(), getippt);
        QVERIFY(buero.grid->settle()); // a command goes on, whatever the answer
        QCOMPARE(buero.dialogs.asked(), QStringList{"„Frau“ ersetzen ?"});
        QCOMPARE(gridText(*buero.grid, {"anrede"}), antwort == Answer::Yes ? "Herrn/" : "Frau/");
    }
    buero.tippen(1, "anrede", " ");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Bitte Anrede angeben!"});
    QCOMPARE(buero.rows("Select anrede from anrede"), "Herrn/");

    buero.press("cmd1(0)");
    buero.press("cmd_anrede"); // nothing typed
    QCOMPARE(buero.dialogs.asked(), QStringList{"Bitte Anrede angeben!"});
    QVERIFY(box->isVisible());
    QTest::keyClicks(box, "Familie");
    for (const Answer antwort : {Answer::Back, Answer::Discard}) {
        buero.dialogs.answer(antwort);
        buero.waehlen("tree_left", "Vorgangsart");
        QCOMPARE(box->isVisible(), antwort == Answer::Back);
    }
    buero.dialogs.asked();
    buero.waehlen("tree_left", "anrede");

    buero.dialogs.answer(Answer::Yes);
    buero.grid->setCurrent(1);
    QTest::keyClick(buero.grid, Qt::Key_Delete);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Eintrag löschen ?"});
    QCOMPARE(buero.grid->rowCount(), 0);

    buero.waehlen("tree_left", "ast_Lieferant");
    buero.press("cmd1(0)");
    buero.control<TextBox>("tx_lnummer")->setText("7");
    buero.control<TextBox>("Tx_Firma")->setText("West");
    buero.press("cmd_lieferant");
    QCOMPARE(buero.grid->currentColumn(), buero.grid->column("Telefon1")); // is typed next
    QTest::keyClicks(buero.grid, "0621 1");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    QCOMPARE(buero.grid->currentColumn(), buero.grid->column("Fax"));
    for (const auto& [taste, weiter] : {std::pair(Qt::Key_Tab, "Telefon1"), {Qt::Key_Return, "Fax"}}) {
        buero.grid->setCurrent(1, buero.grid->column("Firma"));
        QTest::keyClicks(buero.grid, "Ost");
        QTest::keyClick(QApplication::focusWidget(), taste);
        QCOMPARE(buero.grid->currentColumn(), buero.grid->column(weiter)); // corrected, too, or empty
    }

    buero.waehlen("tree_left", "Mitarbeiter");
    buero.press("cmd1(0)");
    buero.control<TextBox>("tx_signatur")->setText("WB");
    buero.press("cmd_mitarbeiter(0)");
    buero.tippen(1, "Suchname", "West");
    buero.run("Insert into Mitarbeiter (Signatur,Suchname) values ('AA','')"); // a colleague, above
    OpenWindow(new Window("elsewhere"));
    buero.window->open();
    QVERIFY(QTest::qWaitForWindowActive(buero.window));
    QCOMPARE(buero.grid->text(buero.grid->currentRow(), "Signatur"), "WB");
    QTest::keyClick(buero.grid, Qt::Key_Return); // on in his row
    QCOMPARE(buero.grid->currentColumn(), buero.grid->column("Dokumentanrede"));
    buero.press("cmd1(1)");
    buero.control<TextBox>("tx_signatur")->setText("WM");
    buero.press("cmd_mitarbeiter(1)");
    QCOMPARE(buero.rows("Select Signatur from Mitarbeiter order by Signatur"), "AA/WM/");
    buero.press("cmd1(1)");
    buero.grid->setCurrent(3 - buero.grid->currentRow());
    QVERIFY(!buero.control<TextBox>("tx_signatur")->isVisible()); // it was for the other one
}

void Partner_kriterienTest::keepsWhatProgramAndArticlesRelyOn() {
    Kriterienfenster buero;
    buero.run("Insert into ast_stufe (Stufe,Bezeichnung) values (20,'Werkzeug')");
    buero.waehlen("tree_left", "ast_stufe");
    buero.tippen(1, "Bezeichnung", "Extras"); // 9, Sonderleistung
    QCOMPARE(buero.dialogs.asked().size(), 1);
    buero.tippen(2, "Bezeichnung", "Kleinteile");
    QCOMPARE(buero.rows("Select Bezeichnung from ast_stufe where Stufe<60 order by Stufe"),
             "Sonderleistung/Kleinteile/Arbeitszeit/");

    buero.run("Delete from ast_Lieferant");
    buero.run("Insert into ast_Lieferant (Lieferant,Firma) values (7,'A')");
    buero.run("Insert into ast_Lieferant (Firma) values ('B')");
    buero.waehlen("tree_left", "ast_Lieferant");
    QVERIFY(!buero.grid->isEditable(1, buero.grid->column("Lieferant")));
    buero.tippen(2, "Lieferant", "7");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Lieferantennummer existiert bereits!"});
    buero.tippen(2, "Lieferant", "8");
    QCOMPARE(buero.rows("Select Lieferant from ast_Lieferant"), "7/8/");
    QVERIFY(!buero.grid->isEditable(2, buero.grid->column("Lieferant")));
    buero.run("Insert into ast_Lieferant (Firma) values ('C')");
    buero.waehlen("tree_left", "ast_Lieferant");
    buero.run("Update ast_Lieferant set Lieferant=9 where Firma='C'"); // a colleague
    buero.tippen(3, "Lieferant", "10");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Der Lieferant hat inzwischen eine Nummer."});
}

void Partner_kriterienTest::renamesDiscountGroupsWithTheirArticles() {
    Kriterienfenster buero;
    for (const char* gruppe : {"'R1',7", "'R2',7", "'R1',8"})
        buero.run("Insert into AST_Rabattgruppe (RGR,Liefer) values (" + QString(gruppe) + ')');
    for (const char* artikel : {"1,7,'R1'", "2,8,'R1'", "3,7,Null"})
        buero.run("Insert into ast_Datanorm (Artikel_id,Lieferant,RGR) values (" + QString(artikel) + ')');
    buero.run("Insert into Artikel (Rabattgruppe) values ('R1')");
    buero.waehlen("tree_left", "anrede");
    Kriterienliste liste(*Kriterium::von("Rabattgruppe")); // not in every edition's tree
    liste.zeigen(buero.grid);
    buero.tippen(1, "RGR", "R3");
    for (const char* name : {"R2", " "})
        buero.tippen(1, "RGR", name);
    buero.tippen(1, "Liefer", "9");
    buero.tippen(2, "Liefer", "9");                                   // has no articles
    buero.run("Update AST_Rabattgruppe set RGR='R5' where RGR='R2'"); // a colleague
    buero.tippen(2, "RGR", "R4");
    QCOMPARE(buero.dialogs.asked(),
             (QStringList{"Der Lieferant hat schon eine Rabattgruppe R2.", "Bitte Rabattgruppe angeben!",
                          "Die Rabattgruppe hat noch Artikel. Sie bleibt bei ihrem Lieferanten.",
                          "Die Rabattgruppe heißt inzwischen R5.\rBitte öffnen Sie die Liste neu."}));
    QCOMPARE(buero.rows("Select RGR,Liefer from AST_Rabattgruppe order by Rabattgruppe_id"),
             "R3|7/R5|9/R1|8/");
    QCOMPARE(buero.rows("Select RGR from ast_Datanorm order by Artikel_id"), "R3/R1//");
    QCOMPARE(buero.rows("Select Rabattgruppe from Artikel"), "R3/");
}

void Partner_kriterienTest::refusesPercentagesOutOfRange() {
    Kriterienfenster buero;
    buero.run("Insert into Mitarbeiter (Signatur) values ('AA')");
    buero.waehlen("tree_left", "Mitarbeiter");
    for (const char* text : {"150", "-1", "100"})
        buero.tippen(1, "VK_prov", text);
    QCOMPARE(buero.rows("Select VK_prov from Mitarbeiter"), "100/");
    QCOMPARE(buero.dialogs.asked(),
             QStringList({"„150“ geht hier nicht. Bitte eine Zahl von 0 bis 100 eingeben.",
                          "„-1“ geht hier nicht. Bitte eine Zahl von 0 bis 100 eingeben."}));
    buero.waehlen("tree_left", "Rabatte");
    buero.tippen(1, "Rabatt", "-150");
    QCOMPARE(buero.dialogs.asked().size(), 1);
    buero.tippen(1, "Rabatt", "1000");
    QCOMPARE(buero.rows("Select Rabatt from Rabatte"), "1000/");
}

static void Artikel(WorkingOffice& office, const QStringList& zeilen) {
    for (const QString& zeile : zeilen)
        office.run("Insert into Artikel (Matchcode,Stufe,Auslauf_Artikel,Lager_Artikel) values (" + zeile
                   + ")");
}

void Partner_kriterienTest::classifiesArticles() {
    Kriterienfenster buero;
    Artikel(buero, {"'WT1',102,0,0", "'WT2',102,1,0", "'AB1',102,0,0", "'R1_007',100,0,0", "'R2_008',100,0,1",
                    "'R3_008',100,0,0"});
    buero.run("Insert into ast_Lieferant (Lieferant,Firma) values (7,'West')");
    for (const char* id : {"5", "6"})
        buero.run(QString("Insert into ast_Datanorm (Artikel_id,Lieferant) values (%1,7)").arg(id));
    buero.run("Insert into ast_stufe (Bezeichnung) values ('ohne Stufe')");
    buero.press("cmd1(8)");
    auto* liste = buero.control<Grid>("Listview_Artikel");
    auto* vtree = buero.control<Tree>("vtree");
    const auto gelistet = [&](const char* key) {
        vtree->setOpen(vtree->node(key).parent, true);
        buero.waehlen("vtree", key);
        return gridText(*liste, {"Matchcode"});
    };
    QCOMPARE(gridText(*liste, {"Stand", "Matchcode"}), "L*|AB1/L*|WT1/L*|WT2/");
    vtree->setOpen("L", true);
    vtree->setOpen("DL", true);
    QCOMPARE(gelistet("DL007"), "R1_007/R2_008/"); // also what is in stock of his
    QCOMPARE(gelistet("root"), "");
    QCOMPARE(gelistet("LWT"), "WT1/WT2/"); // discontinued ones, too

    buero.control<Tree>("tree_left")->setOpen("F.Auslauf_artikel", true);
    buero.waehlen("tree_left", "F.Auslauf_artikel.1");
    buero.press("cmd1(9)");
    QVERIFY(buero.dialogs.asked().value(0).startsWith("Es sind keine Artikel angekreuzt!"));
    liste->setSelectedRows({1});
    buero.press("cmd3(0)");
    buero.press("cmd1(9)");
    QCOMPARE(buero.rows("Select Matchcode from Artikel where Auslauf_Artikel=1"), "WT1/WT2/");
    QVERIFY(!liste->isTicked(1, 1));
}

void Partner_kriterienTest::givesASupplierToThoseWithout() {
    Kriterienfenster buero;
    Artikel(buero, {"'WT1',102,0,0", "'Waschtischunterschrank',102,0,0"});
    for (const char* nummer : {"7", "8"})
        buero.run(QString("Insert into ast_Lieferant (Lieferant,Firma) values (%1,'F%1')").arg(nummer));
    buero.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (1,8,'4711')");
    buero.run("Insert into Lager (Artikel_id) values (2)");
    buero.press("cmd1(8)");
    auto* liste = buero.control<Grid>("Listview_Artikel");
    buero.control<Tree>("tree_left")->setOpen("ast_Lieferant", true);
    for (int mal = 0; mal < 2; ++mal) {
        buero.waehlen("tree_left", "ast_Lieferant.7");
        liste->setSelectedRows({1, 2});
        buero.press("cmd3(0)");
        buero.press("cmd1(9)");
        QCOMPARE(buero.dialogs.asked(),
                 QStringList{"1 Artikel haben schon einen anderen Lieferanten und behalten ihn."});
        QCOMPARE(buero.rows("Select Artikel_id,Lieferant,KBN from ast_Datanorm"),
                 "1|8|4711/2|7|Waschtischunter/");
    }
    QCOMPARE(buero.rows("Select Datanorm_id from Lager"), "2/");
}

REGISTER_TEST(Partner_kriterienTest)
#include "Partner_kriterienTest.moc"
