#include "articles/Datanorm_eigenschaft.h"

#include "articles/Artikelableitung.h"
#include "articles/Artikelzug.h"
#include "articles/Datanorm.h"
#include "database/Arbeitsdatenbank.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

constexpr int Breite = 960, Hoehe = 560; // shows all columns

Datanorm_eigenschaft::Datanorm_eigenschaft(QWidget* owner) : SidePane("Datanorm_eigenschaft", owner) {
    aufbauen();
    on(frm_suche, &Artikelsuche::suchen, this, &Datanorm_eigenschaft::suchen);
    on(frm_suche, &Artikelsuche::Stufe_gewaehlt, this, [this] { Artikelgrid->hide(); });
    on(CMD_DNAufnahme, &PictureButton::clicked, this, &Datanorm_eigenschaft::aufnehmen);
    on(CMD_KBNKorrektur, &PictureButton::clicked, this, &Datanorm_eigenschaft::korrigieren);
    // No letters on the buttons: Alt with a letter belongs to the owner's.
    on(Artikelgrid, &Grid::taken, this, &Datanorm_eigenschaft::uebernehmen);
    Artikelgrid->setDragText([this] {
        QList<qint64> ids = gewaehlte_Zeilen();
        if (const QString id = Tabelle_Artikel_->cGridSpalteText("A_ID"); ids.isEmpty() && !id.isEmpty())
            ids << id.toLongLong();
        return Artikelzug(ids, Lieferant_ == 0 ? std::nullopt : std::optional(Lieferant_)).Text();
    });
}

void Datanorm_eigenschaft::Artikelstamm_zeigen(int Stufe) {
    Lieferant_ = 0;
    ohne_KBN_.clear();
    Laden_Kategorien(Stufe);
    oeffnen("Aktuelle Preisliste", Zweck::Aufnehmen);
}

bool Datanorm_eigenschaft::Sortiment_zeigen(int Lieferant, const QString& Name, Zweck zweck,
                                            const QStringList& ohne_KBN) {
    if (DN_Datenbank_oeffnen(Lieferant) != Sortiment::Offen) {
        hide();
        say("Eine Datenbank mit dem Sortiment '" + Name + "' ist nicht verfügbar!");
        return false;
    }
    Lieferant_ = Lieferant;
    ohne_KBN_ = ohne_KBN;
    lb_dn_SQL->setText(Name);
    lb_Dn_Datenbank->setText(oDNDatenbank->Datenbank);
    oeffnen("Sortiment " + Name + " (Datanorm " + text::format(Lieferant, u"000") + ")", zweck);
    if (zweck == Zweck::Korrigieren)
        gLaden_Datanormmenge({});
    return true;
}

void Datanorm_eigenschaft::oeffnen(const QString& titel, Zweck zweck) {
    frm_suche->setSortiment(Lieferant_ != 0);
    if (titel != windowTitle()) // what was looked for elsewhere
        frm_suche->leeren();
    setWindowTitle(titel);
    frm_dn_datenbank->setVisible(Lieferant_ != 0);
    CMD_DNAufnahme->setVisible(zweck == Zweck::Aufnehmen);
    CMD_KBNKorrektur->setVisible(zweck == Zweck::Korrigieren);
    Artikelgrid->hide(); // until the first search
    Artikelgrid->setHint(Lieferant_ != 0 ? "Nichts gefunden."
                                         : "Nichts gefunden.\nMaterial steht hier erst, wenn Sie es unter "
                                           "„Artikel“ mit „Ableiten“ zur Leistung gemacht haben.");
    const bool neu = !shownFrame();
    openFrame("FRM_Datanorm", true, !neu);
    if (neu) {
        resize(Breite, Hoehe);
        open();
    }
    frm_suche->beginnen();
}

void Datanorm_eigenschaft::Laden_Kategorien(int Stufe) {
    QList<std::pair<QString, QVariant>> kategorien;
    Recordset stufen(oDatenbank->cn,
                     "select Stufe,Bezeichnung from ast_stufe where Stufe not in ("
                         + SQL_Liste({arbeitsdatenbank.Stufe_Artikel, arbeitsdatenbank.Stufe_Arbeitszeit})
                         + ") order by Stufe desc");
    while (stufen.next())
        kategorien << std::pair(stufen[1].text(), stufen[0].whole());
    frm_suche->setStufen(kategorien, Stufe);
}

// Search

