#include "database/cl_RSScript.h"

#include "database/cl_Datenbank.h"
#include "platform/files/IniFile.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "shell/SQL_Text.h"

#include <QRegularExpression>

namespace {

QString Feldtyp_Code(const Field& feld) {
    QString code = QString::number(int(feld.type));
    switch (feld.type) {
    case FieldType::Text:
        return QString("200 (%1)").arg(feld.size);
    case FieldType::Decimal:
        return QString("%1 (%2,%3)").arg(code).arg(feld.precision).arg(feld.scale);
    case FieldType::Guid:
        return "10";
    default:
        return code;
    }
}

bool steht_in(const QString& namen, const QString& name) {
    const QStringList liste = namen.split(u',');
    return std::any_of(liste.begin(), liste.end(), [&](const QString& n) { return text::same(n, name); });
}

/// The keys of one section, in capitals.
QMap<QString, QString> Abschnitt(const QString& datei, const QString& name) {
    const QList<IniFile::Section> abschnitte = IniFile::read(datei).sections;
    const auto abschnitt = std::find_if(abschnitte.begin(), abschnitte.end(), [&](const auto& anderer) {
        return text::same(anderer.name(), name);
    });
    QMap<QString, QString> werte;
    if (abschnitt != abschnitte.end())
        for (const QString& zeile : abschnitt->lines)
            if (const QString key = IniFile::keyOf(zeile).toUpper(); !key.isEmpty() && !werte.contains(key))
                werte[key] = zeile.section(u'=', 1).trimmed(); // conditions may hold a ";"
    return werte;
}

QString Datum(const Value& datum, Dialect dialekt) {
    cl_Datenbank datenbank;
    datenbank.cn.speak(dialekt);
    return datenbank.inSQL_Datetime(datum);
}

/// The values of a line: quoted texts keep their quotes.
QStringList Werte(const QString& zeile) {
    QStringList werte{""};
    bool im_Text = false;
    for (const QChar zeichen : zeile) {
        if (zeichen == u'\'')
            im_Text = !im_Text;
        if (zeichen == u',' && !im_Text)
            werte << "";
        else
            werte.last() += zeichen;
    }
    return werte;
}

/// A table or column in SQL, as scripts name it.
QString Name(const QString& name) {
    if (name.trimmed().isEmpty() || name.contains(u'[') || name.contains(u']'))
        throw Error(QString("„%1“ ist kein Name.").arg(name));
    return "[" + name.trimmed() + "]";
}

QStringList Namen(const QString& liste) {
    QStringList namen;
    for (const QString& name : liste.split(u','))
        namen << Name(name);
    return namen;
}

/// A number or text of a script as a literal.
QString Literal(const QString& wert) {
    if (wert == "%" || text::same(wert, u"Null"))
        return "Null";
    if (wert.size() > 1 && wert.startsWith(u'\'') && wert.endsWith(u'\''))
        return SQL_Text(wert.mid(1, wert.size() - 2).replace("''", "'"));
    bool zahl = false;
    const double gelesen = wert.toDouble(&zahl);
    if (!zahl)
        throw Error(QString("„%1“ ist kein Wert.").arg(wert));
    return SQL_Zahl(gelesen);
}

/// "Column=value", taken apart.
struct Festwert {
    explicit Festwert(const QString& bedingung)
        : Spalte(Name(bedingung.section(u'=', 0, 0))), Wert(Literal(bedingung.section(u'=', 1).trimmed())) {}
    QString Spalte, Wert;
};

QString verbunden(const QStringList& spalten) {
    QStringList gleich;
    for (const QString& spalte : spalten)
        gleich << "T1." + spalte + "=T2." + spalte;
    return gleich.join(" and ");
}

} // namespace

void cl_RSScript::SetRSFieldList(const Recordset& rs) {
    Felder_.clear();
    for (const Field& feld : rs.fields()) {
        static_cast<Field&>(Felder_.emplace_back()) = feld;
        Felder_.back().name = text::upper(feld.name);
    }
}

int cl_RSScript::Fieldindex(const QString& name, bool alternate) const {
    for (int i = 0; i < Felder_.size(); ++i)
        if (text::same(Felder_[i].Name(alternate), name))
            return i + 1;
    return 0;
}

