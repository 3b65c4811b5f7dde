#include "journals/Journal.h"

#include "Daten.h"
#include "GridText.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "database/OffenePosten.h"
#include "documents/Mahnvorschlag.h"
#include "documents/Vorgangsablauf.h"
#include "journals/Journalfilter.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "platform/text/Dates.h"

#include <QGroupBox>

class JournalTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); }
    void cleanupTestCase() { text::fixNow({}); }
    void listsInvoicesByParts();
    void listsTheOtherBooks();
    void filters();
    void comesBackWhereItWasLeft();
    void beginsWithTheYearOfTheSettings_data();
    void beginsWithTheYearOfTheSettings();
    void takesAPeriodWithoutYears();
    void followsTheTurnOfTheYear();
    void knowsWhatIsDueToday();
    void findsWhatIsOpenForYears();
    void showsWhatWasPaid();
    void takesNoFeeForACredit();
    void keepsColumnWidths();
    void opensByKeys();
};

namespace {

/// Nobody types here.
void nicht_warten(const Journal& journal) {
    for (QTimer* timer : journal.findChildren<QTimer*>())
        timer->setInterval(0);
}

struct Journalbuero : WorkingOffice {
    Journalbuero() {
        run("Insert into Adressen (Suchname,Nummer) values ('Lindt',7)");
        run("Insert into Adressen (Suchname,Nummer) values ('O''Neill',8)");
        nicht_warten(journal);
    }

    static void run(const QString& sql) { WorkingOffice::run(mitDaten(sql)); }

    /// "kind number/order customer gross date", with "*" behind it when it is cancelled.
    static void Rechnung(const QString& text) {
        const QStringList teile = text.split(u' ');
        const QStringList bezug = teile[1].split(u'/');
        const QStringList arten{"Rechnung", "Teilrechnung", "Gutschrift", "Anzahlung"};
        const auto typ = QStringList{"R", "T", "G", "A"}.indexOf(teile[0]);
        run(QString("Insert into Rechnung (Vorgangstyp_id,Vorgangsart,Nummer,Vorgang_id,Adressen_id,"
                    "VK_brutto,Brutto_offen,Datum_Rechnung,Datum_bis,Datum_Storno) values "
                    "(%1,'%2',%3,%4,%5,'%6','%6',#%7#,#%7#,%8)")
                .arg(typ)
                .arg(arten[typ], bezug[0], bezug.value(1, "0"), teile[2], teile[3], teile[4],
                     teile.size() > 5 ? "#01.01.2026#" : "Null"));
    }

    Journal journal;
    Grid* fgrid = findControl<Grid>(&journal, "fgrid");

    QString zeilen(const QString& key, const QStringList& spalten, const QString& tag = {}) {
        const QMap<QChar, QString> wurzeln{
            {u'R', "Rroot"}, {u'M', "Mroot"}, {u'Z', "Zroot"}, {u'N', "Angebot"}, {u'U', "Auftrag"}};
        if (!journal.Anzeigen_Journal(
                {.key = key, .text = "Teil", .root = wurzeln.value(key[0], key), .tag = tag}))
            return "-";
        QString text;
        for (int zeile = 1; zeile <= fgrid->rowCount(); ++zeile) {
            QStringList zellen;
            for (const QString& spalte : spalten)
                zellen << fgrid->shown(zeile, spalte);
            text += zellen.join(u'|') + u'/';
        }
        return text;
    }
    QString titel() const { return findControl<QGroupBox>(&journal, "FRM_Filter")->title(); }
    template<class Control>
    Control* feld(const QString& name, int index = -1) const {
        return findControl<Control>(&journal, name, index);
    }
};

} // namespace

