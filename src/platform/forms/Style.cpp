#include "platform/forms/Style.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QPainter>
#include <QPainterPath>
#include <QStyleFactory>
#include <QStyleOption>
#include <QTimer>
#include <QWindow>

namespace {

const QColor window(0xF3F4F6), paper(0xFFFFFF), ink(0x1F2933), faded(0x98A2AE);
const QColor line(0xC2C9D1), darkLine(0x8D99A6), softLine(0xDDE1E6);
const QColor card(0xFAFBFC), accent(0x2B6CB0), hovered(0xEDF3F9), pressed(0xD3E2F1), header(0xE9ECF0);

constexpr int scrollBarWidth = 13;
constexpr int titleTop = 7; // of a group box

QFont bold(const QWidget* widget) {
    QFont font = widget ? widget->font() : QFont();
    font.setBold(true);
    return font;
}

// A frame of one sharp device-independent pixel.
void box(QPainter* painter, const QRect& rect, const QColor& fill, const QColor& border, double radius = 3) {
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(border.isValid() ? QPen(border, 1) : QPen(Qt::NoPen));
    painter->setBrush(fill.isValid() ? QBrush(fill) : QBrush(Qt::NoBrush));
    painter->drawRoundedRect(QRectF(rect).adjusted(0.5, 0.5, -0.5, -0.5), radius, radius);
    painter->restore();
}

void focusRing(QPainter* painter, const QRect& rect, double radius = 3) {
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(QPen(accent, 2));
    painter->setBrush(Qt::NoBrush);
    painter->drawRoundedRect(QRectF(rect).adjusted(1, 1, -1, -1), radius, radius);
    painter->restore();
}

void chevron(QPainter* painter, const QRect& rect, const QColor& color) {
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(QPen(color, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    const QPointF centre = QRectF(rect).center();
    painter->drawPolyline(
        QPolygonF{centre + QPointF(-3.5, -1.5), centre + QPointF(0, 2), centre + QPointF(3.5, -1.5)});
    painter->restore();
}

void tick(QPainter* painter, const QRectF& rect, const QColor& color) {
    painter->setPen(QPen(color, 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    const auto at = [&](double x, double y) {
        return rect.topLeft() + QPointF(x * rect.width(), y * rect.height());
    };
    painter->drawPolyline(QPolygonF{at(0.24, 0.52), at(0.43, 0.70), at(0.77, 0.31)});
}

} // namespace

Style::Style() : QProxyStyle(QStyleFactory::create("Fusion")) {}

QPalette Style::standardPalette() const {
    QPalette palette(ink, window, paper, darkLine, line, ink, paper, paper, window);
    palette.setColor(QPalette::AlternateBase, QColor(0xF7F9FB));
    palette.setColor(QPalette::Button, window);
    palette.setColor(QPalette::Midlight, softLine);
    palette.setColor(QPalette::Highlight, accent);
    palette.setColor(QPalette::HighlightedText, paper);
    palette.setColor(QPalette::Inactive, QPalette::Highlight, QColor(0xC9D8E8));
    palette.setColor(QPalette::Inactive, QPalette::HighlightedText, ink);
    palette.setColor(QPalette::Link, accent);
    palette.setColor(QPalette::PlaceholderText, QColor(0x74818E));
    palette.setColor(QPalette::ToolTipBase, QColor(0xFFFBE6));
    palette.setColor(QPalette::ToolTipText, ink);
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, QColor(0x7D8894));
    palette.setColor(QPalette::Disabled, QPalette::Base, window);
    palette.setColor(QPalette::Disabled, QPalette::Highlight, line);
    return palette;
}

int Style::pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const {
    switch (metric) {
    case PM_ScrollBarExtent:
        return scrollBarWidth;
    case PM_SplitterWidth:
        return 7;
    case PM_TabBarBaseOverlap: // the tabs' lower line is the frame's upper one
        return 1;
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
        return 16;
    case PM_ButtonShiftHorizontal:
    case PM_ButtonShiftVertical:
        return 0;
    case PM_LayoutHorizontalSpacing:
    case PM_LayoutVerticalSpacing:
        return 6;
    default:
        return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int Style::styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                     QStyleHintReturn* data) const {
    switch (hint) {
    case SH_ComboBox_Popup: // the list opens below the box, not over it
    case SH_DialogButtonBox_ButtonsHaveIcons:
        return 0;
    case SH_ToolTip_WakeUpDelay:
        return 500;
    default:
        return QProxyStyle::styleHint(hint, option, widget, data);
    }
}

QSize Style::sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contents,
                              const QWidget* widget) const {
    QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
    const int textHeight = option ? option->fontMetrics.height() : 0;
    switch (type) {
    case CT_PushButton: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        const int icon = button && !button->icon.isNull() ? button->iconSize.height() : 0;
        size.setHeight(std::max({look::controlHeight, textHeight + 10, icon + 6}));
        size.setWidth(qMax(size.width(), contents.width() + 24));
        break;
    }
    case CT_LineEdit:
    case CT_ComboBox:
    case CT_SpinBox:
        size.setHeight(qMax(look::controlHeight, textHeight + 10));
        break;
    case CT_ItemViewItem:
        size.setHeight(qMax(size.height(), textHeight + 5));
        break;
    case CT_GroupBox:
        size.rwidth() += 2 * look::margin;
        break;
    default:
        break;
    }
    return size;
}

QRect Style::subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const {
    const QRect rect = QProxyStyle::subElementRect(element, option, widget);
    const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
    if (element == SE_LineEditContents && frame && frame->lineWidth > 0)
        return rect.adjusted(2, 0, -2, 0);
    return rect;
}

static bool isTip(const QObject* widget) {
    return widget->inherits("QTipLabel");
}

void Style::polish(QWidget* widget) {
    QProxyStyle::polish(widget);
    if (qobject_cast<QAbstractButton*>(widget) || qobject_cast<QComboBox*>(widget))
        widget->setAttribute(Qt::WA_Hover);
    if (auto* button = qobject_cast<QAbstractButton*>(widget)) {
        button->installEventFilter(this);
        // Screen readers press it without a click.
        connect(button, &QAbstractButton::pressed, button, [button] { settleBefore(button); });
    }
    if (isTip(widget))
        widget->installEventFilter(this);
}

// A tool tip leaves the click to what it covers. Qt passes that on only while its window is on the screen.
static void letThrough(QWidget* tip) {
    QTimer::singleShot(0, tip, [tip] {
        for (const bool through : {false, true})
            tip->windowHandle()->setFlag(Qt::WindowTransparentForInput, through);
    });
}

// A button's key acts at once. Qt shows it pressed for a tenth of a second first, in which the user types on.
bool Style::eventFilter(QObject* button, QEvent* event) {
    if (event->type() == QEvent::Show && isTip(button))
        letThrough(static_cast<QWidget*>(button));
    if (event->type() != QEvent::Shortcut || static_cast<QShortcutEvent*>(event)->isAmbiguous())
        return false;
    static_cast<QAbstractButton*>(button)->click();
    return true;
}

QRect Style::subControlRect(ComplexControl control, const QStyleOptionComplex* option, SubControl part,
                            const QWidget* widget) const {
    const auto* slider = qstyleoption_cast<const QStyleOptionSlider*>(option);
    const auto* group = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
    if (control == CC_GroupBox && group && !(group->subControls & SC_GroupBoxCheckBox)) {
        const QFontMetrics metrics(bold(widget));
        const QSize title = group->text.isEmpty() ? QSize() : metrics.size(Qt::TextShowMnemonic, group->text);
        if (part == SC_GroupBoxLabel)
            return {QPoint(look::margin, titleTop), title};
        return part == SC_GroupBoxContents && !title.isEmpty()
                   ? option->rect.adjusted(0, titleTop + title.height() - 3, 0, 0)
                   : option->rect;
    }
    if (control != CC_ScrollBar || !slider)
        return QProxyStyle::subControlRect(control, option, part, widget);
    // No arrows: the handle has the whole length.
    const bool lying = slider->orientation == Qt::Horizontal;
    const int length = lying ? option->rect.width() : option->rect.height();
    const qint64 range = qint64(slider->maximum) - slider->minimum;
    int handle = length;
    if (range > 0)
        handle = qBound(qMin(28, length), int(qint64(slider->pageStep) * length / (range + slider->pageStep)),
                        length);
    const int start = sliderPositionFromValue(slider->minimum, slider->maximum, slider->sliderPosition,
                                              length - handle, slider->upsideDown);
    const auto stretch = [&](int from, int to) {
        const QRect rect = lying ? QRect(from, 0, to - from, option->rect.height())
                                 : QRect(0, from, option->rect.width(), to - from);
        return visualRect(slider->direction, option->rect, rect.translated(option->rect.topLeft()));
    };
    switch (part) {
    case SC_ScrollBarGroove:
        return option->rect;
    case SC_ScrollBarSlider:
        return stretch(start, start + handle);
    case SC_ScrollBarSubPage:
        return stretch(0, start);
    case SC_ScrollBarAddPage:
        return stretch(start + handle, length);
    default:
        return {};
    }
}

/// A row in the accent colour.
static bool isMarked(const QStyleOption* option) {
    constexpr QStyle::State marked = QStyle::State_Selected | QStyle::State_Active;
    return (option->state & marked) == marked;
}

void Style::drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                          const QWidget* widget) const {
    const bool enabled = option->state & State_Enabled;
    const bool over = enabled && option->state & State_MouseOver;
    const bool focused = option->state & State_HasFocus;
    switch (element) {
    case PE_PanelButtonCommand: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        const bool down = option->state & (State_Sunken | State_On);
        const bool flat = button && button->features & QStyleOptionButton::Flat;
        const bool preset = button && button->features & QStyleOptionButton::DefaultButton;
        if (flat && !down && !over && !focused)
            return;
        const QColor fill = down ? pressed : over ? hovered : flat ? QColor() : enabled ? paper : window;
        box(painter, option->rect, fill,
            down || preset ? accent
            : over         ? darkLine
            : enabled      ? line
                           : softLine);
        if (focused)
            focusRing(painter, option->rect);
        return;
    }
    case PE_FrameDefaultButton:
        return;
    case PE_FrameFocusRect:
        if (qobject_cast<const QAbstractButton*>(widget) && !widget->inherits("QCheckBox")
            && !widget->inherits("QRadioButton"))
            return; // the panel shows it
        box(painter, option->rect, {}, accent, 2);
        return;
    case PE_PanelLineEdit: {
        const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
        if (!frame || frame->lineWidth <= 0) {
            painter->fillRect(option->rect, option->palette.brush(QPalette::Base));
            return;
        }
        const bool locked = option->state & State_ReadOnly;
        box(painter, option->rect, locked ? window : option->palette.color(QPalette::Base),
            over && !locked      ? darkLine
            : enabled && !locked ? line
                                 : softLine);
        if (focused)
            focusRing(painter, option->rect);
        return;
    }
    case PE_FrameLineEdit:
        box(painter, option->rect, {}, line);
        if (focused)
            focusRing(painter, option->rect);
        return;
    case PE_Frame:
        box(painter, option->rect, {}, line, 0);
        return;
    case PE_FrameTabWidget: // what lies in it has frames of its own
        painter->fillRect(option->rect.left(), option->rect.top(), option->rect.width(), 1, line);
        return;
    case PE_FrameGroupBox:
        box(painter, option->rect, {}, softLine, 4);
        return;
    case PE_IndicatorBranch: {
        QStyleOption arrow = *option;
        if (isMarked(option))
            arrow.palette.setColor(QPalette::WindowText, option->palette.highlightedText().color());
        return QProxyStyle::drawPrimitive(element, &arrow, painter, widget);
    }
    case PE_IndicatorItemViewItemCheck:
    case PE_IndicatorCheckBox: {
        const QRectF rect = QRectF(option->rect).adjusted(0.5, 0.5, -0.5, -0.5);
        const bool on = option->state & (State_On | State_NoChange);
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setPen(QPen(on ? (enabled ? accent : faded) : over ? accent : darkLine, 1));
        painter->setBrush(on ? (enabled ? accent : faded) : enabled ? paper : window);
        painter->drawRoundedRect(rect, 2.5, 2.5);
        if (option->state & State_On)
            tick(painter, rect, paper);
        else if (option->state & State_NoChange)
            painter->fillRect(rect.adjusted(4, 6.5, -4, -6.5), paper);
        painter->restore();
        return;
    }
    case PE_IndicatorRadioButton: {
        const QRectF rect = QRectF(option->rect).adjusted(0.5, 0.5, -0.5, -0.5);
        const bool on = option->state & State_On;
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setPen(QPen(on ? (enabled ? accent : faded) : over ? accent : darkLine, 1));
        painter->setBrush(on ? (enabled ? accent : faded) : enabled ? paper : window);
        painter->drawEllipse(rect);
        if (on) {
            painter->setPen(Qt::NoPen);
            painter->setBrush(paper);
            painter->drawEllipse(rect.center(), 2.8, 2.8);
        }
        painter->restore();
        return;
    }
    default:
        QProxyStyle::drawPrimitive(element, option, painter, widget);
    }
}

