#include "browser/Vorgangsbaum.h"

#include "../documents/Vorgangsbuero.h"
#include "browser/Kundenvorgaenge.h"
#include "documents/Vorgangsablauf.h"
#include "platform/forms/Window.h"
#include "platform/text/Dates.h"

class VorgangsbaumTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void listsACustomersDocuments();
    void findsCustomersByName();
    void findsCustomersByNumber();
    void opensDocuments();
    void tellsWhatIsPointedAt();
    void showsTheOpenDocument();
    void readsDocumentsAgain();
    void addsTheBranchesOfJournals();
};

/// The column of a window in which nothing is open yet.
struct Baumspalte : Vorgangsbuero {
    Baumspalte() {
        baum.resize(300, 800);
        baum.show();
        baum.Laden_Vorgangsbaum();
        on(&baum, &Vorgangsbaum::Dokument_oeffnen, &baum, [this](Beleg vorgangstyp, qint64 id) {
            geoeffnet << Dokumentart::von(vorgangstyp).Name + u' ' + QString::number(id);
        });
        on(&baum, &Vorgangsbaum::gewaehlt, &baum, [this](const Gewaehltes& gewaehltes) {
            gewaehlt = QString::number(gewaehltes.id_Kunde);
            if (gewaehltes.vorgangstyp)
                gewaehlt += Vorgangskey(*gewaehltes.vorgangstyp, gewaehltes.ids[0]);
        });
    }

    /// What stands below a node, as "key:text[picture](...)".
    QString unter(const QString& key) const {
        QStringList zeilen;
        for (const QString& kind : tree->children(key)) {
            const TreeNode node = tree->node(kind);
            zeilen << node.key + u':' + node.text
                          + (node.picture.isEmpty() || node.picture == "offen" ? QString()
                                                                               : "[" + node.picture + "]")
                          + (tree->childCount(kind) > 0 ? "(" + unter(kind) + ")" : QString());
        }
        return zeilen.join(u' ');
    }

    void klick(const QString& key) const {
        QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, ort(key));
    }
    void doppelklick(const QString& key) const {
        klick(key);
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, ort(key));
    }
    void taste(int taste) const { QTest::keyClick(tree, Qt::Key(taste)); }

    Vorgangsstand stand;
    Vorgangsbaum baum{stand};
    Tree* tree = findControl<Tree>(&baum, "tree_left");
    QStringList geoeffnet;
    QString gewaehlt; ///< customer and document at which the user points

private:
    QPoint ort(const QString& key) const {
        QPoint punkt(290, 2);
        while (tree->nodeAt(punkt).key != key && punkt.y() < tree->height())
            punkt.ry() += 4;
        return punkt;
    }
};

/// Quotation 1 of the first customer, converted into order 2 with three invoices, the last of them final and
/// credited by a fourth.
static void Auftrag_mit_Rechnungen(Vorgangsbuero& buero) {
    buero.run("Update Nummern set ANummer=16,RNummer=99");
    buero.run("Insert into Adressen (Suchname,Nummer) values ('Lindt',7)");
    const auto angebot = Neuer_Vorgang(Beleg::Angebot, 1);
    buero.eingeben(angebot->Positionen, {"1|PU-100|Pumpe|2|12,5"});
    angebot->suchname = "Lindt";
    angebot->speichern();
    Auftrag_aus_Angebot(1)->speichern();
    for (const auto& [typ, art] : {std::pair(3, "Anzahlung"), {1, "Teilrechnung"}, {0, "Rechnung"}}) {
        const auto rechnung = Schlussrechnung_aus_Auftrag(2);
        rechnung->Vorgangsart = art;
        rechnung->Vorgangstyp_id = typ;
        rechnung->speichern();
    }
    Gutschrift_aus_Rechnung(3)->speichern();
}

