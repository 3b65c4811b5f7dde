#include "printengine/Komponentenliste.h"

#include "Druckbuero.h"
#include "database/Arbeitsdatenbank.h"

class KomponentenlisteTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void listsAllLevels();
    void keepsPositionsWithTheirParts();
};

/// A bath of a tap and a kit; the kit holds two screws, a service, something without quantity, and itself.
struct Baukasten : Druckbuero {
    Baukasten() { druck.NeuerAuftrag("Test"); }

    static Stuecklistenzeile teil(qint64 id, const char* nummer, double menge, bool artikel = true) {
        return {.Artikel_id = id,
                .Stufe = artikel ? arbeitsdatenbank.Stufe_Artikel : arbeitsdatenbank.Stufe_Paket,
                .Matchcode = nummer,
                .Kurztext = QString("Teil %1").arg(id),
                .Menge = menge};
    }
    Teileverzeichnis teile = {
        {1, {teil(2, "HAHN_001", 1), teil(3, "SATZ", 1, false)}},
        {3,
         {teil(4, "SCHRAUBE", 2.5), teil(5, "MONTAGE", 1, false), teil(6, "NICHTS", 0),
          teil(3, "SATZ", 1, false)}},
    };

    QStringList drucken(const QList<Stuecklistenzeile>& positionen, Komponenten welche) {
        druck.neues_Dokument();
        const int seite = druck.pageCount();
        Komponentenliste_drucken(druck, {}, positionen, teile, welche);
        return Zeilen(seite).filter(QRegularExpression("^(\\d[\\d.]*\\||Enthält)"));
    }
};

void KomponentenlisteTest::listsAllLevels() {
    Baukasten buero;
    const QList<Stuecklistenzeile> positionen = {buero.teil(1, "BAD", 1, false), buero.teil(9, "ROHR", 3)};
    QCOMPARE(buero.drucken(positionen, Komponenten::Gegliedert),
             (QStringList{"1|BAD|Teil 1|1,00", "1.1|HAHN|Teil 2|1,00", "1.2|SATZ|Teil 3|1,00",
                          "1.2.1|SCHRAUBE|Teil 4|2,50", "2|ROHR|Teil 9|3,00", "Enthält sich selbst: SATZ"}));
    QCOMPARE(
        buero.drucken(positionen, Komponenten::Einzelteile),
        (QStringList{"1.1|HAHN|Teil 2|1,00|X", "1.2.1|SCHRAUBE|Teil 4|2,50|X", "1.2.2|MONTAGE|Teil 5|1,00|X",
                     "1.2.3|NICHTS|Teil 6|X", "2|ROHR|Teil 9|3,00|X", "Enthält sich selbst: SATZ"}));
}

void KomponentenlisteTest::keepsPositionsWithTheirParts() {
    Baukasten buero;
    const auto seiten = [&](int positionen, int anzahl) {
        buero.teile = {{1, QList<Stuecklistenzeile>(anzahl, buero.teil(2, "HAHN", 1))}};
        const int vorher = buero.druck.pageCount();
        const QStringList erste = buero.drucken(
            QList<Stuecklistenzeile>(positionen, buero.teil(1, "BAD", 1, false)), Komponenten::Gegliedert);
        return std::pair(buero.druck.pageCount() - vorher, erste.size());
    };
    QCOMPARE(seiten(3, 20), std::pair(2, qsizetype(42))); // the third does not fit below the others
    const auto [blaetter, zeilen] = seiten(1, 200);       // no page can hold it
    QVERIFY(blaetter > 2 && zeilen > 40);
}

REGISTER_TEST(KomponentenlisteTest)
#include "KomponentenlisteTest.moc"
