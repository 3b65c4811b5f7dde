#include "Blattbuero.h"
#include "documents/Vorgangsablauf.h"

class SummenblattTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void sumsUp_data();
    void sumsUp();
    void percentageStaysOne();
    void creditsSurcharges();
    void showsStoredDocuments();
    void keepsPricesWhenFixedPriceIsLeftUntyped();
    void convertsTheTypedDiscount();
    void givesDiscountsByKeyboard();
    void takesWhatIsTypedWithoutEnter();
    void knowsTheDiscountGroup();
    void tellsWhichTypedPricesAGroupReplaces();
    void dunningLetters();
};

void SummenblattTest::sumsUp_data() {
    QTest::addColumn<QString>("positionen"); // "3x100 R" has that quantity, price and discount type
    QTest::addColumn<QString>("schritte");   // what the clerk chooses and types
    QTest::addColumn<QString>("summen");     // net, discount, net, tax, gross as shown
    QTest::addColumn<QString>("vorgabe");    // what the document remembers
    const auto fall = [](const char* name, const char* positionen, const char* schritte, const char* summen,
                         const char* vorgabe) {
        QTest::newRow(name) << QString(positionen) << QString(schritte) << QString(summen)
                            << QString(vorgabe);
    };
    fall("no positions", "", "", "0,00||||0,00|0,00", "Gesamt");
    fall("plain", "1x100 R", "", "100,00||||19,00|119,00", "Gesamt");
    fall("each line is rounded", "0,5x0,05 R; 0,5x0,05 R", "MwSt 16,0", "0,06||||0,01|0,07", "Gesamt");
    fall("another tax rate", "1x100 R", "MwSt 7,0", "100,00||||7,00|107,00", "Gesamt");
    fall("reverse charge", "1x100 R", "Steuerschuld", "100,00||||0,00|100,00", "Gesamt");
    fall("reverse charge ends", "1x100 R", "MwSt 7,0; Steuerschuld; Steuerschuld", "100,00||||19,00|119,00",
         "Gesamt");
    fall("percent", "1x1000 R", "MwSt 16,0; Prozent 10", "1.000,00|100,00|900,00||144,00|1.044,00",
         "Prozent");
    fall("percent is rounded", "1x246,5 F", "Prozent 1,75", "246,50|4,31|242,19||46,02|288,21", "Prozent");
    fall("gross amount", "1x1000 R", "MwSt 16,0; Brutto 116", "1.000,00|100,00|900,00||144,00|1.044,00",
         "Brutto");
    fall("net amount", "1x1000 R", "Netto 100", "1.000,00|100,00|900,00||171,00|1.071,00", "Netto");
    fall("no discount any more", "1x1000 R", "Netto 100; Gesamt", "1.000,00||||190,00|1.190,00", "Gesamt");
    fall("a discount of 0", "1x1000 R", "Netto 100; Netto 0", "1.000,00||||190,00|1.190,00", "Gesamt");
    fall("fixed price", "3x10 R; 2x20 R; 1x15 F", "Festpreis 119", "100,00||||19,00|119,00", "Festpreis");
    fall("fixed price ends the discount", "1x100 R", "Prozent 10; Festpreis 595", "500,00||||95,00|595,00",
         "Festpreis");
    fall("fixed price that no prices meet", "3x100 R", "MwSt 16,0; Festpreis 1160",
         "999,99||||160,01|1.160,00", "Festpreis");
    fall("fixed price between two prices", "1000x0,05 R", "Festpreis 55", "50,00|3,78|46,22||8,78|55,00",
         "Netto");
    fall("fixed price without tax", "3x100 R", "MwSt 0; Festpreis 400", "400,02|0,02|400,00||0,00|400,00",
         "Netto");
    fall("fixed price, then another rate", "3x100 R", "Festpreis 400; MwSt 7,0", "336,12||||23,53|359,65",
         "Festpreis");
    fall("gross discount to the cent", "1x1000 R", "Brutto 75", "1.000,00|63,03|936,97||178,03|1.115,00",
         "Brutto");
    fall("fixed price over fixed prices", "1x100 F", "Festpreis 500", "100,00||||19,00|119,00", "Festpreis");
    fall("fixed price below what has no list price", "1x500 R ohne; 1x10 R", "Festpreis 476",
         "510,00|110,00|400,00||76,00|476,00", "Netto");
    fall("surcharge", "1x1000 R", "Netto -50", "1.000,00|-50,00|1.050,00||199,50|1.249,50", "Netto");

    // In a credit note a discount takes from the credit.
    const char* gutgeschrieben = "-1.000,00|-50,00|-950,00||-180,50|-1.130,50";
    fall("credit note", "-1x1000 R", "Gutschrift; Brutto 59,5", gutgeschrieben, "Brutto");
    fall("credit note, typed with minus", "-1x1000 R", "Gutschrift; Netto -50", gutgeschrieben, "Netto");
    fall("credit note, percent", "-1x1000 R", "Gutschrift; Prozent 5", gutgeschrieben, "Prozent");
    fall("becomes a credit note", "-1x1000 R", "Netto 50; Gutschrift", gutgeschrieben, "Netto");
    fall("gets its minus later", "1x1000 R", "Gutschrift; Netto -50; Menge -1", gutgeschrieben, "Netto");
    fall("is no credit note after all", "-1x1000 R", "Gutschrift; Netto 50; Rechnung; Menge 1",
         "1.000,00|50,00|950,00||180,50|1.130,50", "Netto");
    fall("fixed credit", "-3x100 R", "Gutschrift; MwSt 0; Festpreis -400",
         "-399,99|0,01|-400,00||0,00|-400,00", "Netto");

    fall("discount group", "1x12,34 R; 1x10 F", "Netto 5; Gruppe 10 %", "21,11||||4,01|25,12", "Gesamt");
    fall("discount group 100 %", "1x12,34 R; 1x10 F", "Festpreis 50; Gruppe 10 %; Gruppe 0 %",
         "22,34||||4,24|26,58", "Gesamt");
}

