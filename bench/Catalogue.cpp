/*
 * Copies the structures of the sample until the price list has 500 pages, then asks two things of
 * it. The first benchmark compares late pages with early ones of the same run, to show whether a
 * page gets dearer the more there are before it. The second produces the whole list as a PDF and
 * compares it with BareQt drawing the same recorded steps. Both create their own office.
 */
#include "BareQt.h"
#include "Measure.h"
#include "SampleOffice.h"
#include "catalogue/cPRLAbschnitt.h"
#include "platform/print/PrintOutput.h"

// The sample's price list, again and again until it has 500 pages.
namespace {

constexpr int Seiten = 500;

struct Katalogbuero : SampleOffice {
    Katalogbuero() {
        Connection& cn = oDatenbank->cn;
        // Read before anything is inserted, so only the sample's own structures serve as
        // templates. They are used in turn, and there must be at least one, since their count is
        // the divisor below.
        const Recordset vorlagen(cn, "Select Struktur_ID from adp_Struktur order by Struktur_ID");
        const int vorhanden = vorlagen.rowCount();
        Transaction fuellen(cn);
        for (int seite = 0; seite < Seiten; ++seite) {
            const QString von = vorlagen.value(seite % vorhanden, 0).text();
            cn.execute(QString("Insert into adp_Struktur (Pref,Reg,Kapitel,Seite,Register,Nametext) Select "
                               "'lang','1',1,%1,'1.1.%1',Nametext from adp_Struktur where Struktur_ID=%2")
                           .arg(QString::number(seite + 1), von));
            const QString nach = QString::number(cn.lastKey());
            const std::pair<const char*, const char*> inhalt[] = {
                {"adp_S_Text", "Nametext,Datasource,[Memo],nn"},
                {"adp_S_Itemtext", "Item_ID,Nametext,Datasource,[Memo],nn"},
                {"adp_S_Item", "Item_ID,nn"},
            };
            for (const auto& [tabelle, spalten] : inhalt) { // no two pages have the same texts
                // Only the selected values change, not the column names. For the new key 812,
                // [Memo] becomes '812 '+[Memo]; adp_S_Item has no such column and is copied as it
                // is.
                const QString werte = QString(spalten).replace("[Memo]", u'\'' + nach + " '+[Memo]");
                cn.execute(
                    QString("Insert into %1 (Struktur_ID,%2) Select %3,%4 from %1 where Struktur_ID=%5")
                        .arg(tabelle, spalten, nach, werte, von));
            }
        }
        fuellen.commit();
    }

    static cPRLAbschnitt Abschnitt(Bausteine& bausteine) {
        return cPRLAbschnitt("S.Pref='lang'", "1", {.Stand = "12/2026"}, bausteine);
    }
};

} // namespace

static const bool gleichmaessig = bench::add("catalogue/last 50 of 500 pages : second 50", 1.5, [] {
    Katalogbuero buero;
    double erste = std::numeric_limits<double>::max(), letzte = erste;
    // Shared by all four runs, so what the first one loads is there for the others.
    Bausteine bausteine;
    for (int lauf = 0; lauf < 4; ++lauf) {
        cPRLAbschnitt abschnitt = buero.Abschnitt(bausteine);
        const auto fuenfzig = [&] {
            QElapsedTimer uhr;
            uhr.start();
            for (int i = 0; i < 50; ++i)
                abschnitt.naechste_Seite();
            return double(uhr.nsecsElapsed());
        };
        fuenfzig(); // reads what all of them need
        // The run goes through 50 pages unmeasured, 50 measured, 350 unmeasured and the last 50
        // measured, which adds up to 500.
        const double anfang = fuenfzig();
        for (int i = 150; i < Seiten; ++i)
            abschnitt.naechste_Seite();
        const double ende = fuenfzig();
        if (lauf > 0) { // pictures are read in the first one
            erste = qMin(erste, anfang);
            letzte = qMin(letzte, ende);
        }
    }
    // The fastest of three runs on either side, which keeps chance delays out. A ratio near 1
    // means that pages cost the same at the end.
    return letzte / erste;
});

static const bool ganz = bench::add("catalogue/500 pages as PDF : bare Qt", 1.8, [] {
    Katalogbuero buero;
    const QString datei = buero.folder.filePath("Katalog.pdf");
    std::shared_ptr<PrintDocument> druck;
    const auto unser = [&] {
        Bausteine bausteine;
        cPRLAbschnitt abschnitt = buero.Abschnitt(bausteine);
        while (abschnitt.naechste_Seite()) {
        }
        druck = abschnitt.Dokument;
        writePdf(*druck, datei);
    };
    // Runs once before the measuring, because BareQt needs the recorded document that this leaves
    // in druck.
    unser();
    QStringList bilder;
    for (const QFileInfo& bild : QDir(buero.folder.filePath("Preisliste/Bausteine")).entryInfoList({"*.jpg"}))
        bilder << bild.filePath();
    const BareQt bloss(*druck, bilder);
    return bench::ratio(
        unser, [&] { bloss.writePdf(datei); }, 8);
});
