#include "platform/forms/Boxes.h"

#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/text/Length.h"

#include <QDragEnterEvent>
#include <QMimeData>
#include <QMouseEvent>
#include <QPainter>

MemoBox::MemoBox(QWidget* parent) : QPlainTextEdit(parent) {
    setTabChangesFocus(true);
    connect(this, &QPlainTextEdit::textChanged, this, &MemoBox::changed);
}

QString MemoBox::text() const {
    return toPlainText().replace(u'\n', "\r\n");
}

void MemoBox::setText(const QString& text) {
    const QString lines = look::lines(text);
    if (lines != toPlainText())
        setPlainText(lines);
    else
        document()->clearUndoRedoStacks(); // what led to it belongs to another text
}

// How many characters can still be put in place of the selection; a line end counts as the two that are
// stored.
qsizetype MemoBox::room() const {
    if (limit_ <= 0)
        return std::numeric_limits<int>::max();
    const QString selected = textCursor().selectedText();
    return limit_ - text().size() + selected.size() + selected.count(QChar::ParagraphSeparator);
}

void MemoBox::keyPressEvent(QKeyEvent* event) {
    const bool lineEnd = isEnter(event) && !isShortcut(event);
    if ((lineEnd || writes(event)) && room() < (lineEnd ? 2 : event->text().size()))
        return;
    QPlainTextEdit::keyPressEvent(event);
}

void MemoBox::insertFromMimeData(const QMimeData* source) {
    const QString pasted = look::lines(source->text());
    if (pasted.isEmpty()) // a picture takes nothing's place
        return;
    qsizetype free = room(), fits = 0;
    while (fits < pasted.size() && (free -= pasted[fits] == u'\n' ? 2 : 1) >= 0)
        ++fits;
    textCursor().insertText(text::cut(pasted, fits));
    if (fits < pasted.size())
        hintCut(this, limit_);
}

TickList::TickList(QWidget* parent) : QListWidget(parent) {
    setUniformItemSizes(true);
}

void TickList::add(const QString& text, const QVariant& key, bool ticked) {
    auto* item = new QListWidgetItem(text);
    item->setData(Qt::UserRole, key);
    item->setFlags(item->flags() | Qt::ItemIsUserCheckable);
    item->setCheckState(ticked ? Qt::Checked : Qt::Unchecked);
    addItem(item);
}

QVariant TickList::key(int row) const {
    return item(row)->data(Qt::UserRole);
}

bool TickList::isTicked(int row) const {
    return item(row)->checkState() == Qt::Checked;
}

void TickList::setTicked(int row, bool ticked) {
    item(row)->setCheckState(ticked ? Qt::Checked : Qt::Unchecked);
}

static const QString noPicture = "Kein Bild vorhanden";

PictureBox::PictureBox(QWidget* parent) : QFrame(parent) {
    setToolTip(noPicture);
}

void PictureBox::setPicture(const QImage& picture) {
    picture_ = picture;
    if (toolTip().isEmpty() || toolTip() == noPicture)
        setToolTip(picture.isNull() ? noPicture : QString());
    update();
}

void PictureBox::paintEvent(QPaintEvent* event) {
    QFrame::paintEvent(event);
    QPainter painter(this);
    if (picture_.isNull()) {
        QRect place(0, 0, 2 * look::iconSize, 2 * look::iconSize);
        place.moveCenter(rect().center());
        look::icon("view-preview").paint(&painter, place, Qt::AlignCenter, QIcon::Disabled);
        return;
    }
    const QSizeF size = QSizeF(picture_.size()).scaled(contentsRect().size(), Qt::KeepAspectRatio);
    QRectF place({}, size);
    place.moveCenter(QRectF(contentsRect()).center());
    const QSize dots = (size * devicePixelRatioF()).toSize();
    // Qt's painter shrinks large photos roughly.
    painter.drawImage(place, dots.width() < picture_.width()
                                 ? picture_.scaled(dots, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                                 : picture_);
}

void PictureBox::mousePressEvent(QMouseEvent* event) {
    pressed_ = event->button() == Qt::LeftButton;
    event->setAccepted(pressed_);
}

void PictureBox::mouseReleaseEvent(QMouseEvent* event) {
    if (std::exchange(pressed_, false) && rect().contains(event->position().toPoint()))
        Q_EMIT clicked();
}

static QString firstFile(const QMimeData& data) {
    const auto urls = data.urls();
    for (const QUrl& url : urls)
        if (url.isLocalFile())
            return files::pathText(url.toLocalFile());
    return {};
}

void PictureBox::dragEnterEvent(QDragEnterEvent* event) {
    if (firstFile(*event->mimeData()).isEmpty())
        return;
    event->setDropAction(Qt::CopyAction);
    event->accept();
}

void PictureBox::dropEvent(QDropEvent* event) {
    const QString path = firstFile(*event->mimeData());
    event->setDropAction(Qt::CopyAction);
    event->accept();
    Q_EMIT fileDropped(path);
}
