#pragma once

#include "platform/data/Connection.h"
#include "platform/forms/Dialogs.h"

#include <QTemporaryDir>

/// Answers message boxes and file dialogs as written beforehand and keeps what they asked. An answer that is
/// missing fails the test.
///
///     office.dialogs.answer(Answer::Yes);
///     window->unload();
///     QCOMPARE(office.dialogs.asked(), QStringList{"Soll das Dokument gelöscht werden?"});
class ScriptedDialogs : public Dialogs {
public:
    void answer(Answer answer) { answers_ << answer; }
    void answerPath(const QString& path) { paths_ << path; } ///< also a folder; "" gives up
    void answerFont(const QFont& font) { font_ = font; }     ///< without one, the font stays as it is
    /// What was asked since the last call. Boxes with an OK button alone need no answer.
    QStringList asked() { return std::exchange(asked_, {}); }

    Answer message(const Message& message) override;
    QString openFile(const FileQuestion& question) override;
    QString saveFile(const FileQuestion& question) override;
    QString chooseFolder(const QString& title, const QString& folder) override;
    std::optional<QFont> chooseFont(const QFont& now) override;
    std::optional<QRgb> chooseColor(QRgb now) override;

private:
    QString takePath(const QString& question);
    QList<Answer> answers_;
    QStringList paths_, asked_;
    std::optional<QFont> font_;
};

/// A temporary office folder, which "C:\" stands for, and scripted dialogs while it lives.
///
///     TestOffice office;
///     office.database().execute("Create table T (id counter Constraint [PK_T] Primary Key)");
class TestOffice {
public:
    TestOffice();
    ~TestOffice();

    QString folder() const { return folder_.path(); }
    ScriptedDialogs dialogs;

    /// A fresh embedded database, made and opened at the first call.
    Connection& database();
    /// The same database read through statements written for SQL Server or for the embedded one.
    Connection& database(Dialect dialect);

private:
    QTemporaryDir folder_;
    std::unique_ptr<Connection> embedded_, sqlServer_;
};

/// What the program speaks where a test does not choose. The rooms above the database run once with each:
///     TEST_DIALECT=SQL7.0 ./test documents
inline Dialect usualDialect() {
    return qEnvironmentVariable("TEST_DIALECT") == "SQL7.0" ? Dialect::SqlServer : Dialect::Embedded;
}
