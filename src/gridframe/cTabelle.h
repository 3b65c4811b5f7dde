#pragma once

#include "gridframe/cGridTabelle.h"

/// A sheet of the post-calculation: an outline below a row with the totals (row 1).
///
///     T3 = std::make_unique<cTabelle>(felder);       "V_ID", "ID", "Ebene", ...
///     T3->cShowGrid(VSFlexGrid3, "STL_V_A as VA", "VA.vorgang_id=" + id, "VA.V_ebene,VA.nn");
///     VSFlexGrid3->text(1, "EK_Summe");
///
/// Quantities (Menge, Hochrechnen) multiply down to Anzahl. EK_Summe is Anzahl times EK_Manuell and VK_Gesamt
/// Anzahl times VK_Preis; a row with parts has their sum and from it its price. Of VK, VK_Liste, VK_PreisR
/// and VK_ListeR the first row shows the sums. A purchase price that the user changes holds for all rows with
/// the same Matchcode.
class cTabelle : public cGridTabelle {
    Q_OBJECT
public:
    explicit cTabelle(cFeldliste felder = {}, cl_Datenbank& datenbank = *oDatenbank);

    void cBerechnenGrid() override;
    /// Copies the numbers of one column into another.
    void cSubstitute(QAnyStringView Fname_Ziel, QAnyStringView FName_quelle);
    /// Lists the articles of this sheet in another one, below its first row: each once, with its whole
    /// quantity, sorted by Matchcode.
    void cArtikelliste(cTabelle& ziel) const;

private:
    void aufbauen() override;
    void nachrechnen(int Row, int Col) override;
    void rechnen(const QStringList& summen);
    void Knotensumme(QAnyStringView Summe, QAnyStringView Preis);
};
