#include "platform/forms/Dialogs.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/FontDialog.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Case.h"

#include <QAbstractButton>
#include <QApplication>
#include <QColorDialog>
#include <QDeadlineTimer>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QIdentityProxyModel>
#include <QKeyEvent>
#include <QMessageBox>
#include <QPointer>
#include <QToolTip>
#include <QTreeView>

static Dialogs* replaced = nullptr;

Dialogs& Dialogs::current() {
    static Dialogs real;
    return replaced ? *replaced : real;
}

void Dialogs::replace(Dialogs* dialogs) {
    replaced = dialogs;
}

namespace {
/// The user's turn in a box above the window that asks.
class Asking : UsersTurn {
public:
    /// Some desktops forget side panes when the box closes.
    ~Asking() {
        if (owner && owner->isVisible())
            owner->activateWindow();
    }

    /// Without it the box could open behind the program's windows, with a hidden one nowhere.
    const QPointer<QWidget> owner = []() -> QWidget* {
        // What is modal stays in front.
        if (Window* closing = Window::closing();
            closing && !QApplication::activeModalWidget()
            && (closing != Window::current() || closing->isMinimized())) {
            closing->open(); // who ends the program sees what he is asked about
            return closing;
        }
        QWidget* const candidates[] = {QApplication::activeWindow(), QApplication::activeModalWidget(),
                                       Window::current()};
        const auto* shown = std::find_if(std::begin(candidates), std::end(candidates), [](QWidget* window) {
            return window && window->isVisible() && !window->isMinimized();
        });
        return shown == std::end(candidates) ? nullptr : *shown;
    }();
};

/// Who saves and types on, "3", Enter, hasn't seen the box that came meanwhile. It waits until he looks up.
class TypingOn : public QObject {
public:
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::KeyPress)
            return false;
        const auto* key = static_cast<QKeyEvent*>(event);
        const bool typing = !typing_.hasExpired();
        if (writes(key))
            typing_.setRemainingTime(1000);
        return typing && (isEnter(key) || writes(key));
    }

private:
    QDeadlineTimer typing_{0};
};
} // namespace

static QMessageBox::StandardButton buttonOf(Answer answer) {
    switch (answer) {
    case Answer::Ok:
        return QMessageBox::Ok;
    case Answer::Cancel:
        return QMessageBox::Cancel;
    case Answer::Yes:
        return QMessageBox::Yes;
    case Answer::No:
        return QMessageBox::No;
    case Answer::Discard:
        return QMessageBox::Discard;
    case Answer::Back:
        return QMessageBox::Cancel;
    }
    return QMessageBox::NoButton;
}

Answer Dialogs::message(const Message& message) {
    static const QMessageBox::StandardButtons buttons[] = {
        QMessageBox::Ok, QMessageBox::Ok | QMessageBox::Cancel, QMessageBox::Yes | QMessageBox::No,
        QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel, QMessageBox::Discard | QMessageBox::Cancel};
    const Asking turn;
    QMessageBox box(turn.owner);
    box.setWindowTitle(message.title.isEmpty() ? QGuiApplication::applicationDisplayName() : message.title);
    box.setTextFormat(Qt::PlainText);
    box.setText(look::lines(message.text));
    box.setIcon(message.buttons == Message::OkOnly ? QMessageBox::Information : QMessageBox::Question);
    box.setStandardButtons(buttons[message.buttons]);
    // Desktops have names of their own, such as "&OK" and "Ver&werfen": who types on would press them.
    const std::pair<QMessageBox::StandardButton, const char*> names[] = {
        {QMessageBox::Ok, "OK"},
        {QMessageBox::Discard, "Verwerfen"},
        {QMessageBox::Cancel, message.buttons == Message::DiscardBack ? "Zurück" : "Abbrechen"}};
    for (const auto& [button, name] : names)
        if (QAbstractButton* shown = box.button(button))
            shown->setText(name);
    box.setDefaultButton(buttonOf(message.preset));
    TypingOn typingOn;
    for (QAbstractButton* button : box.buttons())
        button->installEventFilter(&typingOn);
    switch (box.exec()) {
    case QMessageBox::Yes:
        return Answer::Yes;
    case QMessageBox::No:
        return Answer::No;
    case QMessageBox::Discard:
        return Answer::Discard;
    case QMessageBox::Cancel:
        return message.buttons == Message::DiscardBack ? Answer::Back : Answer::Cancel;
    default:
        return Answer::Ok;
    }
}

namespace {

// Qt writes these two columns in the machine's language.
class GermanFiles : public QIdentityProxyModel {
public:
    using QIdentityProxyModel::QIdentityProxyModel;
    QVariant data(const QModelIndex& index, int role) const override {
        const auto* files = qobject_cast<const QFileSystemModel*>(sourceModel());
        const QFileInfo file = files->fileInfo(mapToSource(index));
        if (role == Qt::DisplayRole && index.column() == 1 && file.isFile())
            return QLocale().formattedDataSize(file.size());
        if (role == Qt::DisplayRole && index.column() == 3)
            return file.lastModified().toString("dd.MM.yyyy HH:mm");
        return QIdentityProxyModel::data(index, role);
    }
};

} // namespace

