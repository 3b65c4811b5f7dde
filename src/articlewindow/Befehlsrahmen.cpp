#include "articlewindow/Befehlsrahmen.h"

#include "articleupkeep/Artikeleigenschaften.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"
#include "platform/text/Error.h"

Mengenrahmen::Mengenrahmen(Artikelsicht& sicht, const QString& name, const QString& titel,
                           const QString& umfang)
    : Befehlsrahmen(sicht, name, titel), Anzeige_(named(new OptionButton("Anzeige"), umfang, 0)),
      Markierte_(named(new OptionButton("Mark."), umfang, 1)) {
    Anzeige_->setToolTip("Alle angezeigten Artikel");
    Markierte_->setToolTip("Nur die markierten Artikel");
    Markierte_->setChecked(true);
    Zeile(Reihe({Anzeige_, Markierte_}, 1));
}

bool Mengenrahmen::folgen() {
    const QList<qint64> ids = sicht_.Artikel_ids(false);
    if (ids != std::exchange(markierte_, ids) && !ids.isEmpty()) // all others aren't meant when none is left
        Markierte_->setChecked(true);
    return true;
}

void Mengenrahmen::voreinstellen() {
    markierte_ = sicht_.Artikel_ids(false);
    (markierte_.isEmpty() ? Anzeige_ : Markierte_)->setChecked(true);
    for (CheckBox* haken : findChildren<CheckBox*>())
        haken->setChecked(false);
}

QList<qint64> Mengenrahmen::Gewaehlte() {
    QList<qint64> ids = sicht_.Artikel_ids(alle());
    if (ids.isEmpty() && !alle()) {
        Q_EMIT fertig();
        throw Error("Es wurden keine Datensätze ausgewählt");
    }
    return ids;
}

bool Mengenrahmen::gemeint(const QList<qint64>& ids, const QString& was, int ohne_Frage) const {
    const QString anzahl = ids.size() > 1 ? QString::number(ids.size()) + u' ' : QString();
    return !alle() || ids.size() <= ohne_Frage
           || ask("Sollen wirklich alle " + anzahl + "angezeigten Artikel " + was + " werden ?");
}

bool Mengenrahmen::aendern(const Artikeleigenschaften& neue) {
    const QList<qint64> ids = Gewaehlte();
    if (neue != Artikeleigenschaften() && !gemeint(ids, "geändert"))
        return false;
    neue.setzen(ids);
    Q_EMIT fertig();
    if (ids.isEmpty())
        throw Error("Keine Artikel zur Eigenschaftenänderung ausgewählt!");
    sicht_.Liste_neu_laden();
    return true;
}
