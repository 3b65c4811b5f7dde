/*
 * Builds XML text in a buffer and passes it on to the file as UTF-8 piece by piece. offene_ is the
 * stack of elements not yet ended: beginnen() pushes a name and enden() pops it, so end tags match
 * by themselves. A start tag stays without its ">" until contents or the end follow, which
 * im_Anfang_ remembers. speichern() ends what is still open, empties the buffer and only then
 * commits the file.
 */
#include "exchange/XMLExport.h"

#include "shell/Betrag.h"

// Written by hand: Qt's writer takes a third of the time that an article master needs.

static constexpr qsizetype Puffergroesse = 1 << 18; // characters

XMLExport::XMLExport(const QString& pfad, const QString& wurzel) : datei_(pfad) {
    beginnen(wurzel);
}

// Does nothing when the tag is closed already, so it may be called before any contents.
void XMLExport::Anfang_schliessen() {
    if (std::exchange(im_Anfang_, false))
        puffer_ += u'>';
}

void XMLExport::beginnen(const QString& element) {
    Anfang_schliessen();
    puffer_ += u'<';
    puffer_ += element;
    offene_ << element;
    im_Anfang_ = true;
}

// Needs an open element: takeLast() must not meet an empty list.
void XMLExport::enden() {
    const QString element = offene_.takeLast();
    // Still in the start tag means no contents came, so "<Seite" becomes "<Seite/>" and not
    // "<Seite></Seite>".
    if (std::exchange(im_Anfang_, false)) {
        puffer_ += u"/>";
    } else {
        puffer_ += u"</";
        puffer_ += element;
        puffer_ += u'>';
    }
    // Checked only behind an end tag, so a piece never stops between the two halves of a surrogate
    // pair, which toUtf8() could not convert singly.
    if (puffer_.size() >= Puffergroesse)
        weiterreichen();
}

void XMLExport::weiterreichen() {
    datei_.write(puffer_.toUtf8());
    // resize(0) keeps the memory for the next piece; clear() would give it back.
    puffer_.resize(0);
}

// A second call finds no open element and an empty buffer, so speichern() may follow an earlier
// beenden().
void XMLExport::beenden() {
    while (!offene_.isEmpty())
        enden();
    weiterreichen();
    datei_.flush();
}

void XMLExport::speichern() {
    beenden();
    datei_.commit();
}

/// Without the characters that XML forbids: one of them, and nobody could read the file again.
void XMLExport::Text(QStringView text, bool im_Attribut) {
    // Control characters and all from the surrogates upwards count as unusual too, so that the
    // loop below decides on them.
    const auto gewoehnlich = [](QChar c) {
        return c >= u' ' && c < QChar(0xD800) && c != u'<' && c != u'>' && c != u'&' && c != u'"';
    };
    if (std::all_of(text.begin(), text.end(), gewoehnlich)) {
        puffer_ += text;
        return;
    }
    // Whatever no branch takes is dropped: control characters, half surrogate pairs, U+FFFE and
    // U+FFFF. "a<", U+0001 and "b" become "a&lt;b". A whole pair is copied at once, and i++ skips
    // its second half.
    for (qsizetype i = 0; i < text.size(); ++i) {
        const char16_t c = text[i].unicode();
        if (c == u'<')
            puffer_ += u"&lt;";
        else if (c == u'>')
            puffer_ += u"&gt;";
        else if (c == u'&')
            puffer_ += u"&amp;";
        else if (c == u'"')
            puffer_ += u"&quot;";
        else if (c == u'\r' || (im_Attribut && (c == u'\n' || c == u'\t'))) // readers would change a bare one
            puffer_ += QString("&#%1;").arg(int(c)); // newer versions of Qt write a char16_t itself
        else if (text[i].isHighSurrogate() && i + 1 < text.size() && text[i + 1].isLowSurrogate())
            puffer_ += text.mid(i++, 2);
        else if ((c >= 0x20 || c == u'\n' || c == u'\t') && c < 0xFFFE && !text[i].isSurrogate())
            puffer_ += text[i];
    }
}

// When columns become attributes, beginnen() must come directly before this: they are appended to
// the start tag that is still open.
void XMLExport::Spalten(const Recordset& zeile, const Auswahl& auswahl) {
    const QList<Field>& felder = zeile.fields();
    // bis itself is not written: von = 1 and bis = 3 give columns 1 and 2.
    const int bis = auswahl.bis < 0 ? int(felder.size()) : auswahl.bis;
    const auto Wert = [&](int i) { // amounts are whole cents, whatever older versions have stored
        const Field& feld = felder[i];
        const bool betrag =
            feld.type == FieldType::Money || (feld.type == FieldType::Decimal && feld.scale == 0);
        return betrag && !zeile[i].isNull() ? Value(Artikelpreis(zeile[i])) : zeile[i];
    };
    const auto ist_Attribut = [&](int i) {
        return auswahl.Attribute.contains(felder[i].name, Qt::CaseInsensitive);
    };
    // Attributes need a pass of their own before the elements, because the first beginnen() below
    // closes the start tag. An empty text that is not Null is written as Name="".
    for (int i = auswahl.von; i < bis; ++i)
        if (const Value wert = ist_Attribut(i) ? Wert(i) : Value(); !wert.isNull()) {
            puffer_ += u' ' + felder[i].name + "=\"";
            Text(wert.text(), true);
            puffer_ += u'"';
        }
    for (int i = auswahl.von; i < bis; ++i) {
        if (ist_Attribut(i))
            continue;
        const Value wert = Wert(i);
        if (wert.isEmpty()
            && !(auswahl.leere == LeereBleibt || (auswahl.leere == NullFehlt && !wert.isNull())))
            continue;
        beginnen(felder[i].name);
        // Without a text the start tag stays open, and enden() makes it "<Name/>".
        if (!wert.isEmpty()) {
            Anfang_schliessen();
            Text(wert.text());
        }
        enden();
    }
}
