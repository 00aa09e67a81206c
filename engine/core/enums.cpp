/*
 * Cuts a list of names at its commas and trims each piece; an empty text gives an empty list.
 */
#include "engine/core/enums.h"

#include "models/framework/helper_utils.h"

std::vector<std::string> QELEEnums::split(std::string_view names) {
    std::vector<std::string> result;
    while (!names.empty()) {
        const std::size_t comma = std::min(names.find(','), names.size());
        QELMHelperUtils::trim(result.emplace_back(names.substr(0, comma)));
        names.remove_prefix(std::min(comma + 1, names.size()));
    }
    return result;
}