static void ausfuehren(Blattbuero& buero, const QString& schritt) {
    const QString was = schritt.section(u' ', 0, 0), wert = schritt.section(u' ', 1);
    if (was == "MwSt")
        buero.feld<ComboBox>("Combo7")->chooseText(wert);
    else if (was == "Gruppe")
        buero.feld<ComboBox>("Combo1")->chooseText(wert);
    else if (was == "Steuerschuld")
        buero.feld<CheckBox>("chk_Steuerschuldner")->click();
    else if (was == "Gesamt")
        buero.feld<OptionButton>("opt_preis", 3)->click();
    else if (was == "Gutschrift" || was == "Rechnung" || was == "Menge") {
        if (was == "Menge")
            buero.vorgang().Positionen[0].Menge = wert.toInt();
        else
            buero.vorgang().Vorgangstyp_id = was == "Rechnung" ? Art_Rechnung : Art_Gutschrift;
        Q_EMIT buero.stand.Positionen_geaendert();
    } else {
        const bool betrag = was == "Brutto" || was == "Netto";
        buero.feld<OptionButton>("opt_preis", was == "Festpreis" ? 0 : betrag ? 2 : 1)->click();
        if (betrag)
            buero.feld<OptionButton>("Opt_brutto_netto", was == "Brutto" ? 0 : 1)->click();
        if (betrag)
            buero.feld<NumberBox>("tx_nachlass_dm")->setFocus();
        auto* box = qobject_cast<NumberBox*>(QApplication::focusWidget());
        box->selectAll();
        buero.tippen({wert});
    }
}

static QString Summen(const Blattbuero& buero) {
    QStringList texte;
    for (const char* name :
         {"lbl_Netto_gesamt", "lbl_Nachlass_Netto", "lbl_Netto", "", "lbl_mwst", "lbl_BruttoGesamt"}) {
        const auto* feld = buero.feld<NumberLabel>(name);
        texte << (feld && feld->isVisible() ? feld->text() : QString());
    }
    return texte.join(u'|');
}

static QString Vorgabe(const Cl_Vorgang& v) {
    return QStringList{"Gesamt", "Festpreis", "Prozent", "Netto", "Brutto"}[int(v.Vorgabe())];
}

