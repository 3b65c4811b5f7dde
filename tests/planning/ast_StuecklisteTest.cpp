#include "planning/ast_Stueckliste.h"

#include "Drag.h"
#include "FailingDisk.h"
#include "GridText.h"
#include "OpenWindow.h"
#include "Planungsbuero.h"
#include "articles/Artikelzug.h"
#include "platform/files/Files.h"
#include "platform/forms/Boxes.h"
#include "platform/text/Dates.h"
#include "printwindow/Vorgang_VSPreview.h"

namespace {
struct Fenster : Planungsbuero, OpenWindow<ast_Stueckliste> {
    Grid* const grid = control<Grid>("fgrid");

    /// The commands that can be given now: "0 4".
    QString befehle() const {
        QStringList sichtbar;
        for (int i = 0; i < 5; ++i)
            if (control<QAbstractButton>("cmd3", i)->isVisible())
                sichtbar << QString::number(i);
        return sichtbar.join(u' ');
    }
    /// Plans order 7 as the user does, from the list below "Aufträge".
    void planen() {
        auto* baum = control<Tree>("TreeL");
        baum->select("Auftrag");
        Q_EMIT baum->chosen(baum->node("Auftrag"));
        dialogs.answer(Answer::Yes);
        press("cmd1", 1);
        QCOMPARE(dialogs.asked(), QStringList{"Auftrag 000007 - Lindt\nin die Planung übernehmen ?"});
    }
    void tippen(int row, const QString& spalte, const QString& text) const {
        grid->edit(row, grid->column(spalte));
        QTest::keyClicks(QApplication::focusWidget(), text);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QCoreApplication::processEvents();
    }
    void ablegen(int row, const QStringList& nummern) const {
        QList<qint64> ids;
        for (const QString& nummer : nummern)
            ids << id(nummer);
        const QPoint stelle = row == 0 ? QPoint(20, grid->viewport()->height() - 5)
                                       : grid->visualRect(grid->model()->index(row - 1, 1)).center();
        QVERIFY(drop(grid->viewport(), stelle, Artikelzug(ids).Text().text));
        QCoreApplication::processEvents();
    }
};
} // namespace

/// The planning window, worked in as the person does who prepares the work.
class ast_StuecklisteTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void findsOrders();
    void changesTheBillOfMaterials();
    void typesQuantitiesOfWhatIsTaken();
    void booksDeliveries();
    void ordersFromSuppliers();
    void staysInItsViewWhenTheDatabaseIsAway();
    void printsWhatIsTicked();
};

void ast_StuecklisteTest::findsOrders() {
    Fenster buero;
    buero.run("Insert into Adressen (Adressen_id,Suchname) values (3,'Kranz')");
    buero.run("Update Vorgang set Adressen_id=3");
    QCOMPARE(buero.grid->rowCount(), 0); // nothing is planned yet
    auto* baum = buero.control<Tree>("TreeL");
    for (const char* key : {"Auftrag", "UL", "ULi", "ULi.3"})
        baum->setOpen(key, true);
    QCOMPARE(baum->node("uLi.3.7").text, "A000007 - Lindt");
    Q_EMIT baum->chosen(baum->node("ULi.3"));
    QCOMPARE(gridText(*buero.grid, {"Stand", "Nummer", "Suchname", "Kunde"}), "|7|Lindt|Kranz/");
    buero.dialogs.answer(Answer::No);
    Q_EMIT baum->taken(baum->node("uLi.3.7"));
    QCOMPARE(buero.number("Select count(*) from STL_V_A"), 0);
    buero.dialogs.answer(Answer::Yes);
    Q_EMIT baum->taken(baum->node("uLi.3.7"));
    QCOMPARE(buero.window->Vorgang_Id(), 7);
    buero.press("cmd1", 0);
    baum->setOpen("Planung", true);
    Q_EMIT baum->chosen(baum->node("PL"));
    QCOMPARE(gridText(*buero.grid, {"Stand", "Nummer"}), "P|7/");

    // Each view is that of the marked order.
    buero.run("Insert into Vorgang (Vorgang_ID,Nummer,Suchname,stufe) values (8,8,'Lux',100)");
    buero.run("Insert into Vorgang_pos (Vorgang_id,nn,Postyp,Menge_gesamt) values (8,1,1,1)");
    Q_EMIT baum->chosen(baum->node("Auftrag"));
    QCOMPARE(buero.grid->currentRow(), 2); // the one that was open
    buero.dialogs.answer(Answer::Yes);
    auto* menge = buero.control<NumberBox>("tx_Menge");
    for (const auto& [row, id] : {std::pair(1, 8), {2, 7}}) {
        menge->setNumber(5); // for the order before
        buero.grid->setCurrent(row);
        buero.press("cmd1", row + 1);
        QCOMPARE(buero.window->Vorgang_Id(), id);
        QCOMPARE(menge->number(), 1);
        buero.press("cmd1", 0);
        QCOMPARE(buero.grid->currentRow(), row);
    }
}