void cl_RSScript::SetFieldAttribut(const QString& feldname, const QString& attribut, const Value& wert) {
    const int i = Fieldindex(feldname) - 1;
    if (i < 0)
        return;
    if (text::same(attribut, u"ALTERNAME"))
        Felder_[i].AlterName = wert.text().trimmed();
    else if (text::same(attribut, u"CONST"))
        Felder_[i].ConstValue = wert;
    else if (text::same(attribut, u"TRANSLATION"))
        Felder_[i].Translation = wert;
}

Value cl_RSScript::FieldAttribut(int i, const QString& attribut) const {
    if (i < 1 || i > Fieldscount())
        return {};
    const ScriptField& feld = Felder_[i - 1];
    return text::same(attribut, u"NAME")          ? Value(feld.name)
           : text::same(attribut, u"ALTERNAME")   ? Value(feld.AlterName)
           : text::same(attribut, u"CONST")       ? feld.ConstValue
           : text::same(attribut, u"TRANSLATION") ? feld.Translation
                                                  : Value();
}

QString cl_RSScript::GetFieldnameString(const QString& ohne, bool alternate) {
    QStringList namen;
    for (ScriptField& feld : Felder_) {
        feld.Excluded = steht_in(ohne, feld.name);
        const QString name = feld.Name(alternate);
        if (!feld.Excluded)
            namen << name.left(1) + text::lower(name.mid(1));
    }
    return namen.join(u',');
}

QString cl_RSScript::FieldDescription(int i, Dialect dialect, bool alternate) const {
    if (i < 1 || i > Fieldscount())
        return {};
    const ScriptField& feld = Felder_[i - 1];
    return FieldDescriptionfromCode(feld.Name(alternate), Feldtyp_Code(feld), dialect);
}

QString cl_RSScript::GetFullFieldDescriptionforScript(const QString& ohne, Dialect dialect) const {
    QStringList spalten;
    for (int i = 1; i <= Fieldscount(); ++i)
        if (!steht_in(ohne, Felder_[i - 1].name))
            spalten << FieldDescription(i, dialect);
    return spalten.join(u',');
}

QString cl_RSScript::FieldDescriptionforScript(int i) const {
    if (i < 1 || i > Fieldscount())
        return {};
    return Felder_[i - 1].Name(true) + "=" + Feldtyp_Code(Felder_[i - 1]);
}

void cl_RSScript::sc_ReadObject(const QString& datei, const QString& abschnitt) {
    Angaben_ = Abschnitt(datei, abschnitt);
    Angaben_["PORTION"] = abschnitt;
    if (!Angaben_.contains("TABLE"))
        Angaben_["TABLE"] = Angaben_.value("SOURCETABLE");
}

QString cl_RSScript::AlterScripttable(const QString& abschnitt, const QString& datei, Dialect dialect) const {
    const QMap<QString, QString> beschreibung = Abschnitt(datei, abschnitt + "_Description");
    QStringList spalten;
    static const QRegularExpression Feldtyp(R"(^\d+( \(\d+(,\d+)?\))?$)");
    for (const QString& name : beschreibung.value("TABLE").split(u',', Qt::SkipEmptyParts)) {
        const QString code = beschreibung.value(text::upper(name));
        if (!code.isEmpty() && !Feldtyp.match(code).hasMatch())
            throw Error(QString("„%1“ ist kein Feldtyp.").arg(code));
        const QString spalte = FieldDescriptionfromCode(Name(name).mid(1).chopped(1), code, dialect);
        if (!spalte.isEmpty() && !Fieldindex(name))
            spalten << spalte;
    }
    return spalten.join(u',');
}

template<class Schreiben>
QString cl_RSScript::Zeile(const Recordset& rs, const QString& feldtrenner, const QString& nullwert,
                           Schreiben schreiben) const {
    QStringList werte;
    for (int i = 0; i < Felder_.size(); ++i)
        if (!Felder_[i].Excluded)
            werte << (rs[i].isNull() ? nullwert : schreiben(Felder_[i], rs[i]));
    return werte.join(feldtrenner);
}

QString cl_RSScript::GetRSDataforScript(const Recordset& rs) const {
    return Zeile(rs, ",", "%", [](const Field& feld, const Value& wert) {
        return feld.isDate()     ? Datum(wert, Dialect::SqlServer)
               : feld.isNumber() ? SQL_Zahl(wert)
                                 : SQL_Text(wert);
    });
}

