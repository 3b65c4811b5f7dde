#pragma once

#include <QFont>
#include <QString>

#include <array>
#include <optional>

/// How the documents of one kind look on paper, as the table "Dokumentlayout" keeps it. The kinds are
/// "Angebot", "Auftrag", "Planung", "Rechnung", "Mahnung" and "Provision".
///
///     const Dokumentlayout_Werte layout = Laden_Dokumentlayout("Rechnung");
///     druck.settings.setFont(layout.TabFont[1]);
struct Dokumentlayout_Werte {
    std::array<QFont, 3> AdrFont; ///< address; heading and lines of the second address
    std::array<QFont, 3> NFFont;  ///< data box: title, labels, values
    std::array<QFont, 3> TabFont; ///< positions: column headings, cells, sums

    // Lengths in twips.
    /// Left of the text before, the main part, the text after; then the same on the right
    std::array<double, 6> Einzug{};
    std::array<double, 2> Breite{4000, 2800}; ///< address window, data box
    /// Above: [1] the text before, [2] the main part, [3] the text after
    std::array<double, 4> Abstand{100, 100, 100, 100};

    int LAdresse = 1;             ///< 1: with the address of delivery
    int NFLayout = 0;             ///< data box: 0 a line for each value, 1 values in pairs below their labels
    int NFBackground = 0;         ///< 1: its title is shaded
    int NFTableborder = 0;        ///< 1: in a frame
    int TabheaderBackground = 1;  ///< 1: the headings are shaded
    int TabheaderTableborder = 1; ///< 1: with lines between them
    int TabBackground = 0;
    int TabTableborder = 5; ///< a PrintSettings::Border
    int TabZeilen = 100;    ///< line spacing of the rows in percent

    Dokumentlayout_Werte();
    bool operator==(const Dokumentlayout_Werte&) const = default;
};

/// The user's layout of a kind or, with `Vorgabe`, its defaults.
Dokumentlayout_Werte Laden_Dokumentlayout(const QString& Dokumentname, bool Vorgabe = false);
/// Stores it as the user's. Given what was loaded, only where it differs from that: all else stays as it is,
/// or as a colleague has made it since.
void speichern_Dokumentlayout(const QString& Dokumentname, const Dokumentlayout_Werte& layout,
                              const std::optional<Dokumentlayout_Werte>& geladen = {});

/// Users see and type the lengths of document layouts in this unit of twips.
constexpr double Layouteinheit = 626;
