#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/grid/Grid.h"

/// Columns of the positions in the grid.
enum class Positionsspalte { Pos = 1, Titel, Menge, Nummer, Kurztext, Rabtyp, VK_Preis, Gesamt, Liste, EK };
/// Those of a dunning letter.
enum class Mahnspalte {
    Mahnstufe = 1,
    Nummer,
    Kurztext,
    Rechnungsbetrag,
    Datum_Rechnung,
    Datum_Faellig,
    Offen,
    Faellig
};
/// Those of a commission statement.
enum class Provisionsspalte {
    Pos = 1,
    Titel,
    Nummer,
    Vorgang,
    Datum,
    Liste,
    VK,
    Liste_provisioniert,
    VK_provisioniert,
    Provision
};

/// The rows of a document as the grid shows them and takes what is typed; rows there count from 1, positions
/// from 0.
class Positionszeilen : public GridSource {
public:
    /// For the kind of the open document, and for whichever takes its place.
    static std::unique_ptr<Positionszeilen> von(const Vorgangsstand& stand);

    virtual QList<GridColumn> Spalten() const = 0;
    virtual QString Hinweis() const { return {}; } ///< how a document begins
    virtual const Positionsmelder& Melder() const = 0;
    /// Whether a typed text can stand there.
    virtual bool versteht(int row, int column, const QString& text) const = 0;
    virtual qint64 id(int stelle) const = 0; ///< of the stored row; 0: not stored yet
    virtual Postyp typ(int stelle) const = 0;
    virtual bool leer(int stelle) const = 0; ///< nothing was typed there
    /// The columns that a new row needs, in the order of typing.
    virtual QList<int> Eingabefelder(int stelle, bool Nummer_zuerst) const = 0;

    virtual void einfuegen(int stelle) = 0;
    /// What it returns brings the row back and tells where it stands then. While nothing else has changed
    /// (`unveraendert`), it is the same row, and the price of the document is given as before.
    virtual std::function<int(bool unveraendert)> entfernen(int stelle) = 0;
    /// Puts a copy or the row itself in front of the one at `nach`; where it stands then.
    virtual int kopieren(int von, int nach) = 0;
    virtual int verschieben(int von, int nach) = 0;
    virtual void Fertig() = 0;
};
