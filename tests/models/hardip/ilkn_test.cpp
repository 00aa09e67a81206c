/*
 * Checks that the power is picked from a table by mode and error correction and multiplied by the
 * number of blocks.
 */
#include "models/hardip/ilkn.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Ilkn, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraIlknData", R"(
        MODE_TABLE = {
            KEY_600G_ILKN = { POWER_W_FEC = 200; POWER_WO_FEC = 100; };
            KEY_150G_ILKN = { POWER_WO_FEC = 50; };
        };
    )");
    // The mode is looked up with KEY_ before it, since a libconfig name can't start with a digit.
    // ENABLED and Enabled both select POWER_W_FEC.
    checkModel(QELMKelvraIlknModel::getGlobal(), R"(
        -> VCCINT=0.88 NUM_ILKN=1 MODE=600G_ILKN FEC=ENABLED VCCINT_POWER=200
        FEC=Enabled NUM_ILKN=2      -> VCCINT_POWER=400
        FEC=Disabled MODE=150G_ILKN -> VCCINT_POWER=50
    )");
}
