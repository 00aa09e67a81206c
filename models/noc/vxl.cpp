/*
 * Works out what the vector array draws, as a sheet of formulas that read one another's results
 * through the cells c. The inputs first give a voltage scaling and a number of tiles. The row of
 * the kernel named by KERNEL_TYPE then leads to the core power, while memory, streams, shim and
 * the PLL's share on VCCAUX lead to the memory power. Their sum is the total, which is finally
 * split into a VCCAUX and a VCCINT part.
 */
#include "models/noc/vxl.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraVxlData)
QELM_GLOBAL_OBJECT(QELMKelvraVxlModel)

namespace {

using P = QELMKelvraVxlParams;
using Cells = QELMKelvraVxlModel::Cells;

float coefficient(Cells& c, char const* part) { return c.data.VxlData(part, "DYNAMIC"); }

// What so many equal parts draw at the clock of the array, when they are busy at this rate.
float clockedPower(Cells& c, P::IntEnum count, char const* part, float rate = 1) {
    // The voltage scaling is already in here, so a row that calls this must not apply it again.
    return c[count] * c[P::CLK_FREQ] * rate * coefficient(c, part) * c[P::VOLTAGE_SCALING];
}

// The end of the constructor makes a row from each entry. A new entry also has to be added to
// VXL_TILE_POWER, or its power reaches no total. FFT is not listed because its formula has no idle
// and scalar part.
const struct {
    P::FloatEnum power;
    char const* type;
    char const* vectorUnit;
} kernels[] = {
    {P::VXL_TILE_16_BIT, "Int16", "VXL_INT_CORE_POWER_16BIT"},
    {P::VXL_TILE_8_BIT, "Int8", "VXL_INT_CORE_POWER_8BIT"},
    {P::VXL_TILE_CPLX_BIT, "Complex", "VXL_INT_CORE_POWER_16BIT"},
    {P::VXL_TILE_FLOAT, "Floating", "VXL_FP_CORE_POWER"},
};

}  // namespace

