#include <iostream>
#include <libconfig.h++>
#include <set>

#include "models/framework/helper_utils.h"

namespace {

using libconfig::Setting;

template <typename T>
void load(Setting const& setting, std::string const& key, QELMHelperUtils::CfgMap<T>& map) {
    if (setting.isGroup()) {
        for (int i = 0; i < setting.getLength(); ++i) {
            load(setting[i], key.empty() ? setting[i].getName() : key + "." + setting[i].getName(), map);
        }
    } else if (setting.isAggregate()) {
        std::cout << "Unsupported cfg file format error: to use loadCfgDataToVar function, cfg has to be a nested "
                     "dictionary that does not contain any array or list."
                  << std::endl;
    } else {
        try {
            map.insert_or_assign(key, static_cast<T>(setting));
        } catch (libconfig::SettingTypeException const&) {
            // a leaf of another type is no part of this table
        }
    }
}

}  // namespace

std::string QELMHelperUtils::mergeStrVect(Texts const& parts, unsigned start, std::string const& separator) {
    std::string merged;
    for (std::size_t i = start; i < parts.size(); ++i) {
        if (!merged.empty() && !parts[i].empty()) merged += separator;
        merged += parts[i];
    }
    return merged;
}

template <typename T>
bool QELMHelperUtils::loadCfgDataToVar(libconfig::Config* config, Texts const& path, CfgMap<T>& map) {
    const std::string table = mergeStrVect(path, 0, ".");
    if (!config->exists(table)) return false;
    const bool autoConvert = config->getAutoConvert();
    config->setAutoConvert(true);
    load(config->lookup(table), "", map);
    config->setAutoConvert(autoConvert);
    return true;
}

template <typename T>
QELMHelperUtils::Texts QELMHelperUtils::getCfgKeyVectorFromVar(CfgMap<T> const& map, Texts const& prefix,
                                                               bool wholeKeys) {
    std::string start = mergeStrVect(prefix, 0, ".");
    if (!start.empty()) start += '.';
    std::set<std::string> keys;
    for (auto const& entry : map) {
        if (!entry.first.starts_with(start)) continue;
        std::string rest = entry.first.substr(start.size());
        keys.insert(wholeKeys ? rest : rest.substr(0, rest.find('.')));
    }
    return {keys.begin(), keys.end()};
}

#define QELM_INSTANTIATE(T)                                                                        \
    template bool QELMHelperUtils::loadCfgDataToVar(libconfig::Config*, Texts const&, CfgMap<T>&); \
    template QELMHelperUtils::Texts QELMHelperUtils::getCfgKeyVectorFromVar(CfgMap<T> const&, Texts const&, bool);

QELM_INSTANTIATE(bool)
QELM_INSTANTIATE(int)
QELM_INSTANTIATE(float)
QELM_INSTANTIATE(std::string)
