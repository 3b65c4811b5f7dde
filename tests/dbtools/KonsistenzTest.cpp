#include "Test.h"
#include "TreeText.h"
#include "WorkingOffice.h"
#include "dbtools/Konsistenzbaum.h"

class KonsistenzTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void findsAndRepairs();
    void findsNothingInTheSampleOffice();
    void leavesWhatColleaguesHaveMended();
    void repairsAllOrNothing();
};

/// Two articles "A1" (1 and 3, each with a supplier), a package of the same number (4), and everything that
/// can be wrong with them.
struct Fehlerbuero : WorkingOffice {
    Fehlerbuero() {
        zeilen("Artikel (Matchcode,Kurztext,Stufe)",
               {"'A1','alt',100", "'T','Teil',100", "'A1','neu',100", "'A1','Paket',101", "Null,'x',100",
                "Null,'y',100", "'P','Paket',101"});
        zeilen("ast_Lieferant (Lieferant,Firma)", {"1,'West'", "2,'Ost'"});
        zeilen("ast_Datanorm (Artikel_id,Lieferant,KBN)",
               {"1,1,'W1'", "3,2,'O1'", "99,1,'fehlt'", "2,1,'erste'", "2,2,'zweite'"});
        zeilen("Ast_A_A (Artikel_id,Artikel_n_id,Menge)", {"7,2,1", "7,2,2", "7,1,5"});
        zeilen("adp_Struktur (Register)", {"'01.1.1'"});
        zeilen("adp_S_Item (Struktur_ID,Item_ID)", {"1,1", "1,99", "1,2", "1,2"});
        zeilen("adp_S_Itemtext (Struktur_ID,Item_ID,Nametext)", {"0,2,'Name'", "0,2,'Name'", "1,2,'Name'"});
    }
    static void zeilen(const QString& tabelle, const QStringList& werte) {
        for (const QString& eine : werte)
            run("Insert into " + tabelle + " values (" + eine + ")");
    }
};

void KonsistenzTest::findsAndRepairs() {
    const Fehlerbuero buero;
    Konsistenzbaum baum;
    baum.Pruefen_Konsistenz();
    QCOMPARE(treeText(baum, ""),
             "DN1:Datanorm (Artikel fehlt) ( 1)+|DN2:Artikel (Datanormbezug doppelt) ( 1)+|"
             "A1:Artikel (Matchcode doppelt) ( 2)+|A2:Angebotsdarstellung (Doppel) ( 1)+|"
             "AA1:Hinterlegung (Bestandteil doppelt) ( 1)+|ADP1:Preisliste (Artikel fehlt) "
             "( 1)+|ADP2:Preisliste (Artikel doppelt) ( 1)+");
    QStringList funde;
    for (const QString& test : baum.children("")) {
        baum.setOpen(test, true);
        funde << treeText(baum, test);
    }
    QCOMPARE(funde, QStringList({"DN10.3:fehlt - West", "DN20.5:T - Teil (Ost)",
                                 "A10.1:A1 - alt|A11.3:A1 - neu", "A20.1:T - Teil (Name)",
                                 "AA10.1:P <- T - Teil", "ADP10.2:01.1.1 <- ", "ADP20.3:01.1.1 <- 2"}));

    baum.Herstellen_Konsistenz();
    // The older article has become one with the newer, in its package and on its page; a package cannot.
    QCOMPARE(buero.rows("Select Artikel_id from Artikel order by Artikel_id"), "2/3/4/5/6/7/");
    QCOMPARE(buero.rows("Select Artikel_n_id,Menge from Ast_A_A order by A_A_id"), "2|2/3|5/");
    QCOMPARE(buero.rows("Select Item_ID from adp_S_Item order by S_Item_ID"), "3/2/");
    QCOMPARE(buero.rows("Select Artikel_id,KBN from ast_Datanorm order by Artikel_id"), "2|erste/3|O1/");
    QCOMPARE(buero.rows("Select S_Itemtext_ID from adp_S_Itemtext order by S_Itemtext_ID"), "2/3/");
    baum.setOpen("A1", true);
    QCOMPARE(treeText(baum, "A1"), "A10.3:A1 - neu");
    QVERIFY(!baum.has("Ok"));
    buero.run("Update Artikel set Matchcode='A2' where Artikel_id=4");
    baum.Pruefen_Konsistenz();
    QCOMPARE(baum.node("Ok").text, "Datenbank Ok");
}

void KonsistenzTest::findsNothingInTheSampleOffice() {
    const WorkingOffice buero(usualDialect(), true);
    Konsistenzbaum baum;
    baum.Pruefen_Konsistenz();
    QVERIFY2(baum.has("Ok"), qPrintable(treeText(baum, "")));
}

void KonsistenzTest::leavesWhatColleaguesHaveMended() {
    const Fehlerbuero buero;
    Konsistenzbaum baum;
    baum.Pruefen_Konsistenz();
    buero.run("Update Artikel set Matchcode='A1 alt' where Artikel_id=1");
    buero.run("Update Ast_A_A set Artikel_n_id=3 where A_A_id=1");
    baum.Herstellen_Konsistenz();
    QCOMPARE(buero.rows("Select Matchcode from Artikel where Artikel_id=1"), "A1 alt/");
    QCOMPARE(buero.number("Select count(*) from Ast_A_A"), 3);
}

void KonsistenzTest::repairsAllOrNothing() {
    const Fehlerbuero buero;
    Konsistenzbaum baum;
    baum.Pruefen_Konsistenz();
    buero.run("Drop table adp_S_Itemtext");
    QVERIFY_THROWS_EXCEPTION(Error, baum.Herstellen_Konsistenz());
    QCOMPARE(buero.number("Select count(*) from ast_Datanorm"), 5);
    QCOMPARE(buero.number("Select count(*) from Artikel"), 7);
}

REGISTER_TEST(KonsistenzTest)
#include "KonsistenzTest.moc"
