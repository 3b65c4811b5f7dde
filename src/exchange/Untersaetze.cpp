/*
 * Runs the query once and notes each row number under its id, so that jeder() can jump straight to
 * them.
 */
#include "exchange/Untersaetze.h"

Untersaetze::Untersaetze(Connection& cn, const QString& sql) : saetze_(cn, sql) {
    // A Null id counts as 0. Rows keep the order of the query within an id.
    while (saetze_.next())
        zeilen_[saetze_[0].wholeOr(0)] << saetze_.row();
}
