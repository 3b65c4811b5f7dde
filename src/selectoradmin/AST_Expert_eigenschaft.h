#pragma once

#include "selectoradmin/Fragerahmen.h"
#include "selectoradmin/Gruppenrahmen.h"
#include "selectoradmin/Zuordnungsrahmen.h"
#include "shell/Befehlspane.h"

/// The command pane of the window. Each frame is opened with the command that it runs:
///
///     pane->oeffnen<FRM_UpdGruppe>("Gruppenname ändern", gruppe,
///                                  [](const QString& name, bool alternativ) { ... });
class AST_Expert_eigenschaft : public Befehlspane {
    Q_OBJECT
public:
    explicit AST_Expert_eigenschaft(Window* owner);

    template<class Rahmen, class... Vorgaben>
    void oeffnen(const QString& titel, const Vorgaben&... vorgaben) {
        zeigen<Rahmen>(titel, vorgaben...);
    }
    /// The group from which marked accessories came, and one that becomes accessories as a whole.
    void VonGruppe(const std::function<void(qint64)>& befehl);
    void GruppeProdukt(const std::function<void(qint64)>& befehl);
    void XML_Export();

protected:
    /// Asks what shall become of a question that is being edited.
    bool verlassen() override;

private:
    Gruppenwahl *vonGruppe_, *Gruppeprodukt_;
};
