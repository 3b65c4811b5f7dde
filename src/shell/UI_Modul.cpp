#include "shell/UI_Modul.h"

#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/UserStore.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"

#include <QFileInfo>
#include <QGuiApplication>
#include <QProcess>

QPointer<Window> Fenster_Kunden, Fenster_Artikel, Fenster_Vorgang, Fenster_Stueckliste, Fenster_Preisliste,
    Fenster_Kalkulation, Fenster_Auswertung, Fenster_Expert, Fenster_Kriterien, Fenster_Frage;

bool Alle_Fenster_entladen() {
    // The selector writes into the transaction window, so it goes first.
    for (QPointer<Window>* fenster : {&Fenster_Frage, &Fenster_Kunden, &Fenster_Artikel, &Fenster_Vorgang,
                                      &Fenster_Stueckliste, &Fenster_Preisliste, &Fenster_Kalkulation,
                                      &Fenster_Auswertung, &Fenster_Expert, &Fenster_Kriterien}) {
        if (*fenster && !(*fenster)->unload())
            return false;
        fenster->clear();
    }
    return true;
}

void Fensterposition_speichern(const Window& window, const QString& FM_Name) {
    if (window.isMinimized() || window.isMaximized())
        return;
    const QRectF place = window.place();
    userstore::write(FM_Name, "Top", text::fromNumber(place.top()));
    userstore::write(FM_Name, "Left", text::fromNumber(place.left()));
    userstore::write(FM_Name, "Width", text::fromNumber(place.width()));
    userstore::write(FM_Name, "Height", text::fromNumber(place.height()));
}

void Fensterposition_laden(Window& window, const QString& FM_Name) {
    QRectF place = window.place();
    bool kept = false;
    const auto read = [&](const QString& key) -> std::optional<double> {
        const std::optional<QString> wert = userstore::read(FM_Name, key);
        kept |= wert.has_value();
        return wert ? text::toNumber(*wert) : std::nullopt;
    };
    const double top = read("Top").value_or(place.top());
    const double left = read("Left").value_or(place.left());
    const QSizeF size(read("Width").value_or(place.width()), read("Height").value_or(place.height()));
    if (kept)
        window.setPlace({QPointF(left, top), size});
    if (!kept || !QGuiApplication::screenAt(window.geometry().center())) // its screen may be gone
        window.centre();
}

// In the folder of this program or, for a system house, in the one above it.
static QString Programmdatei(const QString& name) {
    if (files::isAbsolute(name))
        return files::real(name);
    const QString ordner = QCoreApplication::applicationDirPath() + "/";
    const QString programm = ordner + name, darueber = ordner + "../" + name;
    const bool oben = !einstellungen.Pfad_Systemhaus.isEmpty() && !QFileInfo(programm).isFile();
    return oben && QFileInfo(darueber).isFile() ? darueber : programm;
}

bool Programm_vorhanden(const QString& name) {
    return QFileInfo(Programmdatei(name)).isFile();
}

bool Programm_starten(const QString& name) {
    const QString programm = Programmdatei(name);
    if (!QFileInfo(programm).isFile()) {
        say("Kann Programmdatei '" + programm + "' nicht finden!\rBitte wenden Sie sich an den Service.");
        return false;
    }
    if (QProcess::startDetached(programm, {files::real(INI_Datei)}))
        return true;
    say("Das Programm '" + programm + "' lässt sich nicht starten.");
    return false;
}

QString Key_ID(const QString& key) {
    return key.mid(1).section(u'.', 0, 0);
}

QString Key_Suffix(const QString& key) {
    return key.contains(u'.') ? key.section(u'.', -1) : QString();
}

void Legende_anzeigen(Tree* tree, const QList<Legendenbild>& bilder) {
    if (bilder.isEmpty())
        return;
    tree->add({.key = "Y", .text = "Legende", .bold = true});
    int nummer = 0;
    for (const Legendenbild& bild : bilder)
        tree->add(
            {.key = "Y" + QString::number(++nummer), .text = bild.Text, .picture = bild.Bild, .parent = "Y"});
}

static void Keys_anzeigen(Tree* tree, const QString& parent) {
    for (const QString& key : tree->children(parent)) {
        TreeNode node = tree->node(key);
        if (!node.text.startsWith(u'<')) {
            node.text.prepend("<" + key + ">");
            tree->change(node);
        }
        Keys_anzeigen(tree, key);
    }
}

void Knoten_Key_anzeigen(Tree* tree) {
    Keys_anzeigen(tree, {});
}
