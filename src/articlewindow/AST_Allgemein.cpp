#include "articlewindow/AST_Allgemein.h"

#include "articles/Artikelableitung.h"
#include "articles/Artikelzug.h"
#include "articleupkeep/Artikeleigenschaften.h"
#include "articleupkeep/Gliederung.h"
#include "articlewindow/ast_datanorm.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Keys.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QKeyEvent>
#include <QStackedWidget>

AST_Allgemein::AST_Allgemein()
    : Modulfenster("AST_Allgemein", "AST_Expert"), pane_(new AST_Allgemein_eigenschaft(*this, this)),
      DNpane_(new Datanorm_eigenschaft(this)) {
    aufbauen();
    Fensterposition_laden(*this, FM_Name);
    Befehle_verbinden();

    on(navigation_, &Artikelnavigation::gewechselt, this, &AST_Allgemein::Liste_leeren);
    on(navigation_, &Artikelnavigation::gewaehlt, this, [this](const TreeNode& node, bool sofort) {
        pane_->Auswahl_geaendert();
        if (!sofort || node.key != Filterknoten_)
            Filtern_Knoten(node);
    });
    on(navigation_, &Artikelnavigation::bestaetigt, this, [this] {
        if (VSFlexGrid1->rowCount() > 0)
            VSFlexGrid1->setFocus();
    });
    on(navigation_, &Artikelnavigation::Abschnitt_gewuenscht, pane_,
       &AST_Allgemein_eigenschaft::Preislistenabschnitt);
    on(navigation_, &Artikelnavigation::Warengruppe_gewuenscht, pane_,
       &AST_Allgemein_eigenschaft::Warengruppe);
    on(navigation_, &Artikelnavigation::Artikel_verschoben, this, [this](const QString& wohin) {
        Liste_neu_laden();
        melden("In „" + wohin + "“ aufgenommen");
    });

    on(frm_suche, &Artikelsuche::suchen, this, &AST_Allgemein::suchen);
    on(VSFlexGrid1, &Grid::selectionMoved, this, &AST_Allgemein::Zeile_gewechselt);
    on(VSFlexGrid1, &Grid::cellClicked, this, [this] { Text_gewuenscht_ = false; });
    on(VSFlexGrid1, &Grid::keyPressed, this, &AST_Allgemein::Listentaste);
    VSFlexGrid1->setDragText([this] { return Markierte(); });

    using enum Datanorm_eigenschaft::Zweck;
    on(Pic_dn_Datenbank, &PictureButton::clicked, this, [this] { Sortiment_zeigen(Ansehen); });
    on(korrektur_, &Nummernkorrektur::Nummer_gesucht, this, [this] { Sortiment_zeigen(Korrigieren); });
    on(korrektur_, &Nummernkorrektur::geaendert, this, [this] { Liste_neu_laden(); });
    on(DNpane_, &Datanorm_eigenschaft::korrigiert, korrektur_, &Nummernkorrektur::korrigieren);
    on(DNpane_, &Datanorm_eigenschaft::aufgenommen, this, [this] { pane_->Berechnen(); });

    frm_suche->setStufen(Artikelstufen() << std::pair("0 - Alle", QVariant()), {});
    cmd2[1]->setChecked(true);
    Ordnung_waehlen(Artikelnavigation::nach_Kategorie);
    navigation_->setFocus();
}

Window::Closing AST_Allgemein::mayClose() {
    try {
        details_->Text_speichern();
    } catch (const Error& fehler) {
        if (!askToDiscard(fehler.text() + "\rDer Angebotstext wurde nicht gespeichert.\rVerwerfen ?"))
            return Closing::Stay;
    }
    return Korrekturen().leer()
                   || askToDiscard("Neue KBN wurden eingetragen, aber noch nicht mit \"Korrektur\" "
                                   "übernommen!\rVerwerfen ?")
               ? Closing::Close
               : Closing::Stay;
}

// Commands

