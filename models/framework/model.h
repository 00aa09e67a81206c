#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "models/framework/data.h"
#include "models/framework/formulas.h"
#include "models/framework/params.h"

class QELMModel {
  public:
    QELMModel() = default;
    QELMModel(QELMModel const&) = delete;
    QELMModel& operator=(QELMModel const&) = delete;
    virtual std::string className() const = 0;

  protected:
    ~QELMModel() = default;
};

// The cells of a model, each under its own name: calculateVccintPower(store, data). The build makes them from the lists
// of slots, in a header that stands beside the model's own (cmake/named_cells.awk).
template <typename Params, typename Sheet>
class QELMNamedCells;

// A model written as a sheet: a row for each slot of its store P, with the default of an input, the formula of a
// computed slot, or the slot that it equals.
//
//     QELMKelvraBramModel::QELMKelvraBramModel() {
//         rows({
//             {P::VCCINT, 0.88f},
//             {P::NUM_BRAMS, 100},
//             {P::MOD, [](Cells& c) { return modulo(c[P::NUM_BRAMS], c[P::CASCADE_GROUP_SIZE]); }},
//         });
//     }
//
// Reading a cell computes it when its slot is unset, and keeps the value there: the slot itself is the memo. A caller
// may also set a computed slot, to hold it fixed. So it matters which cells a formula reads, even if another one always
// has the same value in a whole calculation.
//
// Ints are read in 64 bits, so that no sum of typed numbers overflows and no product of two; the result of an int row
// may be any number and goes through QELMHelperUtils::toInt. A formula outlives the constructor: it captures locals by
// value. What lives as long, a record of a static table or a member of the model, may be captured by reference, under
// its name: [&kernel].
template <typename Params, typename Data>
class QELMSheet : public QELMModel, public QELMNamedCells<Params, QELMSheet<Params, Data>> {
  public:
    using P = Params;
    using IntEnum = typename Params::IntEnum;
    using FloatEnum = typename Params::FloatEnum;
    using StringEnum = typename Params::StringEnum;

    class Cells {
      public:
        Cells(QELMSheet const& sheet, Params& store, Data const& data = Data::getGlobal())
            : data(data), m_sheet(sheet), m_store(store) {}

        std::int64_t operator[](IntEnum slot) { return read(slot, m_sheet.m_ints); }
        float operator[](FloatEnum slot) { return read(slot, m_sheet.m_floats); }
        std::string const& operator[](StringEnum slot) { return read(slot, m_sheet.m_strings); }

        Data const& data;

      private:
        template <typename Slot, typename Formulas>
        auto const& read(Slot slot, Formulas const& formulas) {
            auto& value = m_store[slot];
            if (qelm::isUnset(value)) {
                auto const& formula = formulas[slot];
                if (!formula) throwWithoutRow(slot);
                value = formula(*this);
            }
            return value;
        }
        template <typename Slot>
        [[noreturn]] static void throwWithoutRow(Slot slot) {
            throw std::logic_error("no row for slot " + Params::enum_to_string(slot));
        }

        QELMSheet const& m_sheet;
        Params& m_store;
    };

    // Computes everything from the user inputs, and fills in the defaults of those that are unset.
    void calculate(Params& store) const {
        Cells cells(*this, store);  // throws on an unreadable coefficient file, before the store is touched
        store.resetIntermediateCalculations();
        store.resetModelOutputs();
        for (auto const& slot : m_order) std::visit([&](auto s) { (void)cells[s]; }, slot);
    }

    // A single cell, computed when its slot is unset.
    int value(IntEnum slot, Params& store, Data const& data = Data::getGlobal()) const {
        return static_cast<int>(Cells(*this, store, data)[slot]);
    }
    float value(FloatEnum slot, Params& store, Data const& data = Data::getGlobal()) const {
        return Cells(*this, store, data)[slot];
    }
    std::string value(StringEnum slot, Params& store, Data const& data = Data::getGlobal()) const {
        return Cells(*this, store, data)[slot];
    }

