#include "database/Tabellen.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Busy.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>
#include <QUuid>

namespace {

bool enthaelt(const QStringList& namen, const QString& name) {
    return std::any_of(namen.begin(), namen.end(), [&](const QString& n) { return text::same(n, name); });
}

const Field* feld(const QList<Field>& felder, const QString& name) {
    const auto found =
        std::find_if(felder.begin(), felder.end(), [&](const Field& f) { return text::same(f.name, name); });
    return found == felder.end() ? nullptr : &*found;
}

QString Indexname(const QStringList& spalten) {
    return "IX_" + spalten.join(u'_');
}

struct Fehlendes {
    bool Tabelle = false;
    QList<Spalte> Spalten;
    QList<QStringList> Indizes;
    bool nichts() const { return !Tabelle && Spalten.isEmpty() && Indizes.isEmpty(); }
};

/// `indizes` are those of the whole database.
Fehlendes fehlt(Connection& cn, const Tabelle& tabelle, const QStringList& indizes) {
    const QList<Field> vorhanden = cn.columns(tabelle.Name);
    if (vorhanden.isEmpty())
        return {true, tabelle.Spalten, tabelle.Indizes};
    Fehlendes fehlendes;
    for (const Spalte& spalte : tabelle.Spalten)
        if (!feld(vorhanden, spalte.Name))
            fehlendes.Spalten << spalte;
    for (const QStringList& spalten : tabelle.Indizes)
        if (!enthaelt(indizes, tabelle.Name + u'.' + Indexname(spalten)))
            fehlendes.Indizes << spalten;
    return fehlendes;
}

/// False when the database refuses the statement. A database that cannot be reached just now ends everything:
/// the user tries again later.
bool ausfuehren(Connection& cn, const QString& sql, QList<DataError::Entry>& fehler) {
    try {
        cn.execute(sql);
        return true;
    } catch (const DataError& error) {
        switch (error.number()) {
        case DataError::Locked:
        case DataError::Timeout:
        case DataError::Lost:
        case DataError::NotOpen:
            throw;
        default:
            fehler << error.entries();
            return false;
        }
    }
}

bool anlegen(Connection& cn, const Tabelle& tabelle, QList<DataError::Entry>& fehler) {
    const bool embedded = cn.dialect() == Dialect::Embedded;
    QStringList spalten{
        embedded ? QString("[%1] counter Constraint [PK_%2] Primary Key").arg(tabelle.Key, tabelle.Name)
                 : QString("[%1] int identity (1,1) NOT NULL").arg(tabelle.Key)};
    for (const Spalte& spalte : tabelle.Spalten)
        spalten << FieldDescriptionfromCode(spalte.Name, spalte.Feldtyp_Code, cn.dialect());
    if (!ausfuehren(cn, QString("CREATE TABLE [%1] (%2)").arg(tabelle.Name, spalten.join(", ")), fehler))
        return false;
    if (!embedded
        && !ausfuehren(cn,
                       QString("ALTER TABLE [%1] WITH NOCHECK ADD CONSTRAINT [PK_%1] PRIMARY KEY "
                               "NONCLUSTERED ([%2])")
                           .arg(tabelle.Name, tabelle.Key),
                       fehler))
        return false;
    for (const QString& spalte : tabelle.Eindeutig)
        ausfuehren(cn, QString("CREATE UNIQUE INDEX [UX_%1] ON [%2] ([%1])").arg(spalte, tabelle.Name),
                   fehler);
    for (const Tabelle::Zeilen& zeilen : tabelle.Anfang)
        for (const QString& werte : zeilen.Werte) {
            const QString sql =
                QString("Insert into [%1] (%2) Values (%3)").arg(tabelle.Name, zeilen.Spalten, werte);
            const bool mit_Key = enthaelt(zeilen.Spalten.split(u','), tabelle.Key);
            cn.execute(mit_Key ? SQL_mit_Key(cn, tabelle.Name, sql) : sql);
        }
    return true;
}

struct Typ {
    QList<int> Codes;
    QList<FieldType> Felder; ///< columns that are of this type already
    const char *Embedded, *SqlServer;
};

// "%1" is the size in brackets.
const Typ* Typ_von(int code) {
    static const Typ typen[] = {
        {{2, 3, 16, 20}, {FieldType::Integer}, "LONG", "INT NULL"},
        {{4, 5}, {FieldType::Single, FieldType::Double}, "FLOAT", "FLOAT NULL"},
        {{6}, {FieldType::Money, FieldType::Decimal}, "CURRENCY", "DECIMAL (18,0) NULL"},
        {{7, 133, 134, 135}, {FieldType::Date, FieldType::DateStamp}, "DATETIME", "DATETIME NULL"},
        {{10}, {FieldType::Guid}, "GUID", "UNIQUEIDENTIFIER NULL"},
        {{14, 131}, {FieldType::Money, FieldType::Decimal}, "FLOAT", "DECIMAL %1 NULL"},
        {{129, 130, 200, 202}, {FieldType::Text}, "TEXT %1", "NVARCHAR %1 NULL"},
        {{201, 203}, {FieldType::LongText}, "MEMO", "NVARCHAR (MAX) NULL"},
    };
    for (const Typ& typ : typen)
        if (typ.Codes.contains(code))
            return &typ;
    return nullptr;
}

/// "200 (50)" parted into 200 and "(50)".
std::pair<int, QString> zerlegt(const QString& feldtyp_code) {
    const QString code = feldtyp_code.trimmed();
    return {code.section(u' ', 0, 0).toInt(), code.section(u' ', 1)};
}

} // namespace

