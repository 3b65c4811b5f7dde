#pragma once

#include "database/cl_Datenbank.h"

#include <QRegularExpression>

/// Writes dates like "#24.12.2026#" in a statement as the office's database wants them.
inline QString mitDaten(QString sql) {
    static const QRegularExpression datum("#([^#]+)#");
    for (auto eines = datum.match(sql); eines.hasMatch(); eines = datum.match(sql))
        sql.replace(eines.capturedStart(), eines.capturedLength(),
                    oDatenbank->inSQL_Datetime(eines.captured(1), {}, !eines.captured(1).contains(u':'))
                        .replace(u'#', u'\x01'));
    return sql.replace(u'\x01', u'#');
}
