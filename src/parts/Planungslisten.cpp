#include "parts/Planungslisten.h"

#include "database/Arbeitsdatenbank.h"
#include "shell/SQL_Text.h"

static QString Stufe_Artikel() {
    return SQL_Zahl(arbeitsdatenbank.Stufe_Artikel);
}

/// What is bought or delivered by itself: articles and everything that has no parts.
static QString Einzelnes() {
    return " and (VA.stufe=" + Stufe_Artikel()
           + " or not exists (select * from STL_V_A as VA1 where VA1.V_id=VA.V_A_ID))";
}

static constexpr auto Lieferantenartikel =
    "STL_V_A as VA inner join ast_Datanorm as DN on VA.Artikel_n_id=DN.Artikel_id";

/// One row for each article of an order that is needed; a returned one is not.
static constexpr auto je_Artikel = "VA.Kurztext,VA.Einheit,VA.stufe,VA.Artikel_n_id,VA.Vorgang_id",
                      gebraucht = " having round(sum(VA.Menge_gesamt),6)>0";

static QString Abfrage(const QString& quelle, const QString& bedingung, const char* ordnung) {
    return "from " + quelle + " where " + bedingung + " order by " + ordnung;
}

QString Planungsabfrage(const Planungsauftrag& auftrag) {
    const QString vorgaenge = "VA.Vorgang_id in (" + SQL_Liste(auftrag.ids) + ")";
    const QString menge = auftrag.mitNullmengen ? "" : " and VA.Menge_gesamt<>0";
    const QString lieferung = " and LA.Liefer_id=" + SQL_Zahl(auftrag.SubID);
    const QString lieferungen = "STL_L_A as LA inner join STL_V_A as VA on VA.V_A_ID=LA.V_id";
    const QString artikel = QString(" group by VA.Matchcode,") + je_Artikel;
    switch (auftrag.Liste) {
    case Planungsliste::Artikelliste:
        return Abfrage("STL_V_A as VA", vorgaenge + menge + Einzelnes() + artikel, "VA.Matchcode");
    case Planungsliste::Stueckliste:
        return Abfrage("STL_V_A as VA", vorgaenge + menge, "VA.nn");
    case Planungsliste::Lieferschein:
        return Abfrage(lieferungen, vorgaenge + lieferung, "VA.nn");
    case Planungsliste::Packliste:
        return Abfrage(lieferungen, vorgaenge + lieferung + " and VA.Menge_gesamt<>0" + Einzelnes() + artikel,
                       "VA.Matchcode");
    case Planungsliste::Bestellung:
        break;
    }
    if (auftrag.SubID == 0)
        return Abfrage("STL_V_A as VA",
                       vorgaenge + " and VA.stufe=" + Stufe_Artikel()
                           + " and not exists (select * from ast_Datanorm as DN where "
                             "DN.Artikel_id=VA.Artikel_n_id and DN.Lieferant>0)"
                           + artikel + gebraucht,
                       "VA.Matchcode");
    return Abfrage(Lieferantenartikel,
                   vorgaenge + " and DN.Lieferant=" + SQL_Zahl(auftrag.SubID) + Einzelnes()
                       + " group by DN.KBN," + je_Artikel + gebraucht,
                   "DN.KBN");
}

Recordset Planungslieferanten(qint64 Vorgang_id) {
    return {oDatenbank->cn,
            "Select distinct DN.Lieferant,L.Firma from (" + QString(Lieferantenartikel)
                + ") left join ast_Lieferant as L on L.Lieferant=DN.Lieferant where VA.Vorgang_id="
                + SQL_Zahl(Vorgang_id) + " and DN.Lieferant>0" + Einzelnes()
                + " group by DN.Lieferant,L.Firma,DN.KBN," + je_Artikel + gebraucht
                + " order by L.Firma,DN.Lieferant"};
}
