#pragma once

#include <QDialog>

class QCheckBox;
class QDoubleSpinBox;
class QFontComboBox;

/// Chooses an installed font, its size to half a point and finer, and its style. What the user leaves alone
/// stays exactly as it was, even the name of a font that this machine lacks.
class FontDialog : public QDialog {
public:
    explicit FontDialog(const QFont& now, QWidget* owner = nullptr);
    QFont font() const;

private:
    const QFont before_;
    QFontComboBox* family_;
    QDoubleSpinBox* size_;
    QCheckBox *bold_, *italic_, *underline_;
    QString firstFamily_; ///< stands in for the one before
    double firstSize_;    ///< as far as the box can show it
};
