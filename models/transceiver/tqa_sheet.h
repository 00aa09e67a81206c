/*
 * Computes the power of a TQA or TQB channel rail by rail. The data rates lead to PLL outputs, VCO
 * frequencies and input clocks; these and the settings give the power of receiver, transmitter,
 * PLLs and common circuits, which are summed for each rail and then in total. The template is
 * filled in with a store and a set of tables by the two models. A model derived from it has to add
 * the rows for MTQAAVCC_COMMON_PWR and MTQAAVTT_COMMON_PWR, which are read here but not set.
 */
#pragma once

#include "models/transceiver/transceiver.h"

// What TQA and TQB have in common, which is nearly all.

// Powers are in mW, rates in Gb/s, swings in mV. A circuit's name ends in its rail; SLOPE and OFFSET make a line over a
// rate.
class QELMTqaTables : public QELMTables {
  public:
    QELM_TABLE(float, ChtxFixedPowerData, "CHTX_FIXED_POWER_DATA")  // circuit
    QELM_TABLE(float, ChtxData, "CHTX_DATA")                        // circuit; SLOPE, OFFSET
    QELM_TABLE(float, ChrxFixedPowerData, "CHRX_FIXED_POWER_DATA")  // circuit; CHRX_DFE, CHRX_LPM
    QELM_TABLE(float, ChrxLpmData, "CHRX_LPM_DATA")                 // circuit; SLOPE, OFFSET
    QELM_TABLE(float, ChrxDfeData, "CHRX_DFE_DATA")                 // the same
    QELM_TABLE(float, ChClkData, "CH_CLK_DATA")                     // the same
    QELM_TABLE(float, PcsadaptData, "PCSADAPT_DATA")                // the same
    QELM_TABLE(float, LcpllData, "LCPLL_DATA")
    QELM_TABLE(float, RpllData, "RPLL_DATA")  // circuit; SLOPE, OFFSET
    QELM_TABLE(float, CommonData, "COMMON_DATA")
    QELM_TABLE(float, PvtScalingData, "PVT_SCALING_DATA")
};

// Only floats and strings are shared. Each model's own slots add the integers, among them the data
// paths and TX_DIFFERENTIAL_SWING that the sheet reads. The aliases at the end name the three
// rails without their prefix.
struct QELMTqaSlots {
    QELM_SLOTS(Float, (MTQAAVCC, MTQAAVTT, MTQAVCCAUX, RX_DATA_RATE, TX_DATA_RATE, VCCINT),
               (COMMON_MTQAAVCC_POWER, COMMON_MTQAAVTT_POWER, MTQAAVCC_POWER, MTQAAVTT_POWER, MTQAVCCAUX_POWER,
                PLL_MTQAAVCC_POWER, PLL_MTQAAVTT_POWER, PLL_MTQAVCCAUX_POWER, RX_MTQAAVCC_POWER, RX_MTQAAVTT_POWER,
                TOTAL_POWER, TX_MTQAAVCC_POWER, TX_MTQAAVTT_POWER, VCCINT_CH_PWR, VCCINT_POWER),
               (LCPLL_FREQUENCY, MTQAAVCC_COMMON_PWR, MTQAAVCC_EYESCAN_POWER, MTQAAVCC_LCPLL_PWR, MTQAAVCC_RPLL_PWR,
                MTQAAVCC_RX_POWER_DFE, MTQAAVCC_RX_POWER_LPM, MTQAAVTT_CH_CLK_POWER, MTQAAVTT_COMMON_PWR,
                MTQAAVTT_EYESCAN_POWER, MTQAAVTT_LCPLL_PWR, MTQAAVTT_RPLL_PWR, MTQAAVTT_RX_POWER_DFE,
                MTQAAVTT_RX_POWER_LPM, MTQAVCCAUX_LCPLL_PWR, PCSADAPT_VCCINT_40_RAW, QPLL0_RX, QPLL0_TX, QPLL1_RX,
                QPLL1_TX, RPLL_FREQUENCY, RX_INPUT_FREQUENCY, RX_MULT_FACTOR_PCSADAPT, RX_VCO_LCPLL, RX_VCO_RPLL,
                SCALE_AVCC_CML, SCALE_AVCC_CMOS, SCALE_AVTT_CML, SCALE_AVTT_CMOS, SCALE_VCCAUX_CML, SCALE_VCCAUX_CMOS,
                SCALE_VCCINT_CMOS, TX_INPUT_FREQUENCY, TX_MULT_FACTOR_PCSADAPT, TX_VCO_LCPLL, TX_VCO_RPLL))
    // OPERATIONAL_MODE: "TRANSCEIVER", "RECEIVER" or "TRANSMITTER"; POWER_MODE: "LOW_POWER" or "DFE"
    // clock sources: "LCPLL" or "RPLL"; data modes: "8b/10b" or another coding; the others: "ON" or "OFF"
    QELM_SLOTS(String,
               (ACJTAG, EYESCAN, OOB, OPERATIONAL_MODE, POWER_MODE, RX_CLOCK_SOURCE, RX_DATA_MODE, TX_CLOCK_SOURCE,
                TX_DATA_MODE),
               (), ())
    static constexpr FloatEnum AVCC = MTQAAVCC, AVTT = MTQAAVTT, VCCAUX = MTQAVCCAUX;
};

