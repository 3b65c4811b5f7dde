#pragma once

#include "catalogue/Bausteine.h"
#include "catalogue/cPRLSeite.h"
#include "platform/print/PrintDocument.h"

/// Pages of the catalogue as one document. It is drawn page by page, so that the first one can be looked at
/// while the others follow.
///
///     cPRLAbschnitt abschnitt("S.Reg='01'", "01", {.Faktor = 0.95, .Stand = "12/2026 (5 %)"}, bausteine);
///     while (abschnitt.naechste_Seite()) {}
///     writePdf(*abschnitt.Dokument, path);
class cPRLAbschnitt {
public:
    struct Preise {
        double Faktor = 1; ///< for articles that may be discounted
        QString Stand = {};
        bool operator==(const Preise&) const = default;
    };
    /// `Seiten`: a condition on "adp_Struktur as S", such as Artikelknoten gives. An Error when there are
    /// none.
    cPRLAbschnitt(const QString& Seiten, const QString& Name, const Preise& preise, Bausteine& bausteine);

    const std::shared_ptr<PrintDocument> Dokument;
    bool naechste_Seite(); ///< false when there is none left; the document is complete then

private:
    QList<qint64> Seiten_; ///< Struktur_id
    int gezeichnet_ = 0;
    cPRLSeite Vorlage_;
    QList<QList<Katalogelement>> gelesen_; ///< the next ones
    Bausteine& Bausteine_;
};
