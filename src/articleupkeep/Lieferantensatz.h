#pragma once

#include <QString>

/// A supplier as it is entered. What is wrong is an Eingabefehler of the column concerned.
///
///     neuer.pruefen();
///     if (!neuer.Bestand_bekannt() || ask("... Bestandsname verwenden ?"))
///         neuer.anlegen();
struct Lieferantensatz {
    QString Firma;
    QString DB_Name; ///< of the supplier's price data, and of the settings' section that tells where they are
    QString Lieferant; ///< the number as typed, 1 to 999
    QString Datenbank; ///< path of the file with the price data; "" or "<keine>": in the working database's
                       ///< folder, called like the data
    double VK_Faktor = 1;

    void pruefen() const;
    bool Bestand_bekannt() const; ///< another supplier has price data of that name
    void anlegen() const;         ///< in the working database and in the settings
};

/// A supplier's number as it was typed; 0 when it is none from 1 to 999.
int Lieferantennummer(const QString& getippt);

/// What new articles of the supplier are sold for, times the purchase price; 1 when nothing is set.
double VK_Faktor_von(int Lieferant);
void VK_Faktor_setzen(int Lieferant, double faktor);

/// How many articles he delivers.
qint64 Artikel_von(int Lieferant);
/// With these and his discount groups. An Error when one of his articles is in use.
void Loeschen_Lieferant(int Lieferant);
