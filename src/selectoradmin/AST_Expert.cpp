#include "selectoradmin/AST_Expert.h"

#include "database/Lesen.h"
#include "platform/forms/Dialogs.h"
#include "selectoradmin/Antwortzuordnung.h"
#include "selectoradmin/Artikelgruppen.h"
#include "selectoradmin/Wissenszweige.h"
#include "selectoradmin/Zubehoerrahmen.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

using Ordnung = Wissensnavigation::Ordnung;

AST_Expert::AST_Expert() : Modulfenster("AST_Expert") {
    const BusyPointer beschaeftigt;
    aufbauen();
    befehle_ = new Zuordnungsbefehle(teile_, this);
    menue_ = new Gruppenmenue(teile_, this);
    verbinden();
    Gruppen_neu_laden();
    setModus(Antwortmodus::Alle);
    Ordnung_waehlen(Ordnung::Artikel);
    teile_.navigation->setFocus();
}

void AST_Expert::verbinden() {
    for (const Ordnung ordnung :
         {Ordnung::Artikel, Ordnung::Preisliste, Ordnung::Alternativgruppen, Ordnung::Merkmale})
        on(cmd1[ordnung], &PictureButton::clicked, this, [this, ordnung] { Ordnung_waehlen(ordnung); });
    for (size_t i = 1; i < cmd2.size(); ++i)
        on(cmd2[i], &PictureButton::clicked, this, [this, i] { Modus_gewaehlt(Antwortmodus(i)); });
    for (size_t i = 1; i < cmd3.size(); ++i)
        on(cmd3[i], &PictureButton::clicked, this,
           [this, i] { Ansicht_umschalten(Antwortbereich::Ansicht(i)); });
    on(Command1[0], &PictureButton::clicked, befehle_, &Zuordnungsbefehle::Zuordnen);
    on(Command1[1], &PictureButton::clicked, befehle_, &Zuordnungsbefehle::alles_loeschen);
    on(Command1[2], &PictureButton::clicked, befehle_, &Zuordnungsbefehle::Entfernen);
    on(Command1[3], &PictureButton::clicked, befehle_, &Zuordnungsbefehle::von_Gruppe);
    on(Export_, &PictureButton::clicked, teile_.pane, &AST_Expert_eigenschaft::XML_Export);
    on(Zubehoer_, &PictureButton::clicked, this, &AST_Expert::Zubehoer_zeigen);

    on(teile_.navigation, &Wissensnavigation::gewechselt, this, [this] {
        Filterknoten_.clear();
        Knoten_daneben_ = teile_.navigation->gewaehlter_Knoten().key;
        StatusBar1->setText("Baum", teile_.navigation->Ueberschrift());
        teile_.pane->Auswahl_geaendert();
        Befehle_anbieten();
    });
    on(teile_.navigation, &Wissensnavigation::gewaehlt, this, [this](const TreeNode& node, bool sofort) {
        if (node.key != Knoten_daneben_)
            teile_.pane->Auswahl_geaendert();
        if (!sofort || node.key != Filterknoten_)
            Filtern_Baumknoten(node);
    });
    on(teile_.navigation, &Wissensnavigation::Menue_gewuenscht, menue_, &Gruppenmenue::zeigen);
    on(frm_suche, &Artikelsuche::suchen, this, &AST_Expert::suchen);
    on(teile_.tabelle, &Wissenstabelle::gewechselt, this, [this] {
        Befehle_anbieten();
        teile_.antworten->folgen(teile_.tabelle->aktueller_Artikel().Artikel_id);
    });

    const auto neu_filtern = [this] { Filtern_Baumknoten(teile_.navigation->gewaehlter_Knoten()); };
    on(befehle_, &Zuordnungsbefehle::Liste_geaendert, this, [this] {
        if (teile_.tabelle->inhalt() != Wissenstabelle::nichts)
            auflisten(teile_.tabelle->Wahl());
    });
    on(befehle_, &Zuordnungsbefehle::zugeordnet, this,
       [this](qsizetype anzahl) { StatusBar1->setText("Anzahl", Satzzahl(int(anzahl)) + " zugeordnet"); });
    on(befehle_, &Zuordnungsbefehle::Knoten_geaendert, this, [this] {
        teile_.navigation->neu_laden();
        teile_.antworten->Fragen_neu_laden();
    });
    on(menue_, &Gruppenmenue::Gruppen_geaendert, this, &AST_Expert::Gruppen_neu_laden);
    on(menue_, &Gruppenmenue::Liste_geaendert, this, neu_filtern);
    on(menue_, &Gruppenmenue::Frage_bearbeiten, this, &AST_Expert::Frage_bearbeiten);

    on(teile_.antworten, &Antwortbereich::gewechselt, teile_.pane, &Befehlspane::Auswahl_geaendert);
    on(teile_.antworten, &Antwortbereich::Frage_neu, this, [this] { Frage_bearbeiten(0); });
    on(teile_.antworten, &Antwortbereich::Frage_aendern, this, [this] {
        if (const qint64 id = teile_.antworten->Frage_id(); id != 0)
            Frage_bearbeiten(id);
    });
    on(teile_.antworten, &Antwortbereich::Frage_loeschen, this, &AST_Expert::Frage_loeschen);
    on(teile_.antworten, &Antwortbereich::Ausschluss_aufheben, this, &AST_Expert::Ausschluss_aufheben);
    on(Chk_Test, &QCheckBox::toggled, teile_.antworten, &Antwortbereich::setTest);
}

