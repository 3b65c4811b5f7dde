#include "selector/Fragebogen.h"

#include "Test.h"
#include "WorkingOffice.h"
#include "selector/Angebotsartikel.h"

class FragebogenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void readsQuestions();
    void keepsOneAnswerToAQuestion();
    void keepsSwitchesOfArticles();
};

/// Heating (1) leads to fuel (3) and place (2), bath (4) to place and, again, heating.
static void Fragen() {
    const auto add = [](const char* tabelle, std::initializer_list<const char*> zeilen) {
        for (const char* zeile : zeilen)
            WorkingOffice::run(QString("Insert into %1 values (%2)").arg(tabelle, zeile));
    };
    add("AST_Frage (Frage,nn,AntwortStyle)",
        {"'Heizung?',2,0", "'Wo?',9,0", "'Womit?',8,0", "'Bad?',1,0", "'allein',3,0", "'Kreuze an',7,1"});
    add("AST_Frage_Frage (Frage_id,Frage_n_id)", {"1,2", "1,3", "1,3", "1,6", "4,2", "4,1", "4,99"});
    add("AST_Frage_Value (Frage_id,nn,Wert)",
        {"1,2,'nein'", "1,1,'ja'", "2,1,'Keller'", "2,2,'Dach'", "3,1,'Gas'", "6,1,'x'"});
}

static QString answers(const Fragebogen& bogen) {
    QStringList texts;
    for (const Antwort& antwort : bogen.Antworten())
        texts << QString("%1=%2").arg(antwort.Frage_id).arg(antwort.Value_id);
    texts.sort();
    return texts.join(u' ');
}

void FragebogenTest::readsQuestions() {
    WorkingOffice office;
    Fragen();
    const Fragebogen bogen = Fragebogen::lesen();
    QStringList texts;
    for (const Fragebogen::Hauptfrage& oben : bogen.Hauptfragen()) {
        texts << oben.Text;
        for (const Fragebogen::Frage& frage : oben.Folgefragen) {
            texts << "-" + frage.Text;
            for (const Fragebogen::Wert& wert : frage.Werte)
                texts << wert.Text;
        }
    }
    QCOMPARE(texts.join(u' '), "Bad? -Heizung? ja nein -Wo? Keller Dach Heizung? -Kreuze an -Womit? Gas -Wo? "
                               "Keller Dach");
    QCOMPARE(answers(bogen), "1=1 4=0"); // both no; the bath has no values
}

void FragebogenTest::keepsOneAnswerToAQuestion() {
    WorkingOffice office;
    Fragen();
    Fragebogen bogen = Fragebogen::lesen();
    bogen.waehlen(1, 2, 3);
    QVERIFY(bogen.ja(1) && !bogen.ja(0));
    QCOMPARE(answers(bogen), "1=2 2=3 4=0");
    bogen.waehlen(1, 2, 4);
    QCOMPARE(answers(bogen), "1=2 2=4 4=0");
    bogen.waehlen(1, 2, 4); // taken back
    QCOMPARE(answers(bogen), "1=2 4=0");

    bogen.umschalten(0);
    QVERIFY(bogen.ja(0));
    bogen.waehlen(0, 1, 2); // a follow-up that is a top question, too
    QVERIFY(!bogen.ja(1));
    bogen.waehlen(0, 1, 2);
    bogen.waehlen(0, 2, 3);
    bogen.umschalten(0); // takes all below it back
    QCOMPARE(answers(bogen), "1=1 4=0");
}

void FragebogenTest::keepsSwitchesOfArticles() {
    Angebotsartikel artikel;
    QSignalSpy changes(&artikel, &Angebotsartikel::geaendert);
    artikel.Abgleich_Angebotsartikel({4, 0, 2, 4});
    artikel.umschalten(2);
    QCOMPARE(artikel.an(), QList<qint64>{4});
    artikel.Abgleich_Angebotsartikel({4, 2, 2});
    QCOMPARE(changes.size(), 2);
    artikel.Abgleich_Angebotsartikel({2, 5});
    QCOMPARE(artikel.an(), QList<qint64>{5});
    artikel.Abgleich_Angebotsartikel({});
    artikel.Abgleich_Angebotsartikel({2});
    QCOMPARE(artikel.an(), QList<qint64>{2});
}

REGISTER_TEST(FragebogenTest)
#include "FragebogenTest.moc"
