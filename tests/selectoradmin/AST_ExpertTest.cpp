#include "selectoradmin/AST_Expert.h"

#include "GridText.h"
#include "OpenWindow.h"
#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"
#include "selectoradmin/Artikelgruppen.h"
#include "selectoradmin/Zubehoerrahmen.h"

class AST_ExpertTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writesKnowledgeAndTriesItOut();
    void keepsGroupsAndAccessories();
    void givesFeatures();
    void excludesPages();
    void comparesAccessories();
};

/// The window as the product expert works in it, on the sample office.
struct Wissensfenster : OpenWindow<AST_Expert> {
    static void waehlen(Tree* tree, const QString& node) {
        QVERIFY2(tree->select(node), qPrintable(node));
        Q_EMIT tree->chosen(tree->node(node));
    }
    void menue(const QString& node, const char* eintrag) const {
        waehlen(baum, node);
        Q_EMIT baum->customContextMenuRequested(baum->visualRect(baum->currentIndex()).center());
        auto* aktion = baum->window()->findChild<QAction*>(eintrag);
        QVERIFY2(aktion, eintrag);
        aktion->trigger();
        delete aktion->parent();
    }
    void suchen(const char* nummer) const {
        control<TextBox>("tx_kbn")->setText(nummer);
        press("cmd_suche(0)");
    }
    QString gelistet(const QStringList& spalten = {"matchcode"}) const { return gridText(*liste, spalten); }

    Tree *baum = control<Tree>("TreeL"), *fragen = control<Tree>("ATree");
    Grid *liste = control<Grid>("VSFlexGrid1"), *antworten = control<Grid>("VSFlexGrid3");
};

static QString id(const char* nummer) {
    return WorkingOffice::rows("Select Artikel_id from Artikel where Matchcode='" + QString(nummer) + "'")
        .chopped(1);
}

