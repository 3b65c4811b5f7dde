#include "start/frm_ini2.h"

#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "shell/Einstellungen.h"
#include "shell/UI_Modul.h"
#include "start/Hilfetext.h"

#include <QCoreApplication>
#include <QShortcut>

static QString Hilfedatei() {
    return QCoreApplication::applicationDirPath() + "/parameter.dat";
}

/// Nobody may read passwords over the user's shoulder.
static bool istKennwort(const QString& schluessel) {
    return text::contains(schluessel, u"Kennwort") || text::contains(schluessel, u"Passwor");
}

static QString gezeigterWert(const QString& zeile) {
    const QString wert = IniFile::valueOf(zeile);
    return istKennwort(IniFile::keyOf(zeile)) && !wert.isEmpty() ? QString(8, u'•') : wert;
}

/// Which lines of a section the window shows: those that hold more than a comment.
static QList<int> Eintraege(const IniFile::Section& abschnitt) {
    QList<int> eintraege;
    for (int i = 0; i < abschnitt.lines.size(); ++i)
        if (!IniFile::keyOf(abschnitt.lines[i]).isEmpty())
            eintraege << i;
    return eintraege;
}

static QString Sicherung() {
    return INI_Datei + "_old";
}

frm_ini2::frm_ini2() : Modulfenster("frm_ini2") {
    aufbauen();
    centre();
    for (const auto gewaehlt : {&Tree::chosen, &Tree::taken})
        on(TreeL, gewaehlt, this, [this](const TreeNode& node) {
            Anzeigen_Abschnitt(Key_ID(node.key).toInt());
            if (node.level > 1)
                Tabelle->setCurrent(Key_Suffix(node.key).toInt() + 1, 1);
        });
    Tabelle->addListener(this);
    on(Tabelle, &Grid::currentMoved, this, [this](int row) { Hilfe_zeigen(Tabelle->text(row, 0)); });
    on(Tabelle, &Grid::keyPressed, this, [this](QKeyEvent* event) {
        if (event->key() == Qt::Key_Delete && Tabelle->currentRow() > 0) {
            event->accept();
            Loeschen();
        }
    });
    on(cmd_Speichern, &PictureButton::clicked, this, &frm_ini2::Speichern);
    // Not the button's own: it is enabled with the first change, which the key itself may end.
    on(new QShortcut(QKeySequence("Ctrl+S"), this), &QShortcut::activated, cmd_Speichern,
       &QAbstractButton::click);
    on(cmd_Rueckgaengig, &PictureButton::clicked, this, &frm_ini2::Rueckgaengig);
    on(cmd_Einfuegen, &PictureButton::clicked, this, &frm_ini2::Einfuegeliste_zeigen);
    on(cmd_Hilfe, &PictureButton::clicked, this, [this](bool an) { FRM_Hilfe->setVisible(an); });
    Laden();
}

void frm_ini2::Laden() {
    geladen_ = datei_ = IniFile::read(INI_Datei);
    hilfe_ = {};
    gezeigt_ = -1;
    for (PictureButton* knopf : {cmd_Speichern, cmd_Rueckgaengig, cmd_Einfuegen, cmd_Hilfe})
        knopf->setEnabled(false);
    einfuegefenster_->hide();
    StatusBar1->setText(1, INI_Datei);
    Blatt_zeigen("Pic_Blatt");

    // The keys count the sections and lines, because names may occur twice.
    TreeL->clear();
    for (int i = 1; i < datei_.sections.size(); ++i) {
        TreeL->add(
            {.key = "A" + QString::number(i), .text = datei_.sections[i].heading, .picture = "folder"});
        Zeilen_in_den_Baum(i);
    }
    try {
        hilfe_ = IniFile::read(Hilfedatei());
    } catch (const Error&) {
        say(text::upper(Hilfedatei()) + "\rwurde nicht gefunden !!!");
    }
}

void frm_ini2::Zeilen_in_den_Baum(int abschnitt) {
    const QString kopf = "A" + QString::number(abschnitt);
    TreeL->removeChildren(kopf);
    int row = 0;
    for (const int i : Eintraege(datei_.sections[abschnitt])) {
        const QString& zeile = datei_.sections[abschnitt].lines[i];
        TreeL->add({.key = kopf + "." + QString::number(row++),
                    .text = IniFile::keyOf(zeile) + (zeile.contains(u'=') ? "=" : "") + gezeigterWert(zeile),
                    .parent = kopf});
    }
}

