/*
 * Computes the static and power-up currents and the static power of the supply rails of a device,
 * and sums them into groups and a total. The constructor first gives inputs, block counts and the
 * cells that depart from the general pattern, then passes each rail with the list of leaking
 * sources to addRail, which calls addSource for those that have cells on it. Slots are found by
 * names put together from source, rail and ending, so the names in the store decide what gets
 * wired. Coefficients lead to leakage, leakage to currents, and currents to power.
 */
#include "models/static/static.h"

#include <cmath>

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraStaticData)
QELM_GLOBAL_OBJECT(QELMKelvraStaticModel)

namespace {

using P = QELMKelvraStaticParams;
using U = QELMHelperUtils;
using Cells = QELMKelvraStaticModel::Cells;
using Slot = P::FloatEnum;
using Slots = std::vector<Slot>;

// The first of the names that the store has; LastFloat when it has none of them.
template <typename... Names>
Slot slot(Names const&... names) {
    // The fold stops at the first name that is found, so the order of the arguments is the order
    // of preference. After a miss the next name overwrites the result, which leaves LastFloat when
    // all of them fail.
    Slot found = P::LastFloat;
    (void)(((found = P::string_to_float_enum(names)) != P::LastFloat) || ...);
    return found;
}

// What a rail feeds in all: nothing at 0 V.
auto fed(Slot voltage, Slots const& currents) {
    // The sum is built once, when the formula is made, and captured with it. It is evaluated even
    // at 0 V; only its result is then dropped.
    return [voltage, total = QELMKelvraStaticModel::sum(currents)](Cells& c) {
        const float current = total(c);
        return c[voltage] == 0 ? 0 : current;
    };
}

// Both slots are captured by value, since the formula outlives this call.
auto power(Slot voltage, Slot current) {
    return [=](Cells& c) { return c[voltage] * c[current]; };
}

// Serves as a multiplier: with 0 the device neither leaks nor draws power-up current on VCCOPMIO0
// and VCCOPMIO1. Any text other than exactly YES counts as no.
float hasSmxIo(Cells& c) { return c[P::HAS_SMX_IO] == "YES" ? 1 : 0; }

// The rail under whose name the data stand: the TQB quads are supplied like the TQA quads.
std::string dataRail(std::string const& rail) {
    // Only lookups in the data, and the voltage used for scaling, go by this name. The cells keep
    // the name of the rail itself, so the TQB quads have their own currents and power.
    if (rail == "MTQBAVCC") return "MTQAAVCC";
    if (rail == "MTQBAVTT") return "MTQAAVTT";
    if (rail == "MTQBVCCAUX") return "MTQAVCCAUX";
    return rail;
}

}  // namespace

// What leaks: the device itself and the blocks on it. A source leaks on the rails for which the store has cells of it,
// such as BRAM_SLEEP_VCCRAM_VT_A.
struct QELMKelvraStaticModel::Source {
    std::string name;             // begins the names of its cells
    std::string_view key;         // of its coefficients; empty for the device, whose name is the key
    std::string_view binningKey;  // of its binning factors
    std::string count;            // the slot that counts the blocks; * stands for the rail
    std::string result;           // begins the names of its currents, where that is not the name

