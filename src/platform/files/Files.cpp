/*
 * Reads, writes, copies and renames files, and turns failures into an Error that names the path as
 * the caller gave it, while the work itself is done on real(path). New contents go through
 * openToReplace(), put() and replace() in this order, so the old file stays whole until the new
 * one is complete. Writer spreads these steps over several calls, and LineReader hands out a text
 * line by line from blocks.
 */
#include "platform/files/Files.h"

#include "platform/files/Paths.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"

#include <QDir>
#include <QSaveFile>
#include <QTemporaryFile>

#include <cerrno>
#include <cstdio>
#include <sys/stat.h>
#include <unistd.h>

namespace files {

namespace {

// One megabyte, 1,048,576 bytes, is the most that a copy or a LineReader asks for in one read.
constexpr qint64 blockSize = 1 << 20;

[[noreturn]] void fail(const QString& path, const char* what, const QString& why = {}) {
    // Both values go in at one pass, so a path that itself contains "%2" stays as it is.
    QString text = QString("„%1“ %2").arg(path, what);
    throw Error(why.isEmpty() ? text + u'.' : text + ": " + why);
}

void openToRead(QFile& file, const QString& path) {
    // Asked first, so that a missing file, a folder or an empty path gets its own number instead
    // of a general read error.
    if (!fileExists(path))
        throw Error(QString("Die Datei „%1“ wurde nicht gefunden.").arg(path), 53);
    file.setFileName(real(path));
    if (!file.open(QIODevice::ReadOnly))
        fail(path, "kann nicht gelesen werden", file.errorString());
}

void takeRights(const QFileDevice& file, const QString& model) {
    struct stat old = {};
    // Without a model, as for a new file, the rights stay as they were when the file was opened.
    if (stat(QFile::encodeName(model).constData(), &old) != 0)
        return;
    // Who may not give a file away may still hand it to a group of theirs. Nobody gets to read more than
    // before.
    const bool sameGroup = fchown(file.handle(), old.st_uid, old.st_gid) == 0
                           || fchown(file.handle(), uid_t(-1), old.st_gid) == 0;
    // The mode comes after the owner, because a change of owner can clear the set-user-ID bits. If
    // the group could not be kept, its rights are dropped: 0640 becomes 0600.
    fchmod(file.handle(), old.st_mode & (sameGroup ? 07777 : 07707));
}

/// A neighbour that takes the file's place only when all of it is safely on the disk. It has the access
/// rights and, where the system lets us, the owner of the file it replaces or of another model.
void openToReplace(QSaveFile& file, const QString& path, const QString& model = {}) {
    file.setFileName(real(path));
    if (!file.open(QIODevice::WriteOnly))
        fail(path, "kann nicht geschrieben werden", file.errorString());
    // Done before the first byte is written, so the contents are never open to more readers than
    // the finished file.
    takeRights(file, model.isEmpty() ? file.fileName() : real(model));
}

/// A full disk may take a part of the bytes, which the file itself does not count as an error.
void put(QSaveFile& file, const QString& path, const QByteArray& bytes) {
    if (file.write(bytes) != bytes.size())
        fail(path, "kann nicht geschrieben werden", qt_error_string());
}

bool reachesDisk(QSaveFile& file) {
    // flush() hands Qt's buffer to the system, fsync() the system's to the disk, so the order
    // matters. EINVAL means that this kind of file cannot be synced, which is no failure.
    return file.flush() && (fsync(file.handle()) == 0 || errno == EINVAL);
}

void replace(QSaveFile& file, const QString& path) {
    // After cancelWriting(), commit() returns false and leaves the old file in place, so both
    // failures end in the same error.
    if (!reachesDisk(file))
        file.cancelWriting();
    if (!file.commit())
        fail(path, "kann nicht geschrieben werden", file.errorString());
}

} // namespace

bool fileExists(const QString& path) {
    return !path.isEmpty() && QFileInfo(real(path)).isFile();
}

bool folderExists(const QString& path) {
    return !path.isEmpty() && QFileInfo(real(path)).isDir();
}

// The model only lends its rights, the bytes come from the source. The source is opened first, so
// if it is missing the target is not touched.
static void copyLike(const QString& model, const QString& from, const QString& to) {
    QFile source;
    openToRead(source, from);
    QSaveFile target;
    openToReplace(target, to, model);
    while (!source.atEnd()) {
        const QByteArray block = source.read(blockSize);
        // Before the end an empty block can only be a failed read. Without this check the loop
        // would not end.
        if (block.isEmpty())
            fail(from, "kann nicht gelesen werden", source.errorString());
        put(target, to, block);
    }
    replace(target, to);
}

void copy(const QString& from, const QString& to) {
    // An overwritten file keeps its own rights.
    copyLike(to, from, to);
}

void backUp(const QString& from, const QString& to) {
    // The backup takes the rights of the original, whatever file it replaces.
    copyLike(from, from, to);
}

void move(const QString& from, const QString& to) {
    if (!fileExists(from))
        throw Error(QString("Die Datei „%1“ wurde nicht gefunden.").arg(from), 53);
    const QString source = real(from);
    // Another spelling of the same name is a new name too.
    const QString target = real(to) == source ? folderOf(source) + nameOf(to) : real(to);
    QFile file(source);
    // QFile::rename() does not overwrite: a target that already exists ends in the error.
    if (!file.rename(target))
        fail(from, "kann nicht umbenannt werden", file.errorString());
}

void moveOver(const QString& from, const QString& to) {
    // Unlike move(), this replaces an existing target in one step. Both paths must be on the same
    // file system.
    if (std::rename(QFile::encodeName(real(from)).constData(), QFile::encodeName(real(to)).constData()) != 0)
        fail(from, "kann nicht umbenannt werden", qt_error_string());
}

void createLike(const QString& model, const QString& path) {
    QFile file(real(path));
    // NewOnly fails if the file exists. Until the model's rights are set, only the owner can open
    // it, and without a model it stays that way.
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly,
                   QFileDevice::ReadOwner | QFileDevice::WriteOwner))
        fail(path, "kann nicht angelegt werden", file.errorString());
    takeRights(file, real(model));
}