void SummenblattTest::sumsUp() {
    QFETCH(QString, positionen);
    QFETCH(QString, schritte);
    Blattbuero buero;
    buero.neu(Beleg::Rechnung);
    buero.taste(Qt::Key_F8);
    for (const QString& position : positionen.split("; ", Qt::SkipEmptyParts)) {
        const QStringList teile = position.split(QRegularExpression("[x ]"));
        const qint64 preis = text::toHundredths(*text::toNumber(teile[1]));
        buero.vorgang().Positionen.einfuegen(buero.vorgang().Positionen.size(),
                                             {.typ = Postyp::Position,
                                              .Menge = *text::toNumber(teile[0]),
                                              .Rabtyp = teile[2],
                                              .VK = preis,
                                              .Liste = teile.size() > 3 ? 0 : preis});
    }
    buero.vorgang().Positionen.Fertig();
    Q_EMIT buero.stand.Positionen_geaendert();
    for (const QString& schritt : schritte.split("; ", Qt::SkipEmptyParts))
        ausfuehren(buero, schritt);
    QTEST(Summen(buero), "summen");
    QTEST(Vorgabe(buero.vorgang()), "vorgabe");

    const QString zeilen = buero.zeilen({"VK_Preis"});
    buero.grid()->setCurrent(1);
    QTest::keyClick(buero.grid(), Qt::Key_Delete);
    QTest::keyClick(buero.grid(), Qt::Key_Z, Qt::ControlModifier); // as if nothing had been deleted
    QTEST(Summen(buero), "summen");
    QTEST(Vorgabe(buero.vorgang()), "vorgabe");
    QCOMPARE(buero.zeilen({"VK_Preis"}), zeilen);
}

void SummenblattTest::percentageStaysOne() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.taste(Qt::Key_F8);
    ausfuehren(buero, "Prozent 10");
    buero.grid()->setFocus();
    buero.grid()->setCurrent(2, buero.grid()->column("Menge"));
    buero.tippen({"2", "WT155"});
    QCOMPARE(Summen(buero), "362,30|36,23|326,07||61,95|388,02");
    buero.grid()->setCurrent(1);
    buero.taste(Qt::Key_Delete);
    QCOMPARE(Summen(buero), "247,94|24,79|223,15||42,40|265,55");

    // A scanned barcode is no percentage, and no fixed price either.
    ausfuehren(buero, "Prozent 4006381333931");
    ausfuehren(buero, "Festpreis 99999999999999999999");
    buero.grid()->setFocus();
    QCOMPARE(buero.dialogs.asked().size(), 2);
    QCOMPARE(Summen(buero), "247,94|24,79|223,15||42,40|265,55");
    QCOMPARE(Vorgabe(buero.vorgang()), "Prozent");
}

void SummenblattTest::creditsSurcharges() {
    Blattbuero buero;
    buero.neu(Beleg::Rechnung);
    buero.grid()->setFocus();
    buero.tippen({"", "1", "", "Arbeit", "1000"});
    buero.taste(Qt::Key_F8);
    ausfuehren(buero, "Netto -50");
    buero.vorgang().id_Kunde = 1;
    QVERIFY(buero.vorgang().speichern());
    const auto gutschrift = Gutschrift_aus_Rechnung(buero.vorgang().id_Vorgang);
    QVERIFY(gutschrift->speichern());

    buero.neu(Beleg::Rechnung, gutschrift->id_Vorgang);
    const QString summen = "-1.000,00|50,00|-1.050,00||-199,50|-1.249,50";
    QCOMPARE(Summen(buero), summen);
    for (const int betrag : {2, 1, 2}) { // only confirmed
        buero.feld<OptionButton>("opt_preis", betrag)->click();
        buero.tippen({""});
        QCOMPARE(Summen(buero), summen);
    }
    ausfuehren(buero, "Netto 50");
    QCOMPARE(Summen(buero), "-1.000,00|-50,00|-950,00||-180,50|-1.130,50");
}

