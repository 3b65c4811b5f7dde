#include "printwindow/Ausgabe_Vorgang.h"

#include "database/Belegkopf.h"
#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "printengine/Kopfblock.h"
#include "printengine/RSSummen.h"
#include "printengine/RSTabellendruck.h"
#include "printwindow/Druckabfragen.h"
#include "printwindow/PDF_Name.h"
#include "shell/Dateien.h"
#include "shell/Dokumentart.h"
#include "shell/SQL_Text.h"

#include <QCoreApplication>

namespace {

/// The texts of a document in the table "Anschreiben" or "Vorgangstext".
Recordset Texte_lesen(const QString& tabelle, Beleg Druckform, qint64 id) {
    return {oDatenbank->cn, "Select * from " + tabelle + " where Id=" + SQL_Zahl(id)
                                + " and Bezeichnung=" + SQL_Text(Dokumentart::von(Druckform).Name)};
}

/// Why an invoice has no tax. An office without this text gets the one that comes with the program, to
/// change as it likes.
QString Steuerschuldtext() {
    const QString datei = files::join(einstellungen.Pfad_Druckvorlagen, "ohneUmst.rtf");
    if (!files::fileExists(datei)) {
        const QString vorlage = QCoreApplication::applicationDirPath() + "/ohneUmst.rtf";
        if (!files::fileExists(vorlage))
            return {};
        try {
            files::copy(vorlage, datei);
        } catch (const Error&) {
            return File_Lesen(vorlage).value_or(QString());
        }
    }
    return File_Lesen(datei).value_or(QString());
}

bool storniert(const Recordset& kopf) {
    return !Feldwert(kopf, "Datum_Storno").isNull();
}

class Ausgabe {
public:
    Ausgabe(cl_PrintV& druck, const Druckauftrag& auftrag, const cFeldliste& felder)
        : druck_(druck), auftrag_(auftrag), felder_(felder),
          layout_(Laden_Dokumentlayout(Dokumentart::von(auftrag.Druckform).Name)) {}

    /// False when nobody has written one and the document itself follows.
    bool Anschreiben(const Recordset& kopf, qint64 id) const;
    void Dokument(const Recordset& kopf, qint64 id) const;

private:
    void Kopf(const Recordset& kopf, qint64 id, int Variante) const;
    void Positionen_und_Summen(const Recordset& kopf, qint64 id, double Schluss) const;
    double Schluss(const QString& nachsatz) const;
    void Text(const QString& text, int einzug) const {
        druck_.Fliesstext(text, layout_.Einzug[size_t(einzug)], layout_.Einzug[size_t(einzug) + 3]);
    }

