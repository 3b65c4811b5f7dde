#include "articlewindow/Lieferantenrahmen.h"

#include "articles/Datanorm.h"
#include "articleupkeep/Datanormabgleich.h"
#include "articleupkeep/Lieferantensatz.h"
#include "articleupkeep/Rabattgruppe.h"
#include "database/Schema.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

constexpr int Gridhoehe = 220, Gridbreite = 440;

static Grid* Rabattgrid(const char* name) {
    auto* grid = named(new Grid, name);
    grid->setFixedHeight(Gridhoehe);
    grid->setMinimumWidth(Gridbreite);
    return grid;
}

static constexpr char keine_Datenbank[] = "<keine>";

FRM_Lieferantneu::FRM_Lieferantneu(Artikelsicht& sicht)
    : Befehlsrahmen(sicht, "FRM_Lieferantneu", "neuer Lieferant") {
    tx_LiefersortimentNeu = Textbox("tx_LiefersortimentNeu", Textlaenge("ast_Lieferant", "Firma"));
    tx_DatenbestandNeu = Textbox("tx_DatenbestandNeu", Textlaenge("ast_Lieferant", "DB_Name"));
    tx_LieferNrNeu = Textbox("tx_LieferNrNeu", 3);
    tx_LieferNrNeu->setAlignment(Qt::AlignRight);
    tx_DNLieferantVKFaktor = Faktorbox("tx_DNLieferantVKFaktor", Zahlenbereich("ast_Lieferant", "VK_Faktor"));
    tx_DnDatenbankNeu = named(new TextBox, "tx_DnDatenbankNeu");
    auto* cmd_PicDNMDB = Suchknopf("cmd_PicDNMDB", "Datanorm Datenbank auswählen");
    auto* CMD_DNTest = named(new QPushButton("Test"), "CMD_DNTest");
    lb_DNTest = named(new Label, "lb_DNTest");
    VSFlexGrid1 = Rabattgrid("VSFlexGrid1");
    on(cmd_PicDNMDB, &QPushButton::clicked, this, [this] { Datenbank_suchen(); });
    on(CMD_DNTest, &QPushButton::clicked, this, [this] { Datenbank_testen(); });

    Zeile("Name Lieferant:", tx_LiefersortimentNeu);
    Zeile("Datenbestand:", tx_DatenbestandNeu);
    tx_DatenbestandNeu->setToolTip("Bestandsname: ein kurzer Name, den nur dieser Lieferant hat");
    Zeile("Lief.-Nr.:", tx_LieferNrNeu);
    Zeile("Faktor VK-Ber.:", tx_DNLieferantVKFaktor);
    Zeile("Datenbank:", Reihe({tx_DnDatenbankNeu, cmd_PicDNMDB}));
    Zeile(Reihe({lb_DNTest, CMD_DNTest}));
    Zeile(VSFlexGrid1);
    Eingaben_ = {
        {"Firma", tx_LiefersortimentNeu}, {"DB_Name", tx_DatenbestandNeu}, {"Lieferant", tx_LieferNrNeu}};
    Knopf("CMD_LieferantNeu", "Erzeugen", [this] { speichern(); });
    setFocusProxy(tx_LiefersortimentNeu);
}

void FRM_Lieferantneu::vorbereiten() {
    tx_LiefersortimentNeu->clear();
    tx_DatenbestandNeu->clear();
    tx_LieferNrNeu->setText("0");
    tx_DnDatenbankNeu->setText(keine_Datenbank);
    tx_DNLieferantVKFaktor->setNumber(1);
    lb_DNTest->setText("Test ?");
    lb_DNTest->setStyleSheet({});
    VSFlexGrid1->setColumns({{.key = "RGR", .title = "RGR"},
                             {.key = "Rabattgruppe", .title = "Rabattgruppe", .width = 3200, .fills = true},
                             {.key = "Prozent", .title = "Prozent", .alignment = Qt::AlignRight}});
}

void FRM_Lieferantneu::Datenbank_suchen() {
    const QString datei = Dialogs::current().openFile({.title = "Datanorm Datenbank auswählen",
                                                       .folder = oDatenbank->datenpfad,
                                                       .filter = "Datenbank (*.mdb)"});
    tx_DnDatenbankNeu->setText(datei.isEmpty() ? keine_Datenbank : datei);
}

