#pragma once

#include "platform/forms/Controls.h"

#include <QFrame>

/// The line at the foot of a window. Its parts have names, in any letter case, or are numbered from 1.
///
///     auto* status = named(new StatusLine({"Kunde", "Auftrag", "Vorgang"}), "StatusBar1");
///     status->setText("Kunde", suchname);
class StatusLine : public QFrame {
    Q_OBJECT
public:
    explicit StatusLine(const QStringList& parts = {QString()}, QWidget* parent = nullptr);
    void setText(const QString& part, const QString& text);
    void setText(int part, const QString& text);
    QString text(const QString& part) const;
    QString text(int part) const;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Label* part(int number) const;
    Label* part(const QString& name) const;
    QList<Label*> parts_;
};
