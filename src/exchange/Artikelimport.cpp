#include "exchange/Artikelimport.h"

#include "articles/Artikelnummer.h"
#include "articles/Artikelpreise.h"
#include "articleupkeep/Lieferantensatz.h"
#include "database/Lesen.h"
#include "database/Schema.h"
#include "database/Schreiben.h"
#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "shell/Betrag.h"
#include "shell/SQL_Text.h"

#include <QUuid>

qint64 Artikel_id_von(const QString& matchcode) {
    if (matchcode.isEmpty())
        return 0;
    Recordset artikel(oDatenbank->cn, "Select Artikel_id from Artikel where Matchcode=" + SQL_Text(matchcode)
                                          + " order by Artikel_id");
    return artikel.next() ? artikel[0].whole() : 0;
}

static QString SQL_Datum(const QDateTime& datum) {
    return oDatenbank->inSQL_Datetime(datum, {}, datum.time() == QTime(0, 0));
}

QString SQL_Stand(const QString& stand) {
    return SQL_Datum(text::toDate(stand).value_or(text::now()));
}

QString GUID_aus(const QString& text) {
    const QUuid guid = QUuid::fromString(text.trimmed());
    return guid.isNull() ? QString() : guid.toString().toUpper();
}

/// Articles of a level that this office lacks would be found nowhere: it gets the level, too.
static int Stufe_anlegen(const QString& kathegorie) {
    Connection& cn = oDatenbank->cn;
    const int stufe = int(
        Recordset(cn, "Select max(Stufe) as hoechste from ast_stufe where Stufe<100").value(0, 0).wholeOr(0));
    cn.execute("Insert into ast_stufe (Stufe,Bezeichnung) values (" + SQL_Zahl(stufe + 1) + ","
               + SQL_Text(kathegorie) + ")");
    return stufe + 1;
}

int Artikelimport::Stufe(const QString& kathegorie) {
    const auto bekannte = stufen_.constFind(kathegorie);
    if (bekannte != stufen_.cend())
        return *bekannte;
    int stufe = Stufe_von_Bezeichnung(kathegorie);
    if (stufe == 0 && !kathegorie.isEmpty())
        stufe = Stufe_anlegen(kathegorie);
    return *stufen_.insert(kathegorie, stufe);
}

namespace {

/// Adds a number that the record may hold; false when it holds something else.
bool Zahl(Satzwerte& werte, const XMLSatz& satz, QStringView element, const QString& spalte,
          const QString& tabelle = "Artikel") {
    const QString text = satz.Wert(element);
    if (text.isEmpty())
        return true;
    const std::optional<double> zahl = XML_Zahl(text, Zahlenbereich(tabelle, spalte));
    if (zahl) // some offices' prices have fractions of a cent
        werte << std::pair(
            spalte, SQL_Zahl(Schemaspalte(tabelle, spalte).Geld ? double(Artikelpreis(*zahl)) : *zahl));
    return zahl.has_value();
}

/// From what the prices of a new article are reckoned. Only a supplier's has its list price calculated at
/// once, when the file does not tell it.
bool Kalkulation(Satzwerte& werte, const XMLSatz& satz, int lieferant) {
    const bool mit_Liste =
        std::any_of(werte.begin(), werte.end(), [](const auto& wert) { return wert.first == "VK_Liste"; });
    werte << std::pair("VK_Faktor", SQL_Zahl(VK_Faktor_von(lieferant)))
          << std::pair("Aktualisierung_VK", lieferant > 0 && !mit_Liste ? "1" : "0");
    if (satz.Wert(u"EK_Berechnung").isEmpty())
        werte << std::pair("Aktualisierung_EK", "1");
    return Zahl(werte, satz, u"EK_Berechnung", "Aktualisierung_EK");
}

/// Other programs group them.
QList<const XMLSatz*> Positionen(const XMLSatz& gruppe) {
    QList<const XMLSatz*> gefunden;
    for (const XMLSatz& teil : gruppe.Teile)
        if (teil.Name == u"Position")
            gefunden << &teil;
        else
            gefunden << Positionen(teil);
    return gefunden;
}

} // namespace

