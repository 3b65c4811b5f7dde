#pragma once

#include "articlewindow/Befehlsrahmen.h"

/// Computes prices of packages and services.
class FRM_Preisberechnung : public Befehlsrahmen {
    Q_OBJECT
public:
    explicit FRM_Preisberechnung(Artikelsicht& sicht);
    void vorbereiten();

private:
    void ausfuehren();

    CheckBox *Chk_LPFest, *chk_BerAnwenden;
    NumberBox* tx_LP_BerechnungsFaktor;
    Umfang umfang_;
};

/// What the next price calculation does with many articles.
class FRM_Kalkulationseigenschaften : public Befehlsrahmen {
    Q_OBJECT
public:
    explicit FRM_Kalkulationseigenschaften(Artikelsicht& sicht);
    void vorbereiten();

private:
    void ausfuehren();

    CheckBox *chk_Kalkeigenschaft_ek, *chk_Kalkeigenschaft_VK, *chk_Kalkeigenschaft_LP;
    ComboBox *Combo1, *Combo2;
    NumberBox* tx_LP_KalkFaktor;
    Umfang umfang_;
};

/// Brings a supplier's articles up to date.
class Frm_DNAktualisierung : public Befehlsrahmen {
    Q_OBJECT
public:
    explicit Frm_DNAktualisierung(Artikelsicht& sicht);
    void vorbereiten() { voreinstellen(umfang_); }

private:
    void ausfuehren();

    CheckBox *chk_DNRGR, *chk_DNKurztext, *Chk_DNNachberechnung;
    Label* Lb_kalkulation1;
    Umfang umfang_;
};
