#pragma once

#include "models/catalogue/parts_cells.h"
#include "models/framework/model.h"

// The device catalogue: families, parts and the resources of each device in each package.
class QELMKelvraPartsData final : public QELMTables {
    QELM_TABLES(QELMKelvraPartsData)
    QELM_TABLE(std::string, DeviceToFamilyMap, "DEVICE_TO_FAMILY_MAP")          // part prefix
    QELM_TABLE(std::string, DeviceCoreVoltageMap, "DEVICE_CORE_VOLTAGE_MAP")    // voltage range
    QELM_TABLE(std::string, FamilyToDefaultDevice, "FAMILY_TO_DEFAULT_DEVICE")  // series
    QELM_TABLE(std::string, DeviceData, "DEVICE_DATA")                          // series, part
    QELM_TABLE(int, ResourceData, "RESOURCE_DATA")                              // device and package, type of resource
};

struct QELMKelvraPartsSlots {
    QELM_SLOTS(Int, (), (RESOURCE_COUNT), ())
    QELM_SLOTS(Float, (), (), ())
    // DEVICE_FAMILY: the long name, "Lumora Avoca Series"; the others: listed in DEVICE_DATA and RESOURCE_DATA
    QELM_SLOTS(String, (DEVICE_FAMILY, PART_SELECTION, RESOURCE_TYPE), (DEVICE_PACKAGE, IS_PART_SUPPORTED),
               (DEVICE, PACKAGE, RIGHT_OF_DEVICE))
};

QELM_STORE(QELMKelvraPartsParams, QELMKelvraPartsSlots)

// Splits a part name, and answers whether the catalogue has the part, "Yes" or "No", and how much of a resource it
// offers, -1 for one that it doesn't list.
class QELMKelvraPartsModel final : public QELMSheet<QELMKelvraPartsParams, QELMKelvraPartsData> {
    QELM_MODEL(QELMKelvraPartsModel)
};
