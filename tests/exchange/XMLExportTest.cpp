/*
 * Checks that an XML export of one article record rounds the price, keeps a fractional quantity
 * and leaves out a null field.
 */
#include "exchange/XMLExport.h"

#include "Test.h"
#include "WorkingOffice.h"

class XMLExportTest : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void writesWholeCents();
};

void XMLExportTest::writesWholeCents() {
    WorkingOffice office;
    office.run("Insert into Artikel (Matchcode,VK_Liste,EK_Manuell,Menge) values ('A',13646.5,Null,2.5)");
    XMLExport datei("C:\\L.xml", "Liste");
    Recordset artikel(oDatenbank->cn, "Select VK_Liste,EK_Manuell,Menge from Artikel");
    QVERIFY(artikel.next());
    datei.Spalten(artikel);
    datei.speichern();
    // 13646.5 becomes 13647, the Null in EK_Manuell gives no element at all, and Menge gets a
    // decimal comma.
    QCOMPARE(files::readBytes("C:\\L.xml"), "<Liste><VK_Liste>13647</VK_Liste><Menge>2,5</Menge></Liste>");
}

REGISTER_TEST(XMLExportTest)
#include "XMLExportTest.moc"
