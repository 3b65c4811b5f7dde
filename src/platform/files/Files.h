#pragma once

#include "platform/text/CodePages.h"

#include <QStringList>

#include <memory>

class QSaveFile;
class QFile;

/// Files and folders by path text (see Paths.h). What fails throws an Error that names the file.
namespace files {

bool fileExists(const QString& path);
bool folderExists(const QString& path);
void copy(const QString& from, const QString& to); ///< replaces `to`, with the same care as write()
/// A copy that nobody can read who cannot read the original: it takes the original's owner and access rights.
void backUp(const QString& from, const QString& to);
void move(const QString& from, const QString& to); ///< an Error when there is such a file already
void remove(const QString& path);                  ///< an Error when there is no such file
void makeFolder(const QString& path);              ///< with all folders above it
/// Names (without folder) of the files that match a pattern like "*.xml" in any letter case, sorted. Empty
/// when there is no such folder.
QStringList list(const QString& folder, const QString& pattern);
/// A new, empty file of its own in the user's temporary folder; its name begins with "$" and ends in ".tmp"
/// or the given suffix.
QString temporaryFile(const QString& suffix = {});

QByteArray readBytes(const QString& path);
QString read(const QString& path, text::CodePage page = text::CodePage::Windows1252);

/// Replaces the file whole or not at all: a neighbour is written, checked and renamed, and keeps the old
/// file's access rights and owner. On failure the old file stays. Of a link its target is replaced.
void writeBytes(const QString& path, const QByteArray& bytes);
void write(const QString& path, const QString& text, text::CodePage page = text::CodePage::Windows1252);

/// Lines end in CR LF or LF when read, the last may lack its end; a lone CR belongs to the line.
///
///     for (files::LineReader lines(path); lines.next();) use(lines.line());
class LineReader {
public:
    explicit LineReader(const QString& path, text::CodePage page = text::CodePage::Windows1252);
    ~LineReader();
    bool next();
    const QString& line() const { return line_; }

private:
    QString path_;
    std::unique_ptr<QFile> file_;
    text::CodePage page_;
    QByteArray block_;
    qsizetype at_ = 0; ///< in the block, where the next line begins
    QString line_;
};

/// Lines end in CR LF. The file appears under its name only with commit(), else nothing has happened.
class LineWriter {
public:
    explicit LineWriter(const QString& path, text::CodePage page = text::CodePage::Windows1252);
    ~LineWriter();
    void write(const QString& line);
    void commit();

private:
    QString path_;
    std::unique_ptr<QSaveFile> file_;
    text::CodePage page_;
};

} // namespace files