void takeRights(const QString& model, const QString& path) {
    QFile file(real(path));
    // WriteOnly alone would empty the file, and only its rights are to change.
    if (!file.open(QIODevice::ReadWrite))
        fail(path, "kann nicht geschrieben werden", file.errorString());
    takeRights(file, real(model));
}

void nameAlso(const QString& path, const QString& name) {
    // A hard link gives one file two names. Where the system refuses it, the file is moved and the
    // old name is gone. A name already taken is not overwritten by either.
    if (link(QFile::encodeName(real(path)).constData(), QFile::encodeName(real(name)).constData()) != 0)
        move(path, name);
}

void remove(const QString& path) {
    if (!fileExists(path))
        throw Error(QString("Die Datei „%1“ wurde nicht gefunden.").arg(path), 53);
    QFile file(real(path));
    if (!file.remove())
        fail(path, "kann nicht gelöscht werden", file.errorString());
}

void makeFolder(const QString& path) {
    // Missing parent folders are made too, and a folder that already exists is a success.
    if (!QDir().mkpath(real(path)))
        throw Error(QString("Der Ordner „%1“ kann nicht angelegt werden.").arg(path), 76);
}

QStringList list(const QString& folder, const QString& pattern) {
    QString sqlPattern;
    // Turns the file pattern into one for LIKE, with its special characters in brackets: "a_?.*"
    // becomes "a[_]_.%". "*.*" stands for all names, also those without a dot.
    for (const QChar c : pattern == "*.*" ? QString("*") : pattern) {
        if (c == u'*')
            sqlPattern += u'%';
        else if (c == u'?')
            sqlPattern += u'_';
        else if (c == u'%' || c == u'_' || c == u'[')
            sqlPattern += QString("[%1]").arg(c);
        else
            sqlPattern += c;
    }
    QStringList names = QDir(real(folder)).entryList(QDir::Files, QDir::NoSort);
    names.removeIf([&](const QString& name) { return !text::like(name, sqlPattern); });
    std::sort(names.begin(), names.end(), text::Less());
    return names;
}

QString datedPath(const QString& path) {
    // The dot belongs to the ending: "Bericht.txt" has 11 characters and a suffix of 3, so end is
    // 7 and the time goes between "Bericht" and ".txt".
    const qsizetype suffix = suffixOf(path).size(), end = path.size() - suffix - (suffix > 0);
    QDateTime time = text::now();
    const auto dated = [&] { return path.left(end) + u' ' + time.toString(pathTime) + path.mid(end); };
    // dated() looks at the changed time on each call, so every step tries a name one second later.
    while (fileExists(dated()))
        time = time.addSecs(1);
    return dated();
}

