#include "exchange/Lieferantenzuordnung.h"

#include "articles/Artikelnummer.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

#include <QSet>

Lieferantenzuordnung::Lieferantenzuordnung() {
    for (Recordset lieferant(oDatenbank->cn,
                             "Select Lieferant,Firma from ast_Lieferant where Lieferant>0 order by DB_Name");
         lieferant.next();)
        lieferanten_ << Lieferant{lieferant[0].whole(), text::upper(lieferant[1].text()), 0};
}

/// The next one, or else a gap. The numbers of articles have room for three digits.
int Lieferantenzuordnung::freie_Nummer(const QString& firma) const {
    constexpr int hoechstens = 999;
    QSet<qint64> vergeben;
    for (const Lieferant& lieferant : lieferanten_)
        vergeben << lieferant.hier;
    const qint64 naechste = vergeben.isEmpty() ? 1 : *std::max_element(vergeben.begin(), vergeben.end()) + 1;
    if (naechste <= hoechstens)
        return int(naechste);
    for (int nummer = 1; nummer <= hoechstens; ++nummer)
        if (!vergeben.contains(nummer)
            && SQL_Anzahl(oDatenbank->cn, "Artikel", Nummernbedingung(nummer)) == 0)
            return nummer;
    throw Error(QString("Für den Lieferanten „%1“ ist keine Nummer mehr frei.").arg(firma));
}

QString Lieferantenzuordnung::Artikelnummer(const QString& nummer, const QString& firma) {
    const qsizetype strich = nummer.lastIndexOf(u'_');
    if (strich < 0)
        return {};
    bool ist_Zahl = false;
    const int dort = nummer.mid(strich + 1).toInt(&ist_Zahl);
    if (ist_Zahl && dort == 0)
        return nummer;
    const QString gesucht = text::upper(firma);
    if (!ist_Zahl || dort < 0 || gesucht.isEmpty() || gesucht == u"SONSTIGE")
        return {};

    auto lieferant = std::find_if(lieferanten_.begin(), lieferanten_.end(),
                                  [&](const Lieferant& l) { return l.firma == gesucht; });
    if (lieferant == lieferanten_.end()) {
        const int neue = freie_Nummer(firma);
        oDatenbank->cn.execute("Insert into ast_Lieferant (Lieferant,Firma,DB_Name) values (" + SQL_Zahl(neue)
                               + "," + SQL_Text(firma) + ",'')");
        lieferant = lieferanten_.insert(lieferanten_.end(), {neue, gesucht, 0});
    }
    lieferant->dort = dort;
    return ::Artikelnummer(nummer.left(strich), int(lieferant->hier));
}

QString Lieferantenzuordnung::Bestandteil(const QString& nummer) const {
    const qsizetype strich = nummer.lastIndexOf(u'_');
    bool ist_Zahl = false;
    const int dort = nummer.mid(strich + 1).toInt(&ist_Zahl);
    if (strich < 0 || nummer.size() - strich != 4 || !ist_Zahl || dort == 0)
        return nummer;
    for (const Lieferant& lieferant : lieferanten_)
        if (lieferant.dort == dort)
            return ::Artikelnummer(nummer.left(strich), int(lieferant.hier));
    return nummer.left(strich + 1);
}
