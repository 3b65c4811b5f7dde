#pragma once

#include "platform/forms/Colors.h"
#include "platform/forms/Window.h"
#include "platform/tree/Tree.h"

#include <QPointer>

/// The open module windows, at most one of each kind.
extern QPointer<Window> Fenster_Kunden, Fenster_Artikel, Fenster_Vorgang, Fenster_Stueckliste,
    Fenster_Preisliste, Fenster_Kalkulation, Fenster_Auswertung, Fenster_Expert, Fenster_Kriterien,
    Fenster_Frage;

/// Closes them all. False when one refuses (an unsaved document): it and those after it stay open, and what
/// wanted them closed must not go on.
bool Alle_Fenster_entladen();

/// A window's place is kept for each user under the window's FM_Name. Without a kept one, or when no screen
/// shows it any more, the window is centred.
void Fensterposition_speichern(const Window& window, const QString& FM_Name);
void Fensterposition_laden(Window& window, const QString& FM_Name);

/// Starts a program of its own with the settings file as its argument: `name` beside this program, or a whole
/// path. False after one message when it cannot be started.
bool Programm_starten(const QString& name);
bool Programm_vorhanden(const QString& name);

/// The ids inside a tree key such as "K5.17.3": the first and the last.
QString Key_ID(const QString& key);
QString Key_Suffix(const QString& key);

/// How many rows a list has, as its status line says it: "1 Satz", "20 Sätze".
inline QString Satzzahl(int anzahl) {
    return QString::number(anzahl) + (anzahl == 1 ? " Satz" : " Sätze");
}

/// The node as a root or heading of a tree: bold, in the colour of headings.
inline TreeNode Hauptknoten(TreeNode node) {
    node.bold = true;
    node.color = look::heading;
    return node;
}

/// Adds a legend of pictures to a tree: the node "Y" with the children "Y1", "Y2", ... They are chosen
/// like others: skip them by istLegende().
struct Legendenbild {
    QString Bild;
    QString Text;
};
void Legende_anzeigen(Tree* tree, const QList<Legendenbild>& bilder);
inline bool istLegende(const TreeNode& node) {
    return node.key.startsWith(u'Y');
}
/// Puts each node's key in front of its text.
void Knoten_Key_anzeigen(Tree* tree);
