/*
 * Checks that the time to open an office hardly depends on how many articles it holds. Two
 * offices, a hundred times apart in size, are built and then opened in turn through the same
 * steps. The open database is global, so opening one office replaces the other.
 */
#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"

#include <QTemporaryDir>

static void openAsAtStart() {
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->Login_ini("Allgemein", false);
    Arbeitsdatenbank_oeffnen();
}

namespace {

/// With so many articles, each with its supplier.
struct Office {
    QTemporaryDir folder;

    explicit Office(int articles) {
        Buero_anlegen(folder.path(), {SAMPLE "/every-office"});
        openAsAtStart();
        const Datenbankzugang zugang;
        Connection& cn = oDatenbank->cn;
        Transaction filling(cn);
        for (int article = 1; article <= articles; ++article) {
            cn.execute(
                QString("Insert into Artikel (Matchcode,Stufe,VK) values ('PU-%1',100,%1)").arg(article));
            cn.execute(QString("Insert into ast_Datanorm (Artikel_id,EK) values (%1,%1)").arg(article));
        }
        filling.commit();
    }
    void open() const {
        // The folder is switched first, because the login that follows looks for its files there.
        files::setOffice(folder.path());
        openAsAtStart();
    }
};

const bool bigOffice = bench::add("database/opening 100,000 articles : 1,000", 1.5, [] {
    const Office large(100'000), small(1'000);
    const double ratio = bench::ratio([&] { large.open(); }, [&] { small.open(); }, 200);
    // Closed while both temporary folders still exist; they are removed when the lambda ends.
    oDatenbank.reset();
    return ratio;
});

} // namespace
