/*
 * Checks the I/O tab: its power against the models of the two banks, the choices it offers, its
 * sums by rail and kind, pin counts, and its state after saving and opening. For the comparison
 * with the models, a row of the tab and the inputs of one pin are written side by side; the
 * model's answers are summed over the pins and become the expected values of the row. Other tests
 * use fixed ranges, on a small book or on a whole device.
 */
#include "models/io/dnio.h"
#include "models/io/kpio.h"
#include "tests/support/device_book.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

// Three different voltages, so that a mix-up of rails changes the power. The KP model gets 0.8 as
// VCC_IO, the DN model 0.7 as VCCINT, and both get 1.6.
const BlockBook::Supplies supplies{{"VCCINTIO", 0.8f}, {"VCCAUX", 1.6f}, {"VCCINT", 0.7f}};

// The power of 30 inputs, 20 outputs and 10 bidirectional pins. Outputs are on unless the pin says otherwise.
template <typename P, typename Data>
std::string powerOfPins(QELMSheet<P, Data> const& model, std::string const& pin, typename P::FloatEnum slot,
                        float others = 0) {
    float sum = 0;
    for (auto const& [count, direction] : {std::pair(30, "INPUT "), {20, "OUTPUT OUTPUT_ENABLE=1 "}, {10, "BIDI "}}) {
        // The model answers for a single pin, in milliwatts. The pin's text follows the direction,
        // so an OUTPUT_ENABLE in it replaces the 1 given for outputs.
        const float milliwatts = checkModel(model, std::string("IO_DIRECTION=") + direction + pin + " ->")[slot];
        // Added pin by pin in float, which can differ in the last digits from a product with the
        // count.
        for (int i = 0; i < count; ++i) sum += milliwatts / 1000;
    }
    return std::to_string(sum + others);
}

// Such a row against the model of its bank, which gets the pin.
void checkPins(bool isKpio, std::string const& edits, std::string const& pin) {
    using Kpio = QELMKelvraKpioParams;
    using Dnio = QELMKelvraDnioParams;
    // All cases fail at the same lines below, so the trace names the edits that led there.
    SCOPED_TRACE(edits);
    // Takes the slots of both models, as their enums are different types, but asks only the model
    // of the bank in question.
    const auto power = [&](auto kpio, auto dnio, float others = 0) {
        return isKpio ? powerOfPins(QELMKelvraKpioModel::getGlobal(), pin + " VCC_IO=0.8 VCCAUX=1.6", kpio, others)
                      : powerOfPins(QELMKelvraDnioModel::getGlobal(), pin + " VCCINT=0.7 VCCAUX=1.6", dnio, others);
    };
    // Each of the 30 + 20 + 10 pins adds a fixed amount outside the model, together about 0.016366
    // W. It always falls on VCCINT: for a KP row it is all that this rail shows, for a DN row it
    // comes on top of the model's own VCCINT power.
    const float fanout = 60 * 0.0002727713f;
    const std::string logic = power(Kpio::VCCIO_POWER, Dnio::VCCINT_POWER, isKpio ? 0 : fanout);
    std::string lines = "CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=800 ->\n";
    lines += "IO.IO_SETTINGS[2] INPUTS=30 OUTPUTS=20 BIDI=10 CLOCK='800 MHz (a)' " + edits + " ->";
    // The logic of a KP pin is fed from VCCIO, that of a DN pin from VCCINT, so a DN row must show
    // 0 here.
    lines += " VCCIO_POWER=" + (isKpio ? logic : "0");
    lines += " VCCINT_POWER=" + (isKpio ? std::to_string(fanout) : logic);
    lines += " VCCAUX_POWER=" + power(Kpio::VCCAUX_POWER, Dnio::VCCAUX_POWER);
    lines += " VCCO_POWER=" + power(Kpio::VCCO_POWER, Dnio::VCCO_POWER);
    lines += " OFFCHIP_VCCO=" + power(Kpio::OFFCHIP_POWER, Dnio::OFFCHIP_POWER);
    checkTabs(supplies, {}, lines);
}

