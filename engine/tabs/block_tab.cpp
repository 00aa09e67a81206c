/*
 * Holds the steps that the formulas of the block tabs share. A formula passes the address of its
 * cell; the steps read inputs from that row, from other tables of the tab or from the summary tab,
 * and write results into cells of the same row. They keep no state between calls. Blank and unset
 * values stand for what is not known, and each step decides whether that shows as blank or as 0.
 */
#include "engine/tabs/block_tab.h"

#include "engine/core/book.h"
#include "engine/tabs/summary_tab.h"
#include "models/framework/helper_utils.h"

using namespace qelm;

namespace {

// A fraction, not a percentage, and not capped: 3 of 12 gives 0.25, 15 of 12 gives 1.25. With
// nothing available the caller's ofNone is the answer, which also avoids a division by zero.
float shareOf(std::int64_t used, std::int64_t available, float ofNone) {
    return available > 0 ? static_cast<float>(used) / static_cast<float>(available) : ofNone;
}

}  // namespace

QELETitle const QELEBlockTab::m_Name{"NAME", "Name", "name"};
QELETitle const QELEBlockTab::m_Mode{"MODE", "Mode", "mode"};
QELETitle const QELEBlockTab::m_Clock{"CLOCK", "Clock", "clockFreq"};
QELETitle const QELEBlockTab::m_ToggleRate{"TOGGLE_RATE", "Toggle Rate", "toggleRate"};
QELETitle const QELEBlockTab::m_MaxThroughput{"MAX_THROUGHPUT", "Max Throughput (Gb/s)"};
QELETitle const QELEBlockTab::m_Power{"POWER", "Power (W)"};
QELETitle const QELEBlockTab::m_VccintPower{"VCCINT_POWER"};
QELETitle const QELEBlockTab::m_UserComments{"USER_COMMENTS"};
QELETitle const QELEBlockTab::m_UtilTable{"UTILIZATION"};
QELETitle const QELEBlockTab::m_TypeColumn{"TYPE"};
QELETitle const QELEBlockTab::m_UsedColumn{"USED"};
QELETitle const QELEBlockTab::m_AvailColumn{"AVAIL"};
QELETitle const QELEBlockTab::m_UtilColumn{"UTIL"};
// Has the same text as m_UtilTable, but titles a column, not a table.
QELETitle const QELEBlockTab::m_UtilizationColumn{"UTILIZATION"};

QELETable* QELEBlockTab::addBlockCount(std::string const& label, QELEFormula_t formula, QELETitle const& title) {
    // One row whose three computed cells share one formula. updateBlockCount suits it, since it
    // writes all three whichever of them asks.
    return addTable(title, {.column = 1, .row = 0, .weight = 1}, 1,
                    {{m_TypeColumn, Computed, "", Labels{label}},
                     {m_UsedColumn, Computed, 0, formula},
                     {m_AvailColumn, Computed, 0, formula},
                     {m_UtilColumn, Computed, 0.0f, formula}});
}

bool QELEBlockTab::readInUpperCase(QELEUID const& uid, QELETitle const& column, std::string& slot) {
    const auto text = get<std::string>(uid, column);
    // Unlike read, which stores an empty text, this leaves the slot untouched when the cell is
    // blank.
    if (!text.empty()) slot = QELMHelperUtils::toUpper(text);
    return !text.empty();
}

float QELEBlockTab::railVoltage(QELEUID const& uid, std::string const& rail, float blank) {
    return valueOr<float>(uid.tab()->lookup(&m_PowerTable, rail, &m_InternalRailColumn, &m_VoltageColumn), blank);
}

void QELEBlockTab::writeMilliwatts(QELEUID const& uid, QELETitle const& column, float milliwatts) {
    // An unset result is caught before the division, which would turn its marker into an ordinary
    // number. 250 mW is written as 0.25 W.
    writeWatts(uid, column, isUnset(milliwatts) ? 0 : milliwatts / 1000);
}

template <typename T>
T QELEBlockTab::sum(QELEUID const& uid, QELETitle const& table, QELETitle const& column) {
    std::vector<T> values;
    uid.tab()->readColumn(&table, &column, values);
    return QELMHelperUtils::SUM(values);
}
// The template body is in this source file, so tabs elsewhere can link only against the types
// instantiated here; a further type needs its own line.
template int QELEBlockTab::sum(QELEUID const&, QELETitle const&, QELETitle const&);
template float QELEBlockTab::sum(QELEUID const&, QELETitle const&, QELETitle const&);

int QELEBlockTab::available(QELEUID const& uid, std::string const& resource) {
    using Summary = QELEKelvraSummaryTab;
    return valueOr<int>(uid.book()->lookup(QELEEnums::TabType::SUMMARY, &Summary::m_resourceTable, resource,
                                           &Summary::m_resourceTypeColumn, &Summary::m_resourceAvailCountColumn),
                        0);
}

void QELEBlockTab::writeUse(QELEUID const& uid, QELETitle const& share, std::int64_t used, std::int64_t available) {
    write(uid, m_UsedColumn, QELMHelperUtils::toInt(static_cast<double>(used)));
    // The share comes from the 64-bit count, not from the converted number in the used cell.
    write(uid, share, shareOf(used, available, blankValue<float>));
}

void QELEBlockTab::writeDeviceUse(QELEUID const& uid, std::int64_t used, int available) {
    // A count that is 0, negative or unset leaves the available cell blank, and the 0 passed on to
    // writeUse makes the share blank too.
    const bool isOffered = available > 0 && !isUnset(available);
    write(uid, m_AvailColumn, isOffered ? available : blankValue<int>);
    writeUse(uid, m_UtilizationColumn, used, isOffered ? available : 0);
}

void QELEBlockTab::writeBlockCount(QELEUID const& uid, QELETitle const& table, int available) {
    std::vector<float> powers;
    uid.tab()->readColumn(&table, &m_Power, powers);
    // Only rows with power above 0 count as used. Powers of 0.5, 0 and 1.2 with 4 blocks available
    // give 2 used and a share of 0.5.
    const auto used = std::count_if(powers.begin(), powers.end(), [](float watts) { return watts > 0; });
    write(uid, m_UsedColumn, static_cast<int>(used));
    write(uid, m_AvailColumn, std::max(available, 0));
    // Without available blocks the share is 0 here, where writeUse leaves it blank.
    write(uid, m_UtilColumn, shareOf(used, available, 0));
}
