#include <gtest/gtest.h>

#include <map>

#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/fabric/bram.h"
#include "models/hardip/qsc.h"
#include "models/transceiver/tqa.h"
#include "models/transceiver/tqb.h"
#include "models/transceiver/tqc.h"

// How many int, float and text slots a store has, and where some of them stand.
template <typename Params>
void expectSlots(std::array<unsigned, 3> counts, std::map<std::string, unsigned> const& slots) {
    EXPECT_EQ(counts, (std::array<unsigned, 3>{Params::LastInt, Params::LastFloat, Params::LastString}));
    for (auto const& [name, slot] : slots)
        EXPECT_EQ(Params::string_to_enum(name), slot) << Params().className() << name;
}

TEST(Stores, HaveTheirSlots) {
    expectSlots<QELMKelvraClockParams>({51, 22, 8}, {{"JRAMS_USING_CLK", 16}, {"KVPHY_DIVIDE", 47}, {"SITES", 17}});
    expectSlots<QELMKelvraClkDistParams>({20, 28, 7}, {{"VR_MDLX_COUNT", 14}, {"HR_CUR", 14}, {"VR_MDLX_CUR", 24}});
    expectSlots<QELMKelvraLxeClkParams>({11, 25, 6}, {{"NUM_SRL_SLICES", 5}, {"VCCINT", 8}, {"SRL_CLK_CAP_FREQ", 23}});
    expectSlots<QELMKelvraZcmParams>({15, 36, 7}, {{"M_COUNTER", 9}, {"FVCO", 18}, {"VCCRAM_VCO_CURRENT", 34}});
    expectSlots<QELMKelvraDpllParams>({12, 35, 6}, {{"M_COUNTER", 6}, {"FVCO", 16}, {"VCC_AUX_VCO_CURRENT", 33}});
    expectSlots<QELMKelvraKpllParams>({13, 32, 6}, {{"KVPHY_DIVIDE", 7}, {"FVCO", 15}, {"KVPHY_CLOCK", 30}});
    expectSlots<QELMKelvraBramParams>({14, 71, 9}, {{"MOD", 11}, {"READ_RATE_A", 54}, {"WRITE_RATE_B", 69}});
    expectSlots<QELMKelvraQscParams>({7, 9, 7}, {{"NUM_QSC", 1}, {"VCCINT_POWER_CALC", 7}, {"MODE", 1}});
    expectSlots<QELMKelvraTqaParams>({12, 63, 15}, {{"NUM_TQAQUADS", 10}, {"TX_VCO_RPLL", 61}, {"TX_DATA_MODE", 9}});
    expectSlots<QELMKelvraTqbParams>({14, 63, 15}, {{"NUM_TQAQUADS", ~0u}, {"NUM_OF_LCPLL_USED", 12}, {"VCCINT", 6}});
    expectSlots<QELMKelvraTqcParams>({18, 77, 10}, {{"SPEEDGRADE", 4}, {"TOTAL_POWER", 22}, {"QPLL_RX", 57}});
}
