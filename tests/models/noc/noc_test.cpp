/*
 * Checks the network-on-chip model, whose supply power is the sum of a clock part and a path part.
 * The device name selects limits and switch counts, the traffic settings give the bandwidth, and
 * both feed the power of the single elements.
 */
#include "models/noc/noc.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Noc, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraNocData", R"(
        DEVICE_INT_NAMES = { SMALL = "QT1"; };
        CLOCK_BUFFER_MAX = { QT1 = 20; };
        CLOCK_BUFFER_DDR = { QT1 = 10; };
        COMMON_DATA = { NMU_DYNAMIC = 1; NMU_STATIC = 2; NSU_DYNAMIC = 3; NSU_STATIC = 4; NPS_DYNAMIC = 5; NPS_STATIC = 6;
                        NOC_CLK_DYANMIC = 10; };
        DEVICE_DATA = { QT1 = { PS_TO_DDRC = { AVG_SW = 3; }; PL_TO_DDR = { AVG_SW = 9; }; }; };
    )");
    // For SMALL the switches take 3 * (2.2 * 5 + 6) = 51, and the path 51 + 4.2 + 10.6 = 65.8. Ten
    // clock buffers at 1000 MHz add 100. Used buffers are capped at the DDR-only limit until a PL,
    // PS2VXL or QXM path exists; then the total limit applies.
    const auto store = checkModel(QELMKelvraNocModel::getGlobal(), R"(
        -> DEVICE=KLAA2100 INT_DEVICE_NAME=QT22K40 VCC_SOC=0.8 NOC_CLK=950 BANDWITH_READ=100 BANDWITH_WRITE=100
        -> TRANSACTION_READ_SIZE=64 TRANSACTION_WRITE_SIZE=64 RAW_BW=2.2 PWR_SCALE_FACTOR=0.82644628
        -> TOTAL_CLOCK_BUFFERS=64 DDR_ONLY_CLOCK_BUFFERS=24 USED_CLK_BUFFERS=0 NOC_CLK_PWR=0
        -> NUM_SWITCHES=unset NPS_PWR=0 NMU_PWR=4.2 NSU_PWR=10.6

        DEVICE=SMALL VCC_SOC=0.88 NUM_CLOCK_BUFFERS=30 NOC_CLK=1000 INT_DEVICE_NAME=QT22K40
        -> INT_DEVICE_NAME=QT1 TOTAL_CLOCK_BUFFERS=20 DDR_ONLY_CLOCK_BUFFERS=10 USED_CLK_BUFFERS=10 NOC_CLK_PWR=100
        -> NUM_SWITCHES=3 NPS_PWR=51 TOTAL_PATH_PWR=65.8 VCC_SOC_PWR=165.8 DEFAULT_CLOCK_BUFFERS=unset
        DEVICE=SMALL DATA_PATH=PL_TO_DDR -> NUM_SWITCHES=9

        NUM_CLOCK_BUFFERS=30 -> USED_CLK_BUFFERS=24
        NUM_CLOCK_BUFFERS=30 NUM_PL_PATHS=1     -> USED_CLK_BUFFERS=30
        NUM_CLOCK_BUFFERS=30 NUM_PS2VXL_PATHS=1 -> USED_CLK_BUFFERS=30
        NUM_CLOCK_BUFFERS=100 NUM_QXM_PATHS=1   -> USED_CLK_BUFFERS=64

        TRANSACTION_READ_SIZE=0 -> RAW_BW=1.2
        VCC_SOC=0 NUM_CLOCK_BUFFERS=8 -> VCC_SOC_PWR=0
        NUM_SWITCHES=-9 NUM_CLOCK_BUFFERS=8 -> NOC_CLK_PWR=62.809917 VCC_SOC_PWR=0
        NUM_SWITCHES=9 -> DATA_PATH=unset
    )");
    for (auto [switches, buffers] : {std::pair(3, 6), {9, 9}}) {
        // Works on a copy, so that neither the switch count nor the computed buffers carry over to
        // the next round.
        auto own = store;
        own[QELMKelvraNocParams::NUM_SWITCHES] = switches;
        EXPECT_EQ(QELMKelvraNocModel::getGlobal().value(QELMKelvraNocParams::DEFAULT_CLOCK_BUFFERS, own), buffers);
    }
}
