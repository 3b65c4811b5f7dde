#include "platform/data/SqlTokens.h"

#include "platform/data/DataError.h"

namespace {

bool isDigit(QChar c) {
    return c >= u'0' && c <= u'9';
}

bool isNameCharacter(QChar c) {
    const char16_t code = c.unicode();
    if (code < 0x80)
        return (code >= u'a' && code <= u'z') || (code >= u'A' && code <= u'Z') || isDigit(c) || code == u'_'
               || code == u'$' || code == u'@';
    return c.isLetterOrNumber();
}

/// Behind the quote that closes the one at `at`; a doubled quote closes nothing. -1 when it stays open.
qsizetype behindQuote(QStringView sql, qsizetype at) {
    const QChar quote = sql[at];
    for (++at; at < sql.size(); ++at) {
        if (sql[at] != quote)
            continue;
        if (at + 1 == sql.size() || sql[at + 1] != quote)
            return at + 1;
        ++at;
    }
    return -1;
}

/// Behind the next `sign` after `at`, -1 when there is none.
qsizetype behindSign(QStringView sql, char16_t sign, qsizetype at) {
    const qsizetype end = sql.indexOf(sign, at + 1);
    return end < 0 ? -1 : end + 1;
}

/// Behind the number that begins at `at`, "1", ".5" or "1.5E-7". In "0and" it ends behind the 0.
qsizetype behindNumber(QStringView sql, qsizetype at, bool& whole) {
    const auto digits = [&] {
        const qsizetype from = at;
        while (at < sql.size() && isDigit(sql[at]))
            ++at;
        return at > from;
    };
    whole = true;
    digits();
    if (at < sql.size() && sql[at] == u'.') {
        whole = false;
        ++at;
        digits();
    }
    if (at < sql.size() && (sql[at] == u'e' || sql[at] == u'E')) {
        const qsizetype before = at++;
        if (at < sql.size() && (sql[at] == u'+' || sql[at] == u'-'))
            ++at;
        if (digits())
            whole = false;
        else
            at = before;
    }
    return at;
}

} // namespace

SqlTokens::SqlTokens(const QString& sql, Dialect dialect) : sql_(sql) {
    tokens_.reserve(size_t(sql.size()) / 4 + 8);
    cut(dialect == Dialect::SqlServer);
}

void SqlTokens::cut(bool server) {
    const QStringView sql = sql_;
    shape_.reserve(sql.size());
    qsizetype at = 0, copied = 0;

    const auto add = [&](SqlToken::Kind kind, qsizetype end, qsizetype quotes = 0) {
        const qsizetype begin = kind == SqlToken::Text && sql[at] != sql[end - 1] ? at + 1 : at; // N'..'
        tokens_.push_back({kind, int(at), sql.mid(begin + quotes, end - begin - 2 * quotes), sql[begin]});
        if (kind >= SqlToken::Whole) {
            literals_.push_back(tokens_.back());
            shape_ += sql.mid(copied, at - copied);
            shape_ += QChar(char16_t(kind)); // no statement holds such a sign
            copied = end;
        }
        at = end;
    };
    const auto addQuoted = [&](SqlToken::Kind kind, qsizetype end) {
        if (end < 0)
            fail("Ein Text, ein Datum oder ein Name ist nicht abgeschlossen", int(at));
        add(kind, end, 1);
    };

    while (at < sql.size()) {
        const QChar c = sql[at];
        if (c < u' ' && !c.isSpace()) {
            fail("Dieses Zeichen steht in keiner Anweisung", int(at));
        } else if (c.isSpace()) {
            ++at;
        } else if (isDigit(c) || (c == u'.' && at + 1 < sql.size() && isDigit(sql[at + 1]))) {
            bool whole = true;
            const qsizetype end = behindNumber(sql, at, whole);
            add(whole ? SqlToken::Whole : SqlToken::Number, end);
        } else if ((c == u'N' || c == u'n') && at + 1 < sql.size() && sql[at + 1] == u'\'') {
            addQuoted(SqlToken::Text, behindQuote(sql, at + 1)); // with letters of all languages
        } else if (server && sql.mid(at, 2) == u"--") {
            at = sql.indexOf(u'\n', at);
            if (at < 0)
                at = sql.size();
        } else if (isNameCharacter(c)) {
            qsizetype end = at + 1;
            while (end < sql.size() && isNameCharacter(sql[end]))
                ++end;
            add(SqlToken::Name, end);
        } else if (c == u'\'' || c == u'"') {
            addQuoted(server && c == u'"' ? SqlToken::Quoted : SqlToken::Text, behindQuote(sql, at));
        } else if (c == u'#' && !server) {
            addQuoted(SqlToken::Date, behindSign(sql, u'#', at));
        } else if (c == u'[') {
            addQuoted(SqlToken::Quoted, behindSign(sql, u']', at));
        } else {
            const QStringView two = sql.mid(at, 2);
            add(SqlToken::Sign, at + (two == u"<>" || two == u"<=" || two == u">=" || two == u"!=" ? 2 : 1));
        }
    }
    shape_ += sql.mid(copied);
    tokens_.push_back({SqlToken::End, int(at), {}});
}

void SqlTokens::fail(const QString& reason, int place) const {
    fail(DataError::Syntax, reason, place);
}

void SqlTokens::fail(int number, const QString& reason, int place) const {
    constexpr int before = 20, behind = 40;
    const int from = qMax(0, place - before);
    QString there = sql_.mid(from, place - from) + "»" + sql_.mid(place, behind);
    if (from > 0)
        there.prepend("…");
    if (place + behind < sql_.size())
        there += "…";
    throw DataError(number, reason + " (Zeichen " + QString::number(place + 1) + "): " + there.simplified());
}
