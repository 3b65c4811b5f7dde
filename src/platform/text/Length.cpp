#include "platform/text/Length.h"

#include <QTextBoundaryFinder>

QString text::cut(const QString& text, qsizetype length) {
    if (text.size() <= length)
        return text;
    QTextBoundaryFinder signs(QTextBoundaryFinder::Grapheme,
                              text.left(length + 2)); // a sign's parts have two
    signs.setPosition(length);
    return text.left(signs.isAtBoundary() ? length : signs.toPreviousBoundary());
}
