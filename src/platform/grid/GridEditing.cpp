#include "platform/grid/GridEditing.h"

#include "platform/data/DataError.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"

#include <QMouseEvent>
#include <QScrollBar>

namespace {
// The arrow keys walk through the choices; closing the opened list ends the edit.
class ChoiceList : public ComboBox {
public:
    ChoiceList(QWidget* parent, std::function<void(bool byEnter)> closed)
        : ComboBox(parent), closed_(std::move(closed)) {
        view()->installEventFilter(this);
    }

protected:
    void hidePopup() override {
        const bool opened = view()->isVisible();
        ComboBox::hidePopup();
        if (opened) // the choice is taken only after this
            QMetaObject::invokeMethod(
                this, [this] { closed_(byEnter_); }, Qt::QueuedConnection);
    }
    bool eventFilter(QObject* list, QEvent* event) override {
        if (event->type() == QEvent::KeyPress)
            byEnter_ = isEnter(static_cast<QKeyEvent*>(event));
        return ComboBox::eventFilter(list, event);
    }

private:
    std::function<void(bool)> closed_;
    bool byEnter_ = false;
};
} // namespace

void GridEditing::open(int row, int column, const std::optional<QString>& typed) {
    if (!finish() || !model_.isEditable(row, column))
        return;
    GridEdit edit{row, column, model_.text(row, column)};
    asks_ = next == Next::Asks && typed && !edit.text.isEmpty();
    next = Next::Edits;
    typesOver_ = typed.has_value();
    ask(&GridListener::beforeEdit, edit);
    if (edit.refused || !model_.isEditable(row, column)) // a listener may have changed the rows
        return;
    grid_.setCurrent(row, column);
    cell_ = model_.index(row - 1, column);
    grid_.scrollTo(cell_);
    editor_ = makeEditor(typed, edit.secret);
    editor_->installEventFilter(this);
    // Scrolling ends no entry: a click on a bar would give the focus to the grid.
    for (QScrollBar* bar : {grid_.horizontalScrollBar(), grid_.verticalScrollBar()})
        bar->setFocusProxy(editor_);
    if (grid_.viewport()->acceptDrops()) // takes them itself
        editor_->setAcceptDrops(false);
    place();
    editor_->show();
    editor_->setFocus();
    if (qobject_cast<QComboBox*>(editor_) && !typed) {
        // Its list opens by a press: else a double-click's release would close it again.
        const QPoint place = editor_->rect().center();
        QMouseEvent press(QEvent::MouseButtonPress, place, editor_->mapToGlobal(place), Qt::LeftButton,
                          Qt::LeftButton, {});
        QCoreApplication::sendEvent(editor_, &press);
    }
}

QWidget* GridEditing::makeEditor(const std::optional<QString>& typed, bool secret) {
    const GridColumn& settings = model_.columns()[column()];
    const QString text = model_.text(row(), column());
    if (!settings.choices.isEmpty()) {
        auto* list = new ChoiceList(grid_.viewport(), [this](bool byEnter) {
            if (byEnter)
                leave(grid_.columnCount());
            else
                finish();
        });
        for (const auto& [stored, shown] : settings.choices)
            list->add(shown, stored);
        list->setCurrentIndex(list->findData(text));
        if (typed) {
            const int match = list->findText(*typed, Qt::MatchStartsWith);
            list->setCurrentIndex(match >= 0 ? match : list->currentIndex());
        }
        return list;
    }
    if (settings.wraps) {
        auto* lines = new MemoBox(grid_.viewport());
        lines->setTypingLimit(model_.typingLimit(column()));
        lines->document()->setDocumentMargin(3);
        lines->setPlainText(look::lines(text));
        lines->selectAll();
        if (typed) // can be undone
            lines->insertPlainText(*typed);
        return lines;
    }
    auto* box = new TextBox(grid_.viewport());
    box->setFrame(false);
    box->setTextMargins(1, 0, 1, 0);
    box->setAlignment(settings.alignment | Qt::AlignVCenter);
    box->setTypingLimit(model_.typingLimit(column()));
    if (secret)
        box->setEchoMode(QLineEdit::Password);
    box->setText(secret ? QString() : text);
    box->selectAll();
    if (typed) // can be undone
        box->insert(*typed);
    return box;
}

