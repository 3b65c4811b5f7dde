#include "Blattbuero.h"

/// Hundreds of documents, each typed by a clerk in his own way, who does other things in between. In the end
/// they hold what he meant. Thousands more: ERSTES=1000 BIS=9000 ./test lineitems TypistTest
class TypistTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void getsWhatHeMeans();
};

namespace {

const QMap<QString, qint64> Preise{{"WC110", 22968}, {"WT150", 11436}, {"WT155", 12397}, {"WT160", 13646}};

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
    bool hat_begonnen = false;
    QList<Position> gemeinte; // articles at their list price have none here
    int stelle = 0;           // where the next one belongs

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
        getan += '<' + QKeySequence(key).toString() + "> ";
        Blattbuero::taste(key);
    }
    void tippen(const QString& text, bool mitTab = true) {
        getan += text;
        for (const QChar zeichen : text)
            QTest::sendKeyEvent(QTest::Click, QApplication::focusWidget(), Qt::Key_unknown, zeichen, {});
        if (!text.isEmpty() && mal(10))
            speichern();
        taste(mitTab && mal(3) ? Qt::Key_Tab : Qt::Key_Return);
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
    }

    Position ausgedacht() {
        if (mal(8))
            return {.typ = Postyp::Titel, .Titel = "BAD", .Kurztext = "Bad im Keller"};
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
    void Menge(double menge) {
        if (menge != 1 || mal(3))
            return tippen(QString::number(menge));
        if (!in_neuer_Zeile() && !Nummer_zuerst)
            taste(Qt::Key_Return);
        tippen({});
    }
    void eingeben(const Position& position) {
        if (position.typ == Postyp::Titel) {
            if (!in_neuer_Zeile())
                taste(Qt::Key_Insert);
            klicken(buero.grid()->currentRow(), S::Titel);
            tippen(position.Titel);
        } else if (!Nummer_zuerst) {
            Menge(position.Menge);
            if (mal(10))
                korrigieren();
        } else {
            if (position.Nummer.isEmpty() && !in_neuer_Zeile())
                taste(Qt::Key_Insert);
            if (!std::exchange(hat_begonnen, true) && in_neuer_Zeile())
                klicken(buero.grid()->currentRow(), S::Nummer);
        }
        if (position.typ != Postyp::Titel)
            tippen(Preise.contains(position.Nummer) && mal(2) ? position.Nummer.toLower() : position.Nummer);
        if (position.typ != Postyp::Titel && Nummer_zuerst)
            Menge(position.Menge);
        if (!position.Kurztext.isEmpty())
            tippen(position.Kurztext);
        if (position.VK != 0)
            tippen(QString::number(position.VK / 100));
        gemeinte.insert(stelle++, position);
    }

    bool korrigieren() {
        if (gemeinte.isEmpty())
            return false;
        const int welche = eine_von(gemeinte), zahl = zufall.bounded(2, 99);
        if (gemeinte[welche].typ == Postyp::Titel)
            return false;
        const bool preis = mal(2);
        klicken(zeile(welche), preis ? S::VK_Preis : S::Menge);
        tippen(QString::number(zahl), preis); // behind which nothing can be changed
        if (preis)
            gemeinte[welche].VK = zahl * 100;
        else
            gemeinte[welche].Menge = zahl;
        return true;
    }
    void aufnehmen(int wie_viele) {
        QList<qint64> ids;
        double menge = 1;
        const bool vorher = !Nummer_zuerst && in_neuer_Zeile() && mal(2);
        if (wie_viele == 1 && vorher)
            tippen(QString::number(menge = zufall.bounded(2, 10)));
        for (int i = 0; i < wie_viele; ++i) {
            const QString nummer = Preise.keys()[eine_von(Preise)];
            ids << buero.number("Select Artikel_id from Artikel where Matchcode='" + nummer + "'");
            gemeinte.insert(stelle++, {.typ = Postyp::Position, .Nummer = nummer, .Menge = menge});
            getan += "<" + nummer + "> ";
        }
        buero.positionen->Artikel_aufnehmen(ids);
        if (wie_viele == 1 && !vorher && !Nummer_zuerst && mal(4) && korrigieren())
            return;
        if (wie_viele == 1 && !vorher) {
            gemeinte[stelle - 1].Menge = menge = zufall.bounded(10);
            tippen(menge == 1 ? "" : QString::number(menge));
        }
    }
    void dazwischen() {
        const int was = zufall.bounded(16);
        if (was == 0) {
            speichern();
        } else if (was == 1) {
            korrigieren();
        } else if (was < 4) {
            aufnehmen(was - 1);
        } else if (was == 4) { // looks round
            const int weit = buero.grid()->currentRow() - 1;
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
        }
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
