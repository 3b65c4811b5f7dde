#include "positionpanel/Frm_ArtikelEdit.h"

#include "articles/Bestandteile.h"
#include "lineitems/Positionsblatt.h"
#include "platform/files/Paths.h"
#include "platform/forms/Boxes.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "shell/UI_Modul.h"

#include <QStackedWidget>

Frm_ArtikelEdit::Frm_ArtikelEdit(Vorgangsstand& stand, Positionsblatt& blatt, QWidget* parent)
    : QWidget(parent), stand_(stand), blatt_(blatt), entwurf_(stand) {
    aufbauen();
    verbinden();
}

void Frm_ArtikelEdit::verbinden() {
    const auto bei_Eingabe = [this](TextBox* feld, const std::function<void()>& uebernehmen) {
        on(feld, &TextBox::edited, this, [this, uebernehmen] {
            uebernehmen();
            setGeaendert();
        });
    };
    Position& position = entwurf_.position;
    bei_Eingabe(tx_matchcodeneu, [this, &position] {
        (entwurf_.istTitel() ? position.Titel : position.Nummer) = tx_matchcodeneu->text();
    });
    bei_Eingabe(tx_Kurztextneu, [this, &position] {
        position.Kurztext = tx_Kurztextneu->text();
        if (Typ_folgt_)
            Tx_Produkttyp->setText(position.Produkttyp = position.Kurztext);
    });
    bei_Eingabe(Tx_Produkttyp, [this, &position] {
        position.Produkttyp = Tx_Produkttyp->text();
        Typ_folgt_ = false;
    });
    bei_Eingabe(tx_Sonderpreis, [this, &position] {
        position.VK_geben(tx_Sonderpreis->stored());
        tx_Sonderpreis_LP->setStored(position.Liste);
    });
    bei_Eingabe(tx_Sonderpreis_LP, [this, &position] { position.Liste = tx_Sonderpreis_LP->stored(); });
    bei_Eingabe(tx_Sonderpreis_EK, [this, &position] { position.EK = tx_Sonderpreis_EK->stored(); });
    bei_Eingabe(tx_quelle, [] {});
    on(tx_quelle, &TextBox::left, this, &Frm_ArtikelEdit::Bild_eingeben);

    on(RichTextBoxP, &RichTextBox::changed, this, [this] {
        if (!RichTextBoxP->document()->isModified()) // it has just been shown
            return;
        entwurf_.Darstellung_geaendert();
        setGeaendert();
    });
    on(Pos_Image, &PictureBox::fileDropped, this, &Frm_ArtikelEdit::Bild_waehlen);
    on(cmd_Speichernpos, &QPushButton::clicked, this, [this] {
        const bool neue = entwurf_.stelle() < 0;
        if (speichern() && neue) // whoever types on here means the next one
            Q_EMIT Bearbeiten_beendet();
    });
    on(cmd_ResetPos, &QPushButton::clicked, this, &Frm_ArtikelEdit::zuruecksetzen);
    on(cmd_Hinterlegung0, &QPushButton::clicked, this, [this] { Hinterlegung_zeigen(true); });
    on(cmd_Hinterlegung1, &QPushButton::clicked, this, [this] {
        Hinterlegung_zeigen(false);
        RichTextBoxP->setFocus();
    });
    // What was changed in the grid shows here, too.
    on(&stand_, &Vorgangsstand::Positionen_geaendert, this, [this] {
        if (entwurf_.verloren()) {
            entwurf_.neu();
            verwerfen();
            if (isVisible())
                Q_EMIT Bearbeiten_beendet();
        } else if (isVisible() && !geaendert() && entwurf_.stelle() >= 0) {
            entwurf_.oeffnen(entwurf_.stelle());
            anzeigen();
        }
    });
}

bool Frm_ArtikelEdit::verlassen() {
    if (!geaendert())
        return true;
    if (!askToSave("Die Position wurde noch nicht gespeichert!\rSollen die Änderungen übernommen werden ?",
                   [this] { return speichern(); }))
        return false;
    verwerfen();
    return true;
}

/// Without a text it can't be kept: he may mean to give it up.
bool Frm_ArtikelEdit::weitergehen() {
    return tx_Kurztextneu->text().trimmed().isEmpty() ? verlassen() : Eingabe_beenden();
}

