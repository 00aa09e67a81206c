/*
 * Checks how an LXMAC row picks its power coefficient, using a small coefficient file written by
 * the test so that each expected figure can be traced to one entry.
 */
#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

TEST(LxmacTab, ChannelsAndTheirRateMakeThePort) {
    CoefficientFiles files;
    files.write("QELMKelvraLxmacData", R"(
        SIM_VOLTAGE = { VCCINT = 0.8; };
        CONFIG_PWR_DATA = {
            FEC_25GE = { TYPICAL = 100; }; FEC_50GE = { TYPICAL = 200; }; FEC_100GE = { TYPICAL = 300; HIGH = 400; };
            NO_FEC_100GE = { TYPICAL = 500; };
        };
    )");
    // Channels times rate gives the port speed, and the next entry that holds it is taken: 4 x 25
    // needs 100GE and draws 300 mW, 1 x 50.1 is just above 50GE and also takes 100GE, and 3 x 25 =
    // 75 without FEC draws 500 mW. Power goes with the square of the voltage, so half of
    // SIM_VOLTAGE turns 0.8 W into 0.2 W. A row that lacks its rate or FEC choice draws nothing
    // and is not counted as used.
    checkTabs({{"VCCINT", 0.8f}}, {{"LXMAC", 2}}, R"(
        LXMAC.LXMAC_CONFIGURATION[1] FEC_USAGE=Enabled    -> ACTIVITY=Typical POWER=0
        LXMAC.LXMAC_CONFIGURATION[1] NUM_CHANNELS=4       -> POWER=0
        LXMAC.LXMAC_CONFIGURATION[1] PORT_DATA_RATE=25    -> POWER=0.3
        LXMAC.LXMAC_CONFIGURATION[1] NUM_CHANNELS=2       -> POWER=0.2
        LXMAC.LXMAC_CONFIGURATION[1] NUM_CHANNELS=1       -> POWER=0.1
        LXMAC.LXMAC_CONFIGURATION[1] PORT_DATA_RATE=50.1  -> POWER=0.3
        LXMAC.LXMAC_CONFIGURATION[1] ACTIVITY=high        -> POWER=0.4
        LXMAC.LXMAC_CONFIGURATION[1] ACTIVITY=''          -> POWER=0
        LXMAC.LXMAC_CONFIGURATION[1] ACTIVITY=Typical     -> POWER=0.3
        LXMAC.LXMAC_CONFIGURATION[9] FEC_USAGE=Disabled NUM_CHANNELS=3 PORT_DATA_RATE=25 -> POWER=0.5
        LXMAC.POWER[VCCINT]                               -> ACTIVE_POWER=0.8
        LXMAC.UTILIZATION[LXMAC Blocks]                   -> USED=2 AVAIL=2 UTIL=1
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.4     ->
        LXMAC.POWER[VCCINT]                               -> ACTIVE_POWER=0.2
        LXMAC.LXMAC_CONFIGURATION[1] PORT_DATA_RATE=''    -> POWER=0
        LXMAC.LXMAC_CONFIGURATION[9] FEC_USAGE=''         -> POWER=0
        LXMAC.UTILIZATION[LXMAC Blocks]                   -> USED=0 UTIL=0
    )");
}
