#pragma once

#include "gridframe/cGridTabelle.h"
#include "platform/forms/Controls.h"

#include <QGroupBox>

/// The accessories of an article, of the others in its groups, and of those that have the same ones. Places
/// and quantities are edited here.
class Zubehoerrahmen : public QGroupBox {
    Q_OBJECT
public:
    Zubehoerrahmen();
    void zeigen(qint64 Artikel_id, const QString& Text);

private:
    enum Ansicht { andere_Artikel, Zubehoer_der_anderen };

    void aufbauen();
    void alle_AlternativArtikel();
    void Artikel_zeigen(qint64 Artikel_id, const QString& Text);
    void setAnsicht(Ansicht ansicht);
    void unten_zeigen();
    void anderes_Zubehoer_zeigen();

    qint64 Artikel_id_ = 0; ///< the one whose accessories are shown
    ComboBox *cb_alternativgruppe, *cb_AlternativArtikel, *cb_GruppenArtikel;
    Label *lb_Leistung, *Label1;
    Grid *VSFlexGrid1, *VSFlexGrid2;
    std::array<PictureButton*, 2> cmd4{};
    std::unique_ptr<cGridTabelle> oben_, unten_;
};