QELMKelvraVxlModel::QELMKelvraVxlModel() {
    rows({
        {P::INTERNAL_DEVICE_NAME, "QT22K40"},
        {P::KERNEL_TYPE, "Int16"},
        {P::VCCINT, 0.8f},
        {P::CLK_FREQ, 975.0f},
        {P::CORE_LOAD, 0.0f},
        {P::INTERCONNECT_LOAD, 0.12f},
        {P::MEMORY_READ_WRITE_RATE, 0.0f},
        {P::VXL_CORES, 0},
        {P::NUM_MEMORY_BANKS, 0},
        {P::VXL_TILES, [](Cells& c) { return std::max(c[P::VXL_CORES], c[P::NUM_MEMORY_BANKS] / 8); }},
        {P::PL_INTERFACE_STREAMS, 0},
        {P::NOC_AXIMMS_INTERFACE_STREAMS, 0},

        {P::VOLTAGE_SCALING,
         [](Cells& c) { return voltageScaling(c[P::VCCINT], c.data.SimConditions("PSIM_VOLTAGE")); }},

        {P::VXL_TILE_FFT,
         [](Cells& c) {
             if (c[P::KERNEL_TYPE] != "FFT") return 0.0f;
             return c[P::VXL_CORES] * c[P::CLK_FREQ] * c[P::CORE_LOAD] * coefficient(c, "VXL_FFT_CORE_POWER");
         }},
        {P::VXL_TILE_POWER,
         [](Cells& c) {
             // At most one term differs from 0, as each tests KERNEL_TYPE. The terms come without
             // voltage scaling, which is applied here once for whichever kernel runs.
             return (c[P::VXL_TILE_16_BIT] + c[P::VXL_TILE_8_BIT] + c[P::VXL_TILE_FLOAT] + c[P::VXL_TILE_FFT] +
                     c[P::VXL_TILE_CPLX_BIT]) *
                    c[P::VOLTAGE_SCALING];
         }},
        {P::VXL_IDLE_POWER,
         [](Cells& c) {
             // VXL_TILES is an input too and may be set below VXL_CORES; the limit keeps that from
             // giving a negative power. Left to its formula, 4 cores and 64 banks make max(4, 64 /
             // 8) = 8 tiles, of which 4 are idle.
             const auto idle = std::max<std::int64_t>(c[P::VXL_TILES] - c[P::VXL_CORES], 0);
             return coefficient(c, "VXL_TILE_IDLE_POWER") * (idle * c[P::CLK_FREQ]) * c[P::VOLTAGE_SCALING];
         }},
        {P::VXL_PLL_VCCINT_POWER, [](Cells& c) { return coefficient(c, "PLL_POWER_VCCINT") * c[P::VOLTAGE_SCALING]; }},
        {P::VXL_CORE_POWER,
         [](Cells& c) {
             // Without cores the PLL and the idle tiles do not count either, even if memory banks
             // make VXL_TILES greater than 0.
             if (c[P::VXL_CORES] < 1) return 0.0f;
             return c[P::VXL_TILE_POWER] + c[P::VXL_PLL_VCCINT_POWER] + c[P::VXL_IDLE_POWER];
         }},

        {P::VXL_MEMORY_POWER,
         [](Cells& c) {
             return clockedPower(c, P::NUM_MEMORY_BANKS, "VXL_MEMORY_POWER", c[P::MEMORY_READ_WRITE_RATE]);
         }},
        {P::VXL_INTERCONNECT_STREAM_POWER,
         [](Cells& c) { return clockedPower(c, P::VXL_TILES, "STREAM_INTERCONNECT_POWER", c[P::INTERCONNECT_LOAD]); }},
        {P::VXL_PLL_VCCAUX_POWER,
         [](Cells& c) { return c[P::VXL_CORES] >= 1 ? coefficient(c, "PLL_POWER_VCCAUX") : 0; }},
        {P::VXL_PL_SHIM_POWER,
         [](Cells& c) { return clockedPower(c, P::PL_INTERFACE_STREAMS, "VXL_PL_INTERFACE_POWER"); }},
        {P::VXL_NOC_SHIM_POWER,
         [](Cells& c) { return clockedPower(c, P::NOC_AXIMMS_INTERFACE_STREAMS, "VXL_NOC_INTERFACE_POWER"); }},
        {P::VXL_SHIM_POWER, [](Cells& c) { return c[P::VXL_PL_SHIM_POWER] + c[P::VXL_NOC_SHIM_POWER]; }},
        {P::B_COLUMN_FACTOR, [](Cells& c) { return c.data.ShimData.getOrWarn(c[P::INTERNAL_DEVICE_NAME], "SHIM_B"); }},
        {P::VXL_SHIM_POWER_TOP,
         [](Cells& c) {
             const float columns =
                 QELMHelperUtils::IFERROR(c[P::B_COLUMN_FACTOR], 0) * coefficient(c, "VXL_SHIM_TOP_POWER_B");
             const float others = coefficient(c, "VXL_SHIM_C_POWER") + coefficient(c, "VXL_SHIM_TOP_POWER_C");
             // The coefficients apply in full at a clock of 1300 and shrink in proportion below
             // it: the default of 975 takes 0.75 of them.
             return c[P::CLK_FREQ] * (columns + others) * c[P::VOLTAGE_SCALING] / 1300;
         }},
        {P::VXL_MEM_POWER,
         [](Cells& c) {
             // Banks and streams that are set without any core add nothing to the total.
             if (c[P::VXL_CORES] < 1) return 0.0f;
             return c[P::VXL_MEMORY_POWER] + c[P::VXL_INTERCONNECT_STREAM_POWER] + c[P::VXL_PLL_VCCAUX_POWER] +
                    c[P::VXL_SHIM_POWER_TOP] + c[P::VXL_SHIM_POWER];
         }},

        {P::VXL_CORE_MEM_POWER, [](Cells& c) { return c[P::VXL_CORE_POWER] + c[P::VXL_MEM_POWER]; }},
        {P::TOTAL_POWER, P::VXL_CORE_MEM_POWER},
        {P::VXL_VCCAUX_POWER, P::VXL_PLL_VCCAUX_POWER},
        {P::VXL_VCCINT_POWER, [](Cells& c) { return c[P::VXL_CORE_MEM_POWER] - c[P::VXL_PLL_VCCAUX_POWER]; }},
    });
    // The lambda keeps a reference to its entry. That outlives the constructor only because
    // kernels has static storage; entries of a local table would have to be copied.
    for (auto const& kernel : kernels) {
        row({kernel.power, [&kernel](Cells& c) {
                 if (c[P::KERNEL_TYPE] != kernel.type) return 0.0f;
                 // This is for one core and one MHz. The load weights the vector unit alone, so a
                 // core at CORE_LOAD 0 still draws the idle and scalar parts.
                 const float core = c[P::CORE_LOAD] * coefficient(c, kernel.vectorUnit) +
                                    (coefficient(c, "VXL_TILE_IDLE_POWER") + coefficient(c, "VXL_TILE_SCALAR_POWER"));
                 return core * (c[P::VXL_CORES] * c[P::CLK_FREQ]);
             }});
    }
    onRequest({
        {P::PL_STREAMS, [](Cells& c) { return c.data.getVxlStreams(c[P::INTERNAL_DEVICE_NAME], "PL_STREAMS"); }},
        {P::NOC_STREAMS, [](Cells& c) { return c.data.getVxlStreams(c[P::INTERNAL_DEVICE_NAME], "NOC_STREAMS"); }},
    });
}
