/*
 * Compares the cells of the PS tab with what the power models give for the same inputs, so few
 * wattages have to be written down here. A test runs the PSS or SMX model on a line of inputs,
 * types the matching entries into the tab and expects the model's results in its cells. These
 * comparisons use a workbook with the fixed voltages in supplies. Other tests run on whole devices
 * and cover saved projects and the messages about limits. Entries build on each other, so the
 * order of the lines in a script matters.
 */
#include "models/ps/pss.h"

#include "engine/tabs/ps_tab.h"
#include "models/ps/smx.h"
#include "tests/support/device_book.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using P = QELMKelvraPssParams;
using Smx = QELMKelvraSmxParams;

// Three of the voltages lie beside the usual I/O levels and must be taken for them: 1.85 V counts
// as 1.8 V, 2.6 V as LVCMOS25 and 3.2 V as LVCMOS33. The model inputs below repeat the voltages of
// VCCPSLP, VCCPSFP and VCCSMX, so change both places together.
const BlockBook::Supplies supplies{{"VCCPSLP", 0.8f},   {"VCCPSFP", 0.7f},   {"VCCOPMIO2", 1.85f},
                                   {"VCCAUX", 1.5f},    {"VCCSMX", 0.8f},    {"VCCAUXSMX", 1.5f},
                                   {"VCCOPMIO0", 2.6f}, {"VCCOPMIO1", 3.2f}, {"VCCOFIO", 1.8f}};

// Runs the PSS model alone. Nothing stands after the arrow, so no result is checked here; the
// callers pick the slots they need from the returned parameters.
P pss(std::string const& inputs) {
    return checkModel(QELMKelvraPssModel::getGlobal(), "VCCPSLP=0.8 VCCPSFP=0.7 " + inputs + " ->");
}

