#pragma once

#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <sstream>
#include <string>

#include "models/framework/model.h"

// What holds for every model: each slot has a row, and no count that a caller may give, such as 0, ends the process.
template <typename Params, typename Data>
void checkSheet(QELMSheet<Params, Data> const& model) {
    Params store;
    const auto checkRows = [&](auto last, QELMSlots const& slots) {
        for (auto group : {slots.userInputs, slots.modelOutputs, slots.intermediateCalculations}) {
            for (unsigned i = group.first + 1; i < group.last; ++i) {
                const auto slot = static_cast<decltype(last)>(i);
                EXPECT_NO_THROW(model.value(slot, store)) << Params::enum_to_string(slot);
            }
        }
    };
    checkRows(Params::LastInt, Params::IntSlots);
    checkRows(Params::LastFloat, Params::FloatSlots);
    checkRows(Params::LastString, Params::StringSlots);
    for (int count : {0, -1, INT_MIN, INT_MAX - 1}) {
        for (unsigned i = Params::FirstUIInt + 1; i < Params::LastUIInt; ++i) {
            store[static_cast<typename Params::IntEnum>(i)] = count;
        }
        model.calculate(store);
    }
}

// Calls a function with the slot of a name and with what makes its value of a text.
template <typename Params, typename Function>
void visitSlot(std::string const& name, Function visit) {
    if (auto i = Params::string_to_int_enum(name); i != Params::LastInt) {
        visit(i, QELMHelperUtils::s2i);
    } else if (auto f = Params::string_to_float_enum(name); f != Params::LastFloat) {
        visit(f, QELMHelperUtils::s2f);
    } else {
        visit(Params::string_to_string_enum(name), [](std::string const& text) { return text; });
    }
}

// Runs a model on a table of cases: the slots that the caller sets, an arrow, and what the store holds after the
// calculation, which is a value, a range or "unset". Both sides may take several lines.
//
//     NUM_BRAMS=10 MODE=BLKR18 -> MOD=2 VCCINT_POWER=1..10
//                              -> BRAM_IN_CASC=2 VCCAUX=unset
//
// Returns the store of the last case.
template <typename Params, typename Data>
Params checkModel(QELMSheet<Params, Data> const& model, std::string const& cases) {
    checkSheet(model);
    std::istringstream lines(cases);
    Params store;
    bool isCalculated = false;
    for (std::string line; std::getline(lines >> std::ws, line);) {
        SCOPED_TRACE(line);
        if (isCalculated && !line.starts_with("->")) {
            store.reset();
            isCalculated = false;
        }
        std::istringstream words(line);
        for (std::string word; words >> word;) {
            if (word == "->") {
                model.calculate(store);
                isCalculated = true;
                continue;
            }
            const std::string name = word.substr(0, word.find('='));
            const std::string value = word.substr(name.size() + 1);
            const auto visit = [&](auto slot, auto parse) {
                auto& held = store[slot];
                if (!isCalculated) {
                    held = parse(value);
                } else if (value == "unset") {
                    EXPECT_TRUE(qelm::isUnset(held)) << word;
                } else if (const auto dots = value.find(".."); dots != value.npos) {
                    EXPECT_GE(held, parse(value.substr(0, dots))) << word;
                    EXPECT_LE(held, parse(value.substr(dots + 2))) << word;
                } else if constexpr (std::is_same_v<decltype(slot), typename Params::FloatEnum>) {
                    EXPECT_NEAR(held, parse(value), std::fabs(parse(value)) * 1e-6) << word;
                } else {
                    EXPECT_EQ(held, parse(value)) << word;
                }
            };
            visitSlot<Params>(name, visit);
        }
    }
    return store;
}

// Asks a model for single cells: what the store holds already, an arrow, and the number in another cell.
//
//     INPUT_TERMINATION=50 IBUF_POD12_VOL=0.5 -> IBUF_POD12_ONCHIP_POWER=4.9
template <typename Params, typename Data>
void checkCells(QELMSheet<Params, Data> const& model, std::string const& cases) {
    std::istringstream words(cases);
    Params store;
    bool isResult = false;
    for (std::string word; words >> word;) {
        if (word == "->") {
            isResult = true;
            continue;
        }
        const std::string name = word.substr(0, word.find('='));
        const std::string value = word.substr(name.size() + 1);
        if (!isResult) {
            visitSlot<Params>(name, [&](auto slot, auto parse) { store[slot] = parse(value); });
            continue;
        }
        const float number = QELMHelperUtils::s2f(value);
        EXPECT_NEAR(model.value(Params::string_to_float_enum(name), store), number, 1e-6 + std::fabs(number) * 1e-6)
            << word;
        store.reset();
        isResult = false;
    }
}
