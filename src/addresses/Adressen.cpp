#include "addresses/Adressen.h"

#include "addresses/FRM_NeueAdresse.h"
#include "customers/Baumabfragen.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"
#include "tableprint/Tab_VSPreview.h"

#include <QRegularExpression>

/// The customers for whom the employee of a node sells.
static QList<TreeNode> Kunden_von(const TreeNode& node) {
    QList<TreeNode> knoten;
    Recordset kunden(oDatenbank->cn, "Select ADR.Adressen_id,ADR.Suchname from Adressen as ADR where "
                                         + SQL_Kunde_von("ADR", node.tag) + " order by ADR.Suchname");
    while (kunden.next())
        knoten << TreeNode{.key = "K" + node.tag + "." + kunden[0].text(), .text = kunden[1].text()};
    return knoten;
}

Adressen::Adressen(QWidget* owner) : Modulfenster("Adressen", {}, owner) {
    aufbauen();
    centre();
    // Each entry's key is the root of the groups that it shows.
    cb_GruppenAdressen->add("nach Suchname", "K");
    cb_GruppenAdressen->add("nach PLZ", "P");
    cb_GruppenAdressen->add("Kunden", "D");
    cb_KategorieMitarbeiter->add("Alle", "M");
    cb_KategorieMitarbeiter->add("Provisionsempfänger", "V");
    for (ComboBox* auswahl : {cb_GruppenAdressen, cb_KategorieMitarbeiter}) {
        auswahl->choose(0);
        on(auswahl, &ComboBox::chosen, this, &Adressen::Laden_Baum);
    }
    TreeL->setLoader({}, [this](const TreeNode& node) { return Adressgruppen(Gruppe(node)); });
    on(TreeL, &Tree::chosen, this, &Adressen::Laden_Knoten);
    on(TreeL, &Tree::taken, this, &Adressen::Laden_Knoten);

    on(cmd1_Adressen, &PictureButton::clicked, this, [this] { Anzeigen_Kategorie(false); });
    on(cmd1_Mitarbeiter, &PictureButton::clicked, this, [this] { Anzeigen_Kategorie(true); });
    on(cmd4_Neu, &PictureButton::clicked, this, &Adressen::Neu);
    on(cmd4_Umbenennen, &PictureButton::clicked, this, [this] { Bearbeiten(false); });
    on(cmd4_Kopie, &PictureButton::clicked, this, [this] { Bearbeiten(true); });
    on(cmd6_Druck, &PictureButton::clicked, this, &Adressen::Drucken);
    on(rahmen_, &FRM_NeueAdresse::gespeichert, this, &Adressen::gespeichert);

    on(cmd_suche, &QPushButton::clicked, this, &Adressen::Suchen);
    on(cmd_Ruecksetzen, &QPushButton::clicked, this, &Adressen::Suche_ruecksetzen);
    for (TextBox* feld : {tx_kbn, tx_bez, tx_ort}) {
        feld->setStaysAtEnter(true);
        on(feld, &TextBox::entered, this, &Adressen::Suchen);
    }

    VSFlexGrid1->setSelecting(Grid::Selecting::Rows);
    on(VSFlexGrid1, &Grid::taken, this, [this] {
        if (markierte().size() == 1 && !Liste_->Mitarbeiter)
            Q_EMIT genommen(markierte()[0]);
    });
    VSFlexGrid1->setDragText([this] {
        const QString ids = Liste_->Mitarbeiter ? QString() : Liste_->cGridSpalteTextListe("A_ID");
        return DraggedText(ids.isEmpty() ? ids : "Adresse:Adressen_id#" + ids);
    });
    on(VSFlexGrid1, &Grid::selectionMoved, this, [this] {
        Auswahl_anzeigen();
        if (cmd3_Hinterlegung->isChecked() && Liste_->Mitarbeiter)
            Laden_Hinterlegungsbaum();
        if (markierte() != zuvor_ && !rahmen_->geaendert())
            Adressen_eigenschaft->hide(); // it is for another one
    });

    on(cmd3_Hinterlegung, &PictureButton::clicked, this,
       [this] { Anzeigen_Unten(cmd3_Hinterlegung->isChecked()); });
    Btree->setLoader({}, [](const TreeNode& node) {
        return node.level == 1 && node.tag.isEmpty() ? Adressgruppen({.key = "V"}, true) : Kunden_von(node);
    });
    on(Btree, &Tree::chosen, this, [this](const TreeNode& node) {
        if (node.key == "End")
            Anzeigen_Unten(false);
    });
    Auswahl_anzeigen();
    Anzeigen_Kategorie(false);
}

