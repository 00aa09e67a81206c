#pragma once

#include "engine/core/tab.h"

// The results of the whole estimate, the environment, and what the selected device offers.
class QELEKelvraSummaryTab : public QELETab {
  public:
    static QELETitle const m_deviceSelectionTable;  // drawn by the front end
    static QELETitle const m_SpacerTable;

    static QELETitle const m_envTableHeader;
    static QELETitle const m_envTypeColumn;
    static QELETitle const m_envValColumn;
    static std::string const m_junctionTempStr;  // the row of the junction temperature

    static QELETitle const m_summaryTableHeader;
    static QELETitle const m_summaryOptionColumn;
    static QELETitle const m_summarySelectionColumn;

    static QELETitle const m_onchipTableHeader;  // the power of each block, in watts and as a part of the whole
    static QELETitle const m_onchipResourceColumn;
    static QELETitle const m_onchipPowerColumn;
    static QELETitle const m_onchipPowerPercentageColumn;

    static QELETitle const m_StoreInfoTable;  // the watts of "STATIC", "DYNAMIC" and "TOTAL"
    static QELETitle const m_KeyCol;
    static QELETitle const m_ValueCol;

    static QELETitle const m_resourceTable;  // hidden; one row for each kind of resource
    static QELETitle const m_resourceTypeColumn;
    static QELETitle const m_resourceAvailCountColumn;

    static QELETitle const m_UnitsTable;  // value shown = value * multiplier + offset
    static QELETitle const m_UnitsQuantity;
    static QELETitle const m_UnitsSuffix;
    static QELETitle const m_UnitsEnum;
    static QELETitle const m_UnitsMultiplier;
    static QELETitle const m_UnitsOffset;

    using QELETab::QELETab;
    std::string className() const override { return "QELEKelvraSummaryTab"; }
    std::string getTabDescription() override { return "This tab contains summary of results."; }
    void init() override;
    void adaptToDevice() override;

  private:
    void initUnitsTable();
    void initOnchipPowerTable();

    static void updateTemperature(QELEUID const& uid);
    static void updateOnchipPower(QELEUID const& uid);
    static void updateOnchipShare(QELEUID const& uid);
    template <bool isStatic>
    static void updatePowerInfo(QELEUID const& uid);
    static void showTotalPower(QELEUID const& uid);
    static void showTemperature(QELEUID const& uid);
    static void updateResources(QELEUID const& uid);
    static void updateUnit(QELEUID const& uid);
};
