#pragma once

#include "gridframe/cFeldliste.h"
#include "platform/tree/Tree.h"
#include "shell/Dokumentart.h"

/// What a journal lists, as data: one of the office's books or a part of it.
///
///     const auto buch = Journalbuch::zu(baum->selected());
///     if (buch)
///         liste.fg_show(fgrid, buch->SQL_From(filter->Bedingungen(*buch)));
struct Journalbuch {
    QString Titel;
    QString Ausnahmen = {};                ///< what it leaves out, in grey beside its title
    std::optional<Beleg> vorgangstyp = {}; ///< of the documents in it; none: payments
    QString Key;                           ///< column with the ids of its rows
    cFeldliste felder;
    QString Tabellen; ///< "Rechnung as R left join ..."
    QStringList Bedingungen = {};
    /// States by which the user can choose: their names and conditions.
    QList<std::pair<QString, QString>> Zustaende = {};
    QString Konto = {};   ///< whose payments alone it lists
    QString Datumsspalte; ///< by which a period is chosen
    QString Reihenfolge;

    /// The book of a node of the transaction tree: "Rroot" the invoices, "R5" the cancelled ones, "Z1200" the
    /// payments of an account. Nothing for customers and their documents.
    static std::optional<Journalbuch> zu(const TreeNode& knoten);
    /// What was paid for one invoice.
    static Journalbuch Zahlungen_zur_Rechnung(qint64 Rechnung_id);

    QString SQL_From(const QStringList& filter = {}) const;
};
