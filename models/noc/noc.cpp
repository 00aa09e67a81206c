/*
 * Estimates what one path through the network on chip draws, from its bandwidths, transaction
 * sizes and clock. RAW_BW sums the read and write traffic, elementPower turns it into the power of
 * the NMU, NSU and NPS, the last times the number of switches, and the clock buffers come on top.
 * Device lookups that find nothing fall back to fixed values, such as QT22K40 for the device name.
 */
#include "models/noc/noc.h"

QELM_GLOBAL_OBJECT(QELMKelvraNocData)
QELM_GLOBAL_OBJECT(QELMKelvraNocModel)

namespace {

using P = QELMKelvraNocParams;
using Cells = QELMKelvraNocModel::Cells;

// The traffic of one direction in Gb/s. A transaction carries some words of 16 bytes besides its data.
float rawBandwidth(Cells& c, P::IntEnum size, P::FloatEnum bandwidth, int overhead) {
    // No size means no traffic, and the check keeps words, a divisor below, above 0.
    if (c[size] <= 0) return 0;
    // A read of 64 bytes is 4 words, so with 1 word of overhead 100 MB/s grow from 0.8 to 1 Gb/s.
    // A write has 2, which makes 1.2.
    const float words = c[size] * 0.0625f;
    return 8 * c[bandwidth] / 1000 * (overhead + words) / words;
}

float elementPower(Cells& c, std::string const& element) {
    // The static part stays when there is no traffic.
    return c.data.CommonData(element + "_STATIC") + c[P::RAW_BW] * c.data.CommonData(element + "_DYNAMIC");
}

// A path that the device lacks has no count of switches.
std::int64_t switches(Cells& c) { return QELMHelperUtils::IFERROR(c[P::NUM_SWITCHES], 0); }

}  // namespace

QELMKelvraNocModel::QELMKelvraNocModel() {
    rows({
        {P::DEVICE, "KLAA2100"},
        {P::VCC_SOC, 0.8f},
        {P::NOC_CLK, 950.0f},
        {P::BANDWITH_READ, 100.0f},
        {P::BANDWITH_WRITE, 100.0f},
        {P::TRANSACTION_READ_SIZE, 64},
        {P::TRANSACTION_WRITE_SIZE, 64},
        {P::NUM_SWITCHES,
         [](Cells& c) { return c.data.getDeviceData(c[P::INT_DEVICE_NAME], c[P::DATA_PATH], "AVG_SW"); }},
        {P::NUM_CLOCK_BUFFERS, 0},
        {P::NUM_QXM_PATHS, 0},
        {P::NUM_PL_PATHS, 0},
        {P::NUM_VXL_PATHS, 0},
        {P::NUM_PS2VXL_PATHS, 0},

        {P::INT_DEVICE_NAME,
         [](Cells& c) { return QELMHelperUtils::IFERROR(c.data.getDeviceIntNames(c[P::DEVICE]), "QT22K40"); }},
        {P::PWR_SCALE_FACTOR, [](Cells& c) { return c[P::VCC_SOC] * c[P::VCC_SOC] / (0.88 * 0.88); }},

        {P::TOTAL_CLOCK_BUFFERS,
         [](Cells& c) { return QELMHelperUtils::IFERROR(c.data.getClockBufferMax(c[P::INT_DEVICE_NAME]), 64); }},
        {P::DDR_ONLY_CLOCK_BUFFERS,
         [](Cells& c) { return QELMHelperUtils::IFERROR(c.data.getClockBufferDdr(c[P::INT_DEVICE_NAME]), 24); }},
        {P::USED_CLK_BUFFERS,
         [](Cells& c) {
             // A path of any of these four kinds opens the whole set of buffers: of 40 asked for,
             // 24 count without such a path and 40 with one, at the fallback limits of 24 and 64.
             const bool isDdrOnly =
                 c[P::NUM_QXM_PATHS] + c[P::NUM_PL_PATHS] + c[P::NUM_VXL_PATHS] <= 0 && c[P::NUM_PS2VXL_PATHS] <= 0;
             return std::min(c[P::NUM_CLOCK_BUFFERS],
                             c[isDdrOnly ? P::DDR_ONLY_CLOCK_BUFFERS : P::TOTAL_CLOCK_BUFFERS]);
         }},
        {P::NOC_CLK_PWR,
         [](Cells& c) {
             return c[P::NOC_CLK] / 1000 * c.data.CommonData("NOC_CLK_DYANMIC") * c[P::USED_CLK_BUFFERS] *
                    c[P::PWR_SCALE_FACTOR];
         }},

        {P::RAW_BW,
         [](Cells& c) {
             return rawBandwidth(c, P::TRANSACTION_READ_SIZE, P::BANDWITH_READ, 1) +
                    rawBandwidth(c, P::TRANSACTION_WRITE_SIZE, P::BANDWITH_WRITE, 2);
         }},
        {P::NMU_PWR, [](Cells& c) { return elementPower(c, "NMU"); }},
        {P::NSU_PWR, [](Cells& c) { return elementPower(c, "NSU"); }},
        {P::NPS_PWR, [](Cells& c) { return elementPower(c, "NPS") * switches(c); }},
        {P::TOTAL_PATH_PWR,
         [](Cells& c) { return (c[P::NMU_PWR] + c[P::NSU_PWR] + c[P::NPS_PWR]) * c[P::PWR_SCALE_FACTOR]; }},
        {P::VCC_SOC_PWR,
         [](Cells& c) { return c[P::TOTAL_PATH_PWR] > 0 ? c[P::TOTAL_PATH_PWR] + c[P::NOC_CLK_PWR] : 0; }},
    });
    // DEFAULT_CLOCK_BUFFERS is at least 6, also where switches gives 0.
    onRequest({
        {P::DATA_PATH, "PS_TO_DDRC"},
        {P::DEFAULT_CLOCK_BUFFERS, [](Cells& c) { return std::max<std::int64_t>(switches(c), 6); }},
    });
}
