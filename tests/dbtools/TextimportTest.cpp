#include "dbtools/Textimport.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"

class TextimportTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void readsGroups();
    void readsPartsLists();
};

struct Importbuero : WorkingOffice {
    Importbuero() {
        int id = 0;
        for (const char* nummer : {"A1", "A2", "O''N", "K1", "K2"}) {
            run(QString("Insert into Artikel (Matchcode,Stufe) values ('%1',100)").arg(nummer));
            run(QString("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (%1,1,'%2')")
                    .arg(++id)
                    .arg(nummer));
        }
    }
    static CVS_Datei datei(const QString& text, const CVS_Datei& art) {
        files::write("C:\\import.txt", text);
        CVS_Datei diese = art;
        diese.Pfad = "C:\\import.txt";
        return diese;
    }
};

void TextimportTest::readsGroups() {
    const Importbuero buero;
    buero.run("Insert into AST_Alternativgruppe (Gruppenname) values ('Rohre')");
    const CVS_Datei art{.Trennzeichen = "Tab", .Apostroph = true, .Kopfzeile = false};
    Importieren_Alternativgruppen(buero.datei(
        "'A1'\tx\t'Pumpen'\r\n'O''N'\tx\t Pumpen\r\n A2 \tx\t'Rohre'\r\n'fehlt'\tx\t'Leer'\r\n\r\n\x1A",
        art));
    QCOMPARE(buero.rows("Select Gruppenname from AST_Alternativgruppe order by Gruppe_id"),
             "Rohre/Pumpen/Leer/");
    QCOMPARE(buero.rows("Select Gruppe_id,Artikel_n_id from AST_Alternativgruppe_A"), "2|1/2|3/1|2/");
    QVERIFY_THROWS_EXCEPTION(Error, Importieren_Alternativgruppen({.Pfad = "C:\\keine.txt"}));
    QVERIFY_THROWS_EXCEPTION(Error, Importieren_Alternativgruppen(buero.datei("A1;x;Ventile", art)));
}

void TextimportTest::readsPartsLists() {
    const Importbuero buero;
    buero.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (1,5,9)"); // A1 holds K2
    buero.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (2,5,9)");
    QStringList fehler;
    const auto lesen = [&](const QString& zeilen) {
        const auto ergebnis = Importieren_Hinterlegungen(buero.datei("Nr;Teil;Menge\r\n" + zeilen, {}));
        fehler = ergebnis.Fehler;
        return QString("%1 ").arg(ergebnis.Ersetzte)
               + buero.rows("Select Artikel_id,Artikel_n_id,Menge from Ast_A_A order by Artikel_id,A_A_id");
    };
    QCOMPARE(lesen(""), "0 1|5|9/2|5|9/");
    QCOMPARE(lesen("A1;K1;2\r\nA1;K2;0,5\r\nfehlt;K1;1\r\nA2;K1;1\r\nA2;fehlt;1"), "1 1|4|2/1|5|0,5/2|5|9/");
    QCOMPARE(fehler, QStringList{"„A2“ behält seine Hinterlegung: das Teil „fehlt“ gibt es nicht."});
    QCOMPARE(lesen("A2;A1;1.5\r\nA1;K1;1\r\nA1;A2;1\r\nK1;K1;1\r\nK2;K1;viel"), "1 1|4|2/1|5|0,5/2|1|1,5/");
    QCOMPARE(fehler, QStringList({"„A1“ behält seine Hinterlegung: er würde sich selbst enthalten.",
                                  "„K1“ behält seine Hinterlegung: er würde sich selbst enthalten.",
                                  "„K2“ behält seine Hinterlegung: die Menge von „K1“ ist ungültig."}));
    QVERIFY(buero.rows("Select Datum_Stand from Artikel where Matchcode='A2'").size() > 5);
    QVERIFY_THROWS_EXCEPTION(Error, Importieren_Hinterlegungen({.Pfad = "C:\\keine.txt"}));
}

REGISTER_TEST(TextimportTest)
#include "TextimportTest.moc"
