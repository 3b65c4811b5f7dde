#include "printwindow/Ausgabe_Planung.h"

#include "database/Lesen.h"
#include "database/cl_Datenbank.h"
#include "parts/Planungslisten.h"
#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "printengine/Kopfblock.h"
#include "printengine/Planungstabelle.h"
#include "printwindow/Druckabfragen.h"
#include "printwindow/PDF_Name.h"
#include "shell/Dateien.h"
#include "shell/SQL_Text.h"

namespace {

/// A list of one order.
class Ausgabe {
public:
    Ausgabe(cl_PrintV& druck, const Planungsauftrag& auftrag, const cFeldliste& felder);
    void drucken();

private:
    bool ist(Planungsliste liste) const { return auftrag_.Liste == liste; }
    bool Lieferung() const { return ist(Planungsliste::Lieferschein) || ist(Planungsliste::Packliste); }
    QString Lieferbezug() const;
    bool geliefert() const;
    QString Packtitel() const;

    void Kopf() const;
    void Titel() const;
    void Titel(const QString& text, const QFont& font) const;
    QList<Packliste> Positionen(double Bottomspace);
    QString Schlusstext() const;
    double Schlusshoehe(const QString& text) const;
    void Schlusstext_drucken(const QString& text) const;
    void Packliste_drucken(const Packliste& gruppe);

