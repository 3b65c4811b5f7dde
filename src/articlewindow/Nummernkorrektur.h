#pragma once

#include "articles/Artikelliste.h"
#include "articleupkeep/Artikelset.h"
#include "articleupkeep/Korrekturliste.h"
#include "articlewindow/AST_Allgemein_eigenschaft.h"

/// The commands above a supplier's articles that bring their numbers up to date. What they find, and what the
/// user types, stands in the list.
class Nummernkorrektur : public QWidget {
    Q_OBJECT
public:
    Nummernkorrektur(AST_Allgemein_eigenschaft* pane, Grid* grid);

    Korrekturliste Korrekturen;

    /// Works on that list until the next call; with nullptr there is none and the commands are hidden.
    void setListe(Artikelliste* liste, bool mit_Sortiment);
    /// The new number of the article in the current row.
    void korrigieren(const QString& KBN);
    QStringList gelistete_KBN() const;

Q_SIGNALS:
    void Nummer_gesucht(); ///< of the article in the current row, in the supplier's price database
    void geaendert();      ///< articles have other numbers now

private:
    void Korrekturen_anzeigen();
    void bearbeitet(int Row, int Col);
    void Datensatz_bearbeiten(int Row, int Col);

    int Status_ermitteln(); ///< the first row whose number the supplier no longer has
    void Pruefen();
    void Korrigieren();
    void Abgleichen();
    void Update_ausfuehren();
    QList<Setzeile> Setzeilen() const;

    Grid* grid_;
    QPointer<Artikelliste> liste_;
    QPushButton *Command1, *Command2, *Command3;
    QList<QPushButton*> CMD_Updfile;
};
