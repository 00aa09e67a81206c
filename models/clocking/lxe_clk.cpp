/*
 * Works out what one clock draws inside the logic elements. For each of five contributions, a
 * formula gives the switched capacitance of a slice times the frequency; a common formula then
 * applies the number of slices and the square of the voltage. LXE_CLOCK_POWER adds up the five.
 */
#include "models/clocking/lxe_clk.h"

QELM_GLOBAL_OBJECT(QELMKelvraLxeClkData)
QELM_GLOBAL_OBJECT(QELMKelvraLxeClkModel)

namespace {

using P = QELMKelvraLxeClkParams;

// Ties each power to its slice count and its capacitance row. Both the sum and the loop at the end
// of the constructor run over this table, so a new contribution needs an entry here and a formula
// for its capFreq.
const struct {
    P::FloatEnum power;
    P::IntEnum slices;
    P::FloatEnum capFreq;
} contributions[] = {
    {P::MODULATION_POWER, P::NUM_CLOCKED_SLICES, P::MODULATION_CAP_FREQ},
    {P::FF_CLK_POWER, P::NUM_FF_SLICES, P::FF_CLK_CAP_FREQ},
    {P::IMUX_CLK_POWER, P::NUM_IMUX_SLICES, P::IMUX_CLK_CAP_FREQ},
    {P::LUTRAM_CLK_POWER, P::NUM_LUTRAM_SLICES, P::LUTRAM_CLK_CAP_FREQ},
    {P::SRL_CLK_POWER, P::NUM_SRL_SLICES, P::SRL_CLK_CAP_FREQ},
};

}  // namespace

QELMKelvraLxeClkModel::QELMKelvraLxeClkModel() {
    rows({
        {P::VCCINT, 0.72f},
        {P::CLOCK_FREQ, 200.0f},
        {P::PROB_SLICE_CE, 0.5f},
        {P::PROB_DUAL_EDGE_CLOCKING, 0.0f},
        {P::PROB_PDELAY_USED, 0.0f},
        {P::PROB_CTRL_IMUX_USED, 0.1f},
        {P::AVG_CE_FF_GROUPS_PER_SLICE, 3.0f},
        {P::AVG_CE_IMUX_GROUPS_PER_SLICE, 3.0f},

        // the capacitance that a slice switches, times the frequency
        {P::MODULATION_CAP_FREQ,
         [](Cells& c) {
             const float path = c.data.ClkCap("CLKIN_BUF") + c.data.ClkCap("PROG_DELAY") * c[P::PROB_PDELAY_USED];
             // Dual-edge clocking halves the switching of the path: a probability of 0.5 gives
             // 0.75, and 1 gives 0.5. CLK_MODE_SEL stays outside this reduction.
             const double edges = 1 - 0.5 * c[P::PROB_DUAL_EDGE_CLOCKING];
             return (path * edges + c.data.ClkCap("CLK_MODE_SEL")) * c[P::CLOCK_FREQ];
         }},
        {P::FF_CLK_CAP_FREQ,
         [](Cells& c) {
             const float groups = c[P::AVG_CE_FF_GROUPS_PER_SLICE] * c.data.ClkCap("LXEFF_CLK_CTRL");
             // Only the groups depend on the clock enable. By default 3 * 0.5 = 1.5 of them count,
             // while LXEFF_CLK_DEL counts in full.
             return (groups * c[P::PROB_SLICE_CE] + c.data.ClkCap("LXEFF_CLK_DEL")) * c[P::CLOCK_FREQ];
         }},
        {P::IMUX_CLK_CAP_FREQ,
         [](Cells& c) {
             const float groups = c[P::AVG_CE_IMUX_GROUPS_PER_SLICE] * c.data.ClkCap("IMUX_DATA_CTRL");
             const float control = c[P::PROB_CTRL_IMUX_USED] * c.data.ClkCap("IMUX_CTRL_CTRL");
             // PROB_SLICE_CE weighs the data groups alone; the control part already has its own
             // probability.
             return (c.data.ClkCap("IMUX_CLK_SR") + (control + groups * c[P::PROB_SLICE_CE])) * c[P::CLOCK_FREQ];
         }},
        {P::LUTRAM_CLK_CAP_FREQ, [](Cells& c) { return c.data.ClkCap("C_WCLKRAM") * c[P::CLOCK_FREQ]; }},
        {P::SRL_CLK_CAP_FREQ, [](Cells& c) { return c.data.ClkCap("C_SCLK") * c[P::CLOCK_FREQ]; }},

        {P::LXE_CLOCK_POWER,
         [](Cells& c) {
             float sum = 0;
             for (auto const& contribution : contributions) sum += c[contribution.power];
             // The contributions are in uW, so 0.001 gives mW.
             return sum * 0.001;
         }},
    });
    // Must stay a reference: the formulas below keep referring to the entry after the loop has
    // ended, and a copy made for each turn would be gone by then.
    for (auto const& contribution : contributions) {
        row({contribution.slices, 1});
        row({contribution.power, [&contribution](Cells& c) {
                 const double voltage = c[P::VCCINT];
                 // At 0.72 V, 10 slices with a capFreq of 1000 give 0.5184 * 10000 * 0.001 =
                 // 5.184.
                 return voltage * voltage * (c[contribution.slices] * c[contribution.capFreq]) * 0.001;
             }});
    }
}
