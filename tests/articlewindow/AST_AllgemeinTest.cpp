#include "articlewindow/AST_Allgemein.h"

#include "Drag.h"
#include "FailingDisk.h"
#include "GridText.h"
#include "OpenWindow.h"
#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"

#include <QMenu>

class AST_AllgemeinTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void makesTheFirstService();
    void listsWhatBelongsToANode();
    void findsArticlesAndKeepsThemMarked();
    void commandsFollowWhatIsChosen();
    void keepsPricesTypedByHand();
    void renamesWhatQuotationsOffer();
    void correctsNumbersOfOneSupplier();
    void checksNumbersAgainstThePriceDatabase();
    void changesPartsByDragging();
    void takesPartsInTheirList();
    void putsArticlesOnPagesAndIntoGroups();
    void storesTextsLeftByAnyWay();
    void tellsWhereAnArticleIsInUse();
};

/// The window as the user works in it.
struct Fenster : OpenWindow<AST_Allgemein> {
    bool angeboten(const char* knopf) const { return !control<QPushButton>(knopf)->isHidden(); }
    /// Opens a node's list as Enter does.
    void waehlen(const char* node) const {
        QVERIFY2(baum->select(node), node);
        QTest::keyClick(baum, Qt::Key_Return);
    }
    void Teile_des_ersten_Pakets() const {
        control<ComboBox>("cb_KategorieArtikel")->chooseText("101-Paket");
        waehlen("P");
        liste->setCurrent(1);
        press("cmd3(1)");
    }
    QString gelistet(const QStringList& spalten = {"matchcode"}) const { return gridText(*liste, spalten); }
    void tippen(int zeile, const char* spalte, const QString& text) const {
        liste->edit(zeile, liste->column(spalte));
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Delete);
        QTest::keyClicks(QApplication::focusWidget(), text);
        liste->finishEdit();
    }

    Tree* baum = control<Tree>("TreeL");
    Grid* liste = control<Grid>("VSFlexGrid1");
};

static void Artikel(WorkingOffice& office, const QStringList& zeilen) {
    for (const QString& zeile : zeilen)
        office.run("Insert into Artikel (Matchcode,Kurztext,Stufe,Auslauf_Artikel) values (" + zeile + ")");
}

void AST_AllgemeinTest::makesTheFirstService() {
    WorkingOffice office;
    const Fenster fenster;
    QCOMPARE(fenster.window->windowTitle(), "Artikel (nach Kategorie)");
    QCOMPARE(fenster.control<ComboBox>("cb_KategorieArtikel")->currentText(), "102-Leistung");
    fenster.press("cmd4(0)");
    fenster.control<TextBox>("tx_leistungmatchcode")->setText("WC1");
    fenster.control<QPushButton>("cmd_Leistungneu")->click();
    QCOMPARE(fenster.gelistet(), "WC1/");
    QCOMPARE(fenster.liste->currentRow(), 1);
    QVERIFY(fenster.angeboten("cmd4(3)"));
    QCOMPARE(treeText(*fenster.baum, "L"), "LWC:WC+");
}

