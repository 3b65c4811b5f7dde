#include "journals/Journalfilter.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Dates.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QBoxLayout>
#include <QRegularExpression>
#include <QStackedWidget>
#include <QStyleOptionGroupBox>
#include <QTimer>

Journalfilter::Journalfilter(QWidget* parent) : QGroupBox(parent) {
    aufbauen();
    on(cb_Jahr, &ComboBox::chosen, this, [this] {
        if (cb_Stand->currentIndex() > 0)
            Jahr_vorher_ = cb_Jahr->currentText();
        Stand_vergessen();
        Zeitraum_setzen();
        Q_EMIT geaendert();
    });
    on(chk_zeitraum, &CheckBox::toggled, this, [this](bool frei) {
        wann_->setCurrentIndex(frei);
        Zeitraum_setzen();
        Q_EMIT geaendert();
    });
    on(chk_zeitraum, &CheckBox::clicked, this, &Journalfilter::Stand_vergessen);
    on(cb_Stand, &ComboBox::chosen, this, [this] {
        Stand_gewaehlt_ = true;
        Jahre_folgen();
        Q_EMIT geaendert();
    });
    for (const DateBox* tag : Tage) {
        on(tag, &DateBox::changed, this, &Journalfilter::geaendert);
        on(tag, &DateBox::dateChanged, this, &Journalfilter::Stand_vergessen);
    }
    on(tx_SucheKunde, &TextBox::changed, this, [this] {
        if (const QString text = tx_SucheKunde->text().trimmed(); text != "*" && !text.isEmpty())
            Chk_alle_Kunden->setChecked(false);
    });
    // Marked by a click, too: a name replaces the "*" that stands there.
    on(tx_SucheKunde, &TextBox::reached, this,
       [this] { QTimer::singleShot(0, tx_SucheKunde, &QLineEdit::selectAll); });
    on(tx_SucheKunde, &TextBox::left, this, &Journalfilter::Kunde_gewaehlt);
    on(tx_SucheKunde, &TextBox::entered, this, &Journalfilter::Kunde_gewaehlt);
    on(Chk_alle_Kunden, &CheckBox::toggled, this, [this](bool alle) {
        if (alle) {
            tx_SucheKunde->setText("*");
            Kunde_gewaehlt();
        }
    });
}

void Journalfilter::aufbauen() {
    setObjectName("FRM_Filter");
    chk_zeitraum = named(new CheckBox("Zeitraum"), "chk_zeitraum");
    cb_Jahr = named(new ComboBox, "Combo4");
    tx_SucheKunde = named(new TextBox, "tx_SucheKunde");
    tx_SucheKunde->setText(gesucht_);
    tx_SucheKunde->setMaximumWidth(220);
    Chk_alle_Kunden = named(new CheckBox("alle"), "Chk_alle_Kunden");
    Chk_alle_Kunden->setChecked(true);
    lb_Stand = new Label("Stand:");
    cb_Stand = named(new ComboBox, "cb_Stand");
    lb_Ausnahmen = hintLabel();
    lb_Ausnahmen->setParent(this);

    auto* jahr = named(new QWidget, "pic_geschäftsjahr");
    auto* Jahreszeile = new QHBoxLayout(jahr);
    look::space(Jahreszeile, false);
    Jahreszeile->addWidget(named(new Label("Geschäftsjahr:"), "Label7"));
    Jahreszeile->addWidget(cb_Jahr);
    Jahreszeile->addStretch();
    auto* tage = new QWidget;
    auto* Tageszeile = new QHBoxLayout(tage);
    look::space(Tageszeile, false);
    for (const int i : {0, 1}) {
        Tage[i] = named(new DateBox, "DTPicker1", i);
        Tageszeile->addWidget(new Label(i == 0 ? "von:" : "bis:"));
        Tageszeile->addWidget(Tage[i]);
    }
    Tage[0]->setBefore(Tage[1]);
    Tageszeile->addStretch();
    wann_ = new QStackedWidget;
    wann_->addWidget(jahr);
    wann_->addWidget(tage);
    wann_->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);

    auto* zeile = new QHBoxLayout(this);
    look::space(zeile);
    zeile->addWidget(chk_zeitraum);
    zeile->addWidget(wann_);
    zeile->addSpacing(look::margin);
    zeile->addWidget(new Label("Kunden:"));
    zeile->addWidget(tx_SucheKunde);
    zeile->addWidget(Chk_alle_Kunden);
    zeile->addSpacing(look::margin);
    zeile->addWidget(lb_Stand);
    zeile->addWidget(cb_Stand);
    zeile->addStretch();
}