TEST(PsTab, GivesTheDomainsToTheModel) {
    // TCM and OCM have the clock and load of the R-5, and L2 those of the A-72, because the tab
    // takes them from there. LP_INTERCONNECT_CLK_FREQ is 333 although 333.7 is entered: this clock
    // reaches the model as a whole number, while 800.5 and 700.5 keep their fraction.
    const P store = pss(
        "RPU_CORES=1 TCM_MEMORY_CORES=2 OCM_MEMORY_CORES=3 DUAL_R5_CLK_FREQ=600 TCM_MEMORY_CLK_FREQ=600 "
        "OCM_MEMORY_CLK_FREQ=600 DUAL_R5_LOAD=0.3 TCM_MEMORY_LOAD=0.3 OCM_MEMORY_LOAD=0.3 "
        "LP_INTERCONNECT_CLK_FREQ=333 LP_INTERCONNECT_LOAD=0.4 LPD_PLL_CLK_FREQ=3200 "
        "CPU_CORES=1 APU_CLK_FREQ=1200 CPU_CLK_FREQ=1200 L2_MEMORY_CLK_FREQ=1200 APU_LOAD=0.5 CPU_LOAD=0.5 "
        "L2_MEMORY_LOAD=0.5 FP_INTERCONNECT_CLK_FREQ=800.5 FP_INTERCONNECT_LOAD=0.6 CCI_CLK_FREQ=700.5 CCI_LOAD=0.7 "
        "FPD_PLL_CLK_FREQ=3400");
    // Adds up the given slots and ends the line, so it has to follow a column name directly: after
    // VCCPSLP it supplies the equals sign, the watts and the line break.
    const auto expected = [&store](auto... slots) { return "=" + watts((0.0f + ... + store[slots])) + "\n"; };
    // The R-5 and A-72 clocks change late, from 500 to 600 and from 1300 to 1200, so the rows that
    // depend on them must be computed again to match. The TCM row takes no clock of its own, and
    // the 100 typed there comes back empty.
    checkTabs(supplies, {},
              R"(PS.LOW_POWER_DOMAIN[R-5] ACTIVE_BLOCKS=1 CLOCK=500 LOAD=0.3   ->
                 PS.LOW_POWER_DOMAIN[TCM] ACTIVE_BLOCKS=2                       ->
                 PS.LOW_POWER_DOMAIN[OCM] ACTIVE_BLOCKS=3                       ->
                 PS.LOW_POWER_DOMAIN[InterConnect] CLOCK=333.7 LOAD=0.4         ->
                 PS.LOW_POWER_DOMAIN[TCM] CLOCK=100                             -> CLOCK=''
                 PS.LOW_POWER_DOMAIN[R-5] CLOCK=600                             ->
                 PS.FULL_POWER_DOMAIN[A-72] ACTIVE_BLOCKS=1 CLOCK=1300 LOAD=0.5 ->
                 PS.FULL_POWER_DOMAIN[InterConnect] CLOCK=800.5 LOAD=0.6        ->
                 PS.FULL_POWER_DOMAIN[CCI] CLOCK=700.5 LOAD=0.7                 ->
                 PS.FULL_POWER_DOMAIN[A-72] CLOCK=1200                          ->
                 PS.LOW_POWER_DOMAIN[R-5]           -> VCCPSLP)" +
                  expected(P::DUAL_RP_DYNAMIC_POWER) + "PS.LOW_POWER_DOMAIN[TCM]           -> VCCPSLP" +
                  expected(P::TCM_MEMORY_DYNAMIC_POWER) + "PS.LOW_POWER_DOMAIN[OCM]           -> VCCPSLP" +
                  expected(P::OCM_MEMORY_DYNAMIC_POWER) + "PS.LOW_POWER_DOMAIN[InterConnect]  -> VCCPSLP" +
                  expected(P::LP_INTERCONNECT_DYNAMIC_POWER) + "PS.FULL_POWER_DOMAIN[A-72]         -> VCCPSFP" +
                  expected(P::APU_CPU_POWER) + "PS.FULL_POWER_DOMAIN[2]            -> VCCPSFP" +
                  expected(P::L2_MEMORY_POWER) + "PS.FULL_POWER_DOMAIN[InterConnect] -> VCCPSFP" +
                  expected(P::FP_INTERCONNECT_POWER) + "PS.FULL_POWER_DOMAIN[CCI]          -> VCCPSFP" +
                  expected(P::CCI_POWER) + "PS.LPD_ON_CHIP_POWER[TCM&OCM]      -> LPD_VALUE" +
                  expected(P::TCM_MEMORY_DYNAMIC_POWER, P::OCM_MEMORY_DYNAMIC_POWER) +
                  "PS.LPD_ON_CHIP_POWER[PLLs]         -> LPD_VALUE" + expected(P::LPD_PLL_POWER) +
                  "PS.LPD_ON_CHIP_POWER[Total]        -> LPD_VALUE" +
                  expected(P::DUAL_RP_DYNAMIC_POWER, P::TCM_MEMORY_DYNAMIC_POWER, P::OCM_MEMORY_DYNAMIC_POWER,
                           P::LP_INTERCONNECT_DYNAMIC_POWER, P::LPD_PLL_POWER) +
                  "PS.FPD_ON_CHIP_POWER[InterConnect] -> VALUE" + expected(P::FP_INTERCONNECT_POWER, P::CCI_POWER) +
                  "PS.FPD_ON_CHIP_POWER[Total]        -> VALUE" + expected(P::FPD_TOTAL_DYNAMIC_POWER) +
                  "PS.POWER[VCCPSFP]                  -> ACTIVE_POWER" +
                  expected(P::APU_CPU_POWER, P::L2_MEMORY_POWER, P::FP_INTERCONNECT_POWER, P::CCI_POWER,
                           P::FPD_PLL_DYNAMIC_VCCINT_POWER) +
                  "PS.SUMMARY[1]                      -> VALUE" +
                  expected(P::DUAL_RP_DYNAMIC_POWER, P::TCM_MEMORY_DYNAMIC_POWER, P::OCM_MEMORY_DYNAMIC_POWER,
                           P::LP_INTERCONNECT_DYNAMIC_POWER, P::LPD_PLL_POWER) +
                  "PS.SUMMARY[2]                      -> VALUE" + expected(P::FPD_TOTAL_DYNAMIC_POWER));
}

