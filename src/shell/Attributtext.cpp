#include "shell/Attributtext.h"

#include "platform/forms/Twips.h"
#include "platform/text/CodePages.h"
#include "platform/text/Numbers.h"

#include <QTextBlock>

namespace {

constexpr double Stufe = 0.75; // points
const QString Zeilenende = "\\013 \\010 ";

/// Writes the codes that lead from the last format to the next one.
class Schreiber {
public:
    void schreiben(const QString& text, const QTextCharFormat& format) {
        QFont font = format.font();
        text_ += std::exchange(enden_, {});
        if (const double groesse = font.pointSizeF(); groesse != groesse_) {
            text_ += "\\F" + QString::number(text::toWhole((groesse - groesse_) / Stufe)) + " ";
            groesse_ = groesse;
        }
        schalten('b', fett_, font.bold());
        schalten('i', kursiv_, font.italic());
        schalten('u', unterstrichen_, font.underline());
        if (const quint32 farbe = toBgr(format.foreground().color().rgb()); farbe != farbe_) {
            text_ += "\\c" + QString::number(farbe, 16).toUpper() + " ";
            farbe_ = farbe;
        }
        text_ += QString(text).replace(u'\\', "\\092 ");
    }

    void Zeile_beenden() { enden_ += Zeilenende; }

    QString abschliessen() {
        schalten('u', unterstrichen_, false);
        schalten('i', kursiv_, false);
        schalten('b', fett_, false);
        return text_ + Zeilenende;
    }

private:
    void schalten(char code, bool& stand, bool neu) {
        if (std::exchange(stand, neu) != neu)
            text_ += QString("\\%1%2 ").arg(QChar(code)).arg(neu ? "" : "0");
    }

    QString text_, enden_;
    double groesse_ = 10;
    bool fett_ = false, kursiv_ = false, unterstrichen_ = false;
    quint32 farbe_ = 0;
};

/// What a code of digits stands for: "013", which only closes the text, "010", "092".
QString Zeichen(const QString& code, bool letzter, bool ohne_Schluss) {
    bool ok = false;
    const int zeichen = code.size() == 3 ? code.toInt(&ok) : 0;
    if (!ok || zeichen > 255 || (letzter && ohne_Schluss))
        return {};
    if (zeichen == '\r')
        return letzter ? "\n" : "";
    return text::decode(QByteArray(1, char(zeichen)));
}

/// Calls for each code and for what stands between them.
template<class Code, class Text>
void zerlegen(const QString& text, Code code, Text dazwischen) {
    for (qsizetype at = 0; at < text.size();) {
        const bool ist_Code = text[at] == u'\\';
        qsizetype ende = text.indexOf(ist_Code ? u' ' : u'\\', at);
        if (ende < 0)
            ende = text.size();
        if (ist_Code)
            code(text.mid(at + 1, ende - at - 1), ende + 1 >= text.size());
        else
            dazwischen(QStringView(text).mid(at, ende - at));
        at = ende + ist_Code;
    }
}

/// Puts the text together run by run, in the format that the codes have switched to.
class Leser {
public:
    void code(const QString& code, bool letzter, bool ohne_Schluss) {
        const QString rest = code.mid(1);
        bool ok = false;
        switch (code.isEmpty() ? 0 : code[0].toUpper().unicode()) {
        case 'F':
            if (const double groesse = text_.fontSize().value_or(10) + rest.toInt(&ok) * Stufe;
                ok && groesse > 0 && groesse <= 1638)
                formatieren([&] { text_.setFontSize(groesse); });
            return;
        case 'B':
            return formatieren([&] { text_.setBold(rest.isEmpty()); });
        case 'I':
            return formatieren([&] { text_.setItalic(rest.isEmpty()); });
        case 'U':
            return formatieren([&] { text_.setUnderline(rest.isEmpty()); });
        case 'C':
            if (const quint32 farbe = rest.toUInt(&ok, 16); ok)
                formatieren([&] { text_.setColor(fromBgr(farbe)); });
            return;
        }
        lauf_ += Zeichen(code, letzter, ohne_Schluss);
    }

    void zeichen(QStringView text) { lauf_ += text; }

    RichText ergebnis() {
        einfuegen();
        return text_;
    }

private:
    void formatieren(const std::function<void()>& aendern) {
        einfuegen();
        aendern();
    }
    void einfuegen() {
        if (!lauf_.isEmpty())
            text_.replaceSelection(std::exchange(lauf_, {}));
    }

    RichText text_;
    QString lauf_;
};

} // namespace

QString RTF_to_Attributtext(const RichText& text) {
    Schreiber schreiber;
    for (QTextBlock block = text.document().begin(); block.isValid(); block = block.next()) {
        for (auto teil = block.begin(); !teil.atEnd(); ++teil) {
            QString inhalt = teil.fragment().text();
            inhalt.remove(QChar(QChar::ObjectReplacementCharacter)); // a picture
            const QStringList zeilen = inhalt.split(QChar::LineSeparator);
            for (qsizetype i = 0; i < zeilen.size(); ++i) {
                if (i > 0)
                    schreiber.Zeile_beenden();
                if (!zeilen[i].isEmpty())
                    schreiber.schreiben(zeilen[i], teil.fragment().charFormat());
            }
        }
        schreiber.Zeile_beenden();
    }
    return schreiber.abschliessen();
}

RichText Attributtext_to_RTF(const QString& text, bool ohne_Schluss) {
    Leser leser;
    zerlegen(
        text, [&](const QString& code, bool letzter) { leser.code(code, letzter, ohne_Schluss); },
        [&](QStringView teil) { leser.zeichen(teil); });
    return leser.ergebnis();
}

std::optional<QString> Attributtext_ohne_Format(const QString& text) {
    QString ergebnis;
    bool formatiert = false;
    zerlegen(
        text,
        [&](const QString& code, bool letzter) {
            formatiert |= !code.isEmpty() && code[0].isLetter();
            ergebnis += Zeichen(code, letzter, true);
        },
        [&](QStringView teil) { ergebnis += teil; });
    return formatiert ? std::nullopt : std::optional(ergebnis);
}

int Anzahl_Vorkommen(const QString& text, const QString& suche) {
    return suche.isEmpty() ? int(text.size()) : int(text.count(suche));
}