QString cl_RSScript::GetRSDataforExcel(const Recordset& rs, const QString& feldtrenner) const {
    return Zeile(rs, feldtrenner, "", [](const Field& feld, const Value& wert) {
        return feld.isDate()     ? wert.date().toString("dd.MM.yyyy")
               : feld.isNumber() ? wert.text()
                                 : SQL_Text(wert);
    });
}

QString cl_RSScript::GetScriptDataforInsert(const QString& zeile, Dialect dialect) const {
    QList<ScriptField> felder = Felder_;
    felder.removeIf([](const ScriptField& feld) { return feld.Excluded; });
    QStringList werte = Werte(zeile);
    if (werte.size() != felder.size())
        throw Error(QString("Die Zeile hat %1 Werte statt %2.").arg(werte.size()).arg(felder.size()));
    for (int i = 0; i < werte.size(); ++i) {
        QString& wert = werte[i];
        if (felder[i].isDate() && wert.startsWith(u'\'') && wert.endsWith(u'\''))
            wert = Datum(text::dateTime(QDate::fromString(wert.mid(1, 8), "yyyyMMdd"),
                                        QTime::fromString(wert.mid(10, 8), "HH:mm:ss")),
                         dialect);
        else
            wert = Literal(wert);
    }
    return werte.join(u',');
}

QString cl_RSScript::SQLAlterTable(const QString& ziel, const QString& feldname, Dialect dialect) {
    return "Alter TABLE " + Name(ziel)
           + (dialect == Dialect::Embedded ? " add Column " + Name(feldname) + " Long"
                                           : " add " + Name(feldname) + " int Null");
}

/// "Update ... Set ..." of the rows of one table that have a partner in another.
static QString gepaart(const QString& ziel, const QString& alias, const QString& anderer,
                       const QString& andererAlias, const QStringList& zuweisungen, Dialect dialect) {
    const QString paar = Name(ziel) + " as " + alias + "," + Name(anderer) + " as " + andererAlias;
    return dialect == Dialect::Embedded
               ? "Update " + paar + " Set " + alias + "." + zuweisungen.join("," + alias + ".")
               : "Update " + alias + " Set " + zuweisungen.join(u',') + " from " + paar;
}

QString cl_RSScript::SQLModRelation(const QString& ziel, const QString& temp, const QString& anhang,
                                    const QString& relation, const QString& bedingung, Dialect dialect) {
    const QString spalte = Name(relation);
    QString sql =
        gepaart(ziel, "T1", temp, "T2", {spalte + "=T1." + spalte + "+" + SQL_Text(anhang)}, dialect)
        + " where " + verbunden({spalte});
    if (!bedingung.isEmpty()) {
        const Festwert fest(bedingung);
        sql += " and T1." + fest.Spalte + "<>" + fest.Wert;
    }
    return sql;
}

QString cl_RSScript::SQLInsertNew(const QString& ziel, const QString& temp, const QString& key,
                                  const QString& relation, const QString& bedingung) {
    QStringList spalten = Namen(relation);
    QString werte = "T2." + spalten.join(",T2.");
    if (!bedingung.isEmpty()) {
        const Festwert fest(bedingung);
        spalten << fest.Spalte;
        werte += "," + fest.Wert;
    }
    return "Insert Into " + Name(ziel) + " (" + spalten.join(u',') + ") SELECT " + werte + " from "
           + Name(temp) + " as T2 where T2." + Name(key) + " is NULL";
}

QString cl_RSScript::SQLUpdatePrimaryKey(const QString& ziel, const QString& temp, const QString& key,
                                         const QString& relation, const QString& bedingung, Dialect dialect) {
    QString sql = gepaart(temp, "T2", ziel, "T1", {Name(key) + "=T1." + Name(key)}, dialect) + " where "
                  + verbunden(Namen(relation));
    if (!bedingung.isEmpty()) {
        const Festwert fest(bedingung);
        sql += " and T1." + fest.Spalte + "=" + fest.Wert;
    }
    return sql + " and T2." + Name(key) + " is NULL";
}

QString cl_RSScript::SQLUpdateTable(const QString& ziel, const QString& temp, const QString& key,
                                    Dialect dialect) const {
    QStringList zuweisungen;
    for (const ScriptField& feld : Felder_)
        if (!text::same(feld.name, key))
            zuweisungen << Name(feld.name) + "=T2." + Name(feld.name);
    return gepaart(ziel, "T1", temp, "T2", zuweisungen, dialect) + " where " + verbunden({Name(key)});
}