void ast_StuecklisteTest::changesTheBillOfMaterials() {
    Fenster buero;
    buero.planen();
    QCOMPARE(buero.befehle(), "0 3");
    const QStringList spalten = {"Matchcode", "Menge", "Menge_gesamt", "Offen", "EK", "EK_Gesamt"};
    QCOMPARE(gridText(*buero.grid, spalten), "P100|2|2|||/4711_001|3|6|6|2,5|15/WZ_0|1|1|1|9|9/KLT|1|2|||/"
                                             "S5_001|20|40|40|0,05|2/4720_001|4|4|4|10|40/");
    buero.tippen(1, "Menge", "3");
    QCOMPARE(buero.grid->currentRow(), 6); // behind its parts
    buero.tippen(5, "EK", "0,1");
    QCOMPARE(gridText(*buero.grid, spalten).section(u'/', 3, 4), "KLT|1|3|||/S5_001|20|60|60|0,1|6");
    buero.tippen(1, "Menge", "viele");
    buero.tippen(1, "Menge", "-1");
    buero.control<NumberBox>("tx_Menge")->setNumber(-2);
    buero.ablegen(4, {"WZ_0"});
    QCOMPARE(buero.dialogs.asked().size(), 3);
    QCOMPARE(buero.grid->text(1, "Menge"), "3");

    buero.control<NumberBox>("tx_Menge")->setNumber(2);
    buero.ablegen(4, {"WZ_0"}); // into the package, and at the end
    buero.ablegen(0, {"S5_001", "KLT"});
    buero.dialogs.answer(Answer::Yes);
    buero.ablegen(2, {"4720_001"}); // in place of an article
    QCOMPARE(gridText(*buero.grid, {"Matchcode", "Menge"}),
             "P100|3/4720_001|3/WZ_0|1/KLT|1/S5_001|20/WZ_0|2/4720_001|4/S5_001|2/KLT|2/S5_001|20/");
    QCOMPARE(buero.dialogs.asked(), QStringList{"4711_001 - Text 4711_001 ersetzen ?"});

    buero.grid->setCurrent(4);
    buero.grid->setRowOpen(4, false);
    buero.dialogs.answer(Answer::Yes);
    QTest::keyClick(buero.grid, Qt::Key_Delete);
    QCoreApplication::processEvents();
    QCOMPARE(buero.grid->text(4, "Matchcode"), "4720_001");
    QVERIFY(!buero.grid->isRowHidden(4)); // where its parts were

    // What is asked about is removed, also when typing has just brought what a colleague did.
    Planung(7).entfernen(3);
    buero.grid->edit(5, buero.grid->column("Menge"));
    QTest::keyClicks(QApplication::focusWidget(), "3");
    buero.dialogs.asked();
    buero.dialogs.answer(Answer::Yes);
    buero.press("cmd3", 3);
    QCoreApplication::processEvents();
    QCOMPARE(buero.dialogs.asked(), QStringList{"S5_001 - Text S5_001 entfernen ?"});
    QCOMPARE(gridText(*buero.grid, {"Matchcode"}), "P100/4720_001/4720_001/KLT/S5_001/");
    QVERIFY(!drop(buero.grid->viewport(), {50, 50}, "Artikel:Artikel_id#1 or 1=1"));

    // What a colleague has added leads nobody away from where he types.
    buero.run("Insert into STL_V_A (Vorgang_id,V_id,V_Ebene,nn,Menge,Matchcode) values (7,0,1,99,1,'NEU')");
    buero.tippen(1, "Menge", "4");
    QCOMPARE(buero.grid->text(buero.grid->rowCount(), "Matchcode"), "NEU");
    QVERIFY(buero.grid->currentRow() < buero.grid->rowCount());

    // What a colleague has changed is told and shown.
    buero.run("Update STL_V_A set Menge=8 where Matchcode='P100'");
    buero.dialogs.asked();
    buero.tippen(1, "Menge", "5");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Die Planung wurde inzwischen geändert."});
    QCOMPARE(buero.grid->text(1, "Menge"), "8");
}