Range Spalte::Wertebereich(const QString& feldtyp_code, bool geld) {
    constexpr double groesste = 1e9; // also in euros, and whatever two of them are multiplied to can be shown
    if (geld)
        return {-100 * groesste, 100 * groesste};
    switch (zerlegt(feldtyp_code).first) {
    case 3:
        return {std::numeric_limits<int>::min(), std::numeric_limits<int>::max(), true};
    case 5:
        return {-groesste, groesste};
    default:
        return {};
    }
}

bool Ergaenzungen::neu(const QString& tabelle) const {
    return enthaelt(neue_Tabellen, tabelle);
}

bool Ergaenzungen::neu(const QString& tabelle, const QString& spalte) const {
    return std::any_of(neue_Spalten.begin(), neue_Spalten.end(), [&](const auto& neue) {
        return text::same(neue.first, tabelle) && text::same(neue.second, spalte);
    });
}

bool Tabellen_vollstaendig(Connection& cn, const QList<Tabelle>& tabellen) {
    const QStringList indizes = cn.indexes();
    return std::all_of(tabellen.begin(), tabellen.end(),
                       [&](const Tabelle& tabelle) { return fehlt(cn, tabelle, indizes).nichts(); });
}

bool Spalten_vollstaendig(Connection& cn, const QList<Tabelle>& tabellen) {
    return std::all_of(tabellen.begin(), tabellen.end(), [&](Tabelle tabelle) {
        tabelle.Indizes.clear();
        return fehlt(cn, tabelle, {}).nichts();
    });
}

Ergaenzungen Tabellen_pruefen(Connection& cn, const QList<Tabelle>& tabellen) {
    Ergaenzungen neues;
    if (Tabellen_vollstaendig(cn, tabellen))
        return neues;
    Transaction aenderung(cn); // looks again inside: another workstation may have been quicker
    const QStringList indizes = cn.indexes();
    for (const Tabelle& tabelle : tabellen) {
        const Fehlendes fehlendes = fehlt(cn, tabelle, indizes);
        if (fehlendes.Tabelle) {
            if (!anlegen(cn, tabelle, neues.Fehler))
                continue;
            neues.neue_Tabellen << tabelle.Name;
        } else {
            const char* anfuegen = cn.dialect() == Dialect::Embedded ? "add Column" : "ADD";
            for (const Spalte& spalte : fehlendes.Spalten)
                if (ausfuehren(
                        cn,
                        QString("ALTER TABLE [%1] %2 %3")
                            .arg(tabelle.Name, anfuegen,
                                 FieldDescriptionfromCode(spalte.Name, spalte.Feldtyp_Code, cn.dialect())),
                        neues.Fehler))
                    neues.neue_Spalten << std::pair(tabelle.Name, spalte.Name);
        }
        for (const QStringList& spalten : fehlendes.Indizes)
            ausfuehren(cn,
                       QString("CREATE INDEX [%1] ON [%2] ([%3])")
                           .arg(Indexname(spalten), tabelle.Name, spalten.join("],[")),
                       neues.Fehler);
    }
    aenderung.commit();
    return neues;
}

bool Tabelle_pruefen(Connection& cn, const Tabelle& tabelle) {
    const Ergaenzungen neues = Tabellen_pruefen(cn, {tabelle});
    if (!neues.Fehler.isEmpty())
        ADO_Fehler_anzeigen(DataError(neues.Fehler));
    return neues.neu(tabelle.Name);
}

