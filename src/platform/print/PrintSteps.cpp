#include "platform/print/PrintSteps.h"

#include "platform/forms/Twips.h"

#include <QBuffer>
#include <QPaintEngine>
#include <QPainter>

namespace {

template<class... Handlers>
struct Cases : Handlers... {
    using Handlers::operator()...;
};
template<class... Handlers>
Cases(Handlers...) -> Cases<Handlers...>;

QString colorText(QRgb color) {
    return qRgb(0, 0, 0) == color ? QString() : u' ' + QColor(color).name();
}
QString placeText(const QPointF& place) {
    return QString(" %1,%2").arg(qRound(place.x())).arg(qRound(place.y()));
}
QString boxText(const QRectF& box) {
    return placeText(box.topLeft()) + placeText(box.bottomRight());
}

struct PaperPainter {
    QPainter& painter;
    const PrintPictures& pictures;

    void operator()(const TextStep& step) const {
        painter.setPen(QColor(step.color));
        for (const QGlyphRun& run : step.glyphs)
            painter.drawGlyphRun(step.place, run);
    }
    void operator()(const LineStep& step) const {
        painter.setPen(step.pen);
        painter.drawLine(step.line);
    }
    void operator()(const RectangleStep& step) const {
        painter.setPen(step.pen);
        painter.setBrush(step.brush);
        painter.drawRect(step.rectangle);
    }
    void operator()(const PictureStep& step) const {
        painter.drawImage(step.rectangle, pictures.picture(step.picture));
    }
};

// The painter's unit is one pixel here; `page` leads from twips to pixels.
struct ScreenPainter {
    QPainter& painter;
    const PrintPictures& pictures;
    QTransform page;
    QHash<QRawFont, QRawFont>& fonts;

    double scale() const { return page.m11(); }
    QPoint pixel(const QPointF& twips) const { return page.map(twips).toPoint(); }

    QRawFont font(const QRawFont& recorded) const {
        auto found = fonts.find(recorded);
        if (found == fonts.end()) {
            QRawFont scaled = recorded;
            scaled.setPixelSize(recorded.pixelSize() * scale());
            found = fonts.insert(recorded, scaled);
        }
        return *found;
    }

    /// Whole pixels wide, and paler where the line is thinner than a pixel.
    QPen pen(const QPen& recorded) const {
        if (recorded.style() == Qt::NoPen)
            return recorded;
        const double width = recorded.widthF() * scale();
        QColor color = recorded.color();
        color.setAlphaF(color.alphaF() * qBound(0.45, width, 1.0));
        return QPen(color, qMax(1.0, std::round(width)), recorded.style(), Qt::FlatCap, Qt::MiterJoin);
    }

    void operator()(const TextStep& step) const {
        painter.setPen(QColor(step.color));
        const QPointF place = page.map(step.place);
        for (const QGlyphRun& run : step.glyphs) {
            QList<QPointF> positions = run.positions();
            for (QPointF& position : positions)
                position = place + position * scale();
            QGlyphRun scaled;
            scaled.setRawFont(font(run.rawFont()));
            scaled.setGlyphIndexes(run.glyphIndexes());
            scaled.setPositions(positions);
            painter.drawGlyphRun({}, scaled);
        }
    }
    void operator()(const LineStep& step) const {
        const bool straight = step.line.dx() == 0 || step.line.dy() == 0;
        painter.setRenderHint(QPainter::Antialiasing, !straight);
        painter.setPen(pen(step.pen));
        if (straight)
            painter.drawLine(pixel(step.line.p1()), pixel(step.line.p2()));
        else
            painter.drawLine(page.map(step.line));
    }
    void operator()(const RectangleStep& step) const {
        painter.setRenderHint(QPainter::Antialiasing, false);
        const QRect box(pixel(step.rectangle.topLeft()), pixel(step.rectangle.bottomRight()));
        painter.fillRect(box.adjusted(0, 0, -1, -1), step.brush);
        painter.setPen(pen(step.pen));
        painter.setBrush(Qt::NoBrush);
        painter.drawRect(box.adjusted(0, 0, -1, -1));
    }
    void operator()(const PictureStep& step) const { // at least a pixel: letterheads draw lines so
        const QRect box(pixel(step.rectangle.topLeft()), pixel(step.rectangle.bottomRight()));
        painter.drawImage(box, pictures.picture(step.picture, box.size()));
    }
};

} // namespace

PrintStep moved(PrintStep step, const QPointF& by) {
    std::visit(Cases{[&](TextStep& text) { text.place += by; },
                     [&](LineStep& line) { line.line.translate(by); },
                     [&](auto& box) { box.rectangle.translate(by); }},
               step);
    return step;
}

