#pragma once

#include "selector/Auswahlbedingung.h"

#include <QHash>
#include <QString>

/// What the selector asks, and what the clerk has answered. A top question is answered by yes or no, its
/// first two values; no, until he says otherwise. Below it stand its follow-up questions, each with a list of
/// values, of which he may choose one.
///
///     Fragebogen bogen = Fragebogen::lesen();
///     bogen.waehlen(0, 17, 40);               below the first top question, which becomes yes
///     auswahl.Antworten = bogen.Antworten();
///
/// A question that stands in several places has one answer.
class Fragebogen {
public:
    struct Wert {
        qint64 Value_id;
        QString Text;
    };
    struct Frage {
        qint64 Frage_id;
        QString Text;
        QList<Wert> Werte = {};
    };
    struct Hauptfrage : Frage {
        QList<Frage> Folgefragen = {};
    };

    static Fragebogen lesen();

    const QList<Hauptfrage>& Hauptfragen() const { return hauptfragen_; }
    QList<Antwort> Antworten() const;

    bool ja(int hauptfrage) const;
    /// No takes back all that was answered below the question.
    void umschalten(int hauptfrage);

    std::optional<qint64> gewaehlt(qint64 Frage_id) const; ///< its value
    /// Takes a value back that is chosen already.
    void waehlen(int hauptfrage, qint64 Frage_id, qint64 Value_id);

private:
    void zuruecknehmen(qint64 Frage_id);

    QList<Hauptfrage> hauptfragen_;
    QHash<qint64, qint64> antworten_;
};
