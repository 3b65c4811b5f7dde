#pragma once

#include "database/cl_Datenbank.h"
#include "documents/Vorgangswahl.h"
#include "platform/forms/Dialogs.h"
#include "selector/Angebotsartikel.h"
#include "shell/Modulfenster.h"

class Adressblock;
class Baumwahl;
class Befehlsleiste;
class Dokumenttexte;
class FRM_AngebotsForm;
class FRM_Dokumentdruck;
class FRM_EditZahlungseingang;
class FRM_Excel;
class FRM_KopieKunde;
class FRM_VNR_Edit;
class FRM_VorgangNeu;
class Frm_ArtikelEdit;
class Frm_Posgrid;
class Journal;
class Positionsblatt;
class Summenblatt;
class Vorgangsbaum;
class Vorgangskopf;
class frm_Kalkulation;

/// The transaction window: one quotation, order, invoice or dunning letter at a time, beside the tree in
/// which all of them are found.
///
///     auto* fenster = new Vorgang_edit;             a new quotation
///     fenster->open();
///     fenster->Laden_Vorgang(Beleg::Auftrag, 17);
///
/// The window only joins its parts: each has its own controls, and they meet in the Vorgangsstand. It alone
/// replaces the open document, and tells the Vorgangswahl at what the user points.
class Vorgang_edit : public Modulfenster {
    Q_OBJECT
public:
    /// `Rechnung`: invoices, payments and dunning letters are in the tree, too.
    explicit Vorgang_edit(Beleg vorgangstyp = Beleg::Angebot, bool Rechnung = true);
    ~Vorgang_edit() override;

    Beleg vorgangstyp() const { return stand_.vorgangstyp(); }
    /// 80 quotation, 100 order, 200 invoice, 300 dunning letter. No window asks today.
    int Vorgang_stufe() const;
    bool Rechnung() const { return stand_.Rechnung; }

    /// Opens a stored document, unless the user keeps the unsaved one.
    void Laden_Vorgang(Beleg vorgangstyp, qint64 id);
    /// Adds an article to the open document.
    void Aufnahme_Artikel(const QString& Matchcode);
    /// Shows an article as quotations describe it; from there it can be added.
    void Anzeigen_Angebotstext(qint64 Artikel_id);
    /// Makes a customer that of the open document.
    void Übernahme_kundenadresse(qint64 id_Kunde);

protected:
    Closing mayClose() override { return Pruefen_Ungespeichert() ? Closing::Stay : Closing::Close; }
    void activated() override;
    void unloading() override;

private:
    void aufbauen();
    void verbinden();
    void ausfuehren(int befehl);

    // Documents. Whatever replaces the open one first asks Pruefen_Ungespeichert().
    using Vorgang = std::unique_ptr<Cl_Vorgang>;
    void Neuanlage_Vorgang(Beleg vorgangstyp, const Gewaehltes& fuer);
    void einsetzen(Vorgang vorgang);
    void Inhalt_ersetzen(Vorgang vorgang);
    /// Why a document is saved: the user wants it, a command needs it, or another one takes its place.
    enum class Anlass { Speichern, Befehl, Verlassen };
    /// True when the caller can go on: the document is stored, or the user has dropped his changes. Else he
    /// has something to mend, or keeps them in the window.
    bool Speichern_Vorgang(Anlass anlass);
    /// Yes stores the changes, No drops them, Cancel leaves them in the window.
    Answer Aenderung_gewollt(Anlass anlass);
    void Gespeicherten_zeigen();
    bool Eingabe_abschliessen();  ///< false when it was refused
    bool Pruefen_Ungespeichert(); ///< True: the user keeps the open document, the caller has to stop

    void Neu();
    void Kunde_bestaetigen();
    void Rechnung_stornieren();
    void Loeschen();
    void Geloeschte_vergessen(Beleg typ, const QList<qint64>& geloeschte);
    void Kopf_aendern(const std::function<void(Cl_Vorgang&)>& aendern);
    void Nummer_aendern(const QString& nummer);
    void anderer_Kunde();
    void Kopieren(qint64 id_Kunde);
    void Kunde_wechseln(qint64 id_Kunde);
    void Kunde_waehlen(qint64 id_Kunde);
    void Journale_verbinden();
    void Zeilen_gewaehlt(const Gewaehltes& zeilen);
    void Zahlung_eingeben();
    void Zahlung_zeigen(bool fragt);
    bool Rand_raeumen(); ///< false: something that was typed there is left to mend
    void Journal_zeigen(const TreeNode& knoten, bool betreten);
    void Storno_aufheben();
    void Quellen_verbinden();
    void Artikel_aufnehmen(const QList<qint64>& Artikel_ids);
    void Fragemodus_zeigen(bool Zubehör);
    static void Fragemodus_schliessen();
    void Abgleich_Angebotsartikel();
    void Aufnahme();
    void Import_UGL();
    void Export_UGL();
    void Mahnvorschlag();
    static bool Mahnvorschlag_gewuenscht(qint64 id_Kunde);
    void Druckausgabe_waehlen();
    bool Speichern_zum_Druck(Beleg typ, const QList<qint64>& ids);
    void Drucken(bool vorschau);

    void Blatt_waehlen(int index);
    void zu_den_Positionen();
    bool im_Journal() const { return gezeigtesBlatt() == "Journal"; }
    void im_Baum_zeigen();
    static QString Kundenname(qint64 id_Kunde);
    QString Nichts_zu_mahnen() const;
    void Status_zeigen();
    void Befehle_zeigen();
    void Baum_auffrischen();
    void Belege_auffrischen();
    void Position_zeigen();
    /// `fragt`: it asks about what the user points at, and goes when he points at something else.
    void im_Rand_zeigen(QWidget* rahmen, const QWidget* neben, bool fragt = false);
    void im_Rand_zeigen(QWidget* rahmen, const QPoint& stelle, bool fragt = false);
    void Frage_beenden();

    const Datenbankzugang datenbank_;
    Vorgangsstand stand_;
    Vorgangswahl wahl_{stand_};
    /// The document was stored before it was opened, or has been printed since: others may rely on it.
    bool verbindlich_ = false;
    QStringList mitgeteilt_; ///< of its Aenderungshinweise(): each is told once until he looks elsewhere
    Angebotsartikel angebotsartikel_;

    Baumwahl* baumwahl_;
    Vorgangsbaum* baum_; ///< in it
    Befehlsleiste* befehle_;
    Vorgangskopf* kopf_;
    Adressblock* adresse_;
    Positionsblatt* positionen_;
    Summenblatt* summen_;
    Journal* journal_;
    std::unique_ptr<Dokumenttexte> texte_;
    QList<Vorgangsteil*> Teile_;

    QList<PictureButton*> cmd3_; ///< sheets: positions, texts, covering letter
    PictureButton* Fragemodus_;
    QStackedWidget* Frm_Positionen_;
    Label* Lb_EKWarnung_;
    FloatingPanel* Pic_rand;
    bool Rand_fragt_ = false;
    FRM_VNR_Edit* FRM_VNR_Edit_;
    FRM_VorgangNeu* FRM_VorgangNeu_;
    FRM_Dokumentdruck* FRM_Dokumentdruck_;
    FRM_EditZahlungseingang* Frm_EditZahlungseingang_;
    FRM_KopieKunde* FRM_KopieKunde_;
    FRM_Excel* FRM_Excel_;
    Frm_Posgrid* Frm_Posgrid_;
    Frm_ArtikelEdit* Frm_ArtikelEdit_;
    frm_Kalkulation* frm_Kalkulation_;
    FRM_AngebotsForm* FRM_AngebotsForm_;
};
