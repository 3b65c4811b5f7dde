#include "journals/FRM_EditZahlungseingang.h"

#include "database/Lesen.h"
#include "database/OffenePosten.h"
#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Format.h"
#include "shell/Betrag.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"
#include "shell/cVorgangsnummer.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QStandardItemModel>

constexpr int Breite_Zahl = 100;
constexpr char Skonto[] = "Skont"; ///< begins the names of accounts where no money comes

namespace {
/// Typed letters find "01600 - Kasse", too.
class Kontenliste : public QStandardItemModel {
public:
    using QStandardItemModel::QStandardItemModel;
    QModelIndexList match(const QModelIndex& start, int role, const QVariant& value, int hits,
                          Qt::MatchFlags flags) const override {
        const QString typed = value.toString();
        QModelIndexList found = QStandardItemModel::match(start, role, typed, hits, flags);
        if (found.isEmpty())
            found = QStandardItemModel::match(start, role, " - " + typed, hits,
                                              Qt::MatchContains | Qt::MatchWrap);
        if (found.isEmpty()) // the whole number, as the tree shows it
            found =
                QStandardItemModel::match(start, role, typed.rightJustified(5, u'0') + " - ", hits, flags);
        return found;
    }
};
} // namespace

FRM_EditZahlungseingang::FRM_EditZahlungseingang(QWidget* parent) : QWidget(parent) {
    aufbauen();
    unberuehrt_ = Eingaben();
    on(Cmd_SpeichernZE, &QPushButton::clicked, this, &FRM_EditZahlungseingang::Speichern);
    for (const TextBox* box : QList<TextBox*>{tx_Zahlnummer, Tx_ZahlRNummer, Tx_zahlbetrag, Tx_Zahlbemerkung})
        on(box, &TextBox::edited, Datum_Beleg, [this] { Datum_Beleg->holdToday(); });
    on(Cb_konto, &ComboBox::chosen, this, [this] { Konto_hinweisen(false); });
    on(Tx_zahlbetrag, &TextBox::edited, this, [this] { Vorschlag_.reset(); });
    on(Tx_ZahlRNummer, &TextBox::left, this, &FRM_EditZahlungseingang::Rechnung_zeigen);
    on(Tx_ZahlRNummer, &TextBox::edited, this, [this] {
        Lb_Rechnung->setText("..."); // until the number is complete
        if (Vorschlag_)
            Tx_zahlbetrag->setStored(Tx_ZahlRNummer->stored() == Vorschlag_->Nummer ? Vorschlag_->Betrag : 0);
    });
}

void FRM_EditZahlungseingang::aufbauen() {
    setObjectName("Frm_EditZahlungseingang");
    Cb_konto = named(new ComboBox, "Cb_konto");
    Cb_konto->setModel(new Kontenliste(Cb_konto));
    Cb_konto->setToolTip("Weitere legen Sie unter „Einstellungen“, „Kriterien und allg. Daten“, „Konten“ an");
    Datum_Beleg = named(new DateBox, "Datum_Beleg");
    Tx_Zahlbemerkung = named(new TextBox, "Tx_Zahlbemerkung");
    Tx_Zahlbemerkung->setTypingLimit(Textlaenge("Zahlungen", "Bemerkung"));
    Lbid_Zahlungseingang = named(new Label, "Lbid_Zahlungseingang");
    Cmd_SpeichernZE = named(new QPushButton("Speichern"), "Cmd_SpeichernZE");
    const auto zahl = [](const char* name, const NumberForm& form, int zeichen) {
        auto* feld = named(new NumberBox, name);
        feld->setForm(form);
        feld->setEmptyIsZero();
        feld->setTypingLimit(zeichen);
        feld->setMinimumWidth(Breite_Zahl);
        return feld;
    };
    tx_Zahlnummer = zahl("tx_Zahlnummer", {"0"}, 9);
    Tx_ZahlRNummer = zahl("Tx_ZahlRNummer", {Nummer_Rechnung.Formatstring_Nummer()}, 9);
    Tx_zahlbetrag = zahl("Tx_zahlbetrag", {"#,##0.00", 100}, 16);

    auto* felder = new QGridLayout(this);
    look::space(felder);
    const auto feld = [&](int zeile, int spalte, const char* text, QWidget* box, int breite = 1) {
        felder->addWidget(new Label(text), zeile, spalte);
        felder->addWidget(box, zeile, spalte + 1, 1, breite);
    };
    QFont fett = font();
    fett.setBold(true);
    auto* titel = new Label("Zahlung");
    titel->setFont(fett);
    auto* kopf = new QHBoxLayout;
    kopf->addWidget(titel);
    kopf->addWidget(Lb_Skonto = hintLabel("Skonto: zweite Zahlung, eigenes Konto"));
    kopf->addWidget(Lb_noch_Skonto = named(new Label("Das Konto ist noch „Skonto“"), "Lb_noch_Skonto"));
    Lb_noch_Skonto->setStyleSheet("color: " + QColor(look::warning).name());
    kopf->addStretch();
    felder->addLayout(kopf, 0, 0, 1, 4);
    feld(1, 0, "Konto:", Cb_konto, 3);
    feld(2, 0, "Bel.- Nr:", tx_Zahlnummer);
    feld(2, 2, "Z.-Dat.:", Datum_Beleg);
    feld(3, 0, "Re.- Nr:", Tx_ZahlRNummer);
    feld(3, 2, "Betrag:", Tx_zahlbetrag);
    felder->addWidget(Lb_Rechnung = named(hintLabel(), "Lb_Rechnung"), 4, 1, 1, 3);
    Lb_Rechnung->setShortens(true);
    Lb_Rechnung->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // a long name moves nothing
    feld(5, 0, "Bemerk.:", Tx_Zahlbemerkung, 3);
    felder->addWidget(Lbid_Zahlungseingang, 6, 0, 1, 2);
    felder->addWidget(Cmd_SpeichernZE, 6, 2, 1, 2, Qt::AlignRight);
    setFocusProxy(tx_Zahlnummer);
}