// P supplies the slots and Data the tables. Data has to derive from QELMTqaTables, because the
// receivers' tables are passed around as pointers to its members.
template <typename P, typename Data>
class QELMTqaSheet : public QELMTransceiverSheet<P, Data> {
    using Sheet = QELMTransceiverSheet<P, Data>;

  public:
    using typename Sheet::Cells;

  protected:
    using Sheet::rail;
    using Sheet::sum;

    // Runs before the constructor of the derived model, so the shared rows are there when the
    // model adds its own.
    QELMTqaSheet() {
        // The receiver and the transmitter get the same rows under mirrored names, so a change to
        // their clocks is made once.
        for (std::string direction : {"RX", "TX"}) addDirection(direction);
        // The call needs this-> because rows comes from a base that depends on the template
        // parameters.
        this->rows({
            {P::TX_DIFFERENTIAL_SWING, 250},
            {P::POWER_MODE, "LOW_POWER"},
            {P::OOB, "OFF"},
            {P::EYESCAN, "OFF"},

            {P::LCPLL_FREQUENCY, [](Cells& c) { return frequency(c, "LCPLL", P::RX_VCO_LCPLL, P::TX_VCO_LCPLL); }},
            {P::RPLL_FREQUENCY, [](Cells& c) { return frequency(c, "RPLL", P::RX_VCO_RPLL, P::TX_VCO_RPLL); }},

            {P::MTQAAVCC_RX_POWER_DFE, avccReceiver("LOW_POWER", "CHRX_DFE", &Data::ChrxDfeData)},
            {P::MTQAAVCC_RX_POWER_LPM, avccReceiver("DFE", "CHRX_LPM", &Data::ChrxLpmData)},
            {P::MTQAAVTT_RX_POWER_DFE, avttReceiver("LOW_POWER", "CHRX_DFE", &Data::ChrxDfeData)},
            {P::MTQAAVTT_RX_POWER_LPM, avttReceiver("DFE", "CHRX_LPM", &Data::ChrxLpmData)},
            {P::RX_MTQAAVCC_POWER, sum({P::MTQAAVCC_RX_POWER_DFE, P::MTQAAVCC_RX_POWER_LPM})},
            {P::RX_MTQAAVTT_POWER, sum({P::MTQAAVTT_RX_POWER_DFE, P::MTQAAVTT_RX_POWER_LPM})},

            {P::TX_MTQAAVCC_POWER,
             [](Cells& c) {
                 // Written 0.0f and not 0, because a lambda with several returns must deduce the
                 // same type from each.
                 if (!qelm::transmits(c[P::OPERATIONAL_MODE])) return 0.0f;
                 return c[P::SCALE_AVCC_CMOS] *
                        qelm::line(c.data.ChtxData, {"SER_AVCC", "PREDRV_AVCC"}, c[P::TX_DATA_RATE]);
             }},
            {P::TX_MTQAAVTT_POWER,
             [](Cells& c) {
                 if (!qelm::transmits(c[P::OPERATIONAL_MODE])) return 0.0f;
                 // This line runs over the swing in mV, not over the data rate, so it cannot share
                 // a call with the clock buffer below.
                 const float driver = qelm::line(c.data.ChtxData, {"DRIVER_AVTT"}, c[P::TX_DIFFERENTIAL_SWING]) +
                                      c.data.ChtxFixedPowerData("DRVBIAS_VCCAUX");
                 // Starts from the driver's power and adds the clock buffer's line over the data
                 // rate, so that one scale applies to both.
                 return c[P::SCALE_AVTT_CML] *
                        qelm::addLine(driver, c.data.ChtxData, {"CLKBUF_AVTT"}, c[P::TX_DATA_RATE]);
             }},

            {P::PCSADAPT_VCCINT_40_RAW,
             [](Cells& c) { return qelm::line(c.data.PcsadaptData, {"PCS_VCCINT"}, Sheet::pcsRate(c)); }},
            {P::VCCINT_CH_PWR,
             [](Cells& c) {
                 // The busier direction decides and the two are not added. A direction that is off
                 // has a factor of 0 and so never wins over one that is on.
                 const float factor = std::max(c[P::RX_MULT_FACTOR_PCSADAPT], c[P::TX_MULT_FACTOR_PCSADAPT]);
                 return c[P::SCALE_VCCINT_CMOS] * (c[P::PCSADAPT_VCCINT_40_RAW] * factor);
             }},

            {P::MTQAAVCC_EYESCAN_POWER,
             [](Cells& c) {
                 // Only the exact text "OFF" switches this off; any other value counts as on.
                 if (c[P::EYESCAN] == "OFF") return 0.0f;
                 // Half the power of the DFE sampler, whatever the power mode is.
                 return sampler(c, &Data::ChrxDfeData) * 0.5f * c[P::SCALE_AVCC_CMOS];
             }},
            {P::MTQAAVTT_EYESCAN_POWER,
             [](Cells& c) {
                 if (c[P::EYESCAN] == "OFF") return 0.0f;
                 // The fixed part and the part that grows with the rate are added first, so that
                 // the half and the scale apply to both.
                 const float power = qelm::addLine(c.data.ChrxFixedPowerData("I2V_AVTT", "CHRX_DFE"),
                                                   c.data.ChrxDfeData, {"CAPFF_HTAPS_AVTT"}, c[P::RX_DATA_RATE]);
                 return power * 0.5f * c[P::SCALE_AVTT_CML];
             }},

            {P::MTQAAVCC_RPLL_PWR, rpll("CPLL_AVCC", P::SCALE_AVCC_CMOS)},
            {P::MTQAAVTT_RPLL_PWR, rpll("CPLL_AVTT", P::SCALE_AVTT_CML)},
            {P::MTQAAVCC_LCPLL_PWR, [](Cells& c) { return usesLcpll(c) ? Sheet::lcpllAvccPower(c) : 0; }},
            {P::MTQAAVTT_LCPLL_PWR, [](Cells& c) { return usesLcpll(c) ? Sheet::lcpllAvttPower(c) : 0; }},
            {P::MTQAVCCAUX_LCPLL_PWR,
             [](Cells& c) {
                 // here a clock source that is neither PLL counts as the LCPLL
                 const bool isUsed = (qelm::receives(c[P::OPERATIONAL_MODE]) && c[P::RX_CLOCK_SOURCE] != "RPLL") ||
                                     (qelm::transmits(c[P::OPERATIONAL_MODE]) && c[P::TX_CLOCK_SOURCE] != "RPLL");
                 return isUsed ? Sheet::lcpllVccauxPower(c) : 0;
             }},
            {P::PLL_MTQAAVCC_POWER, sum({P::MTQAAVCC_RPLL_PWR, P::MTQAAVCC_LCPLL_PWR})},
            {P::PLL_MTQAAVTT_POWER, sum({P::MTQAAVTT_RPLL_PWR, P::MTQAAVTT_LCPLL_PWR})},
            {P::PLL_MTQAVCCAUX_POWER, P::MTQAVCCAUX_LCPLL_PWR},

            {P::MTQAAVTT_CH_CLK_POWER,
             [](Cells& c) {
                 auto const& table = c.data.ChClkData;
                 // Slopes are split by direction because the two clocks can differ. A direction
                 // that is off has a frequency of 0, so its slopes drop out, while the offsets
                 // added below stay.
                 const float power =
                     qelm::add(0, table, {"PREPI_AVTT", "RXPI_AVTT", "RXCLKGEN_AVTT"}, "SLOPE") *
                         c[P::RX_INPUT_FREQUENCY] +
                     c[P::TX_INPUT_FREQUENCY] * qelm::add(0, table, {"TXPI_AVTT", "TXCLKGEN_AVTT"}, "SLOPE");
                 return c[P::SCALE_AVTT_CML] *
                        qelm::add(power, table,
                                  {"PREPI_AVTT", "TXPI_AVTT", "TXCLKGEN_AVTT", "RXPI_AVTT", "RXCLKGEN_AVTT"}, "OFFSET");
             }},
            {P::COMMON_MTQAAVCC_POWER, sum({P::MTQAAVCC_COMMON_PWR, P::MTQAAVCC_EYESCAN_POWER})},
            {P::COMMON_MTQAAVTT_POWER,
             sum({P::MTQAAVTT_COMMON_PWR, P::MTQAAVTT_CH_CLK_POWER, P::MTQAAVTT_EYESCAN_POWER})},

            {P::VCCINT_POWER, rail({P::VCCINT_CH_PWR})},
            {P::MTQAVCCAUX_POWER, rail({P::PLL_MTQAVCCAUX_POWER})},
            {P::MTQAAVCC_POWER,
             rail({P::RX_MTQAAVCC_POWER, P::TX_MTQAAVCC_POWER, P::PLL_MTQAAVCC_POWER, P::COMMON_MTQAAVCC_POWER})},
            {P::MTQAAVTT_POWER,
             rail({P::RX_MTQAAVTT_POWER, P::TX_MTQAAVTT_POWER, P::PLL_MTQAAVTT_POWER, P::COMMON_MTQAAVTT_POWER})},
            {P::TOTAL_POWER, sum({P::VCCINT_POWER, P::MTQAAVCC_POWER, P::MTQAAVTT_POWER, P::MTQAVCCAUX_POWER})},
        });
    }

