/*
 * Computes the power of a TQC channel from its data rates, modulation and power mode. Small
 * factories build the receiver formulas: a Reach names the power mode and its coefficients, a
 * Bucket the symbol rates, and isOn decides whether a formula yields power or 0. The constructor
 * enters one row for each combination and adds them up, so that with a known mode and modulation
 * only the matching ones contribute. The clock rows lead from data rate through divide modes to
 * the LCPLL frequency, which feeds the channel clock power.
 */
#include "models/transceiver/tqc.h"

#include <limits>

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraTqcData)
QELM_GLOBAL_OBJECT(QELMKelvraTqcModel)

namespace {

using P = QELMKelvraTqcParams;
using Data = QELMKelvraTqcData;
using Cells = QELMKelvraTqcModel::Cells;
using Table = decltype(&Data::ChrxLrData);

// How far a receiver reaches, and where its coefficients stand.
struct Reach {
    // The value of POWER_MODE that selects this reach.
    char const* powerMode;
    // The column of the fixed-power tables, which hold all reaches side by side.
    char const* key;
    // The coefficients that depend on a rate. It is a pointer to a member, so it is applied to the
    // data of the cells at hand: c.data.*reach.table.
    Table table;
};
constexpr Reach LR{"LR", "CHRX_LR", &Data::ChrxLrData};
constexpr Reach VSR{"VSR", "CHRX_VSR", &Data::ChrxVsrData};
constexpr Reach XSR{"XSR", "CHRX_XSR", &Data::ChrxXsrData};

// The symbol rates in GBaud for which a circuit is made.
struct Bucket {
    // Exclusive, while upTo is inclusive. Neighbours can therefore share an edge without gap or
    // overlap: 30 GBaud falls in {15, 30} and not in {30, MOST}.
    float above;
    float upTo;

