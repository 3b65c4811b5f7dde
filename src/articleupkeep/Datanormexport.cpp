#include "articleupkeep/Datanormexport.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/files/Files.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"

/// A field's end inside a text would shift all that follow.
static QString sauber(const QString& text) {
    QString feld = text;
    feld.replace("\r\n", " ").replace(u'\r', u' ').replace(u'\n', u' ');
    return feld.replace(u';', u',');
}

static QString Feld(const Value& wert, int laenge) {
    return sauber(wert.text()).left(laenge);
}

static QString Zeile(const QStringList& felder) {
    return felder.join(u';') + u';';
}

static QString Kopf(const Datanormexport& auftrag) {
    const QString waehrung = sauber(auftrag.Waehrung).left(3).leftJustified(3);
    if (auftrag.Version5)
        return Zeile(QStringList{"V", "050", "A", auftrag.Stand.toString("yyyyMMdd"), waehrung,
                                 sauber(auftrag.Bezeichnung), sauber(auftrag.Copyright),
                                 sauber(auftrag.Ersteller)}
                     + QStringList(7, ""));
    return "V " + auftrag.Stand.toString("ddMMyy") + sauber(auftrag.Bezeichnung).leftJustified(40, u' ', true)
           + sauber(auftrag.Copyright).leftJustified(40, u' ', true)
           + sauber(auftrag.Ersteller).leftJustified(35, u' ', true) + "04" + waehrung;
}

static QString Artikelzeile(const Recordset& artikel, bool Version5) {
    const QString nummer = Feld(artikel["Matchcode"], 15),
                  kurztext = sauber(artikel["Kurztext"].text().trimmed()), zeile1 = kurztext.left(40),
                  zeile2 = kurztext.mid(40, 40), einheit = Feld(artikel["Einheit"], 4),
                  preis = QString::number(Artikelpreis(artikel["VK_Liste"])),
                  rabatt = Feld(artikel["Rabatt"], 4), haupt = Feld(artikel["Hauptwarengruppe"], 3);
    if (!Version5)
        return Zeile({"A", "N", nummer, "01", zeile1, zeile2, "1", "0", einheit, preis, rabatt, haupt, ""});
    return Zeile(QStringList{"A",
                             "N",
                             nummer,
                             zeile1,
                             zeile2,
                             einheit,
                             "1",
                             "1",
                             preis,
                             rabatt,
                             haupt,
                             Feld(artikel["Warengruppe"], 10),
                             nummer,
                             "",
                             "",
                             "GS",
                             Feld(artikel["Produktart"], 35),
                             Feld(artikel["Produkttyp"], 35),
                             "",
                             "",
                             QString::number(artikel["Menge"].wholeOr(1)),
                             "",
                             "0"}
                 + QStringList(6, ""));
}

void Datanormexport::schreiben(const QString& datei) const {
    QStringList stufen;
    if (Leistungen)
        stufen << SQL_Zahl(arbeitsdatenbank.Stufe_Leistung);
    if (Sonderleistungen)
        stufen << SQL_Zahl(arbeitsdatenbank.Stufe_Sonderleistung);
    Recordset artikel(oDatenbank->cn, "Select * from Artikel where Stufe in (" + stufen.join(u',') + ") and "
                                          + oDatenbank->subst_Null("Auslauf_Artikel", "0") + "=0");
    files::LineWriter zeilen(datei, text::CodePage::Dos850);
    zeilen.write(Kopf(*this));
    while (artikel.next())
        zeilen.write(Artikelzeile(artikel, Version5));
    if (Version5)
        zeilen.write(Zeile({"E", QString::number(artikel.rowCount() + 2)}));
    zeilen.commit();
}
