#include "dbtools/Waehrungsumstellung.h"

#include "database/Arbeitsdatenbank.h"
#include "database/OffenePosten.h"
#include "database/Schema.h"
#include "platform/forms/Busy.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

namespace {

/// An amount that follows from others: it takes what rounding would leave between them.
struct Summe {
    QString Tabelle, Spalte;
    QStringList Plus, Minus = {};
};
const QList<Summe>& Summen() {
    static const QList<Summe> summen = {
        {"Vorgang", "VK_mwst", {"VK_brutto", "Nachlass_netto"}, {"VK_Preis"}},
        {"Rechnung", "VK_mwst", {"VK_brutto", "Nachlass_netto"}, {"VK_preis"}},
        // without tax
        {"Vorgang", "Nachlass_netto", {"VK_Preis"}, {"VK_brutto"}},
        {"Rechnung", "Nachlass_netto", {"VK_preis"}, {"VK_brutto"}},
        {"Mahnung", "VK_brutto", {"VK_preis", "Versandkosten"}},
    };
    return summen;
}

/// The assignments that convert a table's amounts; "" for one without any.
class Umrechnung {
public:
    Umrechnung(const Tabelle& tabelle, double Faktor)
        : tabelle_(tabelle), teiler_(u'/' + text::toPointNumber(Faktor)) {}

    QString Zuweisungen() const {
        QStringList alle;
        for (const Spalte& spalte : tabelle_.Spalten)
            if (spalte.Geld)
                alle << spalte.Name + u'=' + (Text(spalte) ? Textbetrag(spalte.Name) : Betrag(spalte.Name));
        return alle.join(u',');
    }

private:
    static bool Text(const Spalte& spalte) { return spalte.Feldtyp_Code.startsWith("200"); }

    /// Purchase prices may have decimals of a hundredth, which they keep.
    QString Betrag(const QString& spalte) const {
        const QString alter = "convert(float," + spalte + u')';
        return "round(" + alter + teiler_ + ",case when " + alter + "=round(" + alter
               + ",0) then 0 else 4 end)";
    }

    /// As texts, amounts are always whole.
    QString Textbetrag(const QString& spalte) const {
        QString neuer = "round(" + alt(spalte) + teiler_ + ",0)";
        for (const Summe& summe : Summen())
            if (text::same(summe.Tabelle, tabelle_.Name) && text::same(summe.Spalte, spalte)) {
                QString vorher = "0", nachher = "0";
                const auto dazu = [&](const QString& zeichen, const QStringList& teile) {
                    for (const QString& teil : teile) {
                        vorher += zeichen + alt(teil);
                        nachher += zeichen + "round(" + alt(teil) + teiler_ + ",0)";
                    }
                };
                dazu("+", summe.Plus);
                dazu("-", summe.Minus);
                neuer = "case when " + alt(spalte) + "<>0 and " + alt(spalte) + u'=' + vorher + " then "
                        + nachher + " else " + neuer + " end";
            }
        return "case when " + spalte + "<>'' then convert(decimal," + neuer + ") end";
    }
    static QString alt(const QString& spalte) {
        return "case when " + spalte + "<>'' then convert(float," + spalte + ") else 0 end";
    }

