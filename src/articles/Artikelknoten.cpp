#include "articles/Artikelknoten.h"

#include "articles/Artikelnummer.h"
#include "shell/SQL_Text.h"

QString Artikelknoten::Artikelbedingung() const {
    if (Artikel_id != 0)
        return "A.Artikel_id=" + SQL_Zahl(Artikel_id);
    QStringList teile;
    switch (art) {
    case Art::keine:
    case Art::Artikel:
        return {};
    case Art::Nummern:
    case Art::Lieferant:
        teile << "A.Stufe=" + SQL_Zahl(Stufe);
        if (!Anfang.isEmpty())
            teile << "A.Matchcode like " + SQL_Text(Like_maskieren(Anfang) + u'%');
        if (Lieferant)
            teile << Nummernbedingung(*Lieferant);
        break;
    case Art::Rabattgruppe:
        teile << (Stelle.isEmpty() ? QString("A.Rabatt<>''") : "A.Rabatt=" + SQL_Text(Stelle[0]));
        break;
    case Art::Warengruppe:
        teile << (Stelle.isEmpty() ? QString("A.Hauptwarengruppe<>''")
                                   : "A.Hauptwarengruppe=" + SQL_Text(Stelle[0]));
        if (Stelle.size() > 1)
            teile << "A.Warengruppe=" + SQL_Text(Stelle[1]);
        break;
    default:
        return "A.Artikel_id in (Select SI.Item_ID from adp_S_Item as SI inner join adp_Struktur as S on "
               "S.Struktur_ID=SI.Struktur_ID where "
               + Seitenbedingung() + u')';
    }
    if (bestand == in_Gebrauch)
        teile << "(A.Auslauf_Artikel is Null or A.Auslauf_Artikel=0)";
    else if (bestand == Auslauf)
        teile << "A.Auslauf_Artikel<>0";
    return teile.join(" and ");
}

QString Artikelknoten::Seitenbedingung() const {
    if (Seite_id != 0)
        return "S.Struktur_ID=" + SQL_Zahl(Seite_id);
    if (art != Art::Preisliste && art != Art::Register && art != Art::Kapitel)
        return {};
    if (bestand == Auslauf)
        return "S.Pref<>''";
    QString bedingung =
        Preisliste.isEmpty() ? QString("(S.Pref is Null or S.Pref='')") : "S.Pref=" + SQL_Text(Preisliste);
    if (!Stelle.isEmpty())
        bedingung += " and S.Reg=" + SQL_Text(Stelle[0]);
    if (Stelle.size() > 1)
        bedingung += " and S.Kapitel=" + SQL_Zahl(Stelle[1]);
    return bedingung;
}