void AST_Expert::Befehle_anbieten() {
    Command1[0]->setVisible(befehle_->kann_zuordnen());
    Command1[2]->setVisible(befehle_->kann_entfernen());
    Command1[3]->setVisible(teile_.tabelle->inhalt() == Wissenstabelle::Zubehoer);
    Zubehoer_->setVisible(teile_.tabelle->aktueller_Artikel().Artikel_id != 0);
    cmd2[size_t(Antwortmodus::Seiten)]->setVisible(teile_.navigation->gezeigt() == Ordnung::Merkmale);
}

// What is listed

void AST_Expert::Ordnung_waehlen(Ordnung ordnung) {
    static const QMap<Ordnung, const char*> titel = {{Ordnung::Artikel, "Expertenmodus"},
                                                     {Ordnung::Preisliste, "Expertensystem (Lernmodus)"},
                                                     {Ordnung::Alternativgruppen, "Alternativgruppen"},
                                                     {Ordnung::Merkmale, "Merkmalsgruppen"}};
    for (size_t i = 1; i < cmd1.size(); ++i)
        cmd1[i]->setChecked(i == ordnung);
    setWindowTitle(titel[ordnung]);
    Baum_aufbauen(ordnung);
}

/// The price list counts anew each time: there may be other answers now.
void AST_Expert::Baum_aufbauen(Ordnung ordnung) {
    teile_.navigation->setSeitenbedingung(Seiten_nach_Antworten(modus_, teile_.antworten->auswahl()));
    teile_.navigation->zeigen(ordnung);
}

void AST_Expert::setModus(Antwortmodus modus) {
    modus_ = modus;
    for (size_t i = 1; i < cmd2.size(); ++i)
        cmd2[i]->setChecked(Antwortmodus(i) == modus);
}

void AST_Expert::Modus_gewaehlt(Antwortmodus modus) {
    const BusyPointer beschaeftigt;
    setModus(modus);
    const TreeNode node = teile_.navigation->gewaehlter_Knoten();
    if (teile_.navigation->zeigt_Preisliste()) {
        Baum_aufbauen(Ordnung::Preisliste);
        Filtern_Baumknoten(teile_.navigation->gewaehlter_Knoten());
    } else if (node.key != Knoten_daneben_ && teile_.navigation->Liste_von(node)) {
        Filtern_Baumknoten(node); // clicked just before
    } else if (teile_.tabelle->inhalt() != Wissenstabelle::nichts) {
        auflisten(teile_.tabelle->Wahl());
    }
}

void AST_Expert::Filtern_Baumknoten(const TreeNode& node) {
    if (const auto wahl = teile_.navigation->Liste_von(node); wahl && auflisten(*wahl))
        Filterknoten_ = node.key;
    Befehle_anbieten();
}

bool AST_Expert::auflisten(const Wissenswahl& wahl) {
    if (modus_ == Antwortmodus::Seiten && wahl.Seitenbedingung.isEmpty())
        setModus(Antwortmodus::Alle);
    if (!teile_.tabelle->zeigen(wahl, modus_, teile_.antworten->auswahl(), Chk_Test->isChecked()))
        return false;
    Knoten_daneben_ = teile_.navigation->gewaehlter_Knoten().key;
    StatusBar1->setText("Anzahl", Satzzahl(teile_.tabelle->Anzahl()));
    return true;
}