void VorgangsbaumTest::listsACustomersDocuments() {
    Baumspalte spalte;
    Auftrag_mit_Rechnungen(spalte);
    Gutschrift_aus_Rechnung(3)->speichern();
    for (const char* werte : {"1,18,120,'Lindt'", "1,19,80,Null", "1,20,200,'x'", "2,21,100,'Otto'"})
        spalte.run(QString("Insert into Vorgang (Adressen_id,Nummer,stufe,Suchname) values (%1)").arg(werte));
    // of another customer's order, without an order, cancelled, for a delivery
    for (const char* werte : {"200,6,Null,Null", "201,Null,Null,Null", "202,0,%1,Null", "203,3,Null,9"})
        spalte.run(
            "Insert into Rechnung (Adressen_id,Nummer,Vorgang_id,Datum_Storno,Lieferschein_id) values (1,"
            + QString(werte).replace("%1", oDatenbank->inSQL_Datetime(text::today())) + ")");
    spalte.run("Insert into Mahnung (Adressen_id,Nummer,Mahnungsart) values (1,1,'Erinnerung')");

    spalte.baum.Anzeigen_Kundenknoten(1);
    QCOMPARE(spalte.unter("Kroot"),
             "K1.1:Lindt(n0.1:AN000017 - Lindt[überführt] n0.4:AN000019 "
             "u0.2:A000017 - Lindt[berechnet](r0.1:R000100 - Anzahlung r0.2:R000101 - Teilrechnung "
             "r0.3:R000102 - Rechnung[Schlußrechnung] r0.4:G000102 - Gutschrift "
             "r0.5:G000102/2 - Gutschrift) "
             "u0.3:A000018 - Lindt[überführt](r0.9:R000203) r0.6:R000200 r0.7:R000201 m0.1:M1 - Erinnerung)");
    QVERIFY(spalte.tree->isOpen("u0.2"));

    spalte.stand.Rechnung = false;
    spalte.baum.Anzeigen_Kundenknoten(1);
    QCOMPARE(spalte.unter("K1.1"), "n0.1:AN000017 - Lindt[überführt] n0.4:AN000019 u0.2:A000017 - Lindt "
                                   "u0.3:A000018 - Lindt[überführt]");
}

void VorgangsbaumTest::findsCustomersByName() {
    Baumspalte spalte;
    for (const char* name : {"Lindt", "O''Neil", "Li_s", "L", "LIebig"})
        spalte.run(QString("Insert into Adressen (Suchname) values ('%1')").arg(name));
    spalte.run("Insert into Vorgang (Adressen_id,Nummer,stufe) values (2,18,80)");
    QCOMPARE(spalte.unter("Kroot"), "Suchen:Suchen K:Kunden[Kunden]");
    spalte.doppelklick("K");
    QCOMPARE(spalte.unter("K"), "KL:L KO:O");
    spalte.doppelklick("KL");
    QCOMPARE(spalte.unter("KL"), "KL.:L KLi:LI");
    spalte.doppelklick("KL.");
    QCOMPARE(spalte.unter("KL."), "K1.4:L");
    spalte.doppelklick("KLi");
    QCOMPARE(spalte.unter("KLi"), "K1.3:Li_s K1.5:LIebig K1.1:Lindt");
    spalte.doppelklick("KO");
    spalte.doppelklick("KO'");
    spalte.doppelklick("K1.2");
    QCOMPARE(spalte.unter("KO'"), "K1.2:O'Neil(n0.1:AN000018)");

    // Closed and opened again, a branch tells what is new.
    spalte.run("Insert into Vorgang (Adressen_id,Nummer,stufe) values (2,19,100)");
    spalte.doppelklick("K1.2");
    QVERIFY(!spalte.tree->isOpen("K1.2"));
    spalte.taste(Qt::Key_Right);
    QCOMPARE(spalte.unter("K1.2"), "n0.1:AN000018 u0.2:A000019");
}

