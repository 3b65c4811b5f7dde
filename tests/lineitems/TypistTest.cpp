#include "Blattbuero.h"

/// Hundreds of documents, each typed by a clerk in his own way, who does other things in between. In the end
/// they hold what he meant. Thousands more: ERSTES=1000 BIS=9000 ./test lineitems TypistTest
class TypistTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void getsWhatHeMeans();
};

namespace {

const QMap<QString, qint64> Preise{{"AR1M", 13573},  {"AR8EVF", 1858},   {"AR8SF", 3283},
                                   {"MS-WT", 10415}, {"PK-WT60", 44633}, {"WC110", 22968},
                                   {"WT150", 11436}, {"WT155", 12397},   {"WT160", 13646}};

/// What comes of an article that is looked up.
QList<Position> Positionen(const QString& nummer) {
    const auto artikel = [](const char* teil, double menge = 1) {
        return Position{.typ = Postyp::Position, .Nummer = teil, .Menge = menge};
    };
    if (nummer != "PK-WT60")
        return {artikel(qPrintable(nummer))};
    return {{.typ = Postyp::Titel, .Titel = nummer, .Kurztext = "Waschplatz 60 cm komplett"},
            artikel("WT160"),
            artikel("AR1M"),
            artikel("AR8EVF", 2),
            artikel("AR8SF"),
            artikel("MS-WT")};
}

class Typist {
public:
    Typist(Blattbuero& in, quint32 seed) : buero(in), zufall(seed) {
        for (int i = zufall.bounded(1, 8); i > 0; --i) {
            eingeben(ausgedacht());
            dazwischen();
        }
    }
    QString gemeint() const { return text(gemeinte); }
    QString steht() const { return text(QList(positionen().begin(), positionen().end())); }
    QString getan;

private:
    using S = Positionsspalte;
    Blattbuero& buero;
    QRandomGenerator zufall;
    const bool Nummer_zuerst = mal(2);
    const Qt::Key Feldende = mal(2) ? Qt::Key_Tab : Qt::Key_Return,
                  Zeilenende = mal(2) ? Feldende : Qt::Key_Return;
    bool bekannt = false;               // the program has seen how he types a row
    QList<Position> gemeinte;           // articles at their list price have none here
    int stelle = 0;                     // where the next one belongs
    std::optional<Qt::Key> ausgelassen; // after a command, what he types leads on without it
    bool Titel_offen = false;           // after a heading without a second text, only a number does

    bool mal(int unter) { return zufall.bounded(unter) == 0; }
    int eine_von(const auto& liste) { return int(zufall.bounded(liste.size())); }
    cl_EPositionen& positionen() const { return buero.vorgang().Positionen; }
    bool in_neuer_Zeile() const {
        return buero.grid()->currentRow() > 0
               && positionen()[buero.grid()->currentRow() - 1].typ == Postyp::Neu;
    }
    int zeile(int welche) const { // begun rows may stand above it
        int zeile = 0;
        while (zeile < positionen().size())
            if (positionen()[zeile++].typ != Postyp::Neu && welche-- == 0)
                return zeile;
        return 0;
    }
    static QString text(const QList<Position>& positionen) {
        QString text;
        for (const Position& position : positionen)
            if (position.typ != Postyp::Neu)
                text += QString("%1 %2 %3 %4 %5/")
                            .arg(position.Titel)
                            .arg(position.Menge)
                            .arg(position.Nummer, position.Artikel_id == 0 ? position.Kurztext : QString())
                            .arg(position.VK == 0 ? Preise.value(position.Nummer) : position.VK);
        return text;
    }

