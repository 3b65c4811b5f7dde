#include "articleupkeep/Artikelloeschung.h"

#include "articles/Artikelableitung.h"
#include "articleupkeep/Artikelverweise.h"
#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Busy.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"

QString Loeschergebnis::Meldung() const {
    return QString("%1 Artikel wurden gelöscht.\r%2 Artikel wurden Auslauf-Artikel.")
               .arg(geloescht)
               .arg(ausgelaufen)
           + (Seiten.isEmpty() ? QString()
                               : "\rDie Preisliste zeigt sie weiter, bis Sie sie dort entfernen: Seite "
                                     + Die_ersten(Seiten) + u'.');
}

QString Artikel_in_Benutzung() {
    QStringList halter;
    for (const Artikelverweis& verweis : Artikelverweis::alle())
        if (verweis.Art == Artikelverweis::haelt_ihn)
            halter << QString("Artikel.Artikel_id in (Select X.%2 from %1 as X where X.%2>0)")
                          .arg(verweis.Tabelle, verweis.Spalte);
    return " (" + halter.join(" or ") + ")";
}

static void ohneArtikel(const Artikelverweis& verweis) {
    oDatenbank->cn.execute(QString("Delete from %1 where %2<>0 and not exists (select * from Artikel as A "
                                   "where A.Artikel_id=%1.%2)")
                               .arg(verweis.Tabelle, verweis.Spalte));
}

void Wissensreste_loeschen() {
    for (const Artikelverweis& verweis : Artikelverweis::alle())
        if (verweis.Art == Artikelverweis::weiss_von_ihm)
            ohneArtikel(verweis);
}

void Artikelreste_loeschen() {
    for (const Artikelverweis& verweis : Artikelverweis::alle())
        if (verweis.Art != Artikelverweis::haelt_ihn)
            ohneArtikel(verweis);
}

Loeschergebnis Loeschen_Artikel(const QList<qint64>& ids) {
    if (ids.isEmpty())
        throw Error("Keine Artikel zum Löschen ausgewählt!");
    Connection& cn = oDatenbank->cn;
    showStep("Die Artikel werden gelöscht ...");
    const LongCommand geduld(cn);
    Transaction alles(cn);
    Loeschergebnis ergebnis;
    const QStringList listen = SQL_Listen(ids + Abgeleitete_von(ids)); // with their services
    for (const QString& liste : listen)
        ergebnis.ausgelaufen +=
            cn.execute("Update Artikel set Auslauf_Artikel=1 where Artikel_id in (" + liste + ")");
    for (const QString& liste : listen)
        ergebnis.geloescht += cn.execute("Delete from Artikel where Artikel_id in (" + liste + ") and not"
                                         + Artikel_in_Benutzung());
    ergebnis.ausgelaufen -= ergebnis.geloescht;
    const QString seiten = "Select Register from adp_Struktur where Pref is Null and Struktur_ID in "
                           "(Select Struktur_ID from adp_S_Item where Item_ID in (%1)) order by Register";
    for (const QString& liste : listen)
        ergebnis.Seiten << Texte_lesen(cn, seiten.arg(liste));
    ergebnis.Seiten.removeDuplicates();
    Artikelreste_loeschen();
    alles.commit();
    return ergebnis;
}
