#pragma once

#include "articlewindow/Befehlsrahmen.h"

#include <QTabBar>

/// Reads and writes corrections of a supplier's article numbers.
class FRM_Korrektur : public Dateirahmen {
    Q_OBJECT
public:
    explicit FRM_Korrektur(Artikelsicht& sicht);
    void vorbereiten() { datei_.Datei->clear(); }

private:
    Dateiwahl datei_;
};

/// A text file of articles and how it is written.
struct CVS_Datei {
    QString Pfad = {};
    QString Trennzeichen = ";"; ///< as chosen: "Tab", "CR" or ";"
    bool Apostroph = false;     ///< texts stand in quotes
    bool Kopfzeile = true;
};

/// Reads an article-set file or, in other windows, other text files.
class FRM_Hinterlegungsfile : public Dateirahmen {
    Q_OBJECT
public:
    /// `mit_Attributen`: the user says how the file is written.
    FRM_Hinterlegungsfile(bool mit_Attributen, const std::function<void(const CVS_Datei&)>& einlesen);
    void vorbereiten(const CVS_Datei& vorgabe = {});

private:
    Dateiwahl datei_;
    ComboBox* cb_CVSTrenner;
    CheckBox *Chk_StringApo, *chk_CVSKopf;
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
