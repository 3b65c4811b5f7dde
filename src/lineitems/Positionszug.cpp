#include "lineitems/Positionszug.h"

#include "shell/SQL_Text.h"

static constexpr QLatin1StringView Format("application/x-plenvo-positionen");

Positionszug::Positionszug(const DraggedText& text) {
    if (text.format != Format)
        return;
    const QStringList teile = text.text.split(u'#');
    Vorgang_id = teile[0].toLongLong();
    for (const QString& id : teile.value(1).split(u',', Qt::SkipEmptyParts))
        ids << id.toLongLong();
}

DraggedText Positionszug::Text() const {
    return ids.isEmpty() ? DraggedText()
                         : DraggedText(QString::number(Vorgang_id) + u'#' + SQL_Liste(ids), Format);
}