QString GridEditing::typedText() const {
    if (const auto* list = qobject_cast<QComboBox*>(editor_))
        return list->currentIndex() < 0 ? model_.text(row(), column()) : list->currentData().toString();
    if (const auto* lines = qobject_cast<QPlainTextEdit*>(editor_))
        return lines->toPlainText().replace(u'\n', u'\r');
    const QString text = qobject_cast<QLineEdit*>(editor_)->text();
    const bool amount = model_.columns()[column()].format.endsWith(u".00"); // a price is no quantity
    return amount ? text::withoutCurrency(text).toString() : text;
}

// Passing through a cell is no edit, typing its old text again is one.
bool GridEditing::wasTouched() const {
    if (const auto* lines = qobject_cast<QPlainTextEdit*>(editor_))
        return lines->document()->isModified();
    if (const auto* box = qobject_cast<QLineEdit*>(editor_))
        return box->isModified();
    return typedText() != model_.text(row(), column());
}

bool GridEditing::finish() {
    if (!editor_)
        return true;
    if (!cell_.isValid()) { // its row is gone
        close();
        return true;
    }
    GridEdit edit{row(), column(), typedText()};
    const bool touched = wasTouched();
    close(); // first: a message box of a listener must not find it open
    if (!touched)
        return true;
    if (asks_ && !::ask("„" + grid_.shown(edit.row, edit.column) + "“ ersetzen ?")) {
        next = Next::Asks;
        return true; // nothing is open any more, and his command goes on
    }
    edit.refused = true;
    guarded([&] {
        const GridColumn& settings = model_.columns()[edit.column];
        if (text::isNumber(edit.text)) // whether other texts go is up to the listeners
            text::numberWithin(edit.text, settings.range / settings.factor);
        edit.refused = false;
    });
    ask(&GridListener::validate, edit);
    if (edit.refused || !store(edit)) {
        QApplication::beep();
        return false;
    }
    for (GridListener* listener : QList(listeners))
        if (listeners.contains(listener))
            guarded([&] { listener->afterEdit(edit.row, edit.column); });
    return true;
}

bool GridEditing::store(const GridEdit& edit) {
    bool stored = false;
    guarded([&] {
        try {
            model_.setText(edit.row, edit.column, edit.text);
            stored = true;
        } catch (const DataError& error) {
            model_.changed(edit.row, edit.column);
            if (std::none_of(listeners.begin(), listeners.end(),
                             [&](GridListener* listener) { return listener->notStored(edit, error); }))
                throw;
        }
    });
    return stored;
}

void GridEditing::ask(void (GridListener::*question)(GridEdit&), GridEdit& edit) {
    for (GridListener* listener : QList(listeners)) {
        if (edit.refused)
            return;
        if (!listeners.contains(listener))
            continue;
        bool answered = false;
        guarded([&] {
            (listener->*question)(edit);
            answered = true;
        });
        edit.refused |= !answered;
    }
}

void GridEditing::giveUp() {
    if (editor_)
        close();
}

void GridEditing::giveUpLost() {
    if (!cell_.isValid())
        giveUp();
}

void GridEditing::close() {
    QWidget* editor = std::exchange(editor_, nullptr);
    editor->removeEventFilter(this);
    editor->disconnect(this);
    if (grid_.window()->focusWidget() == editor) // also while another window is in front
        grid_.setFocus();
    editor->hide();
    editor->deleteLater();
}

void GridEditing::place() {
    if (!editor_ || !cell_.isValid())
        return;
    QRect cell = grid_.visualRect(cell_).adjusted(0, 0, -1, -1);
    if (qobject_cast<QLineEdit*>(editor_)) // the others bring a frame of their own
        cell.adjust(2, 2, -2, -2);
    if (qobject_cast<QPlainTextEdit*>(editor_)) // room for a few lines in a low row
        cell.setHeight(qMax(cell.height(), 5 * grid_.fontMetrics().height()));
    if (column() >= grid_.fixedColumns()) // it slides behind these
        cell.setLeft(qMin(qMax(cell.left(), heading_.fixedWidth()), cell.right() + 1));
    editor_->setGeometry(cell);
}

