#pragma once

#include <concepts>
#include <iostream>
#include <string>
#include <string_view>
#include <vector>

#include "models/framework/params.h"

// One text yields the enumerators and their names. `NumItems` counts them, and is what a failed conversion gives.
#define QELE_ENUM(Name, ...)                                      \
    enum class Name : unsigned short { __VA_ARGS__, NumItems };   \
    static std::vector<std::string> const& names(Name) {          \
        static auto const list = split(#__VA_ARGS__ ",NumItems"); \
        return list;                                              \
    }

// The enumerations that the workbook shares with project files, imports and the front end: the names leave the engine.
class QELEEnums {
  public:
    // The tabs in the order of the workbook. A name ending in _START opens the group named by the enumerator before
    // it, one ending in _END closes the innermost group.
    QELE_ENUM(TabType, SUMMARY, ESTIMATION, ESTIMATION_START, PS, VXL, NOC_DDRMC, CLOCK, LOGIC, BRAM, JRAM, DSP, IO,
              TQA, TQB, TQC, HARD_BLOCKS, HARD_BLOCKS_START, QXM, PCIE, QXM5, PCIE5, LXMAC, ILKN, KXMAC, FEC, QSC, VCU,
              HARD_BLOCKS_END, ZCM, PLL, ESTIMATION_END, POWER_DESIGN, CORRELATION, CORRELATION_START,
              CORRELATION_SUMMARY, CORRELATION_HW, CORRELATION_END, DEBUG)

    QELE_ENUM(CellType, INT, FLOAT, STRING, HEADER)

    // The engine's side, then the front end's. Engine: DIRTY must be computed, CLEAN is current, DISABLED is never
    // computed. Front end: DIRTY shows an old value, CLEAN is current, DISABLED is not shown.
    QELE_ENUM(CellState, HEADER_DISABLED, HEADER_CLEAN, DIRTY_DISABLED, CLEAN_DISABLED, DIRTY_DIRTY, CLEAN_DIRTY,
              DIRTY_CLEAN, CLEAN_CLEAN, DISABLED_DIRTY, DISABLED_DISABLED)

    // The texts of a title: shown in the front end, in code, in ZAM files, in project files.
    QELE_ENUM(TitleType, DISPLAY, SW, ZAM, QEL, RP)

    QELE_ENUM(Unit, DUMMY, NO_UNIT, POWER_SHOW, POWER_HIDE, CURRENT_SHOW, CURRENT_HIDE, VOLTAGE_SHOW, VOLTAGE_HIDE,
              PERCENTAGE_SHOW, PERCENTAGE_HIDE, FREQUENCY_SHOW, FREQUENCY_HIDE, TEMPERATURE_SHOW, TEMPERATURE_HIDE,
              FIXED_Mbps_SHOW, FIXED_Mbps_HIDE, FIXED_Gbps_SHOW, FIXED_Gbps_HIDE)

    // The levels of an address.
    QELE_ENUM(AtomType, BOOK, TAB, TABLE, ROW, CELL)

    template <typename E>
    static void enum_to_ushort(E value, unsigned short& number) {
        number = static_cast<unsigned short>(value);
    }

    template <typename E>
    static void ushort_to_enum(unsigned short number, E& value) {
        if (number > static_cast<unsigned short>(E::NumItems)) {
            std::cerr << "Out of bounds ushort_to_enum conversion for ushort " << number << std::endl;
            number = static_cast<unsigned short>(E::NumItems);
        }
        value = static_cast<E>(number);
    }

    template <typename E>
    static void enum_to_string(E value, std::string& name) {
        const auto number = static_cast<std::size_t>(value);
        name = number < names(value).size() ? names(value)[number] : std::string();
    }

    template <typename E>
    static void string_to_enum(std::string const& name, E& value) {
        for (unsigned short number = 0; number < names(value).size(); ++number) {
            if (names(value)[number] == name) {
                value = static_cast<E>(number);
                return;
            }
        }
        std::cerr << "Out of bounds string_to_enum conversion for string " << name << std::endl;
        value = E::NumItems;
    }

    template <typename E>
    static unsigned short num_enum_items(E& value) {
        value = E::NumItems;
        return static_cast<unsigned short>(value);
    }

  private:
    static std::vector<std::string> split(std::string_view declaration) {
        std::vector<std::string> list;
        QELMParams::populateE2S(list, declaration);
        return list;
    }
};

template <typename E>
concept QELEEnum = requires(E value) {
    { QELEEnums::names(value) } -> std::same_as<std::vector<std::string> const&>;
};

template <QELEEnum E>
E& operator++(E& value) {
    if (value == E::NumItems) {
        std::cerr << "Out of bounds prefix increment operator used." << std::endl;
    } else {
        QELEEnums::ushort_to_enum(static_cast<unsigned short>(static_cast<int>(value) + 1), value);
    }
    return value;
}

template <QELEEnum E>
E& operator--(E& value) {
    if (static_cast<int>(value) == 0) {
        std::cerr << "Out of bounds prefix decrement operator used." << std::endl;
    } else {
        QELEEnums::ushort_to_enum(static_cast<unsigned short>(static_cast<int>(value) - 1), value);
    }
    return value;
}

template <QELEEnum E>
E operator++(E& value, int) {
    const E old = value;
    ++value;
    return old;
}

template <QELEEnum E>
E operator--(E& value, int) {
    const E old = value;
    --value;
    return old;
}

template <QELEEnum E>
std::ostream& operator<<(std::ostream& out, E const& value) {
    std::string name;
    QELEEnums::enum_to_string(value, name);
    return out << name;
}