TEST(PsTab, WhatIsOffDrawsNothing) {
    // A count of 0 switches a row off, but an unreadable one such as x does not. Power Off takes
    // the whole FPD to 0, and emptying the state switches it on again. The PLLs of the LPD draw
    // only once the R-5 has both a clock and an active block: 100 MHz alone leaves them at 0.
    checkTabs(supplies, {}, R"(
        PS.FULL_POWER_DOMAIN[A-72] ACTIVE_BLOCKS=1 CLOCK=1000 LOAD=0.5 -> VCCPSFP=0.1..1
        PS.FULL_POWER_DOMAIN[CCI] CLOCK=1000                           -> VCCPSFP=0.01..0.1
        PS.FULL_POWER_DOMAIN[2]                                        -> VCCPSFP=0.01..0.1
        PS.FULL_POWER_DOMAIN[2] ACTIVE_BLOCKS=0                        -> VCCPSFP=0
        PS.FULL_POWER_DOMAIN[2] ACTIVE_BLOCKS=x                        -> VCCPSFP=0.01..0.1
        PS.FULL_POWER_DOMAIN[A-72] ACTIVE_BLOCKS=x                     -> VCCPSFP=0.01..0.1
        PS.PS_STATE[2] VALUE='Power Off'                               -> VALUE?='Power On,Power Off'
        PS.FULL_POWER_DOMAIN[CCI]                                      -> VCCPSFP=0
        PS.FPD_ON_CHIP_POWER[Total]                                    -> VALUE=0
        PS.POWER[VCCPSFP]                                              -> ACTIVE_POWER=0
        PS.PS_STATE[2] VALUE=''                                        ->
        PS.FPD_ON_CHIP_POWER[PLLs]                                     -> VALUE=0.01..0.1
        PS.LPD_ON_CHIP_POWER[PLLs]                                     -> LPD_VALUE=0
        PS.LOW_POWER_DOMAIN[R-5] CLOCK=100                             ->
        PS.LPD_ON_CHIP_POWER[PLLs]                                     -> LPD_VALUE=0
        PS.LOW_POWER_DOMAIN[R-5] ACTIVE_BLOCKS=1                       ->
        PS.LPD_ON_CHIP_POWER[PLLs]                                     -> LPD_VALUE=0.01..0.1
    )");
}

