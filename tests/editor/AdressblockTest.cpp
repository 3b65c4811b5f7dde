#include "editor/Adressblock.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "documents/Vorgangsablauf.h"
#include "platform/forms/Window.h"

#include <QVBoxLayout>

class AdressblockTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void proposesSearchNames_data();
    void proposesSearchNames();
    void copiesWhatIsTyped_data();
    void copiesWhatIsTyped();
    void keepsADeliveryAddressApart();
    void leavesTheCustomerWhereHeLives();
    void entersANewCustomer();
    void storesOnlyWhatWasChanged();
    void leavesPaidInvoicesWhereTheWorkWasDone();
    void asksWhetherItIsTheSameCustomer_data();
    void asksWhetherItIsTheSameCustomer();
    void refuses_data();
    void refuses();
    void letsTheCustomerBeChosen();
    void beginsBothColumnsOfTheRecordAtTheTop();
};

/// The address block of a document that has a position, in an office with the customers Lindt (1) and
/// Atelier (2).
struct Adressfenster : WorkingOffice {
    explicit Adressfenster(qint64 id_Kunde) {
        run("Insert into Adressen (Suchname,Nummer,Anrede,Anschrift1,Strasse,PLZ,Ort,Fax) values "
            "('Lindt',11,'Firma','Lindt Bau','Weg 1','50678','Köln','0221 1')");
        run("Insert into Adressen (Suchname,Nummer,Anschrift1,Ort) values "
            "('L''Atelier',12,'Atelier','Bonn')");
        window = new Window("Test");
        block = new Adressblock(stand);
        auto* layout = new QVBoxLayout(window);
        for (QWidget* part :
             {static_cast<QWidget*>(block), block->Briefanschrift(), block->FRM_EditAdresse()})
            layout->addWidget(part);
        block->FRM_EditAdresse()->show();
        QObject::connect(&stand, &Vorgangsstand::Suchname_vorgeschlagen,
                         [this](const QString& name) { proposed = name; });
        show(Neuer_Vorgang(Beleg::Angebot, id_Kunde));
        window->open();
        if (!QTest::qWaitForWindowActive(window))
            qFatal("The window stays in the background");
    }
    ~Adressfenster() { delete window; }

    void show(std::unique_ptr<Cl_Vorgang> vorgang) {
        stand.oVorgang = std::move(vorgang);
        stand.oVorgang->Positionen.einfuegen(0, {.typ = Postyp::Position, .Nummer = "PU-100"});
        block->zeigen(*stand.oVorgang);
        stand.setGeaendert(false);
    }
    TextBox* box(const QString& name) const { return findControl<TextBox>(window, name); }
    void type(const QString& name, const QString& text) const {
        box(name)->setFocus(Qt::TabFocusReason); // selects what stands there
        QTest::keyClicks(box(name), text);
        QTest::keyClick(box(name), Qt::Key_Return);
    }
    /// The lines of a group from the salutation to the town.
    QString lines(const QString& group) const {
        QStringList texts;
        for (int i = 0; i < 8; ++i)
            texts << box(QString("%1(%2)").arg(group).arg(i))->text();
        return texts.join(u'|');
    }

    Vorgangsstand stand;
    Window* window;
    Adressblock* block;
    QString proposed;
};

void AdressblockTest::proposesSearchNames_data() {
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("salutation");
    QTest::addColumn<QString>("proposed");
    QTest::newRow("two words") << "Max Mustermann"
                               << "Herr"
                               << "Mustermann,M";
    QTest::newRow("one word") << "Mustermann"
                              << "Herr"
                              << "Mustermann";
    QTest::newRow("three words") << "Max Otto Mustermann"
                                 << ""
                                 << "Otto,M";
    QTest::newRow("blanks") << " Max  Mustermann "
                            << "Herr"
                            << "Mustermann,M";
    QTest::newRow("firm") << "Lindt Bau KG"
                          << " firma "
                          << "Lindt Bau KG";
    QTest::newRow("nothing") << ""
                             << "Firma"
                             << "";
}

void AdressblockTest::proposesSearchNames() {
    QFETCH(QString, name);
    QFETCH(QString, salutation);
    QTEST(bilde_suchname(name, salutation), "proposed");
}

