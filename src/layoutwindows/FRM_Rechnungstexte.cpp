#include "layoutwindows/FRM_Rechnungstexte.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"
#include "platform/text/Numbers.h"
#include "shell/Einstellungen.h"
#include "shell/SQL_Text.h"

FRM_Rechnungstexte::FRM_Rechnungstexte()
    : Window("FRM_Rechnungstexte"), mit_Datenbank_(!oDatenbank->Name.isEmpty()) {
    aufbauen();
    Laden();
    for (const Maske& maske : Masken)
        if (maske.Box) {
            on(maske.Box, &TextBox::changed, this, &FRM_Rechnungstexte::Vorschau_zeigen);
            on(maske.Nummer, &TextBox::changed, this, &FRM_Rechnungstexte::Vorschau_zeigen);
        }
    Vorschau_zeigen();
    centre();
}

void FRM_Rechnungstexte::Laden() {
    for (auto text = Textdateien.cbegin(); text != Textdateien.cend(); ++text)
        text.value()->setText(einstellungen.Textdateien.value(text.key()));
    for (Maske& maske : Masken) {
        maske.Vorschau.setDatum(text::now());
        if (maske.Box)
            maske.Box->setText(maske.Vorschau.Formatstring());
    }
    if (!mit_Datenbank_)
        return;
    const Datenbankzugang zugang;
    Recordset nummern(oDatenbank->cn, "Select * from Nummern");
    if (!nummern.next())
        return;
    for (Nummernkreis& kreis : Kreise) {
        kreis.geladen = int(nummern[kreis.Spalte].wholeOr(1));
        kreis.Box->setNumber(kreis.geladen);
    }
}

void FRM_Rechnungstexte::Vorschau_zeigen() {
    for (Maske& maske : Masken) {
        if (!maske.Box)
            continue;
        maske.Vorschau.setFormatstring(maske.Box->text());
        const double nummer = text::numberOrZero(maske.Nummer->text());
        if (nummer >= 0 && nummer <= std::numeric_limits<int>::max())
            maske.Vorschau.setValue(int(nummer));
        maske.Anzeige->setText(maske.Vorschau.FormatedNumber());
    }
}

void FRM_Rechnungstexte::Datei_waehlen(TextBox* box) {
    const QString bisher = box->text();
    const bool vorhanden = bisher.contains(u'\\') && files::fileExists(bisher);
    const QString datei = Dialogs::current().openFile(
        {.title = "Auswahl " + box->toolTip(),
         .folder = vorhanden ? files::folderOf(bisher) : einstellungen.Pfad_Druckvorlagen,
         .filter = "RTF-Files (*.rtf)"});
    if (!datei.isEmpty())
        box->setText(datei);
}

/// Without a place for the number all documents of a month would have the same.
void FRM_Rechnungstexte::Masken_pruefen(Seite seite) const {
    for (const Maske& maske : Masken) {
        const QString text = maske.Box && maske.seite == seite ? maske.Box->text() : QString();
        if (text.isEmpty() || text.contains(u'0'))
            continue;
        backTo(maske.Box);
        throw Error("In der Maske „" + text
                    + "“ fehlt der Platz für die Nummer.\nBitte mindestens eine 0 "
                      "eingeben, z.B. jjmm-00000. Es wurde nichts übernommen.");
    }
}

bool FRM_Rechnungstexte::geaendert() const {
    for (auto text = Textdateien.cbegin(); text != Textdateien.cend(); ++text)
        if (text.value()->text() != einstellungen.Textdateien.value(text.key()))
            return true;
    return std::ranges::any_of(Kreise,
                               [](const Nummernkreis& kreis) {
                                   return text::toWhole32(kreis.Box->number()) != kreis.geladen;
                               })
           || std::ranges::any_of(Masken, &Maske::geaendert);
}

