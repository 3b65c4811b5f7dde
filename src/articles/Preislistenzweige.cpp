#include "articles/Artikelzweige.h"
#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

using Art = Artikelknoten::Art;

namespace {

/// A register (Kapitel 0), a chapter (Seite 0) or a page.
struct Abschnitt {
    QString Reg;
    qint64 Kapitel, Seite, Struktur_id;
    QString Nametext;

    bool istSeite() const { return Struktur_id != 0; }
    QStringList Stelle() const {
        QStringList codes = {Reg};
        for (const qint64 nummer : {Kapitel, Seite})
            if (nummer != 0)
                codes << QString::number(nummer);
        return codes;
    }
    TreeNode Knoten(const QString& trenner, Artikelknoten knoten) const {
        const QString stelle = Stelle().join(u'.');
        knoten.art = istSeite() ? Art::Seite : Kapitel != 0 ? Art::Kapitel : Art::Register;
        knoten.Seite_id = Struktur_id;
        knoten.Stelle = Stelle();
        return {.key = istSeite() ? u'v' + QString::number(Struktur_id) : u'V' + stelle,
                .text = stelle + trenner + Nametext,
                .picture = istSeite()     ? "Seite"
                           : Kapitel != 0 ? "Kapitel"
                                          : "Register",
                .value = QVariant::fromValue(knoten)};
    }
};

// A new office has one row without Reg, which stands for no register.
QString Register_SQL(const QString& bedingung) {
    return "select S.Reg,S.Kapitel,0 as Seite,0 as Struktur_id,S.Nametext from adp_register as S where "
           "S.Reg<>'' and "
           + bedingung;
}

QString Seiten_SQL(const QString& bedingung) {
    return "select S.Reg,S.Kapitel,S.Seite,S.Struktur_id,S.Nametext from adp_Struktur as S where "
           + bedingung;
}

QList<Abschnitt> Abschnitte_lesen(const QString& sql, const QString& ordnung = "1,2,3,4") {
    QList<Abschnitt> abschnitte;
    for (Recordset zeilen(oDatenbank->cn, sql + " order by " + ordnung); zeilen.next();)
        abschnitte << Abschnitt{zeilen[0].text(), zeilen[1].wholeOr(0), zeilen[2].wholeOr(0),
                                zeilen[3].whole(), zeilen[4].text()};
    return abschnitte;
}

/// What is directly below the price list, a register or a chapter; the pages of all older lists below "Z".
QList<Abschnitt> Abschnitte_unter(const Artikelknoten& knoten) {
    const QString welche = knoten.Seitenbedingung();
    if (knoten.art == Art::Kapitel || knoten.bestand == Artikelknoten::Auslauf)
        return Abschnitte_lesen(Seiten_SQL(welche));
    // Not by the two zeros: a server might take them for one column that stands there twice, and refuse.
    return Abschnitte_lesen(
        Register_SQL(welche + (knoten.art == Art::Preisliste ? " and S.Kapitel=0" : " and S.Kapitel<>0")),
        "1,2");
}

QList<TreeNode> Seitenartikel(const TreeNode& seite, Artikelknoten knoten) {
    knoten.art = Art::Artikel;
    QList<TreeNode> artikel;
    Recordset zeilen(oDatenbank->cn, "select A.Artikel_id,A.Matchcode,A.Kurztext from adp_S_Item as SI inner "
                                     "join Artikel as A on A.Artikel_id=SI.Item_ID where SI.Struktur_ID="
                                         + SQL_Zahl(knoten.Seite_id) + " order by SI.nn,A.Matchcode");
    while (zeilen.next()) {
        knoten.Artikel_id = zeilen[0].whole();
        artikel << TreeNode{.key = seite.key + u'.' + zeilen[0].text(),
                            .text = zeilen[1].text().trimmed() + u' ' + zeilen[2].text().trimmed(),
                            .picture = "Leistung",
                            .value = QVariant::fromValue(knoten)};
    }
    return artikel;
}

/// All registers, chapters and pages. A page whose register or chapter has no row of its own names it.
QList<TreeNode> ganze_Preisliste(const TreeNode& oben, const Artikelknoten& knoten,
                                 const Artikelinhalt& inhalt) {
    const QString liste = knoten.Seitenbedingung(), &welche = inhalt.Seitenbedingung;
    const QList<Abschnitt> abschnitte = Abschnitte_lesen(
        Register_SQL(liste) + " union all "
        + Seiten_SQL("S.Reg<>'' and " + liste + (welche.isEmpty() ? QString() : " and (" + welche + ")")));
    QSet<QString> mit_Seiten;
    for (const Abschnitt& abschnitt : abschnitte)
        if (abschnitt.istSeite())
            mit_Seiten << abschnitt.Reg << abschnitt.Reg + u'.' + QString::number(abschnitt.Kapitel);

    QList<TreeNode> zweig;
    QSet<QString> vorhanden;
    const auto einfuegen = [&](const Abschnitt& abschnitt, const QString& unter) {
        TreeNode node = abschnitt.Knoten(": ", knoten);
        node.parent = unter;
        node.bold = !abschnitt.istSeite();
        node.openable = abschnitt.istSeite() && inhalt.Artikel;
        if (!vorhanden.contains(node.key))
            zweig << node;
        vorhanden << node.key;
        return node.key;
    };
    for (const Abschnitt& abschnitt : abschnitte) {
        if ((inhalt.nur_mit_Seiten || !welche.isEmpty()) && !abschnitt.istSeite()
            && !mit_Seiten.contains(abschnitt.Stelle().join(u'.')))
            continue;
        Abschnitt hier{abschnitt.Reg, 0, 0, 0, abschnitt.Nametext};
        QString unter = einfuegen(hier, oben.key);
        if (abschnitt.Kapitel != 0) {
            hier.Kapitel = abschnitt.Kapitel;
            unter = einfuegen(hier, unter);
        }
        if (abschnitt.istSeite())
            einfuegen(abschnitt, unter);
    }
    return zweig;
}

} // namespace

QList<TreeNode> Preislistenzweig(const TreeNode& node, const Artikelknoten& knoten,
                                 const Artikelinhalt& inhalt) {
    if (knoten.art == Art::Seite)
        return inhalt.Artikel ? Seitenartikel(node, knoten) : QList<TreeNode>();
    if (inhalt.ganz && knoten.bestand != Artikelknoten::Auslauf)
        return ganze_Preisliste(node, knoten, inhalt);
    QList<TreeNode> zweig;
    for (const Abschnitt& abschnitt : Abschnitte_unter(knoten)) {
        TreeNode unter = abschnitt.Knoten(" - ", knoten);
        unter.openable = !abschnitt.istSeite() || inhalt.Artikel;
        zweig << unter;
    }
    return zweig;
}
