#include "planning/ast_Stueckliste.h"

#include "planning/Auftragsliste.h"
#include "planning/Frm_druck.h"
#include "planning/Lieferansicht.h"
#include "planning/Materialliste.h"
#include "planning/Planungsquellen.h"
#include "planning/Stuecklistenansicht.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Format.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

/// The order as it is named to the user: "000007 - Lindt"; nothing when it is gone.
static std::optional<QString> Auftragsname(qint64 Vorgang_id, bool mit_Kunde) {
    const Dokumentart& art = Dokumentart::von(Beleg::Auftrag);
    Recordset auftrag(oDatenbank->cn, "Select V.Nummer,V.Suchname,A.Suchname from Vorgang as V left join "
                                      "Adressen as A on A.Adressen_id=V.Adressen_id where V.Vorgang_id="
                                          + SQL_Zahl(Vorgang_id));
    if (!auftrag.next())
        return {};
    const QString nummer = text::format(auftrag[0], art.Nummer.Formatstring_Nummer());
    return nummer + " - " + auftrag[1].text()
           + (mit_Kunde && !auftrag[2].isEmpty() ? " - " + auftrag[2].text() : QString());
}

ast_Stueckliste::ast_Stueckliste() : Modulfenster("ast_Stückliste", "Planung") {
    aufbauen();
    Fensterposition_laden(*this, FM_Name);
    verbinden();
    StatusBar1->setText("Datenbank", oDatenbank->Name);
    tx_Liefermenge->setNumber(0);
    DTPicker1->setToday();

    TreeL->add({.key = "Auftrag", .text = "Aufträge", .bold = true, .openable = true});
    TreeL->add({.key = "Planung", .text = "Planungen", .bold = true, .openable = true});
    TreeL->select("Planung");
    Auftraege_listen(TreeL->node("Planung"));
    TreeL->setFocus();
}

ast_Stueckliste::~ast_Stueckliste() {
    Ansicht_freigeben();
}

void ast_Stueckliste::verbinden() {
    TreeL->setLoader({}, &Planungszweig);
    on(TreeL, &Tree::chosen, this, [this](const TreeNode& node) {
        if (node.key != knoten_.key || ansicht_ != Vorgaenge)
            Auftraege_listen(node);
    });
    on(TreeL, &Tree::taken, this, [this](const TreeNode& node) {
        if (const qint64 id = Auftrag_von(node))
            oeffnen(id, Stueckliste);
        else
            Auftraege_listen(node);
    });
    for (const Ansicht ansicht : {Vorgaenge, Stueckliste, Lieferungen, Material})
        on(cmd1[size_t(ansicht)], &PictureButton::clicked, this, [this, ansicht] { waehlen(ansicht); });

    on(fgrid, &Grid::taken, this, [this](int zeile) {
        if (ansicht_ == Vorgaenge && zeile > 0) // else none has the number that was typed
            waehlen(Stueckliste);
    });
    on(fgrid, &Grid::currentMoved, this, [this] {
        if (Lieferung_)
            tx_Liefermenge->setNumber(Lieferung_->Menge());
    });

    on(quellen_, &Planungsquellen::aufgenommen, this, [this](const QList<qint64>& ids) {
        if (!Stueckliste_)
            return;
        Stueckliste_->aufnehmen(ids);
        fgrid->setFocus(); // its quantity is marked
    });
    on(cb_Lieferung, &ComboBox::chosen, this, [this] {
        const int gewaehlte = cb_Lieferung->key().toInt();
        if (!Lieferung_ || gewaehlte == Lieferung_->Liefer_id())
            return;
        if (verlassen())
            Lieferung_zeigen(gewaehlte);
        else
            Lieferungen_anbieten(Lieferung_->Liefer_id());
    });
    on(tx_Liefermenge, &NumberBox::edited, this, [this] { Liefermenge_getippt_ = true; });
    on(tx_Liefermenge, &NumberBox::left, this, [this] {
        if (std::exchange(Liefermenge_getippt_, false) && Lieferung_)
            Lieferung_->Menge_eintragen(tx_Liefermenge->number());
    });
    on(cb_Lieferant, &ComboBox::chosen, this, &ast_Stueckliste::Lieferant_zeigen);

    on(DTPicker1, &DateBox::changed, this, [this] { Datum_vom_ = text::today(); });
    on(&Uhr_, &QTimer::timeout, this, &ast_Stueckliste::Lieferdatum_auffrischen);
    Uhr_.start(std::chrono::seconds(1));

    on(cmd3[0], &PictureButton::clicked, this, &ast_Stueckliste::Druckausgabe_waehlen);
    on(Frm_druck_, &Frm_druck::gewaehlt, this, [this](bool vorschau) {
        if (Lieferung_ && Lieferung_->ungebucht() && Frm_druck_->Lieferung_gewaehlt()
            && !ask("Die eingetragenen Liefermengen sind nicht gebucht und werden nicht gedruckt.\r"
                    "Trotzdem drucken ?"))
            return;
        Pic_rand->setVisible(!Frm_druck_->Drucken(vorschau));
    });
    on(cmd3[1], &PictureButton::clicked, this, [this] { Lieferung_->Alles_eintragen(); });
    on(cmd3[2], &PictureButton::clicked, this, &ast_Stueckliste::liefern);
    on(cmd3[3], &PictureButton::clicked, this, &ast_Stueckliste::entfernen);
    on(cmd3[4], &PictureButton::clicked, this, &ast_Stueckliste::bestellen);
}