/// For marked rows, where the dark lines of a theme's picture would vanish.
static QIcon inColor(const QIcon& icon, const QSize& size, const QColor& color) {
    QPixmap picture = icon.pixmap(size);
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), color);
    painter.end();
    QIcon colored;
    colored.addPixmap(picture, QIcon::Selected);
    return colored;
}

void Style::drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                        const QWidget* widget) const {
    const bool enabled = option->state & State_Enabled;
    const bool over = enabled && option->state & State_MouseOver;
    switch (element) {
    case CE_HeaderSection: {
        const QRect& rect = option->rect;
        painter->fillRect(rect, option->state & State_Sunken ? pressed : header);
        painter->fillRect(rect.right(), rect.top(), 1, rect.height(), line);
        painter->fillRect(rect.left(), rect.bottom(), rect.width(), 1, line);
        return;
    }
    case CE_HeaderEmptyArea:
        painter->fillRect(option->rect, header);
        painter->fillRect(option->rect.left(), option->rect.bottom(), option->rect.width(), 1, line);
        return;
    case CE_Splitter:
        if (over || option->state & State_Sunken) {
            const bool lying = option->state & State_Horizontal;
            QRect rect = option->rect;
            lying ? rect.adjust(2, 0, -2, 0) : rect.adjust(0, 2, 0, -2);
            painter->fillRect(rect, QColor(0x9DBBDA));
        }
        return;
    case CE_TabBarTabShape: {
        const auto* tab = qstyleoption_cast<const QStyleOptionTab*>(option);
        const bool chosen = option->state & State_Selected;
        QRect rect = option->rect;
        if (!tab || tab->shape != QTabBar::RoundedNorth)
            break;
        if (chosen || over)
            painter->fillRect(rect.adjusted(0, 0, 0, -1), chosen ? paper : hovered);
        painter->fillRect(rect.left(), rect.bottom(), rect.width(), 1, chosen ? paper : line);
        if (chosen) {
            painter->fillRect(rect.left(), rect.top(), 1, rect.height(), line);
            painter->fillRect(rect.right(), rect.top(), 1, rect.height(), line);
            painter->fillRect(rect.left(), rect.top(), rect.width(), 2, accent);
        }
        return;
    }
    case CE_ItemViewItem: {
        const auto* item = qstyleoption_cast<const QStyleOptionViewItem*>(option);
        if (!item || !isMarked(item) || item->icon.name().isEmpty())
            break;
        QStyleOptionViewItem light = *item;
        light.icon = inColor(item->icon, item->decorationSize, item->palette.highlightedText().color());
        return QProxyStyle::drawControl(element, &light, painter, widget);
    }
    default:
        break;
    }
    QProxyStyle::drawControl(element, option, painter, widget);
}

