#include "addresses/Kunden_alle.h"

#include "addresses/Adressen.h"
#include "addresses/FRM_NeueAdresse.h"
#include "customers/Baumabfragen.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "shell/UI_Modul.h"
#include "tableprint/Tab_VSPreview.h"

#include <QKeyEvent>

Kunden_alle::Kunden_alle(Uebernahme uebernahme)
    : Modulfenster("Kunden_alle", "Kunden_alle"), uebernahme_(std::move(uebernahme)),
      tree_left(named(TreeL, "tree_left")) {
    aufbauen();
    Fensterposition_laden(*this, FM_Name);
    Laden_Adressbaum();
    Liste_Adressen(tree_left->selected(), Adressliste::Allgemein);
    fgrid->setFocus();

    on(tree_left, &Tree::chosen, this, &Kunden_alle::Knoten_oeffnen);
    on(tree_left, &Tree::taken, this, [this](const TreeNode& node) {
        if (node.key != Adress_Liste->Knoten.key)
            Knoten_oeffnen(node);
    });
    tree_left->setLoader({}, [](const TreeNode& node) { return Adressgruppen(node); });
    on(tree_left, &Tree::keyPressed, this, &Kunden_alle::Baumtaste);

    on(fgrid, &Grid::selectionMoved, this, [this] {
        Anzeigen_Anzahl();
        if (Adress_Liste->Ids("ID") != zuvor_ && !rahmen_->geaendert())
            Pic_rand->hide(); // it is for another one
    });
    on(fgrid, &Grid::taken, this, &Kunden_alle::Oeffnen);
    on(fgrid, &Grid::keyPressed, this, &Kunden_alle::Listentaste);

    on(cmd1_Kopie, &PictureButton::clicked, this, [this] { Bearbeiten(true); });
    on(cmd1_Neu, &PictureButton::clicked, this, [this] {
        Neu(Adress_Liste->Mitarbeiter
            || tree_left->selected().key == "MRoot"); // which has no list of its own
    });
    on(cmd1_Aendern, &PictureButton::clicked, this, [this] { Bearbeiten(false); });
    on(cmd1_Druck, &PictureButton::clicked, this, &Kunden_alle::Drucken);
    on(cmd1_Uebersicht, &PictureButton::clicked, this, [this] {
        if (!Uebersicht_) {
            Uebersicht_ = new Adressen(this);
            if (uebernahme_)
                on(Uebersicht_.get(), &Adressen::genommen, this, &Kunden_alle::uebergeben);
        }
        Uebersicht_->open();
    });
    for (const auto& [knopf, ansicht] : {std::pair(cmd3_Allgemein, Adressliste::Allgemein),
                                         std::pair(cmd3_Editieren, Adressliste::Editieren)})
        on(knopf, &PictureButton::clicked, this, [this, ansicht = ansicht] {
            Liste_Adressen(Adress_Liste->Knoten, ansicht);
            fgrid->setFocus();
        });
    on(cmd_Uebernehmen, &QPushButton::clicked, this, &Kunden_alle::Adresse_uebernehmen);
    on(rahmen_, &FRM_NeueAdresse::gespeichert, this, &Kunden_alle::gespeichert);
    Pic_rand->setMayPutAway([this] { return rahmen_->aufgeben(); });
}

void Kunden_alle::activated() {
    if (Pic_rand->isHidden() && !fgrid->isEditing() && std::exchange(Liste_alt_, false))
        Liste_auffrischen();
}

void Kunden_alle::unloading() {
    Modulfenster::unloading();
    if (Druckvorschau)
        Druckvorschau->unload();
}

// The tree

