#pragma once

#include "selectoradmin/AST_Expert_eigenschaft.h"
#include "selectoradmin/Antwortbereich.h"
#include "selectoradmin/Wissensnavigation.h"
#include "selectoradmin/Wissenstabelle.h"

/// The parts of the window, for the commands that work on what is chosen in them.
struct Wissensteile {
    Wissensnavigation* navigation;
    Wissenstabelle* tabelle;
    Antwortbereich* antworten;
    AST_Expert_eigenschaft* pane;
};

/// Assigns the marked rows to what is chosen beside or below them, and takes them away from there again.
class Zuordnungsbefehle : public QObject {
    Q_OBJECT
public:
    Zuordnungsbefehle(const Wissensteile& teile, QObject* parent);

    void Zuordnen();
    bool kann_zuordnen() const;
    void Entfernen();
    bool kann_entfernen() const;
    void von_Gruppe(); ///< the group from which the marked accessories came
    void alles_loeschen();

Q_SIGNALS:
    void Liste_geaendert();  ///< what the table shows has changed
    void Knoten_geaendert(); ///< ... and what the trees list
    void zugeordnet(qsizetype anzahl);

private:
    /// What the marked articles become, as the pane's title says it, and how.
    struct Zuordnung {
        const char* Titel;
        qsizetype (Zuordnungsbefehle::*ausfuehren)();
    };
    std::optional<Zuordnung> Zuordnung_der_Artikel() const;
    qsizetype als_Zubehoer(); ///< returns how many, as the next ones do
    qsizetype zur_Alternativgruppe();
    qsizetype zum_Merkmal();
    qsizetype zur_Leistung();
    qsizetype zur_Antwort(Ausschluss ausschluss, bool Preisliste);
    QList<qint64> Artikel_ids() const;
    void aufheben();

    const Wissensteile teile_;
};
