/*
 * Checks the network and memory controller tables of the NOC_DDRMC tab: the power of each row, the
 * clock shared by the paths, and how switches and buffers follow the selected device. Expected
 * powers come from direct calls to the network and controller models with the inputs the tab
 * should derive. Later tests select real devices, alter coefficient text to provoke lookups that
 * fail or need another name, and import a compiler report.
 */
#include "models/noc/noc.h"

#include <gmock/gmock.h>

#include "engine/import/xml_import.h"
#include "models/noc/ddrmc.h"
#include "models/static/static.h"
#include "platform/protocol.pb.h"
#include "tests/support/coefficient_files.h"
#include "tests/support/device_book.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using Noc = QELMKelvraNocParams;
using Ddrmc = QELMKelvraDdrmcParams;

// The two helpers below write the same 0.9 into the model's inputs, so the values have to change
// together.
const BlockBook::Supplies supplies{{"VCCSOC", 0.9f}};

std::string powerOfPath(std::string const& inputs) {
    return watts(checkModel(QELMKelvraNocModel::getGlobal(), "VCC_SOC=0.9 " + inputs + " ->")[Noc::VCC_SOC_PWR]) + "\n";
}
std::string powerOfController(std::string const& inputs) {
    const Ddrmc store = checkModel(QELMKelvraDdrmcModel::getGlobal(), "VCC_SOC=0.9 " + inputs + " ->");
    // A configuration the model rejects would make the expected power meaningless, so the helper
    // reports it along with the model's own explanation.
    EXPECT_EQ(store[Ddrmc::DDRMC_CONFIG_STR], "VALID_CONFIG") << store[Ddrmc::CONFIG_STR];
    return watts(store[Ddrmc::VCCSOC_POWER]) + "\n";
}

TEST(NocTab, GivesItsPathsToTheModel) {
    const std::string sizes = " TRANSACTION_READ_SIZE=128 TRANSACTION_WRITE_SIZE=32";
    // The path alone decides the switches, and untouched bandwidths count as 0. A transaction size
    // of 128.5 reaches the model as 128, while a blank size is not passed at all.
    checkTabs(supplies, {},
              "NOC_DDRMC.NOC_TABLE[1] DATA_PATH=QXM_TO_VEXEL -> SWITCHES=8 CLOCK_BUFFERS=9 VCCSOC_POWER=" +
                  powerOfPath("NUM_SWITCHES=8 BANDWITH_READ=0 BANDWITH_WRITE=0") +
                  "NOC_DDRMC.NOC_TABLE[1] READ_BAND_WIDTH=5000 WRITE_BAND_WIDTH=9000 -> VCCSOC_POWER=" +
                  powerOfPath("NUM_SWITCHES=8 BANDWITH_READ=5000 BANDWITH_WRITE=9000") +
                  "NOC_DDRMC.NOC_TABLE[1] READ_TR_SIZE=128.5 WRITE_TR_SIZE=32 -> VCCSOC_POWER=" +
                  powerOfPath("NUM_SWITCHES=8 BANDWITH_READ=5000 BANDWITH_WRITE=9000" + sizes) +
                  "NOC_DDRMC.NOC_TABLE[1] READ_TR_SIZE='' WRITE_TR_SIZE='' WRITE_BAND_WIDTH='' -> VCCSOC_POWER=" +
                  powerOfPath("NUM_SWITCHES=8 BANDWITH_READ=5000 BANDWITH_WRITE=0"));
}

