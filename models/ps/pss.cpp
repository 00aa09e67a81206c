/*
 * Builds the power sheet of the processing system in two voltage domains, FPD and LPD. Small
 * helpers in the constructor turn the name of a block into its slots and register its frequency,
 * load and power; a block's formula leaves out the voltage, which the helper multiplies in. The
 * pins on the multiplexed I/O follow, with one power for each I/O voltage, from which the total
 * picks the one in use. The last rows gather blocks, pins and PLLs into a total for each domain.
 * The names put together here have to match slots exactly, since they are looked up as strings.
 */
#include "models/ps/pss.h"

#include "models/ps/formulas.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraPssData)
QELM_GLOBAL_OBJECT(QELMKelvraPssModel)

namespace {

using P = QELMKelvraPssParams;
using Cells = QELMKelvraPssModel::Cells;

// Off needs a case of its own, because the straight line does not end at 0: at 0 MHz it gives
// twice the slow value less the fast one. Frequencies outside the two points are extrapolated, so
// the default of 1600 for the LPD PLL gives the slow value less about 0.26 of the difference.
float pllPower(Cells& c, P::IntEnum onOff, P::FloatEnum frequency, PllKeys keys) {
    return c[onOff] == 0 ? 0 : pllPower(c.data.PssData, keys, c[frequency]);
}

// The place of an I/O voltage among 1.8, 2.5 and 3.3 V; any other counts as 3.3 V.
unsigned placeOf(float voltage) { return voltage == 1.8f ? 0 : voltage == 2.5f ? 1 : 2; }

}  // namespace

