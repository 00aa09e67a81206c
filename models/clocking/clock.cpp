/*
 * Turns the fan-out of one clock and the resources of the device into counts of network segments
 * and slices. The fan-out gives the sites that the clock reaches, and their share of all sites
 * goes through a saturating curve, which scales the largest numbers of segments and leaves. The
 * same sites, less those of RAMs and DSPs, give the slices, part of which is then assigned to LUT
 * RAMs and shift registers. The formulas read each other's results through the cells, and the
 * remaining rows are fixed assumptions.
 */
#include "models/clocking/clock.h"

#include <cmath>

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraClockData)
QELM_GLOBAL_OBJECT(QELMKelvraClockModel)

namespace {

using P = QELMKelvraClockParams;
using Cells = QELMKelvraClockModel::Cells;

// Used or available, whichever is more; never 0.
float count(Cells& c, P::IntEnum used, P::IntEnum available) { return QELMHelperUtils::MAX(c[used], c[available]); }
// These four totals feed both TOTAL_SITES and MAX_LEAFS, so the reach of the clock and its leaves
// rest on the same resources. With 500 flip-flops used and 400 available, both see 500.
float ffs(Cells& c) { return count(c, P::NUM_FFS, P::AVAIL_FFS); }
float brams(Cells& c) { return count(c, P::NUM_BRAMS, P::AVAIL_BRAMS); }
float jrams(Cells& c) { return count(c, P::NUM_JRAMS, P::AVAIL_JRAMS); }
float dsps(Cells& c) { return count(c, P::NUM_DSPS, P::AVAIL_DSPS); }

// How much of the network a clock occupies that reaches this share of the sites.
float utilisation(Cells& c) { return 1 - std::pow(c.data.VarData("VAR1"), c.data.VarData("VAR2") * c[P::SITE_UTIL]); }

// The horizontal segments that it takes.
float segments(Cells& c) { return c[P::MAX_HDIST] * c[P::HDIST_UTIL]; }

// The slices whose LUTs are used in one way, out of those with clocked LUTs or flip-flops.
double slicesOf(Cells& c, P::IntEnum use) {
    // Ends early for a use that does not occur. Past this line the sum below is above 0, as c[use]
    // is one of its terms and counts are not negative.
    if (c[use] <= 0) return 0;
    const double all = c[P::LUTRAMS_USING_CLK] + c[P::FFS_USING_CLK] + c[P::SRLS_USING_CLK];
    // For example, 30 LUT RAMs beside 60 flip-flops and 10 shift registers take 0.3 of the slices:
    // 15 out of 50.
    return c[P::SLICES] * ratioOf(c[use], all);
}

}  // namespace

