#include "documents/Positionsspalten.h"
#include "documents/cl_EPositionen.h"
#include "platform/text/Case.h"
#include "platform/text/Dates.h"
#include "platform/text/Numbers.h"
#include "shell/SQL_Text.h"

namespace {

/// Writes the rows of one document.
class Positionsschreiber {
public:
    Positionsschreiber(const Positionsart& art, qint64 kopf)
        : tabelle_(art.Postabelle()), kopfkey_(art.Key()), poskey_(art.Poskey()), kopf_(SQL_Zahl(kopf)) {
        for (const Positionsspalte& spalte : art.Spalten)
            if (spalte.gespeichert)
                namen_ << spalte.Feld;
    }

    /// Whatever the grid no longer holds.
    void loeschen(const QList<qint64>& bleibende) const {
        oDatenbank->cn.execute("Delete from " + tabelle_ + " where " + kopfkey_ + "=" + kopf_
                               + (bleibende.isEmpty()
                                      ? QString()
                                      : " and " + poskey_ + " not in (" + SQL_Liste(bleibende) + ")"));
    }

    /// The row's id. One that another workstation has deleted meanwhile is written anew.
    qint64 schreiben(qint64 id, const QStringList& werte) const {
        const QString stand = oDatenbank->inSQL_Datetime(text::now());
        if (id != 0) {
            QString sql = "Update " + tabelle_ + " Set Datum_Stand=" + stand;
            for (int i = 0; i < namen_.size(); ++i)
                sql += u',' + namen_[i] + u'=' + werte[i];
            if (oDatenbank->cn.execute(sql + " where " + poskey_ + "=" + SQL_Zahl(id) + " and " + kopfkey_
                                       + "=" + kopf_)
                > 0)
                return id;
        }
        oDatenbank->cn.execute("Insert into " + tabelle_ + " (Datum_Stand," + kopfkey_ + ","
                               + namen_.join(u',') + ") Values (" + stand + "," + kopf_ + ","
                               + werte.join(u',') + ")");
        return oDatenbank->cn.lastKey();
    }

private:
    QString tabelle_, kopfkey_, poskey_, kopf_;
    QStringList namen_;
};

/// 0 when another workstation has deleted it.
qint64 Kopf_stempeln(const QString& vorgangstyp, const Positionsart& art, qint64 id) {
    const QString stand = oDatenbank->inSQL_Datetime(text::now());
    if (id != 0) {
        if (oDatenbank->cn.execute("Update " + art.Tabelle + " set Datum_Stand=" + stand + " where "
                                   + art.Key() + "=" + SQL_Zahl(id))
            == 0)
            return 0;
        return id;
    }
    const bool mitStufe = art.Tabelle == "Vorgang";
    oDatenbank->cn.execute("Insert into " + art.Tabelle
                           + (mitStufe ? " (Datum_Stand,stufe)" : " (Datum_Stand)") + " Values (" + stand
                           + (!mitStufe                             ? ")"
                              : text::same(vorgangstyp, u"Angebot") ? ",80)"
                                                                    : ",100)"));
    return oDatenbank->cn.lastKey();
}

} // namespace

qint64 cl_EPositionen::speichern(qint64 id) {
    const Positionsart& art = *art_;
    const qint64 kopf = Kopf_stempeln(vorgangstyp_, art, id);
    if (kopf == 0)
        return 0;
    const Positionsschreiber schreiber(art, kopf);

    // Positions of another document that the rows came from do not count.
    const auto VP_id = [&](int zeile) { return id == 0 ? 0 : Value(grid_->text(zeile, "VP_id")).wholeOr(0); };
    QList<int> zeilen;
    QList<qint64> bleibende;
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        if (!text::isNumber(grid_->text(zeile, "Postyp")))
            continue;
        zeilen << zeile;
        if (const qint64 vorhanden = VP_id(zeile); vorhanden != 0)
            bleibende << vorhanden;
    }
    if (id != 0)
        schreiber.loeschen(bleibende);

    gespeicherte_ids_.clear();
    int nummer = 0; // empty rows between them were counted on the screen
    for (const int zeile : std::as_const(zeilen)) {
        const QString postyp = grid_->text(zeile, "Postyp");
        const bool titel = postyp == "0";
        nummer += postyp == "1";
        QStringList werte;
        for (int i = 0; i < art.Spalten.size(); ++i) {
            const Positionsspalte& spalte = art.Spalten[i];
            if (!spalte.gespeichert)
                continue;
            const QLatin1String key(spalte.Key);
            // A title's text is shown under the number and stored as short text.
            const QString zelle = key == QLatin1String("nn") ? QString::number(gespeicherte_ids_.size() + 1)
                                  : postyp == "1" && key == QLatin1String("Pos") ? QString::number(nummer)
                                  : titel && key == QLatin1String("Nummer")      ? QString()
                                  : titel && key == QLatin1String("Kurztext") ? grid_->text(zeile, "Nummer")
                                                                              : grid_->text(zeile, i + 1);
            werte << spalte.SQL_Wert(zelle);
        }
        gespeicherte_ids_ << schreiber.schreiben(VP_id(zeile), werte);
    }
    return kopf;
}

void cl_EPositionen::gespeichert() {
    const Grid::Filling filling(grid_);
    for (int zeile = grid_->rowCount(); zeile > 0; --zeile)
        if (!text::isNumber(grid_->text(zeile, "Postyp")))
            grid_->removeRow(zeile);
    for (int zeile = 1; zeile <= grid_->rowCount(); ++zeile) {
        grid_->setText(zeile, "VP_id", QString::number(gespeicherte_ids_[zeile - 1]));
        grid_->setText(zeile, "nn", QString::number(zeile));
        for (const char* spalte : {"A_id", "LP"})
            if (!text::isNumber(grid_->text(zeile, spalte)))
                grid_->setText(zeile, spalte, "0");
        if (grid_->text(zeile, "Postyp") == "0")
            grid_->setText(zeile, "Kurztext", {});
    }
    Nummerieren();
}
