#pragma once

#include "platform/text/Value.h"

/// Values as SQL literals. Every statement is put together from these (and from the dialect helpers of
/// cl_Datenbank), never from raw input.
///
///     "Update Adressen set Ort=" + SQL_Text(ort) + " where Adressen_id=" + SQL_Zahl(id)

/// The quoted text with inner quotes doubled. "Null" for Null and for an empty text, unless a replacement is
/// given.
QString SQL_Text(const Value& wert, const Value& fuerNull = {}, const Value& fuerLeer = {});
/// A number with "." as decimal point; an Error for what is no number, so it also guards ids.
QString SQL_Zahl(const Value& wert);
/// An amount in whole hundredths, halves to even; with `ganze` the amount itself is rounded first. No
/// statement needs it today: amounts are whole hundredths already.
QString SQL_Cent(const Value& betrag, bool ganze = false);
/// Ids joined by "," for an "in (...)"; each is checked as SQL_Zahl does. "" for none: test before you ask.
QString SQL_Liste(const QList<qint64>& ids);
/// The same for any number of ids, in lists that are short enough for one statement each. An id stands in one
/// of them, however often it comes: its rows are found once.
QStringList SQL_Listen(QList<qint64> ids);
/// "_", "%" and "[" written so that LIKE takes them as they stand.
QString Like_maskieren(const QString& text);
