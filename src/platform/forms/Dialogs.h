#pragma once

#include <QColor>
#include <QFont>
#include <QString>
#include <QStringList>

#include <functional>
#include <optional>

class QWidget;

/// Message boxes and file dialogs. All of them pass through one object, which tests replace by answers
/// written beforehand (tests/support).
///
///     say(u"Sie besitzen keinen Zugang zur Arbeitsdatenbank!");
///     if (!ask(u"Eintrag löschen ?")) return;

enum class Answer { Ok, Cancel, Yes, No, Discard, Back };

struct Message {
    enum Buttons { OkOnly, OkCancel, YesNo, YesNoCancel, DiscardBack };
    QString text;
    Buttons buttons = OkOnly;
    Answer preset = Answer::Ok; ///< the button that Enter presses
    QString title = {};         ///< empty: the program's name
};

struct FileQuestion {
    QString title = {};
    QString folder = {}; ///< path text
    QString name = {};   ///< proposed file name
    QString filter = {}; ///< "Textdateien (*.rtf);;Alle Dateien (*)"
    QString suffix = {}; ///< added to a typed name without it
};

class Dialogs {
public:
    virtual ~Dialogs() = default;
    virtual Answer message(const Message& message);
    // Files and folders are path texts; "" when the user gave up.
    virtual QString openFile(const FileQuestion& question);
    virtual QString saveFile(const FileQuestion& question); ///< asks nothing about a file that exists
    /// No window of today needs it.
    virtual QString chooseFolder(const QString& title, const QString& folder);
    virtual std::optional<QFont> chooseFont(const QFont& now);
    virtual std::optional<QRgb> chooseColor(QRgb now);

    static Dialogs& current();
    /// Tests only; nullptr restores the real ones.
    static void replace(Dialogs* dialogs);
};

void say(const QString& text, const QString& title = {});
/// Yes or No; Enter says No unless `presetYes`.
bool ask(const QString& text, const QString& title = {}, bool presetYes = false);
/// Ok or Cancel; Enter cancels.
bool confirm(const QString& text, const QString& title = {});
/// Before typed work is thrown away: "Verwerfen" or "Zurück"; Enter goes back.
///
///     return !geaendert() || askToDiscard("Die Adresse wurde noch nicht gespeichert!\rVerwerfen ?");
bool askToDiscard(const QString& text, const QString& title = {});
/// Tells below a box that of what was pasted only so much has found room, also when the user goes on at once.
void hintCut(QWidget* box, int limit);
/// Before changes would be dropped: Yes saves them, No lets them go. False when the user wants to stay or
/// `save` says that it could not.
///
///     return !geaendert() || askToSave("Der Text wurde noch nicht gespeichert!\rSpeichern ?",
///                                      [this] { return speichern(); });
bool askToSave(const QString& text, const std::function<bool()>& save, const QString& title = {});
