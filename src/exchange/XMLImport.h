#pragma once

#include "platform/text/Numbers.h"

#include <QXmlStreamReader>

#include <memory>

/// An element of an exchange file with all that it holds.
struct XMLSatz {
    QString Name;
    QXmlStreamAttributes Attribute;
    QString Text; ///< of the element itself
    QList<XMLSatz> Teile;

    QString Attribut(const QString& name) const { return Attribute.value(name).toString(); }
    /// The last element of that name directly below; nullptr when there is none.
    const XMLSatz* Teil(QStringView name) const;
    /// Its text; "" when there is none.
    QString Wert(QStringView name) const;
};

/// Reads an exchange file record by record, so that files of any size need little memory:
///
///     XMLImport datei("C:\\Austausch\\Liste.XML");
///     if (datei.Wurzel().Name != "Preisliste") ...
///     while (datei.next())
///         use(datei.Satz().Wert(u"Header"));
///
/// A file that is missing or no well-formed XML is an Error, at the latest when next() comes to the place.
class XMLImport {
public:
    explicit XMLImport(const QString& pfad);
    ~XMLImport();

    /// The outermost element, without what it holds.
    const XMLSatz& Wurzel() const { return wurzel_; }
    bool next();
    const XMLSatz& Satz() const { return satz_; }

    /// Reads all of it once, before anything depends on it.
    struct Umfang {
        XMLSatz Wurzel;
        int Saetze = 0;
    };
    static Umfang pruefen(const QString& pfad);

private:
    XMLSatz lesen(int tiefe);
    void Fehler_melden() const;

    QString pfad_;
    std::unique_ptr<QIODevice> datei_;
    QXmlStreamReader xml_;
    XMLSatz wurzel_, satz_;
};

/// A number of an exchange file: "1.234,5" and "1234.5" are the same. Empty for what is none, or outside the
/// range.
std::optional<double> XML_Zahl(const QString& text, Range bereich);
