/*
 * Works out currents, levels and power of an I/O pin and its buffers, with a set of formulas per
 * I/O standard. The constructor registers everything: rows for the pin, whose functions take Cells
 * and turn settings such as enables, IOB_FREQ and VCCO15 into multipliers, then the formulas of
 * the standards, which take a Buffer and fill one of its cells. Formulas read other cells of the
 * same buffer, so their dependencies must not form a loop: offchipRest derives OFFCHIP_POWER from
 * ONCHIP_POWER, loopPower does the reverse, and a standard can use only one of the two.
 */
#include "models/io/kpio.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraKpioData)
QELM_GLOBAL_OBJECT(QELMKelvraKpioModel)

namespace {

using P = QELMKelvraKpioParams;
using Cells = QELMKelvraKpioModel::Cells;
using Buffer = QELMKelvraKpioModel::Buffer;
using Formulas = QELMKelvraKpioModel::Formulas;
using enum QELMBufferCells::Cell;

// The pin. Its low-power mode has an inverse enable and a data rate of its own.

bool isMipi(Cells& c) { return c[P::INPUT_IO_STANDARD].starts_with("MIPI"); }
bool hasInput(Cells& c) { return isOneOf(c[P::IO_DIRECTION], {"INPUT", "BIDI", "BIDI_INPUT"}); }

// Without an input the gate is 1, not 0, so IBUF_DISABLE has no effect on the multipliers of such
// a pin.
float inputGate(Cells& c) { return hasInput(c) ? c[P::IBUF_ENABLE_FACTOR] : 1; }
float terminationGate(Cells& c) { return hasInput(c) ? 1 - c[P::TERM_DISABLE] : 1; }

bool isLowPower(Cells& c) { return c[P::OUTPUT_IO_STANDARD].ends_with("DPHY_LP"); }

float outputEnable(Cells& c) { return isLowPower(c) ? 1 - c[P::OUTPUT_ENABLE] : c[P::OUTPUT_ENABLE]; }
float outputActivity(Cells& c) {
    if (!isLowPower(c)) return c[P::IOB_FREQ] * c[P::OUTPUT_ENABLE];
    // A line needs two bits for a full cycle, so a data rate of 10 counts as a frequency of 5.
    return outputEnable(c) * c.data.MipiData("MIPI_LP_DATARATE") * 0.5f;
}
// The number of lines enters the output side here, through the multipliers. A formula for an
// output buffer that multiplied by it too would count a differential pair twice.
int outputLines(Cells& c) { return c[P::OUTPUT_IO_STANDARD].starts_with("DIFF") ? 2 : 1; }

// Both buffers

float nothing(Buffer const&) { return 0; }
float plain(Buffer const& b) { return b.coefficient(); }
// The supply is the VCCO coefficient, not the VCCO15 setting. Levels and terminations follow the
// former; timesSupply, supplyPower and perVolt read the latter.
float supply(Buffer const& b) { return b.coefficient("VCCO"); }
float belowSupply(Buffer const& b) { return supply(b) - b[VOL]; }
// Volts times mA is mW: 1.2 V at 10 mA is 12 mW, and with 5 mW on the chip 7 mW are left. The
// result is negative where DC_VCCO_CURRENT is 0 and the far end supplies the power.
float offchipRest(Buffer const& b) { return supply(b) * b[DC_VCCO_CURRENT] - b[ONCHIP_POWER]; }

// Input buffers. The far end drives the line through OFFCHIP_TERMINATION against INPUT_TERMINATION at the pin, which
// leads to the supply, to ground, or to both (split).

float timesSupply(Buffer const& b) { return b.coefficient() * b[P::VCCO15]; }
float reduced(Buffer const& b) { return b.coefficient() * 0.93; }

// The rail multiplies by IOB_FREQ, which has no part in the low-power mode.
float lowPowerCurrent(Buffer const& b) {
    const float frequency = b[P::IOB_FREQ];
    const float rate = b.coefficient(&QELMKelvraKpioData::MipiData, "MIPI_LP_DATARATE");
    // Dividing here cancels that factor: a coefficient of 2 at 400 and a rate of 10 gives 0.025,
    // which times 400 is 2 * 5 again. At a frequency of 0 the current is 0.
    return frequency > 0 ? b.coefficient() / frequency * rate * 0.5f : 0;
}

float inputLevel(Buffer const& b) {
    return dividedVoltage(supply(b), b[P::OFFCHIP_TERMINATION], b[P::INPUT_TERMINATION]);
}
// Averages the drop across the termination over both levels, with PW as the share of the high one.
// A supply of 1.2 V, levels of 0.3 and 0.9 V, a PW of 0.5 and 80 ohms give 0.6 V / 80 = 7.5 mA a
// line. A resistance of 0 gives no current.
float terminationCurrent(Buffer const& b, float resistance, int lines) {
    const float low = supply(b) - b[VOL];
    const float high = supply(b) - b[VOH];
    const float share = b[PW];
    return resistance > 0 ? 1000 * lines * ((low * (1 - share) + high * share) / resistance) : 0;
}

// A split termination acts like one to half the supply, so the divided level is halved: 1.2 V with
// 40 ohms on both sides gives 0.3 V.
float splitVol(Buffer const& b) {
    const float level = inputLevel(b);
    return b[P::OFFCHIP_TERMINATION] > 0 ? level * 0.5f : 0;
}
float splitVolOfSum(Buffer const& b) {
    const float level = inputLevel(b);
    return b[P::OFFCHIP_TERMINATION] + b[P::INPUT_TERMINATION] > 0 ? level * 0.5f : 0;
}
// The two resistors of a split termination have twice the nominal value each, so that 80 beside 80
// ohms act as 40. The supply feeds the upper one.
float splitCurrent(Buffer const& b) { return terminationCurrent(b, 2 * b[P::INPUT_TERMINATION], b.lines()); }
float oneLineCurrent(Buffer const& b) { return terminationCurrent(b, 2 * b[P::INPUT_TERMINATION], 1); }
float splitPower(Buffer const& b) { return b.splitTerminationPower(supply(b), b[PW]); }

float pullUpVol(Buffer const& b) {
    const float level = inputLevel(b);
    return b[P::OFFCHIP_TERMINATION] > 0 ? level : 0;
}
float pullUpCurrent(Buffer const& b) { return terminationCurrent(b, b[P::INPUT_TERMINATION], b.lines()); }
// Counts the low level only, since VOH equals the supply and leaves no drop. 0.6 V across 40 ohms
// with a PW of 0.5 is 4.5 mW a line.
float pullUpPower(Buffer const& b) {
    const float termination = b[P::INPUT_TERMINATION];
    const float drop = supply(b) - b[VOL];
    const float share = b[PW];
    return termination > 0 ? 1000 * b.lines() * drop * drop * (1 - share) / termination : 0;
}

// The factor keeps its type: 0.5 makes the product a double, 1.0f leaves it a float, so rewriting
// a literal can shift the last digits.
template <typename Factor>
float pullDownVoh(Buffer const& b, Factor factor) {
    const float termination = b[P::INPUT_TERMINATION];
    const float sum = b[P::OFFCHIP_TERMINATION] + termination;
    return sum > 0 ? factor * supply(b) * termination / sum : 0;
}
// PW is the share of the low level here, as in the LVSTL outputs, and a termination to ground
// takes power only at the high one: 0.5 V on 40 ohms with a PW of 0.25 is 4.69 mW a line.
float pullDownPower(Buffer const& b) {
    const float termination = b[P::INPUT_TERMINATION];
    const float voh = b[VOH];
    const float share = b[PW];
    return termination > 0 ? voh * voh / termination * (1000.0 * b.lines()) * (1 - share) : 0;
}

// SSTL15_VOH80: a split termination with two parts towards the supply and three towards ground.
float unevenLevel(Buffer const& b, double rise) {
    const float offchip = b[P::OFFCHIP_TERMINATION];
    const float termination = b[P::INPUT_TERMINATION];
    // Twice the termination towards the supply and three times towards ground act as 1.2 times it,
    // leading to 0.6 of the supply. With 1.5 V, 40 ohms on both sides and a rise of 2.16, the sum
    // is 88 and the level 0.41 + 0.98 = 1.39 V.
    const double sum = offchip + 1.2 * termination;
    return ratioOf(0.6 * supply(b) * offchip, sum) + ratioOf(rise * termination, sum);
}
float unevenVol(Buffer const& b) {
    const float level = unevenLevel(b, 0);
    return b[P::OFFCHIP_TERMINATION] > 0 ? level : 0;
}
float unevenVoh(Buffer const& b) {
    const float level = unevenLevel(b, 2.16);
    return b[P::OFFCHIP_TERMINATION] + b[P::INPUT_TERMINATION] > 0 ? level : 0;
}
float unevenPower(Buffer const& b) {
    const float termination = b[P::INPUT_TERMINATION];
    const auto power = [&, v = supply(b)](float level) {
        return static_cast<double>(ratioOf((v - level) * (v - level), 2 * termination)) +
               ratioOf(level * level, 3 * termination);
    };
    const double high = power(b[VOH]);
    const double low = power(b[VOL]);
    const float share = b[PW];
    return termination > 0 ? ((1 - share) * low + high * share) * 1000 * b.lines() : 0;
}

float supplyPower(Buffer const& b) { return b[P::VCCO15] * b[DC_VCCO_CURRENT]; }

// Output buffers. A driver of OUTPUT_IMPEDANCE works against OFFCHIP_TERMINATION, which leads to half the supply
// (SSTL, HSTL), to the supply (POD) or to ground (LVSTL).

bool isDriven(Buffer const& b) { return b[P::OUTPUT_IMPEDANCE] > 0; }

float clamped(Buffer const& b) { return std::max(b.coefficient(), 0.0f); }
float driven(Buffer const& b) { return isDriven(b) ? b.coefficient() : 0; }
// The coefficient holds at 40 ohms, so 6 becomes 12 for a 20 ohm driver. Without an impedance
// there is no driver and no current.
float perImpedance(Buffer const& b) { return isDriven(b) ? b.coefficient() * 40 / b[P::OUTPUT_IMPEDANCE] : 0; }
// Takes out the VCCO15 that OBUF_AC_VCCO_MULTIPLIER multiplies by, so the product of the two does
// not depend on the supply.
float perVolt(Buffer const& b) { return b[P::VCCO15] > 0 ? b.coefficient() / b[P::VCCO15] : 0; }

float load(Buffer const& b) { return b.loadCurrent(); }
float smallPackageLoad(Buffer const& b) { return b.loadCurrent("CPKG_LS"); }
float drivenLoad(Buffer const& b) { return isDriven(b) ? b.loadCurrent() : 0; }
float scaledLoad(Buffer const& b) {
    const double reference = b.coefficient("RDRV");
    return isDriven(b) ? reference * b.loadCurrent() / b[P::OUTPUT_IMPEDANCE] : 0;
}

float driverVol(Buffer const& b) {
    const float impedance = b[P::OUTPUT_IMPEDANCE];
    const float termination = b[P::OFFCHIP_TERMINATION];
    return impedance + termination > 0 ? dividedVoltage(supply(b), impedance, termination) : 0;
}
float halfVol(Buffer const& b) { return driverVol(b) * 0.5f; }
template <int Divisor>
float fraction(Buffer const& b) {
    return supply(b) / Divisor;
}

// The power of a resistance that carries a voltage for a share of the time, in mW.
double dissipated(double share, double voltage, double resistance) {
    return ratioOf(share * voltage * voltage, resistance) * 1000;
}

// What the power in a driver follows from.
struct Driver {
    explicit Driver(Buffer const& b)
        : low(b[VOL]), high(supply(b) - b[VOH]), share(b[PW]), impedance(b[P::OUTPUT_IMPEDANCE]) {}
    const float low;   // the voltage across the driver at the low level
    const float high;  // and at the high level
    // The share of time at the high level, except for LVSTL, where it belongs to the low one.
    const float share;
    const float impedance;
};

float driverPower(Buffer const& b) {
    const Driver d(b);
    return d.impedance > 0 ? dissipated(d.share, d.high, d.impedance) + dissipated(1 - d.share, d.low, d.impedance) : 0;
}
// Only the high level draws on this supply; at the low one the current comes from the termination.
// With 1.2 V, 40 and 40 ohms and a PW of 0.5 that is 0.5 * 7.5 = 3.75 mA.
float halfCurrent(Buffer const& b) {
    const float sum = b[P::OUTPUT_IMPEDANCE] + b[P::OFFCHIP_TERMINATION];
    const float share = b[PW];
    return sum > 0 ? share * (supply(b) * 0.5f * 1000 / sum) : 0;
}

// SSTL15_VOH80: the termination leads to 0.9 V, and a resistor at the pin to the supply.
constexpr float pullUpResistor = 240;
float besidePullUp(float impedance) { return ratioOf(pullUpResistor * impedance, pullUpResistor + impedance); }

float pulledUpVol(Buffer const& b) {
    const float z = b[P::OUTPUT_IMPEDANCE];
    const float r = b[P::OFFCHIP_TERMINATION];
    // Three paths meet at the pin: the driver to ground, the termination to 0.9 V and the resistor
    // to the supply. The node equation is multiplied by all three resistances, so none of them is
    // a divisor by itself. 1.5 V with 40 and 40 ohms gives 11040 / 20800 = 0.53 V.
    const float sum = z * r + r * pullUpResistor + pullUpResistor * z;
    return z + r > 0 ? ratioOf(supply(b) * z * r + 0.9 * pullUpResistor * z, sum) : 0;
}
float pulledUpVoh(Buffer const& b) {
    const double r = b[P::OFFCHIP_TERMINATION];
    // At the high level the driver and the resistor both lead to the supply and count as one: 40
    // beside 240 ohms is 34.3. With 1.5 V and a termination of 40 ohms the pin reaches 1.22 V.
    const double z = besidePullUp(b[P::OUTPUT_IMPEDANCE]);
    return b[P::OUTPUT_IMPEDANCE] + r > 0 ? ratioOf(0.9 * z, z + r) + ratioOf(supply(b) * r, z + r) : 0;
}
float pulledUpCurrent(Buffer const& b) {
    const float v = supply(b);
    const float z = b[P::OUTPUT_IMPEDANCE];
    const float r = b[P::OFFCHIP_TERMINATION];
    const float share = b[PW];
    if (!(z + r > 0)) return 0;
    // At the low level the supply feeds only the resistor, which sees driver and termination as
    // one source: (1.5 - 0.45) V / (20 + 240) ohms is 4.04 mA. At the high level it is 0.6 V /
    // 74.3 ohms, or 8.08 mA.
    const double low = ratioOf(v - 0.9 * z / (z + r), r * z / (z + r) + pullUpResistor);
    const double high = ratioOf(v - 0.9, besidePullUp(z) + r);
    return 1000 * ((1 - share) * low + share * high);
}
float pulledUpPower(Buffer const& b) {
    const Driver d(b);
    // with one line, the resistor helps the driver at the high level
    const float highImpedance = b.lines() == 2 ? d.impedance : besidePullUp(d.impedance);
    if (!(d.impedance > 0)) return 0;
    return dissipated(d.share, d.high, highImpedance) + dissipated(1 - d.share, d.low, d.impedance) +
           dissipated(1 - d.share, supply(b) - d.low, pullUpResistor);
}

// LVSTL: PW is the share of the low level.
float groundCurrent(Buffer const& b) {
    // Current flows from the supply at the high level only, through driver and termination in
    // series: 1.1 V over 80 ohms with a PW of 0.5 is 6.875 mA.
    const float sum = b[P::OUTPUT_IMPEDANCE] + b[P::OFFCHIP_TERMINATION];
    const float share = b[PW];
    return sum > 0 ? (1 - share) * (supply(b) / sum) * 1000.0 : 0;
}
float groundDriverPower(Buffer const& b) {
    const Driver d(b);
    return d.impedance > 0 ? dissipated(d.share, d.low, d.impedance) + dissipated(1 - d.share, d.high, d.impedance) : 0;
}
// At the high level both halves of the driver conduct: one from the supply, in series with the
// other beside the termination. 40 ohms each make 40 + 20 = 60, so 1.2 V gives 20 mA for that
// share of the time. lowSwingPower adds the loss in the half towards ground.
float lowSwingCurrent(Buffer const& b) {
    const float z = b[P::OUTPUT_IMPEDANCE];
    const float r = b[P::OFFCHIP_TERMINATION];
    const float share = b[PW];
    return z + r > 0 ? ratioOf((1 - share) * 1000.0 * supply(b), z + r * z / (z + r)) : 0;
}
float lowSwingPower(Buffer const& b) {
    const Driver d(b);
    return d.impedance > 0 ? groundDriverPower(b) + dissipated(1 - d.share, b[VOH], d.impedance) : 0;
}

// LVDS and MIPI: the power off the chip is known, the rest stays on it.
float loopPower(Buffer const& b) { return supply(b) * b[DC_VCCO_CURRENT] - b[OFFCHIP_POWER]; }
// The swing across 100 ohms: the levels that LVDS15 sets, 1.353 and 1.047 V, give 0.94 mW.
float lvdsPower(Buffer const& b) { return 1000 * (b[VOH] - b[VOL]) * (b[VOH] - b[VOL]) / 100; }
// The termination gets half the current, and mA squared times ohms is uW: 8 mA and a TERM of 100
// give 16 * 100 / 1000 = 1.6 mW.
float firPower(Buffer const& b) {
    const float half = 0.5f * b[DC_VCCO_CURRENT];
    return half * half * b.coefficient("TERM") / 1000;
}

std::vector<std::string> withDifferential(std::vector<std::string> names) {
    // The count is taken before the loop, as push_back lengthens the vector and a test against its
    // size would never end.
    for (std::size_t i = 0, count = names.size(); i < count; ++i) names.push_back("DIFF_" + names[i]);
    return names;
}

// The formulas of a family, but for some that a standard has of its own.
Formulas with(Formulas family, Formulas const& own) {
    // Replaces or adds cells in a copy, so the shared families stay as they are for the next
    // standard.
    for (auto const& [cell, formula] : own) family[cell] = formula;
    return family;
}

}  // namespace