    bool contains(float rate) const { return above < rate && rate <= upTo; }
};
// Infinity leaves a bucket open at one end, and both ends open make ANY hold each finite rate.
constexpr float MOST = std::numeric_limits<float>::infinity();
constexpr Bucket ANY{-MOST, MOST};

// A power mode or modulation that is none of the known ones switches no receiver off.
bool isOn(Cells& c, Reach const& reach, Bucket bucket = ANY) {
    if (!receives(c[P::OPERATIONAL_MODE])) return false;
    std::string const& powerMode = c[P::POWER_MODE];
    // A known mode other than this reach's own switches it off. With "VSR" set, the LR and XSR
    // formulas give 0.
    if (powerMode != reach.powerMode && isOneOf(powerMode, {"LR", "VSR", "XSR"})) return false;
    // NRZ carries one bit in a symbol, so the data rate in Gb/s is also the symbol rate in GBaud.
    if (c[P::MODULATION] == "NRZ") return bucket.contains(c[P::RX_DATA_RATE]);
    // PAM4 carries two bits in a symbol, so the default of 112 Gb/s is 56 GBaud and falls in the
    // bucket above 30.
    if (c[P::MODULATION] == "PAM4") return bucket.contains(c[P::RX_DATA_RATE] / 2);
    // With another modulation the symbol rate is unknown and the bucket is not applied, so each
    // bucket of the reach yields power.
    return true;
}

// The formulas of a receiver on its rails.
auto avccReceiver(Reach reach) {
    return [reach](Cells& c) {
        // No bucket is given, since these coefficients do not change with the symbol rate.
        if (!isOn(c, reach)) return 0.0f;
        auto const& table = c.data.*reach.table;
        // Equals the data rate for PAM4, 112 * 0.125 * 8 = 112, and twice the data rate for NRZ,
        // 50 * 0.25 * 8 = 100.
        const float rate = c[P::CHCLK_OUTPUT_FREQUENCY] * 8;
        // Two calls instead of one, because the converter and the retimer have different scales.
        return line(table, {"ADC_SAR_AVCC"}, rate) * c[P::SCALE_AVCC_CML] +
               line(table, {"ADC_RETIMER_AVCC"}, rate) * c[P::SCALE_AVCC_CMOS];
    };
}
auto avttReceiver(Reach reach, Bucket bucket, Table equaliser) {
    return [=](Cells& c) {
        if (!isOn(c, reach, bucket)) return 0.0f;
        float power = c[P::ACJTAG] == "ON" ? c.data.ChrxFixedPowerData("ACJTAG_AVTT", reach.key) : 0;
        // The fixed entries come first, from the table shared by all buckets.
        power = add(power, c.data.ChrxFixedPowerData, {"VCM_AVTT", "LS_OSDAC_AVTT", "ADC_VREF_AVTT", "RXREG_AVTT"},
                    reach.key);
        // The equaliser entries come from a table chosen by the bucket, still under the key of the
        // reach.
        power = add(power, c.data.*equaliser, {"CTLE_HF_MF_AVTT", "CTLE_AGC_AVTT"}, reach.key);
        // This line and the next run over the data rate itself, not over eight times the channel
        // clock as on AVCC.
        power = addLine(power, c.data.*reach.table, {"ADC_CLKGEN_AVTT"}, c[P::RX_DATA_RATE]);
        power = addLine(power, c.data.*reach.table, {"ADC_SAR_AVTT"}, c[P::RX_DATA_RATE]);
        return power * c[P::SCALE_AVTT_CML];
    };
}
auto vccauxReceiver(Reach reach) {
    return [reach](Cells& c) {
        return isOn(c, reach) ? c.data.ChrxFixedPowerData("ADC_VREF_VCCAUX", reach.key) * c[P::SCALE_AVTT_CML] : 0;
    };
}
auto vccintGtReceiver(Reach reach, Bucket bucket, Table dsp) {
    return [=](Cells& c) {
        if (!isOn(c, reach, bucket)) return 0.0f;
        // The DSP table is passed in because LR has one for each bucket, while VSR and XSR pass
        // the table of the reach itself. The clock recovery below reads the reach's table in
        // either case.
        float power = line(c.data.*dsp, {"DSP_VCCINTGT"}, c[P::DSP_CLK_RATE]);
        power = addLine(power, c.data.*reach.table, {"CDR_VCCINTGT"}, c[P::DSP_CLK_RATE]);
        power = addLine(power, c.data.*dsp, {"ADAPT_VCCINTGT"}, c[P::DSP_CLK_RATE]);
        return power * c[P::SCALE_AVTT_CML];
    };
}

// The channel clock for a data rate.
float clockFrequency(Cells& c, float rate) { return rate * (c[P::MODULATION] == "PAM4" ? 0.125f : 0.25f); }

float lowestVco(Cells& c) { return c.data.CommonData("LCPLL_VCO_MIN"); }

// The frequency of the PLL for a direction that is on.
float receiverVco(Cells& c) { return receives(c[P::OPERATIONAL_MODE]) ? c[P::RX_VCO_LCPLL] : 0; }
// Gives 0 for a direction that is off, so the larger of the two in LCPLL_FREQUENCY is that of a
// direction in use.
float transmitterVco(Cells& c) { return transmits(c[P::OPERATIONAL_MODE]) ? c[P::TX_VCO_LCPLL] : 0; }

std::string speedKey(Cells& c) {
    // Grades -2 and -3 have keys of their own; any other value falls back to "SPEED_1".
    if (c[P::SPEEDGRADE] == -2) return "SPEED_2";
    return c[P::SPEEDGRADE] == -3 ? "SPEED_3" : "SPEED_1";
}

}  // namespace

