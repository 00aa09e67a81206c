/*
 * Estimates the VCCINT and VCCAUX power of a module with two controllers. Link speed, width and
 * channel count form a key into the clock table, and a part's power per MHz times its clock gives
 * its dynamic power. Shares that follow from the modes then split the parts between A0 and A1. A
 * formula may read a slot whose row is added later, as the clocks do with INVALID_CONFIG.
 */
#include "models/hardip/qxm.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraQxmData)
QELM_GLOBAL_OBJECT(QELMKelvraQxmModel)

namespace {

using P = QELMKelvraQxmParams;
using Cells = QELMKelvraQxmModel::Cells;

// The slots in which the controllers differ, so that one formula serves both. A0's tag and flag
// carry no suffix.
struct Controller {
    P::StringEnum linkSpeed;
    P::IntEnum linkWidth;
    P::StringEnum configuration;
    P::StringEnum isInvalid;
};
constexpr Controller A0{P::LINK_SPEED_A0, P::LINK_WIDTH_A0, P::CONFIG_TAG, P::INVALID_CONFIG};
constexpr Controller A1{P::LINK_SPEED_A1, P::LINK_WIDTH_A1, P::CONFIG_TAG_A1, P::INVALID_CONFIG_A1};

// Makes the formula for one clock of the table. The controller is captured by value because the
// formula outlives this call. An invalid configuration gives 0 without a lookup.
auto clock(Controller controller, char const* name) {
    return [=](Cells& c) {
        return c[controller.isInvalid] == "YES" ? 0 : c.data.ConfigPowerData(c[controller.configuration], name);
    };
}

// With both controllers in CCIX mode, A0's 0.9 and A1's 0.1 of a shared part add up to the whole.
float ccixShare(std::string const& mode, float share) { return mode == "QXM_CCIX" ? share : 0; }

double vccintScaling(Cells& c) { return voltageScaling(c[P::VCCINT], c.data.Factors("VCCINT_SIM")); }

}  // namespace

