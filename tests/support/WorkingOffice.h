#pragma once

#include "TestOffice.h"
#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "shell/Einstellungen.h"

/// A new office, opened as the program opens one: settings, texts and an empty working database. With
/// "sample", the sample office.
///
///     WorkingOffice office;
///     office.run("Insert into Adressen (Suchname) values ('Lindt')");
///     QCOMPARE(office.rows("Select Suchname,Nummer from Adressen"), "Lindt|/");
class WorkingOffice : public TestOffice {
public:
    explicit WorkingOffice(Dialect dialect = usualDialect(), bool sample = false) {
        QStringList layers{SAMPLE "/every-office"};
        if (sample)
            layers << SAMPLE "/sample-office";
        Buero_anlegen(folder(), layers);
        INI_Laden();
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Login_ini("Allgemein", false);
        oDatenbank->checkopen();
        oDatenbank->cn.speak(dialect);
        Arbeitsdatenbank_oeffnen();
    }
    ~WorkingOffice() {
        oDatenbank.reset();
        einstellungen = {};
    }

    // Always in the wording of the embedded database, whatever the program speaks
    static void run(const QString& sql) {
        const Wording embedded;
        oDatenbank->cn.execute(sql);
    }
    static QString rows(const QString& sql) { return read(sql).allText(u"|", u"/"); }
    static qint64 number(const QString& sql) { return read(sql).value(0, 0).whole(); }

private:
    struct Wording {
        Dialect before = oDatenbank->cn.dialect();
        Wording() { oDatenbank->cn.speak(Dialect::Embedded); }
        ~Wording() { oDatenbank->cn.speak(before); }
    };
    static Recordset read(const QString& sql) {
        const Wording embedded;
        return {oDatenbank->cn, sql};
    }
};
