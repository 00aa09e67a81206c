/*
 * Builds the tables of a workbook page, computes its power table and writes the page to a message
 * for the front end. addTable works in a fixed order: columns with their default cells, then data
 * rows as copies of these, then what differs from row to row. addPowerTable builds on it and
 * attaches the static formulas below to cells; they run later, one cell at a time, and reach the
 * rest of the table through the QELEUID they get. getTotal finds the result by the internal name
 * TOTAL, and getPBSuffix puts it behind the page's label.
 */
#include "engine/core/tab.h"

#include <algorithm>
#include <cmath>
#include <iostream>

#include "engine/core/book.h"
#include "engine/tabs/power_design_tab.h"
#include "models/framework/helper_utils.h"
#include "platform/protocol.pb.h"

using namespace qelm;

namespace {

// The formula of a cell that must stay empty: whatever was put into it is blanked again when the
// formula runs.
void keepBlank(QELEUID const& uid) { uid.cell()->setBlankAndMarkEngineClean(); }

const std::string TOTAL = "TOTAL";  // the internal rail of a power table's last row

}  // namespace

QELETitle const QELETab::m_PowerTable("POWER");
QELETitle const QELETab::m_RailColumn("RAIL");
QELETitle const QELETab::m_VoltageColumn("VOLTAGE");
QELETitle const QELETab::m_ActivePowerColumn("ACTIVE_POWER");
QELETitle const QELETab::m_StaticPowerColumn("STATIC_POWER");
QELETitle const QELETab::m_TotalPowerColumn("TOTAL_POWER");
QELETitle const QELETab::m_InternalRailColumn("INTERNAL_RAIL");

unsigned short QELETab::getIndex() const {
    unsigned short number = 0;
    QELEEnums::enum_to_ushort(m_type, number);
    return number;
}

std::string QELETab::getTypeAsStr() const {
    std::string name;
    QELEEnums::enum_to_string(m_type, name);
    return name;
}

std::string QELETab::getPBTitle() const {
    std::string title = getTypeAsStr();
    QELMHelperUtils::convertToCamelString(title);
    return title;
}

std::string QELETab::getPBSuffix() {
    float watts = 0;
    if (!getTabTotalPower(watts)) return {};
    return "( " + QELMHelperUtils::ToString(QELMHelperUtils::ROUND(watts, 3)) + " W )";
}

std::string QELETab::getTabDescription() { return getPBTitle() + " tab is yet to be implemented. Stay tuned!"; }

// Tables are told apart by the address of their title, not by its text. A second call with the
// same title gives the existing table, with its view type unchanged.
QELETable* QELETab::createTable(QELETitle const* title, QelGridComponentData_ViewType viewType) {
    if (!title) return nullptr;
    if (QELETable* table = getTable(title)) {
        std::cout << "Warning: Trying to create table " << title->getDisplayTag(false)
                  << " again. Please use unique names for tables inside a tab." << std::endl;
        return table;
    }
    const unsigned index = getTableCount();
    switch (viewType) {
        case QelGridComponentData_ViewType_DEVICE_SELECTION:
            m_tables.push_back(std::make_unique<QELEDeviceSelectionTable>(this, index, title));
            break;
        case QelGridComponentData_ViewType_SPACER:
            m_tables.push_back(std::make_unique<QELESpacerTable>(this, index, title));
            break;
        default:
            m_tables.push_back(std::make_unique<QELETable>(this, index, title));
    }
    return m_tables.back().get();
}

QELETable* QELETab::getTable(QELETitle const* title) const {
    const auto table = std::find_if(m_tables.begin(), m_tables.end(),
                                    [title](auto const& candidate) { return candidate->getTableTitle() == title; });
    return table == m_tables.end() ? nullptr : table->get();
}

QELETable* QELETab::getTable(unsigned index) const { return index < m_tables.size() ? m_tables[index].get() : nullptr; }

