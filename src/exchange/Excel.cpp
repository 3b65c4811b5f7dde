#include "exchange/Excel.h"

#include "platform/files/Files.h"
#include "platform/files/Paths.h"
#include "platform/forms/Busy.h"
#include "platform/forms/Dialogs.h"
#include "platform/text/Dates.h"
#include "platform/text/Error.h"
#include "platform/text/Length.h"
#include "platform/text/Numbers.h"

#include <QDir>

#include <xlsxwriter.h>

namespace {

QString mit_Endung(const QString& datei) {
    const QString endung = files::suffixOf(datei).toLower();
    if (endung == u"xlsx")
        return datei;
    return (endung == u"xls" ? datei.chopped(4) : datei) + ".xlsx";
}

enum class Art { Text, Zahl, Datum };

/// Dates as the database gives them, "24.12.2026" with or without a time; a short "24.12." may be anything.
bool ist_Datum(const QString& text) {
    constexpr qsizetype ganzes = 10;
    return text.size() >= ganzes && text[2] == u'.' && text[5] == u'.' && text::isDate(text);
}

Art Spaltenart(const Grid& liste, int spalte) {
    const GridColumn& eigene = liste.columns()[spalte];
    if (!eigene.choices.isEmpty())
        return Art::Text;
    if (eigene.alignment.testFlag(Qt::AlignRight))
        return Art::Zahl;
    bool daten = false;
    for (int zeile = 1; zeile <= liste.rowCount(); ++zeile)
        if (const QString text = liste.text(zeile, spalte); !text.isEmpty()) {
            if (!ist_Datum(text))
                return Art::Text;
            daten = true;
        }
    return daten ? Art::Datum : Art::Text;
}

/// Excel's patterns are ours, but for the minutes.
QByteArray Zahlenformat(const GridColumn& spalte, Art art) {
    QString format = spalte.format;
    if (art == Art::Datum)
        return (format.isEmpty() ? QString("dd.mm.yyyy") : format.replace(u'n', u'm')).toUtf8();
    return format.toUtf8();
}

class Mappe {
public:
    explicit Mappe(const QString& datei)
        : pfad_(files::real(datei).toUtf8()), ordner_(QDir::tempPath().toUtf8()) {
        // Writes row by row, so that long lists need little memory.
        lxw_workbook_options optionen = {};
        optionen.constant_memory = 1;
        optionen.tmpdir = ordner_.data();
        mappe_ = workbook_new_opt(pfad_.constData(), &optionen);
        if (!mappe_)
            throw Error("Die Excel-Datei kann nicht angelegt werden.");
        blatt_ = workbook_add_worksheet(mappe_, "Tabelle1");
    }
    ~Mappe() {
        if (mappe_)
            workbook_close(mappe_);
    }
    Mappe(const Mappe&) = delete;
    Mappe& operator=(const Mappe&) = delete;

    lxw_format* Format(const QByteArray& muster, bool umbruch) {
        lxw_format* format = workbook_add_format(mappe_);
        if (!muster.isEmpty())
            format_set_num_format(format, muster.constData());
        if (umbruch)
            format_set_text_wrap(format);
        format_set_align(format, LXW_ALIGN_VERTICAL_TOP);
        return format;
    }
    lxw_worksheet* blatt() const { return blatt_; }