void SummenblattTest::showsStoredDocuments() {
    Blattbuero buero;
    buero.neu(Beleg::Rechnung);
    buero.grid()->setFocus();
    buero.tippen({"", "1", "WT150"});
    buero.taste(Qt::Key_F8);
    ausfuehren(buero, "Steuerschuld");
    ausfuehren(buero, "Prozent 10");
    buero.vorgang().id_Kunde = 1;
    QVERIFY(buero.vorgang().speichern());
    const qint64 id = buero.vorgang().id_Vorgang;
    const QString summen = Summen(buero);
    QCOMPARE(summen, "114,36|11,44|102,92||0,00|102,92");

    buero.run("Update Rechnung set MWST_Satz=750 where Rechnung_id=" + QString::number(id));
    buero.neu(Beleg::Rechnung); // an ordinary one after it has the office's rate again
    QCOMPARE(buero.feld<ComboBox>("Combo7")->currentText(), "19,0");
    QVERIFY(buero.feld<ComboBox>("Combo7")->isEnabled());
    buero.neu(Beleg::Rechnung, id);
    QVERIFY(!buero.stand.geaendert());
    QCOMPARE(buero.feld<ComboBox>("Combo7")->currentText(), "7,5");
    QVERIFY(buero.feld<CheckBox>("chk_Steuerschuldner")->isChecked());
    QVERIFY(buero.feld<OptionButton>("opt_preis", 1)->isChecked());
    QCOMPARE(buero.feld<NumberBox>("TX_nachlass_prozent")->text(), "10,00");
    QCOMPARE(buero.vorgang().MWST_SATZ_SQL_VALUE, 750);
}

void SummenblattTest::keepsPricesWhenFixedPriceIsLeftUntyped() {
    Blattbuero buero;
    buero.tippen({"", "3", "WT150"});
    buero.taste(Qt::Key_F8);
    ausfuehren(buero, "Netto 10");
    buero.feld<OptionButton>("opt_preis", 0)->click();
    QCOMPARE(QApplication::focusWidget(), buero.feld<NumberBox>("tx_Festbrutto"));
    buero.grid()->setFocus();
    QCOMPARE(Vorgabe(buero.vorgang()), "Netto");
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 34308);
}

void SummenblattTest::convertsTheTypedDiscount() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.taste(Qt::Key_F8);
    buero.feld<OptionButton>("opt_preis", 2)->click();
    auto* box = buero.feld<NumberBox>("tx_nachlass_dm");
    QTest::keyClicks(box, "119");
    buero.taste(Qt::Key_Tab);
    QCOMPARE(QApplication::focusWidget(), buero.feld<OptionButton>("Opt_brutto_netto", 0));
    buero.feld<OptionButton>("Opt_brutto_netto", 1)->click();
    QCOMPARE(box->text(), "100,00");
    buero.feld<OptionButton>("Opt_brutto_netto", 0)->click();
    QCOMPARE(box->text(), "119,00");
    QCOMPARE(buero.vorgang().Vorgabe(), Preisvorgabe::Brutto);

    buero.vorgang().Nachlass_geben(1002);
    Q_EMIT buero.stand.Positionen_geaendert();
    // A second click on the same changes nothing; 11,93 alone would be 10,03.
    for (const auto& [brutto, text] : {std::pair(0, "11,93"), {0, "11,93"}, {1, "10,02"}}) {
        buero.feld<OptionButton>("Opt_brutto_netto", brutto)->click();
        QCOMPARE(box->text(), text);
    }
}

void SummenblattTest::givesDiscountsByKeyboard() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150"});
    for (const Qt::Key taste :
         {Qt::Key_F8, Qt::Key_Up, Qt::Key_Up, Qt::Key_Tab}) // past the amount to the percentage
        buero.taste(taste);
    buero.tippen({"10"});
    QCOMPARE(Summen(buero), "114,36|11,44|102,92||19,55|122,47");
    buero.taste(Qt::Key_F8);
    QVERIFY(buero.grid()->hasFocus());
}

