#pragma once

#include "articles/Artikelauswahl.h"
#include "selector/Angebotsartikel.h"
#include "selector/Auswahlbedingung.h"
#include "shell/Modulfenster.h"

class FRM_AngebotsForm;
class Fragenbaum;
class Grid;
class QAction;
class QStackedWidget;
class Zubehoerbaum;
class cl_flexgrid;

/// The product selector: the clerk answers questions, sees which pages of the price list and which articles
/// remain, and takes one into the open document; or he chooses among the accessories of what is there.
///
///     auto* fenster = new FrageF(angebotsartikel);
///     on(fenster, &FrageF::Aufnehmen, this, [this](qint64 Artikel_id) { ... });
///     fenster->open();
class FrageF : public Modulfenster {
    Q_OBJECT
public:
    /// `artikel` are those of the document and must outlive the window. In the Zubehörmodus it shows nothing
    /// but accessories.
    explicit FrageF(Angebotsartikel& artikel, bool Zubehörmodus = false);
    ~FrageF() override;

    const bool Zubehörmodus;
    void Zubehör_zeigen() { umschalten(Zubehoer); } ///< of all articles of the document

Q_SIGNALS:
    void Aufnehmen(qint64 Artikel_id); ///< into the open document

private:
    enum Ansicht { Preisliste, Zubehoer, Reset }; ///< Reset: the price list, and no answers

    void aufbauen();
    QWidget* Artikelbereich();
    void Menue_anlegen();
    void verbinden();

    void umschalten(Ansicht ansicht);
    void Laden_Angebotspositionen();
    QList<TreeNode> Angebotsknoten() const;

    Auswahl Stand() const;
    void Anzeigen_Knotenartikel();
    void Laden_Artikelliste(const QString& bedingung, const Auswahl& auswahl);
    void Ausgeschlossene_kennzeichnen(const QString& uebrige);
    qint64 Artikel_in_Zeile(int zeile) const;
    qint64 gewaehlter_Artikel() const; ///< 0: none
    void Anzeigen_Positionsbereich();
    QString Anzahlhinweis(qint64 Artikel_id) const;
    QString Ersatzhinweis(qint64 Artikel_id) const;
    /// One that the document has already is asked for in any case.
    void Aufnahme(qint64 Artikel_id, bool fragen = true);

    Angebotsartikel& artikel_;
    std::unique_ptr<cl_flexgrid> Tabelle_Artikel_;

    QList<PictureButton*> CMD_Tree;
    QPushButton* Command2; ///< "Los"
    Artikelauswahl* baum_;
    Fragenbaum* Tree_Fragen = nullptr;
    QStackedWidget* liste_; ///< Artikel_Grid or Tree_zubehör
    Grid* Artikel_Grid;
    Zubehoerbaum* Tree_zubehoer;
    FRM_AngebotsForm* FRM_AngebotsForm_;
    qint64 gezeigter_Artikel_ = 0; ///< there, with its button "Aufnehmen"
    QAction *Details_anzeigen, *Ausgeschlossene_anzeigen;
};