QELETable* QELETab::getTable(QELEEnums::TitleType type, std::string const& tag) const {
    const auto table = std::find_if(m_tables.begin(), m_tables.end(), [&](auto const& candidate) {
        return candidate->getTableTitle() && candidate->getTableTitle()->getTag(type) == tag;
    });
    return table == m_tables.end() ? nullptr : table->get();
}

QELECell* QELETab::lookup(QELETitle const* table, std::string const& pattern, QELETitle const* key,
                          QELETitle const* value, bool useRegex) const {
    QELETable* found = getTable(table);
    return found ? found->lookup(pattern, key, value, useRegex) : nullptr;
}

bool QELETab::lookup(QELETitle const* table, std::string const& pattern, QELETitle const* key, QELETitle const* value,
                     std::vector<QELECell*>& cells, bool useRegex) const {
    QELETable* found = getTable(table);
    return found && found->lookup(pattern, key, value, cells, useRegex);
}

// Returns early when nothing changes, since passing the state on would also reach rows that were
// switched one by one.
void QELETab::setIsEnabled(bool enabled) {
    if (enabled == m_isEnabled) return;
    m_isEnabled = enabled;
    for (auto const& table : m_tables) table->setIsEnabled(enabled);
}

// The title must be new to the tab, because the columns are numbered from 0 below. Lists of
// labels, formulas or choices by row may not be longer than `rows`: getCellAt gives null past the
// last row.
QELETable* QELETab::addTable(QELETitle const& title, Grid const& grid, unsigned rows,
                             std::vector<Column> const& columns) {
    QELETable* table = createTable(&title, QelGridComponentData_ViewType_TABLE);
    table->place(grid);
    for (Column const& column : columns) {
        const auto add = [&](auto const& defaultValue) {
            table->addColumn(&column.m_title, column.m_access == Editable, column.m_type, defaultValue,
                             column.m_formula, column.m_isDropDown);
        };
        // The first hidden column fixes the number of visible ones before it is added itself: with
        // columns 0 to 3 present, m_maxColumns becomes 4 and column 4 is not shown. A visible
        // column listed later would be cut off too.
        if (column.m_access == Hidden && table->m_maxColumns == QELETable::NO_LIMIT) {
            table->m_maxColumns = table->getHeaderRow()->getColumnCount();
        }
        switch (column.m_type) {
            case QELEEnums::CellType::INT:
                add(column.m_int);
                break;
            case QELEEnums::CellType::FLOAT:
                add(column.m_float);
                break;
            default:
                add(column.m_text);
        }
        // Set on the default cell of the column just added, so that the rows created below get the
        // list with their copy.
        if (!column.m_choices.empty()) {
            QELEHeaderRow const* header = table->getHeaderRow();
            header->getDefaultCell(header->getColumnCount() - 1)->setDDValsAndMarkEngineClean(column.m_choices);
        }
    }
    // Row 0 is the header, so the last index equals the number of data rows: 3 creates rows 1, 2
    // and 3.
    table->getOrCreateRow(rows);
    for (unsigned column = 0; column < columns.size(); ++column) {
        unsigned row = 0;
        for (std::string const& label : columns[column].m_labels) {
            table->getCellAt(++row, column)->setValAndMarkEngineClean(label);
        }
        row = 0;
        for (QELEFormula_t formula : columns[column].m_formulas) table->getCellAt(++row, column)->m_formula = formula;
        row = 0;
        for (Choices const& choices : columns[column].m_choicesByRow) {
            table->getCellAt(++row, column)->setDDValsAndMarkEngineClean(choices);
        }
        // These are row numbers counted from 1. They come last, so that keepBlank replaces a
        // formula set above.
        for (unsigned closed : columns[column].m_closedRows) {
            QELECell* cell = table->getCellAt(closed, column);
            cell->m_isEditable = false;
            cell->m_formula = keepBlank;  // files may bring a value
        }
    }
    return table;
}

