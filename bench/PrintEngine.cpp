#include "Measure.h"
#include "database/Arbeitsdatenbank.h"
#include "database/NeuesBuero.h"
#include "platform/print/PrintOutput.h"
#include "printwindow/Ausgabe_Vorgang.h"
#include "printwindow/Druckabfragen.h"

#include <QPdfWriter>
#include <QRegularExpression>
#include <QTemporaryDir>

// A job of 200 quotations with 50 positions each, every tenth with a long text.
namespace {

constexpr int Angebote = 200;

struct Druckbuero {
    QTemporaryDir ordner;
    Druckauftrag auftrag{.Druckform = Beleg::Angebot, .Variante = 2};
    cFeldliste felder;

    Druckbuero() {
        Buero_anlegen(ordner.path(), {SAMPLE "/every-office", SAMPLE "/sample-office"});
        INI_Laden();
        oDatenbank = std::make_unique<cl_Datenbank>();
        oDatenbank->Login_ini("Allgemein", false);
        oDatenbank->checkopen();
        Arbeitsdatenbank_oeffnen();
        Connection& cn = oDatenbank->cn;
        Transaction fuellen(cn);
        for (int angebot = 1; angebot <= Angebote; ++angebot) {
            cn.execute(QString("Insert into Vorgang (Nummer,Adressen_id,stufe,Vorgangsdatum,VK_preis,VK_mwst,"
                               "VK_brutto,MWST_Satz,Nachlass_netto) values (%1,%2,80,#12/24/2026#,'100000',"
                               "'19000','119000','1900','0')")
                           .arg(angebot)
                           .arg(angebot % 20 + 1));
            auftrag.ids << cn.lastKey();
            for (int pos = 1; pos <= 50; ++pos)
                cn.execute(
                    QString("Insert into Vorgang_pos (Vorgang_id,nn,Postyp,Matchcode,Kurztext,"
                            "Menge_gesamt,VK_preis,VK_Liste,Langposition,Langtext) values (%1,%2,1,"
                            "'PU-%2','Rohrbogen 90° verzinkt, mit Muffe und Dichtring',%2,'1234','1234',"
                            "%3,%4)")
                        .arg(auftrag.ids.last())
                        .arg(pos)
                        .arg(pos % 10 == 0)
                        .arg(pos % 10 == 0 ? "'" + QString("Mit Dämmung und Schellen. ").repeated(20) + "'"
                                           : "Null"));
        }
        fuellen.commit();
        felder = Positionsfelder(Beleg::Angebot, auftrag.Variante, true);
    }
    ~Druckbuero() { oDatenbank.reset(); }
};

/// What is left when somebody only wants the same texts at the same places.
struct Text {
    QPointF ort;
    QString text;
    QFont font;
};

QList<QList<Text>> Texte(const PrintDocument& druck) {
    static const QRegularExpression schritt("^text (-?\\d+),(-?\\d+) \"(.*)\" ([\\d.]+)( bold)?");
    QList<QList<Text>> seiten;
    for (int seite = 1; seite <= druck.pageCount(); ++seite) {
        seiten.emplaceBack();
        for (const QString& zeile : druck.steps(seite)) {
            const auto teil = schritt.match(zeile);
            if (!teil.hasMatch())
                continue;
            QFont font("Arial");
            font.setPixelSize(qRound(teil.captured(4).toDouble() * 20));
            font.setBold(!teil.captured(5).isEmpty());
            seiten.last().append(
                {{teil.captured(1).toDouble(), teil.captured(2).toDouble()}, teil.captured(3), font});
        }
    }
    return seiten;
}

void blosses_Qt(const QList<QList<Text>>& seiten, const QString& datei) {
    QPdfWriter pdf(datei);
    pdf.setResolution(1440);
    pdf.setPageMargins({});
    QPainter painter(&pdf);
    for (const QList<Text>& seite : seiten) {
        for (const Text& text : seite) {
            QTextLayout layout(text.text, text.font, &pdf);
            layout.beginLayout();
            layout.createLine().setLineWidth(10'000);
            layout.endLayout();
            layout.draw(&painter, text.ort);
        }
        pdf.newPage();
    }
}

} // namespace

static const bool gleichmaessig = bench::add("printengine/last 50 of 200 quotations : first 50", 1.3, [] {
    Druckbuero buero;
    cl_PrintV druck;
    double erste = std::numeric_limits<double>::max(), letzte = erste;
    for (int lauf = 0; lauf < 3; ++lauf) {
        QElapsedTimer uhr;
        QList<qint64> anfang; // of each quotation
        druck.Seitenwechsel = [&] {
            if (druck.VorgangSeite == 1)
                anfang << uhr.nsecsElapsed();
        };
        uhr.start();
        Ausgabe_Vorgang(druck, buero.auftrag, buero.felder);
        erste = qMin(erste, double(anfang[50] - anfang[0]));
        letzte = qMin(letzte, double(anfang[Angebote - 1] - anfang[Angebote - 51]));
    }
    return letzte / erste;
});

static const bool ganz = bench::add("printengine/200 quotations as PDF : bare Qt", 1.5, [] {
    Druckbuero buero;
    const QString datei = buero.ordner.filePath("Angebote.pdf");
    cl_PrintV druck;
    const double unser = bench::time([&] {
        Ausgabe_Vorgang(druck, buero.auftrag, buero.felder);
        writePdf(druck, datei);
    });
    const QList<QList<Text>> seiten = Texte(druck);
    return unser / bench::time([&] { blosses_Qt(seiten, datei); });
});
