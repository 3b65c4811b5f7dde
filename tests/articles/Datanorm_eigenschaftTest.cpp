#include "articles/Datanorm_eigenschaft.h"

#include "Lieferantenbuero.h"
#include "Test.h"
#include "articles/Datanorm.h"

class Datanorm_eigenschaftTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void findsArticles();
    void findsRecordsAndTakesThemOver();
    void findsCorrectedNumbers();
    void keepsToItsSupplier();
};

/// The pane as the user works in it.
struct Probeleiste : Datanorm_eigenschaft {
    Probeleiste() : Datanorm_eigenschaft(nullptr) {
        connect(this, &Datanorm_eigenschaft::aufgenommen, this,
                [this](const QList<qint64>& ids) { aufgenommene = ids; });
        connect(this, &Datanorm_eigenschaft::korrigiert, this,
                [this](const QString& KBN) { korrektur = KBN; });
    }
    template<class Control>
    Control* feld(const char* name) const {
        return findChild<Control*>(name);
    }
    QString suchen(const QList<std::pair<const char*, const char*>>& texte = {}) {
        feld<PictureButton>("cmd_suche(2)")->click();
        for (const auto& [name, text] : texte)
            feld<TextBox>(name)->setText(text);
        feld<PictureButton>("cmd_suche(0)")->click();
        return gefunden();
    }
    QString gefunden() const {
        QStringList nummern;
        for (int zeile = 1; zeile <= liste->rowCount(); ++zeile)
            nummern << liste->text(zeile, "matchcode");
        return nummern.join(u' ');
    }
    Grid* liste = feld<Grid>("VSFlexGrid1");
    QList<qint64> aufgenommene;
    QString korrektur;
};

static void Saetze(const char* zeilen) {
    for (const QString& zeile : QString(zeilen).split(u'|'))
        Sortiment_von(7).execute("Insert into DNA_Datanorm (KBN,Kurztext1,Kurztext2,Listenpreis) values ("
                                 + zeile + ")");
}

void Datanorm_eigenschaftTest::findsArticles() {
    WorkingOffice office;
    for (const char* zeile : {"'B1','Rohr 22 mm','Kupfer',102,'R1'", "'A1','Bogen','Rohrbogen',102,'R2'",
                              "'A2','Rohrpaket',Null,101,Null", "'O''1','O''Neill',Null,102,Null"})
        office.run(
            QString("Insert into Artikel (Matchcode,Kurztext,Produkttyp,Stufe,Rabattgruppe) values (%1)")
                .arg(zeile));
    Probeleiste leiste;
    leiste.Artikelstamm_zeigen(102);
    QVERIFY(leiste.liste->isHidden());
    QCOMPARE(leiste.feld<ComboBox>("cb_Suchkat")->currentText(), "Leistung");
    QCOMPARE(leiste.suchen(), "A1 B1 O'1");
    QCOMPARE(leiste.suchen({{"tx_bez", "Rohr"}}), "A1 B1");
    QCOMPARE(leiste.suchen({{"tx_bez", "rohr 22"}, {"tx_Rgr", "R"}}), "B1");
    QCOMPARE(leiste.suchen({{"tx_kbn", "O'"}}), "O'1");
    QCOMPARE(leiste.suchen({{"tx_kbn", " "}}), "A1 B1 O'1");
    leiste.feld<ComboBox>("cb_Suchkat")->chooseText("Paket");
    QVERIFY(leiste.liste->isHidden());
    leiste.feld<PictureButton>("CMD_DNAufnahme")->click();
    QCOMPARE(office.dialogs.asked(), QStringList("Es wurden keine Artikel zur Aufnahme ausgewählt!"));
    leiste.feld<PictureButton>("cmd_suche(0)")->click();
    QCOMPARE(leiste.gefunden(), "A2");
    leiste.liste->setSelectedRows({1});
    leiste.feld<PictureButton>("CMD_DNAufnahme")->click();
    QCOMPARE(leiste.aufgenommene, QList<qint64>{3});
    QVERIFY(leiste.isHidden());

    leiste.Artikelstamm_zeigen(102);
    QVERIFY(QTest::qWaitForWindowActive(&leiste));
    for (const char* vertippt : {"X1\r", "X2\r"}) {
        QTest::keyClicks(leiste.focusWidget(), vertippt);
        QCoreApplication::processEvents();
    }
    QCOMPARE(leiste.feld<TextBox>("tx_kbn")->text(), "X2");
    leiste.hide();

    for (const char* gesuchter : {"A2", "A1"}) {
        leiste.Artikelstamm_zeigen(102);
        QVERIFY(QTest::qWaitForWindowActive(&leiste));
        QTest::keyClicks(leiste.focusWidget(), gesuchter);
        QCOMPARE(leiste.feld<TextBox>("tx_kbn")->text(), gesuchter);
        leiste.hide();
    }
}