QString temporaryFile(const QString& suffix) {
    QTemporaryFile file(QDir::temp().filePath("$XXXXXX." + (suffix.isEmpty() ? "tmp" : suffix)));
    // The file outlives this object and keeps the name taken. Removing it is up to the caller.
    file.setAutoRemove(false);
    if (!file.open())
        fail(QDir::tempPath(), "kann nicht beschrieben werden", file.errorString());
    return pathText(file.fileName());
}

QByteArray readBytes(const QString& path) {
    QFile file;
    openToRead(file, path);
    QByteArray bytes = file.readAll();
    // readAll() returns what it got even after an error, so only this check tells a part from the
    // whole.
    if (file.error() != QFile::NoError)
        fail(path, "kann nicht gelesen werden", file.errorString());
    return bytes;
}

QString read(const QString& path, text::CodePage page) {
    return text::decode(readBytes(path), page);
}

void writeBytes(const QString& path, const QByteArray& bytes) {
    QSaveFile file;
    openToReplace(file, path);
    put(file, path, bytes);
    replace(file, path);
}

void write(const QString& path, const QString& text, text::CodePage page) {
    writeBytes(path, text::encode(text, page));
}

std::unique_ptr<QIODevice> openToRead(const QString& path) {
    auto file = std::make_unique<QFile>();
    openToRead(*file, path);
    return file;
}

Writer::Writer(const QString& path) : path_(path), file_(std::make_unique<QSaveFile>()) {
    openToReplace(*file_, path);
}

// Without commit() the new contents are thrown away by QSaveFile and the old file remains.
Writer::~Writer() = default;

void Writer::write(const QByteArray& bytes) {
    flushed_ = false;
    put(*file_, path_, bytes);
}

void Writer::flush() {
    // Syncing is slow, so it is skipped if nothing was written since the last success. A failure
    // leaves flushed_ false, and the next call tries again.
    flushed_ = flushed_ || reachesDisk(*file_);
    if (!flushed_)
        fail(path_, "kann nicht geschrieben werden", file_->errorString());
}

void Writer::commit() {
    // Throws if the bytes did not reach the disk, so the old file is replaced only after that.
    flush();
    if (!file_->commit())
        fail(path_, "kann nicht geschrieben werden", file_->errorString());
}

LineReader::LineReader(const QString& path, text::CodePage page)
    : path_(path), file_(std::make_unique<QFile>()), page_(page) {
    openToRead(*file_, path);
}

LineReader::~LineReader() = default;

static QString decodeLine(QByteArrayView line, text::CodePage page) {
    // Each line decides for itself: the bytes C3 BC are valid UTF-8 and give "ü", while a lone FC
    // is not and gives "ü" as Windows-1252.
    if (page == text::CodePage::Windows1252)
        if (const auto utf8 = text::decodeUtf8(line))
            return *utf8;
    return text::decode(line, page);
}

// block_ holds what was read, and at_ is where the next line begins in it. Empty lines count as
// lines, but a newline at the very end of the file starts no further one.
bool LineReader::next() {
    qsizetype end = block_.indexOf('\n', at_);
    while (end < 0) {
        const qsizetype searched = block_.size() - at_;
        // At least one byte is asked for, so the end of the file shows as an empty read.
        const QByteArray more =
            file_->read(qMin(blockSize, file_->bytesAvailable() + 1)); // small files: quick
        if (file_->error() != QFile::NoError)
            fail(path_, "kann nicht gelesen werden", file_->errorString());
        if (more.isEmpty() && searched == 0)
            return false;
        // Drops the lines already handed out and searches only the new bytes. With "ab\ncd" and
        // at_ 3, searched is 2; reading "e\n" gives "cde\n", and the search from 2 finds the end
        // at 3.
        block_ = block_.sliced(std::exchange(at_, 0)) + more;
        end = more.isEmpty() ? block_.size() : block_.indexOf('\n', searched);
    }
    QByteArrayView line = QByteArrayView(block_).sliced(at_, end - at_);
    // Only a last line without a newline reaches to the end of the block, so the mark is kept
    // anywhere else. If nothing stands before it, at_ does not move and later calls return false
    // as well.
    if (constexpr char endMark = '\x1A'; end == block_.size() && line.endsWith(endMark)) {
        line.chop(1);
        if (line.isEmpty())
            return false;
    }
    if (line.endsWith('\r'))
        line.chop(1);
    line_ = decodeLine(line, page_);
    // A last line without a newline would put at_ one past the block, where sliced() must not
    // begin.
    at_ = qMin(end + 1, block_.size());
    return true;
}

} // namespace files
