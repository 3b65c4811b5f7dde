#pragma once

#include "articles/Artikelliste.h"
#include "shell/Modulfenster.h"

class Konsistenzbaum;
class MemoBox;
class SidePane;
class Textimportrahmen;
struct CVS_Datei;

/// What a system house does to the article master: checks and repairs it, lists its articles by an SQL
/// condition, reads in groups and parts lists.
class Frm_tabelle : public Modulfenster {
    Q_OBJECT
public:
    Frm_tabelle();

private:
    void Anzeigen_Artikeltabelle();
    void Import_oeffnen(const QString& titel, const CVS_Datei& vorgabe,
                        const std::function<void(const CVS_Datei&)>& einlesen);

    const Datenbankzugang datenbank_;
    Konsistenzbaum* SSTree1;
    MemoBox* tx_SQL;
    Grid* VSFlexGrid2;
    std::unique_ptr<Artikelliste> Tabelle_Artikel;
    SidePane* importleiste_;
    Textimportrahmen* importrahmen_;
};
