#include "engine/tabs/block_tab.h"

#include <cmath>

#include "engine/core/book.h"
#include "engine/tabs/summary_tab.h"
#include "models/framework/helper_utils.h"

void QELEBlockTab::writeWatts(QELEUID const& uid, QELETitle const& column, float watts) {
    const bool isNumber = std::isfinite(watts) && !isUnset(watts);
    uid.row()->getCell(&column)->setValAndMarkEngineClean(isNumber ? watts : 0.0f);
}

void QELEBlockTab::writeMilliwatts(QELEUID const& uid, QELETitle const& column, float milliwatts) {
    writeWatts(uid, column, isUnset(milliwatts) ? 0 : milliwatts / 1000);
}

float QELEBlockTab::railVoltage(QELEUID const& uid, std::string const& rail) {
    return valueOr<float>(uid.tab()->lookup(&m_PowerTable, rail, &m_InternalRailColumn, &m_VoltageColumn),
                          unsetValue<float>);
}

void QELEBlockTab::sumRail(QELEUID const& uid, QELETitle const& table, QELETitle const& column) {
    std::vector<float> powers;
    uid.tab()->readColumn(&table, &column, powers);
    uid.cell()->setValAndMarkEngineClean(QELMHelperUtils::SUM(powers));
}

int QELEBlockTab::available(QELEUID const& uid, std::string const& resource) {
    using Summary = QELEKelvraSummaryTab;
    return valueOr<int>(uid.book()->lookup(QELEEnums::TabType::SUMMARY, &Summary::m_resourceTable, resource,
                                           &Summary::m_resourceTypeColumn, &Summary::m_resourceAvailCountColumn),
                        0);
}
