#include "criteria/Kriterium.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "shell/Eingabefehler.h"

class KriteriumTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void hasTheListsOfEachEdition();
    void refusesWhatCannotStandInAList_data();
    void refusesWhatCannotStandInAList();
    void addsRows();
    void keepsWhatIsInUse();
    void changesSignatures();
};

void KriteriumTest::hasTheListsOfEachEdition() {
    const auto baum = [](const char* programm) {
        QString text;
        for (const Kriteriengruppe& gruppe : Kriterienbaum(programm)) {
            text += QString(gruppe.Key) + u':';
            for (const auto& [key, name] : gruppe.Kriterien) {
                text += QString(key) + u' ';
                if (!Kriterium::von(key))
                    qFatal("%s has no list", key);
            }
        }
        return text;
    };
    const QString mitte = "ADR:anrede briefanrede adr_herkunft V:Vorgangsart VV:";
    QCOMPARE(baum("Tivra"), mitte + "Rabatte ");
    QCOMPARE(baum("rechnung"), "AST:ast_stufe ast_Lieferant " + mitte + "Mitarbeiter Rabatte konto ");
    QCOMPARE(baum("plenvo"), "AST:ast_stufe ast_Lieferant ast_herkunft " + mitte
                                 + "Mitarbeiter Rabatte konto Rabattgruppe Hersteller Lieferant ");
    QCOMPARE(baum("plenvo2"),
             "AST:ast_stufe ast_Lieferant Hersteller " + mitte + "Mitarbeiter Rabatte konto ");
}

void KriteriumTest::refusesWhatCannotStandInAList_data() {
    QTest::addColumn<QString>("key");
    QTest::addColumn<QStringList>("texte");
    QTest::addColumn<QString>("spalte");
    QTest::addColumn<QString>("meldung");
    const char* nummer =
        "Unzulässige Lieferantennummer!\rBitte Lieferantennummer im Bereich 1 bis 999 angeben!";
    const auto fall = [](const char* name, const char* key, const QStringList& texte, const char* spalte,
                         const char* meldung) { QTest::newRow(name) << key << texte << spalte << meldung; };
    fall("no number", "ast_Lieferant", {"", "West"}, "Lieferant", "Bitte Lieferantennummer angeben!");
    fall("zero", "ast_Lieferant", {"0", "West"}, "Lieferant", nummer);
    fall("too high", "ast_Lieferant", {"1000", "West"}, "Lieferant", nummer);
    fall("letter", "ast_Lieferant", {"7a", "West"}, "Lieferant", nummer);
    fall("no firm", "ast_Lieferant", {"7", ""}, "Firma", "Bitte Firma angeben!");
    fall("number taken", "ast_Lieferant", {"5", "West"}, "Lieferant", "Lieferantennummer existiert bereits!");
    fall("account there", "konto", {" 1200 "}, "Konto", "Konto existiert bereits!");
    fall("long account", "konto", {"120000"}, "Konto", "Konto-Nummer unzulässig!");
    fall("account with a sign", "konto", {"-1"}, "Konto", "Konto-Nummer unzulässig!");
    fall("no percentage", "Rabatte", {"K", ""}, "Rabatt", "Prozentsatz unzulässig!");
    fall("negative percentage", "Rabatte", {"K", "-150"}, "Rabatt", "Prozentsatz unzulässig!");
    fall("discount there", "Rabatte", {"d0", "90"}, "Kurz", "Rabattstufe existiert bereits!");
    fall("salutation there", "anrede", {"O'Neill"}, "anrede", "Anrede existiert bereits!");
}

void KriteriumTest::refusesWhatCannotStandInAList() {
    WorkingOffice office;
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (5,'Ost')");
    office.run("Insert into anrede (anrede) values ('O''Neill')");
    QFETCH(QString, key);
    QFETCH(QStringList, texte);
    const Kriterium& kriterium = *Kriterium::von(key);
    const qint64 vorher = office.number(QString("Select count(*) from ") + kriterium.Tabelle);
    try {
        kriterium.anlegen(texte);
        QFAIL("taken");
    } catch (const Eingabefehler& fehler) {
        QTEST(fehler.Spalte, "spalte");
        QTEST(fehler.text(), "meldung");
    }
    QCOMPARE(office.number(QString("Select count(*) from ") + kriterium.Tabelle), vorher);
}

