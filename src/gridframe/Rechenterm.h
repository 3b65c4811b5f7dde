#pragma once

#include <QStringList>

#include <functional>
#include <optional>

/// A small formula over the columns of a row: "Anzahl*EK_Manuell", "a*(b+c)". Everything between the signs
/// + - * / ( ) is a German number or a name, blanks included. No operator binds tighter than another. A
/// division by 0 gives 0.
///
///     const Rechenterm gesamt("Anzahl*EK_Manuell");
///     gesamt.berechnen([&](const QString& name) { return text::toNumber(grid->text(row, name)); });
class Rechenterm {
public:
    explicit Rechenterm(const QString& term);

    /// More than one operand or a sign: there is something to compute.
    bool rechnet() const { return teile_.size() > 1; }

    using Werte = std::function<std::optional<double>(const QString& name)>;
    /// From left to right: a+b*c is (a+b)*c. What has no value counts as 0.
    double berechnen(const Werte& werte) const;
    /// From right to left: a-b-c is a-(b-c), and a leading sign is ignored. No result when anything has no
    /// value.
    std::optional<double> vonRechts(const Werte& werte) const;

private:
    QStringList teile_; ///< operands, signs and brackets in their order
};
