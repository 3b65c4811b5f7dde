#pragma once

#include <QStringList>

/// Copies the pictures of price lists from one folder into another, once each. Answers one line for each that
/// was not copied. With `andere_behalten`, one that takes the place of a different one leaves that under a
/// dated name: "Rohr 2026-03-07 14.05.33.jpg".
///
/// Their names come from databases and files of others: one that would lead out of the folder is refused.
QStringList Bilder_kopieren(QStringList namen, const QString& von, const QString& nach,
                            bool andere_behalten = false);
