#include "platform/forms/Look.h"

#include "platform/forms/Style.h"

#include <QApplication>
#include <QFontDatabase>
#include <QImageReader>
#include <QLayout>
#include <QLibraryInfo>
#include <QLocale>
#include <QRegularExpression>
#include <QStandardPaths>
#include <QTranslator>
#include <QWidget>

static void speakGerman(QApplication& application) {
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Germany));
    auto* texts = new QTranslator(&application); // of Qt's own buttons and dialogs
    if (texts->load("qtbase_de", QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        QApplication::installTranslator(texts);
}

// Without a desktop nobody tells Qt which theme there is and where.
static void findIcons() {
    QStringList folders = QStandardPaths::locateAll(QStandardPaths::GenericDataLocation, "icons",
                                                    QStandardPaths::LocateDirectory);
    if (!folders.contains("/usr/share/icons"))
        folders << "/usr/share/icons";
    QIcon::setThemeSearchPaths(folders);
    QIcon::setThemeName("breeze");
    QIcon::setFallbackThemeName("breeze");
}

void look::apply(QApplication& application) {
    speakGerman(application);
    findIcons();
    auto* style = new Style;
    QApplication::setStyle(style);
    QApplication::setPalette(style->standardPalette());
    QFont font = QFontDatabase::systemFont(QFontDatabase::GeneralFont);
    if (QFontDatabase::families().contains("Liberation Sans"))
        font = QFont("Liberation Sans");
    font.setPointSizeF(9.5);
    QApplication::setFont(font);
    QImageReader::setAllocationLimit(1024);       // MB; cameras take larger pictures than Qt expects
    QApplication::setKeyboardInputInterval(1000); // for typing the beginning of a name in a list
}

QIcon look::icon(const QString& name) {
    QIcon icon = QIcon::fromTheme(name);
    if (icon.isNull())
        qWarning().noquote() << "No picture named" << name;
    return icon;
}

QString look::lines(QString text) {
    return text.replace("\r\n", "\n").replace(u'\r', u'\n');
}

QString look::oneLine(QString text) {
    static const QRegularExpression end("\\R\\z"), between("\\R|\t");
    return text.remove(end).replace(between, " ");
}

void look::space(QLayout* layout, bool framed) {
    layout->setSpacing(gap);
    const int around = framed ? margin : 0;
    layout->setContentsMargins(around, around, around, around);
}

void look::keepPlace(QWidget* control) {
    QSizePolicy policy = control->sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    control->setSizePolicy(policy);
}
