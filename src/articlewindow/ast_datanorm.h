#pragma once

#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

/// Writes the office's own services as a price file in the DATANORM format.
class ast_datanorm : public Window {
    Q_OBJECT
public:
    explicit ast_datanorm(QWidget* owner = nullptr);

private:
    void exportieren();

    ComboBox* cb_version;
    DateBox* DTPicker1;
    TextBox *tx_waehrung, *tx_exportfile;
    TextBox* tx_kopf[3]; ///< name of the data, copyright, author
    CheckBox *chk_Leistungen, *Chk_Sonderleistungen;
    Label* lb_gespeichert;
};