TEST(NocTab, EmptyRowsDrawNothing) {
    // A row draws power once it has a path or a bandwidth above 0. Even an unknown path such as
    // nowhere counts, though it has no switches; clearing the path of row 3 brings it back to 0.
    // All three rows end empty, hence the total of 0.
    checkTabs(supplies, {}, R"(
        NOC_DDRMC.NOC_TABLE[1] WRITE_BAND_WIDTH=''  -> READ_BAND_WIDTH=0 WRITE_BAND_WIDTH=0 SWITCHES=0 VCCSOC_POWER=0
        NOC_DDRMC.NOC_TABLE[2] WRITE_BAND_WIDTH=1   -> VCCSOC_POWER=0.01..0.02
        NOC_DDRMC.NOC_TABLE[2] WRITE_BAND_WIDTH=0   -> VCCSOC_POWER=0
        NOC_DDRMC.NOC_TABLE[3] DATA_PATH=PS_TO_DDRC -> SWITCHES=4 VCCSOC_POWER=0.01..0.02
        NOC_DDRMC.NOC_TABLE[3] DATA_PATH=nowhere    -> SWITCHES=0 CLOCK_BUFFERS=0 VCCSOC_POWER=0.01..0.02
        NOC_DDRMC.NOC_TABLE[3] DATA_PATH=PS_TO_DDRC -> SWITCHES=4 VCCSOC_POWER=0.01..0.02
        NOC_DDRMC.NOC_TABLE[3] DATA_PATH=''         -> SWITCHES=0 CLOCK_BUFFERS=0 VCCSOC_POWER=0
        NOC_DDRMC.POWER[VCCSOC]                     -> ACTIVE_POWER=0
        NOC_DDRMC.DYNAMIC_POWER[1]                  -> TYPE=NoC VALUE=0
    )");
}

// Memory traffic alone leaves a part of the clock off.
TEST(NocTab, TheClockJoinsThePaths) {
    std::string lines = "NOC_DDRMC.FREQUENCY[1] VALUE=1000 ->\n";
    for (int row = 1; row <= 5; ++row) {
        lines += "NOC_DDRMC.NOC_TABLE[" + std::to_string(row) + "] DATA_PATH=PS_TO_DDR ->\n";
    }
    // Adds what the tab should add: five idle memory paths of 4 switches each, one further path if
    // otherSwitches is above 0, and the clock for the given number of buffers. The sum is made in
    // mW and converted once, so rounding of the parts does not pile up.
    const auto total = [](int buffers, int otherSwitches) {
        const auto milliwatts = [](std::string const& inputs, Noc::FloatEnum slot) {
            return checkModel(QELMKelvraNocModel::getGlobal(), "VCC_SOC=0.9 NOC_CLK=1000 " + inputs + " ->")[slot];
        };
        const std::string idle = "BANDWITH_READ=0 BANDWITH_WRITE=0 NUM_SWITCHES=";
        return watts(5 * milliwatts(idle + "4", Noc::VCC_SOC_PWR) +
                     (otherSwitches > 0 ? milliwatts(idle + std::to_string(otherSwitches), Noc::VCC_SOC_PWR) : 0) +
                     milliwatts("NUM_PL_PATHS=1 NUM_CLOCK_BUFFERS=" + std::to_string(buffers), Noc::NOC_CLK_PWR)) +
               "\n";
    };
    lines += "NOC_DDRMC.UTILIZATION[2] -> TYPE='Clock Buffers' AVAIL=64 USED=24 UTILIZATION=0.375\n";
    lines += "NOC_DDRMC.POWER[VCCSOC] -> ACTIVE_POWER=" + total(24, 0);
    // Both spellings go into the same row, one after the other, and have to give the same 38
    // buffers and 7 switches.
    for (std::string const path : {"PS_TO_VXL", "PS_TO_VEXEL"}) {
        lines += "NOC_DDRMC.NOC_TABLE[500] DATA_PATH=" + path + " ->\n";
        lines += "NOC_DDRMC.UTILIZATION[2] -> USED=38\n NOC_DDRMC.POWER[VCCSOC] -> ACTIVE_POWER=" + total(38, 7);
    }
    checkTabs(supplies, {}, lines);
}

