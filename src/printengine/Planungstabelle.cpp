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
        : rs_(rs), layout_(layout), tabelle_(druck, layout, felder) {}

    void flach(const QList<Packliste::Posten>& zeilen);
    QList<Packliste> gegliedert();

private:
    int Stufe() const { return int(rs_["Stufe"].wholeOr(0)); }
    bool istArtikel() const { return Stufe() == arbeitsdatenbank.Stufe_Artikel; }

    void Teile(qint64 oben, int Ebene, const QString& Vorsatz);
    void packen(qint64 oben, const QString& gruppe);
    int Gruppennummer(const QString& gruppe);
    void Legende();

    void Zeile(const QString& Pos, const Value& Menge, bool mitMenge = true);
    void drucken(const QStringList& zellen, bool Kopf = false);

    Recordset& rs_;
    const Dokumentlayout_Werte& layout_;
    Tabellendruck tabelle_;
    QHash<qint64, QList<int>> Teile_; ///< rows by the one they belong to
    QList<Packliste> Gruppen_;
    QHash<QStringList, qsizetype> Plaetze_; ///< of the articles in their groups
    bool gedruckt_ = false;
};

/// What heads other rows has one of them below it on its page.
void Planungstabelle::drucken(const QStringList& zellen, bool Kopf) {
    const double hoehe = tabelle_.Hoehe(zellen);
    tabelle_.Platz_schaffen(hoehe, Kopf ? hoehe : 0);
    tabelle_.Zeile(zellen);
    gedruckt_ = true;
}

void Planungstabelle::Zeile(const QString& Pos, const Value& Menge, bool mitMenge) {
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
    drucken(zellen, !mitMenge);
}

void Planungstabelle::flach(const QList<Packliste::Posten>& zeilen) {
    tabelle_.Abstand = eng;
    for (int nummer = 0; const auto& [satz, menge] : zeilen) {
        rs_.goTo(satz);
        tabelle_.Schrift = layout_.TabFont[Stufe() == arbeitsdatenbank.Stufe_Leistung ? 1 : 2];
        if (istArtikel())
            tabelle_.Schrift.setBold(false);
        Zeile(QString::number(++nummer), menge);
    }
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
        if (const QString gruppe = Feldwert(rs_, "LSGruppe").text(); !gruppe.isEmpty()) {
            Gruppennummer(gruppe);
            if (Ebene > 1)
                continue;
        }
        const bool leistung = Ebene == 1 && Stufe() == arbeitsdatenbank.Stufe_Leistung;
        if (!Teile_.contains(id) && !istArtikel() && !leistung)
            continue;
        tabelle_.Schrift = layout_.TabFont[Ebene == 1 ? 1 : 2];
        tabelle_.Abstand = Ebene == 1 ? 100 : eng;
        if (Ebene > 1 && istArtikel())
            tabelle_.Schrift.setBold(false);
        Zeile(Pos, rs_["Menge"], istArtikel());
        Teile(id, Ebene + 1, Pos + ".");
    }
}

/// What the group's number stands for.
void Planungstabelle::Legende() {
    if (!gedruckt_)
        return;
    tabelle_.Schrift = layout_.TabFont[1];
    tabelle_.Abstand = 100;
    for (int nummer = 1; const Packliste& gruppe : std::as_const(Gruppen_)) {
        QStringList zellen;
        for (const cFeld& feld : tabelle_.Spalten())
            zellen << (ist(feld, u"Matchcode")  ? "P" + QString::number(nummer)
                       : ist(feld, u"Kurztext") ? gruppe.Gruppe
                                                : QString());
        drucken(zellen);
        ++nummer;
    }
}

/// Each article goes to the group nearest above it.
void Planungstabelle::packen(qint64 oben, const QString& gruppe) {
    for (const int satz : Teile_.value(oben)) {
        rs_.goTo(satz);
        const QString eigene = rs_["LSGruppe"].text();
        const QString& hier = eigene.isEmpty() ? gruppe : eigene;
        if (istArtikel() && !hier.isEmpty()) {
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

QList<Packliste> Planungstabelle::gegliedert() {
    for (int satz = 0; rs_.goTo(satz); ++satz)
        Teile_[rs_["Parent_id"].wholeOr(0)] << satz;
    Teile(0, 1, {});
    Legende();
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
                     Recordset& rs) {
    QList<Packliste::Posten> zeilen;
    while (rs.next())
        zeilen.append({rs.row(), rs["Menge"].numberOr(0)});
    ALTabellendruck(druck, layout, felder, rs, zeilen);
}

void ALTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout, const cFeldliste& felder,
                     Recordset& rs, const QList<Packliste::Posten>& zeilen) {
    Planungstabelle(druck, layout, felder, rs).flach(zeilen);
}

QList<Packliste> PLTabellendruck(cl_PrintV& druck, const Dokumentlayout_Werte& layout,
                                 const cFeldliste& felder, Recordset& rs) {
    return Planungstabelle(druck, layout, felder, rs).gegliedert();
}