void Style::drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                               const QWidget* widget) const {
    const bool enabled = option->state & State_Enabled;
    const bool over = enabled && option->state & State_MouseOver;
    switch (control) {
    case CC_ComboBox: {
        const auto* combo = qstyleoption_cast<const QStyleOptionComboBox*>(option);
        if (!combo->frame) {
            painter->fillRect(option->rect, option->palette.brush(QPalette::Base));
        } else {
            const bool open = option->state & State_On;
            box(painter, option->rect,
                !enabled                   ? window
                : over && !combo->editable ? hovered
                                           : paper,
                over || open ? darkLine
                : enabled    ? line
                             : softLine);
            if (option->state & State_HasFocus)
                focusRing(painter, option->rect);
        }
        chevron(painter, proxy()->subControlRect(control, option, SC_ComboBoxArrow, widget),
                enabled ? QColor(0x52606D) : faded);
        return;
    }
    case CC_GroupBox: {
        const auto* group = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
        if (group->subControls & SC_GroupBoxCheckBox)
            break;
        if (!(group->features & QStyleOptionFrame::Flat))
            box(painter, option->rect, card, softLine, 4);
        painter->save();
        painter->setFont(bold(widget));
        drawItemText(painter, proxy()->subControlRect(control, option, SC_GroupBoxLabel, widget),
                     Qt::AlignLeft | Qt::AlignVCenter | Qt::TextShowMnemonic, option->palette, enabled,
                     group->text, QPalette::WindowText);
        painter->restore();
        return;
    }
    case CC_ScrollBar: {
        const auto* slider = qstyleoption_cast<const QStyleOptionSlider*>(option);
        painter->fillRect(option->rect, QColor(0xF0F2F4));
        if (slider->maximum <= slider->minimum)
            return;
        const QRect handle = proxy()->subControlRect(control, option, SC_ScrollBarSlider, widget);
        const bool held = option->state & State_Sunken && option->activeSubControls & SC_ScrollBarSlider;
        box(painter, handle.adjusted(3, 3, -3, -3),
            held   ? QColor(0x7B8794)
            : over ? QColor(0x9AA5B1)
                   : QColor(0xBCC4CD),
            {}, 3.5);
        return;
    }
    default:
        break;
    }
    QProxyStyle::drawComplexControl(control, option, painter, widget);
}
