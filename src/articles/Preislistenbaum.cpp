#include "articles/Preislistenbaum.h"

#include "database/cl_Datenbank.h"
#include "shell/SQL_Text.h"

namespace {

/// A register (Kapitel 0), a chapter (Seite 0) or a page.
struct Abschnitt {
    QString Reg;
    qint64 Kapitel, Seite, Struktur_id;
    QString Nametext;

    QString Stelle() const {
        QString text = Reg;
        for (const qint64 nummer : {Kapitel, Seite})
            if (nummer != 0)
                text += u'.' + QString::number(nummer);
        return text;
    }
    TreeNode Knoten(const QString& trenner) const {
        const bool seite = Struktur_id != 0;
        return {.key = seite ? u'v' + QString::number(Struktur_id) : u'V' + Stelle(),
                .text = Stelle() + trenner + Nametext,
                .picture = seite          ? "Seite"
                           : Kapitel != 0 ? "Kapitel"
                                          : "Register"};
    }
};

QString welche(const QString& Preisliste) {
    return Preisliste.isEmpty() ? QString("(Pref is Null or Pref='')") : "Pref=" + SQL_Text(Preisliste);
}

// A new office has one row without Reg, which stands for no register.
QString Register_SQL(const QString& bedingung) {
    return "select Reg,Kapitel,0 as Seite,0 as Struktur_id,Nametext from adp_register where Reg<>'' and "
           + bedingung;
}

QString Seiten_SQL(const QString& bedingung) {
    return "select Reg,Kapitel,Seite,Struktur_id,Nametext from adp_Struktur as S where " + bedingung;
}

QList<Abschnitt> Abschnitte_lesen(const QString& sql) {
    QList<Abschnitt> abschnitte;
    for (Recordset zeilen(oDatenbank->cn, sql + " order by 1,2,3,4"); zeilen.next();)
        abschnitte << Abschnitt{zeilen[0].text(), zeilen[1].wholeOr(0), zeilen[2].wholeOr(0),
                                zeilen[3].whole(), zeilen[4].text()};
    return abschnitte;
}

/// What is below the price list, a register or a chapter; the pages of all older lists below "Z".
QList<Abschnitt> Abschnitte_unter(const QString& key, const QString& Preisliste) {
    if (key == "Z")
        return Abschnitte_lesen(Seiten_SQL("Pref<>''"));
    const QString liste = welche(Preisliste);
    if (key == "V")
        return Abschnitte_lesen(Register_SQL("Kapitel=0 and " + liste));
    const QStringList stelle = key.mid(1).split(u'.');
    const QString reg = "Reg=" + SQL_Text(stelle[0]) + " and " + liste;
    return stelle.size() == 1
               ? Abschnitte_lesen(Register_SQL("Kapitel<>0 and " + reg))
               : Abschnitte_lesen(Seiten_SQL("Kapitel=" + SQL_Zahl(stelle[1]) + " and " + reg));
}

void Laden_Seitenartikel(Tree* tree, const TreeNode& seite) {
    Recordset zeilen(oDatenbank->cn, "select A.Artikel_id,A.Matchcode,A.Kurztext from adp_S_Item as SI inner "
                                     "join Artikel as A on A.Artikel_id=SI.Item_ID where SI.Struktur_ID="
                                         + SQL_Zahl(seite.key.mid(1)) + " order by SI.nn,A.Matchcode");
    while (zeilen.next()) {
        const QString nummer = zeilen[1].text().trimmed(), key = seite.key + u'.' + zeilen[0].text();
        if (!tree->has(key))
            tree->add({.key = key,
                       .text = nummer + u' ' + zeilen[2].text().trimmed(),
                       .picture = "Leistung",
                       .parent = seite.key,
                       .tag = nummer});
    }
}

} // namespace

void Subnodes_Preisliste(Tree* tree, const TreeNode& node, const QString& Preisliste, bool Artikel) {
    if (tree->childCount(node.key) > 0)
        return;
    if (node.key.startsWith(u'v')) {
        if (Artikel && !node.key.contains(u'.'))
            Laden_Seitenartikel(tree, node);
    } else {
        for (const Abschnitt& abschnitt : Abschnitte_unter(node.key, Preisliste)) {
            TreeNode knoten = abschnitt.Knoten(" - ");
            knoten.parent = node.key;
            knoten.openable = abschnitt.Struktur_id == 0 || Artikel;
            if (!tree->has(knoten.key)) // a register with two titles
                tree->add(knoten);
        }
    }
    tree->setOpen(node.key, true);
}

QString Seiten_von(const TreeNode& node, const QString& Preisliste) {
    if (node.key.startsWith(u'v'))
        return "S.Struktur_ID=" + SQL_Zahl(node.key.mid(1).section(u'.', 0, 0));
    QString bedingung = welche(Preisliste);
    const QStringList stelle = node.key.mid(1).split(u'.');
    if (!stelle[0].isEmpty())
        bedingung += " and S.Reg=" + SQL_Text(stelle[0]);
    if (stelle.size() > 1)
        bedingung += " and S.Kapitel=" + SQL_Zahl(stelle[1]);
    return bedingung;
}

void Laden_Preislistenbaum(Tree* tree, const QString& oben, const Preislistenbaum& art) {
    const QString liste = welche(art.Preisliste);
    const bool alle = art.Seitenbedingung.isEmpty();
    QList<Abschnitt> abschnitte = Abschnitte_lesen(
        Register_SQL(liste) + " union all "
        + Seiten_SQL("Reg<>'' and " + liste + (alle ? QString() : " and (" + art.Seitenbedingung + ")")));

    const auto einfuegen = [&](const Abschnitt& abschnitt, const QString& unter) {
        TreeNode knoten = abschnitt.Knoten(": ");
        knoten.parent = unter;
        knoten.bold = abschnitt.Struktur_id == 0;
        if (!tree->has(knoten.key))
            tree->add(knoten);
        return knoten.key;
    };
    QSet<QString> mit_Seiten;
    for (const Abschnitt& abschnitt : std::as_const(abschnitte))
        if (abschnitt.Struktur_id != 0)
            mit_Seiten << abschnitt.Reg << abschnitt.Reg + u'.' + QString::number(abschnitt.Kapitel);
    for (const Abschnitt& abschnitt : std::as_const(abschnitte)) {
        if ((art.nur_mit_Seiten || !alle) && abschnitt.Struktur_id == 0
            && !mit_Seiten.contains(abschnitt.Stelle()))
            continue;
        // A page whose register or chapter has no row of its own names it.
        Abschnitt hier{abschnitt.Reg, 0, 0, 0, abschnitt.Nametext};
        QString unter = einfuegen(hier, oben);
        if (abschnitt.Kapitel != 0) {
            hier.Kapitel = abschnitt.Kapitel;
            unter = einfuegen(hier, unter);
        }
        if (abschnitt.Struktur_id != 0)
            einfuegen(abschnitt, unter);
    }
}
