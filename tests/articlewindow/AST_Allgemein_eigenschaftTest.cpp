#include "articlewindow/AST_Allgemein_eigenschaft.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "articleupkeep/Korrekturliste.h"
#include "platform/files/Files.h"
#include "platform/grid/Grid.h"

class AST_Allgemein_eigenschaftTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void makesAndRenamesArticles();
    void treatsServices();
    void changesManyArticles();
    void refreshesMarkedArticles();
    void asksBeforeDeletingAll();
    void addsSuppliers();
    void editsDiscountGroups();
    void readsAndWritesCorrections();
    void proposesPlacesInThePriceList();
    void choosesTheOfficesManufacturer();
};

/// A window that lists all articles of a level.
struct Liste : Window, Artikelsicht {
    Liste() : Window("Liste"), pane(new AST_Allgemein_eigenschaft(*this, this)) {}

    QList<qint64> Artikel_ids(bool alle) const override {
        QList<qint64> ids;
        for (Recordset zeilen(oDatenbank->cn, "Select Artikel_id from Artikel where Stufe="
                                                  + QString::number(stufe) + " order by Artikel_id");
             alle && zeilen.next();)
            ids << zeilen[0].whole();
        return alle ? ids : markierte;
    }
    qint64 aktueller_Artikel() const override { return aktueller; }
    int Stufe() const override { return stufe; }
    int Lieferant() const override { return lieferant; }
    QString Gruppierung() const override { return "Preisliste"; }
    Korrekturliste& Korrekturen() override { return korrekturen; }
    void melden(const QString& text) override { meldungen << text; }
    void Liste_neu_laden(qint64 id, qint64) override {
        aktueller = id;
        meldungen << "Liste";
    }
    void Lieferanten_neu_laden() override { meldungen << "Lieferanten"; }
    void Baum_neu_laden(const QStringList& pfad) override { meldungen << "Baum " + pfad.join(u'.'); }

    void schreiben(const char* box, const QString& text) { findControl<TextBox>(pane, box)->setText(text); }
    void haken(const char* box, bool an = true) { findControl<CheckBox>(pane, box)->setChecked(an); }
    void druecken(const char* knopf) { findControl<QPushButton>(pane, knopf)->click(); }

    AST_Allgemein_eigenschaft* pane;
    Korrekturliste korrekturen;
    int stufe = 100, lieferant = 0;
    qint64 aktueller = 0;
    QList<qint64> markierte;
    QStringList meldungen;
};

