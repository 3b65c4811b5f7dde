#include "Test.h"
#include "WorkingOffice.h"
#include "documents/Vorgangsablauf.h"
#include "journals/Zahlungen.h"
#include "platform/text/Dates.h"

#include <QRandomGenerator>

/// Advances, final invoices, credit notes, cancellations and payments of orders, in any order of events.
/// After each step the open amounts are what was claimed less what was paid, by a reckoning of the test's
/// own.
class ZahlungsfolgenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void neverMiscounts_data();
    void neverMiscounts();
};

namespace {

struct Rechnung {
    qint64 id, Nummer, Auftrag;
    int Art;
    qint64 Brutto;
    bool storniert = false;
};

class Spiel {
public:
    explicit Spiel(quint32 keim) : zufall_(keim) {
        WorkingOffice::run("Insert into Adressen (Suchname,Nummer) values ('Lindt','1')");
        for (int i = 0; i < 2; ++i) {
            auto auftrag = Neuer_Vorgang(Beleg::Auftrag, 1);
            auftrag->Positionen.einfuegen(0, {.typ = Postyp::Position, .Menge = 1, .VK = 100'003 + i * 7777});
            auftrag->speichern();
            auftraege_ << auftrag->id_Vorgang;
        }
    }

    QString Schritt() {
        const qint64 auftrag = auftraege_[zufall(2)];
        Rechnung* rechnung = rechnungen_.isEmpty() ? nullptr : &rechnungen_[zufall(rechnungen_.size())];
        switch (zufall(10)) {
        case 0:
        case 1: {
            if (hat_Schlussrechnung(auftrag))
                return {};
            auto abschlag = Neuer_Vorgang(Beleg::Rechnung, 1);
            abschlag->Bezugsvorgang_id = auftrag;
            abschlag->Vorgangstyp_id = zufall(2) ? Art_Anzahlung : Art_Teilrechnung;
            abschlag->Vorgangsart = abschlag->art.Arten[abschlag->Vorgangstyp_id].Name;
            abschlag->Positionen.einfuegen(0,
                                           {.typ = Postyp::Position, .Menge = 1, .VK = 1 + zufall(30'000)});
            return stellen(*abschlag, auftrag);
        }
        case 2:
            return hat_Schlussrechnung(auftrag) ? QString()
                                                : stellen(*Schlussrechnung_aus_Auftrag(auftrag), auftrag);
        case 3:
            return !rechnung || rechnung->Art == Art_Gutschrift || rechnung->storniert
                       ? QString()
                       : stellen(*Gutschrift_aus_Rechnung(rechnung->id), rechnung->Auftrag);
        case 4:
            if (!rechnung
                || (rechnung->storniert && rechnung->Art == Art_Rechnung
                    && hat_Schlussrechnung(rechnung->Auftrag))
                || (rechnung->Art == Art_Gutschrift && Rechnung_storniert(rechnung->Nummer)))
                return {};
            rechnung->storniert ? Storno_aufheben({rechnung->id}) : Rechnung_stornieren(rechnung->id);
            rechnung->storniert = !rechnung->storniert;
            for (Rechnung& andere : rechnungen_) // credit notes go with their invoice
                if (rechnung->Art != Art_Gutschrift && andere.Nummer == rechnung->Nummer)
                    andere.storniert = rechnung->storniert;
            return "Storno " + QString::number(rechnung->id);
        case 5:
            if (!rechnung || Vorgaenge_loeschen(Beleg::Rechnung, {rechnung->id}).isEmpty())
                return {};
            rechnungen_.removeAt(rechnung - rechnungen_.data());
            return "Löschen";
        case 6:
            if (zahlungen_.isEmpty())
                return {};
            zahlungen_.removeAt(0);
            Zahlungen_loeschen({WorkingOffice::number("Select min(Zahlungen_id) from Zahlungen")});
            return "Zahlung löschen";
        default:
            if (!rechnung || rechnung->storniert)
                return {};
            return zahlen(*rechnung, !zahlungen_.isEmpty() && zufall(3) == 0);
        }
    }

    /// "order claimed-paid/" for both, as it should be and as it is stored.
    QString erwartet() const {
        QString text;
        for (const qint64 auftrag : auftraege_)
            text += QString("%1 %2/").arg(auftrag).arg(gefordert(auftrag) - gezahlt(auftrag));
        return text;
    }
    QString gespeichert() const {
        QString text;
        for (const qint64 auftrag : auftraege_) {
            qint64 summe = 0;
            for (const Rechnung& rechnung : rechnungen_)
                if (rechnung.Auftrag == auftrag)
                    summe += offen(rechnung);
            text += QString("%1 %2/").arg(auftrag).arg(summe);
        }
        return text;
    }
    /// What a final invoice contains is not asked for again.
    bool doppelt_gefordert() const {
        return std::any_of(rechnungen_.begin(), rechnungen_.end(), [&](const Rechnung& rechnung) {
            return istAbschlag(rechnung) && hat_Schlussrechnung(rechnung.Auftrag) && offen(rechnung) != 0;
        });
    }

private:
    template<class Zahl>
    qint64 zufall(Zahl grenze) {
        return zufall_.bounded(int(grenze));
    }
    static bool istAbschlag(const Rechnung& rechnung) {
        return rechnung.Art == Art_Anzahlung || rechnung.Art == Art_Teilrechnung;
    }
    static qint64 offen(const Rechnung& rechnung) {
        return WorkingOffice::number("Select clng(Brutto_offen) from Rechnung where Rechnung_id="
                                     + QString::number(rechnung.id));
    }
    bool hat_Schlussrechnung(qint64 auftrag) const {
        return std::any_of(rechnungen_.begin(), rechnungen_.end(), [&](const Rechnung& rechnung) {
            return rechnung.Auftrag == auftrag && rechnung.Art == Art_Rechnung && !rechnung.storniert;
        });
    }
    bool Rechnung_storniert(qint64 nummer) const {
        return std::any_of(rechnungen_.begin(), rechnungen_.end(), [&](const Rechnung& rechnung) {
            return rechnung.Nummer == nummer && rechnung.Art != Art_Gutschrift && rechnung.storniert;
        });
    }
    qint64 gefordert(qint64 auftrag) const {
        const bool abgerechnet = hat_Schlussrechnung(auftrag);
        qint64 summe = 0;
        for (const Rechnung& rechnung : rechnungen_) {
            const auto enthalten = [&](const Rechnung& andere) {
                return andere.Nummer == rechnung.Nummer && !andere.storniert && istAbschlag(andere);
            };
            if (rechnung.Auftrag == auftrag && !rechnung.storniert
                && !(abgerechnet && std::any_of(rechnungen_.begin(), rechnungen_.end(), enthalten)))
                summe += rechnung.Brutto;
        }
        return summe;
    }
    qint64 gezahlt(qint64 auftrag) const {
        qint64 summe = 0;
        for (const auto& [rechnung, betrag] : zahlungen_)
            for (const Rechnung& eine : rechnungen_)
                summe += eine.id == rechnung && eine.Auftrag == auftrag ? betrag : 0;
        return summe;
    }

    QString stellen(Cl_Vorgang& rechnung, qint64 auftrag) {
        rechnung.speichern();
        rechnungen_ << Rechnung{rechnung.id_Vorgang, rechnung.nummer, auftrag, rechnung.Vorgangstyp_id,
                                rechnung.Brutto_SQL_VALUE};
        return QString("%1 %2").arg(rechnung.Vorgangsart).arg(rechnung.id_Vorgang);
    }

    QString zahlen(const Rechnung& rechnung, bool aendern) {
        const qint64 betrag = zufall(4) == 0 ? offen(rechnung) : zufall(60'000) - 10'000;
        const qint64 id =
            aendern ? WorkingOffice::number("Select min(Zahlungen_id) from Zahlungen") : qint64(0);
        Zahlung_speichern({.id = id,
                           .Konto = "01200",
                           .Rechnung_id = rechnung.id,
                           .Datum = text::today(),
                           .Betrag = betrag});
        const std::pair neue(rechnung.id, betrag);
        if (aendern)
            zahlungen_[0] = neue;
        else
            zahlungen_ << neue;
        return QString("Zahlung %1 auf %2").arg(betrag).arg(rechnung.id);
    }

    QRandomGenerator zufall_;
    QList<qint64> auftraege_;
    QList<Rechnung> rechnungen_;
    QList<std::pair<qint64, qint64>> zahlungen_; ///< invoice and amount, the oldest first
};

} // namespace

void ZahlungsfolgenTest::neverMiscounts_data() {
    QTest::addColumn<quint32>("keim");
    for (quint32 keim = 1; keim <= 8; ++keim)
        QTest::addRow("%u", keim) << keim;
}

void ZahlungsfolgenTest::neverMiscounts() {
    QFETCH(quint32, keim);
    const WorkingOffice buero;
    Spiel spiel(keim);
    QString verlauf;
    for (int i = 0; i < 60; ++i) {
        const QString schritt = spiel.Schritt();
        if (schritt.isEmpty())
            continue;
        verlauf += schritt + '\n';
        QVERIFY2(spiel.gespeichert() == spiel.erwartet() && !spiel.doppelt_gefordert(),
                 qPrintable(verlauf + spiel.gespeichert() + " statt " + spiel.erwartet()));
    }
}

REGISTER_TEST(ZahlungsfolgenTest)
#include "ZahlungsfolgenTest.moc"