void AST_AllgemeinTest::listsWhatBelongsToANode() {
    WorkingOffice office;
    Artikel(office, {"'WC1','Klosett',102,Null", "'WC2','Klosett alt',102,1", "'PA1','Paket',101,0",
                     "'RO1_0','Rohr',100,0", "'RO2_007','Rohr',100,0", "'RO3_007','Rohr alt',100,1",
                     "'BO1_007','Bogen',100,0", "'RO4_000','Rohr',100,0"});
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (7,'West')");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (5,7,'RO2')");
    const Fenster fenster;
    const auto pruefen = [&](const char* stufe, const QList<std::pair<const char*, const char*>>& listen) {
        fenster.control<ComboBox>("cb_KategorieArtikel")->chooseText(stufe);
        for (const auto& [node, artikel] : listen) {
            fenster.baum->setOpen(fenster.baum->node(node).parent, true);
            fenster.waehlen(node);
            QCOMPARE(fenster.gelistet(), artikel);
        }
    };
    pruefen("102-Leistung",
            {{"L", "WC1/"}, {"I", "WC2/"}, {"root_Artikelstamm", "WC1/WC2/"}, {"LWC", "WC1/"}});
    pruefen("101-Paket", {{"P", "PA1/"}, {"Q", ""}});
    pruefen("100-Artikel",
            {{"X", "RO1_0/RO4_000/"}, {"x", "RO3_007/"}, {"DL007", "BO1_007/RO2_007/RO3_007/"}});
    QVERIFY(fenster.angeboten("cmd5(3)") && !fenster.angeboten("cmd6(3)"));
    fenster.waehlen("DL");
    QCOMPARE(fenster.gelistet({"Nummer", "Firma", "Artikel"}), "7|West|1/");
    QVERIFY(!fenster.angeboten("cmd5(3)"));
}

void AST_AllgemeinTest::findsArticlesAndKeepsThemMarked() {
    WorkingOffice office;
    Artikel(office, {"'WC1','Klosett',102,0", "'PA1','Klosettpaket',101,0", "'RO1_0','Rohr',100,0"});
    const Fenster fenster;
    fenster.control<TextBox>("tx_kbn")->setText("WC1 "); // as it is pasted
    QTest::keyClick(fenster.control<TextBox>("tx_kbn"), Qt::Key_Return);
    QCOMPARE(fenster.gelistet(), "WC1/");
    fenster.control<TextBox>("tx_kbn")->clear();
    fenster.control<TextBox>("tx_bez")->setText("klosett");
    QTest::keyClick(fenster.control<TextBox>("tx_bez"), Qt::Key_Return);
    QCOMPARE(fenster.gelistet(), "PA1/WC1/");
    fenster.liste->setSelectedRows({1, 2});
    fenster.press("cmd2(2)");
    QCOMPARE(fenster.liste->selectedRows(), QList<int>({1, 2}));
    QVERIFY(fenster.liste->column("VK_Liste") > 0);

    fenster.liste->setCurrent(2, fenster.liste->column("VK_Liste"));
    fenster.press("cmd2(2)"); // reads the list again
    QCOMPARE(fenster.liste->currentColumn(), fenster.liste->column("VK_Liste"));

    office.run("Delete from Artikel where Matchcode='PA1'");
    fenster.tippen(1, "VK_Liste", "5");
    QCoreApplication::processEvents();
    QCOMPARE(office.dialogs.asked().size(), 1);
    QCOMPARE(fenster.gelistet(), "WC1/");
}

