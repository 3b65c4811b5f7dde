#include "start/Beispielvorgaenge.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Tabellen.h"
#include "documents/Mahnvorschlag.h"
#include "documents/Vorgangsablauf.h"
#include "editor/Anschriftfenster.h"
#include "editor/Dokumenttexte.h"
#include "journals/Zahlungen.h"
#include "lineitems/Artikelaufnahme.h"
#include "planning/Planung.h"
#include "platform/files/Files.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

namespace {

constexpr int Tage_Zahlung = 14, Tage_sonst = 42; ///< until an invoice is due; what other documents say

struct Schritt {
    QString Was, Beleg, Zu, Name, Art, Mitarbeiter, Inhalt;
};

qint64 Id_lesen(const QString& tabelle, const QString& spalte, const QString& wert) {
    Recordset zeile(oDatenbank->cn,
                    "Select " + tabelle + "_id from " + tabelle + " where " + spalte + "=" + SQL_Text(wert));
    if (!zeile.next())
        throw Error(QString("„%1“ gibt es nicht").arg(wert));
    return zeile[0].whole();
}

/// The clock stands on the day of each step. Nobody works at the weekend.
void Tag_waehlen(const QDateTime& heute, int tage) {
    QDateTime tag = heute.addDays(tage);
    while (tag.date().dayOfWeek() > Qt::Friday)
        tag = tag.addDays(-1);
    text::fixNow(tag.addSecs(9 * 60 * 60));
}

class Geschichte {
public:
    void ausfuehren(const Schritt& schritt) {
        const auto id_zu = [&] { return belege_.value(schritt.Zu); };
        if (!schritt.Zu.isEmpty() && !belege_.contains(schritt.Zu))
            belege_[schritt.Zu] = Id_lesen("Adressen", "Suchname", schritt.Zu);
        if (schritt.Was == "Zahlung")
            return zahlen(schritt, id_zu());
        if (schritt.Was == "Storno")
            return Rechnung_stornieren(id_zu());
        if (schritt.Was == "Planung") {
            Planung::uebernehmen(id_zu());
            return;
        }
        if (schritt.Was == "Lieferung")
            return liefern(schritt, id_zu());

        stand_.oVorgang = schritt.Was == "Auftrag"           ? Auftrag_aus_Angebot(id_zu())
                          : schritt.Was == "Schlussrechnung" ? Schlussrechnung_aus_Auftrag(id_zu())
                          : schritt.Was == "Gutschrift"      ? Gutschrift_aus_Rechnung(id_zu())
                          : schritt.Was == "Anzahlung"       ? Abschlag(Art_Anzahlung, id_zu())
                          : schritt.Was == "Teilrechnung"    ? Abschlag(Art_Teilrechnung, id_zu())
                                                             : Neuer_Vorgang(Art(schritt.Was), id_zu());
        ausfuellen(*stand_.oVorgang, schritt);
        stand_.oVorgang->speichern();
        belege_[schritt.Beleg] = stand_.oVorgang->id_Vorgang;
        if (schritt.Was == "Mahnung") // it was printed
            Mahnstufe_erhoehen({stand_.oVorgang->id_Vorgang});
    }

private:
    static Beleg Art(const QString& name) {
        const auto art = std::ranges::find(Dokumentart::alle(), name, &Dokumentart::Name);
        if (art == Dokumentart::alle().end())
            throw Error(QString("Dokumente der Art „%1“ gibt es nicht").arg(name));
        return art->Typ;
    }

    static std::unique_ptr<Cl_Vorgang> Abschlag(Rechnungsart art, qint64 Vorgang_id) {
        Cl_Vorgang auftrag(Beleg::Auftrag);
        auftrag.Laden(Vorgang_id);
        auto rechnung = Neuer_Vorgang(Beleg::Rechnung, auftrag.id_Kunde);
        Auftrag_zuordnen(*rechnung, Vorgang_id);
        rechnung->Vorgangstyp_id = art;
        rechnung->Vorgangsart = rechnung->art.Arten[art].Name;
        return rechnung;
    }