void AST_ExpertTest::writesKnowledgeAndTriesItOut() {
    WorkingOffice office(usualDialect(), true);
    const Wissensfenster fenster;
    QCOMPARE(fenster.window->windowTitle(), "Expertenmodus");
    fenster.press("cmd3(1)");
    fenster.press("cmd4(0)");
    fenster.control<QWidget>("txFrage")->setFocus();
    QTest::keyClicks(fenster.control<QWidget>("txFrage"), "Welche Farbe?");
    Grid* werte = fenster.control<Grid>("AntwGrid");
    for (const char* wert : {"weis", "weiß", "schwarz"}) {
        if (wert == QString("weiß")) // a correction: the next answer comes behind the last, all the same
            werte->setCurrent(1, werte->column("Wert"));
        werte->edit(werte->currentRow(), werte->currentColumn());
        QTest::keyClicks(werte->findChildren<TextBox*>().last(), wert);
        QTest::keyClick(werte->findChildren<TextBox*>().last(), Qt::Key_Return);
    }
    werte->setCurrent(1, werte->column("Wert"));
    QTest::keyClick(werte, Qt::Key_Return); // that one is right
    for (const QChar zeichen : QString("schwarz"))
        QTest::keyClicks(QApplication::focusWidget(), zeichen);
    office.dialogs.answer(Answer::Cancel); // another command would drop the question
    fenster.press("cmd6(1)");
    fenster.press("CMD_FrageNeu");
    const QString frage =
        office.rows("Select Frage_id from AST_Frage where Frage='Welche Farbe?'").chopped(1);
    QCOMPARE(office.rows("Select nn,Wert from AST_Frage_Value where Frage_id=" + frage), "1|weiß/2|schwarz/");

    // The first search in a fresh window lists something; one of the articles is white only.
    fenster.suchen("WT1");
    const QString alle = fenster.gelistet();
    QVERIFY(alle.contains("WT150/"));
    fenster.waehlen(fenster.fragen, "F." + frage);
    QCOMPARE(gridText(*fenster.antworten, {"Antwort"}), "weiß/schwarz/");
    fenster.antworten->setCurrent(1);
    const int zeile = int(alle.left(alle.indexOf("WT150/")).count(u'/')) + 1;
    fenster.liste->setCurrent(zeile);
    fenster.liste->setSelectedRows({zeile});
    fenster.press("Command1(0)");
    fenster.control<OptionButton>("OptZuordnung(1)")->choose();
    fenster.press("CMDZuordnung");

    fenster.antworten->setCurrent(2);
    fenster.press("cmd7(1)");
    fenster.press("cmd2(2)");
    QCOMPARE(fenster.gelistet(), QString(alle).remove("WT150/"));
    fenster.press("cmd2(3)");
    QCOMPARE(fenster.gelistet(), "WT150/");

    // What excludes the article, until it does so no more.
    fenster.liste->setCurrent(1);
    fenster.liste->setSelectedRows({1});
    fenster.press("cmd3(2)");
    QCOMPARE(gridText(*fenster.antworten, {"Antwort"}).count("schwarz/"), 1);
    for (int i = 1; i <= fenster.antworten->rowCount(); ++i)
        if (fenster.antworten->text(i, "Antwort") == "schwarz")
            fenster.antworten->setSelectedRows({i});
    fenster.press("cmd7(4)");
    QVERIFY(!gridText(*fenster.antworten, {"Antwort"}).contains("schwarz/"));

    // Storing a question leaves the one chosen that was clicked last, with its answer.
    fenster.press("cmd3(1)");
    fenster.waehlen(fenster.fragen, "F.1");
    fenster.press("cmd5(0)");
    fenster.control<TextBox>("txTipTitel")->setText("x");
    fenster.waehlen(fenster.fragen, "F." + frage);
    fenster.antworten->setCurrent(2);
    fenster.press("CMD_FrageNeu");
    QCOMPARE(fenster.antworten->currentRow(), 2);
    office.dialogs.asked();
    office.dialogs.answer(Answer::Yes);
    fenster.press("cmd5(1)");
    QCOMPARE(office.dialogs.asked(),
             QStringList("'62 - Welche Farbe? (wird nicht gefragt)'\rLöschen der Frage ausführen ?"));
    QVERIFY(!fenster.fragen->has("F." + frage));
    QCOMPARE(office.rows("Select * from AST_Frage_Value where Frage_id=" + frage), "");
}

