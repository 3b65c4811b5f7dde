#include "selectoradmin/Gruppenmenue.h"

#include "platform/forms/Dialogs.h"
#include "selectoradmin/Artikelgruppen.h"
#include "selectoradmin/Wissenszweige.h"

#include <QMenu>

const QList<Gruppenmenue::Eintrag> Gruppenmenue::Gruppeneintraege = {
    {1, "neue Gruppe", 1, &Gruppenmenue::neue_Gruppe},
    {5, "Ändern", 2, &Gruppenmenue::Gruppe_aendern},
    {6, "Artikel einfügen", 2, &Gruppenmenue::Artikel_einfuegen},
    {8, "-", 2},
    {9, "Kopieren", 2, &Gruppenmenue::Kopieren},
    {10, "Einfügen", 2, &Gruppenmenue::Einfuegen},
    {11, "Löschen", 2, &Gruppenmenue::Gruppe_loeschen},
    {7, "Zubehör gesamte Gruppe", 3, &Gruppenmenue::Zubehoer_gesamte_Gruppe},
    {12, "-", 3},
    {13, "Gruppe als Zubehör", 3, &Gruppenmenue::Gruppe_als_Zubehoer},
    {16, "Kopieren", 3, &Gruppenmenue::Kopieren},
    {17, "Einfügen", 3, &Gruppenmenue::Einfuegen},
    {18, "Zubehör löschen", 3, &Gruppenmenue::Zubehoer_loeschen},
};
const QList<Gruppenmenue::Eintrag> Gruppenmenue::Merkmalseintraege = {
    {1, "neue Gruppe", 1, &Gruppenmenue::neue_Frage},
    {5, "Ändern", 2, &Gruppenmenue::Frage_aendern},
};

Gruppenmenue::Gruppenmenue(const Wissensteile& teile, QObject* parent) : QObject(parent), teile_(teile) {}

void Gruppenmenue::zeigen(const TreeNode& node, const QPoint& stelle) {
    knoten_ = node;
    const bool Gruppen = node.root == Gruppenwurzel;
    const QString name = Gruppen ? "mnu_alternativgruppe" : "mnu_merkmalgruppe";
    auto* menue = named(new QMenu(teile_.navigation), name);
    menue->setAttribute(Qt::WA_DeleteOnClose);
    for (const Eintrag& eintrag : Gruppen ? Gruppeneintraege : Merkmalseintraege) {
        if (eintrag.Ebene != node.level
            || (eintrag.Befehl == &Gruppenmenue::Einfuegen && Kopierliste_.isEmpty()))
            continue;
        if (!eintrag.Befehl) {
            menue->addSeparator();
            continue;
        }
        QAction* aktion = menue->addAction(eintrag.Text);
        aktion->setObjectName(QString("%1(%2)").arg(name).arg(eintrag.Index));
        on(aktion, &QAction::triggered, this, [this, befehl = eintrag.Befehl] { (this->*befehl)(); });
    }
    if (menue->isEmpty())
        delete menue;
    else
        menue->popup(stelle);
}

// Groups

void Gruppenmenue::neue_Gruppe() {
    teile_.pane->oeffnen<FRM_Gruppe>(
        "Neue Alternativgruppe", !Kopierliste_.isEmpty(), [this](const QString& Name, bool kopierte) {
            const qint64 id =
                Neuanlage_Alternativgruppe(Name, kopierte ? Ids_von(Kopierliste_) : QList<qint64>());
            Q_EMIT Gruppen_geaendert();
            if (teile_.navigation->gewaehlter_Knoten().level == 1) // the user has chosen no other meanwhile
                teile_.navigation->waehlen(QString(Gruppenwurzel) + u'.' + QString::number(id));
            Q_EMIT Liste_geaendert();
        });
}

void Gruppenmenue::Gruppe_aendern() {
    teile_.pane->oeffnen<FRM_UpdGruppe>("Gruppenname ändern", Laden_Alternativgruppe(Gruppe_id()),
                                        [this, id = Gruppe_id()](const QString& Name, bool alternativ) {
                                            Aendern_Alternativgruppe(id, Name, alternativ);
                                            Q_EMIT Gruppen_geaendert();
                                        });
}

void Gruppenmenue::Artikel_einfuegen() {
    teile_.pane->oeffnen<FRM_GruppeInsert>(
        "Artikel aufnehmen: " + knoten_.text, [this, id = Gruppe_id()](const QString& liste) {
            const Matchcodeaufnahme ergebnis = Aufnehmen_Matchcodeliste(id, liste);
            Q_EMIT Gruppen_geaendert();
            Q_EMIT Liste_geaendert();
            if (ergebnis.aufgenommen != ergebnis.angegeben)
                say(QString("Von %1 angegebenen Artikeln wurden nur %2 aufgenommen!")
                        .arg(ergebnis.angegeben)
                        .arg(ergebnis.aufgenommen));
        });
}

void Gruppenmenue::Gruppe_loeschen() {
    if (!ask("Soll die Gruppe '" + knoten_.text + "' wirklich gelöscht werden ?"))
        return;
    Loeschen_Alternativgruppe(Gruppe_id());
    Q_EMIT Gruppen_geaendert();
    Q_EMIT Liste_geaendert();
}

void Gruppenmenue::Kopieren() {
    Kopierliste_ = teile_.tabelle->Gewaehlte();
}

void Gruppenmenue::Einfuegen() {
    if (const qint64 id = Artikel_id(); id != 0) {
        Einfuegen_Zubehoer(id, Kopierliste_);
    } else {
        Einfuegen_Gruppenartikel(Gruppe_id(), Ids_von(Kopierliste_));
        Q_EMIT Gruppen_geaendert();
    }
    Q_EMIT Liste_geaendert();
}

// Accessories

void Gruppenmenue::Zubehoer_gesamte_Gruppe() {
    if (ask(QString("Alle anderen Artikel der Gruppe bekommen das Zubehör von\r'%1'.\r%2 davon verlieren ihr "
                    "eigenes.\rFunktion Fortsetzen?")
                .arg(knoten_.text, QString::number(Andere_mit_Zubehoer(Artikel_id(), Gruppe_id())))))
        Uebertragen_Zubehoer_Gruppe(Artikel_id(), Gruppe_id());
}

void Gruppenmenue::Gruppe_als_Zubehoer() {
    teile_.pane->GruppeProdukt([this, id = Artikel_id()](qint64 Gruppe_id) {
        Aufnehmen_Gruppe_als_Zubehoer(id, Gruppe_id);
        Q_EMIT Liste_geaendert();
    });
}

void Gruppenmenue::Zubehoer_loeschen() {
    if (!ask("Soll das Zubehör von '" + knoten_.text + "' wirklich gelöscht werden ?"))
        return;
    Loeschen_Zubehoer(Artikel_id());
    Q_EMIT Liste_geaendert();
}

// Features

void Gruppenmenue::neue_Frage() {
    Q_EMIT Frage_bearbeiten(0);
}

void Gruppenmenue::Frage_aendern() {
    Q_EMIT Frage_bearbeiten(Wissensnavigation::Merkmal(knoten_)->Frage_id);
}
