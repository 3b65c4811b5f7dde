#include "catalogue/cPRLAbschnitt.h"

#include "catalogue/Seitenlayout.h"
#include "database/cl_Datenbank.h"
#include "platform/print/PrintOutput.h"
#include "platform/text/Error.h"

cPRLAbschnitt::cPRLAbschnitt(const QString& Seiten, const QString& Name, const Preise& preise,
                             Bausteine& bausteine)
    : Dokument(std::make_shared<PrintDocument>(paperOf())), Bausteine_(bausteine) {
    Vorlage_.PreisFaktor = preise.Faktor;
    Recordset zeilen(oDatenbank->cn, "Select S.Struktur_ID from adp_Struktur as S where " + Seiten
                                         + " order by S.Reg,S.Kapitel,S.Seite,S.Struktur_ID");
    while (zeilen.next())
        Seiten_ << zeilen[0].whole();
    if (Seiten_.isEmpty())
        throw Error("Hier gibt es keine Seiten.");
    Dokument->settings.marginLeft = 900;
    Dokument->settings.marginRight = 600;
    Dokument->settings.marginTop = 300;
    Dokument->settings.marginBottom = 800;
    Dokument->start(("Preisliste " + Name).trimmed());
    Dokument->setFooter("Stand: " + preise.Stand
                        + "|Alle Preise verstehen sich zzgl. der jeweiligen gesetzlichen Mehrwertsteuer.\n"
                          "Preisänderungen und Änderungen in der technischen Ausführung vorbehalten.");
}

bool cPRLAbschnitt::naechste_Seite() {
    if (gezeichnet_ == Seiten_.size()) {
        Dokument->end();
        return false;
    }
    if (gezeichnet_ > 0)
        Dokument->newPage();
    constexpr int auf_einmal = 20; // costs the database little more than one
    if (gelesen_.isEmpty())
        gelesen_ = Vorlage_.cLoadSeiten(Seiten_.mid(gezeichnet_, auf_einmal));
    Seitenlayout(*Dokument, Bausteine_).zeichnen(gelesen_.takeFirst());
    ++gezeichnet_;
    return true;
}
