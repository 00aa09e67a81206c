#pragma once

#include "models/framework/model.h"

namespace qelm {

// The operational mode switches one direction off; a text that names none leaves both on.
inline bool receives(std::string const& operationalMode) { return operationalMode != "TRANSMITTER"; }
inline bool transmits(std::string const& operationalMode) { return operationalMode != "RECEIVER"; }

// Adds one coefficient of some circuits to a sum, from left to right.
template <typename Table>
float add(float sum, Table const& table, std::initializer_list<char const*> circuits, char const* coefficient) {
    for (char const* circuit : circuits) sum += table(circuit, coefficient);
    return sum;
}

// Adds what some circuits draw that follow a rate: a straight line.
template <typename Table>
float addLine(float sum, Table const& table, std::initializer_list<char const*> circuits, float rate) {
    return qelm::add(sum + qelm::add(0, table, circuits, "SLOPE") * rate, table, circuits, "OFFSET");
}
template <typename Table>
float line(Table const& table, std::initializer_list<char const*> circuits, float rate) {
    return qelm::addLine(0, table, circuits, rate);
}

}  // namespace qelm

// What the transceivers have in common. CHANNELS, AVCC, AVTT and VCCAUX stand for the slots of a store that carry the
// name of its transceiver. Powers are those of one channel, with its share of what several use.
template <typename P, typename Data>
class QELMTransceiverSheet : public QELMSheet<P, Data> {
    using Sheet = QELMSheet<P, Data>;

  public:
    using typename Sheet::Cells;
    using typename Sheet::FloatEnum;

  protected:
    QELMTransceiverSheet() {
        this->rows({
            {P::VCCINT, 0.7f},
            {P::AVCC, 0.88f},
            {P::AVTT, 1.2f},
            {P::VCCAUX, 1.5f},
            {P::CHANNELS, 1},
            {P::LCPLL_SHARING, 2},
            {P::OPERATIONAL_MODE, "TRANSCEIVER"},
            {P::ACJTAG, "OFF"},

            {P::SCALE_AVCC_CML, cmlScale(P::AVCC, 0.88)},
            {P::SCALE_AVCC_CMOS, cmosScale(P::AVCC, "MARGIN_FACTOR_1")},
            {P::SCALE_AVTT_CML, cmlScale(P::AVTT, 1.2)},
            {P::SCALE_VCCAUX_CML, cmlScale(P::VCCAUX, 1.5)},
            {P::SCALE_VCCINT_CMOS, cmosScale(P::VCCINT, "MARGIN_FACTOR_2")},
        });
        this->onRequest({
            {P::SCALE_AVTT_CMOS, P::SCALE_AVTT_CML},
            {P::SCALE_VCCAUX_CMOS, P::SCALE_VCCAUX_CML},
        });
    }

    // How many groups of channels are in use, and how many PLLs serve them.
    void countGroups() {
        this->onRequest({
            {P::NUM_DUAL, [](Cells& c) { return std::floor((c[P::CHANNELS] + 1) * 0.5f); }},
            {P::NUM_OCTALS, [](Cells& c) { return std::floor((c[P::CHANNELS] + 7) * 0.125f); }},
            {P::NUM_OF_LCPLL_USED,
             [](Cells& c) {
                 const float sharing = c[P::CHANNELS] > c[P::LCPLL_SHARING] ? c[P::LCPLL_SHARING] : 2;
                 return QELMHelperUtils::ROUNDUP(c[P::CHANNELS] / std::max(sharing, 1.0f), 0);
             }},
        });
    }

    // The formula of a rail: the sum of its parts, and 0 without channels.
    static auto rail(std::vector<FloatEnum> parts) {
        return [total = Sheet::sum(std::move(parts))](Cells& c) { return c[P::CHANNELS] < 1 ? 0 : total(c); };
    }

    static float pcsRate(Cells& c) {
        if (!qelm::receives(c[P::OPERATIONAL_MODE])) return c[P::TX_DATA_RATE];
        if (!qelm::transmits(c[P::OPERATIONAL_MODE])) return c[P::RX_DATA_RATE];
        return std::max(c[P::TX_DATA_RATE], c[P::RX_DATA_RATE]);
    }

    // The frequency at which the LCPLL runs for a direction; a negative one is out of its range.
    static float lcpllVco(Cells& c, float frequency) {
        return frequency >= 0 ? frequency : c.data.CommonData("LCPLL_VCO_MIN");
    }

    static float lcpllAvccPower(Cells& c) {
        return share(c.data.LcpllData("QPLL_AVCC") * c[P::SCALE_AVCC_CMOS], c[P::LCPLL_SHARING]);
    }
    static float lcpllAvttPower(Cells& c) {
        const float power = c[P::LCPLL_FREQUENCY] * c.data.LcpllData("HS_CLKDIST_AVTT_SLOPE") +
                            c.data.LcpllData("IQGEN_AVTT") + c.data.LcpllData("HS_CLKDIST_AVTT_OFFSET");
        return share(c[P::SCALE_AVTT_CML] * power, c[P::LCPLL_SHARING]);
    }
    static float lcpllVccauxPower(Cells& c) {
        return share(c[P::SCALE_VCCAUX_CML] * c.data.LcpllData("QPLL_VCCAUX"), c[P::LCPLL_SHARING]);
    }

    static float commonAvccPower(Cells& c) {
        return share(c[P::SCALE_AVCC_CML] * c.data.CommonData("REFCLK_AVCC"), c[P::CHANNELS]);
    }
    static float commonAvttPower(Cells& c) {
        return share(c[P::SCALE_AVTT_CML] * c.data.CommonData("BIAS_AVTT"), c[P::CHANNELS]);
    }

  private:
    // Power in current-mode logic follows the voltage, that in CMOS its square.
    static auto cmlScale(FloatEnum voltage, double nominal) {
        return [=](Cells& c) { return c[voltage] / nominal * c.data.PvtScalingData("MARGIN_FACTOR_1"); };
    }
    static auto cmosScale(FloatEnum voltage, char const* margin) {
        return [=](Cells& c) {
            const double scale = c[voltage] / 0.88;
            return scale * scale * c.data.PvtScalingData(margin);
        };
    }

    static float share(float power, std::int64_t channels) { return channels > 0 ? power / channels : 0; }
};