void JournalTest::listsInvoicesByParts() {
    Journalbuero buero;
    for (const char* rechnung :
         {"A 1/7 1 11900 10.01.2026", "T 2/7 2 100 10.01.2026", "R 3/7 1 59500 10.02.2026",
          "R 4 1 1 03.03.2026", "G 4 1 -1 03.03.2026", "R 5/8 1 500 10.02.2026 *", "A 6/8 1 600 10.02.2026",
          "G 1/7 1 -900 11.01.2026"})
        buero.Rechnung(rechnung);
    buero.run("Update Rechnung set Brutto_offen='0' where Nummer=1");
    const auto nummern = [&](const char* key) { return buero.zeilen(key, {"Nummer"}).remove("R000"); };
    QCOMPARE(nummern("Rroot"), "006/G000004/004/003/002/");
    QCOMPARE(buero.titel(), "Rechnungsbuch");
    auto* stand = buero.feld<ComboBox>("cb_Stand");
    for (const auto& [zustand, gefunden] : {std::pair("offen", "006/G000004/004/003/002/"),
                                            {"fällig", "006/003/002/"},
                                            {"alle", "006/G000004/004/003/002/"}}) {
        stand->chooseText(zustand);
        QCOMPARE(nummern("Rroot"), gefunden);
    }
    QCOMPARE(nummern("R1"), "003/");
    QCOMPARE(buero.titel(), "Rechnungsbuch ( Teil )");
    QCOMPARE(nummern("R2"), "006/002/"); // the final invoice is for another customer, or cancelled
    QCOMPARE(nummern("R3"), "G000001/001/");
    QCOMPARE(nummern("R4"), "G000004/004/");
    QCOMPARE(nummern("R5"), "005/");
    QCOMPARE(nummern("K1"), "-");

    const QStringList spalten{"Stand",     "VArt",         "Knummer",   "KSuchname",
                              "VK_Brutto", "BRUTTO_OFFEN", "Zahlungen", "Zahlbetrag"};
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (1,'11900')"); // counts for the final one
    buero.run("Insert into Zahlungen (Rechnung_id,Betrag) values (3,'100')");
    QCOMPARE(buero.zeilen("R1", spalten),
             "O|Rechnung|000007|Lindt|595,00|595,00|120,00|595,00/"); // due since February
    QCOMPARE(buero.zeilen("R3", spalten).section(u'/', 1, 1),
             "|Anzahlung|000007|Lindt|119,00|0,00|119,00|0,00");
    QCOMPARE(buero.zeilen("R4", spalten).section(u'/', 1, 1), "O|Rechnung|000007|Lindt|0,01|0,01||0,00");
}

void JournalTest::listsTheOtherBooks() {
    Journalbuero buero;
    buero.run("Insert into Mitarbeiter (Suchname) values ('Ahrens')");
    for (const char* werte :
         {"80,1,'Bad',#01.02.2026#,Null,#03.02.2026#", "80,2,'Bad_',#01.02.2026#,Null,Null",
          "100,1,'Bad',Null,#03.02.2026#,Null", "130,3,'Heizung',Null,#04.02.2026#,#05.02.2026#"})
        buero.run(QString("Insert into Vorgang (stufe,Nummer,Suchname,Vorgangsdatum,Datum_AB,"
                          "Datum_Überführung,VK_brutto,Vertreter_id,Adressen_id) values (%1,'12345',1,1)")
                      .arg(werte));
    const QStringList spalten{"Stand",     "Nummer",    "VSuchname", "Datum_Vorgang",
                              "KSuchname", "VK_Brutto", "VK_id"};
    QCOMPARE(buero.zeilen("Angebot", spalten), "|000002|Bad_|01.02.2026|Lindt|123,45|Ahrens/"
                                               "AB|000001|Bad|01.02.2026|Lindt|123,45|Ahrens/");
    QCOMPARE(buero.zeilen("Auftrag", spalten), "PP*|000003|Heizung|04.02.2026|Lindt|123,45|Ahrens/"
                                               "|000001|Bad|03.02.2026|Lindt|123,45|Ahrens/");
    QCOMPARE(buero.zeilen("NBad_", {"Nummer"}, "Bad_"), "000002/");
    QCOMPARE(buero.titel(), "Angebote ( nach Suchname - Bad_* )");

    buero.run("Insert into Mahnung (Nummer,Mahnungstyp_id,Adressen_id,Datum_Mahnung,VK_preis,"
              "Versandkosten,VK_Liste) values (1,2,2,#01.02.2026#,'1000','250','9000')");
    QCOMPARE(buero.zeilen("Mroot", {"MStufe", "Datum_Mahnung", "KSuchname", "Betrag", "Kosten", "RBetrag"}),
             "2|01.02.2026|O'Neill|10,00|2,50|12,50/");

    buero.Rechnung("R 4 1 1 03.03.2026");
    for (const char* werte : {"1,1,'01200','12345'", "2,0,'01210','-5'"})
        buero.run(QString("Insert into Zahlungen (Nummer,Rechnung_id,Konto,Betrag,Datum_Zahlung) values "
                          "(%1,#01.02.2026#)")
                      .arg(werte));
    const QStringList zahlung{"Konto", "Beleg", "Kunde", "RNummer", "Betrag"};
    QCOMPARE(buero.zeilen("Zroot", zahlung), "01210|2|||-0,05/01200|1|Lindt|R000004|123,45/");
    QCOMPARE(buero.zeilen("Z1200", zahlung), "01200|1|Lindt|R000004|123,45/");
    QCOMPARE(buero.titel(), "Zahlungseingänge (Konto: Teil )");
}

