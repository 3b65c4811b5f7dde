#include "start/frm_ini2.h"

#include "platform/files/Files.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Look.h"
#include "platform/text/Case.h"
#include "platform/text/Error.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

#include <QCoreApplication>

static QString Hilfedatei() {
    return QCoreApplication::applicationDirPath() + "/parameter.dat";
}

static void Hilfedatei_fehlt() {
    say(text::upper(Hilfedatei()) + "\rwurde nicht gefunden !!!");
}

static QString gezeigterWert(const QString& zeile) {
    const QString wert = Wert(zeile);
    return istKennwort(Schluessel(zeile)) && !wert.isEmpty() ? QString(8, u'•') : wert;
}

static QString Sicherung() {
    return INI_Datei + "_old";
}

frm_ini2::frm_ini2() : Modulfenster("frm_ini2") {
    aufbauen();
    centre();
    on(TreeL, &Tree::chosen, this, [this](const TreeNode& node) {
        Anzeigen_Abschnitt(Key_ID(node.key).toInt());
        if (node.level > 1)
            VSFlexGrid1->setCurrent(Key_Suffix(node.key).toInt() + 1, 1);
    });
    VSFlexGrid1->addListener(this);
    on(VSFlexGrid1, &Grid::currentMoved, this, [this](int row) { Hilfe_zeigen(VSFlexGrid1->text(row, 0)); });
    on(VSFlexGrid1, &Grid::keyPressed, this, [this](QKeyEvent* event) {
        if (event->key() == Qt::Key_Delete && VSFlexGrid1->currentRow() > 0) {
            event->accept();
            Loeschen();
        }
    });
    on(cmd1, &PictureButton::clicked, this, &frm_ini2::Speichern);
    on(cmd2, &PictureButton::clicked, this, &frm_ini2::Rueckgaengig);
    on(cmd3, &PictureButton::clicked, this, &frm_ini2::Einfuegeliste_zeigen);
    on(cmd4, &PictureButton::clicked, this, [this](bool an) { FRM_Hilfe->setVisible(an); });
    Laden();
}

void frm_ini2::Laden() {
    abschnitte_ = Abschnitte_lesen(INI_Datei);
    hilfe_.clear();
    gezeigt_ = -1;
    for (PictureButton* knopf : {cmd1, cmd2, cmd3, cmd4})
        knopf->setEnabled(false);
    einfuegefenster_->hide();
    StatusBar1->setText(1, INI_Datei);
    Blatt_zeigen("Pic_Blatt");

    // The keys count the sections and lines, because names may occur twice.
    TreeL->clear();
    for (int i = 1; i < abschnitte_.size(); ++i) {
        TreeL->add({.key = "A" + QString::number(i), .text = abschnitte_[i].Kopf, .picture = "folder"});
        Zeilen_in_den_Baum(i);
    }
    try {
        hilfe_ = Abschnitte_lesen(Hilfedatei());
    } catch (const Error&) {
        Hilfedatei_fehlt();
    }
}

void frm_ini2::Zeilen_in_den_Baum(int abschnitt) {
    const QString kopf = "A" + QString::number(abschnitt);
    TreeL->removeChildren(kopf);
    const QStringList& zeilen = abschnitte_[abschnitt].Zeilen;
    for (int i = 0; i < zeilen.size(); ++i) {
        const QString gleich = zeilen[i].contains(u'=') ? "=" : "";
        TreeL->add({.key = kopf + "." + QString::number(i),
                    .text = Schluessel(zeilen[i]) + gleich + gezeigterWert(zeilen[i]),
                    .parent = kopf});
    }
}

void frm_ini2::Anzeigen_Abschnitt(int abschnitt) {
    if (abschnitt == gezeigt_)
        return;
    gezeigt_ = abschnitt;
    einfuegefenster_->hide();
    {
        const Grid::Filling fuellen(VSFlexGrid1);
        VSFlexGrid1->clearRows();
        for (const QString& zeile : std::as_const(abschnitte_[abschnitt].Zeilen))
            VSFlexGrid1->addRow({Schluessel(zeile), gezeigterWert(zeile)});
    }
    Hilfe_zeigen({});
    cmd3->setEnabled(!hilfe_.isEmpty());
    Blatt_zeigen("Pic_Tabelle");
}

