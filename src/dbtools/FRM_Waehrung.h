#pragma once

#include "database/cl_Datenbank.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

/// Renames the database's currency or changes over to another one, and keeps the second currency that is
/// printed beside it.
class FRM_Waehrung : public Window {
    Q_OBJECT
public:
    FRM_Waehrung();

private:
    void aufbauen();
    void Beispiel_anzeigen();
    void Zweitwaehrung_anzeigen();
    void Zweitwaehrung_ergaenzen(); ///< none means the first one
    bool Basiswaehrung_angegeben();
    double Faktor() const; ///< an Error when none was typed
    void umbenennen();
    void speichern();
    void umstellen();

    const Datenbankzugang datenbank_;
    QString Basiswaehrung;
    TextBox *tx_Waehrung_db, *tx_ZweitwaehrungFaktor, *tx_Zweitwaehrung;
    Label* Lb_Beispiel;
};