void JournalTest::filters() {
    Journalbuero buero;
    for (const char* rechnung :
         {"R 1 1 100 31.12.2024", "R 2 1 100 31.12.2025", "R 3 2 100 31.01.2026", "R 4 1 100 01.02.2026"})
        buero.Rechnung(rechnung);
    buero.run("Update Rechnung set Datum_Rechnung=#31.01.2026 23:59:59# where Nummer=3");
    Journal journal; // the years are read when it is made
    nicht_warten(journal);
    Grid* fgrid = findControl<Grid>(&journal, "fgrid");
    journal.Anzeigen_Journal({.key = "Rroot", .root = "Rroot"});
    const auto nummern = [&] {
        QString text;
        for (int zeile = 1; zeile <= fgrid->rowCount(); ++zeile)
            text += fgrid->text(zeile, "Nummer").back();
        return text;
    };
    auto* jahre = findControl<ComboBox>(&journal, "Combo4");
    QCOMPARE(jahre->count(), 5); // alle, 2025-2026, 2026, 2025, 2024
    QCOMPARE(nummern(), "432");
    jahre->choose(3);
    QTRY_COMPARE(nummern(), "2");
    jahre->choose(0);
    QTRY_COMPARE(nummern(), "4321");

    findControl<CheckBox>(&journal, "chk_zeitraum")->click();
    findControl<DateBox>(&journal, "DTPicker1", 1)->setValue(text::dateTime(2026, 1, 31));
    QTRY_COMPARE(nummern(), "3");
    findControl<CheckBox>(&journal, "chk_zeitraum")->click();
    QTRY_COMPARE(nummern(), "4321");

    auto* kunde = findControl<TextBox>(&journal, "tx_SucheKunde");
    for (const auto& [eingabe, text, gefunden] :
         {std::tuple(" o'n", "o'n*", "3"), {"*dt", "*dt", "421"}, {"x", "x*", ""}, {"", "*", "4321"}}) {
        kunde->setText(eingabe);
        Q_EMIT kunde->entered();
        QTRY_COMPARE(nummern(), gefunden);
        QCOMPARE(kunde->text(), text);
    }
    kunde->setText("Lindt");
    journal.Drucken_Liste();
    QCOMPARE(nummern(), "421");
    auto* alle = findControl<CheckBox>(&journal, "Chk_alle_Kunden");
    QVERIFY(!alle->isChecked());
    alle->click();
    QCOMPARE(kunde->text(), "*");

    journal.show();
    QVERIFY(QTest::qWaitForWindowActive(&journal));
    QTest::mouseClick(kunde, Qt::LeftButton); // behind the star
    QCoreApplication::processEvents();
    QTest::keyClicks(kunde, "o'n\r");
    QTRY_COMPARE(nummern(), "3");
    alle->click();

    auto* stand = findControl<ComboBox>(&journal, "cb_Stand");
    stand->choose(1);
    for (const char* buch : {"Zroot", "Rroot"})
        journal.Anzeigen_Journal({.key = buch, .root = buch});
    QCOMPARE(stand->currentText(), "offen");
    auto* zeitraum = findControl<CheckBox>(&journal, "chk_zeitraum");
    zeitraum->click(); // all of it, also what is paid
    QCOMPARE(stand->currentText(), "alle");
    zeitraum->click();

    buero.run("Update Rechnung set Datum_Rechnung=Null where Nummer=1"); // by an old program
    jahre->choose(3);
    QTRY_COMPARE(nummern(), "21");
}