void Spalte_aendern(Connection& cn, const QString& tabelle, const Spalte& spalte) {
    const QList<Field> felder = cn.columns(tabelle);
    const Field* vorhanden = feld(felder, spalte.Name);
    const auto [code, groesse] = zerlegt(spalte.Feldtyp_Code);
    const Typ* typ = Typ_von(code);
    if (!vorhanden || !typ)
        return;
    // A longer text column is never cut.
    const int laenge = QString(groesse).remove(u'(').remove(u')').toInt();
    if (typ->Felder.contains(vorhanden->type)
        && (vorhanden->type != FieldType::Text || vorhanden->size == 0 || vorhanden->size >= laenge))
        return;
    QString neue = FieldDescriptionfromCode(spalte.Name, spalte.Feldtyp_Code, cn.dialect());
    // Only old databases have texts that are too short, and an index may keep such a column from taking all
    // letters.
    if (vorhanden->type == FieldType::Text)
        neue.replace("NVARCHAR", "VARCHAR");
    QList<DataError::Entry> fehler;
    if (!ausfuehren(cn, QString("ALTER TABLE [%1] Alter Column %2").arg(tabelle, neue), fehler))
        ADO_Fehler_anzeigen(DataError(fehler));
}

QString SQL_mit_Key(const Connection& cn, const QString& tabelle, const QString& insert) {
    return cn.dialect() == Dialect::Embedded
               ? insert
               : QString("Set Identity_Insert [%1] ON;%2;Set Identity_Insert [%1] OFF").arg(tabelle, insert);
}

bool Tabelle_existiert(Connection& cn, const QString& tabelle) {
    return cn.hasTable(tabelle);
}

qint64 SQL_Anzahl(Connection& cn, const QString& tabelle, const QString& bedingung) {
    if (!Tabelle_existiert(cn, tabelle))
        return 0;
    QString sql = "select count(*) as anz from " + tabelle;
    if (!bedingung.isEmpty())
        sql += " where " + bedingung;
    return Recordset(cn, sql).value(0, 0).wholeOr(0);
}

QString Neue_GUID() {
    return QUuid::createUuid().toString().toUpper();
}

void GUID_nachtragen(Connection& cn, const QString& tabelle, const QString& key, const QString& guid_spalte) {
    if (key.isEmpty())
        return;
    Recordset ohne(cn, QString("select %1 from %2 where Datum_Registration is not NULL and %3 is NULL")
                           .arg(key, tabelle, guid_spalte));
    if (ohne.rowCount() == 0)
        return;
    Transaction aenderung(cn);
    while (ohne.next()) {
        cn.execute(QString("Update %1 set %2='%3' where %4=%5")
                       .arg(tabelle, guid_spalte, Neue_GUID(), key, ohne[0].text()));
        repaintNow();
    }
    aenderung.commit();
}

int Stufe_von_Bezeichnung(const Value& bezeichnung) {
    if (bezeichnung.isNull())
        return 0;
    Recordset stufe(oDatenbank->cn, "Select stufe from AST_Stufe where Bezeichnung=" + SQL_Text(bezeichnung));
    return stufe.next() ? int(stufe[0].wholeOr(0)) : 0;
}

void Hilfstabelle_anlegen(Connection& cn, const QString& tabelle) {
    static const Tabelle hilfstabellen[] = {
        {"AST_A_A_TEMP",
         "A_A_id",
         {{"Matchcode", "200 (255)"},
          {"Matchcode1", "200 (255)"},
          {"nn", "3"},
          {"Menge", "5"},
          {"hochrechnen", "3"},
          {"geprüft", "3"}}},
        {"AST_UPDATE",
         "A_id",
         {{"Matchcode1", "200 (255)"},
          {"Nummer1", "200 (255)"},
          {"Matchcode", "200 (255)"},
          {"Nummer", "200 (255)"},
          {"Kurztext", "200 (255)"},
          {"Artikel_id", "3"},
          {"RG", "200 (10)"},
          {"Preis", "5"},
          {"KG", "5"},
          {"Code", "200 (1)"}}},
    };
    for (const Tabelle& hilfstabelle : hilfstabellen)
        if (text::same(hilfstabelle.Name, tabelle))
            Tabelle_pruefen(cn, hilfstabelle);
}

QString FieldDescriptionfromCode(const QString& feldname, const QString& feldtyp_code, Dialect dialect) {
    const auto [code, groesse] = zerlegt(feldtyp_code);
    const Typ* typ = Typ_von(code);
    if (!typ)
        return {};
    // An amount in whole hundredths; what has decimals is a floating-point number there.
    const bool betrag = dialect == Dialect::Embedded && typ->Codes.contains(131) && groesse == "(18,0)";
    QString art = betrag ? "CURRENCY" : dialect == Dialect::Embedded ? typ->Embedded : typ->SqlServer;
    return QString("[%1] %2").arg(feldname, art.replace("%1", groesse));
}
