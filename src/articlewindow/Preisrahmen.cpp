#include "articlewindow/Preisrahmen.h"

#include "articles/Artikelpreise.h"
#include "articles/Datanorm.h"
#include "articleupkeep/Artikeleigenschaften.h"
#include "articleupkeep/Datanormabgleich.h"
#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "platform/forms/Colors.h"
#include "platform/forms/Dialogs.h"
#include "platform/forms/Window.h"
#include "platform/text/Numbers.h"
#include "shell/Hinweise.h"

FRM_Preisberechnung::FRM_Preisberechnung(Artikelsicht& sicht)
    : Mengenrahmen(sicht, "FRM_Preisberechnung", "Listenpreis", "opt_Preisberechnung") {
    Chk_LPFest = named(new CheckBox("LP festst."), "Chk_LPFest");
    Chk_LPFest->setToolTip("Die Listenpreise bleiben bei späteren Berechnungen, wie sie jetzt werden:\n"
                           "„VK autom.“ steht dann auf „nein“.");
    chk_BerAnwenden = named(new CheckBox("LP berechnen"), "chk_BerAnwenden");
    chk_BerAnwenden->setToolTip("Der Listenpreis wird Einkaufspreis mal diesem VK-Faktor.\nOhne Haken wird "
                                "er „VK ber.“, wo „VK autom.“ auf „ja“ steht.");
    tx_LP_BerechnungsFaktor = Faktorbox("tx_LP_BerechnungsFaktor", Zahlenbereich("Artikel", "VK_Faktor"));
    on(chk_BerAnwenden, &QCheckBox::toggled, tx_LP_BerechnungsFaktor, &QWidget::setEnabled);
    // The next calculation, even that of a single article, would take them back.
    on(chk_BerAnwenden, &QCheckBox::toggled, this, [this](bool berechnen) {
        if (berechnen)
            Chk_LPFest->setChecked(true);
    });
    Zeile(Chk_LPFest);
    Zeile(chk_BerAnwenden);
    Zeile("VK-Faktor:", tx_LP_BerechnungsFaktor);
    Knopf("CMD_LPBerechnung", "Ausführen", [this] { ausfuehren(); });
    Fusszeile("Zum Berechnen brauchen Sie nichts anzukreuzen.");
}

void FRM_Preisberechnung::vorbereiten() {
    voreinstellen();
    Anzeige_->setChecked(true); // the usual calculation is for all
    tx_LP_BerechnungsFaktor->setEnabled(false);
    tx_LP_BerechnungsFaktor->setNumber(1);
}

bool FRM_Preisberechnung::Listenpreise_gemeint(qsizetype anzahl) const {
    const double faktor = tx_LP_BerechnungsFaktor->number();
    const bool berechnen = chk_BerAnwenden->isChecked(), ohne_Gewinn = berechnen && faktor <= 1;
    if (anzahl == 1 && !ohne_Gewinn)
        return true;
    const QString frage = "Sollen wirklich die Listenpreise "
                          + (anzahl == 1 ? QString() : "von " + QString::number(anzahl) + " Artikeln ");
    if (berechnen)
        return ask(frage + "überschrieben werden ?\rSie werden "
                   + (faktor == 1 ? "so niedrig wie die Einkaufspreise."
                                  : "das " + text::fromNumber(faktor) + "-Fache der Einkaufspreise."));
    return !Chk_LPFest->isChecked() || !alle()
           || ask(frage + "festgestellt werden ?\rSpätere Berechnungen ändern sie nicht mehr.");
}

void FRM_Preisberechnung::ausfuehren() {
    const QList<qint64> ids = Gewaehlte();
    if (!ids.isEmpty() && !Listenpreise_gemeint(ids.size()))
        return;
    Q_EMIT fertig();
    if (ids.isEmpty())
        throw Error("Es wurden keine Datensätze ausgewählt");
    Preisberechnung auftrag{.Artikel_ids = ids, .LP_festhalten = Chk_LPFest->isChecked()};
    if (chk_BerAnwenden->isChecked())
        auftrag.LP_Faktor = tx_LP_BerechnungsFaktor->number();
    QStringList hinweise = Berechnen_Preise(auftrag);
    sicht_.Liste_neu_laden();
    const QStringList veraltete = Veraltete_mit(ids);
    if (sicht_.Stufe() != arbeitsdatenbank.Stufe_Arbeitszeit)
        sicht_.melden((veraltete + Unter_Einkaufspreis(ids)).join(u' '));
    else if (!veraltete.isEmpty()) // nearly all services hang on the hour
        hinweise << veraltete
                 << "Alle auf einmal berechnen Sie in der Kategorie „Artikel“: Wählen Sie links "
                    "„Artikelstamm“, dann „Berechn.“.";
    Hinweise_zeigen(hinweise);
}

FRM_Kalkulationseigenschaften::FRM_Kalkulationseigenschaften(Artikelsicht& sicht)
    : Mengenrahmen(sicht, "FRM_Kalkulationseigenschaften", "Kalkulationseinstellung", "opt_KalkEigenschaft") {
    const auto ja_nein = [](const char* name) {
        auto* combo = named(new ComboBox, name);
        combo->add("ja", true);
        combo->add("nein", false);
        return combo;
    };
    Combo1 = ja_nein("Combo1");
    tx_LP_KalkFaktor = Faktorbox("tx_LP_KalkFaktor", Zahlenbereich("Artikel", "VK_Faktor"));
    Combo2 = ja_nein("Combo2");
    chk_Kalkeigenschaft_ek = Wahl("chk_Kalkeigenschaft_ek", "EK autom. Übernehmen", Combo1);
    chk_Kalkeigenschaft_VK = Wahl("chk_Kalkeigenschaft_VK", "VK-Faktor", tx_LP_KalkFaktor);
    chk_Kalkeigenschaft_LP = Wahl("chk_Kalkeigenschaft_LP", "VK autom. Übernehmen", Combo2);
    Knopf("CMD_Kalkulationseigenschaften", "Ausführen", [this] { ausfuehren(); });
}

