#include "printwindow/Druckbedenken.h"

#include "database/Lesen.h"
#include "documents/Mahnvorschlag.h"
#include "documents/Position.h"
#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "printwindow/Druckabfragen.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

static QStringList fehlt(const QString& was, const QString& datei) {
    return datei.isEmpty() || files::fileExists(datei) ? QStringList()
                                                       : QStringList(was + " fehlt: " + datei);
}

static QStringList fehlendes_Briefpapier(const QString& Drucklayout) {
    return fehlt("Die Datei mit den Seitenlayouts", INI_Datei)
           + fehlt("Das Briefpapier", Laden_Drucklayout(Drucklayout).FormLayout);
}

static QStringList unbekannte_Nummern(const QString& tabelle, const QString& key, const QList<qint64>& ids) {
    const QString was = tabelle == "Mahnung_pos" ? "Rechnung " : "Artikel ";
    QStringList zeilen;
    for (const QString& nummer : Texte_lesen(
             oDatenbank->cn, "Select Matchcode from " + tabelle + " where " + key + " in (" + SQL_Liste(ids)
                                 + ") and Kurztext=" + SQL_Text(Nicht_gefunden) + " order by nn"))
        zeilen << was + nummer + ": " + Nicht_gefunden;
    return zeilen;
}

/// Invoices that were paid, credited, cancelled or given to another customer since they were put into the
/// letters.
static QStringList andere_Betraege(const QList<qint64>& Mahnung_ids) {
    QStringList zeilen;
    Recordset gemahnte(oDatenbank->cn,
                       "Select P.Matchcode,P.VK_Offen,P.Rechnung_id,M.Adressen_id from Mahnung_pos as P "
                       "inner join Mahnung as M on M.Mahnung_id=P.Mahnung_id where P.Mahnung_id in ("
                           + SQL_Liste(Mahnung_ids) + ") and P.Rechnung_id>0 order by P.Mahnung_id,P.nn");
    while (gemahnte.next()) {
        const auto rechnung =
            Mahnposition_lesen(gemahnte["Rechnung_id"].whole(), gemahnte["Adressen_id"].wholeOr(0));
        const qint64 offen = rechnung ? rechnung->Offen : 0, gemahnt = gemahnte["VK_Offen"].wholeOr(0);
        if (offen != gemahnt && gemahnt > 0) // credits share what was paid too much
            zeilen << "Rechnung " + gemahnte["Matchcode"].text() + ": offen sind jetzt " + Betragstext(offen)
                          + " statt " + Betragstext(gemahnt) + " " + einstellungen.Waehrung.trimmed();
    }
    return zeilen;
}

QStringList Druckbedenken(const QString& Drucklayout, const Druckauftrag& auftrag) {
    const Dokumentart& art = Dokumentart::von(auftrag.Druckform);
    QStringList bedenken = fehlendes_Briefpapier(Drucklayout);
    if (auftrag.Variante == 0) // covering letters alone
        return bedenken;
    for (const qint64 id : auftrag.ids) {
        const Recordset kopf = Kopf_lesen(auftrag.Druckform, id);
        const QString texte = art.Art(int(Feldwert(kopf, "Vorgangstyp_id").wholeOr(0))).Texte;
        for (const char* stelle : {"vor", "nach"})
            bedenken << fehlt("Der Text", Textdatei(stelle + texte));
    }
    if (auftrag.Druckform == Beleg::Mahnung)
        bedenken << andere_Betraege(auftrag.ids);
    if (auftrag.Druckform != Beleg::Provision)
        bedenken << unbekannte_Nummern(art.Positionstabelle(), art.Key(), auftrag.ids);
    return bedenken;
}

QStringList Druckbedenken(const QString& Drucklayout, const Planungsauftrag& auftrag) {
    return fehlendes_Briefpapier(Drucklayout) + unbekannte_Nummern("STL_V_A", "Vorgang_id", auftrag.ids);
}

bool Trotzdem_drucken(QStringList bedenken) {
    bedenken.removeDuplicates();
    return bedenken.isEmpty() || ask(bedenken.join(u'\r') + "\r\rTrotzdem drucken ?");
}