void Artikelimport::Import_Artikel(const XMLSatz& satz) {
    const QString kathegorie = satz.Attribut("Kathegorie");
    const bool vom_Lieferanten = text::same(kathegorie, u"Artikel");
    const QString dort = satz.Wert(u"LeistNr"),
                  nummer = vom_Lieferanten ? lieferanten_.Artikelnummer(dort, satz.Wert(u"Lieferant")) : dort;
    if (QString& erste = nummern_[text::fold(dort)]; erste.isEmpty())
        erste = nummer;
    const bool verknuepft = vom_Lieferanten && nummer.size() >= 4 && nummer[nummer.size() - 4] == u'_';

    const QString menge = satz.Wert(u"Menge");
    const std::optional<double> anzahl =
        menge.isEmpty() ? 1 : XML_Zahl(menge, Zahlenbereich("Artikel", "Menge"));
    // Files of other programs call the price "Preis".
    const QStringView preis = satz.Teil(u"Listenpreis") ? u"Listenpreis" : u"Preis";
    Satzwerte werte = {
        {"Datum_Stand", SQL_Stand(satz.Wert(u"Stand"))},
        {"Stufe", SQL_Zahl(Stufe(kathegorie))},
        {"Fremd_artikel", "1"},
        {"Kurztext", SQL_Text(satz.Wert(u"Kurztext"))},
        {"Produkttyp", SQL_Text(satz.Wert(u"Bezeichnung1"))},
        {"Produktart", SQL_Text(satz.Wert(u"Bezeichnung2"))},
        {"Produktzusatz", SQL_Text(satz.Wert(u"Bezeichnung3"))},
        {"Hersteller_id", SQL_Zahl(hersteller_)},
        {"Menge", SQL_Zahl(anzahl.value_or(0))},
        {"Einheit", SQL_Text(satz.Wert(u"ME"))},
    };
    // Files do not always tell these of purchased articles.
    for (const QString spalte : {"LSGruppe", "Rabatt"})
        if (!vom_Lieferanten || satz.Teil(spalte))
            werte << std::pair(spalte, SQL_Text(satz.Wert(spalte)));
    if (const QString guid = GUID_aus(satz.Wert(u"GUID")); !guid.isEmpty())
        werte << std::pair("UniKey", SQL_Text(guid));
    const XMLSatz* preisteil = satz.Teil(preis);
    bool gueltig = !nummer.isEmpty() && anzahl
                   && (!preisteil || !preisteil->Teile.isEmpty() || Zahl(werte, satz, preis, "VK_Liste"));
    const qint64 vorhandener = Artikel_id_von(nummer);
    if (vorhandener == 0)
        gueltig = gueltig && Kalkulation(werte, satz, verknuepft ? Lieferant_in(nummer) : 0);
    if (!gueltig || !(verknuepft || Zahl(werte, satz, u"EK", "EK_Manuell"))) {
        auslassen(nummer.isEmpty() ? dort : nummer);
        return;
    }

    const QString id = SQL_Zahl(Satz_schreiben(oDatenbank->cn, "Artikel", "Artikel_id", vorhandener,
                                               werte << std::pair("Matchcode", SQL_Text(nummer))));
    if (verknuepft)
        Lieferant(satz, id, nummer);
    if (const XMLSatz* bausteine = satz.Teil(u"Angebotsbausteine"))
        Texte(*bausteine, id);
}

