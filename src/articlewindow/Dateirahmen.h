#pragma once

#include "articlewindow/Befehlsrahmen.h"

#include <QTabBar>

/// Reads and writes corrections of a supplier's article numbers.
class FRM_Korrektur : public Dateirahmen {
    Q_OBJECT
public:
    explicit FRM_Korrektur(Artikelsicht& sicht);
    void vorbereiten();
    bool folgen() override { return sicht_.Lieferant() == Lieferant_; }

private:
    Artikelsicht& sicht_;
    Dateiwahl datei_;
    int Lieferant_ = 0;
};

/// Reads an article-set file.
class FRM_Hinterlegungsfile : public Dateirahmen {
    Q_OBJECT
public:
    FRM_Hinterlegungsfile();
    void vorbereiten() { datei_.leeren(); }

private:
    Dateiwahl datei_;
};

class FRM_XMLExport : public Dateirahmen {
    Q_OBJECT
public:
    explicit FRM_XMLExport(Artikelsicht& sicht);
    void vorbereiten();

private:
    Dateiwahl datei_;
    CheckBox *chk_XMLEKExport, *Chk_nurLeistungen;
};

/// Reads another office's price list, or what its product selector knows.
class FRM_XMLImport : public Dateirahmen {
    Q_OBJECT
public:
    explicit FRM_XMLImport(Artikelsicht& sicht);
    void vorbereiten();

private:
    void combo_Hersteller();

    QTabBar* TabStripImport;
    Dateiwahl datei_;
    Label* Hersteller_;
    ComboBox* cbArchivImport;
};
