/*
 * Builds the tables of three transceiver tabs and computes what each row of channels draws from
 * each rail. A power cell's formula fills a parameter store from its row, first through
 * readChannels and then with the settings of its own kind, and writePowers turns the model's
 * answers into cells. The power table adds up those columns over all rows, and the utilization
 * table adds up the channel counts. TQB runs entirely through the TQA code, with its own model,
 * parameters, table titles and highest swing; TQC has its own columns and formulas.
 */
#include "engine/tabs/transceiver_tabs.h"

#include "models/transceiver/tqa.h"
#include "models/transceiver/tqb.h"
#include "models/transceiver/tqc.h"

using namespace qelm;

namespace {

// These titles are passed as template arguments by reference, which the language allows only for
// objects with static storage. They can't become locals of an init function.
QELETitle const tqaConfiguration{"TQA_CONFIGURATION"};
QELETitle const tqbConfiguration{"TQB_CONFIGURATION"};
QELETitle const tqcConfiguration{"TQC_CONFIGURATION"};
QELETitle const tqaChannels{"TQA_CHANNELS", "TQA Channels", "channels"};
QELETitle const tqbChannels{"TQB_CHANNELS", "TQB Channels", "channels"};
QELETitle const tqcChannels{"TQC_CHANNELS", "TQC Channels", "channels"};

QELETitle const operationalMode{"OPERATIONAL_MODE", "Operational Mode", "opMode"};
QELETitle const powerMode{"POWER_MODE", "Power Mode", "powerMode"};
QELETitle const rxDataRate{"RX_DATA_RATE", "RX Data Rate (Gb/s)", "rxDataRate"};
QELETitle const rxDataPath{"RX_DATA_PATH", "RX Data Path", "rxDataPath"};
QELETitle const txDataRate{"TX_DATA_RATE", "TX Data Rate (Gb/s)", "txDataRate"};
QELETitle const txDataPath{"TX_DATA_PATH", "TX Data Path", "txDataPath"};
QELETitle const vccintPower{"VCCINT_PWR", "VCCINT Power (W)"};

// of TQA and TQB
QELETitle const lcpllSharing{"CHANNEL_SHARING", "Channels Sharing LCPLL", "sharedPLL"};
QELETitle const rxClockSource{"RX_CLOCK_SOURCE", "RX Clock Source", "rxClkSrc"};
QELETitle const rxDataMode{"RX_DATA_MODE", "RX Data Mode", "rxDataMode"};
QELETitle const txClockSource{"TX_CLOCK_SOURCE", "TX Clock Source", "txClkSrc"};
QELETitle const txDataMode{"TX_DATA_MODE", "TX Data Mode", "txDataMode"};
QELETitle const outputSwing{"TX_AMP_SWING", "O/P (mV)", "txAmplitude"};
QELETitle const oobUsed{"OOB_USED", "OOB Used", "oob"};
QELETitle const hardIpName{"HARD_IP", "Hard IP Block", "ipName"};
QELETitle const mtqaVccauxPower{"MTQAVCCAUX_PWR", "MTQAVCCAUX Power (W)"};
QELETitle const mtqaAvccPower{"MTQAAVCC_PWR", "MTQAAVCC Power (W)"};
QELETitle const mtqaAvttPower{"MTQAAVTT_PWR", "MTQAAVTT Power (W)"};

// of TQC
QELETitle const modulation{"MODULATION", "Modulation", "modulation"};
// Shares its first and third strings with lcpllSharing under another label. The two columns belong
// to different tabs and don't meet in one table.
QELETitle const clockSharing{"CHANNEL_SHARING", "Clock Sharing", "sharedPLL"};
QELETitle const differentialSwing{"TX_AMP_SWING", "TX Differential Swing (mV)", "txAmplitude"};
QELETitle const acJtag{"ACJTAG", "AC JTAG", "acjtag"};
QELETitle const hardIp{"HARD_IP", "Hard IP Block"};
QELETitle const vccintGtPower{"VCCINTGT_PWR", "VCCINT_GT Power (W)"};
QELETitle const mtqcVccauxPower{"MTQCVCCAUX_PWR", "MTQCVCCAUX Power (W)"};
QELETitle const mtqcAvccPower{"MTQCAVCC_PWR", "MTQCAVCC Power (W)"};
QELETitle const mtqcAvttPower{"MTQCAVTT_PWR", "MTQCAVTT Power (W)"};

}  // namespace

