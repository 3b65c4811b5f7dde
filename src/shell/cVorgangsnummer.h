#pragma once

#include "platform/text/Value.h"

#include <optional>

/// The number of a document as it is shown and printed. Its format mixes the running number with the
/// document's date and fixed characters: "0" is a digit, a run of "m" the month, a run of "j" the last digits
/// of the year, "@" a digit that only shows when the number has more digits than the format has "0". Digits
/// without a place stand before the first one. An empty format is "0".
///
///     cVorgangsnummer nummer("R-0000/jj");
///     nummer.setDatum(rechnung["Datum_Rechnung"]);
///     nummer.setValue(7);
///     nummer.FormatedNumber()       "R-0007/26"
class cVorgangsnummer {
public:
    explicit cVorgangsnummer(const QString& format = "0") { setFormatstring(format); }

    int Value() const { return Nummer_; }
    void setValue(int nummer) { Nummer_ = nummer; }
    /// What is no date leaves the old one.
    void setDatum(const ::Value& datum);

    QString Formatstring() const { return Format_; }
    void setFormatstring(const QString& format);
    /// Pads the bare running number: as many "0" as the format has.
    QString Formatstring_Nummer() const { return Stellen_; }
    QString Formatstring_Datum() const { return Datumsformat_; }
    void setFormatstring_Datum(const QString& format) { Datumsformat_ = format; }

    QString FormatedNumber() const;
    QString FormatedDate() const; ///< "" without a date

private:
    int Nummer_ = 0;
    std::optional<QDateTime> Datum_;
    QString Format_, Stellen_, Datumsformat_ = "dd.mm.yyyy";
};

/// The formats of the office, one for each kind of document; set when the working database is opened.
extern cVorgangsnummer Nummer_Angebot, Nummer_Auftrag, Nummer_Rechnung, Nummer_Mahnung, Nummer_Provision;
