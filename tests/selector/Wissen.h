#pragma once

#include "WorkingOffice.h"

/// A small price list and what the selector knows of it: articles A (1) to G (7), pages "eins" (C and D),
/// "zwei" (C) and "leer".
///
/// Question 1 excludes A with the value 11. Question 2 asks for a feature: B has 21, C has 22, D both. Value
/// 31 of question 3 excludes the page "eins". E and F are alternatives, F and G only a group. G makes A
/// needless.
inline void Wissen() {
    const auto add = [](const char* tabelle, const char* spalten, std::initializer_list<const char*> zeilen) {
        for (const char* zeile : zeilen)
            WorkingOffice::run(QString("Insert into %1 (%2) values (%3)").arg(tabelle, spalten, zeile));
    };
    add("Artikel", "Matchcode,Kurztext,Stufe",
        {"'A','Ahorn',102", "'B','Birke',102", "'C','Chinesische Eiche',102", "'D','Douglasie',102",
         "'E','Esche',102", "'F','Fichte',102", "'G','Ginkgo',102"});
    add("adp_Struktur", "Reg,Kapitel,Seite,Nametext",
        {"'01',1,1,'eins'", "'01',1,2,'zwei'", "'01',1,3,'leer'"});
    add("adp_S_Item", "Struktur_ID,Item_ID", {"1,3", "1,4", "2,3"});
    add("AST_Frage_A", "Frage_id,Value_id,Artikel_id", {"1,11,1"});
    add("AST_Merkmal_A", "Frage_id,Value_id,Artikel_id", {"2,21,2", "2,22,3", "2,22,4", "2,21,4"});
    add("AST_Frage_Struktur", "Frage_id,Value_id,Struktur_id", {"3,31,1"});
    add("AST_Alternativgruppe", "Gruppenname,alternativ", {"'Bäume',1", "'Hölzer',0"});
    add("AST_Alternativgruppe_A", "Gruppe_id,Artikel_n_id", {"1,5", "1,6", "2,6", "2,7"});
    add("AST_Leistung_A", "Artikel_id,Artikel_n_id", {"7,1"});
}
