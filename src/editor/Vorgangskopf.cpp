#include "editor/Vorgangskopf.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Guard.h"
#include "platform/text/Dates.h"
#include "platform/text/Format.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QSignalBlocker>
#include <QToolButton>

Vorgangskopf::Vorgangskopf(Vorgangsstand& stand, QWidget* parent) : QWidget(parent), stand_(stand) {
    aufbauen();
    Laden_Mitarbeiter();

    const auto geaendert = [this] { stand_.setGeaendert(); };
    for (const DateBox* datum : VDatum)
        on(datum, &DateBox::changed, this, [this, datum] {
            if (!datum->isToday()) // else only a new day has come
                stand_.setGeaendert();
        });
    on(VDatum[0], &DateBox::dateChanged, this, [this](QDate tag) {
        const QDate bisher = std::exchange(Tag_, tag);
        if (!VDatum[0]->isToday() && VDatum[1]->date() == bisher) // nobody has promised anything for it
            VDatum[1]->setValue(VDatum[0]->value());
    });
    on(&stand_, &Vorgangsstand::eingegeben, this, [this] {
        for (DateBox* datum : VDatum)
            if (!stand_.gespeichert())
                datum->holdToday();
    });
    on(&stand_, &Vorgangsstand::geaendertGesetzt, this, [this](bool jetzt) {
        const Cl_Vorgang& vorgang = *stand_.oVorgang;
        if (jetzt || stand_.gespeichert() || !vorgang.Leer() || vorgang.id_Kunde != 0
            || !TX_Suchname->text().isEmpty())
            return;
        for (DateBox* datum : VDatum)
            datum->releaseToday();
    });
    on(cb_Vorgangsart, &ComboBox::chosen, this, &Vorgangskopf::Art_waehlen);
    on(cb_Bearbeiter, &ComboBox::chosen, this, [this] {
        Bearbeiter_ = cb_Bearbeiter->key().toLongLong();
        stand_.setGeaendert();
    });
    on(cb_Vertreter, &ComboBox::chosen, this, geaendert);
    on(TX_Suchname, &TextBox::edited, this, geaendert);
    on(cmd_VNR_edit, &QToolButton::clicked, this, &Vorgangskopf::Nummer_aendern);
    on(&stand_, &Vorgangsstand::Suchname_vorgeschlagen, this, [this](const QString& suchname) {
        if (TX_Suchname->text().isEmpty()
            || (stand_.oVorgang->id_Kunde == 0 && TX_Suchname->text() == Vorschlag_))
            TX_Suchname->setText(suchname);
        if (TX_Suchname->text() == suchname)
            Vorschlag_ = suchname;
    });
}

void Vorgangskopf::Suchname_freigeben() {
    if (TX_Suchname->text() == Vorschlag_)
        TX_Suchname->clear();
}

void Vorgangskopf::Laden_Mitarbeiter() {
    // Those that have something in a column, in the order of their names.
    const auto laden = [this](ComboBox* liste, const QString& name, const QString& spalte) {
        Recordset zeilen(oDatenbank->cn, "Select Mitarbeiter_id," + name + " from Mitarbeiter where not "
                                             + spalte + " is Null order by " + name);
        const QVariant gewaehlter = liste->key();
        liste->clear();
        if (liste == cb_Vertreter)
            liste->add("ohne", 0);
        while (zeilen.next())
            liste->add(zeilen[1].text(), zeilen[0].whole());
        liste->setCurrentIndex(liste->findData(gewaehlter));
    };
    try {
        laden(cb_Bearbeiter, "Signatur", "Signatur");
        laden(cb_Vertreter, "Suchname", "Konto_Provision");
    } catch (const DataError&) {
        // They stay as they are.
    }
}

void Vorgangskopf::Laden_Vorgangsarten(Beleg vorgangstyp) {
    cb_Vorgangsart->clear();
    if (const auto& feste = Dokumentart::von(vorgangstyp).Arten; !feste.isEmpty()) {
        for (const Dokumentart::Unterart& art : feste)
            cb_Vorgangsart->add(art.Name);
    } else {
        cb_Vorgangsart->add("");
        try {
            Recordset arten(oDatenbank->cn, "Select Vorgangsart from Vorgangsart order by Vorgangsart_id");
            while (arten.next())
                cb_Vorgangsart->add(arten[0].text());
        } catch (const DataError&) {
            // A document does without them.
        }
    }
    cb_Vorgangsart->setVisible(cb_Vorgangsart->count() > 1);
    Label_Art->setVisible(cb_Vorgangsart->count() > 1);
}