void ast_StuecklisteTest::typesQuantitiesOfWhatIsTaken() {
    Fenster buero;
    buero.planen();
    auto* baum = buero.control<Tree>("vtree");
    buero.artikel({"WC1|102|100||", "WC2|102|100||"});
    baum->setOpen("L", true);
    Q_EMIT baum->chosen(baum->node("LWC"));
    auto* artikel = buero.control<Grid>("Grid_Artikel");
    const auto tippen = [] {
        QCoreApplication::processEvents();
        QTest::keyClicks(QApplication::focusWidget(), "4");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QCoreApplication::processEvents();
    };
    buero.grid->setCurrent(1, buero.grid->column("EK"));
    QCoreApplication::processEvents();
    const QPoint stelle = artikel->visualRect(artikel->model()->index(0, 0)).center();
    QTest::mouseDClick(buero.window->windowHandle(), Qt::LeftButton, {},
                       artikel->viewport()->mapTo(buero.window, stelle));
    tippen();
    artikel->setFocus();
    buero.ablegen(0, {"KLT"});
    tippen();
    QCOMPARE(gridText(*buero.grid, {"Matchcode", "Menge"}).section(u'/', 6), "WC1|4/KLT|4/S5_001|20/");

    buero.control<NumberBox>("tx_Menge")->setNumber(5);
    artikel->setFocus();
    artikel->setCurrent(1);
    for (const Qt::Key taste : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return})
        QTest::keyClick(QApplication::focusWidget(), taste);
    QCoreApplication::processEvents();
    QCOMPARE(gridText(*buero.grid, {"Matchcode", "Menge"}).section(u'/', 9), "WC1|5/WC2|5/");
}

