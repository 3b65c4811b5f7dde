#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"

class QToolButton;

/// Number, dates, kind, clerk, agent and search name of the document, and the tabs of its type.
class Vorgangskopf : public QWidget, public Vorgangsteil {
    Q_OBJECT
public:
    explicit Vorgangskopf(Vorgangsstand& stand, QWidget* parent = nullptr);

    /// Before another document is shown. One without a date shows today's, a new one until its first entry.
    void neuer_Vorgang();
    void zeigen(const Cl_Vorgang& vorgang) override;
    void uebertragen(Cl_Vorgang& vorgang) const override;

    void Laden_Mitarbeiter(); ///< anew: somebody may have entered or changed some
    /// Before another customer is chosen: a search name that came from the former one, or with a copy, goes.
    void Suchname_freigeben();
    /// Where typing goes on after the customer's address.
    TextBox* TX_Suchname;
    ComboBox* cb_Vorgangsart; ///< kind of invoice, order, ...

Q_SIGNALS:
    void Vorgangstyp_gewaehlt(Beleg vorgangstyp); ///< a new document of that type is wanted
    void Vorgangsart_gewaehlt();                  ///< other standard texts belong to it
    void Nummer_aendern();

private:
    void aufbauen();
    void Laden_Vorgangsarten(Beleg vorgangstyp);
    void Art_waehlen();

    Vorgangsstand& stand_;
    qint64 Bearbeiter_ = 0;     ///< the clerk that was chosen last
    QString Vorschlag_;         ///< search name that nobody has typed
    QList<QToolButton*> Reiter; ///< tabs by Dokumentart::mit_Reiter()
    Label *lb_Vorgangstyp, *V_nummer, *Label_Art, *Label_Datum, *Label_Vertreter, *Lb_VorgangZu;
    QToolButton* cmd_VNR_edit;
    DateBox* VDatum[2];
    QDate Tag_; ///< the document's; a second date that is the same goes along with it
    ComboBox *cb_Bearbeiter, *cb_Vertreter; ///< clerk, agent
};
