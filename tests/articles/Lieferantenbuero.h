#pragma once

#include "WorkingOffice.h"
#include "database/Schema.h"

/// An office with supplier 7, "West", whose price database is West.MDB.
struct Lieferantenbuero : WorkingOffice {
    Lieferantenbuero() {
        Datenbank_anlegen("C:\\West.MDB", Schema_Datanorm());
        run("Delete from ast_Lieferant");
        run("Insert into ast_Lieferant (Lieferant,DB_Name,DN_Datenbank,VK_Faktor) values "
            "(7,'West','west.mdb',1.5)");
    }
    ~Lieferantenbuero() { oDNDatenbank.reset(); }
};
