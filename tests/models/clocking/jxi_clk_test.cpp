/*
 * Checks that the clock power is the sum of a part from linear current fits and a part from
 * switched capacitance.
 */
#include "models/clocking/jxi_clk.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(JxiClk, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraJxiClkData", R"(
        CURRENT = {
            MC_INV = { SLOPE = 1e4; CONST = 1e6; }; CLK_OPT_INV = { SLOPE = 2e4; CONST = 0; };
            CTRL_TST_MUX = { SLOPE = 0; CONST = 1e6; }; PDELAY_ON_LATCH_USED = { SLOPE = 1e4; CONST = 0; };
            PDELAY_ON_BYPASS_ONLY = { SLOPE = 2e4; CONST = 1e6; };
        };
        CAPACITANCE = { CNODE = 6; CTRLMUX = 4; };
        FACTOR = { SIM_VOLTAGE = 0.36; };
    )");
    // A current is (SLOPE * CLOCK_FREQ + CONST) / 1e6. With 2 latched and 3 bypassed quads at 0.36
    // the power is (5 * 8 + 2 * 2 + 3 * 5) * 0.36 = 21.24; at 0.72 the factor VCCINT / SIM_VOLTAGE
    // doubles the current. A negative fanout isn't clamped.
    checkModel(QELMKelvraJxiClkModel::getGlobal(), R"(
        -> CLOCK_FREQ=200 VCCINT=0.72 NUM_LATCHED_QUADS_PDELAY_ON=1 NUM_BYPASS_QUADS_PDELAY_ON=0 NON_LXE_SITE_FANOUT=0
        -> CURRENT_MODE_INDEPENDENT=8 CURRENT_PDELAY_ON_LATCH_USED=2 CURRENT_PDELAY_ON_BYPASS_ONLY=5
        -> JXI_CLOCK_POWER=14.4 CNODE_CTRLMUX_CLOCK_POWER=0 CLOCK_POWER=14.4
        NUM_LATCHED_QUADS_PDELAY_ON=2 NUM_BYPASS_QUADS_PDELAY_ON=3 VCCINT=0.36 -> JXI_CLOCK_POWER=21.24
        CLOCK_FREQ=400 VCCINT=0.5 NON_LXE_SITE_FANOUT=1000 -> CNODE_CTRLMUX_CLOCK_POWER=1
        NON_LXE_SITE_FANOUT=-1000 -> CNODE_CTRLMUX_CLOCK_POWER=-1.0368
    )");
}
