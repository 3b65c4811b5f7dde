#pragma once

#include "articlewindow/Befehlsrahmen.h"
#include "platform/data/Recordset.h"

/// What is to be done with the current article; a new one needs none.
enum class Bearbeitung { Neuanlage, Umbenennen, Kopieren, Zusammenfassen };

/// One for a new article, or for the current one.
class Artikelrahmen : public Befehlsrahmen {
    Q_OBJECT
public:
    bool folgen() override;

protected:
    Artikelrahmen(Artikelsicht& sicht, const QString& name, const QString& titel);
    /// Reads the article, if there is one; its number stands in the title.
    Recordset beginnen(Bearbeitung art);
    /// An Error when the article has been changed since, by a colleague or in the list.
    void Stand_pruefen() const;

    Bearbeitung art_ = Bearbeitung::Neuanlage;
    qint64 Ziel_id_ = 0;
    Label* Kopierhinweis_; ///< what a copy doesn't take along

private:
    bool unveraendert() const;

    QString gelesen_; ///< changed since, it must not come back from here
};

/// Enters or renames an article as it is bought.
class Frm_artikelneu : public Artikelrahmen {
    Q_OBJECT
public:
    explicit Frm_artikelneu(Artikelsicht& sicht);
    void vorbereiten(Bearbeitung art);
    bool folgen() override;

private:
    void speichern();

    TextBox *tx_artikelmatchcode, *Tx_ArtikelKBN, *tx_artikelkurztext;
    ComboBox* Cb_lieferant;
    Label* LB_Lieferant; ///< what the supplier adds to the number
    QString bisher_;     ///< number of the article to be renamed
    int Lieferant_ = 0;  ///< whose articles are listed
};

/// Enters, renames or copies a package or service; puts one article of any kind into another.
class Frm_leistungneu : public Artikelrahmen {
    Q_OBJECT
public:
    explicit Frm_leistungneu(Artikelsicht& sicht);
    void vorbereiten(Bearbeitung art);

private:
    void speichern();

    TextBox *tx_leistungmatchcode, *tx_leistungkurztext;
    ComboBox* Cb_Kategorie;
    CheckBox* Chk_Hinterlegung;
    Label* Teilehinweis_;
};
