/*
 * Works out the power that this clock manager draws from VCCAUX and VCCRAM. VCCAUX carries a base
 * current and one that follows FVCO; VCCRAM also carries the phase detector, the feedback clock
 * and the outputs. The feedback clock and the outputs share one formula for the current at each
 * MHz. The sums go into the INT_CURRENT rows, from which the two power rows follow.
 */
#include "models/clocking/zcm.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraZcmData)
QELM_GLOBAL_OBJECT(QELMKelvraZcmModel)

namespace {

using P = QELMKelvraZcmParams;
using Cells = QELMKelvraZcmModel::Cells;

// What an output draws from VCCRAM for each MHz, with what it drives besides the clock.
float outputCurrent(Cells& c, float divide, float more = 0) {
    // The interpolator and the counters grow with the divide; the driver and the extra load do
    // not.
    return c.data.CommonData("IVCCINT_INTERPOLATOR") * divide +
           (c.data.CommonData("IVCCINT_OUTPUT_COUNTERS") * divide + c.data.CommonData("IVCCINT_OUTPUT_DRIVER") + more);
}

}  // namespace

QELMKelvraZcmModel::QELMKelvraZcmModel() {
    rows({
        {P::VCCAUX, 1.5f},
        {P::VCCRAM, 0.88f},
        {P::SPREAD_SPECTRUM, "ON"},
        {P::CLOCKFBOUT, phaseDetectorClock},

        {P::VCCAUX_BASE_CURRENT,
         [](Cells& c) {
             return c.data.CommonData("IVCCAUX_AVDD_REGULATOR") + c.data.CommonData("IVCCAUX_CHARGE_PUMP") +
                    c.data.CommonData("IVCCAUX_LFDRV_KVCO");
         }},
        {P::VCCAUX_VCO_CURRENT, [](Cells& c) { return c.data.CommonData("IVCCAUX_VCO_RING_pMHz") * c[P::FVCO]; }},
        {P::VCCAUX_INT_CURRENT,
         [](Cells& c) {
             // The quotient turns into a plain offset of FUDGE_FACTOR_AUX once VCCAUX_PWR
             // multiplies by FUDGE_FACTOR: (sum - a / f) * f = sum * f - a.
             return c[P::VCCAUX_BASE_CURRENT] + c[P::VCCAUX_VCO_CURRENT] -
                    ratioOf(c.data.CommonData("FUDGE_FACTOR_AUX"), c.data.CommonData("FUDGE_FACTOR"));
         }},
        {P::VCCAUX_PWR,
         [](Cells& c) { return c.data.CommonData("FUDGE_FACTOR") * c[P::VCCAUX_INT_CURRENT] * c[P::VCCAUX]; }},

        {P::VCCRAM_BASE_CURRENT,
         [](Cells& c) { return c.data.CommonData("IVCCINT_FREQ_COMP") + c.data.CommonData("IVCCINT_CTRL_LOGIC"); }},
        {P::VCCRAM_VCO_CURRENT, [](Cells& c) { return c.data.CommonData("IVCCINT_VCO_RING_pMHz") * (c[P::FVCO] * 4); }},
        {P::VCCRAM_PFD_CLOCK_CURRENT, phaseDetectorCurrent},
        {P::VCCRAM_CLOCKFBOUT_CURRENT,
         [](Cells& c) {
             // Any text other than exactly "ON" counts as off and adds nothing.
             const float spread = c[P::SPREAD_SPECTRUM] == "ON" ? c.data.CommonData("IVCCINT_SPREAD_SPECTRUM") : 0;
             // The feedback clock is treated as an output whose divide is M_COUNTER. By default it
             // runs at 320 with a divide of 10, so the parts that grow with the divide count 3200.
             return c[P::CLOCKFBOUT] * outputCurrent(c, c[P::M_COUNTER], spread);
         }},
        {P::VCCRAM_INT_CURRENT,
         [](Cells& c) {
             const float own = c[P::VCCRAM_BASE_CURRENT] + c[P::VCCRAM_VCO_CURRENT] + c[P::VCCRAM_PFD_CLOCK_CURRENT] +
                               c[P::VCCRAM_CLOCKFBOUT_CURRENT];
             // FUDGE_FACTOR_INT covers the outputs as well, since they are added before it
             // applies.
             return withOutputs(c, own, P::VCCRAM_CLKOUT0_CURRENT) * c.data.CommonData("FUDGE_FACTOR_INT");
         }},
        {P::VCCRAM_PWR,
         [](Cells& c) {
             // The ratio scales the current from VCCRAM_SIM to the voltage set, so the power grows
             // with the square of VCCRAM.
             return c.data.CommonData("FUDGE_FACTOR") * c[P::VCCRAM_INT_CURRENT] * c[P::VCCRAM] *
                    ratioOf(c[P::VCCRAM], c.data.CommonData("VCCRAM_SIM"));
         }},
    });
    // No extra load is passed, so spread spectrum affects the feedback clock alone. An output with
    // a divide of 1 never gets here, as outputCurrents gives it 0.
    outputCurrents(P::VCCRAM_CLKOUT0_CURRENT,
                   [](Cells& c, float frequency, float divide) { return frequency * outputCurrent(c, divide); });
}
