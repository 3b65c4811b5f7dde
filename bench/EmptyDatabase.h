#pragma once

#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Paths.h"

#include <QTemporaryDir>

/// A working database with all tables and nothing in them; oDatenbank while it lives.
struct EmptyDatabase {
    QTemporaryDir ordner;

    EmptyDatabase() {
        files::setOffice(ordner.path());
        Connection::createFile("C:\\KMZ.MDB");
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Datenbank = "KMZ.MDB";
        oDatenbank->Ado_Login(false);
        oDatenbank->checkopen();
        Tabellen_pruefen(oDatenbank->cn, Schema());
    }
    ~EmptyDatabase() { oDatenbank.reset(); }
};
