#include "platform/forms/Look.h"

#include <QApplication>
#include <QLayout>
#include <QLibraryInfo>
#include <QLocale>
#include <QPalette>
#include <QStyleFactory>
#include <QTranslator>

static void speakGerman(QApplication& application) {
    QLocale::setDefault(QLocale(QLocale::German, QLocale::Germany));
    auto* texts = new QTranslator(&application); // of Qt's own buttons and dialogs
    if (texts->load("qtbase_de", QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        application.installTranslator(texts);
}

void look::apply(QApplication& application) {
    speakGerman(application);
    application.setStyle(QStyleFactory::create("Fusion"));
}

QIcon look::icon(const QString& name) {
    return QIcon::fromTheme(name);
}

void look::space(QLayout* layout, bool framed) {
    layout->setSpacing(gap);
    const int around = framed ? margin : 0;
    layout->setContentsMargins(around, around, around, around);
}
