/*
 * Checks block power against a small table written for the test. MODE forms the table key, FEC
 * picks one of its two coefficients, and the result grows with the block count and the square of
 * the voltage.
 */
#include "models/hardip/kxmac.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Kxmac, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraKxmacData", R"(
        MODE_TABLE = {
            KEY_6x100GE = { POWER_W_FEC = 200; POWER_WO_FEC = 100; };
            KEY_1x400G = { POWER_W_FEC = 150; };
        };
    )");
    // The voltage factor is (VCCINT / 0.88)^2, so 0.968 V gives 200 * 1.21 = 242. Only the exact
    // word Disabled selects POWER_WO_FEC. A negative product stays visible in VCCINT_POWER_CALC,
    // while VCCINT_POWER stops at 0.
    checkModel(QELMKelvraKxmacModel::getGlobal(), R"(
        -> VCCINT=0.88 NUM_KXMAC=1 MODE=6x100GE FEC=Enabled MODE_KEYSTR=KEY_6x100GE VCCINT_POWER=200
        FEC=Disabled NUM_KXMAC=3 -> VCCINT_POWER=300
        FEC=disabled             -> VCCINT_POWER=200
        VCCINT=0.968             -> VCCINT_POWER=242
        VCCINT=0                 -> VCCINT_POWER=0
        NUM_KXMAC=-2             -> VCCINT_POWER_CALC=-400 VCCINT_POWER=0
        MODE=1x400G              -> VCCINT_POWER=150
        MODE=1x400G FEC=Disabled -> VCCINT_POWER=0
        MODE=                    -> MODE_KEYSTR=KEY_ VCCINT_POWER=0
    )");
}
