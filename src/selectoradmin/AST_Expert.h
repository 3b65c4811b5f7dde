#pragma once

#include "articles/Artikelsuche.h"
#include "database/cl_Datenbank.h"
#include "selectoradmin/Gruppenmenue.h"
#include "shell/Modulfenster.h"

class Zubehoerrahmen;

/// Where the office writes down what the product selector asks, what the answers exclude and what belongs
/// together, and tries it out.
class AST_Expert : public Modulfenster {
    Q_OBJECT
public:
    AST_Expert();

private:
    void aufbauen();
    void Kopf_aufbauen();
    void Rand_aufbauen();
    QWidget* Inhalt();
    void verbinden();
    void Befehle_anbieten();

    void Ordnung_waehlen(Wissensnavigation::Ordnung ordnung);
    void Baum_aufbauen(Wissensnavigation::Ordnung ordnung);
    void setModus(Antwortmodus modus);
    void Modus_gewaehlt(Antwortmodus modus);
    void Ansicht_umschalten(Antwortbereich::Ansicht ansicht);

    void Filtern_Baumknoten(const TreeNode& node);
    bool auflisten(const Wissenswahl& wahl); ///< false when the query failed
    void suchen();
    void Gruppen_neu_laden();

    void Frage_bearbeiten(qint64 Frage_id);
    void Frage_loeschen();
    void Fragen_neu_laden(qint64 neue = 0);
    void Ausschluss_aufheben(const QList<qint64>& Value_ids);
    void Zubehoer_zeigen();

    const Datenbankzugang datenbank_;
    Wissensteile teile_{};
    Zuordnungsbefehle* befehle_;
    Gruppenmenue* menue_;
    Artikelsuche* frm_suche;
    ComboBox* cb_alternativgruppe;
    SidePane* zubehoerpane_;
    Zubehoerrahmen* zubehoer_;

    // By their numbers, from 1 or 0 as the captions count
    std::array<PictureButton*, 5> cmd1{}, cmd2{};
    std::array<PictureButton*, 4> Command1{}, cmd3{};
    PictureButton *Export_, *Zubehoer_;
    CheckBox* Chk_Test;

    Antwortmodus modus_ = Antwortmodus::Alle;
    QString Filterknoten_;   ///< whose list is shown
    QString Knoten_daneben_; ///< was chosen in the tree when that was listed, or found
};