void Kunden_alle::Laden_Adressbaum() {
    const auto anfuegen = [this](const char* key, const char* text, const char* parent, bool openable) {
        tree_left->add({.key = key,
                        .text = text,
                        .parent = parent,
                        .bold = true,
                        .color = QLatin1StringView(key) == "Eingabe" ? 0 : look::heading,
                        .openable = openable});
    };
    anfuegen("KRoot", "Kunden-Adressstamm", "", false);
    anfuegen("Eingabe", "Eingabe", "KRoot", false);
    anfuegen("K", "Kunden", "KRoot", true);
    anfuegen("P", "nach PLZ", "KRoot", true);
    tree_left->setOpen("KRoot", true);
    if (!uebernahme_) { // who needs a customer has no use for employees
        anfuegen("MRoot", "Mitarbeiter", "", false);
        anfuegen("V", "Verkauf", "MRoot", true);
        tree_left->setOpen("MRoot", true);
    }
    tree_left->select("K");
}

void Kunden_alle::Knoten_oeffnen(const TreeNode& node) {
    if (node.key == "Eingabe")
        return Neu(false);
    if (!Rahmen_schliessen())
        return;
    Liste_Adressen(node, Adressliste::Allgemein);
}

void Kunden_alle::Baumtaste(QKeyEvent* event) {
    if (!isEnter(event))
        return;
    event->accept();
    const TreeNode node = tree_left->selected();
    if (node.key != Adress_Liste->Knoten.key)
        Knoten_oeffnen(node);
    if (Pic_rand->isHidden())
        fgrid->setFocus();
}

// The list

void Kunden_alle::Liste_Adressen(const TreeNode& knoten, Adressliste::Ansicht ansicht) {
    if (Adressliste::gibt_es(knoten)) {
        const QString id = Adress_Liste && Adress_Liste->Knoten.key == knoten.key
                               ? Adress_Liste->cGridSpalteText("ID")
                               : QString();
        Adress_Liste = std::make_unique<Adressliste>(knoten, ansicht);
        lb2_caption->setText(Adress_Liste->Titel());
        StatusBar1->setText("Tx_matchcode", Adress_Liste->Filter());
        Adress_Liste->zeigen(fgrid);
        fgrid->scrollToTop();
        Zeile_waehlen(id);
        Anzeigen_Anzahl();
    }
    cmd1_Druck->setVisible(Adress_Liste->ansicht == Adressliste::Allgemein);
    cmd3_Allgemein->setChecked(Adress_Liste->ansicht == Adressliste::Allgemein);
    cmd3_Editieren->setChecked(Adress_Liste->ansicht == Adressliste::Editieren);
}

/// The same list, so that the user's widths and print columns stay.
void Kunden_alle::Liste_auffrischen() {
    Adress_Liste->fg_refresh();
    Anzeigen_Anzahl();
}

void Kunden_alle::Zeile_waehlen(const QString& id) {
    if (const int zeile = Adress_Liste->Zeile_von("ID", id); zeile > 0)
        fgrid->setCurrent(zeile, fgrid->column("suchname"));
}

void Kunden_alle::Anzeigen_Anzahl() {
    StatusBar1->setText("status2",
                        QString("Anz. %1/%2").arg(fgrid->rowCount()).arg(fgrid->selectedRows().size()));
}

void Kunden_alle::Listentaste(QKeyEvent* event) {
    const bool uebersicht = Adress_Liste->ansicht == Adressliste::Allgemein;
    if (event->key() == Qt::Key_Delete && uebersicht && !Adress_Liste->Mitarbeiter) {
        event->accept();
        Loeschen_Adressen();
    } else if (uebersicht && writes(event)) {
        // Typed letters lead to the search name that begins with them, not to the current column's texts.
        const QModelIndex name =
            fgrid->model()->index(qMax(1, fgrid->currentRow()) - 1, fgrid->column("suchname"));
        fgrid->selectionModel()->setCurrentIndex(name, QItemSelectionModel::NoUpdate);
    }
}

/// Enter and a double-click do what the window was opened for.
void Kunden_alle::Oeffnen() {
    if (uebernahme_)
        Adresse_uebernehmen();
    else
        Bearbeiten(false);
}