void JournalTest::comesBackWhereItWasLeft() {
    Journalbuero buero;
    for (int nummer = 100; nummer < 160; ++nummer)
        buero.Rechnung(QString("R %1 1 100 01.02.2026").arg(nummer));
    buero.journal.resize(800, 400);
    buero.journal.show();
    const TreeNode rechnungen{.key = "Rroot", .root = "Rroot"};
    buero.journal.Anzeigen_Journal(rechnungen);
    buero.fgrid->setCurrent(40);
    buero.fgrid->setCurrent(35);
    const auto oben = [&] { return buero.fgrid->shown(buero.fgrid->rowAt({}), "Nummer"); };
    const QString vorher = oben();
    buero.journal.Anzeigen_Journal(rechnungen);
    QCOMPARE(oben(), vorher);
}

void JournalTest::beginsWithTheYearOfTheSettings_data() {
    QTest::addColumn<QString>("zeitraum");
    QTest::newRow("") << "2025-2026 01.01.2025 31.12.2026";
    QTest::newRow("ALLE") << "alle 01.01.2026 31.12.2026";
    QTest::newRow("2024") << "2024 01.01.2024 31.12.2024";
    QTest::newRow("1999") << "2025-2026 01.01.2025 31.12.2026";
    QTest::newRow("2019-2021") << "2019-2021 01.01.2019 31.12.2021";
    QTest::newRow("2021-2019") << "2025-2026 01.01.2025 31.12.2026";
}

void JournalTest::beginsWithTheYearOfTheSettings() {
    const Journalbuero buero;
    buero.run("Insert into Vorgang (Vorgangsdatum) values (#01.05.2024#)");
    einstellungen.Filterjahr = QTest::currentDataTag();
    Journal journal;
    journal.Anzeigen_Journal({.key = "Rroot", .root = "Rroot"});
    QTEST(findControl<ComboBox>(&journal, "Combo4")->currentText() + u' '
              + findControl<DateBox>(&journal, "DTPicker1", 0)->text() + u' '
              + findControl<DateBox>(&journal, "DTPicker1", 1)->text(),
          "zeitraum");
}

void JournalTest::takesAPeriodWithoutYears() {
    const Journalbuero buero;
    buero.run("Insert into Vorgang (Vorgangsdatum) values (#01.05.2025#)");
    Journal journal;
    journal.Anzeigen_Journal({.key = "Rroot", .root = "Rroot"});
    for (const auto& [jahr, von, bis, zeitraum] :
         {std::tuple("2025-2026", "1.2.", "28.2.", "01.02.2026 28.02.2026"),
          {"2025-2026", "1.12.", "31.1.", "01.12.2025 31.01.2026"},
          {"2025-2026", "", "31.1.", "01.01.2025 31.01.2026"},
          {"2025", "1.12.", "31.12.", "01.12.2025 31.12.2025"},
          {"", "1.2.", "31.1.", "01.02.2025 31.01.2026"}}) {
        if (*jahr)
            findControl<ComboBox>(&journal, "Combo4")->chooseText(jahr);
        QStringList tage;
        for (const auto& [i, getippt] : {std::pair(0, von), {1, bis}}) {
            auto* tag = findControl<DateBox>(&journal, "DTPicker1", i);
            tag->selectAll();
            QTest::keyClicks(tag, getippt);
            QVERIFY(tag->settle());
            tage << tag->text();
        }
        QCOMPARE(tage.join(u' '), zeitraum);
    }
}

void JournalTest::followsTheTurnOfTheYear() {
    Journalbuero buero;
    buero.Rechnung("R 1 1 100 31.12.2025");
    buero.journal.Anzeigen_Journal({.key = "Rroot", .root = "Rroot"}); // and stays open
    const auto neujahr = qScopeGuard([] { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); });
    auto* jahre = buero.feld<ComboBox>("Combo4");
    const auto im_Jahr = [&](int jahr) {
        text::fixNow(text::dateTime(jahr, 1, 2));
        buero.Rechnung(QString("R %1 1 100 01.01.%1").arg(jahr));
        buero.journal.auffrischen();
        return jahre->currentText() + QString(" %1").arg(buero.fgrid->rowCount());
    };
    QCOMPARE(im_Jahr(2027), "2026-2027 1");
    jahre->chooseText("2025");
    QTRY_COMPARE(buero.fgrid->shown(1, "Nummer"), "R000001");
    QCOMPARE(im_Jahr(2028), "2025 1");
    jahre->chooseText("2027-2028");
    QTRY_COMPARE(buero.fgrid->rowCount(), 2);
    buero.feld<CheckBox>("chk_zeitraum")->click();
    buero.feld<DateBox>("DTPicker1", 0)->setValue(text::dateTime(2028, 1, 1));
    QTRY_COMPARE(buero.fgrid->rowCount(), 1);
    im_Jahr(2029);
    QCOMPARE(buero.fgrid->shown(1, "Nummer"), "R002028"); // the dates are the user's
}

