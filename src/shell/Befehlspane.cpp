#include "shell/Befehlspane.h"

#include "platform/forms/Boxes.h"
#include "platform/forms/Dialogs.h"

Befehlspane::Befehlspane(const QString& name, Window* owner) : SidePane(name, owner) {
    // A list that is read again has no marks for a moment.
    Auswahl_.setSingleShot(true);
    on(&Auswahl_, &QTimer::timeout, this, [this] {
        if (isVisible() && !static_cast<Eingaberahmen*>(shownFrame())->folgen())
            aufgeben();
    });
}

void Befehlspane::aufnehmen(const QList<Eingaberahmen*>& rahmen) {
    const auto getippt = [this] { getippt_ = true; };
    for (Eingaberahmen* einer : rahmen) {
        addFrame(einer);
        on(einer, &Eingaberahmen::fertig, this, [this] { hide(); });
        on(einer, &Eingaberahmen::uebernommen, this, [this] { getippt_ = false; });
        if (qobject_cast<Dateirahmen*>(einer))
            continue; // the name of a file is soon typed again
        for (const TextBox* box : einer->findChildren<TextBox*>())
            on(box, &TextBox::edited, this, getippt);
        for (const MemoBox* box : einer->findChildren<MemoBox*>())
            on(box, &MemoBox::changed, this, getippt);
    }
}

bool Befehlspane::verlassen() {
    if (!isVisible() || !getippt_ || Angaben_verwerfen(static_cast<Eingaberahmen*>(shownFrame())->title()))
        return true;
    open(); // he goes back to them; what he types next is no list's
    return false;
}

void Befehlspane::aufgeben() {
    Auswahl_.stop(); // or he would be asked twice
    if (verlassen())
        hide();
}

void Befehlspane::vorzeigen(Eingaberahmen* rahmen, const QString& titel) {
    getippt_ = false;
    setWindowTitle(titel.isEmpty() ? rahmen->title() : titel);
    openFrame(rahmen->objectName());
    rahmen->setFocus();
}
