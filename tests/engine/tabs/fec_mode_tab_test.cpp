/*
 * Checks that the KXMAC and ILKN tabs find the right power in a table of modes. Both tables are
 * replaced by small ones in which no two numbers are equal, so a wrong key or a wrong FEC column
 * shows up as a wrong power. The rows then name modes by their text, and the tabs must turn it
 * into a key and a column, add up the rows and scale with the voltage.
 */
#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

TEST(KxmacAndIlknTabs, FindTheModelsMode) {
    CoefficientFiles files;
    // The numbers are milliwatts and the tab shows watts: '6x100GE With RS-FEC' leads to
    // KEY_6x100GE and POWER_W_FEC, 100, thus 0.1. Entries that lack a column exist in one variant
    // only.
    files.write("QELMKelvraKxmacData", R"(
        MODE_TABLE = {
            KEY_6x100GE = { POWER_W_FEC = 100; POWER_WO_FEC = 200; };
            KEY_3x200GE = { POWER_W_FEC = 300; };
            KEY_1x400G = { POWER_W_FEC = 400; };
            KEY_1x200G = { POWER_W_FEC = 500; };
            KEY_1x100G = { POWER_W_FEC = 600; POWER_WO_FEC = 700; };
            KEY_Transcoder_Bypass = { POWER_W_FEC = 800; };
            KEY_Power_gated = { POWER_WO_FEC = 10; };
        };
    )");
    files.write("QELMKelvraIlknData", R"(
        MODE_TABLE = {
            KEY_600G_ILKN = { POWER_W_FEC = 100; POWER_WO_FEC = 200; };
            KEY_300G_ILKN = { POWER_W_FEC = 300; POWER_WO_FEC = 400; };
            KEY_150G_ILKN = { POWER_WO_FEC = 500; };
            KEY_FEC_ONLY_TRANSCODER_BYPASS = { POWER_W_FEC = 600; };
        };
    )");
    // Upper and lower case do not matter, an unknown KXMAC mode counts as the transcoder bypass
    // with 0.8, and a blank one draws nothing and is not counted as used. Utilization may exceed
    // 1: 6 of 3 blocks give 2. The last lines raise the voltage from 0.88 to 0.968, a factor of
    // 1.1, and power grows with its square, 1.21: 0.1 becomes 0.121, and the ILKN sum of 1.6
    // becomes 1.936.
    checkTabs({{"VCCINT", 0.88f}}, {{"KXMAC", 3}, {"ILKN", 2}}, R"(
        KXMAC.KXMAC_CONFIGURATION[1] MODE='6x100GE With RS-FEC'           -> POWER=0.1
        KXMAC.KXMAC_CONFIGURATION[2] MODE='6x100GE Without RS-FEC'        -> POWER=0.2
        KXMAC.KXMAC_CONFIGURATION[3] MODE='3x200GE With RS-FEC'           -> POWER=0.3
        KXMAC.KXMAC_CONFIGURATION[4] MODE='1x400G With RS-FEC'            -> POWER=0.4
        KXMAC.KXMAC_CONFIGURATION[5] MODE='1x200G With RS-FEC'            -> POWER=0.5
        KXMAC.KXMAC_CONFIGURATION[6] MODE='1x100G With RS-FEC'            -> POWER=0.6
        KXMAC.KXMAC_CONFIGURATION[7] MODE='Transcoder_Bypass With RS-FEC' -> POWER=0.8
        KXMAC.POWER[VCCINT]                                               -> ACTIVE_POWER=2.9
        KXMAC.KXMAC_CONFIGURATION[7] MODE='Power_gated Without RS-FEC'    -> POWER=0.01
        KXMAC.KXMAC_CONFIGURATION[7] MODE='1x100g without rs-fec'         -> POWER=0.7
        KXMAC.KXMAC_CONFIGURATION[7] MODE=other                           -> POWER=0.8
        KXMAC.KXMAC_CONFIGURATION[7] MODE=''                              -> POWER=0
        KXMAC.UTILIZATION[KXMAC Blocks]                                   -> USED=6 AVAIL=3 UTIL=2

        ILKN.ILKN_CONFIGURATION[1] MODE='600G With RS-FEC'                -> POWER=0.1
        ILKN.ILKN_CONFIGURATION[2] MODE='600G Without RS-FEC'             -> POWER=0.2
        ILKN.ILKN_CONFIGURATION[3] MODE='300G With RS-FEC'                -> POWER=0.3
        ILKN.ILKN_CONFIGURATION[4] MODE='300g without rs-fec'             -> POWER=0.4
        ILKN.ILKN_CONFIGURATION[5] MODE='150G Without RS-FEC'             -> POWER=0.5
        ILKN.ILKN_CONFIGURATION[5] MODE='RS-FEC only transcoder bypass'   -> POWER=0.6
        ILKN.UTILIZATION[ILKN Blocks]                                     -> USED=5 AVAIL=2 UTIL=2.5

        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.968                   ->
        KXMAC.KXMAC_CONFIGURATION[1]                                      -> POWER=0.121
        ILKN.POWER[VCCINT]                                                -> ACTIVE_POWER=1.936
    )");
}
