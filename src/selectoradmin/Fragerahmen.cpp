#include "selectoradmin/Fragerahmen.h"

#include "database/Schema.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

constexpr int Antwortzeilen = 5; ///< at least, for what is still to come

static NumberBox* Zahlbox(const char* name, const char* tip) {
    constexpr int Breite = 60;
    auto* box = named(new NumberBox, name);
    box->setForm({"0"});
    box->setToolTip(tip);
    box->setFixedWidth(Breite);
    box->setAlignment(Qt::AlignRight);
    return box;
}

static QWidget* Untereinander(const QList<QWidget*>& teile) {
    auto* seite = new QWidget;
    auto* spalte = new QVBoxLayout(seite);
    look::space(spalte, false);
    for (QWidget* teil : teile)
        spalte->addWidget(teil);
    return seite;
}

FRM_FrageNeu::FRM_FrageNeu() : Wissensrahmen("FRM_FrageNeu", "Frage") {
    constexpr int Breite = 860, Fragenbreite = 300;
    setMinimumWidth(Breite);
    liFragen = named(new TickList, "liFragen");
    liFragen->setMinimumWidth(Fragenbreite);
    hinweis_ = hintLabel(
        "Damit die neue Frage gestellt wird, ändern Sie danach eine andere und kreuzen sie hier an.");
    hinweis_->setWordWrap(true);
    Zeile(Reihe({Untereinander({Angaben(), Antworten(), Tip()}),
                 Untereinander({new Label("untergeordnete Fragen:"), liFragen, hinweis_})}));
    Eingaben_["Frage"] = txFrage;
    setFocusProxy(txFrage);
    Knopf("CMD_FrageNeu", "Speichern", [this] { speichern(); });
}

QWidget* FRM_FrageNeu::Angaben() {
    constexpr int Fragenhoehe = 56;
    lbFrageId = named(new Label("0"), "lbFrageId");
    lbFrageId->hide(); // for those who look for it by its name
    txFrage = named(new MemoBox, "txFrage");
    txFrage->setTypingLimit(Textlaenge("AST_Frage", "Frage"));
    txFrage->setFixedHeight(Fragenhoehe);
    txNN = Zahlbox("txNN", "Ordnungsnummer der Frage");
    txPx = Zahlbox("txPx", "Abstand horizontal");
    txPy = Zahlbox("txPy", "Abstand vertikal");
    cbAntwortArt = named(new ComboBox, "cbAntwortArt");
    cbAntwortArt->setToolTip("Art der Antwort");
    for (const char* art : {"Ausschluß Artikel", "Aufnahme Frage"})
        cbAntwortArt->add(art);
    cbAntwStyle = named(new ComboBox, "cbAntwStyle");
    cbAntwStyle->setToolTip("Style für die Darstellung und Auswahl der Antwort");
    for (const char* style : {"Combobox", "Checkbox", "Listbox mit Checkbox"})
        cbAntwStyle->add(style);
    return Untereinander({txFrage, Reihe({new Label("Nr:"), txNN, cbAntwStyle, cbAntwortArt,
                                          new Label("Abstand:"), txPx, txPy, lbFrageId},
                                         2)});
}

QWidget* FRM_FrageNeu::Antworten() {
    constexpr int Nummernbreite = 700, Textbreite = 3000;
    AntwGrid = named(new Grid, "AntwGrid");
    Listenspalten_setzen(
        AntwGrid,
        {{.key = "ID", .hidden = true},
         {.key = "NN", .title = "NN", .width = Nummernbreite, .alignment = Qt::AlignRight, .editable = true},
         {.key = "Wert",
          .title = "Wert",
          .width = Textbreite,
          .editable = true,
          .fills = true,
          .typingLimit = Textlaenge("AST_Frage_Value", "Wert")}});
    AntwGrid->addListener(this);
    auto* neue = named(new PictureButton("list-add", "Neue Antwortzeile ergänzen"), "CMD1", 0);
    auto* entfernen = named(new PictureButton("list-remove", "Antwort löschen"), "CMD1", 1);
    neue->setGoesBySteps();
    entfernen->setGoesBySteps();
    on(neue, &PictureButton::clicked, this,
       [this] { AntwGrid->setCurrent(AntwGrid->addRow(), AntwGrid->column("Wert")); });
    on(AntwGrid, &Grid::cellDone, this, [this](int zeile, int spalte, bool* bleibt) {
        const int wert = AntwGrid->column("Wert"); // the numbers come by themselves
        if (spalte == wert) {
            if (getippt_ || AntwGrid->text(zeile, wert).isEmpty()) // the next answer comes behind the last
                for (zeile = AntwGrid->rowCount(); zeile > 0 && AntwGrid->text(zeile, wert).isEmpty();)
                    --zeile;
            if (++zeile > AntwGrid->rowCount())
                AntwGrid->addRow();
        }
        AntwGrid->setCurrent(zeile, wert);
        *bleibt = true;
    });
    on(AntwGrid, &Grid::currentMoved, this, [this] { getippt_ = false; });
    on(entfernen, &PictureButton::clicked, this, &FRM_FrageNeu::Antwort_entfernen);
    auto* knoepfe = Untereinander({neue, entfernen});
    static_cast<QBoxLayout*>(knoepfe->layout())->addStretch();
    return Untereinander({new Label("Antworten:"), Reihe({AntwGrid, knoepfe})});
}

