#include "exchange/Seitenimport.h"

#include "database/Arbeitsdatenbank.h"
#include "exchange/Artikelimport.h"
#include "platform/text/Case.h"
#include "shell/SQL_Text.h"

namespace {

void einfuegen(const QString& tabelle, const QString& spalten, const QStringList& werte) {
    oDatenbank->cn.execute("Insert into " + tabelle + " (" + spalten + ") values (" + werte.join(u',') + ")");
}

/// A number of the record as SQL, 0 for an absent one. An Error for what is none.
QString Nummer(const XMLSatz& satz, QStringView element) {
    const QString text = satz.Wert(element).trimmed();
    const std::optional<double> zahl = text.isEmpty() ? 0 : XML_Zahl(text);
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
    einfuegen("Artikel", "Fremd_artikel,Stufe,Matchcode,Kurztext,Produkttyp,VK_Liste",
              {"1", SQL_Zahl(arbeitsdatenbank.Stufe_Leistung), SQL_Text(nummer), kurztext, kurztext, "0"});
    return oDatenbank->cn.lastKey();
}

} // namespace

void Seitenimport::Import_Preisliste(const XMLSatz& seite) {
    try {
        Transaction ganze_Seite(oDatenbank->cn);
        speichern(seite);
        ganze_Seite.commit();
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
        throw Error("Der Seite fehlt ihre GUID.");
    const QString register_ = seite.Wert(u"Register"), kapitel = Nummer(seite, u"Kapitel");
    Register(seite, kapitel);
    Connection& cn = oDatenbank->cn;
    cn.execute("Update adp_Struktur set UniKey=Null,Datum_Registration=Null where Pref is Null and UniKey="
               + SQL_Text(guid));
    einfuegen("adp_Struktur",
              "Pref,UniKey,Reg,Kapitel,Seite,Register,Nametext,Nametext0,Nametext1,Datum_Stand",
              {SQL_Text(pref_), SQL_Text(guid), SQL_Text(register_), kapitel, Nummer(seite, u"Seite"),
               SQL_Text(register_ + u'.' + seite.Wert(u"Kapitel") + u'.' + seite.Wert(u"Seite")),
               SQL_Text(seite.Wert(u"Header")), SQL_Text(seite.Wert(u"Registerheader")),
               SQL_Text(seite.Wert(u"Kapitelheader")), SQL_Stand(seite.Wert(u"Stand"))});
    const QString id = SQL_Zahl(cn.lastKey());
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
            einfuegen("adp_register", "Pref,Reg,Kapitel,Nametext",
                      {SQL_Text(pref_), SQL_Text(reg), nummer, SQL_Text(seite.Wert(name))});
    };
    sicherstellen("0", u"Registerheader");
    sicherstellen(kapitel, u"Kapitelheader");
}

void Seitenimport::Seitenbausteine(const XMLSatz& bausteine, const QString& seite) {
    for (const XMLSatz& baustein : bausteine.Teile) {
        const QString typ = baustein.Attribut("Bausteintyp"), datei = baustein.Wert(u"Datasource");
        if (text::same(typ, u"Abbildung") || text::same(typ, u"Logo"))
            Bilder << datei;
        einfuegen("adp_S_Text", "Struktur_ID,nn,Nametext,Datasource,[Memo]",
                  {seite, Nummer(baustein, u"NN"), SQL_Text(typ), SQL_Text(datei), SQL_Memo(baustein)});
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
                einfuegen("adp_S_Item", "Struktur_ID,nn,Item_ID", {seite, pos, SQL_Zahl(artikel)});
        } else if (satz.Name == u"Bausteine" && artikel != 0) {
            for (const XMLSatz& baustein : satz.Teile) {
                if (baustein.Name != u"Baustein")
                    continue;
                const QString typ = baustein.Attribut("Bausteintyp"), datei = baustein.Wert(u"Datasource");
                if (text::same(typ, u"Abbildung"))
                    Bilder << datei;
                einfuegen(
                    "adp_S_Itemtext", "Struktur_ID,nn,Item_ID,Nametext,Datasource,[Memo]",
                    {seite, pos, SQL_Zahl(artikel), SQL_Text(typ), SQL_Text(datei), SQL_Memo(baustein)});
            }
        }
    }
}