bool FRM_EditZahlungseingang::event(QEvent* event) {
    if ((event->type() == QEvent::ShortcutOverride || event->type() == QEvent::KeyPress)
        && static_cast<QKeyEvent*>(event)->matches(QKeySequence::Save)) {
        event->accept();
        if (event->type() == QEvent::KeyPress && !isRepeated(static_cast<QKeyEvent*>(event))
            && settleBefore(this))
            Cmd_SpeichernZE->click();
        return true;
    }
    return QWidget::event(event);
}

/// Who has just entered a discount may go on with what the bank received.
void FRM_EditZahlungseingang::Konto_hinweisen(bool noch_Skonto) {
    Lb_Skonto->setVisible(!noch_Skonto);
    Lb_noch_Skonto->setVisible(noch_Skonto);
}

/// A mistyped number is mostly that of somebody else's invoice.
void FRM_EditZahlungseingang::Rechnung_zeigen() {
    const qint64 nummer = Tx_ZahlRNummer->stored();
    const auto ziel = nummer == 0 ? std::nullopt : Rechnung_zur_Zahlung(nummer);
    QString text = nummer == 0 ? "ohne Rechnung" : "nicht gefunden";
    if (ziel) {
        Recordset rechnung(
            oDatenbank->cn,
            "Select A.Suchname,R.Datum_Storno," + SQL_offen("R")
                + " from Rechnung as R left join Adressen as A on A.Adressen_id=R.Adressen_id "
                  "where R.Rechnung_id="
                + SQL_Zahl(ziel->Schlussrechnung_id != 0 ? ziel->Schlussrechnung_id : ziel->Rechnung_id));
        if (rechnung.next())
            text = (rechnung[1].isNull() ? "offen " : "storniert, offen ")
                   + Betragstext(rechnung[2].wholeOr(0)) + ": " + rechnung[0].text();
    }
    Lb_Rechnung->setText(text);
}

void FRM_EditZahlungseingang::beginnen(const std::optional<Zahlung>& vorher) {
    vorher_ = vorher;
    Konto_hinweisen(false);
    ersetzt_ = false;
    Vorschlag_.reset();
    abschluss_ = {};
    Lbid_Zahlungseingang->setText(vorher ? "Korrektur" : "<neu>");
}

void FRM_EditZahlungseingang::Laden_Konten(const QString& konto) {
    Cb_konto->clear();
    for (Recordset zeile(oDatenbank->cn, "Select Konto,Kontoname from Konto order by Konto"); zeile.next();) {
        const QString nummer = text::format(zeile[0], u"00000");
        Cb_konto->add(nummer + " - " + zeile[1].text(), nummer);
    }
    // A payment is not moved to another account because its own was deleted.
    Cb_konto->setCurrentIndex(qMax(vorher_ ? -1 : 0, Cb_konto->findData(konto)));
}