    // The formula that adds up slots in their order. (The sum of one is that slot, but never a negative zero.)
    static auto sum(std::vector<FloatEnum> slots) {
        return [slots = std::move(slots)](Cells& cells) {
            float total = 0;
            for (FloatEnum slot : slots) total += cells[slot];
            return total;
        };
    }

  protected:
    template <typename T>
    using Formula = std::function<T(Cells&)>;

    class Row {
      public:
        template <typename F>
        Row(IntEnum slot, F content) : m_slot(slot), m_formula(formula<int>(content)) {}
        template <typename F>
        Row(FloatEnum slot, F content) : m_slot(slot), m_formula(formula<float>(content)) {}
        template <typename F>
        Row(StringEnum slot, F content) : m_slot(slot), m_formula(formula<std::string>(content)) {}

      private:
        friend class QELMSheet;

        template <typename T, typename F>
        static Formula<T> formula(F content) {
            if constexpr (std::is_enum_v<F>) {
                return formula<T>([content](Cells& cells) { return cells[content]; });
            } else if constexpr (!std::is_invocable_v<F, Cells&>) {
                return [value = T(content)](Cells&) { return value; };
            } else if constexpr (std::is_same_v<T, int> && !std::is_same_v<std::invoke_result_t<F, Cells&>, int>) {
                return [content](Cells& cells) { return QELMHelperUtils::toInt(content(cells)); };
            } else {
                return content;
            }
        }

        std::variant<IntEnum, FloatEnum, StringEnum> m_slot;
        std::variant<Formula<int>, Formula<float>, Formula<std::string>> m_formula;
    };

    // The slot of a name that is put together; the exception for one that the store lacks tells the name.
    static IntEnum intSlot(std::string const& name) { return known(P::string_to_int_enum(name), P::LastInt, name); }
    static FloatEnum floatSlot(std::string const& name) {
        return known(P::string_to_float_enum(name), P::LastFloat, name);
    }
    static StringEnum stringSlot(std::string const& name) {
        return known(P::string_to_string_enum(name), P::LastString, name);
    }

    void row(Row const& row) {
        set(row);
        m_order.push_back(row.m_slot);
    }
    void rows(std::initializer_list<Row> rows) {
        for (Row const& each : rows) row(each);
    }
    // Rows that stay unset unless another row reads them.
    void onRequest(std::initializer_list<Row> rows) {
        for (Row const& row : rows) set(row);
    }

    // Rows that whole families of slots share, on request too. A row that stands already goes before them, and a slot
    // past the last one is left out: it comes from a name that the store lacks.
    void shared(std::initializer_list<Row> rows) {
        const auto isFree = [this](auto slot) {
            auto const& formulas = this->formulas(slot);
            return slot < formulas.size() && !formulas[slot];
        };
        for (Row const& row : rows) {
            if (std::visit(isFree, row.m_slot)) set(row);
        }
    }
    void computeAlways(FloatEnum slot) { m_order.push_back(slot); }

  private:
    template <typename Slot>
    static Slot known(Slot slot, Slot none, std::string const& name) {
        if (slot == none) throw std::invalid_argument("no slot " + name);
        return slot;
    }
    void set(Row const& row) {
        std::visit(
            [&](auto slot) {
                auto& formula = formulas(slot).at(slot);  // throws for a name that the store lacks
                formula = std::get<std::decay_t<decltype(formula)>>(row.m_formula);
            },
            row.m_slot);
    }
    auto& formulas(IntEnum) { return m_ints; }
    auto& formulas(FloatEnum) { return m_floats; }
    auto& formulas(StringEnum) { return m_strings; }

    std::array<Formula<int>, Params::LastInt> m_ints;
    std::array<Formula<float>, Params::LastFloat> m_floats;
    std::array<Formula<std::string>, Params::LastString> m_strings;
    std::vector<std::variant<IntEnum, FloatEnum, StringEnum>> m_order;
};

#define QELM_MODEL(Class) \
    QELM_GLOBAL(Class)    \
  private:                \
    Class();