void SummenblattTest::takesWhatIsTypedWithoutEnter() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150"});
    buero.taste(Qt::Key_F8);
    const std::tuple<int, const char*, qint64> faelle[] = {
        {1, "10", 12247}, {0, "100", 10000}, {2, "50", 5000}};
    for (const auto& [vorgabe, getippt, brutto] : faelle) {
        buero.stand.setGeaendert(false);
        buero.feld<OptionButton>("opt_preis", vorgabe)->click();
        QTest::keyClicks(QApplication::focusWidget(), getippt);
        QVERIFY(buero.stand.geaendert());
        buero.grid()->setFocus();
        QCOMPARE(buero.vorgang().Brutto_SQL_VALUE, brutto);
    }

    // What was given as gross is still that after saving.
    buero.vorgang().id_Kunde = 1;
    QVERIFY(buero.vorgang().speichern());
    const QString summen = Summen(buero);
    buero.neu(Beleg::Angebot, buero.vorgang().id_Vorgang);
    QCOMPARE(Summen(buero), summen);
    QCOMPARE(buero.feld<NumberBox>("tx_nachlass_dm")->text(), "50,00");
}

void SummenblattTest::knowsTheDiscountGroup() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150"});
    ausfuehren(buero, "Gruppe 10 %");
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 10292);
    buero.neu(Beleg::Angebot);
    buero.grid()->setFocus();
    buero.tippen({"", "1", "WT150"});
    QCOMPARE(buero.vorgang().Netto_SQL_VALUE, 11436);
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "0 %");

    ausfuehren(buero, "Gruppe 10 %");
    buero.vorgang().id_Kunde = 1;
    const auto wieder_oeffnen = [&] {
        buero.vorgang().speichern();
        buero.neu(Beleg::Angebot, buero.vorgang().id_Vorgang);
        return buero.feld<ComboBox>("Combo1")->currentText();
    };
    QCOMPARE(wieder_oeffnen(), "10 %");
    buero.positionen->Aufnahme_Artikel("WT155");
    QCOMPARE(buero.zeilen({"VK_Preis"}), "102,92/111,57/");
    buero.vorgang().Positionen.einfuegen(
        2, {.typ = Postyp::Position, .Menge = 1, .Rabtyp = "R", .VK = 5000, .Liste = 5000});
    QCOMPARE(wieder_oeffnen(), "10 %"); // a free position costs what was typed
    buero.vorgang().Positionen[0].VK = 11436;
    QCOMPARE(wieder_oeffnen(), "0 %");
    buero.grid()->setCurrent(1);
    QTest::keyClick(buero.grid(), Qt::Key_Delete);
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "10 %");
    QTest::keyClick(buero.grid(), Qt::Key_Z, Qt::ControlModifier);
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "0 %");
    buero.grid()->setCurrent(3);
    buero.positionen->Aufnahme_Artikel("WC110");
    buero.vorgang().Positionen[3].VK = 20671; // most of them, which holds when others come
    QCOMPARE(wieder_oeffnen(), "10 %");
    for (int i = 0; i < 3; ++i)
        buero.vorgang().Positionen.einfuegen(0, buero.vorgang().Positionen[0]);
    Q_EMIT buero.stand.Positionen_geaendert();
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "10 %");
    for (int i = 0; i < 3; ++i)
        buero.vorgang().Positionen.entfernen(0);
    for (int i = 0; i < 5; ++i) // gifts
        buero.vorgang().Positionen.einfuegen(
            0, {.typ = Postyp::Position, .Menge = 1, .Rabtyp = "R", .VK = 0, .Liste = 500, .Artikel_id = 1});
    QCOMPARE(wieder_oeffnen(), "10 %");
    for (int i = 0; i < 5; ++i)
        buero.vorgang().Positionen.entfernen(0);
    buero.run("Delete from Rabatte where Kurz='10 %'");
    buero.summen->Rabatte_auffrischen();
    QCOMPARE(wieder_oeffnen(), "10 %");

    buero.run("Insert into Rabatte (Kurz,Rabatt) values ('Stamm',90)");
    buero.summen->Rabatte_auffrischen();
    ausfuehren(buero, "Gruppe Stamm");
    Q_EMIT buero.stand.Positionen_geaendert();
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "Stamm"); // fits, like another one

    const qint64 mit_Rabatt = buero.vorgang().id_Vorgang;
    for (const QString gewaehlte : {"", "5 %"}) {
        buero.neu(Beleg::Angebot);
        if (!gewaehlte.isEmpty())
            ausfuehren(buero, "Gruppe " + gewaehlte);
        buero.positionen->Positionen_aufnehmen(Positionszug(mit_Rabatt));
        QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), gewaehlte.isEmpty() ? "Stamm" : gewaehlte);
    }
    buero.neu(Beleg::Rechnung);
    buero.vorgang().Bezug_setzen(mit_Rabatt);
    buero.summen->neuer_Vorgang();
    QCOMPARE(buero.feld<ComboBox>("Combo1")->currentText(), "Stamm"); // as its order

    buero.neu(Beleg::Angebot);
    buero.vorgang().id_Kunde = 1;
    for (int i = 0; i < 2; ++i) // one article's agreed price says nothing about others
        buero.vorgang().Positionen.einfuegen(
            0, {.typ = Postyp::Position, .Menge = 1, .Rabtyp = "R", .VK = 80, .Liste = 99, .Artikel_id = 1});
    QCOMPARE(wieder_oeffnen(), "0 %");
    buero.vorgang().Positionen[0].Nummer = "B"; // but two of them do
    QCOMPARE(wieder_oeffnen(), "19 %");
    for (const int i : {0, 1}) { // nor does it against another one, where such a level is usual
        buero.vorgang().Positionen[i].Nummer = "A";
        buero.vorgang().Positionen[i].VK = 9000;
        buero.vorgang().Positionen[i].Liste = 10'000;
    }
    buero.vorgang().Positionen.einfuegen(
        0, {.typ = Postyp::Position, .Menge = 1, .Rabtyp = "R", .VK = 99, .Liste = 99, .Artikel_id = 2});
    QCOMPARE(wieder_oeffnen(), "0 %");
    buero.vorgang().Positionen[0].VK = 50; // that one has a price of its own, and the other one the level
    QCOMPARE(wieder_oeffnen(), "Stamm");
}

