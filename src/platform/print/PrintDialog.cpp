#include "platform/print/PrintDialog.h"

#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"
#include "platform/forms/Window.h"
#include "platform/text/Error.h"

#include <QGridLayout>
#include <QSpinBox>

namespace {

/// "1-3, 7"; no text means all.
QPageRanges pagesOf(QString text) {
    text.remove(u' ');
    const QPageRanges pages = QPageRanges::fromString(text);
    if (pages.isEmpty() && !text.isEmpty())
        throw Error("Bitte die Seiten als Nummern und Bereiche angeben, zum Beispiel 1-3, 7.");
    return pages;
}

/// Offers what the chosen printer can do, no more.
class PrintDialog : public Window {
public:
    PrintDialog(const QString& name, const QString& folder);

    std::optional<PrintOrder> order;

private:
    bool toFile() const { return printer_->currentIndex() == printer_->count() - 1; }
    void showAbilities();
    void accept();

    const QString name_, folder_;
    ComboBox *printer_, *sides_;
    QSpinBox* copies_;
    TextBox* pages_;
    CheckBox* grey_;
};

PrintDialog::PrintDialog(const QString& name, const QString& folder)
    : Window("PrintDialog"), name_(name), folder_(folder), printer_(named(new ComboBox, "printer")),
      sides_(named(new ComboBox, "sides")), copies_(named(new QSpinBox, "copies")),
      pages_(named(new TextBox, "pages")), grey_(named(new CheckBox("in Graustufen"), "grey")) {
    setWindowTitle("Drucken");
    const QStringList printers = printerNames();
    for (const QString& printer : printers)
        printer_->add(printer, printer);
    if (printers.isEmpty() && printersUnknown())
        printer_->add("Standarddrucker", ""); // a print waits longer for a slow server than this window
    printer_->add("In PDF-Datei drucken", "");
    printer_->chooseKey(defaultPrinter());
    copies_->setRange(1, 999);
    pages_->setPlaceholderText("alle");
    pages_->setToolTip("Nummern und Bereiche: 1-3, 7");

    auto* print = named(new QPushButton("Drucken"), "print");
    auto* cancel = named(new QPushButton("Abbrechen"), "cancel");
    auto* buttons = new QHBoxLayout;
    look::space(buttons, false);
    buttons->addStretch();
    buttons->addWidget(print);
    buttons->addWidget(cancel);

    auto* layout = new QGridLayout(this);
    look::space(layout);
    layout->setColumnMinimumWidth(1, 260);
    const std::pair<const char*, QWidget*> rows[] = {{"Drucker:", printer_},
                                                     {"Anzahl Exemplare:", copies_},
                                                     {"Seiten:", pages_},
                                                     {"Beidseitig:", sides_},
                                                     {"", grey_}};
    for (const auto& [label, control] : rows) {
        const int row = layout->rowCount();
        layout->addWidget(new Label(label), row, 0);
        layout->addWidget(control, row, 1);
    }
    layout->addLayout(buttons, layout->rowCount(), 0, 1, 2);

    on(printer_, &ComboBox::chosen, this, &PrintDialog::showAbilities);
    on(print, &QPushButton::clicked, this, &PrintDialog::accept);
    on(cancel, &QPushButton::clicked, this, [this] { unload(); });
    showAbilities();
    printer_->setFocus();
    centre();
}

void PrintDialog::showAbilities() {
    const PrinterAbilities printer = toFile() ? PrinterAbilities() : abilitiesOf(printer_->key().toString());
    copies_->setEnabled(!toFile());

    sides_->clear();
    sides_->add("nein", "one-sided");
    if (printer.duplex.contains(QPrinter::DuplexLongSide))
        sides_->add("an der langen Kante gebunden", "two-sided-long-edge");
    if (printer.duplex.contains(QPrinter::DuplexShortSide))
        sides_->add("an der kurzen Kante gebunden", "two-sided-short-edge");
    sides_->choose(0);
    if (printer.usualDuplex == QPrinter::DuplexLongSide)
        sides_->chooseKey("two-sided-long-edge");
    if (printer.usualDuplex == QPrinter::DuplexShortSide)
        sides_->chooseKey("two-sided-short-edge");
    sides_->setEnabled(sides_->count() > 1);

    grey_->setEnabled(printer.color);
    grey_->setChecked(grey_->isEnabled() && printer.usuallyGrey);
}

void PrintDialog::accept() {
    PrintOrder order_{.printer = printer_->key().toString(), .pages = pagesOf(pages_->text())};
    if (toFile()) {
        order_.file = askForPdf(name_, folder_);
        if (order_.file.isEmpty())
            return;
    } else {
        order_.copies = copies_->value();
        if (sides_->isEnabled())
            order_.options << "sides=" + sides_->key().toString();
        if (grey_->isEnabled())
            order_.options << (grey_->isChecked() ? "print-color-mode=monochrome" : "print-color-mode=color");
    }
    order = order_;
    unload();
}

} // namespace

std::optional<PrintOrder> askForPrinter(const QString& name, const QString& folder) {
    const QPointer<PrintDialog> dialog(new PrintDialog(name, folder));
    dialog->openModal();
    return dialog ? dialog->order : std::nullopt;
}
