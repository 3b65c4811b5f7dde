#include "editor/Adressblock.h"

#include "addresses/FRM_NeueAdresse.h"
#include "editor/Anschriftfenster.h"
#include "editor/Kundenblatt.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Window.h"
#include "platform/text/Case.h"
#include "platform/text/Length.h"
#include "shell/SQL_Text.h"

constexpr int Zeilen = int(Anschriftzeilen.size());
constexpr int Strasse = 4; // the lines above it are the name

QString bilde_suchname(const QString& anschrift, const QString& anrede) {
    const QString name = anschrift.simplified(); // a pasted one often has further blanks
    const QStringList worte = name.split(u' ');
    return worte.size() < 2 || text::same(anrede.trimmed(), u"FIRMA")
               ? name
               : worte[1] + u',' + text::cut(worte[0], 1);
}

Adressblock::Adressblock(Vorgangsstand& stand, QWidget* parent)
    : QWidget(parent), stand_(stand), kunde_(new Kundenblatt(this)) {
    aufbauen();
    for (Anschriftfenster* fenster : {TX_adr, tx_adr1})
        on(fenster, &Anschriftfenster::geaendert, this,
           [this, fenster](int i) { Kundenzeile_geaendert(fenster, i, fenster->Zeile(i)); });
    for (int i = 0; i < Zeilen; ++i) {
        TextBox* feld = kunde_->Feld(Anschriftzeilen[size_t(i)].Spalte);
        on(feld, &TextBox::edited, this, [this, i, feld] { Kundenzeile_geaendert(kunde_, i, feld->text()); });
    }
    for (TextBox* feld :
         kunde_->findChildren<TextBox*>()) // what is typed beside the address is saved with it
        on(feld, &TextBox::edited, this, [this] { stand_.setGeaendert(); });
    on(Tx_lief, &Anschriftfenster::geaendert, this, &Adressblock::Lieferzeile_geaendert);
    on(&stand_, &Vorgangsstand::geaendertGesetzt, this, [this](bool jetzt) {
        Lieferung_getippt_ &= jetzt || !stand_.gespeichert() || kunde_->geaendert(); // until both are stored
        Auswahl_anbieten();
    });

    on(TX_adr, &Anschriftfenster::verlassen, this, &Adressblock::Suchname_vorschlagen);
    on(kunde_->Feld("Anschrift1"), &TextBox::left, this, [this] {
        if (TextBox* suchname = kunde_->Feld("Suchname"); suchname->text().isEmpty())
            suchname->setText(Vorschlag_ = bilde_suchname(kunde_->Feld("Anschrift1")->text(), ""));
    });
    on(kunde_, &Kundenblatt::Speichern_gewuenscht, this, [this] {
        if (Kunde_gemeint() && Baustelle_trennen() && Kunde_speichern())
            Q_EMIT Bearbeiten_beendet();
    });

    for (const bool liefer : {false, true})
        on(cmd_adresse[liefer], &PictureButton::clicked, this, [this, liefer] {
            const bool schreibt = isPartOf(window()->focusWidget(), liefer ? TX_adr : Tx_lief);
            Lieferanschrift_zeigen(liefer);
            if (schreibt) // else he only looks, and types on where he was
                (liefer ? Tx_lief : TX_adr)->beginnen();
        });
    on(cmd_adresse[2], &PictureButton::clicked, this, [this] {
        Q_EMIT Bearbeiten_gewuenscht();
        kunde_->Feld("Telefon1")->setFocus(Qt::TabFocusReason); // the first that the sheet does not show
    });
    on(cmd_adresse[3], &PictureButton::clicked, this, &Adressblock::Auswahl_gewuenscht);
    Kunde_zeigen();
}

QWidget* Adressblock::FRM_EditAdresse() const {
    return kunde_;
}

void Adressblock::zeigen(const Cl_Vorgang& vorgang) {
    Lieferanschrift_separat_ = Liefername_separat_ = Lieferung_getippt_ = false;
    // No line of the customer before may stay.
    if (!Laden_kundenadresse(vorgang.id_Kunde))
        Laden_kundenadresse(0);
    bool eigene = vorgang.id_Vorgang != 0 || vorgang.uebernommen;
    for (int i = 1; i < Zeilen; ++i)
        eigene |= !vorgang.Lieferanschrift(i).isEmpty();
    if (eigene) {
        for (int i = 1; i < Zeilen; ++i)
            Tx_lief->setZeile(i, vorgang.Lieferanschrift(i));
        Lieferanschrift_vergleichen();
    }
    Lieferanschrift_zeigen(false);
}

