/*
 * Checks power looked up by a tag that is joined from mode, channel width and link speed, then
 * scaled by voltage.
 */
#include "models/io/kpipe.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Kpipe, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraKpipeData",
                "POWER_DATA = { PCIE_A0_CH8_GEN4 = 100; PCIE_A0_CH16_GEN4 = 200; }; FACTORS = { VCCINT_SIM = 0.39; };");
    // The voltage ratio is raised to 2.3: 100 * (0.78 / 0.39)^2.3 = 492.46. A tag that the table
    // lacks sets INVALID_CONFIG, and a negative voltage gives 0.
    checkModel(QELMKelvraKpipeModel::getGlobal(), R"(
        -> VCCINT=0.78 LINK_WIDTH=8 LINK_SPEED=GEN4 KPIPE_MODE=PCIE_A0
        -> POWER_DATA_TAG=PCIE_A0_CH8_GEN4 INVALID_CONFIG=NO VCCINT_POWER=492.457765
        LINK_WIDTH=16 VCCINT=0.39 -> POWER_DATA_TAG=PCIE_A0_CH16_GEN4 VCCINT_POWER=200
        VCCINT=-1 -> VCCINT_POWER=0
        LINK_WIDTH=-1 -> POWER_DATA_TAG=PCIE_A0_CH-1_GEN4 INVALID_CONFIG=YES VCCINT_POWER=0
        LINK_SPEED= -> POWER_DATA_TAG=PCIE_A0_CH8_ INVALID_CONFIG=YES
    )");
}
