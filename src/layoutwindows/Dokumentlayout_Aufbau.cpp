#include "layoutwindows/Dokumentlayout.h"
#include "platform/forms/Look.h"
#include "platform/forms/Panes.h"
#include "shell/Einstellungen.h"

#include <QBoxLayout>
#include <QGridLayout>
#include <QGroupBox>
#include <QPainter>
#include <QTabBar>

namespace {

/// A number that cannot be cleared away: what stood in the box comes back, and the user stays in it.
class Massbox : public NumberBox {
public:
    enum Art { BeliebigeZahl, OhneVorzeichen };

    Massbox(const NumberForm& form, Art art = BeliebigeZahl) : art_(art) {
        setForm(form);
        setTypingLimit(6);
        setFixedWidth(56);
        connect(this, &TextBox::changed, this, [this] {
            if (!isModified())
                merken();
        });
    }

protected:
    bool accepts(const QString& text) const override {
        return NumberBox::accepts(text) && (art_ == BeliebigeZahl || !text.contains(u'-'));
    }
    void reaching() override {
        NumberBox::reaching();
        merken();
    }
    bool leaving() override {
        const bool leer = text().trimmed().isEmpty();
        if (leer || (isModified() && text() == text_))
            setNumber(zahl_);
        const bool gilt = NumberBox::leaving();
        if (leer)
            backTo(this);
        return gilt && !leer;
    }

private:
    void merken() {
        text_ = text();
        zahl_ = number();
    }
    const Art art_;
    QString text_;
    double zahl_ = 0;
};

/// Stands for text on the page.
class Textzeilen : public QWidget {
public:
    Textzeilen() { setFixedHeight(16); }

protected:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        const QColor grau = palette().color(QPalette::Midlight);
        painter.fillRect(0, 2, width(), 4, grau);
        painter.fillRect(0, 10, width() * 2 / 3, 4, grau);
    }
};

QHBoxLayout* Reihe(const QList<QWidget*>& controls) {
    auto* reihe = new QHBoxLayout;
    look::space(reihe, false);
    for (QWidget* control : controls)
        reihe->addWidget(control);
    return reihe;
}

/// Those of frames side by side stand at the same height.
QGridLayout* Zeilen(QGroupBox* rahmen, int anzahl) {
    auto* zeilen = new QGridLayout(rahmen);
    look::space(zeilen);
    for (int zeile = 0; zeile < anzahl; ++zeile)
        zeilen->setRowMinimumHeight(zeile, Schriftprobe().sizeHint().height());
    return zeilen;
}

} // namespace

static const NumberForm Laenge = {"0.00", Layouteinheit};

void Dokumentlayout::aufbauen() {
    setWindowTitle("Dokumentlayout");
    TabStrip1 = named(new QTabBar, "TabStrip1");
    TabStrip1->setFocusPolicy(Qt::StrongFocus); // so that a click on a tab leaves the box
    for (const char* art : {"Angebot", "Auftrag", "Planung", "Rechnung", "Mahnung"})
        TabStrip1->addTab(art);

    auto* blatt = new QFrame;
    blatt->setFrameShape(QFrame::StyledPanel);
    blatt->setBackgroundRole(QPalette::Base);
    blatt->setAutoFillBackground(true);
    auto* seite = new QGridLayout(blatt);
    look::space(seite);
    seite->setColumnStretch(1, 1);

    auto* kopf = new QHBoxLayout;
    kopf->setSpacing(4 * look::gap);
    seite->addLayout(kopf, 0, 0, 1, 3);
    kopf->addWidget(Adressfeld(), 1);
    kopf->addWidget(Nummernfeld(), 1);

    Abstandszeile(seite, 1);
    auto* vorsatz = new QGroupBox("Vorsatz-Text");
    look::space(new QVBoxLayout(vorsatz));
    vorsatz->layout()->addWidget(new Textzeilen);
    Textzeile(seite, vorsatz, 0);
    Abstandszeile(seite, 2);
    Textzeile(seite, Hauptteil(), 1);
    Abstandszeile(seite, 3);
    auto* nachsatz = new QGroupBox("Nachsatz-Text");
    look::space(new QVBoxLayout(nachsatz));
    nachsatz->layout()->addWidget(new Textzeilen);
    Textzeile(seite, nachsatz, 2);

    auto* voreinstellung = named(new QPushButton("Voreinstellung"), "Command2");
    auto* uebernehmen = named(new QPushButton("Übernehmen"), "Command1");
    on(voreinstellung, &QPushButton::clicked, this, &Dokumentlayout::Voreinstellung);
    on(uebernehmen, &QPushButton::clicked, this, &Dokumentlayout::Uebernehmen);

    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addWidget(TabStrip1);
    alles->addWidget(new ScrollPage(blatt), 1);
    auto* knoepfe = Reihe({voreinstellung, uebernehmen});
    knoepfe->insertStretch(1);
    alles->addLayout(knoepfe);
}

QWidget* Dokumentlayout::Adressfeld() {
    auto* feld = new QGroupBox("Adressfeld");
    auto* zeilen = Zeilen(feld, 4);
    zeilen->setColumnStretch(1, 1);

    Lb_adresse = named(new Schriftprobe("Anschrift"), "Lb_adresse");
    Chk_Ladresse = named(new CheckBox, "Chk_Ladresse");
    Chk_Ladresse->setAccessibleName(einstellungen.Titel_Zweitadresse);
    LB_Ladresse = named(new Schriftprobe(einstellungen.Titel_Zweitadresse), "LB_Ladresse");
    Lb_adresse2 = named(new Schriftprobe("Anschrift"), "Lb_adresse2");
    TX_Breite[0] = named(new Massbox(Laenge, Massbox::OhneVorzeichen), "TX_Breite", 0);
    tx_Abstand[0] = named(new Massbox(Laenge), "tx_Abstand", 0);

    zeilen->addWidget(Lb_adresse, 0, 0, 1, 2);
    zeilen->addWidget(Chk_Ladresse, 1, 0);
    zeilen->addWidget(LB_Ladresse, 1, 1);
    zeilen->addWidget(Lb_adresse2, 2, 1);
    auto* masse = Reihe({new Label("Breite:"), TX_Breite[0], new Label("Abstand:"), tx_Abstand[0]});
    masse->insertStretch(2);
    zeilen->addLayout(masse, 3, 0, 1, 2);
    return feld;
}

