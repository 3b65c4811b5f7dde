#pragma once

#include "GridText.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "lineitems/Positionsblatt.h"
#include "lineitems/Summenblatt.h"
#include "platform/forms/Window.h"
#include "platform/text/Numbers.h"

#include <QBoxLayout>
#include <QMenu>

/// The sample office with positions and totals of one document, worked on as a clerk does.
struct Blattbuero : WorkingOffice {
    Blattbuero() : WorkingOffice(usualDialect(), true) {
        auto* untereinander = new QVBoxLayout(&fenster);
        untereinander->addWidget(positionen = new Positionsblatt(stand));
        untereinander->addWidget(summen = new Summenblatt(stand));
        fenster.resize(1000, 700);
        neu(Beleg::Angebot);
        fenster.show();
        if (!QTest::qWaitForWindowActive(&fenster))
            qFatal("The window does not get the focus");
        grid()->setFocus();
    }

    Vorgangsstand stand;
    QWidget fenster;
    Positionsblatt* positionen;
    Summenblatt* summen;

    Grid* grid() const { return positionen->eingabe_grid(); }
    Cl_Vorgang& vorgang() const { return *stand.oVorgang; }
    template<class Control>
    Control* feld(const QString& name, int index = -1) const {
        return findControl<Control>(&fenster, name, index);
    }

    void neu(Beleg vorgangstyp, qint64 id = 0) {
        auto neuer = std::make_unique<Cl_Vorgang>(vorgangstyp);
        neuer->Laden(id);
        zeigen(std::move(neuer));
    }
    void zeigen(std::unique_ptr<Cl_Vorgang> neuer) {
        stand.oVorgang = std::move(neuer);
        positionen->neuer_Vorgang();
        summen->neuer_Vorgang();
        stand.setGeaendert(false);
    }

    /// Each word is typed where the focus is, and Enter or what ends it here; "" is that alone.
    static void tippen(const QStringList& worte, Qt::Key ende = Qt::Key_Return) {
        for (const QString& wort : worte) {
            for (const QChar zeichen : wort) { // the first one opens the cell
                QKeyEvent taste(QEvent::KeyPress, 0, Qt::NoModifier, zeichen);
                QCoreApplication::sendEvent(QApplication::focusWidget(), &taste);
            }
            QTest::keyClick(QApplication::focusWidget(), ende);
        }
    }
    /// From the menu of the cell that the right button has marked. Returns what it offers.
    QString waehlen(const QString& eintrag, int zeile, int spalte = -1) {
        grid()->setCurrent(zeile, spalte);
        Q_EMIT grid()->menuWanted(zeile, spalte, {});
        auto* menue = qobject_cast<QMenu*>(QApplication::activePopupWidget());
        QStringList sichtbare;
        for (QAction* aktion : menue->actions()) {
            const QString text = aktion->text().section(u'\t', 0, 0); // without its key
            if (aktion->isVisible() && !aktion->isSeparator())
                sichtbare << text;
            if (text == eintrag)
                aktion->trigger();
        }
        menue->close();
        fenster.activateWindow(); // a desktop does it itself
        return sichtbare.join(u'|');
    }
    static void taste(Qt::Key key) { QTest::keyClick(QApplication::focusWidget(), key); }

    QString zeilen(const QStringList& spalten) const { return gridText(*grid(), spalten); }
};
