#include "layoutwindows/Rueckfrage.h"

#include "platform/forms/Dialogs.h"

bool Aenderungen_klaeren(const QString& anlass, const std::function<void()>& speichern) {
    const Answer antwort =
        Dialogs::current().message({.text = anlass + "\rSollen die Änderungen übernommen werden ?",
                                    .buttons = Message::YesNoCancel,
                                    .preset = Answer::Yes});
    if (antwort == Answer::Yes)
        speichern();
    return antwort != Answer::Cancel;
}
