#pragma once

#include "platform/forms/Controls.h"

/// Asks whether a new document is for the customer in view.
class FRM_VorgangNeu : public QWidget {
    Q_OBJECT
public:
    explicit FRM_VorgangNeu(QWidget* parent = nullptr);
    void Laden(const QString& suchname);

Q_SIGNALS:
    void Ok();
    void AndererKunde();

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    Label* lb_Kunde;
    QPushButton* CMD_Neurvorgang;
};
