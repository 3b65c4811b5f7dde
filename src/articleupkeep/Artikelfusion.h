#pragma once

#include <QString>

/// Puts the article with that number into `Ziel_id`, which takes its place in documents, parts lists, the
/// price list, plans and the product selector and keeps its own data. An Eingabefehler of the column
/// "Matchcode" when there is no such article or the two do not go together.
void Exec_Fusion(qint64 Ziel_id, const QString& Matchcode);
/// The same for an article that is known already: two may have one number.
void Artikel_zusammenfassen(qint64 Ziel_id, qint64 alter_id);
