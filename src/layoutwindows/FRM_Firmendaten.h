#pragma once

#include "layoutwindows/Firmendaten.h"
#include "platform/forms/Controls.h"

/// The business's own address, the line above its customers' addresses, and its logo.
class FRM_Firmendaten : public QWidget {
    Q_OBJECT
public:
    explicit FRM_Firmendaten(QWidget* parent = nullptr);

    void Laden();
    bool geaendert() const { return Eingaben() != bisher_; }
    void speichern();

Q_SIGNALS:
    void gespeichert();

private:
    void aufbauen();
    QWidget* Logorahmen();
    Firmendaten Eingaben() const;
    void Logo_laden();
    void Logo_waehlen();
    void Logo_zeigen();

    QMap<QString, TextBox*> TX_Adresse; ///< by column
    TextBox* tx_adresse_firma;
    CheckBox* Chk_Firmenadresse;
    PictureButton* cmd_Logo;
    Label *tx_logo, *tx_width;
    NumberBox *logo_indenttop, *logo_height;
    QPushButton* Command4;

    Firmendaten bisher_;             ///< as stored
    std::optional<Firmenlogo> Logo_; ///< what its boxes say comes on top
};
