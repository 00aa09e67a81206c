/*
 * Estimates the power of a DDR memory controller from its configuration, clocks and bandwidths.
 * Protocol settings join into CONFIG_STR, the key under which DDRMC_DATA holds the data rate and
 * dynamic power of that configuration. Without an entry the power is 0; otherwise utilisation and
 * clocks scale the tabulated value, and VOLTAGE_SCALING fits it to VCC_SOC.
 */
#include "models/noc/ddrmc.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraDdrmcData)
QELM_GLOBAL_OBJECT(QELMKelvraDdrmcModel)

namespace {

using P = QELMKelvraDdrmcParams;
using Cells = QELMKelvraDdrmcModel::Cells;

// Extra bits that enter the key: with ECC, a single DDR4 channel of 16 bits becomes X24, one of 8
// bits stays X8.
int eccWidth(Cells& c) {
    if (c[P::ECC_USAGE] == "NO" || c[P::NUM_CHANNELS] != 1) return 0;
    if (c[P::DDR_STANDARD] == "DDR4") return c[P::DATA_WIDTH] > 15 ? 8 : 0;
    return c[P::DDR_STANDARD] == "LP4" ? 16 : 0;
}

bool isCharacterised(Cells& c) { return c[P::DDRMC_CONFIG_STR] != "INVALID_CONFIG"; }

// The share of the interface's peak rate in per cent.
double utilisation(Cells& c, P::FloatEnum bandwidth) {
    if (c[P::DATA_RATE] <= 0) return 0;
    // MB/s times 8 against bits times Mb/s, without the ECC bits: 1280 MB/s on 16 bits at 3200 is
    // 10240 of 51200, or 20 per cent.
    return ratioOf(c[bandwidth] * 8, c[P::DATA_WIDTH] * c[P::DATA_RATE]) * 100.0;
}

}  // namespace

QELMKelvraDdrmcModel::QELMKelvraDdrmcModel() {
    rows({
        {P::COMMAND_BUS_OPTION, "HIGHEST_DATA_RATE"},
        {P::DDR_STANDARD, "DDR4"},
        {P::ECC_USAGE, "YES"},
        {P::NUM_CHANNELS, 1},
        {P::DATA_WIDTH, 16},
        {P::DATA_RATE, 0.0f},
        {P::READ_BAND_WIDTH, 0.0f},
        {P::WRITE_BAND_WIDTH, 0.0f},
        {P::NOC_NSU_CLK, 975.0f},
        {P::VCC_SOC, 0.906f},

        {P::TOTAL_DATA_WIDTH, [](Cells& c) { return c[P::DATA_WIDTH] + eccWidth(c); }},
        {P::ECC_USAGE_STR, [](Cells& c) { return c[P::ECC_USAGE] == "YES" ? "ECC_ENABLED" : "ECC_DISABLED"; }},
        {P::CONFIG_STR,
         [](Cells& c) {
             return c[P::COMMAND_BUS_OPTION] + "_" + c[P::DDR_STANDARD] + "_" + std::to_string(c[P::NUM_CHANNELS]) +
                    "CH_X" + std::to_string(c[P::TOTAL_DATA_WIDTH]) + "_" + c[P::ECC_USAGE_STR];
         }},
        {P::DDRMC_CONFIG_STR,
         [](Cells& c) {
             return isUnset(c.data.getDdrmcData(c[P::CONFIG_STR], "DATARATE")) ? "INVALID_CONFIG" : "VALID_CONFIG";
         }},

        {P::READ_RATE, [](Cells& c) { return utilisation(c, P::READ_BAND_WIDTH); }},
        {P::WRITE_RATE, [](Cells& c) { return utilisation(c, P::WRITE_BAND_WIDTH); }},
        {P::VOLTAGE_SCALING,
         [](Cells& c) {
             const float simulated = c.data.SimConditions.getOrWarn("SIM_VOLTAGE");
             if (isUnset(simulated)) return 0.0;
             // Squared below, this comes to VCC_SOC over the simulated voltage: 0.8 V against 1.0
             // V gives 0.64.
             const double scale = 1.0 - ratioOf(simulated - c[P::VCC_SOC], simulated);
             return scale * scale;
         }},
        {P::VCCSOC_POWER,
         [](Cells& c) {
             if (!isCharacterised(c)) return 0.0f;
             const float characterised = c.data.DdrmcData(c[P::CONFIG_STR], "DYNAMIC_POWER");
             // A zero entry has to leave before the idle 50 uW are added below.
             if (characterised == 0) return 0.0f;
             // 50 uW when idle; the rest was measured at these clocks and with 80 per cent of the peak rate in use
             const double clocks = double{ratioOf(c[P::DATA_RATE], c.data.DdrmcData(c[P::CONFIG_STR], "DATARATE"))} +
                                   ratioOf(c[P::NOC_NSU_CLK] / 1000, c.data.NsuClock("CLK_FREQ"));
             // The 0.5 makes the two clock ratios an average. At the tabulated clocks, 4050 uW and
             // rates of 30 and 10 give 4000 * 40 / 80 + 50 = 2050 uW, or 2.05 mW before voltage
             // scaling.
             const float active = (characterised - 50) * 0.5f * clocks * (c[P::READ_RATE] + c[P::WRITE_RATE]);
             return (active / 80 + 50) * c[P::VOLTAGE_SCALING] / 1000;
         }},
    });
    onRequest({
        {P::DATA_WIDTH_STR,
         [](Cells& c) {
             return c[P::DDR_STANDARD] + "_ECC" + c[P::ECC_USAGE] + "_CH" + std::to_string(c[P::NUM_CHANNELS]) +
                    "_DATA_WIDTH_LIST";
         }},
        {P::READ_ONLY_DATARATE,
         [](Cells& c) { return isCharacterised(c) ? c.data.DdrmcData(c[P::CONFIG_STR], "DATARATE") : 0; }},
    });
}

float QELMKelvraDdrmcModel::calculate(QELMKelvraDdrmcParams& store) const {
    // Fills the cells first; the result is then read from the store.
    QELMSheet::calculate(store);
    return store[P::VCCSOC_POWER];
}