    // A source joins a rail as soon as the store has this one cell, so adding or removing a _VT_A
    // slot changes the sums without any change here.
    bool leaksOn(std::string const& rail) const { return slot(name + "_" + rail + "_VT_A") != P::LastFloat; }
    // The cell that gets the formula. TQA_QUAD_TOP_CORE on VCCINT tries
    // TQA_QUAD_TOP_CORE_VCCINT_STATIC_CURRENT, then the same name without _CURRENT, and last
    // TQA_VCCINT_STATIC_CURRENT. Without a result the last name begins with an underscore.
    Slot current(std::string const& rail) const {
        const std::string cell = name + "_" + rail + "_STATIC";
        return slot(cell + "_CURRENT", cell, result + "_" + rail + "_STATIC_CURRENT");
    }
    // What the rail adds up: some sources have another cell for it.
    Slot publishedCurrent(std::string const& rail) const {
        // The reverse preference of current(): the cell under the result name comes first. Where a
        // source has both cells, addSource makes this one a copy of the other, so the rail counts
        // the source once.
        const Slot published = slot(result + "_" + rail + "_STATIC_CURRENT");
        return published == P::LastFloat ? current(rail) : published;
    }
    // Same order of names as current(), but there is no separate published cell: addRail reads the
    // one that addSource fills.
    Slot powerupCurrent(std::string const& rail) const {
        const std::string cell = name + "_" + rail + "_POWERUP";
        return slot(cell + "_CURRENT", cell, result + "_" + rail + "_POWERUP_CURRENT");
    }
};

