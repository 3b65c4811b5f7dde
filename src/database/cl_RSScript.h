#pragma once

#include "database/Tabellen.h"
#include "platform/data/Recordset.h"

/// Copies rows between databases through text: describes the columns of a table, writes its rows as lines of
/// SQL values, and words the statements that merge a temporary table into its target.
///
///     cl_RSScript script;
///     script.SetRSFieldList(artikel);
///     while (artikel.next())
///         datei.write(script.GetRSDataforScript(artikel));
///     ...
///     cn.execute("Insert into Temp (" + script.GetFieldnameString() + ") values ("
///                + script.GetScriptDataforInsert(zeile, cn.dialect()) + ")");
///
/// Lists of names are parted by ","; columns count from 1. No window uses it today.
class cl_RSScript {
public:
    void SetRSFieldList(const Recordset& rs);
    int Fieldscount() const { return int(Felder_.size()); }
    int Fieldindex(const QString& name, bool alternate = false) const; ///< 0 when there is none

    /// ALTERNAME, under which a column is written, CONST or TRANSLATION.
    void SetFieldAttribut(const QString& feldname, const QString& attribut, const Value& wert);
    Value FieldAttribut(int i, const QString& attribut) const;

    /// The names of the columns; those in `ohne` are also left out of rows from now on.
    QString GetFieldnameString(const QString& ohne = {}, bool alternate = false);
    QString FieldDescription(int i, Dialect dialect, bool alternate = false) const;
    QString GetFullFieldDescriptionforScript(const QString& ohne, Dialect dialect) const;
    QString FieldDescriptionforScript(int i) const; ///< "MATCHCODE=200 (50)"

    /// Reads a section of a script file: what to copy, from where, under which conditions.
    void sc_ReadObject(const QString& datei, const QString& abschnitt);
    QString sc_GetItem(const QString& key) const { return Angaben_.value(key.toUpper()); }
    /// Definitions of the columns that the script describes for a section and this table lacks.
    QString AlterScripttable(const QString& abschnitt, const QString& datei, Dialect dialect) const;

    QString GetRSDataforScript(const Recordset& rs) const;
    QString GetRSDataforExcel(const Recordset& rs, const QString& feldtrenner) const;
    /// A line of GetRSDataforScript as the values of an INSERT. Takes nothing but values.
    QString GetScriptDataforInsert(const QString& zeile, Dialect dialect) const;

    // Merging `temp` into `ziel`. `relation` are the columns by which rows belong together, `bedingung` is
    // "Column=value" or "".
    static QString SQLAlterTable(const QString& ziel, const QString& feldname, Dialect dialect);
    static QString SQLModRelation(const QString& ziel, const QString& temp, const QString& anhang,
                                  const QString& relation, const QString& bedingung, Dialect dialect);
    static QString SQLInsertNew(const QString& ziel, const QString& temp, const QString& key,
                                const QString& relation, const QString& bedingung);
    static QString SQLUpdatePrimaryKey(const QString& ziel, const QString& temp, const QString& key,
                                       const QString& relation, const QString& bedingung, Dialect dialect);
    QString SQLUpdateTable(const QString& ziel, const QString& temp, const QString& key,
                           Dialect dialect) const;

private:
    struct ScriptField : Field {
        bool Excluded = false;
        QString AlterName{};
        Value ConstValue{}, Translation{};
        QString Name(bool alternate) const { return alternate && !AlterName.isEmpty() ? AlterName : name; }
    };
    template<class Schreiben>
    QString Zeile(const Recordset& rs, const QString& feldtrenner, const QString& nullwert,
                  Schreiben schreiben) const;

    QList<ScriptField> Felder_;
    QMap<QString, QString> Angaben_; ///< of the script's section
};
