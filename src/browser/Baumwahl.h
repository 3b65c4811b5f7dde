#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"

class Artikelquellen;
class QStackedWidget;
class Vorgangsbaum;

/// The left column of the transaction window: the tree of the documents, or one from which positions come.
class Baumwahl : public QWidget, public Vorgangsteil {
    Q_OBJECT
public:
    /// As the buttons are numbered.
    enum Modus { Vorgaenge = 2, Preisliste, Sonstige };

    explicit Baumwahl(Vorgangsstand& stand);
    Vorgangsbaum* const vorgaenge;
    Artikelquellen* const quellen;

    Modus modus() const { return modus_; }
    void waehlen(Modus modus); ///< and tells it, unless it is chosen already
    void Artikel_anbieten();   ///< instead of documents: the user goes on with positions

    void zeigen(const Cl_Vorgang& vorgang) override; ///< a dunning letter has no articles
    void uebertragen(Cl_Vorgang&) const override {}

Q_SIGNALS:
    void gewechselt();

private:
    QWidget* Modi_;
    QList<PictureButton*> CMD_Tree;
    QStackedWidget* baeume_;
    Modus modus_ = Vorgaenge;
};
