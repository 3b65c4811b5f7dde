#pragma once

#include <QPushButton>

/// A large button of the start window: a picture, a title, and what lies behind it.
class Startknopf : public QPushButton {
    Q_OBJECT
public:
    Startknopf(const QString& bild, const QString& titel, const QString& erklaerung);
    QSize sizeHint() const override { return {280, 76}; }

protected:
    void paintEvent(QPaintEvent* event) override;
    /// Up and Down lead to the button above or below: by themselves buttons go on in reading order.
    void keyPressEvent(QKeyEvent* event) override;

private:
    QString erklaerung_;
};
