#include "articleupkeep/Gliederung.h"

#include "database/Tabellen.h"
#include "database/cl_Datenbank.h"
#include "platform/text/Numbers.h"
#include "shell/Eingabefehler.h"
#include "shell/SQL_Text.h"

static QString Nummer(const QString& getippt, const char* spalte) {
    const double zahl = text::numberOrZero(getippt);
    if (zahl < 1 || zahl > 99999 || zahl != std::floor(zahl))
        throw Eingabefehler(spalte, QString("Bitte für %1 eine ganze Zahl eingeben!").arg(spalte));
    return SQL_Zahl(zahl);
}

void Neuanlage_Preislistenabschnitt(const QStringList& pfad, const QString& Nametext) {
    // No tree could show one without a code.
    if (pfad[0].trimmed().isEmpty())
        throw Eingabefehler("Reg", "Bitte Register angeben!");
    const bool seite = pfad.size() == 3;
    QStringList spalten = {"Reg", "Kapitel"}, werte = {SQL_Text(pfad[0].trimmed()), "0"};
    if (pfad.size() > 1)
        werte[1] = Nummer(pfad[1], "Kapitel");
    if (seite) {
        spalten << "Seite";
        werte << Nummer(pfad[2], "Seite");
    }
    QString bedingung = "Pref is Null";
    for (int i = 0; i < spalten.size(); ++i)
        bedingung += " and " + spalten[i] + u'=' + werte[i];

    const QString tabelle = seite ? "adp_Struktur" : "adp_register";
    Transaction alles(oDatenbank->cn);
    if (SQL_Anzahl(oDatenbank->cn, tabelle, bedingung) > 0)
        throw Eingabefehler("Nametext", "Preislistenabschnitt bereits vergeben!");
    if (seite) {
        spalten << "Register";
        werte << SQL_Text(QStringList{pfad[0].trimmed(), werte[1], werte[2]}.join(u'.'));
    }
    oDatenbank->cn.execute("Insert into " + tabelle + " (" + spalten.join(u',') + ",Nametext) values ("
                           + werte.join(u',') + u',' + SQL_Text(Nametext) + ")");
    alles.commit();
}

QString Naechster_Preislistenabschnitt(const QStringList& oben) {
    const auto letzter = [](const QString& abfrage) {
        return Recordset(oDatenbank->cn, "Select max(" + abfrage).value(0, 0);
    };
    if (oben.isEmpty()) {
        const QString register_ =
            letzter("Reg) from adp_register where Pref is Null and Kapitel=0").text().toUpper();
        if (register_.isEmpty())
            return "A";
        const QChar buchstabe = register_[0];
        return register_.size() == 1 && buchstabe >= u'A' && buchstabe < u'Z' ? QChar(buchstabe.unicode() + 1)
                                                                              : QString();
    }
    const QString dort = " where Pref is Null and Reg=" + SQL_Text(oben[0]);
    const Value nummer =
        oben.size() == 1
            ? letzter("Kapitel) from adp_register" + dort)
            : letzter("Seite) from adp_Struktur" + dort + " and Kapitel=" + Nummer(oben[1], "Kapitel"));
    return QString::number(nummer.wholeOr(0) + 1);
}

void Neuanlage_Warengruppe(const QStringList& pfad, const QString& Bezeichnung) {
    if (pfad.last().trimmed().isEmpty())
        throw Eingabefehler("Bezeichnung", "Bitte Warengruppe angeben!");
    const QString haupt = SQL_Text(pfad[0].trimmed());
    const QString gruppe = pfad.size() > 1 ? SQL_Text(pfad[1].trimmed()) : QString();
    Transaction alles(oDatenbank->cn);
    for (const char* tabelle : {"AST_Warengruppen", "Warengruppen"}) // what the trees show
        if (SQL_Anzahl(oDatenbank->cn, tabelle,
                       "Hauptwarengruppe=" + haupt
                           + (gruppe.isEmpty() ? QString() : " and Warengruppe=" + gruppe))
            > 0)
            throw Eingabefehler("Bezeichnung", "Warengruppe bzw. Hauptwarengruppe bereits vorhanden!");
    oDatenbank->cn.execute("Insert into AST_Warengruppen (Hauptwarengruppe,Warengruppe,Bezeichnung) values ("
                           + haupt + u',' + (gruppe.isEmpty() ? QString("''") : gruppe) + u','
                           + SQL_Text(Bezeichnung) + ")");
    alles.commit();
}

void Auf_Seite_setzen(qint64 Struktur_id, const QList<qint64>& Artikel_ids) {
    Connection& cn = oDatenbank->cn;
    const QString seite = SQL_Zahl(Struktur_id);
    Transaction alles(cn);
    if (SQL_Anzahl(cn, "adp_Struktur", "Struktur_ID=" + seite) == 0)
        throw Error("Die Seite ist nicht mehr vorhanden.");
    qint64 nn =
        Recordset(cn, "Select max(nn) from adp_S_Item where Struktur_ID=" + seite).value(0, 0).wholeOr(0);
    for (const qint64 id : Artikel_ids)
        nn += cn.execute(
            "Insert into adp_S_Item (Struktur_ID,Item_ID,nn) Select " + seite + ",Artikel_id,"
            + SQL_Zahl(nn + 1) + " from Artikel where Artikel_id=" + SQL_Zahl(id)
            + " and not exists (select * from adp_S_Item as SI where SI.Item_ID=Artikel.Artikel_id and "
              "SI.Struktur_ID="
            + seite + ")");
    alles.commit();
}

void Von_Seite_nehmen(qint64 Struktur_id, const QList<qint64>& Artikel_ids) {
    Transaction alles(oDatenbank->cn);
    for (const QString& ids : SQL_Listen(Artikel_ids))
        for (const char* tabelle : {"adp_S_Item", "adp_S_Itemtext"})
            oDatenbank->cn.execute(QString("Delete from %1 where Struktur_ID=%2 and Item_ID in (%3)")
                                       .arg(tabelle, SQL_Zahl(Struktur_id), ids));
    alles.commit();
}

void Warengruppe_zuordnen(const QStringList& pfad, const QList<qint64>& Artikel_ids) {
    Transaction alles(oDatenbank->cn);
    for (const QString& ids : SQL_Listen(Artikel_ids))
        oDatenbank->cn.execute("Update Artikel set Hauptwarengruppe=" + SQL_Text(pfad[0]) + ",Warengruppe="
                               + SQL_Text(pfad.value(1)) + " where Artikel_id in (" + ids + ")");
    alles.commit();
}
