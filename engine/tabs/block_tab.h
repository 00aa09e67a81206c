#pragma once

#include <string>
#include <type_traits>

#include "engine/core/tab.h"

// The steps that the formulas of all block tabs consist of. A formula is a static function that gets the address of the
// cell it computes; it reads and writes the cells of that cell's row by their column.
class QELEBlockTab : public QELETab {
  public:
    using QELETab::QELETab;

  protected:
    // The value of a cell, or the fallback for a blank cell, a text that is no number and a missing cell.
    template <typename T>
    static T valueOr(QELECell* cell, std::type_identity_t<T> const& fallback) {
        T value;
        return cell && cell->getVal(value, true) && !isBlank(value) ? value : fallback;
    }

    // Reads an input into a slot of the model's store; false when it is blank. A blank number leaves the slot unset,
    // so that the model takes its own default; a blank text goes in as the empty text.
    template <typename T>
    static bool read(QELEUID const& uid, QELETitle const& column, T& slot) {
        const T value = valueOr<T>(uid.row()->getCell(&column), blankValue<T>);
        if (!isBlank(value) || std::is_same_v<T, std::string>) slot = value;
        return !isBlank(value);
    }
    // The same with a value of the tab's own for a blank cell.
    template <typename T>
    static void read(QELEUID const& uid, QELETitle const& column, T& slot, std::type_identity_t<T> const& blank) {
        slot = valueOr<T>(uid.row()->getCell(&column), blank);
    }

    // Writes a result in watts. What is unset or no finite number becomes 0, so that no row spoils the totals.
    static void writeWatts(QELEUID const& uid, QELETitle const& column, float watts);
    static void writeMilliwatts(QELEUID const& uid, QELETitle const& column, float milliwatts);

    // The voltage of one of the tab's rails, unset when it has none.
    static float railVoltage(QELEUID const& uid, std::string const& rail);
    // Writes the sum of a column of another table of the tab into the addressed cell.
    static void sumRail(QELEUID const& uid, QELETitle const& table, QELETitle const& column);
    // How many of a resource the selected device offers; 0 when it does not know the resource.
    static int available(QELEUID const& uid, std::string const& resource);
};
