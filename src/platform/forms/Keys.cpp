#include "platform/forms/Keys.h"

#include <QApplication>

namespace {
class SecondClick : public QObject {
public:
    SecondClick() : QObject(qApp) { qApp->installEventFilter(this); }

protected:
    bool eventFilter(QObject* object, QEvent* event) override {
        const bool second = event->type() == QEvent::MouseButtonDblClick;
        if (!object->isWidgetType() || !(second || event->type() == QEvent::MouseButtonPress))
            return false;
        qApp->removeEventFilter(this);
        deleteLater();
        return second;
    }
};
} // namespace

void ignoreSecondClick() {
    new SecondClick;
}