// The order matters: the special rows come first, then the general ones from addRail, and the
// outputs are switched on at the end.
QELMKelvraStaticModel::QELMKelvraStaticModel() {
    // Some of these cells, such as VCCINT_STATIC_CURRENT, are offered again by addRail or
    // addSource through shared with the general formula; the rows here are the exceptions to it.
    // Among the groups, the VCCINT leakage of the quads stays in PL_STATIC_POWER by way of the
    // rail and is not part of GT_STATIC_POWER.
    onRequest({
        // the part and where it works
        {P::DEVICE_NAME, "KLAA2100"},
        {P::GT_PACKAGE, "KLAA2100_PKGA3100"},
        {P::PROCESS, "TYP"},
        {P::SPEED_GRADE, "1"},
        {P::VOLTAGE_GRADE, "MP"},
        {P::POWER_SCREEN, "STANDARD"},
        {P::TEMP_GRADE, "INDUSTRIAL"},
        {P::OVER_DRIVE, "OD_NO"},
        {P::HAS_SMX_IO, "NO"},
        {P::JUNCTION_TEMPERATURE, 100},
        {P::VOLTAGE_CORNER, "NOM"},
        {P::SPEED_GRADE_STR, [](Cells& c) { return "SPEED_" + c[P::SPEED_GRADE]; }},
        {P::SKU_NAME,
         [](Cells& c) {
             // All five properties together pick the SKU, on which the voltage ranges and the
             // binning factors depend. While SKU_NAME is unset, the general voltage formula in
             // addRail gives 0, and fed then takes the static currents to 0 as well.
             return c.data.SkuList.getOrWarn(c[P::SPEED_GRADE_STR], c[P::VOLTAGE_GRADE], c[P::POWER_SCREEN],
                                             c[P::TEMP_GRADE], c[P::OVER_DRIVE]);
         }},

        // blocks in use
        {P::USED_BRAMS_ACTIVE, 500},
        {P::USED_BRAMS_SLEEP, 0},
        {P::USED_JRAMS_ACTIVE, 500},
        {P::USED_JRAMS_SLEEP, 0},
        {P::USED_PS_LPD_R5, 2},
        {P::USED_PS_LPD_OCM, 4},
        {P::USED_PS_LPD_TCM, 2},
        {P::USED_PS_FPD_A72, 2},
        {P::USED_PS_FPD_L2CACHE, 1},
        {P::USED_OCM2S_ACTIVE, 0},
        {P::USED_TQA_POWER_QUADS, 5},
        {P::USED_TQB_POWER_QUADS, 0},
        {P::USED_TQC_POWER_QUADS, 0},
        {P::USED_ADC_CORE, 0},
        {P::USED_DAC_CORE, 0},
        {P::USED_VCCO10_KPIO_BANKS, 0},
        {P::USED_VCCO11_KPIO_BANKS, 0},
        {P::USED_VCCO12_KPIO_BANKS, 0},
        {P::USED_VCCO135_KPIO_BANKS, 0},
        {P::USED_VCCO15_KPIO_BANKS, 0},
        {P::USED_VCCO18_DNIO_BANKS, 2},
        {P::USED_VCCO25_DNIO_BANKS, 2},
        {P::USED_VCCO33_DNIO_BANKS, 2},

        // on the core supply all quads leak, used or not; the file counts channels, four a quad
        {P::AVAILABLE_TQA_QUADS,
         [](Cells& c) { return U::IFERROR(c.data.getUnbondedGtInfo(c[P::DEVICE_NAME], "TQA"), 0); }},
        {P::AVAILABLE_TQC_QUADS,
         [](Cells& c) { return U::IFERROR(c.data.getUnbondedGtInfo(c[P::DEVICE_NAME], "TQC_56G"), 0); }},
        {P::TQA_QUAD_TOP_CORE_VCCINT_MULTIPLIER, [](Cells& c) { return c[P::AVAILABLE_TQA_QUADS] * 0.25f; }},
        {P::TQC_QUAD_VCCINT_MULTIPLIER, [](Cells& c) { return c[P::AVAILABLE_TQC_QUADS] * 0.25f; }},
        {P::RPU_ACTIVE_VCCPSLP_MULTIPLIER, [](Cells& c) { return c[P::USED_PS_LPD_R5] > 0; }},

        // where a rail differs from the others
        {P::COMMON_VCCOPMIO0_MULTIPLIER, hasSmxIo},
        {P::COMMON_VCCOPMIO1_MULTIPLIER, hasSmxIo},
        {P::COMMON_VCCAUX_V_SCALING,
         [](Cells& c) {
             // Unlike the general scaling in addSource, this one depends on two voltages, that of
             // the rail and VCCINT, and is the formula here that uses C3. A C3 of 0 makes the
             // second exponential 1 and leaves the dependence on VCCAUX alone.
             const float own = std::exp(c[P::VCCAUX] * c[P::COMMON_VCCAUX_V_C2]);
             const float core = std::exp(c[P::VCCINT] * c[P::COMMON_VCCAUX_V_C3]);
             // A coefficient missing from the data reads as 0, so a C1 of 0 means no scaling, not
             // no current.
             return c[P::COMMON_VCCAUX_V_C1] == 0 ? 1 : c[P::COMMON_VCCAUX_V_C1] * own * core;
         }},
        {P::VCCINT_STATIC_CURRENT,
         fed(P::VCCINT,
             {P::COMMON_VCCINT_STATIC_CURRENT, P::BRAM_ACTIVE_VCCINT_STATIC_CURRENT,
              P::BRAM_SLEEP_VCCINT_STATIC_CURRENT, P::JRAM_ACTIVE_VCCINT_STATIC_CURRENT,
              P::JRAM_SLEEP_VCCINT_STATIC_CURRENT, P::TQA_VCCINT_STATIC_CURRENT, P::TQB_VCCINT_STATIC_CURRENT,
              P::TQC_VCCINT_STATIC_CURRENT, P::VCCINTQXM_STATIC_CURRENT, P::VCCVZ_STATIC_CURRENT})},
        {P::VCCRAM_STATIC_CURRENT,
         fed(P::VCCRAM, {P::COMMON_VCCRAM_STATIC_CURRENT, P::BRAM_SLEEP_VCCRAM_STATIC_CURRENT,
                         P::BRAM_ACTIVE_VCCRAM_STATIC_CURRENT, P::JRAM_SLEEP_VCCRAM_STATIC_CURRENT,
                         P::JRAM_ACTIVE_VCCRAM_STATIC_CURRENT})},
        {P::VCCINT_POWERUP_CURRENT,
         sum({P::COMMON_VCCINT_POWERUP_CURRENT, P::VCCINTQXM_POWERUP_CURRENT, P::VCCVZ_POWERUP_CURRENT})},
        {P::COMMON_VCCINTQXM_POWERUP_CONST, 0},
        {P::VCCINTQXM_POWERUP_CURRENT, fed(P::VCCINTQXM, {P::COMMON_VCCINTQXM_POWERUP_CURRENT})},
        {P::VCCBATT_POWERUP_CURRENT, fed(P::VCCBATT, {P::COMMON_VCCBATT_POWERUP_CURRENT})},
        {P::VCCFUSE_POWERUP_CURRENT, fed(P::VCCFUSE, {P::COMMON_VCCFUSE_POWERUP_CURRENT})},

        // groups of rails and the whole device
        {P::TQA_VCCINT_STATIC_POWER, power(P::VCCINT, P::TQA_VCCINT_STATIC_CURRENT)},
        {P::TQB_VCCINT_STATIC_POWER, power(P::VCCINT, P::TQB_VCCINT_STATIC_CURRENT)},
        {P::TQC_VCCINT_STATIC_POWER, power(P::VCCINT, P::TQC_VCCINT_STATIC_CURRENT)},
        {P::OCM2_VCCPSLP_STATIC_POWER, power(P::VCCPSLP, P::OCM2_ACTIVE_VCCPSLP_STATIC_CURRENT)},
        {P::TQA_STATIC_CURRENT,
         sum({P::MTQAAVCC_STATIC_CURRENT, P::MTQAAVTT_STATIC_CURRENT, P::MTQAVCCAUX_STATIC_CURRENT})},
        {P::TQA_STATIC_POWER,  // a sum of currents, despite its name
         sum({P::TQA_VCCINT_STATIC_CURRENT, P::MTQAAVCC_STATIC_CURRENT, P::MTQAAVTT_STATIC_CURRENT,
              P::MTQAVCCAUX_STATIC_CURRENT})},
        {P::TQB_STATIC_CURRENT, sum({P::TQB_VCCINT_STATIC_CURRENT, P::MTQBAVCC_STATIC_CURRENT,
                                     P::MTQBAVTT_STATIC_CURRENT, P::MTQBVCCAUX_STATIC_CURRENT})},
        {P::TQC_STATIC_CURRENT, sum({P::VCCINTGT_STATIC_CURRENT, P::MTQCAVCC_STATIC_CURRENT, P::MTQCAVTT_STATIC_CURRENT,
                                     P::MTQCVCCAUX_STATIC_CURRENT, P::MTQCAVTTRCAL_STATIC_CURRENT})},
        {P::GT_STATIC_POWER,
         sum({P::MTQAAVCC_STATIC_POWER, P::MTQAAVTT_STATIC_POWER, P::MTQAVCCAUX_STATIC_POWER, P::MTQBAVCC_STATIC_POWER,
              P::MTQBAVTT_STATIC_POWER, P::MTQBVCCAUX_STATIC_POWER, P::MTQCAVCC_STATIC_POWER, P::MTQCAVTT_STATIC_POWER,
              P::MTQCVCCAUX_STATIC_POWER, P::MTQCAVTTRCAL_STATIC_POWER, P::VCCINTGT_STATIC_POWER})},
        {P::NOC_STATIC_POWER, sum({P::VCCSOC_STATIC_POWER})},
        {P::VXL_STATIC_POWER, sum({P::VCCVZ_STATIC_POWER})},
        {P::SMX_STATIC_POWER, sum({P::VCCSMX_STATIC_POWER, P::VCCAUXSMX_STATIC_POWER, P::VCCOFIO_STATIC_POWER,
                                   P::VCCAUXSMON_STATIC_POWER, P::VCCOPMIO0_STATIC_POWER, P::VCCOPMIO1_STATIC_POWER})},
        {P::PS_STATIC_POWER, sum({P::VCCPSLP_STATIC_POWER, P::VCCPSFP_STATIC_POWER, P::VCCOPMIO2_STATIC_POWER})},
        {P::PS_SMX_STATIC_POWER, sum({P::PS_STATIC_POWER, P::SMX_STATIC_POWER})},
        {P::PL_STATIC_POWER,
         [rails = sum({P::VCCINT_STATIC_POWER,     P::VCCRAM_STATIC_POWER,    P::VCCAUX_STATIC_POWER,
                       P::VCCBATT_STATIC_POWER,    P::VCCFUSE_STATIC_POWER,   P::VCCO33_STATIC_POWER,
                       P::VCCO25_STATIC_POWER,     P::VCCO18_STATIC_POWER,    P::VCCO15_STATIC_POWER,
                       P::VCCO135_STATIC_POWER,    P::VCCO12_STATIC_POWER,    P::VCCO11_STATIC_POWER,
                       P::VCCO10_STATIC_POWER,     P::VCCHSAMS_STATIC_POWER,  P::ADCAVCC_STATIC_POWER,
                       P::ADCAVCCAUX_STATIC_POWER, P::DACAVCC_STATIC_POWER,   P::DACAVCCAUX_STATIC_POWER,
                       P::DACAVTT_STATIC_POWER,    P::VCCVCUINT_STATIC_POWER, P::VCCIOHBM_STATIC_POWER,
                       P::VCCHBM_STATIC_POWER,     P::VCCAUXHBM_STATIC_POWER, P::VCCINTIO_STATIC_POWER})](Cells& c) {
             // the vector array is a part of VCCINT and counted by itself
             return rails(c) - c[P::VXL_STATIC_POWER] + c[P::VCCQXM5_STATIC_POWER];
         }},
        {P::TOTAL_STATIC_POWER, sum({P::PL_STATIC_POWER, P::PS_SMX_STATIC_POWER, P::NOC_STATIC_POWER,
                                     P::VXL_STATIC_POWER, P::GT_STATIC_POWER})},
    });

    // The device must stay first: addRail offers the power-up current in this order, and a block
    // is to count only where it is alone on the rail. Sleeping and active memories differ in
    // coefficients but share binning factors. The first TQA entry counts the quads available, the
    // second those in use.
    const std::vector<Source> sources = {
        {"COMMON", "", "", "", ""},
        {"BRAM_ACTIVE", "BRAM_CORE_ACTIVE", "BRAM_CORE", "USED_BRAMS_ACTIVE", ""},
        {"BRAM_SLEEP", "BRAM_CORE_SLEEP", "BRAM_CORE", "USED_BRAMS_SLEEP", ""},
        {"JRAM_ACTIVE", "JRAM_CORE_ACTIVE", "JRAM_CORE", "USED_JRAMS_ACTIVE", ""},
        {"JRAM_SLEEP", "JRAM_CORE_SLEEP", "JRAM_CORE", "USED_JRAMS_SLEEP", ""},
        {"RPU_ACTIVE", "PSS_BASE_CORE_RPU_TIEOFF_WRAPPER", "PSS_BASE_CORE", "USED_PS_LPD_R5", ""},
        {"OCM_ACTIVE", "PSS_BASE_CORE_OCM_MEMORY", "PSS_BASE_CORE", "USED_PS_LPD_OCM", ""},
        {"TCM_ACTIVE", "PSS_BASE_CORE_TCM_MEMORY", "PSS_BASE_CORE", "USED_PS_LPD_TCM", ""},
        {"OCM2_ACTIVE", "OCM2ISLAND", "OCM2ISLAND", "USED_OCM2S_ACTIVE", "OCM2"},
        {"CPU_ACTIVE", "PSS_BASE_CORE_MAIN_CPU0", "PSS_BASE_CORE", "USED_PS_FPD_A72", ""},
        {"L2_MEMORY_ACTIVE", "PSS_BASE_CORE_L2_MEMORY", "PSS_BASE_CORE", "USED_PS_FPD_L2CACHE", "L2_ACTIVE"},
        {"TQA_QUAD_TOP_CORE", "TQA_QUAD_TOP_CORE", "TQA_QUAD_TOP_CORE", "AVAILABLE_TQA_QUADS", "TQA"},
        {"TQA_QUAD", "TQA_QUAD_TOP_CORE", "TQA_QUAD_TOP_CORE", "USED_TQA_POWER_QUADS", ""},
        {"TQB_QUAD", "TQB_QUAD_TOP_CORE", "TQB_QUAD_TOP_CORE", "USED_TQB_POWER_QUADS", "TQB"},
        {"TQC_QUAD", "TQC_QUAD_TOP_CORE", "TQC_QUAD_TOP_CORE", "USED_TQC_POWER_QUADS", "TQC"},
        {"KPIOBANK_ACTIVE", "KPIOBANK", "KPIOBANK", "USED_*_KPIO_BANKS", "KPIOBANK"},
        {"DNIOBANK_ACTIVE", "DNIOBANK", "DNIOBANK", "USED_*_DNIO_BANKS", ""},
        {"ADC_CORE_ACTIVE", "ADC_CORE", "ADC_CORE", "USED_ADC_CORE", "ADC_CORE"},
        {"DAC_CORE_ACTIVE", "DAC_CORE", "DAC_CORE", "USED_DAC_CORE", "DAC_CORE"},
    };
    std::vector<std::string> inputs;
    P::getFloatUserInputNames(inputs);
    // The float inputs of the store serve as the list of rails. A new float input that is no
    // supply voltage has to be excluded below like the temperature, or it would be wired as a
    // rail.
    for (std::string const& input : inputs) {
        if (input != "JUNCTION_TEMPERATURE") addRail(input, sources);
    }
    // FirstMOFloat and LastMOFloat mark the ends of the range and are not outputs themselves,
    // hence the + 1 and the <.
    for (unsigned output = P::FirstMOFloat + 1; output < P::LastMOFloat; ++output) {
        computeAlways(static_cast<Slot>(output));
    }
}