static int dieses_Jahr() {
    return text::today().date().year();
}

bool Journalfilter::veraltet() const {
    return geladen_ != text::today().date();
}

/// "alle", a span of years, this year and every other one with documents. Over the turn of the year the span
/// goes on; another choice stays.
void Journalfilter::Laden_Jahre() {
    geladen_ = text::today().date();
    const QString& wunsch = einstellungen.Filterjahr;
    const auto vierstellig = [](int jahr) { return QString::number(jahr).rightJustified(4, u'0'); };
    QString spanne = vierstellig(dieses_Jahr() - 1) + u'-' + vierstellig(dieses_Jahr());
    static const QRegularExpression jahre("^(\\d{4})-(\\d{4})$");
    if (const auto passend = jahre.match(wunsch);
        passend.hasMatch() && passend.captured(1) < passend.captured(2))
        spanne = wunsch;
    QStringList einzelne{vierstellig(dieses_Jahr())};
    try {
        Recordset jahr(oDatenbank->cn,
                       "Select distinct year(Datum_Rechnung) as Datum from Rechnung where not Datum_Rechnung "
                       "is Null Union Select distinct year(Vorgangsdatum) as Datum from Vorgang where not "
                       "Vorgangsdatum is Null");
        while (jahr.next())
            einzelne << vierstellig(int(jahr[0].whole()));
    } catch (const DataError& fehler) {
        ADO_Fehler_anzeigen(fehler);
    }
    einzelne.removeDuplicates();
    std::ranges::sort(einzelne, std::greater());
    const QString auswahl = cb_Jahr->count() == 0          ? wunsch
                            : cb_Jahr->currentIndex() == 1 ? spanne
                                                           : cb_Jahr->currentText();
    cb_Jahr->clear();
    for (const QString& eintrag : QStringList{"alle", spanne} + einzelne)
        cb_Jahr->add(eintrag);
    Jahre_waehlen(auswahl);
}

/// The span, when they are not in the list any more.
void Journalfilter::Jahre_waehlen(const QString& jahre) {
    const int stelle = cb_Jahr->findText(jahre, Qt::MatchFixedString);
    cb_Jahr->setCurrentIndex(stelle >= 0 ? stelle : 1);
    if (!chk_zeitraum->isChecked())
        Zeitraum_setzen();
}

bool Journalfilter::begrenzt() const {
    return chk_zeitraum->isChecked() || cb_Jahr->currentIndex() > 0;
}

/// The dates follow the chosen year; with "alle" they begin with this year.
void Journalfilter::Zeitraum_setzen() {
    QString jahre = Jahr_vorher_.isEmpty() ? cb_Jahr->currentText() : Jahr_vorher_;
    if (jahre == cb_Jahr->itemText(0))
        jahre = QString::number(dieses_Jahr());
    // A typed day stays in the year of its box: the last one until another first day is typed, the first one
    // where only past years were chosen.
    for (DateBox* tag : Tage)
        tag->setAfter([tag] { return QDate(tag->date().year(), 1, 1); });
    for (const int i : {0, 1}) {
        const QSignalBlocker still(Tage[i]);
        const int jahr = (i == 0 ? jahre.first(4) : jahre.last(4)).toInt();
        Tage[i]->setValue(i == 0 ? text::dateTime(jahr, 1, 1) : text::dateTime(jahr, 12, 31));
    }
    if (Tage[1]->date().year() >= dieses_Jahr())
        Tage[0]->setAfter({}); // it begins a period up to today
}

/// What is still open may be older than the years that are shown. Those that somebody chose stay.
void Journalfilter::Jahre_folgen() {
    const bool offene = cb_Stand->currentIndex() > 0,
               vorgegeben =
                   cb_Jahr->currentIndex() == 1 || cb_Jahr->currentText() == einstellungen.Filterjahr;
    if (offene == !Jahr_vorher_.isEmpty() || (offene && !vorgegeben))
        return;
    const QString bisher = std::exchange(Jahr_vorher_, offene ? cb_Jahr->currentText() : QString());
    Jahre_waehlen(offene ? cb_Jahr->itemText(0) : bisher);
}

