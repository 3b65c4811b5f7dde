#include "start/Plenvo_start.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/files/Paths.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "shell/Einstellungen.h"
#include "shell/UI_Modul.h"
#include "start/Startknopf.h"
#include "start/Startziele.h"

#include <QApplication>
#include <QBoxLayout>
#include <QDeadlineTimer>
#include <QFileInfo>
#include <QMenuBar>
#include <QWindow>

constexpr int Spalten = 3;
constexpr int Rand = 20;
constexpr int Mindestbreite = 610; // that of two buttons

bool INI_Pfad_setzen(const QString& befehlszeile) {
    INI_Datei = befehlszeile;
    if (INI_Datei.trimmed().isEmpty())
        INI_Datei = QApplication::applicationFilePath() + ".INI";
    if (!QFileInfo(INI_Datei).isFile()) {
        say("File: '" + INI_Datei
            + "' nicht gefunden!\rÜberprüfen Sie bitte die Aufrufbedingungen des Programms.");
        return false;
    }
    INI_Datei = QFileInfo(INI_Datei).absoluteFilePath();
    files::setOffice(QFileInfo(INI_Datei).absolutePath());
    return true;
}

static QWidget* Kopfzeile() {
    auto* kopf = named(new QFrame, "Hintergrundbild");
    kopf->setMinimumWidth(Mindestbreite);
    auto* bild = new QLabel;
    bild->setPixmap(QApplication::windowIcon().pixmap(40));
    auto* name = new Label(QApplication::applicationDisplayName());
    QFont gross = name->font();
    gross.setPointSizeF(2 * gross.pointSizeF());
    name->setFont(gross);
    auto* zeile = new QHBoxLayout(kopf);
    zeile->setContentsMargins(Rand, Rand, Rand, 0);
    zeile->setSpacing(look::margin);
    zeile->addWidget(bild);
    zeile->addWidget(name, 1);
    return kopf;
}

Plenvo_start::Plenvo_start()
    : Window("Plenvo_start"), knoepfe_(new QGridLayout),
      StatusBar1(named(new StatusLine({"Login", "Ordner"}), "StatusBar1")) {
    oDatenbank = std::make_unique<cl_Datenbank>();
    nach_dem_Oeffnen = [this] { Statuszeile_anzeigen(); };
    setWindowTitle(QApplication::applicationDisplayName());
    Q_INIT_RESOURCE(start);
    QApplication::setWindowIcon(QIcon(":/start/plenvo.svg"));
    auto* menue = new QMenuBar;
    for (const Startziel& ziel : Startmenues())
        Menue_anlegen(menue->addMenu(ziel.Text), ziel);
    knoepfe_->setSpacing(look::margin);
    knoepfe_->setContentsMargins(Rand, Rand, Rand, Rand);
    knoepfe_->setColumnStretch(Spalten, 1);

    auto* alles = new QVBoxLayout(this);
    alles->setContentsMargins({});
    alles->setSpacing(0);
    alles->setMenuBar(menue);
    alles->addWidget(Kopfzeile());
    alles->addLayout(knoepfe_);
    alles->addWidget(StatusBar1);
    alles->setSizeConstraint(QLayout::SetFixedSize);
}

Plenvo_start::~Plenvo_start() {
    nach_dem_Oeffnen = {};
    oDatenbank.reset(); // after the module windows, which were unloaded before and so are gone by now
}

void Plenvo_start::Menue_anlegen(QMenu* menue, const Startziel& ziele) {
    menue->setObjectName(ziele.Name);
    for (const Startziel& ziel : ziele.Untermenue) {
        if (!ziel.Untermenue.isEmpty()) {
            Menue_anlegen(menue->addMenu(ziel.Text), ziel);
        } else if (ziel.Text == "-") {
            menue->addSeparator();
        } else if (ziel.Aktion) {
            QAction* eintrag = menue->addAction(ziel.Text);
            eintrag->setObjectName(ziel.Name);
            on(eintrag, &QAction::triggered, this, [this, ziel] { ausfuehren(ziel); });
            if (ziel.Wann == Startziel::NurDatei)
                nurDatei_ << eintrag;
        }
    }
    const auto eintraege = menue->actions();
    menue->menuAction()->setVisible(
        std::any_of(eintraege.begin(), eintraege.end(),
                    [](const QAction* eintrag) { return eintrag->isVisible() && !eintrag->isSeparator(); }));
}

void Plenvo_start::Knoepfe_anlegen() {
    QList<Startziel> ziele = Startknoepfe();
    ziele.removeIf([](const Startziel& ziel) { return !ziel.Aktion; });
    const int spalten = ziele.size() == 4 ? 2 : Spalten; // full rows
    for (const Startziel& ziel : std::as_const(ziele)) {
        auto* knopf = named(new Startknopf(ziel.Bild, ziel.Text, ziel.Erklaerung), ziel.Name);
        on(knopf, &QPushButton::clicked, this, [this, ziel] { ausfuehren(ziel); });
        const int nummer = knoepfe_->count();
        knoepfe_->addWidget(knopf, nummer / spalten, nummer % spalten);
    }
}

void Plenvo_start::starten() {
    const BusyPointer beschaeftigt;
    bool gelesen = false;
    guarded([&] {
        INI_Laden();
        gelesen = true;
    });
    Knoepfe_anlegen();
    centre();
    open();
    // An older or busy database may take its time, so the window has to be on the screen before.
    const QDeadlineTimer geduld(1000);
    do
        repaintNow();
    while (!windowHandle()->isExposed() && !geduld.hasExpired());
    if (gelesen)
        guarded([] { oDatenbank->Login_ini("Allgemein", false); });
    Arbeitsdatenbank_oeffnen();
}

/// After a login that failed: the server may be back, or the settings mended.
static void wieder_anmelden() {
    const BusyPointer beschaeftigt;
    INI_Laden();
    oDatenbank->closeall();
    if (oDatenbank->gewaehlt)
        oDatenbank->Ado_Login(true);
    else
        oDatenbank->Login_ini("Allgemein", true);
    Arbeitsdatenbank_oeffnen();
}

void Plenvo_start::ausfuehren(const Startziel& ziel) {
    const auto verschlossen = [&] {
        return (ziel.Wann == Startziel::NurMitZugang && DB_Zugang <= 0)
               || (ziel.Wann == Startziel::NurMitLogin && oDatenbank->Name.isEmpty());
    };
    if (verschlossen())
        wieder_anmelden();
    if (verschlossen())
        return say("Sie besitzen keinen Zugang zur Arbeitsdatenbank!"
                   + (oDatenbank->gewaehlt ? "\r\rGewählt ist: " + oDatenbank->Bezeichnung() : QString()));
    ziel.Aktion();
}

void Plenvo_start::Statuszeile_anzeigen() {
    StatusBar1->setText(1, DB_Zugang < 0 ? QString("Login gescheitert!") : "Login: " + oDatenbank->Name);
    const bool datei = oDatenbank->cn.dialect() == Dialect::Embedded;
    // Copies of an office look alike; a server's database is the same from each folder.
    const QString ordner = datei ? files::office() : QString();
    StatusBar1->setText(2, fontMetrics().elidedText(ordner, Qt::ElideMiddle, Mindestbreite));
    for (QAction* eintrag : std::as_const(nurDatei_))
        eintrag->setVisible(datei);
}

Window::Closing Plenvo_start::mayClose() {
    return Alle_Fenster_entladen() ? Closing::Close : Closing::Stay;
}

void Plenvo_start::unloading() {
    oDatenbank->closeall();
}
