/*
 * Supplies the formulas, defaults and multipliers from which QELMIoBankSheet works out the power
 * of one pin. A formula turns the coefficients of a standard into a current, a voltage or a power;
 * the base class multiplies the cell of the pin's own standard by the number of buffers and by the
 * multiplier of the rail. A factor such as VCCO, the frequency or the share of time therefore
 * belongs either in the formula or in the multiplier, not in both.
 */
#include "models/io/dnio.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraDnioData)
QELM_GLOBAL_OBJECT(QELMKelvraDnioModel)

namespace {

using P = QELMKelvraDnioParams;
using Cells = QELMKelvraDnioModel::Cells;
using Buffer = QELMKelvraDnioModel::Buffer;
using enum QELMBufferCells::Cell;

// An input works while the output of a bidirectional pin is off.
float inputGate(Cells& c) { return isOneOf(c[P::IO_DIRECTION], {"BIDI", "BIDI_INPUT"}) ? 1 - c[P::OUTPUT_ENABLE] : 1; }
// With OUTPUT_ENABLE at 0.25, a BIDI pin counts its output for 0.25 of the time and its input for
// 0.75.
float outputEnable(Cells& c) { return c[P::OUTPUT_ENABLE]; }

// Gives VOH as the mirror image of VOL about half of VCCO, so a formula for VOL must not read VOH.
float belowSupply(Buffer const& b) { return b[P::VCCO] - b[VOL]; }
// What VCCO delivers less the share that heats the device: 4 mA at 1.8 V with 4 mW on the chip
// leave 3.2 mW.
float offchipRest(Buffer const& b) { return b[DC_VCCO_CURRENT] * b[P::VCCO] - b[ONCHIP_POWER]; }

// Input buffers

float enabled(Buffer const& b) { return b.coefficient() * b[P::IBUF_ENABLE_FACTOR]; }
// VCCO is a factor here because IBUF_AC_VCCO_MULTIPLIER holds only the gate and the frequency.
float enabledAtSupply(Buffer const& b) { return b.coefficient() * b[P::VCCO] * b[P::IBUF_ENABLE_FACTOR]; }
float enabledRest(Buffer const& b) { return offchipRest(b) * b[P::IBUF_ENABLE_FACTOR]; }

float splitVol(Buffer const& b) {
    const float offchip = b[P::OFFCHIP_TERMINATION];
    // With 1.8 V and 60 ohms on both sides the divider gives 0.9 V; half of that is a VOL of 0.45
    // V, which makes VOH 1.35 V.
    const float level = dividedVoltage(b[P::VCCO], offchip, b[P::INPUT_TERMINATION]);
    return offchip > 0 ? level * 0.5f : 0;
}
float splitCurrent(Buffer const& b) {
    const float termination = b[P::INPUT_TERMINATION];
    const float low = b[P::VCCO] - b[VOL];
    const float high = b[P::VCCO] - b[VOH];
    // Each leg has twice the resistance of the termination. As the levels mirror each other, the
    // mean drop is half of VCCO: 0.9 V across 120 ohms is 7.5 mA, and 15 mA for a differential
    // pair.
    return termination > 0 ? (low * 0.5 + high * 0.5) / (2 * termination) * (1000 * b.lines()) : 0;
}
float splitPower(Buffer const& b) { return b.splitTerminationPower(b[P::VCCO], b.coefficient("PW")); }

// Output buffers: twice VCCO_DC flows through the termination, at either level.

float load(Buffer const& b) { return b.loadCurrent(); }
float highCurrent(Buffer const& b) { return 2 * b.coefficient() * b.coefficient("PW"); }
float outputVol(Buffer const& b) {
    const float sum = b[P::OUTPUT_IMPEDANCE] + b[P::OFFCHIP_TERMINATION];
    // Dividing by 1000 turns mA times ohms into volts: 1.8 V, 4 mA and a TERM of 50 give 0.9 - 0.4
    // = 0.5 V.
    const float level = b[P::VCCO] * 0.5f - 2 * b.coefficient("VCCO_DC") * b.coefficient("TERM") / 1000;
    return sum > 0 ? level : 0;
}
float driverPower(Buffer const& b) {
    const float low = 2 * (b[VOL] * b.coefficient("VCCO_DC")) * (1 - b.coefficient("PW"));
    // DC_VCCO_CURRENT already contains the factor 2 and PW, so neither appears again. In the same
    // example each level adds 2 mW.
    const float high = (b[P::VCCO] - b[VOH]) * b[DC_VCCO_CURRENT];
    return b[P::OUTPUT_IMPEDANCE] > 0 ? low + high : 0;
}

}  // namespace

