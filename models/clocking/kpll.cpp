/*
 * Works out the power that the PLL of an I/O bank draws from VCCAUX and VCCINTIO. The base class
 * supplies the detector clock, FVCO and the output clocks, and the rows here add the feedback and
 * KVPHY clocks. Each rail sums its partial currents into an INT_CURRENT, which its power row
 * multiplies by FUDGE_FACTOR and the voltage.
 */
#include "models/clocking/kpll.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraKpllData)
QELM_GLOBAL_OBJECT(QELMKelvraKpllModel)

QELMKelvraKpllModel::QELMKelvraKpllModel() {
    // KVPHY_DIVIDE starts at 1, which runs that clock at the full FVCO, whereas a divide of 1
    // switches one of the four outputs off.
    rows({
        {P::VCCAUX, 1.5f},
        {P::VCCINTIO, 0.88f},
        {P::KVPHY_DIVIDE, 1},
        {P::CLOCKFBOUT, phaseDetectorClock},
        {P::KVPHY_CLOCK, [](Cells& c) { return ratioOf(c[P::FVCO], c[P::KVPHY_DIVIDE]); }},

        {P::VCC_AUX_BASE_CURRENT,
         [](Cells& c) {
             return c.data.CommonData("IVCC_AUX_DVDD_REGULATOR") + c.data.CommonData("IVCC_AUX_CHARGE_PUMP") +
                    c.data.CommonData("IVCC_AUX_LFDRV_KVCO") + c.data.CommonData("IVCCINT_FREQ_COMP");
         }},
        {P::VCC_AUX_VCO_CURRENT,
         [](Cells& c) {
             return (c.data.CommonData("IVCC_AUX_VCO_RING") + 4 * c.data.CommonData("IVCC_AUX_VCO_RING_VCO_LS")) *
                    c[P::FVCO];
         }},
        {P::VCC_AUX_KVPHY_CLOCK_CURRENT,
         [](Cells& c) { return c.data.CommonData("IAVDD_KVPHY_OUTPUT_DRIVER") * c[P::KVPHY_CLOCK]; }},
        {P::VCC_AUX_INT_CURRENT,
         [](Cells& c) {
             // VCCAUX_PWR multiplies by FUDGE_FACTOR later, so the quotient makes FUDGE_FACTOR_AUX
             // a plain offset there. With factors of 1.25 and 0.5, a sum of 2 becomes 1.6 here and
             // 2 there, which is 2.5 - 0.5.
             return c[P::VCC_AUX_BASE_CURRENT] + c[P::VCC_AUX_VCO_CURRENT] + c[P::VCC_AUX_KVPHY_CLOCK_CURRENT] -
                    ratioOf(c.data.CommonData("FUDGE_FACTOR_AUX"), c.data.CommonData("FUDGE_FACTOR"));
         }},
        {P::VCCAUX_PWR,
         [](Cells& c) { return c.data.CommonData("FUDGE_FACTOR") * c[P::VCC_AUX_INT_CURRENT] * c[P::VCCAUX]; }},

        {P::VCCINTIO_BASE_CURRENT, [](Cells& c) { return c.data.CommonData("IVCCINT_CTRL_LOGIC"); }},
        {P::VCCINTIO_PFD_CLOCK_CURRENT, phaseDetectorCurrent},
        {P::VCCINTIO_CLOCKFBOUT_CURRENT,
         [](Cells& c) { return c.data.CommonData("IVCCINT_OUTPUT_COUNTERS") * (c[P::M_COUNTER] * c[P::CLOCKFBOUT]); }},
        {P::VCCINTIO_KVPHY_CLK_CURRENT,
         [](Cells& c) { return c.data.CommonData("IVCCINT_KVPHY_OUTPUT_DRIVER") * c[P::KVPHY_CLOCK]; }},
        {P::VCCINTIO_INT_CURRENT,
         [](Cells& c) {
             const float own =
                 c[P::VCCINTIO_BASE_CURRENT] + c[P::VCCINTIO_PFD_CLOCK_CURRENT] + c[P::VCCINTIO_CLOCKFBOUT_CURRENT];
             // The KVPHY current is no member of the CLKOUT run that withOutputs adds up, so it is
             // added separately, still under the common factor.
             return c.data.CommonData("FUDGE_FACTOR_INT") *
                    (withOutputs(c, own, P::VCCINTIO_CLKOUT0_CURRENT) + c[P::VCCINTIO_KVPHY_CLK_CURRENT]);
         }},
        {P::VCCINTIO_PWR,
         [](Cells& c) {
             // The voltage counts twice, once for the power and once to scale the current from
             // VCCINTIO_SIM.
             return c.data.CommonData("FUDGE_FACTOR") * c[P::VCCINTIO_INT_CURRENT] * c[P::VCCINTIO] *
                    ratioOf(c[P::VCCINTIO], c.data.CommonData("VCCINTIO_SIM"));
         }},
    });
    outputCurrents(P::VCCINTIO_CLKOUT0_CURRENT, [](Cells& c, float frequency, float divide) {
        const float counters = c.data.CommonData("IVCCINT_INTERPOLATOR") + c.data.CommonData("IVCCINT_OUTPUT_COUNTERS");
        // Only the counters' part is multiplied by the divide. With an FVCO of 3200 and a divide
        // of 4, that part counts 3200 and the driver 800.
        return (counters * divide + c.data.CommonData("IVCCINT_OUTPUT_DRIVER")) * frequency;
    });
}