    const Tabelle& tabelle_;
    const QString teiler_;
};

/// How a currency is called on paper.
QString Kurzname(const QString& waehrung) {
    return text::same(waehrung.trimmed(), u"EURO") ? "EUR" : waehrung.trimmed();
}

/// The heads of tables in the page templates: "Leistung|Leist.-Nr.|EUR/Stück".
void Tabellenkoepfe_umbenennen(const QString& alte, const QString& neue) {
    Connection& cn = oDatenbank->cn;
    if (alte.isEmpty() || !Tabelle_existiert(cn, "Frames"))
        return;
    const QRegularExpression name("(?<!\\pL)(" + QRegularExpression::escape(alte) + u'|'
                                      + QRegularExpression::escape(Kurzname(alte)) + ")(?!\\pL)",
                                  QRegularExpression::CaseInsensitiveOption
                                      | QRegularExpression::UseUnicodePropertiesOption);
    const QString jetzt = Kurzname(neue).replace(u'\\', "\\\\");
    Recordset koepfe(
        cn, "Select Frames_ID,Datamember from Frames where Name='_TABKOPF' and Register like '[_]%'");
    while (koepfe.next()) {
        const QString alter = koepfe[1].text(), neuer = QString(alter).replace(name, jetzt);
        if (neuer != alter)
            cn.execute("Update Frames set Datamember=" + SQL_Text(neuer)
                       + " where Frames_ID=" + SQL_Zahl(koepfe[0]));
    }
}

void Namen_eintragen(const QString& neue) {
    Connection& cn = oDatenbank->cn;
    Tabellenkoepfe_umbenennen(Waehrung_der_Datenbank(), neue);
    const QString setzen = "Update db_version set Wtyp_DB=" + SQL_Text(neue) + " where ";
    if (cn.execute(setzen + "not Wtyp_DB is Null") == 0) // went by the settings until now
        cn.execute(setzen + "DB_Version_ID=(select min(DB_Version_ID) from db_version)");
}

/// An open window must not bring the old amounts back: every document gets a time of change that is later
/// than any it can have read.
void Belege_erneuern() {
    Connection& cn = oDatenbank->cn;
    const char* const tabellen[] = {"Vorgang", "Rechnung", "Mahnung"};
    QDateTime stand = text::now();
    for (const char* tabelle : tabellen)
        if (const Value letzter =
                Recordset(cn, QString("Select max(Datum_Stand) from ") + tabelle).value(0, 0);
            letzter.isDate())
            stand = qMax(stand, letzter.date().addSecs(2)); // not all seconds are written as they are
    for (const char* tabelle : tabellen)
        cn.execute(QString("Update ") + tabelle + " set Datum_Stand=" + oDatenbank->inSQL_Datetime(stand));
}

void Betraege_umrechnen(double Faktor) {
    Connection& cn = oDatenbank->cn;
    for (const Tabelle& tabelle : Schema())
        if (const QString werte = Umrechnung(tabelle, Faktor).Zuweisungen(); !werte.isEmpty())
            try {
                showStep("Die Beträge werden umgerechnet: " + tabelle.Name + " ...");
                cn.execute("Update " + tabelle.Name + " set " + werte);
            } catch (const DataError& fehler) {
                throw Error("Die Beträge der Tabelle \"" + tabelle.Name + "\" lassen sich nicht umrechnen:\r"
                            + fehler.text());
            }
}

using Betraege = QHash<qint64, qint64>; // by Rechnung_id

Betraege Gespeicherte_OP() {
    Betraege offene;
    for (Recordset rechnung(oDatenbank->cn, "Select Rechnung_id,Brutto_offen from Rechnung");
         rechnung.next();)
        offene[rechnung[0].whole()] = rechnung[1].wholeOr(0);
    return offene;
}

/// What is still open by the rule, where the database says so, too.
Betraege Stimmige_OP() {
    const Betraege gespeicherte = Gespeicherte_OP();
    Betraege offene;
    for (const OffenePosten& einer : Alle_Posten())
        if (gespeicherte[einer.Rechnung_id] == einer.Brutto_offen())
            offene[einer.Rechnung_id] = einer.Brutto_offen();
    return offene;
}

/// The last payment on an invoice, or on those that hang together with it; 0: none.
qint64 Letzte_Zahlung(qint64 Rechnung_id) {
    for (const QString& ids : {SQL_Zahl(Rechnung_id), SQL_Liste(Verbundene_Rechnungen({Rechnung_id}))})
        if (Recordset letzte(oDatenbank->cn,
                             "Select max(Zahlungen_ID) from Zahlungen where Rechnung_id in (" + ids + ')');
            letzte.next() && !letzte[0].isNull())
            return letzte[0].whole();
    return 0;
}

/// Instalments that are rounded one by one may add up to a cent more or less than their invoice. The last one
/// takes it.
void Zahlungen_ausgleichen(const Betraege& vorher) {
    for (const OffenePosten& einer : Alle_Posten())
        if (einer.Brutto_offen() != 0 && vorher.value(einer.Rechnung_id, -1) == 0)
            oDatenbank->cn.execute("Update Zahlungen set Betrag=convert(decimal,convert(float,Betrag)+"
                                   + SQL_Zahl(einer.Brutto_offen())
                                   + ") where Zahlungen_ID=" + SQL_Zahl(Letzte_Zahlung(einer.Rechnung_id)));
}

void OP_speichern(const Betraege& vorher) {
    const Betraege gespeicherte = Gespeicherte_OP();
    for (const OffenePosten& einer : Alle_Posten())
        if (vorher.contains(einer.Rechnung_id) && gespeicherte[einer.Rechnung_id] != einer.Brutto_offen())
            oDatenbank->cn.execute("Update Rechnung set Brutto_offen=" + SQL_Zahl(einer.Brutto_offen())
                                   + " where Rechnung_id=" + SQL_Zahl(einer.Rechnung_id));
}

} // namespace

void Faktor_pruefen(double Faktor) {
    if (!(Faktor >= 1e-7 && Faktor <= 1e7))
        throw Error("Der Umrechnungsfaktor muß eine Zahl zwischen 0,0000001 und 10.000.000 sein.");
}

void Umbenennen_Waehrung(const QString& neue) {
    const Datenbankzugang zugang;
    Transaction beides(oDatenbank->cn);
    Namen_eintragen(neue);
    beides.commit();
    einstellungen.Waehrung = neue;
}

void Umstellen_Waehrung(const QString& neue, double Faktor) {
    Faktor_pruefen(Faktor);
    const Datenbankzugang zugang;
    Connection& cn = oDatenbank->cn;
    const LongCommand geduld(cn);
    Transaction alles(cn);
    if (text::same(Waehrung_der_Datenbank(), neue)) // a colleague was quicker
        throw Error("Die Beträge der Datenbank sind schon umgestellt.");
    showStep("Die offenen Posten werden gelesen ...");
    const Betraege offene = Stimmige_OP();
    Betraege_umrechnen(Faktor);
    showStep("Die offenen Posten werden abgeglichen ...");
    Belege_erneuern();
    Zahlungen_ausgleichen(offene);
    OP_speichern(offene);
    Namen_eintragen(neue);
    alles.commit();
    einstellungen.Waehrung = neue;
}
