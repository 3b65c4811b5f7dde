#pragma once

#include "addresses/Adressliste.h"
#include "shell/Modulfenster.h"

#include <QGroupBox>
#include <QPointer>

class FRM_NeueAdresse;

/// Who is known to the office, at a glance: customers by name or postcode and those with documents, the
/// employees, and for whom each of them sells. Opened by the customer list, with which it closes.
class Adressen : public Modulfenster {
    Q_OBJECT
public:
    explicit Adressen(QWidget* owner);

Q_SIGNALS:
    void genommen(qint64 kunde); ///< by Enter or a double-click

protected:
    Closing mayClose() override;
    void unloading() override;
    void activated() override;
    void deactivated() override { Liste_alt_ = true; }

private:
    void aufbauen();
    QWidget* Suche_aufbauen();

    void Anzeigen_Kategorie(bool mitarbeiter);
    void Laden_Baum(); ///< with the chosen grouping as its root
    ComboBox* Gruppierung() const;
    TreeNode Gruppe(TreeNode node) const; ///< as customers/Baumabfragen.h knows it

    void Laden_Knoten(const TreeNode& node);
    void Suchen();
    QString Suchbedingung(const QStringList& spalten) const; ///< in which "Bez." is looked for
    void Suche_ruecksetzen();
    void Anzeigen_Tabelle(const TreeNode& gruppe, const QString& bedingung = {}, const QString& zuerst = {});
    void Liste_auffrischen();
    QList<qint64> markierte() const;
    void Zeile_waehlen(const QString& id);
    void Auswahl_anzeigen(); ///< how many rows are marked, and what can be done with them

    void Drucken();
    void Neu();
    void Bearbeiten(bool kopieren);
    void Rahmen_zeigen();
    void gespeichert(qint64 id);

    void Anzeigen_Unten(bool anzeigen);
    void Laden_Hinterlegungsbaum();

    const Datenbankzugang datenbank_;
    PictureButton *cmd1_Adressen, *cmd1_Mitarbeiter, *cmd4_Neu, *cmd4_Umbenennen, *cmd4_Kopie, *cmd6_Druck,
        *cmd3_Hinterlegung;
    QGroupBox *Frm_AuswahlGruppen, *frm_AuswahlMitarbeiter;
    ComboBox *cb_GruppenAdressen, *cb_KategorieMitarbeiter;
    TextBox *tx_kbn, *tx_bez, *tx_ort;
    CheckBox* chk_volltext;
    QPushButton *cmd_suche, *cmd_Ruecksetzen;
    Grid* VSFlexGrid1;
    Tree* Btree; ///< employees and their customers
    SidePane* Adressen_eigenschaft;
    FRM_NeueAdresse* rahmen_;

    QPointer<Window> Druckvorschau;      ///< the last one
    std::unique_ptr<Adressliste> Liste_; ///< nothing before a node was chosen
    QList<qint64> zuvor_;                ///< marked when the side pane came
    bool Liste_alt_ = false;             ///< other windows may have changed addresses since it was read
};
