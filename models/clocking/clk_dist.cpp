/*
 * Computes the power of a clock's distribution network on two rails, and that of its buffer
 * separately. A table lists the kinds of segments on each rail, and the constructor turns every
 * entry into model rows: a count, a current and, for each rail, a power that sums the currents.
 */
#include "models/clocking/clk_dist.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraClkDistData)
QELM_GLOBAL_OBJECT(QELMKelvraClkDistModel)

namespace {

using P = QELMKelvraClkDistParams;
using Cells = QELMKelvraClkDistModel::Cells;

struct Segments {
    P::FloatEnum current;
    P::IntEnum count;
    char const* kind;
    int share = 1;  // LEAF_N draws an Nth of a LEAF
};

struct Network {
    P::FloatEnum voltage;
    char const* rail;
    P::FloatEnum power;
    std::initializer_list<Segments> segments;
};

// The formulas below keep references to these entries, so the table must outlive the model; it
// can't become a local of the constructor.
constexpr Network networks[] = {
    {P::VCCRAM,
     "VCCRAM",
     P::CLK_NETWORK_VCCRAM_PWR,
     {
         {P::HR_CUR, P::HR_COUNT, "HR"},
         {P::VR_CUR, P::VR_COUNT, "VR"},
         {P::VR_MDLX_CUR, P::VR_MDLX_COUNT, "VR_MDLX"},
         {P::VD_CUR, P::VD_COUNT, "VD"},
         {P::VD_MDLX_CUR, P::VD_MDLX_COUNT, "VD_MDLX"},
         {P::VD_L1_CUR, P::VD_L1_COUNT, "VD_L1"},
         {P::VD_L2_CUR, P::VD_L2_COUNT, "VD_L2"},
         {P::HD_CUR, P::HD_COUNT, "HD"},
         {P::HD_HSR_CUR, P::HD_HSR_COUNT, "HD_HSR"},
     }},
    {P::VCCINT,
     "VCCINT",
     P::CLK_NETWORK_VCCINT_PWR,
     {
         {P::HD_LOC_CUR, P::HD_LOC_COUNT, "HD_LOC"},
         {P::LEAF_1_CUR, P::LEAF_1_COUNT, "LEAF"},
         {P::LEAF_2_CUR, P::LEAF_2_COUNT, "LEAF", 2},
         {P::LEAF_4_CUR, P::LEAF_4_COUNT, "LEAF", 4},
         {P::LEAF_8_CUR, P::LEAF_8_COUNT, "LEAF", 8},
     }},
};

// What one segment or buffer draws at 1000 MHz: between gated and running.
float current(Cells& c, std::string_view kind) {
    // With a gating probability of 0.25, a quarter of the gated current is added to three quarters
    // of the ungated one.
    const float gated = c[P::GATING_PROB];
    return gated * c.data.Current(kind, "GATED") + (1 - gated) * c.data.Current(kind, "UNGATED");
}

}  // namespace

QELMKelvraClkDistModel::QELMKelvraClkDistModel() {
    rows({
        {P::CLOCK_FREQ, 200.0f},
        {P::GATING_PROB, 0.0f},
        {P::VCCINT, 0.72f},
        {P::VCCRAM, 0.72f},
        {P::BUF_TYPE, "NO_BUFFER"},

        {P::BUFFER_CUR,
         [](Cells& c) {
             const double scale = ratioOf(c[P::VCCRAM], c.data.SimVoltage("VCCRAM"));
             return current(c, c[P::BUF_TYPE]) * (c[P::CLOCK_FREQ] / 1000 * scale);
         }},
        {P::CLK_BUF_VCCRAM_PWR, [](Cells& c) { return c[P::BUFFER_CUR] * c[P::VCCRAM]; }},
    });
    for (Network const& network : networks) {
        for (Segments const& segments : network.segments) {
            // The local HD segments get no default of 0, as their row at the end takes the count
            // from HD.
            if (segments.count != P::HD_LOC_COUNT) row({segments.count, 0});
            row({segments.current, [&network, &segments](Cells& c) {
                     const double scale = ratioOf(c[network.voltage], c.data.SimVoltage(network.rail));
                     const float all = current(c, segments.kind) * (c[segments.count] * c[P::CLOCK_FREQ] * scale);
                     // Eight LEAF_4 segments at 500 MHz, before voltage scaling, draw 8 * 500 /
                     // (1000 * 4) = 1 times the LEAF current.
                     return all / (1000.0 * segments.share);
                 }});
        }
        row({network.power, [&network](Cells& c) {
                 float sum = 0;
                 for (Segments const& segments : network.segments) sum += c[segments.current];
                 return sum * c[network.voltage];
             }});
    }
    row({P::HD_LOC_COUNT, P::HD_COUNT});
}
