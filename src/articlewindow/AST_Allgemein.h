#pragma once

#include "articles/Artikelsuche.h"
#include "articles/Datanorm.h"
#include "articles/Datanorm_eigenschaft.h"
#include "articlewindow/Artikeldetails.h"
#include "articlewindow/Artikelnavigation.h"
#include "articlewindow/Nummernkorrektur.h"
#include "shell/Modulfenster.h"

class QStackedWidget;

/// The article master: finds articles by tree or search, lists them to be edited, shows what they consist of,
/// and is the place from which they and their suppliers are kept.
class AST_Allgemein : public Modulfenster, private Artikelsicht {
    Q_OBJECT
public:
    AST_Allgemein();

protected:
    Closing mayClose() override;

private:
    void aufbauen();
    void Kopf_aufbauen();
    void Rand_aufbauen();
    void Inhalt_aufbauen();
    void Befehle_verbinden();
    void Befehle_anbieten();

    // What is listed
    void Ordnung_waehlen(Artikelnavigation::Ordnung ordnung);
    void Liste_leeren();
    void Filtern_Knoten(const TreeNode& node);
    void suchen();
    /// `Knoten`: whose list it is; "" for articles that were looked for.
    bool Laden_Artikelgrid(const Listenwahl& wahl, const QString& Knoten);
    void Hinweis_zeigen();
    DraggedText Markierte() const; ///< or the current one, to be dragged elsewhere
    void Zeile_gewechselt();
    void Listentaste(QKeyEvent* event);
    void Seitenartikel_entfernen();
    void Details_zeigen(Artikeldetails::Ansicht ansicht);

    // Suppliers
    void Lieferant_setzen(const TreeNode& knoten);
    void Sortiment_zeigen(Datanorm_eigenschaft::Zweck zweck);

    // For the command pane
    QList<qint64> Artikel_ids(bool alle) const override;
    qint64 aktueller_Artikel() const override;
    int Stufe() const override;
    int Lieferant() const override { return Artikel_ ? Artikel_->Wahl.Lieferant : 0; }
    int markierter_Lieferant() const override {
        return Lieferanten_ ? Lieferanten_->aktueller_Lieferant() : 0;
    }
    QString Knoten() const override { return navigation_->gewaehlter_Knoten().key; }
    QString Gruppierung() const override {
        return navigation_->gezeigt() == Artikelnavigation::nach_Gruppen ? navigation_->Gruppierung()
                                                                         : QString();
    }
    Korrekturliste& Korrekturen() override { return korrektur_->Korrekturen; }
    void melden(const QString& text) override;
    void Liste_neu_laden(qint64 Artikel_id = 0, qint64 Kopie_von = 0) override;
    void Lieferanten_neu_laden() override;
    void Baum_neu_laden(const QStringList& pfad) override;

    const Datenbankzugang datenbank_;
    AST_Allgemein_eigenschaft* pane_;
    Datanorm_eigenschaft* DNpane_;
    Artikelnavigation* navigation_;
    Artikelsuche* frm_suche;
    Nummernkorrektur* korrektur_;
    Artikeldetails* details_;

    // By their numbers, from 1 or 0 as the captions count
    std::array<PictureButton*, 3> cmd1{}, cmd2{};
    std::array<PictureButton*, 4> cmd3{}, cmd4{};
    std::array<PictureButton*, 7> cmd5{};
    std::array<PictureButton*, 5> cmd6{};
    QList<std::pair<PictureButton*, std::function<bool()>>> angebote_; ///< when each command can run
    CheckBox* Chk_Test;
    QWidget* frm_dn_datenbank;
    PictureButton* Pic_dn_Datenbank;
    Label *lb_dn_SQL, *lb_Dn_Datenbank, *lb_Lieferant;
    QStackedWidget* blaetter_; ///< an empty sheet until something is listed
    Grid* VSFlexGrid1;

    std::unique_ptr<Artikelliste> Artikel_; ///< what VSFlexGrid1 shows: one of the two
    std::unique_ptr<Lieferantenliste> Lieferanten_;
    QString Filterknoten_; ///< whose list that is; "": articles that were looked for
    QString Lieferantname_;
    bool Text_gewuenscht_ = false;            ///< by the last command: what is typed now belongs there
    Sortiment Sortiment_ = Sortiment::Keines; ///< of the supplier whose articles are listed
};
