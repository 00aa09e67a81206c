/*
 * Estimates the power of the I/Os in a nibble, split into receiving, transmitting and
 * bidirectional ones. Coefficients become slice currents; each I/O then bears its own slice and a
 * share of the idle slices, the tri-state control and the nibble control, and POWER_SCALING turns
 * the sum into power. RP_TOTAL_POWER multiplies these shares by the counts again, while
 * RP_TOTAL_POWER_COE adds up the same terms directly, so a change to one path must be made in the
 * other too.
 */
#include "models/io/kphy.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraKphyData)
QELM_GLOBAL_OBJECT(QELMKelvraKphyModel)

namespace {

using P = QELMKelvraKphyParams;
using Cells = QELMKelvraKphyModel::Cells;

constexpr int SLICES = 6;

// The I/Os of a nibble by what they do.
const struct Kind {
    // The rows of the table below follow the order of these fields. The last four share one type,
    // so the compiler would not notice two of them swapped.
    P::IntEnum count;
    P::FloatEnum bitslice;
    P::FloatEnum currentPerIo;
    P::FloatEnum powerPerIo;
    P::FloatEnum power;
} kinds[] = {
    {P::NUM_RX_IOS, P::RX_BITSLICE_CURRENT, P::RX_CURRENT_PER_IO, P::RX_POWER_PER_IO, P::RX_POWER},
    {P::NUM_TX_IOS, P::TX_BITSLICE_CURRENT, P::TX_CURRENT_PER_IO, P::TX_POWER_PER_IO, P::TX_POWER},
    {P::NUM_RXTX_IOS, P::RXTX_BITSLICE_CURRENT, P::RXTX_CURRENT_PER_IO, P::RXTX_POWER_PER_IO, P::RXTX_POWER},
};

std::int64_t ios(Cells& c) { return c[P::NUM_RX_IOS] + c[P::NUM_TX_IOS] + c[P::NUM_RXTX_IOS]; }

// What the idle slices of the nibble draw for each MHz: a little less than a slice of the kind in use.
float idleCurrent(Cells& c, Kind const& kind) {
    const float receive = c[P::RX_DP_DELTA_PER_BS_CURRENT];
    const float transmit = c[P::TX_DP_DELTA_PER_BS_CURRENT];
    const float delta = kind.count == P::NUM_RX_IOS   ? receive
                        : kind.count == P::NUM_TX_IOS ? transmit
                                                      : (receive + transmit) * 0.5f;
    // With 4 I/Os, a slice current of 3 and a delta of 1, the two idle slices draw (3 - 1) * 2 =
    // 4. The factor is meant for at most six I/Os; beyond that it turns negative.
    return (c[kind.bitslice] - delta) * (SLICES - ios(c));
}

}  // namespace

