/*
 * Checks the QSC tab from the choice of mode through row power to the rail total and the block
 * count. Edits add up from line to line, so their order matters.
 */
#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

TEST(QscTab, CountsTheBlocksThatDrawPower) {
    CoefficientFiles files;
    files.write("QELMKelvraQscData", "NORMAL_MODE_POWER = { VALUE = 200; }; SLOW_MODE_POWER = { VALUE = 100; };");
    // A block counts as used only while it draws power, so at 0 V USED is 0 although both modes
    // are still set. Power follows the square of the voltage: 0.3 * (0.968 / 0.88)^2 = 0.363. An
    // available count of -1 shows as 0, and UTIL is then 0 too.
    checkTabs({{"VCCINT", 0.88f}}, {{"QSC", 4}}, R"(
        QSC.QSC_CONFIGURATION[1]                    -> MODE?=Slow,Normal POWER=0
        QSC.QSC_CONFIGURATION[2] MODE=Normal        -> POWER=0.2
        QSC.QSC_CONFIGURATION[5] MODE=Slow          -> POWER=0.1
        QSC.POWER[VCCINT]                           -> VOLTAGE=0.88 ACTIVE_POWER=0.3
        QSC.UTILIZATION[1]                          -> TYPE='QSC Blocks' USED=2 AVAIL=4 UTIL=0.5

        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0 ->
        QSC.UTILIZATION[1]                          -> USED=0 UTIL=0
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.968 ->
        QSC.POWER[VCCINT]                           -> ACTIVE_POWER=0.363
        QSC.QSC_CONFIGURATION[5] MODE=normal        -> POWER=0
        QSC.QSC_CONFIGURATION[5] MODE=''            -> POWER=0
        QSC.UTILIZATION[1]                          -> USED=1

        SUMMARY.RESOURCES[QSC] AVAILABLE_COUNT=-1   ->
        QSC.UTILIZATION[1]                          -> USED=1 AVAIL=0 UTIL=0
    )");
}
