#include "shell/cVorgangsnummer.h"

#include "platform/text/Dates.h"
#include "platform/text/Format.h"

cVorgangsnummer Nummer_Angebot, Nummer_Auftrag, Nummer_Rechnung, Nummer_Mahnung, Nummer_Provision;

void cVorgangsnummer::setDatum(const ::Value& datum) {
    if (datum.isDate())
        Datum_ = datum.date();
    else if (const auto gelesen = datum.isText() ? text::toDate(datum.text()) : std::nullopt)
        Datum_ = gelesen;
}

void cVorgangsnummer::setFormatstring(const QString& format) {
    Format_ = format;
    Stellen_ = format.isEmpty() ? "0" : QString(format.count(u'0'), u'0');
}

QString cVorgangsnummer::FormatedDate() const {
    return Datum_ && !Datumsformat_.isEmpty() ? text::format(*Datum_, Datumsformat_) : QString();
}

QString cVorgangsnummer::FormatedNumber() const {
    QString ziffern = QString::number(Nummer_);
    if (Format_.isEmpty() || Format_ == "0")
        return ziffern;
    ziffern = ziffern.rightJustified(Stellen_.size(), u'0');

    QString muster;
    for (qsizetype i = 0; i < Format_.size(); ++i) {
        const QChar zeichen = Format_[i];
        if (zeichen != u'm' && zeichen != u'j') {
            muster += zeichen == u'0' ? QChar(u'@') : zeichen;
            continue;
        }
        qsizetype laenge = 1;
        while (i + 1 < Format_.size() && Format_[i + 1] == zeichen)
            ++i, ++laenge;
        if (!Datum_)
            continue;
        const int teil = zeichen == u'm' ? Datum_->date().month() : Datum_->date().year();
        const QString geschrieben = QString::number(teil).rightJustified(laenge, u'0');
        muster += zeichen == u'm' ? geschrieben : geschrieben.right(laenge);
    }

    const qsizetype erste = muster.indexOf(u'@');
    QString ergebnis;
    for (qsizetype i = muster.size() - 1; i >= 0; --i) {
        if (muster[i] != u'@') {
            ergebnis.prepend(muster[i]);
            continue;
        }
        const qsizetype uebrige = ziffern.size(),
                        stellen = i == erste ? uebrige : qMin<qsizetype>(1, uebrige);
        ergebnis.prepend(ziffern.last(stellen));
        ziffern.chop(stellen);
    }
    return ergebnis;
}