  private:
    using Table = decltype(&QELMTqaTables::ChrxDfeData);

    // The inputs and clocks of the receiver or the transmitter.
    void addDirection(std::string const& direction) {
        // Builds slot names from text: "RX" and "_DATA_RATE" give RX_DATA_RATE. The compiler does
        // not check such a name, so a slot that is renamed has to be renamed here too. The
        // reference capture is fine since slot is used only while this method runs.
        const auto slot = [&](std::string const& name) { return Sheet::floatSlot(direction + name); };
        const auto isOn = direction == "RX" ? qelm::receives : qelm::transmits;
        const auto source = Sheet::stringSlot(direction + "_CLOCK_SOURCE");
        const auto coding = Sheet::stringSlot(direction + "_DATA_MODE");
        const auto width = Sheet::intSlot(direction + "_DATA_PATH");
        const auto rate = slot("_DATA_RATE");
        const auto lcpll = slot("_VCO_LCPLL");
        const auto rpll = slot("_VCO_RPLL");
        // Here the direction ends the name instead of starting it, so the slot helper does not
        // fit.
        const auto output0 = Sheet::floatSlot("QPLL0_" + direction);
        const auto output1 = Sheet::floatSlot("QPLL1_" + direction);
        // Captures by value, as the formulas below do, because they run after this method has
        // returned and its locals are gone.
        const auto output = [=](Cells& c) { return lcpllOutput(c, c[rate]); };
        this->rows({
            {source, "LCPLL"},
            {coding, "8b/10b"},
            {width, 32},
            {rate, 8.0f},

            {output0, output},
            {output1, output},
            {lcpll,
             [=](Cells& c) {
                 // Only "RPLL" turns the LCPLL off for a direction that is on. A source that is
                 // neither PLL passes this test and ends at lcpllVco.
                 if (!isOn(c[P::OPERATIONAL_MODE]) || c[source] == "RPLL") return 0.0f;
                 // A negative output means that no multiple of the rate fits the VCO, so it must
                 // not be taken as a frequency.
                 if (c[source] == "LCPLL" && c[output1] >= 0) return c[output1];
                 return Sheet::lcpllVco(c, c[output0]);
             }},
            {rpll, [=](Cells& c) { return isOn(c[P::OPERATIONAL_MODE]) ? rpllVco(c, c[rate]) : 0; }},
            {slot("_INPUT_FREQUENCY"),
             [=](Cells& c) {
                 if (!isOn(c[P::OPERATIONAL_MODE])) return 0.0f;
                 // A source other than "LCPLL" takes the RPLL value, even when it is not "RPLL".
                 return c[source] == "LCPLL" ? c[lcpll] : c[rpll];
             }},
            {slot("_MULT_FACTOR_PCSADAPT"),
             [=](Cells& c) {
                 // The test on the width keeps the division below from a zero data path. The
                 // result is a double here, so the early return is 0.0 without the f.
                 if (!isOn(c[P::OPERATIONAL_MODE]) || c[width] <= 0) return 0.0;
                 // Rescales a figure for 40 bits to the actual width. With 8b/10b, 32 bits give
                 // 0.8 * 40 / 32 = 1 and 16 bits give 0.8 * 40 / 16 = 2; with another coding, 64
                 // bits give 2 * 40 / 64 = 1.25.
                 const double factor = c[coding] == "8b/10b" ? (c[width] <= 32 ? 0.8 : 1.6) : (c[width] <= 40 ? 1 : 2);
                 return factor * (40.0f / c[width]);
             }},
        });
    }

