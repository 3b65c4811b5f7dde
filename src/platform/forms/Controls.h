#pragma once

#include "platform/forms/Keys.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>
#include <QPushButton>
#include <QRadioButton>
#include <QTimer>

#include <functional>

/// The small controls. Their signals come alike for the user and for code that sets them, because windows
/// rely on it; edited() alone is the user's. "Visible" is a state that windows read back: ask !isHidden().

/// Plain text always: "<neu>" is shown as it stands.
class Label : public QLabel {
    Q_OBJECT
public:
    explicit Label(const QString& text = {}, QWidget* parent = nullptr);
    void setText(const QString& text);
    /// For stored texts of any length: gives way when room is short and then ends in "...", with the whole
    /// text as its tip. Captions never do.
    void setShortens(bool shortens);
    QSize minimumSizeHint() const override;

Q_SIGNALS:
    void clicked();

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {} ///< is one click

private:
    bool shortens_ = false;
    bool pressed_ = false;
};

/// In grey: what can be done here.
Label* hintLabel(const QString& text = {});

/// One line of text. Enter moves to the next field after entered(); the text is selected when the field is
/// reached by key. What cannot be typed is answered by a hint below the box; pasted lines become one.
class TextBox : public QLineEdit, public Entry {
    Q_OBJECT
public:
    explicit TextBox(QWidget* parent = nullptr);
    /// Longest text that can be typed; longer text that is already there stays whole. 0: no limit.
    void setTypingLimit(int characters) { limit_ = characters; }
    /// For telephone numbers: what would be too long goes without its blanks, rather than without its end.
    void setYieldsBlanks(bool yields) { yieldsBlanks_ = yields; }
    void clear() { setText({}); } ///< for good: QLineEdit's can be undone
    /// For searches: Enter leads to no other box, and the next text replaces this one.
    void setStaysAtEnter(bool stays) { staysAtEnter_ = stays; }
    /// Raises left() when the user was in the box and has not left it yet.
    bool settle() override;
    /// The same while he looks into another window: he goes on typing when he is back.
    virtual void settleMeanwhile() { settle(); }

Q_SIGNALS:
    void changed();
    void edited();
    void entered(); ///< Enter, before the focus moves
    void reached(); ///< coming back from a message box or another program is no reaching,
    void left();    ///< and going there no leaving

protected:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    /// Whether the box may hold this text while the user types.
    virtual bool accepts(const QString& text) const;
    virtual QString pasting(const QString& text) const; ///< what the box takes of it
    virtual QString expected() const { return {}; }     ///< what the hint says when it may not
    void refuse();
    virtual void reaching() {} ///< runs before reached()
    /// Runs before left(); false when what was typed does not go.
    virtual bool leaving() { return true; }

private:
    void mend();

    class Typing; // the validator of user input
    int limit_ = 0;
    bool yieldsBlanks_ = false;
    bool staysAtEnter_ = false;
    std::optional<std::pair<QString, int>> mended_; // what it makes of a refused text, and the cursor there
    bool inside_ = false;
};

/// How a stored whole number is shown: 250 with factor 100 as "2,50".
struct NumberForm {
    QString format = QStringLiteral("#,##0.00");
    double factor = 1;
};

/// Takes only the signs of German numbers, and shows the number in its form when it is left. An empty box
/// leaves the number as it was, unless empty means 0. So does what is no number, as with a decimal point, or
/// out of its range, such as a scanned barcode: the user is told so when he leaves the box.
///
///     box->setForm({"#,##0.00", 100});
///     box->setRange({0, 10000});        // 0,00 to 100,00
///     box->setStored(250);              // shows 2,50; number() is 2.5
class NumberBox : public TextBox {
    Q_OBJECT
public:
    explicit NumberBox(QWidget* parent = nullptr);
    void setForm(const NumberForm& form) { form_ = form; }
    void setEmptyIsZero(bool zero = true) { emptyIsZero_ = zero; }
    void setRange(Range stored) { range_ = stored; } ///< at first up to a thousand million, shown
    /// What stands there is a number that goes. If not, number() is the old one.
    bool isValid() const { return typed().has_value(); }

    double number() const;
    void setNumber(double number);
    qint64 stored() const; ///< number times factor, halves to even
    void setStored(qint64 stored) { setNumber(double(stored) / form_.factor); }
    void settleMeanwhile() override;

protected:
    void showEvent(QShowEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    bool accepts(const QString& text) const override;
    QString pasting(const QString& text) const override;
    QString expected() const override;
    void reaching() override;
    bool leaving() override;
    bool focusNextPrevChild(bool next) override; ///< stays when the number is refused

private:
    Range range() const;
    std::optional<double> typed() const;
    double settled() const;
    bool restore();
    void markAnew();
    void ungroup();

    NumberForm form_;
    std::optional<Range> range_;
    double number_ = 0;
    double before_ = 0; // what the user began with
    bool emptyIsZero_ = false;
    QString numberText_;     // which showed number_, perhaps with fewer decimals
    bool untouched_ = false; // since the user came into it
    bool shownAnew_ = false; // and had no focus since
};

/// A number that is only shown.
class NumberLabel : public Label {
    Q_OBJECT
public:
    explicit NumberLabel(QWidget* parent = nullptr);
    void setForm(const NumberForm& form) { form_ = form; }