Adressen::Closing Adressen::mayClose() {
    if (rahmen_->aufgeben())
        return Closing::Close;
    Rahmen_zeigen();
    return Closing::Stay;
}

void Adressen::unloading() {
    Modulfenster::unloading();
    if (Druckvorschau)
        Druckvorschau->unload();
}

void Adressen::activated() {
    if (std::exchange(Liste_alt_, false) && Liste_)
        Liste_auffrischen();
}

// The tree

void Adressen::Anzeigen_Kategorie(bool mitarbeiter) {
    cmd1_Adressen->setChecked(!mitarbeiter);
    cmd1_Mitarbeiter->setChecked(mitarbeiter);
    setWindowTitle(mitarbeiter ? "Mitarbeiter (nach Gruppen)" : "Adressen (Kunden)");
    Frm_AuswahlGruppen->setVisible(!mitarbeiter);
    frm_AuswahlMitarbeiter->setVisible(mitarbeiter);
    Anzeigen_Unten(false);
    Laden_Baum();
}

ComboBox* Adressen::Gruppierung() const {
    return cmd1_Mitarbeiter->isChecked() ? cb_KategorieMitarbeiter : cb_GruppenAdressen;
}

void Adressen::Laden_Baum() {
    const bool mitarbeiter = cmd1_Mitarbeiter->isChecked();
    const QString gruppierung = Gruppierung()->currentText();
    StatusBar1->setText("Gruppe", gruppierung);
    const QString key = mitarbeiter ? "root_Mitarbeiterstamm" : "root_Adressstamm";
    TreeL->clear();
    TreeL->add(Hauptknoten({.key = key,
                            .text = (mitarbeiter ? "Mitarbeiter (" : "Adressen (") + gruppierung + ")",
                            .openable = true}));
    TreeL->setOpen(key, true);
    TreeL->select(key); // Enter lists them all
}

/// The root stands for the whole grouping.
TreeNode Adressen::Gruppe(TreeNode node) const {
    if (node.level == 1)
        node.key = Gruppierung()->key().toString();
    return node;
}

// The list

void Adressen::Laden_Knoten(const TreeNode& node) {
    Anzeigen_Tabelle(Gruppe(node));
}

void Adressen::Anzeigen_Tabelle(const TreeNode& gruppe, const QString& bedingung, const QString& zuerst) {
    QStringList bedingungen;
    if (gruppe.key.startsWith(u'D'))
        bedingungen << SQL_hat_Dokumente("ADR");
    if (gruppe.key == "V")
        bedingungen << "not ADR.Konto_Provision is Null";
    if (!bedingung.isEmpty())
        bedingungen << bedingung;
    Liste_ = std::make_unique<Adressliste>(gruppe, Adressliste::Kurz, bedingungen.join(" and "), zuerst);
    Liste_->zeigen(VSFlexGrid1);
    VSFlexGrid1->setHint("Nichts gefunden. Namen, Straßen und Rufnummern suchen Sie unter „Bez.“.");
    VSFlexGrid1->scrollToTop();
    Auswahl_anzeigen();
}

