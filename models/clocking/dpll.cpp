/*
 * Works out the power that the digital PLL draws from VCCAUX, VCCINT and VCCRAM. The base class
 * derives the detector clock, FVCO and the output clocks from the inputs; the rows here turn these
 * into currents, using coefficients from COMMON_DATA. For VCCAUX and for VCCINT, the partial
 * currents and those of the outputs add up to one INT_CURRENT, from which the powers follow.
 */
#include "models/clocking/dpll.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraDpllData)
QELM_GLOBAL_OBJECT(QELMKelvraDpllModel)

namespace {

using P = QELMKelvraDpllParams;
using Cells = QELMKelvraDpllModel::Cells;

// VCCRAM has no current of its own: both rails take that of VCCINT.
double railPower(Cells& c, P::FloatEnum voltage, char const* rail) {
    // The rail's name is a key in COMMON_DATA, so it must match an entry under SIM_VOLTAGE.
    const float simVoltage = c.data.CommonData("SIM_VOLTAGE", rail);
    const float power =
        c[P::VCCINT_INT_CURRENT] * (c.data.CommonData("FUDGE_FACTOR") * c.data.CommonData("VCCINT_SIM"));
    // Replaces the reference of 0.825 by the rail's own simulated voltage, then scales to the
    // voltage that is set. For a rail simulated at 0.825 the first two factors cancel.
    return power / 0.825 * simVoltage * voltageScaling(c[voltage], simVoltage);
}

}  // namespace

QELMKelvraDpllModel::QELMKelvraDpllModel() {
    rows({
        {P::VCCINT, 0.825f},
        {P::VCCRAM, 0.825f},

        {P::VCC_AUX_BASE_CURRENT,
         [](Cells& c) {
             return c.data.CommonData("IVCC_AUX_DVDD_REGULATOR") + c.data.CommonData("IVCC_AUX_CTRL_LOGIC_SDM");
         }},
        {P::VCC_AUX_VCO_CURRENT,
         [](Cells& c) {
             // All four parts grow with FVCO, which by default is 320 / 1 * 10 = 3200.
             return (c.data.CommonData("IVCC_AUX_DIGITAL_SYNC") + c.data.CommonData("IVCC_AUX_VCO_RING") +
                     c.data.CommonData("IVCC_AUX_TDC") + c.data.CommonData("IVCC_AUX_SYNTH_LOGIC_CLKV")) *
                    c[P::FVCO];
         }},
        {P::VCC_AUX_PFD_CLOCK_CURRENT,
         [](Cells& c) {
             // The first term follows the clock behind D_COUNTER, the second the clock before it:
             // with an input of 320 and a D_COUNTER of 2 they use 160 and 320.
             return c[P::PFD_CLOCK] * c.data.CommonData("IVCC_AUX_SYNTH_LOGIC_CLKREF") +
                    c[P::INPUT_FREQUENCY] * c.data.CommonData("IVCC_AUX_INPUT_COUNTERS");
         }},
        {P::VCC_AUX_INT_CURRENT,
         [](Cells& c) {
             const float own = c[P::VCC_AUX_BASE_CURRENT] + c[P::VCC_AUX_VCO_CURRENT] + c[P::VCC_AUX_PFD_CLOCK_CURRENT];
             // The outputs are added before the factor, so it scales them too.
             return withOutputs(c, own, P::VCC_AUX_CLKOUT0_CURRENT) * c.data.CommonData("FUDGE_FACTOR_AUX");
         }},
        {P::VCCAUX_PWR,
         [](Cells& c) {
             return c[P::VCC_AUX_INT_CURRENT] * c.data.CommonData("FUDGE_FACTOR") *
                    c.data.CommonData("SIM_VOLTAGE", "VCCAUX");
         }},

        {P::VCCINT_BASE_CURRENT, [](Cells& c) { return c.data.CommonData("IVCCINT_MISC"); }},
        {P::VCCINT_VCO_CURRENT, 0.0f},
        {P::VCCINT_PFD_CLOCK_CURRENT, 0.0f},
        {P::VCCINT_INT_CURRENT,
         [](Cells& c) {
             // Two of these terms are fixed at 0, which leaves the base current and the outputs.
             const float own = c[P::VCCINT_BASE_CURRENT] + c[P::VCCINT_VCO_CURRENT] + c[P::VCCINT_PFD_CLOCK_CURRENT];
             return withOutputs(c, own, P::VCCINT_CLKOUT0_CURRENT) * c.data.CommonData("FUDGE_FACTOR_INT");
         }},
        {P::VCCINT_PWR, [](Cells& c) { return railPower(c, P::VCCINT, "VCCINT"); }},
        {P::VCCRAM_PWR, [](Cells& c) { return railPower(c, P::VCCRAM, "VCCRAM"); }},
    });
    // The frequency is FVCO / divide, so the product is FVCO again: 4 * 800 = 3200. A running
    // output thus draws the same here whatever its divide.
    outputCurrents(P::VCC_AUX_CLKOUT0_CURRENT, [](Cells& c, float frequency, float divide) {
        return divide * frequency *
               (c.data.CommonData("IVCC_AUX_INTERPOLATOR") + c.data.CommonData("IVCC_AUX_OUTPUT_COUNTERS"));
    });
    // Here the divide counts only through the frequency. The unnamed parameter must stay, as
    // outputCurrents passes three arguments.
    outputCurrents(P::VCCINT_CLKOUT0_CURRENT, [](Cells& c, float frequency, float) {
        return frequency * c.data.CommonData("IVCCINT_OUTPUT_DRIVER");
    });
    onRequest({{P::VCCAUX, 1.5f}});  // VCCAUX power is that at the characterised voltage
}
