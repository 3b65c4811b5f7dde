#pragma once

#include "catalogue/Katalogelement.h"
#include "layouts/Bilddateien.h"

/// Texts and pictures of catalogue pages. They lie in the folder of resources, sorted into one folder for
/// each element, or in that of the price list; names that begin with "_" belong to the template. A missing
/// picture is replaced by the template's "_Fehler.jpg", a missing text by none.
class Bausteine {
public:
    /// Plain when it has no formats, else RTF, as PrintDocument takes both. Stored texts are as large as the
    /// element's font, unless they change their size themselves.
    QString Text(const Katalogelement& element, double Schriftgrad);
    QImage Bild(const Katalogelement& element);

private:
    QString formatiert(const QString& attributtext, double Schriftgrad);

    Bilddateien Bilder_;
    QHash<std::pair<QString, QString>, QString> Dateien_;     ///< by Name and Datasource
    QCache<std::pair<QString, double>, QString> Texte_{2000}; ///< the same ones stand on many pages
};

/// The path of the file that shows an element's `Datasource`.
QString Baustein_Datei(const Katalogelement& element);