void ast_StuecklisteTest::booksDeliveries() {
    Fenster buero;
    buero.planen();
    buero.press("cmd1", 2);
    QCOMPARE(buero.befehle(), "0 1 2");
    buero.press("cmd3", 2);
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Es wurde keine Liefermenge angegeben!\rSie gehört in die Spalte „Jetzt“."});

    buero.grid->setCurrent(1);
    auto* menge = buero.control<NumberBox>("tx_Liefermenge");
    menge->setFocus();
    menge->selectAll();
    QTest::keyClicks(menge, "1"); // one of the whole package
    buero.grid->setFocus();
    buero.tippen(6, "Menge", "5");
    QCOMPARE(buero.dialogs.asked(), QStringList{"Offen sind nur 4,00 Stk."});
    buero.tippen(6, "Menge", "4");
    QCOMPARE(gridText(*buero.grid, {"Matchcode", "Menge"}),
             "P100|/4711_001|3/WZ_0|1/KLT|/S5_001|20/4720_001|4/");

    buero.dialogs.answer(Answer::Back);
    buero.press("cmd1", 0);
    buero.dialogs.answer(Answer::Back);
    QVERIFY(!buero.window->unload());
    QCOMPARE(buero.dialogs.asked(), QStringList(2, "Die Liefermengen sind nicht gebucht. Verwerfen ?"));

    buero.press("cmd3", 0); // printing loses nothing
    buero.control<QAbstractButton>("chk_Lieferung")->click();
    buero.dialogs.answer(Answer::No);
    buero.press("cmd_druck", 0);
    QCOMPARE(buero.dialogs.asked(),
             QStringList{"Die eingetragenen Liefermengen sind nicht gebucht und werden nicht gedruckt.\r"
                         "Trotzdem drucken ?"});
    QVERIFY(buero.control<QWidget>("Frm_druck")->isVisible());
    buero.control<QWidget>("Pic_rand")->hide();
    QCOMPARE(buero.grid->text(6, "Menge"), "4");

    buero.control<DateBox>("DTPicker1")->setValue(text::dateTime(2024, 4, 5));
    buero.press("cmd3", 2);
    auto* lieferungen = buero.control<ComboBox>("cb_Lieferung");
    QCOMPARE(lieferungen->currentText(), "L1 - 05.04.2024");
    QCOMPARE(gridText(*buero.grid, {"Matchcode", "Menge_geliefert", "Offen", "Menge"}),
             "P100|||/4711_001|3|3|3/WZ_0|1|0|1/KLT|||/S5_001|20|20|20/4720_001|4|0|4/");
    QCOMPARE(buero.befehle(), "0 3");

    lieferungen->choose(0);
    for (const int ansicht : {2, 1}) {
        buero.press("cmd1", ansicht);
        buero.press("cmd3", 0);
        buero.control<QAbstractButton>("chk_Lieferung")->setChecked(true);
        buero.press("cmd_druck", 0);
        QCOMPARE(buero.dialogs.asked().size(), ansicht - 1); // what is outstanding is none yet
        buero.control<QWidget>("Pic_rand")->hide();
    }
    buero.press("cmd1", 2);
    buero.press("cmd3", 1);
    buero.dialogs.answer(Answer::Discard); // thrown away
    buero.press("cmd1", 0);
    buero.press("cmd1", 2);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    buero.press("cmd3", 1);
    buero.press("cmd3", 2);
    QCOMPARE(lieferungen->count(), 2); // nothing is outstanding
    buero.press("cmd3", 0);
    buero.control<QAbstractButton>("chk_Lieferung")->click(); // of the one in view
    buero.press("cmd_druck", 0);
    QCOMPARE(buero.dialogs.asked(), QStringList());
    buero.dialogs.answer(Answer::Yes);
    buero.press("cmd3", 3);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Lieferung 2 entfernen ?"});
    QCOMPARE(lieferungen->currentText(), "ausstehend");
    QCOMPARE(buero.lieferung(0), "1||P100|0||/2|P100|4711_001|3||/2|P100|KLT|0||/3|KLT|S5_001|20||/");

    Planung kollege(7);
    kollege.liefern(offene_Mengen(kollege.Liste()), text::dateTime(2024, 4, 6));
    buero.press("cmd3", 1);
    buero.press("cmd3", 2);
    QCOMPARE(buero.dialogs.asked(), QStringList{"Die Planung wurde inzwischen geändert."});
    QCOMPARE(lieferungen->currentText(), "L1 - 05.04.2024"); // no longer what is outstanding
    QCOMPARE(buero.grid->text(2, "Menge"), "3");

    // The date was for that day.
    const auto danach = qScopeGuard([] { text::fixNow({}); });
    text::fixNow(text::today().addDays(1));
    QTRY_COMPARE(buero.control<DateBox>("DTPicker1")->value(), text::today());
}

