#include "articleupkeep/Datanormsatz.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

const QStringList Datanormsatz::Spalten = {
    "KBN",           "textkennz", "Kurztext1",    "Kurztext2",        "Preiskennz",  "preiseinheit",
    "Mengeneinheit", "preis",     "Rabattgruppe", "Warenhauptgruppe", "Warengruppe", "langtextnummer",
};

static constexpr char weg[] = "Der Datensatz wurde inzwischen gelöscht.";

Datanormsatz::Datanormsatz(qint64 dn_id) : dn_id_(dn_id) {
    Recordset satz(oDNDatenbank->cn, "Select * from DNA_Datanorm where dn_id=" + SQL_Zahl(dn_id));
    if (!satz.next())
        throw Error(weg);
    for (const QString& spalte : Spalten)
        Werte[spalte] = satz[spalte].text();
    gelesene_ = Werte;
}

bool Datanormsatz::Nummer_geaendert() const {
    return !text::same(Werte["KBN"], KBN());
}

void Datanormsatz::speichern(bool loeschvermerk) {
    Connection& cn = oDNDatenbank->cn;
    const QString neue = SQL_Text(Werte["KBN"]), heute = oDNDatenbank->inSQL_Datetime(text::now());
    qint64 id = dn_id_;
    Transaction alles(cn);
    if (Nummer_geaendert()) {
        if (SQL_Anzahl(cn, "DNA_Datanorm", "KBN=" + neue) > 0)
            throw Eingabefehler("KBN", "Artikelnummer bereits vorhanden!");
        // At the old price, until the supplier's next file: without one it would be sold for nothing.
        if (cn.execute("Insert into DNA_Datanorm (KBN,Zustand,Datum_stand,Listenpreis,EK_Preis) Select "
                       + neue + ",'N'," + heute
                       + ",Listenpreis,EK_Preis from DNA_Datanorm where dn_id=" + SQL_Zahl(dn_id_))
            == 0)
            throw Error(weg);
        id = cn.lastKey();
        cn.execute("Update DNA_Datanorm set alternativ=" + neue + ",Zustand='X',Datum_stand=" + heute
                   + " where dn_id=" + SQL_Zahl(dn_id_));
    }
    QString werte = loeschvermerk ? "Zustand='D'" : "Zustand='M'";
    for (const QString& spalte : Spalten)
        if (id != dn_id_ || Werte[spalte] != gelesene_[spalte]) // the others may be a colleague's by now
            werte += u',' + spalte + u'=' + SQL_Text(Werte[spalte]);
    if (cn.execute("Update DNA_Datanorm set " + werte + " where dn_id=" + SQL_Zahl(id)) == 0)
        throw Error(weg);
    alles.commit();
    dn_id_ = id;
    gelesene_ = Werte;
}

void Datanormsatz::loeschen() {
    oDNDatenbank->cn.execute("Delete from DNA_Datanorm where dn_id=" + SQL_Zahl(dn_id_));
}