void JournalTest::knowsWhatIsDueToday() {
    Journalbuero buero;
    buero.Rechnung("R 1 1 100 02.03.2026");
    buero.journal.Anzeigen_Journal({.key = "Rroot", .root = "Rroot"}); // and stays open
    buero.feld<ComboBox>("cb_Stand")->chooseText("fällig");
    QTRY_COMPARE(buero.fgrid->rowCount(), 0);
    const auto zurueck = qScopeGuard([] { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); });
    text::fixNow(text::dateTime(2026, 3, 3));
    buero.journal.auffrischen();
    QCOMPARE(buero.fgrid->rowCount(), 1);
}

void JournalTest::findsWhatIsOpenForYears() {
    Journalbuero buero;
    buero.Rechnung("R 1/1 1 100 15.12.2023");
    buero.zeilen("Rroot", {});
    auto *jahr = buero.feld<ComboBox>("Combo4"), *stand = buero.feld<ComboBox>("cb_Stand");
    jahr->chooseText("2025-2026");
    QCOMPARE(buero.zeilen("Rroot", {"Nummer"}), "");
    stand->chooseText("fällig");
    QCOMPARE(buero.zeilen("Rroot", {"Nummer"}), "R000001/");
    stand->chooseText("alle");
    QCOMPARE(jahr->currentText(), "2025-2026");

    jahr->chooseText("2026"); // by hand
    stand->chooseText("offen");
    QCOMPARE(jahr->currentText(), "2026");
    stand->chooseText("alle");
    jahr->chooseText("2025-2026");
    stand->chooseText("offen");
    jahr->chooseText("2026"); // by hand
    stand->chooseText("fällig");
    QCOMPARE(jahr->currentText(), "2026");
    QCOMPARE(buero.feld<Journalfilter>("FRM_Filter")->Ueberschrift().section(u'\r', 0, 0),
             "Rechnungsbuch vom 01.01.2026 bis 31.12.2026, fällig");

    jahr->chooseText("2025-2026");
    const auto zurueck = qScopeGuard([] { text::fixNow(text::dateTime(2026, 3, 2, 9, 30)); });
    text::fixNow(text::dateTime(2027, 1, 2));
    buero.journal.auffrischen();
    stand->chooseText("alle");
    QCOMPARE(jahr->currentText(), "2026-2027");
}

void JournalTest::showsWhatWasPaid() {
    Journalbuero buero;
    for (const char* rechnung :
         {"A 1/7 1 11900 10.01.2026", "R 2/7 1 59500 10.02.2026", "R 3 2 1 10.02.2026"})
        buero.Rechnung(rechnung);
    for (const char* werte : {"1,1,'11900'", "2,2,'100'", "3,3,'1'"})
        buero.run(QString("Insert into Zahlungen (Nummer,Rechnung_id,Betrag) values (%1)").arg(werte));
    QCOMPARE(buero.zeilen("Rroot", {"Nummer"}), "R000003/R000002/");
    buero.journal.show();
    auto* zahlungen = buero.feld<Grid>("fgrid_zahlungen");
    QVERIFY(zahlungen->isHidden());

    int gemeldet = 0;
    on(&buero.journal, &Journal::gewaehlt, this, [&] { ++gemeldet; });
    const auto gewaehlt = [&](const QList<qint64>& ids, qint64 kunde) {
        return std::exchange(gemeldet, 0) > 0
               && buero.journal.gewaehltes()
                      == Gewaehltes{.wo = Gewaehltes::Buch,
                                    .id_Kunde = kunde,
                                    .vorgangstyp = Beleg::Rechnung,
                                    .ids = ids};
    };
    buero.fgrid->setCurrent(2);
    QVERIFY(gewaehlt({2}, 1));
    QTRY_VERIFY(zahlungen->isVisible());
    QCOMPARE(gridText(*zahlungen, {"Beleg"}), "2/1/");
    QCOMPARE(buero.journal.Rechnung_der_Zahlungen(), 2);

    buero.fgrid->setSelectedRows({1, 2}); // of two customers
    QVERIFY(gewaehlt({3, 2}, 0));
    QTRY_VERIFY(zahlungen->isHidden());

    // Refreshing marks nothing else, and tells nothing.
    buero.run("Delete from Rechnung where Rechnung_id=2");
    buero.journal.auffrischen();
    QCOMPARE(buero.journal.gewaehltes().ids, QList<qint64>{3});
    buero.run("Delete from Rechnung where Rechnung_id=3");
    buero.journal.auffrischen();
    QCOMPARE(buero.journal.gewaehltes().ids, QList<qint64>());
    QCOMPARE(gemeldet, 0);
}

