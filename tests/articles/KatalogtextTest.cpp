#include "articles/Katalogtext.h"

#include "Test.h"
#include "WorkingOffice.h"

class KatalogtextTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void choosesTexts();
    void choosesPictures();
    void setsProductsInPlainType();
};

/// Entries of article 1: page (0 for its own), kind, text or file.
static void Bausteine(const QList<std::tuple<int, const char*, const char*>>& zeilen) {
    WorkingOffice::run("Delete from adp_S_Itemtext");
    for (const auto& [seite, art, text] : zeilen)
        WorkingOffice::run(QString("Insert into adp_S_Itemtext (Item_ID,Struktur_ID,Nametext,%1) values "
                                   "(1,%2,'%3',%4)")
                               .arg(QString(art) == "Abbildung" ? "Datasource" : "Memo")
                               .arg(seite)
                               .arg(art, text));
}

void KatalogtextTest::choosesTexts() {
    const auto text = [](const Katalogtextwahl& wahl = {}) {
        return Katalogtext_lesen(1, wahl).Text.plainText();
    };
    WorkingOffice office;
    QCOMPARE(text(), "");
    Bausteine({{7, "Typbeschreibung", "'Typ 7\\013'"},
               {7, "Produktbeschreibung", "'Produkt'"},
               {0, "Typbeschreibung", "'von niemandem gelesen'"},
               {0, "Angebotstext", "Null"},
               {9, "Artikelhinweis", "'Hinweis '"},
               {9, "Typbeschreibung", "Null"},
               {5, "Typbeschreibung", "'Typ 5'"}});
    QCOMPARE(text(), "Typ 7\rHinweis Produkt");
    QCOMPARE(text({.Text = false}), "");
    Bausteine({{7, "Typbeschreibung", "'Typ'"}, {0, "Angebotstext", "'Angebot'"}});
    QCOMPARE(text(), "Angebot");
}

void KatalogtextTest::choosesPictures() {
    const auto bild = [](bool aktuelles) {
        return Katalogtext_lesen(1, {.Text = false, .aktuelles_Bild = aktuelles}).Bild.section(u'\\', -2);
    };
    WorkingOffice office;
    for (const char* pref : {"'Sonstige'", "Null", "'Sonstige'", "' '"})
        office.run(QString("Insert into adp_Struktur (Pref) values (%1)").arg(pref));
    Bausteine({{1, "Abbildung", "'1.jpg'"}, {3, "Abbildung", "'3.jpg'"}, {99, "Abbildung", "'99.jpg'"}});
    QCOMPARE(bild(true), "Bausteine\\1.jpg");
    Bausteine({{1, "Abbildung", "'1.jpg'"},
               {2, "Abbildung", "'2.jpg'"},
               {3, "Abbildung", "'3.jpg'"},
               {4, "Abbildung", "'4.jpg'"}});
    QCOMPARE(bild(false), "Bausteine\\1.jpg");
    QCOMPARE(bild(true), "Bausteine\\4.jpg");
    office.run("Insert into adp_S_Itemtext (Item_ID,Struktur_ID,Nametext,Datasource) values "
               "(1,0,'Abbildung','0.jpg')");
    QCOMPARE(bild(true), "Bausteine\\0.jpg");
}

void KatalogtextTest::setsProductsInPlainType() {
    WorkingOffice office;
    Bausteine({{7, "Typbeschreibung", "'\\b Typ '"}, {7, "Produktbeschreibung", "'\\b Produkt'"}});
    for (const bool papier : {false, true}) {
        RichText text = Katalogtext_lesen(1, {.Papier = papier}).Text;
        QCOMPARE(text.plainText(), "Typ Produkt");
        text.select(4, 7);
        QCOMPARE(text.bold().value_or(false), !papier);
    }
}

REGISTER_TEST(KatalogtextTest)
#include "KatalogtextTest.moc"
