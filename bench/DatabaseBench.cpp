#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "database/cl_Datenbank.h"

#include <QTemporaryDir>

static void openAsAtStart() {
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->Login_ini("Allgemein", false);
    Arbeitsdatenbank_oeffnen();
}

/// Seconds that the start spends on the database of an office with so many articles, each with its supplier.
static double opening(int articles) {
    const QTemporaryDir folder;
    Buero_anlegen(folder.path(), {SAMPLE "/every-office"});
    openAsAtStart();
    {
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
    const double seconds = bench::time(openAsAtStart, 200);
    oDatenbank.reset();
    return seconds;
}

static const bool bigOffice = bench::add("database/opening 100,000 articles : 1,000", 1.2,
                                         [] { return opening(100'000) / opening(1'000); });
