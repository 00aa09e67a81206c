/*
 * Estimates the power of equal logic elements in two ways from one set of inputs. The detailed way
 * turns clock and toggle rate into a frequency for each pin, multiplies by the pin's capacitance,
 * adds up what the chosen kind of instance switches and applies the voltage. The short way starts
 * from one mean LUT capacitance and brings in the frequency last. INSTANCE_TYPE steers both: terms
 * of the other kinds come out as 0, except for the multiplexers, which are counted separately.
 * Results for one instance are in uW until the final step multiplies by the count and converts to
 * mW.
 */
#include "models/fabric/lxe_logic.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraLxeLogicData)
QELM_GLOBAL_OBJECT(QELMKelvraLxeLogicModel)

namespace {

using P = QELMKelvraLxeLogicParams;
using Data = QELMKelvraLxeLogicData;
using Cells = QELMKelvraLxeLogicModel::Cells;

// Formulas for what one instance draws when it switches a capacitance at a frequency.
auto powerOf(P::FloatEnum capFreq) {
    // Capacitance in fF times MHz times volts squared is nW, and 0.001 makes it uW: 1000 fF MHz at
    // 0.72 V gives 0.5184 uW. The slot may also hold a bare capacitance, as for LUT_ZAM_POWER, if
    // the caller multiplies by the frequency afterwards.
    return [=](Cells& c) {
        const double voltage = c[P::VCCINT];
        return voltage * voltage * c[capFreq] * 0.001;
    };
}
auto powerOfMultiplexers(std::vector<P::IntEnum> const& counts) {
    // The counts are captured by value, since the callers pass temporary lists that are gone when
    // the formula runs.
    return [=](Cells& c) {
        std::int64_t total = 0;
        // Summed in 64 bits, so that several large counts cannot overflow an int.
        for (P::IntEnum count : counts) total += c[count];
        return total * powerOf(P::OFMUX_CAP_FREQ)(c);
    };
}

// The power of all instances in mW; that of one is in uW.
double powerOfAll(Cells& c, float instancePower) { return c[P::INSTANCE_COUNT] * instancePower * 0.001; }

// Compares the beginning only: "LUT" covers "LUT_LOGIC", "LUT_SRL" and "LUT_DRAM", and "REG" each
// register type that starts so.
bool isA(Cells& c, char const* kind) { return c[P::INSTANCE_TYPE].starts_with(kind); }

// The formula for what instances of one kind switch at these pins.
auto pinsOf(char const* kind, std::vector<P::FloatEnum> const& pins) {
    // Only the pointer to the kind is kept, so it has to be a string literal or live as long as
    // the model.
    return [kind, total = QELMKelvraLxeLogicModel::sum(pins)](Cells& c) { return isA(c, kind) ? total(c) : 0; };
}

// Of one of the five nodes inside a LUT.
float nodeCapacitance(Cells& c, int node) { return c.data.LutCap("A" + std::to_string(node) + "INT"); }

}  // namespace

