#include "engine/tabs/power_design_tab.h"

QELETitle const QELEKelvraPowerDesignTab::m_powerSupplyTable("POWER_DESIGN", "Power Design");
QELETitle const QELEKelvraPowerDesignTab::m_supplyColumn("SUPPLY", "Supply");
QELETitle const QELEKelvraPowerDesignTab::m_internalSupplyColumn("INTERNAL_SUPPLY", "Internal Supply");
QELETitle const QELEKelvraPowerDesignTab::m_voltageColumn("VOLTAGE", "Voltage");