void frm_ini2::Anzeigen_Abschnitt(int abschnitt) {
    if (abschnitt == gezeigt_)
        return;
    gezeigt_ = abschnitt;
    einfuegefenster_->hide();
    {
        const Grid::Filling fuellen(Tabelle);
        Tabelle->clearRows();
        const IniFile::Section& inhalt = datei_.sections[abschnitt];
        for (const int i : Eintraege(inhalt))
            Tabelle->addRow({IniFile::keyOf(inhalt.lines[i]), gezeigterWert(inhalt.lines[i])});
    }
    Hilfe_zeigen({});
    cmd_Einfuegen->setEnabled(hilfe_.sections.size() > 1);
    Blatt_zeigen("Pic_Tabelle");
}

QString& frm_ini2::Zeile(int row) {
    IniFile::Section& abschnitt = datei_.sections[gezeigt_];
    return abschnitt.lines[Eintraege(abschnitt)[row - 1]];
}

void frm_ini2::beforeEdit(GridEdit& edit) {
    edit.secret = istKennwort(Tabelle->text(edit.row, 0));
}

void frm_ini2::validate(GridEdit& edit) {
    if (edit.text.contains(u';'))
        throw Error("Ein Wert kann keinen Strichpunkt enthalten: mit ihm beginnt ein Kommentar.");
    Zeile(edit.row) = Tabelle->text(edit.row, 0) + "=" + edit.text;
    edit.text = gezeigterWert(Zeile(edit.row));
    geaendert();
}

void frm_ini2::Loeschen() {
    const int row = Tabelle->currentRow();
    IniFile::Section& abschnitt = datei_.sections[gezeigt_];
    abschnitt.lines.removeAt(Eintraege(abschnitt)[row - 1]);
    Tabelle->removeRow(row);
    geaendert();
}

void frm_ini2::geaendert() {
    Zeilen_in_den_Baum(gezeigt_);
    cmd_Speichern->setEnabled(true);
}

void frm_ini2::Hilfe_zeigen(const QString& schluessel) {
    const QString text =
        schluessel.isEmpty() ? QString() : Hilfetext(hilfe_, schluessel, datei_.sections[gezeigt_].name());
    txHelp->setText(look::lines(text));
    cmd_Hilfe->setEnabled(!text.isEmpty());
    FRM_Hilfe->setVisible(cmd_Hilfe->isChecked() && !text.isEmpty());
}

void frm_ini2::Einfuegeliste_zeigen() {
    const IniFile::Section& gezeigt = datei_.sections[gezeigt_];
    cb_Schluessel->clear();
    for (const IniFile::Section& abschnitt : std::as_const(hilfe_.sections)) {
        if (!text::same(abschnitt.name(), gezeigt.name()))
            continue;
        for (const QString& zeile : abschnitt.lines) {
            const QString schluessel = IniFile::keyOf(zeile);
            const bool vorhanden =
                std::any_of(gezeigt.lines.begin(), gezeigt.lines.end(), [&](const QString& andere) {
                    return text::same(IniFile::keyOf(andere), schluessel);
                });
            if (!vorhanden && zeile.contains(u'='))
                cb_Schluessel->add(schluessel);
        }
    }
    if (cb_Schluessel->count() == 0)
        return say("Kein Schlüsselwort zum Einfügen vorhanden");
    cb_Schluessel->choose(0);
    einfuegefenster_->show(frm_einfuegen, cmd_Einfuegen->mapTo(this, QPoint(0, cmd_Einfuegen->height())));
    cb_Schluessel->setFocus();
}

void frm_ini2::Einfuegen() {
    einfuegefenster_->hide();
    datei_.sections[gezeigt_].lines << cb_Schluessel->currentText() + "=";
    const int row = Tabelle->addRow({cb_Schluessel->currentText(), {}});
    geaendert();
    Tabelle->setCurrent(row, 1);
    Tabelle->setFocus();
}

void frm_ini2::Speichern() {
    files::backUp(INI_Datei, Sicherung());
    IniFile jetzige = IniFile::read(INI_Datei);
    jetzige.applyChanges(geladen_, datei_);
    jetzige.write(INI_Datei);
    geladen_ = datei_;
    cmd_Speichern->setEnabled(false);
    cmd_Rueckgaengig->setEnabled(true);
    StatusBar1->setText(1, "Gespeichert. Die Änderungen gelten spätestens ab dem nächsten Programmstart.");
}

void frm_ini2::Rueckgaengig() {
    if (!askToDiscard("Alle Änderungen verwerfen ?"))
        return;
    files::copy(Sicherung(), INI_Datei);
    Laden();
}

Window::Closing frm_ini2::mayClose() {
    return !cmd_Speichern->isEnabled()
                   || askToSave("Ini Datei speichern ?", [this] { return Speichern(), true; })
               ? Closing::Close
               : Closing::Stay;
}