void Kunden_alle::Loeschen_Adressen() {
    const auto anzahl = fgrid->selectedRows().size();
    if (anzahl == 0)
        return say("Keine Datensätze selektiert!");
    if (!ask((anzahl == 1 ? QString("1 selektierter Datensatz soll gelöscht werden.")
                          : QString("%1 selektierte Datensätze sollen gelöscht werden.").arg(anzahl))
             + "\nLöschen ausführen?"))
        return;
    const QString sql = "Delete from Adressen where Adressen_id in ("
                        + Adress_Liste->cGridSpalteTextListe("ID") + ") and not "
                        + SQL_hat_Dokumente("Adressen");
    if (oDatenbank->cn.execute(sql) != anzahl)
        say("Es konnten nicht alle Datensätze gelöscht werden!\rKunden mit Vorgängen bleiben erhalten.");
    Liste_auffrischen();
}

void Kunden_alle::Drucken() {
    auto* vorschau = new Tab_VSPreview;
    Druckvorschau = vorschau;
    vorschau->Drucken_Tabelle(*Adress_Liste);
}

void Kunden_alle::Adresse_uebernehmen() {
    if (!Rahmen_schliessen())
        return;
    const auto anzahl = fgrid->selectedRows().size();
    if (anzahl == 0)
        return say("Bitte einen Kunden markieren!");
    if (anzahl > 1)
        return say("Bitte genau einen Kunden markieren!");
    uebergeben(fgrid->text(fgrid->selectedRows()[0], "ID").toLongLong());
}

void Kunden_alle::uebergeben(qint64 id) {
    if (!Rahmen_schliessen() || (Uebersicht_ && !Uebersicht_->unload())) // something is typed there
        return;
    uebernahme_(id);
    unload();
}

// The edit frame

void Kunden_alle::Neu(bool mitarbeiter) {
    if (!Rahmen_schliessen())
        return;
    rahmen_->Neu(mitarbeiter);
    Rahmen_zeigen();
}

void Kunden_alle::Bearbeiten(bool kopieren) {
    if (!Rahmen_schliessen())
        return;
    const QList<int> zeilen = fgrid->selectedRows();
    if (zeilen.size() > 1)
        return say("Bitte genau eine Adresse markieren!");
    if (zeilen.isEmpty())
        return say("Bitte Adresseintrag selektieren");
    const qint64 id = fgrid->text(zeilen[0], "ID").toLongLong();
    const bool mitarbeiter = Adress_Liste->Mitarbeiter;
    if (kopieren ? rahmen_->Kopie(mitarbeiter, id) : rahmen_->Aendern(mitarbeiter, id))
        return Rahmen_zeigen();
    say(Adressmeldung(Adressmangel::Geloescht));
    Liste_auffrischen();
}

void Kunden_alle::Rahmen_zeigen() {
    zuvor_ = Adress_Liste->Ids("ID");
    Pic_rand->show(rahmen_, Pic_rand->isHidden() ? fgrid->mapTo(this, QPoint()) : Pic_rand->pos());
    rahmen_->setFocus();
}

bool Kunden_alle::Rahmen_schliessen() {
    if (Pic_rand->isHidden())
        return true;
    if (!rahmen_->aufgeben()) {
        rahmen_->setFocus();
        return false;
    }
    Pic_rand->hide();
    return true;
}

void Kunden_alle::gespeichert(qint64 id, bool uebernehmen) {
    if (uebernehmen)
        return uebergeben(id);
    Pic_rand->hide();
    tree_left->reload();
    const QString key = QString::number(id);
    const bool mitarbeiter = rahmen_->Mitarbeiter();
    const bool weiter = Adress_Liste->Ids("ID") != zuvor_; // the user has gone on to another one
    if (Adress_Liste->Mitarbeiter == mitarbeiter)
        Liste_auffrischen();
    cmd1_Neu->setFocus();
    if (weiter) {
        tree_left->select(Adress_Liste->Knoten.key);
        return;
    }
    if (tree_left->selected().key == "Eingabe" || Adress_Liste->Mitarbeiter != mitarbeiter
        || Adress_Liste->Zeile_von("ID", key) == 0) {
        tree_left->select(mitarbeiter ? "V" : "K");
        Liste_Adressen(tree_left->selected(), Adressliste::Allgemein);
    }
    Zeile_waehlen(key);
}