void AdressblockTest::copiesWhatIsTyped_data() {
    QTest::addColumn<QString>("box");
    QTest::addColumn<QString>("others"); // which then hold the same text
    QTest::newRow("document") << "TX_adr(7)"
                              << "tx_adr1(7) tx_ort Tx_lief(7)";
    QTest::newRow("letter") << "tx_adr1(7)"
                            << "TX_adr(7) tx_ort Tx_lief(7)";
    QTest::newRow("record") << "tx_ort"
                            << "TX_adr(7) tx_adr1(7) Tx_lief(7)";
    QTest::newRow("delivery") << "Tx_lief(7)"
                              << "";
    QTest::newRow("salutation") << "TX_adr(0)"
                                << "tx_adr1(0) Tx_anrede Tx_lief(0)";
    QTest::newRow("salutation of the record") << "Tx_anrede"
                                              << "TX_adr(0) tx_adr1(0)";
}

void AdressblockTest::copiesWhatIsTyped() {
    QFETCH(QString, box);
    Adressfenster fenster(1);
    QVERIFY(!fenster.stand.geaendert());
    fenster.type(box, "Neues");
    QStringList filled;
    for (const TextBox* other : fenster.window->findChildren<TextBox*>())
        if (other->text() == "Neues" && other->objectName() != box)
            filled << other->objectName();
    filled.sort();
    QFETCH(QString, others);
    QStringList expected = others.split(u' ', Qt::SkipEmptyParts);
    expected.sort();
    QCOMPARE(filled, expected);
    QVERIFY(fenster.stand.geaendert());
}

void AdressblockTest::keepsADeliveryAddressApart() {
    Adressfenster fenster(1);
    QCOMPARE(fenster.lines("Tx_lief"), "|Lindt Bau|||Weg 1||50678|Köln");
    QVERIFY(fenster.block->Laden_kundenadresse(2));
    QCOMPARE(fenster.lines("Tx_lief"), "|Atelier||||||Bonn");
    fenster.type("Tx_lief(7)", "Trier ");
    fenster.type("TX_adr(1)", "Kurt Meier"); // whoever that is, he isn't the next customer
    QVERIFY(fenster.block->Laden_kundenadresse(1));
    QVERIFY(!fenster.block->Laden_kundenadresse(99));
    QCOMPARE(fenster.lines("TX_adr"), "Firma|Lindt Bau|||Weg 1||50678|Köln");
    QCOMPARE(fenster.lines("Tx_lief"), "|Lindt Bau||||||Trier ");
    fenster.block->uebertragen(*fenster.stand.oVorgang);
    QCOMPARE(fenster.stand.oVorgang->Lieferanschrift(7), "Trier");

    // A stored document: only lines that differ from the customer's are its own.
    const auto stored = [&](const QString& town) {
        auto vorgang = Neuer_Vorgang(Beleg::Angebot, 2);
        vorgang->id_Vorgang = 5;
        vorgang->Set_Lieferanschrift(1, "Atelier");
        vorgang->Set_Lieferanschrift(7, town);
        fenster.show(std::move(vorgang));
        fenster.block->Laden_kundenadresse(1);
        return fenster.box("Tx_lief(7)")->text();
    };
    QCOMPARE(stored("Bonn"), "Köln");
    QCOMPARE(stored("Trier"), "Trier");

    QVERIFY(fenster.block->Laden_kundenadresse(0));
    for (const char* group : {"TX_adr", "tx_adr1", "Tx_lief"})
        QCOMPARE(fenster.lines(group), "|||||||");
}

void AdressblockTest::leavesTheCustomerWhereHeLives() {
    Adressfenster fenster(1);
    fenster.type("TX_adr(4)", "Weg 1, Hof"); // no other street
    fenster.block->Baustelle_trennen();
    // The site, and its street once more: by then it has an address of its own. The house number tells
    // nothing.
    for (const char* strasse : {"Wegscheide 12", "Am Kai 1"}) {
        fenster.dialogs.answer(Answer::No);
        fenster.type("TX_adr(2)", "Kita Nord");
        fenster.type("TX_adr(4)", strasse);
        fenster.block->Baustelle_trennen();
        QCOMPARE(fenster.lines("TX_adr"), "Firma|Lindt Bau|||Weg 1||50678|Köln");
        QCOMPARE(fenster.lines("Tx_lief"), QString("|Lindt Bau|Kita Nord||%1||50678|Köln").arg(strasse));
        fenster.type("Tx_lief(7)", "Bonn"); // the next one is in the customer's town again
    }
    QCOMPARE(fenster.dialogs.asked().size(), 2);
    fenster.dialogs.answer(Answer::No);
    fenster.type("TX_adr(0)", "Familie");
    fenster.type("TX_adr(4)", "Weg 12");
    fenster.type("TX_adr(6)", "53111");
    findControl<QPushButton>(fenster.window, "cmd_SpeichernADR")->click();
    QCOMPARE(fenster.lines("TX_adr"), "Firma|Lindt Bau|||Weg 1||50678|Köln");
}

