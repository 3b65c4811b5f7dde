#pragma once

#include "addresses/Adressliste.h"
#include "shell/Modulfenster.h"

#include <QPointer>

class Adressen;
class FRM_NeueAdresse;

/// The customers and employees of the office. A window that needs a customer opens it as a picker:
///
///     (new Kunden_alle([this](qint64 id) { Übernahme_kundenadresse(id); }))->openModal();
class Kunden_alle : public Modulfenster {
    Q_OBJECT
public:
    using Uebernahme = std::function<void(qint64 adressen_ID)>;
    /// As a picker it closes when a customer has been handed over.
    explicit Kunden_alle(Uebernahme uebernahme = {});

protected:
    Closing mayClose() override { return Rahmen_schliessen() ? Closing::Close : Closing::Stay; }
    void activated() override;
    void deactivated() override { Liste_alt_ = true; }
    void unloading() override;

private:
    void aufbauen();
    void Laden_Adressbaum();
    void Knoten_oeffnen(const TreeNode& node); ///< its list, or a new address
    void Baumtaste(QKeyEvent* event);

    void Liste_Adressen(const TreeNode& knoten, Adressliste::Ansicht ansicht);
    void Liste_auffrischen();
    void Anzeigen_Anzahl();
    void Zeile_waehlen(const QString& id);
    void Listentaste(QKeyEvent* event);
    void Oeffnen();
    void Loeschen_Adressen();
    void Drucken();
    void Adresse_uebernehmen();
    void uebergeben(qint64 id);

    void Neu(bool mitarbeiter);
    void Bearbeiten(bool kopieren);
    void Rahmen_zeigen();
    bool Rahmen_schliessen(); ///< false when the user goes on in it
    void gespeichert(qint64 id, bool uebernehmen);

    const Datenbankzugang datenbank_;
    const Uebernahme uebernahme_;
    Tree* const tree_left;
    PictureButton *cmd1_Kopie, *cmd1_Neu, *cmd1_Aendern, *cmd1_Druck, *cmd1_Uebersicht, *cmd3_Allgemein,
        *cmd3_Editieren;
    QPushButton* cmd_Uebernehmen;
    Label* lb2_caption;
    Grid* fgrid;
    FloatingPanel* Pic_rand;
    FRM_NeueAdresse* rahmen_;

    std::unique_ptr<Adressliste> Adress_Liste; ///< what fgrid shows; never empty
    QPointer<Window> Druckvorschau;            ///< the last one
    QPointer<Adressen> Uebersicht_;
    QList<qint64> zuvor_;    ///< marked when the edit frame came
    bool Liste_alt_ = false; ///< other windows may have changed addresses since it was read
};