bool Frm_ArtikelEdit::Bearbeiten_Position(int stelle) {
    if (geaendert() && stelle == entwurf_.stelle())
        return true;
    Positionsmarke gewaehlte; // rows may come before it
    gewaehlte.setzen(stand_.oVorgang->Positionen, stelle);
    const QPersistentModelIndex markierte = blatt_.eingabe_grid()->currentIndex();
    if (!weitergehen())
        return false;
    blatt_.eingabe_grid()->setCurrentIndex(markierte); // and not a new one that has come below it
    entwurf_.oeffnen(gewaehlte.stelle());
    anzeigen();
    return true;
}

bool Frm_ArtikelEdit::Eingabe_Sonderposition() {
    if (!weitergehen())
        return false;
    begonnen_ = blatt_.eingabe_grid()->currentIndex();
    entwurf_.neu();
    anzeigen();
    return true;
}

void Frm_ArtikelEdit::Feld_zeigen(Positionsspalte spalte) {
    const QMap<Positionsspalte, TextBox*> felder = {{Positionsspalte::VK_Preis, tx_Sonderpreis},
                                                    {Positionsspalte::Liste, tx_Sonderpreis_LP},
                                                    {Positionsspalte::EK, tx_Sonderpreis_EK}};
    TextBox* feld = felder.value(spalte);
    if (spalte == Positionsspalte::Nummer && entwurf_.position.Kurztext == Nicht_gefunden)
        feld = tx_matchcodeneu; // others are clicked to change the text
    if (feld && !entwurf_.istTitel())
        feld->setFocus(Qt::TabFocusReason);
    if (spalte == Positionsspalte::Menge && !entwurf_.istTitel())
        Hinweis_->setText("Die Anzahl gehört in die Tabelle.");
}

// What it shows

void Frm_ArtikelEdit::anzeigen() {
    const Position& position = entwurf_.position;
    const bool titel = entwurf_.istTitel(), rechnung = stand_.vorgangstyp() == Beleg::Rechnung;
    Titel_->setText(titel ? "Titel eines Vorgangs"
                    : entwurf_.stelle() < 0
                        ? (rechnung ? "Eingabe Sonderposition Rechnung" : "Eingabe Sonderposition")
                    : rechnung ? "Rechnungsposition"
                               : "Angebots-/Auftragsposition");
    Hinweis_->setText(titel                   ? ""
                      : entwurf_.stelle() < 0 ? "Fehlt die Anzahl, tippen Sie sie gleich nach „Speichern“."
                      : rechnung              ? ""
                                 : "Alternative: Anzahl 0 und „Alternativ“ in „Kurztext“ und „Prod.-Typ“.");
    Nummer_->setText(titel ? "Titel-Nr.:" : "Art.-Nr.:");
    for (const auto& [feld, text] : {std::pair(tx_matchcodeneu, titel ? position.Titel : position.Nummer),
                                     {tx_Kurztextneu, position.Kurztext},
                                     {Tx_Produkttyp, position.Produkttyp}}) {
        feld->setText(text);
        feld->setCursorPosition(0); // where it begins to read
    }
    Typ_folgt_ = position.Typ_folgt_Text();
    tx_Sonderpreis->setStored(position.VK);
    tx_Sonderpreis_LP->setStored(position.Liste);
    tx_Sonderpreis_EK->setStored(position.EK);
    for (QWidget* teil : std::as_const(Preise_))
        teil->setVisible(!titel);
    for (const QList<QWidget*>& teile : {Produkttyp_, Bildteile_})
        for (QWidget* teil : teile)
            teil->setVisible(entwurf_.mitBild());
    Hinterlegung_zeigen(false);
    RichTextBoxP->setContent(entwurf_.Text);
    Bild_anzeigen();
    Knoepfe_anzeigen();
    stand_.Position_in_Arbeit = nullptr;
}

void Frm_ArtikelEdit::Bild_anzeigen() {
    const QString& pfad = entwurf_.Bild;
    tx_quelle->setText(pfad);
    QImage bild;
    if (entwurf_.neues)
        bild = QImage::fromData(entwurf_.neues.inhalt);
    else if (entwurf_.mitBild() && pfad.contains(u'\\')) // a bare name leads to no file
        bild = Bilder_.laden(pfad);
    Pos_Image->setPicture(bild);
}

void Frm_ArtikelEdit::Knoepfe_anzeigen() {
    cmd_ResetPos->setVisible(entwurf_.zuruecksetzbar());
}

