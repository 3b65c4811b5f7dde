#include "printengine/Planungstabelle.h"

#include "database/Arbeitsdatenbank.h"
#include "database/Lesen.h"
#include "platform/text/Case.h"
#include "platform/text/Format.h"
#include "printengine/Tabellendruck.h"

namespace {

bool ist(const cFeld& feld, QStringView name) {
    return text::same(feld.Feldname, name);
}

constexpr double eng = 40;

class Planungstabelle {
public:
    Planungstabelle(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                    Recordset& rs)
        : rs_(rs), layout_(layout), Lieferung_(rs.fieldIndex("LSGruppe") >= 0),
          tabelle_(druck, layout, felder) {}

    void flach(const QList<Packliste::Posten>& zeilen, double Bottomspace);
    QList<Packliste> gegliedert(double Bottomspace);

private:
    struct Tabellenzeile {
        QStringList Zellen;
        QFont Schrift;
        double Abstand, Hoehe;
    };

    int Stufe() const { return int(rs_["Stufe"].wholeOr(0)); }
    bool istArtikel() const { return Stufe() == arbeitsdatenbank.Stufe_Artikel; }
    bool geliefert() const { return rs_["Menge"].numberOr(0) != 0; }

    void Teile(qint64 oben, int Ebene, const QString& Vorsatz);
    void packen(qint64 oben, const QString& gruppe);
    int Gruppennummer(const QString& gruppe);
    void Legende();

    void Zeile(const QString& Pos, const Value& Menge, bool mitMenge = true, bool haftet = false);
    void anfuegen(const QStringList& zellen, bool haftet);
    void drucken(double Bottomspace = 0);

