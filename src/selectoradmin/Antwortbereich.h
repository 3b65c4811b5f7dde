#pragma once

#include "articles/Artikelauswahl.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Panes.h"
#include "selectoradmin/Wissenslisten.h"

/// The lower part of the window: the questions with their answers, what excludes an article, or the services.
/// Here the user registers answers to try out what they leave.
///
///     bereich->zeigen(Antwortbereich::Fragen);
///     tabelle->zeigen(wahl, Antwortmodus::Uebrige, bereich->auswahl());
class Antwortbereich : public Splitter {
    Q_OBJECT
public:
    Antwortbereich();

    enum Ansicht { keine, Fragen, Bezug, Leistungen };
    Ansicht ansicht() const { return isHidden() ? keine : ansicht_; }
    /// `Artikel_id` is the one whose exclusion the Bezug tells.
    void zeigen(Ansicht ansicht, qint64 Artikel_id = 0);
    void schliessen() { hide(); }
    void folgen(qint64 Artikel_id); ///< another article is the current one
    void setTest(bool Test) { Test_ = Test; }

    /// The registered answers and, as long as some are marked, the services that are listed.
    Auswahl auswahl() const;

    Antwort aktuelle_Antwort() const;     ///< of the question that is shown; without Value_id: none
    qint64 aktuelle_Leistung() const;     ///< 0: none
    QList<qint64> Leistungen_ids() const; ///< the marked ones
    qint64 Frage_id() const;              ///< chosen in the tree; 0: none
    QString Frage() const { return ATree->selected().text; } ///< as the tree shows it

    /// After questions have changed. The chosen one stays so, unless a new one takes its place.
    void Fragen_neu_laden(qint64 neue = 0);

Q_SIGNALS:
    void gewechselt(); ///< another node is chosen
    void Frage_neu();
    void Frage_aendern();
    void Frage_loeschen();
    /// By these answers the article shall be excluded no more.
    void Ausschluss_aufheben(const QList<qint64>& Value_ids);

private:
    enum class Liste { keine, Antworten, Leistungen, Ausschluss, Antwortvektor };

    QWidget* Baumseite();
    QWidget* Listenseite();
    void Baum_aufbauen();
    void Knoten_zeigen(const TreeNode& node, bool neu);
    QStringList Fragenknoten() const; ///< one that follows several questions has as many
    void auflisten(Liste welche, const Wissensliste& liste);
    void nichts_auflisten();

    void registrieren();
    void alle_loeschen();
    void aus_Vektor_entfernen();
    void kennzeichnen();
    QList<qint64> ids(Liste welche, const char* spalte, bool alle = false) const;

    Ansicht ansicht_ = keine;
    bool Test_ = false;
    QList<Antwort> Antwortvektor_; ///< one to a question, in the order in which they were asked
    QList<qint64> Leistungen_;     ///< registered, for their marks
    qint64 Artikel_id_ = 0;

    Artikelauswahl* ATree;
    QWidget *baumseite_, *FRM_Icons;
    Label* lb_Grid3;
    QList<PictureButton*> cmd7; ///< register, clear all, take back, exclude no more
    Grid* VSFlexGrid3;
    std::unique_ptr<cGridTabelle> tabelle_;
    Liste liste_ = Liste::keine;
    QString Knoten_; ///< whose list that is
};