void FRM_EditZahlungseingang::Neu(qint64 Rechnung_id, const QString& Konto) {
    Recordset rechnung(oDatenbank->cn,
                       "Select Nummer," + SQL_offen("Rechnung")
                           + " as offen from Rechnung where Rechnung_id=" + SQL_Zahl(Rechnung_id));
    beginnen({});
    if (rechnung.next())
        Vorschlag_ = {.Nummer = rechnung[0].wholeOr(0), .Betrag = rechnung[1].wholeOr(0)};
    if (letztes_Konto_.isEmpty())
        letztes_Konto_ =
            Texte_lesen(oDatenbank->cn,
                        "Select Konto from Zahlungen where Zahlungen_id>(Select max(Zahlungen_id) from "
                        "Zahlungen)-10 and Konto in (Select right('00000'+Konto,5) from Konto where "
                        "Kontoname is Null or Kontoname not like "
                            + SQL_Text(QString(Skonto) + "%")
                            + ") group by Konto order by count(*) desc,max(Zahlungen_id) desc")
                .value(0);
    Laden_Konten(Konto.isEmpty() ? letztes_Konto_ : Konto);
    Datum_Beleg->setToday();
    tx_Zahlnummer->setNumber(0);
    Tx_ZahlRNummer->setStored(Vorschlag_ ? Vorschlag_->Nummer : 0);
    Tx_zahlbetrag->setStored(Vorschlag_ ? Vorschlag_->Betrag : 0);
    Tx_Zahlbemerkung->clear();
    unberuehrt_ = Eingaben();
    Rechnung_zeigen();
}

static qint64 Nummer_der_Rechnung(qint64 Rechnung_id) {
    Recordset rechnung(oDatenbank->cn,
                       "Select Nummer from Rechnung where Rechnung_id=" + SQL_Zahl(Rechnung_id));
    return rechnung.next() ? rechnung[0].wholeOr(0) : 0;
}

void FRM_EditZahlungseingang::Aendern(qint64 Zahlungen_id) {
    beginnen(Zahlung_lesen(Zahlungen_id));
    Laden_Konten(vorher_->Konto);
    tx_Zahlnummer->setStored(vorher_->Nummer);
    if (vorher_->Datum.isValid())
        Datum_Beleg->setValue(vorher_->Datum);
    else
        Datum_Beleg->setToday();
    Tx_ZahlRNummer->setStored(Nummer_der_Rechnung(vorher_->Rechnung_id));
    Tx_zahlbetrag->setStored(vorher_->Betrag);
    Tx_Zahlbemerkung->setText(vorher_->Bemerkung);
    unberuehrt_ = Eingaben();
    Rechnung_zeigen();
}

QStringList FRM_EditZahlungseingang::Eingaben() const {
    QStringList werte{Cb_konto->currentText(), Tx_Zahlbemerkung->text(),
                      Datum_Beleg->isToday() || Datum_Beleg->isHeld()
                          ? QString()
                          : Datum_Beleg->value().toString(Qt::ISODate)};
    for (const NumberBox* box : {tx_Zahlnummer, Tx_ZahlRNummer, Tx_zahlbetrag})
        werte << QString::number(box->stored()); // its text changes its form when the box is left
    return werte;
}

bool FRM_EditZahlungseingang::aufgeben() {
    if (getippt()
        && !askToDiscard("Die Zahlung wurde noch nicht gespeichert!\rKönnen die Angaben verworfen werden ?"))
        return false;
    unberuehrt_ = Eingaben();
    return true;
}

bool FRM_EditZahlungseingang::vergessen(const QList<qint64>& geloeschte) {
    const bool diese = vorher_ && geloeschte.contains(vorher_->id);
    if (diese)
        Neu();
    return diese;
}

/// Another amount, day, invoice or receipt corrects a payment; two of these are rather those of the next one,
/// typed over it, be it the next rate or its cash discount.
bool FRM_EditZahlungseingang::Ersetzen_klaeren() {
    const qint64 betrag = Tx_zahlbetrag->stored();
    if (!vorher_ || ersetzt_ || betrag == 0
        || int(betrag != vorher_->Betrag) + int(Datum_Beleg->value().date() != vorher_->Datum.date())
                   + int(Tx_ZahlRNummer->stored() != Nummer_der_Rechnung(vorher_->Rechnung_id))
                   + int(Cb_konto->key().toString() != vorher_->Konto
                         || tx_Zahlnummer->stored() != vorher_->Nummer)
               < 2)
        return true;
    const Answer antwort = Dialogs::current().message(
        {.text = "Die " + Zahlungszeile(*vorher_)
                 + " wird hiermit ersetzt und ist dann nicht mehr gebucht.\rWar sie falsch eingegeben ?\r\r"
                   "Bei „Nein“ bleibt sie, und die neue wird zusätzlich gebucht.",
         .buttons = Message::YesNoCancel,
         .preset = Answer::Cancel});
    if (antwort == Answer::No)
        beginnen({});
    ersetzt_ = antwort == Answer::Yes;
    return antwort != Answer::Cancel;
}