bool GridEditing::moveOn(int step) {
    const int columns = grid_.columnCount();
    const qint64 cells = qint64(grid_.rowCount()) * columns;
    const QModelIndex current = grid_.currentIndex();
    qint64 cell = (current.isValid() ? qint64(current.row()) * columns + current.column() : -1) + step;
    for (; cell >= 0 && cell < cells; cell += step) {
        const int row = int(cell / columns) + 1, column = int(cell % columns);
        if (!grid_.isColumnHidden(column) && !grid_.isRowHidden(row - 1) && model_.isEditable(row, column)) {
            grid_.setCurrent(row, column);
            return true;
        }
    }
    return false;
}

bool GridEditing::goOn(int step) {
    next = Next::Edits;
    const QModelIndex cell = grid_.currentIndex();
    bool stays = false;
    if (step > 0)
        Q_EMIT grid_.cellDone(grid_.currentRow(), grid_.currentColumn(), &stays, step == 1);
    if (stays || grid_.currentIndex() != cell || moveOn(step))
        return true;
    stay();
    return false;
}

void GridEditing::stay() {
    next = grid_.rowCount() > 1 ? Next::Refused : Next::Edits;
}

bool GridEditing::settle() {
    const QPersistentModelIndex cell = cell_;
    const bool open = isOpen();
    if (!finish())
        return false;
    // A listener that went elsewhere has gone to see something, not to type there.
    if (open && next != Next::Asks)
        next = grid_.currentIndex() == cell ? Next::GoesOn : Next::Refused;
    return true;
}

bool GridEditing::finishHere() {
    return isOpen() && settle() && next == Next::GoesOn;
}

void GridEditing::leave(int step) {
    if (finishHere())
        goOn(step);
}

bool GridEditing::eventFilter(QObject* object, QEvent* event) {
    if (object != editor_)
        return false;
    if (event->type() == QEvent::FocusOut) {
        const auto reason = static_cast<QFocusEvent*>(event)->reason();
        if (movesFocus(reason) && !isPartOf(QApplication::focusWidget(), editor_))
            finish();
        return false;
    }
    if (event->type() == QEvent::MouseButtonPress)
        typesOver_ = false;
    if (event->type() != QEvent::KeyPress)
        return false;

    const auto* key = static_cast<QKeyEvent*>(event);
    if (isTab(key) && key->modifiers() & Qt::ControlModifier) { // leaves the grid
        if (finish())
            QCoreApplication::sendEvent(&grid_, event);
        return true;
    }
    switch (key->key()) {
    case Qt::Key_Escape:
        giveUp();
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (isRepeated(key)) // has opened the editor
            return true;
        if (qobject_cast<QPlainTextEdit*>(editor_)
            && key->modifiers() & (Qt::ControlModifier | Qt::ShiftModifier))
            return false; // a new line
        leave(grid_.columnCount());
        return true;
    case Qt::Key_Tab:
        leave(1);
        return true;
    case Qt::Key_Backtab:
        leave(-1);
        return true;
    case Qt::Key_Left:
    case Qt::Key_Home:
        typesOver_ = false;
        return false;
    case Qt::Key_Right:
        if (!typesOver_ || key->modifiers()) // nor the keypad's, as Num may be off
            return false;
        [[fallthrough]];
    case Qt::Key_Up:
    case Qt::Key_Down:
        if (!qobject_cast<QLineEdit*>(editor_)
            && (key->key() != Qt::Key_Right || !qobject_cast<QComboBox*>(editor_))) // others need them
            return false;
        if (finishHere()) {
            const QModelIndex cell = grid_.currentIndex();
            QCoreApplication::sendEvent(&grid_, event); // which may know more rows than there are yet
            if (grid_.currentIndex() == cell)
                stay();
        }
        return true;
    default:
        return false;
    }
}
