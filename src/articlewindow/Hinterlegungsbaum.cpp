#include "articlewindow/Hinterlegungsbaum.h"

#include "articles/Artikelauswahl.h"
#include "articles/Artikelzug.h"
#include "articleupkeep/Hinterlegung.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QKeyEvent>

static constexpr char Zurueck[] = "End";

Hinterlegungsbaum::Hinterlegungsbaum(std::function<DraggedText()> Markierte)
    : Markierte_(std::move(Markierte)), ATree(named(new Artikelauswahl({.Artikel = true}), "ATree")),
      Btree(named(new Tree, "Btree")) {
    addWidget(ATree);
    addWidget(Btree);

    on(ATree, &Tree::taken, this, [this](const TreeNode& node) {
        if (const qint64 id = ATree->Knoten(node).Artikel_id)
            zeigen(id);
    });

    Btree->setLoader({}, [](const TreeNode& node) { return Teile(node.key, node.tag.toLongLong()); });
    for (const auto gewaehlt : {&Tree::chosen, &Tree::taken})
        on(Btree, gewaehlt, this, [this](const TreeNode& node) {
            if (node.key == Zurueck)
                zeigen(0);
            else if (node.level == 2 && !istLegende(node))
                Q_EMIT Teil_gewaehlt(Key_Suffix(node.key).toLongLong());
        });
    on(Btree, &Tree::keyPressed, this, &Hinterlegungsbaum::Teiltaste);
    Btree->setDrops(&Hinterlegungsbaum::nimmt);
    on(Btree, &Tree::dropped, this,
       [this](const TreeNode& node, const DraggedText& text) { aufnehmen(text, node); });
}

void Hinterlegungsbaum::aufnehmen(const DraggedText& text, const TreeNode& teil) {
    if (const qint64 AA_ID = ablegen(teil, text))
        Q_EMIT Teil_abgelegt(AA_ID);
}

void Hinterlegungsbaum::entfernen(const QList<qint64>& AA_IDs) {
    const QString was = AA_IDs.size() == 1 ? Btree->node("K." + QString::number(AA_IDs[0])).text
                                           : QString("%1 Teile").arg(AA_IDs.size());
    if (AA_IDs.isEmpty() || !ask(was + " entfernen ?"))
        return;
    Transaction alle(oDatenbank->cn);
    for (const qint64 AA_ID : AA_IDs)
        Einfuegen_Hinterlegung(Behaelter_, {}, AA_ID);
    alle.commit();
    zeigen(Behaelter_);
}

void Hinterlegungsbaum::zeigen(qint64 Artikel_id) {
    const BusyPointer beschaeftigt;
    Recordset artikel(oDatenbank->cn,
                      "Select Matchcode,Kurztext from Artikel where Artikel_id=" + SQL_Zahl(Artikel_id));
    const qint64 bisheriger = std::exchange(Behaelter_, artikel.next() ? Artikel_id : 0);
    if (Behaelter_ == 0) {
        if (ATree->count() == 0)
            Auswahl_aufbauen();
        else
            ATree->reload(); // services have come or have other names
        setCurrentWidget(ATree);
    } else {
        const TreeNode wurzel = {.key = "A." + QString::number(Behaelter_),
                                 .text = artikel[0].text() + " - " + artikel[1].text(),
                                 .picture = "root",
                                 .tag = QString::number(Behaelter_),
                                 .bold = true,
                                 .openable = true};
        if (Behaelter_ == bisheriger) { // what was chosen there stays so
            Btree->change(wurzel);
            Btree->reload(wurzel.key);
        } else {
            Btree->clear();
            Btree->add(wurzel);
            Btree->setOpen(wurzel.key, true);
            Btree->add({.key = Zurueck, .text = "Zurück", .picture = "go-previous", .color = look::heading});
            Legende_anzeigen(Btree, Artikelauswahl::Artikelbilder(Btree));
            Btree->select(wurzel.key);
        }
        setCurrentWidget(Btree);
    }
    setFocusProxy(currentWidget());
    Q_EMIT gewechselt();
}

void Hinterlegungsbaum::Auswahl_aufbauen() {
    const QString wurzel = "root_Artikelstamm";
    ATree->add(Hauptknoten({.key = wurzel, .text = "Artikelstamm", .picture = "root"}));
    for (const auto& [key, text] : {std::pair("L", "Leistungen"), std::pair("P", "Pakete")})
        ATree->Wurzel({.key = key, .text = text, .parent = wurzel});
    ATree->setOpen(wurzel, true);
}

QList<TreeNode> Hinterlegungsbaum::Teile(const QString& oben, qint64 Artikel_id) {
    QList<TreeNode> knoten;
    Recordset teile(oDatenbank->cn,
                    "Select AA.A_A_id,A.Artikel_id,A.Matchcode,A.Kurztext,A.Stufe,A.Fremd_artikel,(select "
                    "count(*) from Ast_A_A as T where T.Artikel_id=A.Artikel_id) as Teile from Ast_A_A as AA "
                    "left join Artikel as A on A.Artikel_id=AA.Artikel_n_id where AA.Artikel_id="
                        + SQL_Zahl(Artikel_id) + " order by AA.nn,AA.A_A_id");
    while (teile.next()) {
        const bool fehlt = teile["Artikel_id"].isNull();
        knoten << TreeNode{.key = (oben.startsWith("A.") ? "K" : oben) + u'.' + teile["A_A_id"].text(),
                           .text = fehlt ? QString("(gelöschter Artikel)")
                                         : teile["Matchcode"].text() + " - " + teile["Kurztext"].text(),
                           .picture = fehlt ? QString() : Artikelbild(teile),
                           .tag = teile["Artikel_id"].text(),
                           .openable = teile["Teile"].wholeOr(0) > 0};
    }
    return knoten;
}

void Hinterlegungsbaum::Teiltaste(QKeyEvent* event) {
    const TreeNode node = Btree->selected();
    const bool teil = node.level == 2 && !istLegende(node);
    if (event->key() == Qt::Key_Insert) {
        event->accept();
        if (const DraggedText text = Markierte_(); nimmt(node, text))
            ablegen(node, text);
    } else if (event->key() == Qt::Key_Delete && teil) {
        event->accept();
        entfernen({Key_Suffix(node.key).toLongLong()});
    }
}

bool Hinterlegungsbaum::nimmt(const TreeNode& node, const DraggedText& text) {
    return (node.key.startsWith("A.") || (node.level == 2 && !istLegende(node))) && Artikelzug(text);
}

/// The first new part's row in Ast_A_A; 0 when the user leaves it as it is.
qint64 Hinterlegungsbaum::ablegen(const TreeNode& node, const DraggedText& text) {
    const bool ersetzen = node.level == 2;
    if (ersetzen && !ask(node.text + " ersetzen ?"))
        return 0;
    qint64 erster = 0;
    {
        const BusyPointer beschaeftigt;
        Transaction alles(oDatenbank->cn);
        erster = Einfuegen_Hinterlegung(Behaelter_, Artikelzug(text).Artikel_ids(),
                                        ersetzen ? Key_Suffix(node.key).toLongLong() : 0);
        alles.commit();
    }
    zeigen(Behaelter_);
    return erster;
}
