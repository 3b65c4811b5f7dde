#include "exchange/XMLExport.h"

#include "platform/text/Error.h"

static constexpr qint64 Puffergroesse = 1 << 18;

/// Without the characters that XML forbids: one of them, and nobody could read the file again.
static QString erlaubt(QString text) {
    const auto verboten = [](const QChar& zeichen) {
        const char16_t c = zeichen.unicode();
        return (c < 0x20 && c != u'\t' && c != u'\n' && c != u'\r') || c >= 0xFFFE || zeichen.isSurrogate();
    };
    if (std::none_of(text.cbegin(), text.cend(), verboten))
        return text;
    QString rest;
    for (qsizetype i = 0; i < text.size(); ++i)
        if (!verboten(text[i]))
            rest += text[i];
        else if (text[i].isHighSurrogate() && i + 1 < text.size() && text[i + 1].isLowSurrogate()) {
            rest += text[i];
            rest += text[++i];
        }
    return rest;
}

XMLExport::XMLExport(const QString& pfad, const QString& wurzel) : datei_(pfad) {
    puffer_.open(QIODevice::WriteOnly);
    xml_.setDevice(&puffer_);
    xml_.writeStartElement(wurzel);
}

void XMLExport::beginnen(const QString& element) {
    xml_.writeStartElement(element);
}

void XMLExport::enden() {
    xml_.writeEndElement();
    if (puffer_.pos() >= Puffergroesse)
        weiterreichen();
}

void XMLExport::weiterreichen() {
    if (xml_.hasError())
        throw Error("Die Daten lassen sich nicht als XML schreiben.");
    datei_.write(puffer_.data());
    puffer_.buffer().clear();
    puffer_.seek(0);
}

void XMLExport::speichern() {
    xml_.writeEndElement();
    weiterreichen();
    datei_.commit();
}

void XMLExport::Text(const QString& text) {
    if (!text.contains(u'\r')) {
        xml_.writeCharacters(text);
        return;
    }
    // Readers take a bare CR LF for a LF.
    const QStringList teile = text.split(u'\r');
    for (qsizetype i = 0; i < teile.size(); ++i) {
        if (i > 0)
            xml_.writeEntityReference("#13");
        xml_.writeCharacters(teile[i]);
    }
}

void XMLExport::Spalten(const Recordset& zeile, const Auswahl& auswahl) {
    const QList<Field>& felder = zeile.fields();
    const int bis = auswahl.bis < 0 ? int(felder.size()) : auswahl.bis;
    QList<int> elemente;
    for (int i = auswahl.von; i < bis; ++i)
        if (!auswahl.Attribute.contains(felder[i].name, Qt::CaseInsensitive))
            elemente << i;
        else if (const Value wert = zeile[i]; !wert.isNull())
            xml_.writeAttribute(felder[i].name, erlaubt(wert.text()));
    for (const int i : std::as_const(elemente)) {
        const Value wert = zeile[i];
        if (!wert.isEmpty()) {
            xml_.writeStartElement(felder[i].name);
            Text(erlaubt(wert.text()));
            xml_.writeEndElement();
        } else if (auswahl.leere == LeereBleibt || (auswahl.leere == NullFehlt && !wert.isNull())) {
            xml_.writeEmptyElement(felder[i].name);
        }
    }
}
