#pragma once

#include "articleupkeep/Datanormsatz.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

/// Shows and changes one record of the supplier's price database that is open.
///
///     if (dn_Edit::anzeigen(dn_id)) ...            it was changed or deleted
class dn_Edit : public Window {
    Q_OBJECT
public:
    static bool anzeigen(qint64 dn_id);

private:
    explicit dn_Edit(qint64 dn_id);
    void uebernehmen();
    void loeschen();

    Datanormsatz satz_;
    QList<TextBox*> Text1; ///< in the order of Datanormsatz::Spalten
    CheckBox* chk_löschen;
    bool geändert_ = false;
};
