/*
 * Saves, changes and deletes questions through the Fragensatz that Laden_Frage() returns, then
 * reads the tables to see what was kept. Ids count from 1 in a fresh WorkingOffice, so the order
 * of the Frage() calls decides which numbers the follow-up lists and queries must use. A question
 * has to be saved before another can name it as a follow-up.
 */
#include "selectoradmin/Fragen.h"

#include "Test.h"
#include "WorkingOffice.h"

class FragenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void keepsQuestionsWithAnswersAndFollowUps();
    void leavesNothingOfWhatIsDeleted();
    void offersQuestionsThatNoneHas();
    void refusesWhatIsGone();
};

// Starts from Laden_Frage(0), the template for a new question, numbers the answers from 1 in the
// order given and returns the id under which the question was saved.
static qint64 Frage(const char* text, const QStringList& antworten = {}, const QList<qint64>& folgen = {}) {
    Fragensatz frage = Laden_Frage(0);
    frage.Text = text;
    frage.Folgefragen = folgen;
    for (const QString& antwort : antworten)
        frage.Antworten << Fragensatz::Antwortwert{.nn = frage.Antworten.size() + 1, .Text = antwort};
    return Speichern_Frage(frage);
}

void FragenTest::keepsQuestionsWithAnswersAndFollowUps() {
    WorkingOffice office;
    Frage("Womit?", {"Gas"});
    Frage("Wohin?");
    const qint64 id = Frage("Heizung 'neu'?", {"ja", "nein"}, {1, 2});
    QCOMPARE(office.rows("Select Frage,nn from AST_Frage"), "Womit?|1/Wohin?|2/Heizung 'neu'?|3/");

    Fragensatz frage = Laden_Frage(id);
    QCOMPARE(frage.Antworten.size(), 2);
    // This number is dropped together with the emptied text: the row stays 1|ja, not 5|ja.
    frage.Antworten[0].nn = 5;
    frage.Antworten[0].Text.clear(); // stays as it was
    frage.Antworten[1].Text = "nie";
    frage.Antworten << Fragensatz::Antwortwert{.nn = 7, .Text = "vielleicht"};
    // The list replaces the stored one, so the link from 3 to 1 disappears and the link to 2
    // remains.
    frage.Folgefragen = {2};
    frage.TipText = "Hilfe";
    Speichern_Frage(frage);
    QCOMPARE(office.rows("Select nn,Wert from AST_Frage_Value where Frage_id=3"), "1|ja/2|nie/7|vielleicht/");
    QCOMPARE(office.rows("Select Frage_id,Frage_n_id from AST_Frage_Frage"), "3|2/");
    QCOMPARE(office.rows("Select TipText from AST_Frage where Frage_id=3"), "Hilfe/");
}

void FragenTest::leavesNothingOfWhatIsDeleted() {
    WorkingOffice office;
    const qint64 folge = Frage("Womit?", {"Gas", "Öl"}), oben = Frage("Heizung?", {"ja"}, {folge});
    const auto zaehlen = [] {
        QString anzahlen;
        for (const char* tabelle : {"AST_Frage_A", "AST_Frage_Struktur", "AST_Merkmal_A"})
            anzahlen += WorkingOffice::rows("Select count(*) from " + QString(tabelle));
        return anzahlen;
    };
    // Gives the three answers one row in each of three tables, so every count starts at 3. Values
    // 1 and 2 belong to the follow-up question, value 3 to the upper one.
    for (const char* ziel :
         {"AST_Frage_A (Artikel_id", "AST_Frage_Struktur (Struktur_id", "AST_Merkmal_A (Artikel_id"})
        for (const char* werte : {"9,1,1", "9,1,2", "9,2,3"})
            office.run("Insert into " + QString(ziel) + ",Frage_id,Value_id) values (" + werte + ")");
    Fragensatz frage = Laden_Frage(folge);
    // The answer is taken out of Antworten and its id is handed over in entfernte_Antworten; the
    // save then also removes its assignments, 3 rows per table becoming 2.
    frage.entfernte_Antworten << frage.Antworten.takeFirst().Value_id;
    Speichern_Frage(frage);
    QCOMPARE(zaehlen(), "2/2/2/");
    QCOMPARE(office.rows("Select Wert from AST_Frage_Value"), "Öl/ja/");

    // Deleting the upper question removes its own assignments and the link, but the follow-up
    // question survives with its one remaining answer.
    Loeschen_Frage(oben);
    QCOMPARE(zaehlen(), "1/1/1/");
    QCOMPARE(office.rows("Select * from AST_Frage_Frage"), "");
    Loeschen_Frage(folge);
    QCOMPARE(zaehlen(), "0/0/0/");
    QCOMPARE(office.rows("Select Frage_id from AST_Frage"), "");
}

void FragenTest::offersQuestionsThatNoneHas() {
    WorkingOffice office;
    Frage("frei");
    Frage("Womit?");
    Frage("Heizung?", {}, {2});
    // Marks with + the questions that already follow the given one.
    const auto liste = [](qint64 id) {
        QString texte;
        for (const Folgefrage& frage : Folgefragenliste(id))
            texte += frage.Text + (frage.folgt ? "+ " : " ");
        return texte;
    };
    // Question 2 is missing because 3 has it already, and 3 is missing because it has follow-ups
    // of its own.
    QCOMPARE(liste(0), "1 frei ");
    QCOMPARE(liste(3), "1 frei 2 Womit?+ ");
    // A question is not offered to itself, and the other two drop out as before.
    QCOMPARE(liste(1), "");
}

void FragenTest::refusesWhatIsGone() {
    WorkingOffice office;
    Frage("Womit?", {"Gas"});
    Fragensatz frage = Laden_Frage(1);
    frage.Text = "Wie?";
    // No question 7 exists. The save must fail as a whole, so the new text may not reach the table
    // either.
    frage.Folgefragen = {7};
    QVERIFY_THROWS_EXCEPTION(Error, Speichern_Frage(frage));
    frage.Folgefragen.clear();
    // The loaded question still holds the answer whose row is now gone, so saving cannot update it
    // and throws.
    office.run("Delete from AST_Frage_Value");
    QVERIFY_THROWS_EXCEPTION(Error, Speichern_Frage(frage));
    QCOMPARE(office.rows("Select Frage from AST_Frage"), "Womit?/"); // whole or not at all
    Loeschen_Frage(1);
    QVERIFY_THROWS_EXCEPTION(Error, Speichern_Frage(frage));
    // A text of blanks counts as no text.
    QVERIFY_THROWS_EXCEPTION(Error, Speichern_Frage({.Text = " "}));
}

REGISTER_TEST(FragenTest)
#include "FragenTest.moc"
