/*
 * Creates an office from the sample files in a temporary folder and opens it: the settings are
 * loaded before the login, and the working database is opened last.
 */
#pragma once

#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "shell/Einstellungen.h"

#include <QTemporaryDir>

/// The sample office, opened as the program opens one.
struct SampleOffice {
    QTemporaryDir folder;

    SampleOffice() {
        Buero_anlegen(folder.path(), {SAMPLE "/every-office", SAMPLE "/sample-office"});
        INI_Laden();
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Login_ini("Allgemein", false);
        oDatenbank->checkopen();
        Arbeitsdatenbank_oeffnen();
    }
    ~SampleOffice() { oDatenbank.reset(); }
};
