#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "database/Tabellen.h"
#include "documents/Rechnungsnummer.h"
#include "documents/Vorgangsablauf.h"
#include "platform/text/Dates.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

QString Loeschhinweis(Beleg vorgangstyp) {
    return Dokumentart::von(vorgangstyp).Loeschhinweis;
}

/// The invoices that fall back without these letters, with the level that the other letters have given them.
/// Without others they get back the one at which they were dunned.
static QHash<qint64, qint64> Mahnstufen_ohne(const QList<qint64>& Mahnung_ids) {
    const QString diese = " in (" + SQL_Liste(Mahnung_ids) + ")";
    Recordset gemahnte(oDatenbank->cn,
                       "Select R.Rechnung_id,R.Mahnstufe,min(P.Mahnstufe) as bisher,(Select "
                       "max(X.Mahnstufe)+1 from Mahnung_pos as X where X.Rechnung_id=R.Rechnung_id and not "
                       "X.Mahnung_id"
                           + diese
                           + ") as andere from Mahnung_pos as P inner join Rechnung as R on "
                             "R.Rechnung_id=P.Rechnung_id where P.Mahnung_id"
                           + diese + " group by R.Rechnung_id,R.Mahnstufe");
    QHash<qint64, qint64> fallende;
    while (gemahnte.next()) {
        const qint64 stufe = gemahnte["andere"].wholeOr(gemahnte["bisher"].wholeOr(0));
        if (gemahnte["Mahnstufe"].wholeOr(0) > stufe)
            fallende[gemahnte["Rechnung_id"].whole()] = stufe;
    }
    return fallende;
}

/// Those that nothing keeps.
static QString SQL_loeschbare(const Dokumentart& art, const QList<qint64>& ids) {
    QString freie = "Select K." + art.Key() + " from " + art.Tabelle + " as K where K." + art.Key() + " in ("
                    + SQL_Liste(ids) + ")";
    for (const QString& sperre : art.Loeschsperren)
        freie += " and not exists (select * from " + sperre + ")";
    if (art.Typ == Beleg::Rechnung) // what a final invoice takes off stays
        freie += " and (not K.Datum_Storno is Null or " + SQL_zaehlt("K") + ")";
    return freie;
}

static QString Nummernliste(const QList<qint64>& Rechnung_ids) {
    constexpr qsizetype hoechstens = 20;
    QStringList nummern;
    for (const qint64 id : Rechnung_ids.mid(0, hoechstens))
        nummern << Rechnungsnummer(id);
    return nummern.join(", ")
           + (Rechnung_ids.size() > hoechstens
                  ? QString(" und %1 weitere").arg(Rechnung_ids.size() - hoechstens)
                  : QString());
}

/// Of these invoices, a list or a query.
static QList<qint64> Unbezahlte(const QString& Rechnungen) {
    return Ids_lesen(oDatenbank->cn, "Select Rechnung_id from Rechnung where Rechnung_id in (" + Rechnungen
                                         + ") and Brutto_offen<>'0' and Brutto_offen not like '-%' order by "
                                           "Nummer,Rechnung_id");
}

