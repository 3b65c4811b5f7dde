#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

/// Renames the database's currency or changes over to another one, and keeps the second currency that is
/// printed beside it.
class FRM_Waehrung : public Window {
    Q_OBJECT
public:
    FRM_Waehrung();

protected:
    void unloading() override;

private:
    void aufbauen();
    void Beispiel_anzeigen();
    void Zweitwaehrung_anzeigen();
    bool Basiswaehrung_angegeben();
    double Faktor() const; ///< an Error when none was typed
    void umbenennen();
    void speichern();
    void umstellen();

    QString Basiswaehrung;
    TextBox *tx_Waehrung_db, *tx_ZweitwaehrungFaktor, *tx_Zweitwaehrung;
    Label* Lb_Beispiel;
};
