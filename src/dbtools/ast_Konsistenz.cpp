#include "dbtools/ast_Konsistenz.h"

#include "dbtools/Konsistenzbaum.h"
#include "platform/forms/Controls.h"
#include "platform/forms/Look.h"

#include <QBoxLayout>

ast_Konsistenz::ast_Konsistenz() : Window("ast_Konsistenz"), SSTree1(new Konsistenzbaum) {
    setWindowTitle("Konsistenz-Test Artikelstamm");
    auto* pruefen = named(new PictureButton("view-refresh", "Konsistenztest wiederholen"), "cmd1", 3);
    pruefen->setText("Akt.");
    auto* herstellen = named(new PictureButton("tools-wizard", "Konsistenz herstellen"), "cmd1", 6);
    herstellen->setText("Korrekt.");
    on(pruefen, &PictureButton::clicked, SSTree1, &Konsistenzbaum::Pruefen_Konsistenz);
    on(herstellen, &PictureButton::clicked, SSTree1, &Konsistenzbaum::Herstellen_Konsistenz);

    auto* Frm_kopf = new QHBoxLayout;
    look::space(Frm_kopf, false);
    Frm_kopf->addWidget(pruefen);
    Frm_kopf->addWidget(herstellen);
    Frm_kopf->addStretch();
    auto* alles = new QVBoxLayout(this);
    look::space(alles);
    alles->addLayout(Frm_kopf);
    alles->addWidget(SSTree1, 1);
    resize(560, 480);
    centre();
}

void ast_Konsistenz::activated() {
    if (SSTree1->count() == 0)
        guarded([this] { SSTree1->Pruefen_Konsistenz(); });
}
