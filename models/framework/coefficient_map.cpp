/*
 * Flattens a table of nested libconfig groups into a map whose keys are dotted paths, and lists
 * the keys of such a map again. Loading walks the groups depth first with one shared path, and
 * stores a leaf if it converts to the map's value type. The listing works on the flat keys alone
 * and rebuilds the levels from the dots.
 */
#include <iostream>
#include <libconfig.h++>
#include <set>

#include "models/framework/helper_utils.h"

namespace {

using libconfig::Setting;

// The path leads to the setting; a leaf's key leaves out the groups of the file and of the table.
template <typename Map>
void load(Setting const& setting, std::vector<std::string>& path, Map& map) {
    // Groups must be tested first, because isAggregate() is true for them as well.
    if (setting.isGroup()) {
        for (int i = 0; i < setting.getLength(); ++i) {
            path.push_back(setting[i].getName());
            load(setting[i], path, map);
            // Restores the shared path for the next sibling.
            path.pop_back();
        }
    } else if (setting.isAggregate()) {
        // An array or list is reported and skipped; the rest of the table still loads.
        std::cout << "Unsupported cfg file format error: to use loadCfgDataToVar function, cfg has to be a nested "
                     "dictionary that does not contain any array or list."
                  << std::endl;
    } else {
        try {
            // The path {class, table, "A", "B"} gives the key "A.B". A key that is already in the
            // map takes the new value.
            map.insert_or_assign(QELMHelperUtils::mergeStrVect(path, 2, "."),
                                 static_cast<typename Map::mapped_type>(setting));
        } catch (libconfig::SettingTypeException const&) {
            // a leaf of another type is no part of this table
        }
    }
}

}  // namespace

std::string QELMHelperUtils::mergeStrVect(Texts const& parts, unsigned start, std::string const& separator) {
    std::string merged;
    for (std::size_t i = start; i < parts.size(); ++i) {
        // Empty parts leave no double separator: "a", "" and "b" give "a.b".
        if (!merged.empty() && !parts[i].empty()) merged += separator;
        merged += parts[i];
    }
    return merged;
}

template <typename T, typename Hash, typename Equal>
bool QELMHelperUtils::loadCfgDataToVar(libconfig::Config* config, Texts path, CfgMap<T, Hash, Equal>& map,
                                       bool isOutermost) {
    const std::string group = mergeStrVect(path, 0, ".");
    // lookup() would throw for an absent group, so it is tested first and reported as false.
    if (!config->exists(group)) return false;
    const bool autoConvert = config->getAutoConvert();
    // Lets a whole number such as 1 load into a table of floats. The caller's setting is put back
    // below.
    if (isOutermost) config->setAutoConvert(true);
    load(config->lookup(group), path, map);
    config->setAutoConvert(autoConvert);
    return true;
}

template <typename T, typename Hash, typename Equal>
QELMHelperUtils::Texts QELMHelperUtils::getCfgKeyVectorFromVar(CfgMap<T, Hash, Equal> const& map, Texts const& prefix,
                                                               bool wholeKeys) {
    std::string start = mergeStrVect(prefix, 0, ".");
    // The closing dot keeps the prefix "A1" from matching "A10.x".
    if (!start.empty()) start += '.';
    // The set sorts the keys and drops repeats: "a.x" and "a.y" give "a" once.
    std::set<std::string> keys;
    for (auto const& entry : map) {
        if (!entry.first.starts_with(start)) continue;
        std::string rest = entry.first.substr(start.size());
        keys.insert(wholeKeys ? rest : rest.substr(0, rest.find('.')));
    }
    return {keys.begin(), keys.end()};
}

// The alias also keeps the comma of the map's template arguments out of the macro call, where it
// would split the argument.
template <typename T>
using PlainMap = std::unordered_map<std::string, T>;

// The templates are defined in this source file, so other sources can link only to the map types
// instantiated here. A new value type needs a line below.
#define QELM_INSTANTIATE(Map)                                                               \
    template bool QELMHelperUtils::loadCfgDataToVar(libconfig::Config*, Texts, Map&, bool); \
    template QELMHelperUtils::Texts QELMHelperUtils::getCfgKeyVectorFromVar(Map const&, Texts const&, bool);

QELM_INSTANTIATE(CfgMap<bool>)
QELM_INSTANTIATE(CfgMap<int>)
QELM_INSTANTIATE(CfgMap<float>)
QELM_INSTANTIATE(CfgMap<std::string>)
QELM_INSTANTIATE(PlainMap<bool>)
QELM_INSTANTIATE(PlainMap<int>)
QELM_INSTANTIATE(PlainMap<float>)
QELM_INSTANTIATE(PlainMap<std::string>)