void AST_AllgemeinTest::commandsFollowWhatIsChosen() {
    WorkingOffice office;
    Artikel(office, {"'A1_001','a',100,0", "'A2_001','b',100,0", "'A3_002','c',100,0"});
    for (const char* lieferant : {"1", "2"})
        office.run(QString("Insert into ast_Lieferant (Lieferant,Firma) values (%1,'L%1')").arg(lieferant));
    const Fenster fenster;
    fenster.control<ComboBox>("cb_KategorieArtikel")->chooseText("100-Artikel");
    auto* pane = fenster.window->findChild<AST_Allgemein_eigenschaft*>();
    const auto markieren = [&](int zeile) {
        fenster.liste->setCurrent(zeile);
        QCoreApplication::processEvents();
    };
    const auto beginnen = [&](const char* befehl) {
        fenster.waehlen("DL001");
        markieren(1);
        fenster.press(befehl);
        markieren(1);
        fenster.press("cmd2(1)"); // reads the list again
        QCoreApplication::processEvents();
        QVERIFY2(pane->isVisible(), befehl);
    };
    for (const auto& [befehl, schliesst_bei_Artikel] :
         {std::pair("cmd4(1)", true), {"cmd4(2)", true}, {"cmd4(3)", true}, {"cmd5(3)", false}}) {
        beginnen(befehl);
        markieren(2);
        QCOMPARE(!pane->isVisible(), schliesst_bei_Artikel);
        fenster.waehlen("DL002");
        QCoreApplication::processEvents();
        QVERIFY2(!pane->isVisible(), befehl);
    }

    beginnen("cmd4(1)");
    QTest::keyClicks(fenster.control<TextBox>("tx_artikelmatchcode"), "neu");
    for (const Answer antwort : {Answer::Back, Answer::Discard}) {
        office.dialogs.answer(antwort);
        fenster.press("cmd1(1)"); // a new tree
        QCoreApplication::processEvents();
        QCOMPARE(office.dialogs.asked(),
                 QStringList{"Die Angaben unter „Artikel A1_001“ wurden noch nicht übernommen!\r"
                             "Können sie verworfen werden ?"});
        QCOMPARE(pane->isVisible(), antwort == Answer::Back);
    }

    fenster.waehlen("DL001");
    for (const char* befehl : {"cmd5(0)", "cmd5(5)"}) {
        fenster.liste->setSelectedRows({});
        fenster.press(befehl);
        const auto* markierte = fenster.control<OptionButton>(
            befehl == std::string("cmd5(0)") ? "opt_eigenschaften(1)" : "opt_KalkEigenschaft(1)");
        QVERIFY(!markierte->isChecked());
        markieren(2);
        QVERIFY2(markierte->isChecked(), befehl);
        fenster.liste->setSelectedRows({});
        QCoreApplication::processEvents();
        QVERIFY2(markierte->isChecked(), befehl); // nobody has chosen all
    }
}

void AST_AllgemeinTest::keepsPricesTypedByHand() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Stufe,VK_Faktor,EK_Manuell,Aktualisierung_VK) values "
               "('WC1',102,2,1000,1)");
    const Fenster fenster;
    fenster.waehlen("L");
    fenster.tippen(1, "Rabatt", "r");
    QCOMPARE(office.rows("Select Rabatt from Artikel"), "R/");
    fenster.press("cmd2(2)");
    fenster.tippen(1, "VK_Liste", "12,50");
    fenster.press("cmd5(2)");
    fenster.control<QPushButton>("CMD_LPBerechnung")->click();
    QCOMPARE(office.rows("Select VK,VK_Liste,Aktualisierung_VK from Artikel"), "2000|1250|0/");
    for (const char* unmoeglicher : {"viel", "100000000000000000000"}) {
        fenster.tippen(1, "VK_Liste", unmoeglicher);
        QCOMPARE(fenster.liste->shown(1, "VK_Liste"), "12,50");
    }
    fenster.tippen(1, "VK_Liste", "12,345"); // what shows is stored
    QCOMPARE(fenster.liste->shown(1, "VK_Liste"), "12,35");
    QCOMPARE(office.rows("Select VK_Liste from Artikel"), "1235/");
    fenster.tippen(1, "VK_Faktor", "-5");
    QCOMPARE(office.number("Select count(*) from Artikel where VK_Faktor<0"), 0);
}

void AST_AllgemeinTest::renamesWhatQuotationsOffer() {
    WorkingOffice office;
    Artikel(office, {"'T1','Eiche',102,0", "'T2','Eiche',102,0", "'T3','Eiche',102,0"});
    office.run("Update Artikel set Produkttyp=Kurztext where Matchcode='T1'");
    office.run("Update Artikel set Produkttyp='Innentür' where Matchcode='T2'");
    const Fenster fenster;
    fenster.waehlen("L");
    for (const int zeile : {3, 2})
        fenster.tippen(zeile, "Bezeichnung", "Buche");
    fenster.liste->setCurrent(1);
    fenster.press("cmd4(1)"); // would bring the old name back
    fenster.tippen(1, "Bezeichnung", "Buche");
    QTRY_VERIFY(!fenster.window->findChild<AST_Allgemein_eigenschaft*>()->isVisible());
    const QString erwartet = "Buche|Buche/Buche|Innentür/Buche|/";
    QCOMPARE(office.rows("Select Kurztext,Produkttyp from Artikel"), erwartet);
    QCOMPARE(fenster.gelistet({"Bezeichnung", "Produkttyp"}), erwartet);
}

