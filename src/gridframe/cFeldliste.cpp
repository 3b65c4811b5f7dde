#include "gridframe/cFeldliste.h"

#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"

#include <QRegularExpression>

QString cFeld::Zelltext(const Value& wert) const {
    return Faktor == 1 || wert.isEmpty() ? wert.text() : text::fromNumber(wert.number() / Faktor);
}

QString cFeld::TabellenFeldName() const {
    const QString& term = SQLTerm.isEmpty() ? Feldname : SQLTerm;
    return term.mid(term.lastIndexOf(u'.') + 1);
}

int cFeldliste::Position(QAnyStringView Feldname) const {
    const QString name = Feldname.toString();
    for (int i = 0; i < size(); ++i)
        if (text::same(at(i).Feldname, name))
            return i;
    return -1;
}

const cFeld& cFeldliste::operator[](QAnyStringView Feldname) const {
    const int position = Position(Feldname);
    if (position < 0)
        throw Error(QString("Eine Spalte \"%1\" gibt es in der Liste nicht.").arg(Feldname.toString()));
    return at(position);
}

cFeld& cFeldliste::operator[](QAnyStringView Feldname) {
    detach(); // copies keep theirs
    return const_cast<cFeld&>(std::as_const(*this)[Feldname]);
}

// Texts, names in brackets and sub-selects may hold the word, too; there it separates nothing.
static QStringList Unionteile(const QString& SQL_From) {
    static const QRegularExpression stuecke(R"('[^']*'|"[^"]*"|\[[^\]]*\]|[()]|\bunion(?:\s+all)?\b)",
                                            QRegularExpression::CaseInsensitiveOption
                                                | QRegularExpression::UseUnicodePropertiesOption);
    QStringList teile;
    qsizetype anfang = 0;
    int tiefe = 0;
    for (auto treffer = stuecke.globalMatch(SQL_From); treffer.hasNext();) {
        const QRegularExpressionMatch stueck = treffer.next();
        const QChar c = stueck.capturedView()[0];
        if (c == u'(' || c == u')') {
            tiefe += c == u'(' ? 1 : -1;
        } else if (tiefe == 0 && c.toLower() == u'u') {
            teile << SQL_From.mid(anfang, stueck.capturedEnd() - anfang);
            anfang = stueck.capturedEnd();
        }
    }
    return teile << SQL_From.mid(anfang);
}

QString cFeldliste::SQL(const QString& SQL_From) const {
    QString sql;
    int teil = 0;
    for (const QString& from : Unionteile(SQL_From)) {
        QStringList terme;
        for (const cFeld& feld : *this) {
            if (!feld.wird_gelesen())
                continue;
            const QString eigener = teil > 0 ? feld.Unionterme.value(teil - 1) : QString();
            const QString& term = eigener.isEmpty() ? feld.SQLTerm : eigener;
            terme << (term.isEmpty() || text::same(term, feld.Feldname) ? feld.Feldname
                                                                        : term + " as " + feld.Feldname);
        }
        sql += (teil > 0 ? " Select " : "Select ") + (terme.isEmpty() ? "*" : terme.join(u',')) + u' ' + from;
        ++teil;
    }
    return sql;
}
