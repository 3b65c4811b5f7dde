#include "layoutwindows/frm_Formeditor_frames.h"

#include "layoutwindows/Textmass.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/files/Pictures.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/CodePages.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/cRTFBox.h"

#include <QGridLayout>
#include <QGroupBox>

double cm_to_twips(double cm) {
    return cm * twipsPerCentimetre;
}

double twips_to_cm(double twips) {
    return double(text::toWhole(twips / twipsPerCentimetre * 10)) / 10;
}

Laengenfeld::Laengenfeld() {
    setFixedWidth(80);
}

void Laengenfeld::setTwips(double twips) {
    twips_ = twips;
    gezeigt_ = twips_to_cm(twips);
    setNumber(gezeigt_);
}

double Laengenfeld::Twips() const {
    return number() == gezeigt_ ? twips_ : cm_to_twips(number());
}

/// Without a size an item could not be found again.
static bool hat_Groesse(Laengenfeld* feld) {
    if (feld->Twips() > 0)
        return true;
    say("Bitte Größe angeben !");
    backTo(feld);
    return false;
}

/// X: [ 2,50 ] cm
static Laengenfeld* Feld(QGridLayout* gitter, int zeile, const QString& titel, const char* name) {
    auto* feld = named(new Laengenfeld, name);
    if (!titel.isEmpty())
        gitter->addWidget(new QLabel(titel), zeile, 0);
    gitter->addWidget(feld, zeile, 1);
    gitter->addWidget(new QLabel("cm"), zeile, 2);
    gitter->setColumnStretch(3, 1);
    return feld;
}

frm_Formeditor_frames::frm_Formeditor_frames(const QString& rahmen, const QString& titel,
                                             Briefpapierblatt& blatt, const Blattelement& element,
                                             QWidget* owner)
    : Window("frm_Formeditor_frames", owner), blatt_(blatt), element_(element),
      rahmen_(named(new QFrame, rahmen)), inhalt_(new QGridLayout) {
    setWindowTitle(titel);
    look::space(inhalt_, false);
    auto* alles = new QVBoxLayout(rahmen_);
    look::space(alles);
    alles->addLayout(inhalt_, 1);
    auto* aussen = new QVBoxLayout(this);
    aussen->setContentsMargins({});
    aussen->addWidget(rahmen_);
}

void frm_Formeditor_frames::Knoepfe(const QString& ok, const QString& abbrechen) {
    auto* zeile = new QHBoxLayout;
    zeile->addStretch();
    auto* cmd_ok = named(new QPushButton("&OK"), ok);
    auto* cmd_abbrechen = named(new QPushButton("&Abbrechen"), abbrechen);
    zeile->addWidget(cmd_ok);
    zeile->addWidget(cmd_abbrechen);
    static_cast<QVBoxLayout*>(rahmen_->layout())->addLayout(zeile);
    on(cmd_ok, &QPushButton::clicked, this, [this] {
        if (uebernehmen())
            unload();
    });
    on(cmd_abbrechen, &QPushButton::clicked, this, &frm_Formeditor_frames::unload);
}

frm_y::frm_y(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner)
    : frm_Formeditor_frames("frm_y", "Höhe", blatt, element, owner), Text8(Feld(inhalt_, 0, "Y:", "Text8")) {
    Text8->setTwips(blatt.Platz(element).top());
    backTo(Text8);
    Knoepfe("frm_y_cmdOK", "frm_y_cmdAbbrechen");
}

bool frm_y::uebernehmen() {
    QRectF platz = blatt_.Platz(element_);
    platz.moveTop(Text8->Twips());
    blatt_.setPlatz(element_, platz);
    return true;
}

frm_logo::frm_logo(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner)
    : frm_Formeditor_frames("frm_logo", "Logo", blatt, element, owner),
      Text4(Feld(inhalt_, 0, "X:", "Text4")), Text5(Feld(inhalt_, 1, "Y:", "Text5")),
      Text6(Feld(inhalt_, 2, "Höhe:", "Text6")), Text7(Feld(inhalt_, 3, "Breite:", "Text7")) {
    if (element.Index < 0) {
        Text4->setNumber(twips_to_cm(blatt.Seite.width() / 2));
        Text5->setNumber(twips_to_cm(blatt.Seite.height() / 2));
        Text6->setNumber(twips_to_cm(1200));
        Text7->setNumber(twips_to_cm(2000));
        Text4->setEnabled(false);
        Text5->setEnabled(false);
    } else {
        const QRectF platz = blatt.Platz(element);
        Text4->setTwips(platz.left());
        Text5->setTwips(platz.top());
        Text6->setTwips(platz.height());
        Text7->setTwips(platz.width());
    }
    backTo(element.Index < 0 ? Text6 : Text4);
    Knoepfe("frm_logo_cmd_ok", "frm_logo_cmd_abbrechen");
}

