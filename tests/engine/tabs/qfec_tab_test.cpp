/*
 * Checks the FEC tab on coefficients written by the test itself, so the expected watts rest on
 * numbers shown here. The lines run in order on one workbook, and an edit holds until a later line
 * changes it.
 */
#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

TEST(QfecTab, RunsAtFullRate) {
    CoefficientFiles files;
    files.write("QELMKelvraQfecData", R"(
        DYNAMIC_CURRENTS = { Turbo_LTE = 0.078; LDPC_Decoder = 0.156; };
        SCALE = { VCCINT_SIM = 1.0; POWER_FACTOR = 2.0; };
    )");
    // Halving the voltage quarters the power: 0.72 * (0.5 / 1.0)^2 = 0.18, while throughput stays
    // 3.6. A mode in the wrong case counts as no mode, with no throughput, power or used block.
    checkTabs({{"VCCINT", 1.0f}}, {{"FEC", 4}}, R"(
        FEC.QFEC_CONFIGURATION[1] MODE=Turbo_LTE      -> MAX_THROUGHPUT=2.67 POWER=0.267
        FEC.QFEC_CONFIGURATION[7] MODE=LDPC_Decoder   -> MAX_THROUGHPUT=3.6 POWER=0.72
        FEC.POWER[VCCINT]                             -> ACTIVE_POWER=0.987
        FEC.UTILIZATION[QFEC Blocks]                  -> USED=2 AVAIL=4 UTIL=0.5
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.5 ->
        FEC.QFEC_CONFIGURATION[7]                     -> MAX_THROUGHPUT=3.6 POWER=0.18
        FEC.QFEC_CONFIGURATION[1] MODE=turbo_lte      -> MAX_THROUGHPUT=0 POWER=0
        FEC.QFEC_CONFIGURATION[7] MODE=''             -> MAX_THROUGHPUT=0 POWER=0
        FEC.UTILIZATION[QFEC Blocks]                  -> USED=0
    )");
}