QWidget* FRM_FrageNeu::Tip() {
    constexpr int Texthoehe = 56;
    txTipStyle = named(new Label("0"), "txTipStyle");
    txTipStyle->setToolTip("Tip-Style (0-Standard)");
    txTipTitel = Textbox("txTipTitel", Textlaenge("AST_Frage", "TipTitel"));
    txTipTitel->setToolTip("Tip-Titel");
    txTipBreite = Zahlbox("txTipBreite", "Tip-Breite");
    txTipText = named(new MemoBox, "txTipText");
    txTipText->setTypingLimit(Textlaenge("AST_Frage", "TipText"));
    txTipText->setFixedHeight(Texthoehe);
    return Untereinander({Reihe({new Label("Tip:"), txTipStyle, txTipTitel, txTipBreite}, 2), txTipText});
}

void FRM_FrageNeu::vorbereiten(qint64 Frage_id, const Befehl& befehl) {
    frage_ = Laden_Frage(Frage_id);
    befehl_ = befehl;
    setTitle(Frage_id == 0 ? "Neue Frage" : "Frage ändern");
    lbFrageId->setText(QString::number(Frage_id));
    hinweis_->setVisible(Frage_id == 0);
    txFrage->setText(frage_.Text);
    txNN->setNumber(double(frage_.nn));
    txPx->setNumber(double(frage_.px));
    txPy->setNumber(double(frage_.py));
    txTipBreite->setNumber(double(frage_.TipBreite));
    txTipStyle->setText(QString::number(frage_.TipStyle));
    txTipTitel->setText(frage_.TipTitel);
    txTipText->setText(frage_.TipText);
    const auto waehlen = [](ComboBox* liste, int art) { liste->choose(art < liste->count() ? art : -1); };
    waehlen(cbAntwortArt, frage_.AntwortArt);
    waehlen(cbAntwStyle, frage_.AntwortStyle);

    AntwGrid->setRowCount(0);
    for (const Fragensatz::Antwortwert& wert : std::as_const(frage_.Antworten))
        AntwGrid->addRow({{}, QString::number(wert.Value_id), QString::number(wert.nn), wert.Text});
    auffuellen();
    AntwGrid->setCurrent(1, AntwGrid->column("Wert"));
    liFragen->clear();
    for (const Folgefrage& frage : Folgefragenliste(Frage_id))
        liFragen->add(frage.Text, frage.Frage_id, frage.folgt);
    vorher_ = Eingegebenes();
}

void FRM_FrageNeu::speichern() {
    ausfuehren(Eingegebenes());
}

void FRM_FrageNeu::auffuellen() {
    AntwGrid->setRowCount(qMax(AntwGrid->rowCount(), Antwortzeilen));
}

void FRM_FrageNeu::Antwort_entfernen() {
    if (AntwGrid->currentRow() == 0)
        return;
    AntwGrid->removeRow(AntwGrid->currentRow());
    auffuellen();
}

/// An emptied number deletes the answer; a row without number or text is none.
Fragensatz FRM_FrageNeu::Eingegebenes() const {
    Fragensatz frage = frage_;
    frage.Text = txFrage->text();
    frage.nn = txNN->stored();
    frage.px = txPx->stored();
    frage.py = txPy->stored();
    frage.TipBreite = txTipBreite->stored();
    frage.TipTitel = txTipTitel->text();
    frage.TipText = txTipText->text();
    // A code that the lists don't have stays unless the user chooses another.
    if (cbAntwortArt->currentIndex() >= 0)
        frage.AntwortArt = cbAntwortArt->currentIndex();
    if (cbAntwStyle->currentIndex() >= 0)
        frage.AntwortStyle = cbAntwStyle->currentIndex();

    frage.Antworten.clear();
    for (const Fragensatz::Antwortwert& wert : frage_.Antworten)
        frage.entfernte_Antworten << wert.Value_id;
    for (int zeile = 1; zeile <= AntwGrid->rowCount(); ++zeile) {
        const QString nn = AntwGrid->text(zeile, "NN");
        if (nn.isEmpty())
            continue;
        const qint64 id = AntwGrid->text(zeile, "ID").toLongLong();
        frage.entfernte_Antworten.removeOne(id);
        frage.Antworten << Fragensatz::Antwortwert{id, nn.toLongLong(), AntwGrid->text(zeile, "Wert")};
    }
    frage.Folgefragen.clear();
    for (int i = 0; i < liFragen->count(); ++i)
        if (liFragen->isTicked(i))
            frage.Folgefragen << liFragen->key(i).toLongLong();
    return frage;
}

void FRM_FrageNeu::validate(GridEdit& edit) {
    if (edit.column != AntwGrid->column("NN"))
        return;
    edit.text = edit.text.trimmed();
    bool zahl = false;
    edit.text.toInt(&zahl);
    if (!zahl && !edit.text.isEmpty())
        throw Error("Bitte eine ganze Zahl angeben!");
}

/// Who writes an answer without a number means it to be the next one.
void FRM_FrageNeu::afterEdit(int row, int column) {
    getippt_ = true;
    if (column != AntwGrid->column("Wert") || AntwGrid->text(row, "Wert").isEmpty()
        || !AntwGrid->text(row, "NN").isEmpty())
        return;
    int hoechste = 0;
    for (int zeile = 1; zeile <= AntwGrid->rowCount(); ++zeile)
        hoechste = qMax(hoechste, AntwGrid->text(zeile, "NN").toInt());
    AntwGrid->setText(row, "NN", QString::number(hoechste + 1));
}
