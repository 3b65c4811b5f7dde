#pragma once

#include "articlewindow/Befehlsrahmen.h"

/// Computes prices of packages and services.
class FRM_Preisberechnung : public Mengenrahmen {
    Q_OBJECT
public:
    explicit FRM_Preisberechnung(Artikelsicht& sicht);
    void vorbereiten();
    /// The usual calculation is for all, whatever the user looks at meanwhile.
    bool folgen() override { return true; }

private:
    void ausfuehren();
    bool Listenpreise_gemeint(qsizetype anzahl) const;

    CheckBox *Chk_LPFest, *chk_BerAnwenden;
    NumberBox* tx_LP_BerechnungsFaktor;
};

/// What the next price calculation does with many articles.
class FRM_Kalkulationseigenschaften : public Mengenrahmen {
    Q_OBJECT
public:
    explicit FRM_Kalkulationseigenschaften(Artikelsicht& sicht);
    void vorbereiten();

private:
    void ausfuehren();

    CheckBox *chk_Kalkeigenschaft_ek, *chk_Kalkeigenschaft_VK, *chk_Kalkeigenschaft_LP;
    ComboBox *Combo1, *Combo2;
    NumberBox* tx_LP_KalkFaktor;
};

/// Brings a supplier's articles up to date.
class Frm_DNAktualisierung : public Mengenrahmen {
    Q_OBJECT
public:
    explicit Frm_DNAktualisierung(Artikelsicht& sicht);
    void vorbereiten();
    bool folgen() override;

private:
    void ausfuehren();

    CheckBox *chk_DNRGR, *chk_DNKurztext, *Chk_DNNachberechnung;
    Label* Lb_kalkulation1;
    int Lieferant_ = 0;
};
