/*
 * Checks two PCIe models whose power follows from a current looked up by link speed and width,
 * then scaled from the simulated voltage to the actual one.
 */
#include "models/hardip/pcie.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Pcie, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraPciebData", R"(
        DYNAMIC_CURRENTS = { GEN1x1 = { AVG_CURRENT_A = 0.5; }; GEN3x8 = { AVG_CURRENT_A = 2; }; };
        SCALE = { VCCINT_SIM = 0.8; POWER_FACTOR = 2; };
    )");
    // Power in mW is 1000 * current * VCCINT_SIM * (VCCINT / VCCINT_SIM)^POWER_FACTOR: 1000 * 0.5
    // * 0.8 * 0.9^2 = 324, up to float rounding.
    checkModel(QELMKelvraPciebModel::getGlobal(), R"(
        -> VCCINT=0.72 LINK_SPEED=GEN1 LINK_WIDTH=x1 DATA_TAG=GEN1x1 CURRENT=0.5 POWER=324.00003
        LINK_SPEED=GEN3 LINK_WIDTH=x8 VCCINT=0.8 -> POWER=1600
        LINK_SPEED=GEN4 LINK_WIDTH=x16           -> DATA_TAG=GEN4x16 CURRENT=unset POWER=0
    )");

    files.write("QELMKelvraPcieb5Data", R"(
        DYNAMIC_CURRENTS = { GEN5x16 = { AVG_CURRENT_A = 3; }; };
        SCALE = { VCCINT_SIM = 0.8; };
    )");
    // Without a POWER_FACTOR the power is 0, although the current is found.
    checkModel(QELMKelvraPcieb5Model::getGlobal(), R"(
        LINK_SPEED=GEN5 LINK_WIDTH=x16 VCCINT=0.8 -> CURRENT=3 POWER=0
    )");
    files.write("QELMKelvraPcieb5Data", R"(
        DYNAMIC_CURRENTS = { GEN5x16 = { AVG_CURRENT_A = 3; }; };
        SCALE = { VCCINT_SIM = 0.8; POWER_FACTOR = 0; };
    )");
    // The global table was loaded by the check above, so it must be reset before the rewritten
    // file counts. A factor of 0 then removes the voltage: 3 * 0.8 * 1000 = 2400.
    QELMKelvraPcieb5Data::getMutableGlobal().reset();
    checkModel(QELMKelvraPcieb5Model::getGlobal(), R"(
        LINK_SPEED=GEN5 LINK_WIDTH=x16 VCCINT=0.72 -> POWER=2400
    )");
}