// Two rails give rows 1 and 2, and the total goes to row 3. The last column is not shown; it holds
// the internal names by which updateRailAndVoltage and getTotal recognize a row.
QELETable* QELETab::addPowerTable(std::vector<PowerTableRow> const& rails) {
    Labels internalRails;
    bool hasStaticPower = false;
    for (PowerTableRow const& rail : rails) {
        internalRails.push_back(rail.m_railName);
        hasStaticPower |= rail.m_staticPowerFormula != QELECell::NoFormula;
    }
    internalRails.push_back(TOTAL);
    const auto total = static_cast<unsigned>(internalRails.size());

    QELETable* table = addTable(m_PowerTable, {}, total,
                                {{m_RailColumn, Computed, "", updateRailAndVoltage},
                                 {m_VoltageColumn, Computed, blankValue<float>, updateRailAndVoltage},
                                 {m_ActivePowerColumn, Computed, 0.0f},
                                 {m_StaticPowerColumn, Computed, 0.0f},
                                 {m_TotalPowerColumn, Computed, 0.0f, updateTotalPowerColumn},
                                 {m_InternalRailColumn, Computed, "", internalRails}});
    for (unsigned row = 1; row < total; ++row) {
        PowerTableRow const& rail = rails[row - 1];
        table->getRow(row)->getCell(&m_ActivePowerColumn)->m_formula = rail.m_activePowerFormula;
        table->getRow(row)->getCell(&m_StaticPowerColumn)->m_formula = rail.m_staticPowerFormula;
        // A rail without a voltage of its own keeps updateRailAndVoltage, which asks the
        // power-design tab. Otherwise name and voltage are fixed here, and the formula is removed
        // so that it cannot overwrite them.
        if (isBlank(rail.m_voltage)) continue;
        QELECell* name = table->getRow(row)->getCell(&m_RailColumn);
        QELECell* voltage = table->getRow(row)->getCell(&m_VoltageColumn);
        name->m_formula = voltage->m_formula = QELECell::NoFormula;
        name->setValAndMarkEngineClean(rail.m_railName);
        voltage->setValAndMarkEngineClean(rail.m_voltage);
    }
    // The total-power formula of the column would add active and static power within the total
    // row; here all three cells sum up the rows above instead.
    for (QELETitle const* column : {&m_ActivePowerColumn, &m_StaticPowerColumn, &m_TotalPowerColumn}) {
        table->getRow(total)->getCell(column)->m_formula = updateColumnTotal;
    }
    // a single rail needs no total, and powers without a static part no columns for it
    if (rails.size() == 1) table->m_maxRows = 2;
    // A column's index is also the number of columns before it: 5 hides just the internal names, 3
    // hides static and total power as well. Hidden cells stay in the table and lookup still
    // reaches them, so getTotal works either way.
    table->m_maxColumns = table->getTitleToIndex(hasStaticPower ? &m_InternalRailColumn : &m_StaticPowerColumn);
    return table;
}

// The texts must be in place before the call: a cell with a value keeps it and loses its formula,
// a cell without one gets keepBlank.
void QELETab::makeHeading(QELERow* row) {
    for (unsigned column = 0; column < row->getColumnCount(); ++column) {
        QELECell* cell = row->getCell(column);
        std::string label;
        // a project file may bring a value: another version had a block in this row
        cell->m_formula = cell->peek(label) ? QELECell::NoFormula : keepBlank;
        cell->m_isEditable = false;
    }
}

// Changes the default cells alone, so existing rows keep their formulas; call it after the rows
// have been created.
void QELETab::closeRows(QELETable* table) {
    QELEHeaderRow const* header = table->getHeaderRow();
    for (unsigned column = 0; column < header->getColumnCount(); ++column) {
        header->getDefaultCell(column)->m_formula = QELECell::NoFormula;
    }
}

void QELETab::writeWatts(QELECell* cell, float watts) {
    const bool isNumber = std::isfinite(watts) && !isUnset(watts);
    cell->setValAndMarkEngineClean(isNumber ? watts : 0.0f);
}