void AST_Allgemein::Befehle_verbinden() {
    const auto immer = [] { return true; };
    const auto Artikelliste = [this] { return Artikel_ != nullptr; };
    const auto mit_Zeilen = [this] { return Artikel_ && VSFlexGrid1->rowCount() > 0; };
    const auto eine_Zeile = [this] { return Artikel_ && VSFlexGrid1->selectedRows().size() == 1; };
    const auto Lieferant = [this] { return this->Lieferant() != 0; };
    const auto Datenbank = [this] { return this->Lieferant() != 0 && Sortiment_ == Sortiment::Offen; };
    const auto befehl = [this](PictureButton* knopf, const std::function<bool()>& angeboten,
                               const std::function<void()>& ausfuehren) {
        angebote_ << std::pair(knopf, angeboten);
        on(knopf, &PictureButton::clicked, this, [this, ausfuehren] {
            details_->Text_speichern();
            ausfuehren();
        });
    };

    befehl(cmd1[1], immer, [this] { Ordnung_waehlen(Artikelnavigation::nach_Kategorie); });
    befehl(cmd1[2], immer, [this] { Ordnung_waehlen(Artikelnavigation::nach_Gruppen); });

    befehl(cmd4[0], immer, [this] {
        if (Lieferanten_)
            pane_->Lieferant_neu();
        else
            pane_->Artikel(Bearbeitung::Neuanlage);
    });
    for (const auto& [index, art] : {std::pair(1, Bearbeitung::Umbenennen),
                                     {2, Bearbeitung::Kopieren},
                                     {3, Bearbeitung::Zusammenfassen}})
        befehl(cmd4[size_t(index)], eine_Zeile, [this, art = art] { pane_->Artikel(art); });

    befehl(cmd5[0], mit_Zeilen, [this] { pane_->Eigenschaften(); });
    befehl(
        cmd5[1],
        [this, mit_Zeilen] { return Lieferanten_ ? VSFlexGrid1->selectedRows().size() == 1 : mit_Zeilen(); },
        [this] {
            if (Lieferanten_)
                pane_->Lieferant_loeschen(markierter_Lieferant());
            else
                pane_->Loeschen();
        });
    befehl(cmd5[2], Artikelliste, [this] { pane_->Berechnen(); });
    befehl(cmd5[3], Lieferant, [this] { pane_->Rabattgruppen(); });
    befehl(cmd5[4], Datenbank, [this] { pane_->Datanorm_Aktualisierung(); });
    befehl(cmd5[5], mit_Zeilen, [this] { pane_->Kalkulation(); });
    befehl(cmd5[6], eine_Zeile, [this] {
        const qint64 leistung = Artikel_ableiten(aktueller_Artikel());
        Artikeleigenschaften{.Auslauf_Artikel = false}.setzen({leistung});
        Liste_neu_laden();
        Recordset neue(oDatenbank->cn, "Select Matchcode,VK_Liste,EK_Manuell from Artikel where Artikel_id="
                                           + SQL_Zahl(leistung));
        if (!neue.next())
            return;
        melden("In Angeboten jetzt wählbar als Leistung " + neue[0].text());
        const qint64 preis = neue[1].wholeOr(0), EK = neue[2].wholeOr(0);
        if (preis <= EK && (EK > 0 || neue[2].isNull()))
            say("Die Leistung " + neue[0].text() + " kostet in Angeboten " + Betragstext(preis)
                + (EK > 0 ? ", nicht mehr als im Einkauf.\rDen VK-Faktor" : ".\rDen Listenpreis")
                + " ändern Sie in der Kategorie „Leistung“ unter „Preise“, dann „Berechn.“.");
    });

    befehl(cmd6[1], immer, [this] { pane_->XML_Export(); });
    befehl(cmd6[2], immer, [this] { pane_->XML_Import(); });
    befehl(cmd6[3], Datenbank, [this] { Sortiment_zeigen(Datanorm_eigenschaft::Zweck::Aufnehmen); });
    befehl(cmd6[4], immer, [this] { (new ast_datanorm(this))->openModal(); });

    for (const int index : {1, 2})
        befehl(cmd2[size_t(index)], immer, [this, index] {
            cmd2[1]->setChecked(index == 1);
            cmd2[2]->setChecked(index == 2);
            Liste_neu_laden();
        });
    for (const auto ansicht :
         {Artikeldetails::Hinterlegung, Artikeldetails::Text, Artikeldetails::Verwendung})
        befehl(cmd3[size_t(ansicht)], immer, [this, ansicht] { Details_zeigen(ansicht); });
}

void AST_Allgemein::Befehle_anbieten() {
    for (const auto& [knopf, angeboten] : std::as_const(angebote_))
        knopf->setVisible(angeboten());
}

// What is listed

void AST_Allgemein::Ordnung_waehlen(Artikelnavigation::Ordnung ordnung) {
    cmd1[1]->setChecked(ordnung == Artikelnavigation::nach_Kategorie);
    cmd1[2]->setChecked(ordnung == Artikelnavigation::nach_Gruppen);
    setWindowTitle(ordnung == Artikelnavigation::nach_Kategorie ? "Artikel (nach Kategorie)"
                                                                : "Artikel (nach Gruppen)");
    navigation_->zeigen(ordnung);
}

void AST_Allgemein::Liste_leeren() {
    blaetter_->setCurrentIndex(0);
    Filterknoten_.clear();
    korrektur_->setListe(nullptr, false);
    Artikel_.reset();
    Lieferanten_.reset();
    VSFlexGrid1->setRowCount(0);
    Lieferant_setzen({});
    StatusBar1->setText("Stufe", navigation_->Ueberschrift());
    StatusBar1->setText("Anzahl", {});
    melden({});
    Zeile_gewechselt();
    pane_->aufgeben();
}

