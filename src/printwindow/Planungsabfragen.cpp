#include "printwindow/Planungsabfragen.h"

#include "database/Arbeitsdatenbank.h"
#include "documents/Position.h"
#include "printwindow/Druckfelder.h"
#include "shell/SQL_Text.h"

static QString Stufe_Artikel() {
    return SQL_Zahl(arbeitsdatenbank.Stufe_Artikel);
}

/// What is bought or delivered by itself: articles and everything that has no parts.
static QString Einzelnes() {
    return " and (VA.stufe=" + Stufe_Artikel()
           + " or not exists (select * from STL_V_A as VA1 where VA1.V_id=VA.V_A_ID))";
}

// An article may have come to several numbers of one supplier: it is ordered once, by the oldest.
static constexpr auto Lieferantenartikel =
    "STL_V_A as VA inner join ast_Datanorm as DN on VA.Artikel_n_id=DN.Artikel_id";
static constexpr auto bestellt =
    " and VA.Menge_gesamt<>0 and not exists (select * from ast_Datanorm as DN1 where "
    "DN1.Artikel_id=DN.Artikel_id and DN1.Lieferant=DN.Lieferant and DN1.Datanorm_id<DN.Datanorm_id)";

static QString Abfrage(const QString& quelle, const QString& bedingung, const char* ordnung) {
    return "from " + quelle + " where " + bedingung + " order by " + ordnung;
}

QString Planungsabfrage(const Planungsauftrag& auftrag) {
    const QString vorgaenge = "VA.Vorgang_id in (" + SQL_Liste(auftrag.ids) + ")";
    const QString menge = auftrag.mitNullmengen ? "" : " and VA.Menge_gesamt<>0";
    const QString lieferung = " and LA.Liefer_id=" + SQL_Zahl(auftrag.SubID);
    const QString lieferungen = "STL_L_A as LA inner join STL_V_A as VA on VA.V_A_ID=LA.V_id";
    const QString artikel =
        " group by VA.Matchcode,VA.Kurztext,VA.Einheit,VA.stufe,VA.Artikel_n_id,VA.Vorgang_id";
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
                       vorgaenge + " and VA.Menge_gesamt<>0 and VA.stufe=" + Stufe_Artikel()
                           + " and not exists (select * from ast_Datanorm as DN where "
                             "DN.Artikel_id=VA.Artikel_n_id and DN.Lieferant>0)"
                           + artikel,
                       "VA.Matchcode");
    return Abfrage(Lieferantenartikel,
                   vorgaenge + " and DN.Lieferant=" + SQL_Zahl(auftrag.SubID) + bestellt + Einzelnes()
                       + " group by DN.KBN,VA.Kurztext,VA.Einheit,VA.stufe,VA.Artikel_n_id,VA.Vorgang_id",
                   "DN.KBN");
}

cFeldliste Planungsfelder(const Planungsauftrag& auftrag) {
    const Planungsliste liste = auftrag.Liste;
    const bool gegliedert = liste == Planungsliste::Stueckliste || liste == Planungsliste::Lieferschein;
    const bool lieferung = liste == Planungsliste::Lieferschein || liste == Planungsliste::Packliste;
    const bool bestellnummern = liste == Planungsliste::Bestellung && auftrag.SubID != 0;
    const auto leer = [](const char* name, const char* titel, double breite) {
        return Text(name, "''", titel, breite);
    };

    cFeld einheit = Text("ME", "VA.Einheit", "ME", 700);
    einheit.ValueAlign = einheit.HeaderAlign = mitte;
    const QString menge = lieferung ? "LA.Menge" : "VA.Menge_gesamt";
    cFeld mengen = Zahl("Menge", gegliedert ? menge : "sum(" + menge + ")", "Menge", 1200, mitte);
    mengen.Formatstring = Mengenformat;
    cFeldliste felder = {
        Text("Pos", "0", "Pos", 800),
        bestellnummern
            ? Text("KBN", "DN.KBN", "Best.-Nr.", 1400, true)
            : Text("Matchcode", "VA.Matchcode", "Art.-Nr.", auftrag.mitLieferanten ? 1700 : 1400, true),
        Text("Kurztext", "VA.Kurztext", bestellnummern ? "Best.-Text" : "Bezeichnung", 3500, true),
        mengen,
        einheit,
    };
    if (auftrag.mitLieferanten)
        felder << Text("Lieferant",
                       "(Select min(L.Firma) from ast_Lieferant as L inner join ast_Datanorm as DN on "
                       "L.Lieferant=DN.Lieferant where DN.Artikel_id=VA.Artikel_n_id)",
                       "Lieferant", 2800, true);
    if (liste == Planungsliste::Stueckliste)
        felder << Text("Gruppe", "VA.LSGruppe", "P", 500);
    if (liste == Planungsliste::Lieferschein)
        felder << leer("Leer", "Fa", 500) << leer("Leer2", "Kd", 500) << Beiwerk("LSGruppe", "VA.LSGruppe");
    if (liste == Planungsliste::Packliste)
        felder << leer("Leer", "LA", 700);
    if (liste == Planungsliste::Bestellung)
        felder << leer("VPE", "VPE", 700);
    if (gegliedert)
        felder << Beiwerk("Parent_id", "VA.V_id") << Beiwerk("IDSubitems", "VA.V_A_ID");
    felder << Beiwerk("Stufe", "VA.stufe") << Beiwerk("Artikel_id", "VA.Artikel_n_id");
    return felder;
}

Recordset Planungslieferanten(qint64 Vorgang_id) {
    return {oDatenbank->cn,
            "Select distinct DN.Lieferant,L.Firma from (" + QString(Lieferantenartikel)
                + ") left join ast_Lieferant as L on L.Lieferant=DN.Lieferant where VA.Vorgang_id="
                + SQL_Zahl(Vorgang_id) + " and DN.Lieferant>0" + bestellt + Einzelnes()
                + " order by L.Firma,DN.Lieferant"};
}
