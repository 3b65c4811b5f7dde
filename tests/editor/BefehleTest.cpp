#include "Vorgangsfenster.h"
#include "browser/Vorgangsbaum.h"
#include "platform/text/Dates.h"

/// Whom and what a command concerns: what is open, what was pointed at last, and each command.
class BefehleTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase();
    void cleanupTestCase();
    void concernsWhatWasPointedAt_data();
    void concernsWhatWasPointedAt();

private:
    void oeffnen(const QString& was) const;
    void zeigen(const QString& worauf) const;
    QString ausfuehren(const QString& befehl, const QString& offen) const;

    std::unique_ptr<Vorgangsfenster> buero_;
};

/// An order and an invoice for Ahlbeck, and an order for Pohlmann.
void BefehleTest::initTestCase() {
    text::fixNow(text::dateTime(2026, 3, 2, 9, 30));
    buero_ = std::make_unique<Vorgangsfenster>();
    for (const auto& [reiter, kunde] : {std::pair(1, 1), {2, 1}, {1, 2}}) {
        buero_->waehlen("Kroot");
        buero_->druecken("cmd6", 0);
        buero_->druecken("cmd6", reiter);
        buero_->erfassen(kunde);
    }
}

void BefehleTest::cleanupTestCase() {
    buero_.reset();
    text::fixNow({});
}

void BefehleTest::concernsWhatWasPointedAt_data() {
    QTest::addColumn<QString>("offen");
    QTest::addColumn<QString>("worauf");
    // Of "Neu", the tab "R" (beside an invoice "AB"), "SR" and "Löschen"
    QTest::addColumn<QString>("ergebnis");
    for (const char* offen : {"gespeichert", "geändert", "danach gespeichert", "neu", "Rechnung"}) {
        const auto zeile = [offen](const char* worauf, const char* ergebnis) {
            QTest::addRow("%s, %s", offen, worauf) << offen << worauf << ergebnis;
        };
        const bool neu = QByteArray("neu") == offen, rechnung = QByteArray("Rechnung") == offen;
        zeile("Kunde", "2|2|-|-");
        zeile("Dokument", rechnung ? "2 A000002|2|2 A000002|A000002" : "2|2 A000002|2 A000002|A000002");
        zeile("Suchen", "2|2|-|-");
        // The first key in a cell is enough, and offers what can be done with the open one.
        zeile("Kunde, erste Taste", neu        ? "1|1|-|-"
                                    : rechnung ? "1|1|-|R000001"
                                               : "1|1 A000001|1 A000001|A000001");
        // What was typed since means the open one; it isn't deleted while the tree marks another.
        zeile("Dokument, getippt", neu || rechnung ? "1|1|-|-"
                                   : QByteArray("danach gespeichert") == offen
                                       ? "1|1 A000001|1 A000001|A000001"
                                       : "1|1 A000001|1 A000001|-");
        // While articles lie over the tree, nobody is marked in it.
        zeile("Dokument, Preisliste", neu        ? "1|1|-|-"
                                      : rechnung ? "1|1|-|R000001"
                                                 : "1|1 A000001|1 A000001|A000001");
        zeile("Dokument, Preisliste, Vorgang",
              rechnung ? "2 A000002|2|2 A000002|A000002" : "2|2 A000002|2 A000002|A000002");
        zeile("Zeile", "2|-|2 A000002|A000002");
        zeile("Baum neben dem Buch", "1|-|1 A000001|-");
        zeile("Baum neben dem Buch, Positionen",
              rechnung ? "1 A000001|1|1 A000001|A000001" : "1|1 A000001|1 A000001|A000001");
        zeile("Niemand neben dem Buch, Positionen", neu        ? "1|1|-|-"
                                                    : rechnung ? "1|1|-|R000001"
                                                               : "1|1 A000001|1 A000001|A000001");
        zeile("Suchen neben dem Buch", "1|-|-|-");
        zeile("Positionen", neu ? "1|1|-|-" : rechnung ? "1|1|-|R000001" : "1|1 A000001|1 A000001|A000001");
        if (neu || rechnung) // and is asked before the other one opens
            zeile("Dokument, Zurück", "1|1|-|-");
    }
    for (const auto& [reiter, ergebnis] : {std::pair("AN", "1|1 A000001|-|-"), {"Neu, AN", "1|1|-|-"}})
        QTest::addRow("gespeichert, %s", reiter) << "gespeichert" << reiter << ergebnis;
}

