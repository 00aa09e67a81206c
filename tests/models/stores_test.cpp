#include <gtest/gtest.h>

#include <map>

#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/fabric/bram.h"
#include "models/fabric/jram.h"
#include "models/fabric/krm.h"
#include "models/fabric/lxe_logic.h"
#include "models/fabric/signal.h"
#include "models/hardip/qsc.h"
#include "models/noc/ddrmc.h"
#include "models/noc/noc.h"
#include "models/noc/vxl.h"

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
    expectSlots<QELMKelvraJramParams>({17, 49, 13}, {{"NUM_JRAMS", 9}, {"VCCINT_PWR_N_JRAMS", 16}, {"TR_STDBY", 45}});
    expectSlots<QELMKelvraLxeLogicParams>({10, 83, 8},
                                          {{"VCCINT", 18}, {"A6_PIN_COMPONENT", 56}, {"REG_CAP_FREQ", 78}});
    expectSlots<QELMKelvraSignalParams>({7, 13, 7}, {{"SIGNAL_COUNT", 1}, {"SIGNAL_POWER", 7}, {"DRIVER_TYPE", 1}});
    expectSlots<QELMKelvraKrmParams>(
        {21, 42, 6}, {{"MEM_FREQ", 1}, {"PS_INTERFACE_USER_BANDWIDTH", 15}, {"KRM_TOP_STATIC_POWER", 26}});
    expectSlots<QELMKelvraNocParams>({18, 18, 9}, {{"NUM_SWITCHES", 6}, {"RAW_BW", 16}, {"INT_DEVICE_NAME", 7}});
    expectSlots<QELMKelvraDdrmcParams>({9, 16, 13},
                                       {{"TOTAL_DATA_WIDTH", 7}, {"VCCSOC_POWER", 8}, {"DDRMC_CONFIG_STR", 10}});
    expectSlots<QELMKelvraVxlParams>({14, 33, 8},
                                     {{"PL_STREAMS", 12}, {"VOLTAGE_SCALING", 17}, {"VXL_TILE_POWER", 31}});
    expectSlots<QELMKelvraQscParams>({7, 9, 7}, {{"NUM_QSC", 1}, {"VCCINT_POWER_CALC", 7}, {"MODE", 1}});
}