TEST(IoTab, GivesItsRowToTheModelOfTheBank) {
    // One standard may stand for two buffers: 'POD 1.2V FIR' receives as POD12 and drives as
    // POD12_FIR. The texts RTT_48 and RDRV_60 reach the model as the numbers 48 and 60.
    checkPins(true,
              "IO_STANDARD='POD 1.2V FIR' INPUT_TERM=RTT_48 OUTPUT_IMPEDANCE=RDRV_60 EXTERNAL_TERMINATION=48 "
              "TOGGLE_RATE=0.3 DATA_RATE=DDR OUTPUT_ENABLE=0.7 TERM_DISABLE=0.2 IBUF_DISABLE=0.1 OUTPUT_LOAD=3",
              "INPUT_IO_STANDARD=POD12 OUTPUT_IO_STANDARD=POD12_FIR VCCO15=1.2 CLOCK_FREQ=800 INPUT_TERMINATION=48 "
              "OUTPUT_IMPEDANCE=60 OFFCHIP_TERMINATION=48 TOGGLE_RATE=0.3 DATA_RATE=DDR OUTPUT_ENABLE=0.7 "
              "TERM_DISABLE=0.2 IBUF_DISABLE=0.1 OUTPUT_LOAD=3");
    checkPins(false,
              "IO_TYPE=DN IO_STANDARD='SSTL I 1.8V' INPUT_TERM=RTT_48 EXTERNAL_TERMINATION=50 TOGGLE_RATE=0.3 "
              "DATA_RATE=DDR OUTPUT_ENABLE=0.7 IBUF_DISABLE=0.1 OUTPUT_LOAD=3",
              "INPUT_IO_STANDARD=SSTL18_I OUTPUT_IO_STANDARD=SSTL18_I VCCO=1.8 CLOCK_FREQ=800 INPUT_TERMINATION=48 "
              "OFFCHIP_TERMINATION=50 TOGGLE_RATE=0.3 DATA_RATE=DDR OUTPUT_ENABLE=0.7 IBUF_DISABLE=0.1 OUTPUT_LOAD=3");
}

TEST(IoTab, BlankSettings) {
    // The row is left without a usable external termination, and the model must be given 40 all
    // the same.
    const std::string sstl =
        "INPUT_IO_STANDARD=SSTL12 OUTPUT_IO_STANDARD=SSTL12 VCCO15=1.2 CLOCK_FREQ=800 "
        "INPUT_TERMINATION=40 OUTPUT_IMPEDANCE=40 OFFCHIP_TERMINATION=";
    checkPins(true, "IO_STANDARD='SSTL 1.2V' EXTERNAL_TERMINATION=None", sstl + "40");
    // A blank toggle rate must give the same power as the row's initial one in the case before.
    checkPins(true, "IO_STANDARD='SSTL 1.2V' EXTERNAL_TERMINATION='' TOGGLE_RATE=''", sstl + "40");
    // These outputs count as switched off: the 0 overrides the 1 that powerOfPins() sets for
    // outputs.
    checkPins(true, "IO_STANDARD='MIPI D-PHY LP'",
              "INPUT_IO_STANDARD=MIPI_DPHY_LP OUTPUT_IO_STANDARD=MIPI_DPHY_LP VCCO15=1.2 CLOCK_FREQ=800 "
              "OUTPUT_ENABLE=0");
    // For this standard, unlike the SSTL above, blank and None both mean that the model gets no
    // external termination.
    for (std::string const termination : {"''", "None"}) {
        checkPins(false, "IO_TYPE=DN IO_STANDARD='HSTL I 1.8V' EXTERNAL_TERMINATION=" + termination,
                  "INPUT_IO_STANDARD=HSTL_I_18 OUTPUT_IO_STANDARD=HSTL_I_18 VCCO=1.8 CLOCK_FREQ=800");
    }
}

