#pragma once

#include "selectoradmin/Artikelgruppen.h"
#include "selectoradmin/Wissensrahmen.h"

/// Names a new group of articles.
class FRM_Gruppe : public Wissensrahmen<QString, bool> {
    Q_OBJECT
public:
    FRM_Gruppe();
    /// `kopierte`: articles have been copied, which the group can get at once.
    void vorbereiten(bool kopierte, const Befehl& befehl);

private:
    TextBox* tx_GRBezeichnung;
    CheckBox* chk_KopierArtikel;
};

/// Renames one.
class FRM_UpdGruppe : public Wissensrahmen<QString, bool> {
    Q_OBJECT
public:
    FRM_UpdGruppe();
    bool folgen() override { return false; }
    void vorbereiten(const Artikelgruppe& gruppe, const Befehl& befehl);

private:
    TextBox* tx_UpdGrBezeichnung;
    CheckBox* chk_alternativ;
};

/// Takes the numbers of articles.
class FRM_GruppeInsert : public Wissensrahmen<QString> {
    Q_OBJECT
public:
    FRM_GruppeInsert();
    bool folgen() override { return false; }
    void vorbereiten(const Befehl& befehl);

private:
    class MemoBox* tx_Matchcodeliste;
};

/// Chooses a group.
class Gruppenwahl : public Wissensrahmen<qint64> {
    Q_OBJECT
public:
    struct Namen {
        const char *Rahmen, *Liste, *Knopf;
    };
    explicit Gruppenwahl(const Namen& namen);
    bool folgen() override { return false; }
    void vorbereiten(const QString& titel, const Befehl& befehl);

private:
    ComboBox* gruppen_;
};
