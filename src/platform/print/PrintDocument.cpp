#include "platform/print/PrintDocument.h"

#include "platform/forms/Twips.h"
#include "platform/print/PrintRow.h"
#include "platform/text/Error.h"

namespace {

PrintRow blockOf(const TextLines& text, const PrintSettings& settings) {
    return {{{0, text}}, settings.spaceBefore, settings.spaceAfter};
}

/// A closing such as "Mit freundlichen Grüßen" does not stand alone on the last page.
void keepClosing(TextLines& text) {
    constexpr int together = 4; // lines with letters, or up to a paragraph that has more of them itself
    int lettered = 0;
    for (qsizetype i = text.lines.size() - 1; i >= 0 && lettered < together; --i) {
        text.lines[i].withNext |= lettered > 0;
        lettered += !text.lines[i].steps.isEmpty();
        if (text.lines[i].onNewPage || (i > 0 && text.lines[i - 1].withNext))
            break;
    }
}

} // namespace

void PrintSettings::setFont(const QFont& font) {
    fontName = font.family();
    fontSize = font.pointSizeF();
    bold = font.bold();
    italic = font.italic();
    underline = font.underline();
}

struct PrintDocument::Recording {
    explicit Recording(PrintDocument& owner) : document(owner) {}

    PrintDocument& document;
    QString name;
    QPageSize pageSize;
    QSizeF page;
    bool open = false;

    QList<QList<PrintStep>> pages;
    PrintPictures pictures;
    RecentTexts recent;
    StepPainter painter;

    std::function<void()> newPageHandler;
    bool inNewPage = false;
    QList<int> sheets; ///< pages that begin one
    double top = 0;    ///< where the blocks of this page began

    QStringList footer;
    double footerLeft = 0;
    double footerWidth = 0;

    Typesetter typesetter() { return typesetter(document.settings); }
    Typesetter typesetter(const PrintSettings& settings) { return {settings, pictures, recent}; }
    QList<PrintStep>& steps() {
        if (!open)
            throw Error("Es wurde kein Druckdokument begonnen.");
        return pages.last();
    }
    void beginPage();
    void leavePage();
    double room() const;
    void flow(PrintRow& row, double left, const std::function<void()>& leave);
    void print(const TextLines& text);
    double print(const TextLines& text, const QPointF& place);
    QRectF measure(const TextLines& text) const;
};

void PrintDocument::Recording::beginPage() {
    pages.emplaceBack();
    document.y = document.settings.marginTop;
    if (newPageHandler) {
        const PrintSettings before = document.settings;
        inNewPage = true;
        const auto done = qScopeGuard([this] { inNewPage = false; });
        newPageHandler();
        const PrintSettings after = std::exchange(document.settings, before);
        document.settings.marginLeft = after.marginLeft;
        document.settings.marginRight = after.marginRight;
        document.settings.marginTop = after.marginTop;
        document.settings.marginBottom = after.marginBottom;
    }
    document.y = top = document.settings.marginTop;
}

