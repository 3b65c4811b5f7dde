#pragma once

#include "layoutwindows/Briefpapierblatt.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"

class Briefpapieransicht;
class frm_Formeditor_frames;
class QMenu;

/// The letterhead editor: texts, pictures, the logo's box and the border line are placed on a sheet that
/// shows the margins of a page layout.
///
///     auto* editor = new frm_Formeditor(Laden_Drucklayout(), "C:\\Druckvorlagen\\Briefpapier.flt", this);
///     editor->openModal();
///     if (editor->Edit_FormLayout != bisher) ...
class frm_Formeditor : public Window {
    Q_OBJECT
public:
    /// `datei`: the letterhead to edit; "" begins a new one.
    explicit frm_Formeditor(const Drucklayout& blatt, const QString& datei = {}, QWidget* owner = nullptr);

    /// The file last opened or saved; "" for a letterhead without one.
    QString Edit_FormLayout;
    /// As handed over, with AdrMarginTop and NumMarginTop as they stood at the last saving.
    Drucklayout Drucklayout_Werte;

protected:
    Closing mayClose() override;

private:
    void aufbauen();
    QWidget* Werkzeuge();

    void neu();
    void laden(const QString& datei);
    void oeffnen();
    bool Speichern(); ///< false when it was given up
    /// Saves them or may drop them.
    bool Aenderungen_geklaert();
    void setDatei(const QString& datei);

    void einfuegen(Blattelement::Arten art);
    void bearbeiten();
    void Eigenschaften();
    void zeigen(frm_Formeditor_frames* dialog);
    void Menue_zeigen(const QPoint& ort);
    void aktualisieren(); ///< after a change of the letterhead

    const std::shared_ptr<PrintDocument> document_;
    Briefpapierblatt blatt_;
    QByteArray Dateiinhalt_; ///< of Edit_FormLayout, when last read or written here
    QString Formeditor_Verzeichnis_;

    Briefpapieransicht* VSPrinter1;
    Label* label_modus; ///< what is being done
    PictureButton* cmd_Speichern;
    QMenu* popupmenu1;
    QAction *menue_Bearbeiten, *menue_Loeschen;
};