void Adressblock::uebertragen(Cl_Vorgang& vorgang) const {
    for (int i = 1; i < Zeilen; ++i)
        vorgang.Set_Lieferanschrift(i, Tx_lief->Zeile(i).trimmed());
}

bool Adressblock::Laden_kundenadresse(qint64 id_Kunde) {
    if (!kunde_->Laden(id_Kunde))
        return false;
    const bool kopierte = !stand_.gespeichert() && id_Kunde != stand_.oVorgang->id_Kunde;
    Lieferanschrift_separat_ &= Lieferung_getippt_ || !(kopierte || id_Kunde == 0);
    Kunde_zeigen();
    if (id_Kunde == 0)
        TX_adr->beginnen();
    else
        Q_EMIT stand_.Suchname_vorgeschlagen(kunde_->Suchname());
    return true;
}

/// A site of its own keeps its place, but not the customer's former name.
void Adressblock::Kunde_zeigen() {
    for (int i = 0; i < Zeilen; ++i) {
        const QString text = kunde_->Feld(Anschriftzeilen[size_t(i)].Spalte)->text();
        TX_adr->setZeile(i, text);
        tx_adr1->setZeile(i, text);
        if (!Lieferanschrift_separat_ || (!Liefername_separat_ && i < Strasse))
            Tx_lief->setZeile(i, i == 0 ? QString() : text);
    }
    k_Nummer_alt->setText(kunde_->Nummer());
    adr_suchname->setText(kunde_->Suchname());
    Auswahl_anbieten();
}

/// Quotations that have an order and what was made from another document stay with their customer, and a
/// stored dunning letter with its invoices'.
void Adressblock::Auswahl_anbieten() {
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    cmd_adresse[3]->setVisible(!vorgang.hat_Auftrag && !vorgang.uebernommen && vorgang.Bezugsvorgang_id == 0
                               && !(vorgang.vorgangstyp == Beleg::Mahnung && stand_.gespeichert()));
}

bool Adressblock::Kunde_aufgeben() const {
    return !kunde_->geaendert() || Kunde_gesucht() || Adresse_verwerfen(kunde_->Suchname());
}

bool Adressblock::Anschrift_geaendert() const {
    return std::ranges::any_of(Anschriftzeilen, [this](const Anschriftzeile& zeile) {
        return kunde_->id() != 0 && kunde_->geaendert(zeile.Spalte);
    });
}

bool Adressblock::Kunde_gemeint() const {
    return kunde_->gemeint(
        !cmd_adresse[3]->isHidden()
            ? "Einen anderen, auch einen neuen, wählen Sie mit der Lupe über der Anschrift."
        : stand_.oVorgang->art.Tabelle == "Vorgang"
            ? "Einen anderen erhält der Vorgang mit „Kopie“, „Kunde des Angebots wechseln“, sobald er "
              "ohne diese Änderung gespeichert ist."
            : "Dieser Vorgang bleibt bei seinem Kunden. Für einen anderen beginnen Sie mit „Neu“ einen "
              "neuen Vorgang.");
}

bool Adressblock::Baustelle_trennen() {
    if (stand_.oVorgang->vorgangstyp == Beleg::Mahnung || !kunde_->umgezogen())
        return true;
    const Answer zieht_um = Dialogs::current().message(
        {.text = "„" + kunde_->Suchname()
                 + "“ erhält eine andere Anschrift, auch in den vorhandenen Vorgängen.\rGeht seine Post "
                   "künftig dorthin ?\r\rBei „Nein“ behält er seine, und die neue wird die „Lieferanschrift“ "
                   "dieses Vorgangs"
                 + (Lieferanschrift_separat_ ? ", anstelle der bisherigen." : "."),
         .buttons = Message::YesNoCancel,
         .preset = Answer::Cancel});
    if (zieht_um != Answer::No)
        return zieht_um == Answer::Yes;
    for (int i = 1; i < Zeilen; ++i)
        Tx_lief->setZeile(i, TX_adr->Zeile(i));
    Lieferanschrift_separat_ = Liefername_separat_ = Lieferung_getippt_ = true; // it stays as it is
    kunde_->Anschrift_behalten();
    Kunde_zeigen();
    Lieferanschrift_vergleichen();
    return true;
}

bool Adressblock::Kunde_gesucht() const {
    const auto felder = kunde_->findChildren<TextBox*>();
    return kunde_->id() == 0 && std::ranges::all_of(felder, [this](const TextBox* feld) {
               return feld->text().trimmed().isEmpty() != (feld == kunde_->Feld("Suchname"));
           });
}