void VorgangsbaumTest::findsCustomersByNumber() {
    Baumspalte spalte;
    Auftrag_mit_Rechnungen(spalte);
    spalte.run("Insert into Adressen (Suchname,Nummer) values ('Otto',17)");
    spalte.run("Update Vorgang set Suchname='Bad'");
    auto* suche = findControl(&spalte.baum, "Frm_search");
    const auto suchen = [&](const char* feld, int nummer) {
        auto* box = findControl<NumberBox>(&spalte.baum, feld);
        box->setNumber(nummer);
        QTest::keyClick(box, Qt::Key_Return);
        return spalte.tree->children("Kroot").join(u' ');
    };
    QVERIFY(suche->isHidden());
    spalte.klick("Suchen");
    QVERIFY(!suche->isHidden());
    QCOMPARE(suchen("tx_VNr", 17), "K0.1");
    QCOMPARE(spalte.tree->selected().key, "K0.1"); // from where the keys go on
    QCOMPARE(spalte.gewaehlt, "1");                // a new document would be for him
    QVERIFY(spalte.tree->isOpen("K0.1"));
    QCOMPARE(spalte.tree->childCount("K0.1"), 2);
    QCOMPARE(suchen("Tx_Knr", 17), "K0.2");
    QCOMPARE(suchen("Tx_Rnr", 999), "K0.2");
    QCOMPARE(spalte.dialogs.asked(), QStringList{"Die Nummer 999 gibt es nicht."});
    QCOMPARE(findControl<NumberBox>(&spalte.baum, "Tx_Rnr")->text(), "999");

    // The button looks for the number typed last.
    auto* knopf = findControl<QPushButton>(&spalte.baum, "cmd_search");
    const auto tippen = [&](const char* feld, const char* nummer) {
        auto* box = findControl<NumberBox>(&spalte.baum, feld);
        box->selectAll();
        QTest::keyClicks(box, nummer);
        knopf->click();
        return spalte.unter("Kroot").left(10);
    };
    QCOMPARE(tippen("Tx_Rnr", "102"), "K0.1:Lindt");
    QCOMPARE(tippen("Tx_Knr", "17"), "K0.2:Otto");
    for (const char* feld : {"tx_VNr", "Tx_Knr", "Tx_Rnr"})
        findControl<NumberBox>(&spalte.baum, feld)->clear();
    knopf->click();
    QVERIFY(suche->isHidden());

    spalte.doppelklick("Kroot");
    QCOMPARE(spalte.unter("Kroot"), "Suchen:Suchen K:Kunden[Kunden]");
    QVERIFY(spalte.tree->isOpen("Kroot"));
}

void VorgangsbaumTest::opensDocuments() {
    Baumspalte spalte;
    Auftrag_mit_Rechnungen(spalte);
    spalte.run("Insert into Mahnung (Adressen_id,Nummer) values (1,1)");
    spalte.baum.Anzeigen_Kundenknoten(1);
    spalte.doppelklick("n0.1");
    spalte.doppelklick("m0.1");
    spalte.klick("u0.2");
    spalte.taste(Qt::Key_Right);
    spalte.taste(Qt::Key_Down);
    spalte.taste(Qt::Key_Return);
    QCOMPARE(spalte.geoeffnet, QStringList({"Angebot 1", "Mahnung 1", "Auftrag 2", "Rechnung 1"}));
    QVERIFY(spalte.tree->isOpen("u0.2"));

    // Saving the open document may rebuild the tree meanwhile.
    on(&spalte.baum, &Vorgangsbaum::Dokument_oeffnen, this, [&] { spalte.baum.Laden_Vorgangsbaum(); });
    spalte.doppelklick("u0.2");
    QCOMPARE(spalte.geoeffnet.last(), "Auftrag 2");
}

void VorgangsbaumTest::tellsWhatIsPointedAt() {
    Baumspalte spalte;
    Auftrag_mit_Rechnungen(spalte);
    spalte.baum.Anzeigen_Kundenknoten(1);
    spalte.klick("n0.1");
    QCOMPARE(spalte.gewaehlt, "1n0.1");
    spalte.taste(Qt::Key_Down);
    QCOMPARE(spalte.gewaehlt, "1u0.2");
    for (const auto& [key, gewaehlt] :
         {std::pair("r0.3", "1r0.3"), {"Y", ""}, {"r0.3", "1r0.3"}, {"Kroot", "0"}}) {
        spalte.gewaehlt.clear();
        spalte.klick(key);
        QCOMPARE(spalte.gewaehlt, gewaehlt);
    }
}