QString Loeschfolge(Beleg vorgangstyp, const QList<qint64>& ids) {
    if (ids.isEmpty())
        return {};
    if (vorgangstyp == Beleg::Rechnung
        && SQL_Anzahl(oDatenbank->cn, "Rechnung",
                      "Datum_Storno is Null and Rechnung_id in (" + SQL_Liste(ids) + ")")
               > 0) {
        const QString storno = "Was der Kunde schon hat, nehmen Sie mit „Storno“ zurück.";
        if (ids.size() == 1)
            return storno;
        const QList<qint64> unbezahlte = Unbezahlte(SQL_loeschbare(Dokumentart::von(vorgangstyp), ids));
        return unbezahlte.isEmpty() ? storno
                                    : storno + "\rNoch nicht bezahlt und danach in keiner Liste mehr: "
                                          + Nummernliste(unbezahlte);
    }
    if (vorgangstyp == Beleg::Auftrag) {
        const QString betroffene =
            "Vorgang_id in (" + SQL_loeschbare(Dokumentart::von(vorgangstyp), ids) + ")";
        QStringList folgen;
        if (ids.size() > 1) // what was billed stays, so what was not is lost
            folgen << QString("Gelöscht werden nur Aufträge ohne Rechnung: %1 von %2.")
                          .arg(SQL_Anzahl(oDatenbank->cn, "Vorgang", betroffene))
                          .arg(ids.size());
        if (SQL_Anzahl(oDatenbank->cn, "STL_L_A", betroffene + " and Liefer_id>0") > 0)
            folgen << "Die Planung und die gebuchten Lieferungen werden mit gelöscht.";
        else if (SQL_Anzahl(oDatenbank->cn, "STL_V_A", betroffene) > 0)
            folgen << "Die Planung wird mit gelöscht.";
        return folgen.join(u'\r');
    }
    if (vorgangstyp == Beleg::Mahnung) {
        const QList<qint64> fallende = Mahnstufen_ohne(ids).keys();
        const QList<qint64> offene = fallende.isEmpty() ? fallende : Unbezahlte(SQL_Liste(fallende));
        if (!offene.isEmpty())
            return "Diese Rechnungen fallen dann auf eine frühere Mahnstufe zurück: " + Nummernliste(offene);
    }
    return {};
}

QList<qint64> Vorgaenge_loeschen(Beleg vorgangstyp, const QList<qint64>& ids) {
    if (ids.isEmpty())
        return {};
    const Dokumentart& art = Dokumentart::von(vorgangstyp);
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn, Locks::Documents);
    QList<qint64> rechnungen;
    if (vorgangstyp == Beleg::Rechnung)
        rechnungen = Verbundene_Rechnungen(ids);
    if (vorgangstyp == Beleg::Mahnung) {
        rechnungen =
            Ids_lesen(cn, "Select Rechnung_id from Mahnung_pos where Mahnung_id in (" + SQL_Liste(ids) + ")");
        const QHash<qint64, qint64> stufen = Mahnstufen_ohne(ids);
        for (auto rechnung = stufen.begin(); rechnung != stufen.end(); ++rechnung)
            cn.execute("Update Rechnung set Mahnstufe=" + SQL_Zahl(rechnung.value())
                       + " where Rechnung_id=" + SQL_Zahl(rechnung.key()));
    }
    const QString freie = SQL_loeschbare(art, ids);
    // A credit note that goes keeps its invoice no longer, nor does a final invoice what it took off.
    QList<qint64> geloeschte, gehende;
    while (!(gehende = Ids_lesen(cn, freie)).isEmpty()) {
        const QString liste = " in (" + SQL_Liste(gehende) + ")";
        cn.execute("Delete from " + art.Positionstabelle() + " where " + art.Key() + liste);
        for (const QString texte : {"Vorgangstext", "Anschreiben"})
            cn.execute("Delete from " + texte + " where Tabelle=" + SQL_Text(art.Tabelle) + " and Id"
                       + liste);
        cn.execute("Delete from " + art.Tabelle + " where " + art.Key() + liste);
        geloeschte << gehende;
    }
    if (geloeschte.isEmpty())
        return {};
    if (vorgangstyp == Beleg::Rechnung)
        Berechnen_OP(rechnungen);
    else
        Mahngebuehren_abziehen(rechnungen);
    if (vorgangstyp == Beleg::Auftrag) {
        for (const QString planung : {"STL_V_A", "STL_L_A"})
            cn.execute("Delete from " + planung + " where Vorgang_id in (" + SQL_Liste(geloeschte) + ")");
        // Quotations whose order is gone can be converted again.
        cn.execute("Update Vorgang set Datum_Überführung=Null where stufe=" + SQL_Zahl(Stufe_Angebot)
                   + " and not Datum_Überführung is Null and Nummer not in (select A.Nummer from Vorgang as "
                     "A where A.stufe in ("
                   + art.Stufenliste() + ") and not A.Nummer is Null)");
    }
    alles.commit();
    return geloeschte;
}