void PrintDocument::Recording::leavePage() {
    PrintSettings settings;
    settings.fontSize = 6;
    const Qt::Alignment alignments[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
    PrintRow row;
    for (int i = 0; i < qMin(3, int(footer.size())); ++i) {
        settings.alignment = alignments[i];
        row.cells.append({0, typesetter(settings).lines(footer[i], footerWidth)});
    }
    constexpr double distance = 80;
    constexpr double unprintable = 240; // of many printers
    const double place = qMin(page.height() - document.settings.marginBottom + distance,
                              page.height() - unprintable - row.height());
    row.take(page.height(), true, {footerLeft, place}, steps());
}

/// Prints a row from y on; what does not fit goes on behind `leave`, which begins the next page.
void PrintDocument::Recording::flow(PrintRow& row, double left, const std::function<void()>& leave) {
    for (;;) {
        document.y += row.take(room(), document.y <= top, {left, document.y}, steps());
        if (row.isDone())
            return;
        leave();
    }
}

/// What is left above the bottom margin.
double PrintDocument::Recording::room() const {
    // Callers compute their own page breaks with rounded heights: one twip must not make a page.
    constexpr double rounding = 1;
    return inNewPage ? PrintRow::endless
                     : page.height() - document.settings.marginBottom - document.y + rounding;
}

void PrintDocument::Recording::print(const TextLines& text) {
    PrintRow row = blockOf(text, document.settings);
    keepClosing(row.cells.first().text);
    flow(row, document.settings.marginLeft, [this] { document.newPage(); });
}

double PrintDocument::Recording::print(const TextLines& text, const QPointF& place) {
    PrintRow row{{{0, text}}};
    return row.take(PrintRow::endless, true, place, steps());
}

QRectF PrintDocument::Recording::measure(const TextLines& text) const {
    const double height = blockOf(text, document.settings).height();
    return {document.settings.marginLeft, document.y, document.textWidth(), height};
}

PrintDocument::PrintDocument(const QPageSize& page) : recording_(std::make_unique<Recording>(*this)) {
    const QSizeF millimetres = page.size(QPageSize::Millimeter);
    recording_->pageSize = page;
    recording_->page = {std::round(millimetres.width() * 1440 / 25.4),
                        std::round(millimetres.height() * 1440 / 25.4)};
}
PrintDocument::~PrintDocument() = default;

void PrintDocument::start(const QString& name) {
    recording_->name = name;
    recording_->pages.clear();
    recording_->sheets.clear();
    recording_->pictures.clear();
    recording_->recent.clear(); // they know pictures by their numbers
    recording_->footer.clear();
    recording_->footerLeft = settings.marginLeft;
    recording_->footerWidth = textWidth();
    recording_->open = true;
    recording_->beginPage();
}

void PrintDocument::end() {
    if (!recording_->open)
        return;
    recording_->leavePage();
    recording_->open = false;
}

void PrintDocument::newPage() {
    if (recording_->inNewPage)
        return;
    recording_->leavePage();
    recording_->beginPage();
}

void PrintDocument::newSheet() {
    newPage();
    recording_->sheets << pageCount();
}

const QList<int>& PrintDocument::sheets() const {
    return recording_->sheets;
}

void PrintDocument::onNewPage(std::function<void()> handler) {
    recording_->newPageHandler = std::move(handler);
}

void PrintDocument::setFooter(const QString& text) {
    recording_->footer = text.split(u'|');
}

QString PrintDocument::name() const {
    return recording_->name;
}
QPageSize PrintDocument::pageSize() const {
    return recording_->pageSize;
}
double PrintDocument::pageWidth() const {
    return recording_->page.width();
}
double PrintDocument::pageHeight() const {
    return recording_->page.height();
}
int PrintDocument::pageCount() const {
    return int(recording_->pages.size());
}
double PrintDocument::textWidth() const {
    return pageWidth() - settings.marginLeft - settings.marginRight;
}

void PrintDocument::text(const QString& text) {
    recording_->print(recording_->typesetter().lines(text, textWidth()));
}
void PrintDocument::text(const RichText& text) {
    recording_->print(recording_->typesetter().lines(text, textWidth()));
}

void PrintDocument::table(const PrintTable& table) {
    const PrintColumns columns(table);
    const double left = settings.marginLeft;
    QList<double> heights{y};
    const auto leave = [&] {
        recording_->steps() += columns.borders(left, heights, settings);
        newPage();
        heights = {y};
    };
    for (PrintRow& row : columns.rows(table, recording_->typesetter())) {
        const double wholePage = pageHeight() - settings.marginTop - settings.marginBottom;
        if (row.height() > recording_->room() && row.height() <= wholePage && y > recording_->top)
            leave();
        recording_->flow(row, left, [&] {
            if (y > heights.last())
                heights << y;
            leave();
        });
        heights << y;
    }
    recording_->steps() += columns.borders(left, heights, settings);
}

double PrintDocument::textBox(const QString& text, double left, double top, double width) {
    return recording_->print(recording_->typesetter().lines(text, width), {left, top});
}
double PrintDocument::textBox(const RichText& text, double left, double top, double width) {
    return recording_->print(recording_->typesetter().lines(text, width), {left, top});
}

QRectF PrintDocument::measure(const QString& text) const {
    return recording_->measure(recording_->typesetter().lines(text, textWidth()));
}
QRectF PrintDocument::measure(const RichText& text) const {
    return recording_->measure(recording_->typesetter().lines(text, textWidth()));
}
QRectF PrintDocument::measure(const PrintTable& table) const {
    const PrintColumns columns(table);
    double height = 0;
    for (const PrintRow& row : columns.rows(table, recording_->typesetter()))
        height += row.height();
    return {settings.marginLeft, y, columns.width(), height};
}

QList<double> PrintDocument::columnWidths(const QStringList& texts) const {
    QList<double> widths = recording_->typesetter().widths(texts);
    for (double& width : widths)
        width = PrintColumns::outer(width);
    return widths;
}

int PrintDocument::fit(const QString& text, double height, double columnWidth) const {
    const bool inTable = columnWidth > 0;
    const TextLines laid =
        recording_->typesetter().lines(text, inTable ? PrintColumns::inner(columnWidth) : textWidth());
    PrintRow row = blockOf(laid, settings);
    row.padding = inTable ? PrintColumns::padding : 0;
    const QString plain = RichText::fromRtf(text).plainText();
    if (row.height() <= height)
        return int(plain.size());
    QList<PrintStep> steps;
    row.take(height - row.after, false, {}, steps);
    const qsizetype lines = row.cells.first().next;
    int end = lines == 0 ? 0 : qMin(laid.lines[lines - 1].end, int(plain.size()));
    while (end > 0 && plain[end - 1] != u' ' && plain[end - 1] != u'\r')
        --end;
    return end;
}

void PrintDocument::line(double x1, double y1, double x2, double y2) {
    recording_->steps() << LineStep{{x1, y1, x2, y2}, penOf(settings)};
}

void PrintDocument::rectangle(const QRectF& rectangle) {
    const QBrush brush = settings.filled ? QBrush(QColor(settings.brushColor)) : QBrush(Qt::NoBrush);
    recording_->steps() << RectangleStep{rectangle, penOf(settings), brush};
}

void PrintDocument::picture(const QImage& picture, const QRectF& rectangle) {
    if (!picture.isNull() && !rectangle.isEmpty())
        recording_->steps() << PictureStep{rectangle, recording_->pictures.add(picture, rectangle.size())};
}

void PrintDocument::paintPage(QPainter& painter, int page) const {
    recording_->painter.paint(painter, recording_->pages.value(page - 1), recording_->pictures);
}

QStringList PrintDocument::steps(int page) const {
    QStringList lines;
    for (const PrintStep& step : recording_->pages.value(page - 1))
        lines << describe(step);
    return lines;
}