QWidget* Dokumentlayout::Nummernfeld() {
    auto* feld = new QGroupBox("Nummernfeld");
    auto* zeilen = Zeilen(feld, 4);

    LB_NFHeader = named(new Schriftprobe, "LB_NFHeader");
    LB_NFBez = named(new Schriftprobe, "LB_NFBez");
    LB_NFWert = named(new Schriftprobe("Wert"), "LB_NFWert");
    Chk_NFBackground = named(new CheckBox("farbl. Hintergrund"), "Chk_NFBackground");
    Chk_NFTableborder = named(new CheckBox("Rand"), "Chk_NFTableborder");
    cb_nummernfeld = named(new ComboBox, "cb_nummernfeld");
    cb_nummernfeld->add("1-spaltig");
    cb_nummernfeld->add("2-spaltig");
    on(cb_nummernfeld, &ComboBox::chosen, this, [this](int index) {
        LB_NFBez->setText(index == 1 ? "Bez" : "Bez.:Wert");
        LB_NFWert->setVisible(index == 1);
    });
    TX_Breite[1] = named(new Massbox(Laenge, Massbox::OhneVorzeichen), "TX_Breite", 1);

    auto* rahmen = Reihe({Chk_NFBackground, Chk_NFTableborder});
    rahmen->addStretch();
    auto* masse = Reihe({new Label("Layout:"), cb_nummernfeld, new Label("Breite:"), TX_Breite[1]});
    masse->insertStretch(2);
    zeilen->addWidget(LB_NFHeader, 0, 0);
    zeilen->addLayout(Reihe({LB_NFBez, LB_NFWert}), 1, 0);
    zeilen->addLayout(rahmen, 2, 0);
    zeilen->addLayout(masse, 3, 0);
    return feld;
}

QWidget* Dokumentlayout::Hauptteil() {
    auto* feld = new QGroupBox("Hauptteil");
    auto* zeilen = Zeilen(feld, 3);
    zeilen->setColumnStretch(0, 1);

    Lb_Tabheader = named(new Schriftprobe("Überschrift der Tabellenspalten"), "Lb_Tabheader");
    Chk_tabheaderBackground = named(new CheckBox("farbl. Hintergrund"), "Chk_tabheaderBackground");
    Chk_tabheaderTableborder = named(new CheckBox("Rand"), "Chk_tabheaderTableborder");
    Chk_tabheaderTableborder->setToolTip("Linien auch zwischen den Überschriften");
    zeilen->addWidget(Lb_Tabheader, 0, 0);
    zeilen->addWidget(Chk_tabheaderBackground, 0, 1, 1, 2);
    zeilen->addWidget(Chk_tabheaderTableborder, 0, 3);

    lb_tabvalue = named(new Schriftprobe("Inhalt Tabellenspalten"), "lb_tabvalue");
    zeilen->addWidget(lb_tabvalue, 1, 0);
    const char* linien[] = {"horiz. Linien", "vertik. Linien", "Rand"};
    for (int i = 0; i < 3; ++i) {
        Chk_tabborder[i] = named(new CheckBox(linien[i]), "Chk_tabborder", i);
        zeilen->addWidget(Chk_tabborder[i], 1, 1 + i);
    }

    tx_Zeilenabstand = named(new Massbox({"0"}, Massbox::OhneVorzeichen), "tx_Zeilenabstand");
    tx_Zeilenabstand->setToolTip("Zeilenabstand der Tabellenzeilen (100 = 1-zeilig)");
    auto* abstand = Reihe({new Label("Zeilenabst.:"), tx_Zeilenabstand, new Label("%")});
    abstand->addStretch();
    Lb_tabsummen = named(new Schriftprobe("sum. Beträge"), "Lb_tabsummen");
    zeilen->addLayout(abstand, 2, 0);
    zeilen->addWidget(Lb_tabsummen, 2, 1, 1, 3);
    return feld;
}

/// The free room above a part of the page.
void Dokumentlayout::Abstandszeile(QGridLayout* seite, int index) {
    tx_Abstand[index] = named(new Massbox(Laenge), "tx_Abstand", index);
    auto* zeile = Reihe({new Label("Abstand:"), tx_Abstand[index]});
    zeile->insertStretch(0);
    zeile->addStretch();
    seite->addLayout(zeile, seite->rowCount(), 1);
}

/// A part of the page between its indents.
void Dokumentlayout::Textzeile(QGridLayout* seite, QWidget* inhalt, int index) {
    const int zeile = seite->rowCount();
    const auto einzug = [&](int nummer, int spalte) {
        Tx_Einzug[nummer] = named(new Massbox(Laenge, Massbox::OhneVorzeichen), "Tx_Einzug", nummer);
        auto* feld = new QVBoxLayout;
        feld->setSpacing(2);
        feld->addStretch();
        feld->addWidget(new Label("Einzug:"));
        feld->addWidget(Tx_Einzug[nummer]);
        feld->addStretch();
        seite->addLayout(feld, zeile, spalte);
    };
    einzug(index, 0);
    seite->addWidget(inhalt, zeile, 1);
    einzug(index + 3, 2);
}
