#include "PageTexts.h"
#include "Vorgangsfenster.h"
#include "documents/Vorgangsablauf.h"
#include "platform/forms/Controls.h"
#include "printwindow/Ausgabe_Vorgang.h"
#include "printwindow/Druckabfragen.h"

#include <QRandomGenerator>

/// Documents as a clerk types them, against sums worked out here in whole hundredths and nothing else: what
/// the screen shows, what is stored and what is printed agree to the cent.
class GetippteBelegeTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void agreeToTheCent();
    void discountsTakeFromCredits();
};

namespace {

/// Halves go away from zero.
qint64 gerundet(qint64 zaehler, qint64 nenner) {
    const qint64 betrag = (2 * std::abs(zaehler) + nenner) / (2 * nenner);
    return zaehler < 0 ? -betrag : betrag;
}

/// 123456 as "1.234,56", 1500 thousandths as "1,500".
QString Zahl(qint64 wert, int stellen, bool gruppiert = true) {
    QString text = QString::number(std::abs(wert)).rightJustified(stellen + 1, u'0');
    text.insert(text.size() - stellen, u',');
    for (qsizetype punkt = text.size() - stellen - 4; gruppiert && punkt > 0; punkt -= 3)
        text.insert(punkt, u'.');
    return wert < 0 ? u'-' + text : text;
}

struct Zeile {
    qint64 Tausendstel, Preis;
    qint64 Betrag() const { return gerundet(Tausendstel * Preis, 1000); }
};

struct Summen {
    qint64 Netto, Nachlass, MwSt, Brutto;
};

QList<Zeile> Gespeicherte(const QString& tabelle, qint64 id) {
    QList<Zeile> zeilen;
    for (const QString& zeile :
         WorkingOffice::rows(QString("Select Menge_gesamt,VK_preis from %1_pos where %1_id=%2 order by nn")
                                 .arg(tabelle)
                                 .arg(id))
             .split(u'/', Qt::SkipEmptyParts)) {
        const QString menge = zeile.section(u'|', 0, 0), bruchteil = menge.section(u',', 1);
        zeilen << Zeile{(menge.section(u',', 0, 0) + bruchteil.leftJustified(3, u'0')).toLongLong(),
                        zeile.section(u'|', 1).toLongLong()};
    }
    return zeilen;
}

QString Gedruckt(Beleg art, qint64 id) {
    cl_PrintV druck("Standard");
    const Druckauftrag auftrag{.Druckform = art, .ids = {id}};
    Ausgabe_Vorgang(druck, auftrag, Positionsfelder(art, 1, true));
    return u'|' + pageTexts(druck).join(u'|') + u'|';
}

} // namespace