    void taste(Qt::Key key) {
        nachholen();
        getan += '<' + QKeySequence(key).toString() + "> ";
        Blattbuero::taste(key);
    }
    void nachholen() {
        if (const auto key = std::exchange(ausgelassen, {}))
            taste(*key);
    }
    void schreiben(const QString& text) {
        if (!text.isEmpty())
            ausgelassen.reset();
        getan += text;
        for (const QChar zeichen : text)
            QTest::sendKeyEvent(QTest::Click, QApplication::focusWidget(), Qt::Key_unknown, zeichen, {});
    }
    void tippen(const QString& text, Qt::Key danach) {
        if (bekannt && !text.isEmpty() && mal(20)) { // that was wrong
            schreiben("7");
            taste(Qt::Key_Escape);
        }
        schreiben(text);
        if (!text.isEmpty() && mal(10)) {
            speichern();
            if (bekannt && mal(2)) {
                ausgelassen = danach;
                return;
            }
        }
        taste(danach);
    }
    /// The last field of a row or of a correction. A click below all rows leads to the next one, too.
    void abschliessen(const QString& text, Qt::Key danach) {
        const QPoint unten(100, buero.grid()->viewport()->height() - 5);
        const bool am_Ende = stelle == gemeinte.size() && buero.grid()->rowCount() <= stelle + 1;
        const bool frei = buero.grid()->rowAt(unten / 2) < 0;
        if (text.isEmpty() || !bekannt || !am_Ende || !frei || !mal(5))
            return tippen(text, danach);
        schreiben(text);
        getan += "(unten) ";
        QTest::mouseClick(buero.grid()->viewport(), Qt::LeftButton, {}, unten);
    }
    void klicken(int zeile, S spalte) {
        getan += QString("(%1,%2) ").arg(zeile).arg(int(spalte));
        const QModelIndex zelle = buero.grid()->model()->index(zeile - 1, int(spalte));
        buero.grid()->scrollTo(zelle);
        QTest::mouseClick(buero.grid()->viewport(), Qt::LeftButton, {},
                          buero.grid()->visualRect(zelle).center());
    }
    void speichern() {
        getan += "<Speichern> ";
        QVERIFY(buero.grid()->settle());
        buero.vorgang().id_Kunde = 1;
        QVERIFY(buero.vorgang().speichern());
        buero.stand.setGeaendert(false);
    }

    Position ausgedacht() {
        if (mal(8))
            return {.typ = Postyp::Titel, .Titel = "BAD", .Kurztext = mal(2) ? "" : "Bad im Keller"};
        Position position{.typ = Postyp::Position, .Nummer = Preise.keys()[eine_von(Preise)], .Menge = 1};
        if (mal(5)) {
            position.Nummer = mal(2) ? "" : "XY";
            position.Kurztext = "Anfahrt";
            position.VK = zufall.bounded(10, 100) * 100;
        }
        if (!mal(3))
            position.Menge = mal(8) ? -3 : zufall.bounded(10);
        return position;
    }
    QString Menge(double menge) { return menge == 1 && !mal(3) ? QString() : QString::number(menge); }

    /// Field by field, with a correction elsewhere now and then.
    void eingeben(const Position& position) {
        const bool titel = position.typ == Postyp::Titel;
        const QString menge = Menge(position.Menge);
        QStringList worte = titel           ? QStringList{position.Titel}
                            : Nummer_zuerst ? QStringList{position.Nummer, menge}
                                            : QStringList{menge, position.Nummer};
        const bool folgt_Text = position.Nummer != (Nummer_zuerst ? "XY" : "");
        if (!titel && menge.isEmpty() && folgt_Text && bekannt && !gemeinte.isEmpty() && mal(3))
            worte.removeAt(Nummer_zuerst ? 1 : 0); // he passes it by typing that
        if (!position.Kurztext.isEmpty())
            worte << position.Kurztext;
        if (position.VK != 0)
            worte << QString::number(position.VK / 100);

        if (titel || worte[0].isEmpty() || (std::exchange(Titel_offen, false) && !text::isNumber(worte[0])))
            nachholen();
        if (!in_neuer_Zeile() && (titel || worte[0].isEmpty()))
            taste(Qt::Key_Insert);
        if (titel)
            klicken(buero.grid()->currentRow(), S::Titel);
        else if (Nummer_zuerst && !bekannt && in_neuer_Zeile())
            klicken(buero.grid()->currentRow(), S::Nummer);
        const bool ohne_Text = titel && position.Kurztext.isEmpty();
        for (const QString& wort : worte) {
            if (&wort != &worte[0] && in_neuer_Zeile() && mal(10))
                korrigieren();
            if (&wort == &worte.last() && !ohne_Text)
                abschliessen(wort, Zeilenende);
            else
                tippen(wort, Feldende);
        }
        bekannt |= !titel;
        gemeinte.insert(stelle++, position);
        Titel_offen = ohne_Text;
        if (ohne_Text) {
            nachholen();
            ausgelassen = Zeilenende;
        }
    }

