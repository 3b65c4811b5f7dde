#pragma once

#include "shell/Eingaberahmen.h"

/// Writes all that the selector knows into a file for another office.
class Wissensexport : public Dateirahmen {
    Q_OBJECT
public:
    Wissensexport();
    void vorbereiten() { datei_.leeren(); }

private:
    Dateiwahl datei_;
};
