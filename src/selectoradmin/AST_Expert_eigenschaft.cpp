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
    if (Frage_verlassen())
        zeigen(vonGruppe_, "Zuordnung von Zubehör", "aus Gruppe", befehl);
}

void AST_Expert_eigenschaft::GruppeProdukt(const std::function<void(qint64)>& befehl) {
    if (Frage_verlassen())
        zeigen(Gruppeprodukt_, "Gruppe verknüpfen", "Alternativgruppe", befehl);
}

void AST_Expert_eigenschaft::XML_Export() {
    oeffnen<Wissensexport>("Export");
}

Window::Closing AST_Expert_eigenschaft::mayClose() {
    return Frage_verlassen() ? Closing::Hide : Closing::Stay;
}

bool AST_Expert_eigenschaft::Frage_verlassen() {
    auto* frage = findChild<FRM_FrageNeu*>();
    return !frage->isVisible() || !frage->geaendert()
           || askToSave("Die Frage wurde noch nicht gespeichert!\rSpeichern ?", [frage] {
                  frage->speichern();
                  return true;
              });
}