void ast_StuecklisteTest::ordersFromSuppliers() {
    Fenster buero;
    buero.run("Update Vorgang set lAnschrift1='Baustelle',lPLZ='50667',lOrt='Köln'");
    buero.position("4711_001", 1.5, 400, 400); // beside those in the package
    buero.artikel({"ZURÜCK|100|300||33", "KISTE|100|300||"});
    buero.position("ZURÜCK", -1, 400, 400); // nobody orders what comes back
    buero.position("KISTE", -1, 400, 400);
    buero.position("Fenster", 1, 400, 400, 100); // made to measure
    buero.position("Fenster", 2, 400, 400, 5000);
    buero.planen();
    buero.press("cmd1", 3);
    auto* lieferanten = buero.control<ComboBox>("cb_Lieferant");
    QCOMPARE(lieferanten->currentText(), "1 - West");
    QCOMPARE(gridText(*buero.grid, {"Nummer", "Menge", "Gesamt"}), "4711|7,5|18,75/4720|4|40,00/S5|40|2,00/");
    Planung(7).Menge_aendern(6, 9); // by a colleague
    buero.dialogs.answerPath("C:\\west.ugl");
    buero.press("cmd3", 4);
    const QList<QByteArray> zeilen = files::readBytes("C:\\west.ugl").split('\n');
    QCOMPARE(zeilen[0].mid(23, 17), "BE000000000000007");
    QCOMPARE(zeilen[1].left(33).trimmed(), "ADRBaustelle");
    QCOMPARE(zeilen[2].mid(23, 26), "4711           00000007500");
    QCOMPARE(zeilen[2].mid(129, 23), "00000000250100000001875");
    QCOMPARE(zeilen[3].mid(23, 26), "4720           00000009000");
    lieferanten->choose(1);
    QCOMPARE(lieferanten->currentText(), "0 - Sonstige");
    QCOMPARE(gridText(*buero.grid, {"Nummer", "Menge", "Gesamt"}), "Fenster|3|101,00/WZ_0|1|9,00/");
}

void ast_StuecklisteTest::staysInItsViewWhenTheDatabaseIsAway() {
    Fenster buero;
    buero.planen();
    for (const int ansicht : {2, 3}) {
        const UnreadableDisk share;
        buero.press("cmd1", ansicht);
        QCOMPARE(buero.dialogs.asked().size(), 1);
    }
    buero.dialogs.answer(Answer::Yes);
    buero.press("cmd3", 3);
    QCOMPARE(buero.dialogs.asked(), QStringList{"P100 - Text P100 entfernen ?"});
}

void ast_StuecklisteTest::printsWhatIsTicked() {
    Fenster buero;
    buero.planen();
    const QString was_fehlt = "Bitte Druckausgabe angeben !\rKreuzen Sie %1 an, was gedruckt werden soll.";
    const auto vorschaufenster = [] {
        return std::ranges::count_if(QApplication::topLevelWidgets(), [](const QWidget* eines) {
            return qobject_cast<const Vorgang_VSPreview*>(eines) && eines->isVisible();
        });
    };
    buero.press("cmd3", 0);
    for (int i = 0; i < 20 && qApp->focusWidget()->objectName() != "cmd_druck(0)"; ++i)
        QTest::keyClick(qApp->focusWidget(), Qt::Key_Tab);
    QTest::keyClick(qApp->focusWidget(), Qt::Key_Space);
    QCOMPARE(buero.dialogs.asked(), QStringList{was_fehlt.arg("oben")});
    buero.control<QAbstractButton>("chk_Lieferung")->click();
    buero.control<TickList>("list_Lieferung")->setTicked(0, true);
    buero.press("cmd_druck", 0);
    QCOMPARE(vorschaufenster(), 1);
    QVERIFY(!buero.control<QWidget>("Frm_druck")->isVisible());

    buero.press("cmd3", 0);
    buero.control<QAbstractButton>("chk_Lieferung")->click(); // there is one only
    buero.press("cmd_druck", 0);
    QCOMPARE(buero.dialogs.asked(), QStringList());

    buero.press("cmd3", 0);
    buero.control<QAbstractButton>("chk_Stückliste")->click();
    buero.control<QAbstractButton>("chk_bestellung")->click(); // of two suppliers
    buero.press("cmd_druck", 0);
    QCOMPARE(buero.dialogs.asked(), QStringList{was_fehlt.arg("neben „Bestellung“")});

    for (const int lieferant : {0, 1})
        buero.control<TickList>("List_bestellung")->setTicked(lieferant, true);
    buero.press("cmd_druck", 0);
    QCOMPARE(vorschaufenster(), 3); // the bill of materials and both orders
}

REGISTER_TEST(ast_StuecklisteTest)
#include "ast_StuecklisteTest.moc"
