#include "exchange/Seitenimport.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Schema.h"
#include "database/Schreiben.h"
#include "exchange/Artikelimport.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

namespace {

qint64 einfuegen(const QString& tabelle, const Satzwerte& werte) {
    return Satz_schreiben(oDatenbank->cn, tabelle, {}, 0, werte);
}

/// A whole number of the record as SQL, 0 for an absent one. An Error for what is none.
QString Nummer(const XMLSatz& satz, QStringView element) {
    const QString text = satz.Wert(element).trimmed();
    const std::optional<double> zahl =
        text.isEmpty() ? 0 : XML_Zahl(text, Zahlenbereich("adp_Struktur", "Seite"));
    if (!zahl)
        throw Error(QString("„%1“ ist keine Zahl.").arg(text));
    return SQL_Zahl(*zahl);
}

/// A line break at the end would be taken for the beginning of a longer code.
QString SQL_Memo(const XMLSatz& baustein) {
    QString text = baustein.Wert(u"Shortrtf");
    if (text.size() > 3 && (text.endsWith("\\010") || text.endsWith("\\013")))
        text += u' ';
    return SQL_Text(text);
}

qint64 Artikel_sicherstellen(const XMLSatz& leistung) {
    const QString nummer = leistung.Wert(u"LeistNr"), kurztext = SQL_Text(leistung.Wert(u"Kurztext"));
    const qint64 id = Artikel_id_von(nummer);
    if (id != 0 || nummer.isEmpty())
        return id;
    return einfuegen("Artikel", {{"Fremd_artikel", "1"},
                                 {"Stufe", SQL_Zahl(arbeitsdatenbank.Stufe_Leistung)},
                                 {"Matchcode", SQL_Text(nummer)},
                                 {"Kurztext", kurztext},
                                 {"Produkttyp", kurztext},
                                 {"VK_Liste", "0"}});
}

} // namespace

void Seitenimport::Import_Preisliste(const XMLSatz& seite) {
    try {
        Transaction ganze_Seite(oDatenbank->cn);
        speichern(seite);
        ganze_Seite.commit();
        ++Seiten;
    } catch (const Error& fehler) {
        // Only a value that has no place here concerns this page alone.
        if (fehler.number() != 0 && fehler.number() != DataError::Refused)
            throw;
        Hinweise << "Seite " + seite.Wert(u"Register") + u'.' + seite.Wert(u"Kapitel").trimmed() + u'.'
                        + seite.Wert(u"Seite").trimmed() + " konnte nicht importiert werden !";
    }
}

void Seitenimport::speichern(const XMLSatz& seite) {
    const QString guid = GUID_aus(seite.Wert(u"GUID"));
    if (guid.isEmpty())
        throw Error("Der Seite fehlt ihre Kennung (GUID).");
    const QString register_ = seite.Wert(u"Register"), kapitel = Nummer(seite, u"Kapitel");
    Register(seite, kapitel);
    oDatenbank->cn.execute(
        "Update adp_Struktur set UniKey=Null,Datum_Registration=Null where Pref is Null and UniKey="
        + SQL_Text(guid));
    const QString id = SQL_Zahl(einfuegen(
        "adp_Struktur",
        {{"Pref", SQL_Text(pref_)},
         {"UniKey", SQL_Text(guid)},
         {"Reg", SQL_Text(register_)},
         {"Kapitel", kapitel},
         {"Seite", Nummer(seite, u"Seite")},
         {"Register", SQL_Text(register_ + u'.' + seite.Wert(u"Kapitel") + u'.' + seite.Wert(u"Seite"))},
         {"Nametext", SQL_Text(seite.Wert(u"Header"))},
         {"Nametext0", SQL_Text(seite.Wert(u"Registerheader"))},
         {"Nametext1", SQL_Text(seite.Wert(u"Kapitelheader"))},
         {"Datum_Stand", SQL_Stand(seite.Wert(u"Stand"))}}));
    if (const XMLSatz* bausteine = seite.Teil(u"Seitenbausteine"))
        Seitenbausteine(*bausteine, id);
    if (const XMLSatz* leistungen = seite.Teil(u"Leistungen"))
        Leistungen(*leistungen, id);
}

void Seitenimport::Register(const XMLSatz& seite, const QString& kapitel) {
    const auto gleich = [](const QString& spalte, const QString& wert) {
        return spalte + (wert.isEmpty() ? " is Null" : u'=' + SQL_Text(wert)) + " and ";
    };
    const QString reg = seite.Wert(u"Register");
    const auto sicherstellen = [&](const QString& nummer, QStringView name) {
        const Recordset vorhanden(oDatenbank->cn, "Select Reg_ID from adp_register where "
                                                      + gleich("Pref", pref_) + gleich("Reg", reg)
                                                      + "Kapitel=" + nummer);
        if (vorhanden.rowCount() == 0)
            einfuegen("adp_register", {{"Pref", SQL_Text(pref_)},
                                       {"Reg", SQL_Text(reg)},
                                       {"Kapitel", nummer},
                                       {"Nametext", SQL_Text(seite.Wert(name))}});
    };
    sicherstellen("0", u"Registerheader");
    sicherstellen(kapitel, u"Kapitelheader");
}

void Seitenimport::Seitenbausteine(const XMLSatz& bausteine, const QString& seite) {
    for (const XMLSatz& baustein : bausteine.Teile) {
        const QString typ = baustein.Attribut("Bausteintyp"), datei = baustein.Wert(u"Datasource");
        if (text::same(typ, u"Abbildung") || text::same(typ, u"Logo"))
            Bilder << datei;
        einfuegen("adp_S_Text", {{"Struktur_ID", seite},
                                 {"nn", Nummer(baustein, u"NN")},
                                 {"Nametext", SQL_Text(typ)},
                                 {"Datasource", SQL_Text(datei)},
                                 {"[Memo]", SQL_Memo(baustein)}});
    }
}

void Seitenimport::Leistungen(const XMLSatz& leistungen, const QString& seite) {
    QString pos;
    qint64 artikel = 0;
    for (const XMLSatz& satz : leistungen.Teile) {
        if (satz.Name == u"Leistung") {
            pos = Nummer(satz, u"Pos");
            artikel = Artikel_sicherstellen(satz);
            if (artikel != 0)
                einfuegen("adp_S_Item",
                          {{"Struktur_ID", seite}, {"nn", pos}, {"Item_ID", SQL_Zahl(artikel)}});
        } else if (satz.Name == u"Bausteine" && artikel != 0) {
            for (const XMLSatz& baustein : satz.Teile) {
                if (baustein.Name != u"Baustein")
                    continue;
                const QString typ = baustein.Attribut("Bausteintyp"), datei = baustein.Wert(u"Datasource");
                if (text::same(typ, u"Abbildung"))
                    Bilder << datei;
                einfuegen("adp_S_Itemtext", {{"Struktur_ID", seite},
                                             {"nn", pos},
                                             {"Item_ID", SQL_Zahl(artikel)},
                                             {"Nametext", SQL_Text(typ)},
                                             {"Datasource", SQL_Text(datei)},
                                             {"[Memo]", SQL_Memo(baustein)}});
            }
        }
    }
}
