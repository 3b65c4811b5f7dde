#include "dbtools/Ruecksetzen.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "shell/UI_Modul.h"

class RuecksetzenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void deletesDocuments();
    void deletesEverythingOrNothing();
    void stopsWhenAWindowStaysOpen();
};

struct Probebuero : WorkingOffice {
    Probebuero() : WorkingOffice(usualDialect(), true) {
        for (const char* tabelle : {"Anschreiben", "Vorgangstext"})
            run(QString("Insert into %1 (Id) values (1)").arg(tabelle));
        for (const char* tabelle : {"Zahlungen", "Mahnung_pos", "Rechnung_pos"})
            run(QString("Insert into %1 (Rechnung_id) values (1)").arg(tabelle));
        for (const char* tabelle : {"Mahnung", "Rechnung", "Vorgang", "Provision"})
            run(QString("Insert into %1 (Nummer) values (1)").arg(tabelle));
        for (const char* tabelle : {"Provision_pos", "STL_V_A", "STL_L_A", "Vorgang_pos"})
            run(QString("Insert into %1 (Vorgang_id) values (1)").arg(tabelle));
    }
    /// Of those tables that the sample office fills and of the documents: which still have rows.
    static QString gefuellte() {
        QStringList namen;
        for (const char* tabelle :
             {"Anschreiben", "Vorgangstext", "Zahlungen", "Mahnung", "Mahnung_pos", "Rechnung",
              "Rechnung_pos", "Provision_pos", "STL_V_A", "STL_L_A", "Vorgang", "Vorgang_pos", "Provision",
              "Adressen", "Artikel", "ast_Datanorm", "adp_Struktur", "Frames"})
            if (number(QString("Select count(*) from ") + tabelle) > 0)
                namen << tabelle;
        return namen.join(u' ');
    }
};

void RuecksetzenTest::deletesDocuments() {
    Probebuero buero;
    const QString vorher = buero.gefuellte();
    buero.dialogs.answer(Answer::No);
    Vorgaenge_zuruecksetzen();
    QCOMPARE(buero.gefuellte(), vorher);
    buero.dialogs.asked();

    buero.dialogs.answer(Answer::Yes);
    Vorgaenge_zuruecksetzen();
    const QStringList gesagt = buero.dialogs.asked();
    QVERIFY(gesagt.value(1).startsWith("Datenbank wurde zurückgesetzt."));
    QCOMPARE(buero.gefuellte(), "Provision Adressen Artikel ast_Datanorm adp_Struktur Frames");
    if (usualDialect() == Dialect::SqlServer)
        return;
    QVERIFY(gesagt[0].contains("Datenbank: " + files::real("C:\\KMZ.MDB")));
    const QString stand = gesagt[1].section(u'\r', -1);
    QVERIFY2(files::fileExists(stand), qPrintable(stand));
    Connection davor({.file = stand});
    davor.open();
    QVERIFY(SQL_Anzahl(davor, "Rechnung") > 0);
}

void RuecksetzenTest::deletesEverythingOrNothing() {
    Probebuero buero;
    const QString vorher = buero.gefuellte();
    buero.dialogs.answer(Answer::Ok);
    buero.dialogs.answer(Answer::No);
    Alles_zuruecksetzen();
    QCOMPARE(buero.gefuellte(), vorher);

    buero.run("Drop table AST_Rabattgruppe"); // the last one
    for (const Answer antwort : {Answer::Ok, Answer::Yes})
        buero.dialogs.answer(antwort);
    QVERIFY_THROWS_EXCEPTION(Error, Alles_zuruecksetzen());
    QCOMPARE(buero.gefuellte(), vorher);

    Arbeitsdatenbank_oeffnen(); // which adds the table
    for (const Answer antwort : {Answer::Ok, Answer::Yes})
        buero.dialogs.answer(antwort);
    Alles_zuruecksetzen();
    QCOMPARE(buero.gefuellte(), "Provision Adressen Frames");
    QCOMPARE(buero.number("Select count(*) from adp_register"), 1);
}

void RuecksetzenTest::stopsWhenAWindowStaysOpen() {
    Probebuero buero;
    const QString vorher = buero.gefuellte();
    struct Ungespeichertes : Window {
        Ungespeichertes() : Window("Vorgang_edit") {}
        Closing mayClose() override { return offen ? Closing::Stay : Closing::Close; }
        bool offen = true;
    };
    auto* fenster = new Ungespeichertes;
    Fenster_Vorgang = fenster;
    fenster->open();
    buero.dialogs.answer(Answer::Yes);
    Vorgaenge_zuruecksetzen();
    QCOMPARE(buero.gefuellte(), vorher);
    QCOMPARE(buero.dialogs.asked().size(), 1);
    fenster->offen = false;
    QVERIFY(Alle_Fenster_entladen());
}

REGISTER_TEST(RuecksetzenTest)
#include "RuecksetzenTest.moc"