// The supply of 1.85 V counts as 1.8 V.
TEST(PsTab, GivesTheInterfacesToTheModel) {
    // The power of one GEM, which stands for 6 pins. For 12 pins the tab must show exactly twice
    // as much.
    const P gem = pss("GEM0_CLK_FREQ=125 GEM0_LOAD=0.5 LPD_GEM0_LOAD=0.5 LPD_MIO_GEM0_VOLTAGE=1.8");
    // One model run serves both USB and the five pins of row 3. The GEMs are disabled in it, as
    // their power is compared with the run above.
    const P others =
        pss("USB0_IOS=6 USB0_CLK_FREQ=60 USB0_LOAD=0.5 LPD_GEM0_MODE=DISABLED LPD_GEM1_MODE=DISABLED NUM_LPD_IOU=5 "
            "LPD_IOU_CLK_FREQ=100 LPD_IOU_LOAD=0.5 LPD_LOW_PER_IO_LOAD=0.5 LPD_MIO_LOW_PER_IO_VOLTAGE=1.8");
    // NUM_LPD_IOU is left out. With a clock and a rate but no pin count, row 3 must show this
    // driver power and still nothing on VCCPSLP.
    const P onePin = pss("LPD_IOU_CLK_FREQ=100 LPD_LOW_PER_IO_LOAD=0.5 LPD_MIO_LOW_PER_IO_VOLTAGE=1.8");
    const std::string gemDrivers = watts(gem[P::LPD_GEM0_DYNAMIC_MIO_POWER]);
    // VCCPSLP feeds the controller as well as the core side of its pins, so the cell holds the sum
    // of two slots.
    const float gemPower = gem[P::GEM0_DYNAMIC_POWER] + gem[P::LPD_GEM0_DYNAMIC_VCCINT_POWER];
    // Five pins in row 3 beside the 12 of row 1 take the core power of the GEM to 0, although its
    // drivers still draw. With one pin in row 3 the core power comes back.
    checkTabs(supplies, {},
              "PS.LOW_POWER_DOMAIN_IO[1] GPIOB=6 CLOCK=125 USAGE_RATE=0.5 -> VCCPSLP=" + watts(gemPower) +
                  " VCCOPMIO2=" + gemDrivers + "\nPS.LOW_POWER_DOMAIN_IO[1] GPIOB=12 -> VCCPSLP=" +
                  watts(2 * gemPower) + " VCCOPMIO2=" + watts(2 * gem[P::LPD_GEM0_DYNAMIC_MIO_POWER]) +
                  "\nPS.LOW_POWER_DOMAIN_IO[2] GPIOB=6 CLOCK=60 USAGE_RATE=0.5 -> VCCOPMIO2=0 VCCPSLP=" +
                  watts(others[P::USB0_DYNAMIC_POWER]) +
                  "\nPS.LOW_POWER_DOMAIN_IO[3] CLOCK=100 USAGE_RATE=0.5 -> VCCPSLP=0 VCCOPMIO2=" +
                  watts(onePin[P::LPD_LOW_PER_IO_DYNAMIC_MIO_POWER]) +
                  "\nPS.LOW_POWER_DOMAIN_IO[3] GPIOB=5 -> CORE=" + watts(others[P::LPD_IOU_DYNAMIC_POWER]) +
                  " LPD_CRE=" + watts(others[P::LPD_LOW_PER_IO_DYNAMIC_VCCINT_POWER]) +
                  " VCCOPMIO2=" + watts(others[P::LPD_LOW_PER_IO_DYNAMIC_MIO_POWER]) + R"(
        PS.LOW_POWER_DOMAIN_IO[1]         -> VCCPSLP=0 VCCOPMIO2=0.0001..1
        PS.LOW_POWER_DOMAIN_IO[3] GPIOB=1 -> VCCPSLP=0.0001..1
        PS.LOW_POWER_DOMAIN_IO[1]         -> VCCPSLP=0.0001..1
        PS.LPD_ON_CHIP_POWER[USB]         -> LPD_VALUE=)" +
                  watts(others[P::USB0_DYNAMIC_POWER]));
}