QString Zahlungshinweis(const QList<qint64>& Zahlungen_ids) {
    const QList<qint64> offene = Dann_offene_Schlussrechnungen(Zahlungen_ids);
    return offene.isEmpty() ? QString()
                            : "Dann sind auch diese Schlußrechnungen wieder offen: " + Nummernliste(offene);
}

void Zahlungen_loeschen(const QList<qint64>& ids) {
    if (ids.isEmpty())
        return;
    const QString welche = " where Zahlungen_id in (" + SQL_Liste(ids) + ")";
    Transaction alles(oDatenbank->cn, Locks::Documents);
    const QList<qint64> rechnungen =
        Ids_lesen(oDatenbank->cn, "Select distinct Rechnung_id from Zahlungen" + welche);
    oDatenbank->cn.execute("Delete from Zahlungen" + welche);
    Berechnen_OP(rechnungen);
    alles.commit();
}

static void Stornodatum_setzen(const QList<qint64>& Rechnung_ids, const QString& datum) {
    Transaction alles(oDatenbank->cn, Locks::Documents);
    const qint64 anzahl = oDatenbank->cn.execute("Update Rechnung set Datum_Storno=" + datum
                                                 + " where Rechnung_id in (" + SQL_Liste(Rechnung_ids) + ")");
    if (anzahl < Rechnung_ids.size())
        throw Error("Die Rechnung ist nicht mehr vorhanden.");
    Berechnen_OP(Rechnung_ids);
    alles.commit();
}

/// Credit notes G, each with the invoice R that it corrects.
static const QString mit_Rechnung = " from Rechnung as G inner join Rechnung as R on R.Nummer=G.Nummer where "
                                    "G.Nummer<>0 and "
                                    + SQL_istGutschrift("G") + " and not " + SQL_istGutschrift("R") + " and ";

/// What takes something off these invoices has no meaning without them.
static QList<qint64> mit_Gutschriften(const QList<qint64>& Rechnung_ids, const QString& bedingung) {
    QList<qint64> alle = Rechnung_ids;
    for (const qint64 id :
         Ids_lesen(oDatenbank->cn, "Select G.Rechnung_id" + mit_Rechnung + "R.Rechnung_id in ("
                                       + SQL_Liste(Rechnung_ids) + ") and " + bedingung))
        if (!alle.contains(id))
            alle << id;
    return alle;
}

/// The time tells what was cancelled together.
void Rechnung_stornieren(qint64 Rechnung_id) {
    Transaction alles(oDatenbank->cn, Locks::Documents);
    if (SQL_Anzahl(oDatenbank->cn, "Rechnung",
                   "Rechnung_id=" + SQL_Zahl(Rechnung_id) + " and not Datum_Storno is Null")
        > 0)
        throw Error("Die Rechnung ist schon storniert.");
    Stornodatum_setzen(mit_Gutschriften({Rechnung_id}, "G.Datum_Storno is Null"),
                       oDatenbank->inSQL_Datetime(text::now()));
    alles.commit();
}

/// The final invoice of an order gets whatever was paid for the order. Elsewhere a payment stays where it is.
QString Stornohinweis(qint64 Rechnung_id) {
    qint64 gezahlt = 0;
    for (Recordset zahlung(oDatenbank->cn, "Select Z.Betrag from Zahlungen as Z inner join Rechnung as R on "
                                           "R.Rechnung_id=Z.Rechnung_id where R.Rechnung_id="
                                               + SQL_Zahl(Rechnung_id) + " and not ("
                                               + SQL_istSchlussrechnung("R") + ") and " + SQL_zaehlt("R"));
         zahlung.next();)
        gezahlt += zahlung[0].wholeOr(0);
    QStringList hinweise;
    if (gezahlt != 0)
        hinweise << QString("Auf diese Rechnung wurden %1 %2 gezahlt. Bitte tragen Sie bei der Zahlung die "
                            "Nummer der neuen Rechnung ein, sobald es sie gibt.")
                        .arg(Betragstext(gezahlt), einstellungen.Waehrung.trimmed());
    if (mit_Gutschriften({Rechnung_id}, "G.Datum_Storno is Null").size() > 1)
        hinweise << "Die Gutschriften zu dieser Rechnung werden mit storniert.";
    if (QString abzug = Abzugshinweis({Rechnung_id}); !abzug.isEmpty()) {
        // What replaces a down payment now belongs to no order, and nobody takes it off.
        Recordset anzahlung(oDatenbank->cn, "Select R.Vorgangsart from Rechnung as R where R.Rechnung_id="
                                                + SQL_Zahl(Rechnung_id) + " and not "
                                                + SQL_istGutschrift("R"));
        if (anzahlung.next())
            abzug += "\rSoll eine neue " + anzahlung[0].text()
                     + " die alte ersetzen, stornieren Sie zuerst die Schlußrechnung. Sonst wird der Betrag "
                       "zweimal verlangt.";
        hinweise << abzug;
    }
    return hinweise.join("\r\r");
}

