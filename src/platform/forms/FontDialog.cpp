#include "platform/forms/FontDialog.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QDialogButtonBox>
#include <QDoubleSpinBox>
#include <QFontComboBox>
#include <QGridLayout>

namespace {

class SizeBox : public QDoubleSpinBox {
public:
    SizeBox() {
        setRange(4, 200);
        setSuffix(" pt");
    }
    QString textFromValue(double value) const override { return locale().toString(value); }
};

} // namespace

FontDialog::FontDialog(const QFont& now, QWidget* owner) : QDialog(owner), before_(now) {
    setWindowTitle("Schriftart");
    family_ = named(new QFontComboBox, "family");
    family_->setEditable(false); // only fonts that exist
    family_->setCurrentFont(now);
    size_ = named(new SizeBox, "size");
    size_->setValue(now.pointSizeF());
    firstFamily_ = family_->currentFont().family();
    firstSize_ = size_->value();

    auto* sample = new Label("Angebot 1.234,50 €");
    sample->setAlignment(Qt::AlignCenter);
    sample->setFrameShape(QFrame::StyledPanel);
    sample->setBackgroundRole(QPalette::Base);
    sample->setAutoFillBackground(true);
    sample->setFixedSize(420, 90);

    auto* fields = new QGridLayout(this);
    look::space(fields);
    fields->addWidget(new Label("Schriftart:"), 0, 0);
    fields->addWidget(family_, 0, 1, 1, 3);
    fields->addWidget(new Label("Größe:"), 1, 0);
    fields->addWidget(size_, 1, 1, Qt::AlignLeft);
    const auto option = [&](const char* text, const char* name, bool checked, int column) {
        auto* box = named(new QCheckBox(text), name);
        box->setChecked(checked);
        fields->addWidget(box, 2, column);
        return box;
    };
    bold_ = option("Fett", "bold", now.bold(), 1);
    italic_ = option("Kursiv", "italic", now.italic(), 2);
    underline_ = option("Unterstrichen", "underline", now.underline(), 3);
    fields->addWidget(sample, 3, 0, 1, 4);
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    fields->addWidget(buttons, 4, 0, 1, 4);
    fields->setSizeConstraint(QLayout::SetFixedSize);

    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    const auto show = [this, sample] { sample->setFont(font()); };
    connect(family_, &QFontComboBox::currentFontChanged, this, show);
    connect(size_, &QDoubleSpinBox::valueChanged, this, show);
    for (const QCheckBox* box : {bold_, italic_, underline_})
        connect(box, &QCheckBox::toggled, this, show);
    show();
}

QFont FontDialog::font() const {
    QFont font = before_;
    if (const QString family = family_->currentFont().family(); family != firstFamily_)
        font.setFamily(family);
    if (size_->value() != firstSize_)
        font.setPointSizeF(size_->value());
    font.setBold(bold_->isChecked());
    font.setItalic(italic_->isChecked());
    font.setUnderline(underline_->isChecked());
    return font;
}
