#pragma once

#include "platform/forms/Boxes.h"
#include "platform/grid/Grid.h"
#include "selectoradmin/Fragen.h"
#include "selectoradmin/Wissensrahmen.h"

/// Edits a question with its answers and the questions that follow it.
class FRM_FrageNeu : public Wissensrahmen<Fragensatz>, private GridListener {
    Q_OBJECT
public:
    FRM_FrageNeu();
    void vorbereiten(qint64 Frage_id, const Befehl& befehl); ///< 0: a new one
    bool geaendert() const { return Eingegebenes() != vorher_; }
    bool folgen() override { return frage_.Frage_id == 0 || geaendert(); }
    void speichern();

private:
    QWidget* Angaben();
    QWidget* Antworten();
    QWidget* Tip();
    void auffuellen();
    void Antwort_entfernen();
    Fragensatz Eingegebenes() const;

    void validate(GridEdit& edit) override;
    void afterEdit(int row, int column) override;

    bool getippt_ = false;      ///< in the current answer
    Fragensatz frage_, vorher_; ///< as it was read, and what the frame made of it
    Label* lbFrageId;
    MemoBox *txFrage, *txTipText;
    NumberBox *txNN, *txPx, *txPy, *txTipBreite;
    Label* txTipStyle;
    TextBox* txTipTitel;
    ComboBox *cbAntwortArt, *cbAntwStyle;
    Grid* AntwGrid;
    TickList* liFragen;
    Label* hinweis_; ///< for a new one
};