TEST(PsTab, GivesThePinsOfTheDistributionToTheSmx) {
    // without a choice of frequency and load
    std::string pins;
    // Pin counts and frequencies are read from the distribution data, so the model inputs follow
    // when that data changes.
    auto const& distribution = QELMKelvraPssData::getGlobal();
    // Pairs a row of the distribution with the prefix of its model inputs, since the two can
    // differ, as SMX_DEDICATED_IO and SMX_DED_IO do. Naming the type of the first pair is enough
    // for the rest of the list.
    for (auto const& [row, name] : {std::pair("SMX_USB0_BANK0", "SMX_USB0"),
                                    {"SMX_QSPI_BANK0", "SMX_QSPI"},
                                    {"SMX_OSPI_BANK0", "SMX_OSPI"},
                                    {"SMX_I2C_BANK0_1", "SMX_I2C"},
                                    {"SMX_SD_BANK0", "SMX_SD"},
                                    {"SMX_GEM0", "SMX_GEM0"},
                                    {"SMX_GEM1", "SMX_GEM1"},
                                    {"SMX_DEDICATED_IO", "SMX_DED_IO"}}) {
        for (auto const& [column, slot] :
             {std::pair("INPUT", "_INPUTS="), {"OUTPUT", "_OUTPUTS="}, {"BIDI", "_BIDIS="}, {"FREQUENCY", "_FREQ="}}) {
            // The inner parentheses are needed: name and slot are both character pointers, which
            // cannot be added, so slot has to join the string first. With 4 inputs the text would
            // read SMX_USB0_INPUTS=4, and the blank separates it from the next input.
            pins += name + (slot + std::to_string(distribution.getMioBankDistribution(row, column))) + " ";
        }
        pins += name + std::string("_LOAD=0.1 ");
    }
    pins += "VCCINTSMX=0.8 SMX_BANK0_IOSTD=LVCMOS25 SMX_BANK1_IOSTD=LVCMOS33 SMX_PLL_CLOCK=2400 NOC_PLL_CLOCK=2400 ";
    const auto smx = [&pins](std::string const& inputs) {
        return checkModel(QELMKelvraSmxModel::getGlobal(), pins + inputs + " ->");
    };
    // User Mode with no frequency or load chosen must match a model run with both at 0.
    const Smx idle = smx("IOU_CLOCK_FREQ=0 IOU_LOAD=0 INTERCONNECT_CLOCK_FREQ=0 INTERCONNECT_LOAD=0");
    // The tab has one frequency and one load, and each goes to two inputs: 400.0 to the IOU and
    // interconnect clocks, 0.50 to both of their loads.
    const Smx busy = smx("IOU_CLOCK_FREQ=400 IOU_LOAD=0.5 INTERCONNECT_CLOCK_FREQ=400 INTERCONNECT_LOAD=0.5");
    const auto gem = [&busy](Smx::FloatEnum slot) { return std::to_string(busy[slot]); };
    // The supply VCCSMX carries two slots, VCCINT_SMX_POWER and SMX_AMSSMXPOWER, while the row
    // VCCSMX_POWER shows only the first. LPD_GEM1 still lists its pins but draws nothing from
    // VCCSMX here.
    checkTabs(supplies, {},
              "PS.SMX_HEADER[1] SMX_POWER_MODE_VALUE='User Mode' ->\n"
              "PS.SMX_POWER[SMX_POWER] -> VALUE=" +
                  watts(idle[Smx::TOTAL_DYNAMIC_POWER]) + R"(
        PS.SMX_HEADER[4] SMX_POWER_MODE_VALUE=400.0 ->
        PS.SMX_HEADER[5] SMX_POWER_MODE_VALUE=0.50  ->
        PS.SMX_POWER[NOC_PLL_CLOCK]                 -> VALUE=2400
        PS.SMX_POWER[SMX_POWER]                     -> VALUE=)" +
                  watts(busy[Smx::TOTAL_DYNAMIC_POWER]) +
                  "\nPS.SMX_POWER[VCCSMX_POWER] -> VALUE=" + watts(busy[Smx::VCCINT_SMX_POWER]) +
                  "\nPS.SUMMARY[SMX]            -> VALUE=" + watts(busy[Smx::TOTAL_DYNAMIC_POWER]) +
                  "\nPS.POWER[VCCSMX]           -> ACTIVE_POWER=" +
                  watts(busy[Smx::VCCINT_SMX_POWER] + busy[Smx::SMX_AMSSMXPOWER]) +
                  "\nPS.POWER[VCCOPMIO0]        -> ACTIVE_POWER=" + watts(busy[Smx::VCCPMIO0_POWER]) +
                  "\nPS.POWER[VCCOPMIO1]        -> ACTIVE_POWER=" + watts(busy[Smx::VCCPMIO1_POWER]) +
                  "\nPS.MIO_DISTRIBUTION[SMX_GEM1] -> FREQ=125 BIAS=1 MIO_VCCAUX_SMX=" +
                  gem(Smx::GEM1_BANK1_VCCAUXSMX_POWER) + " MIO_VCC_SMX=" + gem(Smx::GEM1_BANK1_VCCINTSMX_POWER) +
                  " MIO_VCCPMIO=" + gem(Smx::GEM1_BANK1_VCCPMIO1_POWER) +
                  "\nPS.MIO_DISTRIBUTION[LPD_GEM1] -> INPUTS=3 MIO_VCC_SMX=0");
}

