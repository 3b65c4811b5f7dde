#pragma once

#include "platform/print/PrintDocument.h"

/// What stands on each page, as one text for a comparison: "Rechnung|1|Pumpe".
inline QStringList pageTexts(const PrintDocument& document) {
    QStringList pages;
    for (int page = 1; page <= document.pageCount(); ++page) {
        QStringList texts;
        for (const QString& step : document.steps(page))
            if (step.startsWith("text "))
                texts << step.section(u'"', 1, -2);
        pages << texts.join(u'|');
    }
    return pages;
}