void BefehleTest::oeffnen(const QString& was) const {
    delete buero_->fenster;
    buero_->oeffnen();
    if (was == "neu") {
        buero_->druecken("cmd6", 1);
        buero_->fenster->Übernahme_kundenadresse(1);
        buero_->positionen({"", "1", "WT150"});
        return;
    }
    buero_->fenster->Laden_Vorgang(was == "Rechnung" ? Beleg::Rechnung : Beleg::Auftrag, 1);
    static int menge = 1;
    buero_->grid->setCurrent(1, buero_->grid->column("Menge"));
    if (was != "gespeichert")
        buero_->positionen({QString::number(++menge)});
}

void BefehleTest::zeigen(const QString& worauf) const {
    const auto suchen = [this](const char* nummer) {
        buero_->doppelklick("Kroot");
        buero_->waehlen("Suchen");
        buero_->feld<TextBox>("Tx_Knr")->setFocus();
        buero_->tippen({nummer});
    };
    auto* baum = buero_->fenster->findChild<Vorgangsbaum*>();
    if (worauf.startsWith("Neu"))
        buero_->druecken("cmd1", 1);
    if (worauf.endsWith("AN"))
        return buero_->druecken("cmd6", 0);
    if (worauf == "Suchen")
        return suchen("2");
    if (worauf.startsWith("Kunde") || worauf.startsWith("Dokument")) {
        baum->Anzeigen_Kundenknoten(2);
        buero_->waehlen(worauf.startsWith("Kunde") ? "K1.2" : "u0.2");
        if (worauf.endsWith("Taste")) {
            buero_->grid->setCurrent(1, buero_->grid->column("Menge"));
            buero_->grid->setFocus();
            QTest::keyClick(buero_->grid, Qt::Key_7);
        }
        if (worauf.endsWith("getippt")) {
            static int menge = 100;
            buero_->grid->setCurrent(1, buero_->grid->column("Menge"));
            buero_->positionen({QString::number(++menge)});
        }
        if (worauf.contains("Preisliste"))
            buero_->druecken("CMD_Tree", 3);
        if (worauf.endsWith("Vorgang"))
            buero_->druecken("CMD_Tree", 2);
        if (worauf.endsWith("Zurück")) {
            buero_->dialogs.answer(buero_->fenster->vorgangstyp() == Beleg::Rechnung ? Answer::Cancel
                                                                                     : Answer::Back);
            buero_->doppelklick("u0.2");
        }
        return;
    }
    buero_->waehlen("Auftrag");
    QTest::keyClick(buero_->baum, Qt::Key_Return);
    auto* buch = buero_->feld<Grid>("fgrid");
    buch->setCurrent(1);
    if (worauf == "Suchen neben dem Buch")
        return suchen("1");
    baum->Anzeigen_Kundenknoten(1);
    buero_->waehlen(worauf.startsWith("Niemand") ? "Kroot" : "u0.1");
    if (!worauf.contains("neben")) // the marked row again
        QTest::mouseClick(buch->viewport(), Qt::LeftButton, {},
                          buch->visualRect(buch->currentIndex()).center());
    if (worauf.endsWith("Positionen"))
        buero_->druecken("cmd3", 0);
}

/// Customer and order of what it begins, or what it asks.
QString BefehleTest::ausfuehren(const QString& befehl, const QString& offen) const {
    static const QMap<QString, std::pair<const char*, int>> knoepfe{{"Neu", {"cmd1", 1}},
                                                                    {"AB", {"cmd6", 1}},
                                                                    {"R", {"cmd6", 2}},
                                                                    {"SR", {"cmd1", 16}},
                                                                    {"Löschen", {"cmd1", 7}}};
    auto* knopf = buero_->feld<QAbstractButton>(knoepfe[befehl].first, knoepfe[befehl].second);
    if (!knopf->isVisible())
        return "-";
    buero_->dialogs.asked();
    if (befehl == "Löschen" || offen == "Rechnung")
        buero_->dialogs.answer(Answer::No);
    else if (offen == "neu")
        buero_->dialogs.answer(Answer::Discard);
    QTest::mouseClick(knopf, Qt::LeftButton);
    if (befehl == "Löschen")
        return buero_->dialogs.asked().value(0).section(u' ', 0, 0);
    return (buero_->text("k_Nummer_alt").right(1) + u' ' + buero_->text("Lb_VorgangZu").section(u' ', 1, 1))
        .trimmed();
}

void BefehleTest::concernsWhatWasPointedAt() {
    QFETCH(QString, offen);
    QFETCH(QString, worauf);
    QStringList ergebnis;
    for (const char* befehl : {"Neu", offen == "Rechnung" ? "AB" : "R", "SR", "Löschen"}) {
        oeffnen(offen);
        zeigen(worauf);
        if (offen == "danach gespeichert")
            buero_->druecken("cmd1", 5);
        ergebnis << ausfuehren(befehl, offen);
    }
    QTEST(ergebnis.join(u'|'), "ergebnis");
}

REGISTER_TEST(BefehleTest)
#include "BefehleTest.moc"
