#pragma once

#include "layoutwindows/Briefpapierblatt.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Window.h"
#include "platform/richtext/RichTextBox.h"

class QGridLayout;

// The dialogs for one item of a letterhead. OK writes to the sheet what was changed, nothing else.

class frm_Formeditor_frames : public Window {
    Q_OBJECT
public:
    const Blattelement& Element() const { return element_; } ///< also one that OK has made

protected:
    /// `rahmen` is the frame's name.
    frm_Formeditor_frames(const QString& rahmen, const QString& titel, Briefpapierblatt& blatt,
                          const Blattelement& element, QWidget* owner);
    void Knoepfe(const QString& ok, const QString& abbrechen);
    /// False, perhaps after a message, keeps the dialog open.
    virtual bool uebernehmen() = 0;

    Briefpapierblatt& blatt_;
    Blattelement element_;
    QFrame* const rahmen_;
    QGridLayout* const inhalt_;
};

/// A length in centimetres. Until somebody changes it, the twips behind it stay as they are.
class Laengenfeld : public NumberBox {
    Q_OBJECT
public:
    Laengenfeld();
    void setTwips(double twips);
    double Twips() const;

private:
    double twips_ = 0, gezeigt_ = 0;
};

double cm_to_twips(double cm);
double twips_to_cm(double twips); ///< one decimal

/// How high a marker or the border line stands.
class frm_y : public frm_Formeditor_frames {
    Q_OBJECT
public:
    frm_y(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner);

protected:
    bool uebernehmen() override;

private:
    Laengenfeld* Text8;
};

/// The logo's box; without an index a new one in the middle of the page.
class frm_logo : public frm_Formeditor_frames {
    Q_OBJECT
public:
    frm_logo(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner);

protected:
    bool uebernehmen() override;

private:
    Laengenfeld *Text4, *Text5, *Text6, *Text7;
};

/// Place and size of a text or picture, and which picture it is.
class frm_eigenschaften : public frm_Formeditor_frames {
    Q_OBJECT
public:
    frm_eigenschaften(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner);

protected:
    bool uebernehmen() override;

private:
    void Bild_waehlen();
    void Hoehe_anpassen();

    QString Bild_Datei_;
    double Seitenverhaeltnis_ = 0; ///< height by width of the picture
    double angepasst_ = 0;         ///< the width that the height goes with
    Laengenfeld *Text0, *Text1, *Text2, *Text3;
    PictureBox* Picture1 = nullptr;
};

/// The text of a text item.
class frm_rtf : public frm_Formeditor_frames {
    Q_OBJECT
public:
    frm_rtf(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner);

protected:
    bool uebernehmen() override;

private:
    RichTextBox* RichTextBox1;
};
