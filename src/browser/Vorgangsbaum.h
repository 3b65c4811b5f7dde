#pragma once

#include "documents/Vorgangsstand.h"
#include "platform/forms/Controls.h"

/// The left column of the transaction window: number search, mode buttons and the tree of customers,
/// documents and journals. It remembers the chosen nodes in the Vorgangsstand and tells the window what to
/// open.
///
/// Keys of documents: "n0.17" quotation, "u0.17" order, "r0.5" invoice, "m0.3" dunning letter; "K1.9" a
/// customer.
class Vorgangsbaum : public QWidget {
    Q_OBJECT
public:
    explicit Vorgangsbaum(Vorgangsstand& stand, QWidget* parent = nullptr);

    void Laden_Vorgangsbaum();
    /// Puts a customer with all documents to the top of the tree and makes it the Kundenknoten.
    void Anzeigen_Kundenknoten(qint64 id_Kunde);
    /// Reads the documents below the Kundenknoten again, after one was saved, cancelled or deleted.
    void Kundenknoten_auffrischen();

Q_SIGNALS:
    void Dokument_oeffnen(const QString& vorgangstyp, qint64 id);
    /// Another node is selected; the toolbar shows what can be done with it.
    void Knoten_gewaehlt(const TreeNode& node);
    /// Half a second later: a journal node is to be listed.
    void Journal_zeigen(const TreeNode& node);
};