// A row that changes its bank keeps the text of its standard.
TEST(IoTab, AStandardThatTheBankLacksCountsAsItsDefault) {
    const std::string dnio = "INPUT_IO_STANDARD=LVCMOS18 OUTPUT_IO_STANDARD=LVCMOS18_4 VCCO=1.8 CLOCK_FREQ=800";
    checkPins(false, "IO_STANDARD='DIFF SSTL 1.35V' IO_TYPE=DN", dnio);
    // An unknown bank is treated as DN, with that bank's default standard.
    checkPins(false, "IO_TYPE=other", dnio);
    checkPins(true, "IO_STANDARD='HSTL I 1.8V'",
              "INPUT_IO_STANDARD=LVCMOS15 OUTPUT_IO_STANDARD=LVCMOS15_12 VCCO15=1.5 CLOCK_FREQ=800");
    // The cell goes on saying 1.5V, but the power is booked on VCCO18, the rail of the default
    // that is really calculated.
    checkTabs(supplies, {}, R"(
        IO.IO_SETTINGS[1] OUTPUTS=100 IO_TYPE=DN -> IO_STANDARD='LVCMOS 1.5V 12mA' EXTERNAL_TERMINATION?=None
        IO.POWER[VCCO18]                         -> ACTIVE_POWER=0.001..1
        IO.POWER[VCCO15]                         -> ACTIVE_POWER=0
    )");
}

// Otherwise it would drive and terminate all the time.
TEST(IoTab, ABidirectionalPinReceivesUnlessItsEnableRateSaysHowLongItDrives) {
    DeviceBook book("klaa2100");
    // The second part says that the pins drive half of the time and switches termination and input
    // buffer off for the other half. The total must rise from about 0.53 to 0.70, so the blank
    // rate in the first part cannot have been taken as full-time driving.
    checkLines(R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=1600 ->
        IO.IO_SETTINGS[1] IO_STANDARD='POD 1.2V' DATA_RATE=DDR TOGGLE_RATE=0.5 CLOCK='1600 MHz (a)' ->
        IO.IO_SETTINGS[1] BIDI=72                                                ->
        IO.POWER[TOTAL]                                                          -> ACTIVE_POWER=0.53..0.54
        IO.IO_SETTINGS[1] OUTPUT_ENABLE=0.5 TERM_DISABLE=0.5 IBUF_DISABLE=0.5    ->
        IO.POWER[TOTAL]                                                          -> ACTIVE_POWER=0.70..0.71
    )",
               true);
}

// The supplies deliver also what heats parts outside the device.
TEST(IoTab, TheCurrentOfItsSupplies) {
    DeviceBook book("klaa2100");
    // For SSTL the current of at least 1.13 at 1.2 V is some 1.36 W, more than the limit of 1 for
    // the power on the chip; the rest is heat in the external termination. With POD it is the
    // other way round: the chip gets warm while the rail delivers almost nothing.
    checkLines(R"(
        IO.IO_SETTINGS[1] IO_STANDARD='SSTL 1.2V' EXTERNAL_TERMINATION=40 OUTPUTS=300 ->
        POWER_DESIGN.POWER_DESIGN[VCCO12]                   -> DYNAMIC=1.13..1.14
        IO.POWER[VCCO12]                                    -> ACTIVE_POWER=0.1..1
        IO.IO_SETTINGS[1] IO_STANDARD='POD 1.2V'            ->
        POWER_DESIGN.POWER_DESIGN[VCCO12]                   -> DYNAMIC=0..0.01
        IO.POWER[VCCO12]                                    -> ACTIVE_POWER=0.1..5
        IO.IO_SETTINGS[2] IO_TYPE=DN IO_STANDARD='SSTL I 1.8V' OUTPUTS=100 ->
        POWER_DESIGN.POWER_DESIGN[VCCO18]                   -> DYNAMIC=0.1..5
    )",
               true);
}