void AdressblockTest::entersANewCustomer() {
    Adressfenster fenster(0);
    QCOMPARE(QApplication::focusWidget(), fenster.box("TX_adr(1)"));
    fenster.type("TX_adr(0)", "Herr");
    fenster.type("TX_adr(1)", "Pat O'Neill");
    QCOMPARE(QApplication::focusWidget(), fenster.box("TX_adr(2)"));
    QCOMPARE(fenster.proposed, "O'Neill,P");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.rows("Select Suchname,Nummer,Anrede,Anschrift1 from Adressen where Adressen_id="
                          + QString::number(fenster.stand.oVorgang->id_Kunde) + " and Ort is Null"),
             "O'Neill,P|13|Herr|Pat O'Neill/");
    QCOMPARE(findControl<Label>(fenster.window, "Lb_Kundennummer")->text(), "000013");
    QCOMPARE(findControl<Label>(fenster.window, "k_Nummer_alt")->text(), "000013");
}

void AdressblockTest::storesOnlyWhatWasChanged() {
    Adressfenster fenster(1);
    fenster.run("Update Adressen set Fax='0221 2',Ort='Bonn' where Adressen_id=1"); // by somebody else
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Lindt Bau|||Weg 1||50678|Bonn");
    fenster.type("TX_adr(4)", "Weg 2");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.rows("Select Suchname,Strasse,Ort,Fax from Adressen where Adressen_id=1"),
             "Lindt|Weg 2|Bonn|0221 2/");
    QCOMPARE(fenster.lines("TX_adr"), "Firma|Lindt Bau|||Weg 2||50678|Bonn");

    fenster.type("Tx_lief(4)", "Hof 3"); // a site keeps its place, but no misspelt name
    fenster.type("TX_adr(1)", "Linde Bau");
    fenster.type("Tx_lief(4)", "Hof 4");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Linde Bau|||Hof 4||50678|Bonn");
    fenster.run("Update Adressen set Anschrift1='Linden Bau' where Adressen_id=1");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Linden Bau|||Hof 4||50678|Bonn");
    fenster.block->Laden_kundenadresse(0); // it is for somebody else, who is new
    fenster.type("TX_adr(1)", "Kurt Meier");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Kurt Meier|||Hof 4||50678|Bonn");
}

void AdressblockTest::leavesPaidInvoicesWhereTheWorkWasDone() {
    Adressfenster fenster(1);
    fenster.run("Insert into Rechnung (Adressen_id,Nummer,Brutto_offen,lAnschrift1,lStrasse,lPLZ,lOrt) "
                "values (1,1,'0','Lindt Bau','Weg 1','50678','Köln')");
    auto invoice = std::make_unique<Cl_Vorgang>(Beleg::Rechnung);
    invoice->Laden(1);
    fenster.show(std::move(invoice));
    fenster.type("TX_adr(1)", "Linde Bau"); // was misspelt
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Linde Bau|||Weg 1||50678|Köln");
    fenster.type("TX_adr(4)", "Weg 2");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Linde Bau|||Weg 1||50678|Köln");
    fenster.type("Tx_lief(4)", "Weg 2");
    for (int i = 0; i < 2; ++i) // the document may be refused at first
        QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Linde Bau|||Weg 2||50678|Köln");
    fenster.stand.setGeaendert(false);
    fenster.run("Update Rechnung set lStrasse='Weg 3'"); // later, by somebody else
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.lines("Tx_lief"), "|Linde Bau|||Weg 3||50678|Köln");
}

void AdressblockTest::asksWhetherItIsTheSameCustomer_data() {
    QTest::addColumn<QStringList>("typed"); // names and street; they were Lindt Bau, Frau Roth, Weg 1
    QTest::addColumn<bool>("asks");
    const auto row = [](const char* name, const QStringList& typed, bool asks) {
        QTest::newRow(name) << typed << asks;
    };
    row("another firm", {"Kurt Meier", "Frau Roth", "", "Weg 2"}, true);
    row("another name below", {"Lindt Bau", "Kurt Meier", "", "Weg 2"}, true);
    row("nobody to attend", {"lindt  bau", "", "", "Weg 2"}, false);
    row("a line more", {"Firma", "Lindt Bau", "Frau Roth", "Weg 2"}, false);
    row("where he was", {"Kurt Meier", "Frau Roth", "", "WEG 1"}, false);
}

