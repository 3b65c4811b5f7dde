#pragma once

#include "articles/Artikelknoten.h"

#include <QList>

// Many articles get one value of a criterion at once: their level, where they come from, whether they are
// discontinued, or a supplier.
//
//     for (const auto& [wert, text] : Klassenwerte("ast_stufe")) ...
//     Zuweisen("ast_stufe", 102, ids);

/// Key of the criterion that tells discontinued articles.
inline constexpr char Auslaufkriterium[] = "F.Auslauf_artikel";

/// What articles can get; nothing for a criterion that does not classify them.
QList<std::pair<qint64, QString>> Klassenwerte(const QString& kriterium);

/// All or none. Articles that have a supplier keep it: how many did so.
qint64 Zuweisen(const QString& kriterium, qint64 Wert, const QList<qint64>& Artikel_ids);

/// The articles to classify at a node of the article tree, discontinued ones too, as a condition on "Artikel
/// as A"; "" where there are none to list.
QString Klassenbedingung(Artikelknoten knoten);
