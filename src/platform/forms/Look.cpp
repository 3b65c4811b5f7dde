#include "platform/forms/Look.h"

#include "platform/forms/Style.h"

#include <QApplication>
#include <QFile>
#include <QFontDatabase>
#include <QIconEngine>
#include <QImageReader>
#include <QLayout>
#include <QLibraryInfo>
#include <QLocale>
#include <QRegularExpression>
#include <QSettings>
#include <QStandardPaths>
#include <QTranslator>
#include <QWidget>

#include <clocale>

static void speakGerman(QApplication& application) {
    setlocale(LC_NUMERIC, "C"); // Qt took over the desk's, by which libraries write 1,5 where files need 1.5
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
    application.setProperty("KDE_COLOR_SCHEME_PATH", "own"); // else KDE gives us its colours when they change
    QFont font = QFontDatabase::systemFont(QFontDatabase::GeneralFont);
    if (QFontDatabase::families().contains("Liberation Sans"))
        font = QFont("Liberation Sans");
    font.setPointSizeF(9.5);
    QApplication::setFont(font);
    // Word's own: else letters get a far wider one. Carlito is as wide as Calibri.
    for (const char* name : {"Calibri", "Calibri Light"})
        QFont::insertSubstitutions(name, {"Carlito", "Liberation Sans"});
    for (const char* name : {"Aptos", "Aptos Display"})
        QFont::insertSubstitution(name, "Liberation Sans");
    QImageReader::setAllocationLimit(1024);       // MB; cameras take larger pictures than Qt expects
    QApplication::setKeyboardInputInterval(1000); // for typing the beginning of a name in a list
}

namespace {

/// A theme draws each size anew, sometimes as another thing, and Qt takes a larger one for a finer screen.
/// This one looks everywhere as on a screen of 100 %, only sharper.
class ThemeDrawing : public QIconEngine {
public:
    explicit ThemeDrawing(const QString& name) : name_(name) {}

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override {
        drawing(rect.width()).paint(painter, rect, Qt::AlignCenter, mode, state);
    }
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
        return scaledPixmap(size, mode, state, 1);
    }
    QPixmap scaledPixmap(const QSize& size, QIcon::Mode mode, QIcon::State state, qreal scale) override {
#if QT_VERSION < QT_VERSION_CHECK(6, 8, 0)
        const QSize shown = size / scale; // which is what newer ones ask for
#else
        const QSize shown = size;
#endif
        return drawing(shown.width()).pixmap(shown, scale, mode, state);
    }
    QIconEngine* clone() const override { return new ThemeDrawing(*this); }
    QString iconName() override { return name_; }

    /// The theme's file for that size; "" when it has none.
    static QString file(const QString& name, int size) {
        QList<Folder> folders = themeFolders();
        std::ranges::stable_sort(folders, {}, [size](const Folder& one) { return one.distance(size); });
        for (const Folder& folder : std::as_const(folders))
            if (const QString path = folder.path + u'/' + name + ".svg"; QFile::exists(path))
                return path;
        return {};
    }

private:
    struct Folder {
        QString path;
        int smallest, largest; // pixels that its pictures are drawn for, those for finer screens with these
        int distance(int size) const { return qMax(0, qMax(smallest - size, size - largest)); }
    };
    static const QList<Folder>& themeFolders() {
        static const QList<Folder> all = [] {
            QList<Folder> found;
            for (const QString& icons : QIcon::themeSearchPaths()) {
                const QString theme = icons + u'/' + QIcon::themeName();
                const QSettings index(theme + "/index.theme", QSettings::IniFormat);
                for (const QString& folder :
                     index.value("Icon Theme/Directories").toStringList()
                         + index.value("Icon Theme/ScaledDirectories").toStringList()) {
                    const int scale = index.value(folder + "/Scale", 1).toInt();
                    const auto drawnFor = [&](const char* key) {
                        const QVariant size = index.value(folder + "/Size");
                        const bool scales = index.value(folder + "/Type") == "Scalable";
                        return scale * (scales ? index.value(folder + key, size) : size).toInt();
                    };
                    found.prepend({theme + u'/' + folder, drawnFor("/MinSize"), drawnFor("/MaxSize")});
                }
            }
            return found;
        }();
        return all;
    }
    const QIcon& drawing(int size) {
        QIcon& icon = drawings_[size];
        if (icon.isNull())
            icon = QIcon(file(name_, size));
        return icon;
    }

    QString name_;
    QMap<int, QIcon> drawings_; // by the size shown
};

} // namespace

QIcon look::icon(const QString& name) {
    // A minus, which also makes things smaller. Newer themes draw a red cross, and the minus by another name.
    if (name == "list-remove" && !ThemeDrawing::file("value-decrease", smallIconSize).isEmpty())
        return icon("value-decrease");
    if (!ThemeDrawing::file(name, smallIconSize).isEmpty())
        return QIcon(new ThemeDrawing(name));
    qWarning().noquote() << "No picture named" << name;
    return {};
}

QString look::lines(QString text) {
    return text.replace("\r\n", "\n").replace(u'\r', u'\n');
}

QString look::oneLine(QString text) {
    static const QRegularExpression end("\\R\\z"), between("\\R|\\h");
    return text.remove(end).replace(between, " ").normalized(QString::NormalizationForm_C);
}

void look::space(QLayout* layout, bool framed) {
    layout->setSpacing(gap);
    const int around = framed ? margin : 0;
    layout->setContentsMargins(around, around, around, around);
}

void look::keepPlace(QWidget* control, bool keeps) {
    QSizePolicy policy = control->sizePolicy();
    policy.setRetainSizeWhenHidden(keeps);
    control->setSizePolicy(policy);
}
