#include "database/Postanschrift.h"

#include "database/Lesen.h"

#include <span>

std::array<QString, 2> Postanschrift(const Recordset& rs, const QString& vorsatz) {
    const auto verbinden = [&](std::span<const char* const> spalten, QChar trenner) {
        QStringList texte;
        for (const char* spalte : spalten)
            if (const QString text = Feldwert(rs, vorsatz + spalte).text().trimmed(); !text.isEmpty())
                texte << text;
        return texte.join(trenner);
    };
    const std::span spalten(Anschriftspalten);
    return {verbinden(spalten.first(4), u'\r'), verbinden(spalten.last(3), u' ')};
}