bool Adressblock::Kunde_finden() {
    const QString suchname = kunde_->Feld("Suchname")->text().trimmed();
    Recordset kunde(oDatenbank->cn, "Select Adressen_id from Adressen where Suchname=" + SQL_Text(suchname));
    if (kunde.next())
        return Laden_kundenadresse(kunde[0].whole());
    return ask("Einen Kunden „" + suchname
               + "“ gibt es noch nicht. Soll er ohne Anschrift angelegt werden ?\r\r"
                 "Einen vorhandenen wählen Sie mit der Lupe über der Anschrift.")
           && kunde_->speichern();
}

bool Adressblock::Kunde_speichern() {
    const bool neuer_Vorgang = !stand_.gespeichert();
    // Until a document uses a customer, any workstation can delete him.
    if (kunde_->id() != 0 && !kunde_->geaendert() && kunde_->Laden(kunde_->id())) {
        Kunde_zeigen(); // somebody may have corrected his address
        Lieferanschrift_nachlesen();
        return true;
    }
    const qint64 bisheriger = kunde_->id();
    const bool gespeichert = Kunde_gesucht() ? Kunde_finden() : kunde_->speichern();
    if (gespeichert || neuer_Vorgang || kunde_->id() != bisheriger)
        stand_.oVorgang->id_Kunde = kunde_->id();
    if (!gespeichert) {
        Lieferung_getippt_ = true; // what is typed of him is stored with the document alone
        k_Nummer_alt->setText(kunde_->Nummer());
        if (!kunde_->isVisible())
            Q_EMIT Bearbeiten_gewuenscht();
        backTo(kunde_->Feld("Suchname"));
        return false;
    }
    Kunde_zeigen();
    Lieferanschrift_nachlesen();
    Q_EMIT stand_.Kunde_geaendert(kunde_->id());
    return true;
}

/// Not every stored document has followed its customer to his new address. What the user typed counts.
void Adressblock::Lieferanschrift_nachlesen() {
    if (Lieferung_getippt_)
        return;
    const Cl_Vorgang& vorgang = *stand_.oVorgang;
    Recordset jetzt(oDatenbank->cn, "Select * from " + vorgang.art.Tabelle + " where " + vorgang.art.Key()
                                        + "=" + SQL_Zahl(vorgang.id_Vorgang)
                                        + " and Adressen_id=" + SQL_Zahl(kunde_->id()));
    if (!jetzt.next())
        return;
    for (int i = 1; i < Zeilen; ++i)
        Tx_lief->setZeile(i, jetzt[QString("l") + Anschriftzeilen[size_t(i)].Spalte].text());
    Lieferanschrift_vergleichen();
}

void Adressblock::Kundenzeile_geaendert(const QWidget* wo, int i, const QString& text) {
    TX_adr->setZeile(i, text);
    tx_adr1->setZeile(i, text);
    if (wo != kunde_)
        kunde_->Feld(Anschriftzeilen[size_t(i)].Spalte)->setText(text);
    if (!Lieferanschrift_separat_ && !(wo == kunde_ && i == 0))
        Tx_lief->setZeile(i, text);
    stand_.setGeaendert();
}

void Adressblock::Lieferzeile_geaendert(int i) {
    Lieferung_getippt_ = true;
    Lieferanschrift_vergleichen(i < Strasse); // the customer's may be half corrected
    stand_.setGeaendert();
}

/// What differs as it is printed is kept when the customer's changes.
void Adressblock::Lieferanschrift_vergleichen(bool auch_Name) {
    const auto gedruckte = [](const Anschriftfenster* anschrift, int ende) {
        QStringList zeilen;
        for (int i = 1; i < ende; ++i)
            if (const QString zeile = anschrift->Zeile(i).trimmed(); !zeile.isEmpty())
                zeilen << zeile;
        return zeilen;
    };
    Lieferanschrift_separat_ = gedruckte(Tx_lief, Zeilen) != gedruckte(TX_adr, Zeilen);
    if (auch_Name)
        Liefername_separat_ = gedruckte(Tx_lief, Strasse) != gedruckte(TX_adr, Strasse);
}

void Adressblock::Suchname_vorschlagen() {
    const QString suchname = bilde_suchname(TX_adr->Zeile(1), TX_adr->Zeile(0));
    Q_EMIT stand_.Suchname_vorgeschlagen(suchname);
    // Names are misheard: until he types another one, it follows the corrected name.
    if (TextBox* feld = kunde_->Feld("Suchname");
        kunde_->id() == 0 && (feld->text().isEmpty() || feld->text() == Vorschlag_))
        feld->setText(Vorschlag_ = suchname);
}
