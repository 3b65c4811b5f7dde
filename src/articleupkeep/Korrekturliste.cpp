#include "articleupkeep/Korrekturliste.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/forms/Busy.h"
#include "shell/SQL_Text.h"

#include <QSet>

static const QString loeschen = "----";

void Korrekturliste::eintragen(int Lieferant, const QString& KBN, const QString& NKBN) {
    if (KBN.isEmpty())
        return;
    if (NKBN.trimmed().isEmpty())
        Liste_[Lieferant].remove(KBN);
    else
        Liste_[Lieferant][KBN] = NKBN.trimmed();
}

QString Korrekturliste::NKBN(int Lieferant, const QString& KBN) const {
    const auto liste = Liste_.constFind(Lieferant);
    return liste == Liste_.constEnd() ? QString() : liste->value(KBN);
}

bool Korrekturliste::leer() const {
    return std::all_of(Liste_.begin(), Liste_.end(), [](const auto& eine) { return eine.isEmpty(); });
}

// "A;X;old;new" changes a number, "A;L;old" deletes the article.
void Korrekturliste::Laden_Korrekturfile(int Lieferant, const QString& datei) {
    for (files::LineReader zeilen(datei); zeilen.next();) {
        const QStringList felder = zeilen.line().split(u';');
        if (felder[0] != "A" || felder.size() < 3)
            continue;
        if (felder[1] == "L")
            eintragen(Lieferant, felder[2], loeschen);
        // Some programs leave a field free in front of the new number.
        if (const QString neue = felder.value(3).isEmpty() ? felder.value(4) : felder[3];
            felder[1] == "X" && !neue.isEmpty())
            eintragen(Lieferant, felder[2], neue);
    }
}

void Korrekturliste::Speichern_Korrekturfile(int Lieferant, const QString& datei,
                                             const QList<qint64>& Artikel_ids) const {
    QSet<QString> betroffen;
    const QStringList listen = SQL_Listen(Artikel_ids);
    for (const QString& liste : listen)
        for (Recordset zeilen(oDatenbank->cn,
                              "Select KBN from ast_Datanorm where Lieferant=" + SQL_Zahl(Lieferant)
                                  + " and Artikel_id in (" + liste + ")");
             zeilen.next();)
            betroffen << zeilen[0].text();

    const QMap<QString, QString> korrekturen = Liste_.value(Lieferant);
    files::LineWriter zeilen(datei);
    for (auto korrektur = korrekturen.begin(); korrektur != korrekturen.end(); ++korrektur)
        if (betroffen.contains(korrektur.key()))
            zeilen.write(korrektur.value() == loeschen ? "A;L;" + korrektur.key()
                                                       : "A;X;" + korrektur.key() + u';' + korrektur.value());
    zeilen.commit();
}

Wechselergebnis Korrekturliste::ausfuehren(int Lieferant) {
    Wechselergebnis ergebnis;
    QList<qint64> geloeschte;
    QList<Nummernwechsel> wechsel;
    const QMap<QString, QString> korrekturen = Liste_.value(Lieferant);
    for (auto korrektur = korrekturen.begin(); korrektur != korrekturen.end(); ++korrektur) {
        if (korrektur.value() != loeschen) {
            wechsel << Nummernwechsel{korrektur.key(), korrektur.value()};
            continue;
        }
        Recordset artikel(oDatenbank->cn,
                          "Select A.Artikel_id from Artikel as A inner join ast_Datanorm as DN on "
                          "DN.Artikel_id=A.Artikel_id where DN.Lieferant="
                              + SQL_Zahl(Lieferant) + " and DN.KBN=" + SQL_Text(korrektur.key())
                              + " order by A.Artikel_id");
        if (artikel.next())
            geloeschte << artikel[0].whole();
    }

    showStep("Die Artikelnummern werden geändert ...");
    const LongCommand geduld(oDatenbank->cn);
    Transaction alles(oDatenbank->cn);
    if (!geloeschte.isEmpty()) // first: another article may take its number
        ergebnis.Loeschung = Loeschen_Artikel(geloeschte);
    ergebnis.Vergeben << Nummern_wechseln(Lieferant, wechsel, [&](const Nummernwechsel& einer) {
        const QString alte = "Lieferant=" + SQL_Zahl(Lieferant) + " and KBN=" + SQL_Text(einer.KBN);
        if (!ergebnis.alte_Preise) // one is enough to tell
            ergebnis.alte_Preise = SQL_Anzahl(oDatenbank->cn, "ast_Datanorm", alte) > 0;
        if (!Umnummerieren_KBN(Lieferant, einer))
            ergebnis.Verkaufsnummer_bleibt(einer);
    });
    alles.commit();
    verwerfen(Lieferant);
    return ergebnis;
}
