#pragma once

#include "selectoradmin/Wissenslisten.h"
#include "selectoradmin/Wissensnavigation.h"
#include "selectoradmin/Zubehoer.h"

#include <QStackedWidget>

/// What belongs to the chosen node or was found: articles, the accessories of one, or pages of the price
/// list. What another list would hold is as if nothing was marked.
class Wissenstabelle : public QStackedWidget {
    Q_OBJECT
public:
    Wissenstabelle();

    enum Inhalt { nichts, Artikel, Zubehoer, Seiten };
    Inhalt inhalt() const { return tabelle_ ? inhalt_ : nichts; }
    const Wissenswahl& Wahl() const { return wahl_; }
    /// The same list again keeps its marked rows. With `Test`, keys are shown, too. False, and nothing
    /// changes, when the query fails.
    bool zeigen(const Wissenswahl& wahl, Antwortmodus modus, const Auswahl& auswahl, bool Test);

    int Anzahl() const { return VSFlexGrid1->rowCount(); }

    // The marked rows
    QList<int> markierte_Zeilen() const { return tabelle_ ? VSFlexGrid1->selectedRows() : QList<int>(); }
    QList<qint64> Artikel_ids() const; ///< of a list of articles
    /// The same, or the marked accessories with the groups that they came from.
    QList<Zubehoerartikel> Gewaehlte() const;
    QList<qint64> Zubehoer_ids() const { return ids(Zubehoer, "ID"); }
    QList<qint64> Zubehoerzeilen() const { return ids(Zubehoer, "AA_ID"); }
    /// Pages by the answer that excludes them; by 0 where the list names none.
    QMap<qint64, QList<qint64>> Seiten_nach_Antworten() const;

    struct Zeile {
        qint64 Artikel_id = 0; ///< 0: none
        QString Text = {};     ///< number and name
    };
    Zeile aktueller_Artikel() const; ///< of a list of articles

Q_SIGNALS:
    void gewechselt(); ///< another row is the current one, or another list is shown

private:
    void markieren(const QList<qint64>& Artikel_ids);
    QList<qint64> ids(Inhalt inhalt, const char* spalte) const;

    Grid* VSFlexGrid1;
    std::unique_ptr<cGridTabelle> tabelle_;
    Inhalt inhalt_ = nichts;
    Wissenswahl wahl_;
};
