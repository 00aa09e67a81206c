/*
 * Runs the PCIE and PCIE5 tabs on small coefficient files that the test writes itself, so each
 * expected wattage can be worked out from the numbers in it. The files are written first, because
 * the power in the tabs comes from them. One script of edits then covers both tabs, and each line
 * builds on the edits above it.
 */
#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

TEST(PcieTabs, SpeedAndLanesMakeThePower) {
    CoefficientFiles files;
    files.write("QELMKelvraPciebData", R"(
        DYNAMIC_CURRENTS = { GEN2x1 = { AVG_CURRENT_A = 0.1; }; GEN3x8 = { AVG_CURRENT_A = 0.2; }; };
        SCALE = { VCCINT_SIM = 1.0; POWER_FACTOR = 2.0; };
    )");
    files.write("QELMKelvraPcieb5Data", R"(
        DYNAMIC_CURRENTS = { GEN5x16 = { AVG_CURRENT_A = 0.3; }; };
        SCALE = { VCCINT_SIM = 1.0; POWER_FACTOR = 2.0; };
    )");
    // At 1.0 V the power equals the current, so GEN3x8 gives 0.2. Its throughput is 8 * 8 = 64,
    // while 32 lanes give 0. GEN3x16 has a throughput but no coefficient, hence no power.
    // POWER_FACTOR is an exponent: at 0.5 V, 0.3 * (0.5 / 1.0)^2 = 0.075.
    checkTabs({{"VCCINT", 1.0f}}, {{"PCIEB", 4}, {"PCIE5", 1}}, R"(
        PCIE.PCIE_CONFIGURATION[1] MODE=GEN3             -> MAX_THROUGHPUT=0 POWER=0
        PCIE.PCIE_CONFIGURATION[1] NUM_CHANNELS=8        -> MAX_THROUGHPUT=64 POWER=0.2
        PCIE.PCIE_CONFIGURATION[3] MODE=gen2             ->
        PCIE.PCIE_CONFIGURATION[3] NUM_CHANNELS=1        -> MAX_THROUGHPUT=5 POWER=0.1
        PCIE.POWER[VCCINT]                               -> ACTIVE_POWER=0.3
        PCIE.UTILIZATION[PCIe Blocks]                    -> USED=2 AVAIL=4 UTIL=0.5
        PCIE.PCIE_CONFIGURATION[1] NUM_CHANNELS=32       -> MAX_THROUGHPUT=0 POWER=0
        PCIE.PCIE_CONFIGURATION[1] NUM_CHANNELS=16       -> MAX_THROUGHPUT=128 POWER=0
        PCIE.PCIE_CONFIGURATION[1] MODE=ESM25G           -> MAX_THROUGHPUT=400
        PCIE.PCIE_CONFIGURATION[1] MODE=''               -> MAX_THROUGHPUT=0

        PCIE5.PCIE5_CONFIGURATION[1] MODE=GEN_5          -> MODE?=GEN_1,GEN_2,GEN_3,GEN_4,GEN_5 POWER=0
        PCIE5.PCIE5_CONFIGURATION[1] NUM_CHANNELS=16     -> POWER=0.3
        PCIE5.UTILIZATION[PCIE5 Blocks]                  -> USED=1 AVAIL=1 UTIL=1
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.5    ->
        PCIE5.POWER[VCCINT]                              -> ACTIVE_POWER=0.075
        PCIE.POWER[VCCINT]                               -> ACTIVE_POWER=0.025
        PCIE5.PCIE5_CONFIGURATION[1] MODE=gen_5          -> POWER=0
    )");
}