QELMKelvraKphyModel::QELMKelvraKphyModel() {
    rows({
        {P::CLOCK_FREQ, 4267.0f},
        {P::VCC_IO, 0.85f},
        {P::RX_DATA_WIDTH, 4},
        {P::TX_DATA_WIDTH, 4},

        {P::NUM_IOS_IN_NIBBLE, ios},
        {P::DATA_WIDTH_VALUE,
         [](Cells& c) {
             const float width = QELMHelperUtils::MAX(c[P::TX_DATA_WIDTH], c[P::RX_DATA_WIDTH]);
             // Widths up to 2 count as 4, which also keeps this divisor from being zero.
             return width <= 2 ? 4 : width;
         }},
        {P::POWER_SCALING,
         [](Cells& c) { return c[P::VCC_IO] * ratioOf(c[P::VCC_IO], c.data.BitsliceData("SIM_VOLTAGE")); }},

        {P::RXTX_BITSLICE_CURRENT,
         [](Cells& c) { return QELMHelperUtils::MAX(c[P::TX_BITSLICE_CURRENT], c[P::RX_BITSLICE_CURRENT]); }},
        {P::TX_TRI_CURRENT_PER_IO,
         [](Cells& c) {
             const auto transmitting = c[P::NUM_TX_IOS] + c[P::NUM_RXTX_IOS];
             const double rate = ratioOf(c[P::CLOCK_FREQ], c[P::DATA_WIDTH_VALUE]);
             // The nibble's tri-state current is shared by the I/Os that transmit, so multiplying
             // by their count later restores it once. Without any, the test avoids a division by
             // zero.
             return transmitting > 0 ? c[P::TX_BITSLICE_TRI_CURRENT] * rate / transmitting : 0;
         }},
        {P::BITSLICE_CONTROL_CURRENT_PER_IO,
         [](Cells& c) {
             const bool receives = c[P::NUM_RX_IOS] + c[P::NUM_RXTX_IOS] > 0;
             // One receiving or bidirectional I/O is enough to select the receive coefficient for
             // the whole nibble: 3 receivers and 1 transmitter each bear a quarter of it.
             const float control = c[receives ? P::RX_BITSLICE_CONTROL_CURRENT : P::TX_BITSLICE_CONTROL_CURRENT];
             return c[P::NUM_IOS_IN_NIBBLE] > 0 ? control * c[P::CLOCK_FREQ] / c[P::NUM_IOS_IN_NIBBLE] : 0;
         }},

        {P::RP_TOTAL_POWER, [](Cells& c) { return c[P::RX_POWER] + c[P::TX_POWER] + c[P::RXTX_POWER]; }},
        // the same from the coefficients, in one go
        {P::RP_TOTAL_POWER_COE,
         [](Cells& c) {
             float slices = 0;
             for (Kind const& kind : kinds) {
                 slices += c[kind.count] * c[kind.bitslice];
                 // A kind that is not in use must be skipped, since idleCurrent depends on the
                 // total of I/Os and would give a current even for a count of 0.
                 if (c[kind.count] != 0) slices += idleCurrent(c, kind);
             }
             const bool receives = c[P::NUM_RX_IOS] != 0 || c[P::NUM_RXTX_IOS] != 0;
             const bool transmits = c[P::NUM_TX_IOS] != 0 || c[P::NUM_RXTX_IOS] != 0;
             const float frequency = c[P::CLOCK_FREQ];
             const float triState = transmits ? c[P::TX_BITSLICE_TRI_CURRENT] : 0;
             // Makes the same choice as BITSLICE_CONTROL_CURRENT_PER_IO, with 0 for an empty
             // nibble.
             const float control = receives    ? c[P::RX_BITSLICE_CONTROL_CURRENT]
                                   : transmits ? c[P::TX_BITSLICE_CONTROL_CURRENT]
                                               : 0;
             const double switching = slices * frequency / 3;
             return c[P::POWER_SCALING] *
                    (control * frequency + (switching + ratioOf(triState * frequency, c[P::DATA_WIDTH_VALUE])));
         }},
        // whole nibbles, in which every I/O draws what a bidirectional one does
        {P::ZAM_TOTAL_POWER,
         [](Cells& c) {
             const float frequency = c[P::CLOCK_FREQ];
             // Divides by TX_DATA_WIDTH itself, so a width of 2 stays 2 here, unlike in
             // DATA_WIDTH_VALUE.
             const float triState = ratioOf(c[P::TX_BITSLICE_TRI_CURRENT] * frequency, c[P::TX_DATA_WIDTH]);
             const double control = c[P::RX_BITSLICE_CONTROL_CURRENT] * frequency + static_cast<double>(triState);
             // Rounds up: 7 I/Os make 7 / 6 = 1 full nibble and one for the remainder, so 2. Each
             // bears the control and tri-state currents in full, and idle slices add nothing.
             const auto nibbles = ios(c) / SLICES + (ios(c) % SLICES > 0);
             return (nibbles * control + ios(c) * c[P::RXTX_BITSLICE_CURRENT] * frequency / 3) * c[P::POWER_SCALING];
         }},
    });

    for (std::string current : {"RX_BITSLICE", "TX_BITSLICE", "TX_BITSLICE_TRI", "RX_BITSLICE_CONTROL",
                                "TX_BITSLICE_CONTROL", "RX_DP_DELTA_PER_BS", "TX_DP_DELTA_PER_BS"}) {
        // "RX_BITSLICE" fills RX_BITSLICE_CURRENT from the coefficient RX_BITSLICE_DATA. The key
        // is captured by value because the loop's string is gone when the formula runs.
        row({floatSlot(current + "_CURRENT"),
             [key = current + "_DATA"](Cells& c) { return c.data.BitsliceData(key); }});
    }
    // The formulas keep references to these entries, which works because the table is static and
    // outlives the loop.
    for (Kind const& kind : kinds) {
        rows({
            {kind.count, 0},
            {kind.currentPerIo,
             [&kind](Cells& c) {
                 const float third = c[P::CLOCK_FREQ] / 3;
                 if (c[kind.count] == 0) return 0.0f;
                 // At 300 MHz, 4 I/Os with a slice current of 3 and an idle current of 4 draw 300
                 // + 4 * 100 / 4 = 400 each.
                 return c[kind.bitslice] * c[P::CLOCK_FREQ] / 3 + idleCurrent(c, kind) * third / c[kind.count];
             }},
            {kind.powerPerIo,
             [&kind](Cells& c) {
                 // Receivers bear no tri-state current, in line with the divisor of
                 // TX_TRI_CURRENT_PER_IO, which leaves them out.
                 const float triState = kind.count == P::NUM_RX_IOS ? 0 : c[P::TX_TRI_CURRENT_PER_IO];
                 return (c[kind.currentPerIo] + triState + c[P::BITSLICE_CONTROL_CURRENT_PER_IO]) * c[P::POWER_SCALING];
             }},
            {kind.power, [&kind](Cells& c) { return c[kind.powerPerIo] * c[kind.count]; }},
        });
    }
}
