#include "layoutwindows/Briefpapieransicht.h"
#include "layoutwindows/frm_Formeditor.h"
#include "platform/forms/Look.h"
#include "platform/text/Format.h"

#include <QBoxLayout>
#include <QGridLayout>
#include <QGroupBox>
#include <QMenuBar>

void frm_Formeditor::aufbauen() {
    resize(1000, 900);

    auto* menue = new QMenuBar;
    auto* menue_Datei = named(menue->addMenu("&Datei"), "menue_Datei");
    const auto eintrag = [this](QMenu* in, const char* text, auto handler) {
        QAction* aktion = in->addAction(text);
        on(aktion, &QAction::triggered, this, handler);
        return aktion;
    };
    eintrag(menue_Datei, "&Neu", [this] {
        if (Aenderungen_geklaert())
            neu();
    });
    eintrag(menue_Datei, "Ö&ffnen", &frm_Formeditor::oeffnen);
    eintrag(menue_Datei, "&Speichern", &frm_Formeditor::Speichern)->setShortcut(QKeySequence("Ctrl+S"));
    eintrag(menue_Datei, "&Beenden", &frm_Formeditor::close);

    popupmenu1 = named(new QMenu(this), "popupmenu1");
    menue_Bearbeiten = eintrag(popupmenu1, "&Bearbeiten", &frm_Formeditor::bearbeiten);
    eintrag(popupmenu1, "&Positionieren", [this] {
        label_modus->setText("Positionieren");
        VSPrinter1->positionieren();
    });
    menue_Loeschen = eintrag(popupmenu1, "&Löschen", [this] {
        blatt_.loeschen(VSPrinter1->Auswahl());
        VSPrinter1->waehlen({});
        aktualisieren();
    });
    eintrag(popupmenu1, "&Eigenschaften", &frm_Formeditor::Eigenschaften);

    VSPrinter1 = named(new Briefpapieransicht(blatt_, document_), "VSPrinter1");
    on(VSPrinter1, &Briefpapieransicht::Menue_verlangt, this, &frm_Formeditor::Menue_zeigen);
    on(VSPrinter1, &Briefpapieransicht::positioniert, this, [this] {
        label_modus->setText("Auswahl");
        aktualisieren();
    });

    auto* zeile = new QHBoxLayout;
    zeile->setContentsMargins({});
    zeile->setSpacing(0);
    zeile->addWidget(Werkzeuge());
    zeile->addWidget(VSPrinter1, 1);
    auto* alles = new QVBoxLayout(this);
    alles->setContentsMargins({});
    alles->setMenuBar(menue);
    alles->addLayout(zeile);
}

QWidget* frm_Formeditor::Werkzeuge() {
    auto* Frame1 = named(new QFrame, "Frame1");
    auto* spalte = new QVBoxLayout(Frame1);
    look::space(spalte);
    label_modus = named(new Label("Auswahl"), "label_modus");
    label_modus->setAlignment(Qt::AlignCenter);
    spalte->addWidget(label_modus);

    const auto knopf = [&](int index, const char* bild, const char* text, const char* tip, auto handler) {
        auto* neu = named(new PictureButton(bild, tip), "menue_cmd", index);
        neu->setText(text);
        neu->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        on(neu, &PictureButton::clicked, this, handler);
        spalte->addWidget(neu);
        return neu;
    };
    cmd_Speichern = knopf(3, "document-save", "Speichern", "Speichern", &frm_Formeditor::Speichern);
    cmd_Speichern->hide();
    look::keepPlace(cmd_Speichern);
    knopf(0, "insert-text", "Text", "Text einfügen", [this] { einfuegen(Blattelement::Zeile); });
    knopf(1, "insert-image", "Bild", "Bild einfügen", [this] { einfuegen(Blattelement::Bild); });
    knopf(2, "draw-rectangle", "Logo", "Logo einfügen", [this] { einfuegen(Blattelement::Logo); });
    spalte->addSpacing(look::margin);
    spalte->addWidget(hintLabel("Texte ändern:\nrechte Maustaste,\n„Bearbeiten“\n\nTexte und "
                                "Bilder\nverschieben:\nrechte Maustaste,\n„Positionieren“,\ndann ziehen"));
    spalte->addStretch();

    auto* frm_zoom = named(new QGroupBox("Zoom"), "frm_zoom");
    auto* zoom = new QHBoxLayout(frm_zoom);
    look::space(zoom);
    const std::tuple<const char*, const char*, int> stufen[] = {{"list-add", "Vergrößern", 25},
                                                                {"list-remove", "Verkleinern", -25}};
    for (const auto& [bild, tip, stufe] : stufen) {
        auto* menue_zoom = named(new PictureButton(bild, tip), "menue_zoom", stufe > 0 ? 0 : 1);
        menue_zoom->setGoesBySteps();
        on(menue_zoom, &PictureButton::clicked, this,
           [this, stufe = stufe] { VSPrinter1->setZoom(VSPrinter1->zoom() + stufe); });
        zoom->addWidget(menue_zoom);
    }
    spalte->addWidget(frm_zoom);

    auto* frm_position = named(new QGroupBox("Position"), "frm_position");
    auto* position = new QGridLayout(frm_position);
    look::space(position);
    const auto wert = [&](const char* titel, const char* name) {
        auto* label = named(new Label, name);
        label->setAlignment(Qt::AlignRight);
        position->addWidget(new QLabel(titel), position->rowCount(), 0);
        position->addWidget(label, position->rowCount() - 1, 1);
        return label;
    };
    auto *Label3 = wert("X:", "Label3"), *Label4 = wert("Y:", "Label4"), *Label7 = wert("Z:", "Label7");
    spalte->addWidget(frm_position);
    on(VSPrinter1, &PrintPreview::pageMoved, this, [=](const QPointF& stelle) {
        Label3->setText(text::format(stelle.x() / twipsPerCentimetre, u"0.0") + " cm");
        Label4->setText(text::format(stelle.y() / twipsPerCentimetre, u"0.0") + " cm");
    });
    on(VSPrinter1, &PrintPreview::zoomChanged, this,
       [=](double prozent) { Label7->setText(text::format(prozent, u"0") + " %"); });
    return Frame1;
}
