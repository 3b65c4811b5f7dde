/*
 * Gives grid tests a database, a visible window and helpers that act like a user. A test fills
 * tables with execute(), types into cells with tippen(), and then compares the grid through
 * spalte() with the stored records through lesen().
 */
#pragma once

#include "Test.h"
#include "TestOffice.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Guard.h"
#include "platform/grid/Grid.h"

/// An office with a working database that speaks one dialect, and a grid that the user works in.
struct Gridbuero {
    Gridbuero() {
        office.database();
        datenbank.cn.setAddress(office.database().address());
        datenbank.cn.open();
        datenbank.cn.speak(usualDialect());
        grid->resize(700, 400);
        fenster.resize(700, 400);
        fenster.show();
        fenster.activateWindow();
        // Without an active window there is no focus widget for tippen() to send keys to, so the
        // run ends here.
        if (!QTest::qWaitForWindowActive(&fenster))
            qFatal("The window stays in the background");
    }

    void execute(const QStringList& anweisungen) {
        for (const QString& sql : anweisungen)
            office.database().execute(sql);
    }
    // Reads over the office's own connection and not through datenbank or the grid. Fields are
    // separated by | and each record ends with /, as in "5|0/6|5/".
    QString lesen(const QString& sql) { return Recordset(office.database(), sql).allText(u"|", u"/"); }

    /// False when the grid refuses.
    bool tippen(int row, const char* spalte, const QString& text) {
        grid->edit(row, grid->column(spalte));
        if (!grid->isEditing())
            return false;
        // Typing an empty text would send no key at all, so clearing a cell takes the Delete key.
        if (text.isEmpty())
            QTest::keyClick(qApp->focusWidget(), Qt::Key_Delete);
        QTest::keyClicks(qApp->focusWidget(), text);
        return grid->finishEdit();
    }
    /// A column from its first row on.
    QString spalte(const char* name) const {
        QStringList texte;
        for (int row = 1; row <= grid->rowCount(); ++row)
            texte << grid->text(row, name);
        return texte.join(u'|');
    }

    TestOffice office;
    cl_Datenbank datenbank;
    // Has to be declared before grid, which is created as its child and is deleted along with it.
    QWidget fenster;
    Grid* grid = new Grid(&fenster);
};
