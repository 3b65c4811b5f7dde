#include "tableprint/Tab_VSPreview.h"

#include "gridframe/Frm_spalten.h"
#include "gridframe/cl_flexgrid.h"
#include "platform/forms/Panes.h"
#include "platform/print/PrintPreview.h"

Tab_VSPreview::Tab_VSPreview(bool preview)
    : PreviewWindow("Tab_VSPreview", "Seitenvorschau", preview),
      Pic_rand(named(new FloatingPanel(this), "Pic_rand")), Spalten_(new Frm_spalten(Pic_rand)) {
    auto* spalten =
        named(new PictureButton("object-columns", "Spalten auswählen und Formatieren"), "cmd2", 1);
    addCommand(spalten);
    on(spalten, &PictureButton::clicked, this, &Tab_VSPreview::Spalten_waehlen);
    on(Spalten_, &Frm_spalten::bestaetigt, this, &Tab_VSPreview::Spalten_uebernehmen);
}

void Tab_VSPreview::Drucken_Tabelle(cl_flexgrid& liste, const QString& titel) {
    const auto fertig = qScopeGuard([this] {
        if (isHidden())
            unload(); // nobody else would
    });
    Liste_ = &liste;
    Tabelle_ = Drucktabelle(liste);
    Tabelle_.Titel = titel;
    if (!titel.isEmpty())
        Tabelle_.Name = titel.section(u'\r', 0, 0);
    Ausdruck_erstellen({});
}

void Tab_VSPreview::Ausdruck_erstellen(const QString& Drucklayout) {
    const auto druck = std::make_shared<cl_Seitendruck>(Drucklayout);
    druck->Seitenwechsel = [this] { pageBegun(); };
    run(druck, {.printer = druck->Layout.Druckername}, [&] { druck->FGTabellendruck(Tabelle_); });
}

void Tab_VSPreview::Spalten_waehlen() {
    Spalten_->zeigen(Tabelle_.felder);
    Pic_rand->show(Spalten_, VSP->pos());
}

void Tab_VSPreview::Spalten_uebernehmen() {
    Spalten_->uebernehmen(Tabelle_.felder);
    if (Liste_)
        Spalten_->uebernehmen(Liste_->felder);
    Pic_rand->hide();
    Ausdruck_erstellen(Spalten_->Drucklayout());
}