QELMKelvraLxeLogicModel::QELMKelvraLxeLogicModel() {
    rows({
        {P::VCCINT, 0.72f},
        {P::CLOCK_FREQ, 200.0f},
        {P::TOGGLE_RATE, 0.125f},
        {P::LUT_WE_PROB, 0.5f},
        {P::INSTANCE_TYPE, "LUT_LOGIC"},
        {P::A5_PIN_TYPE, "A5_PIN"},
        {P::INSTANCE_COUNT, 1},
        {P::LUT_OFMUX_INSTANCE_COUNT, 1},
        {P::BYP_OFMUX_INSTANCE_COUNT, 1},
        {P::LOOKAHEAD_OFMUX_INSTANCE_COUNT, 1},
    });

    const auto signalRate = [](Cells& c) { return c[P::CLOCK_FREQ] * c[P::TOGGLE_RATE]; };
    // Gives each pin a rate, a frequency and a component. By default the rate is 200 * 0.125 = 25
    // million transitions a second, and as a cycle has two transitions the frequency is 12.5 MHz.
    // The table is passed as a pointer to a member, because the data object is known only when a
    // formula runs.
    const auto addPins = [&](std::initializer_list<std::string> pins, decltype(&Data::LutCap) capacitance) {
        for (std::string const& pin : pins) {
            const auto rate = floatSlot(pin + "_SIG_RATE");
            const auto frequency = floatSlot(pin + "_FREQ");
            // The formula holds its own copy of the pin's name, which is also the key in the
            // table. A5 is the exception: its key is read from A5_PIN_TYPE at each evaluation.
            rows({
                {rate, signalRate},
                {frequency, [=](Cells& c) { return c[rate] * 0.5f; }},
                {floatSlot(pin + "_PIN_COMPONENT"),
                 [=](Cells& c) { return c[frequency] * (c.data.*capacitance)(pin == "A5" ? c[P::A5_PIN_TYPE] : pin); }},
            });
        }
    };
    addPins({"A1", "A2", "A3", "A4", "A5", "A6", "OP"}, &Data::LutCap);
    addPins({"OFMUX", "BYP"}, &Data::MiscCap);
    addPins({"COUTB", "COUTD", "COUTF", "COUTH"}, &Data::LookaheadCap);
    // Q gets a rate only; its capacitance is looked up by register type instead of by pin.
    row({P::Q_SIG_RATE, signalRate});

    // each input drives the nodes inside the LUT from its own to the fifth
    for (int input = 1; input <= 5; ++input) {
        const std::string pin = "A" + std::to_string(input);
        row({floatSlot(pin + "_INT_COMPONENT"), [=, frequency = floatSlot(pin + "_FREQ")](Cells& c) {
                 float capacitance = 0;
                 // A1 adds up all five nodes, A4 the last two, A5 just its own.
                 for (int node = input; node <= 5; ++node) capacitance += nodeCapacitance(c, node);
                 return c[frequency] * capacitance;
             }});
    }
    // A6 enters the maximum with 0, as it drives none of the five nodes. Further down,
    // OFMUX_CAP_FREQ is not tied to a kind of instance, because LUTs, bypasses and carry chains
    // add multiplexers of their own.
    rows({
        {P::A6_INT_COMPONENT, 0},
        {P::MAX_INT_COMPONENT,
         [](Cells& c) {
             // The largest input stands for the inside of the LUT. A sum would count shared nodes
             // several times: the fifth node is part of five components.
             return QELMHelperUtils::MAX(c[P::A1_INT_COMPONENT], c[P::A2_INT_COMPONENT], c[P::A3_INT_COMPONENT],
                                         c[P::A4_INT_COMPONENT], c[P::A5_INT_COMPONENT], c[P::A6_INT_COMPONENT]);
         }},

        // what an instance switches
        {P::LUT_CAP_FREQ,
         pinsOf("LUT", {P::A1_PIN_COMPONENT, P::A2_PIN_COMPONENT, P::A3_PIN_COMPONENT, P::A4_PIN_COMPONENT,
                        P::A5_PIN_COMPONENT, P::A6_PIN_COMPONENT, P::OP_PIN_COMPONENT, P::MAX_INT_COMPONENT})},
        {P::MEMORY_WRITE_CAP_FREQ,
         [](Cells& c) {
             // A shift register writes as often as its data changes, a memory at the clock; both
             // are weighted by the probability of a write enable. Other types, "LUT_LOGIC" among
             // them, write nothing.
             std::string const& type = c[P::INSTANCE_TYPE];
             if (type == "LUT_SRL") return c[P::OP_SIG_RATE] * c.data.LutCap("C_SRL") * c[P::LUT_WE_PROB];
             if (type == "LUT_DRAM") return c.data.LutCap("C_LRAM") * c[P::CLOCK_FREQ] * c[P::LUT_WE_PROB];
             return 0.0f;
         }},
        {P::REG_CAP_FREQ,
         [](Cells& c) { return isA(c, "REG") ? c[P::Q_SIG_RATE] * c.data.RegCap(c[P::INSTANCE_TYPE]) : 0; }},
        {P::OFMUX_CAP_FREQ, P::OFMUX_PIN_COMPONENT},
        {P::BYP_CAP_FREQ, [](Cells& c) { return isA(c, "BYP") ? c[P::BYP_PIN_COMPONENT] : 0; }},
        {P::LOOKAHEAD_CAP_FREQ, pinsOf("LOOKAHEAD", {P::COUTB_PIN_COMPONENT, P::COUTD_PIN_COMPONENT,
                                                     P::COUTF_PIN_COMPONENT, P::COUTH_PIN_COMPONENT})},

        {P::LUT_COMPONENT, powerOf(P::LUT_CAP_FREQ)},
        {P::MEMORY_WRITE_COMPONENT, powerOf(P::MEMORY_WRITE_CAP_FREQ)},
        {P::REG_INSTANCE_POWER, [](Cells& c) { return isA(c, "REG") ? powerOf(P::REG_CAP_FREQ)(c) : 0; }},
        {P::BYP_COMPONENT, powerOf(P::BYP_CAP_FREQ)},
        {P::BYP_INSTANCE_POWER, powerOf(P::BYP_CAP_FREQ)},
        {P::LOOKAHEAD_COMPONENT, powerOf(P::LOOKAHEAD_CAP_FREQ)},
        {P::LOOKAHEAD_INSTANCE_POWER, powerOf(P::LOOKAHEAD_CAP_FREQ)},
        {P::OFMUX_COMPONENT, powerOfMultiplexers({P::LUT_OFMUX_INSTANCE_COUNT})},
        {P::BYP_OFMUX_COMPONENT, powerOfMultiplexers({P::BYP_OFMUX_INSTANCE_COUNT})},
        {P::LOOKAHEAD_OFMUX_COMPONENT, powerOfMultiplexers({P::LOOKAHEAD_OFMUX_INSTANCE_COUNT})},

        {P::LUT_INSTANCE_POWER,
         [](Cells& c) { return c[P::LUT_COMPONENT] + c[P::MEMORY_WRITE_COMPONENT] + c[P::OFMUX_COMPONENT]; }},
        {P::OFMUX_INSTANCE_POWER, powerOfMultiplexers({P::BYP_OFMUX_INSTANCE_COUNT, P::LOOKAHEAD_OFMUX_INSTANCE_COUNT,
                                                       P::LUT_OFMUX_INSTANCE_COUNT})},
        {P::BYP_POWER, [](Cells& c) { return c[P::BYP_COMPONENT] + c[P::BYP_OFMUX_COMPONENT]; }},
        {P::LOOKAHEAD_POWER, [](Cells& c) { return c[P::LOOKAHEAD_COMPONENT] + c[P::LOOKAHEAD_OFMUX_COMPONENT]; }},
        {P::LOGIC_POWER,
         [](Cells& c) {
             // No kind is the beginning of another, so the order of the tests does not matter. The
             // LUT power already contains its multiplexers. For bypasses and carry chains they are
             // left out here and appear in BYP_POWER and LOOKAHEAD_POWER.
             if (isA(c, "REG")) return powerOfAll(c, c[P::REG_INSTANCE_POWER]);
             if (isA(c, "LUT")) return powerOfAll(c, c[P::LUT_INSTANCE_POWER]);
             if (isA(c, "OFMUX")) return powerOfAll(c, c[P::OFMUX_INSTANCE_POWER]);
             if (isA(c, "BYP")) return powerOfAll(c, c[P::BYP_INSTANCE_POWER]);
             if (isA(c, "LOOKAHEAD")) return powerOfAll(c, c[P::LOOKAHEAD_INSTANCE_POWER]);
             // A double like the other results, since the returns of a lambda without a declared
             // type must agree.
             return 0.0;
         }},

        // the estimate from one mean capacitance of a LUT, of which five inputs out of six are in use
        {P::ZAM_LUT_PIN_CAP,
         [](Cells& c) {
             // Has to be a reference: tables cannot be copied.
             auto const& capacitance = c.data.LutCap;
             // The three ways to connect A5 count equally here, whatever A5_PIN_TYPE says.
             const float fifth =
                 QELMHelperUtils::AVERAGE(capacitance("A5_PIN"), capacitance("A5_CAS"), capacitance("A5_A6"));
             const float others =
                 capacitance("A1") + capacitance("A2") + capacitance("A3") + capacitance("A4") + capacitance("A6");
             // The 5/6 applies to the inputs only; the output counts in full.
             return (fifth + others) * (5.0f / 6) + capacitance("OP");
         }},
        {P::ZAM_LUT_INT_CAP,
         [](Cells& c) {
             float sum = 0;
             // Node n is driven by the inputs 1 to n, so its weight is n, and dividing by five
             // gives the mean over the inputs. With a capacitance of 1 at each node the inputs see
             // 5, 4, 3, 2 and 1, which is 15 in all and 3 on average.
             for (int node = 1; node <= 5; ++node) sum += node * nodeCapacitance(c, node);
             return sum / 5;
         }},
        {P::ZAM_LUT_CAP, [](Cells& c) { return (c[P::ZAM_LUT_PIN_CAP] + c[P::ZAM_LUT_INT_CAP]) * 1.01; }},
        {P::LUT_ZAM_POWER,
         [](Cells& c) { return powerOf(P::ZAM_LUT_CAP)(c) * c[P::TOGGLE_RATE] * c[P::CLOCK_FREQ] * 0.5; }},
        {P::ZAM_LOGIC_POWER,
         [](Cells& c) {
             std::string const& type = c[P::INSTANCE_TYPE];
             // Whole names are compared here, not beginnings, and a type outside these four gives
             // 0.
             if (type == "REG_FF") return powerOfAll(c, c[P::REG_INSTANCE_POWER]);
             if (type == "LUT_LOGIC") return powerOfAll(c, c[P::LUT_ZAM_POWER]);
             if (!isOneOf(type, {"LUT_DRAM", "LUT_SRL"})) return 0.0;
             // The mean capacitance does not cover writes, so their component is added for
             // memories and shift registers.
             return powerOfAll(c, c[P::LUT_ZAM_POWER] + c[P::MEMORY_WRITE_COMPONENT]);
         }},
    });
}
