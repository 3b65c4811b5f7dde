#include "printengine/Komponentenliste.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/text/Format.h"
#include "printengine/Tabellendruck.h"

namespace {

struct Zeile {
    QString Pos;
    Stuecklistenzeile Inhalt;
    bool hat_Teile;
};

/// A position with the parts that are printed below it.
QList<Zeile> Zeilen(const Stueckliste& liste, int nummer, Komponenten welche) {
    const QList<Stueckliste::Platz> plaetze = liste.Plaetze();
    QList<bool> gedruckt(liste.size(), welche == Komponenten::Einzelteile);
    for (int i = int(liste.size()) - 1; i > 0 && welche == Komponenten::Gegliedert; --i) {
        const bool artikel = !liste.hat_Teile(i) && liste[i].Stufe == arbeitsdatenbank.Stufe_Artikel;
        gedruckt[i] = liste[i].Menge != 0 && (gedruckt[i] || artikel);
        gedruckt[plaetze[i].oben] |= gedruckt[i];
    }
    QList<Zeile> zeilen{{QString::number(nummer), liste[0], liste.hat_Teile(0)}};
    gedruckt[0] = true;
    QStringList Pos{zeilen[0].Pos};
    for (int i = 1; i < liste.size(); ++i) {
        const auto [oben, nn] = plaetze[i];
        Pos << Pos[oben] + u'.' + QString::number(nn);
        gedruckt[i] &= gedruckt[oben];
        if (gedruckt[i])
            zeilen.append({Pos[i], liste[i], liste.hat_Teile(i)});
    }
    return zeilen;
}

cFeldliste Spalten(Komponenten welche) {
    cFeldliste spalten = {
        {.Feldname = "Pos", .width = 1000},
        {.Feldname = "Matchcode", .Header = "Art.-Nr.", .width = 1800},
        {.Feldname = "Kurztext", .Header = "Bezeichnung", .width = 4000, .VarCol = true},
        {.Feldname = "Menge", .width = 1000, .ValueAlign = Qt::AlignRight, .HeaderAlign = Qt::AlignRight}};
    if (welche == Komponenten::Einzelteile)
        spalten << cFeld{.Feldname = "Hochr.",
                         .width = 700,
                         .ValueAlign = Qt::AlignHCenter,
                         .HeaderAlign = Qt::AlignHCenter};
    return spalten;
}

QStringList Zellen(const Zeile& zeile, Komponenten welche) {
    const Stuecklistenzeile& inhalt = zeile.Inhalt;
    const qsizetype lieferant = inhalt.Matchcode.lastIndexOf(u'_'); // behind it stands who delivers
    const bool artikel = inhalt.Stufe == arbeitsdatenbank.Stufe_Artikel;
    QStringList zellen{
        zeile.Pos, artikel && lieferant >= 0 ? inhalt.Matchcode.left(lieferant) : inhalt.Matchcode,
        inhalt.Kurztext, inhalt.Menge == 0 ? QString() : text::format(inhalt.Menge, u"#,##0.00")};
    if (welche == Komponenten::Einzelteile)
        zellen << (inhalt.hochrechnen ? "X" : "");
    return zellen;
}

} // namespace

void Komponentenliste_drucken(cl_PrintV& druck, const Dokumentlayout_Werte& layout,
                              const QList<Stuecklistenzeile>& positionen, const Teileverzeichnis& teile,
                              Komponenten welche) {
    Tabellendruck tabelle(druck, layout, Spalten(welche));
    const auto einstellen = [&](const Zeile& zeile) {
        const bool oben = zeile.Inhalt.Ebene == 1;
        tabelle.Schrift = layout.TabFont[1];
        tabelle.Schrift.setBold(oben);
        tabelle.Abstand = oben ? 100 : 0;
    };
    QStringList ringe;
    for (int nummer = 0; const Stuecklistenzeile& position : positionen) {
        Stueckliste liste;
        ringe << liste.einfuegen(0, position, teile);
        QList<Zeile> zeilen = Zeilen(liste, ++nummer, welche);
        if (welche == Komponenten::Einzelteile)
            zeilen.removeIf([](const Zeile& zeile) { return zeile.hat_Teile; });
        double hoehe = 0;
        for (const Zeile& zeile : std::as_const(zeilen)) {
            einstellen(zeile);
            hoehe += tabelle.Hoehe(Zellen(zeile, welche));
        }
        tabelle.Platz_schaffen(hoehe);
        for (const Zeile& zeile : std::as_const(zeilen)) {
            einstellen(zeile);
            const QStringList zellen = Zellen(zeile, welche);
            tabelle.Platz_schaffen(tabelle.Hoehe(zellen));
            tabelle.Zeile(zellen);
        }
    }
    ringe.removeDuplicates();
    if (!ringe.isEmpty()) {
        tabelle.Abstand = 100;
        QStringList zellen(tabelle.Spalten().size(), QString());
        zellen[2] = "Enthält sich selbst: " + ringe.join(", ");
        tabelle.Platz_schaffen(tabelle.Hoehe(zellen));
        tabelle.Zeile(zellen);
    }
}
