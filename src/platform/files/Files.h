#pragma once

#include "platform/text/CodePages.h"

#include <QStringList>

#include <memory>

class QFile;
class QIODevice;
class QSaveFile;

/// Files and folders by path text (see Paths.h). What fails throws an Error that names the file.
namespace files {

bool fileExists(const QString& path);
bool folderExists(const QString& path);
void copy(const QString& from, const QString& to); ///< replaces `to`, with the same care as write()
/// A copy that nobody can read who cannot read the original: it takes the original's owner and access rights.
void backUp(const QString& from, const QString& to);
void move(const QString& from, const QString& to); ///< an Error when there is such a file already
/// The same for a finished file that takes the place of an older one, if there is one, at once.
void moveOver(const QString& from, const QString& to);
/// A new, empty file that nobody can read who cannot read the other one.
void createLike(const QString& model, const QString& path);
/// Gives a file the other one's owner and access rights.
void takeRights(const QString& model, const QString& path);
/// A second name, under which the file outlives what takes its place. Where the disk has no second names it
/// loses the first one.
void nameAlso(const QString& path, const QString& name);
void remove(const QString& path);     ///< an Error when there is no such file
void makeFolder(const QString& path); ///< with all folders above it
/// Names (without folder) of the files that match a pattern like "*.xml" in any letter case, sorted. Empty
/// when there is no such folder.
QStringList list(const QString& folder, const QString& pattern);
/// A name that no file beside this one has yet, with the time: "Rohr 2026-03-07 14.05.33.jpg".
QString datedPath(const QString& path);
inline constexpr char pathTime[] = "yyyy-MM-dd HH.mm.ss";
/// A new, empty file of its own in the user's temporary folder; its name begins with "$" and ends in ".tmp"
/// or the given suffix.
QString temporaryFile(const QString& suffix = {});

QByteArray readBytes(const QString& path);
QString read(const QString& path, text::CodePage page = text::CodePage::Windows1252);

/// Replaces the file whole or not at all: a neighbour is written, checked and renamed, and keeps the old
/// file's access rights and owner. On failure the old file stays. Of a link its target is replaced.
void writeBytes(const QString& path, const QByteArray& bytes);
void write(const QString& path, const QString& text, text::CodePage page = text::CodePage::Windows1252);

/// The open file, for readers that take it piece by piece.
std::unique_ptr<QIODevice> openToRead(const QString& path);

/// Writes piece by piece what is too large to be held whole. The file appears under its name only with
/// commit(), else nothing has happened. Files that belong together are flushed first, each: then all of them
/// fit on the disk.
class Writer {
public:
    explicit Writer(const QString& path);
    ~Writer();
    void write(const QByteArray& bytes);
    void flush();
    void commit();

private:
    QString path_;
    std::unique_ptr<QSaveFile> file_;
    bool flushed_ = false;
};

/// Lines end in CR LF or LF when read, the last may lack its end; a lone CR belongs to the line. The mark
/// with which old programs end a text is left out. UTF-8, as spreadsheets write it, is read as well as
/// Windows-1252.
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

/// The same for a text; lines end in CR LF.
class LineWriter {
public:
    explicit LineWriter(const QString& path, text::CodePage page = text::CodePage::Windows1252)
        : file_(path), page_(page) {}
    void write(const QString& line) { file_.write(text::encode(line, page_) + "\r\n"); }
    void commit() { file_.commit(); }

private:
    Writer file_;
    text::CodePage page_;
};

} // namespace files