void AST_Allgemein_eigenschaftTest::makesAndRenamesArticles() {
    WorkingOffice office;
    office.run("Insert into ast_Lieferant (Lieferant,Firma) values (7,'Velbring')");
    Liste liste;
    liste.lieferant = 7;
    liste.pane->Artikel(Bearbeitung::Neuanlage);
    QCOMPARE(liste.pane->windowTitle(), "Neuanlage Artikel");
    QCOMPARE(findControl<Label>(liste.pane, "LB_Lieferant")->text(), "_007");
    liste.schreiben("tx_artikelmatchcode", "4711");
    liste.schreiben("Tx_ArtikelKBN", "4711 "); // as it is pasted
    liste.druecken("cmd_artikelneu");
    QVERIFY(!liste.pane->isVisible());
    QCOMPARE(liste.meldungen, QStringList{"Liste"});
    QCOMPARE(office.rows("Select KBN from ast_Datanorm"), "4711/");

    liste.pane->Artikel(Bearbeitung::Umbenennen);
    QCOMPARE(findControl<TextBox>(liste.pane, "tx_artikelmatchcode")->text(), "4711");
    findControl<ComboBox>(liste.pane, "Cb_lieferant")->choose(0);
    for (const auto& [antwort, nummer] : {std::pair(Answer::No, "4711_007/"), {Answer::Yes, "4711_0/"}}) {
        office.dialogs.answer(antwort);
        liste.druecken("cmd_artikelneu");
        QCOMPARE(office.dialogs.asked(),
                 QStringList{"Ohne Lieferant wird die KBN '4711' nicht gespeichert.\rFunktion Fortsetzen?"});
        QCOMPARE(office.rows("Select Matchcode from Artikel"), nummer);
    }

    liste.pane->Artikel(Bearbeitung::Kopieren);
    liste.druecken("cmd_artikelneu");
    QCOMPARE(office.dialogs.asked(), QStringList{"Artikel-Nr. bereits vorhanden!"});
    QVERIFY(liste.pane->isVisible());
    auto* nummer = findControl<TextBox>(liste.pane, "tx_artikelmatchcode");
    QTest::keyClicks(nummer, "4712");
    QCOMPARE(nummer->text(), "4712");

    office.run("Update Artikel set Matchcode='4711_000'"); // as another office's file has brought it
    office.dialogs.answer(Answer::Discard);                // the typed number
    liste.pane->Artikel(Bearbeitung::Umbenennen);
    QCOMPARE(findControl<TextBox>(liste.pane, "tx_artikelmatchcode")->text(), "4711");
    QCOMPARE(findControl<Label>(liste.pane, "LB_Lieferant")->text(), "_000");
    liste.schreiben("tx_artikelkurztext", "Bogen");
    liste.druecken("cmd_artikelneu");
    QCOMPARE(office.rows("Select Matchcode,Kurztext from Artikel"), "4711_000|Bogen/");

    // Only its number names the supplier that it gets now; another text leaves him.
    for (const char* text : {"Rohr", "Knie"}) {
        liste.pane->Artikel(Bearbeitung::Umbenennen);
        if (QLatin1String(text) == u"Rohr")
            findControl<ComboBox>(liste.pane, "Cb_lieferant")->chooseKey(7);
        liste.schreiben("tx_artikelkurztext", text);
        liste.druecken("cmd_artikelneu");
        QCOMPARE(office.rows("Select Matchcode,Kurztext from Artikel"), QString("4711_007|%1/").arg(text));
    }

    office.run("Update Artikel set Matchcode='007'"); // all of its number, which names none
    liste.pane->Artikel(Bearbeitung::Umbenennen);
    QCOMPARE(findControl<Label>(liste.pane, "LB_Lieferant")->text(), "_0");

    liste.pane->Artikel(Bearbeitung::Umbenennen);
    office.run("Update Artikel set Kurztext='Knie 1/2'"); // by a colleague
    liste.druecken("cmd_artikelneu");
    QCOMPARE(office.dialogs.asked().last().section(u'\r', 0, 0), "Der Artikel wurde inzwischen geändert.");
    QCOMPARE(office.rows("Select Kurztext from Artikel"), "Knie 1/2/");
}

void AST_Allgemein_eigenschaftTest::treatsServices() {
    WorkingOffice office;
    Liste liste;
    liste.stufe = 102;
    liste.pane->Artikel(Bearbeitung::Neuanlage);
    liste.schreiben("tx_leistungmatchcode", "WC");
    liste.druecken("cmd_Leistungneu");
    QCOMPARE(office.dialogs.asked(),
             QStringList{"Artikelnummer unzulässig (min. 3 Zeichen)\rBitte Artikel angeben!"});
    for (const char* nummer : {"WC1", "WC2"}) {
        liste.pane->Artikel(Bearbeitung::Neuanlage);
        liste.schreiben("tx_leistungmatchcode", nummer);
        liste.druecken("cmd_Leistungneu");
    }
    liste.pane->Artikel(Bearbeitung::Kopieren);
    QCOMPARE(findControl<TextBox>(liste.pane, "tx_leistungmatchcode")->text(), "WC2");
    liste.schreiben("tx_leistungmatchcode", "WC3");
    liste.druecken("cmd_Leistungneu");
    liste.pane->Artikel(Bearbeitung::Zusammenfassen);
    QCOMPARE(liste.pane->windowTitle(), "Zusammenfassen in Leistung");
    liste.schreiben("tx_leistungmatchcode", "WC1");
    office.dialogs.answer(Answer::Yes);
    liste.druecken("cmd_Leistungneu");
    QCOMPARE(office.rows("Select Matchcode,Stufe from Artikel"), "WC2|102/WC3|102/");
}

