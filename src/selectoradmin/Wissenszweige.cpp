#include "selectoradmin/Wissenszweige.h"

#include "database/cl_Datenbank.h"
#include "platform/forms/Look.h"
#include "shell/SQL_Text.h"
#include "shell/UI_Modul.h"

#include <QApplication>

static QString unter(const QString& key, const Value& id) {
    return key + u'.' + id.text();
}

QList<TreeNode> Gruppenzweig(const TreeNode& node) {
    QList<TreeNode> zweig;
    if (node.level == 1) {
        for (Recordset gruppen(oDatenbank->cn, "Select * from AST_Alternativgruppe order by nn,Gruppenname");
             gruppen.next();)
            zweig << TreeNode{.key = unter(node.key, gruppen["Gruppe_id"]),
                              .text = gruppen["Gruppenname"].text(),
                              .picture =
                                  gruppen["alternativ"].wholeOr(0) == 1 ? "Alternative" : "EinfachGruppe",
                              .openable = true};
        return zweig;
    }
    for (Recordset artikel(oDatenbank->cn, "Select distinct A.Artikel_id,A.Matchcode,A.Kurztext from "
                                           "AST_Alternativgruppe_A as AA inner join Artikel as A on "
                                           "A.Artikel_id=AA.Artikel_n_id where AA.Gruppe_id="
                                               + SQL_Zahl(Key_Suffix(node.key)) + " order by A.Matchcode");
         artikel.next();)
        zweig << TreeNode{.key = unter(node.key, artikel["Artikel_id"]),
                          .text = artikel["Matchcode"].text() + " - " + artikel["Kurztext"].text(),
                          .picture = "Mitglied"};
    return zweig;
}

QList<TreeNode> Merkmalszweig(const TreeNode& wurzel) {
    QList<TreeNode> zweig;
    QString frage;
    for (Recordset zeilen(oDatenbank->cn,
                          "Select F.Frage_id,F.Frage,FV.Frage_Value_id,FV.Wert from AST_Frage as F left join "
                          "AST_Frage_Value as FV on FV.Frage_id=F.Frage_id order by F.Frage_id,FV.nn,"
                          "FV.Frage_Value_id");
         zeilen.next();) {
        if (const QString key = unter(wurzel.key, zeilen["Frage_id"]); key != frage) {
            frage = key;
            zweig << TreeNode{.key = frage,
                              .text = zeilen["Frage"].text(),
                              .picture = "Merkmalsgruppe",
                              .parent = wurzel.key,
                              .open = true};
        }
        if (!zeilen["Frage_Value_id"].isNull())
            zweig << TreeNode{.key = unter(frage, zeilen["Frage_Value_id"]),
                              .text = zeilen["Wert"].text(),
                              .picture = "Merkmal",
                              .parent = frage};
    }
    return zweig;
}

QList<TreeNode> Fragenzweig(const TreeNode& wurzel) {
    const auto knoten = [](const Recordset& frage, const QString& oben, const QString& parent) {
        return TreeNode{.key = unter(oben, frage["Frage_id"]),
                        .text = frage["nn"].text() + " - " + frage["Frage"].text(),
                        .parent = parent,
                        .open = true};
    };
    QMultiHash<qint64, TreeNode> folgende;
    for (Recordset zeilen(oDatenbank->cn, "Select distinct FF.Frage_id as oben,F.Frage_id,F.nn,F.Frage from "
                                          "AST_Frage_Frage as FF inner join AST_Frage as F on "
                                          "F.Frage_id=FF.Frage_n_id order by F.nn desc,F.Frage_id desc");
         zeilen.next();) {
        const QString oben = unter("F", zeilen["oben"]);
        folgende.insert(zeilen["oben"].wholeOr(0), knoten(zeilen, oben, oben));
    }
    QList<TreeNode> zweig;
    for (Recordset fragen(
             oDatenbank->cn,
             "Select F.Frage_id,F.nn,F.Frage from AST_Frage as F where not exists (Select * from "
             "AST_Frage_Frage as FF where FF.Frage_n_id=F.Frage_id) or exists (Select * from "
             "AST_Frage_Frage as FF where FF.Frage_id=F.Frage_id) order by F.nn,F.Frage_id");
         fragen.next();) {
        const QList<TreeNode> unten = folgende.values(fragen["Frage_id"].whole());
        zweig << knoten(fragen, "F", wurzel.key) << unten;
        if (unten.isEmpty())
            zweig.last().text += " (wird nicht gefragt)";
    }
    return zweig;
}

void Wissensbaum_einrichten(Tree* tree) {
    for (const auto& [name, bild] : {std::pair("Alternative", "view-refresh"),
                                     {"EinfachGruppe", "folder"},
                                     {"Mitglied", "view-barcode"},
                                     {"Merkmalsgruppe", "question"},
                                     {"Merkmal", "tag"}})
        tree->addPicture(name, look::icon(bild));
    on(tree, &Tree::pressed, tree, [tree] {
        if (QApplication::keyboardModifiers() == Qt::ShiftModifier)
            Knoten_Key_anzeigen(tree);
    });
}
