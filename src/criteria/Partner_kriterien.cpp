#include "criteria/Partner_kriterien.h"

#include "criteria/Artikelzuordnung.h"
#include "criteria/Klassifizierung.h"
#include "criteria/Kriterienrahmen.h"
#include "platform/forms/Dialogs.h"
#include "shell/UI_Modul.h"

#include <QFileInfo>
#include <QKeyEvent>

Partner_kriterien::Partner_kriterien()
    : Modulfenster("Partner_kriterien", "Kriterien"), tree_left(named(TreeL, "tree_left")) {
    aufbauen();
    Fensterposition_laden(*this, FM_Name);

    on(tree_left, &Tree::clicked, this, [this](const TreeNode& node, Qt::MouseButton knopf) {
        if (knopf == Qt::LeftButton)
            Knoten_gewaehlt(node);
    });
    on(tree_left, &Tree::moved, this, &Partner_kriterien::Knoten_gewaehlt);
    tree_left->setLoader({}, [](const TreeNode& node) {
        QList<TreeNode> werte;
        for (const auto& [wert, text] : Klassenwerte(node.key))
            werte << TreeNode{.key = node.key + u'.' + QString::number(wert), .text = text};
        return werte;
    });

    on(fgrid, &Grid::selectionMoved, this, [this] {
        Anzeigen_Anzahl();
        const QString id = Kriterium_Tabelle->aktuelle_Id();
        if (id != neuer_)
            neuer_.clear();
        if (!Pic_rand->isHidden() && id != zuvor_ && !rahmen_[Kriterium_Tabelle->Welches.Key]->geaendert())
            Pic_rand->hide(); // it is for another one
    });
    on(fgrid, &Grid::currentMoved, this,
       [this](int zeile, int spalte) { war_leer_ = fgrid->text(zeile, spalte).isEmpty(); });
    on(fgrid, &Grid::cellDone, this, [this](int, int, bool* bleibt, bool mit_Tab) {
        if (Kriterium_Tabelle->aktuelle_Id() != neuer_)
            return;
        *bleibt = true; // what stands below is another one's
        if (war_leer_ || !mit_Tab)
            zur_leeren_Zelle();
        else if (!fgrid->moveAlong()) // he corrects one after the other
            fgrid->doubtTyping();
    });
    on(fgrid, &Grid::keyPressed, this, [this](QKeyEvent* event) {
        if (event->key() == Qt::Key_Delete && fgrid->currentRow() > 0) {
            event->accept();
            Loeschen();
        }
    });
    on(Pic_main2, &Artikelzuordnung::gelistet, this, &Partner_kriterien::Anzeigen_Anzahl);

    on(cmd_Neu, &PictureButton::clicked, this, [this] { Eingabe_oeffnen(true); });
    on(cmd_Aendern, &PictureButton::clicked, this, [this] { Eingabe_oeffnen(false); });
    on(cmd_Kriterien, &PictureButton::clicked, this, [this] { zuordnen(false); });
    on(cmd_Zuordnung, &PictureButton::clicked, this, [this] {
        if (Rahmen_schliessen())
            zuordnen(true);
    });
    on(cmd_Zuweisen, &PictureButton::clicked, this, &Partner_kriterien::Zuweisen_Artikel);
    zuordnen(false);
    tree_left->setFocus();
}

Partner_kriterien::~Partner_kriterien() = default;

/// What a colleague has changed meanwhile shows, unless the user is amid an entry.
void Partner_kriterien::activated() {
    if (Kriterium_Tabelle && Pic_rand->isHidden() && !fgrid->isEditing())
        auffrischen();
}

// The tree

void Partner_kriterien::Laden_Kriterienbaum() {
    tree_left->clear();
    const QString programm = QFileInfo(QCoreApplication::arguments().value(0)).completeBaseName();
    const QList<Kriteriengruppe> gruppen = Kriterienbaum(programm);
    const bool Artikel = QLatin1StringView(gruppen[0].Key) == "AST";
    cmd_Zuordnung->setVisible(Artikel && !zuordnend_);
    for (const Kriteriengruppe& gruppe : gruppen) {
        if (zuordnend_ && QLatin1StringView(gruppe.Key) != "AST")
            continue;
        tree_left->add(Hauptknoten({.key = gruppe.Key, .text = gruppe.Text}));
        for (const auto& [key, text] : gruppe.Kriterien)
            if (!zuordnend_ || !Klassenwerte(key).isEmpty())
                tree_left->add({.key = key, .text = text, .parent = gruppe.Key, .openable = zuordnend_});
        tree_left->setOpen(gruppe.Key, true);
    }
    if (zuordnend_)
        tree_left->add(
            {.key = Auslaufkriterium, .text = "Auslaufartikel", .parent = "AST", .openable = true});
    tree_left->select(Artikel ? "AST" : "VV");
}

void Partner_kriterien::zuordnen(bool an) {
    zuordnend_ = an;
    cmd_Kriterien->setVisible(an);
    Laden_Kriterienbaum();
    if (an)
        Pic_main2->Laden_Zuordnungsbaum();
    Knoten_gewaehlt(tree_left->selected());
}