/// The parts are only shown to read; they lie where the long text is.
void Frm_ArtikelEdit::Hinterlegung_zeigen(bool zeigen) {
    const bool moeglich = stand_.vorgangstyp() == Beleg::Angebot && entwurf_.position.Artikel_id != 0;
    cmd_Hinterlegung0->setVisible(moeglich && !zeigen);
    cmd_Hinterlegung1->setVisible(moeglich && zeigen);
    pic_STL->setCurrentWidget(zeigen ? Tree_STL : pic_STL->widget(0));
    if (!zeigen)
        return;
    const qint64 id = entwurf_.position.Artikel_id;
    const QString wurzel = "L" + QString::number(id);
    Tree_STL->clear();
    Tree_STL->add(
        Hauptknoten({.key = wurzel, .text = tx_matchcodeneu->text() + " - " + tx_Kurztextneu->text()}));
    for (Recordset teile = Bestandteile_lesen(id); teile.next();) {
        if (teile["A_ID"].isNull())
            continue;
        QString key = wurzel + "." + teile["A_ID"].text();
        if (Tree_STL->has(key)) // listed twice
            key += "." + teile["AA_ID"].text();
        Tree_STL->add({.key = key,
                       .text = teile["Matchcode"].text() + " - " + teile["Bezeichnung"].text(),
                       .parent = wurzel,
                       .bold = teile["Menge"].numberOr(0) > 0});
    }
    Tree_STL->setOpen(wurzel, true);
    Tree_STL->select(wurzel);
    Tree_STL->setFocus();
}

// What is entered

void Frm_ArtikelEdit::setGeaendert() {
    stand_.Position_in_Arbeit = this;
    Knoepfe_anzeigen();
    stand_.setGeaendert();
}

void Frm_ArtikelEdit::verwerfen() {
    stand_.Position_in_Arbeit = nullptr;
    if (!stand_.gespeichert() && stand_.oVorgang->Leer()) // nothing is left of the new document
        stand_.setGeaendert(false);
}

bool Frm_ArtikelEdit::speichern() {
    if (tx_Kurztextneu->text().trimmed().isEmpty()) {
        tx_Kurztextneu->clear();
        say("Bitte Kurzbezeichnung der Angebotsposition eingeben!");
        tx_Kurztextneu->setFocus();
        return false;
    }
    Bild_eingeben();
    entwurf_.Text = RichTextBoxP->content();
    const bool neue = entwurf_.stelle() < 0;
    if (neue) {
        einfuegen();
    } else {
        entwurf_.speichern();
        if (entwurf_.position.Kurztext != Nicht_gefunden)
            blatt_.ausgefuellt(entwurf_.stelle(), entwurf_.position.VK != 0);
    }
    if (entwurf_.stelle() < 0) // something else is left to mend
        return false;
    stand_.Position_in_Arbeit = nullptr;
    Q_EMIT stand_.Positionen_geaendert();
    if (neue)
        Q_EMIT eingefuegt();
    return true;
}

/// Where it was begun. Who has gone on to another row since stays there.
void Frm_ArtikelEdit::einfuegen() {
    Grid* grid = blatt_.eingabe_grid();
    const QPersistentModelIndex jetzt = grid->currentIndex();
    const bool woanders = jetzt.isValid() && begonnen_.isValid() && jetzt.row() != begonnen_.row();
    if (woanders)
        grid->setCurrentIndex(begonnen_);
    blatt_.aufnehmen([this](int& stelle) { entwurf_.speichern(stelle++); }, !woanders);
    if (woanders)
        grid->setCurrentIndex(jetzt);
}

void Frm_ArtikelEdit::zuruecksetzen() {
    if (!entwurf_.zuruecksetzen())
        return say("Die ursprüngliche Information aus dem Artikelstamm\rist nicht mehr verfügbar!");
    anzeigen();
    setGeaendert();
}

void Frm_ArtikelEdit::Bild_waehlen(const QString& pfad) {
    entwurf_.Bild_waehlen(pfad);
    Bild_anzeigen();
    setGeaendert();
}

void Frm_ArtikelEdit::Bild_suchen() {
    const QString pfad =
        Dialogs::current().openFile({.title = "Auswahl Abbildung",
                                     .folder = files::folderOf(Abbildungspfad("")),
                                     .filter = "Bilder (*.jpg *.jpeg *.png *.bmp *.gif);;Alle Dateien (*)"});
    if (!pfad.isEmpty())
        Bild_waehlen(pfad);
}

/// A path that was typed is taken as it stands.
void Frm_ArtikelEdit::Bild_eingeben() {
    if (tx_quelle->text() == entwurf_.Bild)
        return;
    entwurf_.Bild = tx_quelle->text();
    entwurf_.neues = {};
    Bild_anzeigen();
}
