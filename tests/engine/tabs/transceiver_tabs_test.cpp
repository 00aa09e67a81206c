/*
 * Checks the TQA, TQB and TQC tabs in two ways: row power against a direct run of the model, and
 * counts, choices and summary figures against each other or values written out here. One template,
 * checkRow, serves all three tabs because it takes the rail names from the model's own enum. The
 * last test follows power from the rows through the tab totals to the summary, across changes of
 * device.
 */
#include "models/transceiver/tqa.h"
#include "models/transceiver/tqb.h"
#include "models/transceiver/tqc.h"
#include "tests/support/device_book.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

// These voltages have to equal the ones checkRow writes into the model's inputs, or tab and model
// would be compared at different supplies. TQB has no entries of its own because its tab uses the
// MTQA rails.
const BlockBook::Supplies supplies{{"VCCINT", 0.8f},   {"VCCINTGT", 0.8f},  {"MTQAVCCAUX", 1.6f},
                                   {"MTQAAVCC", 0.9f}, {"MTQAAVTT", 1.25f}, {"MTQCVCCAUX", 1.6f},
                                   {"MTQCAVCC", 0.9f}, {"MTQCAVTT", 1.25f}};

// Edits a row with six channels, and compares it with six times what the model gives for these inputs.
template <typename P, typename Data>
void checkRow(QELMSheet<P, Data> const& model, std::string const& type, std::string const& edits,
              std::string const& inputs) {
    SCOPED_TRACE(type);
    const std::string vccaux = P::enum_to_string(P::VCCAUX);
    const std::string avcc = P::enum_to_string(P::AVCC);
    const std::string avtt = P::enum_to_string(P::AVTT);
    // The model is told of 6 channels, yet its power is multiplied by 6 again below: these slots
    // hold the watts of one channel.
    const P store = checkModel(model, "VCCINT=0.8 " + vccaux + "=1.6 " + avcc + "=0.9 " + avtt + "=1.25 " +
                                          P::enum_to_string(P::CHANNELS) + "=6 " + inputs + " ->");
    const std::string row = type + "." + type + "_CONFIGURATION[3] ";
    // The edits form a line with nothing to check. The second line is left open, and expect
    // appends one column to it per call.
    std::string lines = row + type + "_CHANNELS=6 " + edits + " ->\n" + row + "->";
    const auto expect = [&](std::string const& column, std::string const& power) {
        lines += " " + column + "_PWR=" + watts(6 * store[P::string_to_float_enum(power)]);
    };
    for (std::string const& rail : {std::string("VCCINT"), vccaux, avcc, avtt}) expect(rail, rail + "_POWER");
    // The column says VCCINTGT but the slot VCCINT_GT, so the loop's rule of rail name plus suffix
    // does not fit this rail.
    if (type == "TQC") expect("VCCINTGT", "VCCINT_GT_POWER");
    checkTabs(supplies, {}, lines);
}
void checkTqaRows(std::string const& edits, std::string const& inputs) {
    checkRow(QELMKelvraTqaModel::getGlobal(), "TQA", edits, inputs);
    checkRow(QELMKelvraTqbModel::getGlobal(), "TQB", edits, inputs);
}
void checkTqcRow(std::string const& edits, std::string const& inputs) {
    checkRow(QELMKelvraTqcModel::getGlobal(), "TQC", edits, inputs);
}

