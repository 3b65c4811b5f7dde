#pragma once

#include "selector/Auswahlbedingung.h"

#include <QString>

// The questions of the product selector, with their answers and the questions that follow them.
//
//     Fragensatz frage = Laden_Frage(12);
//     frage.Antworten << Fragensatz::Antwortwert{.nn = 3, .Text = "Erdgas"};
//     Speichern_Frage(frage);

struct Fragensatz {
    struct Antwortwert {
        qint64 Value_id = 0; ///< 0: a new one
        qint64 nn = 0;       ///< its place
        QString Text = {};   ///< "" leaves that of a stored answer as it is

        bool operator==(const Antwortwert&) const = default;
    };

    qint64 Frage_id = 0; ///< 0: a new one
    QString Text = {};
    qint64 nn = 1, px = 0, py = 0, TipBreite = 0, TipStyle = 0;
    int AntwortArt = 0, AntwortStyle = 0; ///< -1: none of those that there are
    QString TipTitel = {}, TipText = {};
    QList<Antwortwert> Antworten = {};
    QList<qint64> entfernte_Antworten = {}; ///< to be deleted, with all that they lead to
    QList<qint64> Folgefragen = {};         ///< chosen from the Folgefragenliste()

    bool operator==(const Fragensatz&) const = default;
};

/// With 0 a new question, at the end of all.
Fragensatz Laden_Frage(qint64 Frage_id);

struct Folgefrage {
    qint64 Frage_id;
    QString Text;
    bool folgt; ///< this question already
};
/// What may follow a question: those that neither follow another one nor lead to any.
QList<Folgefrage> Folgefragenliste(qint64 Frage_id);

/// Returns the question's id.
qint64 Speichern_Frage(const Fragensatz& frage);
/// With its answers and all that they lead to. Its follow-up questions stay, and follow none.
void Loeschen_Frage(qint64 Frage_id);

/// Which of these values there still are.
QList<qint64> Vorhandene_Antworten(const QList<Antwort>& antworten);