// Views

bool ast_Stueckliste::verlassen() {
    return !Lieferung_ || !Lieferung_->ungebucht()
           || askToDiscard("Die Liefermengen sind nicht gebucht. Verwerfen ?");
}

void ast_Stueckliste::waehlen(Ansicht ansicht) {
    cmd1[size_t(ansicht)]->setChecked(ansicht == ansicht_); // until it shows
    if (ansicht == ansicht_)
        return;
    if (ansicht_ == Vorgaenge) {
        if (const qint64 id = Auftraege_->cGridSpalteText("Vorgang_ID").toLongLong())
            oeffnen(id, ansicht);
    } else if (verlassen()) {
        zeigen(ansicht, Vorgang_Id());
    }
}

void ast_Stueckliste::Ansicht_freigeben() {
    Auftraege_.reset();
    Stueckliste_.reset();
    Lieferung_.reset();
    Material_.reset();
}

void ast_Stueckliste::zeigen(Ansicht ansicht, qint64 Vorgang_id) {
    const BusyPointer beschaeftigt;
    // First what the database may refuse: then everything stays as it is.
    auto planung = ansicht == Vorgaenge ? nullptr : std::make_unique<Planung>(Vorgang_id);
    const QString auftrag = planung ? Auftragsname(Vorgang_id, true).value_or("") : QString();
    const auto lieferanten =
        ansicht == Material ? Materiallieferanten(Vorgang_id) : QList<std::pair<int, QString>>();

    Ansicht_freigeben(); // which works on the former planning
    if (planung) {
        if (Vorgang_id != Vorgang_Id())
            tx_Menge->setNumber(1);
        planung_ = std::move(planung);
    }
    ansicht_ = ansicht;
    lb_Auftrag->setText(auftrag);
    Pic_rand->hide();
    setBaum_sichtbar(ansicht == Vorgaenge); // an order's lists need the room
    quellen_->setVisible(ansicht == Stueckliste);
    quellen_->Suche_schliessen();
    switch (ansicht) {
    case Vorgaenge:
        Auftraege_ = Auftraege_zeigen(fgrid, knoten_);
        if (fgrid->rowCount() > 0) {
            const int offener = Auftraege_->Zeile_von("Vorgang_ID", QString::number(Vorgang_Id()));
            fgrid->setCurrent(qMax(offener, 1));
            fgrid->setSelectedRows({fgrid->currentRow()});
        }
        break;
    case Stueckliste:
        Stueckliste_ = std::make_unique<Stuecklistenansicht>(fgrid, *planung_, tx_Menge);
        on(Stueckliste_.get(), &Planungsansicht::geaendert, this, &ast_Stueckliste::Befehle_anbieten);
        break;
    case Lieferungen:
        Lieferdatum_auffrischen();
        Lieferungen_anbieten(0);
        return Lieferung_zeigen(cb_Lieferung->key().toInt());
    case Material: {
        const QVariant bisheriger = cb_Lieferant->key();
        cb_Lieferant->clear();
        for (const auto& [nummer, name] : lieferanten)
            cb_Lieferant->add(name, nummer);
        if (!cb_Lieferant->chooseKey(bisheriger) && cb_Lieferant->count() > 0)
            cb_Lieferant->choose(0);
        if (!Material_)
            Lieferant_zeigen();
        break;
    }
    }
    if (ansicht != Vorgaenge)
        fgrid->setFocus();
    Befehle_anbieten();
}

