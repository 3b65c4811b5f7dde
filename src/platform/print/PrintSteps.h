#pragma once

#include <QCache>
#include <QGlyphRun>
#include <QPen>
#include <QRawFont>

#include <variant>

class QPainter;

// What a recorded page consists of. Places and sizes are twips.

/// Text of one format on one line, as glyphs at their places: nobody lays it out again.
struct TextStep {
    QPointF place; ///< the left end of its base line
    QString text;
    QRgb color;
    QList<QGlyphRun> glyphs; ///< positions from `place` on
};
struct LineStep {
    QLineF line;
    QPen pen;
};
struct RectangleStep {
    QRectF rectangle;
    QPen pen;
    QBrush brush;
};
struct PictureStep {
    QRectF rectangle;
    int picture; ///< a number of PrintPictures
};
using PrintStep = std::variant<TextStep, LineStep, RectangleStep, PictureStep>;
Q_DECLARE_TYPEINFO(PrintStep, Q_RELOCATABLE_TYPE); // pages grow without copying them

PrintStep moved(PrintStep step, const QPointF& by);
QString describe(const PrintStep& step);

/// The pictures of a document. Each is kept once and not much finer than print can show. When there are many,
/// the oldest become compressed files, so that a catalogue of hundreds of pages stays small.
class PrintPictures {
public:
    void clear();
    int add(const QImage& picture, const QSizeF& printed);
    /// At its kept size or, for the screen, smoothly brought to a smaller one. Larger ones are left to the
    /// painter, which draws only the part that is in view.
    QImage picture(int number, const QSize& size = {}) const;

private:
    struct Kept {
        std::array<size_t, 2> key;
        QImage picture;       ///< or
        QByteArray file = {}; ///< what became of it
        bool drawing = false; ///< which JPEG would blur
    };
    using Size = std::pair<int, int>;
    int keep(const QImage& picture, const QSize& size);
    static void compress(Kept& kept);

    QList<Kept> pictures_;
    qsizetype compressed_ = 0; ///< so many of them
    qsizetype bytes_ = 0;      ///< of the others
    /// Numbers by QImage::cacheKey(), which costs no look at the picture.
    QHash<std::pair<qint64, Size>, int> known_;
    mutable QCache<std::pair<int, Size>, QImage> ready_{64 << 10}; // KiB
};

/// Draws steps on a painter whose unit is the twip: true to the twip on paper; on the screen lines and
/// letters keep their places but are fitted to its pixels.
class StepPainter {
public:
    void paint(QPainter& painter, const QList<PrintStep>& steps, const PrintPictures& pictures) const;

private:
    mutable QHash<QRawFont, QRawFont> screenFonts_; ///< the fonts of text steps, at screenScale_
    mutable double screenScale_ = 0;
};