// The words of the compiler's report are not the model's.
TEST(NocTab, GivesItsControllersToTheModel) {
    // Holds the inputs in the model's words. ECC and the clock are left out because the checks
    // below vary them.
    const std::string ddr4 =
        "DDR_STANDARD=DDR4 DATA_WIDTH=64 DATA_RATE=3200 READ_BAND_WIDTH=5000 WRITE_BAND_WIDTH=2000";
    const std::string lp4 = "DDR_STANDARD=LP4 DATA_WIDTH=32 NUM_CHANNELS=2 DATA_RATE=4266 READ_BAND_WIDTH=5000";
    // The tab has to translate: ddr4 in any case becomes DDR4, LPDDR4 becomes LP4, Enabled and
    // disabled become YES and NO, and an untouched ECC cell counts as YES. An empty frequency is
    // not passed to the model. After COMMAND_BUS_OPTION=OTHER row 1 draws 0, so the total equals
    // row 8 alone; yet row 1 is still counted, which leaves 1 of 4 controllers in use once row 8
    // has lost its standard.
    checkTabs(supplies, {{"HMC", 4}},
              R"(
        NOC_DDRMC.FREQUENCY[1] VALUE=800 ->
        NOC_DDRMC.DDRMC_CONFIG[1] STANDARD=ddr4 DATA_WIDTH=64 DATA_RATE=3200 ->
        NOC_DDRMC.DDRMC_CONFIG[1] READ_BAND_WIDTH=5000 WRITE_BAND_WIDTH=2000 -> VCCSOC=)" +
                  powerOfController("NOC_NSU_CLK=800 ECC_USAGE=YES " + ddr4) +
                  "NOC_DDRMC.DDRMC_CONFIG[1] ECC=disabled -> VCCSOC=" +
                  powerOfController("NOC_NSU_CLK=800 ECC_USAGE=NO " + ddr4) +
                  "NOC_DDRMC.DDRMC_CONFIG[1] ECC=Enabled -> VCCSOC=" +
                  powerOfController("NOC_NSU_CLK=800 ECC_USAGE=YES " + ddr4) +
                  "NOC_DDRMC.FREQUENCY[1] VALUE='' ->\n NOC_DDRMC.DYNAMIC_POWER[2] -> TYPE=DDRMC VALUE=" +
                  powerOfController("ECC_USAGE=YES " + ddr4) +
                  "NOC_DDRMC.DDRMC_CONFIG[1] COMMAND_BUS_OPTION=OTHER -> VCCSOC=0\n" +
                  "NOC_DDRMC.DDRMC_CONFIG[8] STANDARD=LPDDR4 CHANNELS=2 DATA_WIDTH=32 DATA_RATE=4266 ->\n" +
                  "NOC_DDRMC.DDRMC_CONFIG[8] READ_BAND_WIDTH=5000 -> VCCSOC=" + powerOfController(lp4) +
                  "NOC_DDRMC.POWER[VCCSOC] -> ACTIVE_POWER=" + powerOfController(lp4) + R"(
        NOC_DDRMC.DDRMC_CONFIG[8] STANDARD=''       -> VCCSOC=0
        NOC_DDRMC.UTILIZATION[1]                    -> TYPE='Hard MC' AVAIL=4 USED=1 UTILIZATION=0.25
        SUMMARY.RESOURCES[HMC] AVAILABLE_COUNT=0    ->
        NOC_DDRMC.UTILIZATION[1]                    -> AVAIL='' USED=1 UTILIZATION=''
    )");
}

// The network and the vector array know the device by the first of them.
TEST(NocTab, FindsADeviceWithTwoInternalNames) {
    // The changed data is declared before the book so that it is in place when the device is
    // looked up, and it outlives the book.
    const ChangedCoefficients<QELMKelvraStaticData> data(
        {{"QT12K20 = \"KLAA1200\";", "QT12K20 = \"KLAA1200\"; QT12K21 = \"KLAA1200\";"}});
    const DeviceBook book("klaa1200");
    checkLines(R"(
        POWER_DESIGN.DEVICE[10]                    -> SELECTION=QT12K21
        NOC_DDRMC.NOC_TABLE[1] DATA_PATH=PL_TO_DDR -> SWITCHES=5 CLOCK_BUFFERS=6
        VXL.UTILIZATION[PL]                        -> AVAIL=96
    )",
               true);
}

// The file of the network need not list it by the name in the catalogue.
TEST(NocTab, FindsADeviceByItsInternalName) {
    // Drops the entry that leads from the catalogue name to QT12K20. The figures have to be the
    // same as with the entry in place.
    const ChangedCoefficients<QELMKelvraNocData> data({{"KLAA1200 = \"QT12K20\";", ""}});
    const DeviceBook book("klaa1200");
    checkLines(R"(
        NOC_DDRMC.NOC_TABLE[1] DATA_PATH=PL_TO_DDR -> SWITCHES=5 CLOCK_BUFFERS=6
        NOC_DDRMC.UTILIZATION[2]                   -> AVAIL=40 USED=6
    )",
               true);
}