    // Half the first multiple of the data rate that the VCO reaches; -0.5 when there is none.
    static float lcpllOutput(Cells& c, float rate) {
        const float highest = c.data.CommonData("LCPLL_VCO_MAX");
        // Both limits belong to the range.
        const auto isReached = [&](float f) { return c.data.CommonData("LCPLL_VCO_MIN") <= f && f <= highest; };
        // At or above the upper limit only halving is tried. With a range of 8 to 16, taken as an
        // example, a rate of 20 gives 10, and a rate of 40 gives -0.5 because 20 is still too
        // high.
        if (rate >= highest) return isReached(0.5f * rate) ? 0.5f * rate : -0.5f;
        // The multiples go upwards, so the lowest VCO frequency in range wins. In the same example
        // a rate of 3 fails at 3 and 6, fits at 12 and returns 6.
        for (float multiple : {1, 2, 4, 8, 16}) {
            if (isReached(rate * multiple)) return 0.5f * (rate * multiple);
        }
        // The caller recognises this value by its sign.
        return -0.5f;
    }
    static float rpllVco(Cells& c, float rate) {
        // Only the lower limit is tested. If it were 4, a rate of 10 would run at 5 and a rate of
        // 2.5 at 5, while 1.5 would pass through 0.75, 1.5 and 3 and end at 6.
        const float lowest = c.data.CommonData("RPLL_VCO_MIN");
        for (float multiple : {0.5f, 1.0f, 2.0f}) {
            if (rate * multiple >= lowest) return rate * multiple;
        }
        return rate * 4;
    }