void AST_Expert::suchen() {
    QStringList teile(frm_suche->Bedingung());
    if (const qint64 gruppe = cb_alternativgruppe->key().toLongLong(); gruppe != 0)
        teile << "exists (Select * from AST_Alternativgruppe_A as AG where AG.Artikel_n_id=A.Artikel_id and "
                 "AG.Gruppe_id="
                     + SQL_Zahl(gruppe) + ')';
    teile.removeAll({});
    if (!auflisten({.Artikelbedingung = teile.join(" and ")}))
        return;
    Filterknoten_.clear();
    if (teile_.tabelle->Anzahl() > 0)
        teile_.tabelle->setFocus();
}

void AST_Expert::Gruppen_neu_laden() {
    const QVariant bisher = cb_alternativgruppe->key();
    cb_alternativgruppe->clear();
    for (const Artikelgruppe& gruppe : Artikelgruppen())
        cb_alternativgruppe->add(QString::number(gruppe.Gruppe_id) + " - " + gruppe.Name, gruppe.Gruppe_id);
    cb_alternativgruppe->add("0 - Alle", 0);
    if (!cb_alternativgruppe->chooseKey(bisher))
        cb_alternativgruppe->chooseKey(0);
    teile_.navigation->neu_laden();
}

// Questions and answers

/// A second press closes it.
void AST_Expert::Ansicht_umschalten(Antwortbereich::Ansicht ansicht) {
    const qint64 id = teile_.tabelle->aktueller_Artikel().Artikel_id;
    if (teile_.antworten->ansicht() == ansicht)
        teile_.antworten->schliessen();
    else if (ansicht == Antwortbereich::Bezug && id == 0)
        say("kein Artikel ausgewählt");
    else
        teile_.antworten->zeigen(ansicht, id);
    for (size_t i = 1; i < cmd3.size(); ++i)
        cmd3[i]->setChecked(teile_.antworten->ansicht() == Antwortbereich::Ansicht(i));
    Befehle_anbieten();
}

void AST_Expert::Frage_bearbeiten(qint64 Frage_id) {
    const auto gewaehlte = [this] {
        return std::pair(teile_.antworten->Frage_id(), teile_.navigation->gewaehlter_Knoten().key);
    };
    teile_.pane->oeffnen<FRM_FrageNeu>(
        Frage_id == 0 ? "Neuanlage Frage" : "Bearbeiten", Frage_id,
        [this, Frage_id, gewaehlte, vorher = gewaehlte()](const Fragensatz& frage) {
            const qint64 id = Speichern_Frage(frage);
            Fragen_neu_laden(Frage_id == 0 && gewaehlte() == vorher ? id : 0);
        });
}

void AST_Expert::Frage_loeschen() {
    const qint64 id = teile_.antworten->Frage_id();
    if (id == 0 || !ask("'" + teile_.antworten->Frage() + "'\rLöschen der Frage ausführen ?"))
        return;
    const BusyPointer beschaeftigt;
    Loeschen_Frage(id);
    Fragen_neu_laden();
}

void AST_Expert::Fragen_neu_laden(qint64 neue) {
    teile_.antworten->Fragen_neu_laden(neue);
    if (teile_.navigation->gezeigt() != Ordnung::Merkmale)
        return;
    teile_.navigation->neu_laden();
    if (neue != 0)
        teile_.navigation->waehlen(QString(Merkmalswurzel) + u'.' + QString::number(neue));
}

void AST_Expert::Ausschluss_aufheben(const QList<qint64>& Value_ids) {
    if (teile_.tabelle->Artikel_ids().size() > 1) {
        say("Nur einen Artikel auswählen!");
        return;
    }
    const qint64 id = teile_.tabelle->aktueller_Artikel().Artikel_id;
    const bool durch_Merkmal =
        !Ids_lesen(oDatenbank->cn,
                   "Select FV.Frage_Value_id from AST_Frage_Value as FV where FV.Frage_Value_id in ("
                       + SQL_Liste(Value_ids) + ") and " + Ausschluss_durch_Merkmal(id))
             .isEmpty();
    if (Entfernen_Artikelausschluss(Value_ids, {id}) == 0)
        say(durch_Merkmal ? "Der Artikel ist durch ein Merkmal ausgeschlossen: Er hat eine andere Antwort."
                          : "Die Antwort schließt nicht den Artikel aus, sondern eine Seite der Preisliste, "
                            "auf der er steht.");
    teile_.antworten->zeigen(Antwortbereich::Bezug, id);
}

void AST_Expert::Zubehoer_zeigen() {
    const Wissenstabelle::Zeile artikel = teile_.tabelle->aktueller_Artikel();
    if (artikel.Artikel_id == 0)
        return;
    zubehoer_->zeigen(artikel.Artikel_id, artikel.Text);
    zubehoerpane_->openFrame("FRM_Expert");
}
