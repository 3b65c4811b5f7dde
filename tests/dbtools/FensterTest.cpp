#include "GridText.h"
#include "OpenWindow.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "dbtools/FRM_Waehrung.h"
#include "dbtools/Frm_tabelle.h"
#include "dbtools/SQL_Wartung.h"
#include "platform/files/Files.h"
#include "platform/forms/Boxes.h"

class FensterTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void keepsTheSecondCurrency();
    void convertsOnce();
    void runsSql();
    void listsAndEditsArticles();
};

struct Waehrungsfenster : OpenWindow<FRM_Waehrung> {
    QString text(const char* name) const { return control<TextBox>(name)->text(); }
    void tippen(const char* name, const QString& text) const { control<TextBox>(name)->setText(text); }
};

void FensterTest::keepsTheSecondCurrency() {
    WorkingOffice office;
    const Waehrungsfenster fenster;
    fenster.tippen("tx_Zweitwährung", "CHF");
    fenster.tippen("tx_ZweitwährungFaktor", "0,94");
    QCOMPARE(fenster.control<Label>("Lb_Beispiel")->text(), "0,94 EUR = 1 CHF");
    fenster.press("cmd2");
    QCOMPARE(einstellungen.Zweitwaehrung_Faktor, 0.94);
    INI_Laden();
    QCOMPARE(einstellungen.Zweitwaehrung, "CHF");
    for (const char* unsinn : {"0", "viel", "-1", "", "0,00000000001"}) {
        fenster.tippen("tx_ZweitwährungFaktor", unsinn);
        fenster.press("cmd2");
        fenster.press("Command1");
        QCOMPARE(office.dialogs.asked().size(), 2);
    }
    QCOMPARE(einstellungen.Zweitwaehrung_Faktor, 0.94);

    fenster.tippen("tx_Währung_db", "Franken");
    office.dialogs.answer(Answer::No);
    fenster.press("cmd1");
    QCOMPARE(fenster.text("tx_Währung_db"), "EUR");
}

void FensterTest::convertsOnce() {
    WorkingOffice office;
    office.run("Insert into Artikel (VK) values (1000)");
    const Waehrungsfenster fenster;
    fenster.tippen("tx_Zweitwährung", "Taler");
    fenster.tippen("tx_ZweitwährungFaktor", "2");
    for (int i = 0; i < 2; ++i) { // whoever clicks again changes nothing
        office.dialogs.answer(Answer::Yes);
        office.dialogs.answer(Answer::Ok); // nobody else is typing
        fenster.press("Command1");
        QCOMPARE(office.rows("Select VK from Artikel"), "500/");
        QCOMPARE(fenster.text("tx_Währung_db"), "TALER");
        QCOMPARE(fenster.text("tx_ZweitwährungFaktor"), "1,0");
        QCOMPARE(einstellungen.Zweitwaehrung_Faktor, 1); // prints divide no more
        QCOMPARE(einstellungen.Zweitwaehrung, "");
    }
    QVERIFY(office.dialogs.asked().last().endsWith("Umrechnung wird nicht ausgeführt!"));
    if (usualDialect() == Dialect::SqlServer)
        return;
    Connection vorher(
        {.file = "C:\\" + files::list("C:\\", "KMZ *.SAV").value(0)}); // in case it was a mistake
    vorher.open();
    QCOMPARE(Recordset(vorher, "Select VK from Artikel").allText(), "1000\r");
}

void FensterTest::runsSql() {
    WorkingOffice office;
    const OpenWindow<SQL_Wartung> fenster;
    const auto ergebnis = [&](const QString& sql) {
        fenster.control<MemoBox>("Text1")->setText(sql);
        fenster.press("cmd2", 1);
        return fenster.control<Label>("Label1")->text();
    };
    QCOMPARE(ergebnis("Update ast_stufe set Bezeichnung=Bezeichnung where Stufe>100"),
             "Die Anweisung betraf 2 Datensätze.\nOk!");
    QCOMPARE(ergebnis("Delete from Adressen"), "Ok!");
    QCOMPARE(files::list("C:\\", "KMZ *.SAV").size(), usualDialect() == Dialect::Embedded ? 1 : 0);
    QVERIFY(ergebnis("Delete from ast_stufe; Delete from Nummern").startsWith("ADO-Error :-"));
    QVERIFY(ergebnis("").startsWith("ADO-Error :-"));
    QCOMPARE(office.number("Select count(*) from ast_stufe"), 5);

    files::write("C:\\wartung.sql", "Update Nummern\r\nset ANummer=7");
    office.dialogs.answerPath("C:\\wartung.sql");
    fenster.press("cmd2", 0);
    QCOMPARE(fenster.control<Label>("Label1")->text(), "Bereit!");
    fenster.press("cmd2", 1);
    QCOMPARE(office.rows("Select ANummer from Nummern"), "7/");
}

void FensterTest::listsAndEditsArticles() {
    WorkingOffice office(usualDialect(), true);
    office.run("Insert into AST_Frage_A (Artikel_id,Frage_id) values (99999,1)");
    const qint64 zubehoer = office.number("Select count(*) from Ast_Zubehör_A");
    const OpenWindow<Frm_tabelle> fenster;
    QCOMPARE(office.number("Select count(*) from AST_Frage_A where Artikel_id=99999"), 0);
    QCOMPARE(office.number("Select count(*) from Ast_Zubehör_A"), zubehoer);

    auto* grid = fenster.control<Grid>("VSFlexGrid2");
    const auto zeigen = [&](const QString& bedingung) {
        fenster.control<MemoBox>("tx_SQL")->setText(bedingung);
        fenster.press("cmd1", 1);
        return gridText(*grid, {"matchcode"});
    };
    QCOMPARE(zeigen("A.Matchcode='WT150'"), "WT150/");
    QCOMPARE(zeigen("A.Augenfarbe=1"), "WT150/"); // after a message
    QCOMPARE(office.dialogs.asked().size(), 1);
    grid->edit(1, grid->column("Bezeichnung"));
    QTest::keyClicks(QApplication::focusWidget(), "Becken");
    QVERIFY(grid->finishEdit());
    QCOMPARE(office.rows("Select Kurztext from Artikel where Matchcode='WT150'"), "Becken/");
}

REGISTER_TEST(FensterTest)
#include "FensterTest.moc"
