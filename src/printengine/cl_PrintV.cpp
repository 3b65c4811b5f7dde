#include "printengine/cl_PrintV.h"

#include "database/Arbeitsdatenbank.h"
#include "platform/print/PrintOutput.h"

#include <QCoreApplication>

cl_PrintV::cl_PrintV(const Drucklayout& Blatt) : PrintDocument(paperOf(Blatt.Druckername)), Blatt_(Blatt) {
    Briefpapier_.laden_Briefpapier(Blatt_.FormLayout);
    Briefpapier_.laden_logo(arbeitsdatenbank.Firmenkopf_Werte.Brieflogo);
    onNewPage([this] { neue_Seite(); });
}

void cl_PrintV::NeuerAuftrag(const QString& Druckname) {
    settings = {};
    settings.marginTop = Blatt_.PageMarginTop;
    settings.marginBottom = Blatt_.PageMarginBottom;
    Einzug(0, 0);
    VorgangSeite = 0;
    Seitenkopf = nullptr;
    start(Druckname.isEmpty() ? QCoreApplication::applicationName() : Druckname);
}

void cl_PrintV::neues_Dokument() {
    VorgangSeite = 0;
    newSheet();
}

void cl_PrintV::neue_Seite() {
    PrintSettings schlicht;
    schlicht.marginLeft = settings.marginLeft;
    schlicht.marginRight = settings.marginRight;
    schlicht.marginTop = Blatt_.PageMarginTop;
    schlicht.marginBottom = Blatt_.PageMarginBottom;
    settings = schlicht;

    cl_Formeditor_druck::Seitenzahl(*this, ++VorgangSeite);
    Briefpapier_.NeueSeite(*this);
    if (Seitenkopf) {
        y = settings.marginTop;
        Seitenkopf();
        settings.marginTop = y;
    }
    if (Seitenwechsel)
        Seitenwechsel();
}

void cl_PrintV::Einzug(double links, double rechts) {
    settings.marginLeft = Blatt_.PageMarginleft + links;
    settings.marginRight = Blatt_.PageMarginright + rechts;
}

void cl_PrintV::Fliesstext(const QString& text, double Einzug_links, double Einzug_rechts) {
    const RichText inhalt = RichText::fromRtf(text);
    if (inhalt.plainText().trimmed().isEmpty())
        return;
    const PrintSettings vorher = settings;
    Einzug(Einzug_links, Einzug_rechts);
    PrintDocument::text(inhalt);
    settings = vorher;
}
