#include "layoutwindows/frm_Formeditor.h"

frm_Formeditor::frm_Formeditor(const Drucklayout& blatt, const QString& datei, QWidget* owner)
    : Window("frm_Formeditor", owner), Edit_FormLayout(datei), Drucklayout_Werte(blatt) {
}