QELETab::Choices const QELETransceiverTab::m_operationalModes{"Transmitter", "Receiver", "Transceiver"};

// Steps by 50 from 250 and includes the highest value when a step lands on it: 700 gives the ten
// choices 250, 300 and so on to 700. Below 250 the list is empty.
QELETab::Choices QELETransceiverTab::swingsUpTo(int highest) {
    Choices swings;
    for (int millivolts = 250; millivolts <= highest; millivolts += 50) swings.push_back(std::to_string(millivolts));
    return swings;
}

// The table and the column are template parameters because a formula is called with nothing but
// the uid of its cell.
template <QELETitle const& table, QELETitle const& channels>
void QELETransceiverTab::updateUse(QELEUID const& uid) {
    writeUse(uid, m_UtilColumn, sum<int>(uid, table, channels), 0);
}

// Fills the part of the store that the three kinds have in common, so P must have all the slots
// named here. The channel count comes first, because it decides whether the rest is needed. A
// blank count reads as 0.
template <typename P>
bool QELETransceiverTab::readChannels(QELEUID const& uid, QELETitle const& channels, P& store) {
    read(uid, channels, store[P::CHANNELS], 0);
    // On this way out the store holds the channel count and nothing else, which is all that
    // writePowers needs to write zeros.
    if (store[P::CHANNELS] < 1) return false;  // most rows are empty
    // The name of the slot is also the name of the rail that is looked up, so renaming one of
    // these slots changes which voltage is asked for.
    for (auto voltage : {P::VCCINT, P::AVCC, P::AVTT, P::VCCAUX}) {
        store[voltage] = railVoltage(uid, P::enum_to_string(voltage));
    }
    readInUpperCase(uid, operationalMode, store[P::OPERATIONAL_MODE]);
    readSetting(uid, rxDataRate, store[P::RX_DATA_RATE]);
    readSetting(uid, rxDataPath, store[P::RX_DATA_PATH]);
    readSetting(uid, txDataRate, store[P::TX_DATA_RATE]);
    readSetting(uid, txDataPath, store[P::TX_DATA_PATH]);
    return true;
}

// Must also be called for a row without channels: it then writes 0 into each column, so that a row
// whose count was cleared doesn't keep its old power.
template <typename Model, typename P>
void QELETransceiverTab::writePowers(QELEUID const& uid, Model const& model, P& store,
                                     std::initializer_list<std::pair<QELETitle const&, typename P::FloatEnum>> powers) {
    const int channels = store[P::CHANNELS];
    for (auto const& [column, power] : powers) {
        // The model answers for one channel in milliwatts, so 4 channels at 150 make 600, or 0.6 W
        // in the column. The test comes before the call, which keeps the model from running on a
        // store without settings.
        writeMilliwatts(uid, column, channels < 1 ? 0 : channels * model.value(power, store));
    }
}

void QELEKelvraTqaTab::init() {
    addTables<QELMKelvraTqaModel, QELMKelvraTqaParams, tqaConfiguration, tqaChannels>(
        {"TQA Channels", "PCIe Blocks", "LXMAC Blocks", "QXM Blocks"}, 700);
}

// The separate table titles keep the sums and channel counts of TQB apart from those of TQA. The
// swings go up to 900 mV here, four steps further than for TQA.
void QELEKelvraTqbTab::init() {
    addTables<QELMKelvraTqbModel, QELMKelvraTqbParams, tqbConfiguration, tqbChannels>(
        {"TQB Channels", "PCIe5 Blocks", "LXMAC Blocks", "QXM5 Blocks"}, 900);
}