void KriteriumTest::addsRows() {
    WorkingOffice office;
    Kriterium::von("ast_Lieferant")->anlegen({"999", "O'Neill"});
    Kriterium::von("Rabatte")->anlegen({"K", "80"});
    Kriterium::von("konto")->anlegen({" 1210 "});
    for (const char* name : {"Kerandis", "Velbring"})
        Kriterium::von("Hersteller")->anlegen({name});
    QCOMPARE(office.rows("Select Lieferant,Firma from ast_Lieferant where Lieferant=999"), "999|O'Neill/");
    QCOMPARE(office.rows("Select Kurz,Rabatt from Rabatte order by Kurz"), "d0|100/K|80/");
    QCOMPARE(office.rows("Select Konto from Konto order by Konto"), "1200/1210/8730/");
    QCOMPARE(office.rows("Select ID,Hersteller from ast_Hersteller order by ID"),
             "1|Sonstige/2|Kerandis/3|Velbring/");
}

void KriteriumTest::keepsWhatIsInUse() {
    WorkingOffice office;
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (7,'West')");
    for (const char* gruppe : {"'R1',7", "'R8',8"})
        office.run("Insert into AST_Rabattgruppe (RGR,Liefer) values (" + QString(gruppe) + ')');
    office.run("Insert into Mitarbeiter (Signatur) values ('WB')");
    office.run("Insert into ast_Hersteller (Hersteller,ID) values ('Kerandis',20)");
    const struct {
        const char *key, *benutzt, *frei;
    } faelle[] = {
        {"ast_Lieferant", "Insert into ast_Datanorm (Lieferant) values (7)", "Delete from ast_Datanorm"},
        {"Mitarbeiter", "Insert into Rechnung (Vertreter_id) values (1)", "Delete from Rechnung"},
        {"konto", "Insert into Zahlungen (Konto) values ('08730')", "Delete from Zahlungen"},
        {"Hersteller", "Insert into Artikel (Hersteller_id) values (20)", "Delete from Artikel"},
        {"Rabattgruppe", "Insert into ast_Datanorm (Lieferant,RGR) values (8,'R8')",
         "Update ast_Datanorm set Lieferant=9"},
    };
    for (const auto& [key, benutzt, frei] : faelle) {
        const Kriterium& kriterium = *Kriterium::von(key);
        const QString letzte = QString("Select max(%1) from %2").arg(kriterium.ID, kriterium.Tabelle);
        const qint64 id = office.number(letzte);
        office.run(benutzt);
        QVERIFY_THROWS_EXCEPTION(Error, kriterium.loeschen(id));
        QCOMPARE(office.number(letzte), id);
        office.run(frei);
        kriterium.loeschen(id);
        QVERIFY(office.rows(letzte) != QString::number(id) + u'/');
    }
    QCOMPARE(office.number("Select count(*) from AST_Rabattgruppe"), 0);
    for (const char* key : {"Rabatte", "ast_stufe"}) {
        const Kriterium& kriterium = *Kriterium::von(key);
        const qint64 erste =
            office.number(QString("Select min(%1) from %2").arg(kriterium.ID, kriterium.Tabelle));
        QVERIFY_THROWS_EXCEPTION(Error, kriterium.loeschen(erste));
    }
}

void KriteriumTest::changesSignatures() {
    WorkingOffice office;
    for (const char* signatur : {"WB", "KL"})
        Kriterium::von("Mitarbeiter")->anlegen({signatur});
    QVERIFY_THROWS_EXCEPTION(Eingabefehler, Signatur_aendern(1, "KL"));
    QVERIFY_THROWS_EXCEPTION(Eingabefehler, Signatur_aendern(1, " "));
    Signatur_aendern(1, "WM");
    QCOMPARE(office.rows("Select Signatur from Mitarbeiter"), "WM/KL/");
}

REGISTER_TEST(KriteriumTest)
#include "KriteriumTest.moc"
