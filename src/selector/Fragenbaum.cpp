#include "selector/Fragenbaum.h"

#include "platform/forms/Guard.h"
#include "platform/forms/Look.h"
#include "shell/UI_Modul.h"

#include <QKeyEvent>

// The keys: "F3" is the third top question, "F3.17" the question 17 below it, "F3.17.40" its value 40.
static QString Key(int hauptfrage) {
    return 'F' + QString::number(hauptfrage + 1);
}

static QString Key(const QString& oben, qint64 id) {
    return oben + '.' + QString::number(id);
}

Fragenbaum::Fragenbaum(QWidget* parent) : Tree(parent) {
    for (const auto& [name, bild] : {std::pair("ja", "checkbox"),
                                     {"nein", "dialog-cancel"},
                                     {"offen", "question"},
                                     {"belegt", "dialog-ok"},
                                     {"Auswahl", "dialog-ok-apply"}})
        addPicture(name, look::icon(bild));
    setToolTip("Antwort: Doppelklick oder Eingabetaste\nja oder nein: rechte Maustaste oder Leertaste");

    on(this, &Tree::clicked, this, [this](const TreeNode& node, Qt::MouseButton knopf) {
        if (knopf == Qt::RightButton)
            antworten(node);
    });
    on(this, &Tree::taken, this, [this](const TreeNode& node) {
        if (node.level == 3)
            antworten(node);
    });
    on(this, &Tree::keyPressed, this, [this](QKeyEvent* event) {
        if (event->key() != Qt::Key_Space)
            return;
        event->accept();
        antworten(selected());
    });
}

void Fragenbaum::Laden_Fragenbaum() {
    bogen_ = Fragebogen::lesen();
    clear();
    for (int i = 0; i < bogen_.Hauptfragen().size(); ++i) {
        const Fragebogen::Hauptfrage& oben = bogen_.Hauptfragen()[i];
        add(Hauptknoten({.key = Key(i), .text = oben.Text}));
        for (const Fragebogen::Frage& frage : oben.Folgefragen) {
            const QString key = Key(Key(i), frage.Frage_id);
            add({.key = key, .text = frage.Text, .parent = Key(i)});
            for (const Fragebogen::Wert& wert : frage.Werte)
                add({.key = Key(key, wert.Value_id), .text = wert.Text, .parent = key});
        }
    }
    kennzeichnen();
    select(Key(0));
}

void Fragenbaum::antworten(const TreeNode& node) {
    if (!node) // an office without questions
        return;
    const int hauptfrage = node.root.mid(1).toInt() - 1;
    if (node.level == 1) {
        bogen_.umschalten(hauptfrage);
        for (const QString& folge : children(node.key))
            setOpen(folge, bogen_.ja(hauptfrage));
        setOpen(node.key, bogen_.ja(hauptfrage));
    } else if (node.level == 3) {
        bogen_.waehlen(hauptfrage, Key_Suffix(node.parent).toLongLong(), Key_Suffix(node.key).toLongLong());
    }
    kennzeichnen();
}

/// A question that stands in several places shows its answer in all of them.
void Fragenbaum::kennzeichnen() {
    const auto zeigen = [this](const QString& key, const char* bild, bool bold) {
        TreeNode node = this->node(key);
        node.picture = bild;
        node.bold = bold;
        change(node);
    };
    for (int i = 0; i < bogen_.Hauptfragen().size(); ++i) {
        zeigen(Key(i), bogen_.ja(i) ? "ja" : "nein", true);
        for (const Fragebogen::Frage& frage : bogen_.Hauptfragen()[i].Folgefragen) {
            const QString key = Key(Key(i), frage.Frage_id);
            const std::optional<qint64> antwort = bogen_.gewaehlt(frage.Frage_id);
            zeigen(key, antwort ? "belegt" : "offen", antwort.has_value());
            for (const Fragebogen::Wert& wert : frage.Werte) {
                const bool gewaehlt = antwort == wert.Value_id;
                zeigen(Key(key, wert.Value_id), gewaehlt ? "Auswahl" : "", gewaehlt);
            }
        }
    }
}
