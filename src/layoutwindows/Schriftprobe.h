#pragma once

#include "platform/forms/Controls.h"

/// A text in a font that the user can change: by a click, the space bar or Enter.
///
///     auto* probe = named(new Schriftprobe("Anschrift"), "Lb_adresse");
///     probe->setSchrift(layout.AdrFont[0]);
class Schriftprobe : public Label {
    Q_OBJECT
public:
    explicit Schriftprobe(const QString& text = {}, QWidget* parent = nullptr);
    void setSchrift(const QFont& schrift);
    const QFont& Schrift() const { return schrift_; }

    QSize sizeHint() const override; ///< the same for every font
    QSize minimumSizeHint() const override { return {90, sizeHint().height()}; }

protected:
    void paintEvent(QPaintEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void waehlen();
    QFont schrift_;
};