TEST(PsTab, TellsWhichInterfacesAreUsed) {
    using Tab = QELEKelvraPsTab;
    const BlockBook book(supplies, {});
    // One cell of the PS tab is enough: the functions below are static and get at the tab through
    // this uid.
    const QELEUID uid(findCell("PS.SUMMARY[SMX]", "VALUE"));
    // Lists the names in a fixed order, whatever was chosen first, so the texts can be compared
    // directly.
    const auto used = [&uid] {
        return std::string(Tab::isUSB0Used(uid) ? "USB " : "") + (Tab::isSDUsed(uid) ? "SD " : "") +
               (Tab::isOSPIUsed(uid) ? "OSPI " : "") + (Tab::isQSPIUsed(uid) ? "QSPI " : "") +
               (Tab::isI2CUsed(uid) ? "I2C " : "");
    };
    EXPECT_EQ(used(), "");  // nothing is chosen yet
    edit(findCell("PS.LOW_POWER_DOMAIN_IO[USB]", "GPIOB"), 6);
    // The choices add up from step to step. Row 7 holds a single choice for OSPI and QSPI, so
    // taking QSPI drops OSPI. None switches off only the interface of its own row.
    for (auto const& [row, choice, expected] : {std::tuple(8, "Sd/eMMC", "USB SD "),
                                                {7, "OSPI", "USB SD OSPI "},
                                                {7, "QSPI", "USB SD QSPI "},
                                                {10, "I2C", "USB SD QSPI I2C "},
                                                {8, "None", "USB QSPI I2C "},
                                                {7, "None", "USB I2C "},
                                                {10, "None", "USB "}}) {
        edit(findCell("PS.SMX_HEADER[" + std::to_string(row) + "]", "SMX_POWER_MODE_VALUE"), std::string(choice));
        EXPECT_EQ(used(), expected);
    }
    edit(findCell("PS.LOW_POWER_DOMAIN_IO[USB]", "GPIOB"), 0);
    EXPECT_EQ(used(), "");
}

TEST(PsTab, GoesOnInAnOpenedProject) {
    for (char const* device : {"klaa1200", "klab3600"}) {
        SCOPED_TRACE(device);
        DeviceBook book(device);
        const auto power = [](std::string const& row) {
            return valueOf<float>(findCell("SUMMARY.ONCHIP_HEADER[" + row + "]", "POWER_W"));
        };
        EXPECT_GT(power("SMX"), 0.05);  // the SMX works with nothing entered
        EXPECT_EQ(power("LPD"), 0);
        EXPECT_EQ(power("FPD"), 0);
        // FPD is switched off after its entries are made, so it is saved with 0 W but with its
        // inputs. Whether they survived shows only when the power goes on again below.
        checkLines(R"(
            PS.LOW_POWER_DOMAIN[R-5] ACTIVE_BLOCKS=2 CLOCK=400 LOAD=0.5 ->
            PS.FULL_POWER_DOMAIN[A-72] ACTIVE_BLOCKS=1 CLOCK=1000       ->
            PS.LOW_POWER_DOMAIN_IO[3] GPIOB=4 CLOCK=100 USAGE_RATE=0.5  ->
            PS.SMX_HEADER[4] SMX_POWER_MODE_VALUE=200.0                 ->
            PS.PS_STATE[2] VALUE='Power Off'                            ->
        )",
                   false);
        const std::vector<float> before{power("SMX"), power("LPD"), power("FPD")};

        book.saveAndOpen();
        EXPECT_EQ((std::vector{power("SMX"), power("LPD"), power("FPD")}), before);
        // The lists of choices must also be there in an opened project. The last two lines switch
        // FPD on and expect power from the A-72 entries that were saved while it was off.
        checkLines(R"(
            PS.LOW_POWER_DOMAIN[OCM]        -> ACTIVE_BLOCKS?=0,1,2,3
            PS.LOW_POWER_DOMAIN[R-5]        -> ACTIVE_BLOCKS?=0,1,2 ACTIVE_BLOCKS=2
            PS.FULL_POWER_DOMAIN[2]         -> ACTIVE_BLOCKS?=0,1
            PS.LOW_POWER_DOMAIN_IO[3]       -> GPIOB?=0,1,2,3,4,5,6,7
            PS.PS_STATE[1]                  -> VALUE?='Power On'
            PS.PS_STATE[2] VALUE='Power On' ->
            SUMMARY.ONCHIP_HEADER[FPD]      -> POWER_W=0.05..1
        )",
                   true);
    }
}

