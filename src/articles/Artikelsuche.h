#pragma once

#include "platform/forms/Controls.h"

#include <QGroupBox>

/// The search criteria above a list of articles.
///
///     suche->setStufen({{"Leistung", 102}, {"Paket", 101}}, 102);
///     on(suche, &Artikelsuche::suchen, this, [this] { listen("from Artikel as A", suche->Bedingung()); });
class Artikelsuche : public QGroupBox {
    Q_OBJECT
public:
    /// "RGr.:" looks in this column.
    explicit Artikelsuche(const QString& Rabattspalte = "Rabattgruppe");

    /// Levels to choose from; without a key it stands for all. Clearing returns to `vorgabe`.
    void setStufen(const QList<std::pair<QString, QVariant>>& stufen, const QVariant& vorgabe);
    /// A criterion of the window's own, which it adds to the Bedingung() itself.
    void ergaenzen(const QString& Beschriftung, QWidget* eingabe);
    /// A supplier's records have no levels.
    void setSortiment(bool Sortiment);

    /// On "Artikel as A" or on "DNA_Datanorm as A"; "" for all.
    QString Bedingung() const;
    void leeren();
    void beginnen(); ///< typing replaces the number that was looked for before

Q_SIGNALS:
    void suchen(); ///< by the button, or by Enter in a field
    void Stufe_gewaehlt();

private:
    TextBox *tx_kbn, *tx_bez, *tx_Rgr, *tx_HGR, *tx_Wgr;
    CheckBox* chk_volltext;
    ComboBox* cb_Suchkat;
    const QString Rabattspalte_;
    QVariant vorgabe_;
    bool Sortiment_ = false;
};

/// All levels as the user chooses them, "102-Leistung", with their numbers.
QList<std::pair<QString, QVariant>> Artikelstufen();
