/*
 * Checks power as a coefficient per mode, times block count and (VCCINT / 0.88)^2.
 */
#include "models/hardip/qsc.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Qsc, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraQscData", "NORMAL_MODE_POWER = { VALUE = 200; }; SLOW_MODE_POWER = { VALUE = 100; };");
    // An unknown mode counts as -1 per block and the cut at 0 follows the product, so two blocks
    // give -2 and then 0, but -1 blocks give 1.
    checkModel(QELMKelvraQscModel::getGlobal(), R"(
        -> VCCINT=0.88 NUM_QSC=1 MODE=Normal VCCINT_POWER=200
        MODE=Slow NUM_QSC=3 -> VCCINT_POWER=300
        VCCINT=0.968 -> VCCINT_POWER=242
        VCCINT=0 -> VCCINT_POWER=0
        NUM_QSC=-1 -> VCCINT_POWER_CALC=-200 VCCINT_POWER=0
        MODE=normal NUM_QSC=2 -> VCCINT_POWER_CALC=-2 VCCINT_POWER=0
        MODE= NUM_QSC=-1 -> VCCINT_POWER=1
    )");
}
