#pragma once

#include "platform/forms/Boxes.h"
#include "platform/richtext/RichTextBox.h"

/// The picture of an article and the text that it has in quotations, to be edited. What was typed is stored
/// as soon as the user goes elsewhere.
class Textblatt : public QWidget {
    Q_OBJECT
public:
    Textblatt();

    void zeigen(qint64 Artikel_id); ///< 0: none
    /// What was typed for the shown article; its owner calls it before a command runs.
    void speichern();

protected:
    bool eventFilter(QObject* box, QEvent* event) override;

private:
    PictureBox* Bild_;
    RichTextBox* RichTextBoxP;
    qint64 Artikel_id_ = 0;
    QString geladen_; ///< the text as the database had it
    bool geaendert_ = false;
};
