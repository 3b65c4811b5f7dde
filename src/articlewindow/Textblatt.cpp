#include "articlewindow/Textblatt.h"

#include "articles/Katalogtext.h"
#include "platform/data/DataError.h"
#include "platform/files/Pictures.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "shell/cRTFBox.h"

#include <QBoxLayout>
#include <QFocusEvent>

constexpr int Bildbreite = 260;

Textblatt::Textblatt() {
    Bild_ = named(new PictureBox, "Pos_Image");
    Bild_->setFixedWidth(Bildbreite);
    RichTextBoxP = named(new RichTextBox, "RichTextBoxP");
    RichTextBoxP->installEventFilter(this);
    setFocusProxy(RichTextBoxP);
    on(RichTextBoxP, &RichTextBox::changed, this, [this] { geaendert_ = true; });

    auto* text = new QVBoxLayout;
    look::space(text, false);
    text->addWidget(new cRTFBox(RichTextBoxP));
    text->addWidget(RichTextBoxP, 1);
    auto* alles = new QHBoxLayout(this);
    look::space(alles, false);
    alles->addWidget(Bild_);
    alles->addLayout(text, 1);
    zeigen(0);
}

void Textblatt::zeigen(qint64 Artikel_id) {
    // The former one still shows then: what is typed next is not meant for it.
    auto gescheitert = qScopeGuard([this] { setEnabled(false); });
    speichern();
    const Katalogtext eigene = Artikel_id != 0 ? Eigener_Text_lesen(Artikel_id) : Katalogtext();
    gescheitert.dismiss();
    Artikel_id_ = Artikel_id;
    RichTextBoxP->setContent(eigene.Text);
    geladen_ = eigene.Text.rtf();
    geaendert_ = false;
    setEnabled(Artikel_id != 0);
    Bild_->setPicture(eigene.Bild.isEmpty() ? QImage() : files::readPicture(eigene.Bild));
    Bild_->setToolTip(!eigene.Bild.isEmpty() ? eigene.Bild
                                             : "Artikel bekommen Bilder nur durch „Import“.\nIm Angebot kann "
                                               "jede Position ein eigenes haben.");
}

void Textblatt::speichern() {
    if (!std::exchange(geaendert_, false))
        return;
    try {
        if (Eigener_Text_lesen(Artikel_id_).Text.rtf() != geladen_
            && !ask("Der Text des Artikels wurde inzwischen an einem anderen Arbeitsplatz geändert.\n"
                    "Soll Ihr Text ihn ersetzen ?\nBei „Nein“ geht Ihr Text verloren."))
            return zeigen(Artikel_id_);
        Eigener_Text_speichern(Artikel_id_, RichTextBoxP->content());
        geladen_ = Eigener_Text_lesen(Artikel_id_).Text.rtf();
    } catch (const DataError&) {
        geaendert_ = true; // for the next try
        throw;
    }
}

bool Textblatt::eventFilter(QObject* box, QEvent* event) {
    if (event->type() == QEvent::FocusOut
        && static_cast<QFocusEvent*>(event)->reason() != Qt::PopupFocusReason)
        guarded([this] { speichern(); });
    return QWidget::eventFilter(box, event);
}