void AST_Allgemein_eigenschaftTest::changesManyArticles() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Stufe,EK_Manuell) values ('A',101,1000)");
    office.run("Insert into Artikel (Matchcode,Stufe,EK_Manuell) values ('B',101,1000)");
    Liste liste;
    liste.stufe = 101;
    liste.pane->Kalkulation();
    liste.haken("chk_Kalkeigenschaft_VK");
    auto* umfang = findControl<OptionButton>(liste.pane, "opt_KalkEigenschaft", 1);
    QVERIFY(!umfang->isChecked());
    umfang->choose();
    liste.druecken("CMD_Kalkulationseigenschaften");
    QCOMPARE(office.dialogs.asked(), QStringList{"Es wurden keine Datensätze ausgewählt"});
    QVERIFY(!liste.pane->isVisible());

    liste.pane->Kalkulation(); // chooses all
    liste.markierte = {2};
    liste.pane->Kalkulation();
    liste.druecken("CMD_Kalkulationseigenschaften");
    QCOMPARE(office.dialogs.asked(), QStringList{"Es wurde keine Aktion ausgewählt"});
    liste.haken("chk_Kalkeigenschaft_VK");
    liste.druecken("CMD_Kalkulationseigenschaften");
    QCOMPARE(office.rows("Select VK_Faktor from Artikel"), "/1,8/");

    // Quotations sell the service made of it.
    office.run("Update Artikel set VK_Faktor=1.5 where Artikel_id=2");
    office.run("Insert into Artikel (Artikel_id,Matchcode,Stufe,VK_Faktor) values (9,'L',102,1.5)");
    office.run("Insert into Ast_A_A (Artikel_id,Artikel_n_id,Menge) values (9,2,1)");
    liste.pane->Kalkulation();
    liste.haken("chk_Kalkeigenschaft_VK");
    office.dialogs.answer(Answer::Yes);
    liste.druecken("CMD_Kalkulationseigenschaften");
    QCOMPARE(office.dialogs.asked().size(), 1);
    QCOMPARE(office.rows("Select VK_Faktor from Artikel"), "/1,8/1,8/");
    office.run("Delete from Artikel where Artikel_id=9");

    liste.pane->Eigenschaften();
    liste.druecken("Cmd_Eigenschaften");
    QCOMPARE(office.dialogs.asked(), QStringList{"Es wurde keine Aktion ausgewählt"});
    findControl<OptionButton>(liste.pane, "opt_eigenschaften", 0)->choose();
    liste.haken("Chk_F_Rabatt");
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(antwort);
        liste.druecken("Cmd_Eigenschaften");
        QCOMPARE(office.dialogs.asked(),
                 QStringList{"Sollen wirklich alle 2 angezeigten Artikel geändert werden ?"});
        QCOMPARE(office.rows("Select Rabatt from Artikel"), antwort == Answer::No ? "//" : "R/R/");
    }

    liste.pane->Berechnen(); // all, whatever is marked meanwhile
    liste.markierte = {1};
    liste.pane->Auswahl_geaendert();
    QCoreApplication::processEvents();
    liste.haken("Chk_LPFest");
    office.dialogs.answer(Answer::No);
    liste.druecken("CMD_LPBerechnung");
    QCOMPARE(office.dialogs.asked(),
             QStringList{"Sollen wirklich die Listenpreise von 2 Artikeln festgestellt werden ?\r"
                         "Spätere Berechnungen ändern sie nicht mehr."});
    liste.haken("chk_BerAnwenden");
    findControl<NumberBox>(liste.pane, "tx_LP_BerechnungsFaktor")->setNumber(1.25);
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(antwort);
        liste.druecken("CMD_LPBerechnung");
        QCOMPARE(office.dialogs.asked(),
                 QStringList{"Sollen wirklich die Listenpreise von 2 Artikeln überschrieben werden ?\r"
                             "Sie werden das 1,25-Fache der Einkaufspreise."});
        QCOMPARE(office.rows("Select VK_Liste,Aktualisierung_VK from Artikel"),
                 antwort == Answer::No ? "|/|/" : "1250|0/1250|0/");
    }
    liste.pane->Berechnen();
    findControl<OptionButton>(liste.pane, "opt_Preisberechnung", 1)->choose();
    liste.haken("chk_BerAnwenden"); // the factor is 1
    office.dialogs.answer(Answer::No);
    liste.druecken("CMD_LPBerechnung");
    QCOMPARE(office.dialogs.asked(), QStringList{"Sollen wirklich die Listenpreise überschrieben werden ?\r"
                                                 "Sie werden so niedrig wie die Einkaufspreise."});
}

