#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "models/framework/reflection.h"
#include "models/framework/unset.h"

// A parameter store: what passes between a caller and a model. The caller writes user inputs and reads model outputs;
// intermediate calculations are the model's own. A slot that holds the unset value is not yet known.
class QELMParams {
  public:
    virtual ~QELMParams() = default;
    virtual std::string className() const = 0;
    virtual std::string reflect() const = 0;

    // From the comma-separated names of an enumeration to its list and its index. The last name, which only counts the
    // others, is in neither.
    static void populateE2S(std::vector<std::string>& names, std::string_view declaration);
    static void populateS2E(std::unordered_map<std::string, unsigned>& index, std::string_view declaration);
};

// One enumeration of slots: where its groups begin and end, and the names as they were declared.
struct QELMSlots {
    struct Group {
        unsigned first;
        unsigned last;
    };
    Group userInputs;
    Group modelOutputs;
    Group intermediateCalculations;
    unsigned count;
    char const* declaration;
};

// The names of the slots in an enumeration, and the slots of the names.
struct QELMSlotNames {
    explicit QELMSlotNames(char const* declaration);
    std::vector<std::string> names;
    std::unordered_map<std::string, unsigned> index;
};

// Declares the enumeration of a store's int, float or text slots, and then the store:
//
//     struct QELMKelvraBramSlots {
//         QELM_SLOTS(Int, (NUM_BRAMS, CASCADE_GROUP_SIZE), (), (MOD, BRAM_MOD))
//         QELM_SLOTS(Float, ...)
//         QELM_SLOTS(String, ...)
//     };
//     QELM_STORE(QELMKelvraBramParams, QELMKelvraBramSlots)
//
// The lists are the user inputs, the model outputs and the intermediate calculations. They may contain macros that
// stand for several names.
#define QELM_SLOTS(Type, UserInputs, ModelOutputs, IntermediateCalculations)                               \
    enum Type##Enum : unsigned{QELM_SLOT_NAMES(Type, UserInputs, ModelOutputs, IntermediateCalculations)}; \
    static constexpr QELMSlots Type##Slots{                                                                \
        {FirstUI##Type, LastUI##Type},                                                                     \
        {FirstMO##Type, LastMO##Type},                                                                     \
        {FirstIC##Type, LastIC##Type},                                                                     \
        Last##Type,                                                                                        \
        QELM_TEXT_OF(QELM_SLOT_NAMES(Type, UserInputs, ModelOutputs, IntermediateCalculations))};
#define QELM_SLOT_NAMES(Type, UserInputs, ModelOutputs, IntermediateCalculations)                         \
    FirstUI##Type, QELM_LIST UserInputs LastUI##Type, FirstMO##Type, QELM_LIST ModelOutputs LastMO##Type, \
        FirstIC##Type, QELM_LIST IntermediateCalculations LastIC##Type, Last##Type
#define QELM_LIST(...) __VA_OPT__(__VA_ARGS__, )
#define QELM_TEXT_OF(...) QELM_TEXT(__VA_ARGS__)
#define QELM_TEXT(...) #__VA_ARGS__

// The slots of one type, and all that is asked of them.
template <typename T, typename Enum, QELMSlots const& SLOTS>
class QELMSlotArray {
  public:
    using Group = QELMSlots::Group QELMSlots::*;

    T& operator[](Enum slot) { return m_values.at(slot); }
    T const& operator[](Enum slot) const { return m_values.at(slot); }

    // "StringError" for what is no slot.
    static std::string enum_to_string(Enum slot) { return slot < SLOTS.count ? table().names[slot] : "StringError"; }

  protected:
    void reset() { m_values.fill(qelm::unsetValue<T>); }
    // The markers around a group carry no data; the closing one of the ints is reset with its group.
    void reset(Group group) {
        const unsigned end = (SLOTS.*group).last + (std::is_same_v<T, int> ? 1 : 0);
        std::fill(m_values.begin() + (SLOTS.*group).first, m_values.begin() + end, qelm::unsetValue<T>);
    }
    bool isSame(Group group, QELMSlotArray const& other) const {
        const auto first = m_values.begin() + (SLOTS.*group).first;
        return std::equal(first, m_values.begin() + (SLOTS.*group).last, other.m_values.begin() + (SLOTS.*group).first);
    }
    void reflect(Group group, QELMReflection& reflection) const {
        for (unsigned slot = (SLOTS.*group).first + 1; slot < (SLOTS.*group).last; ++slot) {
            reflection.field(table().names[slot], m_values[slot]);
        }
    }

    static void getNames(Group group, std::vector<std::string>& names) {
        const auto all = table().names.begin();
        names.assign(all + (SLOTS.*group).first + 1, all + (SLOTS.*group).last);
    }
    // The final enumerator, which counts the slots, for a name that is none.
    static Enum find(std::string const& name) {
        const auto found = table().index.find(name);
        return static_cast<Enum>(found == table().index.end() ? SLOTS.count : found->second);
    }

  private:
    static QELMSlotNames const& table() {
        static QELMSlotNames const& table = *new QELMSlotNames(SLOTS.declaration);
        return table;
    }

    std::array<T, SLOTS.count> m_values;
};

template <typename Slots>
class QELMStore : public QELMParams,
                  public Slots,
                  public QELMSlotArray<int, typename Slots::IntEnum, Slots::IntSlots>,
                  public QELMSlotArray<float, typename Slots::FloatEnum, Slots::FloatSlots>,
                  public QELMSlotArray<std::string, typename Slots::StringEnum, Slots::StringSlots> {
    using Ints = QELMSlotArray<int, typename Slots::IntEnum, Slots::IntSlots>;
    using Floats = QELMSlotArray<float, typename Slots::FloatEnum, Slots::FloatSlots>;
    using Strings = QELMSlotArray<std::string, typename Slots::StringEnum, Slots::StringSlots>;

  public:
    using typename Slots::FloatEnum;
    using typename Slots::IntEnum;
    using typename Slots::StringEnum;
    using Floats::operator[];
    using Ints::operator[];
    using Strings::operator[];
    using Floats::enum_to_string;
    using Ints::enum_to_string;
    using Strings::enum_to_string;

    QELMStore() { reset(); }

    void reset() {
        Ints::reset();
        Floats::reset();
        Strings::reset();
    }
    void resetUserInputs() { reset(&QELMSlots::userInputs); }
    void resetIntermediateCalculations() { reset(&QELMSlots::intermediateCalculations); }
    void resetModelOutputs() { reset(&QELMSlots::modelOutputs); }
    bool hasSameUserInputs(QELMStore const& other) const {
        constexpr auto group = &QELMSlots::userInputs;
        return Ints::isSame(group, other) && Floats::isSame(group, other) && Strings::isSame(group, other);
    }

    std::string reflect() const override {
        QELMReflection reflection;
        for (auto group : {&QELMSlots::userInputs, &QELMSlots::intermediateCalculations, &QELMSlots::modelOutputs}) {
            Ints::reflect(group, reflection);
            Floats::reflect(group, reflection);
            Strings::reflect(group, reflection);
        }
        return reflection.text();
    }

    static IntEnum string_to_int_enum(std::string const& name) { return Ints::find(name); }
    static FloatEnum string_to_float_enum(std::string const& name) { return Floats::find(name); }
    static StringEnum string_to_string_enum(std::string const& name) { return Strings::find(name); }
    // The slot in the first enumeration that knows the name, of int, float and text; all bits set when none does.
    static unsigned string_to_enum(std::string const& name) {
        if (const unsigned slot = Ints::find(name); slot < Slots::LastInt) return slot;
        if (const unsigned slot = Floats::find(name); slot < Slots::LastFloat) return slot;
        if (const unsigned slot = Strings::find(name); slot < Slots::LastString) return slot;
        return ~0u;
    }

#define QELM_GROUP_NAMES(Type, Kind)                                                       \
    static void get##Type##UserInputNames(std::vector<std::string>& names) {               \
        Kind::getNames(&QELMSlots::userInputs, names);                                     \
    }                                                                                      \
    static void get##Type##ModelOutputNames(std::vector<std::string>& names) {             \
        Kind::getNames(&QELMSlots::modelOutputs, names);                                   \
    }                                                                                      \
    static void get##Type##IntermediateCalculationNames(std::vector<std::string>& names) { \
        Kind::getNames(&QELMSlots::intermediateCalculations, names);                       \
    }
    QELM_GROUP_NAMES(Int, Ints)
    QELM_GROUP_NAMES(Float, Floats)
    QELM_GROUP_NAMES(String, Strings)
#undef QELM_GROUP_NAMES

  private:
    void reset(QELMSlots::Group QELMSlots::*group) {
        Ints::reset(group);
        Floats::reset(group);
        Strings::reset(group);
    }
};

#define QELM_STORE(Class, Slots)                                  \
    class Class final : public QELMStore<Slots> {                 \
      public:                                                     \
        std::string className() const override { return #Class; } \
    };
