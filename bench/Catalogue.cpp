#include "Measure.h"
#include "catalogue/cPRLAbschnitt.h"
#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "platform/print/PrintOutput.h"
#include "shell/Einstellungen.h"

#include <QPdfWriter>
#include <QRegularExpression>
#include <QTemporaryDir>

// The sample's price list, again and again until it has 500 pages.
namespace {

constexpr int Seiten = 500;

struct Katalogbuero {
    QTemporaryDir ordner;

    Katalogbuero() {
        Buero_anlegen(ordner.path(), {SAMPLE "/every-office", SAMPLE "/sample-office"});
        INI_Laden();
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Login_ini("Allgemein", false);
        oDatenbank->checkopen();
        Arbeitsdatenbank_oeffnen();
        Connection& cn = oDatenbank->cn;
        const Recordset vorlagen(cn, "Select Struktur_ID from adp_Struktur order by Struktur_ID");
        const int vorhanden = vorlagen.rowCount();
        Transaction fuellen(cn);
        for (int seite = 0; seite < Seiten; ++seite) {
            const QString von = vorlagen.value(seite % vorhanden, 0).text();
            cn.execute(QString("Insert into adp_Struktur (Pref,Reg,Kapitel,Seite,Register,Nametext) Select "
                               "'lang','1',1,%1,'1.1.%1',Nametext from adp_Struktur where Struktur_ID=%2")
                           .arg(QString::number(seite + 1), von));
            const QString nach = QString::number(cn.lastKey());
            const std::pair<const char*, const char*> inhalt[] = {
                {"adp_S_Text", "Nametext,Datasource,[Memo],nn"},
                {"adp_S_Itemtext", "Item_ID,Nametext,Datasource,[Memo],nn"},
                {"adp_S_Item", "Item_ID,nn"},
            };
            for (const auto& [tabelle, spalten] : inhalt)
                cn.execute(
                    QString("Insert into %1 (Struktur_ID,%2) Select %3,%2 from %1 where Struktur_ID=%4")
                        .arg(tabelle, spalten, nach, von));
        }
        fuellen.commit();
    }
    ~Katalogbuero() { oDatenbank.reset(); }

    static cPRLAbschnitt Abschnitt(Bausteine& bausteine) {
        return cPRLAbschnitt("S.Pref='lang'", "1", {.Stand = "12/2026"}, bausteine);
    }
};

/// What somebody draws who only wants the same things at the same places.
struct Ding {
    QRectF ort; ///< a text begins at its corner
    QColor farbe = Qt::black;
    QString text = {};
    QFont font = {};
    enum { Text, Linie, Flaeche, Bild } art = Text;
};

QList<QList<Ding>> Dinge(const PrintDocument& druck) {
    static const QRegularExpression text(
        "^text (-?\\d+),(-?\\d+) \"(.*)\" ([\\d.]+)( bold)?( italic)?( #.*)?$"),
        ort("^(line|rectangle|picture) (-?\\d+),(-?\\d+) (-?\\d+),(-?\\d+)(?:.*(#\\w+))?");
    QList<QList<Ding>> seiten;
    for (int seite = 1; seite <= druck.pageCount(); ++seite) {
        seiten.emplaceBack();
        for (const QString& schritt : druck.steps(seite)) {
            if (const auto teil = text.match(schritt); teil.hasMatch()) {
                QFont font("Arial");
                font.setPixelSize(qRound(teil.captured(4).toDouble() * 20));
                font.setBold(!teil.captured(5).isEmpty());
                font.setItalic(!teil.captured(6).isEmpty());
                const QString farbe = teil.captured(7).trimmed();
                seiten.last() << Ding{{teil.captured(1).toDouble(), teil.captured(2).toDouble(), 0, 0},
                                      farbe.isEmpty() ? QColor(Qt::black) : QColor(farbe),
                                      teil.captured(3),
                                      font};
            } else if (const auto form = ort.match(schritt); form.hasMatch()) {
                const auto zahl = [&](int nummer) { return form.captured(nummer).toDouble(); };
                const QString art = form.captured(1);
                seiten.last() << Ding{.ort = QRectF(QPointF(zahl(2), zahl(3)), QPointF(zahl(4), zahl(5))),
                                      .farbe = QColor(form.captured(6)),
                                      .art = art == "line"      ? Ding::Linie
                                             : art == "picture" ? Ding::Bild
                                                                : Ding::Flaeche};
            }
        }
    }
    return seiten;
}

void blosses_Qt(const QList<QList<Ding>>& seiten, const QString& bilder, const QString& datei) {
    // As many different pictures as the price list has.
    QList<QImage> gelesen;
    for (const QFileInfo& bild : QDir(bilder).entryInfoList({"*.jpg"}))
        gelesen << QImage(bild.filePath());
    int naechstes = 0;
    QPdfWriter pdf(datei);
    pdf.setResolution(1440);
    pdf.setPageMargins({});
    QPainter painter(&pdf);
    for (const QList<Ding>& seite : seiten) {
        for (const Ding& ding : seite) {
            painter.setPen(ding.farbe);
            if (ding.art == Ding::Linie) {
                painter.drawLine(ding.ort.topLeft(), ding.ort.bottomRight());
            } else if (ding.art == Ding::Flaeche) {
                painter.fillRect(ding.ort, ding.farbe);
            } else if (ding.art == Ding::Bild) {
                painter.drawImage(ding.ort, gelesen[naechstes++ % gelesen.size()]);
            } else {
                QTextLayout layout(ding.text, ding.font, &pdf);
                layout.beginLayout();
                layout.createLine().setLineWidth(10'000);
                layout.endLayout();
                layout.draw(&painter, ding.ort.topLeft());
            }
        }
        pdf.newPage();
    }
}

} // namespace

static const bool gleichmaessig = bench::add("catalogue/last 50 of 500 pages : first 50", 1.3, [] {
    Katalogbuero buero;
    double erste = std::numeric_limits<double>::max(), letzte = erste;
    Bausteine bausteine;
    for (int lauf = 0; lauf < 4; ++lauf) {
        cPRLAbschnitt abschnitt = buero.Abschnitt(bausteine);
        const auto fuenfzig = [&] {
            QElapsedTimer uhr;
            uhr.start();
            for (int i = 0; i < 50; ++i)
                abschnitt.naechste_Seite();
            return double(uhr.nsecsElapsed());
        };
        const double anfang = fuenfzig();
        while (abschnitt.gezeichnet() < Seiten - 50)
            abschnitt.naechste_Seite();
        const double ende = fuenfzig();
        if (lauf > 0) { // pictures are read in the first one
            erste = qMin(erste, anfang);
            letzte = qMin(letzte, ende);
        }
    }
    return letzte / erste;
});

static const bool ganz = bench::add("catalogue/500 pages as PDF : bare Qt", 1.5, [] {
    Katalogbuero buero;
    const QString datei = buero.ordner.filePath("Katalog.pdf");
    std::shared_ptr<PrintDocument> druck;
    const double unser = bench::time([&] {
        Bausteine bausteine;
        cPRLAbschnitt abschnitt = buero.Abschnitt(bausteine);
        while (abschnitt.naechste_Seite()) {
        }
        druck = abschnitt.Dokument;
        writePdf(*druck, datei);
    });
    const QList<QList<Ding>> seiten = Dinge(*druck);
    const QString bilder = buero.ordner.filePath("Preisliste/Bausteine");
    const double bloss = bench::time([&] { blosses_Qt(seiten, bilder, datei); });
    return unser / bloss;
});
