#pragma once

#include "models/framework/model.h"

// The device catalogue: families, parts and the resources of each device in each package.
class QELMKelvraPartsData final : public QELMTables {
    QELM_TABLES(QELMKelvraPartsData)

    std::string getDeviceToFamilyMap(std::string_view prefix) const { return m_DeviceToFamilyMap.get(prefix); }
    std::string getDeviceCoreVoltageMap(std::string_view voltageRange) const {
        return m_DeviceCoreVoltageMap.get(voltageRange);
    }
    std::string getFamilyToDefaultDevice(std::string_view series) const { return m_FamilyToDefaultDevice.get(series); }
    std::string getDeviceData(std::string_view series, std::string_view part, std::string_view level = "") const {
        return m_DeviceData.get(series, part, level);
    }
    int getResourceData(std::string_view devicePackage, std::string_view resourceType) const {
        return m_ResourceData.get(devicePackage, resourceType);
    }

  private:
    Table<std::string> m_DeviceToFamilyMap{*this, "m_DeviceToFamilyMap", "DEVICE_TO_FAMILY_MAP"};
    Table<std::string> m_DeviceCoreVoltageMap{*this, "m_DeviceCoreVoltageMap", "DEVICE_CORE_VOLTAGE_MAP"};
    Table<std::string> m_FamilyToDefaultDevice{*this, "m_FamilyToDefaultDevice", "FAMILY_TO_DEFAULT_DEVICE"};
    Table<std::string> m_DeviceData{*this, "m_DeviceData", "DEVICE_DATA"};
    Table<int> m_ResourceData{*this, "m_ResourceData", "RESOURCE_DATA"};
};

struct QELMKelvraPartsSlots {
    QELM_SLOTS(Int, (), (RESOURCE_COUNT), ())
    QELM_SLOTS(Float, (), (), ())
    QELM_SLOTS(String, (DEVICE_FAMILY, PART_SELECTION, RESOURCE_TYPE), (DEVICE_PACKAGE, IS_PART_SUPPORTED),
               (DEVICE, PACKAGE, RIGHT_OF_DEVICE))
};

class QELMKelvraPartsParams final : public QELMStore<QELMKelvraPartsSlots> {
  public:
    std::string className() const override { return "QELMKelvraPartsParams"; }
};

// Splits a part name, and answers whether the catalogue has the part and how much of a resource it offers.
class QELMKelvraPartsModel final : public QELMSheet<QELMKelvraPartsParams, QELMKelvraPartsData> {
    QELM_MODEL(QELMKelvraPartsModel)
};
