#include "database/Tabellendatei.h"

#include "platform/data/Recordset.h"
#include "platform/files/Files.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

namespace {

using Keys = QHash<QString, Value>; ///< of another table's rows, by their folded text

struct Inhalt {
    Field feld;
    std::optional<Keys> keys;
};

/// The element of that name; whoever writes such files misspells one now and then.
template<class Liste, class Name>
auto suchen(const Liste& liste, Name name_von, const QString& name) {
    for (const auto& element : liste)
        if (text::same(element.*name_von, name))
            return element;
    throw Error(QString("„%1“ gibt es nicht").arg(name));
}

Keys Keys_lesen(Connection& cn, const QList<Tabelle>& schema, const QString& ziel) {
    const Tabelle tabelle = suchen(schema, &Tabelle::Name, ziel.section(u'.', 0, 0));
    const Field spalte = suchen(cn.columns(tabelle.Name), &Field::name, ziel.section(u'.', 1));
    Recordset zeilen(cn, QString("Select [%1],[%2] from [%3]").arg(tabelle.Key, spalte.name, tabelle.Name));
    Keys keys;
    while (zeilen.next())
        keys.insert(text::fold(zeilen[1].text()), zeilen[0]);
    return keys;
}

QString SQL_Wert(const Inhalt& spalte, const QString& wert) {
    if (wert.isEmpty())
        return "Null";
    if (spalte.keys && wert != "0") {
        const auto key = spalte.keys->constFind(text::fold(wert));
        if (key == spalte.keys->constEnd())
            throw Error(QString("„%1“ gibt es nicht").arg(wert));
        return SQL_Zahl(*key);
    }
    if (spalte.feld.isDate())
        return "'" + Value(wert).date().toString("yyyyMMdd HH:mm:ss") + "'";
    return spalte.feld.isText() ? SQL_Text(wert) : SQL_Zahl(wert);
}

} // namespace

void Tabelle_fuellen(Connection& cn, const QList<Tabelle>& schema, const Tabelle& tabelle,
                     const QString& datei) {
    Tabelle_fuellen(cn, schema, tabelle, datei, files::readBytes(datei));
}

void Tabelle_fuellen(Connection& cn, const QList<Tabelle>& schema, const Tabelle& tabelle,
                     const QString& datei, const QByteArray& inhalt) {
    const QStringList zeilen = QString::fromUtf8(inhalt).split(u'\n');
    int nummer = 0;
    try {
        QList<Inhalt> spalten;
        QStringList namen;
        for (const QString& titel : zeilen[nummer].split(u'\t')) {
            Inhalt spalte{suchen(cn.columns(tabelle.Name), &Field::name, titel.section(u':', 0, 0)), {}};
            if (titel.contains(u':'))
                spalte.keys = Keys_lesen(cn, schema, titel.section(u':', 1));
            namen << spalte.feld.name;
            spalten << spalte;
        }
        cn.execute("Delete from [" + tabelle.Name + "]");
        while (++nummer < zeilen.size()) {
            if (zeilen[nummer].isEmpty())
                continue;
            const QStringList texte = zeilen[nummer].split(u'\t');
            if (texte.size() > spalten.size())
                throw Error("es sind mehr Werte als Spalten");
            QStringList werte;
            for (int i = 0; i < spalten.size(); ++i)
                werte << SQL_Wert(spalten[i], texte.value(i));
            cn.execute(QString("Insert into [%1] ([%2]) values (%3)")
                           .arg(tabelle.Name, namen.join("],["), werte.join(u',')));
        }
    } catch (const Error& error) {
        throw Error(QString("„%1“, Zeile %2: %3").arg(datei).arg(nummer + 1).arg(error.text()));
    }
}