void Adressen::Suchen() {
    const QStringList namen = Namensspalten(cmd1_Mitarbeiter->isChecked());
    // Who looks for "Berg" finds him above all of "Bergstraße".
    Anzeigen_Tabelle(Gruppe({.key = {}}), Suchbedingung(namen + QStringList("Strasse")),
                     tx_bez->text().trimmed().isEmpty() ? QString() : Suchbedingung(namen));
}

/// Finds a telephone number however it is written: "%1%7%1%..." for "+49 (0) 171 ..." as for "0171/...".
/// Empty for other texts.
static QString Rufmuster(QString text) {
    static const QRegularExpression andere("[^\\d+()/. -]"), zwischen("\\(0\\)|[^\\d+]"),
        davor("^((\\+|00)\\d\\d)?0*");
    if (text.contains(andere))
        return {};
    text.remove(zwischen).remove(davor);
    constexpr int wenigstens = 6; // fewer are found in many numbers
    return text.size() < wenigstens ? QString() : text.replace("", "%");
}

QString Adressen::Suchbedingung(const QStringList& spalten) const {
    const auto wie = [this](const QString& spalte, const QString& text) {
        // Nobody hears whether it is "Weiß" or "Weiss".
        QString muster = Like_maskieren(text.trimmed()).replace(u'ß', "ss") + u'%';
        if (spalte == "Strasse") // however it is written
            muster.replace(QRegularExpression("str(asse|\\.|\\b)", QRegularExpression::CaseInsensitiveOption),
                           "str%");
        return "Replace(ADR." + spalte + ",'ß','ss') like "
               + SQL_Text(chk_volltext->isChecked() ? u'%' + muster : muster);
    };
    QStringList bedingungen;
    if (const QString nummer = tx_kbn->text().trimmed(); !nummer.isEmpty()) {
        if (cmd1_Mitarbeiter->isChecked())
            bedingungen << "ADR.Signatur=" + SQL_Text(nummer);
        else // no customer has another text than a number
            bedingungen << (text::isNumber(nummer) ? "ADR.Nummer=" + SQL_Zahl(text::numberOrZero(nummer))
                                                   : "0=1");
    }
    // "Meier Karl" is Karl Meier, but a house number belongs to its street.
    const QString gesucht = tx_bez->text().simplified();
    const bool einzeln = chk_volltext->isChecked() && !gesucht.contains(QRegularExpression("\\d"));
    for (const QString& text : gesucht.split(einzeln ? u' ' : u'\n', Qt::SkipEmptyParts)) {
        QStringList moegliche;
        for (const QString& spalte : spalten)
            moegliche << wie(spalte, text);
        if (const QString nummer = Rufmuster(text); !nummer.isEmpty())
            for (const char* spalte : {"Telefon1", "Telefon2", "Mobil", "Fax"})
                moegliche << QString("ADR.") + spalte + " like " + SQL_Text(nummer);
        bedingungen << "(" + moegliche.join(" or ") + ")";
    }
    if (!tx_ort->text().trimmed().isEmpty())
        bedingungen << wie("Ort", tx_ort->text());
    return bedingungen.join(" and ");
}

void Adressen::Suche_ruecksetzen() {
    for (TextBox* feld : {tx_kbn, tx_bez, tx_ort})
        feld->clear();
    chk_volltext->setChecked(true);
    tx_kbn->setFocus();
}

void Adressen::Liste_auffrischen() {
    Liste_->fg_refresh();
    Auswahl_anzeigen();
}

QList<qint64> Adressen::markierte() const {
    return Liste_ ? Liste_->Ids("A_ID") : QList<qint64>();
}

void Adressen::Zeile_waehlen(const QString& id) {
    if (const int zeile = Liste_->Zeile_von("A_ID", id); zeile > 0)
        VSFlexGrid1->setCurrent(zeile);
    Auswahl_anzeigen();
}