void ast_Stueckliste::Befehle_anbieten() {
    for (const Ansicht ansicht : {Vorgaenge, Stueckliste, Lieferungen, Material})
        cmd1[size_t(ansicht)]->setChecked(ansicht == ansicht_);
    for (const Ansicht ansicht : {Stueckliste, Lieferungen, Material}) // those of the marked order
        cmd1[size_t(ansicht)]->setEnabled(ansicht_ != Vorgaenge || fgrid->rowCount() > 0);

    const bool geplant = planung_ && !planung_->Liste().isEmpty();
    const bool ausstehend = Lieferung_ && Lieferung_->Liefer_id() == 0;
    const auto anbieten = [](const QList<QWidget*>& felder, bool sichtbar) {
        for (QWidget* feld : felder)
            feld->setVisible(sichtbar);
    };
    anbieten(fuer_Stueckliste_, ansicht_ == Stueckliste);
    anbieten(fuer_Lieferungen_, ansicht_ == Lieferungen);
    anbieten(fuer_Ausstehendes_, ausstehend && planung_->steht_aus());
    anbieten(fuer_Material_, ansicht_ == Material);
    eingaben_->setVisible(ansicht_ != Vorgaenge);
    cmd3[0]->setVisible(geplant && ansicht_ != Vorgaenge);
    cmd3[1]->setVisible(ausstehend && planung_->steht_aus());
    cmd3[2]->setVisible(ausstehend && planung_->steht_aus());
    cmd3[3]->setVisible((Lieferung_ && !ausstehend) || (ansicht_ == Stueckliste && geplant));
    cmd3[4]->setVisible(Material_ && fgrid->rowCount() > 0);
    StatusBar1->setText("Anzahl", Satzzahl(fgrid->rowCount()));
    fgrid->setHint(Material_ ? "Hier steht der ganze Bedarf an Material. Leistungen ohne Teile nennt die "
                               "„Artikelliste“ unter „Druck“.\nBestellungen und Wareneingänge werden nicht "
                               "gebucht. Was an den Kunden geht, "
                               "buchen Sie unter „Lieferungen“."
                             : "",
                   true);
    if (geplant && Pic_rand->isVisible())
        Frm_druck_->Laden(*planung_, Lieferung_ ? Lieferung_->Liefer_id() : -1);
}

// Orders

void ast_Stueckliste::Auftraege_listen(const TreeNode& node) {
    if (ansicht_ != Vorgaenge && !verlassen())
        return;
    knoten_ = node;
    zeigen(Vorgaenge);
}

void ast_Stueckliste::oeffnen(qint64 Vorgang_id, Ansicht ansicht) {
    if (verlassen() && (Planung::vorhanden(Vorgang_id) || uebernehmen(Vorgang_id)))
        zeigen(ansicht, Vorgang_id);
}

