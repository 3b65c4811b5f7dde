#pragma once

#include "evaluation/Nachkalkulation.h"
#include "platform/grid/Grid.h"

/// A sheet of the post-calculation: some list of it in a grid, in most sheets below a row with the sums. What
/// the user types is reckoned at once.
///
///     T1 = Auftragsblatt(VSFlexGrid1, *kalkulation);
///     on(T1.get(), &cTabelle::DataModified, this, [this] { Anzeigen_Summen(); });
class cTabelle : public QObject, protected GridSource {
    Q_OBJECT
public:
    ~cTabelle() override;
    /// After changes elsewhere. Rows may have come and gone.
    void auffrischen();

Q_SIGNALS:
    void DataModified(int Row, int Col); ///< by the user

protected:
    cTabelle(Grid* grid, Nachkalkulation& kalkulation, bool mit_Summen = true)
        : kalkulation_(kalkulation), grid_(grid), mit_Summen_(mit_Summen) {}
    void Spalten_setzen(const QList<GridColumn>& spalten);

    // Rows are those of the list, from 0; columns count from 1.
    virtual QList<int> Zeilen() const = 0;               ///< which are shown
    virtual int Ebene(int /*zeile*/) const { return 0; } ///< from 1 in an outline
    virtual QList<Value> Werte(int zeile) const = 0;     ///< by columns
    virtual QList<Value> Summen() const { return {}; }
    /// Puts a typed number into a copy of the calculation.
    virtual void eintragen(Nachkalkulation& neue, int zeile, int spalte, double zahl) const = 0;
    virtual bool aenderbar(int zeile, int spalte) const = 0;
    virtual bool auch_negativ() const { return false; } ///< may be typed
    virtual Look Aussehen(int /*zeile*/) const { return {}; }

    Nachkalkulation& kalkulation_;

private:
    int Zeile(int row) const { return zeilen_.value(row - 1 - int(mit_Summen_), -1); } ///< -1: the sums
    int rowCount() const override { return int(zeilen_.size()) + int(mit_Summen_); }
    Value value(int row, int column) const override;
    void take(int row, int column, const QString& text) override;
    bool isEditable(int row, int column) const override;
    Look look(int row, int column) const override;

    Grid* const grid_;
    const bool mit_Summen_;
    QList<int> zeilen_;
};

std::unique_ptr<cTabelle> Auftragsblatt(Grid* grid, Nachkalkulation& kalkulation); ///< the positions
std::unique_ptr<cTabelle> Materialblatt(Grid* grid, Nachkalkulation& kalkulation); ///< each article once
std::unique_ptr<cTabelle> Stuecklistenblatt(Grid* grid, Nachkalkulation& kalkulation);
std::unique_ptr<cTabelle> Arbeitszeitblatt(Grid* grid, Nachkalkulation& kalkulation); ///< who worked how long
