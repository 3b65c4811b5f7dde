#pragma once

#include "platform/data/Rows.h"

#include <functional>
#include <optional>

/// A condition like "V_id=5 and Parent_ID=0" on rows that are already read. Texts compare without case, and a
/// comparison with Null holds for no row.
class RowFilter {
public:
    /// `field` finds the column of a name, or throws.
    RowFilter(const QString& condition, const std::function<int(const QString&)>& field);
    bool shows(const Rows& rows, int row) const { return test_(rows, row).value_or(false); }

    using Test =
        std::function<std::optional<bool>(const Rows&, int)>; ///< empty: not known, because of a Null
private:
    Test test_;
};