void Datanorm_eigenschaft::suchen() {
    if (Lieferant_ == 0)
        gLaden_Artikelmenge(frm_suche->Bedingung());
    else
        gLaden_Datanormmenge(frm_suche->Bedingung());
    if (Artikelgrid->rowCount() > 0)
        Artikelgrid->setFocus();
}

static QString wo(const QString& bedingung) {
    return bedingung.isEmpty() ? QString() : " where " + bedingung;
}

void Datanorm_eigenschaft::gLaden_Datanormmenge(const QString& bedingung) {
    Sortiment_von(Lieferant_); // another window may have opened another supplier's
    QStringList teile(!bedingung.isEmpty(), bedingung);
    if (!ohne_KBN_.isEmpty()) {
        QStringList nummern;
        for (const QString& KBN : std::as_const(ohne_KBN_))
            nummern << SQL_Text(KBN);
        teile << "A.KBN not in (" + nummern.join(u',') + ')';
    }
    Tabelle_Artikel_ = std::make_unique<cl_flexgrid>(
        cFeldliste{
            cFeld::Versteckt("A_ID", "A.dn_id"),
            {"matchcode", "A.KBN", "KBN", 1500},
            {.Feldname = "Bezeichnung",
             .SQLTerm = "A.Kurztext1",
             .Header = "Bezeichnung",
             .width = 3900,
             .VarCol = true},
            {.Feldname = "Bezeichnung2",
             .SQLTerm = "A.Kurztext2",
             .Header = "Bezeichnung",
             .width = 3800,
             .VarCol = true},
            {"einheit", "A.Mengeneinheit", "ME", 600},
            {"Rabattgruppe", "A.Rabattgruppe", "RGR", 900},
            {"Warenhauptgruppe", "A.Warenhauptgruppe", "WHGR", 800},
            {"Warengruppe", "A.Warengruppe", "WGR", 800},
            {"EK", "A.EK_Preis", "EK", 1100, "#,##0.00", 100},
        },
        *oDNDatenbank);
    Tabelle_Artikel_->fg_show(Artikelgrid,
                              "from DNA_Datanorm as A" + wo(teile.join(" and ")) + " order by A.KBN");
    Artikelgrid->show();
}

void Datanorm_eigenschaft::gLaden_Artikelmenge(const QString& bedingung) {
    Tabelle_Artikel_ = std::make_unique<cl_flexgrid>(cFeldliste{
        cFeld::Versteckt("A_ID", "A.Artikel_id"),
        {"matchcode", "A.Matchcode", "Art.-Nr.", 1800},
        {.Feldname = "Bezeichnung",
         .SQLTerm = "A.Kurztext",
         .Header = "Bezeichnung",
         .width = 6500,
         .VarCol = true},
        {"einheit", "A.Einheit", "ME", 600},
        {"Preis", "A.VK_Liste", "Preis/VPE", 1300, "#,##0.00", 100},
    });
    Tabelle_Artikel_->fg_show(Artikelgrid, "from Artikel as A" + wo(bedingung) + " order by A.Matchcode");
    Artikelgrid->show();
}

// What becomes of the rows

QList<qint64> Datanorm_eigenschaft::gewaehlte_Zeilen() const {
    return Artikelgrid->isHidden() ? QList<qint64>() : Tabelle_Artikel_->Ids("A_ID");
}

void Datanorm_eigenschaft::uebernehmen() {
    if (!CMD_DNAufnahme->isHidden())
        aufnehmen();
    else if (!CMD_KBNKorrektur->isHidden())
        korrigieren();
}

void Datanorm_eigenschaft::aufnehmen() {
    QList<qint64> ids = gewaehlte_Zeilen();
    if (Lieferant_ != 0 && !ids.isEmpty()) {
        const BusyPointer beschaeftigt;
        Transaction alle(oDatenbank->cn, Locks::Articles);
        ids = Datanorm_Uebernahme(ids, Lieferant_);
        for (qint64& id : ids)
            id = Artikel_ableiten(id);
        alle.commit();
    }
    if (ids.isEmpty()) {
        say("Es wurden keine Artikel zur Aufnahme ausgewählt!");
        return;
    }
    hide();
    Q_EMIT aufgenommen(ids);
}

void Datanorm_eigenschaft::korrigieren() {
    if (const int zeile = Artikelgrid->isHidden() ? 0 : Artikelgrid->currentRow(); zeile > 0)
        Q_EMIT korrigiert(Artikelgrid->text(zeile, "matchcode"));
}