void AST_Allgemein::Filtern_Knoten(const TreeNode& node) {
    const std::optional<Listenwahl> wahl = navigation_->Liste_von(node);
    if (!wahl)
        return;
    const BusyPointer beschaeftigt;
    Lieferant_setzen(navigation_->Lieferantenknoten(node));
    if (!Laden_Artikelgrid(*wahl, node.key))
        return;
    if (const qint64 id = navigation_->Artikel_id(node); id != 0 && Artikel_)
        Artikel_->waehlen(id);
}

void AST_Allgemein::suchen() {
    const BusyPointer beschaeftigt;
    Lieferant_setzen({});
    if (Laden_Artikelgrid({.Bedingung = frm_suche->Bedingung()}, {}) && VSFlexGrid1->rowCount() > 0)
        VSFlexGrid1->setFocus();
}

bool AST_Allgemein::Laden_Artikelgrid(const Listenwahl& wahl, const QString& Knoten) {
    const BusyPointer beschaeftigt;
    const bool test = Chk_Test->isChecked();
    if (wahl.Was == Listenwahl::Lieferanten) {
        auto liste = std::make_unique<Lieferantenliste>(test);
        if (!liste->zeigen(VSFlexGrid1))
            return false;
        korrektur_->setListe(nullptr, false);
        Lieferanten_ = std::move(liste);
        Artikel_.reset();
    } else {
        const auto ansicht = cmd2[2]->isChecked() ? Artikelliste::Preise : Artikelliste::Allgemein;
        auto liste = std::make_unique<Artikelliste>(wahl, ansicht, test);
        if (!liste->zeigen(VSFlexGrid1))
            return false;
        on(liste.get(), &Artikelliste::veraltet, this, [this] { Liste_neu_laden(); });
        on(liste.get(), &Artikelliste::DataModified, this, [this, ansicht] {
            details_->auffrischen();
            pane_->Auswahl_geaendert();
            if (ansicht == Artikelliste::Preise
                && (Stufe() == arbeitsdatenbank.Stufe_Artikel
                    || Stufe() == arbeitsdatenbank.Stufe_Arbeitszeit))
                melden(
                    "Leistungen mit eigenem VK-Faktor folgen nur dem EK/ME, durch „Berechn.“ in „Artikel“. "
                    "Deren Faktor ändern Sie in „Leistung“");
        });
        const bool nummern = wahl.Lieferant != 0 && ansicht == Artikelliste::Allgemein;
        korrektur_->setListe(nummern ? liste.get() : nullptr, Sortiment_ == Sortiment::Offen);
        Artikel_ = std::move(liste);
        Lieferanten_.reset();
    }
    Filterknoten_ = Knoten;
    blaetter_->setCurrentWidget(VSFlexGrid1);
    Hinweis_zeigen();
    StatusBar1->setText("Anzahl", Satzzahl(VSFlexGrid1->rowCount()));
    melden({});
    VSFlexGrid1->setCurrent(0);
    Zeile_gewechselt();
    return true;
}

/// What helps when nothing is listed, and how articles that were looked for come to a place in the price
/// list.
void AST_Allgemein::Hinweis_zeigen() {
    const bool leer = VSFlexGrid1->rowCount() == 0, gesucht = Filterknoten_.isEmpty();
    QString hinweis;
    if (leer && gesucht)
        hinweis =
            "Nichts gefunden. Alle Angaben oben müssen zugleich zutreffen.\nSuchen Sie unter „Bez.“ ein "
            "einzelnes Wort oder unter „ANr“ den Anfang einer eigenen Nummer.";
    else if ((leer || gesucht) && !Gruppierung().isEmpty())
        hinweis =
            "Was Sie oben suchen und dann links auf eine Seite oder Gruppe ziehen, wird dort aufgenommen.";
    VSFlexGrid1->setHint(hinweis, true);
}

void AST_Allgemein::melden(const QString& text) {
    StatusBar1->setText("Meldung", text);
}

DraggedText AST_Allgemein::Markierte() const {
    QList<qint64> ids = Artikel_ids(false);
    if (const qint64 id = aktueller_Artikel(); ids.isEmpty() && id != 0)
        ids << id;
    return Artikelzug(ids).Text();
}

void AST_Allgemein::Zeile_gewechselt() {
    Text_gewuenscht_ = false;
    Befehle_anbieten();
    pane_->Auswahl_geaendert();
    if (!details_->isHidden())
        details_->folgen(aktueller_Artikel());
}

void AST_Allgemein::Listentaste(QKeyEvent* event) {
    if (Text_gewuenscht_ && writes(event))
        return details_->Text_tippen(event);
    if (event->key() != Qt::Key_Delete || !Artikel_ || Artikel_->Wahl.Struktur_id == 0)
        return;
    event->accept();
    Seitenartikel_entfernen();
}

