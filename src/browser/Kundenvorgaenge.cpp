#include "browser/Kundenvorgaenge.h"

#include "database/OffenePosten.h"
#include "database/cl_Datenbank.h"
#include "documents/Rechnungsnummer.h"
#include "platform/text/Format.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"
#include "shell/cVorgangsnummer.h"

bool istKunde(const QString& key) {
    // Groups of search names begin alike, but end at their point.
    return (key.startsWith(QLatin1StringView("K1.")) || key.startsWith(QLatin1StringView("K0.")))
           && Key_Suffix(key).toLongLong() > 0;
}

std::optional<Belegknoten> Belegknoten_von(const TreeNode& node) {
    for (const Dokumentart& art : Dokumentart::mit_Reiter())
        if (node.key.startsWith(QLatin1StringView(art.Baumkey)))
            return Belegknoten{.vorgangstyp = art.Typ, .id = Key_Suffix(node.key).toLongLong()};
    return {};
}

QString Vorgangskey(Beleg vorgangstyp, qint64 id) {
    return Dokumentart::von(vorgangstyp).Baumkey + QString::number(id);
}

static QString Beschriftung(const QString& nummer, const Value& text) {
    const QString name = text.text().trimmed();
    return nummer + (name.isEmpty() ? QString() : " - " + name);
}

static QString Beschriftung(const QString& art, const Value& nummer, const cVorgangsnummer& format,
                            const Value& text) {
    return Beschriftung(art + text::format(nummer, format.Formatstring_Nummer()), text);
}

QList<TreeNode> Kundenvorgaenge(const QString& kunde, bool Rechnung) {
    const QString welcher = " where Adressen_id=" + SQL_Zahl(Key_Suffix(kunde));
    const auto oeffnen = [&](const QString& spalten, const char* tabelle, const char* bedingung) {
        return Recordset(oDatenbank->cn, "select " + spalten + " from " + tabelle + welcher + bedingung);
    };

    QList<TreeNode> knoten;
    QHash<qint64, qsizetype> auftraege; // their places in `knoten`
    Recordset vorgaenge =
        oeffnen("Vorgang_id,Nummer,Suchname,stufe,Datum_Überführung", "Vorgang", " order by stufe,Nummer");
    while (vorgaenge.next()) {
        const qint64 id = vorgaenge[0].whole(), stufe = vorgaenge[3].wholeOr(Stufe_Angebot);
        const bool angebot = stufe == Stufe_Angebot,
                   weiter = angebot ? vorgaenge[4].isDate() : stufe != Stufe_Auftrag;
        const Dokumentart& art = Dokumentart::von(angebot ? Beleg::Angebot : Beleg::Auftrag);
        if (!art.Stufen.contains(int(stufe)))
            continue;
        if (!angebot)
            auftraege[id] = knoten.size();
        knoten << TreeNode{.key = Vorgangskey(art.Typ, id),
                           .text = Beschriftung(art.Vorsatz, vorgaenge[1], art.Nummer, vorgaenge[2]),
                           .picture = weiter ? "überführt" : "offen",
                           .open = !angebot};
    }

    if (Rechnung) {
        Recordset rechnungen =
            oeffnen("Rechnung_id," + SQL_Rechnungsnummer("R")
                        + " as Belegnummer,Vorgangsart,Vorgang_id,Lieferschein_id,Vorgangstyp_id",
                    "Rechnung as R", " and Datum_Storno is Null order by Nummer,Rechnung_id");
        QSet<QString> berechnete; // orders that have their final invoice
        while (rechnungen.next()) {
            TreeNode rechnung{.key = Vorgangskey(Beleg::Rechnung, rechnungen[0].whole()),
                              .text = Beschriftung(rechnungen[1].text(), rechnungen[2]),
                              .picture = "offen"};
            if (const auto platz = auftraege.constFind(rechnungen[3].wholeOr(0));
                platz != auftraege.constEnd()) {
                TreeNode& auftrag = knoten[*platz];
                rechnung.parent = auftrag.key;
                if (Rechnungsrolle::von(rechnungen).istSchlussrechnung()) {
                    berechnete << auftrag.key;
                    rechnung.picture = "Schlußrechnung";
                }
                auftrag.picture = berechnete.contains(auftrag.key) ? "berechnet" : "überführt";
            }
            knoten << rechnung;
        }

        Recordset mahnungen = oeffnen("Mahnung_id,Nummer,Mahnungsart", "Mahnung", " order by Nummer");
        while (mahnungen.next())
            knoten << TreeNode{.key = Vorgangskey(Beleg::Mahnung, mahnungen[0].whole()),
                               .text = Beschriftung("M", mahnungen[1], cVorgangsnummer(), mahnungen[2]),
                               .picture = "offen"};
    }

    return knoten;
}
