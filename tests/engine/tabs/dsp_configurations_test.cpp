// The DSP tab on a list of configurations that cannot be read, and on one with gaps.

#include <libconfig.h++>

#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

namespace {

TEST(DspConfigurations, AreReadWhenTheFileIsThere) {
    CoefficientFiles files(std::getenv("HUX_DATADIR"));
    files.write("QELMKelvraDspConfigData", "damaged");

    const BlockBook book({{"VCCINT", 0.8f}}, {});
    // The row needs slices, so that the next calculation has a reason to read the list of
    // configurations.
    edit(findCell("DSP.DSP_CONFIGURATION[1]", "DSQ2_SLICES"), 1);
    // The second pass must throw as well: a failed read may not count as done. Only then can the
    // file written below be read within the same process.
    for (int i = 0; i < 2; ++i) {
        EXPECT_THROW(QELECalculationMgr::getGlobal().incrCalculate(), libconfig::ParseException);
    }

    // FREE leaves both registers to the user, FIXED sets them, NO_MODE lacks its MODE, and FLOAT
    // names little more than its mode.
    files.write("QELMKelvraDspConfigData", R"(
        DSP_CONFIG_MAP = { FREE = "27x24 + 58"; FIXED = "fixed"; NO_MODE = "no mode"; FLOAT = "float"; };
        DSP_CONFIG_DATA = {
            FREE    = { MODE = "INT24"; MULT = "YES"; PREADD = "YES"; };
            FIXED   = { MODE = "INT24"; MULT = "YES"; PREADD = "YES"; MULTIPLIER = "NO"; INPUT_PIPELINE = "YES"; };
            NO_MODE = { MULT = "YES"; MULTIPLIER = "X"; INPUT_PIPELINE = "X"; };
            FLOAT   = { MODE = "FP32"; MULT = "YES"; };
        };
    )");
    // Capturing starts before the repaired file is first read, since the warning is expected from
    // then on.
    testing::internal::CaptureStdout();
    std::string lines = "CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=400 ->\n";
    for (char row : {'1', '2', '3', '4', '5'}) {
        lines += std::string("DSP.DSP_CONFIGURATION[") + row + "] DSQ2_SLICES=100 CLOCK='400 MHz (a)' ->\n";
    }
    checkLines(lines + R"(
        DSP.DSP_CONFIGURATION[1] MREG_USED=No ADREG_USED=Yes   -> MREG_USED?=Yes,No ADREG_USED?=Yes,No
        DSP.DSP_CONFIGURATION[2] CONFIGURATION=fixed           -> MREG_USED=Yes MREG_USED?=NO ADREG_USED=No
        DSP.DSP_CONFIGURATION[4] CONFIGURATION='no mode'       -> MODE='' PREADD_USED='' VCCINT_POWER=0
        DSP.DSP_CONFIGURATION[5] CONFIGURATION=float           -> VCCINT_POWER=0.01..1
    )",
               true);
    const auto powerOf = [](std::string const& row) {
        return valueOf<float>(findCell("DSP.DSP_CONFIGURATION[" + row + "]", "VCCINT_POWER"));
    };
    // Row 2 still shows MREG_USED=Yes and ADREG_USED=No, but FIXED says NO and YES. That is what
    // row 1 has chosen by hand, so the two must draw the same.
    EXPECT_EQ(powerOf("2"), powerOf("1")) << "registers of the configuration, not those chosen before";
    EXPECT_NE(powerOf("3"), powerOf("1")) << "registers that the user chooses";

    const std::string output = testing::internal::GetCapturedStdout();
    const std::string warning = "Warning: no coefficient QELMKelvraDspConfigData DSP_CONFIG_DATA NO_MODE.MODE\n";
    EXPECT_NE(output.find(warning), output.npos) << output;
    // The first and the last match are at the same place, so the warning was printed once, however
    // often the row was calculated.
    EXPECT_EQ(output.find(warning), output.rfind(warning));
}

}  // namespace