void Adressen::Auswahl_anzeigen() {
    const auto markiert = VSFlexGrid1->selectedRows().size();
    StatusBar1->setText("Anzahl",
                        Liste_ ? QString("Anz. %1/%2").arg(VSFlexGrid1->rowCount()).arg(markiert) : "");
    cmd4_Umbenennen->setVisible(markiert == 1);
    cmd4_Kopie->setVisible(markiert == 1);
    cmd6_Druck->setVisible(bool(Liste_));
}

void Adressen::Drucken() {
    auto* vorschau = new Tab_VSPreview;
    Druckvorschau = vorschau;
    vorschau->Drucken_Tabelle(*Liste_, windowTitle());
}

// The side pane

void Adressen::Neu() {
    if (rahmen_->aufgeben()) {
        rahmen_->Neu(cmd1_Mitarbeiter->isChecked());
        zuvor_ = markierte();
    }
    Rahmen_zeigen();
}

void Adressen::Bearbeiten(bool kopieren) {
    if (!rahmen_->aufgeben())
        return Rahmen_zeigen();
    zuvor_ = markierte();
    const qint64 id = zuvor_.value(0);
    const bool mitarbeiter = Liste_->Mitarbeiter;
    if (kopieren ? rahmen_->Kopie(mitarbeiter, id) : rahmen_->Aendern(mitarbeiter, id)) {
        Rahmen_zeigen();
        return findControl(rahmen_, "tx_suchnameneu")->setFocus();
    }
    say(Adressmeldung(Adressmangel::Geloescht));
    Liste_auffrischen();
}

void Adressen::Rahmen_zeigen() {
    Adressen_eigenschaft->openFrame(rahmen_->objectName());
    rahmen_->setFocus();
}

void Adressen::gespeichert(qint64 id) {
    Adressen_eigenschaft->hide();
    const bool mitarbeiter = rahmen_->Mitarbeiter();
    const bool weiter = markierte() != zuvor_; // the user has gone on to another one
    if (cmd1_Mitarbeiter->isChecked() == mitarbeiter)
        TreeL->reload();
    else
        Anzeigen_Kategorie(mitarbeiter);
    if (Liste_ && Liste_->Mitarbeiter == mitarbeiter)
        Liste_->fg_refresh();
    if (weiter)
        return Auswahl_anzeigen();
    const QString key = QString::number(id);
    if (!Liste_ || Liste_->Mitarbeiter != mitarbeiter || Liste_->Zeile_von("A_ID", key) == 0) {
        TreeL->select(TreeL->children({}).first());
        Anzeigen_Tabelle({.key = mitarbeiter ? "M" : "K"}); // all, also who is not in the chosen grouping
    }
    Zeile_waehlen(key);
}

// The panel below

void Adressen::Anzeigen_Unten(bool anzeigen) {
    cmd3_Hinterlegung->setChecked(anzeigen);
    if (anzeigen)
        Laden_Hinterlegungsbaum();
    Btree->parentWidget()->setVisible(anzeigen);
}

/// The current employee with his customers, or all that sell.
void Adressen::Laden_Hinterlegungsbaum() {
    Btree->clear();
    TreeNode oben{.key = "root_MitarbeiterProv", .text = "Mitarbeiter (Kunden)", .openable = true};
    if (Liste_ && Liste_->Mitarbeiter && VSFlexGrid1->currentRow() > 0) {
        const TreeNode mitarbeiter{.key = "A." + Liste_->cGridSpalteText("A_ID"),
                                   .text = Liste_->cGridSpalteText("suchname") + " - "
                                           + Liste_->cGridSpalteText("Nummer"),
                                   .tag = Liste_->cGridSpalteText("A_ID"),
                                   .openable = true};
        if (!Kunden_von(mitarbeiter).isEmpty())
            oben = mitarbeiter;
    }
    Btree->add(Hauptknoten(oben));
    Btree->add(Hauptknoten({.key = "End", .text = "Zurück"}));
    Btree->setOpen(oben.key, true);
}
