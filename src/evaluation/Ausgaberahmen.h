#pragma once

#include "platform/forms/Controls.h"

class FRM_Excel;

/// Asks which list of an evaluation goes into which Excel file.
class Excelrahmen : public QWidget {
    Q_OBJECT
public:
    explicit Excelrahmen(QWidget* parent = nullptr);
    void Laden(bool mit_Zusammenfassung);

Q_SIGNALS:
    void Speichern(bool Zusammenfassung, const QString& datei);

private:
    OptionButton* Opt_excel[2];
    FRM_Excel* datei_;
};

/// Asks which lists of an evaluation are printed.
class Listendruck : public QWidget {
    Q_OBJECT
public:
    explicit Listendruck(QWidget* parent = nullptr);
    void Laden(bool mit_Zusammenfassung);

Q_SIGNALS:
    void Drucken(bool liste, bool Zusammenfassung, bool vorschau);

private:
    CheckBox* Chk_druck[2];
};
