#pragma once

#include <QList>
#include <QString>

/// Translates article numbers of another office: "4711_007" is supplier 7 there, who may be 3 here. Suppliers
/// are the same when their firms are. One object serves one file.
class Lieferantenzuordnung {
public:
    Lieferantenzuordnung();

    /// The number here; a supplier who is new gets the next free number. "" when it names a supplier without
    /// telling the firm.
    QString Artikelnummer(const QString& nummer, const QString& firma);
    /// The same for a component that is none of the file's articles, so that its firm is not told: after all
    /// of these have been translated.
    QString Bestandteil(const QString& nummer) const;

private:
    struct Lieferant {
        qint64 hier = 0;
        QString firma; ///< in capitals
        qint64 dort = 0;
    };
    int freie_Nummer(const QString& firma) const;

    QList<Lieferant> lieferanten_;
};
