#pragma once

#include "selectoradmin/Zuordnungsbefehle.h"

/// The menu of the trees of groups and features, and what it does.
class Gruppenmenue : public QObject {
    Q_OBJECT
public:
    Gruppenmenue(const Wissensteile& teile, QObject* parent);
    void zeigen(const TreeNode& node, const QPoint& stelle);

Q_SIGNALS:
    void Gruppen_geaendert();
    void Liste_geaendert();                 ///< what belongs to the chosen node
    void Frage_bearbeiten(qint64 Frage_id); ///< 0: a new one

private:
    struct Eintrag {
        int Index;
        const char* Text; ///< "-": a line
        int Ebene;        ///< of the nodes that have it
        void (Gruppenmenue::*Befehl)() = nullptr;
    };
    static const QList<Eintrag> Gruppeneintraege, Merkmalseintraege;

    void neue_Gruppe();
    void Gruppe_aendern();
    void Artikel_einfuegen();
    void Kopieren();
    void Einfuegen();
    void Gruppe_loeschen();
    void Zubehoer_gesamte_Gruppe();
    void Gruppe_als_Zubehoer();
    void Zubehoer_loeschen();
    void neue_Frage();
    void Frage_aendern();

    qint64 Gruppe_id() const { return Wissensnavigation::Gruppe_id(knoten_); }
    qint64 Artikel_id() const { return teile_.navigation->Artikel_id(knoten_); }

    const Wissensteile teile_;
    TreeNode knoten_; ///< for which the menu was opened
    QList<Zubehoerartikel> Kopierliste_;
};
