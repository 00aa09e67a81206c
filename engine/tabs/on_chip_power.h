#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

class QELEBook;

// A row of the summary tab's on-chip power table.
struct QELEOnChipRow {
    enum Kind { Heading, Dynamic, Static };

    static std::vector<QELEOnChipRow> const& getRows();

    std::string m_label;
    Kind m_kind = Heading;
    // The row's power. Nothing when the device does not have the block.
    std::function<std::optional<float>(QELEBook const&)> m_watts{};
};