QELMKelvraQxmModel::QELMKelvraQxmModel() {
    rows({
        {P::VCCINT, 0.88f},
        {P::PCI_CHANNELS, 2},
        {P::QXM_MODE_A0, "QXM_CCIX"},
        {P::QXM_MODE_A1, "QXM_CCIX"},

        // the controllers' shares of the parts
        {P::PCIE_A0_ACTIVE,
         [](Cells& c) { return c[P::QXM_MODE_A0] != "NONE" && (c[P::PCI_CHANNELS] == 1 || c[P::PCI_CHANNELS] == 2); }},
        {P::PCIE_A1_ACTIVE, [](Cells& c) { return c[P::QXM_MODE_A1] != "NONE" && c[P::PCI_CHANNELS] == 2; }},
        {P::PCIE_DMA_ACTIVE_A0,
         [](Cells& c) { return c[P::QXM_MODE_A0] == "QXM_STREAM_W_DMA" || c[P::QXM_MODE_A0] == "QXM_PS"; }},
        {P::TOP_ACTIVE_A0,
         [](Cells& c) { return c[P::QXM_MODE_A0] == "QXM_PS" ? 1 : ccixShare(c[P::QXM_MODE_A0], 0.9f); }},
        {P::TOP_ACTIVE_A1, [](Cells& c) { return ccixShare(c[P::QXM_MODE_A1], 0.1f); }},
        {P::CMN_L2_CPI_ACTIVE_A0, [](Cells& c) { return ccixShare(c[P::QXM_MODE_A0], 0.9f); }},
        {P::CMN_L2_CPI_ACTIVE_A1, [](Cells& c) { return ccixShare(c[P::QXM_MODE_A1], 0.1f); }},

        // what both share runs at the clocks of A0
        {P::TOP_FREQ, clock(A0, "ARTERIS")},
        {P::PCIE_A0_FREQ, clock(A0, "GENPCIE_USER_CLK_CORE0")},
        {P::PCIE_A1_FREQ, clock(A1, "GENPCIE_USER_CLK_CORE1")},
        {P::PCIE_DMA_FREQ, clock(A0, "DMA")},
        {P::CMN_L2_CPI_FREQ, clock(A0, "GENQXM_CORE_CLK")},

        {P::TOP_DYNAMIC_POWER, [](Cells& c) { return c.data.Power("QXM_INT_WRAP", "DYNAMIC") * c[P::TOP_FREQ]; }},
        {P::PCIE_A0_DYNAMIC_POWER, [](Cells& c) { return c.data.Power("PCIEA_CORE0_DYNAMIC") * c[P::PCIE_A0_FREQ]; }},
        {P::PCIE_A1_DYNAMIC_POWER, [](Cells& c) { return c.data.Power("PCIEA_CORE1_DYNAMIC") * c[P::PCIE_A1_FREQ]; }},
        {P::PCIE_DMA_DYNAMIC_POWER, [](Cells& c) { return c.data.Power("QXM_DMA", "DYNAMIC") * c[P::PCIE_DMA_FREQ]; }},
        {P::CMN_L2_CPI_DYNAMIC_POWER,
         [](Cells& c) {
             // Wrapper and L2 run at the same clock, so their powers per MHz can be added first.
             return (c.data.Power("QXM_CMN_WRAP", "DYNAMIC") + c.data.Power("QXM_L2", "DYNAMIC")) *
                    c[P::CMN_L2_CPI_FREQ];
         }},

        {P::VCCINT_POWER_A0,
         [](Cells& c) {
             // The PLL is charged to A0 alone, and its power remains even when the configuration
             // is invalid.
             const double pll = c.data.Power("PLL", "POWER_DYNAMIC_VCCINT");
             if (c[P::INVALID_CONFIG] == "YES") return pll;
             const float dynamic = c[P::PCIE_A0_ACTIVE] * c[P::PCIE_A0_DYNAMIC_POWER] +
                                   c[P::TOP_DYNAMIC_POWER] * c[P::TOP_ACTIVE_A0] +
                                   c[P::PCIE_DMA_ACTIVE_A0] * c[P::PCIE_DMA_DYNAMIC_POWER] +
                                   c[P::CMN_L2_CPI_DYNAMIC_POWER] * c[P::CMN_L2_CPI_ACTIVE_A0];
             // Only the dynamic part follows the voltage; the PLL's power stays as the table gives
             // it.
             return pll + dynamic * vccintScaling(c);
         }},
        {P::VCCINT_POWER_A1,
         [](Cells& c) {
             // A1 depends on A0's configuration too, because the shared parts run at A0's clocks.
             if (c[P::INVALID_CONFIG] == "YES" || c[P::INVALID_CONFIG_A1] == "YES") return 0.0;
             const float dynamic = c[P::PCIE_A1_ACTIVE] * c[P::PCIE_A1_DYNAMIC_POWER] +
                                   c[P::TOP_DYNAMIC_POWER] * c[P::TOP_ACTIVE_A1] +
                                   c[P::CMN_L2_CPI_DYNAMIC_POWER] * c[P::CMN_L2_CPI_ACTIVE_A1];
             return dynamic * vccintScaling(c);
         }},
        {P::VCCAUX_POWER,
         [](Cells& c) { return c.data.Power("PLL", "STATIC_VCCAUX") + c.data.Power("PLL", "POWER_DYNAMIC_AUX"); }},
    });
    for (Controller controller : {A0, A1}) {
        rows({
            {controller.linkSpeed, "GEN1"},
            {controller.linkWidth, 2},
            {controller.configuration,
             [=](Cells& c) {
                 // The defaults "GEN1", 2 and two channels give "GEN1_x2_A1"; one channel would
                 // give "GEN1_x2_A0". The suffix comes from the channel count, so both controllers
                 // get the same one.
                 return c[controller.linkSpeed] + "_x" + std::to_string(c[controller.linkWidth]) + "_A" +
                        std::to_string(c[P::PCI_CHANNELS] - 1);
             }},
            {controller.isInvalid,
             [=](Cells& c) {
                 // An unset ARTERIS clock marks the whole configuration as invalid; the other
                 // clocks are not tested.
                 return isUnset(c.data.getConfigPowerData(c[controller.configuration], "ARTERIS")) ? "YES" : "NO";
             }},
        });
    }
    onRequest({{P::VCCAUX, 1.5f}});  // VCCAUX power is that at the characterised voltage
}
