#pragma once

#include "criteria/Kriterium.h"

#include <QGroupBox>

class QPushButton;
class TextBox;

/// The frame in which the user enters a new row of a criterion. A refused entry leaves him in its box.
class Kriterienrahmen : public QGroupBox {
    Q_OBJECT
public:
    explicit Kriterienrahmen(const Kriterium& kriterium);

    void Neu();
    /// In place of a new employee, another signature for one.
    void Signatur(qint64 Mitarbeiter_id, const QString& bisherige);
    bool geaendert() const { return Eingaben() != begonnen_; }
    bool aufgeben() const; ///< false when the user stays with what he has typed

Q_SIGNALS:
    void gespeichert(qint64 id);

private:
    void beginnen(const QStringList& texte, bool neu);
    QStringList Eingaben() const;
    void speichern(bool neu);

    const Kriterium& kriterium_;
    QList<TextBox*> boxen_;
    QStringList begonnen_; ///< with these texts
    QPushButton *neu_, *aendern_ = nullptr;
    qint64 Mitarbeiter_id_ = 0;
};