    cl_PrintV& druck_;
    const Planungsauftrag auftrag_;
    const cFeldliste& felder_;
    Dokumentlayout_Werte layout_ = Laden_Dokumentlayout("Planung");
    Recordset kopf_, Lieferant_, positionen_;
};

Ausgabe::Ausgabe(cl_PrintV& druck, const Planungsauftrag& auftrag, const cFeldliste& felder)
    : druck_(druck), auftrag_(auftrag), felder_(felder) {
    kopf_ = Kopf_lesen(Beleg::Planung, auftrag_.ids[0], Lieferung() ? Lieferbezug() : QString());
    if (!ist(Planungsliste::Bestellung))
        return;
    layout_.LAdresse = 0;
    Lieferant_.open(oDatenbank->cn, "Select " + oDatenbank->subst_Null("L.Anschrift1", "L.Firma")
                                        + " as Anschrift1,L.Firma,L.Anschrift2,L.Anschrift3,L.Strasse,L.LKZ,"
                                          "L.PLZ,L.Ort from ast_Lieferant as L where L.Lieferant="
                                        + SQL_Zahl(auftrag_.SubID));
    if (!Lieferant_.next())
        Lieferant_.close();
}

/// Number and date of the delivery, for the data box. What is outstanding has none yet.
QString Ausgabe::Lieferbezug() const {
    if (auftrag_.SubID == 0)
        return "Null as Datum_Lieferung,Null as vor_Datum,Null as VNummer,'ausstehend' as Bestellangabe,";
    const auto datum = [this](const QString& term, const char* name) {
        return "(Select " + term + " from STL_L_A as LA where LA.Vorgang_id=V.Vorgang_id and LA.Liefer_id="
               + SQL_Zahl(auftrag_.SubID) + ") as " + name + ',';
    };
    return datum("max(LA.Datum_Lieferung)", "Datum_Lieferung")
           + datum(oDatenbank->subst_Null("max(LA.Datum_Lieferung)", "max(LA.Datum_Stand)"), "vor_Datum")
           + SQL_Zahl(auftrag_.SubID) + " as VNummer,";
}

/// What has left the house was delivered, the rest is taken from the store.
bool Ausgabe::geliefert() const {
    return !kopf_["Datum_Lieferung"].isNull();
}

QString Ausgabe::Packtitel() const {
    return geliefert() ? "Packliste - Lieferung" : "Packliste - Lager";
}

void Ausgabe::Kopf() const {
    const Recordset& anschrift = ist(Planungsliste::Bestellung) ? Lieferant_ : kopf_;
    Kopfblock_drucken(druck_, layout_, kopf_, Beleg::Planung, int(auftrag_.Liste), anschrift);
}

void Ausgabe::Titel(const QString& text, const QFont& font) const {
    const PrintSettings vorher = druck_.settings;
    druck_.Einzug(layout_.Einzug[0], layout_.Einzug[3]);
    druck_.settings.setFont(font);
    druck_.text(text);
    druck_.settings = vorher;
}

void Ausgabe::Titel() const {
    const QFont gross("Arial", 14, QFont::Bold), normal("Arial", 12, QFont::Bold);
    switch (auftrag_.Liste) {
    case Planungsliste::Artikelliste:
        return Titel("Artikelliste", normal);
    case Planungsliste::Stueckliste:
        return Titel("Stückliste", normal);
    case Planungsliste::Lieferschein:
        return Titel("Lieferschein", normal);
    case Planungsliste::Packliste:
        return Titel(Packtitel(), normal);
    case Planungsliste::Bestellung:
        Titel("Bestellangaben " + (Lieferant_.isOpen() ? Lieferant_["Firma"].text() : "- Sonstige"), gross);
        druck_.y += 200;
        return Titel("Kommission: " + kopf_["Suchname"].text(), normal);
    }
}

QList<Packliste> Ausgabe::Positionen(double Bottomspace) {
    druck_.y += layout_.Abstand[2];
    druck_.Einzug(layout_.Einzug[1], layout_.Einzug[4]);
    positionen_.open(oDatenbank->cn, felder_.SQL(Planungsabfrage(auftrag_)));
    QList<Packliste> packlisten;
    if (ist(Planungsliste::Stueckliste) || ist(Planungsliste::Lieferschein))
        packlisten = PLTabellendruck(druck_, layout_, felder_, positionen_, Bottomspace);
    else
        ALTabellendruck(druck_, layout_, felder_, positionen_, Bottomspace);
    druck_.Einzug(0, 0);
    return packlisten;
}

/// The office may have one for what leaves the house.
QString Ausgabe::Schlusstext() const {
    if (!Lieferung())
        return {};
    const QString name = ist(Planungsliste::Lieferschein) ? "Lieferschein.rtf"
                         : geliefert()                    ? "Packliste_Lieferung.rtf"
                                                          : "Packliste_Lager.rtf";
    const QString datei = files::join(files::join(einstellungen.Pfad_Preisliste, "Abbildungen"), name);
    return files::fileExists(datei) ? File_Lesen(datei).value_or(QString()) : QString();
}

double Ausgabe::Schlusshoehe(const QString& text) const {
    return text.isEmpty() ? 0 : layout_.Abstand[3] + druck_.measure(RichText::fromRtf(text)).height();
}

/// A receipt to sign stays in one piece.
void Ausgabe::Schlusstext_drucken(const QString& text) const {
    if (text.isEmpty())
        return;
    if (druck_.y + Schlusshoehe(text) > druck_.pageHeight() - druck_.settings.marginBottom)
        druck_.newPage();
    druck_.y += layout_.Abstand[3];
    druck_.Fliesstext(text, layout_.Einzug[2], layout_.Einzug[5]);
}

void Ausgabe::Packliste_drucken(const Packliste& gruppe) {
    druck_.newPage();
    Kopf();
    Titel(Packtitel() + " (" + gruppe.Gruppe + ")", layout_.NFFont[0]);
    druck_.y += layout_.Abstand[2];
    druck_.Einzug(layout_.Einzug[1], layout_.Einzug[4]);
    ALTabellendruck(druck_, layout_, felder_, positionen_, gruppe.Artikel);
    druck_.Einzug(0, 0);
}

void Ausgabe::drucken() {
    Kopf();
    Titel();
    const QString schlusstext = Schlusstext();
    const QList<Packliste> packlisten = Positionen(Schlusshoehe(schlusstext));
    Schlusstext_drucken(schlusstext);
    for (const Packliste& gruppe : packlisten)
        if (!gruppe.Artikel.isEmpty())
            Packliste_drucken(gruppe);
}

} // namespace

void Ausgabe_Planung(cl_PrintV& druck, const Planungsauftrag& auftrag, const cFeldliste& felder) {
    druck.NeuerAuftrag(PDF_Name(auftrag));
    for (qsizetype i = 0; i < auftrag.ids.size(); ++i) {
        Planungsauftrag einer = auftrag;
        einer.ids = {auftrag.ids[i]};
        Ausgabe ausgabe(druck, einer, felder);
        if (i > 0)
            druck.neues_Dokument();
        ausgabe.drucken();
    }
    druck.end();
}