    double number() const { return number_; }
    void setNumber(double number);
    qint64 stored() const;
    void setStored(qint64 stored) { setNumber(double(stored) / form_.factor); }

private:
    NumberForm form_;
    double number_ = 0;
};

/// A date without time of day, with a calendar. It is typed like a text, in full or without what follows from
/// the date that is shown: "24.12.", "2412", "24" (see text::typedDate). When the box is left with anything
/// else, the user is told so and the old date returns.
class DateBox : public QDateEdit, public Entry {
    Q_OBJECT
public:
    explicit DateBox(QWidget* parent = nullptr);
    QDateTime value() const; ///< midnight, as platform/text keeps dates
    void setValue(const QDateTime& date);
    /// Shows today, also when the window stays open overnight, until a date is typed or set. changed() comes
    /// on each new day; isToday() tells that from a date of the user's.
    void setToday();
    bool isToday() const { return today_.isActive() && !typing(); }
    /// An entry begins: it is of today, however late it is stored. A date of the user's own stays his.
    void holdToday();
    bool isHeld() const { return value().date() == held_; }
    void releaseToday(); ///< nothing is left of that entry
    /// A date typed without a year is near to the shown one (text::yearAround), unless the box is told that
    /// it begins a period, whose end then follows it, or that from now on it follows another day.
    void setBefore(DateBox* end);
    void setAfter(std::function<QDate()> first) { ///< counts more than setBefore()
        after_ = std::move(first);
        follows_ = true;
    }
    bool settle() override;

Q_SIGNALS:
    void changed(); ///< also while a date is being typed

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    bool eventFilter(QObject* text, QEvent* event) override;
    /// Leaves the box instead of going through day, month and year; stays when the date is refused.
    bool focusNextPrevChild(bool next) override;
    QValidator::State validate(QString& text, int& cursor) const override;

private:
    bool typing() const { return lineEdit()->signalsBlocked(); }
    std::optional<QDate> read(const QString& typed) const;
    void markAll(); ///< what is typed next replaces the date, also after a click

    QPointer<const DateBox> end_;
    std::function<QDate()> after_;
    bool follows_ = false;   ///< no date was set since setAfter(): a day alone is the first such one
    QTimer today_;           ///< runs while the box shows today by itself
    bool untouched_ = false; ///< since markAll()
    QDate held_;
};

/// Sends the user to a box, above all back to one for another try: what he types next replaces its text.
void backTo(QWidget* box);

/// A button with a picture from the icon theme, and below it a caption when setText() gives it one. It takes
/// the focus, so that the field left for it is stored first.
///
///     auto* save = named(new PictureButton("document-save", "Vorgang speichern"), "cmd1", 5);
///     save->setText("Speichern");
class PictureButton : public QPushButton {
    Q_OBJECT
public:
    explicit PictureButton(const QString& icon, const QString& tip = {}, QWidget* parent = nullptr);
    void setPicture(const QString& icon);
    void setStaysPressed(bool stays) { setCheckable(stays); }
    /// Each click counts, however quick, as when pages are turned. Else a double-click is one click.
    void setGoesBySteps() { goesBySteps_ = true; }
    bool goesBySteps() const { return goesBySteps_; }
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QSize pictureSize() const;
    bool goesBySteps_ = false;
};

/// A drop-down list whose entries carry a key. chosen() comes for every choice, also of the same entry again.
class ComboBox : public QComboBox {
    Q_OBJECT
public:
    explicit ComboBox(QWidget* parent = nullptr);
    void add(const QString& text, const QVariant& key = {});
    void choose(int index);
    void chooseText(const QString& text); ///< an Error when the list has no such entry
    bool chooseKey(const QVariant& key);  ///< false when the list has no such key
    QVariant key() const { return currentData(); }
    void showPopup() override;

Q_SIGNALS:
    void chosen(int index);

protected:
    void wheelEvent(QWheelEvent* event) override; ///< scrolls the form, never the value
};

class CheckBox : public QCheckBox {
    Q_OBJECT
public:
    using QCheckBox::QCheckBox;
};

/// One of several; choosing it, in code too, raises chosen() even when it is the chosen one already.
class OptionButton : public QRadioButton {
    Q_OBJECT
public:
    explicit OptionButton(const QString& text, QWidget* parent = nullptr);
    void choose();

Q_SIGNALS:
    void chosen();
};