void AST_AllgemeinTest::correctsNumbersOfOneSupplier() {
    WorkingOffice office;
    for (const char* lieferant : {"1", "2"}) {
        office.run(QString("Insert into ast_Lieferant (Lieferant,Firma) values (%1,'L%1')").arg(lieferant));
        office.run(QString("Insert into Artikel (Matchcode,Stufe) values ('A_00%1',100)").arg(lieferant));
        office.run(
            QString("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (%1,%1,'A')").arg(lieferant));
    }
    const Fenster fenster;
    fenster.control<ComboBox>("cb_KategorieArtikel")->chooseText("100-Artikel");
    fenster.waehlen("DL001");
    fenster.tippen(1, "NKBN", "B");
    fenster.waehlen("DL002");
    QCOMPARE(fenster.gelistet({"KBN", "NKBN"}), "A|/");
    fenster.press("Command3");
    QCOMPARE(office.rows("Select KBN from ast_Datanorm"), "A/A/");
    fenster.waehlen("DL001");
    fenster.tippen(1, "NKBN", "123456789012345678");
    QCOMPARE(fenster.gelistet({"KBN", "NKBN"}), "A|123456789012345/"); // no number is longer
    fenster.tippen(1, "NKBN", "B");
    QCOMPARE(fenster.gelistet({"KBN", "NKBN"}), "A|B/");
    office.dialogs.answer(Answer::Back);
    QVERIFY(!fenster.window->unload());
    fenster.press("Command3");
    QCOMPARE(fenster.gelistet({"Matchcode", "KBN", "NKBN"}), "B_001|B|/");
}

void AST_AllgemeinTest::checksNumbersAgainstThePriceDatabase() {
    WorkingOffice office(usualDialect(), true);
    const Fenster fenster;
    fenster.control<ComboBox>("cb_KategorieArtikel")->chooseText("100-Artikel");
    fenster.waehlen("DL001");
    office.run("Update ast_Datanorm set KBN='fort' where Artikel_id=" + fenster.liste->text(2, "A_ID"));
    fenster.waehlen("DL001");
    fenster.press("Command1");
    QCOMPARE(fenster.liste->text(1, "Status"), "ja");
    QCOMPARE(fenster.liste->text(2, "Status"), "fehlt");
    QCOMPARE(fenster.liste->currentRow(), 2);

    auto* pane = fenster.window->findChild<Datanorm_eigenschaft*>();
    QVERIFY(pane->isVisible());
    Q_EMIT pane->korrigiert("neu");
    QCOMPARE(fenster.liste->text(2, "NKBN"), "neu");
    fenster.waehlen("DL002");
    QVERIFY(!pane->isVisible());
    fenster.waehlen("DL001");
    QCOMPARE(fenster.liste->text(2, "NKBN"), "neu");
    fenster.press("Command1");
    QVERIFY(!pane->isVisible()); // there is no other one to be found
}