// The first set serves the inputs and the second the outputs, for cells that a standard gives no
// formula. DIFF_HSUL_12 outputs, with an empty list of their own, rest on it.
QELMKelvraKpioModel::QELMKelvraKpioModel()
    : QELMIoBankSheet({{AC_VCCO_CURRENT, timesSupply}, {DC_VCCO_CURRENT, nothing}, {OFFCHIP_POWER, offchipRest}},
                      {{AC_VCCIO_CURRENT, clamped},
                       {AC_VCCO_CURRENT, load},
                       {AC_VCCO_PREDRV_CURRENT, perImpedance},
                       {DC_VCCIO_CURRENT, clamped},
                       {DC_VCCO_CURRENT, nothing},
                       {DC_VCCO_PREDRV_CURRENT, clamped}}) {
    rows({
        {P::INPUT_IO_STANDARD, "LVCMOS15"},
        {P::OUTPUT_IO_STANDARD, "SSTL12"},
        {P::CLOCK_FREQ, 1000.0f},
        {P::VCC_IO, 0.7f},
        {P::VCCO15, 1.5f},
        {P::INPUT_TERMINATION, 40.0f},
        {P::TERM_DISABLE, 0.0f},
        {P::OUTPUT_ENABLE, 0.0f},
        {P::IBUF_DISABLE, [](Cells& c) { return isMipi(c) ? 0.3f : 0.0f; }},

        {P::POWER_SCALING, [](Cells& c) { return ratioOf(c[P::VCC_IO], c.data.SimData("SIM_VOLTAGE")); }},
        {P::VCCIO_POWER, vccioPower},
        {P::VCCO_POWER,
         [](Cells& c) {
             return (c[P::OBUF_DC_VCCO_POWER] + c[P::OBUF_AC_VCCO_POWER] + c[P::OBUF_DC_VCCO_PREDRV_POWER] +
                     c[P::OBUF_AC_VCCO_PREDRV_POWER]) +
                    (c[P::IBUF_DC_VCCO_POWER] + c[P::IBUF_AC_VCCO_POWER]);
         }},

        // a MIPI input is off for 30 per cent of the time at most
        {P::IBUF_ENABLE_FACTOR,
         [](Cells& c) {
             return 1 - (isMipi(c) ? QELMHelperUtils::MIN(c[P::IBUF_DISABLE], 0.3f) : c[P::IBUF_DISABLE]);
         }},
        {P::IBUF_DC_VCCIO_MULTIPLIER, [](Cells& c) { return inputGate(c) * c[P::VCC_IO] * c[P::POWER_SCALING]; }},
        {P::IBUF_AC_VCCIO_MULTIPLIER,
         [](Cells& c) { return inputGate(c) * c[P::VCC_IO] * c[P::IOB_FREQ] * c[P::POWER_SCALING]; }},
        {P::IBUF_DC_VCCAUX_MULTIPLIER, [](Cells& c) { return inputGate(c) * c[P::VCCAUX]; }},
        {P::IBUF_AC_VCCAUX_MULTIPLIER, [](Cells& c) { return inputGate(c) * c[P::IOB_FREQ] * c[P::VCCAUX]; }},
        {P::IBUF_DC_VCCO_MULTIPLIER, terminationGate},
        {P::IBUF_AC_VCCO_MULTIPLIER, [](Cells& c) { return inputGate(c) * c[P::IOB_FREQ] * c[P::VCCO15]; }},
        {P::IBUF_OFFCHIP_MULTIPLIER, terminationGate},

        {P::OBUF_DC_VCCIO_MULTIPLIER,
         [](Cells& c) { return c[P::VCC_IO] * outputEnable(c) * outputLines(c) * c[P::POWER_SCALING]; }},
        {P::OBUF_AC_VCCIO_MULTIPLIER,
         [](Cells& c) { return c[P::VCC_IO] * outputActivity(c) * outputLines(c) * c[P::POWER_SCALING]; }},
        {P::OBUF_DC_VCCO_MULTIPLIER, [](Cells& c) { return outputEnable(c) * outputLines(c); }},
        {P::OBUF_AC_VCCO_MULTIPLIER, [](Cells& c) { return outputActivity(c) * outputLines(c) * c[P::VCCO15]; }},
        {P::OBUF_DC_VCCO_PREDRV_MULTIPLIER, [](Cells& c) { return c[P::VCCO15] * outputEnable(c) * outputLines(c); }},
        {P::OBUF_AC_VCCO_PREDRV_MULTIPLIER, [](Cells& c) { return c[P::VCCO15] * outputActivity(c) * outputLines(c); }},
        {P::OBUF_OFFCHIP_MULTIPLIER, [](Cells& c) { return outputEnable(c) * outputLines(c); }},
    });
    onRequest({{P::PRE_EMPHASIS, "NO"}});

    const Formulas split{
        {DC_VCCO_CURRENT, splitCurrent}, {ONCHIP_POWER, splitPower}, {VOH, belowSupply}, {VOL, splitVol}};
    const Formulas pullUp{
        {DC_VCCO_CURRENT, pullUpCurrent}, {ONCHIP_POWER, pullUpPower}, {VOH, supply}, {VOL, pullUpVol}};
    inputs({"SSTL12", "SSTL135", "SSTL15_VOH75", "HSTL_I", "HSTL_I_12"}, split);
    inputs({"DIFF_SSTL12", "DIFF_SSTL135", "DIFF_HSTL_I", "DIFF_HSTL_I_12"}, split);
    inputs({"DIFF_SSTL15_VOH75"}, with(split, {{VOL, splitVolOfSum}}));
    inputs(withDifferential({"SSTL15_VOH80"}),
           {{DC_VCCO_CURRENT, splitCurrent}, {ONCHIP_POWER, unevenPower}, {VOH, unevenVoh}, {VOL, unevenVol}});
    inputs(withDifferential({"HSUL_12"}),
           {{DC_VCCO_CURRENT, oneLineCurrent}, {OFFCHIP_POWER, nothing}, {VOH, belowSupply}, {VOL, splitVol}});
    inputs({"DIFF_POD10", "DIFF_POD12"}, pullUp);
    inputs({"POD10", "POD12"},
           with(pullUp, {{AC_VCCAUX_CURRENT, reduced}, {AC_VCCIO_CURRENT, reduced}, {AC_VCCO_CURRENT, reduced}}));
    inputs({"LVZTI_15", "HSLVZTI_15"}, with(pullUp, {{AC_VCCAUX_CURRENT, reduced},
                                                     {AC_VCCIO_CURRENT, reduced},
                                                     {AC_VCCO_CURRENT, plain},
                                                     {PW, [](Buffer const&) { return 0.5f; }}}));
    // No DC_VCCO_CURRENT of its own: the termination leads to ground and the far end feeds it.
    inputs(withDifferential({"LVSTL_11_VOH33", "LVSTL_11_VOH50"}),
           {{ONCHIP_POWER, pullDownPower}, {VOH, [](Buffer const& b) { return pullDownVoh(b, 1.0f); }}});
    inputs(withDifferential({"LVSTL06_12"}),
           {{ONCHIP_POWER, pullDownPower}, {VOH, [](Buffer const& b) { return pullDownVoh(b, 0.5); }}});
    inputs({"LVCMOS12", "LVCMOS15"}, {{ONCHIP_POWER, supplyPower}});
    inputs({"LVDS15"}, {{ONCHIP_POWER, [](Buffer const& b) { return b.coefficient("DIFFTERM"); }}});
    inputs({"MIPI_DPHY_ZTI_HS"}, {{AC_VCCO_CURRENT, plain},
                                  {DC_VCCO_CURRENT, plain},
                                  {ONCHIP_POWER, [](Buffer const& b) { return 4 * b.coefficient("ODT") / 1000; }}});
    // IBUF_DC_VCCAUX_MULTIPLIER brings in VCCAUX, so dividing 0.15 by it adds a fixed 0.15 of
    // power at full enable, whatever the voltage.
    inputs({"MIPI_DPHY_LP"},
           {{AC_VCCAUX_CURRENT, lowPowerCurrent},
            {AC_VCCIO_CURRENT, lowPowerCurrent},
            {AC_VCCO_CURRENT, lowPowerCurrent},
            {DC_VCCAUX_CURRENT, [](Buffer const& b) { return b.coefficient() + ratioOf(0.15f, b[P::VCCAUX]); }},
            {DC_VCCO_CURRENT, plain},
            {ONCHIP_POWER, supplyPower}});

    const Formulas pod{{OFFCHIP_POWER, offchipRest}, {ONCHIP_POWER, driverPower}, {VOH, supply}, {VOL, driverVol}};
    const Formulas lvstl{{AC_VCCO_CURRENT, drivenLoad},    {AC_VCCO_PREDRV_CURRENT, plain},
                         {DC_VCCO_CURRENT, groundCurrent}, {DC_VCCO_PREDRV_CURRENT, nothing},
                         {OFFCHIP_POWER, offchipRest},     {ONCHIP_POWER, groundDriverPower}};
    // ONCHIP_POWER needs OFFCHIP_POWER here, so a standard built on this must set the latter, or
    // replace the former as MIPI_DPHY_LP does.
    const Formulas loop{{AC_VCCO_PREDRV_CURRENT, plain},
                        {DC_VCCO_CURRENT, plain},
                        {DC_VCCO_PREDRV_CURRENT, plain},
                        {ONCHIP_POWER, loopPower}};
    outputs(withDifferential({"SSTL12", "SSTL135", "SSTL15_VOH75", "HSTL_I", "HSTL_I_12"}),
            with(pod, {{DC_VCCO_CURRENT, halfCurrent}, {VOH, belowSupply}, {VOL, halfVol}}));
    outputs(withDifferential({"SSTL15_VOH80"}), {{DC_VCCO_CURRENT, pulledUpCurrent},
                                                 {OFFCHIP_POWER, offchipRest},
                                                 {ONCHIP_POWER, pulledUpPower},
                                                 {VOH, pulledUpVoh},
                                                 {VOL, pulledUpVol}});
    outputs({"POD10", "POD12_FIR", "DIFF_POD10", "DIFF_POD12", "DIFF_POD12_FIR"}, pod);
    outputs({"POD12"}, with(pod, {{AC_VCCO_CURRENT, scaledLoad}}));
    outputs(withDifferential({"LVSTL_11_VOH33"}), with(lvstl, {{VOH, fraction<3>}}));
    outputs(withDifferential({"LVSTL_11_VOH50"}), with(lvstl, {{VOH, fraction<2>}}));
    outputs(withDifferential({"LVSTL06_12"}), with(lvstl, {{AC_VCCO_PREDRV_CURRENT, driven},
                                                           {DC_VCCO_CURRENT, lowSwingCurrent},
                                                           {ONCHIP_POWER, lowSwingPower},
                                                           {VOH, fraction<4>}}));
    outputs({"DIFF_HSUL_12"}, {});
    outputs({"HSUL_12", "LVZTI_15", "HSLVZTI_15"}, {{AC_VCCO_CURRENT, smallPackageLoad}});
    outputs({"LVCMOS15_2", "LVCMOS15_4", "LVCMOS15_6", "LVCMOS15_8", "LVCMOS15_12", "LVCMOS12_2", "LVCMOS12_4",
             "LVCMOS12_6", "LVCMOS12_8"},
            {{AC_VCCO_CURRENT, smallPackageLoad}, {AC_VCCO_PREDRV_CURRENT, plain}});
    outputs({"LVDS15"},
            with(loop, {{AC_VCCO_CURRENT, [](Buffer const& b) { return b[P::VCCO15] > 0 ? b.coefficient() : 0; }},
                        {OFFCHIP_POWER, lvdsPower},
                        {VOH, [](Buffer const&) { return 1.353f; }},
                        {VOL, [](Buffer const&) { return 1.047f; }}}));
    outputs({"LVDS15_FIR"}, with(loop, {{AC_VCCO_CURRENT, perVolt}, {OFFCHIP_POWER, firPower}}));
    outputs({"MIPI_DPHY_ZTI_HS"}, with(loop, {{AC_VCCIO_CURRENT, plain},
                                              {DC_VCCIO_CURRENT, plain},
                                              {OFFCHIP_POWER, [](Buffer const&) { return 0.4f; }}}));
    outputs({"MIPI_DPHY_LP"}, with(loop, {{AC_VCCIO_CURRENT, plain},
                                          {AC_VCCO_CURRENT, smallPackageLoad},
                                          {DC_VCCIO_CURRENT, plain},
                                          {ONCHIP_POWER, nothing}}));
}
