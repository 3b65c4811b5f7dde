#include "articles/Artikelsuche.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Format.h"
#include "shell/SQL_Text.h"

#include <QGridLayout>

Artikelsuche::Artikelsuche(const QString& Rabattspalte)
    : QGroupBox("Suchkriterien"), Rabattspalte_(Rabattspalte) {
    setObjectName("frm_suche");
    auto* suche = new QGridLayout(this);
    look::space(suche);
    const auto feld = [&](const char* name, const char* beschriftung, int zeile, int spalte, int breite = 1) {
        auto* box = named(new TextBox, name);
        auto* text = new Label(beschriftung);
        text->setBuddy(box);
        suche->addWidget(text, zeile, spalte);
        suche->addWidget(box, zeile, spalte + 1, 1, breite);
        box->setStaysAtEnter(true); // when nothing was found
        on(box, &TextBox::entered, this, &Artikelsuche::suchen);
        return box;
    };
    tx_kbn = feld("tx_kbn", "ANr:", 0, 0);
    tx_bez = feld("tx_bez", "Bez.:", 0, 2, 3);
    chk_volltext = named(new CheckBox("Volltext"), "chk_volltext");
    chk_volltext->setChecked(true);
    suche->addWidget(chk_volltext, 0, 6);
    tx_Rgr = feld("tx_Rgr", "RGr.:", 1, 0);
    tx_HGR = feld("tx_HGR", "WHGr.:", 1, 2);
    tx_Wgr = feld("tx_Wgr", "WGr.:", 1, 4);
    cb_Suchkat = named(new ComboBox, "cb_Suchkat");
    suche->addWidget(cb_Suchkat, 1, 6);
    auto* starten = named(new PictureButton("edit-find", "Suche starten"), "cmd_suche", 0);
    auto* zuruecksetzen =
        named(new PictureButton("edit-clear", "Suchkriterien zurücksetzen"), "cmd_suche", 2);
    suche->addWidget(starten, 0, 7, 2, 1);
    suche->addWidget(zuruecksetzen, 0, 8, 2, 1);
    for (const int spalte : {1, 3, 5})
        suche->setColumnStretch(spalte, 1);
    setFocusProxy(tx_kbn);

    on(starten, &PictureButton::clicked, this, &Artikelsuche::suchen);
    on(zuruecksetzen, &PictureButton::clicked, this, &Artikelsuche::leeren);
    on(cb_Suchkat, &ComboBox::chosen, this, &Artikelsuche::Stufe_gewaehlt);
}

void Artikelsuche::setStufen(const QList<std::pair<QString, QVariant>>& stufen, const QVariant& vorgabe) {
    cb_Suchkat->clear();
    for (const auto& [text, stufe] : stufen)
        cb_Suchkat->add(text, stufe);
    vorgabe_ = vorgabe;
    cb_Suchkat->chooseKey(vorgabe);
}

void Artikelsuche::ergaenzen(const QString& Beschriftung, QWidget* eingabe) {
    auto* suche = static_cast<QGridLayout*>(layout());
    auto* text = new Label(Beschriftung);
    text->setBuddy(eingabe);
    const int zeile = suche->rowCount();
    suche->addWidget(text, zeile, 0);
    suche->addWidget(eingabe, zeile, 1, 1, 3);
}

void Artikelsuche::setSortiment(bool Sortiment) {
    Sortiment_ = Sortiment;
    cb_Suchkat->setVisible(!Sortiment);
}

void Artikelsuche::leeren() {
    for (TextBox* feld : {tx_kbn, tx_bez, tx_Rgr, tx_HGR, tx_Wgr})
        feld->clear();
    chk_volltext->setChecked(true);
    if (!Sortiment_)
        cb_Suchkat->chooseKey(vorgabe_);
    tx_kbn->setFocus();
}

void Artikelsuche::beginnen() {
    tx_kbn->selectAll();
    tx_kbn->setFocus();
}

QString Artikelsuche::Bedingung() const {
    const bool eigene = !Sortiment_, volltext = chk_volltext->isChecked();
    QStringList teile;
    const auto beginnt = [&](const TextBox* feld, const QString& spalte) {
        if (const QString anfang = feld->text().trimmed(); !anfang.isEmpty())
            teile << spalte + (" like " + SQL_Text(anfang + u'%'));
    };
    beginnt(tx_kbn, eigene ? "A.Matchcode" : "A.KBN");
    beginnt(tx_Rgr, "A." + Rabattspalte_);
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

QList<std::pair<QString, QVariant>> Artikelstufen() {
    QList<std::pair<QString, QVariant>> stufen;
    for (Recordset zeilen(oDatenbank->cn, "Select Stufe,Bezeichnung from ast_stufe order by Stufe desc");
         zeilen.next();)
        stufen << std::pair(text::format(zeilen[0], u"000") + u'-' + zeilen[1].text(), zeilen[0].wholeOr(0));
    return stufen;
}