    static bool receivesFrom(Cells& c, char const* pll) {
        // The operator compares the text and not the pointer, since the cell holds a std::string.
        return qelm::receives(c[P::OPERATIONAL_MODE]) && c[P::RX_CLOCK_SOURCE] == pll;
    }
    static bool transmitsFrom(Cells& c, char const* pll) {
        return qelm::transmits(c[P::OPERATIONAL_MODE]) && c[P::TX_CLOCK_SOURCE] == pll;
    }
    // One direction is enough, and two do not count twice, because both share the one LCPLL.
    static bool usesLcpll(Cells& c) { return receivesFrom(c, "LCPLL") || transmitsFrom(c, "LCPLL"); }
    // What a PLL runs at, 0 when neither direction takes its clock from it.
    static float frequency(Cells& c, char const* pll, typename P::FloatEnum rx, typename P::FloatEnum tx) {
        // When both directions use the PLL, the higher frequency stands for it.
        return std::max(receivesFrom(c, pll) ? c[rx] : 0, transmitsFrom(c, pll) ? c[tx] : 0);
    }
    static auto rpll(char const* circuit, typename P::FloatEnum scale) {
        return [=](Cells& c) {
            // Without this test an unused RPLL would still be charged the offset of its line.
            return c[P::RPLL_FREQUENCY] > 0 ? qelm::line(c.data.RpllData, {circuit}, c[P::RPLL_FREQUENCY]) * c[scale]
                                            : 0;
        };
    }