QELMKelvraTqcModel::QELMKelvraTqcModel() {
    // A row pairs a slot with a default, with another slot or with a formula over the cells.
    rows({
        {P::RX_DATA_RATE, 112.0f},
        {P::TX_DATA_RATE, 112.0f},
        {P::TX_DIFFERENTIAL_SWING, 1000},
        {P::POWER_MODE, "LR"},
        {P::MODULATION, "PAM4"},

        // clocks in GHz
        {P::CHCLK_OUTPUT_FREQUENCY,
         [](Cells& c) { return receives(c[P::OPERATIONAL_MODE]) ? clockFrequency(c, c[P::RX_DATA_RATE]) : 0; }},
        {P::DSP_CLK_RATE,
         [](Cells& c) { return receives(c[P::OPERATIONAL_MODE]) ? c[P::CHCLK_OUTPUT_FREQUENCY] * 8 : 0; }},
        {P::CHCLK_DIVIDE_MODE,
         [](Cells& c) {
             // Doubles the divide mode as the clock falls. With a lowest VCO of 10, taken as an
             // example, a clock of 6 gives 1, a clock of 3 gives 2 and a clock of 2 gives 4.
             // HSCLK_DIVIDE_MODE adds another factor of 2 below 10, so QPLL_RX becomes 12, 12 and
             // 16.
             if (0.5f * lowestVco(c) <= c[P::CHCLK_OUTPUT_FREQUENCY]) return 1;
             return 0.25f * lowestVco(c) > c[P::CHCLK_OUTPUT_FREQUENCY] ? 4 : 2;
         }},
        {P::HSCLK_DIVIDE_MODE, [](Cells& c) { return lowestVco(c) > c[P::CHCLK_OUTPUT_FREQUENCY] ? 2 : 1; }},
        {P::QPLL_RX,
         [](Cells& c) { return c[P::CHCLK_OUTPUT_FREQUENCY] * c[P::HSCLK_DIVIDE_MODE] * c[P::CHCLK_DIVIDE_MODE]; }},
        {P::RX_VCO_LCPLL, [](Cells& c) { return receives(c[P::OPERATIONAL_MODE]) ? lcpllVco(c, c[P::QPLL_RX]) : 0; }},
        {P::TXCLK_DIVIDE_MODE,
         [](Cells& c) {
             const float rate = c[P::TX_DATA_RATE];
             // Everything but PAM4 has two steps: with a lowest VCO of 10, a rate of 50 gives 1
             // and a rate of 16 gives 2.
             if (c[P::MODULATION] != "PAM4") return lowestVco(c) > 0.5f * rate ? 2 : 1;
             // PAM4 has three steps: with the same limit, 112 gives 1 since 14 reaches it, 56
             // gives 2 since only 14, a quarter of the rate, does, and 28 gives 4.
             if (lowestVco(c) <= 0.125f * rate) return 1;
             return lowestVco(c) > 0.25f * rate ? 4 : 2;
         }},
        {P::TXCLK_CLK_FREQ, [](Cells& c) { return clockFrequency(c, c[P::TXCLK_DIVIDE_MODE] * c[P::TX_DATA_RATE]); }},
        {P::QPLL_TX,
         [](Cells& c) {
             const float frequency = c[P::TXCLK_DIVIDE_MODE] * c[P::TXCLK_CLK_FREQ];
             // Both limits are exclusive, so a frequency equal to one of them also yields -1, the
             // mark for no usable output.
             return lowestVco(c) < frequency && frequency < c.data.CommonData("LCPLL_VCO_MAX") ? frequency : -1;
         }},
        {P::TX_VCO_LCPLL, [](Cells& c) { return transmits(c[P::OPERATIONAL_MODE]) ? lcpllVco(c, c[P::QPLL_TX]) : 0; }},
        {P::LCPLL_FREQUENCY, [](Cells& c) { return std::max(receiverVco(c), transmitterVco(c)); }},
        {P::HSCLK_OUTPUT_FREQUENCY, [](Cells& c) { return ratioOf(c[P::LCPLL_FREQUENCY], c[P::HSCLK_DIVIDE_MODE]); }},

        {P::MTQCAVCC_RX_POWER_LR, avccReceiver(LR)},
        {P::MTQCAVCC_RX_POWER_VSR, avccReceiver(VSR)},
        {P::MTQCAVCC_RX_POWER_XSR, avccReceiver(XSR)},
        {P::MTQCAVTT_RX_POWER_LR_LTE_15GBAUD, avttReceiver(LR, {-MOST, 15}, &Data::ChrxFixedPowerDataLte15Gbaud)},
        {P::MTQCAVTT_RX_POWER_LR_LTE_30GBAUD, avttReceiver(LR, {15, 30}, &Data::ChrxFixedPowerDataLte30Gbaud)},
        {P::MTQCAVTT_RX_POWER_LR_GT_30GBAUD, avttReceiver(LR, {30, MOST}, &Data::ChrxFixedPowerDataGt30Gbaud)},
        {P::MTQCAVTT_RX_POWER_VSR_LTE_30GBAUD, avttReceiver(VSR, {-MOST, 30}, &Data::ChrxFixedPowerDataLte30Gbaud)},
        {P::MTQCAVTT_RX_POWER_VSR_GT_30GBAUD, avttReceiver(VSR, {30, MOST}, &Data::ChrxFixedPowerDataGt30Gbaud)},
        {P::MTQCAVTT_RX_POWER_XSR_LTE_30GBAUD, avttReceiver(XSR, {-MOST, 30}, &Data::ChrxFixedPowerDataLte30Gbaud)},
        {P::MTQCAVTT_RX_POWER_XSR_GT_30GBAUD, avttReceiver(XSR, {30, MOST}, &Data::ChrxFixedPowerDataGt30Gbaud)},
        {P::MTQCAVCCAUX_RX_POWER_LR, vccauxReceiver(LR)},
        {P::MTQCAVCCAUX_RX_POWER_VSR, vccauxReceiver(VSR)},
        {P::MTQCAVCCAUX_RX_POWER_XSR, vccauxReceiver(XSR)},
        {P::VCCINT_GT_RX_POWER_LR_LTE_30GBAUD, vccintGtReceiver(LR, {-MOST, 30}, &Data::ChrxLrDataLte30Gbaud)},
        {P::VCCINT_GT_RX_POWER_LR_GT_30GBAUD, vccintGtReceiver(LR, {30, MOST}, &Data::ChrxLrDataGt30Gbaud)},
        {P::VCCINT_GT_RX_POWER_VSR, vccintGtReceiver(VSR, ANY, VSR.table)},
        {P::VCCINT_GT_RX_POWER_XSR, vccintGtReceiver(XSR, ANY, XSR.table)},
        {P::RX_MTQCAVCC_POWER, sum({P::MTQCAVCC_RX_POWER_LR, P::MTQCAVCC_RX_POWER_VSR, P::MTQCAVCC_RX_POWER_XSR})},
        {P::RX_MTQCAVTT_POWER, sum({P::MTQCAVTT_RX_POWER_LR_GT_30GBAUD, P::MTQCAVTT_RX_POWER_VSR_GT_30GBAUD,
                                    P::MTQCAVTT_RX_POWER_XSR_GT_30GBAUD, P::MTQCAVTT_RX_POWER_LR_LTE_30GBAUD,
                                    P::MTQCAVTT_RX_POWER_VSR_LTE_30GBAUD, P::MTQCAVTT_RX_POWER_XSR_LTE_30GBAUD,
                                    P::MTQCAVTT_RX_POWER_LR_LTE_15GBAUD})},
        {P::RX_MTQCAVCCAUX_POWER,
         sum({P::MTQCAVCCAUX_RX_POWER_LR, P::MTQCAVCCAUX_RX_POWER_VSR, P::MTQCAVCCAUX_RX_POWER_XSR})},
        {P::RX_VCCINT_GT_POWER, sum({P::VCCINT_GT_RX_POWER_LR_GT_30GBAUD, P::VCCINT_GT_RX_POWER_LR_LTE_30GBAUD,
                                     P::VCCINT_GT_RX_POWER_VSR, P::VCCINT_GT_RX_POWER_XSR})},

        {P::TX_MTQC_POWER_MODE_SCALING, [](Cells& c) { return c[P::MODULATION] == "NRZ" ? 2 : 1; }},
        {P::TX_MTQCAVCC_POWER,
         [](Cells& c) {
             if (!transmits(c[P::OPERATIONAL_MODE])) return 0.0f;
             auto const& table = c.data.ChtxData;
             // The mode scaling doubles the rate for NRZ, so NRZ at 56 Gb/s is read at 112, the
             // same point on the line as PAM4 at 112.
             const float rate = c[P::TX_MTQC_POWER_MODE_SCALING] * c[P::TX_DATA_RATE];
             // The three circuits share one rate, so their slopes are summed before the
             // multiplication and their offsets are added after it.
             const float power = add(0, table, {"SER_AVCC", "PREDRV_AVCC", "COEFF_MUL_AVCC"}, "SLOPE") * rate;
             return add(power, table, {"SER_AVCC", "COEFF_MUL_AVCC", "PREDRV_AVCC"}, "OFFSET") * c[P::SCALE_AVCC_CMOS];
         }},
        {P::TX_MTQCAVTT_POWER,
         [](Cells& c) {
             if (!transmits(c[P::OPERATIONAL_MODE])) return 0.0f;
             const float rate = c[P::TX_MTQC_POWER_MODE_SCALING] * c[P::TX_DATA_RATE];
             return line(c.data.ChtxData, {"CLKBUF_AVTT"}, rate) * c[P::SCALE_AVTT_CML];
         }},
        {P::TX_MTQCAVCCAUX_POWER,
         [](Cells& c) {
             if (!transmits(c[P::OPERATIONAL_MODE])) return 0.0f;
             // The driver's line runs over the swing in mV, not over the data rate.
             return line(c.data.ChtxData, {"DRIVER_VCCAUX"}, c[P::TX_DIFFERENTIAL_SWING]) * c[P::SCALE_VCCAUX_CML];
         }},

        {P::PCS_VCCINT_160_RAW, [](Cells& c) { return line(c.data.PcsData, {"PCS_VCCINT"}, pcsRate(c)); }},
        {P::VCCINT_CH_PWR, [](Cells& c) { return c[P::SCALE_VCCINT_CMOS] * c[P::PCS_VCCINT_160_RAW]; }},

        {P::MTQCAVCC_LCPLL_PWR, lcpllAvccPower},
        {P::MTQCAVTT_LCPLL_PWR, lcpllAvttPower},
        {P::MTQCVCCAUX_LCPLL_PWR, lcpllVccauxPower},
        {P::PLL_MTQCAVCC_POWER, P::MTQCAVCC_LCPLL_PWR},
        {P::PLL_MTQCAVTT_POWER, P::MTQCAVTT_LCPLL_PWR},
        {P::PLL_MTQCVCCAUX_POWER, P::MTQCVCCAUX_LCPLL_PWR},

        {P::MTQCAVCC_COMMON_PWR, commonAvccPower},
        {P::MTQCAVTT_COMMON_PWR, commonAvttPower},
        {P::MTQCAVTT_CH_CLK_POWER,
         [](Cells& c) {
             // The clock here is the LCPLL frequency over HSCLK_DIVIDE_MODE, which is 1 or 2 and
             // so never divides by zero.
             return c[P::SCALE_AVTT_CML] *
                    line(c.data.ChClkData, {"PREPI_AVTT", "RXPI_AVTT", "RXCLKGEN_AVTT"}, c[P::HSCLK_OUTPUT_FREQUENCY]);
         }},
        {P::COMMON_MTQCAVCC_POWER, P::MTQCAVCC_COMMON_PWR},
        {P::COMMON_MTQCAVTT_POWER, sum({P::MTQCAVTT_COMMON_PWR, P::MTQCAVTT_CH_CLK_POWER})},

        // what the drivers and receivers draw from VCCAUX is in no rail
        {P::VCCINT_POWER, rail({P::VCCINT_CH_PWR})},
        {P::VCCINT_GT_POWER, rail({P::RX_VCCINT_GT_POWER})},
        {P::MTQCVCCAUX_POWER, rail({P::PLL_MTQCVCCAUX_POWER})},
        {P::MTQCAVCC_POWER,
         rail({P::RX_MTQCAVCC_POWER, P::TX_MTQCAVCC_POWER, P::PLL_MTQCAVCC_POWER, P::COMMON_MTQCAVCC_POWER})},
        {P::MTQCAVTT_POWER,
         rail({P::RX_MTQCAVTT_POWER, P::TX_MTQCAVTT_POWER, P::PLL_MTQCAVTT_POWER, P::COMMON_MTQCAVTT_POWER})},
        {P::TOTAL_POWER,
         sum({P::VCCINT_POWER, P::MTQCAVCC_POWER, P::MTQCAVTT_POWER, P::MTQCVCCAUX_POWER, P::VCCINT_GT_POWER})},
    });
    countGroups();
    // The two input frequencies reuse the helpers of the LCPLL row and so read 0 for a direction
    // that is off. The highest data rates follow SPEEDGRADE, whose default of -3 selects
    // "SPEED_3".
    onRequest({
        {P::VCCINT_GT, 0.78f},
        {P::RX_DATA_PATH, 160},
        {P::TX_DATA_PATH, 160},
        {P::SPEEDGRADE, -3},
        {P::RX_INPUT_FREQUENCY, receiverVco},
        {P::TX_INPUT_FREQUENCY, transmitterVco},
        {P::MAX_NRZ_DATARATE, [](Cells& c) { return c.data.NrzDatarates("MAX", speedKey(c)); }},
        {P::MAX_PAM4_DATARATE, [](Cells& c) { return c.data.Pam4Datarates("MAX", speedKey(c)); }},
    });
}
