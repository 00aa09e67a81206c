/*
 * Checks the current of one IMUX in each mode and the power of NUM_IMUX of them.
 */
#include "models/clocking/jxi_imux.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(JxiImux, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraJxiImuxData", R"(
        CURRENT = { LATCH = { SLOPE = 4e4; CONST = 2e6; COUNT = 4; }; OTHER = { SLOPE = 1e4; CONST = 0; COUNT = 1; };
                    NONE = { SLOPE = 1; CONST = 1; COUNT = 0; }; };
        FACTOR = { SIM_VOLTAGE = 0.36; };
    )");
    // LATCH gives (4e4 * 200 + 2e6) / 4 / 1e6 = 2.5, and 2.5 * 0.72 * 0.72 / 0.36 = 3.6. A COUNT
    // of 0 or an empty mode yields zero current.
    checkModel(QELMKelvraJxiImuxModel::getGlobal(), R"(
        -> OP_SIGNAL_RATE=200 VCCINT=0.72 NUM_IMUX=1 MODE=LATCH ONE_IMUX_CURRENT=2.5 IMUX_POWER=3.6
        MODE=OTHER NUM_IMUX=10 VCCINT=0.36 -> ONE_IMUX_CURRENT=2 IMUX_POWER=7.2
        MODE=NONE -> ONE_IMUX_CURRENT=0 IMUX_POWER=0
        MODE= -> MODE= ONE_IMUX_CURRENT=0
        NUM_IMUX=0 -> ONE_IMUX_CURRENT=2.5 IMUX_POWER=0
    )");
}