void FRM_Lieferantneu::Datenbank_testen() {
    const QString datei = tx_DnDatenbankNeu->text().trimmed();
    if (!files::fileExists(datei) || !datei.endsWith(".mdb", Qt::CaseInsensitive))
        throw Error("Keine geeignete Datenbank!");
    const BusyPointer arbeit;
    cl_Datenbank probe;
    probe.datenpfad = files::folderOf(datei);
    probe.Datenbank = files::nameOf(datei);
    probe.Ado_Login(true);
    auto gruppen = std::make_shared<Recordset>();
    try {
        probe.cn.open();
        Recordset anzahl(probe.cn, "Select count(*) as Anzahl from DNA_Datanorm");
        gruppen->open(
            probe.cn,
            "Select Rabattgruppe as RGR,Rabattgruppe_Text as Rabattgruppe,Prozent from rb_Datanorm");
        lb_DNTest->setText("Ok (" + anzahl.value(0, 0).text() + ")");
        lb_DNTest->setStyleSheet("color: blue");
    } catch (const DataError& fehler) {
        lb_DNTest->setText("- Fehler -");
        lb_DNTest->setStyleSheet("color: " + QColor(look::warning).name());
        VSFlexGrid1->clearRows();
        throw;
    }
    VSFlexGrid1->bind(gruppen);
}

void FRM_Lieferantneu::speichern() {
    const Lieferantensatz neuer{.Firma = tx_LiefersortimentNeu->text(),
                                .DB_Name = tx_DatenbestandNeu->text(),
                                .Lieferant = tx_LieferNrNeu->text(),
                                .Datenbank = tx_DnDatenbankNeu->text(),
                                .VK_Faktor = tx_DNLieferantVKFaktor->number()};
    neuer.pruefen();
    if (neuer.Bestand_bekannt()
        && !ask("Datenbestandsname in der " + INI_Datei + " bereits vorhanden!\rBestandsname verwenden ?"))
        return;
    if (neuer.VK_Faktor <= 1
        && !ask("Mit dem VK-Faktor " + text::fromNumber(neuer.VK_Faktor)
                + " kosten seine Artikel den Kunden nicht mehr als im Einkauf.\rIst das gemeint ?"))
        return backTo(tx_DNLieferantVKFaktor);
    neuer.anlegen();
    Q_EMIT fertig();
    sicht_.Lieferanten_neu_laden();
}

FRM_LoeschenLieferant::FRM_LoeschenLieferant(Artikelsicht& sicht)
    : Befehlsrahmen(sicht, "FRM_LöschenLieferant", "Achtung") {
    lb_LieferantClear = named(new Label, "lb_LieferantClear");
    Zeile("Lieferant:", lb_LieferantClear);
    Hinweis("Löschen eines Liefersortimentes inklusive des Lieferantensatzes selbst erfolgt unter dem "
            "Vorbehalt, daß die Artikel nicht in Hinterlegungen, Dokumenten bzw. in der Preisliste verwendet "
            "werden.");
    Hinweis("Falls Artikel existieren, die benötigt werden, kann das Löschen nicht erfolgen.");
    Knopf("CMD_LieferantClear", "Löschen", [this] {
        Q_EMIT fertig();
        if (!ask(QString("Sollen wirklich Lieferant %1, seine Artikel (%2) und seine Rabattgruppen gelöscht "
                         "werden ?")
                     .arg(lb_LieferantClear->text())
                     .arg(Artikel_von(Lieferant_))))
            return;
        Loeschen_Lieferant(Lieferant_);
        sicht_.Lieferanten_neu_laden();
    });
}

void FRM_LoeschenLieferant::vorbereiten(int Lieferant) {
    Lieferant_ = Lieferant;
    lb_LieferantClear->setText(text::format(Lieferant, u"000"));
}