std::optional<qint64> FRM_EditZahlungseingang::Rechnung_waehlen() {
    const qint64 nummer = Tx_ZahlRNummer->stored();
    if (nummer == 0)
        return 0;
    const auto ziel = Rechnung_zur_Zahlung(nummer);
    if (!ziel) {
        say("Rechnungsnummer " + Tx_ZahlRNummer->text() + " nicht gefunden!");
        backTo(Tx_ZahlRNummer);
        return {};
    }
    if (ziel->Schlussrechnung_id == 0)
        return ziel->Rechnung_id;
    switch (Dialogs::current().message({.text = QString("Für die %1 %2 existiert eine Schlussrechnung %3.\r\n"
                                                        "Zahlungseingang auf Schlussrechnung umbuchen?")
                                                    .arg(ziel->Vorgangsart)
                                                    .arg(ziel->Nummer)
                                                    .arg(ziel->Schlussrechnung_nummer),
                                        .buttons = Message::YesNoCancel,
                                        .preset = Answer::Yes,
                                        .title = "Zahlungseingang umbuchen?"})) {
    case Answer::Yes:
        return ziel->Schlussrechnung_id;
    case Answer::No:
        return ziel->Rechnung_id;
    default:
        return {};
    }
}

void FRM_EditZahlungseingang::Speichern() {
    if (!Datum_Beleg->settle())
        return;
    if (Cb_konto->currentIndex() < 0) {
        say("Bitte ein Konto angeben!");
        return backTo(Cb_konto);
    }
    if (!Ersetzen_klaeren())
        return;
    const std::optional<qint64> rechnung = Rechnung_waehlen();
    if (!rechnung)
        return;
    if (!vorher_ && Tx_zahlbetrag->stored() == 0) {
        say("Bitte einen Betrag angeben!");
        return backTo(Tx_zahlbetrag);
    }
    const BusyPointer beschaeftigt;
    const Zahlung zahlung{.id = vorher_ ? vorher_->id : 0,
                          .Nummer = int(tx_Zahlnummer->stored()),
                          .Konto = Cb_konto->key().toString(),
                          .Rechnung_id = *rechnung,
                          .Datum = Datum_Beleg->value(),
                          .Betrag = Tx_zahlbetrag->stored(),
                          .Bemerkung = Tx_Zahlbemerkung->text()};
    const auto berichtigen = [this](const Eingabefehler& fehler) {
        backTo(fehler.Spalte == "Betrag" ? Tx_zahlbetrag : Tx_ZahlRNummer);
    };
    qint64 id = 0;
    try {
        id = Zahlung_speichern(zahlung, vorher_, abschluss_, false);
    } catch (const Fragliche_Zahlung& fragliche) {
        if (!ask(fragliche.text()
                 + (vorher_ ? "\rSoll die Änderung trotzdem gespeichert werden ?"
                            : "\rSoll die neue Zahlung trotzdem gebucht werden ?")))
            return berichtigen(fragliche);
        id = Zahlung_speichern(zahlung, vorher_, abschluss_, true);
    } catch (const Eingabefehler& fehler) {
        say(fehler.text());
        return berichtigen(fehler);
    }
    if (!vorher_) { // the next line of the statement
        const bool war_Skonto =
            Cb_konto->currentText().contains(QString(" - ") + Skonto, Qt::CaseInsensitive);
        if (!war_Skonto)
            letztes_Konto_ = zahlung.Konto;
        Konto_hinweisen(war_Skonto);
        Vorschlag_.reset();
        Tx_ZahlRNummer->setNumber(0);
        Tx_zahlbetrag->setNumber(0);
        Tx_Zahlbemerkung->clear();
        Datum_Beleg->releaseToday();
        Tx_ZahlRNummer->setFocus(Qt::TabFocusReason);
    }
    Rechnung_zeigen();
    unberuehrt_ = Eingaben();
    Q_EMIT gespeichert(vorher_ ? 0 : id);
}
