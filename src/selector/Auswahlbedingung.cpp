#include "selector/Auswahlbedingung.h"

#include "shell/SQL_Text.h"

namespace {

/// "(a or b)"; without any a condition that is never true.
QString eine_von(const QStringList& bedingungen) {
    return '(' + (bedingungen.isEmpty() ? "1=0" : bedingungen.join(" or ")) + ')';
}

QString gibt_es(const QString& zeilen) {
    return "exists (Select * from " + zeilen + ')';
}

struct Antwortlisten {
    QString fragen, werte;

    explicit Antwortlisten(const QList<Antwort>& antworten) {
        QList<qint64> frage_ids, value_ids;
        for (const Antwort& antwort : antworten) {
            frage_ids << antwort.Frage_id;
            value_ids << antwort.Value_id;
        }
        fragen = " in (" + SQL_Liste(frage_ids) + ')';
        werte = " in (" + SQL_Liste(value_ids) + ')';
    }
};

/// By an answer itself, or by another value of a feature that was asked for.
QStringList durch_Antworten(const Antwortlisten& antwort) {
    return {
        "A.Artikel_id in (Select FA.Artikel_id from AST_Frage_A as FA where FA.Artikel_id is not Null and "
        "FA.Value_id"
            + antwort.werte + ')',
        Merkmal_widerspricht("A.Artikel_id", antwort.fragen, antwort.werte)};
}

/// All pages of the article are excluded, and there is one.
QString durch_Seiten(const Antwortlisten& antwort) {
    const QString auf_Seite = "adp_S_Item as SI where SI.Item_ID=A.Artikel_id and ",
                  ausgeschlossen =
                      gibt_es("AST_Frage_Struktur as FS where FS.Struktur_id=SI.Struktur_ID and FS.Value_id"
                              + antwort.werte);
    return '(' + gibt_es(auf_Seite + ausgeschlossen) + " and not "
           + gibt_es(auf_Seite + "not " + ausgeschlossen) + ')';
}

QStringList durch_Artikel(const Auswahl& auswahl) {
    QStringList bedingungen;
    if (!auswahl.Artikel.isEmpty())
        bedingungen << "A.Artikel_id in (" + SQL_Liste(auswahl.Artikel) + ')'
                    << Alternative_zu(auswahl.Artikel);
    if (const QList<qint64> gewaehlte = auswahl.Artikel + auswahl.Leistungen; !gewaehlte.isEmpty())
        bedingungen << gibt_es(
            "AST_Leistung_A as LA where LA.Artikel_n_id=A.Artikel_id and LA.Artikel_id in ("
            + SQL_Liste(gewaehlte) + ')');
    return bedingungen;
}

} // namespace

QString Artikel_ausgeschlossen(const Auswahl& auswahl) {
    QStringList bedingungen = durch_Artikel(auswahl);
    if (!auswahl.Antworten.isEmpty()) {
        const Antwortlisten antwort(auswahl.Antworten);
        bedingungen << durch_Antworten(antwort);
        if (auswahl.nach_Seiten)
            bedingungen << durch_Seiten(antwort);
    }
    return eine_von(bedingungen);
}

QString Alternative_zu(const QList<qint64>& Artikel) {
    return gibt_es("(AST_Alternativgruppe_A as AG inner join AST_Alternativgruppe as G on "
                   "G.Gruppe_id=AG.Gruppe_id) inner join AST_Alternativgruppe_A as AG1 on "
                   "AG1.Gruppe_id=AG.Gruppe_id where AG.Artikel_n_id=A.Artikel_id and "
                   "G.alternativ=1 and AG1.Artikel_n_id in ("
                   + SQL_Liste(Artikel) + ')');
}

QString Merkmal_widerspricht(const QString& Artikel, const QString& Frage, const QString& Antwort) {
    return gibt_es("AST_Merkmal_A as M where M.Artikel_id=" + Artikel + " and M.Frage_id" + Frage
                   + " and not M.Value_id" + Antwort + " and not "
                   + gibt_es("AST_Merkmal_A as MW where MW.Artikel_id=" + Artikel
                             + " and MW.Frage_id=M.Frage_id and MW.Value_id" + Antwort));
}

QString Seite_ausgeschlossen(const Auswahl& auswahl) {
    if (auswahl.Antworten.isEmpty())
        return eine_von({});
    return gibt_es("AST_Frage_Struktur as FS where FS.Struktur_id=S.Struktur_ID and FS.Value_id"
                   + Antwortlisten(auswahl.Antworten).werte);
}

// Each article is looked at once, in the order of the table: much faster than page by page.
QString Seite_mit_Artikel(const QString& Bedingung) {
    return "S.Struktur_ID in (Select SI.Struktur_ID from adp_S_Item as SI inner join Artikel as A on "
           "A.Artikel_id=SI.Item_ID where "
           + Bedingung + ')';
}

QString Seite_waehlbar(const Auswahl& auswahl) {
    Auswahl auf_der_Seite = auswahl;
    auf_der_Seite.nach_Seiten = false; // an article here has a page that stays
    return "not " + Seite_ausgeschlossen(auswahl) + " and "
           + Seite_mit_Artikel("not " + Artikel_ausgeschlossen(auf_der_Seite));
}
