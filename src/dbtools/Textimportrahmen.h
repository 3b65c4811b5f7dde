#pragma once

#include "dbtools/Textimport.h"
#include "shell/Eingaberahmen.h"

/// Asks for a text file and how it is written.
class Textimportrahmen : public Dateirahmen {
    Q_OBJECT
public:
    using Befehl = std::function<void(const CVS_Datei&)>;

    Textimportrahmen();
    /// Begins with how such files are mostly written; `einlesen` reads the chosen one.
    void vorbereiten(const CVS_Datei& vorgabe, const Befehl& einlesen);

private:
    Dateiwahl datei_;
    ComboBox* cb_CVSTrenner;
    CheckBox *Chk_StringApo, *chk_CVSKopf;
    Befehl einlesen_;
};
