#include "Test.h"
#include "WorkingOffice.h"
#include "addresses/Adressen.h"
#include "addresses/Kunden_alle.h"
#include "articlewindow/AST_Allgemein.h"
#include "criteria/Partner_kriterien.h"
#include "editor/Vorgang_edit.h"
#include "evaluation/FRM_Auswertung.h"
#include "evaluation/F_Kalkulation.h"
#include "layoutwindows/frm_Formeditor.h"
#include "planning/ast_Stueckliste.h"
#include "selector/FrageF.h"
#include "selectoradmin/AST_Expert.h"

#include <QAbstractButton>
#include <QLabel>
#include <QMenuBar>
#include <QShortcut>
#include <QTabBar>

/// A key that a window gives to two commands does neither of them.
class TastenTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void areGivenOnce();
};

/// What a key does, hidden controls included, by key.
static QMap<QString, QStringList> Tasten(QWidget* fenster) {
    QMap<QString, QStringList> tasten;
    const auto merken = [&](const QKeySequence& taste, const QString& wofuer) {
        if (!taste.isEmpty())
            tasten[taste.toString()] << wofuer;
    };
    for (QObject* teil : fenster->findChildren<QObject*>()) {
        if (const auto* widget = qobject_cast<QWidget*>(teil); widget && widget->window() != fenster)
            continue;
        if (const auto* knopf = qobject_cast<QAbstractButton*>(teil))
            merken(knopf->shortcut(), knopf->text());
        else if (const auto* text = qobject_cast<QLabel*>(teil); text && text->buddy())
            merken(QKeySequence::mnemonic(text->text()), text->text());
        else if (const auto* taste = qobject_cast<QShortcut*>(teil))
            merken(taste->key(), taste->parent()->objectName());
        else if (const auto* aktion = qobject_cast<QAction*>(teil))
            merken(aktion->shortcut(), aktion->text());
        else if (const auto* menues = qobject_cast<QMenuBar*>(teil))
            for (const QAction* menue : menues->actions())
                merken(QKeySequence::mnemonic(menue->text()), menue->text());
        else if (const auto* reiter = qobject_cast<QTabBar*>(teil))
            for (int i = 0; i < reiter->count(); ++i)
                merken(QKeySequence::mnemonic(reiter->tabText(i)), reiter->tabText(i));
    }
    return tasten;
}

void TastenTest::areGivenOnce() {
    const WorkingOffice buero(usualDialect(), true);
    Angebotsartikel artikel;
    QStringList doppelte;
    const auto pruefen = [&](Window* fenster) {
        fenster->open();
        const auto tasten = Tasten(fenster);
        for (auto taste = tasten.cbegin(); taste != tasten.cend(); ++taste)
            if (taste->size() > 1)
                doppelte << fenster->objectName() + ' ' + taste.key() + ": " + taste->join(", ");
        delete fenster;
    };
    pruefen(new Kunden_alle);
    pruefen(new Adressen(nullptr));
    pruefen(new AST_Allgemein);
    pruefen(new AST_Expert);
    pruefen(new ast_Stueckliste);
    pruefen(new F_Kalkulation);
    pruefen(new FRM_Auswertung);
    pruefen(new Partner_kriterien);
    pruefen(new FrageF(artikel));
    pruefen(new frm_Formeditor(Laden_Drucklayout("Standard")));
    QCOMPARE(doppelte, QStringList());

    // The books' commands take the places of the documents'.
    pruefen(new Vorgang_edit);
    QCOMPARE(doppelte,
             (QStringList{"Vorgang_edit Alt+I: &Import, L&iste", "Vorgang_edit Alt+T: S&torno, S&t. aufh.",
                          "Vorgang_edit Ctrl+N: Neu, Neu"}));
}

REGISTER_TEST(TastenTest)
#include "TastenTest.moc"
