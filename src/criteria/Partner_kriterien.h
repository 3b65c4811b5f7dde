#pragma once

#include "criteria/Kriterienliste.h"
#include "shell/Modulfenster.h"

class Artikelzuordnung;
class Kriterienrahmen;

/// "Kriterien und allgemeine Daten": the office's own lists, edited in place; and, in its other mode, many
/// articles that get one value of a list at once.
class Partner_kriterien : public Modulfenster {
    Q_OBJECT
public:
    Partner_kriterien();
    ~Partner_kriterien() override;

protected:
    void activated() override;
    Closing mayClose() override { return Rahmen_schliessen() ? Closing::Close : Closing::Stay; }

private:
    void aufbauen();
    void Laden_Kriterienbaum();
    void zuordnen(bool an); ///< between the two modes

    void Knoten_gewaehlt(const TreeNode& node);
    void Anzeigen_Kriterientabelle(const Kriterium& kriterium);
    bool Rahmen_schliessen(); ///< false when the user goes on in it
    void Eingabe_oeffnen(bool neu);
    void zur_leeren_Zelle();
    void Loeschen();
    void auffrischen();
    void Zuweisen_Artikel();
    void Anzeigen_Anzahl();

    const Datenbankzugang datenbank_;
    bool zuordnend_ = false;
    std::unique_ptr<Kriterienliste> Kriterium_Tabelle;
    QHash<QString, Kriterienrahmen*> rahmen_; ///< by the key of their criterion
    QString zuvor_;                           ///< id of the row that was marked when a frame came
    QString neuer_;                           ///< id of the entry just stored, until the user leaves its row
    bool war_leer_ = false;                   ///< the current cell, when the user came there

    Tree* tree_left;
    Grid* fgrid;
    Artikelzuordnung* Pic_main2;
    FloatingPanel* Pic_rand;
    PictureButton *cmd_Zuweisen, *cmd_Neu, *cmd_Aendern, *cmd_Kriterien, *cmd_Zuordnung;
};
