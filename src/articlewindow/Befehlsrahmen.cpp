#include "articlewindow/Befehlsrahmen.h"

#include "platform/forms/Window.h"
#include "platform/text/Error.h"

Befehlsrahmen::Umfang Befehlsrahmen::Umfangswahl(const QString& name) {
    const Umfang umfang = {named(new OptionButton("Anzeige"), name, 0),
                           named(new OptionButton("Mark."), name, 1)};
    umfang.Anzeige->setToolTip("Alle angezeigten Artikel");
    umfang.Markierte->setToolTip("Nur die markierten Artikel");
    umfang.Markierte->setChecked(true);
    Zeile(Reihe({umfang.Anzeige, umfang.Markierte}, 1));
    return umfang;
}

void Befehlsrahmen::voreinstellen(const Umfang& umfang) {
    (sicht_.Artikel_ids(false).isEmpty() ? umfang.Anzeige : umfang.Markierte)->setChecked(true);
    for (CheckBox* haken : findChildren<CheckBox*>())
        haken->setChecked(false);
}

QList<qint64> Befehlsrahmen::Gewaehlte(const Umfang& umfang) {
    QList<qint64> ids = sicht_.Artikel_ids(umfang.alle());
    if (ids.isEmpty() && !umfang.alle()) {
        Q_EMIT fertig();
        throw Error("Es wurden keine Datensätze ausgewählt");
    }
    return ids;
}
