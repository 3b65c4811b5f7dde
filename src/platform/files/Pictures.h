#pragma once

#include <QImage>

namespace files {

/// A picture file by path text (see Paths.h); a larger one than any page can show is made smaller. Null when
/// there is no plain file or none that holds a picture.
QImage readPicture(const QString& path);

} // namespace files