/// A group that the office knows keeps its own discount. False when the factor is no share of the price.
bool Artikelimport::Rabattgruppe_sicherstellen(const QString& RGR, int lieferant, const QString& faktor) {
    Connection& cn = oDatenbank->cn;
    const QString gruppe = SQL_Text(RGR), liefer = SQL_Zahl(lieferant);
    if (faktor.isEmpty() || SQL_Anzahl(cn, "AST_Rabattgruppe", "RGR=" + gruppe + " and Liefer=" + liefer) > 0)
        return true;
    const std::optional<double> rest = XML_Zahl(faktor, Zahlenbereich("AST_Rabattgruppe", "Prozent"));
    if (!rest)
        return false;
    Satz_schreiben(cn, "AST_Rabattgruppe", {}, 0,
                   {{"RGR", gruppe}, {"Liefer", liefer}, {"Prozent", SQL_Zahl(1 - *rest)}});
    // Lists without discounts may have named it before.
    erstmals_rabattiert_ << Ids_lesen(cn, "Select Datanorm_id from ast_Datanorm where RGR=" + gruppe
                                              + " and Lieferant=" + liefer);
    return true;
}

void Artikelimport::Listenpreise_beibehalten() {
    Connection& cn = oDatenbank->cn;
    for (const QString& ids : SQL_Listen(erstmals_rabattiert_)) {
        // A factor made from the discount alone would miss it by cents: what an article costs is rounded.
        Recordset artikel(cn, "Select Artikel.Artikel_id,DN.EK," + EK_beim_Lieferanten()
                                  + " as kostet,1-RG.Prozent from (Artikel inner join ast_Datanorm as DN on "
                                    "DN.Artikel_id=Artikel.Artikel_id) inner join AST_Rabattgruppe as RG on "
                                    "(RG.Liefer=DN.Lieferant and RG.RGR=DN.RGR) where DN.Datanorm_id in ("
                                  + ids + ") and not " + falscher_Rabatt
                                  + " and Artikel.Aktualisierung_EK=1");
        while (artikel.next()) {
            const double kostet = artikel[2].numberOr(0);
            const double faktor = kostet > 0 ? artikel[1].number() / kostet : 1 / artikel[3].number();
            cn.execute("Update Artikel set VK_Faktor=" + SQL_Zahl(faktor) + " where "
                       + oDatenbank->subst_Null("VK_Faktor", "1")
                       + "=1 and Artikel_id=" + SQL_Zahl(artikel[0]));
        }
    }
}

/// The list has it, all the same: it must not count as given up.
void Artikelimport::auslassen(const QString& nummer) {
    Ausgelassene << nummer;
    oDatenbank->cn.execute("Update Artikel set Hersteller_id=" + SQL_Zahl(hersteller_)
                           + " where Hersteller_id=" + SQL_Zahl(-hersteller_)
                           + " and Matchcode=" + SQL_Text(nummer));
}

void Artikelimport::Lieferant(const XMLSatz& satz, const QString& id, const QString& nummer) {
    const int lieferant = Lieferant_in(nummer);
    Satzwerte werte = {
        {"Artikel_id", id}, {"Lieferant", SQL_Zahl(lieferant)}, {"KBN", SQL_Text(satz.Wert(u"BestNr"))}};
    if (const auto stand = text::toDate(satz.Wert(u"Stand")))
        werte << std::pair("Datum_Update", SQL_Datum(*stand));
    Recordset link(oDatenbank->cn,
                   "Select Datanorm_id,Lieferant,RGR from ast_Datanorm where Artikel_id=" + id);
    const bool bekannt = link.next();
    if (bekannt && link[1].wholeOr(0) != lieferant)
        return; // it is bought elsewhere here
    const QString bisherige_Gruppe = bekannt ? link[2].text() : QString();
    const QString gruppe = satz.Wert(u"Rabattgruppe"), faktor = satz.Wert(u"Rabattfaktor");
    // A net price would be lowered once more by the group of a link that has one.
    const bool netto = gruppe.isEmpty() && !faktor.isEmpty();
    bool gueltig = (netto && !bisherige_Gruppe.isEmpty()) || Zahl(werte, satz, u"EK", "EK", "ast_Datanorm");
    const bool erste_Gruppe = bisherige_Gruppe.isEmpty() && !gruppe.isEmpty();
    if (erste_Gruppe)
        werte << std::pair("RGR", SQL_Text(gruppe));
    const qint64 vorhanden =
        Satz_schreiben(oDatenbank->cn, "ast_Datanorm", "Datanorm_id", bekannt ? link[0].whole() : 0, werte);
    if (erste_Gruppe || (!gruppe.isEmpty() && text::same(gruppe, bisherige_Gruppe)))
        gueltig &= Rabattgruppe_sicherstellen(gruppe, lieferant, faktor);
    if (erste_Gruppe)
        erstmals_rabattiert_ << vorhanden;
    if (!gueltig)
        Ausgelassene << nummer;
}

