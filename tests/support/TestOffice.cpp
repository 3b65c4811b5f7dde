#include "TestOffice.h"

#include "platform/files/Paths.h"

#include <QStorageInfo>
#include <QtTest>

static QList<Answer> buttonsOf(Message::Buttons buttons) {
    switch (buttons) {
    case Message::OkOnly:
        return {Answer::Ok};
    case Message::OkCancel:
        return {Answer::Ok, Answer::Cancel};
    case Message::YesNo:
        return {Answer::Yes, Answer::No};
    case Message::YesNoCancel:
        return {Answer::Yes, Answer::No, Answer::Cancel};
    case Message::DiscardBack:
        return {Answer::Discard, Answer::Back};
    }
    return {};
}

Answer ScriptedDialogs::message(const Message& message) {
    asked_ << message.text;
    if (message.buttons == Message::OkOnly)
        return Answer::Ok;
    if (answers_.isEmpty()) {
        QTest::qFail(qPrintable("No answer for: " + message.text), __FILE__, __LINE__);
        return message.preset;
    }
    const Answer answer = answers_.takeFirst();
    if (!buttonsOf(message.buttons).contains(answer))
        QTest::qFail(qPrintable("No such button below: " + message.text), __FILE__, __LINE__);
    return answer;
}

QString ScriptedDialogs::takePath(const QString& question) {
    asked_ << question;
    if (paths_.isEmpty()) {
        QTest::qFail(qPrintable("No path for: " + question), __FILE__, __LINE__);
        return {};
    }
    return paths_.takeFirst();
}

QString ScriptedDialogs::openFile(const FileQuestion& question) {
    return takePath(question.title);
}
QString ScriptedDialogs::saveFile(const FileQuestion& question) {
    return takePath(question.title);
}
QString ScriptedDialogs::chooseFolder(const QString& title, const QString&) {
    return takePath(title);
}
std::optional<QFont> ScriptedDialogs::chooseFont(const QFont& now) {
    return std::exchange(font_, {}).value_or(now);
}
std::optional<QRgb> ScriptedDialogs::chooseColor(QRgb now) {
    return now;
}
// The database waits for the disk after every change. In memory that takes no time.
static QString folderPattern() {
    const QString memory = "/dev/shm";
    const bool usable = QFileInfo(memory).isWritable() && QStorageInfo(memory).bytesAvailable() > (1 << 30);
    return (usable ? memory : QDir::tempPath()) + "/plenvo-test-XXXXXX";
}

TestOffice::TestOffice() : folder_(folderPattern()) {
    if (!folder_.isValid())
        qFatal("%s", qPrintable(folder_.errorString()));
    files::setOffice(folder_.path());
    Dialogs::replace(&dialogs);
}

TestOffice::~TestOffice() {
    Dialogs::replace(nullptr);
}

Connection& TestOffice::database() {
    return database(Dialect::Embedded);
}

Connection& TestOffice::database(Dialect dialect) {
    auto& connection = dialect == Dialect::Embedded ? embedded_ : sqlServer_;
    if (!connection) {
        const QString path = "C:\\test.mdb";
        if (!embedded_ && !sqlServer_)
            Connection::createFile(path);
        connection = std::make_unique<Connection>(DatabaseAddress{.file = path});
        connection->open();
        if (dialect == Dialect::SqlServer)
            connection->speak(dialect);
    }
    return *connection;
}
