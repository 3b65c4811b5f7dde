#include "articleupkeep/Artikeleigenschaften.h"

#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

void Artikeleigenschaften::setzen(const QList<qint64>& ids) const {
    QStringList werte;
    const auto text = [&](const char* spalte, const std::optional<QString>& wert) {
        if (wert)
            werte << QString(spalte) + u'=' + SQL_Text(*wert);
    };
    const auto schalter = [&](const char* spalte, std::optional<bool> wert) {
        if (wert)
            werte << QString(spalte) + (*wert ? "=1" : "=0");
    };
    text("Einheit", Einheit);
    text("Rabatt", Rabatt ? std::optional(Rabatt->trimmed().left(1).toUpper()) : std::nullopt);
    schalter("Auslauf_Artikel", Auslauf_Artikel);
    schalter("Fremd_artikel", Fremd_artikel);
    schalter("Aktualisierung_EK", Aktualisierung_EK);
    schalter("Aktualisierung_VK", Aktualisierung_VK);
    if (VK_Faktor)
        werte << "VK_Faktor=" + SQL_Zahl(*VK_Faktor);
    if (werte.isEmpty() && !Lagergruppe)
        throw Error("Es wurde keine Aktion ausgewählt");

    Transaction alles(oDatenbank->cn);
    const QStringList listen = SQL_Listen(ids);
    for (const QString& liste : listen) {
        const QString welche = " where Artikel_id in (" + liste + ")";
        if (!werte.isEmpty())
            oDatenbank->cn.execute("Update Artikel set " + werte.join(u',') + welche);
        if (Lagergruppe)
            oDatenbank->cn.execute("Update ast_Datanorm set Lagergruppe=" + SQL_Text(*Lagergruppe) + welche);
    }
    alles.commit();
}
