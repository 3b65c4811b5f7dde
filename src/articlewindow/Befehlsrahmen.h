#pragma once

#include "articlewindow/Artikelsicht.h"
#include "shell/Eingaberahmen.h"

struct Artikeleigenschaften;

/// One whose operation is about the articles of a window.
class Befehlsrahmen : public Eingaberahmen {
    Q_OBJECT
public:
    Befehlsrahmen(Artikelsicht& sicht, const QString& name, const QString& titel)
        : Eingaberahmen(name, titel), sicht_(sicht) {}

protected:
    Artikelsicht& sicht_;
};

/// One for many articles: all that are listed, or the marked ones. What the user marks later counts, too.
class Mengenrahmen : public Befehlsrahmen {
    Q_OBJECT
public:
    bool folgen() override;

protected:
    /// `umfang`: name of the two options.
    Mengenrahmen(Artikelsicht& sicht, const QString& name, const QString& titel, const QString& umfang);

    /// The marked articles, when there are any; no box is ticked.
    void voreinstellen();
    bool alle() const { return Anzeige_->isChecked(); }
    /// Their ids. Without any marked the pane closes, so that the user can mark some.
    QList<qint64> Gewaehlte();
    /// Asks whether all that are listed are meant; up to `ohne_Frage` of them are. `was`: "gelöscht"
    bool gemeint(const QList<qint64>& ids, const QString& was, int ohne_Frage = 1) const;
    bool aendern(const Artikeleigenschaften& neue); ///< false when they weren't meant

    OptionButton *Anzeige_, *Markierte_;
    QList<qint64> markierte_; ///< when the options were set
};
