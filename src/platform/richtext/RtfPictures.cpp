#include "platform/richtext/RtfPictures.h"

#include "platform/forms/Twips.h"
#include "platform/richtext/RtfTokens.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QtEndian>

namespace {

struct Picture {
    enum Kind { Unknown, Png, Jpeg, Bitmap, Metafile } kind = Unknown;
    QByteArray data;
    QSizeF size; ///< twips; empty when not told
};

template<class Number>
Number numberAt(QByteArrayView data, qsizetype place) {
    return place >= 0 && place + qsizetype(sizeof(Number)) <= data.size()
               ? qFromLittleEndian<Number>(data.data() + place)
               : Number(0);
}

/// Reads on behind \pict up to the end of its group.
Picture readPicture(RtfTokens& tokens) {
    Picture picture;
    QByteArray hex;
    QSizeF scale(100, 100);
    for (RtfToken token = tokens.next(); token.kind != RtfToken::End && token.kind != RtfToken::Close;
         token = tokens.next()) {
        if (token.kind == RtfToken::Open)
            tokens.leaveGroup();
        else if (token.kind == RtfToken::Text)
            hex += token.bytes();
        else if (token.kind == RtfToken::Binary)
            picture.data += token.bytes();
        else if (token.text == u"pngblip")
            picture.kind = Picture::Png;
        else if (token.text == u"jpegblip")
            picture.kind = Picture::Jpeg;
        else if (token.text == u"dibitmap")
            picture.kind = Picture::Bitmap;
        else if (token.text == u"wmetafile")
            picture.kind = Picture::Metafile;
        else if (token.text == u"picwgoal")
            picture.size.setWidth(token.number);
        else if (token.text == u"pichgoal")
            picture.size.setHeight(token.number);
        else if (token.text == u"picscalex")
            scale.setWidth(token.number);
        else if (token.text == u"picscaley")
            scale.setHeight(token.number);
    }
    picture.data += QByteArray::fromHex(hex);
    if (!scale.isEmpty())
        picture.size = {picture.size.width() * scale.width() / 100,
                        picture.size.height() * scale.height() / 100};
    return picture;
}

/// A bitmap as metafiles and \dibitmap hold it, as a file.
QByteArray bitmapFile(QByteArrayView bitmap) {
    const quint32 header = numberAt<quint32>(bitmap, 0);
    if (header < 40 || header > 124)
        return {};
    const quint16 depth = numberAt<quint16>(bitmap, 14);
    const quint32 compression = numberAt<quint32>(bitmap, 16);
    quint32 colors = numberAt<quint32>(bitmap, 32);
    if (colors == 0 && depth <= 8)
        colors = 1U << depth;
    const quint32 masks = header == 40 && compression == 3 ? 12 : 0;
    const auto number = [](quint32 value) {
        QByteArray bytes(4, '\0');
        qToLittleEndian(value, bytes.data());
        return bytes;
    };
    return "BM" + number(quint32(14 + bitmap.size())) + number(0)
           + number(14 + header + masks + qMin(colors, 256U) * 4) + bitmap.toByteArray();
}

/// Many writers wrap a bitmap into a metafile of one drawing step; returns that bitmap.
QByteArray bitmapInMetafile(QByteArrayView file) {
    constexpr int stretchDib = 0x0F43, dibStretchBlt = 0x0B41, dibBitBlt = 0x0940, setDib = 0x0D33;
    qsizetype place = numberAt<quint32>(file, 0) == 0x9AC6CDD7 ? 22 + 18 : 18;
    while (place + 6 <= file.size()) {
        const qsizetype length = qsizetype(numberAt<quint32>(file, place)) * 2;
        const int step = numberAt<quint16>(file, place + 4);
        const int before = step == stretchDib      ? 28
                           : step == dibStretchBlt ? 26
                           : step == dibBitBlt     ? 22
                           : step == setDib        ? 24
                                                   : 0;
        if (length < 6)
            break;
        if (before > 0 && length > before && place + before < file.size())
            return bitmapFile(file.sliced(place + before, qMin(length, file.size() - place) - before));
        place += length;
    }
    return {};
}

QSize sizeOf(QByteArray& file) {
    QBuffer buffer(&file);
    return QImageReader(&buffer).size();
}

/// The data itself is the name, so that every copy of the document can show it and nothing is fetched.
QString dataName(const char* kind, const QByteArray& file) {
    return "data:image/" + QByteArray(kind) + ";base64," + file.toBase64();
}

/// Broken texts can ask for thousands, each of another size: they share a few frames, which are stretched.
QString emptyFrame(const QSizeF& size) {
    const auto rounded = [](double length) {
        return int(qNextPowerOfTwo(quint32(qBound(7., length, 500.))));
    };
    static std::map<std::pair<int, int>, QString> frames;
    QString& frame = frames[{rounded(size.width()), rounded(size.height())}];
    if (!frame.isEmpty())
        return frame;
    QImage image(rounded(size.width()), rounded(size.height()), QImage::Format_ARGB32);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setPen(QPen(QColor(0xB0, 0xB0, 0xB0), 1, Qt::DashLine));
    painter.drawRect(image.rect().adjusted(0, 0, -1, -1));
    painter.end();
    QByteArray file;
    QBuffer buffer(&file);
    image.save(&buffer, "PNG");
    return frame = dataName("png", file);
}

bool findPicture(RtfTokens& tokens) {
    for (RtfToken token = tokens.next(); token.kind != RtfToken::End; token = tokens.next()) {
        if (token.kind == RtfToken::Word && token.text == u"pict")
            return true;
    }
    return false;
}

} // namespace

bool holdsPicture(QStringView rtf) {
    RtfTokens tokens(rtf);
    return findPicture(tokens);
}

QTextImageFormat showRtfPicture(QStringView rtf) {
    RtfTokens tokens(rtf);
    const Picture picture = findPicture(tokens) ? readPicture(tokens) : Picture();
    QByteArray file;
    if (picture.kind == Picture::Png || picture.kind == Picture::Jpeg)
        file = picture.data;
    else if (picture.kind == Picture::Bitmap)
        file = bitmapFile(picture.data);
    else if (picture.kind == Picture::Metafile)
        file = bitmapInMetafile(picture.data);
    const QSize pixels = sizeOf(file);

    QSizeF size = picture.size / twipsPerPixel;
    if (size.isEmpty())
        size = pixels.isEmpty() ? QSizeF(64, 48) : QSizeF(pixels);
    size = size.boundedTo({2112, 2112}); // 22 inches

    QTextImageFormat format;
    format.setName(pixels.isEmpty() ? emptyFrame(size)
                                    : dataName(picture.kind == Picture::Jpeg ? "jpeg" : "png", file));
    format.setWidth(size.width());
    format.setHeight(size.height());
    return format;
}