void Datanorm_eigenschaftTest::findsRecordsAndTakesThemOver() {
    Lieferantenbuero office;
    Saetze("'2','Rohr','22 mm Kupfer',100|'1','Bogen','für Rohr 22',200|'3','Rohr','15 mm',300");
    Probeleiste leiste;
    QVERIFY(leiste.Sortiment_zeigen(7, "West"));
    QCOMPARE(leiste.windowTitle(), "Sortiment West (Datanorm 007)");
    QCOMPARE(leiste.suchen({{"tx_bez", "22  rohr"}}), "1 2");
    leiste.feld<CheckBox>("chk_volltext")->setChecked(false);
    leiste.feld<PictureButton>("cmd_suche(0)")->click();
    QCOMPARE(leiste.gefunden(), "");
    leiste.suchen();
    leiste.liste->setSelectedRows({2, 3});
    leiste.feld<PictureButton>("CMD_DNAufnahme")->click();
    QCOMPARE(leiste.aufgenommene.size(), 2);
    QCOMPARE(office.rows("Select Matchcode,VK_Liste from Artikel where Stufe=102 order by Artikel_id"),
             "2|150/3|450/");
    QVERIFY(!leiste.Sortiment_zeigen(8, "Ost"));
    QCOMPARE(office.dialogs.asked(),
             QStringList("Eine Datenbank mit dem Sortiment 'Ost' ist nicht verfügbar!"));
}

void Datanorm_eigenschaftTest::findsCorrectedNumbers() {
    Lieferantenbuero office;
    Saetze("'1','a',Null,1|'2','b',Null,1|'3''','c',Null,1");
    Probeleiste leiste;
    leiste.Sortiment_zeigen(7, "West", Datanorm_eigenschaft::Zweck::Korrigieren, {"1", "3'"});
    QCOMPARE(leiste.gefunden(), "2");
    QVERIFY(leiste.feld<PictureButton>("CMD_DNAufnahme")->isHidden());
    leiste.liste->setCurrent(1);
    leiste.feld<PictureButton>("CMD_KBNKorrektur")->click();
    QCOMPARE(leiste.korrektur, "2");
}

void Datanorm_eigenschaftTest::keepsToItsSupplier() {
    Lieferantenbuero office;
    Saetze("'1','Rohr',Null,100");
    Probeleiste leiste;
    leiste.Artikelstamm_zeigen(102);
    leiste.suchen({{"tx_bez", "Bogen"}});
    leiste.Sortiment_zeigen(7, "West");
    QCOMPARE(leiste.feld<TextBox>("tx_bez")->text(), ""); // was looked for elsewhere
    DN_Datenbank_oeffnen(8);                              // by another window
    QCOMPARE(leiste.suchen(), "1");
    leiste.liste->setSelectedRows({1});
    DN_Datenbank_oeffnen(8);
    leiste.feld<PictureButton>("CMD_DNAufnahme")->click();
    QCOMPARE(office.rows("Select Matchcode from Artikel where Stufe=100"), "1_007/");
}

REGISTER_TEST(Datanorm_eigenschaftTest)
#include "Datanorm_eigenschaftTest.moc"