TEST(IoTab, OffersWhatTheStandardAllows) {
    // Input termination needs inputs or bidirectional pins, output impedance needs outputs or
    // bidirectional pins. A count of 0 is enough to be offered the choice; a blank one is not.
    // When a choice is withdrawn, the text already chosen stays in the cell, as RTT_48 does in the
    // fourth line.
    checkTabs(supplies, {}, R"(
        IO.IO_SETTINGS[1] IO_TYPE=DN                  -> EXTERNAL_TERMINATION?=None VCCO_POWER=0
        IO.IO_SETTINGS[1] IO_STANDARD='HSTL I 1.8V'   -> INPUT_TERM?='' EXTERNAL_TERMINATION?=50
        IO.IO_SETTINGS[1] INPUTS=0                    -> INPUT_TERM?=RTT_48 OUTPUT_IMPEDANCE?='' PRE_EMPHASIS?=''
        IO.IO_SETTINGS[1] INPUT_TERM=RTT_48 INPUTS='' -> INPUT_TERM?='' INPUT_TERM=RTT_48
        IO.IO_SETTINGS[2] IO_STANDARD='SSTL 1.2V'     -> OUTPUT_IMPEDANCE?='' EXTERNAL_TERMINATION?=40,48,60
        IO.IO_SETTINGS[2] OUTPUTS=1                   -> OUTPUT_IMPEDANCE?=RDRV_40,RDRV_48,RDRV_60 INPUT_TERM?=''
        IO.IO_SETTINGS[2] OUTPUTS='' BIDI=1           -> OUTPUT_IMPEDANCE?=RDRV_40,RDRV_48,RDRV_60
        IO.IO_SETTINGS[2]                             -> INPUT_TERM?=RTT_40,RTT_48,RTT_60 PRE_EMPHASIS?=''
        IO.IO_SETTINGS[2] IO_STANDARD='POD 1.0V'      -> OUTPUT_IMPEDANCE?='' INPUT_TERM?=RTT_40,RTT_48,RTT_60
        IO.IO_SETTINGS[2] IO_STANDARD='POD 1.2V'      -> OUTPUT_IMPEDANCE?=RDRV_40,RDRV_48,RDRV_60 PRE_EMPHASIS?=Yes,No
        IO.IO_SETTINGS[2] IO_STANDARD='LVDS 1.5V'     -> PRE_EMPHASIS?=Yes,No EXTERNAL_TERMINATION?=100 INPUT_TERM?=''
    )");
}

TEST(IoTab, PowerByRailAndKind) {
    // The signal rate is clock times toggle rate: 100 x 0.125 = 12.5, and DDR doubles it to 25. A
    // Clock pin has two edges per cycle, 200, and ignores the blank toggle rate. A differential
    // standard doubles the interconnect power. In the summary, the on-chip sum starts at 0.55
    // because the two VCCO ranges start at 0.5 and 0.05.
    checkTabs(supplies, {}, R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100 ->
        IO.IO_SETTINGS[1] CLOCK='100 MHz (a)'           -> SIGNAL_RATE=12.5
        IO.IO_SETTINGS[1] DATA_RATE=DDR                 -> SIGNAL_RATE=25
        IO.IO_SETTINGS[1] TOGGLE_RATE=''                -> SIGNAL_RATE=0
        IO.IO_SETTINGS[1] DATA_RATE=Clock               -> SIGNAL_RATE=200 INTERCONNECT_POWER=0.000031
        IO.IO_SETTINGS[1] IO_STANDARD='DIFF SSTL 1.35V' -> INTERCONNECT_POWER=0.000063
        IO.IO_SETTINGS[1] OUTPUTS=100                   -> VCCO_POWER=0.5..1
        IO.IO_SETTINGS[2] IO_TYPE=DN IO_STANDARD='LVCMOS 2.5V 8mA' OUTPUTS=100 -> VCCO_POWER=0.05..0.5
        IO.POWER[VCCO135]                               -> ACTIVE_POWER=0.5..1
        IO.POWER[VCCO25]                                -> ACTIVE_POWER=0.05..0.5
        IO.POWER[VCCO12]                                -> ACTIVE_POWER=0
        IO.SUMMARY[1]                                   -> SUMMARY_TYPE='Power(On-chip)'  ACTIVE_POWER=0.55..2
        IO.SUMMARY[2]                                   -> SUMMARY_TYPE='   Logic'        ACTIVE_POWER=0
        IO.SUMMARY[3]                                   -> SUMMARY_TYPE='   Buffer'       ACTIVE_POWER=0.55..2
        IO.SUMMARY[4]                                   -> SUMMARY_TYPE='   Other'        ACTIVE_POWER=0.000063
        IO.SUMMARY[5]                                   -> SUMMARY_TYPE='Power(Off-chip)' ACTIVE_POWER=0.56..0.6
        IO.IO_SETTINGS[1] EXTERNAL_TERMINATION=60       -> OFFCHIP_VCCO=0.5..0.55
        IO.SUMMARY[5]                                   -> ACTIVE_POWER=0.5..0.55
    )");
}