// Wires one rail: each source that leaks on it gets its cells, the currents of these sources are
// summed, and voltage and current give the power.
void QELMKelvraStaticModel::addRail(std::string const& rail, std::vector<Source> const& sources) {
    const std::string key = dataRail(rail);
    const auto rangeKey = P::string_to_string_enum(rail + "_VR_STRING");
    // A range missing from the data gives a limit of 0. The limits use the key directly, whereas
    // the voltage reads it from the _VR_STRING cell, so another range name put there moves the
    // voltage but not the limits.
    const auto limit = [key](char const* corner) {
        return [=](Cells& c) { return U::IFERROR(c.data.getVoltageRange(corner, key, c[P::SKU_NAME]), 0); };
    };
    const Slot voltage = slot(rail);
    const Slot current = slot(rail + "_STATIC_CURRENT");
    const Slot powerupCurrent = slot(rail + "_POWERUP_CURRENT");

    Slots currents;
    for (Source const& source : sources) {
        if (!source.leaksOn(rail)) continue;
        addSource(source, rail);
        // Collects slots, not values: fed reads them when the current is computed.
        currents.push_back(source.publishedCurrent(rail));
        // At power-up the device draws from a rail whatever its voltage; blocks count where they are alone on it.
        if (source.key.empty()) {
            shared({{powerupCurrent, source.powerupCurrent(rail)}});
        } else {
            // Unlike the device, a block draws nothing at 0 V. The slot is the same one for each
            // source, so these rows compete for it and are not added up.
            shared({{powerupCurrent, fed(voltage, {source.powerupCurrent(rail)})}});
        }
    }
    shared({
        {slot(rail + "_VALID_MIN"), limit("MIN")},
        {slot(rail + "_VALID_MAX"), limit("MAX")},
        {rangeKey, key},
        {voltage,
         [=](Cells& c) {
             // Without a SKU there is no range to look up. The 0.0f has to be a float, because
             // both returns of the lambda must have the same type.
             if (isUnset(c[P::SKU_NAME])) return 0.0f;
             return c.data.VoltageRange(c[P::VOLTAGE_CORNER], c[rangeKey], c[P::SKU_NAME]);
         }},
        {current, fed(voltage, currents)},
        {slot(rail + "_STATIC_POWER"), power(voltage, current)},
    });
}