QELMKelvraPssModel::QELMKelvraPssModel() {
    // These two are constexpr so that lambdas without a capture, such as those of the LPD PLL, can
    // name them.
    constexpr auto FPD = P::VCCPSFP_VOLTAGE_SCALING;
    constexpr auto LPD = P::VCCPSLP_VOLTAGE_SCALING;
    for (auto [voltage, scaling] : {std::pair(P::VCCPSFP, FPD), std::pair(P::VCCPSLP, LPD)}) {
        row({voltage, 0.88f});
        // The capture copies the slot out of the structured binding, as the formula is still used
        // after the loop has ended.
        row({scaling, [voltage = voltage](Cells& c) {
                 return voltageScaling(c[voltage], c.data.SimConditions("PSIM_VOLTAGE"));
             }});
    }

    // A block: its frequency and load, and from these its power, which follows the voltage of its domain.
    const auto block = [=, this](P::FloatEnum domain, std::string const& name, float defaultFrequency,
                                 P::FloatEnum power, auto formula) {
        // The slots are found by name, so "APU" stands for APU_CLK_FREQ and APU_LOAD. Formulas get
        // the values of both and must not scale by voltage themselves, or it would count twice.
        const auto frequency = floatSlot(name + "_CLK_FREQ");
        const auto load = floatSlot(name + "_LOAD");
        rows({
            {frequency, defaultFrequency},
            {load, 0.9f},
            {power, [=](Cells& c) { return formula(c, c[frequency], c[load]) * c[domain]; }},
        });
    };
    block(FPD, "APU", 1700, P::APU_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        return blockPower(c.data.PssData, "APU_CLOCK", "APU_DYNAMIC", frequency, load);
    });
    block(FPD, "CPU", 1500, P::CPU_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        // Only a flag of exactly 1 takes the power away. Otherwise clock and load both count for
        // each core: with the defaults, 2 * (1500 * clock coefficient + 1350 * load coefficient).
        if (c[P::CPU_POWER_GATED] == 1) return 0.0f;
        return blockPower(c.data.PssData, "MAIA_CPU_CLOCK", "MAIA_CPU_DYNAMIC", frequency, load) * c[P::CPU_CORES];
    });
    block(FPD, "L2_MEMORY", 1700, P::L2_MEMORY_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        // The memory has to be switched on and neither of its gates closed. It has no clock term,
        // so a load of 0 gives 0 as well.
        const bool isOn =
            c[P::L2_MEMORY_ON_OFF] != 0 && c[P::L2_MEMORY_POWER_GATED] != 1 && c[P::L2_MEMORY_CLOCK_GATED] != 1;
        return isOn ? frequency * c.data.PssData("L2_MEMORY_DYNAMIC") * load : 0;
    });

    block(LPD, "DUAL_R5", 750, P::DUAL_RP_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        if (c[P::DUAL_R5_POWER_GATED] == 1) return 0.0f;
        // Gating the clock removes only the part that follows the load; the wrapper's clock term
        // stays. Gating the power, tested before, removes both. For the load, 2 cores at 0.9 count
        // as 0.9 and a single one as 0.45.
        const float activeCores = c[P::DUAL_R5_CLOCK_GATED] == 1 ? 0 : c[P::RPU_CORES];
        return blockPower(c.data.PssData, "RPU_TIEOFF_WRAPPER_CLOCK", "RPU_TIEOFF_WRAPPER_DYNAMIC", frequency,
                          load * activeCores / 2);  // the coefficient of the load is that of both cores
    });
    block(LPD, "OCM_MEMORY", 750, P::OCM_MEMORY_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        // The coefficient is that of one of the OCM_MEMORY_CORES, so the defaults multiply it by
        // 750 * 0.9 * 4 = 2700. There is no separate clock term.
        return frequency * c.data.PssData("OCM_MEMORY_DYNAMIC") * load * c[P::OCM_MEMORY_CORES];
    });
    block(LPD, "TCM_MEMORY", 750, P::TCM_MEMORY_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        return frequency * c.data.PssData("TCM_MEMORY_DYNAMIC") * load * c[P::TCM_MEMORY_CORES];
    });
    block(LPD, "USB0", 60, P::USB0_DYNAMIC_POWER, [](Cells& c, float frequency, float load) {
        // The number of pins acts as a switch: 1 and 6 give the same power, and 0 gives none.
        return c[P::USB0_IOS] == 0 ? 0 : load * (c.data.PssData("USB2_DYNAMIC") * frequency);
    });

    // blocks that draw nothing when their clock is gated
    const auto gatedBlock = [=](P::FloatEnum domain, std::string const& name, float defaultFrequency,
                                P::FloatEnum power, char const* clockKey, char const* loadKey) {
        // The flag is read inside the formula, each time that it runs, while the slot is looked up
        // just once, here. The formula wraps blockPower and goes through block, so the voltage of
        // the domain is applied there.
        const auto clockGated = intSlot(name + "_CLOCK_GATED");
        block(domain, name, defaultFrequency, power, [=](Cells& c, float frequency, float load) {
            return c[clockGated] == 1 ? 0 : blockPower(c.data.PssData, clockKey, loadKey, frequency, load);
        });
    };
    gatedBlock(FPD, "FP_INTERCONNECT", 1000, P::FP_INTERCONNECT_DYNAMIC_POWER, "FP_INTERCONNECT_CLOCK",
               "FP_INTERCONNECT_DYNAMIC");
    gatedBlock(FPD, "CCI", 1000, P::CCI_DYNAMIC_POWER, "CCI_CLOCK", "CCI_DYNAMIC");
    gatedBlock(LPD, "LPD_IOU", 250, P::LPD_IOU_DYNAMIC_POWER, "LPD_IOU_CLOCK", "LPD_IOU_DYNAMIC");
    // its coefficients stand the other way round: that of the clock under the load's name
    gatedBlock(LPD, "LP_INTERCONNECT", 750, P::LP_INTERCONNECT_DYNAMIC_POWER, "LP_INTERCONNECT_DYNAMIC",
               "LP_INTERCONNECT_CLOCK");

    // pins on the multiplexed I/O: the names of their slots, and their row in the table
    const std::pair<std::string, std::string> pins[] = {
        {"GEM0", "LPD_GEM0"}, {"GEM1", "LPD_GEM1"}, {"LPD_IOU_BANK1", "LPD_IOU_BANK1"}};
    for (auto const& [name, bank] : pins) {
        // The formulas outlive the local array pins, so each keeps a copy of the bank's name. The
        // column is a string literal and can be kept as a pointer.
        const auto count = [bank = bank](char const* column) {
            return [=](Cells& c) { return c.data.MioBankDistribution(bank, column); };
        };
        onRequest({
            {floatSlot(name + "_BIAS"), count("BIAS")},
            {intSlot(name + "_INPUTS"), count("INPUT")},
            {intSlot(name + "_OUTPUTS"), count("OUTPUT")},
            {intSlot(name + "_BIDIS"), count("BIDI")},
        });
    }

    // Both GEMs get the same rows under their own names. GEM0_LOAD belongs to the block itself and
    // LPD_GEM0_LOAD to its pins on the I/O supply, but GEM0_CLK_FREQ drives both.
    for (std::string gem : {"GEM0", "GEM1"}) {
        const auto clockGated = intSlot(gem + "_CLOCK_GATED");
        const auto frequency = floatSlot(gem + "_CLK_FREQ");
        row({clockGated, 0});
        block(LPD, gem, 125, floatSlot(gem + "_DYNAMIC_POWER"), [=](Cells& c, float f, float load) {
            // There are three cases: gated draws nothing, running without load draws the clock's
            // coefficient, and with a load the load's coefficient alone counts. The defaults give
            // 125 * 0.9 = 112.5 times GEM_DYNAMIC.
            if (c[clockGated] == 1) return 0.0f;
            if (c[clockGated] == 0 && load == 0) return c.data.PssData("GEM_CLOCK") * f;
            return f * c.data.PssData("GEM_DYNAMIC") * load;
        });

        // its pins
        const std::string io = "LPD_" + gem;
        const auto mode = stringSlot(io + "_MODE");
        const auto inputs = intSlot(gem + "_INPUTS");
        const auto outputs = intSlot(gem + "_OUTPUTS");
        const auto bidis = intSlot(gem + "_BIDIS");
        const auto bias = floatSlot(gem + "_BIAS");
        const auto corePower = floatSlot(io + "_CORE_POWER");
        const auto vccintPower = floatSlot(io + "_DYNAMIC_VCCINT_POWER");
        rows({
            {mode, "ENABLED"},
            {floatSlot("LPD_MIO_" + gem + "_VOLTAGE"), 3.3f},
            {floatSlot(io + "_LOAD"), 0.9f},
            {corePower,
             [=](Cells& c) {
                 // The result stays without voltage scaling, because the row for the other pins of
                 // the I/O unit subtracts it and scales the difference afterwards. The row below
                 // scales it for the GEM's own total. Only the text "DISABLED" switches the pins
                 // off.
                 if (c[mode] == "DISABLED") return 0.0f;
                 return c[inputs] * c.data.PssData("MIO_IOB_VCCINT_RX_DYNAMIC") * c[frequency] +
                        c[outputs] * c.data.PssData("MIO_IOB_VCCINT_TX_DYNAMIC") * c[frequency];
             }},
            {vccintPower, [=](Cells& c) { return c[mode] == "DISABLED" ? 0 : c[corePower] * c[LPD]; }},
            {floatSlot(io + "_POWER"), sum({vccintPower, floatSlot(io + "_DYNAMIC_MIO_POWER")})},
        });
        // The powers at all three voltages are described here, whichever is in use. Capturing keys
        // by value copies the whole object, which is needed because the array ends with the loop.
        for (BufferKeys const& keys : bufferKeys()) {
            const bool is18 = keys.digits == "18";
            // At 1.8 V the outputs use the 4 mA driver and the bias has a key of its own; at 2.5
            // and 3.3 V they use the 12 mA driver. Bidirectional pins take the 4 mA driver at each
            // voltage.
            const std::string driver = is18 ? keys.driver4mA : keys.driver12mA;
            const std::string biasKey = is18 ? "MIO_IOB_VCCO_PMIO_1V8_STATIC" : keys.bias;
            onRequest({{floatSlot(io + "_MIO_" + keys.digits + "_POWER"), [=](Cells& c) {
                            auto const& pss = c.data.PssData;
                            const float f = c[frequency];
                            const float receiver = pss(keys.receiver);
                            // The load factor is 1 at 5 pF. With a scale of 0.5, for example, 15
                            // pF would give (15 / 5 - 1) * 0.5 + 1 = 2. It applies to the drivers,
                            // not to the receivers.
                            const float factor =
                                loadFactor(c.data.MioBankDistribution(io, "LOAD"), pss(keys.loadScale));
                            // The bias is the one term that does not follow the frequency.
                            return c[outputs] * f * pss(driver) * factor + c[inputs] * f * receiver +
                                   c[bidis] * ((factor * pss(keys.driver4mA) + receiver) * f) + c[bias] * pss(biasKey);
                        }}});
        }
    }
    // GEM0's I/O power reads one of these three, depending on the voltage set. GEM1's takes its
    // coefficients straight from the table and reads none of its counterparts.
    for (auto power : {P::LPD_GEM0_MIO_18_POWER, P::LPD_GEM0_MIO_25_POWER, P::LPD_GEM0_MIO_33_POWER}) {
        computeAlways(power);
    }
    rows({
        {P::LPD_GEM0_DYNAMIC_MIO_POWER,
         [](Cells& c) {
             if (c[P::LPD_GEM0_MODE] == "DISABLED") return 0.0f;
             // 2.5 V gives place 1 and so LPD_GEM0_MIO_25_POWER. This relies on the slots for 18,
             // 25 and 33 following one another in that order.
             return c[nth(P::LPD_GEM0_MIO_18_POWER, placeOf(c[P::LPD_MIO_GEM0_VOLTAGE]))] * c[P::LPD_GEM0_LOAD];
         }},
        {P::LPD_GEM1_DYNAMIC_MIO_POWER,  // has coefficients of its own, whatever its pins
         [](Cells& c) {
             // The order has to be that of placeOf: 1.8, 2.5, then 3.3 V. Neither frequency nor
             // number of pins enters here, only the load.
             static constexpr char const* keys[] = {"LPD_GEM1_DYNAMIC_VCC_PMIO_2_18", "LPD_GEM1_DYNAMIC_VCC_PMIO_2_25",
                                                    "LPD_GEM1_DYNAMIC_VCC_PMIO_2_33"};
             if (c[P::LPD_GEM1_MODE] == "DISABLED") return 0.0f;
             return c.data.PssData(keys[placeOf(c[P::LPD_MIO_GEM1_VOLTAGE])]) * c[P::LPD_GEM1_LOAD];
         }},

        // the other pins of the I/O unit, each with a receiver and a driver
        {P::NUM_LPD_IOU, 1},
        {P::LPD_LOW_PER_IO_MODE, "ENABLED"},
        {P::LPD_LOW_PER_IO_LOAD, 0.9f},
        {P::LPD_MIO_LOW_PER_IO_VOLTAGE, 3.3f},
        {P::LPD_LOW_PER_IO_DYNAMIC_MIO_CORE_POWER,
         [](Cells& c) {
             const float pin =
                 c.data.PssData("MIO_IOB_VCCINT_TX_DYNAMIC") + c.data.PssData("MIO_IOB_VCCINT_RX_DYNAMIC");
             // The pins of the GEMs come off because their own rows already bring them into the
             // LPD total. A disabled GEM has a core power of 0 and takes nothing off.
             return pin * c[P::LPD_IOU_CLK_FREQ] * c[P::NUM_LPD_IOU] -
                    (c[P::LPD_GEM1_CORE_POWER] + c[P::LPD_GEM0_CORE_POWER]);
         }},
        {P::LPD_LOW_PER_IO_DYNAMIC_VCCINT_POWER,
         [](Cells& c) {
             return c[P::LPD_LOW_PER_IO_MODE] == "DISABLED" ? 0 : c[P::LPD_LOW_PER_IO_DYNAMIC_MIO_CORE_POWER] * c[LPD];
         }},
        {P::LPD_LOW_PER_IO_DYNAMIC_MIO_POWER,
         [](Cells& c) {
             if (c[P::LPD_LOW_PER_IO_MODE] == "DISABLED") return 0.0f;
             // The rows that this picks from are made in the loop below; a formula may read slots
             // whose rows are registered later.
             return c[nth(P::LPD_LOW_PER_IO_DYNAMIC_MIO_18_POWER, placeOf(c[P::LPD_MIO_LOW_PER_IO_VOLTAGE]))] *
                    c[P::LPD_LOW_PER_IO_LOAD];
         }},
        {P::LPD_LOW_PER_IOS_POWER, sum({P::LPD_LOW_PER_IO_DYNAMIC_VCCINT_POWER, P::LPD_LOW_PER_IO_DYNAMIC_MIO_POWER})},
    });
    for (BufferKeys const& keys : bufferKeys()) {
        row({floatSlot("LPD_LOW_PER_IO_DYNAMIC_MIO_" + keys.digits + "_POWER"), [=](Cells& c) {
                 auto const& pss = c.data.PssData;
                 const float factor =
                     loadFactor(c.data.MioBankDistribution("LPD_IOU_BANK1", "LOAD"), pss(keys.loadScale));
                 // The static part is added once, however many pins NUM_LPD_IOU counts. Unlike the
                 // outputs of the GEMs, these pins use the 12 mA driver at 1.8 V too.
                 return pss("MIO_IOB_VCCINT_STATIC") + c[P::LPD_IOU_CLK_FREQ] *
                                                           (factor * pss(keys.driver12mA) + pss(keys.receiver)) *
                                                           c[P::NUM_LPD_IOU];
             }});
    }

    // Sums of a single term give a block its entry in the domain's total under a name of its own.
    // The FPD and LPD totals share no term.
    rows({
        {P::CPU_CORES, 2},
        {P::L2_MEMORY_ON_OFF, 1},
        {P::RPU_CORES, 2},
        {P::OCM_MEMORY_CORES, 4},
        {P::TCM_MEMORY_CORES, 2},
        {P::USB0_IOS, 6},

        {P::FPD_PLL_ON_OFF, 1},
        {P::FPD_PLL_CLK_FREQ, 3000.0f},
        {P::FPD_PLL_DYNAMIC_VCCINT_POWER,
         [](Cells& c) {
             // This PLL is scaled against a fixed 0.85 V, whereas the LPD PLL takes its domain's
             // scaling, which is based on PSIM_VOLTAGE. The two are not interchangeable unless the
             // table holds 0.85 as well. The shares on VCCAUX are not scaled.
             const float scaling = voltageScaling(c[P::VCCPSFP], 0.85);
             return pllPower(c, P::FPD_PLL_ON_OFF, P::FPD_PLL_CLK_FREQ, PLL_VCCINT) * scaling;
         }},
        {P::FPD_PLL_DYNAMIC_VCCAUX_POWER,
         [](Cells& c) { return pllPower(c, P::FPD_PLL_ON_OFF, P::FPD_PLL_CLK_FREQ, PLL_VCCAUX); }},
        {P::LPD_PLL_ON_OFF, 1},
        {P::LPD_PLL_CLK_FREQ, 1600.0f},
        {P::LPD_PLL_VCCPSLP_DYNAMIC_POWER,
         [](Cells& c) { return pllPower(c, P::LPD_PLL_ON_OFF, P::LPD_PLL_CLK_FREQ, PLL_VCCINT) * c[LPD]; }},
        {P::LPD_PLL_VCCAUX_DYNAMIC_POWER,
         [](Cells& c) { return pllPower(c, P::LPD_PLL_ON_OFF, P::LPD_PLL_CLK_FREQ, PLL_VCCAUX); }},

        {P::APU_CPU_POWER, sum({P::APU_DYNAMIC_POWER, P::CPU_DYNAMIC_POWER})},
        {P::L2_MEMORY_POWER, sum({P::L2_MEMORY_DYNAMIC_POWER})},
        {P::FP_INTERCONNECT_POWER, sum({P::FP_INTERCONNECT_DYNAMIC_POWER})},
        {P::CCI_POWER, sum({P::CCI_DYNAMIC_POWER})},
        {P::FPD_PLL_POWER, sum({P::FPD_PLL_DYNAMIC_VCCINT_POWER, P::FPD_PLL_DYNAMIC_VCCAUX_POWER})},
        {P::FPD_TOTAL_DYNAMIC_POWER,
         sum({P::APU_CPU_POWER, P::L2_MEMORY_POWER, P::FP_INTERCONNECT_POWER, P::CCI_POWER, P::FPD_PLL_POWER})},

        {P::IOU_WITHOUT_IO_POWER, sum({P::LPD_IOU_DYNAMIC_POWER})},
        {P::GEM0_POWER, sum({P::GEM0_DYNAMIC_POWER})},
        {P::GEM1_POWER, sum({P::GEM1_DYNAMIC_POWER})},
        {P::USB0_POWER, sum({P::USB0_DYNAMIC_POWER})},
        {P::LP_INTECONNECT_POWER, sum({P::LP_INTERCONNECT_DYNAMIC_POWER})},
        {P::DUAL_R5_POWER, sum({P::DUAL_RP_DYNAMIC_POWER})},
        {P::OCM_MEMORY_POWER, sum({P::OCM_MEMORY_DYNAMIC_POWER})},
        {P::TCM_MEMORY_POWER, sum({P::TCM_MEMORY_DYNAMIC_POWER})},
        {P::LPD_PLL_POWER, sum({P::LPD_PLL_VCCPSLP_DYNAMIC_POWER, P::LPD_PLL_VCCAUX_DYNAMIC_POWER})},
        {P::LPD_TOTAL_DYNAMIC_POWER,
         sum({P::IOU_WITHOUT_IO_POWER, P::GEM0_POWER, P::GEM1_POWER, P::USB0_POWER, P::LP_INTECONNECT_POWER,
              P::DUAL_R5_POWER, P::OCM_MEMORY_POWER, P::TCM_MEMORY_POWER, P::LPD_PLL_POWER, P::LPD_GEM0_POWER,
              P::LPD_GEM1_POWER, P::LPD_LOW_PER_IOS_POWER})},
    });
    for (auto isGated :
         {P::APU_CLOCK_GATED, P::CPU_CLOCK_GATED, P::CPU_POWER_GATED, P::L2_MEMORY_CLOCK_GATED,
          P::L2_MEMORY_POWER_GATED, P::FP_INTERCONNECT_CLOCK_GATED, P::CCI_CLOCK_GATED, P::DUAL_R5_CLOCK_GATED,
          P::DUAL_R5_POWER_GATED, P::LP_INTERCONNECT_CLOCK_GATED, P::LPD_IOU_CLOCK_GATED}) {
        // Nothing is gated at first. The formulas above gate on exactly 1; the flags of the GEMs
        // get their rows in the loop over both.
        row({isGated, 0});
    }
    onRequest({
        {P::OCM_MEMORY_CLOCK_GATED, 0},  // no effect
        {P::OCM_MEMORY_POWER_GATED, 0},
        {P::TCM_MEMORY_CLOCK_GATED, 0},
        {P::TCM_MEMORY_POWER_GATED, 0},
    });
}