// Only what differs between TQA and TQB is a parameter; a column added here appears in both tabs.
// The body is in this source file, so only code in this file can instantiate it.
template <typename Model, typename P, QELETitle const& configuration, QELETitle const& channels>
void QELEKelvraTqaTab::addTables(Labels const& uses, int highestSwing) {
    const Choices clockSources{"LCPLL", "RPLL"};
    const Choices dataPaths{"16", "20", "32", "40", "64", "80"};
    const Choices dataModes{"Raw", "8b/10b", "64b/66b", "128b/130b"};
    // One formula serves all four power columns, and a single run of it writes all four.
    const QELEFormula_t formula = updatePower<Model, P, channels>;

    addPowerTable({{"VCCINT", updateSum<configuration, vccintPower>},
                   {"MTQAVCCAUX", updateSum<configuration, mtqaVccauxPower>},
                   {"MTQAAVCC", updateSum<configuration, mtqaAvccPower>},
                   {"MTQAAVTT", updateSum<configuration, mtqaAvttPower>}});
    // One formula for four labels: only the first row, the channels, is calculated. The closed
    // rows are the three hard blocks below it.
    addUtilizationTable(uses, m_UtilColumn, Formulas{updateUse<configuration, channels>}, ClosedRows{2, 3, 4});
    // A fresh row has a value for every setting that the model gets except the channel count. That
    // blank count alone keeps the unused rows out of the totals.
    addTable(configuration, {.row = 1, .width = 2}, 100,
             {{m_Name, Editable, ""},
              {channels, Editable, blankValue<int>},
              {operationalMode, Editable, "Transceiver", m_operationalModes},
              {powerMode, Editable, "Low Power", Choices{"Low Power", "DFE"}},
              {lcpllSharing, Editable, 2},
              {rxClockSource, Editable, "LCPLL", clockSources},
              {rxDataRate, Editable, 8.0f},
              {rxDataPath, Editable, 32, dataPaths},
              {rxDataMode, Editable, "8b/10b", dataModes},
              {txClockSource, Editable, "LCPLL", clockSources},
              {txDataRate, Editable, 8.0f},
              {txDataPath, Editable, 32, dataPaths},
              {txDataMode, Editable, "8b/10b", dataModes},
              {outputSwing, Editable, 250, swingsUpTo(highestSwing)},
              {oobUsed, Editable, "No", Choices{"Yes", "No"}},
              {hardIpName, Editable, ""},
              {vccintPower, Computed, 0.0f, formula},
              {mtqaVccauxPower, Computed, 0.0f, formula},
              {mtqaAvccPower, Computed, 0.0f, formula},
              {mtqaAvttPower, Computed, 0.0f, formula}});
}

template <typename Model, typename P, QELETitle const& channels>
void QELEKelvraTqaTab::updatePower(QELEUID const& uid) {
    P store;
    if (readChannels(uid, channels, store)) {
        // Anything but "DFE", a blank cell included, becomes "LOW_POWER", so unlike the settings
        // below this slot is never left unset. The label in the cell, "Low Power", isn't the text
        // that the model gets.
        store[P::POWER_MODE] = get<std::string>(uid, powerMode) == "DFE" ? "DFE" : "LOW_POWER";
        readSetting(uid, lcpllSharing, store[P::LCPLL_SHARING]);
        readSetting(uid, rxClockSource, store[P::RX_CLOCK_SOURCE]);
        readSetting(uid, rxDataMode, store[P::RX_DATA_MODE]);
        readSetting(uid, txClockSource, store[P::TX_CLOCK_SOURCE]);
        readSetting(uid, txDataMode, store[P::TX_DATA_MODE]);
        readSetting(uid, outputSwing, store[P::TX_DIFFERENTIAL_SWING]);
        readSetting(uid, oobUsed, store[P::OOB]);
        // The cell says "Yes" where the slot takes "ON"; other text goes on as it was read.
        if (store[P::OOB] == "Yes") store[P::OOB] = "ON";
    }
    // Stands outside the condition so that empty rows get their zeros.
    writePowers(uid, Model::getGlobal(), store,
                {{vccintPower, P::VCCINT_POWER},
                 {mtqaVccauxPower, P::MTQAVCCAUX_POWER},
                 {mtqaAvccPower, P::MTQAAVCC_POWER},
                 {mtqaAvttPower, P::MTQAAVTT_POWER}});
}

