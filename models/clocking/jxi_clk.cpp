/*
 * Works out what a clock draws at the inputs of sites, as the sum of two parts. One comes from
 * currents that are linear in the frequency, multiplied by the number of quads in each mode; the
 * other from the capacitance switched at sites outside the logic.
 */
#include "models/clocking/jxi_clk.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraJxiClkData)
QELM_GLOBAL_OBJECT(QELMKelvraJxiClkModel)

namespace {

using P = QELMKelvraJxiClkParams;
using Cells = QELMKelvraJxiClkModel::Cells;

// A straight line over the frequency: a SLOPE of 2 and a CONST of 100 give 500 at 200 MHz, before
// the factor.
double current(Cells& c, char const* circuit) {
    return (c.data.Current(circuit, "SLOPE") * c[P::CLOCK_FREQ] + c.data.Current(circuit, "CONST")) * 1e-6;
}

}  // namespace

QELMKelvraJxiClkModel::QELMKelvraJxiClkModel() {
    rows({
        {P::CLOCK_FREQ, 200.0f},
        {P::VCCINT, 0.72f},
        {P::NUM_LATCHED_QUADS_PDELAY_ON, 1},
        {P::NUM_BYPASS_QUADS_PDELAY_ON, 0},
        {P::NON_LXE_SITE_FANOUT, 0},

        {P::CURRENT_MODE_INDEPENDENT,
         [](Cells& c) { return current(c, "MC_INV") + current(c, "CLK_OPT_INV") + current(c, "CTRL_TST_MUX"); }},
        {P::CURRENT_PDELAY_ON_LATCH_USED, [](Cells& c) { return current(c, "PDELAY_ON_LATCH_USED"); }},
        {P::CURRENT_PDELAY_ON_BYPASS_ONLY, [](Cells& c) { return current(c, "PDELAY_ON_BYPASS_ONLY"); }},

        {P::JXI_CLOCK_POWER,
         [](Cells& c) {
             const double voltage = c[P::VCCINT];
             // The mode-independent current is added here and for the bypass quads below, since
             // each quad draws it in either mode.
             const float latched = (c[P::CURRENT_PDELAY_ON_LATCH_USED] + c[P::CURRENT_MODE_INDEPENDENT]) *
                                   c[P::NUM_LATCHED_QUADS_PDELAY_ON];
             const float bypass = (c[P::CURRENT_PDELAY_ON_BYPASS_ONLY] + c[P::CURRENT_MODE_INDEPENDENT]) *
                                  c[P::NUM_BYPASS_QUADS_PDELAY_ON];
             // The ratio scales the currents from their simulated voltage to the one set, so the
             // power grows with the square of VCCINT.
             return voltage * ratioOf(c[P::VCCINT], c.data.Factor("SIM_VOLTAGE")) * (bypass + latched);
         }},
        {P::CNODE_CTRLMUX_CLOCK_POWER,
         [](Cells& c) {
             // 1e6 turns MHz into Hz and 1000 gives mW. At 200 MHz and 0.72 V the result is
             // 1.0368e-4.
             const double charge = c[P::CLOCK_FREQ] * 1e6 * c[P::VCCINT] * c[P::VCCINT] * 1e-15 * 1000;
             return (c.data.Capacitance("CNODE") + c.data.Capacitance("CTRLMUX")) * charge * c[P::NON_LXE_SITE_FANOUT];
         }},
        {P::CLOCK_POWER, [](Cells& c) { return c[P::CNODE_CTRLMUX_CLOCK_POWER] + c[P::JXI_CLOCK_POWER]; }},
    });
}
