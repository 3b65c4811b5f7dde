#include "exchange/Lieferantenzuordnung.h"

#include "articles/Artikelnummer.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

Lieferantenzuordnung::Lieferantenzuordnung() {
    for (Recordset lieferant(oDatenbank->cn,
                             "Select Lieferant,Firma from ast_Lieferant where Lieferant>0 order by DB_Name");
         lieferant.next();)
        lieferanten_ << Lieferant{lieferant[0].whole(), text::upper(lieferant[1].text()), 0};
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
        qint64 hoechste = 0;
        for (const Lieferant& l : std::as_const(lieferanten_))
            hoechste = qMax(hoechste, l.hier);
        oDatenbank->cn.execute("Insert into ast_Lieferant (Lieferant,Firma,DB_Name) values ("
                               + SQL_Zahl(hoechste + 1) + "," + SQL_Text(firma) + ",'')");
        lieferant = lieferanten_.insert(lieferanten_.end(), {hoechste + 1, gesucht, 0});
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
