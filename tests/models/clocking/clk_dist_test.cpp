/*
 * Checks the clock network model, which turns counts of clock resources into currents and sums
 * these into a power for each of two supplies. Each row of the table starts again from the
 * defaults, sets what stands before the arrow and compares what stands after it.
 */
#include "models/clocking/clk_dist.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(ClkDist, NetworkPower) {
    CoefficientFiles files;
    files.write("QELMKelvraClkDistData", R"(
        CURRENT = {
            HR      = { GATED = 0.1; UNGATED = 0.5; };
            VR      = { GATED = 0; UNGATED = 1; };
            VR_MDLX = { GATED = 0; UNGATED = 2; };
            VD      = { GATED = 0; UNGATED = 3; };
            VD_MDLX = { GATED = 0; UNGATED = 4; };
            VD_L1   = { GATED = 0; UNGATED = 5; };
            VD_L2   = { GATED = 0; UNGATED = 6; };
            HD      = { GATED = 0; UNGATED = 7; };
            HD_HSR  = { GATED = 0; UNGATED = 8; };
            HD_LOC  = { GATED = 0; UNGATED = 9; };
            LEAF    = { GATED = 0.1; UNGATED = 0.5; };
            NO_BUFFER = { GATED = 1; UNGATED = 2; };
            BIG       = { GATED = 10; UNGATED = 20; };
        };
        SIM_VOLTAGE = { VCCINT = 0.72; VCCRAM = 0.72; };
    )");
    // A current is count * (GATING_PROB * GATED + (1 - GATING_PROB) * UNGATED) * CLOCK_FREQ / 1000
    // * supply / SIM_VOLTAGE. For 10 HR at 0.25 that is 10 * (0.025 + 0.375) * 0.2 = 0.8.
    // HD_LOC_COUNT follows HD_COUNT unless set, LEAF_n currents are divided by n, and HD_LOC and
    // LEAF load VCCINT while the others load VCCRAM.
    checkModel(QELMKelvraClkDistModel::getGlobal(), R"(
        -> CLOCK_FREQ=200 GATING_PROB=0 VCCINT=0.72 VCCRAM=0.72 BUF_TYPE=NO_BUFFER HR_COUNT=0 HD_LOC_COUNT=0
        -> HR_CUR=0 CLK_NETWORK_VCCINT_PWR=0 CLK_NETWORK_VCCRAM_PWR=0 BUFFER_CUR=0.4 CLK_BUF_VCCRAM_PWR=0.288
        BUF_TYPE=BIG GATING_PROB=0.5 -> BUFFER_CUR=3

        HR_COUNT=10 GATING_PROB=0.25 -> HR_CUR=0.8 CLK_NETWORK_VCCRAM_PWR=0.576 CLK_NETWORK_VCCINT_PWR=0
        HR_COUNT=10 GATING_PROB=1    -> HR_CUR=0.2
        HR_COUNT=10 VCCRAM=0.792     -> HR_CUR=1.1 CLK_NETWORK_VCCRAM_PWR=0.8712

        HD_COUNT=4 -> HD_LOC_COUNT=4 HD_CUR=5.6 HD_LOC_CUR=7.2 CLK_NETWORK_VCCINT_PWR=5.184 CLK_NETWORK_VCCRAM_PWR=4.032
        LEAF_1_COUNT=10 LEAF_2_COUNT=10 LEAF_4_COUNT=10 LEAF_8_COUNT=10 GATING_PROB=0.25
        -> LEAF_1_CUR=0.8 LEAF_2_CUR=0.4 LEAF_4_CUR=0.2 LEAF_8_CUR=0.1 CLK_NETWORK_VCCINT_PWR=1.08
        VR_COUNT=5 VR_MDLX_COUNT=5 VD_COUNT=5 VD_MDLX_COUNT=5 VD_L1_COUNT=5 VD_L2_COUNT=5 HD_HSR_COUNT=5
        -> VR_CUR=1 VR_MDLX_CUR=2 VD_CUR=3 VD_MDLX_CUR=4 VD_L1_CUR=5 VD_L2_CUR=6 HD_HSR_CUR=8 CLK_NETWORK_VCCRAM_PWR=20.88
    )");
}
