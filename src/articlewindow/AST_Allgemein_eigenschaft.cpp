#include "articlewindow/AST_Allgemein_eigenschaft.h"

#include "articles/Artikelpreise.h"
#include "articlewindow/Dateirahmen.h"
#include "articlewindow/Eigenschaftsrahmen.h"
#include "articlewindow/Gliederungsrahmen.h"
#include "articlewindow/Lieferantenrahmen.h"
#include "articlewindow/Preisrahmen.h"
#include "database/Arbeitsdatenbank.h"
#include "shell/Hinweise.h"
#include "shell/SQL_Text.h"

AST_Allgemein_eigenschaft::AST_Allgemein_eigenschaft(Artikelsicht& sicht, Window* owner)
    : Befehlspane("AST_Allgemein_eigenschaft", owner), sicht_(sicht) {
    aufnehmen({
        new Frm_artikelneu(sicht),
        new Frm_leistungneu(sicht),
        new Frm_Eigenschaften(sicht),
        new FRM_Loeschen(sicht),
        new FRM_Kalkulationseigenschaften(sicht),
        new FRM_Preisberechnung(sicht),
        new FRM_XMLExport(sicht),
        new FRM_XMLImport(sicht),
        new FRM_Lieferantneu(sicht),
        new FRM_LoeschenLieferant(sicht),
        new FRM_Rabatte(sicht, [this] { Berechnen(); }),
        new Frm_DNAktualisierung(sicht),
        new FRM_Korrektur(sicht),
        new FRM_Hinterlegungsfile,
        new FRM_PRLInhalt(sicht),
        new FRM_WarengruppeNeu(sicht),
    });
}

void AST_Allgemein_eigenschaft::Artikel(Bearbeitung art) {
    static const QMap<Bearbeitung, QString> anfang = {{Bearbeitung::Neuanlage, "Neuanlage "},
                                                      {Bearbeitung::Umbenennen, "Umbenennen "},
                                                      {Bearbeitung::Kopieren, "Kopieren "},
                                                      {Bearbeitung::Zusammenfassen, "Zusammenfassen in "}};
    const int stufe = sicht_.Stufe();
    Recordset name(oDatenbank->cn, "Select Bezeichnung from ast_stufe where Stufe=" + SQL_Zahl(stufe));
    const QString titel = anfang[art] + (name.next() ? name[0].text() : QString());
    if (stufe == arbeitsdatenbank.Stufe_Artikel && art != Bearbeitung::Zusammenfassen)
        zeigen<Frm_artikelneu>(titel, art);
    else
        zeigen<Frm_leistungneu>(titel, art);
}

void AST_Allgemein_eigenschaft::Berechnen() {
    if (sicht_.Stufe() != arbeitsdatenbank.Stufe_Artikel)
        return zeigen<FRM_Preisberechnung>("Berechnung");
    const BusyPointer arbeit;
    const QStringList hinweise = Berechnen_Preise();
    sicht_.Liste_neu_laden();
    const QStringList billige = Unter_Einkaufspreis();
    sicht_.melden(billige.join(u' '));
    Hinweise_zeigen(hinweise.isEmpty() ? hinweise : hinweise + billige);
}

void AST_Allgemein_eigenschaft::Eigenschaften() {
    zeigen<Frm_Eigenschaften>("Eigenschaften ändern");
}

void AST_Allgemein_eigenschaft::Loeschen() {
    zeigen<FRM_Loeschen>("Artikel Löschen");
}

void AST_Allgemein_eigenschaft::Kalkulation() {
    zeigen<FRM_Kalkulationseigenschaften>({});
}

void AST_Allgemein_eigenschaft::XML_Export() {
    zeigen<FRM_XMLExport>("Artikelstamm XML-Export");
}

void AST_Allgemein_eigenschaft::XML_Import() {
    zeigen<FRM_XMLImport>("Artikelstamm XML-Import");
}

void AST_Allgemein_eigenschaft::Lieferant_neu() {
    zeigen<FRM_Lieferantneu>({});
}

void AST_Allgemein_eigenschaft::Lieferant_loeschen(int Lieferant) {
    zeigen<FRM_LoeschenLieferant>("Lieferant Löschen", Lieferant);
}

void AST_Allgemein_eigenschaft::Rabattgruppen() {
    zeigen<FRM_Rabatte>("Rabattgruppe Setzen");
}

void AST_Allgemein_eigenschaft::Datanorm_Aktualisierung() {
    zeigen<Frm_DNAktualisierung>("Aktualisierung Datanorm");
}

void AST_Allgemein_eigenschaft::Korrekturfile() {
    zeigen<FRM_Korrektur>("Artikel-Nummeränderung");
}

void AST_Allgemein_eigenschaft::Artikelset() {
    zeigen<FRM_Hinterlegungsfile>("Artikelstamm Hinterlegungs-Import");
}

void AST_Allgemein_eigenschaft::Preislistenabschnitt(const QStringList& oben) {
    zeigen<FRM_PRLInhalt>({}, oben);
}

void AST_Allgemein_eigenschaft::Warengruppe(const QString& Hauptwarengruppe, const QString& Bezeichnung) {
    zeigen<FRM_WarengruppeNeu>(Hauptwarengruppe.isEmpty() ? "Hauptwarengruppe" : "Warengruppe",
                               Hauptwarengruppe, Bezeichnung);
}
