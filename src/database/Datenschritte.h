#pragma once

#include "database/Tabellen.h"

// What opening the working database does with its rows. All steps write only where they find something to do,
// so that an ordinary opening waits for nobody.

/// Corrections that belong to the step from version 4 to 5.
void DB_Update_V5();

/// Repairs what other work can leave behind: a price list without register, several suppliers of one article,
/// texts and items of pages that are gone, invoices that tell their kind by its title alone, quotations
/// without stage.
void DB_Bereinigung();

/// Documents can't be numbered without range 1.
void Nummernkreis_nachtragen();

/// Fills new columns from the values that were there before, and completes what older programs leave out.
void DB_Update_Spalten(const Ergaenzungen& neues);
