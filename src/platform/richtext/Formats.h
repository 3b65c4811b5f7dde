#pragma once

#include <QHash>
#include <QTextFormat>

#include <memory>
#include <optional>

// What the reader, the writer and the model agree on inside a QTextDocument.

struct RtfFont {
    QString name;
    int charset = 0;
    bool operator==(const RtfFont&) const = default;
};

/// The numbers that a piece of RTF uses for fonts and colours.
struct RtfTables {
    QHash<int, RtfFont> fonts;
    QList<std::optional<QRgb>> colors; ///< empty: automatic
};

/// A piece of RTF that is kept as it was read because the document cannot express it.
struct KeptRtf {
    QString rtf;
    std::shared_ptr<const RtfTables> tables;
};
using Kept = std::shared_ptr<const KeptRtf>;
Q_DECLARE_METATYPE(Kept)

enum FormatProperty {
    ObjectRtf = QTextFormat::UserProperty + 1, ///< characters: what the object character stands for
    RtfBefore,                                 ///< characters: invisible things in front, written once
    CellEnd,                                   ///< characters: a tab that ends a table cell
    RowRtf,                                    ///< paragraphs: they are table rows, defined by this
    CellAlignments,                            ///< of such a row: the alignment of each cell
    PreambleRtf,                               ///< root frame: page setup, headers, document properties
};

inline void setKept(QTextFormat& format, FormatProperty property, const Kept& piece) {
    format.setProperty(property, QVariant::fromValue(piece));
    // Documents find their formats by a hash that leaves out types like ours.
    format.setProperty(property + 0x100, int(reinterpret_cast<quintptr>(piece.get()) >> 4));
}
inline Kept kept(const QTextFormat& format, FormatProperty property) {
    return format.property(property).value<Kept>();
}

/// What text has when nothing else is said.
inline QTextCharFormat standardFormat() {
    QTextCharFormat format;
    format.setFontFamilies(QStringList{"Arial"});
    format.setFontPointSize(10);
    return format;
}

/// Where the first line begins. RTF counts tab stops from the margin, a QTextDocument from there.
inline double firstLineStart(const QTextBlockFormat& format) {
    return format.leftMargin() + format.textIndent();
}

inline QString fontNameOf(const QTextCharFormat& format) {
    const QStringList families = format.fontFamilies().toStringList();
    return families.isEmpty() ? QStringLiteral("Arial") : families.first();
}
inline double fontSizeOf(const QTextCharFormat& format) {
    return format.hasProperty(QTextFormat::FontPointSize) ? format.fontPointSize() : 10;
}
inline bool isBold(const QTextCharFormat& format) {
    return format.fontWeight() >= QFont::DemiBold;
}
inline QRgb colorOf(const QTextCharFormat& format) {
    return format.foreground().style() == Qt::NoBrush ? qRgb(0, 0, 0) : format.foreground().color().rgb();
}