void QELETab::writeWatts(QELEUID const& uid, QELETitle const& column, float watts) {
    writeWatts(uid.row()->getCell(&column), watts);
}

// The rail's name and voltage come from the supplies of the power-design tab.
void QELETab::updateRailAndVoltage(QELEUID const& uid) {
    // This formula serves both the rail and the voltage cell of a row, and a run for either one
    // writes both.
    const auto internalRail = get<std::string>(uid, m_InternalRailColumn);
    if (internalRail == TOTAL) {
        write(uid, m_RailColumn, "Total");
        return write(uid, m_VoltageColumn, blankValue<float>);
    }
    const auto supply = [&](QELETitle const& column) {
        using Supplies = QELEKelvraPowerDesignTab;
        return uid.book()->lookup(QELEEnums::TabType::POWER_DESIGN, &Supplies::m_powerSupplyTable, internalRail,
                                  &Supplies::m_internalSupplyColumn, &column);
    };
    if (QELECell* cell = supply(QELEKelvraPowerDesignTab::m_supplyColumn)) {
        auto name = valueOr<std::string>(cell, "");
        QELMHelperUtils::trim(name);
        write(uid, m_RailColumn, name);
    }
    if (QELECell* cell = supply(QELEKelvraPowerDesignTab::m_voltageColumn)) {
        write(uid, m_VoltageColumn, valueOr<float>(cell, blankValue<float>));
    }
    uid.cell()->markEngineClean();  // a rail without a supply keeps what it has
}

// Sums the cell's own column from row 1 to the row above it: in row 3 these are rows 1 and 2.
// Blank cells and texts that are no numbers count as 0.
void QELETab::updateColumnTotal(QELEUID const& uid) {
    float total = 0;
    for (unsigned row = 1; row < uid.row()->getIndex(); ++row) {
        total += valueOr<float>(uid.table()->getCellAt(row, uid.cell()->getIndex()), 0);
    }
    uid.cell()->setValAndMarkEngineClean(total);
}

void QELETab::updateTotalPowerColumn(QELEUID const& uid) {
    write(uid, m_TotalPowerColumn, get<float>(uid, m_ActivePowerColumn, 0) + get<float>(uid, m_StaticPowerColumn, 0));
}

// Finds the total row by its internal name and not by its position, so the number of rails does
// not matter. A disabled tab reports no total.
bool QELETab::getTotal(QELETitle const& column, float& watts) {
    if (!m_isEnabled) return false;
    QELECell* cell = lookup(&m_PowerTable, TOTAL, &m_InternalRailColumn, &column);
    return cell && cell->getVal(watts, true);
}

bool QELETab::populate(QelBookBundleNodeData* message) {
    if (!message) return false;
    const std::string type = getTypeAsStr();
    message->set_kind(getPBCode());
    message->set_tabindex(getIndex());
    message->set_typename_(type);
    message->set_title(getPBTitle());

    bool result = true;
    for (auto const& table : m_tables) {
        const auto [rows, columns] = table->getPrintableArea();
        const bool isEmpty = rows == 0 || columns == 0;
        // Device-selection and spacer tables have an empty area by design but are still sent, for
        // their view type and place in the grid.
        if (isEmpty && table->getViewType() == QelGridComponentData_ViewType_TABLE) continue;
        result &= table->populate(message->add_grids());
    }

    // the heading of a group has nothing to describe
    QELEEnums::TabType next = m_type;
    std::string nextType;
    QELEEnums::enum_to_string(++next, nextType);
    // A type A whose successor is named A_START heads a group, and gets a description only if it
    // has tables.
    if (!m_tables.empty() || nextType != type + "_START") message->set_description(getTabDescription());

    if (const std::string suffix = getPBSuffix(); !suffix.empty()) message->set_labelsuffix(suffix);
    return result;
}