void Storno_aufheben(const QList<qint64>& Rechnung_ids) {
    if (Rechnung_ids.isEmpty())
        return;
    Transaction alles(oDatenbank->cn, Locks::Documents);
    Stornodatum_setzen(mit_Gutschriften(Rechnung_ids, "G.Datum_Storno=R.Datum_Storno"), "Null");
    Auftragskunden_pruefen(Rechnung_ids);
    Recordset allein(oDatenbank->cn, "Select G.Nummer" + mit_Rechnung + "G.Rechnung_id in ("
                                         + SQL_Liste(Rechnung_ids) + ") and not R.Datum_Storno is Null");
    if (allein.next())
        throw Error("Die Rechnung " + allein[0].text() + ", zu der die Gutschrift gehört, ist storniert.");
    Recordset zweite(oDatenbank->cn, "Select R.Nummer from Rechnung as R where R.Rechnung_id in ("
                                         + SQL_Liste(Rechnung_ids) + ") and " + SQL_istSchlussrechnung("R")
                                         + " and exists (select * from Rechnung as X where X.Vorgang_id="
                                           "R.Vorgang_id and X.Rechnung_id<>R.Rechnung_id and "
                                         + SQL_istSchlussrechnung("X") + ") order by R.Nummer");
    if (zweite.next())
        throw Error("Der Auftrag der Rechnung " + zweite[0].text() + " hätte dann zwei Schlußrechnungen.");
    alles.commit();
}

QString Abzugshinweis(const QList<qint64>& Rechnung_ids) {
    QStringList hinweise;
    const QString diese = "Rechnung_id in (" + SQL_Liste(Rechnung_ids) + ")";
    Recordset abzug(oDatenbank->cn,
                    "Select S.Nummer,X.Vorgangsart,X.Nummer from Rechnung as X inner join Rechnung as S on "
                        + SQL_zahlt_fuer("X", "S") + " where (X." + diese
                        + " or X.Rechnung_id in (Select R.Rechnung_id" + mit_Rechnung + "G." + diese
                        + ")) and " + SQL_istAbschlag("X") + " and not " + SQL_istGutschrift("X") + " and "
                        + SQL_istSchlussrechnung("S") + " order by X.Nummer");
    while (abzug.next())
        hinweise << "Die Schlußrechnung " + abzug[0].text() + " zieht die " + abzug[1].text() + " "
                        + abzug[2].text() + " ab und muß neu gedruckt werden.";
    return hinweise.join(u'\r');
}

void Mahnstufe_erhoehen(const QList<qint64>& Mahnung_ids) {
    constexpr qint64 hoechste = 4;
    Connection& cn = oDatenbank->cn;
    Transaction alles(cn, Locks::Documents);
    Recordset gemahnte(cn, "Select Rechnung_id,Mahnstufe from Mahnung_pos where Mahnung_id in ("
                               + SQL_Liste(Mahnung_ids) + ") and not Rechnung_id is Null");
    while (gemahnte.next()) {
        const QString stufe = SQL_Zahl(qMin(gemahnte["Mahnstufe"].wholeOr(0) + 1, hoechste));
        cn.execute("Update Rechnung set Mahnstufe=" + stufe + " where (Mahnstufe is Null or Mahnstufe<"
                   + stufe + ") and Rechnung_id=" + SQL_Zahl(gemahnte["Rechnung_id"]));
    }
    alles.commit();
}