void GetippteBelegeTest::agreeToTheCent() {
    QRandomGenerator zufall(4711);
    const auto bis = [&](int grenze) { return qint64(zufall.bounded(grenze)); };
    Vorgangsfenster buero;
    buero.druecken("cmd_f10"); // discounts and fixed prices
    for (int beleg = 0; beleg < 60; ++beleg) {
        buero.fenster->Laden_Vorgang(Beleg::Angebot, 0);
        buero.fenster->Übernahme_kundenadresse(1);
        QList<Zeile> zeilen;
        const auto neue_Zeile = [&] {
            const qint64 menge = bis(3) == 0 ? 1 + bis(40'000) : 1000 * (1 + bis(12));
            const Zeile zeile{menge, 1 + bis(bis(2) == 0 ? 300'000 : 900)};
            zeilen << zeile;
            return QStringList{Zahl(zeile.Tausendstel, 3, false), "", "Arbeit", Zahl(zeile.Preis, 2, false)};
        };
        QStringList worte{""};
        for (qint64 i = 0; i <= bis(8); ++i)
            worte << neue_Zeile();
        buero.positionen(worte);
        const qint64 satz = QList<qint64>{1900, 1900, 700, 0}[bis(4)];
        buero.feld<ComboBox>("Combo7")->chooseText(satz == 0 ? "0" : Zahl(satz / 10, 1));

        Summen soll{0, 0, 0, 0};
        const auto addieren = [&] {
            soll.Netto = 0;
            for (const Zeile& zeile : std::as_const(zeilen))
                soll.Netto += zeile.Betrag();
        };
        addieren();
        const auto mit_Steuer = [&](qint64 netto) { return netto + gerundet(netto * satz, 10'000); };
        soll.Brutto = mit_Steuer(soll.Netto);

        const qint64 vorgabe = bis(4); // 0 fixed price, 1 percent, 2 gross discount, 3 none
        const qint64 zahl = vorgabe == 1 ? 1 + bis(3000) : 1 + soll.Brutto / (2 + bis(9));
        buero.feld<OptionButton>("opt_preis", int(vorgabe))->click();
        if (vorgabe != 3) {
            auto* feld = qobject_cast<NumberBox*>(QApplication::focusWidget());
            QVERIFY(feld);
            QTest::keyClicks(feld, Zahl(zahl, 2, false));
        }
        if (vorgabe == 1) { // holds for what comes later, too
            buero.positionen(neue_Zeile());
            addieren();
            soll.Nachlass = gerundet(soll.Netto * zahl, 10'000);
        }
        if (vorgabe == 2)
            soll.Nachlass = gerundet(zahl * 10'000, 10'000 + satz);
        soll.Brutto = vorgabe == 2 ? soll.Brutto - zahl : mit_Steuer(soll.Netto - soll.Nachlass);

        buero.druecken("cmd1", 5);
        QCOMPARE(buero.dialogs.asked(), QStringList());
        const qint64 id = buero.number("Select max(Vorgang_id) from Vorgang");
        const QList<Zeile> gespeicherte = Gespeicherte("Vorgang", id);
        QCOMPARE(gespeicherte.size(), zeilen.size());
        if (vorgabe == 0) { // the prices are others now, and may need a discount of some cents
            soll.Netto = 0;
            for (const Zeile& zeile : gespeicherte)
                soll.Netto += zeile.Betrag();
            soll.Nachlass =
                buero.number("Select Nachlass_netto from Vorgang where Vorgang_id=" + QString::number(id));
            soll.Brutto = zahl;
            const qint64 steuer = soll.Brutto - soll.Netto + soll.Nachlass;
            const qint64 richtige = mit_Steuer(soll.Netto - soll.Nachlass) - soll.Netto + soll.Nachlass;
            QVERIFY(soll.Nachlass >= 0);
            QVERIFY(std::abs(steuer - richtige) <= qMax<qint64>(5, soll.Netto / 2000));
        }
        soll.MwSt = soll.Brutto - soll.Netto + soll.Nachlass;

        const QString was =
            QString("document %1, rate %2, price %3 %4").arg(beleg).arg(satz).arg(vorgabe).arg(zahl);
        const auto vergleichen = [&](const char* wo, const QString& ist, const QString& erwartet) {
            if (ist != erwartet)
                QTest::qFail(qPrintable(was + ", " + wo + ": " + ist + " instead of " + erwartet), __FILE__,
                             __LINE__);
        };
        vergleichen(
            "stored",
            buero.rows("Select VK_Preis,Nachlass_netto,VK_mwst,VK_brutto from Vorgang where "
                       "Vorgang_id="
                       + QString::number(id)),
            QString("%1|%2|%3|%4/").arg(soll.Netto).arg(soll.Nachlass).arg(soll.MwSt).arg(soll.Brutto));
        vergleichen("on the screen",
                    buero.feld<NumberLabel>("lbl_Netto_gesamt")->text() + u'|'
                        + buero.feld<NumberLabel>("lbl_mwst")->text() + u'|'
                        + buero.feld<NumberLabel>("lbl_BruttoGesamt")->text(),
                    Zahl(soll.Netto, 2) + u'|' + Zahl(soll.MwSt, 2) + u'|' + Zahl(soll.Brutto, 2));

        // The same on paper, and again on the invoice that it becomes.
        const auto auftrag = Auftrag_aus_Angebot(id);
        auftrag->speichern();
        const auto rechnung = Schlussrechnung_aus_Auftrag(auftrag->id_Vorgang);
        rechnung->speichern();
        for (const auto& [art, druck] :
             {std::pair("Angebot", Gedruckt(Beleg::Angebot, id)),
              std::pair("Rechnung", Gedruckt(Beleg::Rechnung, rechnung->id_Vorgang))}) {
            QStringList fehlende;
            for (const Zeile& zeile : gespeicherte)
                if (const QString text = u'|' + Zahl(zeile.Preis, 2) + u'|' + Zahl(zeile.Betrag(), 2) + u'|';
                    !druck.contains(text))
                    fehlende << text;
            for (const qint64 betrag : {soll.Netto, soll.Netto - soll.Nachlass, soll.MwSt, soll.Brutto})
                if (const QString text = u'|' + Zahl(betrag, 2) + u'|'; !druck.contains(text))
                    fehlende << text;
            vergleichen(art, fehlende.join(u' '), "");
        }

        // A part of it is given back, with the same percentage.
        const auto gutschrift = Gutschrift_aus_Rechnung(rechnung->id_Vorgang);
        if (vorgabe == 1 || vorgabe == 3) {
            gutschrift->Positionen.entfernen(int(bis(zeilen.size())));
            if (gutschrift->Positionen.isEmpty())
                continue;
            gutschrift->speichern();
            soll = {0, 0, 0, 0};
            for (const Zeile& zeile : Gespeicherte("Rechnung", gutschrift->id_Vorgang))
                soll.Netto += zeile.Betrag();
            soll.Nachlass = vorgabe == 1 ? gerundet(soll.Netto * zahl, 10'000) : 0;
            soll.Brutto = mit_Steuer(soll.Netto - soll.Nachlass);
            vergleichen("given back",
                        buero.rows("Select VK_Preis,Nachlass_netto,VK_brutto from Rechnung where Rechnung_id="
                                   + QString::number(gutschrift->id_Vorgang)),
                        QString("%1|%2|%3/").arg(soll.Netto).arg(soll.Nachlass).arg(soll.Brutto));
            const QString druck = Gedruckt(Beleg::Rechnung, gutschrift->id_Vorgang);
            vergleichen("credit note", druck.contains(u'|' + Zahl(soll.Brutto, 2) + u'|') ? "" : druck, "");
        }
        if (QTest::currentTestFailed())
            return;
    }
}

void GetippteBelegeTest::discountsTakeFromCredits() {
    Vorgangsfenster buero;
    buero.druecken("cmd_f10");
    buero.fenster->Laden_Vorgang(Beleg::Rechnung, 0);
    buero.fenster->Übernahme_kundenadresse(1);
    buero.positionen({"", "-1", "", "Arbeit", "1000"});
    buero.feld<OptionButton>("opt_preis", 2)->click();
    buero.tippen({"59,5"});
    QCOMPARE(buero.text("lbl_BruttoGesamt"), "-1.249,50");
    buero.feld<ComboBox>("Combo2")->chooseText("Gutschrift");
    QCOMPARE(buero.text("lbl_BruttoGesamt"), "-1.130,50");
}

REGISTER_TEST(GetippteBelegeTest)
#include "GetippteBelegeTest.moc"
