#pragma once

#include "documents/Positionsmarke.h"
#include "documents/Vorgangsstand.h"
#include "platform/richtext/RichText.h"
#include "positionpanel/Abbildungen.h"

/// A position while the clerk works on it: nothing of it reaches the document before it is saved.
///
///     Positionsentwurf entwurf(stand);
///     entwurf.oeffnen(2);
///     entwurf.position.Kurztext = "Pumpe mit Zubehör";
///     entwurf.speichern();          into the row that was opened, wherever it stands by now
class Positionsentwurf {
public:
    explicit Positionsentwurf(Vorgangsstand& stand) : stand_(stand) {}

    void oeffnen(int stelle);
    void neu(); ///< a position that the article master does not have
    /// Where it stands in the document; -1: nowhere yet, or no longer.
    int stelle() const { return marke_.stelle(); }
    bool verloren() const { return marke_.verloren(); } ///< its row was deleted

    Position position;
    /// What quotations say of it: its own text and picture, or those of the catalogue.
    RichText Text;
    QString Bild;    ///< path
    Bilddatei neues; ///< chosen for it and not stored yet

    bool istTitel() const { return position.typ == Postyp::Titel; }
    bool mitBild() const { return mitKatalog() && !istTitel(); }
    /// The article master can give text and picture again.
    bool zuruecksetzbar() const;
    /// Text or picture are no longer those of the catalogue.
    void Darstellung_geaendert() { Darstellung_ = Darstellung::Geaendert; }
    /// Number, texts, picture and prices are those of the article master again, the sale price with the
    /// position's discount unless a fixed price holds. False when it has the article no more.
    bool zuruecksetzen();

    void Bild_waehlen(const QString& pfad); ///< an Error when it is none

    /// Into its row, or into a new one at `neue_Stelle` when it has none. Whoever shows the document's sums
    /// is told by the caller.
    void speichern(int neue_Stelle = 0);

private:
    /// Invoices show neither product types nor pictures nor the catalogue's texts.
    bool mitKatalog() const { return stand_.vorgangstyp() != Beleg::Rechnung; }
    void Darstellung_laden();
    void Darstellung_uebernehmen();

    enum class Darstellung { Katalog, Eigene, Geaendert };

    Vorgangsstand& stand_;
    Positionsmarke marke_;
    Position geoeffnete_; ///< as it was then
    QString Katalogbild_; ///< which the article gives by itself
    Darstellung Darstellung_ = Darstellung::Katalog;
};
