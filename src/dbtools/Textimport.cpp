#include "dbtools/Textimport.h"

#include "articleupkeep/Hinterlegung.h"
#include "database/Datenbankkopien.h"
#include "database/Lesen.h"
#include "database/Schema.h"
#include "database/cl_Datenbank.h"
#include "platform/files/Files.h"
#include "platform/forms/Busy.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

namespace {

/// The fields of each line.
class Zeilenleser {
public:
    explicit Zeilenleser(const CVS_Datei& datei) : datei_(datei), zeilen_(datei.Pfad) {
        if (datei.Kopfzeile)
            zeilen_.next();
    }

    bool next() {
        if (!zeilen_.next())
            return false;
        felder_ = zeilen_.line().split(datei_.Trennzeichen == "Tab"  ? u'\t'
                                       : datei_.Trennzeichen == "CR" ? u'\r'
                                                                     : u';');
        if (felder_.size() == 1 && !felder_[0].trimmed().isEmpty())
            throw Error("Die Datei enthält eine Zeile ohne das Trennzeichen \"" + datei_.Trennzeichen
                        + "\":\r" + felder_[0].left(80)
                        + "\r\rBitte prüfen Sie das Trennzeichen. Es wurde nichts importiert.");
        return true;
    }
    QString roh(int feld) const { return felder_.value(feld); }
    QString text(int feld) const {
        QString wert = roh(feld).trimmed();
        if (datei_.Apostroph && wert.size() > 1 && wert.startsWith(u'\'') && wert.endsWith(u'\''))
            wert = wert.sliced(1, wert.size() - 2).replace("''", "'");
        return wert;
    }

private:
    const CVS_Datei datei_;
    files::LineReader zeilen_;
    QStringList felder_;
};

constexpr auto Schritt = "Die Datei wird eingelesen ...";

qint64 Id(const QString& sql) {
    return Ids_lesen(oDatenbank->cn, sql).value(0);
}

/// The parts of an article as the file lists them.
struct Hinterlegung {
    QString Zeilenanfang, Nummer;
    qint64 Artikel_id = 0;
    QList<std::pair<qint64, double>> Teile = {};
    QString Fehler = {}; ///< the first
};

bool ersetzen(const Hinterlegung& neue, const QString& stand) {
    Connection& cn = oDatenbank->cn;
    const QString id = SQL_Zahl(neue.Artikel_id);
    Transaction alles(cn, Locks::Articles);
    cn.execute("Delete from Ast_A_A where Artikel_id=" + id);
    const QSet<qint64> darueber = Behaelter({neue.Artikel_id});
    for (const auto& [teil, menge] : neue.Teile) {
        if (teil == neue.Artikel_id || darueber.contains(teil)) // would contain itself
            return false;
        cn.execute("Insert into Ast_A_A (Artikel_id,Artikel_n_id,nn,Menge,hochrechnen) values (" + id + u','
                   + SQL_Zahl(teil) + ",1," + SQL_Zahl(menge) + ",1)");
    }
    cn.execute("Update Artikel set Datum_Stand=" + stand + " where Artikel_id=" + id);
    alles.commit();
    return true;
}

} // namespace

void Importieren_Alternativgruppen(const CVS_Datei& datei) {
    showStep(Schritt);
    QList<std::pair<QString, QString>> artikel; // their numbers and groups
    for (Zeilenleser zeile(datei); zeile.next();)
        if (!zeile.text(2).isEmpty())
            artikel << std::pair(SQL_Text(zeile.text(0)), SQL_Text(zeile.text(2)));

    Stand_aufbewahren();
    Connection& cn = oDatenbank->cn;
    showStep(Schritt);
    const LongCommand geduld(cn);
    Transaction alles(cn, Locks::Articles);
    for (const auto& [nummer, gruppe] : std::as_const(artikel)) {
        const QString suchen = "Select Gruppe_id from AST_Alternativgruppe where Gruppenname=" + gruppe;
        if (Id(suchen) == 0)
            cn.execute("Insert into AST_Alternativgruppe (Gruppenname,nn,alternativ) values (" + gruppe
                       + ",1,0)");
        cn.execute("Insert into AST_Alternativgruppe_A (Gruppe_id,Artikel_n_id) Select "
                   + SQL_Zahl(Id(suchen)) + ",Artikel_id from Artikel where Matchcode=" + nummer);
    }
    alles.commit();
}

Hinterlegungsimport Importieren_Hinterlegungen(const CVS_Datei& datei) {
    showStep(Schritt);
    QList<Hinterlegung> listen;
    for (Zeilenleser zeile(datei); zeile.next();) {
        if (listen.isEmpty() || listen.last().Zeilenanfang != zeile.roh(0))
            listen << Hinterlegung{.Zeilenanfang = zeile.roh(0),
                                   .Nummer = zeile.text(0),
                                   .Artikel_id = Id("Select Artikel_id from Artikel where Matchcode="
                                                    + SQL_Text(zeile.text(0)) + " order by Artikel_id")};
        Hinterlegung& liste = listen.last();
        const qint64 teil = Id("Select Artikel_id from ast_Datanorm where Lieferant=1 and KBN="
                               + SQL_Text(zeile.text(1)) + " order by Datanorm_id");
        const auto menge = text::toNumber(zeile.text(2).replace(u'.', u','));
        const bool moeglich = menge && Zahlenbereich("Ast_A_A", "Menge").contains(*menge);
        if (liste.Fehler.isEmpty() && (teil == 0 || !moeglich))
            liste.Fehler =
                QString(teil == 0 ? "das Teil „%1“ gibt es nicht" : "die Menge von „%1“ ist ungültig")
                    .arg(zeile.text(1));
        liste.Teile << std::pair(teil, menge.value_or(0));
    }

    Stand_aufbewahren();
    Hinterlegungsimport ergebnis;
    const QString stand = oDatenbank->inSQL_Datetime(text::now());
    showStep(Schritt);
    const LongCommand geduld(oDatenbank->cn);
    Transaction alles(oDatenbank->cn, Locks::Articles);
    for (Hinterlegung& liste : listen) {
        if (liste.Artikel_id == 0)
            continue;
        if (liste.Fehler.isEmpty() && !ersetzen(liste, stand))
            liste.Fehler = "er würde sich selbst enthalten";
        if (liste.Fehler.isEmpty())
            ++ergebnis.Ersetzte;
        else
            ergebnis.Fehler << QString("„%1“ behält seine Hinterlegung: %2.").arg(liste.Nummer, liste.Fehler);
    }
    alles.commit();
    return ergebnis;
}
