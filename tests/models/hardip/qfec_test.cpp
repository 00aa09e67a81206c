/*
 * Checks power that is proportional to the data rate and to a current looked up by the exact mode
 * name.
 */
#include "models/hardip/qfec.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Qfec, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraQfecData", R"(
        DYNAMIC_CURRENTS = { Turbo_LTE = 0.39; LDPC_Decoder = 0.78; };
        SCALE = { VCCINT_SIM = 0.8; POWER_FACTOR = 2; };
    )");
    // The table current is divided by 0.78, so 0.39 becomes 0.5. At 0.88 V that gives 0.5 * 0.8 *
    // 1.1^2 * 1000 = 484.
    checkModel(QELMKelvraQfecModel::getGlobal(), R"(
        -> VCCINT=0.88 DATARATE=1 MODES=Turbo_LTE CURRENT_FROM_SPEC=0.5 POWER=484
        VCCINT=0.8 MODES=LDPC_Decoder DATARATE=3.6 -> CURRENT_FROM_SPEC=1 POWER=2880
        DATARATE=0                                 -> CURRENT_FROM_SPEC=0.5 POWER=0
        MODES=turbo_lte                            -> CURRENT_FROM_SPEC=0 POWER=0
    )");
}