void AdressblockTest::asksWhetherItIsTheSameCustomer() {
    Adressfenster fenster(1);
    fenster.run("Update Adressen set Anschrift2='Frau Roth' where Adressen_id=1");
    QVERIFY(fenster.block->Laden_kundenadresse(1));
    QFETCH(QStringList, typed);
    for (int i = 0; i < 4; ++i)
        fenster.box(QStringList{"tx_anschrift1", "tx_anschrift2", "tx_anschrift3", "tx_strasse"}[i])
            ->setText(typed[i]);
    fenster.dialogs.answer(Answer::No);
    QTEST(!fenster.block->Kunde_gemeint(), "asks");
}

void AdressblockTest::refuses_data() {
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("message");
    QTest::newRow("none") << "  "
                          << "Bitte Suchname des Kunden angeben!";
    QTest::newRow("short") << " A"
                           << "Suchname des Kunden unzulässig.\rBitte mindestens  2 Zeichen eingeben!";
    QTest::newRow("taken") << "L'Atelier"
                           << "Suchname des Kunden bereits vorhanden!";
}

void AdressblockTest::refuses() {
    QFETCH(QString, name);
    QFETCH(QString, message);
    for (const int id_Kunde : {1, 0}) {
        Adressfenster fenster(id_Kunde);
        fenster.block->FRM_EditAdresse()->hide();
        QSignalSpy opens(fenster.block, &Adressblock::Bearbeiten_gewuenscht);
        QObject::connect(fenster.block, &Adressblock::Bearbeiten_gewuenscht, fenster.block->FRM_EditAdresse(),
                         &QWidget::show);
        const QString before = fenster.rows("Select * from Adressen");
        fenster.box("tx_suchnameneu")->setText(name);
        fenster.box("tx_ort")->setText("Bonn");
        QVERIFY(!fenster.block->Kunde_speichern());
        if (id_Kunde == 0 && name == "L'Atelier") // he may be meant
            message += "\rEinen vorhandenen wählen Sie mit der Lupe über der Anschrift.";
        QCOMPARE(fenster.dialogs.asked().value(0), message);
        QCOMPARE(opens.size(), 1);
        QCOMPARE(QApplication::focusWidget(), fenster.box("tx_suchnameneu"));
        QCOMPARE(fenster.rows("Select * from Adressen"), before);
        QCOMPARE(fenster.stand.oVorgang->id_Kunde, id_Kunde);
    }
}

void AdressblockTest::letsTheCustomerBeChosen() {
    Adressfenster fenster(1);
    const auto* picker = findControl<PictureButton>(fenster.window, "cmd_adresse", 3);
    QVERIFY(!picker->isHidden());
    auto order = Neuer_Vorgang(Beleg::Auftrag, 1);
    order->Bezugsvorgang_id = 7;
    fenster.show(std::move(order));
    QVERIFY(picker->isHidden());

    // Chosen for a stored document, and deleted by a colleague before that has him: he had entered him twice.
    fenster.stand.oVorgang->id_Vorgang = 5;
    fenster.run("Delete from Adressen where Adressen_id=1");
    fenster.run("Update Adressen set Suchname='Lindt'");
    QVERIFY(!fenster.block->Kunde_speichern());
    QCOMPARE(fenster.stand.oVorgang->id_Kunde, 0);
    fenster.box("tx_suchnameneu")->setText("Lindt 2");
    QVERIFY(fenster.block->Kunde_speichern());
    QCOMPARE(fenster.rows("Select Anschrift1 from Adressen where Adressen_id="
                          + QString::number(fenster.stand.oVorgang->id_Kunde)),
             "Lindt Bau/");
}

void AdressblockTest::beginsBothColumnsOfTheRecordAtTheTop() {
    const Adressfenster fenster(1);
    const auto top = [&](const char* box) { return fenster.box(box)->mapTo(fenster.window, QPoint()).y(); };
    QCOMPARE(top("Tx_telefon1"), top("Tx_anrede"));
}

REGISTER_TEST(AdressblockTest)
#include "AdressblockTest.moc"
