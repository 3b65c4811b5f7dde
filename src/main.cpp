#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Error.h"

#include <QApplication>
#include <QFileInfo>

// plenvo SETTINGS-FILE                      opens the office that the file belongs to
// plenvo --new-office FOLDER [DATA-FOLDER]  lays out an office there, with the data of the other folder

static void layOutOffice(const QString& folder, const QString& data) {
    const QString settings = files::join(folder, "Plenvo.ini");
    if (files::fileExists(settings))
        throw Error(QString("In „%1“ ist schon ein Büro eingerichtet.").arg(folder));
    files::makeFolder(folder);
    if (data.isEmpty())
        return files::write(settings, "[Allgemein]\r\nDatenpfad=C:\\\r\n");
    for (const QString& name : files::list(data, "*"))
        files::copy(files::join(data, name), files::join(folder, name));
}

static int runWithoutWindows(const std::function<void()>& work) {
    try {
        work();
        return 0;
    } catch (const Error& error) {
        qCritical().noquote() << error.text();
        return 1;
    }
}

int main(int count, char** words) {
    QApplication application(count, words);
    look::apply(application);
    const QStringList line = application.arguments().mid(1);
    if (line.value(0) == "--new-office")
        return runWithoutWindows(
            [&] { layOutOffice(QFileInfo(line.value(1)).absoluteFilePath(), line.value(2)); });

    const QFileInfo settings(line.join(u' ')); // a path with blanks needs no quotes
    files::setOffice(settings.absolutePath());
    auto* window = new Window("Plenvo_start");
    window->setWindowTitle("Plenvo");
    window->resize(640, 400);
    window->centre();
    window->open();
    return QApplication::exec();
}
