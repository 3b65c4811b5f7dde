#include "gridframe/Rechenterm.h"

#include "platform/text/Numbers.h"

static bool istZeichen(const QString& teil) {
    return teil.size() == 1 && QStringView(u"+-*/()").contains(teil[0]);
}

static double verknuepft(double links, const QString& zeichen, double rechts) {
    switch (zeichen[0].unicode()) {
    case '+':
        return links + rechts;
    case '-':
        return links - rechts;
    case '*':
        return links * rechts;
    default:
        return rechts == 0 ? 0 : links / rechts;
    }
}

Rechenterm::Rechenterm(const QString& term) {
    bool neu = true;
    for (const QChar c : term) {
        if (istZeichen(c)) {
            teile_ << c;
            neu = true;
        } else if (std::exchange(neu, false)) {
            teile_ << c;
        } else {
            teile_.last() += c;
        }
    }
}

static std::optional<double> wertVon(const QString& operand, const Rechenterm::Werte& werte) {
    const auto zahl = text::toNumber(operand);
    return zahl ? zahl : werte(operand);
}

double Rechenterm::berechnen(const Werte& werte) const {
    qsizetype stelle = 0;
    const std::function<double()> klammer = [&] {
        double ergebnis = 0;
        QString zeichen = "+";
        while (stelle < teile_.size()) {
            const QString& teil = teile_[stelle++];
            if (teil == ")")
                break;
            if (istZeichen(teil) && teil != "(")
                zeichen = teil;
            else
                ergebnis =
                    verknuepft(ergebnis, zeichen, teil == "(" ? klammer() : wertVon(teil, werte).value_or(0));
        }
        return ergebnis;
    };
    return klammer();
}

std::optional<double> Rechenterm::vonRechts(const Werte& werte) const {
    qsizetype stelle = 0;
    const std::function<std::optional<double>()> rest = [&]() -> std::optional<double> {
        while (stelle < teile_.size() && istZeichen(teile_[stelle]) && teile_[stelle] != "("
               && teile_[stelle] != ")")
            ++stelle;
        if (stelle == teile_.size() || teile_[stelle] == ")")
            return {};
        const QString& teil = teile_[stelle++];
        std::optional<double> links;
        if (teil == "(") {
            links = rest();
            if (stelle == teile_.size() || teile_[stelle++] != ")")
                return {};
        } else {
            links = wertVon(teil, werte);
        }
        if (!links || stelle == teile_.size() || teile_[stelle] == ")")
            return links;
        const QString zeichen = teile_[stelle++];
        const auto rechts = zeichen == "(" ? std::nullopt : rest();
        return rechts ? std::optional(verknuepft(*links, zeichen, *rechts)) : std::nullopt;
    };
    const auto ergebnis = rest();
    return stelle == teile_.size() ? ergebnis : std::nullopt;
}