void Vorgangskopf::neuer_Vorgang() {
    Vorschlag_ = stand_.gespeichert() ? QString() : stand_.oVorgang->suchname; // came with a copy
    for (DateBox* datum : VDatum)
        datum->setToday();
}

void Vorgangskopf::zeigen(const Cl_Vorgang& vorgang) {
    const Dokumentart& art = vorgang.art;
    const bool neu = vorgang.id_Vorgang == 0;
    lb_Vorgangstyp->setText(art.Name);
    for (qsizetype i = 0; i < Reiter.size(); ++i)
        Reiter[i]->setChecked(&Dokumentart::mit_Reiter()[size_t(i)] == &art);

    V_nummer->setText(vorgang.nummer ? QString::number(vorgang.nummer) : "<neu>");
    cmd_VNR_edit->setVisible(!neu && vorgang.nummer);
    Label_Datum->setText(art.Titel_bis);
    VDatum[0]->setToolTip(art.Datumstips[0]);
    VDatum[1]->setToolTip(art.Datumstips[1]);
    for (const int i : {0, 1}) {
        const QSignalBlocker still(VDatum[i]);
        const QDateTime datum = vorgang.Datum(i).dateOr({});
        if (datum.isValid() && (!neu || datum != VDatum[i]->value()))
            VDatum[i]->setValue(datum);
    }
    Tag_ = VDatum[0]->date();

    // What a list does not know leaves it without a choice, and the document with what it had.
    Laden_Vorgangsarten(vorgang.vorgangstyp);
    cb_Vorgangsart->setCurrentIndex(art.Arten.isEmpty()
                                        ? cb_Vorgangsart->findText(vorgang.Vorgangsart, Qt::MatchFixedString)
                                        : vorgang.Vorgangstyp_id);
    cb_Vorgangsart->setEnabled(!(neu && vorgang.uebernommen && vorgang.istGutschrift()));
    const int eigener = cb_Bearbeiter->findText(einstellungen.Benutzer_Signatur, Qt::MatchFixedString);
    cb_Bearbeiter->setCurrentIndex(vorgang.Bearbeiter_id  ? cb_Bearbeiter->findData(vorgang.Bearbeiter_id)
                                   : eigener >= 0 || !neu ? eigener
                                                          : qMax(0, cb_Bearbeiter->findData(Bearbeiter_)));
    cb_Vertreter->setCurrentIndex(cb_Vertreter->findData(vorgang.Vertreter_id));
    cb_Vertreter->setVisible(vorgang.vorgangstyp != Beleg::Mahnung);
    Label_Vertreter->setVisible(vorgang.vorgangstyp != Beleg::Mahnung);

    TX_Suchname->setText(vorgang.suchname);
    Lb_VorgangZu->clear();
    if (vorgang.vorgangstyp == Beleg::Rechnung && vorgang.Bezugsvorgang_id) {
        Recordset auftrag(oDatenbank->cn, "Select Nummer,Suchname from Vorgang where Vorgang_id="
                                              + SQL_Zahl(vorgang.Bezugsvorgang_id));
        if (auftrag.next())
            Lb_VorgangZu->setText("zu A" + text::format(auftrag[0], Nummer_Auftrag.Formatstring_Nummer())
                                  + " - " + auftrag[1].text());
    }
}

void Vorgangskopf::uebertragen(Cl_Vorgang& vorgang) const {
    for (const int i : {0, 1}) // a stored one without a date shows today's, and gets none by that
        if (vorgang.id_Vorgang == 0 || !VDatum[i]->isToday())
            vorgang.Set_Datum(i, VDatum[i]->value());
    if (const int art = cb_Vorgangsart->currentIndex(); !cb_Vorgangsart->isHidden() && art >= 0) {
        // An old invoice keeps its own title as long as its kind stays.
        if (vorgang.art.Arten.isEmpty() || vorgang.Vorgangstyp_id != art)
            vorgang.Vorgangsart = cb_Vorgangsart->currentText();
        vorgang.Vorgangstyp_id = art;
    }
    if (cb_Bearbeiter->currentIndex() >= 0)
        vorgang.Bearbeiter_id = cb_Bearbeiter->key().toLongLong();
    if (cb_Vertreter->currentIndex() >= 0)
        vorgang.Vertreter_id = cb_Vertreter->key().toLongLong();
    vorgang.suchname = TX_Suchname->text();
}

void Vorgangskopf::Art_waehlen() {
    uebertragen(*stand_.oVorgang);
    stand_.setGeaendert();
    Q_EMIT stand_.Positionen_geaendert(); // what a discount takes from
    Q_EMIT Vorgangsart_gewaehlt();
}
