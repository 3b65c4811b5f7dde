#include "articleupkeep/Artikelverweise.h"

#include "Test.h"
#include "database/Schema.h"

class ArtikelverweiseTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void knowsAllColumnsOfTheSchema();
};

void ArtikelverweiseTest::knowsAllColumnsOfTheSchema() {
    QStringList schema, liste;
    for (const Tabelle& tabelle : Schema())
        for (const Spalte& spalte : tabelle.Spalten)
            if (QStringList{"Artikel_id", "Artikel_n_id", "Item_ID"}.contains(spalte.Name))
                schema << tabelle.Name + u'.' + spalte.Name;
    for (const Artikelverweis& verweis : Artikelverweis::alle()) {
        liste << verweis.Tabelle + u'.' + verweis.Spalte;
        for (const QString& spalte : verweis.einmal_je.value_or(QStringList()))
            Schemaspalte(verweis.Tabelle, spalte); // throws when there is none
    }
    schema.sort();
    liste.sort();
    QCOMPARE(liste, schema);
}

REGISTER_TEST(ArtikelverweiseTest)
#include "ArtikelverweiseTest.moc"
