/*
 * Measures the document window twice: how long it takes to open in a large office compared with a
 * nearly empty one, and how long an open window takes to load an order of 500 positions. The first
 * runs the same function on both sides and changes only the global database beneath it. The second
 * compares loading with plain queries for the rows of the document and what belongs to it.
 */
#include "EmptyDatabase.h"
#include "Measure.h"
#include "documents/Cl_Vorgang.h"
#include "editor/Vorgang_edit.h"
#include "platform/grid/Grid.h"

namespace {

/// With `kunden` customers, each with ten quotations, and as many articles.
struct Buero : EmptyDatabase {
    explicit Buero(int kunden) {
        Connection& cn = oDatenbank->cn;
        Transaction alles(cn);
        for (int i = 1; i <= kunden; ++i) {
            const QString nummer = QString::number(i);
            cn.execute("Insert into Adressen (Suchname,Nummer) values ('Lindt " + nummer + "'," + nummer
                       + ")");
            cn.execute("Insert into Artikel (Matchcode) values ('PU-" + nummer + "')");
            // The digit is appended to the customer's number, so customer 12 has the quotations
            // 120 to 129. With 5,000 customers this makes 50,000 documents.
            for (int j = 0; j < 10; ++j)
                cn.execute("Insert into Vorgang (Adressen_id,Nummer,stufe) values (" + nummer + "," + nummer
                           + QString::number(j) + ",80)");
        }
        alles.commit();
    }
};

/// Until it is painted.
void Fenster_oeffnen() {
    auto* fenster = new Vorgang_edit;
    fenster->open();
    // Paints at once instead of waiting for an event loop. Closing and deleting the window count
    // too, so each round starts without one.
    fenster->repaint();
    fenster->unload();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

// What opening costs is building the controls; how much there is in the database must not be felt.
const bool oeffnen =
    bench::add("editor/open the window among 50,000 documents : in an empty office", 1.5, [] {
        const Buero grosses(5'000);
        // Set aside before the second office is built, which then takes its place in oDatenbank.
        // Both stay open, and each swap puts the other one beneath the window.
        std::unique_ptr<cl_Datenbank> anderes = std::move(oDatenbank);
        const Buero leeres(1);
        return bench::ratio(Fenster_oeffnen, Fenster_oeffnen, 20, [&] { oDatenbank.swap(anderes); });
    });

const bool laden = bench::add("editor/open a document of 500 positions : read its rows", 2.6, [] {
    const Buero buero(1);
    {
        Cl_Vorgang auftrag(Beleg::Auftrag);
        auftrag.Laden();
        auftrag.id_Kunde = 1;
        for (int i = 0; i < 500; ++i)
            auftrag.Positionen.einfuegen(i, {.typ = Postyp::Position,
                                             .Nummer = "PU-1",
                                             .Kurztext = "Rohrbogen 90° verzinkt, mit Muffe",
                                             .Menge = 2,
                                             .Rabtyp = "R",
                                             .VK = 1225,
                                             .Liste = 1225});
        auftrag.Positionen.Fertig();
        auftrag.speichern();
    }
    // The order was saved last, after the ten quotations of the customer, so it has the highest
    // id.
    const qint64 id = Recordset(oDatenbank->cn, "Select max(Vorgang_id) from Vorgang").value(0, 0).whole();
    const QString bedingung = "=" + QString::number(id);
    auto* fenster = new Vorgang_edit;
    fenster->open();
    const double ratio = bench::ratio(
        [&] { fenster->Laden_Vorgang(Beleg::Auftrag, id); },
        [&] {
            // The bare literals are wrapped in QString because a braced list in a loop needs one
            // type for all its elements.
            for (const QString& zeilen :
                 {"Vorgang where Vorgang_id" + bedingung, QString("Vorgang where Nummer=1 and stufe=80"),
                  "Vorgang_pos where Vorgang_id" + bedingung + " order by nn",
                  "Anschreiben where Id" + bedingung, "Vorgangstext where Id" + bedingung,
                  QString("Adressen where Adressen_id=1"), QString("Vorgangsart order by Vorgangsart_id")})
                Recordset(oDatenbank->cn, "Select * from " + zeilen);
        },
        50);
    fenster->unload();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    return ratio;
});

} // namespace