void AST_ExpertTest::keepsGroupsAndAccessories() {
    WorkingOffice office(usualDialect(), true);
    const Wissensfenster fenster;
    fenster.press("cmd1(3)");
    fenster.menue("AG1", "mnu_alternativgruppe(1)");
    fenster.control<TextBox>("tx_GRBezeichnung")->setText("Waschplatz");
    fenster.press("CMD_GRNeu");
    const QString gruppe = "AG1." + office.rows("Select max(Gruppe_id) from AST_Alternativgruppe").chopped(1);
    QCOMPARE(fenster.baum->selected().key, gruppe);
    office.run("Delete from Ast_Zubehör_A");
    fenster.menue(gruppe, "mnu_alternativgruppe(6)");
    fenster.waehlen(fenster.baum, "AG1.1"); // none is meant any more
    QTRY_VERIFY(!fenster.control("FRM_GruppeInsert")->isVisible());
    fenster.menue(gruppe, "mnu_alternativgruppe(6)");
    fenster.control<QPlainTextEdit>("tx_Matchcodeliste")->setPlainText("WT150,HK10610");
    fenster.press("CMD_GruppeInsert");
    QCOMPARE(fenster.gelistet(), "HK10610/WT150/");

    fenster.baum->setOpen(gruppe, true);
    const QString artikel = gruppe + u'.' + id("WT150");
    fenster.suchen("HV1K");
    fenster.liste->setSelectedRows({1, 2});
    fenster.baum->select(artikel);
    fenster.press("Command1(0)");
    QCOMPARE(fenster.control<QGroupBox>("FRM_Alternativzuordnung")->title(), "als Zubehör");
    fenster.press("CMD_Alternativzuordnung");
    fenster.waehlen(fenster.baum, artikel);
    QCOMPARE(fenster.gelistet(), "HV1K/HV1K_002/");
    fenster.liste->edit(2, fenster.liste->column("nn"));
    QTest::keyClicks(fenster.liste->findChild<TextBox*>(), "7");
    QVERIFY(fenster.liste->finishEdit());
    QCOMPARE(office.rows("Select nn from Ast_Zubehör_A where nn is not Null"), "7/");
    fenster.liste->setSelectedRows({2});
    fenster.press("Command1(3)");
    fenster.control<ComboBox>("cb_VonGruppe")->chooseText("Waschplatz");
    fenster.press("CMD_VonGruppe");
    QCOMPARE(office.rows("Select count(*) from Ast_Zubehör_A where Gruppe_n_id=" + gruppe.mid(4)), "1/");

    office.run("Insert into Ast_Zubehör_A (Artikel_id,Artikel_n_id) values (" + id("HK10610") + ",1)");
    for (const auto& [antwort, anzahl] : {std::pair(Answer::No, 1), {Answer::Yes, 2}}) {
        office.dialogs.answer(antwort);
        fenster.menue(artikel, "mnu_alternativgruppe(7)");
        const QStringList gefragt = office.dialogs.asked();
        QVERIFY(gefragt.size() == 1 && gefragt[0].contains("WT150"));
        QVERIFY(gefragt[0].contains("\r1 davon verlieren ihr eigenes."));
        QCOMPARE(office.number("Select count(*) from Ast_Zubehör_A where Artikel_id=" + id("HK10610")),
                 anzahl);
    }

    office.dialogs.answer(Answer::Yes);
    fenster.liste->setSelectedRows({1});
    fenster.press("Command1(2)");
    QCOMPARE(fenster.liste->rowCount(), 1);
    office.dialogs.answer(Answer::Yes);
    fenster.menue(gruppe, "mnu_alternativgruppe(11)");
    QVERIFY(!fenster.baum->has(gruppe));
    QCOMPARE(office.rows("Select count(*) from Ast_Zubehör_A where Gruppe_n_id=" + gruppe.mid(4)), "0/");
}

void AST_ExpertTest::givesFeatures() {
    WorkingOffice office(usualDialect(), true);
    office.run("Delete from AST_Merkmal_A");
    const Wissensfenster fenster;
    fenster.suchen("HV1K");
    fenster.press("cmd1(4)");
    fenster.liste->setSelectedRows({1, 2});
    fenster.baum->select("MG1.1.12");
    fenster.press("Command1(0)");
    fenster.press("CMD_Alternativzuordnung");
    fenster.waehlen(fenster.baum, "MG1.1");
    QCOMPARE(fenster.gelistet(), "HV1K/HV1K_002/");
    fenster.liste->setSelectedRows({1});
    office.dialogs.answer(Answer::Yes);
    fenster.press("Command1(2)");
    QCOMPARE(fenster.gelistet(), "HV1K_002/");

    // The other answer excludes it now; why it can't be released is told.
    fenster.liste->setCurrent(1);
    fenster.press("cmd3(2)");
    for (int i = 1; i <= fenster.antworten->rowCount(); ++i)
        if (fenster.antworten->text(i, "ID") == "11")
            fenster.antworten->setSelectedRows({i});
    office.dialogs.asked();
    fenster.press("cmd7(4)");
    QCOMPARE(office.dialogs.asked(),
             QStringList{"Der Artikel ist durch ein Merkmal ausgeschlossen: Er hat eine andere Antwort."});
    fenster.press("cmd2(4)");
    // Each row is an answer that excludes the page; only the marked ones go.
    const int antworten = office.number("Select count(*) from AST_Frage_Struktur");
    fenster.liste->setSelectedRows({1, 4});
    QVERIFY(fenster.liste->text(1, "F_ID") != fenster.liste->text(4, "F_ID"));
    office.dialogs.answer(Answer::Yes);
    fenster.press("Command1(2)");
    QCOMPARE(office.number("Select count(*) from AST_Frage_Struktur"), antworten - 2);
    fenster.press("cmd1(3)"); // no pages here: articles again
    fenster.waehlen(fenster.baum, "AG1.1");
    QVERIFY(fenster.control<PictureButton>("cmd2(1)")->isChecked());
    fenster.baum->select("AG1.2"); // clicked, and a button pressed before it is listed
    fenster.press("cmd2(2)");
    QVERIFY(fenster.gelistet().startsWith("KE5"));
}

