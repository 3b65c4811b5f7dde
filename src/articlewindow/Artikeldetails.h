#pragma once

#include "articlewindow/Hinterlegungsbaum.h"
#include "articlewindow/Textblatt.h"
#include "gridframe/cGridTabelle.h"

class Label;

/// The lower panel of the article master window: what an article consists of, its picture and text, or where
/// it is in use. Text and use follow the current article; the parts stay with their package, so that articles
/// of any list can be dragged onto it.
class Artikeldetails : public QWidget {
    Q_OBJECT
public:
    enum Ansicht { Keine, Hinterlegung, Text, Verwendung };
    explicit Artikeldetails(const std::function<DraggedText()>& Markierte);

    /// For an article; 0: none.
    void zeigen(Ansicht ansicht, qint64 Artikel_id);
    void folgen(qint64 Artikel_id);
    void auffrischen(); ///< what the list tells of articles that have changed
    Ansicht gezeigt() const { return ansicht_; }
    qint64 Behaelter() const { return ansicht_ == Hinterlegung ? baum_->Behaelter() : 0; }
    void Text_tippen(QKeyEvent* taste); ///< and all that follows
    void Text_speichern() { text_->speichern(); }

private:
    void Teile_zeigen();
    void Preis_vergleichen(); ///< with what its parts cost by now
    void Verwendung_zeigen(qint64 Artikel_id);

    Ansicht ansicht_ = Keine;
    Hinterlegungsbaum* baum_;
    Textblatt* text_;
    Label* Preishinweis_;
    QWidget *liste_, *links_; ///< the parts, and of them the tree with its hint
    Grid* VSFlexGrid3;
    std::unique_ptr<cGridTabelle> tabelle_;
};
