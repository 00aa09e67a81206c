/*
 * Derives the currents of a PLL on VCCAUX and VCCINT from its input frequency and its counters.
 * The counters give the clocks, and the clocks times coefficients of COMMON_DATA give the parts of
 * each current that follow a frequency. A fixed base is added on each supply, and the sums are
 * corrected by factors from the same table.
 */
#include "models/ps/pspll.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraPspllData)
QELM_GLOBAL_OBJECT(QELMKelvraPspllModel)

QELMKelvraPspllModel::QELMKelvraPspllModel() {
    // FVCO calls this as well and does not read the PFD_CLOCK slot. The defaults give 43 / 1 = 43,
    // hence an FVCO of 43 * 100 = 4300 and, divided by 2 to the power of 1, a CLOCKOUT of 2150.
    const auto phaseDetectorClock = [](Cells& c) { return ratioOf(c[P::INPUT_FREQUENCY], c[P::D_COUNTER]); };
    rows({
        {P::INPUT_FREQUENCY, 43.0f},
        {P::D_COUNTER, 1},
        {P::M_COUNTER, 100},
        {P::CLKOUT_DIVIDE_EXP, 1},
        {P::PFD_CLOCK, phaseDetectorClock},
        {P::FVCO, [=](Cells& c) { return phaseDetectorClock(c) * c[P::M_COUNTER]; }},
        {P::CLKOUT_DIVIDE, [](Cells& c) { return std::pow(2.0, c[P::CLKOUT_DIVIDE_EXP]); }},
        {P::CLOCKOUT, [](Cells& c) { return ratioOf(c[P::FVCO], c[P::CLKOUT_DIVIDE]); }},

        {P::VCC_AUX_BASE_CURRENT,
         [](Cells& c) {
             return c.data.CommonData("IVCC_AUX_AVDD_REGULATOR") + c.data.CommonData("IVCC_AUX_CHARGE_PUMP") +
                    c.data.CommonData("IVCC_AUX_LFDRV_KVCO");
         }},
        {P::VCC_AUX_VCO_CURRENT, [](Cells& c) { return c.data.CommonData("IVCC_AUX_VCO_RING") * c[P::FVCO]; }},
        {P::VCC_AUX_INT_CURRENT, sum({P::VCC_AUX_BASE_CURRENT, P::VCC_AUX_VCO_CURRENT})},
        {P::VCC_AUX_CURRENT, [](Cells& c) { return c[P::VCC_AUX_INT_CURRENT] * c.data.CommonData("FUDGE_FACTOR"); }},

        {P::VCCINT_BASE_CURRENT,
         [](Cells& c) { return c.data.CommonData("IVCCINT_FREQ_COMP") + c.data.CommonData("IVCCINT_CTRL_LOGIC"); }},
        {P::VCCINT_VCO_CURRENT,
         [](Cells& c) { return c.data.CommonData("IVCCINT_VCO_RING_VCO_LS") * (c[P::FVCO] * 4); }},
        {P::VCCINT_PFD_CLOCK_CURRENT,
         [](Cells& c) {
             return c.data.CommonData("IVCCINT_PFD") * c[P::PFD_CLOCK] +
                    c.data.CommonData("IVCCINT_INPUT_COUNTERS") * (2 * c[P::INPUT_FREQUENCY]);
         }},
        {P::VCCINT_CLKOUT_CURRENT,
         [](Cells& c) {
             // CLKOUT_DIVIDE times CLOCKOUT is FVCO again, 2 * 2150 = 4300, so a larger divider
             // lowers the share of the drivers but not that of the counters.
             return (c.data.CommonData("IVCCINT_OUTPUT_COUNTERS") * c[P::CLKOUT_DIVIDE] +
                     c.data.CommonData("IVCCINT_OUTPUT_DRIVERS")) *
                    c[P::CLOCKOUT];
         }},
        {P::VCCINT_INT_CURRENT,
         sum({P::VCCINT_BASE_CURRENT, P::VCCINT_VCO_CURRENT, P::VCCINT_PFD_CLOCK_CURRENT, P::VCCINT_CLKOUT_CURRENT})},
        {P::VCCINT_CURRENT,
         [](Cells& c) {
             // VCCINT_SIM comes from the table and is no input. It counts in proportion to 0.925;
             // at just that value FUDGE_FACTOR alone remains, as on VCCAUX.
             const float factor = c.data.CommonData("VCCINT_SIM") * c.data.CommonData("FUDGE_FACTOR");
             return c[P::VCCINT_INT_CURRENT] * factor / 0.925;
         }},
    });
}
