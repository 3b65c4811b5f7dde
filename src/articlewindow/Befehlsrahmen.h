#pragma once

#include "articlewindow/Artikelsicht.h"
#include "shell/Eingaberahmen.h"

/// One whose operation is about the articles of a window.
class Befehlsrahmen : public Eingaberahmen {
    Q_OBJECT
public:
    Befehlsrahmen(Artikelsicht& sicht, const QString& name, const QString& titel)
        : Eingaberahmen(name, titel), sicht_(sicht) {}

protected:
    struct Umfang {
        OptionButton *Anzeige, *Markierte;
        bool alle() const { return Anzeige->isChecked(); }
    };
    Umfang Umfangswahl(const QString& name);
    /// The marked articles, when there are any; no box is ticked.
    void voreinstellen(const Umfang& umfang);
    /// Their ids. Without any marked the pane closes, so that the user can mark some.
    QList<qint64> Gewaehlte(const Umfang& umfang);

    Artikelsicht& sicht_;
};