// Wires one source on one rail: coefficients to leakage per block, then scaling, binning and count
// to the static current, and the same chain at 25 degrees to the power-up current.
void QELMKelvraStaticModel::addSource(Source const& source, std::string const& rail) {
    const std::string name = source.name + "_" + rail;
    const std::string key = dataRail(rail);
    // An empty block means the device itself, whose name is read at each evaluation, so the
    // coefficients follow DEVICE_NAME.
    const auto owner = [](Cells& c, std::string_view block) { return block.empty() ? c[P::DEVICE_NAME] : block; };
    // The formulas outlive the constructor's list of sources, so they copy the key; it is a view
    // of a string literal and stays valid. A missing coefficient becomes 0, and a source without
    // any data leaks nothing.
    const auto vt = [=, block = source.key](char const* coefficient) {
        return [=](Cells& c) {
            return U::IFERROR(c.data.getVtCoefficient(owner(c, block), c[P::PROCESS], key, coefficient), 0);
        };
    };
    // Here too a missing coefficient becomes 0, but the scaling formula takes a C1 of 0 as a
    // factor of 1.
    const auto v = [=, block = source.key](char const* coefficient) {
        return [=](Cells& c) {
            return U::IFERROR(c.data.getVoltageScaling(owner(c, block), c[P::PROCESS], key, coefficient), 0);
        };
    };

    // Gives LastFloat for an ending that the store lacks for this source; such slots are still
    // passed to shared below.
    const auto cell = [&](char const* ending) { return slot(name + ending); };
    const Slot A = cell("_VT_A"), B = cell("_VT_B"), C = cell("_VT_C"), D = cell("_VT_D"), E = cell("_VT_E");
    const Slot CONST = cell("_VT_CONST"), C1 = cell("_V_C1"), C2 = cell("_V_C2");
    const Slot leakage = cell("_VT_LEAKAGE"), leakage25 = cell("_VT_LEAKAGE_25");
    const Slot scaling = cell("_V_SCALING"), binning = cell("_VOLT_BINNING");
    const Slot factor = cell("_TOTAL_POWER_FACTOR"), constant = cell("_POWERUP_CONST");
    const Slot one = cell("_MULTIPLIER");  // the device's is a float, that of blocks an int
    const auto several = P::string_to_int_enum(name + "_MULTIPLIER");
    // For DNIOBANK_ACTIVE on VCCO33, USED_*_DNIO_BANKS becomes USED_VCCO33_DNIO_BANKS, so banks
    // are counted by rail. Names without a * stay as they are.
    const auto count = P::string_to_int_enum(U::SUBSTITUTE(source.count, "*", rail));
    const auto inUse = source.name == "OCM2_ACTIVE" ? several : count;  // a caller may hold either of them fixed

    // A polynomial of the fifth degree in the temperature, with the powers taken in double since
    // they grow large: 100 to the fifth is 10,000,000,000. With E = 0.001, CONST = 0.05 and the
    // rest 0, it gives 0.15 at 100 degrees and 0.075 at 25.
    const auto leakageAt = [=](Cells& c, float temperature) {
        const double t = temperature;
        return static_cast<float>(c[A] * std::pow(t, 5) + c[B] * std::pow(t, 4) + c[C] * std::pow(t, 3) +
                                  c[D] * (t * t) + c[E] * temperature + c[CONST]);
    };
    // The float multiplier wins where the store has one; c[several] is read only where it has
    // none.
    const auto multiplier = [=](Cells& c) { return one != P::LastFloat ? c[one] : static_cast<float>(c[several]); };
    // The leakage cell is a parameter so that the static and the power-up current share this
    // product. A leakage of 0.002 with scaling 1.1, binning 0.9 and 500 blocks gives 0.99.
    const auto total = [=](Cells& c, Slot each) { return c[each] * c[scaling] * c[binning] * multiplier(c); };
    // True for TQA_QUAD, TQB_QUAD and TQC_QUAD but not for TQA_QUAD_TOP_CORE, whose count is
    // already in channels. Renaming a source can change its power-up current.
    const bool isQuad = source.name.ends_with("_QUAD");
    const bool isStandby = rail == "VCCBATT" || rail == "VCCFUSE";

    // Where a source has its current under the result name alone, the formula for the current and
    // the copy after it go to the same slot. The formula has to come first, or the cell would
    // refer to itself.
    shared({
        {A, vt("A")},
        {B, vt("B")},
        {C, vt("C")},
        {D, vt("D")},
        {E, vt("E")},
        {CONST, vt("CONST")},
        {leakage, [=](Cells& c) { return leakageAt(c, c[P::JUNCTION_TEMPERATURE]); }},
        {leakage25, [=](Cells& c) { return leakageAt(c, 25); }},
        {C1, v("C1")},
        {C2, v("C2")},
        {cell("_V_C3"), v("C3")},
        {scaling,
         [=, voltage = slot(key)](Cells& c) {
             // The voltage is that of the data rail, so MTQBAVCC scales by the voltage of
             // MTQAAVCC. With C1 = 0.45, C2 = 1 and 0.8 V the factor is 0.45 * exp(0.8), about
             // 1.0.
             const float exponential = std::exp(c[voltage] * c[C2]);
             return c[C1] == 0 ? 1 : exponential * c[C1];
         }},
        {binning,
         [=, block = source.binningKey](Cells& c) {
             // A missing factor counts as 1 and leaves the current as it is; 0 would wipe it out.
             return U::IFERROR(c.data.getBinningFactors(owner(c, block), c[P::PROCESS], key, c[P::SKU_NAME]), 1);
         }},
        {one, 1},
        {several, [=](Cells& c) { return c[count]; }},
        {source.current(rail), [=](Cells& c) { return total(c, leakage); }},
        {slot(source.result + "_" + rail + "_STATIC_CURRENT"), source.current(rail)},  // some have both

        {factor, [=](Cells& c) { return U::IFERROR(c.data.getTotalPowerFactors(c[P::DEVICE_NAME], key), 0); }},
        {constant,
         [=](Cells& c) {
             // The lookup goes by device and rail, not by block, so sources on the same rail get
             // the same figure.
             const float milliamperes = U::IFERROR(c.data.getPowerupCurrent(c[P::DEVICE_NAME], key), 0);
             // Five quads at 20 mA a channel give 4 * 5 * 20 / 1000 = 0.4 A. Any other source adds
             // its 20 mA once, as 0.02 A, however many blocks are in use.
             return (isQuad ? 4.0f * c[count] : 1) * milliamperes / 1000;  // a quad has four channels
         }},
        {source.powerupCurrent(rail),
         [=](Cells& c) {
             // Takes the leakage at 25 degrees, whatever JUNCTION_TEMPERATURE says: 0.5 A with a
             // factor of 1.2 and a constant of 0.02 A gives 0.62 A. Where the factor is missing,
             // it is 0 and the constant alone remains.
             const float drawn = total(c, leakage25) * c[factor] + c[constant];
             // Without this test the constant would be drawn even by a source that is absent. The
             // standby rails are tested first and go by their leakage, the device by its
             // multiplier, the blocks by their count.
             const bool isInUse = isStandby ? c[leakage25] != 0 : source.key.empty() ? c[one] > 0 : c[inUse] > 0;
             // Power-up current is given for the MAX process alone; with the default TYP these
             // cells are all 0.
             return c[P::PROCESS] == "MAX" && isInUse ? drawn : 0;
         }},
    });
}
