#include "documents/Vorgangswahl.h"

#include "database/cl_Datenbank.h"
#include "documents/Vorgangsablauf.h"
#include "shell/SQL_Text.h"

/// 0: there is none.
static qint64 Id_lesen(const QString& sql) {
    Recordset zeile(oDatenbank->cn, sql);
    return zeile.next() ? zeile[0].whole() : 0;
}

qint64 Gewaehltes::Auftrag_id() const {
    if (ids.size() != 1)
        return Bezugsvorgang_id;
    if (vorgangstyp != Beleg::Rechnung)
        return vorgangstyp == Beleg::Auftrag ? ids[0] : 0;
    return Id_lesen("Select V.Vorgang_id from Rechnung as R inner join Vorgang as V on "
                    "V.Vorgang_id=R.Vorgang_id and V.Adressen_id=R.Adressen_id where R.Rechnung_id="
                    + SQL_Zahl(ids[0]));
}

bool Gewaehltes::ueberfuehrbar() const {
    return vorgangstyp == Beleg::Angebot && ids.size() == 1
           && Id_lesen("Select Vorgang_id from Vorgang where Datum_Überführung is Null and Vorgang_id="
                       + SQL_Zahl(ids[0]))
                  != 0;
}

bool Gewaehltes::abrechenbar() const {
    const qint64 auftrag = Auftrag_id();
    return auftrag != 0 && ohne_Schlussrechnung(auftrag);
}

Gewaehltes Vorgangswahl::jetzt() const {
    if (gewaehltes_.wo == Gewaehltes::Buch || (gewaehltes_.wo == Gewaehltes::Baum && Baum_sichtbar_))
        return gewaehltes_;
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    if (!stand_.gespeichert())
        return {.id_Kunde = vorgang.id_Kunde,
                .Bezugsvorgang_id = vorgang.vorgangstyp == Beleg::Rechnung ? vorgang.Bezugsvorgang_id : 0};
    return {.id_Kunde = vorgang.id_Kunde, .vorgangstyp = vorgang.vorgangstyp, .ids = {vorgang.id_Vorgang}};
}

void Vorgangswahl::neuer_gespeichert() {
    const qint64 kunde = gewaehltes_.id_Kunde;
    if (gewaehltes_.wo == Gewaehltes::Baum && gewaehltes_.ids.isEmpty()
        && (kunde == 0 || kunde == stand_.oVorgang->id_Kunde))
        setzen({});
}

void Vorgangswahl::setzen(Gewaehltes gewaehltes) {
    if (gewaehltes.wo == Gewaehltes::Buch && (gewaehltes.ids.isEmpty() || !gewaehltes.vorgangstyp))
        gewaehltes.id_Kunde = jetzt().id_Kunde;
    if (std::exchange(gewaehltes_, gewaehltes) != gewaehltes)
        Q_EMIT gewechselt();
}