FRM_Rabatte::FRM_Rabatte(Artikelsicht& sicht, const std::function<void()>& berechnen)
    : Befehlsrahmen(sicht, "FRM_Rabatte", "Rabattgruppen") {
    lb_LieferantNummer = named(new Label, "lb_LieferantNummer");
    tx_DNAufnahmeFaktor = Faktorbox("tx_DNAufnahmeFaktor", Zahlenbereich("ast_Lieferant", "VK_Faktor"));
    VSFlexGrid3 = Rabattgrid("VSFlexGrid3");
    VSFlexGrid3->addListener(this);
    Zeile("Lieferant:", lb_LieferantNummer);
    Zeile("VK-Faktor:", tx_DNAufnahmeFaktor);
    Zeile(VSFlexGrid3);
    Fusszeile("Wird der Lieferant teurer, senken Sie den Rabatt und wählen Sie „Berechnen“. 4 % teurer "
              "macht aus 46 % Rabatt 43,84 %: 100 - 54 × 1,04.\nSteht „EK autom.“ oder „VK autom.“ auf "
              "„nein“, bleibt der Preis.\nDer VK-Faktor gilt nur für neu aufgenommene Artikel.");

    // Each button stores the factor, too.
    const auto knopf = [&](const char* name, const char* text, const std::function<void()>& befehl) {
        return Knopf(name, text, [this, befehl] {
            Faktor_speichern();
            befehl();
        });
    };
    Knopf("CMD_RGRNull", "Zurücksetzen", [this] {
        if (!ask("Sollen wirklich alle Rabatte des Lieferanten " + lb_LieferantNummer->text()
                 + " auf 0 gesetzt werden ?"))
            return;
        Faktor_speichern();
        Rabattgruppen_zuruecksetzen(Lieferant_);
        gladen_Rabattgruppen();
    });
    CMD_RGRStandard = knopf("CMD_RGRStandard", "aus Datanorm", [this] {
        Rabattgruppen_auffuellen(Lieferant_);
        gladen_Rabattgruppen();
    });
    knopf("CMD_RGRBerechnen", "Berechnen", [this, berechnen] {
        Q_EMIT fertig();
        berechnen();
    });
}

void FRM_Rabatte::vorbereiten() {
    Lieferant_ = sicht_.Lieferant();
    lb_LieferantNummer->setText(text::format(Lieferant_, u"000"));
    CMD_RGRStandard->setEnabled(DN_Datenbank_oeffnen(Lieferant_) == Sortiment::Offen);
    tx_DNAufnahmeFaktor->setNumber(VK_Faktor_von(Lieferant_));
    Faktor_ = tx_DNAufnahmeFaktor->number();
    gladen_Rabattgruppen();
}

void FRM_Rabatte::Faktor_speichern() {
    const double faktor = tx_DNAufnahmeFaktor->number();
    if (faktor != Faktor_) // else it may be a colleague's by now
        VK_Faktor_setzen(Lieferant_, faktor);
    Faktor_ = faktor;
    Q_EMIT uebernommen();
}

void FRM_Rabatte::validate(GridEdit& edit) {
    if (edit.column != VSFlexGrid3->column("RGR"))
        return;
    edit.text = edit.text.trimmed();
    Umbenennen_Rabattgruppe(VSFlexGrid3->text(edit.row, "A_ID").toLongLong(),
                            VSFlexGrid3->text(edit.row, edit.column), edit.text);
}

void FRM_Rabatte::gladen_Rabattgruppen() {
    Tabelle_RGR = std::make_unique<cGridTabelle>(cFeldliste{
        cFeld::Versteckt("A_ID", "RG.Rabattgruppe_id"),
        {.Feldname = "RGR", .SQLTerm = "RG.RGR", .EditFeldname = "AST_Rabattgruppe,A_ID,RGR"},
        {.Feldname = "Gruppe",
         .SQLTerm = "RG.Bezeichnung",
         .Header = "Bezeichnung",
         .width = 3200,
         .EditFeldname = "AST_Rabattgruppe,A_ID,Bezeichnung",
         .VarCol = true},
        {.Feldname = "Rabatt",
         .SQLTerm = "RG.Prozent",
         .Formatstring = "#,##0.00",
         .Faktor = 0.01,
         .EditFeldname = "AST_Rabattgruppe,A_ID,Prozent"},
    });
    Tabelle_RGR->cShowGrid(VSFlexGrid3, "AST_Rabattgruppe as RG", "RG.Liefer=" + SQL_Zahl(Lieferant_),
                           "RG.RGR");
}
