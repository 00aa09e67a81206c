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
#include "models/ps/pspll.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"
#include "models/ps/sysmon.h"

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
    expectSlots<QELMKelvraSmxParams>({33, 102, 20},
                                     {{"SMX_USB0_OUTPUTS", 27}, {"VCC_FIO_POWER", 72}, {"SMX_USB0_USAGE", 14}});
    expectSlots<QELMKelvraPssParams>({41, 101, 9}, {{"GEM0_BIDIS", 31}, {"VCCPSLP", 36}, {"LP_INTECONNECT_POWER", 73}});
    expectSlots<QELMKelvraPspllParams>({10, 20, 6},
                                       {{"CLKOUT_DIVIDE", 8}, {"VCCINT_CURRENT", 4}, {"VCC_AUX_VCO_CURRENT", 18}});
    expectSlots<QELMKelvraSysmonParams>({10, 28, 8}, {{"NUM_SLICES", 8}, {"VCCSOC", 7}, {"VCCSOC_SCALING", 24}});
}