TEST(PsTab, ReportsWhatThePartCannotDo) {
    // Returns what a single edit prints, cut off where the text Running full begins. If that text
    // is missing, find returns npos and the whole output is kept. An empty result means that the
    // edit drew no message.
    const auto report = [](std::string const& line) {
        testing::internal::CaptureStdout();
        checkLines(line, false);
        const std::string output = testing::internal::GetCapturedStdout();
        return output.substr(0, output.find("Running full"));
    };
    DeviceBook book("klaa2100");
    // The clock limits of LPD and FPD in MHz for each voltage range.
    for (auto const& [range, lpd, fpd] : {std::tuple("LP", 400, 1000), {"LHP", 700, 1450}, {"MP", 600, 1300}}) {
        SCOPED_TRACE(range);
        book.choose(4, range);
        for (auto const& [domain, row, limit] :
             {std::tuple("LPD", "PS.LOW_POWER_DOMAIN[1]", lpd), {"FPD", "PS.FULL_POWER_DOMAIN[1]", fpd}}) {
            const std::string edit = std::string(row) + " CLOCK=";
            // The limit itself is still allowed: for LP, 400 passes and 400.5 is reported. The
            // clock that is too fast stays in the cell all the same.
            EXPECT_EQ(report(edit + std::to_string(limit) + " ->"), "");
            const std::string tooFast = std::to_string(limit) + ".5";
            EXPECT_TRUE(report(edit + tooFast + " -> CLOCK=" + tooFast).starts_with(std::string(" ERROR ") + domain));
            // Emptied before the next range is chosen, whose limit may be lower: the 700.5 left
            // from LHP would exceed the 600 of MP.
            EXPECT_EQ(report(edit + "'' ->"), "");
        }
    }
    QELEPartSelection::getGlobal()->restoreSetting("Speed Grade", "4");
    // Only the word ERROR is ruled out here, while the checks around it compare the complete
    // output.
    EXPECT_EQ(report("PS.LOW_POWER_DOMAIN[1] CLOCK=9000 ->").find("ERROR"), std::string::npos) << "no limit is known";
    EXPECT_EQ(report("PS.LOW_POWER_DOMAIN_IO[2] CLOCK=250 ->"), "");
    // One MHz above the limit is enough. Unlike the messages for LPD and FPD, this one has no
    // leading blank, and it is compared to the end, line break included.
    EXPECT_EQ(report("PS.LOW_POWER_DOMAIN_IO[2] CLOCK=251 ->"),
              "ERROR: USB: Clock Frequency can be from [0-250] MHz.\n");

    // 12 pins in row 1 and 2 in row 3 are too many together, while 12 and 1 are not. The message
    // comes with the edit that goes over the limit, so these lines depend on their order.
    EXPECT_EQ(report("PS.LOW_POWER_DOMAIN_IO[3] GPIOB=2 ->"), "");
    EXPECT_TRUE(report("PS.LOW_POWER_DOMAIN_IO[1] GPIOB=12 ->").starts_with("Number of IOBs exceed"));
    EXPECT_EQ(report("PS.LOW_POWER_DOMAIN_IO[1] CLOCK=125 ->"), "");  // not again with every edit
    EXPECT_EQ(report("PS.LOW_POWER_DOMAIN_IO[3] GPIOB=1 ->"), "");
}

}  // namespace