void SummenblattTest::tellsWhichTypedPricesAGroupReplaces() {
    Blattbuero buero;
    buero.tippen({"", "1", "WT150", "1", "WT150"});
    const auto gruppe = [&](const char* name) {
        buero.feld<ComboBox>("Combo1")->chooseText(name);
        return buero.feld<Label>("Lb_ohne_Preis")->text().section(": ", 1);
    };
    QCOMPARE(gruppe("10 %"), "");
    buero.grid()->setCurrent(2, buero.grid()->column("VK_Preis"));
    buero.grid()->setFocus();
    buero.tippen({"99"});
    QCOMPARE(gruppe("0 %"), "99,00 (Pos. 2)");
    QCOMPARE(gruppe("10 %"), ""); // no longer
}

void SummenblattTest::dunningLetters() {
    Blattbuero buero;
    buero.neu(Beleg::Mahnung);
    buero.grid()->setFocus();
    buero.tippen({"", "1", "Rechnung", "119", "119", "2", "Rechnung", "50", "0,5"});
    auto* gebuehr = buero.feld<NumberBox>("tx_mahngebühr");
    gebuehr->setFocus();
    gebuehr->selectAll();
    buero.tippen({"12,5"});
    const auto text = [&](const char* name) { return buero.feld<NumberLabel>(name)->text(); };
    QCOMPARE(text("lbl_MA_Ges"), "119,50");
    QCOMPARE(text("lbl_MA_Zahlung"), "132,00");
    buero.vorgang().id_Kunde = 1;
    QVERIFY(buero.vorgang().speichern());
    QCOMPARE(buero.rows("Select VK_Preis,Versandkosten,VK_brutto,VK_mwst from Mahnung"),
             "11950|1250|13200|0/");
    buero.neu(Beleg::Mahnung, buero.vorgang().id_Vorgang);
    QCOMPARE(gebuehr->text(), "12,50");
}

REGISTER_TEST(SummenblattTest)
#include "SummenblattTest.moc"
