#include "platform/files/Paths.h"

#include "platform/text/Case.h"

#include <QDir>
#include <QFileInfo>

#include <dirent.h>
#include <map>

namespace files {

namespace {

QString officeFolder;
std::map<QChar, QString> drives;

bool isSeparator(QChar c) {
    return c == u'\\' || c == u'/';
}

bool hasDrive(QStringView path) {
    return path.size() >= 2 && path[0].isLetter() && path[1] == u':';
}

qsizetype lastSeparator(const QString& path) {
    return qMax(path.lastIndexOf(u'\\'), path.lastIndexOf(u'/'));
}

bool exists(const QString& realPath) {
    return QFileInfo::exists(realPath);
}

/// The entry of the folder that has this name but for letter case; "" when there is none.
QString findEntry(const QString& folder, QStringView name) {
    QString found;
    if (DIR* entries = opendir(QFile::encodeName(folder).constData())) {
        while (const dirent* entry = readdir(entries)) {
            const QString candidate = QFile::decodeName(entry->d_name);
            if (text::same(candidate, name) && (found.isEmpty() || candidate < found))
                found = candidate;
        }
        closedir(entries);
    }
    return found;
}

/// `names` below a folder, each in the letters that it has there.
QString find(QString path, const QList<QStringView>& names) {
    bool there = true;
    for (const QStringView name : names) {
        const QString folder = path.endsWith(u'/') ? path : path + u'/';
        path = folder;
        path += name;
        if (!there || exists(path))
            continue;
        const QString entry = findEntry(folder, name);
        there = !entry.isEmpty();
        if (there)
            path = folder + entry;
    }
    return path;
}

} // namespace

void setOffice(const QString& folder) {
    officeFolder = QDir(folder).absolutePath();
}

QString office() {
    return officeFolder.isEmpty() ? QDir::currentPath() : officeFolder;
}

void mapDrive(QChar letter, const QString& folder) {
    if (folder.isEmpty())
        drives.erase(letter.toUpper());
    else
        drives[letter.toUpper()] = QDir(folder).absolutePath();
}

QString real(const QString& path) {
    if (path.isEmpty() || (path[0] == u'/' && exists(path)))
        return path;
    QStringView rest = path;
    QString root = office();
    if (hasDrive(path)) {
        if (const auto drive = drives.find(path[0].toUpper()); drive != drives.end())
            root = drive->second;
        rest = rest.mid(2);
    } else if (isSeparator(path[0])) {
        root = "/";
    }

    QList<QStringView> names;
    for (qsizetype begin = 0, end = 0; begin < rest.size(); begin = end + 1) {
        end = begin;
        while (end < rest.size() && !isSeparator(rest[end]))
            ++end;
        const QStringView name = rest.mid(begin, end - begin);
        if (name == u"..") {
            if (!names.isEmpty()) // a drive's root has nothing above it
                names.removeLast();
        } else if (!name.isEmpty() && name != u".") {
            names << name;
        }
    }
    const QString found = find(root, names);
    return isSeparator(path.back()) && !found.endsWith(u'/') ? found + u'/' : found;
}

QString pathText(const QString& realPath) {
    QString path = realPath;
    const auto shorten = [&](QChar letter, const QString& folder) {
        const QString root = folder.endsWith(u'/') ? folder : folder + u'/';
        const bool below = (realPath + u'/').startsWith(root);
        if (below)
            path = QString("%1:/").arg(letter) + realPath.mid(root.size());
        return below;
    };
    const bool mapped = std::any_of(drives.begin(), drives.end(),
                                    [&](const auto& drive) { return shorten(drive.first, drive.second); });
    if (!mapped) {
        QChar letter = u'C'; // or the next that stands for the office
        while (drives.contains(letter))
            letter = QChar(char16_t(letter.unicode() + 1));
        shorten(letter, office());
    }
    return path.replace(u'/', u'\\');
}

bool isAbsolute(const QString& path) {
    return hasDrive(path) || (!path.isEmpty() && isSeparator(path[0]));
}

QString join(const QString& first, const QString& second) {
    const bool real = first.startsWith(u'/');
    const bool ends = !first.isEmpty() && isSeparator(first.back());
    const bool begins = !second.isEmpty() && isSeparator(second.front());
    QString path = ends || begins ? first + second.mid(ends && begins) : first + u'\\' + second;
    return real ? path.replace(u'\\', u'/') : path.replace(u'/', u'\\');
}

QString nameOf(const QString& path) {
    return path.mid(lastSeparator(path) + 1);
}

QString folderOf(const QString& path) {
    return path.first(lastSeparator(path) + 1);
}

QString suffixOf(const QString& path) {
    const QString name = nameOf(path);
    const qsizetype dot = name.lastIndexOf(u'.');
    return dot < 0 ? QString() : name.mid(dot + 1);
}

} // namespace files
