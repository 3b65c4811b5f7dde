#pragma once

#include "articlewindow/Artikelliste.h"
#include "shell/Modulfenster.h"

class FRM_Hinterlegungsfile;
class Konsistenzbaum;
class MemoBox;
class SidePane;
struct CVS_Datei;

/// What a system house does to the article master: checks and repairs it, lists its articles by an SQL
/// condition, reads in groups and parts lists.
class Frm_tabelle : public Modulfenster {
    Q_OBJECT
public:
    Frm_tabelle();

private:
    void Anzeigen_Artikeltabelle();
    using Einlesen = std::function<void(const CVS_Datei&)>;
    void Import_oeffnen(const QString& titel, const CVS_Datei& vorgabe, const Einlesen& einlesen);

    const Datenbankzugang datenbank_;
    Konsistenzbaum* SSTree1;
    MemoBox* tx_SQL;
    Grid* VSFlexGrid2;
    std::unique_ptr<Artikelliste> Tabelle_Artikel;
    SidePane* importleiste_;
    FRM_Hinterlegungsfile* importrahmen_;
    Einlesen einlesen_; ///< what the pane was opened for
};
