#include "selectoradmin/AST_Expert_eigenschaft.h"

#include "platform/forms/Dialogs.h"
#include "selectoradmin/Wissensexport.h"

AST_Expert_eigenschaft::AST_Expert_eigenschaft(Window* owner)
    : Befehlspane("AST_Expert_eigenschaft", owner),
      vonGruppe_(new Gruppenwahl({"FRM_VonGruppe", "cb_VonGruppe", "CMD_VonGruppe"})),
      Gruppeprodukt_(new Gruppenwahl({"FRM_GruppeProdukt", "cb_Gruppeprodukt", "CMD_GruppeProdukt"})) {
    aufnehmen({new FRM_FrageNeu, new FRM_Zuordnung, new FRM_Leistungszuordnung, new FRM_Alternativzuordnung,
               new FRM_ZuordnungLoeschen, new FRM_Gruppe, new FRM_UpdGruppe, new FRM_GruppeInsert,
               new Wissensexport, vonGruppe_, Gruppeprodukt_});
}

void AST_Expert_eigenschaft::VonGruppe(const std::function<void(qint64)>& befehl) {
    zeigen(vonGruppe_, "Zuordnung von Zubehör", "aus Gruppe", befehl);
}

void AST_Expert_eigenschaft::GruppeProdukt(const std::function<void(qint64)>& befehl) {
    zeigen(Gruppeprodukt_, "Gruppe verknüpfen", "Alternativgruppe", befehl);
}

void AST_Expert_eigenschaft::XML_Export() {
    oeffnen<Wissensexport>("Export");
}

bool AST_Expert_eigenschaft::verlassen() {
    auto* frage = findChild<FRM_FrageNeu*>();
    if (!frage->isVisible())
        return Befehlspane::verlassen();
    return !frage->geaendert() || askToSave("Die Frage wurde noch nicht gespeichert!\rSpeichern ?", [frage] {
        frage->speichern();
        return true;
    });
}
