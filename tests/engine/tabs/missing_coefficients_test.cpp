/*
 * Checks that a workbook row names the coefficient it needs when the data file lacks it, and keeps
 * silent while it needs none. The test first renames one key per case in copies of the sample
 * files, then edits a new book for each case in two steps and compares the warnings printed on the
 * console. All files are changed before the first book is made, so each case also meets the gaps
 * of the others and must report just its own.
 */
#include <boost/algorithm/string/replace.hpp>

#include "models/framework/data.h"
#include "tests/support/coefficient_files.h"
#include "tests/support/tab_cases.h"

namespace {

// What the console says of a coefficient while the workbook is edited.
std::string warningsOf(std::string const& edits) {
    // Only one capture of stdout may be open at a time, so it is read back before the function
    // returns. Other console output is dropped.
    testing::internal::CaptureStdout();
    checkLines(edits + " ->", true);
    std::istringstream output(testing::internal::GetCapturedStdout());
    std::string warnings;
    for (std::string line; std::getline(output, line);) {
        if (line.starts_with("Warning: ")) warnings += line + "\n";
    }
    return warnings;
}

// A row that needs a coefficient which its file lacks draws less than it should, and the console tells which. A row
// that is not filled yet, or with what the tab does not offer, needs none.
TEST(HardBlocks, TellWhichCoefficientIsMissing) {
    const struct {
        // Names both the coefficient file and the class in the warning, as in QELMKelvra + Pcieb +
        // Data.
        std::string block;
        std::string removed;  // as it stands in the sample data
        std::string row;
        // Entered first, in the same book as needsIt, which then completes or corrects the row.
        // With GEN3 and 3 channels nothing is looked up; changing to 8 channels asks for GEN3x8.
        std::string needsNone;
        std::string needsIt;
        std::string missing;
    } cases[] = {
        {"Pcieb", "GEN3x8 ", "PCIE.PCIE_CONFIGURATION[1]", "MODE=GEN3 NUM_CHANNELS=3", "NUM_CHANNELS=8",
         "DYNAMIC_CURRENTS GEN3x8.AVG_CURRENT_A"},
        {"Pcieb5", "GEN5x16 ", "PCIE5.PCIE5_CONFIGURATION[1]", "NUM_CHANNELS=16 MODE=other", "MODE=GEN_5",
         "DYNAMIC_CURRENTS GEN5x16.AVG_CURRENT_A"},
        {"Lxmac", "NO_FEC_100GE ", "LXMAC.LXMAC_CONFIGURATION[1]",
         "FEC_USAGE=Disabled NUM_CHANNELS=4 ACTIVITY=other PORT_DATA_RATE=25", "ACTIVITY=Typical",
         "CONFIG_PWR_DATA NO_FEC_100GE.TYPICAL"},
        {"Qfec", "LDPC_Decoder ", "FEC.QFEC_CONFIGURATION[1]", "MODE=other", "MODE=LDPC_Decoder",
         "DYNAMIC_CURRENTS LDPC_Decoder"},
        {"Qxm", "GEN4_x8_A1 ", "QXM.QXM_CONFIGURATION[1]", "MODE=QXM_CCIX LINK_SPEED=GEN4 LINK_WIDTH=3", "LINK_WIDTH=8",
         "CONFIG_POWER_DATA GEN4_x8_A1.ARTERIS"},
        {"Qxm", "GEN2_x8_A1 ", "QXM.QXM_CONFIGURATION[2]", "LINK_SPEED=GEN2 LINK_WIDTH=8", "MODE=QXM_CCIX",
         "CONFIG_POWER_DATA GEN2_x8_A1.ARTERIS"},
        {"Ddrmc", "HIGHEST_DATA_RATE_DDR4_1CH_X72_ECC_ENABLED ", "NOC_DDRMC.DDRMC_CONFIG[1]", "DATA_WIDTH=64",
         "STANDARD=DDR4", "DDRMC_DATA HIGHEST_DATA_RATE_DDR4_1CH_X72_ECC_ENABLED.DATARATE"},
        {"Ddrmc", "SIM_VOLTAGE ", "NOC_DDRMC.DDRMC_CONFIG[1]", "DATA_WIDTH=32", "STANDARD=DDR4",
         "SIM_CONDITIONS SIM_VOLTAGE"},
        {"Vxl", "QT22K40 = { SHIM_B", "VXL.VXL_ENGINE[1]", "MEMORY_BANKS=8", "CORES=1", "SHIM_DATA QT22K40.SHIM_B"},
        {"Qxm5", "QXM5_L2_CLOCK_MHZ ", "QXM5.QXM5_CONFIGURATION[1]", "MODE=CCIX LINK_SPEED=GEN5", "LINK_WIDTH=8",
         "QXM5_DATA QXM5_L2_CLOCK_MHZ"},
        {"Kxmac", "KEY_1x400G ", "KXMAC.KXMAC_CONFIGURATION[1]", "", "MODE='1x400G With RS-FEC'",
         "MODE_TABLE KEY_1x400G.POWER_W_FEC"},
        {"Ilkn", "KEY_150G_ILKN ", "ILKN.ILKN_CONFIGURATION[1]", "", "MODE='150G Without RS-FEC'",
         "MODE_TABLE KEY_150G_ILKN.POWER_WO_FEC"},
        {"Qsc", "VALUE = 115", "QSC.QSC_CONFIGURATION[1]", "MODE=other", "MODE=Slow", "SLOW_MODE_POWER VALUE"},
        {"Tqa", "DRVBIAS_VCCAUX ", "TQA.TQA_CONFIGURATION[1]", "TQA_CHANNELS=0", "TQA_CHANNELS=4",
         "CHTX_FIXED_POWER_DATA DRVBIAS_VCCAUX"},
    };

    CoefficientFiles files(std::getenv("HUX_DATADIR"));
    for (auto const& each : cases) {
        const std::string path = "powercfg/kelvra/QELMKelvra" + each.block + "Data.cfg";
        // Qxm and Ddrmc come twice, so their second pass has to read the copy written by the
        // first, or the earlier removal would be lost.
        std::string text = readFile(QELMData::getHUXDataDir(path) + "/" + path);
        // Without this stop a key that no longer stands in the sample data would leave the file
        // unchanged. The blank in front keeps the search from hitting the tail of a longer key.
        ASSERT_NE(text.find(" " + each.removed), text.npos) << each.removed;
        // Renaming the key instead of cutting out its entry keeps the braces and semicolons of the
        // file in balance.
        boost::replace_first(text, " " + each.removed, " REMOVED_" + each.removed);
        writeFile(files.root() / path, text);
    }
    for (auto const& each : cases) {
        SCOPED_TRACE(each.missing);
        const BlockBook book({{"VCCINT", 0.8f}, {"VCCAUX", 1.5f}, {"VCCSOC", 0.8f}}, {});
        EXPECT_EQ(warningsOf(each.row + " " + each.needsNone), "");
        // The whole text is compared, so a second warning, or the same one told twice, fails as
        // well.
        EXPECT_EQ(warningsOf(each.row + " " + each.needsIt),
                  "Warning: no coefficient QELMKelvra" + each.block + "Data " + each.missing + "\n");
    }
}

}  // namespace