bool frm_logo::uebernehmen() {
    if (!hat_Groesse(Text6) || !hat_Groesse(Text7))
        return false;
    QRectF platz(Text4->Twips(), Text5->Twips(), Text7->Twips(), Text6->Twips());
    if (element_.Index < 0) {
        platz.moveCenter(platz.topLeft());
        element_.Index = int(blatt_.Briefpapier.Logos.size());
        blatt_.Briefpapier.Logos.append(Logo_Typ());
    }
    blatt_.setPlatz(element_, platz);
    return true;
}

frm_eigenschaften::frm_eigenschaften(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner)
    : frm_Formeditor_frames("frm_eigenschaften", "Eigenschaften", blatt, element, owner) {
    const bool neu = element.Index < 0;
    if (element.Art == Blattelement::Bild) { // first, so that Enter goes from the picture to its width and OK
        auto* Picture2 = named(new PictureButton("insert-image", "Bild auswählen"), "Picture2");
        auto* Label4 = named(new Label("Hier Bild auswählen"), "Label4");
        Picture1 = named(new PictureBox, "Picture1");
        Picture1->setFrameShape(QFrame::StyledPanel);
        Picture1->setToolTip("Bild auswählen");
        Picture1->setMinimumWidth(200);
        auto* wahl = new QHBoxLayout;
        wahl->addWidget(Picture2);
        wahl->addWidget(Label4, 1);
        auto* bild = new QVBoxLayout;
        bild->addLayout(wahl);
        bild->addWidget(Picture1, 1);
        inhalt_->addLayout(bild, 0, 1, 3, 1);
        inhalt_->setColumnStretch(1, 1);
        on(Picture2, &PictureButton::clicked, this, &frm_eigenschaften::Bild_waehlen);
        on(Label4, &Label::clicked, this, &frm_eigenschaften::Bild_waehlen);
        on(Picture1, &PictureBox::clicked, this, &frm_eigenschaften::Bild_waehlen);
        if (!neu)
            Picture1->setPicture(files::readPicture(blatt.Briefpapier.Bilder[element.Index].Pfad));
    }

    const auto gruppe = [this](const char* titel, const char* name, int zeile) {
        auto* rahmen = named(new QGroupBox(titel), name);
        auto* gitter = new QGridLayout(rahmen);
        look::space(gitter);
        inhalt_->addWidget(rahmen, zeile, 0);
        return gitter;
    };
    QGridLayout* position = gruppe("Position", "Frame1", 0);
    Text0 = Feld(position, 0, "X:", "Text0");
    Text1 = Feld(position, 1, "Y:", "Text1");
    QGridLayout* hoehe = gruppe("Höhe", "Frame2", 1);
    Text2 = Feld(hoehe, 0, {}, "Text2");
    Text3 = Feld(gruppe("Breite", "Frame3", 2), 0, {}, "Text3");
    Text2->setEnabled(false); // follows from the text, or from the picture's width

    const QRectF platz = neu ? QRectF() : blatt.Platz(element);
    Text0->setTwips(platz.left());
    Text1->setTwips(platz.top());
    Text2->setTwips(platz.height());
    Text3->setTwips(platz.width());
    Text0->setEnabled(!neu);
    Text1->setEnabled(!neu);
    if (!neu)
        backTo(Text0);

    if (element.Art == Blattelement::Zeile) {
        hoehe->parentWidget()->hide();
    } else {
        on(Text3, &TextBox::entered, this, &frm_eigenschaften::Hoehe_anpassen);
        on(Text3, &TextBox::left, this, &frm_eigenschaften::Hoehe_anpassen);
        if (platz.width() > 0)
            Seitenverhaeltnis_ = platz.height() / platz.width();
        angepasst_ = platz.width();
    }
    Knoepfe("frm_eigenschaften_ok", "frm_eigenschaften_abbrechen");
}

void frm_eigenschaften::Bild_waehlen() {
    const QString datei =
        Dialogs::current().openFile({.title = "Datei öffnen", .filter = "Bilder (*.jpg *.jpeg *.png *.bmp)"});
    if (datei.isEmpty())
        return;
    const QImage bild = files::readPicture(datei);
    if (bild.isNull())
        return say("Datei: " + datei + "\rKonnte nicht geöffnet werden!");
    if (!text::fits(datei))
        return say("Der Name enthält Zeichen, die ein Briefpapier nicht speichern kann:\r" + datei);
    Bild_Datei_ = datei;
    Picture1->setPicture(bild);
    Seitenverhaeltnis_ = double(bild.height()) / bild.width();
    angepasst_ = toTwips(bild.width());
    Text2->setTwips(toTwips(bild.height()));
    Text3->setTwips(angepasst_);
    backTo(Text3);
    if (element_.Index < 0) {
        Text0->setTwips(blatt_.Seite.width() / 2);
        Text1->setTwips(blatt_.Seite.height() / 2);
    }
}

void frm_eigenschaften::Hoehe_anpassen() {
    const double breite = Text3->Twips();
    if (std::exchange(angepasst_, breite) != breite)
        Text2->setTwips(double(text::toWhole(breite * Seitenverhaeltnis_)));
}

