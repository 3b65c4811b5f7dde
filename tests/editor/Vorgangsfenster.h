#pragma once

#include "GridText.h"
#include "Test.h"
#include "WorkingOffice.h"
#include "editor/Vorgang_edit.h"
#include "platform/grid/Grid.h"

/// The transaction window on the sample office, worked in as a clerk does: by keys, buttons and the tree.
struct Vorgangsfenster : WorkingOffice {
    Vorgangsfenster() : WorkingOffice(usualDialect(), true) { oeffnen(); }
    ~Vorgangsfenster() { delete fenster; }

    QPointer<Vorgang_edit> fenster;
    Grid* grid = nullptr;
    Tree* baum = nullptr;

    void oeffnen() {
        fenster = new Vorgang_edit;
        fenster->open();
        if (!QTest::qWaitForWindowActive(fenster))
            qFatal("The window does not get the focus");
        grid = feld<Grid>("eingabe_grid");
        baum = feld<Tree>("tree_left");
    }

    template<class Control>
    Control* feld(const QString& name, int index = -1) const {
        return findControl<Control>(fenster, name, index);
    }
    QString text(const QString& name, int index = -1) const { return feld<Label>(name, index)->text(); }

    /// Each word is typed where the focus is, and Enter; "" is Enter alone.
    static void tippen(const QStringList& worte) {
        for (const QString& wort : worte) {
            for (const QChar zeichen : wort) {
                QKeyEvent taste(QEvent::KeyPress, 0, Qt::NoModifier, zeichen);
                QCoreApplication::sendEvent(QApplication::focusWidget(), &taste);
            }
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        }
    }
    void positionen(const QStringList& worte) const {
        grid->setFocus();
        tippen(worte);
    }

    /// Stores a document with one position for a customer, and goes back to its quantity.
    void erfassen(int kunde) const {
        fenster->Übernahme_kundenadresse(kunde);
        positionen({"", "1", "WT150"});
        druecken("cmd1", 5);
        grid->setCurrent(1, grid->column("Menge"));
    }
    /// Stores one with a single position for each customer; the last one stays open.
    void anlegen(int reiter, const QList<int>& kunden) const {
        for (const int kunde : kunden) {
            druecken("cmd6", reiter == 0 ? 1 : 0);
            druecken("cmd6", reiter);
            erfassen(kunde);
        }
    }

    void druecken(const QString& name, int index = -1) const {
        auto* knopf = feld<QAbstractButton>(name, index);
        QVERIFY2(knopf && knopf->isVisible(), qPrintable(name + QString::number(index)));
        QTest::mouseClick(knopf, Qt::LeftButton);
    }
    /// The toolbar as it is now: "1 5".
    QString befehle() const {
        QStringList sichtbar;
        for (int i = 0; i < 25; ++i)
            if (const auto* knopf = feld<PictureButton>("cmd1", i); knopf && knopf->isVisible())
                sichtbar << QString::number(i);
        return sichtbar.join(u' ');
    }

    /// In the tree, as a click does.
    void waehlen(const QString& key) const {
        if (!baum->isVisible())
            druecken("CMD_Tree", 2);
        QVERIFY2(baum->select(key), qPrintable(key));
        Q_EMIT baum->clicked(baum->node(key), Qt::LeftButton);
    }
    void doppelklick(const QString& key) const {
        waehlen(key);
        Q_EMIT baum->taken(baum->node(key));
    }

    QString zeilen(const QStringList& spalten) const { return gridText(*grid, spalten); }
};