void AST_ExpertTest::excludesPages() {
    WorkingOffice office(usualDialect(), true);
    office.run("Delete from AST_Frage_Struktur");
    office.run("Delete from AST_Frage_A");
    office.run("Delete from AST_Merkmal_A");
    const Wissensfenster fenster;
    fenster.press("cmd1(2)");
    fenster.press("cmd3(1)");
    fenster.waehlen(fenster.fragen, "F.1.11");
    fenster.antworten->setCurrent(1);
    fenster.waehlen(fenster.baum, "V01.1");
    fenster.press("Command1(0)");
    fenster.control<CheckBox>("chkZuordnungPreisliste")->setChecked(true);
    fenster.press("CMDZuordnung");
    const int seiten = fenster.baum->childCount("V01.1");
    QCOMPARE(office.number("Select count(*) from AST_Frage_Struktur"), seiten);

    fenster.press("cmd2(2)");
    QVERIFY(fenster.baum->has("V01.1")); // not answered yet
    fenster.press("cmd7(1)");
    fenster.press("cmd2(2)");
    QVERIFY(!fenster.baum->has("V01.1") && fenster.baum->has("V01.2"));
    fenster.press("cmd2(3)");
    QCOMPARE(fenster.baum->childCount("V01.1"), seiten);
    QVERIFY(!fenster.baum->has("V01.2"));
}

/// A and B are in a group; C goes with both, D with B alone.
void AST_ExpertTest::comparesAccessories() {
    WorkingOffice office;
    for (const char* nummer : {"A", "B", "C", "D"})
        office.run(QString("Insert into Artikel (Matchcode,Kurztext) values ('%1','x')").arg(nummer));
    Neuanlage_Alternativgruppe("Gruppe", {1, 2});
    Einfuegen_Zubehoer(1, {{3}});
    Einfuegen_Zubehoer(2, {{3}, {4}});
    Zubehoerrahmen rahmen;
    rahmen.show();
    const auto gezeigt = [&](const char* grid) {
        return gridText(*findControl<Grid>(&rahmen, grid), {"Matchcode", "nn"});
    };
    rahmen.zeigen(2, "B - x");
    QCOMPARE(gezeigt("VSFlexGrid1"), "C|1/D|2/");
    QCOMPARE(gezeigt("VSFlexGrid2"), "A|1/"); // has C, too
    findControl<ComboBox>(&rahmen, "cb_AlternativArtikel")->chooseKey(1);
    QCOMPARE(gezeigt("VSFlexGrid1"), "C|1/");
    QCOMPARE(gezeigt("VSFlexGrid2"), "B|1/");
    Q_EMIT findControl<Grid>(&rahmen, "VSFlexGrid2")->taken(1, 5);
    QCOMPARE(gezeigt("VSFlexGrid2"), "C|1/D|2/");
    rahmen.zeigen(3, "C - x"); // in no group, without accessories
    QCOMPARE(gezeigt("VSFlexGrid1") + gezeigt("VSFlexGrid2"), "");
}

REGISTER_TEST(AST_ExpertTest)
#include "AST_ExpertTest.moc"