/// What lies elsewhere, as on a stick, comes into the office's folder: every paper and every desk needs it.
static QString Bild_ablegen(const QString& datei) {
    if (!datei.startsWith(u'\\')) // it lies there
        return datei;
    QString ziel = files::join(einstellungen.Pfad_Druckvorlagen, files::nameOf(datei));
    if (files::fileExists(ziel) && files::readBytes(ziel) != files::readBytes(datei))
        ziel = files::datedPath(ziel);
    files::copy(datei, ziel);
    return ziel;
}

bool frm_eigenschaften::uebernehmen() {
    QRectF platz(Text0->Twips(), Text1->Twips(), Text3->Twips(), Text2->Twips());
    if (element_.Art == Blattelement::Zeile) {
        if (!hat_Groesse(Text3))
            return false;
        blatt_.setPlatz(element_, platz);
        return true;
    }

    if (element_.Index < 0 && Bild_Datei_.isEmpty())
        return say("Es wurde kein Bild ausgewählt"), false;
    if (!hat_Groesse(Text3))
        return false;
    Hoehe_anpassen(); // the box may not have been left
    platz.setHeight(Text2->Twips());
    constexpr double hoechstens = 10000;
    const QString grenze = text::fromNumber(twips_to_cm(hoechstens)) + " cm";
    if (platz.height() > hoechstens)
        return say("Bild ist größer als :" + grenze), false;
    if (platz.width() > hoechstens)
        return say("Bild ist breiter als:" + grenze), false;
    const QString neues = Bild_Datei_.isEmpty() ? QString() : Bild_ablegen(Bild_Datei_); // first: it may fail
    if (element_.Index < 0) {
        platz.moveCenter(platz.topLeft());
        element_.Index = int(blatt_.Briefpapier.Bilder.size());
        blatt_.Briefpapier.Bilder.append(Bild_Typ());
    }
    if (!neues.isEmpty())
        blatt_.Briefpapier.Bilder[element_.Index].Pfad = neues;
    blatt_.setPlatz(element_, platz);
    return true;
}

frm_rtf::frm_rtf(Briefpapierblatt& blatt, const Blattelement& element, QWidget* owner)
    : frm_Formeditor_frames("frm_rtf", "Text", blatt, element, owner),
      RichTextBox1(named(new RichTextBox, "RichTextBox1")) {
    inhalt_->addWidget(new cRTFBox(RichTextBox1), 0, 0);
    inhalt_->addWidget(RichTextBox1, 1, 0);
    double breite = 600 * twipsPerPixel;
    if (element.Index >= 0) {
        const Zeile_Typ& zeile = blatt.Briefpapier.Zeilen[element.Index];
        RichTextBox1->setRtf(zeile.Text);
        breite = qMax(breite, zeile.Width);
        if (bricht_um(RichTextBox1->content(), zeile.Width)) { // and shall go on doing so
            const double rand = 2 * RichTextBox1->document()->documentMargin();
            RichTextBox1->setLineWrapMode(QTextEdit::FixedPixelWidth);
            RichTextBox1->setLineWrapColumnOrWidth(qCeil(zeile.Width / twipsPerPixel + rand));
        }
    }
    constexpr int daneben = 50; // frame, margins and a scroll bar
    resize(toPixels(breite) + daneben, 380);
    Knoepfe("frm_rtf_cmd_ok", "cmd_abbrechen");
    RichTextBox1->setFocus();
}

bool frm_rtf::uebernehmen() {
    if (RichTextBox1->plain().trimmed().isEmpty())
        return false;
    if (element_.Index >= 0 && !RichTextBox1->document()->isModified())
        return true;
    if (element_.Index < 0) {
        element_.Index = int(blatt_.Briefpapier.Zeilen.size());
        blatt_.Briefpapier.Zeilen.append(Zeile_Typ());
        Zeile_Typ& neu = blatt_.Briefpapier.Zeilen.last();
        neu.Left = double(text::toWhole(blatt_.Seite.width() / 2));
        neu.Top = double(text::toWhole(blatt_.Seite.height() / 2));
        for (const Zeile_Typ& andere : std::as_const(blatt_.Briefpapier.Zeilen)) // below those still there
            if (&andere != &neu && andere.Left == neu.Left && andere.Top == neu.Top)
                neu.Top += andere.Height;
    }
    RichText inhalt = RichTextBox1->content();
    const QTextDocument& gezeigt = *RichTextBox1->document();
    const double breite = toTwips(gezeigt.textWidth() - 2 * gezeigt.documentMargin());
    const double noetig = double(text::toWhole(min_width_rtf(inhalt, breite, RichTextBox1->lineCount())));
    inhalt.select(0, inhalt.length());
    const bool linksbuendig = inhalt.alignment() == Qt::AlignLeft;
    Zeile_Typ& zeile = blatt_.Briefpapier.Zeilen[element_.Index];
    zeile.Text = inhalt.rtf();
    zeile.Width = linksbuendig ? noetig : qMax(noetig, zeile.Width); // a narrower box would move the text
    zeile.Height = Texthoehe(inhalt, zeile.Width);
    return true;
}