void AST_Allgemein_eigenschaftTest::refreshesMarkedArticles() {
    WorkingOffice office(usualDialect(), true);
    Liste liste;
    liste.lieferant = 1;
    liste.markierte = {liste.Artikel_ids(true)[0]};
    office.run("Insert into Artikel (Matchcode,Stufe) values ('Dienst_001',102)"); // not his
    liste.pane->Datanorm_Aktualisierung();
    liste.druecken("CMD_DNAktualisierung");
    QCOMPARE(office.dialogs.asked(), QStringList{"Aktualisierte Artikel des Lieferanten: 1 von 82.\n"
                                                 "Neue Preise gelten, sobald Sie „Berechn.“ ausführen."});
}

void AST_Allgemein_eigenschaftTest::asksBeforeDeletingAll() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Stufe) values ('A',100)");
    Liste liste;
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        liste.pane->Loeschen(); // nothing is marked
        office.dialogs.answer(antwort);
        liste.druecken("cmd_Löschen");
        QCOMPARE(office.dialogs.asked()[0], "Sollen wirklich alle angezeigten Artikel gelöscht werden ?");
        QCOMPARE(office.number("Select count(*) from Artikel"), antwort == Answer::No ? 1 : 0);
    }
}

void AST_Allgemein_eigenschaftTest::addsSuppliers() {
    WorkingOffice office(usualDialect(), true);
    Liste liste;
    liste.pane->Lieferant_neu();
    liste.schreiben("tx_LiefersortimentNeu", "Neuer");
    liste.schreiben("tx_DatenbestandNeu", "Velbring");
    liste.schreiben("tx_LieferNrNeu", "9");
    liste.schreiben("tx_DnDatenbankNeu", "C:\\fehlt.mdb");
    findControl<NumberBox>(liste.pane, "tx_DNLieferantVKFaktor")->setNumber(1.5);
    liste.druecken("CMD_DNTest");
    liste.schreiben("tx_DnDatenbankNeu", "C:\\Velbring.MDB");
    liste.druecken("CMD_DNTest");
    QVERIFY(findControl<Label>(liste.pane, "lb_DNTest")->text().startsWith("Ok ("));
    QVERIFY(findControl<Grid>(liste.pane, "VSFlexGrid1")->rowCount() > 0);
    QCOMPARE(office.dialogs.asked(), QStringList{"Keine geeignete Datenbank!"});

    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(antwort);
        liste.druecken("CMD_LieferantNeu");
        QCOMPARE(office.number("Select count(*) from ast_Lieferant"), antwort == Answer::No ? 3 : 4);
    }
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        liste.pane->Lieferant_loeschen(9);
        office.dialogs.answer(antwort);
        liste.druecken("CMD_LieferantClear");
        QCOMPARE(office.number("Select count(*) from ast_Lieferant"), antwort == Answer::No ? 4 : 3);
    }
    QCOMPARE(liste.meldungen, QStringList({"Lieferanten", "Lieferanten"}));
}

void AST_Allgemein_eigenschaftTest::editsDiscountGroups() {
    WorkingOffice office(usualDialect(), true);
    Liste liste;
    liste.lieferant = 1;
    liste.pane->Rabattgruppen();
    auto* faktor = findControl<NumberBox>(liste.pane, "tx_DNAufnahmeFaktor");
    QCOMPARE(faktor->number(), 1.55);
    faktor->setNumber(2);
    auto* grid = findControl<Grid>(liste.pane, "VSFlexGrid3");
    const int gruppen = grid->rowCount();
    QVERIFY(gruppen > 1);
    for (const Answer antwort : {Answer::No, Answer::Yes}) {
        office.dialogs.answer(antwort);
        liste.druecken("CMD_RGRNull");
        QCOMPARE(office.number("Select count(*) from AST_Rabattgruppe where Liefer=1 and Prozent<>0"),
                 antwort == Answer::No ? gruppen : 0);
    }
    QVERIFY(office.number("Select count(*) from AST_Rabattgruppe where Liefer=2 and Prozent<>0") > 0);
    const QString gespeicherter = "Select VK_Faktor from ast_Lieferant where Lieferant=1";
    QCOMPARE(office.rows(gespeicherter), "2/");
    office.run("Delete from AST_Rabattgruppe where Liefer=1");
    office.run("Update ast_Lieferant set VK_Faktor=1.875"); // by a colleague
    liste.druecken("CMD_RGRStandard");
    QCOMPARE(grid->rowCount(), gruppen);
    QCOMPARE(office.rows(gespeicherter), "1,875/");
    const auto ihre = [&](const QString& gruppe) {
        return office.rows("Select count(*) from ast_Datanorm where Lieferant=1 and RGR='" + gruppe + '\'')
               + office.rows("Select Matchcode from Artikel where Rabattgruppe='" + gruppe
                             + "' order by Matchcode");
    };
    const QString vorher = ihre(grid->text(1, "RGR"));
    QCOMPARE(vorher, "4/DU5100/DU5100_001/DU580/DU580_001/DU590/DU590_001/DU5P/DU5P_001/");
    grid->edit(1, grid->column("RGR"));
    QTest::keyClicks(grid->viewport()->findChild<QLineEdit*>(), "NEU");
    QVERIFY(grid->finishEdit());
    QCOMPARE(ihre("NEU"), vorher); // which keep their discount so
    liste.druecken("CMD_RGRBerechnen");
    QCOMPARE(liste.meldungen, QStringList({"Liste", ""}));
}

