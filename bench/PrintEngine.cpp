/*
 * Prints one job of 200 quotations and checks two things: that the last quotations take no longer
 * than the first, and what the whole way to the PDF costs against bare Qt. Druckbuero adds the
 * quotations to the sample office and prepares the job and its fields. Ausgabe_Vorgang then prints
 * the job into a cl_PrintV, from which the PDF is written.
 */
#include "BareQt.h"
#include "Measure.h"
#include "SampleOffice.h"
#include "platform/print/PrintOutput.h"
#include "printwindow/Ausgabe_Vorgang.h"
#include "printwindow/Druckabfragen.h"

// A job of 200 quotations with 50 positions each, every tenth with a long text.
namespace {

constexpr int Angebote = 200;

struct Druckbuero : SampleOffice {
    Druckauftrag auftrag{.Druckform = Beleg::Angebot, .Variante = 2};
    cFeldliste felder;

    Druckbuero() {
        Connection& cn = oDatenbank->cn;
        Transaction fuellen(cn);
        for (int angebot = 1; angebot <= Angebote; ++angebot) {
            // Adressen_id runs from 1 to 20 and refers to addresses that the sample office has to
            // bring along.
            cn.execute(QString("Insert into Vorgang (Nummer,Adressen_id,stufe,Vorgangsdatum,VK_preis,VK_mwst,"
                               "VK_brutto,MWST_Satz,Nachlass_netto) values (%1,%2,80,#12/24/2026#,'100000',"
                               "'19000','119000','1900','0')")
                           .arg(angebot)
                           .arg(angebot % 20 + 1));
            // Asked from the database and not taken from angebot, as the sample office may already
            // have rows in this table.
            auftrag.ids << cn.lastKey();
            for (int pos = 1; pos <= 50; ++pos)
                cn.execute(
                    QString("Insert into Vorgang_pos (Vorgang_id,nn,Postyp,Matchcode,Kurztext,"
                            "Menge_gesamt,VK_preis,VK_Liste,Langposition,Langtext) values (%1,%2,1,"
                            "'PU-%2','Rohrbogen 90° verzinkt, mit Muffe und Dichtring',%2,'1234','1234',"
                            "%3,%4)")
                        .arg(auftrag.ids.last())
                        .arg(pos)
                        .arg(pos % 10 == 0)
                        .arg(pos % 10 == 0 ? "'" + QString("Mit Dämmung und Schellen. ").repeated(20) + "'"
                                           : "Null"));
        }
        fuellen.commit();
        felder = Positionsfelder(Beleg::Angebot, auftrag.Variante, true);
    }
};

} // namespace

static const bool gleichmaessig = bench::add("printengine/last 50 of 200 quotations : first 50", 1.5, [] {
    Druckbuero buero;
    cl_PrintV druck;
    double erste = std::numeric_limits<double>::max(), letzte = erste;
    for (int lauf = 0; lauf < 3; ++lauf) {
        QElapsedTimer uhr;
        QList<qint64> anfang; // of each quotation
        // Refers to the clock and the list of this run, so it has to be set anew in each run
        // before printing.
        druck.Seitenwechsel = [&] {
            if (druck.VorgangSeite == 1)
                anfang << uhr.nsecsElapsed();
        };
        uhr.start();
        Ausgabe_Vorgang(druck, buero.auftrag, buero.felder);
        erste = qMin(erste, double(anfang[50] - anfang[0]));
        // From the start of the 150th quotation to the start of the 200th, which is 50 quotations,
        // as in the line above. The 200th itself isn't included, since no later start marks its
        // end.
        letzte = qMin(letzte, double(anfang[Angebote - 1] - anfang[Angebote - 51]));
    }
    return letzte / erste;
});

static const bool ganz = bench::add("printengine/200 quotations as PDF : bare Qt", 1.4, [] {
    Druckbuero buero;
    const QString datei = buero.folder.filePath("Angebote.pdf");
    cl_PrintV druck;
    const auto unser = [&] {
        Ausgabe_Vorgang(druck, buero.auftrag, buero.felder);
        writePdf(druck, datei);
    };
    // Fills druck once, because BareQt is built from the printed document. That happens outside
    // the timed part.
    unser();
    const BareQt bloss(druck);
    return bench::ratio(
        unser, [&] { bloss.writePdf(datei); }, 5);
});