bool ast_Stueckliste::uebernehmen(qint64 Vorgang_id) {
    const auto name = Auftragsname(Vorgang_id, false);
    if (!name)
        throw Error("Die Planung wurde inzwischen geändert.");
    if (!ask("Auftrag " + *name + "\nin die Planung übernehmen ?"))
        return false;
    QStringList ringe;
    {
        const BusyPointer beschaeftigt;
        ringe = Planung::uebernehmen(Vorgang_id);
    }
    Ringe_melden(ringe);
    TreeL->reload("Planung");
    if (TreeNode node = TreeL->selected(); Auftrag_von(node) == Vorgang_id) {
        node.picture = "überführt";
        TreeL->change(node);
    }
    return true;
}

// Deliveries and material

void ast_Stueckliste::Lieferungen_anbieten(int gewaehlte) {
    const QSignalBlocker still(cb_Lieferung);
    cb_Lieferung->clear();
    for (const auto& [nummer, name] : Lieferungsnamen(*planung_))
        cb_Lieferung->add(name, nummer);
    if (!cb_Lieferung->chooseKey(gewaehlte) && cb_Lieferung->count() > 0)
        cb_Lieferung->choose(0);
}

void ast_Stueckliste::Lieferung_zeigen(int Liefer_id) {
    Lieferung_.reset(); // which clears the grid
    Lieferung_ = std::make_unique<Lieferansicht>(fgrid, *planung_, Liefer_id);
    on(Lieferung_.get(), &Lieferansicht::eingetragen, this,
       [this] { tx_Liefermenge->setNumber(Lieferung_->Menge()); });
    tx_Liefermenge->setNumber(Lieferung_->Menge());
    fgrid->setFocus();
    Befehle_anbieten();
}

/// `aenderung` tells the delivery to show then. When it is refused, the list shows what a colleague has done.
void ast_Stueckliste::Lieferungen_aendern(const std::function<int()>& aenderung) {
    int gewaehlte = Lieferung_->Liefer_id();
    try {
        gewaehlte = aenderung();
    } catch (const Error&) {
        Lieferungen_anbieten(gewaehlte);
        if (const int andere = cb_Lieferung->key().toInt(); andere != gewaehlte)
            Lieferung_zeigen(andere);
        throw;
    }
    Lieferungen_anbieten(gewaehlte);
    Lieferung_zeigen(gewaehlte);
}

/// A typed date holds for that day, and for what was entered then until it is booked.
void ast_Stueckliste::Lieferdatum_auffrischen() {
    if (Datum_vom_ == text::today() || (Lieferung_ && Lieferung_->ungebucht()))
        return;
    Datum_vom_ = text::today();
    DTPicker1->setToday();
}

void ast_Stueckliste::liefern() {
    Lieferungen_aendern([this] { return Lieferung_->liefern(DTPicker1->value()); });
}

void ast_Stueckliste::entfernen() {
    if (Stueckliste_)
        return Stueckliste_->entfernen();
    const int nummer = Lieferung_->Liefer_id();
    if (ask(QString("Lieferung %1 entfernen ?").arg(nummer)))
        Lieferungen_aendern([&] {
            Lieferung_->ausfuehren([&] { planung_->Lieferung_entfernen(nummer); });
            return 0;
        });
}

void ast_Stueckliste::Lieferant_zeigen() {
    Material_.reset();
    fgrid->setColumns({});
    if (cb_Lieferant->count() > 0) {
        Material_ = std::make_unique<Materialliste>(Vorgang_Id(), cb_Lieferant->key().toInt());
        Material_->zeigen(fgrid);
    }
    Befehle_anbieten();
}

/// What is needed now: a colleague may have changed it since it was listed.
void ast_Stueckliste::bestellen() {
    Material_->fg_refresh();
    Befehle_anbieten();
    if (fgrid->rowCount() == 0)
        return say("Von diesem Lieferanten wird nichts mehr gebraucht.");
    Material_->Export_UGL();
}

void ast_Stueckliste::Druckausgabe_waehlen() {
    Frm_druck_->Laden(*planung_, Lieferung_ ? Lieferung_->Liefer_id() : -1);
    Pic_rand->show(Frm_druck_, cmd3[0]->mapTo(this, QPoint(0, cmd3[0]->height())));
    Frm_druck_->von_vorn();
}
