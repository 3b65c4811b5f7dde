#pragma once

#include "articlewindow/Befehlsrahmen.h"

/// Changes properties of many articles at once.
class Frm_Eigenschaften : public Mengenrahmen {
    Q_OBJECT
public:
    explicit Frm_Eigenschaften(Artikelsicht& sicht);
    void vorbereiten();

private:
    void ausfuehren();

    CheckBox *Chk_F_Auslaufartikel, *Chk_E_Auslaufartikel, *Chk_F_Update, *Chk_E_Update, *Chk_F_ME,
        *Chk_F_Rabatt, *Chk_F_Lagergruppe;
    TextBox* Tx_MEneu;
    ComboBox *cb_E_Rabatt, *cb_E_Lagergruppe;
};

class FRM_Loeschen : public Mengenrahmen {
    Q_OBJECT
public:
    explicit FRM_Loeschen(Artikelsicht& sicht);
    void vorbereiten() { voreinstellen(); }
};