void AST_AllgemeinTest::takesPartsInTheirList() {
    WorkingOffice office;
    Artikel(office, {"'PA','Paket',101,0", "'T1','a',100,0", "'T2_0','b',100,0"});
    const Fenster fenster;
    fenster.Teile_des_ersten_Pakets();
    auto* teile = fenster.control<Grid>("VSFlexGrid3");
    const QPoint darunter = teile->viewport()->rect().bottomLeft() + QPoint(9, -9);
    QVERIFY(drop(teile->viewport(), darunter, "Artikel:Artikel_id#2"));
    QCOMPARE(gridText(*teile, {"matchcode"}), "/T1/");
    QVERIFY(drop(teile->viewport(), darunter, "Artikel:Artikel_id#3,3"));
    QTest::keyClick(teile, Qt::Key_Delete); // the old quantity: the part stays
    QTest::keyClicks(teile, "4");
    QVERIFY(teile->finishEdit());
    QCOMPARE(gridText(*teile, {"Menge", "matchcode"}), "1|/1|T1/4|T2_0/1|T2_0/");
    teile->setCurrent(2, teile->column("matchcode"));
    teile->setSelectedRows({2, 3});
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(antwort);
        QTest::keyClick(teile, Qt::Key_Delete);
        QCOMPARE(office.dialogs.asked(), QStringList{"2 Teile entfernen ?"});
        QCOMPARE(gridText(*teile, {"matchcode"}), antwort == Answer::No ? "/T1/T2_0/T2_0/" : "/T2_0/");
    }

    fenster.control<Tree>("Btree")->select("End"); // no package any more
    QTest::keyClick(fenster.control<Tree>("Btree"), Qt::Key_Return);
    QVERIFY(!drop(teile->viewport(), darunter, "Artikel:Artikel_id#2"));
}

void AST_AllgemeinTest::changesPartsByDragging() {
    WorkingOffice office;
    Artikel(office, {"'PA','Paket',101,0", "'T1','a',100,0", "'T2','b',100,0", "'T3','c',100,0"});
    office.run("Update Artikel set EK_Manuell=1000 where Stufe=100");
    for (const char* teil : {"2,1", "3,2"})
        office.run(QString("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values "
                           "(1,%1,1,1)")
                       .arg(teil));
    const Fenster fenster;
    fenster.Teile_des_ersten_Pakets();
    auto* baum = fenster.control<Tree>("Btree");
    auto* teile = fenster.control<Grid>("VSFlexGrid3");
    QCOMPARE(treeText(*baum, "A.1"), "K.1:T1 - a|K.2:T2 - b");
    baum->select("End");
    QTest::keyClick(baum, Qt::Key_Return);
    auto* auswahl = fenster.control<Tree>("ATree");
    auswahl->setOpen("L", true);
    for (int i = 0; i < 2; ++i) // closed, and opened for the same package
        fenster.press("cmd3(1)");
    QCOMPARE(baum->selected().key, "A.1");
    Artikel(office, {"'WC1','Klosett',102,0"});
    baum->select("End");
    QTest::keyClick(baum, Qt::Key_Return);
    QCOMPARE(treeText(*auswahl, "L"), "LWC:WC+");
    for (int i = 0; i < 2; ++i)
        fenster.press("cmd3(1)");
    const auto ablegen = [&](const QString& key, const QString& text) {
        baum->select(key);
        return drop(baum->viewport(), baum->visualRect(baum->currentIndex()).center(), text);
    };
    QVERIFY(ablegen("A.1", "Artikel:Artikel_id#4,4"));
    QTest::keyClicks(QApplication::focusWidget(), "2"); // of the first
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    office.dialogs.answer(Answer::Yes);
    QVERIFY(ablegen("K.1", "Artikel:Artikel_id#3"));
    QVERIFY(!ablegen("A.1", "Artikel:Artikel_id#4;drop"));
    baum->select("A.1");
    QTest::keyClick(baum, Qt::Key_Insert); // the package itself is marked
    QCOMPARE(office.dialogs.asked(),
             QStringList({"T1 - a ersetzen ?", "'PA - Paket' würde sich selbst enthalten!"}));
    QCOMPARE(gridText(*teile, {"nn", "matchcode"}), "|/1|T2/3|T2/4|T3/5|T3/");
    QCOMPARE(teile->shown(1, "EK_Summe"), "50,00");

    baum->select("K.2");
    office.dialogs.answer(Answer::Yes);
    QTest::keyClick(baum, Qt::Key_Delete);
    QCOMPARE(teile->shown(1, "EK_Summe"), "40,00");
    teile->edit(2, teile->column("Menge"));
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Delete);
    QTest::keyClicks(QApplication::focusWidget(), "2,5");
    teile->finishEdit();
    QCOMPARE(teile->shown(1, "EK_Summe"), "55,00");
    QCOMPARE(office.number("Select count(*) from Ast_A_A where Menge=2.5"), 1);

    // A part gets another place, and the next one its quantity.
    const QString naechster = teile->text(3, "AA_ID");
    teile->edit(2, teile->column("nn"));
    QTest::keyClicks(QApplication::focusWidget(), "9");
    const int menge = teile->column("Menge");
    QTest::mouseClick(teile->viewport(), Qt::LeftButton, {},
                      teile->visualRect(teile->model()->index(2, menge)).center());
    QCoreApplication::processEvents();
    QTest::keyClicks(teile, "7");
    teile->finishEdit();
    QCOMPARE(office.rows("Select A_A_id from Ast_A_A where Menge=7"), naechster + '/');
    office.run("Update Ast_A_A set Menge=1 where Menge=7");

    office.run("Update Artikel set EK_Manuell=2000 where Stufe=100");
    fenster.press("cmd5(2)");
    fenster.press("CMD_LPBerechnung");
    QCOMPARE(teile->shown(1, "EK_Summe"), "90,00");

    fenster.press("cmd4(2)");
    fenster.control<TextBox>("tx_leistungmatchcode")->setText("PA2");
    fenster.press("cmd_Leistungneu");
    QCOMPARE(baum->selected().text, "PA2 - Paket"); // whoever goes on changes the copy
}