TEST(TransceiverTabs, GiveTheirRowsToTheModel) {
    checkTqaRows("", "");
    // Tab and model name some inputs differently: CHANNEL_SHARING is LCPLL_SHARING, TX_AMP_SWING
    // is TX_DIFFERENTIAL_SWING, and OOB_USED=Yes is OOB=ON.
    checkTqaRows(
        "OPERATIONAL_MODE=Transceiver POWER_MODE=DFE CHANNEL_SHARING=3 RX_CLOCK_SOURCE=RPLL RX_DATA_RATE=12 "
        "RX_DATA_PATH=64 RX_DATA_MODE=64b/66b TX_DATA_RATE=10 TX_DATA_PATH=40 TX_DATA_MODE=Raw "
        "TX_AMP_SWING=600 OOB_USED=Yes",
        "POWER_MODE=DFE LCPLL_SHARING=3 RX_CLOCK_SOURCE=RPLL RX_DATA_RATE=12 RX_DATA_PATH=64 "
        "RX_DATA_MODE=64b/66b TX_DATA_RATE=10 TX_DATA_PATH=40 TX_DATA_MODE=Raw TX_DIFFERENTIAL_SWING=600 "
        "OOB=ON");
    checkTqaRows("OPERATIONAL_MODE=Transmitter TX_CLOCK_SOURCE=RPLL",
                 "OPERATIONAL_MODE=TRANSMITTER TX_CLOCK_SOURCE=RPLL");

    // A fresh TQC row matches the model at a data rate of 19 in both directions, so the rates are
    // given here, unlike for cleared cells in the next test.
    checkTqcRow("", "RX_DATA_RATE=19 TX_DATA_RATE=19");
    checkTqcRow("POWER_MODE=VSR MODULATION=NRZ CHANNEL_SHARING=1 RX_DATA_RATE=25 TX_DATA_RATE=50 ACJTAG=On",
                "POWER_MODE=VSR MODULATION=NRZ LCPLL_SHARING=1 RX_DATA_RATE=25 TX_DATA_RATE=50 ACJTAG=ON");
    checkTqcRow("OPERATIONAL_MODE=Receiver", "OPERATIONAL_MODE=RECEIVER RX_DATA_RATE=19");
}

TEST(TransceiverTabs, TheModelChoosesForBlankInputs) {
    // Clearing the cells must equal leaving the inputs out: a blank counts as not given, not as
    // zero.
    checkTqaRows(
        "OPERATIONAL_MODE='' POWER_MODE='' CHANNEL_SHARING='' RX_CLOCK_SOURCE='' RX_DATA_RATE='' "
        "RX_DATA_PATH='' RX_DATA_MODE='' TX_CLOCK_SOURCE='' TX_DATA_RATE='' TX_DATA_PATH='' TX_DATA_MODE='' "
        "TX_AMP_SWING='' OOB_USED=''",
        "");
    checkTqcRow(
        "OPERATIONAL_MODE='' POWER_MODE='' MODULATION='' CHANNEL_SHARING='' RX_DATA_RATE='' RX_DATA_PATH='' "
        "TX_DATA_RATE='' TX_DATA_PATH='' TX_AMP_SWING='' ACJTAG=''",
        "");
}

TEST(TransceiverTabs, CountTheirChannels) {
    // USED adds up the channel cells: 4 + 8 = 12, with row 100 counted like row 1. UTIL stays
    // blank because no device counts are supplied. A row with -1 channels draws no power but still
    // enters the sum, 2 - 1 = 1.
    checkTabs(supplies, {}, R"(
        TQA.TQA_CONFIGURATION[1] TQA_CHANNELS=4    -> MTQAAVCC_PWR=0.1..1
        TQA.TQA_CONFIGURATION[100] TQA_CHANNELS=8  -> MTQAAVCC_PWR=0.1..1
        TQA.UTILIZATION[1]                         -> TYPE='TQA Channels' USED=12 UTIL=''
        TQA.UTILIZATION[4]                         -> TYPE='QXM Blocks' USED='' UTIL=''
        TQA.TQA_CONFIGURATION[1] TQA_CHANNELS=0    -> VCCINT_PWR=0 MTQAVCCAUX_PWR=0 MTQAAVCC_PWR=0 MTQAAVTT_PWR=0
        TQA.TQA_CONFIGURATION[100] TQA_CHANNELS='' -> VCCINT_PWR=0 MTQAVCCAUX_PWR=0 MTQAAVCC_PWR=0 MTQAAVTT_PWR=0
        TQA.POWER[MTQAAVCC]                        -> ACTIVE_POWER=0
        TQB.TQB_CONFIGURATION[1] TQB_CHANNELS=3    ->
        TQB.UTILIZATION[1]                         -> TYPE='TQB Channels' USED=3
        TQB.POWER[MTQAAVTT]                        -> ACTIVE_POWER=0.01..1
        TQC.TQC_CONFIGURATION[1] TQC_CHANNELS=2    ->
        TQC.TQC_CONFIGURATION[7] TQC_CHANNELS=-1   -> VCCINTGT_PWR=0 MTQCAVTT_PWR=0
        TQC.UTILIZATION[1]                         -> TYPE='TQC Channels' USED=1
        TQC.POWER[VCCINTGT]                        -> ACTIVE_POWER=0.01..1
    )");
}

