#pragma once

#include <QTextImageFormat>

/// The first picture in a piece of RTF, ready to be shown: PNG, JPEG, bitmaps, and metafiles that hold one
/// bitmap. Others, and pieces without any, are shown as an empty frame of their size.
QTextImageFormat showRtfPicture(QStringView rtf);
bool holdsPicture(QStringView rtf);