void AST_AllgemeinTest::putsArticlesOnPagesAndIntoGroups() {
    WorkingOffice office;
    Artikel(office, {"'WC1','a',102,0", "'WC2','b',102,0"});
    office.run("Insert into adp_register (Reg,Kapitel,Nametext) values ('A',0,'Bad')");
    office.run("Insert into adp_register (Reg,Kapitel,Nametext) values ('A',1,'WC')");
    office.run("Insert into adp_Struktur (Reg,Kapitel,Seite,Nametext) values ('A',1,1,'Becken')");
    const Fenster fenster;
    fenster.press("cmd1(2)");
    const auto ablegen = [&](const char* key) {
        fenster.baum->select(key);
        const QPoint stelle = fenster.baum->visualRect(fenster.baum->currentIndex()).center();
        return drop(fenster.baum->viewport(), stelle, "Artikel:Artikel_id#2,1");
    };
    fenster.baum->setOpen("VA", true);
    const QPoint oben = fenster.baum->viewport()->rect().topLeft();
    Q_EMIT fenster.baum->customContextMenuRequested(oben + QPoint(5, 5)); // marked or not
    auto* menue = fenster.window->findChild<QMenu*>("mnu_Preisliste");
    QVERIFY(menue);
    menue->close();
    QVERIFY(!ablegen("VA.1"));
    QVERIFY(ablegen("v1"));
    for (const char* node : {"V", "VA", "VA.1"}) {
        fenster.waehlen(node);
        QCOMPARE(fenster.gelistet(), "WC1/WC2/");
    }
    fenster.waehlen("v1");
    QCOMPARE(fenster.gelistet({"nn", "matchcode"}), "1|WC2/2|WC1/");
    fenster.liste->setCurrent(1);
    office.dialogs.answer(Answer::Yes);
    QTest::keyClick(fenster.liste, Qt::Key_Delete);
    QCOMPARE(office.dialogs.asked(), QStringList{"1 Artikel von der Seite entfernen ?"});
    QCOMPARE(fenster.gelistet(), "WC1/");

    office.run("Insert into AST_Warengruppen (Hauptwarengruppe,Bezeichnung) values ('10','Sanitär')");
    office.run("Insert into AST_Warengruppen (Hauptwarengruppe,Warengruppe,Bezeichnung) values "
               "('10','99','Becken')");
    office.run("Insert into Warengruppen (Hauptwarengruppe,Warengruppe,Bezeichnung) values ('10','50','WC')");
    fenster.control<ComboBox>("cb_GruppenArtikel")->chooseText("1-Warengruppen");
    QCOMPARE(treeText(*fenster.baum, "W10"), "W10.50:50 - WC|W10.99:99 - Becken");
    office.dialogs.answer(Answer::Yes);
    QVERIFY(ablegen("W10.99"));
    fenster.waehlen("W10.99");
    QCOMPARE(fenster.gelistet({"Hauptwarengruppe", "Warengruppe"}), "10|99/10|99/");
}

