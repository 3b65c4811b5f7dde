#pragma once

#include "journals/Journalbuch.h"
#include "platform/forms/Controls.h"

#include <QGroupBox>

class QStackedWidget;

/// Which period and state, and whose documents a journal lists. It reads the years that there are when it is
/// shown first, and again on each new day; the settings say with which it begins.
class Journalfilter : public QGroupBox {
    Q_OBJECT
public:
    explicit Journalfilter(QWidget* parent = nullptr);

    /// Offers what the book can be filtered by; before Bedingungen().
    void einrichten(const Journalbuch& buch);
    /// As SQL, for a query in which A are the customers.
    QStringList Bedingungen(const Journalbuch& buch);
    QString Ueberschrift() const; ///< which book this is, for its paper
    void Kunde_gewaehlt();        ///< the typed name counts, although its box has not been left
    /// Lists more: those of all customers, then of all years. False when nothing is left out.
    bool lockern();
    bool sucht_Kunden() const { return gesucht_ != "*"; }
    bool veraltet() const; ///< it was set up on another day: more may be due, and a year may be missing

Q_SIGNALS:
    void geaendert(); ///< by the user

private:
    void aufbauen();
    void Ausnahmen_zeigen(const QString& ausnahmen);
    void Laden_Jahre();
    void Jahre_waehlen(const QString& jahre);
    bool begrenzt() const; ///< to a period or some years
    void Zeitraum_setzen();
    void Jahre_folgen();
    void Stand_vergessen();

    CheckBox* chk_zeitraum;
    QStackedWidget* wann_;
    ComboBox* cb_Jahr;
    DateBox* Tage[2];
    TextBox* tx_SucheKunde;
    CheckBox* Chk_alle_Kunden;
    Label *lb_Stand, *lb_Ausnahmen;
    ComboBox* cb_Stand;
    QString Stand_;               ///< also during a look at payments and reminders
    bool Stand_gewaehlt_ = false; ///< since then
    QString Jahr_vorher_;         ///< while a state is chosen; else empty
    QString gesucht_ = "*";       ///< what the list shows
    QDate geladen_;               ///< when the list of years was made
};
