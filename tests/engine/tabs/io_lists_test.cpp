// The I/O tab on coefficient files that cannot be read, and on lists of standards with gaps.

#include <libconfig.h++>

#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

namespace {

TEST(IoLists, AreReadWhenTheFilesAreThere) {
    CoefficientFiles files(std::getenv("HUX_DATADIR"));
    files.write("QELMKelvraKpioData", "damaged");

    const BlockBook book({{"VCCAUX", 1.5f}}, {});
    // A pin count makes the calculation turn to the damaged file.
    edit(findCell("IO.IO_SETTINGS[1]", "INPUTS"), 100);
    // Neither attempt may leave a half-read list behind, or the good file below would go
    // unnoticed.
    for (int i = 0; i < 2; ++i) {
        EXPECT_THROW(QELECalculationMgr::getGlobal().incrCalculate(), libconfig::ParseException);
    }

    // A and B share a name, which is offered once, and B wins: 100 inputs at 1.5 V with its
    // VCCAUX_DC of 2.0 give 300 mW, where A would give 150. C has no name and is not offered. D
    // has no input buffer, so its inputs draw nothing, while 100 outputs at 1.2 V and 1.0 give
    // 0.12.
    files.write("QELMKelvraKpioData", R"(
        MIPI_DATA = { MIPI_LP_DATARATE = 10.0; };
        CAP_DATA = { CIO_HP = 1.0; };
        SIM_DATA = { SIM_VOLTAGE = 0.8; };
        OBUF = { LVCMOS12_2 = { VCCO = 1.2; VCCO_PREDRV_DC = 1.0; }; };
        IBUF = { LVCMOS15 = { VCCO = 1.5; VCCAUX_DC = 1.0; }; LVCMOS12 = { VCCO = 1.2; VCCAUX_DC = 2.0; }; };
        IO_LIST = {
            A = { EXT_NAME = "LVCMOS"; IBUF_INT_NAME = "LVCMOS15"; };
            B = { EXT_NAME = "LVCMOS"; IBUF_INT_NAME = "LVCMOS12"; };
            C = { IBUF_INT_NAME = "LVCMOS15"; };
            D = { EXT_NAME = "output only"; OBUF_INT_NAME = "LVCMOS12_2"; };
        };
    )");
    // The only standard here names no buffers at all and must still be offered.
    files.write("QELMKelvraDnioData", R"(
        CAP_DATA = {}; OBUF = {}; IBUF = {}; IO_LIST = { A = { EXT_NAME = "LVTTL"; }; };
    )");
    testing::internal::CaptureStdout();
    checkLines(R"(
        IO.IO_SETTINGS[1] IO_STANDARD=LVCMOS                    -> IO_STANDARD?='LVCMOS,output only' VCCAUX_POWER=0.3
        IO.IO_SETTINGS[1] INPUTS='' OUTPUTS=100                 -> VCCAUX_POWER=0 VCCO_POWER=0 OFFCHIP_VCCO=0
        IO.IO_SETTINGS[1] IO_STANDARD='output only' INPUTS=100  -> VCCAUX_POWER=0 VCCO_POWER=0.12 INPUT_TERM?=''
        IO.IO_SETTINGS[2] IO_TYPE=DN                            -> IO_STANDARD='LVCMOS 1.5V 12mA' IO_STANDARD?=LVTTL
        IO.POWER[VCCO12]                                        -> ACTIVE_POWER=0.12
    )",
               true);
    // None of the lists above has an entry for ODT, and that gap must not be reported.
    EXPECT_EQ(testing::internal::GetCapturedStdout().find("ODT"), std::string::npos);
}

}  // namespace
