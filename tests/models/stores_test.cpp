#include <gtest/gtest.h>

#include <map>

#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/fabric/bram.h"
#include "models/hardip/ilkn.h"
#include "models/hardip/kxmac.h"
#include "models/hardip/lxmac.h"
#include "models/hardip/pcie.h"
#include "models/hardip/qfec.h"
#include "models/hardip/qsc.h"
#include "models/hardip/qxm.h"
#include "models/hardip/qxm5.h"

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
    expectSlots<QELMKelvraKxmacParams>({7, 9, 9}, {{"NUM_KXMAC", 1}, {"VCCINT_POWER", 4}, {"MODE_KEYSTR", 7}});
    expectSlots<QELMKelvraIlknParams>({7, 9, 9}, {{"NUM_ILKN", 1}, {"VCCINT_POWER_CALC", 7}, {"MODE", 2}});
    expectSlots<QELMKelvraLxmacParams>({6, 8, 12}, {{"POWER", 4}, {"TRANSCODE_BYPASS", 4}, {"INVALID_CONFIG", 9}});
    expectSlots<QELMKelvraPciebParams>({6, 9, 9}, {{"POWER", 4}, {"CURRENT", 7}, {"DATA_TAG", 7}});
    expectSlots<QELMKelvraPcieb5Params>({6, 9, 9}, {{"VCCINT", 1}, {"LINK_SPEED", 1}, {"LINK_WIDTH", 2}});
    expectSlots<QELMKelvraQfecParams>({6, 10, 7}, {{"DATARATE", 1}, {"POWER", 5}, {"CURRENT_FROM_SPEC", 8}});
    expectSlots<QELMKelvraQxmParams>({17, 20, 14}, {{"TOP_FREQ", 15}, {"TOP_DYNAMIC_POWER", 18}, {"CONFIG_TAG", 9}});
    expectSlots<QELMKelvraQxm5Params>({14, 21, 14}, {{"CMN_CLK_FREQ", 3}, {"VCC_QXM5", 2}, {"A1_QXM5_MODES", 10}});
}