    void ausfuellen(Cl_Vorgang& vorgang, const Schritt& schritt) {
        if (vorgang.vorgangstyp == Beleg::Mahnung)
            Erzeugen_Mahnvorschlag(vorgang);
        vorgang.suchname = schritt.Name;
        if (!schritt.Art.isEmpty())
            vorgang.Vorgangsart = schritt.Art;
        vorgang.Bearbeiter_id = Id_lesen("Mitarbeiter", "Signatur", schritt.Mitarbeiter);
        if (!vorgang.uebernommen
            && SQL_Anzahl(oDatenbank->cn, "Mitarbeiter",
                          "not Konto_Provision is Null and Mitarbeiter_id="
                              + SQL_Zahl(vorgang.Bearbeiter_id)))
            vorgang.Vertreter_id = vorgang.Bearbeiter_id; // who earns commission
        vorgang.Set_Datum(
            1, text::today().addDays(vorgang.vorgangstyp == Beleg::Rechnung ? Tage_Zahlung : Tage_sonst));
        Recordset kunde(oDatenbank->cn,
                        "Select * from Adressen where Adressen_id=" + SQL_Zahl(vorgang.id_Kunde));
        kunde.next();
        for (int i = 1; i < int(Anschriftzeilen.size()); ++i)
            vorgang.Set_Lieferanschrift(i, kunde[Anschriftzeilen[size_t(i)].Spalte].text());
        for (const int i : {1, 2})
            vorgang.Set_RTF(i, Dokumenttexte::Standardtext(i, vorgang).value_or(""));
        for (const QString& position : schritt.Inhalt.split(u';', Qt::SkipEmptyParts))
            aufnehmen(vorgang.Positionen, position.trimmed());
        vorgang.Positionen.Fertig();
    }

    /// "WC100", "3 HK10610", or free ones as "Abschlag = 5000"
    void aufnehmen(cl_EPositionen& positionen, const QString& text) {
        int stelle = positionen.size();
        if (text.contains(u'=')) {
            const qint64 preis = text::toHundredths(text::numberOrZero(text.section(u'=', 1)));
            positionen.einfuegen(stelle, {.typ = Postyp::Position,
                                          .Kurztext = text.section(u'=', 0, 0).trimmed(),
                                          .Menge = 1,
                                          .VK = preis,
                                          .Liste = preis});
            return;
        }
        const int von = stelle;
        aufnahme_.Aufnahme_Artikel(Id_lesen("Artikel", "Matchcode", text.section(u' ', -1)), stelle);
        if (text.contains(u' '))
            for (int i = von; i < stelle; ++i)
                positionen[i].Menge *= text::numberOrZero(text.section(u' ', 0, 0));
    }

    /// What is told of the order's positions, as "2 PK-WC".
    static void liefern(const Schritt& schritt, qint64 Vorgang_id) {
        Planung planung(Vorgang_id);
        const Stueckliste& liste = planung.Liste();
        Liefermengen mengen;
        for (const QString& text : schritt.Inhalt.split(u';')) {
            const QString nummer = text.section(u' ', -1);
            const double menge = text::toNumber(text.trimmed().section(u' ', 0, 0)).value_or(1);
            for (int i = 0; i < liste.size(); ++i)
                if (liste[i].Ebene == 1 && liste[i].Matchcode == nummer)
                    Liefermenge_eintragen(liste, i, menge, mengen);
        }
        planung.liefern(mengen, text::today());
    }

    /// All that is open, or the amount that is told.
    void zahlen(const Schritt& schritt, qint64 Rechnung_id) {
        Recordset rechnung(oDatenbank->cn,
                           "Select Brutto_offen from Rechnung where Rechnung_id=" + SQL_Zahl(Rechnung_id));
        rechnung.next();
        Zahlung_speichern({.Nummer = ++auszug_,
                           .Konto = "01200",
                           .Rechnung_id = Rechnung_id,
                           .Datum = text::today(),
                           .Betrag = schritt.Inhalt.isEmpty()
                                         ? rechnung[0].whole()
                                         : text::toHundredths(text::numberOrZero(schritt.Inhalt)),
                           .Bemerkung = schritt.Name});
    }

    Vorgangsstand stand_;
    Artikelaufnahme aufnahme_{stand_};
    QHash<QString, qint64> belege_; ///< and customers, by the names that the file calls them
    int auszug_ = 0;                ///< number of the last bank statement
};

} // namespace

void Vorgaenge_nachspielen() {
    const QString datei = "C:\\Vorgaenge.tsv";
    if (!files::fileExists(datei))
        return;
    INI_Laden();
    oDatenbank = std::make_unique<cl_Datenbank>();
    oDatenbank->Login_ini("Allgemein", false);
    const auto aufraeumen = qScopeGuard([] {
        text::fixNow({});
        oDatenbank.reset();
    });
    const Datenbankzugang offen;
    Arbeitsdatenbank_oeffnen();
    Transaction alles(oDatenbank->cn);

    const QStringList zeilen = QString::fromUtf8(files::readBytes(datei)).split(u'\n');
    const QDateTime heute = text::today();
    Geschichte geschichte;
    for (qsizetype i = 1; i < zeilen.size(); ++i) {
        if (zeilen[i].isEmpty())
            continue;
        const QStringList werte = zeilen[i].split(u'\t');
        try {
            Tag_waehlen(heute, werte[0].toInt());
            geschichte.ausfuehren({werte.value(1), werte.value(2), werte.value(3), werte.value(4),
                                   werte.value(5), werte.value(6), werte.value(7)});
        } catch (const Error& fehler) {
            throw Error(QString("„%1“, Zeile %2: %3").arg(datei).arg(i + 1).arg(fehler.text()));
        }
    }
    alles.commit();
    files::remove(datei);
}