    Recordset& rs_;
    const Dokumentlayout_Werte& layout_;
    const bool Lieferung_;
    Tabellendruck tabelle_;
    QHash<qint64, QList<int>> Teile_; ///< rows by the one they belong to
    QList<Packliste> Gruppen_;
    QHash<QStringList, qsizetype> Plaetze_; ///< of the articles in their groups
    QList<Tabellenzeile> Block_;            ///< the last rows, which share a page; not yet printed
    bool unter_Kopf_ = false;               ///< the last row heads others
};

/// A row, in the looks that the table has now. One that `haftet` stays on the page of the row before.
void Planungstabelle::anfuegen(const QStringList& zellen, bool haftet) {
    if (!haftet) {
        const QFont schrift = tabelle_.Schrift;
        const double abstand = tabelle_.Abstand;
        drucken();
        tabelle_.Schrift = schrift;
        tabelle_.Abstand = abstand;
    }
    Block_.append({zellen, tabelle_.Schrift, tabelle_.Abstand, tabelle_.Hoehe(zellen)});
}

void Planungstabelle::drucken(double Bottomspace) {
    double hoehe = Bottomspace;
    for (const Tabellenzeile& zeile : std::as_const(Block_))
        hoehe += zeile.Hoehe;
    for (const Tabellenzeile& zeile : std::exchange(Block_, {})) {
        tabelle_.Schrift = zeile.Schrift;
        tabelle_.Abstand = zeile.Abstand;
        hoehe -= zeile.Hoehe;
        tabelle_.Platz_schaffen(zeile.Hoehe, hoehe);
        tabelle_.Zeile(zeile.Zellen);
    }
}

void Planungstabelle::Zeile(const QString& Pos, const Value& Menge, bool mitMenge, bool haftet) {
    QStringList zellen;
    for (const cFeld& feld : tabelle_.Spalten()) {
        const Value wert = ist(feld, u"Menge") ? Menge : rs_[feld.Feldname];
        if (ist(feld, u"Pos"))
            zellen << Pos;
        else if (!mitMenge && (ist(feld, u"Menge") || ist(feld, u"ME")))
            zellen << QString();
        else if (ist(feld, u"Gruppe"))
            zellen << (wert.isEmpty() ? QString() : QString::number(Gruppennummer(wert.text())));
        else if (ist(feld, u"Matchcode") && wert.text().endsWith("_001"))
            zellen << wert.text().chopped(4); // the office's main supplier
        else
            zellen << text::format(wert, feld.Formatstring.isEmpty() ? QString("@") : feld.Formatstring);
    }
    anfuegen(zellen, haftet && unter_Kopf_);
    unter_Kopf_ = !mitMenge;
}

void Planungstabelle::flach(const QList<Packliste::Posten>& zeilen, double Bottomspace) {
    tabelle_.Abstand = eng;
    for (int nummer = 0; const auto& [satz, menge] : zeilen) {
        rs_.goTo(satz);
        tabelle_.Schrift = layout_.TabFont[Stufe() == arbeitsdatenbank.Stufe_Leistung ? 1 : 2];
        if (istArtikel())
            tabelle_.Schrift.setBold(false);
        Zeile(QString::number(++nummer), menge);
    }
    drucken(Bottomspace);
}

int Planungstabelle::Gruppennummer(const QString& gruppe) {
    int nummer = 0;
    while (nummer < Gruppen_.size() && !text::same(Gruppen_[nummer].Gruppe, gruppe))
        ++nummer;
    if (nummer == Gruppen_.size())
        Gruppen_.append({gruppe});
    return nummer + 1;
}

void Planungstabelle::Teile(qint64 oben, int Ebene, const QString& Vorsatz) {
    for (int nummer = 0; const int satz : Teile_.value(oben)) {
        rs_.goTo(satz);
        const QString Pos = Vorsatz + QString::number(++nummer);
        const qint64 id = rs_["IDSubitems"].whole();
        const bool hat_Teile = Teile_.contains(id);
        const QString gruppe = Feldwert(rs_, "LSGruppe").text();
        if (!gruppe.isEmpty() && (hat_Teile || Ebene > 1)) {
            Gruppennummer(gruppe);
            if (Ebene > 1)
                continue;
        }
        const bool leistung = Ebene == 1 && Stufe() == arbeitsdatenbank.Stufe_Leistung;
        if (!hat_Teile && !(Lieferung_ ? geliefert() : istArtikel() || leistung))
            continue;
        const bool mitMenge = Lieferung_ ? !hat_Teile : istArtikel();
        tabelle_.Schrift = layout_.TabFont[Ebene == 1 ? 1 : 2];
        tabelle_.Abstand = Ebene == 1 ? 100 : eng;
        if (Ebene > 1 && mitMenge)
            tabelle_.Schrift.setBold(false);
        Zeile(Pos, rs_["Menge"], mitMenge, Ebene > 1);
        Teile(id, Ebene + 1, Pos + ".");
    }
}

/// What the group's number stands for.
void Planungstabelle::Legende() {
    if (Block_.isEmpty())
        return;
    tabelle_.Schrift = layout_.TabFont[1];
    tabelle_.Abstand = 100;
    for (int nummer = 1; const Packliste& gruppe : std::as_const(Gruppen_)) {
        QStringList zellen;
        for (const cFeld& feld : tabelle_.Spalten())
            zellen << (ist(feld, u"Matchcode")  ? "P" + QString::number(nummer)
                       : ist(feld, u"Kurztext") ? gruppe.Gruppe
                                                : QString());
        anfuegen(zellen, true);
        ++nummer;
    }
}

/// What has no parts goes to the group nearest above it. A position stands on the delivery note itself.
void Planungstabelle::packen(qint64 oben, const QString& gruppe) {
    for (const int satz : Teile_.value(oben)) {
        rs_.goTo(satz);
        const QString eigene = rs_["LSGruppe"].text();
        const QString& hier = eigene.isEmpty() ? gruppe : eigene;
        const bool einzeln = !Teile_.contains(rs_["IDSubitems"].whole());
        if (einzeln && oben != 0 && geliefert() && !hier.isEmpty()) {
            const int nummer = Gruppennummer(hier);
            QList<Packliste::Posten>& artikel = Gruppen_[nummer - 1].Artikel;
            QStringList gleich{QString::number(nummer)};
            for (const char* feld : {"Artikel_id", "Matchcode", "Kurztext", "ME"})
                gleich << rs_[feld].text();
            const qsizetype platz = Plaetze_.value(gleich, artikel.size());
            if (platz == artikel.size()) {
                Plaetze_.insert(gleich, platz);
                artikel.append({satz, 0});
            }
            artikel[platz].Menge += rs_["Menge"].numberOr(0);
        }
        packen(rs_["IDSubitems"].whole(), hier);
    }
}

QList<Packliste> Planungstabelle::gegliedert(double Bottomspace) {
    for (int satz = 0; rs_.goTo(satz); ++satz)
        Teile_[rs_["Parent_id"].wholeOr(0)] << satz;
    Teile(0, 1, {});
    Legende();
    drucken(Bottomspace);
    if (rs_.fieldIndex("LSGruppe") < 0)
        return {};
    packen(0, {});
    const int nummer = rs_.fieldIndex("Matchcode");
    for (Packliste& gruppe : Gruppen_)
        std::ranges::sort(gruppe.Artikel, [&](const Packliste::Posten& a, const Packliste::Posten& b) {
            return text::compare(rs_.value(a.Satz, nummer).text(), rs_.value(b.Satz, nummer).text()) < 0;
        });
    return Gruppen_;
}

} // namespace

void ALTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& rs, double Bottomspace) {
    QList<Packliste::Posten> zeilen;
    while (rs.next())
        zeilen.append({rs.row(), rs["Menge"].numberOr(0)});
    ALTabellendruck(druck, layout, felder, rs, zeilen, Bottomspace);
}

void ALTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& rs, const QList<Packliste::Posten>& zeilen, double Bottomspace) {
    Planungstabelle(druck, layout, felder, rs).flach(zeilen, Bottomspace);
}

QList<Packliste> PLTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout,
                                 const cFeldliste& felder, Recordset& rs, double Bottomspace) {
    return Planungstabelle(druck, layout, felder, rs).gegliedert(Bottomspace);
}
