#include "catalogue/Bausteine.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/text/Error.h"
#include "shell/Attributtext.h"
#include "shell/Einstellungen.h"

static QString Vorlagendatei(const QString& name) {
    const QString eigene = files::join(files::join(einstellungen.Pfad_Ressourcen, "Templates"), name);
    return files::fileExists(eigene)
               ? eigene
               : files::join(files::join(einstellungen.Pfad_Preisliste, "Templates"), name);
}

QString Baustein_Datei(const Katalogelement& element) {
    const QString name = element.Datasource.trimmed();
    if (name.startsWith(u'_'))
        return Vorlagendatei(name);
    if (!name.isEmpty())
        for (const QString& ordner : {files::join(einstellungen.Pfad_Ressourcen, element.Name),
                                      files::join(einstellungen.Pfad_Preisliste, "Bausteine")})
            if (const QString datei = files::join(ordner, name); files::fileExists(datei))
                return datei;
    return Vorlagendatei(element.art == Katalogelement::Art::Bild ? "_Fehler.jpg" : "_Fehler.rtf");
}

QString Bausteine::formatiert(const QString& attributtext, double Schriftgrad) {
    if (const std::optional<QString> einfach = Attributtext_ohne_Format(attributtext))
        return *einfach;
    const std::pair key(attributtext, Schriftgrad);
    if (const QString* bekannt = Texte_.object(key))
        return *bekannt;
    RichText text = Attributtext_to_RTF(attributtext);
    text.select(0, text.length());
    if (text.fontSize() == RichText().fontSize())
        text.setFontSize(Schriftgrad);
    const QString fertig = text.rtf();
    Texte_.insert(key, new QString(fertig));
    return fertig;
}

QString Bausteine::Text(const Katalogelement& element, double Schriftgrad) {
    if (!element.Memo.isNull())
        return formatiert(element.Memo, Schriftgrad);
    const QString datei = Baustein_Datei(element);
    try {
        return files::nameOf(datei) == element.Datasource.trimmed() ? files::read(datei) : QString();
    } catch (const Error&) {
        return {}; // the rest of the page is shown all the same
    }
}

QImage Bausteine::Bild(const Katalogelement& element) {
    QString& bekannt = Dateien_[{element.Name, element.Datasource}];
    const QString datei = bekannt.isEmpty() ? Baustein_Datei(element) : bekannt;
    if (files::nameOf(datei) == element.Datasource) // a missing one may come
        bekannt = datei;
    return Bilder_.laden(datei, "Abbildung: ");
}