TEST(IoTab, CountsPinsAgainstTheDevice) {
    // Pins of all three directions count: 25 of 100 and 5 of 20, together 30 of 120. The last
    // lines go past the range of int: 4147483650 pins must not wrap to a negative number, so USED
    // stops at 2147483645. The power still follows the full count: at 0.0002727713 per pin it is
    // about 1.13 million, while the capped count would give less than 600000 and miss the range.
    checkTabs(supplies, {{"KPIO", 100}, {"DNIO", 20}, {"HMC", 4}}, R"(
        IO.IO_SETTINGS[1] INPUTS=10 OUTPUTS=10 BIDI=5 ->
        IO.IO_SETTINGS[9] IO_TYPE=DN BIDI=5           ->
        IO.UTILIZATION[1]                             -> TYPE='Hard MC'                AVAIL=4   USED=0  UTILIZATION=0
        NOC_DDRMC.DDRMC_CONFIG[2] STANDARD=DDR4       ->
        IO.UTILIZATION[1]                             -> TYPE='Hard MC'                AVAIL=4   USED=1  UTILIZATION=0.25
        IO.UTILIZATION[2]                             -> TYPE='Soft MC'                AVAIL=0   USED=0  UTILIZATION=0
        IO.UTILIZATION[3]                             -> TYPE='I/O Count'              AVAIL=120 USED=30 UTILIZATION=0.25
        IO.UTILIZATION[4]                             -> TYPE='    Ultimo Performance' AVAIL=100 USED=25 UTILIZATION=0.25
        IO.UTILIZATION[5]                             -> TYPE='    High Density'       AVAIL=20  USED=5  UTILIZATION=0.25
        SUMMARY.RESOURCES[DNIO] AVAILABLE_COUNT=0     ->
        IO.UTILIZATION[5]                             -> AVAIL='' USED=5 UTILIZATION=''
        IO.IO_SETTINGS[1] INPUTS=2147483645 OUTPUTS=2000000000 -> VCCINT_POWER=1000000..2000000
        IO.UTILIZATION[4]                             -> USED=2147483645
    )");
}

TEST(IoTab, GoesOnInAnOpenedProject) {
    // Two devices with different pin counts, so that AVAIL must come from the device that was
    // opened.
    for (auto const& [device, pins] : {std::pair("klaa1200", 368), {"klab3600", 790}}) {
        DeviceBook book(device);
        checkLines(R"(
            CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100           ->
            IO.IO_SETTINGS[1] INPUTS=10                                       ->
            IO.IO_SETTINGS[2] IO_TYPE=DN IO_STANDARD='SSTL I 1.8V' BIDI=10    ->
            IO.IO_SETTINGS[2] INPUT_TERM=RTT_48 CLOCK='100 MHz (a)'           -> VCCO_POWER=0.01..1
        )",
                   false);
        // Kept as text, so that the power after opening has to match to the last printed digit.
        const std::string power = valueOf<std::string>(findCell("IO.IO_SETTINGS[2]", "VCCO_POWER"));

        book.saveAndOpen();
        // Cells are looked up anew after opening. The comma at the end of the expected clocks is a
        // second, blank choice behind the only clock.
        checkLines(R"(
            IO.IO_SETTINGS[2]                -> IO_STANDARD='SSTL I 1.8V' INPUT_TERM?=RTT_48 CLOCK?='100 MHz (a),'
            SUMMARY.ONCHIP_HEADER[Interface] -> POWER_W=0.01..1
        )",
                   false);
        EXPECT_EQ(valueOf<std::string>(findCell("IO.IO_SETTINGS[2]", "VCCO_POWER")), power);
        EXPECT_EQ(valueOf<int>(findCell("IO.UTILIZATION[3]", "AVAIL")), pins);
        // The cell must offer as many standards as the bank's list has entries. This holds because
        // every entry has a name of its own; one without a name, or with a name used twice, would
        // make the list of choices shorter.
        for (auto const& [row, count] :
             {std::pair("IO.IO_SETTINGS[1]", QELMKelvraKpioData::getGlobal().getCfgKeys({"IO_LIST"}).size()),
              {"IO.IO_SETTINGS[2]", QELMKelvraDnioData::getGlobal().getCfgKeys({"IO_LIST"}).size()}}) {
            std::vector<std::string> standards;
            findCell(row, "IO_STANDARD")->getDDVals(standards);
            EXPECT_EQ(standards.size(), count);
        }
    }
}

}  // namespace
