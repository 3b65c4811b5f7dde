/*
 * A group box with a check box for all and a list for choosing one entry. Ticking the box hides
 * the list and makes key() invalid; changes to either are passed on as geaendert.
 */
#include "evaluation/Wahlfilter.h"

#include "platform/forms/Look.h"
#include "platform/forms/Window.h"

#include <QBoxLayout>

Wahlfilter::Wahlfilter(const char* name, const QString& titel, const char* liste, const char* alle)
    : QGroupBox(titel), liste_(named(new ComboBox, liste)), alle_(named(new CheckBox("alle"), alle)) {
    constexpr int Listenbreite = 170;
    setObjectName(name);
    auto* spalte = new QVBoxLayout(this);
    look::space(spalte);
    spalte->addWidget(alle_);
    spalte->addWidget(liste_);
    liste_->setMinimumWidth(Listenbreite);
    liste_->setAccessibleName(titel);
    look::keepPlace(liste_);
    // Set before toggled is connected, so that building the filter emits nothing. The hidden list
    // matches this state.
    alle_->setChecked(true);
    liste_->hide();
    on(alle_, &CheckBox::toggled, this, [this](bool ja) {
        liste_->setVisible(!ja);
        Q_EMIT geaendert();
    });
    on(liste_, &ComboBox::chosen, this, &Wahlfilter::geaendert);
}

void Wahlfilter::setWahl(const QList<std::pair<QString, QVariant>>& eintraege) {
    liste_->clear();
    for (const auto& [text, key] : eintraege)
        liste_->add(text, key);
    liste_->setCurrentIndex(eintraege.isEmpty() ? -1 : 0);
}

QVariant Wahlfilter::key() const {
    return alle_->isChecked() ? QVariant() : liste_->key();
}

QString Wahlfilter::text() const {
    // An empty list also reads "alle", as it has no entry to name.
    return alle_->isChecked() || liste_->count() == 0 ? "alle" : liste_->currentText();
}