void Partner_kriterien::Knoten_gewaehlt(const TreeNode& node) {
    if (!Rahmen_schliessen()) {
        tree_left->select(Kriterium_Tabelle->Welches.Key);
        return;
    }
    const Kriterium* kriterium = zuordnend_ ? nullptr : Kriterium::von(node.key);
    cmd_Neu->setVisible(kriterium && !kriterium->Eingaben.isEmpty());
    cmd_Aendern->setVisible(node.key == "Mitarbeiter" && !zuordnend_);
    cmd_Zuweisen->setVisible(zuordnend_ && node.level == 3);
    Blatt_zeigen(zuordnend_ ? "Pic_main2" : kriterium ? "fgrid" : "leer");
    if (kriterium)
        Anzeigen_Kriterientabelle(*kriterium);
    Anzeigen_Anzahl();
}

void Partner_kriterien::Anzeigen_Kriterientabelle(const Kriterium& kriterium) {
    const BusyPointer beschaeftigt;
    Kriterium_Tabelle = std::make_unique<Kriterienliste>(kriterium);
    Kriterium_Tabelle->zeigen(fgrid);
}

void Partner_kriterien::Anzeigen_Anzahl() {
    const Grid& liste = zuordnend_ ? Pic_main2->Liste() : *fgrid;
    StatusBar1->setText("status2",
                        gezeigtesBlatt() == "leer"
                            ? QString()
                            : QString("Anz. %1/%2").arg(liste.rowCount()).arg(liste.selectedRows().size()));
}

// Rows of a criterion

bool Partner_kriterien::Rahmen_schliessen() {
    if (Pic_rand->isHidden())
        return true;
    Kriterienrahmen* rahmen = rahmen_[Kriterium_Tabelle->Welches.Key];
    if (!rahmen->aufgeben()) {
        rahmen->setFocus();
        return false;
    }
    Pic_rand->hide();
    return true;
}

void Partner_kriterien::Eingabe_oeffnen(bool neu) {
    if (!Rahmen_schliessen())
        return;
    const Kriterium& kriterium = Kriterium_Tabelle->Welches;
    const QString id = Kriterium_Tabelle->aktuelle_Id();
    if (!neu && id.isEmpty())
        return say("Bitte einen Mitarbeiter markieren!");
    zuvor_ = id;
    Kriterienrahmen*& rahmen = rahmen_[kriterium.Key];
    if (!rahmen) {
        rahmen = new Kriterienrahmen(kriterium);
        on(rahmen, &Kriterienrahmen::gespeichert, this, [this](qint64 gespeichert) {
            Pic_rand->hide();
            auffrischen();
            fgrid->setFocus(); // whatever is typed next belongs to the entry, not to the tree
            if (Kriterium_Tabelle->aktuelle_Id() == zuvor_) { // else the user has gone on to another one
                neuer_ = QString::number(gespeichert);
                fgrid->setCurrent(Kriterium_Tabelle->Zeile_von(Kriterium_Tabelle->Schluessel, neuer_), 0);
                zur_leeren_Zelle();
            }
            fgrid->fitColumns();
        });
    }
    if (neu)
        rahmen->Neu();
    else
        rahmen->Signatur(id.toLongLong(), Kriterium_Tabelle->cGridSpalteText("Signatur"));
    Pic_rand->show(rahmen, cmd_Neu->mapTo(this, QPoint(0, cmd_Neu->height())));
    rahmen->setFocus();
}

/// The next one in this row. When there is none, he may go on with the next entry, or correct this one.
void Partner_kriterien::zur_leeren_Zelle() {
    while (fgrid->moveAlong() && !fgrid->text(fgrid->currentRow(), fgrid->currentColumn()).isEmpty()) {
    }
    fgrid->doubtTyping();
}

void Partner_kriterien::Loeschen() {
    const QString id = Kriterium_Tabelle->aktuelle_Id(); // when the question closes, the list is read again
    if (!ask("Eintrag löschen ?"))
        return;
    Kriterium_Tabelle->Welches.loeschen(id.toLongLong());
    auffrischen();
}

void Partner_kriterien::auffrischen() {
    Kriterium_Tabelle->fg_refresh();
    Anzeigen_Anzahl();
}

// Articles

void Partner_kriterien::Zuweisen_Artikel() {
    const QList<qint64> ids = Pic_main2->angekreuzte();
    if (ids.isEmpty())
        return say("Es sind keine Artikel angekreuzt!\rMarkierte kreuzt „Auswählen“ an.");
    const TreeNode wert = tree_left->selected();
    qint64 behalten = 0;
    {
        const BusyPointer beschaeftigt;
        behalten = Zuweisen(wert.parent, Key_Suffix(wert.key).toLongLong(), ids);
        Pic_main2->auffrischen();
    }
    if (behalten > 0)
        say(QString("%1 Artikel haben schon einen anderen Lieferanten und behalten ihn.").arg(behalten));
}
