#pragma once

#include "platform/forms/Controls.h"

#include <QGroupBox>

/// A filter with the choice between all and one.
class Wahlfilter : public QGroupBox {
    Q_OBJECT
public:
    Wahlfilter(const char* name, const QString& titel, const char* liste, const char* alle);

    /// Offers these and chooses the first; "alle" stays as it is.
    void setWahl(const QList<std::pair<QString, QVariant>>& eintraege);
    QVariant key() const; ///< invalid: all
    QString text() const; ///< "alle" or the entry
    QList<QWidget*> Felder() const { return {alle_, liste_}; }

Q_SIGNALS:
    void geaendert(); ///< by the user

private:
    ComboBox* liste_;
    CheckBox* alle_;
};
