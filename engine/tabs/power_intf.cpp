/*
 * Finds a device's internal name and runs the static power model on a store the caller owns and
 * has filled beforehand.
 */
#include "engine/tabs/power_intf.h"

QELEKelvraPowerIntf& QELEKelvraPowerIntf::getMutableGlobal() {
    static QELEKelvraPowerIntf interface;
    return interface;
}

std::string QELEKelvraPowerIntf::getInternalDeviceName(std::string const& device) {
    QELMKelvraStaticData const& data = QELMKelvraStaticData::getGlobal();
    const std::string name = QELMHelperUtils::toUpper(device);
    std::string internalName = "QT22K40";
    // The keys are the internal names. A later match would replace an earlier one; without a match
    // the preset name stays.
    for (std::string const& candidate : data.getCfgKeys({"INT_TO_EXT_DEV_MAP"})) {
        if (data.getIntToExtDevMap(candidate) == name) internalName = candidate;
    }
    return internalName;
}

float QELEKelvraPowerIntf::getPower(QELMKelvraStaticParams& store) const {
    QELMKelvraStaticModel::getGlobal().calculate(store);
    return 0;
}
