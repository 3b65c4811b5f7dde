#pragma once

#include <QString>

/// Puts the article with that number into `Ziel_id`, which takes its place in documents, parts lists, the
/// price list, plans and the product selector and keeps its own data. An Eingabefehler of the column
/// "Matchcode" when there is no such article or the two do not go together.
void Exec_Fusion(qint64 Ziel_id, const QString& Matchcode);
/// The same for the double of an article, from which it takes the parts, the text and the picture that it has
/// not itself.
void Doppelten_zusammenfassen(qint64 Ziel_id, qint64 alter_id);
