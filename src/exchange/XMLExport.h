#pragma once

#include "platform/data/Recordset.h"
#include "platform/files/Files.h"

/// Writes an exchange file row by row, so that files of any size need little memory:
///
///     XMLExport datei("C:\\Austausch\\Liste.XML", "Preisliste");
///     for (Recordset seiten(cn, "Select Pref as Abschnitt, Nametext as Header ..."); seiten.next();) {
///         datei.beginnen("Seite");
///         datei.Spalten(seiten, {.Attribute = {"Abschnitt"}});
///         datei.enden();
///     }
///     datei.speichern();
///
/// The file appears under its name only with speichern(); without it an older one stays. Of several that
/// belong together all are ended first, so that one that does not fit on the disk stops the others, too.
class XMLExport {
public:
    XMLExport(const QString& pfad, const QString& wurzel);

    void beginnen(const QString& element);
    void enden();
    void beenden();
    void speichern();

    /// What becomes of columns without a value.
    enum Leere {
        NullFehlt,  ///< Null is left out, an empty text is an empty element
        LeereFehlt, ///< both are left out
        LeereBleibt ///< both are empty elements
    };
    struct Auswahl {
        QStringList Attribute = {}; ///< columns written as attributes, in any letter case; never when Null
        Leere leere = NullFehlt;
        int von = 0;  ///< first column
        int bis = -1; ///< behind the last one; -1: all
    };
    /// The columns of the current row, each as an element with the name that the query gives it.
    void Spalten(const Recordset& zeile, const Auswahl& auswahl);
    void Spalten(const Recordset& zeile) { Spalten(zeile, Auswahl()); }

private:
    void Anfang_schliessen(); ///< of an element that gets contents
    void Text(QStringView text, bool im_Attribut = false);
    void weiterreichen();

    files::Writer datei_;
    QString puffer_;
    QStringList offene_;
    bool im_Anfang_ = false; ///< the last start tag still takes attributes
};