    void speichern() {
        if (const lxw_error fehler = workbook_close(std::exchange(mappe_, nullptr)))
            throw Error(QString::fromUtf8(lxw_strerror(fehler)));
    }

private:
    QByteArray pfad_, ordner_;
    lxw_workbook* mappe_ = nullptr;
    lxw_worksheet* blatt_ = nullptr;
};

struct Spalte {
    int grid; ///< its number there
    Art art;
    lxw_format* format;
};

void Zelle_schreiben(lxw_worksheet* blatt, lxw_row_t zeile, lxw_col_t spalte, const QString& text, Art art,
                     lxw_format* format) {
    if (text.isEmpty())
        return;
    if (art == Art::Zahl)
        if (const auto zahl = text::toNumber(text)) {
            worksheet_write_number(blatt, zeile, spalte, *zahl, format);
            return;
        }
    if (art == Art::Datum) {
        const QDateTime tag = *text::toDate(text);
        lxw_datetime datum = {tag.date().year(), tag.date().month(),  tag.date().day(),
                              tag.time().hour(), tag.time().minute(), double(tag.time().second())};
        if (worksheet_write_datetime(blatt, zeile, spalte, &datum, format) == LXW_NO_ERROR)
            return; // Excel knows no dates before 1900
    }
    constexpr qsizetype laengster = 32767;
    worksheet_write_string(blatt, zeile, spalte, text::cut(text, laengster).toUtf8().constData(), format);
}

void Tabelle_schreiben(const Grid& liste, const QString& datei) {
    constexpr int meiste = LXW_ROW_MAX - 1;
    if (liste.rowCount() > meiste)
        throw Error("Die Liste hat mehr Zeilen, als eine Excel-Tabelle aufnimmt.");
    Mappe mappe(datei);
    lxw_worksheet* blatt = mappe.blatt();
    lxw_format* kopf = mappe.Format({}, true);
    format_set_bold(kopf);

    QList<Spalte> spalten;
    for (int i = 0; i < liste.columnCount(); ++i) {
        const GridColumn& eigene = liste.columns()[i];
        if (eigene.hidden || eigene.key.isEmpty())
            continue;
        constexpr double Zeichenbreite = 110; // twips
        const auto nr = lxw_col_t(spalten.size());
        const Art art = Spaltenart(liste, i);
        worksheet_set_column(blatt, nr, nr, qMax(6.0, eigene.width / Zeichenbreite), nullptr);
        spalten << Spalte{
            i, art, mappe.Format(art == Art::Text ? QByteArray() : Zahlenformat(eigene, art), eigene.wraps)};
    }
    worksheet_freeze_panes(blatt, 1, 0);
    for (int zeile = 0; zeile <= liste.rowCount(); ++zeile) {
        if (zeile % 1000 == 0)
            showLateStep("Die Excel-Tabelle wird geschrieben ...");
        for (int i = 0; i < spalten.size(); ++i) {
            const Spalte& spalte = spalten[i];
            if (zeile == 0)
                Zelle_schreiben(blatt, 0, lxw_col_t(i), liste.columns()[spalte.grid].title, Art::Text, kopf);
            else
                Zelle_schreiben(blatt, lxw_row_t(zeile), lxw_col_t(i),
                                spalte.art == Art::Text ? liste.shown(zeile, spalte.grid)
                                                        : liste.text(zeile, spalte.grid),
                                spalte.art, spalte.format);
        }
    }
    mappe.speichern();
}

} // namespace

void Excel_schreiben(const Grid& liste, const QString& datei) {
    const BusyPointer busy;
    const QString entwurf = files::temporaryFile("xlsx");
    try {
        Tabelle_schreiben(liste, entwurf);
        files::copy(entwurf, mit_Endung(datei));
    } catch (const Error&) {
        files::remove(entwurf);
        throw;
    }
    files::remove(entwurf);
}

bool Export_Excel(const Grid& liste, const QString& datei) {
    const QString ziel = mit_Endung(datei);
    if (files::fileExists(ziel)
        && !ask("Das File '" + ziel + "' existiert bereits.\nSoll das File überschrieben werden ?",
                "Export Excelfile"))
        return false;
    try {
        Excel_schreiben(liste, ziel);
    } catch (const Error& fehler) {
        say("Kann nicht speichern.\n" + fehler.text());
        return false;
    }
    if (files::folderOf(ziel).isEmpty()) // he has not said where
        say(files::real(ziel) + "\rwurde erzeugt");
    return true;
}
