#pragma once

#include <QList>
#include <QString>

#include <optional>

/// Changes properties of many articles at once. Those without a value stay.
///
///     Artikeleigenschaften{.Einheit = "m", .VK_Faktor = 1.8}.setzen(ids);
struct Artikeleigenschaften {
    std::optional<QString> Einheit = {};
    std::optional<QString> Rabatt = {};      ///< its first letter counts: "Rabattfähig" is "R"
    std::optional<QString> Lagergruppe = {}; ///< as the supplier knows them; articles of our own have none
    std::optional<bool> Auslauf_Artikel = {};
    std::optional<bool> Fremd_artikel = {}; ///< centrally maintained

    // For the next price calculation.
    std::optional<bool> Aktualisierung_EK = {}, Aktualisierung_VK = {};
    std::optional<double> VK_Faktor = {};

    bool operator==(const Artikeleigenschaften&) const = default;
    void setzen(const QList<qint64>& ids) const; ///< all or none; an Error when there is nothing to change
};