/// Who names a time wants all of it: a state that he chose before a look at payments isn't meant any more.
void Journalfilter::Stand_vergessen() {
    if (Stand_gewaehlt_)
        return;
    Stand_.clear();
    cb_Stand->setCurrentIndex(0);
    Jahre_folgen();
}

QString Journalfilter::Ueberschrift() const {
    QString text = title();
    if (begrenzt()) // the documents' dates, not when they are due
        text += " vom " + Tage[0]->text() + " bis " + Tage[1]->text();
    if (cb_Stand->currentIndex() > 0)
        text += ", " + cb_Stand->currentText();
    if (sucht_Kunden())
        text += ", " + QString(gesucht_).remove(u'*');
    return lb_Ausnahmen->text().isEmpty() ? text : text + '\r' + lb_Ausnahmen->text().section(u':', 0, 0);
}

void Journalfilter::Kunde_gewaehlt() {
    const QString text = tx_SucheKunde->text().trimmed();
    if (text != gesucht_ && text + u'*' != gesucht_)
        Q_EMIT geaendert();
}

bool Journalfilter::lockern() {
    if (gesucht_ != "*") {
        Chk_alle_Kunden->setChecked(true);
        return true;
    }
    if (!begrenzt())
        return false;
    chk_zeitraum->setChecked(false);
    cb_Jahr->setCurrentIndex(0);
    Zeitraum_setzen();
    return true;
}

/// On the line of the title, which no layout knows.
void Journalfilter::Ausnahmen_zeigen(const QString& ausnahmen) {
    QStyleOptionGroupBox rahmen;
    initStyleOption(&rahmen);
    const QRect titel = style()->subControlRect(QStyle::CC_GroupBox, &rahmen, QStyle::SC_GroupBoxLabel, this);
    lb_Ausnahmen->setText(ausnahmen);
    lb_Ausnahmen->adjustSize();
    lb_Ausnahmen->move(titel.right() + look::margin, titel.center().y() - lb_Ausnahmen->height() / 2);
}

void Journalfilter::einrichten(const Journalbuch& buch) {
    if (veraltet()) // reads all documents: not before a book is wanted
        Laden_Jahre();
    setTitle(buch.Titel);
    Ausnahmen_zeigen(buch.Ausnahmen);
    const bool mitStand = !buch.Zustaende.isEmpty();
    lb_Stand->setVisible(mitStand);
    cb_Stand->setVisible(mitStand);
    if (cb_Stand->count() > 0) // not every book has one
        Stand_ = cb_Stand->currentText();
    Stand_gewaehlt_ &= mitStand;
    if (buch.vorgangstyp == Beleg::Angebot || buch.vorgangstyp == Beleg::Auftrag)
        Stand_.clear(); // he has done with what is owed
    cb_Stand->clear();
    for (const auto& [name, bedingung] : buch.Zustaende)
        cb_Stand->add(name, bedingung);
    cb_Stand->setCurrentIndex(qMax(0, cb_Stand->findText(Stand_)));
    Jahre_folgen();
}

QStringList Journalfilter::Bedingungen(const Journalbuch& buch) {
    QStringList bedingungen;
    if (const QString stand = cb_Stand->key().toString(); !stand.isEmpty())
        bedingungen << stand;
    // Old documents without a date are found in any.
    if (begrenzt())
        bedingungen << "(" + oDatenbank->Zeitraum(buch.Datumsspalte, Tage[0]->value(), Tage[1]->value())
                           + " or " + buch.Datumsspalte + " is Null)";
    gesucht_ = tx_SucheKunde->text().trimmed();
    if (!gesucht_.contains(u'*'))
        gesucht_ += u'*';
    if (tx_SucheKunde->text() != gesucht_)
        tx_SucheKunde->setText(gesucht_);
    if (gesucht_ != "*")
        bedingungen << "A.Suchname like " + SQL_Text(QString(gesucht_).replace(u'*', u'%'));
    return bedingungen;
}