static QString runFileDialog(const FileQuestion& question, QFileDialog::AcceptMode mode,
                             QFileDialog::FileMode files) {
    const Asking turn;
    // Qt's own dialog: German and alike on every desktop.
    QFileDialog dialog(turn.owner, question.title);
    dialog.setOption(QFileDialog::DontUseNativeDialog);
    dialog.setOption(QFileDialog::DontConfirmOverwrite);
    dialog.setProxyModel(new GermanFiles(&dialog));
    dialog.setSidebarUrls({QUrl::fromLocalFile(files::office()), QUrl::fromLocalFile(QDir::homePath())});
    dialog.setViewMode(QFileDialog::Detail);
    if (auto* list = dialog.findChild<QTreeView*>("treeView")) {
        dialog.resize(860, 520);
        list->setColumnWidth(0, 360);
        list->setColumnWidth(2, 110);
        list->setColumnWidth(3, 140);
    }
    dialog.setAcceptMode(mode);
    dialog.setFileMode(files);
    const bool known = !question.folder.isEmpty() && files::folderExists(question.folder);
    dialog.setDirectory(known ? files::real(question.folder) : files::office());
    dialog.setNameFilter(question.filter);
    dialog.setDefaultSuffix(question.suffix);
    if (!question.name.isEmpty())
        dialog.selectFile(question.name);
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty())
        return {};
    const QString path = files::pathText(dialog.selectedFiles().first());
    // Qt takes what follows any dot for the ending: "Rechnung Dr. Meier", "Angebot vom 31.12.2026".
    const bool complete = mode == QFileDialog::AcceptOpen || question.suffix.isEmpty()
                          || text::same(files::suffixOf(path), question.suffix);
    return complete ? path : path + u'.' + question.suffix;
}

QString Dialogs::openFile(const FileQuestion& question) {
    return runFileDialog(question, QFileDialog::AcceptOpen, QFileDialog::ExistingFile);
}

QString Dialogs::saveFile(const FileQuestion& question) {
    return runFileDialog(question, QFileDialog::AcceptSave, QFileDialog::AnyFile);
}

QString Dialogs::chooseFolder(const QString& title, const QString& folder) {
    return runFileDialog({.title = title, .folder = folder}, QFileDialog::AcceptOpen, QFileDialog::Directory);
}

std::optional<QFont> Dialogs::chooseFont(const QFont& now) {
    const Asking turn;
    FontDialog dialog(now, turn.owner);
    return dialog.exec() == QDialog::Accepted ? std::optional(dialog.font()) : std::nullopt;
}

std::optional<QRgb> Dialogs::chooseColor(QRgb now) {
    const Asking turn;
    const QColor color =
        QColorDialog::getColor(QColor(now), turn.owner, "Farbe", QColorDialog::DontUseNativeDialog);
    return color.isValid() ? std::optional(color.rgb()) : std::nullopt;
}

void say(const QString& text, const QString& title) {
    Dialogs::current().message({.text = text, .title = title});
}

bool ask(const QString& text, const QString& title, bool presetYes) {
    return Dialogs::current().message({.text = text,
                                       .buttons = Message::YesNo,
                                       .preset = presetYes ? Answer::Yes : Answer::No,
                                       .title = title})
           == Answer::Yes;
}

bool confirm(const QString& text, const QString& title) {
    return Dialogs::current().message(
               {.text = text, .buttons = Message::OkCancel, .preset = Answer::Cancel, .title = title})
           == Answer::Ok;
}

bool askToDiscard(const QString& text, const QString& title) {
    return Dialogs::current().message(
               {.text = text, .buttons = Message::DiscardBack, .preset = Answer::Back, .title = title})
           == Answer::Discard;
}

void hintCut(QWidget* box, int limit) {
    const QString text =
        QString("Hier haben %1 Zeichen Platz: Das Ende des eingefügten Textes fehlt.").arg(limit);
    const QPoint place = box->mapToGlobal(box->rect().bottomLeft());
    QToolTip::showText(place, text, box);
    const auto showAgain = [text, place, window = box->window(), read = QDeadlineTimer(3000)] {
        if (!read.hasExpired())
            QToolTip::showText(place, text, window);
    };
    QObject::connect(qApp, &QApplication::focusChanged, box->window(), showAgain, Qt::SingleShotConnection);
}

bool askToSave(const QString& text, const std::function<bool()>& save, const QString& title) {
    const Answer answer = Dialogs::current().message(
        {.text = text, .buttons = Message::YesNoCancel, .preset = Answer::Yes, .title = title});
    return answer == Answer::No || (answer == Answer::Yes && save());
}