QELMKelvraClockModel::QELMKelvraClockModel() {
    // Starts one past FirstUIInt and stops before LastUIInt, so the two serve as bounds only. The
    // default of 1 also holds for BRAMS_USING_CLK, JRAMS_USING_CLK and DSPS_USING_CLK: left unset,
    // they take 3 sites from SLICES.
    for (auto input = nth(P::FirstUIInt, 1); input < P::LastUIInt; input = nth(input, 1)) row({input, 1});
    rows({
        {P::FANOUT_PER_SITE, 1.0f},

        // how far the clock reaches
        {P::TOTAL_SITES, [](Cells& c) { return ffs(c) * 0.0625f + brams(c) + jrams(c) + dsps(c); }},
        {P::SITES, [](Cells& c) { return ratioOf(c[P::FANOUT], c[P::FANOUT_PER_SITE]); }},
        {P::SITE_UTIL, [](Cells& c) { return ratioOf(c[P::SITES], c[P::TOTAL_SITES]); }},
        {P::MAX_HDIST, P::NUM_FSR},
        {P::MAX_LEAFS,
         [](Cells& c) {
             // Runs from left to right on floats, so 16 / 12 is no integer division of its own: 3
             // block RAMs give 4, not 3.
             const float byResources = ffs(c) * 16 / 3072 + brams(c) * 16 / 12 + jrams(c) * 16 / 12 + dsps(c) * 16 / 24;
             // Each unit of NUM_FSR adds 1536 / 48 = 32 before the last factor and thus 2 leaves;
             // 192 flip-flops add 1 before it and 0.0625 after it.
             return (static_cast<float>(c[P::NUM_FSR] * 1536) / 48 + byResources) * 0.0625f;
         }},
        {P::HDIST_UTIL, utilisation},
        {P::LEAF_UTIL, utilisation},
        {P::HD_COUNT, segments},
        {P::HD_LOC_COUNT, segments},
        {P::LEAF_1_COUNT, [](Cells& c) { return c[P::MAX_LEAFS] * c[P::LEAF_UTIL]; }},

        // the slices that it reaches
        {P::SLICES,
         [](Cells& c) {
             const float blocks = c[P::BRAMS_USING_CLK] + c[P::JRAMS_USING_CLK] + c[P::DSPS_USING_CLK];
             // Stops at 0 when the blocks outnumber the sites: 10 sites with 3 blocks leave 7
             // slices, with 12 blocks none.
             return c[P::SITES] >= blocks ? c[P::SITES] - blocks : 0;
         }},
        {P::NUM_CLOCKED_SLICES, P::SLICES},
        {P::NUM_FF_SLICES, P::SLICES},
        {P::NUM_LUTRAM_SLICES, [](Cells& c) { return slicesOf(c, P::LUTRAMS_USING_CLK); }},
        {P::NUM_SRL_SLICES, [](Cells& c) { return slicesOf(c, P::SRLS_USING_CLK); }},
        {P::AVG_CE_FF_GROUPS_PER_SLICE,
         [](Cells& c) {
             const float slices = c[P::SLICES];
             // Keeps the division below away from 0 slices. It has to be a double like the other
             // return, as the lambda's return type is deduced from both.
             if (slices <= 0) return 0.0;
             // The share of flip-flops in use at 16 for each slice: 80 in 10 slices give 0.5.
             const double filled = ratioOf(c[P::FFS_USING_CLK], slices * 16);
             return (1 - std::pow(c.data.VarData("VAR1"), filled * c.data.VarData("VAR2"))) * 4 * slices;
         }},

        // what the estimate takes as given
        {P::NUM_IMUX_SLICES, 1},
        {P::AVG_CE_IMUX_GROUPS_PER_SLICE, 3.0f},
        {P::PROB_CTRL_IMUX_USED, 0.1f},
        {P::PROB_SLICE_CE, 0.5f},
        {P::PROB_DUAL_EDGE_CLOCKING, 0.0f},
        {P::PROB_PDELAY_USED, 0.0f},
        {P::GATING_PROB, 0.0f},
        {P::BUF_TYPE, "NO_BUFFER"},
        {P::SPREAD_SPECTRUM, "ON"},
        {P::D_COUNTER, 1},
        {P::M_COUNTER, 10},
        {P::KVPHY_DIVIDE, 1},
    });
    // Steps from CLKOUT0_DIVIDE to CLKOUT6_DIVIDE, so these slots must stay adjacent and in order.
    for (unsigned output = 0; output < 7; ++output) row({nth(P::CLKOUT0_DIVIDE, output), 3});
    // The estimate puts the whole network into HD, HD_LOC and LEAF_1 segments. The other kinds are
    // inputs of the model in clk_dist.h, so they get an explicit 0.
    for (auto unused : {P::HR_COUNT, P::VR_COUNT, P::VR_MDLX_COUNT, P::HD_HSR_COUNT, P::VD_COUNT, P::VD_L1_COUNT,
                        P::VD_L2_COUNT, P::VD_MDLX_COUNT, P::LEAF_2_COUNT, P::LEAF_4_COUNT, P::LEAF_8_COUNT}) {
        row({unused, 0});
    }
}