void FRM_Kalkulationseigenschaften::vorbereiten() {
    voreinstellen();
    constexpr double ueblicher_Faktor = 1.8;
    tx_LP_KalkFaktor->setNumber(ueblicher_Faktor);
    Combo1->choose(0);
    Combo2->choose(0);
}

void FRM_Kalkulationseigenschaften::ausfuehren() {
    Artikeleigenschaften neue;
    if (chk_Kalkeigenschaft_ek->isChecked())
        neue.Aktualisierung_EK = Combo1->key().toBool();
    if (chk_Kalkeigenschaft_VK->isChecked())
        neue.VK_Faktor = tx_LP_KalkFaktor->number();
    if (chk_Kalkeigenschaft_LP->isChecked())
        neue.Aktualisierung_VK = Combo2->key().toBool();
    const QList<qint64> leistungen =
        neue.VK_Faktor ? Mit_bisherigem_Faktor(Gewaehlte(), *neue.VK_Faktor) : QList<qint64>();
    if (!aendern(neue) || !neue.VK_Faktor)
        return;
    const QString faktor = text::fromNumber(*neue.VK_Faktor);
    if (!leistungen.isEmpty()
        && ask("In Angeboten stehen die Leistungen aus diesen Artikeln, " + QString::number(leistungen.size())
                   + " mit dem bisherigen VK-Faktor oder einem unter " + faktor + ".\rSoll er auch dort "
                   + faktor + " werden ?\r\rAndere Leistungen behalten ihren, ebenso Pakete.",
               {}, true)) {
        Artikeleigenschaften{.VK_Faktor = neue.VK_Faktor}.setzen(leistungen);
        sicht_.Liste_neu_laden();
    }
    sicht_.melden("Preise ändern sich erst durch „Berechn.“");
}

Frm_DNAktualisierung::Frm_DNAktualisierung(Artikelsicht& sicht)
    : Mengenrahmen(sicht, "Frm_DNAktualisierung", "Umfang und Voreinstellung", "opt_DNImp") {
    Anzeige_->setToolTip("Alle Artikel des Lieferanten");
    chk_DNRGR = named(new CheckBox("Rabattgr. Lieferant übernehmen"), "chk_DNRGR");
    chk_DNKurztext = named(new CheckBox("Kurztext aktualisieren"), "chk_DNKurztext");
    Chk_DNNachberechnung = named(new CheckBox("sofort Artikelstamm nachberechnen"), "Chk_DNNachberechnung");
    Lb_kalkulation1 = named(new Label("Kalkulation läuft - Bitte warten ..."), "Lb_kalkulation1");
    Lb_kalkulation1->setStyleSheet("color: " + QColor(look::warning).name());
    Lb_kalkulation1->hide();
    for (QWidget* zeile :
         std::initializer_list<QWidget*>{chk_DNRGR, chk_DNKurztext, Chk_DNNachberechnung, Lb_kalkulation1})
        Zeile(zeile);
    Knopf("CMD_DNAktualisierung", "Ausführen", [this] { ausfuehren(); });
}

void Frm_DNAktualisierung::vorbereiten() {
    voreinstellen();
    Lieferant_ = sicht_.Lieferant();
}

bool Frm_DNAktualisierung::folgen() {
    return sicht_.Lieferant() == Lieferant_ && Mengenrahmen::folgen();
}

void Frm_DNAktualisierung::ausfuehren() {
    Datanormabgleich umfang{.Rabattgruppen = chk_DNRGR->isChecked(), .Kurztext = chk_DNKurztext->isChecked()};
    if (!alle())
        umfang.Artikel_ids = Gewaehlte();
    Lb_kalkulation1->show();
    const auto ende = qScopeGuard([this] { Lb_kalkulation1->hide(); });
    repaintNow();
    const auto bisher = Teurer_als_getippt(Lieferant_, umfang.Artikel_ids);
    const Abgleichergebnis ergebnis = Aktualisieren_Datanorm(Lieferant_, umfang);
    QStringList meldungen = {ergebnis.Meldung()}, teurere;
    for (const auto& [nummer, preis] : Teurer_als_getippt(Lieferant_, umfang.Artikel_ids).asKeyValueRange())
        if (preis > bisher.value(nummer)) // else he has agreed on a lower one
            teurere << nummer;
    if (!teurere.isEmpty())
        meldungen << "Teurer geworden, aber mit getipptem EK/ME: " + Die_ersten(teurere)
                         + ". Prüfen Sie ihn unter „Preise“.";
    if (const QStringList rabatte = alle() ? Kleinere_Rabatte(Lieferant_) : QStringList(); !rabatte.isEmpty())
        meldungen << "In seiner Datenbank steht weniger Rabatt, als Sie rechnen: " + Die_ersten(rabatte)
                         + ". Gilt das auch für Sie, ändern Sie ihn unter „Rab.-Gr.“.";
    if (Chk_DNNachberechnung->isChecked())
        meldungen << Berechnen_Preise() << Unter_Einkaufspreis();
    else if (ergebnis.aktualisiert > 0)
        meldungen << "Neue Preise gelten, sobald Sie „Berechn.“ ausführen.";
    Q_EMIT fertig();
    sicht_.Liste_neu_laden();
    Hinweise_zeigen(meldungen);
}