    static float sampler(Cells& c, Table table) {
        // The table is a member pointer, so the same two circuits can be read from the DFE or the
        // LPM coefficients.
        return qelm::line(c.data.*table, {"DES_AVCC", "CDR_AVCC"}, c[P::RX_DATA_RATE]);
    }
    // A receiver is on in every power mode but that of the other one.
    static auto avccReceiver(char const* otherMode, char const* key, Table table) {
        return [=](Cells& c) {
            // "LOW_POWER" leaves only the LPM receiver on and "DFE" only the DFE receiver. In any
            // other mode both give a value, and the RX rows add them.
            if (!qelm::receives(c[P::OPERATIONAL_MODE]) || c[P::POWER_MODE] == otherMode) return 0.0f;
            // Kept apart from the sampler because the two parts have different scales, CML here
            // and CMOS there.
            const float taps = qelm::addLine(c.data.ChrxFixedPowerData("DAC_AVCC", key), c.data.*table,
                                             {"CAPFF_HTAPS_AVCC"}, c[P::RX_DATA_RATE]);
            return c[P::SCALE_AVCC_CMOS] * sampler(c, table) + taps * c[P::SCALE_AVCC_CML];
        };
    }
    static auto avttReceiver(char const* otherMode, char const* key, Table table) {
        return [=](Cells& c) {
            if (!qelm::receives(c[P::OPERATIONAL_MODE]) || c[P::POWER_MODE] == otherMode) return 0.0f;
            auto const& fixed = c.data.ChrxFixedPowerData;
            // OOB and ACJTAG add their fixed power only when they read exactly "ON"; the
            // common-mode entry is added in either case.
            float power = (c[P::OOB] == "ON" ? fixed("OOB_AVTT", key) : 0) + fixed("VCM_AVTT", key);
            if (c[P::ACJTAG] == "ON") power += fixed("ACJTAG_AVTT", key);
            power = qelm::add(power, fixed, {"I2V_AVTT", "CTLE_AVTT", "SUMMER_AVTT"}, key);
            // The part that depends on the rate comes last, on top of the fixed power, and one
            // scale covers the sum.
            return c[P::SCALE_AVTT_CML] * qelm::addLine(power, c.data.*table, {"CAPFF_HTAPS_AVTT"}, c[P::RX_DATA_RATE]);
        };
    }
};
