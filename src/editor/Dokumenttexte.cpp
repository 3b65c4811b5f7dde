#include "editor/Dokumenttexte.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Guard.h"
#include "platform/forms/Keys.h"
#include "platform/forms/Look.h"
#include "platform/forms/Panes.h"
#include "shell/Dateien.h"
#include "shell/Einstellungen.h"
#include "shell/cRTFBox.h"

#include <QBoxLayout>
#include <QGroupBox>

Dokumenttexte::Dokumenttexte(Vorgangsstand& stand)
    : stand_(stand), texte_{anlegen(0), anlegen(1), anlegen(2)} {
    auto* teiler = new Splitter(Qt::Vertical);
    teiler->addWidget(texte_[1].Rahmen);
    teiler->addWidget(texte_[2].Rahmen);
    teiler->setFractions({0.5, 0.5});
    Zusatztexte_ = teiler;
}

Dokumenttexte::Text Dokumenttexte::anlegen(int index) {
    const struct {
        const char *Rahmen, *Box, *Tip, *Name;
    } arten[] = {
        {"frm_text", "RichTextBox0", "Text des Anschreibens", "Anschreiben"},
        {"Frame2(0)", "RichTextBoxV",
         "Vorsatz zur Rechnung (wird nach der Lieferanschrift und vor der ersten Rechnungsposition gedruckt)",
         "Vorsatz zur Rechnung"},
        {"Frame2(1)", "RichTextBoxN",
         "Nachsatz zur Rechnung (wird im Anschluß an die Rechnungsbeträge gedruckt)",
         "Nachsatz zur Rechnung"},
    };
    const auto& art = arten[index];
    const Text text{named(new QGroupBox("Text des Anschreibens"), art.Rahmen),
                    named(new RichTextBox, art.Box), named(new TextBox, "tx_quelle", index)};
    text.Box->setToolTip(art.Tip);
    text.Box->installEventFilter(this);
    on(text.Box, &RichTextBox::changed, this, [this, box = text.Box] {
        const QTextDocument* inhalt = box->document();
        if (inhalt->isModified() || inhalt->isRedoAvailable()) // else it has just been shown
            stand_.setGeaendert();
    });

    text.tx_quelle->setToolTip("Datenquelle");
    text.tx_quelle->setPlaceholderText("Datenquelle");
    auto* suchen_ = named(new PictureButton("document-open", QString(art.Name) + " suchen"),
                          "cmd_anschreiben_suchen", index);
    auto* speichern_ = named(new PictureButton("document-save", QString(art.Name) + " speichern"),
                             "cmd_anschreiben_speichern", index);
    on(suchen_, &PictureButton::clicked, this, [this, index] { suchen(index); });
    on(speichern_, &PictureButton::clicked, this, [text] { speichern(text); });

    auto* leiste = new QHBoxLayout;
    look::space(leiste, false);
    leiste->setSpacing(2);
    leiste->addWidget(new cRTFBox(text.Box), 1);
    leiste->addWidget(text.tx_quelle, 1);
    leiste->addWidget(suchen_);
    leiste->addWidget(speichern_);
    auto* alles = new QVBoxLayout(text.Rahmen);
    look::space(alles);
    alles->addLayout(leiste);
    alles->addWidget(text.Box, 1);
    return text;
}

QWidget* Dokumenttexte::Anschreiben() const {
    return texte_[0].Rahmen;
}

/// A key pressed in a text counts as a change, whatever it does there. A shortcut is no such key.
bool Dokumenttexte::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::KeyPress && !isShortcut(static_cast<QKeyEvent*>(event)))
        stand_.setGeaendert();
    return false;
}

void Dokumenttexte::zeigen(const Cl_Vorgang& vorgang) {
    texte_[1].Rahmen->setTitle("Vorsatz " + vorgang.art.Name);
    texte_[2].Rahmen->setTitle("Nachsatz " + vorgang.art.Name);
    for (int i = 0; i < int(texte_.size()); ++i) {
        texte_[size_t(i)].Box->setRtf(vorgang.RTF(i));
        texte_[size_t(i)].tx_quelle->clear();
    }
}

void Dokumenttexte::uebertragen(Cl_Vorgang& vorgang) const {
    for (int i = 0; i < int(texte_.size()); ++i) {
        const RichTextBox* box = texte_[size_t(i)].Box;
        vorgang.Set_RTF(i, box->plain().trimmed().isEmpty() ? QString() : box->rtf());
    }
}

