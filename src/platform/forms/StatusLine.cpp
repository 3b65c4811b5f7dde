#include "platform/forms/StatusLine.h"

#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"

#include <QHBoxLayout>
#include <QPainter>

StatusLine::StatusLine(const QStringList& parts, QWidget* parent) : QFrame(parent) {
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(look::margin, 3, look::margin, 3);
    layout->setSpacing(3 * look::gap);
    for (const QString& name : parts) {
        parts_ << named(new Label, name);
        parts_.last()->setShortens(true);
        layout->addWidget(parts_.last(), parts_.size() == 1 ? 1 : 0);
    }
}

void StatusLine::paintEvent(QPaintEvent*) {
    QPainter(this).fillRect(0, 0, width(), 1, palette().mid());
}

Label* StatusLine::part(int number) const {
    if (number < 1 || number > parts_.size())
        throw Error("Die Statuszeile hat keinen Teil " + QString::number(number));
    return parts_[number - 1];
}

Label* StatusLine::part(const QString& name) const {
    for (Label* part : parts_)
        if (text::same(part->objectName(), name))
            return part;
    throw Error("Die Statuszeile hat keinen Teil '" + name + "'");
}

void StatusLine::setText(const QString& name, const QString& text) {
    part(name)->setText(text);
}
void StatusLine::setText(int number, const QString& text) {
    part(number)->setText(text);
}
QString StatusLine::text(const QString& name) const {
    return part(name)->text();
}
QString StatusLine::text(int number) const {
    return part(number)->text();
}
