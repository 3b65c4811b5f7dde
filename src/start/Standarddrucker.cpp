#include "start/Standarddrucker.h"

#include "platform/forms/Busy.h"
#include "platform/print/PrintOutput.h"
#include "platform/text/Error.h"

#include <QApplication>
#include <QInputDialog>
#include <QProcess>

void Standarddrucker_waehlen() {
    const QStringList drucker = printerNames();
    if (drucker.isEmpty())
        throw Error(noPrinter());
    const UsersTurn turn;
    bool gewaehlt = false;
    const QString name =
        QInputDialog::getItem(QApplication::activeWindow(), "Standarddrucker", "Drucker:", drucker,
                              int(drucker.indexOf(defaultPrinter())), false, &gewaehlt);
    if (!gewaehlt)
        return;
    if (QProcess::execute("lpoptions", {"-d", name}) != 0)
        throw Error("Der Standarddrucker lässt sich nicht ändern.");
}