    cl_PrintV& druck_;
    const Druckauftrag& auftrag_;
    const cFeldliste& felder_;
    const Dokumentlayout_Werte layout_;
};

/// A commission statement's letter has an address of its own. With LAdresse the statement is the employee's
/// to the company.
void Ausgabe::Kopf(const Recordset& kopf, qint64 id, int Variante) const {
    const bool brief = Variante == 0;
    if (auftrag_.Druckform != Beleg::Provision || (!brief && !layout_.LAdresse))
        return Kopfblock_drucken(druck_, layout_, kopf, auftrag_.Druckform, Variante);
    const QString absender = kopf["Anschrift1"].text().left(50) + "," + kopf["Strasse"].text().left(50) + ","
                             + kopf["PLZ"].text() + " " + kopf["Ort"].text().left(50);
    Recordset anschrift(oDatenbank->cn,
                        brief
                            ? "Select ADR.* from Provision as V inner join Adressen as ADR on "
                              "ADR.Adressen_id=V.Adressen_id where V.Provision_id="
                                  + SQL_Zahl(id)
                            : "Select " + SQL_Text(absender) + " as Absender,ADR.* from Firmendaten as ADR");
    if (!anschrift.next())
        anschrift.close();
    Kopfblock_drucken(druck_, layout_, kopf, auftrag_.Druckform, Variante, anschrift);
}

bool Ausgabe::Anschreiben(const Recordset& kopf, qint64 id) const {
    Recordset brief = Texte_lesen("Anschreiben", auftrag_.Druckform, id);
    const QString text = brief.next() ? brief["anschreiben"].text() : QString();
    if (auftrag_.Variante != 0 && RichText::fromRtf(text).plainText().trimmed().isEmpty())
        return false;
    Kopf(kopf, id, 0);
    Text(text, 1);
    return true;
}

void Ausgabe::Dokument(const Recordset& kopf, qint64 id) const {
    Kopf(kopf, id, auftrag_.Variante);
    Recordset texte = Texte_lesen("Vorgangstext", auftrag_.Druckform, id);
    QString nachsatz;
    if (texte.next()) {
        Text(texte["Vorsatztext"].text(), 0);
        if (!storniert(kopf)) // it asks for the money
            nachsatz = texte["Nachsatztext"].text();
    }
    druck_.y += layout_.Abstand[2];

    Positionen_und_Summen(kopf, id, Schluss(nachsatz));

    druck_.y += layout_.Abstand[3];
    if (Feldwert(kopf, "Steuerschuld").wholeOr(0) != 0) {
        Text(Steuerschuldtext(), 2);
        druck_.y += layout_.Abstand[3];
    }
    Text(nachsatz, 2);
}

/// What a closing of a line or two needs below the sums, so that it does not stand alone on a last page.
double Ausgabe::Schluss(const QString& nachsatz) const {
    constexpr double kurz = 1000;
    const RichText text = RichText::fromRtf(nachsatz);
    const double hoehe = layout_.Abstand[3] + druck_.measure(text).height();
    return text.plainText().trimmed().isEmpty() || hoehe > kurz ? 0 : hoehe;
}

void Ausgabe::Positionen_und_Summen(const Recordset& kopf, qint64 id, double Schluss) const {
    const Beleg Druckform = auftrag_.Druckform;
    const bool beleg = Druckform != Beleg::Angebot && Druckform != Beleg::Auftrag;
    const Positionsdruck typ = Druckform == Beleg::Mahnung        ? Positionsdruck::Mahnung
                               : !beleg && auftrag_.Variante == 2 ? Positionsdruck::Ausfuehrlich
                                                                  : Positionsdruck::Einfach;
    druck_.Einzug(layout_.Einzug[1], layout_.Einzug[4]);
    Recordset positionen = Positionen_lesen(Druckform, id, felder_);
    cFeldliste felder = felder_;
    if (storniert(kopf)) // the sums are taken back, too
        for (const char* zurueck : {"Menge", "Preis3"})
            felder[zurueck].Faktor *= -1;
    if (beleg || auftrag_.mitSummen) {
        const Summenblock summen = RSSummen(Druckform, id, auftrag_.Variante);
        RSTabellendruck(druck_, layout_, felder, positionen, typ, summen.Hoehe(druck_, layout_) + Schluss);
        summen.drucken(druck_, layout_);
    } else {
        RSTabellendruck(druck_, layout_, felder, positionen, typ, Schluss);
    }
    druck_.Einzug(0, 0);
}

} // namespace

QList<int> Ausgabe_Vorgang(cl_PrintV& druck, const Druckauftrag& auftrag, const cFeldliste& felder) {
    const Ausgabe ausgabe(druck, auftrag, felder);
    QList<int> anfaenge;
    druck.NeuerAuftrag(PDF_Name(auftrag));
    for (qsizetype i = 0; i < auftrag.ids.size(); ++i) {
        const qint64 id = auftrag.ids[i];
        const Recordset kopf = Kopf_lesen(auftrag.Druckform, id);
        if (i > 0)
            druck.neues_Dokument();
        anfaenge << druck.pageCount();
        Beleg_lesen(Dokumentart::von(auftrag.Druckform).Name, kopf["Vorgangsnummer"], [&] {
            if (auftrag.mitAnschreiben && ausgabe.Anschreiben(kopf, id) && auftrag.Variante != 0)
                druck.neues_Dokument();
            if (auftrag.Variante != 0)
                ausgabe.Dokument(kopf, id);
        });
    }
    druck.end();
    return anfaenge;
}