void AST_Allgemein::Seitenartikel_entfernen() {
    const QList<qint64> ids = Artikel_ids(false);
    if (ids.isEmpty() || !ask(QString("%1 Artikel von der Seite entfernen ?").arg(ids.size())))
        return;
    Von_Seite_nehmen(Artikel_->Wahl.Struktur_id, ids);
    Liste_neu_laden();
}

void AST_Allgemein::Details_zeigen(Artikeldetails::Ansicht ansicht) {
    const bool schliessen = !details_->isHidden() && details_->gezeigt() == ansicht;
    for (size_t i = 1; i < cmd3.size(); ++i)
        cmd3[i]->setChecked(!schliessen && int(i) == ansicht);
    details_->setVisible(!schliessen);
    if (!schliessen)
        details_->zeigen(ansicht, aktueller_Artikel());
    Text_gewuenscht_ = !schliessen && ansicht == Artikeldetails::Text && aktueller_Artikel() != 0;
}

// Suppliers

void AST_Allgemein::Lieferant_setzen(const TreeNode& knoten) {
    const QString nummer = knoten.key.mid(2);
    if (nummer != lb_Lieferant->text()) {
        DNpane_->hide();
        lb_Lieferant->setText(nummer);
        Lieferantname_ = knoten.text;
        Sortiment_ = nummer.isEmpty() ? Sortiment::Keines : DN_Datenbank_oeffnen(nummer.toInt());
        lb_dn_SQL->setText(Lieferantname_);
        lb_Dn_Datenbank->setText(Sortiment_ == Sortiment::Offen ? oDNDatenbank->Datenbank
                                                                : "nicht erreichbar");
    }
    Pic_dn_Datenbank->setEnabled(Sortiment_ == Sortiment::Offen);
    frm_dn_datenbank->setVisible(Sortiment_ != Sortiment::Keines);
}

void AST_Allgemein::Sortiment_zeigen(Datanorm_eigenschaft::Zweck zweck) {
    DNpane_->Sortiment_zeigen(Lieferant(), Lieferantname_, zweck,
                              zweck == Datanorm_eigenschaft::Zweck::Korrigieren ? korrektur_->gelistete_KBN()
                                                                                : QStringList());
}

// For the command pane

QList<qint64> AST_Allgemein::Artikel_ids(bool alle) const {
    return Artikel_ ? Artikel_->Artikel_ids(alle) : QList<qint64>();
}

qint64 AST_Allgemein::aktueller_Artikel() const {
    return Artikel_ ? Artikel_->aktueller_Artikel() : 0;
}

int AST_Allgemein::Stufe() const {
    if (navigation_->gezeigt() == Artikelnavigation::nach_Kategorie
        && (!Artikel_ || !Filterknoten_.isEmpty()))
        return navigation_->Stufe();
    const int stufe = Artikel_ ? Artikel_->aktuelle_Stufe() : 0;
    return stufe != 0 ? stufe : arbeitsdatenbank.Stufe_Leistung;
}

void AST_Allgemein::Liste_neu_laden(qint64 Artikel_id, qint64 Kopie_von) {
    if (Kopie_von != 0 && Kopie_von == details_->Behaelter())
        details_->zeigen(Artikeldetails::Hinterlegung, Artikel_id);
    else
        details_->auffrischen();
    if (Artikel_) {
        const QList<qint64> markierte = Artikel_ids(false);
        const qint64 aktueller = aktueller_Artikel();
        const QString spalte = VSFlexGrid1->columns().value(VSFlexGrid1->currentColumn()).key;
        if (!Laden_Artikelgrid(Listenwahl(Artikel_->Wahl), Filterknoten_))
            return;
        if (Artikel_id == 0) {
            Artikel_->waehlen(aktueller, spalte);
            Artikel_->markieren(markierte);
            return;
        }
    }
    if (Artikel_id == 0)
        return;
    navigation_->auffrischen();
    if (Artikel_ && Artikel_->waehlen(Artikel_id))
        return;
    Lieferant_setzen({});
    if (Laden_Artikelgrid({.Bedingung = "A.Artikel_id=" + SQL_Zahl(Artikel_id)}, {}))
        Artikel_->waehlen(Artikel_id);
}

void AST_Allgemein::Lieferanten_neu_laden() {
    navigation_->Lieferanten_neu_laden();
    if (Lieferanten_)
        Laden_Artikelgrid({.Was = Listenwahl::Lieferanten}, Filterknoten_);
}

void AST_Allgemein::Baum_neu_laden(const QStringList& pfad) {
    navigation_->neu_laden(pfad);
    if (!pfad.isEmpty())
        Filtern_Knoten(navigation_->gewaehlter_Knoten());
}
