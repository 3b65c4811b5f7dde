#include "dbtools/Konsistenzbaum.h"

#include "database/Datenbankkopien.h"
#include "database/cl_Datenbank.h"
#include "platform/forms/Busy.h"

Konsistenzbaum::Konsistenzbaum() {
    setObjectName("SSTree1");
    setLoader({}, [this](const TreeNode& test) {
        QList<TreeNode> zeilen;
        for (const Fund& fund : funde_.value(test.key))
            zeilen << TreeNode{.key = test.key + QString::number(zeilen.size()) + u'.'
                                      + QString::number(fund.id),
                               .text = fund.Text};
        return zeilen;
    });
}

void Konsistenzbaum::Pruefen_Konsistenz() {
    const BusyPointer beschaeftigt;
    const LongCommand geduld(oDatenbank->cn);
    clear();
    funde_.clear();
    bool fehlerfrei = true;
    for (const Konsistenztest& test : Konsistenztests()) {
        TreeNode knoten{.key = test.Code, .text = test.Titel, .picture = "chronometer"};
        add(knoten);
        repaintNow();
        const QList<Fund> funde = funde_[test.Code] = test.suchen();
        knoten.bold = true;
        knoten.picture = funde.isEmpty() ? "dialog-ok" : "dialog-error";
        knoten.openable = !funde.isEmpty();
        if (!funde.isEmpty())
            knoten.text += QString(" ( %1)").arg(funde.size());
        change(knoten);
        fehlerfrei &= funde.isEmpty();
    }
    if (fehlerfrei)
        add({.key = "Ok", .text = "Datenbank Ok", .bold = true, .color = qRgb(0, 0, 255)});
}

void Konsistenzbaum::Herstellen_Konsistenz() {
    if (std::any_of(funde_.begin(), funde_.end(), [](const auto& funde) { return !funde.isEmpty(); })) {
        const BusyPointer beschaeftigt;
        Stand_aufbewahren();
        Konsistenz_herstellen(funde_);
    }
    Pruefen_Konsistenz();
}
