#include "layouts/Dokumentlayout_Werte.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

namespace {

/// Stored as "Arial,10,1,0,0": name, size, bold, italic, underlined. Missing parts are those of the default.
QFont Text_to_Font(const Value& text, const QString& vorgabe) {
    QStringList teile = vorgabe.split(u',');
    const QStringList eigene = text.text().split(u',');
    teile.resize(5);
    for (int i = 0; i < qMin(5, int(eigene.size())); ++i)
        if (!eigene[i].isEmpty())
            teile[i] = eigene[i];
    const auto gesetzt = [&](int i) { return teile[i] == "1" || teile[i] == "-1"; };

    QFont font(teile[0]);
    const double groesse = teile[1].toDouble();
    font.setPointSizeF(groesse > 0 ? groesse : 10);
    font.setBold(gesetzt(2));
    font.setItalic(gesetzt(3));
    font.setUnderline(gesetzt(4));
    return font;
}

QString Font_to_Text(const QFont& font) {
    const auto schalter = [](bool an) { return QString(an ? "-1" : "0"); };
    const double groesse = std::round(font.pointSizeF() * 1e4) / 1e4;
    return QStringList{font.family(), text::toPointNumber(groesse), schalter(font.bold()),
                       schalter(font.italic()), schalter(font.underline())}
        .join(u',');
}

/// Calls `feld` with each column and the member that holds it.
template<typename Layout, typename Feld>
void Schriften(Layout& layout, Feld feld) {
    for (int i = 0; i < 3; ++i) {
        const QString nummer = QString::number(i + 1);
        feld("ADRFont" + nummer, layout.AdrFont[i]);
        feld("NFFont" + nummer, layout.NFFont[i]);
        feld("TabFont" + nummer, layout.TabFont[i]);
    }
}

template<typename Layout, typename Feld>
void Zahlen(Layout& layout, Feld feld) {
    const auto reihe = [&](const QString& name, auto& werte) {
        for (size_t i = 0; i < werte.size(); ++i)
            feld(name + QString::number(i), werte[i]);
    };
    reihe("Einzug", layout.Einzug);
    reihe("Breite", layout.Breite);
    reihe("Abstand", layout.Abstand);
    feld("LAdresse", layout.LAdresse);
    feld("NFLayout", layout.NFLayout);
    feld("NFBackground", layout.NFBackground);
    feld("NFTableborder", layout.NFTableborder);
    feld("TabHeaderBackground", layout.TabheaderBackground);
    feld("TabHeaderTableborder", layout.TabheaderTableborder);
    feld("TabBackground", layout.TabBackground);
    feld("TabTableborder", layout.TabTableborder);
    feld("TabZeilen", layout.TabZeilen);
}

} // namespace

Dokumentlayout_Werte::Dokumentlayout_Werte() {
    Schriften(*this, [](const QString&, QFont& font) { font = Text_to_Font({}, "Arial,10,0,0,0"); });
}

Dokumentlayout_Werte Laden_Dokumentlayout(const QString& Dokumentname, bool Vorgabe) {
    const Datenbankzugang zugang;
    Recordset rs(oDatenbank->cn, "Select * from Dokumentlayout where Dokumentname=" + SQL_Text(Dokumentname)
                                     + " order by Variante " + (Vorgabe ? "asc" : "desc"));
    Dokumentlayout_Werte layout;
    if (!rs.next())
        return layout;
    const QString schrift = rs["DefFont1"].text();
    Schriften(layout, [&](const QString& name, QFont& font) { font = Text_to_Font(rs[name], schrift); });
    // Null where an older database has been given the column.
    Zahlen(layout, [&](const QString& name, auto& wert) { wert = int(rs[name].wholeOr(qint64(wert))); });
    return layout;
}

void speichern_Dokumentlayout(const QString& Dokumentname, const Dokumentlayout_Werte& layout) {
    const Datenbankzugang zugang;
    QStringList werte;
    Schriften(layout, [&](const QString& name, const QFont& font) {
        werte << name + "=" + SQL_Text(Font_to_Text(font));
    });
    Zahlen(layout, [&](const QString& name, auto wert) {
        werte << name + "=" + QString::number(text::toWhole32(wert));
    });
    Connection& cn = oDatenbank->cn;
    const QString welches = "Dokumentname=" + SQL_Text(Dokumentname) + " and Variante=1";
    Transaction beides(cn);
    if (SQL_Anzahl(cn, "Dokumentlayout", welches) == 0)
        cn.execute("Insert into Dokumentlayout (Dokumentname,Variante) values (" + SQL_Text(Dokumentname)
                   + ",1)");
    cn.execute("Update Dokumentlayout set " + werte.join(u',') + " where " + welches);
    beides.commit();
}
