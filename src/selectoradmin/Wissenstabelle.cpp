#include "selectoradmin/Wissenstabelle.h"

#include "articles/Artikelzug.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Window.h"

Wissenstabelle::Wissenstabelle() {
    auto* leer = named(new QFrame, "Pic_Blatt");
    leer->setFrameShape(QFrame::StyledPanel);
    leer->setBackgroundRole(QPalette::Base);
    leer->setAutoFillBackground(true);
    addWidget(leer);
    VSFlexGrid1 = named(new Grid, "VSFlexGrid1");
    VSFlexGrid1->setHint("Nichts gefunden.");
    addWidget(VSFlexGrid1);
    setFocusProxy(VSFlexGrid1);
    VSFlexGrid1->setDragText([this] { return Artikelzug(Ids_von(Gewaehlte())).Text(); });
    on(VSFlexGrid1, &Grid::selectionMoved, this, &Wissenstabelle::gewechselt);
}

bool Wissenstabelle::zeigen(const Wissenswahl& wahl, Antwortmodus modus, const Auswahl& auswahl, bool Test) {
    const BusyPointer beschaeftigt;
    const Inhalt inhalt = wahl.Zubehoer_von != 0          ? Zubehoer
                          : modus == Antwortmodus::Seiten ? Seiten
                                                          : Artikel;
    const Wissensliste liste = inhalt == Zubehoer ? Wissensliste_Zubehoer(wahl.Zubehoer_von)
                               : inhalt == Seiten
                                   ? Wissensliste_Seiten(wahl.Seitenbedingung, wahl.mit_Antworten)
                                   : Wissensliste_Artikel(wahl.Artikelbedingung, modus, auswahl);
    const QList<Zubehoerartikel> gewaehlte = wahl == wahl_ ? Gewaehlte() : QList<Zubehoerartikel>();
    auto tabelle = liste.zeigen(VSFlexGrid1, Test);
    if (!tabelle)
        return false;
    tabelle_ = std::move(tabelle);
    inhalt_ = inhalt;
    wahl_ = wahl;
    markieren(Ids_von(gewaehlte));
    setCurrentWidget(VSFlexGrid1);
    Q_EMIT gewechselt();
    return true;
}

/// Pages stand there once for each answer: none of the others is meant.
void Wissenstabelle::markieren(const QList<qint64>& Artikel_ids) {
    const QSet<qint64> ids(Artikel_ids.begin(), Artikel_ids.end());
    QList<int> zeilen;
    for (int zeile = 1; zeile <= Anzahl() && !ids.isEmpty() && inhalt() != Seiten; ++zeile)
        if (ids.contains(VSFlexGrid1->text(zeile, "A_ID").toLongLong()))
            zeilen << zeile;
    VSFlexGrid1->setCurrent(zeilen.value(0));
    VSFlexGrid1->setSelectedRows(zeilen);
}

QList<qint64> Wissenstabelle::ids(Inhalt inhalt, const char* spalte) const {
    return this->inhalt() == inhalt ? tabelle_->Ids(spalte) : QList<qint64>();
}

QList<qint64> Wissenstabelle::Artikel_ids() const {
    return ids(Artikel, "A_ID");
}

QList<Zubehoerartikel> Wissenstabelle::Gewaehlte() const {
    QList<Zubehoerartikel> artikel;
    for (const int zeile :
         inhalt() == Artikel || inhalt() == Zubehoer ? VSFlexGrid1->selectedRows() : QList<int>())
        if (const qint64 id = VSFlexGrid1->text(zeile, "A_ID").toLongLong(); id != 0)
            artikel << Zubehoerartikel{id, VSFlexGrid1->text(zeile, "Gruppe").toLongLong()};
    return artikel;
}

QMap<qint64, QList<qint64>> Wissenstabelle::Seiten_nach_Antworten() const {
    QMap<qint64, QList<qint64>> seiten;
    for (const int zeile : inhalt() == Seiten ? markierte_Zeilen() : QList<int>())
        seiten[VSFlexGrid1->text(zeile, "F_ID").toLongLong()]
            << VSFlexGrid1->text(zeile, "A_ID").toLongLong();
    return seiten;
}

Wissenstabelle::Zeile Wissenstabelle::aktueller_Artikel() const {
    if (inhalt() != Artikel || VSFlexGrid1->currentRow() == 0)
        return {};
    return {tabelle_->cGridSpalteText("A_ID").toLongLong(),
            tabelle_->cGridSpalteText("matchcode") + " - " + tabelle_->cGridSpalteText("Bezeichnung")};
}