Window::Closing FRM_Rechnungstexte::mayClose() {
    const auto speichern = [this] {
        for (const Seite seite : {Rechnungen, Mahnungen, Vorgaenge})
            Uebernehmen(seite);
        return true;
    };
    return !geaendert()
                   || askToSave("Die Nummern und Texte wurden noch nicht gespeichert!\r"
                                "Sollen die Änderungen übernommen werden ?",
                                speichern)
               ? Closing::Close
               : Closing::Stay;
}

void FRM_Rechnungstexte::Uebernehmen(Seite seite) {
    Masken_pruefen(seite);
    QStringList fehlende;
    for (auto text = Textdateien.cbegin(); text != Textdateien.cend(); ++text) {
        QString& bisher = einstellungen.Textdateien[text.key()];
        if (bisher == text.value()->text())
            continue;
        INI_Schreiben("Rechnung", text.key(), text.value()->text());
        bisher = text.value()->text();
        if (!bisher.isEmpty() && !files::fileExists(Textdatei(text.key())))
            fehlende << "„" + bisher + "“";
    }
    if (!fehlende.isEmpty())
        say((fehlende.size() == 1 ? "Diese Textdatei gibt es nicht: " : "Diese Textdateien gibt es nicht: ")
            + fehlende.join(", ")
            + "\rHier steht der Name der Datei. Den Text selbst schreiben und speichern Sie unter „Vorgänge“ "
              "mit „Texte“.");
    if (!mit_Datenbank_)
        return;

    const Datenbankzugang zugang;
    for (Nummernkreis& kreis : Kreise)
        Nummer_speichern(kreis);
    const bool umbenannt =
        seite == Rechnungen && Masken[2].geaendert() && SQL_Anzahl(oDatenbank->cn, "Rechnung") > 0;
    QStringList werte; // the other masks may be a colleague's by now
    for (const Maske& maske : Masken)
        if (maske.seite == seite && maske.geaendert())
            werte << QString(maske.Spalte) + u'=' + SQL_Text(maske.Vorschau.Formatstring());
    if (!werte.isEmpty())
        oDatenbank->cn.execute("Update Nummern set " + werte.join(u',') + " where Nummernkreis=1");
    for (Maske& maske : Masken)
        if (maske.seite == seite)
            maske.Format.setFormatstring(maske.Vorschau.Formatstring());
    if (umbenannt)
        say("Auch frühere Rechnungen werden künftig so gedruckt.");
}

/// Only to where the next thousand numbers are free.
void FRM_Rechnungstexte::Nummer_speichern(Nummernkreis& kreis) {
    const int nummer = text::toWhole32(kreis.Box->number());
    if (nummer == kreis.geladen)
        return;
    const qint64 erste = qint64(nummer) + 1, letzte = qint64(nummer) + 1000;
    const bool negativ = nummer < 0;
    const int jahr = text::now().date().year();
    const bool Jahr_in_Maske = std::ranges::any_of(Masken, [&](const Maske& maske) {
        return maske.Nummer == kreis.Box && maske.Box->text().contains(u'j');
    });
    if (negativ
        || SQL_Anzahl(oDatenbank->cn, kreis.Tabelle,
                      "Nummer>=" + SQL_Zahl(erste) + " and Nummer<=" + SQL_Zahl(letzte))
               > 0) {
        if (!negativ)
            say(kreis.Meldung + text::fromNumberWithSign(erste) + " bis " + text::fromNumberWithSign(letzte)
                + "\rDie Änderung wurde nicht ausgeführt!"
                + (Jahr_in_Maske || nummer / 1000 == jahr
                       ? QString()
                       : "\r\rUm in einem neuen Jahr von vorn zu zählen, stellen Sie das "
                         "Jahr voran: "
                             + QString::number(jahr) + "000"));
        kreis.Box->setNumber(kreis.geladen);
        return;
    }
    oDatenbank->cn.execute(QString("Update Nummern set ") + kreis.Spalte + "=" + SQL_Zahl(nummer)
                           + " where Nummernkreis=1");
    kreis.geladen = nummer;
}
