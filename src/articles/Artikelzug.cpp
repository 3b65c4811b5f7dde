#include "articles/Artikelzug.h"

#include "articles/Artikelpreise.h"
#include "articles/Datanorm.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

/// Other programs name the format instead of beginning the text with it.
static QString Formatvorsatz(const QString& format) {
    static const QMap<QString, QString> vorsaetze = {{"Artikel.ArtikelId", "Artikel:Artikel_id#"},
                                                     {"ArtikelDatanorm.ArtikelId", "Artikel:Artikel_id#"},
                                                     {"Datanorm.DNId", "Datanorm:DN_id,"}};
    return vorsaetze.value(format);
}

Artikelzug::Artikelzug(const DraggedText& text) {
    static const QRegularExpression form(
        R"(^(?:Artikel:Artikel_id|Datanorm:DN_id,(\d{0,3}))#(\d{1,18}(?:,\d{1,18})*)$)");
    const QRegularExpressionMatch teile = form.match(Formatvorsatz(text.format) + text.text);
    if (!teile.hasMatch())
        return;
    for (const QStringView id : teile.capturedView(2).split(u','))
        ids << id.toLongLong();
    if (teile.capturedLength(1) > 0)
        Lieferant = teile.capturedView(1).toInt();
}

DraggedText Artikelzug::Text() const {
    if (ids.isEmpty())
        return {};
    return (Lieferant ? "Datanorm:DN_id," + text::format(*Lieferant, u"000") : QString("Artikel:Artikel_id"))
           + u'#' + SQL_Liste(ids);
}

QList<qint64> Artikelzug::Artikel_ids() const {
    if (!Lieferant)
        return ids;
    Transaction alles(oDatenbank->cn, Locks::Articles);
    const QList<qint64> artikel = Datanorm_Uebernahme(ids, *Lieferant);
    Preise_aktualisieren(artikel);
    alles.commit();
    return artikel;
}