void Artikelimport::Texte(const XMLSatz& bausteine, const QString& id) {
    oDatenbank->cn.execute("Delete from adp_S_Itemtext where Struktur_ID=0 and Item_ID=" + id);
    for (const XMLSatz& baustein : bausteine.Teile) {
        if (baustein.Name != u"Baustein")
            continue;
        const QString typ = baustein.Attribut("Bausteintyp"), datei = baustein.Wert(u"Datasource");
        if (text::same(typ, u"Abbildung"))
            Bilder << datei;
        Satz_schreiben(oDatenbank->cn, "adp_S_Itemtext", {}, 0,
                       {{"Struktur_ID", "0"},
                        {"Item_ID", id},
                        {"nn", "0"},
                        {"Nametext", SQL_Text(typ)},
                        {"Datasource", SQL_Text(datei)},
                        {"[Memo]", SQL_Text(baustein.Wert(u"Shortrtf"))}});
    }
}

void Artikelimport::Import_Positionen(const XMLSatz& satz) {
    const XMLSatz* positionen = satz.Teil(u"Positionen");
    const QString nummer = satz.Wert(satz.Teil(u"LeistNr") ? u"LeistNr" : u"ArtNr");
    const qint64 id = positionen ? Artikel_id_von(nummer) : 0;
    if (id == 0)
        return;
    oDatenbank->cn.execute("Delete from Ast_A_A where Artikel_id=" + SQL_Zahl(id));
    QSet<QString> vergeben{text::fold(nummer)};
    int nn = 0;
    for (const XMLSatz* position : Positionen(*positionen)) {
        ++nn;
        QMap<QString, QString> werte = {{"ANZAHL", "0"}, {"BERECHNUNG", "1"}};
        for (const XMLSatz& wert : position->Teile)
            werte[text::upper(wert.Name)] = wert.Text;
        const QString teil = werte["ARTNR"];
        if (vergeben.contains(text::fold(teil)))
            continue;
        vergeben << text::fold(teil);
        const std::optional<double> anzahl = XML_Zahl(werte["ANZAHL"], Zahlenbereich("Ast_A_A", "Menge"));
        const std::optional<double> berechnung =
            XML_Zahl(werte["BERECHNUNG"], Zahlenbereich("Ast_A_A", "hochrechnen"));
        if (teil.isEmpty() || !anzahl || !berechnung) {
            Ausgelassene << teil;
            continue;
        }
        const QString hier = nummern_.value(text::fold(teil));
        const qint64 teil_id = Artikel_id_von(hier.isEmpty() ? lieferanten_.Bestandteil(teil) : hier);
        if (teil_id == 0) { // without a word the package would be sold too cheaply
            Fehlende_Teile
                << QString("In „%1“ fehlt das Teil „%2“: Diesen Artikel gibt es nicht.").arg(nummer, teil);
            continue;
        }
        Satz_schreiben(oDatenbank->cn, "Ast_A_A", {}, 0,
                       {{"Artikel_id", SQL_Zahl(id)},
                        {"Artikel_n_id", SQL_Zahl(teil_id)},
                        {"nn", SQL_Zahl(nn)},
                        {"Menge", SQL_Zahl(*anzahl)},
                        {"hochrechnen", SQL_Zahl(*berechnung)}});
    }
}