void AST_AllgemeinTest::storesTextsLeftByAnyWay() {
    WorkingOffice office;
    Artikel(office, {"'WC1','a',102,0", "'WC2','b',102,0"});
    const auto text = [&](int id) {
        return office.rows(QString("Select Nametext from adp_S_Itemtext where [Memo] like '%neu%' and "
                                   "Item_ID=%1")
                               .arg(id));
    };
    {
        const Fenster fenster;
        fenster.waehlen("L");
        fenster.press("cmd3(2)");
        auto* box = fenster.control<RichTextBox>("RichTextBoxP");
        QVERIFY(!box->isEnabled());
        fenster.liste->setCurrent(1, fenster.liste->column("Bezeichnung"));
        fenster.liste->setFocus();
        for (int i = 0; i < 2; ++i) // closed, and opened to write it
            fenster.press("cmd3(2)");
        QTest::keyClicks(QApplication::focusWidget(), "n");
        QTest::keyClicks(QApplication::focusWidget(), "eu 1");
        fenster.liste->setCurrent(2);
        QCOMPARE(text(1), "Angebotstext/");
        QCOMPARE(box->plain(), "");
        QTest::keyClicks(box, "neu 2");
    }
    QCOMPARE(text(2), "Angebotstext/");
    const Fenster fenster;
    fenster.waehlen("L");
    fenster.liste->setCurrent(1);
    fenster.press("cmd3(2)");
    auto* box = fenster.control<RichTextBox>("RichTextBoxP");
    QCOMPARE(box->plain().trimmed(), "neu 1");
    // A colleague changes it, too.
    for (const auto& [antwort, seiner, bleibt] :
         {std::tuple(Answer::No, "seiner", "seiner"), {Answer::Yes, "noch einer", "meiner"}}) {
        box->selectAll();
        QTest::keyClicks(box, "meiner");
        office.run("Update adp_S_Itemtext set [Memo]='" + QString(seiner) + "' where Item_ID=1");
        office.dialogs.answer(antwort);
        fenster.press("cmd3(2)");
        QCOMPARE(office.dialogs.asked().size(), 1);
        QCOMPARE(box->plain().trimmed(), bleibt);
    }
    QTest::keyClicks(box, "!");
    {
        const UnreadableDisk share;
        fenster.liste->setCurrent(2);
        QCOMPARE(office.dialogs.asked().size(), 1);
    }
    QVERIFY(!box->isEnabled()); // else the first one's text would be changed for the second
    fenster.liste->setCurrent(1);
    box->selectAll();
    QTest::keyClick(box, Qt::Key_Delete);
    fenster.press("cmd3(2)");
    QCOMPARE(office.number("Select count(*) from adp_S_Itemtext"), 1);
}

void AST_AllgemeinTest::tellsWhereAnArticleIsInUse() {
    WorkingOffice office;
    Artikel(office, {"'PA','Paket',102,0", "'T1','a',102,0"});
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (1,2,3)");
    office.run("Insert into adp_Struktur (Register,Nametext) values ('A.1.1','Becken')");
    office.run("Insert into adp_S_Item (Struktur_ID,Item_ID) values (1,2)");
    const Fenster fenster;
    fenster.waehlen("L");
    fenster.liste->setCurrent(2);
    fenster.press("cmd3(3)");
    QCOMPARE(gridText(*fenster.control<Grid>("VSFlexGrid3"), {"Art", "Nummer", "Bezeichnung", "Menge"}),
             "Hinterlegung|PA|Paket|3/Preisliste|A.1.1|Becken|/");
}

REGISTER_TEST(AST_AllgemeinTest)
#include "AST_AllgemeinTest.moc"
