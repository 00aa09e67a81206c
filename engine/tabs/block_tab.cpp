#include "engine/tabs/block_tab.h"

#include <algorithm>

#include "engine/core/book.h"
#include "engine/tabs/summary_tab.h"
#include "models/framework/helper_utils.h"

QELETitle const QELEBlockTab::m_Name{"NAME", "Name", "name"};
QELETitle const QELEBlockTab::m_UserComments{"USER_COMMENTS"};
QELETitle const QELEBlockTab::m_Power{"POWER", "Power (W)"};
QELETitle const QELEBlockTab::m_UtilTable{"UTILIZATION"};
QELETitle const QELEBlockTab::m_TypeColumn{"TYPE"};
QELETitle const QELEBlockTab::m_UsedColumn{"USED"};
QELETitle const QELEBlockTab::m_AvailColumn{"AVAIL"};
QELETitle const QELEBlockTab::m_UtilColumn{"UTIL"};
QELETitle const QELEBlockTab::m_UtilizationColumn{"UTILIZATION"};

QELETable* QELEBlockTab::addUtilizationTable(Labels const& kinds, QELETitle const& part, QELEFormula_t formula) {
    return addTable(m_UtilTable, {.column = 1, .row = 0}, static_cast<unsigned>(kinds.size()),
                    {{m_TypeColumn, Computed, "", kinds},
                     {m_UsedColumn, Computed, blankValue<int>, formula},
                     {part, Computed, blankValue<float>, formula}});
}

QELETable* QELEBlockTab::addBlockCount(std::string const& label, QELEFormula_t formula) {
    return addTable(m_UtilTable, {.column = 1, .row = 0, .weight = 1}, 1,
                    {{m_TypeColumn, Computed, "", Labels{label}},
                     {m_UsedColumn, Computed, 0, formula},
                     {m_AvailColumn, Computed, 0, formula},
                     {m_UtilColumn, Computed, 0.0f, formula}});
}

float QELEBlockTab::railVoltage(QELEUID const& uid, std::string const& rail, float blank) {
    return valueOr<float>(uid.tab()->lookup(&m_PowerTable, rail, &m_InternalRailColumn, &m_VoltageColumn), blank);
}

void QELEBlockTab::writeMilliwatts(QELEUID const& uid, QELETitle const& column, float milliwatts) {
    writeWatts(uid, column, isUnset(milliwatts) ? 0 : milliwatts / 1000);
}

template <typename T>
T QELEBlockTab::sum(QELEUID const& uid, QELETitle const& table, QELETitle const& column) {
    std::vector<T> values;
    uid.tab()->readColumn(&table, &column, values);
    return QELMHelperUtils::SUM(values);
}
template int QELEBlockTab::sum(QELEUID const&, QELETitle const&, QELETitle const&);
template float QELEBlockTab::sum(QELEUID const&, QELETitle const&, QELETitle const&);

int QELEBlockTab::available(QELEUID const& uid, std::string const& resource) {
    using Summary = QELEKelvraSummaryTab;
    return valueOr<int>(uid.book()->lookup(QELEEnums::TabType::SUMMARY, &Summary::m_resourceTable, resource,
                                           &Summary::m_resourceTypeColumn, &Summary::m_resourceAvailCountColumn),
                        0);
}

void QELEBlockTab::writeUse(QELEUID const& uid, QELETitle const& part, int used, std::int64_t available) {
    uid.row()->getCell(&m_UsedColumn)->setValAndMarkEngineClean(used);
    const float share = available > 0 ? static_cast<float>(used) / static_cast<float>(available) : blankValue<float>;
    uid.row()->getCell(&part)->setValAndMarkEngineClean(share);
}

void QELEBlockTab::countBlocks(QELEUID const& uid, QELETitle const& table, std::string const& resource) {
    std::vector<float> powers;
    uid.tab()->readColumn(&table, &m_Power, powers);
    const auto used = static_cast<int>(std::count_if(powers.begin(), powers.end(), [](float p) { return p > 0; }));
    const int total = std::max(available(uid, resource), 0);
    uid.row()->getCell(&m_UsedColumn)->setValAndMarkEngineClean(used);
    uid.row()->getCell(&m_AvailColumn)->setValAndMarkEngineClean(total);
    uid.row()
        ->getCell(&m_UtilColumn)
        ->setValAndMarkEngineClean(total > 0 ? static_cast<float>(used) / static_cast<float>(total) : 0.0f);
}
