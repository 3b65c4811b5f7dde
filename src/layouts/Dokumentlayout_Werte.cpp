#include "layouts/Dokumentlayout_Werte.h"

#include "database/Schreiben.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

namespace {

const QString Standardschrift = "Arial,10,0,0,0";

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
    Schriften(*this, [](const QString&, QFont& font) { font = Text_to_Font({}, Standardschrift); });
}

/// Keeps it within what paper can hold: nothing of a document may vanish beside the page or be unreadable.
static Dokumentlayout_Werte druckbar(Dokumentlayout_Werte layout) {
    Schriften(layout,
              [](const QString&, QFont& font) { font.setPointSizeF(qBound(4., font.pointSizeF(), 72.)); });
    constexpr double Rand = -1000, Einzuege = 7000; // the indents of both sides together
    for (int i = 0; i < 3; ++i) {
        layout.Einzug[i] = qBound(Rand, layout.Einzug[i], Einzuege);
        layout.Einzug[i + 3] = qBound(Rand, layout.Einzug[i + 3], Einzuege - qMax(0., layout.Einzug[i]));
    }
    constexpr double schmal = 1500, breit = 10000;
    if (layout.Breite[0] != 0) // stands for the usual width
        layout.Breite[0] = qBound(schmal, layout.Breite[0], breit);
    layout.Breite[1] = qBound(schmal, layout.Breite[1], breit);
    for (double& abstand : layout.Abstand)
        abstand = qBound(-2000., abstand, 15000.);
    layout.TabZeilen = layout.TabZeilen == 0 ? 100 : qBound(50, layout.TabZeilen, 500);
    return layout;
}

Dokumentlayout_Werte Laden_Dokumentlayout(const QString& Dokumentname, bool Vorgabe) {
    const Datenbankzugang zugang;
    Recordset rs(oDatenbank->cn, "Select * from Dokumentlayout where Dokumentname=" + SQL_Text(Dokumentname)
                                     + " order by Variante " + (Vorgabe ? "asc" : "desc"));
    Dokumentlayout_Werte layout;
    if (!rs.next())
        return layout;
    const QString schrift = rs["DefFont1"].isEmpty() ? Standardschrift : rs["DefFont1"].text();
    Schriften(layout, [&](const QString& name, QFont& font) { font = Text_to_Font(rs[name], schrift); });
    // Null where an older database has been given the column.
    Zahlen(layout, [&](const QString& name, auto& wert) { wert = int(rs[name].wholeOr(qint64(wert))); });
    return druckbar(layout);
}

static Satzwerte Spaltenwerte(const Dokumentlayout_Werte& layout) {
    Satzwerte werte;
    Schriften(layout, [&](const QString& name, const QFont& font) {
        werte.append({name, SQL_Text(Font_to_Text(font))});
    });
    Zahlen(layout, [&](const QString& name, auto wert) {
        werte.append({name, QString::number(text::toWhole32(wert))});
    });
    return werte;
}

void speichern_Dokumentlayout(const QString& Dokumentname, const Dokumentlayout_Werte& layout,
                              const std::optional<Dokumentlayout_Werte>& geladen) {
    const Satzwerte alle = Spaltenwerte(druckbar(layout));
    const Satzwerte geaenderte = geladen ? Geaenderte_Werte(Spaltenwerte(*geladen), alle) : alle;
    if (geaenderte.isEmpty())
        return;
    const QString tabelle = "Dokumentlayout", key = "Dokument_ID";
    const Datenbankzugang zugang;
    Connection& cn = oDatenbank->cn;
    Transaction beides(cn);
    Recordset rs(cn, "Select Dokument_ID from Dokumentlayout where Variante=1 and Dokumentname="
                         + SQL_Text(Dokumentname));
    if (rs.rowCount() == 0) {
        const Satzwerte neuer = {{"Dokumentname", SQL_Text(Dokumentname)},
                                 {"Variante", "1"},
                                 {"DefFont1", SQL_Text(Standardschrift)}};
        Satz_schreiben(cn, tabelle, key, 0, neuer + alle);
    }
    while (rs.next())
        Satz_schreiben(cn, tabelle, key, rs[key].whole(), geaenderte);
    beides.commit();
}