void frm_ini2::beforeEdit(GridEdit& edit) {
    edit.secret = istKennwort(VSFlexGrid1->text(edit.row, 0));
}

void frm_ini2::validate(GridEdit& edit) {
    Zeile(edit.row) = VSFlexGrid1->text(edit.row, 0) + "=" + edit.text;
    edit.text = gezeigterWert(Zeile(edit.row));
    geaendert();
}

void frm_ini2::Loeschen() {
    const int row = VSFlexGrid1->currentRow();
    abschnitte_[gezeigt_].Zeilen.removeAt(row - 1);
    VSFlexGrid1->removeRow(row);
    geaendert();
}

void frm_ini2::geaendert() {
    Zeilen_in_den_Baum(gezeigt_);
    cmd1->setEnabled(true);
}

void frm_ini2::Hilfe_zeigen(const QString& schluessel) {
    QString text;
    try {
        if (!schluessel.isEmpty())
            text = Hilfetext(Hilfedatei(), schluessel, abschnitte_[gezeigt_].Name());
    } catch (const Error&) {
        Hilfedatei_fehlt();
    }
    txHelp->setText(look::lines(text));
    cmd4->setEnabled(!text.isEmpty());
    FRM_Hilfe->setVisible(cmd4->isChecked() && !text.isEmpty());
}

void frm_ini2::Einfuegeliste_zeigen() {
    const Abschnitt& gezeigt = abschnitte_[gezeigt_];
    Combo1->clear();
    for (const Abschnitt& abschnitt : std::as_const(hilfe_)) {
        if (!text::same(abschnitt.Name(), gezeigt.Name()))
            continue;
        for (const QString& zeile : abschnitt.Zeilen) {
            const bool vorhanden =
                std::any_of(gezeigt.Zeilen.begin(), gezeigt.Zeilen.end(), [&](const QString& andere) {
                    return text::same(Schluessel(andere), Schluessel(zeile));
                });
            if (!vorhanden && zeile.contains(u'='))
                Combo1->add(Schluessel(zeile));
        }
    }
    if (Combo1->count() == 0)
        return say("Kein Schlüsselwort zum Einfügen vorhanden");
    Combo1->choose(0);
    einfuegefenster_->show(frm_einfuegen, cmd3->mapTo(this, QPoint(0, cmd3->height())));
    Combo1->setFocus();
}

void frm_ini2::Einfuegen() {
    einfuegefenster_->hide();
    abschnitte_[gezeigt_].Zeilen << Combo1->currentText() + "=";
    const int row = VSFlexGrid1->addRow({Combo1->currentText(), {}});
    geaendert();
    VSFlexGrid1->setCurrent(row, 1);
    VSFlexGrid1->setFocus();
}

void frm_ini2::Speichern() {
    VSFlexGrid1->finishEdit();
    files::backUp(INI_Datei, Sicherung());
    Abschnitte_schreiben(INI_Datei, abschnitte_);
    cmd1->setEnabled(false);
    cmd2->setEnabled(true);
}

void frm_ini2::Rueckgaengig() {
    if (!ask("Alle Änderungen verwerfen ?", "Tivra"))
        return;
    files::copy(Sicherung(), INI_Datei);
    Laden();
}

Window::Closing frm_ini2::mayClose() {
    if (!cmd1->isEnabled())
        return Closing::Close;
    const Answer antwort = Dialogs::current().message({.text = "Ini Datei speichern ?",
                                                       .buttons = Message::YesNoCancel,
                                                       .preset = Answer::Yes,
                                                       .title = "Tivra"});
    if (antwort == Answer::Yes)
        Speichern();
    return antwort == Answer::Cancel ? Closing::Stay : Closing::Close;
}
