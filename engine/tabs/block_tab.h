#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <type_traits>

#include "engine/core/tab.h"

// The frame of the tabs that estimate a kind of block. On top stand the power by supply rail, and what the design uses
// of the device; below them the table that the user fills. Its rows run the model of the block.
//
// A formula is a static function that gets the address of the cell it computes. The shared steps below read and write
// the cells of that cell's row by their column.
class QELEBlockTab : public QELETab {
  public:
    using QELETab::QELETab;
    std::string getTabDescription() override { return "Use this tab to analyze " + getPBTitle() + " Power."; }

  protected:
    // A text as a template argument.
    template <std::size_t SIZE>
    struct Text {
        char m_text[SIZE];
        constexpr Text(char const (&text)[SIZE]) { std::copy_n(text, SIZE, m_text); }
    };

    // Titles that many tabs use.
    static QELETitle const m_Name;
    static QELETitle const m_Mode;
    static QELETitle const m_Clock;
    static QELETitle const m_ToggleRate;
    static QELETitle const m_MaxThroughput;
    static QELETitle const m_Power;
    static QELETitle const m_VccintPower;
    static QELETitle const m_UserComments;
    static QELETitle const m_UtilTable;
    static QELETitle const m_TypeColumn;
    static QELETitle const m_UsedColumn;
    static QELETitle const m_AvailColumn;
    static QELETitle const m_UtilColumn;         // the share in use; project files know the column
    static QELETitle const m_UtilizationColumn;  // of each tab by one of two names

    // What is used of each kind of resource, and its share of what the device has. The options are those of the
    // computed columns: a formula for all rows or Formulas for each, which compute a row with writeUse, and ClosedRows.
    template <typename... Options>
    QELETable* addUtilizationTable(Labels const& kinds, QELETitle const& share, Options const&... options) {
        return addTable(m_UtilTable, {.column = 1, .row = 0}, static_cast<unsigned>(kinds.size()),
                        {{m_TypeColumn, Computed, "", kinds},
                         {m_UsedColumn, Computed, qelm::blankValue<int>, options...},
                         {share, Computed, qelm::blankValue<float>, options...}});
    }
    // The same with what the device has in a column of its own, computed with writeDeviceUse.
    template <typename... Options>
    QELETable* addDeviceUseTable(Labels const& kinds, Options const&... options) {
        return addTable(m_UtilTable, {.column = 1, .row = 0}, static_cast<unsigned>(kinds.size()),
                        {{m_TypeColumn, Computed, "", kinds},
                         {m_AvailColumn, Computed, qelm::blankValue<int>, options...},
                         {m_UsedColumn, Computed, qelm::blankValue<int>, options...},
                         {m_UtilizationColumn, Computed, qelm::blankValue<float>, options...}});
    }
    // The same for blocks that have a row each, with the formula updateBlockCount.
    QELETable* addBlockCount(std::string const& label, QELEFormula_t formula, QELETitle const& title = m_UtilTable);

    // Formula of a power: the sum of a column of another table.
    template <QELETitle const& table, QELETitle const& column>
    static void updateSum(QELEUID const& uid) {
        writeWatts(uid.cell(), sum<float>(uid, table, column));
    }
    // Formula of a block count: the rows of a table that draw power, and how many blocks the device has.
    template <QELETitle const& table, Text resource>
    static void updateBlockCount(QELEUID const& uid) {
        writeBlockCount(uid, table, available(uid, resource.m_text));
    }

    // What a cell of the row holds, without computing it: for the cells that the calling formula itself computes.
    template <typename T>
    static T present(QELEUID const& uid, QELETitle const& column,
                     std::type_identity_t<T> const& blank = qelm::blankValue<T>) {
        T value;
        return uid.row()->getCell(&column)->getVal(value, false) && !qelm::isBlank(value) ? value : blank;
    }
    // Reads an input into a slot of the model's store; false when it is blank. A blank number leaves the slot unset,
    // so that the model takes its own default; a blank text goes in as the empty text.
    template <typename T>
    static bool read(QELEUID const& uid, QELETitle const& column, T& slot) {
        const T value = get<T>(uid, column);
        if (!qelm::isBlank(value) || std::is_same_v<T, std::string>) slot = value;
        return !qelm::isBlank(value);
    }
    // The same with a value of the tab's own for a blank cell.
    template <typename T>
    static void read(QELEUID const& uid, QELETitle const& column, T& slot, std::type_identity_t<T> const& blank) {
        slot = get<T>(uid, column, blank);
    }
    // For a model that knows its choices in capitals. A blank text leaves the slot unset.
    static bool readInUpperCase(QELEUID const& uid, QELETitle const& column, std::string& slot);
    // Gives a cell of the calling formula a value while it is blank; what the user or an import has entered stays.
    template <typename T>
    static void fillWhenBlank(QELEUID const& uid, QELETitle const& column, T const& value) {
        write(uid, column, present<T>(uid, column, value));
    }
    // The voltage of one of the tab's rails.
    static float railVoltage(QELEUID const& uid, std::string const& rail, float blank = qelm::unsetValue<float>);

    // Writes a result of the model, in watts.
    static void writeMilliwatts(QELEUID const& uid, QELETitle const& column, float milliwatts);

    // The sum of a column of any of the tab's tables.
    template <typename T>
    static T sum(QELEUID const& uid, QELETitle const& table, QELETitle const& column);
    // How many of a resource the selected device offers; 0 when it does not know the resource.
    static int available(QELEUID const& uid, std::string const& resource);
    // Writes a row of the utilization table. The share stays blank when the device has none.
    static void writeUse(QELEUID const& uid, QELETitle const& share, std::int64_t used, std::int64_t available);
    static void writeDeviceUse(QELEUID const& uid, std::int64_t used, int available);

  private:
    static void writeBlockCount(QELEUID const& uid, QELETitle const& table, int available);
};