/// Typed, or read from a file of the user's choice.
bool Dokumenttexte::Text::eigener() const {
    return Box->document()->isModified() || !tx_quelle->text().isEmpty();
}

bool Dokumenttexte::getippt() const {
    return std::any_of(texte_.begin(), texte_.end(), [](const Text& text) {
        return text.eigener() && !text.Box->plain().trimmed().isEmpty();
    });
}

static QString Worte(const QString& rtf) {
    return RichText::fromRtf(rtf).plainText().trimmed();
}

void Dokumenttexte::Standardtexte_laden(const Cl_Vorgang& vorgang) {
    for (const int i : {1, 2}) {
        RichTextBox* box = texte_[size_t(i)].Box;
        const auto rtf = Standardtext(i, vorgang);
        if (rtf && ersetzlich(i) && Worte(*rtf) != box->plain().trimmed()) // else it may have got bold words
            box->setRtf(*rtf);
    }
}

static QString Stelle(int index) {
    return index == 1 ? "vor" : "nach";
}

static std::optional<QString> vorhandener(const QString& key) {
    const QString datei = Textdatei(key);
    return !datei.isEmpty() && files::fileExists(datei) ? File_Lesen(datei) : std::nullopt;
}

std::optional<QString> Dokumenttexte::Standardtext(int index, const Cl_Vorgang& vorgang) {
    return vorhandener(Stelle(index) + vorgang.art.Art(vorgang.Vorgangstyp_id).Texte);
}

/// Still one of the office's texts, be it that something was typed and taken back. A stored document without
/// any was meant to have none.
bool Dokumenttexte::ersetzlich(int index) const {
    const Text& text = texte_[size_t(index)];
    const QString jetzt = text.Box->plain().trimmed();
    if (jetzt.isEmpty())
        return !text.eigener() && !stand_.gespeichert();
    if (!text.tx_quelle->text().isEmpty()) // chosen by the user
        return false;
    return std::ranges::any_of(einstellungen.Textdateien.keys(), [&](const QString& key) {
        const auto rtf = key.startsWith(Stelle(index)) ? vorhandener(key) : std::nullopt;
        return rtf && Worte(*rtf) == jetzt;
    });
}

/// What cannot be read leaves the text alone.
bool Dokumenttexte::lesen(const Text& text, const QString& datei) {
    const std::optional<QString> rtf = File_Lesen(datei);
    if (rtf)
        text.Box->setRtf(*rtf);
    return rtf.has_value();
}

void Dokumenttexte::suchen(int index) {
    const Text& text = texte_[size_t(index)];
    const QString datei = Dialogs::current().openFile({.title = "Auswahl Anschreiben",
                                                       .folder = einstellungen.Pfad_Druckvorlagen,
                                                       .filter = "RTF-Files (*.rtf)"});
    // Nothing brings a stored one back either.
    const bool eigener = text.Box->document()->isModified()
                         || (stand_.gespeichert() && text.tx_quelle->text().isEmpty() && !ersetzlich(index));
    if (datei.isEmpty()
        || (eigener && !text.Box->plain().trimmed().isEmpty()
            && !askToDiscard("Die Datei ersetzt den Text!\rKann er verworfen werden ?"))
        || !lesen(text, datei))
        return;
    text.tx_quelle->setText(files::nameOf(datei));
    text.Box->select(text.Box->length(), 0);
    text.Box->setFocus();
    stand_.setGeaendert();
}

void Dokumenttexte::speichern(const Text& text) {
    QString name = text.tx_quelle->text();
    if (name.trimmed().isEmpty())
        return say("Bitte Filename zur Speicherung der Textressource angeben!\r"
                   "Mit welchen Dateien neue Dokumente beginnen, steht unter „Dokument“, „Rechnungstexte“.");
    if (!name.endsWith(".RTF", Qt::CaseInsensitive))
        text.tx_quelle->setText(name += ".RTF");
    const QString pfad = files::join(einstellungen.Pfad_Druckvorlagen, name);
    if (files::fileExists(pfad)
        && !ask("Ein RTF-File '" + pfad + "' existiert bereits!\rSoll das File ersetzt werden ?"))
        return;
    const BusyPointer beschaeftigt;
    File_Schreiben(pfad, text.Box->rtf());
}
