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
    for (TextBox* feld : {tx_kbn, tx_bez, tx_Rgr, tx_HGR, tx_Wgr})
        on(feld, &TextBox::entered, this, &Datanorm_eigenschaft::suchen);
    on(cmd_suche_Start, &PictureButton::clicked, this, &Datanorm_eigenschaft::suchen);
    on(cmd_suche_Leeren, &PictureButton::clicked, this, &Datanorm_eigenschaft::Suche_leeren);
    on(cb_Suchkat, &ComboBox::chosen, this, [this] { VSFlexGrid1->hide(); });
    on(CMD_DNAufnahme, &PictureButton::clicked, this, &Datanorm_eigenschaft::aufnehmen);
    on(CMD_KBNKorrektur, &PictureButton::clicked, this, &Datanorm_eigenschaft::korrigieren);
    on(VSFlexGrid1, &Grid::cellDoubleClicked, this, [this](int row) {
        if (row > 0 && !CMD_DNAufnahme->isHidden())
            aufnehmen();
        else if (row > 0 && !CMD_KBNKorrektur->isHidden())
            korrigieren();
    });
    VSFlexGrid1->setDragText([this] {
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
    setWindowTitle(titel);
    cb_Suchkat->setVisible(Lieferant_ == 0);
    frm_dn_datenbank->setVisible(Lieferant_ != 0);
    CMD_DNAufnahme->setVisible(zweck == Zweck::Aufnehmen);
    CMD_KBNKorrektur->setVisible(zweck == Zweck::Korrigieren);
    VSFlexGrid1->hide(); // until the first search
    const bool neu = !shownFrame();
    const auto* fenster = qobject_cast<Window*>(parentWidget());
    openFrame("FRM_Datanorm", (fenster ? fenster->place().topLeft() : QPointF()) + QPointF(1000, 2000), true,
              !neu);
    if (neu) {
        resize(Breite, Hoehe);
        open();
    }
    tx_kbn->setFocus();
}

void Datanorm_eigenschaft::Laden_Kategorien(int Stufe) {
    Stufe_ = Stufe;
    cb_Suchkat->clear();
    Recordset stufen(oDatenbank->cn,
                     "select Stufe,Bezeichnung from ast_stufe where Stufe not in ("
                         + SQL_Liste({arbeitsdatenbank.Stufe_Artikel, arbeitsdatenbank.Stufe_Arbeitszeit})
                         + ") order by Stufe desc");
    while (stufen.next())
        cb_Suchkat->add(stufen[1].text(), stufen[0].whole());
    cb_Suchkat->chooseKey(Stufe);
}

// Search

void Datanorm_eigenschaft::suchen() {
    if (Lieferant_ == 0)
        gLaden_Artikelmenge(Suchbedingung());
    else
        gLaden_Datanormmenge(Suchbedingung());
    if (VSFlexGrid1->rowCount() > 0)
        VSFlexGrid1->setFocus();
}

void Datanorm_eigenschaft::Suche_leeren() {
    for (TextBox* feld : {tx_kbn, tx_bez, tx_Rgr, tx_HGR, tx_Wgr})
        feld->clear();
    chk_volltext->setChecked(true);
    if (Lieferant_ == 0)
        cb_Suchkat->chooseKey(Stufe_);
    tx_kbn->setFocus();
}

QString Datanorm_eigenschaft::Suchbedingung() const {
    const bool eigene = Lieferant_ == 0, volltext = chk_volltext->isChecked();
    QStringList teile;
    const auto beginnt = [&](const TextBox* feld, const char* spalte) {
        if (!feld->text().trimmed().isEmpty())
            teile << spalte + (" like " + SQL_Text(feld->text() + u'%'));
    };
    beginnt(tx_kbn, eigene ? "A.Matchcode" : "A.KBN");
    beginnt(tx_Rgr, "A.Rabattgruppe");
    beginnt(tx_HGR, eigene ? "A.Hauptwarengruppe" : "A.Warenhauptgruppe");
    beginnt(tx_Wgr, "A.Warengruppe");

    // A supplier's texts run over two lines, so each word is looked for on its own.
    const QString text = tx_bez->text();
    const QStringList suchtexte = !eigene                    ? text.split(u' ', Qt::SkipEmptyParts)
                                  : text.trimmed().isEmpty() ? QStringList()
                                                             : QStringList(text);
    const QString erste = eigene ? "A.Kurztext" : "A.Kurztext1",
                  zweite = eigene ? "A.Produkttyp" : "A.Kurztext2";
    for (const QString& suchtext : suchtexte) {
        const QString muster = " like " + SQL_Text(QString(volltext, u'%') + suchtext + u'%');
        teile << (volltext ? '(' + erste + muster + " or " + zweite + muster + ')' : erste + muster);
    }
    if (eigene && !cb_Suchkat->key().isNull())
        teile << "A.Stufe=" + SQL_Zahl(cb_Suchkat->key().toLongLong());
    return teile.join(" and ");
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
            {"Bezeichnung", "A.Kurztext1", "Bezeichnung", 3900},
            {"Bezeichnung2", "A.Kurztext2", "Bezeichnung", 3800},
            {"einheit", "A.Mengeneinheit", "ME", 600},
            {"Rabattgruppe", "A.Rabattgruppe", "RGR", 900},
            {"Warenhauptgruppe", "A.Warenhauptgruppe", "WHGR", 800},
            {"Warengruppe", "A.Warengruppe", "WGR", 800},
            {"EK", "A.EK_Preis", "EK", 1100, "#,##0.00", 100},
        },
        *oDNDatenbank);
    Tabelle_Artikel_->fg_show(VSFlexGrid1,
                              "from DNA_Datanorm as A" + wo(teile.join(" and ")) + " order by A.KBN");
    VSFlexGrid1->show();
}

void Datanorm_eigenschaft::gLaden_Artikelmenge(const QString& bedingung) {
    Tabelle_Artikel_ = std::make_unique<cl_flexgrid>(cFeldliste{
        cFeld::Versteckt("A_ID", "A.Artikel_id"),
        {"matchcode", "A.Matchcode", "Art.-Nr.", 1800},
        {"Bezeichnung", "A.Kurztext", "Bezeichnung", 6500},
        {"einheit", "A.Einheit", "ME", 600},
        {"Preis", "A.VK_Liste", "Preis/VPE", 1300, "#,##0.00", 100},
    });
    Tabelle_Artikel_->fg_show(VSFlexGrid1, "from Artikel as A" + wo(bedingung) + " order by A.Matchcode");
    VSFlexGrid1->show();
}

// What becomes of the rows

QList<qint64> Datanorm_eigenschaft::gewaehlte_Zeilen() const {
    QList<qint64> ids;
    if (!VSFlexGrid1->isHidden())
        for (const int zeile : VSFlexGrid1->selectedRows())
            ids << VSFlexGrid1->text(zeile, "A_ID").toLongLong();
    return ids;
}

void Datanorm_eigenschaft::aufnehmen() {
    QList<qint64> ids = gewaehlte_Zeilen();
    if (Lieferant_ != 0 && !ids.isEmpty()) {
        const BusyPointer beschaeftigt;
        Transaction alle(oDatenbank->cn);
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
    if (const int zeile = VSFlexGrid1->isHidden() ? 0 : VSFlexGrid1->currentRow(); zeile > 0)
        Q_EMIT korrigiert(VSFlexGrid1->text(zeile, "matchcode"));
}