QELMKelvraDnioModel::QELMKelvraDnioModel()
    : QELMIoBankSheet({{AC_VCCAUX_CURRENT, enabled},
                       {AC_VCCIO_CURRENT, enabled},
                       {AC_VCCO_CURRENT, enabledAtSupply},
                       {DC_VCCAUX_CURRENT, enabled},
                       {DC_VCCIO_CURRENT, enabled}},
                      {{AC_VCCO_CURRENT, load},
                       {DC_VCCO_CURRENT, highCurrent},
                       {ONCHIP_POWER, driverPower},
                       {VOH, belowSupply},
                       {VOL, outputVol}}) {
    rows({
        {P::INPUT_IO_STANDARD, "LVDS_25"},
        {P::OUTPUT_IO_STANDARD, "SSTL18_I"},
        {P::CLOCK_FREQ, 500.0f},
        {P::VCCINT, 0.88f},
        {P::VCCO, 3.3f},
        {P::INPUT_TERMINATION, 60.0f},
        {P::IBUF_DISABLE, 0.0f},
        {P::OUTPUT_ENABLE, 1.0f},

        {P::VCCINT_POWER, vccioPower},
        {P::VCCO_POWER,
         [](Cells& c) {
             // The DC rails take ONCHIP_POWER, not the DC current, so the off-chip power is not
             // part of this sum.
             return (c[P::IBUF_DC_VCCO_POWER] + c[P::IBUF_AC_VCCO_POWER]) +
                    (c[P::OBUF_DC_VCCO_POWER] + c[P::OBUF_AC_VCCO_POWER]);
         }},

        {P::IBUF_ENABLE_FACTOR, [](Cells& c) { return 1 - c[P::IBUF_DISABLE]; }},
        {P::IBUF_DC_VCCIO_MULTIPLIER, [](Cells& c) { return c[P::VCCINT] * inputGate(c); }},
        {P::IBUF_AC_VCCIO_MULTIPLIER, [](Cells& c) { return c[P::VCCINT] * (c[P::IOB_FREQ] * inputGate(c)); }},
        {P::IBUF_DC_VCCAUX_MULTIPLIER, [](Cells& c) { return c[P::VCCAUX] * inputGate(c); }},
        {P::IBUF_AC_VCCAUX_MULTIPLIER, [](Cells& c) { return c[P::VCCAUX] * (c[P::IOB_FREQ] * inputGate(c)); }},
        {P::IBUF_DC_VCCO_MULTIPLIER, inputGate},
        {P::IBUF_AC_VCCO_MULTIPLIER, [](Cells& c) { return inputGate(c) * c[P::IOB_FREQ]; }},
        {P::IBUF_OFFCHIP_MULTIPLIER, inputGate},

        {P::OBUF_DC_VCCIO_MULTIPLIER, [](Cells& c) { return c[P::VCCINT] * c[P::OUTPUT_ENABLE]; }},
        {P::OBUF_AC_VCCIO_MULTIPLIER, [](Cells& c) { return c[P::IOB_FREQ] * (c[P::OUTPUT_ENABLE] * c[P::VCCINT]); }},
        {P::OBUF_DC_VCCAUX_MULTIPLIER, [](Cells& c) { return c[P::VCCAUX] * c[P::OUTPUT_ENABLE]; }},
        {P::OBUF_AC_VCCAUX_MULTIPLIER, [](Cells& c) { return c[P::VCCAUX] * (c[P::IOB_FREQ] * c[P::OUTPUT_ENABLE]); }},
        {P::OBUF_DC_VCCO_MULTIPLIER, outputEnable},
        {P::OBUF_AC_VCCO_MULTIPLIER, [](Cells& c) { return c[P::VCCO] * (c[P::IOB_FREQ] * c[P::OUTPUT_ENABLE]); }},
        {P::OBUF_OFFCHIP_MULTIPLIER, outputEnable},
    });

    // Without formulas of their own, these follow the first map of the constructor; their on-chip
    // and off-chip powers stay 0.
    inputs({"LVPECL", "SUB_LVDS", "SLVS_400_25", "LVDS_25", "LVTTL", "LVCMOS33", "LVCMOS25", "LVCMOS18"}, {});
    inputs({"HSTL_I_18", "SSTL18_I", "DIFF_HSTL_I_18", "DIFF_SSTL18_I"}, {{DC_VCCO_CURRENT, splitCurrent},
                                                                          {OFFCHIP_POWER, enabledRest},
                                                                          {ONCHIP_POWER, splitPower},
                                                                          {VOH, belowSupply},
                                                                          {VOL, splitVol}});
    outputs({"HSTL_I_18", "SSTL18_I"}, {{OFFCHIP_POWER, offchipRest}});
    for (std::string standard : {"LVTTL", "LVCMOS33", "LVCMOS25", "LVCMOS18"}) {
        // The suffix is part of the name by which slots, coefficients and the pin's standard are
        // found; an output set to plain "LVCMOS18" matches nothing and counts as 0.
        outputs({standard + "_4", standard + "_8", standard + "_12"}, {});
    }
}