void VorgangsbaumTest::showsTheOpenDocument() {
    Baumspalte spalte;
    Auftrag_mit_Rechnungen(spalte);
    spalte.baum.Anzeigen_Kundenknoten(0);
    QCOMPARE(spalte.tree->childCount("Kroot"), 2);
    spalte.stand.oVorgang = std::make_unique<Cl_Vorgang>(Beleg::Auftrag);
    spalte.stand.oVorgang->Laden(2);
    spalte.baum.Anzeigen_Kundenknoten(1);
    QCOMPARE(spalte.baum.gewaehlter_Knoten().key, "u0.2");

    // Where he is in the tree, the others stay there.
    spalte.doppelklick("Kroot");
    for (const char* key : {"K", "KL", "KLi"})
        spalte.doppelklick(key);
    spalte.baum.Anzeigen_Kundenknoten(1, "r0.1");
    QCOMPARE(spalte.baum.gewaehlter_Knoten().key, "r0.1");
    QVERIFY(spalte.tree->has("Suchen"));
}

void VorgangsbaumTest::readsDocumentsAgain() {
    Baumspalte spalte;
    Auftrag_mit_Rechnungen(spalte);
    spalte.baum.Anzeigen_Kundenknoten(1);
    spalte.klick("r0.3");
    Rechnung_stornieren(4);
    Rechnung_stornieren(3);
    spalte.baum.auffrischen();
    QCOMPARE(spalte.tree->children("u0.2"), QStringList({"r0.1", "r0.2"}));
    QCOMPARE(spalte.tree->node("u0.2").picture, "überführt"); // a final invoice can follow again
    QCOMPARE(spalte.baum.gewaehlter_Knoten().key, "K1.1");

    spalte.klick("Kroot"); // and looks elsewhere
    Rechnung_stornieren(2);
    spalte.run("Update Adressen set Suchname='Lindt & Sohn'");
    spalte.baum.auffrischen();
    QCOMPARE(spalte.tree->node("K1.1").text, "Lindt & Sohn");
    QCOMPARE(spalte.tree->children("u0.2"), QStringList("r0.1"));
    QCOMPARE(spalte.baum.gewaehlter_Knoten().key, "Kroot");
}

void VorgangsbaumTest::addsTheBranchesOfJournals() {
    Baumspalte spalte;
    QCOMPARE(spalte.tree->children({}), QStringList({"Kroot", "Y"}));
    spalte.run("Delete from Konto");
    spalte.run("Insert into Konto (Konto,Kontoname) values ('1200','Bank')");
    spalte.run("Insert into Vorgang (Suchname,stufe) values ('Lindt',80)");
    spalte.baum.Laden_Vorgangsbaum(true);
    QCOMPARE(spalte.tree->children({}),
             QStringList({"Kroot", "Angebot", "Auftrag", "Rroot", "Zroot", "Mroot", "Y"}));
    QCOMPARE(spalte.unter("Zroot"), "Z1200:1200 - Bank");
    spalte.doppelklick("Angebot");
    spalte.doppelklick("NL");
    QCOMPARE(spalte.unter("Angebot"), "NL:L(NLi:Li)");
    spalte.doppelklick("Rroot");
    QCOMPARE(spalte.tree->childCount("Rroot"), 5);

    TreeNode gezeigt;
    on(&spalte.baum, &Vorgangsbaum::Journal_zeigen, this, [&](const TreeNode& node) { gezeigt = node; });
    spalte.klick("R3");
    QTRY_COMPARE(gezeigt.text, "Abschlagsrechn. m. SR");
    spalte.doppelklick("Mroot");
    spalte.doppelklick("Angebot"); // opens or closes
    QCOMPARE(gezeigt.text, "Mahnungen");
}

REGISTER_TEST(VorgangsbaumTest)
#include "VorgangsbaumTest.moc"