TEST(TransceiverTabs, OfferWhatTheTransceiverCanDo) {
    // The modulation decides which data paths are offered but leaves the entered one alone: 512
    // stays in the cell after NRZ ends the list at 256. A blank modulation offers just 0, and the
    // unknown PAM8 offers nothing.
    checkTabs(supplies, {}, R"(
        TQA.TQA_CONFIGURATION[1] NAME=a -> TX_AMP_SWING?=250,300,350,400,450,500,550,600,650,700
        TQB.TQB_CONFIGURATION[1] NAME=b -> TX_AMP_SWING?=250,300,350,400,450,500,550,600,650,700,750,800,850,900

        TQC.TQC_CONFIGURATION[1] RX_DATA_PATH=512 -> RX_DATA_PATH?=64,80,128,160,256,320,512
        TQC.TQC_CONFIGURATION[1] MODULATION=NRZ   -> RX_DATA_PATH?=32,40,64,80,128,160,256 RX_DATA_PATH=512
        TQC.TQC_CONFIGURATION[1]                  -> TX_DATA_PATH?=32,40,64,80,128,160,256 TX_DATA_PATH=64
        TQC.TQC_CONFIGURATION[1] MODULATION=''    -> RX_DATA_PATH?=0 TX_DATA_PATH?=0
        TQC.TQC_CONFIGURATION[1] MODULATION=PAM8  -> RX_DATA_PATH?='' TX_DATA_PATH?=''
    )");
}

TEST(TransceiverTabs, SummaryShowsWhatTheDeviceHas) {
    DeviceBook book("klab3600");
    checkLines(R"(
        TQA.TQA_CONFIGURATION[1] TQA_CHANNELS=8 -> MTQAAVCC_PWR=0.1..1
        TQC.TQC_CONFIGURATION[1] TQC_CHANNELS=4 -> MTQCAVCC_PWR=0.1..1
    )",
               false);
    const auto shown = [](std::string const& block) {
        return valueOf<float>(findCell("SUMMARY.ONCHIP_HEADER[" + block + "]", "POWER_W"));
    };
    const auto drawn = [](std::string const& block) {
        return valueOf<float>(findCell(block + ".POWER[TOTAL]", "ACTIVE_POWER"));
    };
    // Read before TQB gets its channels, because the summary shows both under TQA: the figure must
    // later be this value plus the TQB total.
    const float tqa = drawn("TQA");
    EXPECT_NEAR(shown("TQA"), tqa, 1e-6);
    EXPECT_NEAR(shown("TQC"), drawn("TQC"), 1e-6);
    checkLines("TQB.TQB_CONFIGURATION[1] TQB_CHANNELS=8 ->", false);
    EXPECT_NEAR(shown("TQA"), tqa + drawn("TQB"), 1e-6);

    book.select("klaa1200");  // has TQA alone
    EXPECT_NEAR(shown("TQA"), drawn("TQA"), 1e-6);
    // On a device without TQC the cell still exists and is merely disabled, so the result of
    // findCell can be dereferenced.
    EXPECT_FALSE(findCell("SUMMARY.ONCHIP_HEADER[TQC]", "POWER_W")->isEnabled());
    book.select("klaa2100");
    EXPECT_NEAR(shown("TQC"), drawn("TQC"), 1e-6);
    // Shows that the 4 TQC channels entered on the first device outlive a device without TQC. The
    // comparison above would also hold if both figures were 0.
    EXPECT_GT(shown("TQC"), 0.1f);
}

}  // namespace
