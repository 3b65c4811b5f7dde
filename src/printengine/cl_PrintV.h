#pragma once

#include "layouts/cl_Formeditor_druck.h"
#include "shell/Einstellungen.h"

/// The pages of one print job: a PrintDocument whose pages carry the letterhead and their numbers. Documents
/// follow each other on it, each numbered from 1. All page breaks go the same way, whoever causes them.
///
///     cl_PrintV druck("Standard");                      // page layout: paper, margins, letterhead
///     druck.NeuerAuftrag("Angebot");
///     Kopfblock_drucken(druck, layout, kopf, Beleg::Angebot, 1);
///     druck.Fliesstext(vorsatztext);
///     ...
///     druck.neues_Dokument();                           // and so on
///     druck.end();
///     writePdf(druck, pfad);
///
/// Settings that a part of the engine changes are back when it returns; y stands below what it printed.
class cl_PrintV : public PrintDocument {
public:
    explicit cl_PrintV(const QString& Drucklayout = {}) : cl_PrintV(Laden_Drucklayout(Drucklayout)) {}
    explicit cl_PrintV(const Drucklayout& Blatt);

    std::function<void()> Seitenwechsel; ///< told of each page when its letterhead is there
    /// Printed on top of each further page while it is set: the headings of the table that goes on there.
    std::function<void()> Seitenkopf;
    int VorgangSeite = 0; ///< number of the page in its document
    Bilddateien Bilder;

    void NeuerAuftrag(const QString& Druckname);
    void neues_Dokument(); ///< on a new sheet

    const Drucklayout& Blatt() const { return Blatt_; }
    /// Moves both margins in from those of the page layout.
    void Einzug(double links, double rechts);
    /// A text, RTF or plain, over as many pages as it needs; nothing for one without letters.
    void Fliesstext(const QString& text, double Einzug_links = 0, double Einzug_rechts = 0);

private:
    void neue_Seite();

    const Drucklayout Blatt_;
    cl_Formeditor_druck Briefpapier_;
};