void QELEKelvraTqcTab::init() {
    // The choices run in steps of 50 from 250 to 900 and then jump to 1000; 950 isn't offered.
    Choices swings = swingsUpTo(900);
    swings.push_back("1000");

    addPowerTable({{"VCCINT", updateSum<tqcConfiguration, vccintPower>},
                   {"VCCINTGT", updateSum<tqcConfiguration, vccintGtPower>},
                   {"MTQCVCCAUX", updateSum<tqcConfiguration, mtqcVccauxPower>},
                   {"MTQCAVCC", updateSum<tqcConfiguration, mtqcAvccPower>},
                   {"MTQCAVTT", updateSum<tqcConfiguration, mtqcAvttPower>}});
    addUtilizationTable({"TQC Channels", "PCIe5 Blocks", "LXMAC Blocks", "QXM5 Blocks"}, m_UtilColumn,
                        Formulas{updateUse<tqcConfiguration, tqcChannels>}, ClosedRows{2, 3, 4});
    // The two data path columns have no fixed list, as their choices depend on the modulation in
    // the same row. Their default of 64 is in the lists of both PAM4 and NRZ, so it fits whichever
    // is chosen.
    addTable(tqcConfiguration, {.row = 1, .width = 2}, 100,
             {{m_Name, Editable, ""},
              {tqcChannels, Editable, blankValue<int>},
              {operationalMode, Editable, "Transceiver", m_operationalModes},
              {powerMode, Editable, "LR", Choices{"LR", "VSR", "XSR"}},
              {modulation, Editable, "PAM4", Choices{"PAM4", "NRZ"}},
              {clockSharing, Editable, 2, Choices{"0", "1", "2"}},
              {rxDataRate, Editable, 19.0f},
              {rxDataPath, Editable, 64, DropDown, updateDataPaths},
              {txDataRate, Editable, 19.0f},
              {txDataPath, Editable, 64, DropDown, updateDataPaths},
              {differentialSwing, Editable, 250, swings},
              {acJtag, Editable, "Off", Choices{"On", "Off"}},
              {hardIp, Editable, ""},
              {vccintPower, Computed, 0.0f, updatePower},
              {vccintGtPower, Computed, 0.0f, updatePower},
              {mtqcVccauxPower, Computed, 0.0f, updatePower},
              {mtqcAvccPower, Computed, 0.0f, updatePower},
              {mtqcAvttPower, Computed, 0.0f, updatePower}});
}

// The widths that the modulation allows.
void QELEKelvraTqcTab::updateDataPaths(QELEUID const& uid) {
    // A blank modulation leaves 0 as the only choice, and a text that is neither of the two leaves
    // the list empty. At most one of the three conditions holds.
    const auto text = get<std::string>(uid, modulation);
    std::vector<int> widths;
    if (text.empty()) widths = {0};
    if (text == "PAM4") widths = {64, 80, 128, 160, 256, 320, 512};
    if (text == "NRZ") widths = {32, 40, 64, 80, 128, 160, 256};
    // The list goes to the cell that the formula runs for, which lets the RX and TX columns share
    // this function.
    uid.cell()->setDDValsAndMarkEngineClean(widths);
}

void QELEKelvraTqcTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraTqcParams;
    P store;
    if (readChannels(uid, tqcChannels, store)) {
        // Read here and not in readChannels because only TQC has this rail, and because the slot's
        // name has an underscore that the rail's name lacks.
        store[P::VCCINT_GT] = railVoltage(uid, "VCCINTGT");
        // Passed on as chosen, without the translation that TQA needs for its own power modes.
        readSetting(uid, powerMode, store[P::POWER_MODE]);
        readSetting(uid, modulation, store[P::MODULATION]);
        readSetting(uid, clockSharing, store[P::LCPLL_SHARING]);
        readSetting(uid, differentialSwing, store[P::TX_DIFFERENTIAL_SWING]);
        readInUpperCase(uid, acJtag, store[P::ACJTAG]);
    }
    writePowers(uid, QELMKelvraTqcModel::getGlobal(), store,
                {{vccintPower, P::VCCINT_POWER},
                 {vccintGtPower, P::VCCINT_GT_POWER},
                 {mtqcVccauxPower, P::MTQCVCCAUX_POWER},
                 {mtqcAvccPower, P::MTQCAVCC_POWER},
                 {mtqcAvttPower, P::MTQCAVTT_POWER}});
}
