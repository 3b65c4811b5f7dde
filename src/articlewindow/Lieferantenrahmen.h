#pragma once

#include "articlewindow/Befehlsrahmen.h"
#include "gridframe/cGridTabelle.h"

/// Enters a supplier and says where the price data of that supplier are.
class FRM_Lieferantneu : public Befehlsrahmen {
    Q_OBJECT
public:
    explicit FRM_Lieferantneu(Artikelsicht& sicht);
    void vorbereiten();

private:
    void Datenbank_suchen();
    void Datenbank_testen();
    void speichern();

    TextBox *tx_LiefersortimentNeu, *tx_DatenbestandNeu, *tx_LieferNrNeu, *tx_DnDatenbankNeu;
    NumberBox* tx_DNLieferantVKFaktor;
    Label* lb_DNTest;
    Grid* VSFlexGrid1; ///< discount groups of the price data that were tested
};

/// Warns before a supplier is deleted with all articles.
class FRM_LoeschenLieferant : public Befehlsrahmen {
    Q_OBJECT
public:
    explicit FRM_LoeschenLieferant(Artikelsicht& sicht);
    void vorbereiten(int Lieferant);
    bool folgen() override { return sicht_.markierter_Lieferant() == Lieferant_; }

private:
    Label* lb_LieferantClear;
    int Lieferant_ = 0;
};

/// The discount groups of the supplier whose articles are listed.
class FRM_Rabatte : public Befehlsrahmen, private GridListener {
    Q_OBJECT
public:
    /// `berechnen` computes prices with the new discounts.
    FRM_Rabatte(Artikelsicht& sicht, const std::function<void()>& berechnen);
    void vorbereiten();
    bool folgen() override { return sicht_.Lieferant() == Lieferant_; }

private:
    void gladen_Rabattgruppen();
    void Faktor_speichern();
    void validate(GridEdit& edit) override;

    Label* lb_LieferantNummer;
    NumberBox* tx_DNAufnahmeFaktor;
    QPushButton* CMD_RGRStandard;
    Grid* VSFlexGrid3;
    std::unique_ptr<cGridTabelle> Tabelle_RGR;
    int Lieferant_ = 0;
    double Faktor_ = 1; ///< as it was read or stored
};
