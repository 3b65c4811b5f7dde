#pragma once

#include "articlewindow/Befehlsrahmen.h"

/// One for what the chosen node stands for.
class Knotenrahmen : public Befehlsrahmen {
    Q_OBJECT
public:
    bool folgen() override { return sicht_.Knoten() == Knoten_; }

protected:
    using Befehlsrahmen::Befehlsrahmen;
    void beginnen() { Knoten_ = sicht_.Knoten(); }

private:
    QString Knoten_;
};

/// Adds a register, chapter or page to the price list.
class FRM_PRLInhalt : public Knotenrahmen {
    Q_OBJECT
public:
    explicit FRM_PRLInhalt(Artikelsicht& sicht);
    /// Below a place of the price list: {} adds a register, {"A"} a chapter there, {"A", "3"} a page.
    void vorbereiten(const QStringList& oben);

private:
    QList<std::pair<Label*, TextBox*>> tx_regneu; ///< register, chapter, page
    TextBox* tx_Nametext;
};

/// Adds a main product group, or a group below one.
class FRM_WarengruppeNeu : public Knotenrahmen {
    Q_OBJECT
public:
    explicit FRM_WarengruppeNeu(Artikelsicht& sicht);
    /// With a main group one below it.
    void vorbereiten(const QString& Hauptwarengruppe = {}, const QString& Bezeichnung = {});

private:
    TextBox *tx_HWGR, *tx_HWGRBezeichnung, *tx_WGR, *tx_WGRBezeichnung;
    QList<QWidget*> Untergruppe_; ///< what a main group does not need
};
