#include "articles/Artikelnummer.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

QStringList Nummernenden(int Lieferant) {
    return Lieferant > 0 ? QStringList(u'_' + text::format(Lieferant, u"000")) : QStringList{"_0", "_000"};
}

QString Artikelnummer(const QString& nummer, int Lieferant, const QString& bisher) {
    const QStringList enden = Nummernenden(Lieferant);
    for (const QString& ende : enden)
        if (bisher.endsWith(ende))
            return nummer + ende;
    return nummer + enden[0];
}

int Lieferant_in(const QString& nummer) {
    const QString ende = nummer.right(4);
    return ende.startsWith(u'_') ? ende.mid(1).toInt() : 0;
}

QString Nummernbedingung(int Lieferant) {
    QStringList bedingungen;
    for (const QString& ende : Nummernenden(Lieferant))
        bedingungen << "Matchcode like " + SQL_Text(u'%' + Like_maskieren(ende));
    return u'(' + bedingungen.join(" or ") + u')';
}

QString Lieferbedingung(int Lieferant) {
    return "Stufe=" + SQL_Zahl(arbeitsdatenbank.Stufe_Artikel) + " and (DN.Lieferant=" + SQL_Zahl(Lieferant)
           + " or (DN.Artikel_id is Null and " + Nummernbedingung(Lieferant) + "))";
}