void JournalTest::takesNoFeeForACredit() {
    Journalbuero buero;
    for (const char* rechnung : {"R 1 1 11900 10.01.2026", "R 2 1 100 10.01.2026"})
        buero.Rechnung(rechnung);
    const auto mahnung = Neuer_Vorgang(Beleg::Mahnung, 1);
    Erzeugen_Mahnvorschlag(*mahnung);
    const auto buch = [&](int gebuehr) {
        mahnung->Zusatz_SQL_VALUE = gebuehr;
        mahnung->speichern();
        return buero.zeilen("Rroot", {"Nummer", "Stand", "BRUTTO_OFFEN", "Zahlbetrag"});
    };
    buch(500);
    for (const char* werte : {"1,'12400'", "2,'501'"})
        buero.run(QString("Insert into Zahlungen (Rechnung_id,Betrag) values (%1)").arg(werte));
    Berechnen_OP({1, 2});
    const QString einmal = "R000002|O|-4,01|-4,01/"; // the fee was paid with the other one
    QCOMPARE(buch(500), einmal + "R000001||0,00|0,00/");
    buero.feld<ComboBox>("cb_Stand")->chooseText("offen");
    QCOMPARE(buch(500), einmal);
    QCOMPARE(buch(499), einmal + "R000001|O|-0,01|-0,01/");
    Vorgaenge_loeschen(Beleg::Mahnung, {mahnung->id_Vorgang});
    QCOMPARE(buero.zeilen("Rroot", {"BRUTTO_OFFEN"}), "-4,01/-5,00/");
}

void JournalTest::keepsColumnWidths() {
    Journalbuero buero;
    const auto breite = [&](const char* buch) {
        buero.zeilen(buch, {});
        return buero.fgrid->columns()[2].width;
    };
    const double angebote = breite("Angebot"), rechnungen = breite("Rroot");
    GridColumn breiter = buero.fgrid->columns()[2];
    breiter.width = 2250;
    buero.fgrid->changeColumn(2, breiter);
    QCOMPARE(breite("R1"), 2250);
    QCOMPARE(breite("Angebot"), angebote);
    QCOMPARE(breite("Rroot"), rechnungen);
}

void JournalTest::opensByKeys() {
    Journalbuero buero;
    buero.Rechnung("R 1 1 11900 10.01.2026");
    buero.Rechnung("R 2 1 11900 10.01.2026 *");
    buero.run("Insert into Zahlungen (Nummer,Rechnung_id,Datum_Zahlung) values (1,1,#10.01.2026#)");
    const QSignalSpy dokument(&buero.journal, &Journal::Dokument_oeffnen),
        zahlung(&buero.journal, &Journal::Zahlung_oeffnen);
    for (const char* key : {"Rroot", "R5", "Zroot"}) {
        buero.zeilen(key, {});
        buero.fgrid->setCurrent(1);
        QTest::keyClick(buero.fgrid, Qt::Key_Return);
    }
    QCOMPARE(dokument, (QList<QVariantList>{{QVariant::fromValue(Beleg::Rechnung), 1}}));
    QCOMPARE(zahlung, (QList<QVariantList>{{1}}));
    const QSignalSpy loeschen(&buero.journal, &Journal::Loeschen_gewuenscht);
    QTest::keyClick(buero.fgrid, Qt::Key_Delete);
    QCOMPARE(loeschen.size(), 1);
}

REGISTER_TEST(JournalTest)
#include "JournalTest.moc"
