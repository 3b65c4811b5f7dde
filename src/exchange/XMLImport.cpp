/*
 * Reads XML as a stream and keeps one record, a direct child of the root, in memory at a time. The
 * constructor goes as far as the root's start tag; each next() then lets lesen() turn one child
 * with all its descendants into a tree of XMLSatz, replacing the one before. Errors of the reader
 * are thrown by Fehler_melden() with path and line. pruefen() takes the same way through the whole
 * file just to count.
 */
#include "exchange/XMLImport.h"

#include "platform/files/Files.h"
#include "platform/text/Error.h"

#include <QIODevice>

// Searches from the back, so of several with the same name the last counts. The pointer leads into
// Teile: for a part of Satz() it is void after the following next().
const XMLSatz* XMLSatz::Teil(QStringView name) const {
    const auto teil =
        std::find_if(Teile.crbegin(), Teile.crend(), [&](const XMLSatz& satz) { return satz.Name == name; });
    return teil == Teile.crend() ? nullptr : &*teil;
}

QString XMLSatz::Wert(QStringView name) const {
    const XMLSatz* teil = Teil(name);
    return teil ? teil->Text : QString();
}

// The reader works on datei_, which is therefore declared before xml_: created earlier and
// destroyed later.
XMLImport::XMLImport(const QString& pfad) : pfad_(pfad), datei_(files::openToRead(pfad)), xml_(datei_.get()) {
    xml_.setEntityExpansionLimit(0); // a short file could name a long text of its own over and over
    if (!xml_.readNextStartElement())
        Fehler_melden();
    wurzel_ = {xml_.name().toString(), xml_.attributes(), {}, {}};
}

XMLImport::~XMLImport() = default;

void XMLImport::Fehler_melden() const {
    throw Error(QString("Die XML-Datei „%1“ kann nicht gelesen werden (Zeile %2): %3")
                    .arg(pfad_)
                    .arg(xml_.lineNumber())
                    .arg(xml_.errorString()));
}

// Between calls the reader stands on the start tag of the root or the end tag of the last record,
// so the next start tag is a sibling, never a part.
bool XMLImport::next() {
    if (xml_.atEnd())
        return false;
    if (xml_.readNextStartElement()) {
        satz_ = lesen(1);
        return true;
    }
    // Reads on behind the last record, so that a damaged end of the file is noticed, too.
    while (!xml_.atEnd())
        xml_.readNext();
    if (xml_.hasError())
        Fehler_melden();
    return false;
}

// Expects the reader on a start tag and leaves it on the matching end tag. The recursion uses up
// the end tags of the parts, so the first one seen here is its own. <A>x<B>y</B>z</A> gives A the
// text "xz" and one part B with "y".
XMLSatz XMLImport::lesen(int tiefe) {
    constexpr int tiefste = 100; // ours have six levels
    // raiseError() throws nothing itself; the check in the loop below does, before the recursion
    // goes deeper.
    if (tiefe > tiefste)
        xml_.raiseError("Die Elemente sind zu tief verschachtelt.");
    XMLSatz satz{xml_.name().toString(), xml_.attributes(), {}, {}};
    for (xml_.readNext(); !xml_.isEndElement(); xml_.readNext()) {
        // Without this the loop would never end: after an error readNext() brings no end tag any
        // more.
        if (xml_.hasError())
            Fehler_melden();
        if (xml_.isStartElement())
            satz.Teile << lesen(tiefe + 1);
        else if (xml_.isCharacters())
            satz.Text += xml_.text();
    }
    return satz;
}

XMLImport::Umfang XMLImport::pruefen(const QString& pfad) {
    XMLImport datei(pfad);
    Umfang umfang{datei.Wurzel()};
    while (datei.next())
        ++umfang.Saetze;
    return umfang;
}

std::optional<double> XML_Zahl(const QString& text, Range bereich) {
    // Points are separators of thousands only where there is a comma: "1.234,5" is 1234.5, but
    // "1.234" is 1.234. "1,2,3" becomes "1.2.3", which is no number.
    QString zahl = text.trimmed();
    if (zahl.contains(u','))
        zahl.remove(u'.').replace(u',', u'.');
    bool ok = false;
    const double wert = zahl.toDouble(&ok);
    bereich.whole = false; // other programs write fractions, too; they are rounded
    return ok && bereich.contains(wert) ? std::optional(wert) : std::nullopt;
}
