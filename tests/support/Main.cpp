#include "Test.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"

#include <map>

static std::map<QByteArray, std::function<QObject*()>>& registered() {
    static std::map<QByteArray, std::function<QObject*()>> tests;
    return tests;
}

bool tests::add(const char* name, std::function<QObject*()> make) {
    registered()[name] = std::move(make);
    return true;
}

static QtMessageHandler print; ///< Qt Test's

/// Without a screen, Qt says of each window what it can't do there. After 2000 such lines Qt Test would print
/// nothing more, not even what somebody wants to see.
static void hear(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    if (!message.startsWith("This plugin does not support "))
        print(type, context, message);
}

// Runs all tests of a room, or those whose class stands first on the command line; what follows it goes to Qt
// Test.
int main(int count, char** words) {
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("CUPS_SERVER", "/nowhere/cups.sock"); // no printer: tests use up no paper
    qputenv("LC_ALL", "de_DE.UTF-8");             // as on a German desk
    qputenv("LOCPATH", LOCALES);
    Application application(count, words);
    QApplication::setApplicationName("PlenvoTest");
    const QTemporaryDir remembered; // window places
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, remembered.path());
    look::apply(application);
    QStringList arguments = application.arguments();
    const QByteArray only =
        arguments.size() > 1 && !arguments[1].startsWith(u'-') ? arguments.takeAt(1).toUtf8() : "";
    arguments << "-nocrashhandler"; // Qt's own catches the signals that it raises, without end
    int failures = 0;
    for (const auto& [name, make] : registered()) {
        if (!only.isEmpty() && name != only)
            continue;
        const std::unique_ptr<QObject> test(make());
        QTimer::singleShot(0, [] { // qExec() has brought its own by then
            if (const QtMessageHandler former = qInstallMessageHandler(hear); former != hear)
                print = former;
        });
        failures += QTest::qExec(test.get(), arguments);
    }
    return qMin(failures, 100);
}