QString describe(const PrintStep& step) {
    return std::visit(
        Cases{[](const TextStep& text) {
                  const QRawFont font = text.glyphs.value(0).rawFont();
                  QString line = "text" + placeText(text.place - QPointF(0, font.ascent())) + " \""
                                 + text.text + "\" " + QString::number(font.pixelSize() / twipsPerPoint);
                  if (font.weight() >= QFont::DemiBold)
                      line += " bold";
                  if (font.style() != QFont::StyleNormal)
                      line += " italic";
                  return line + colorText(text.color);
              },
              [](const LineStep& line) {
                  return "line" + placeText(line.line.p1()) + placeText(line.line.p2())
                         + colorText(line.pen.color().rgb());
              },
              [](const RectangleStep& box) {
                  QString line = "rectangle" + boxText(box.rectangle);
                  if (box.pen.style() != Qt::NoPen)
                      line += " line" + colorText(box.pen.color().rgb());
                  if (box.brush.style() != Qt::NoBrush)
                      line += " filled" + colorText(box.brush.color().rgb());
                  return line;
              },
              [](const PictureStep& picture) { return "picture" + boxText(picture.rectangle); }},
        step);
}

void PrintPictures::clear() {
    pictures_.clear();
    compressed_ = bytes_ = 0;
    known_.clear();
    ready_.clear();
}

int PrintPictures::add(const QImage& picture, const QSizeF& printed) {
    constexpr double finest = 300 / 1440.0; // pixels per twip
    const QSize enough(qCeil(printed.width() * finest), qCeil(printed.height() * finest));
    constexpr double little = 1.5; // a picture hardly too fine would only lose
    const bool fine =
        picture.width() <= enough.width() * little && picture.height() <= enough.height() * little;
    const QSize size = fine ? picture.size() : picture.size().boundedTo(enough.expandedTo({1, 1}));
    const std::pair known(picture.cacheKey(), Size(size.width(), size.height()));
    auto number = known_.constFind(known);
    if (number == known_.constEnd())
        number = known_.insert(known, keep(picture, size));
    return *number;
}

int PrintPictures::keep(const QImage& picture, const QSize& size) {
    std::array<size_t, 2> key;
    for (size_t i = 0; i < key.size(); ++i)
        key[i] = qHashMulti(qHashBits(picture.constBits(), size_t(picture.sizeInBytes()), i + 1),
                            size.width(), size.height(), picture.width());
    for (int number = 0; number < pictures_.size(); ++number) {
        if (pictures_[number].key == key)
            return number;
    }
    QImage fitted = picture;
    if (size != picture.size())
        fitted = picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // Few colours or a transparent background make a drawing.
    pictures_.append({key, fitted, {}, picture.hasAlphaChannel() || picture.depth() <= 8});
    constexpr qsizetype many = 128 << 20;
    for (bytes_ += fitted.sizeInBytes(); bytes_ > many; ++compressed_) {
        bytes_ -= pictures_[compressed_].picture.sizeInBytes();
        compress(pictures_[compressed_]);
    }
    return int(pictures_.size()) - 1;
}

void PrintPictures::compress(Kept& kept) {
    QBuffer file(&kept.file);
    file.open(QIODevice::WriteOnly);
    kept.picture.save(&file, kept.drawing ? "PNG" : "JPG", kept.drawing ? -1 : 92);
    kept.picture = {};
}

QImage PrintPictures::picture(int number, const QSize& size) const {
    const Kept& kept = pictures_[number];
    if (size.isEmpty() && !kept.picture.isNull())
        return kept.picture;
    const std::pair<int, Size> key(number, {size.width(), size.height()});
    if (const QImage* ready = ready_.object(key))
        return *ready;
    QImage picture = kept.picture.isNull() ? QImage::fromData(kept.file) : kept.picture;
    if (!size.isEmpty() && size.width() <= picture.width() && size.height() <= picture.height())
        picture = picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    ready_.insert(key, new QImage(picture), int(picture.sizeInBytes() >> 10) + 1);
    return picture;
}

void StepPainter::paint(QPainter& painter, const QList<PrintStep>& steps,
                        const PrintPictures& pictures) const {
    painter.save();
    painter.setBrush(Qt::NoBrush);
    const QTransform toPoints = painter.worldTransform();
    if (painter.paintEngine()->type() == QPaintEngine::Raster && toPoints.type() <= QTransform::TxScale) {
        const double density = painter.device()->devicePixelRatioF();
        const QTransform toPixels = toPoints * QTransform::fromScale(density, density);
        if (toPixels.m11() != screenScale_)
            screenFonts_.clear();
        screenScale_ = toPixels.m11();
        painter.setWorldTransform(QTransform::fromScale(1 / density, 1 / density));
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        const ScreenPainter screen{painter, pictures, toPixels, screenFonts_};
        for (const PrintStep& step : steps)
            std::visit(screen, step);
    } else {
        const PaperPainter paper{painter, pictures};
        for (const PrintStep& step : steps)
            std::visit(paper, step);
    }
    painter.restore();
}