// One that only the former device offers is no missing coefficient.
TEST(NocTab, TellsWhichPathsAreMissing) {
    // Leads klaa2100 to QT23, a name under which the paths are not found.
    const ChangedCoefficients<QELMKelvraNocData> data({{"KLAA2100 = \"QT22K40\"", "KLAA2100 = \"QT23\""}});
    DeviceBook book("klaa1200");
    checkLines("NOC_DDRMC.NOC_TABLE[1] DATA_PATH=PS_TO_VXL -> SWITCHES=6", false);
    testing::internal::CaptureStdout();
    checkLines("NOC_DDRMC.NOC_TABLE[2] DATA_PATH=PL_TO_HBM -> SWITCHES=0", false);
    const std::string warning = "Warning: no coefficient QELMKelvraNocData DEVICE_DATA ";
    // Only the start is compared, as further coefficients of the same path may be reported after
    // the first.
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::StartsWith(warning + "QT12K20.PL_TO_HBM.AVG_SW\n"));
    // Row 2 is emptied so that its unknown path cannot add warnings to the device changes below.
    checkLines("NOC_DDRMC.NOC_TABLE[2] DATA_PATH='' ->", false);
    const auto select = [&book](std::string const& device) {
        testing::internal::CaptureStdout();
        book.select(device);
        return testing::internal::GetCapturedStdout();
    };
    // Row 1 still holds PS_TO_VXL, which klab3600 does not offer, and the change has to stay
    // silent. For klaa2100 the same path is reported twice, once for its switches and once for its
    // clock buffers.
    EXPECT_EQ(select("klab3600"), "");
    EXPECT_EQ(select("klaa2100"), warning + "QT23.PS_TO_VXL.AVG_SW\n" + warning + "QT23.PS_TO_VXL.AVG_CLK_BUFFERS\n");
}

TEST(NocTab, FollowsTheDeviceAndItsCompiler) {
    DeviceBook book("klaa1200");
    QELECell* path = findCell("NOC_DDRMC.NOC_TABLE[1]", "DATA_PATH");
    std::vector<std::string> choices;
    checkLines(R"(
        NOC_DDRMC.NOC_TABLE[1] DATA_PATH=PL_TO_DDR -> SWITCHES=5 CLOCK_BUFFERS=6
        NOC_DDRMC.UTILIZATION[2]                   -> AVAIL=40 USED=6
    )",
               true);
    // The same vector serves both calls, so the later count of 0 also needs getDDVals to replace
    // the old choices rather than add to them.
    EXPECT_TRUE(path->getDDVals(choices));
    EXPECT_EQ(std::count(choices.begin(), choices.end(), "PS_TO_VXL"), 1);
    book.select("klab3600");
    checkLines(R"(
        NOC_DDRMC.NOC_TABLE[1]   -> SWITCHES=8 CLOCK_BUFFERS=9
        NOC_DDRMC.UTILIZATION[2] -> AVAIL=88 USED=9
    )",
               true);
    EXPECT_TRUE(path->getDDVals(choices));
    EXPECT_EQ(std::count(choices.begin(), choices.end(), "PS_TO_VXL"), 0);

    // HUX_DATADIR has to be set, since a std::string cannot be made from a null pointer.
    EXPECT_TRUE(
        QELEXmlImport().importBlockXmlFile(std::string(std::getenv("HUX_DATADIR")) + "/imports/network_compiler.xml"));
    // The imported rows are checked only after a recalculation. Frequency and switches are
    // compared exactly, powers only within a range.
    book.calculate();
    checkLines(R"(
        NOC_DDRMC.FREQUENCY[1]                         -> VALUE=950
        NOC_DDRMC.NOC_TABLE[PS_TO_DDR]                 -> SWITCHES=6
        NOC_DDRMC.NOC_TABLE[PL_TO_DDR]                 -> SWITCHES=8 VCCSOC_POWER=0.03..0.3
        NOC_DDRMC.DDRMC_CONFIG[1]                      -> VCCSOC=0.1..0.5
        NOC_DDRMC.DDRMC_CONFIG[2]                      -> VCCSOC=0.1..0.5
        SUMMARY.ONCHIP_HEADER[Network On Chip]         -> POWER_W=0.3..1.5
    )",
               true);
    QelBookBundleNodeData message;
    EXPECT_TRUE(
        QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(QELEEnums::TabType::NOC_DDRMC)->populate(&message));
    // The button is found by position, so the import button has to stay the first one of the tab.
    EXPECT_EQ(message.buttons(0).description(), "Import Corvane NoC Compiler power information file");
}

}  // namespace