    bool korrigieren() {
        if (gemeinte.isEmpty())
            return false;
        const int welche = eine_von(gemeinte), zahl = zufall.bounded(2, 99);
        Position& position = gemeinte[welche];
        if (position.typ == Postyp::Titel)
            return false;
        const S spalte = std::array{S::Menge, S::Nummer, S::VK_Preis}[zufall.bounded(3)];
        const Qt::Key fertig = bekannt ? Zeilenende : Qt::Key_Return;
        const bool auch_Nummer = spalte == S::Menge && Zeilenende == Qt::Key_Return && mal(2)
                                 && zeile(welche) != buero.grid()->currentRow();
        if (!Titel_offen && mal(2)) // nor does he need it before a click
            ausgelassen.reset();
        nachholen();
        klicken(zeile(welche), spalte);
        if (mal(5))
            taste(Qt::Key_F2);
        if (auch_Nummer) {
            schreiben(QString::number(zahl));
            taste(Qt::Key_Tab);
        } else if (spalte != S::Nummer) {
            abschliessen(QString::number(zahl), fertig);
        }
        if (spalte == S::Menge)
            position.Menge = zahl;
        if (spalte == S::VK_Preis)
            position.VK = zahl * 100;
        if (spalte == S::Nummer || auch_Nummer) {
            position = {
                .typ = position.typ, .Nummer = Preise.keys()[eine_von(Preise)], .Menge = position.Menge};
            abschliessen(position.Nummer, fertig);
        }
        return true;
    }
    void aufnehmen(int wie_viele) {
        double menge = 1;
        const bool vorher = !Nummer_zuerst && in_neuer_Zeile() && mal(2);
        if (wie_viele == 1 && vorher)
            tippen(QString::number(menge = zufall.bounded(2, 10)), Feldende);
        QList<qint64> ids;
        const int erste = stelle;
        for (int i = 0; i < wie_viele; ++i) {
            const QString nummer = Preise.keys()[eine_von(Preise)];
            getan += "<" + nummer + "> ";
            ids << buero.number("Select Artikel_id from Artikel where Matchcode='" + nummer + "'");
            for (Position position : Positionen(nummer)) {
                position.Menge *= menge;
                gemeinte.insert(stelle++, position);
            }
        }
        buero.positionen->Artikel_aufnehmen(ids);
        if (wie_viele > 1 || stelle > erste + 1 || vorher || (!Nummer_zuerst && mal(4) && korrigieren()))
            return;
        tippen(Menge(gemeinte[erste].Menge = zufall.bounded(10)), Zeilenende);
    }
    void dazwischen() {
        const int was = zufall.bounded(16);
        if (was > 1 && was < 11)
            nachholen();
        if (was == 0) {
            speichern();
        } else if (was == 1) {
            korrigieren();
        } else if (was < 4) {
            aufnehmen(was - 1);
        } else if (was == 4) { // looks round
            const int weit = in_neuer_Zeile() ? buero.grid()->currentRow() - 1 : 0;
            for (int i = 0; i < 2 * weit; ++i)
                taste(i < weit ? Qt::Key_Up : Qt::Key_Down);
        } else if (was == 5) { // first of all
            getan += "<Kopf> ";
            Q_EMIT buero.grid()->cellClicked(0, int(S::Menge));
            stelle = 0;
            eingeben(ausgedacht());
        } else if (gemeinte.isEmpty()) {
            return;
        } else if (was == 6) { // tomorrow
            speichern();
            getan += "<Öffnen> ";
            buero.neu(Beleg::Angebot, buero.vorgang().id_Vorgang);
            stelle = int(gemeinte.size());
        } else if (was == 7) { // another one in its place
            stelle = mal(2) ? int(gemeinte.size()) - 1 : eine_von(gemeinte);
            klicken(zeile(stelle), S(zufall.bounded(int(S::Pos), int(S::Rabtyp))));
            taste(Qt::Key_Delete);
            gemeinte.removeAt(stelle);
            eingeben(ausgedacht());
        } else if (was == 8) { // one was forgotten
            stelle = eine_von(gemeinte);
            klicken(zeile(stelle++), S::Kurztext);
            taste(Qt::Key_Insert);
            eingeben(ausgedacht());
        } else if (!in_neuer_Zeile()) {
            return;
        } else if (was == 9) { // what was it?
            klicken(zeile(eine_von(gemeinte)), S(zufall.bounded(int(S::Pos), int(S::Rabtyp))));
            if (buero.stand.geaendert() && mal(2)) // else nothing offers it
                speichern();
            else
                taste(Qt::Key_F4);
            ausgelassen = Qt::Key_Return;
        } else if (was == 10) {
            einfuegen(eine_von(gemeinte), eine_von(gemeinte));
        }
    }
    /// The same once more, or in another place.
    void einfuegen(int von, int unter) {
        const bool verschieben = von != unter && mal(2);
        const S spalte = S(zufall.bounded(int(S::Pos), int(S::Rabtyp)));
        const char* befehl = verschieben ? "Ausschneiden" : "Kopieren";
        getan += QString("<%1 %2 unter %3> ").arg(befehl).arg(von + 1).arg(unter + 1);
        buero.waehlen(befehl, zeile(von), int(spalte));
        buero.waehlen("Einfügen", zeile(unter), int(spalte));
        Position position = gemeinte[von];
        if (verschieben) {
            gemeinte.removeAt(von);
            stelle -= von < stelle;
            unter -= von < unter;
        }
        stelle += unter < stelle;
        ausgelassen = Qt::Key_Return;
        if (!verschieben && position.typ != Postyp::Titel) {
            position.Menge = zufall.bounded(2, 99);
            tippen(QString::number(position.Menge), bekannt ? Zeilenende : Qt::Key_Return);
        }
        gemeinte.insert(unter + 1, position);
    }
};

} // namespace

void TypistTest::getsWhatHeMeans() {
    Blattbuero buero;
    const int erstes = qEnvironmentVariableIntValue("ERSTES");
    for (int dokument = erstes; dokument < qMax(300, qEnvironmentVariableIntValue("BIS")); ++dokument) {
        delete buero.positionen; // each one starts the program
        buero.positionen = new Positionsblatt(buero.stand);
        static_cast<QBoxLayout*>(buero.fenster.layout())->insertWidget(0, buero.positionen);
        buero.neu(Beleg::Angebot);
        QCoreApplication::processEvents();
        buero.grid()->setFocus();
        const Typist typist(buero, quint32(dokument));
        if (typist.steht() != typist.gemeint())
            QFAIL(qPrintable(
                QString("%1: %2\n  meant %3\n  holds %4\n  said  %5")
                    .arg(dokument)
                    .arg(typist.getan, typist.gemeint(), typist.steht(), buero.dialogs.asked().join(u' '))));
    }
}

REGISTER_TEST(TypistTest)
#include "TypistTest.moc"
