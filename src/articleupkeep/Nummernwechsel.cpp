#include "articleupkeep/Nummernwechsel.h"

#include "articles/Artikelnummer.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

void Wechselergebnis::Verkaufsnummer_bleibt(const Nummernwechsel& wechsel) {
    Vergeben << "Leistung " + wechsel.KBN + " -> " + wechsel.NKBN;
}

QString Wechselergebnis::Meldung() const {
    QStringList teile;
    if (Loeschung)
        teile << Loeschung->Meldung();
    if (alte_Preise)
        teile << "Unter den neuen Nummern stehen noch die Preise der alten.\r"
                 "Die neuen bringt „Datanorm“, danach „Berechn.“.";
    if (!Vergeben.isEmpty()) {
        constexpr int hoechstens = 20;
        teile << "Diese Nummern wurden nicht geändert, weil die neue noch vergeben ist:\r"
                     + Vergeben.mid(0, hoechstens).join(u'\r')
                     + (Vergeben.size() > hoechstens
                            ? QString("\rund %1 weitere").arg(Vergeben.size() - hoechstens)
                            : QString());
    }
    return teile.join("\r\r");
}

static bool vergeben(int Lieferant, const QString& KBN) {
    return SQL_Anzahl(oDatenbank->cn, "ast_Datanorm",
                      "KBN=" + SQL_Text(KBN) + " and Lieferant=" + SQL_Zahl(Lieferant))
               > 0
           || SQL_Anzahl(oDatenbank->cn, "Artikel", "Matchcode=" + SQL_Text(Artikelnummer(KBN, Lieferant)))
                  > 0;
}

QStringList Nummern_wechseln(int Lieferant, const QList<Nummernwechsel>& liste,
                             const std::function<void(const Nummernwechsel&)>& wechseln) {
    QHash<QString, qsizetype> von; // which change frees a number
    for (qsizetype i = 0; i < liste.size(); ++i)
        von.insert(text::fold(liste[i].KBN), i);
    QList<bool> besucht(liste.size(), false);
    QStringList offen;
    for (qsizetype anfang = 0; anfang < liste.size(); ++anfang) {
        QList<qsizetype> kette;
        for (qsizetype i = anfang; i >= 0 && !besucht[i]; i = von.value(text::fold(liste[i].NKBN), -1)) {
            besucht[i] = true;
            kette << i;
        }
        for (; !kette.isEmpty(); kette.removeLast()) {
            const Nummernwechsel& wechsel = liste[kette.last()];
            if (text::same(wechsel.KBN, wechsel.NKBN) || !vergeben(Lieferant, wechsel.NKBN))
                wechseln(wechsel);
            else
                offen << wechsel.KBN + " -> " + wechsel.NKBN;
        }
    }
    return offen;
}

bool Verkaufsnummer_vergeben(const Nummernwechsel& wechsel) {
    const auto gibt_es = [](const QString& nummer) {
        return SQL_Anzahl(oDatenbank->cn, "Artikel", "Matchcode=" + SQL_Text(nummer)) > 0;
    };
    return !text::same(wechsel.KBN, wechsel.NKBN) && gibt_es(wechsel.KBN) && gibt_es(wechsel.NKBN);
}

bool Umnummerieren_KBN(int Lieferant, const Nummernwechsel& wechsel) {
    Connection& cn = oDatenbank->cn;
    const QString alte = SQL_Text(wechsel.KBN), neue = SQL_Text(wechsel.NKBN),
                  des_Lieferanten = "KBN=" + alte + " and Lieferant=" + SQL_Zahl(Lieferant);
    bool mit_Leistung = true;
    Transaction alles(cn);
    Recordset artikel(cn, "Select A.Artikel_id,A.Matchcode,A.Hersteller_id from Artikel as A inner join "
                          "ast_Datanorm as DN on DN.Artikel_id=A.Artikel_id where DN."
                              + des_Lieferanten + " order by A.Artikel_id");
    if (artikel.next()) {
        // Numbers of one's own making stay.
        if (text::same(artikel[1].text(), Artikelnummer(wechsel.KBN, Lieferant)))
            cn.execute("Update Artikel set Matchcode=" + SQL_Text(Artikelnummer(wechsel.NKBN, Lieferant))
                       + " where Matchcode=" + SQL_Text(artikel[1]));
        Recordset verkauft(cn, "Select A.Artikel_id from Artikel as A inner join Ast_A_A as AA on "
                               "AA.Artikel_id=A.Artikel_id where AA.Artikel_n_id="
                                   + SQL_Zahl(artikel[0]) + " and A.Matchcode=" + alte + " and "
                                   + oDatenbank->subst_Null("A.Hersteller_id", "0") + u'='
                                   + SQL_Zahl(artikel[2].wholeOr(0)) + " order by A.Artikel_id");
        const bool gibt_es = verkauft.next();
        mit_Leistung = !gibt_es || !Verkaufsnummer_vergeben(wechsel);
        if (gibt_es && mit_Leistung)
            cn.execute("Update Artikel set Matchcode=" + neue + " where Artikel_id=" + SQL_Zahl(verkauft[0]));
    }
    cn.execute("Update ast_Datanorm set KBN=" + neue + " where " + des_Lieferanten);
    alles.commit();
    return mit_Leistung;
}