void AST_Allgemein_eigenschaftTest::readsAndWritesCorrections() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,Stufe) values ('A_007',100)");
    office.run("Insert into ast_Datanorm (Artikel_id,Lieferant,KBN) values (1,7,'A')");
    Liste liste;
    liste.lieferant = 7;
    liste.pane->Korrekturfile();
    liste.druecken("cmd_KorrekturFile");
    liste.schreiben("tx_FileKorrektur", "k.txt");
    liste.schreiben("tx_PfadKorrektur", "C:\\fehlt");
    liste.druecken("cmd_KorrekturFile");
    liste.schreiben("tx_PfadKorrektur", "C:\\");
    liste.druecken("cmd_KorrekturFile"); // no such file
    QCOMPARE(office.dialogs.asked().mid(0, 2),
             QStringList({"Bitte Filename angeben!", "Bitte gültigen Pfad angeben!"}));
    QVERIFY(liste.pane->isVisible());

    liste.korrekturen.eintragen(7, "A", "B");
    liste.druecken("CMD_KorrekturFileSpeichern");
    QCOMPARE(files::read("C:\\k.txt"), "A;X;A;B\r\n");
    liste.pane->Korrekturfile();
    liste.schreiben("tx_FileKorrektur", "k.txt");
    office.dialogs.answer(Answer::No);
    liste.druecken("CMD_KorrekturFileSpeichern");
    QCOMPARE(office.dialogs.asked(), QStringList{"Das File existiert bereits!\rÜberschreiben ?"});
    liste.druecken("cmd_KorrekturFile");
    QVERIFY(!liste.pane->isVisible());
}

void AST_Allgemein_eigenschaftTest::proposesPlacesInThePriceList() {
    WorkingOffice office(usualDialect(), true);
    Liste liste;
    liste.pane->Preislistenabschnitt({"01", "3"});
    liste.schreiben("tx_Nametext", "Duschen");
    liste.druecken("CMD_PRLNeu");
    liste.pane->Preislistenabschnitt({});
    liste.schreiben("tx_regneu(0)", "05");
    liste.druecken("CMD_PRLNeu");
    liste.pane->Warengruppe();
    liste.schreiben("tx_HWGR", "10");
    liste.druecken("CMD_WGRNeu");
    QCOMPARE(office.dialogs.asked(), QStringList{"Warengruppe bzw. Hauptwarengruppe bereits vorhanden!"});
    liste.pane->Warengruppe("10", "Sanitär");
    liste.schreiben("tx_WGR", "99");
    liste.druecken("CMD_WGRNeu");
    QVERIFY(liste.meldungen[0].startsWith("Baum 01.3."));
    QCOMPARE(liste.meldungen.mid(1), QStringList({"Baum 05", "Baum 10.99"}));
}

void AST_Allgemein_eigenschaftTest::choosesTheOfficesManufacturer() {
    WorkingOffice office(usualDialect(), true);
    Liste liste;
    auto* hersteller = findControl<ComboBox>(liste.pane, "cbArchivImport");
    liste.pane->XML_Import();
    QCOMPARE(hersteller->currentIndex(), -1);
    const QString letzter = hersteller->itemText(hersteller->count() - 1);
    INI_Schreiben("Allgemein", "Hersteller", letzter.section(" - ", 1).toUpper());
    liste.pane->XML_Import();
    QCOMPARE(hersteller->currentText(), letzter);
    QVERIFY(letzter != hersteller->itemText(0));
}

REGISTER_TEST(AST_Allgemein_eigenschaftTest)
#include "AST_Allgemein_eigenschaftTest.moc"
