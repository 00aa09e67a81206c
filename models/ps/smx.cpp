/*
 * Adds up what the platform management controller draws, supply by supply. Its core and its PLLs
 * follow their clocks, the analog circuits are sums of fixed coefficients, and the peripherals on
 * its pins are generated from a table of names and defaults. A reader made for each group of pins
 * hands their present counts and frequency to pinPower, with the coefficients of the supply in
 * question. The totals per supply make up the dynamic power, to which the analog part is added
 * last.
 */
#include "models/ps/smx.h"

#include "models/ps/formulas.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraSmxData)
QELM_GLOBAL_OBJECT(QELMKelvraSmxModel)

namespace {

using P = QELMKelvraSmxParams;
using Cells = QELMKelvraSmxModel::Cells;

// Serves both as the defaults of a group of pins and as the values read from its cells while a
// formula runs.
struct Pins {
    std::int64_t inputs;
    std::int64_t outputs;
    std::int64_t bidis;
    float frequency;
};

// A bidirectional pin has a receiver and a driver.
float pinPower(Pins const& pins, float receiver, float driver) {
    // The defaults of USB, 1 input, 1 output and 4 bidirectional pins at 60 MHz, amount to 5
    // receivers and 5 drivers, so each coefficient counts 300 times.
    return pins.inputs * receiver * pins.frequency + pins.outputs * driver * pins.frequency +
           pins.bidis * (receiver + driver) * pins.frequency;
}
// Neither this nor its counterpart for VCCAUXSMX scales by voltage or looks at a load.
float pinPowerVccintsmx(Cells& c, Pins const& pins) {
    return pinPower(pins, c.data.SmxData("MIO_IOB_VCCINT_RX_DYNAMIC"), c.data.SmxData("MIO_IOB_VCCINT_TX_DYNAMIC"));
}
float pinPowerVccauxsmx(Cells& c, Pins const& pins) {
    return pinPower(pins, c.data.SmxData("MIO_IOB_VCCAUX_RX_DYNAMIC"), c.data.SmxData("MIO_IOB_VCCAUX_TX_DYNAMIC"));
}

// The texts are parts of slot names and must match them exactly. For USB they lead to
// SMX_USB0_FREQ, SMX_USB0_BANK0_VCCPMIO0_POWER and USB0_MIO_18_POWER.
struct Peripheral {
    std::string inputs;     // how the names of its inputs begin,
    std::string outputs;    // those of its powers,
    std::string ioVoltage;  // and those of its powers at each I/O voltage
    // Besides naming the power slot, this decides which bank's I/O standard applies.
    std::string ioSupply;
    Pins pins;
    float load;
};

}  // namespace

QELMKelvraSmxModel::QELMKelvraSmxModel() {
    // The totals in this list read rows that are only made further down, in the loops over PLLs
    // and peripherals.
    rows({
        {P::VCCINTSMX, 0.88f},
        {P::VCCAUXSMX, 1.5f},
        {P::CLOCK_GATING, "DISABLED"},
        {P::SMX_BANK0_IOSTD, "LVCMOS18"},
        {P::SMX_BANK1_IOSTD, "LVCMOS18"},
        {P::VCCINTSMX_VOLTAGE_SCALING,
         [](Cells& c) { return voltageScaling(c[P::VCCINTSMX], c.data.SimConditions("PSIM_VOLTAGE")); }},

        // the core
        {P::IOU_CLOCK_FREQ, 460.0f},
        {P::IOU_LOAD, 0.1f},
        {P::SMX_IOU_VCCINTSMX_POWER,
         [](Cells& c) {
             // The core stops only at the text "ENABLED", while the analog rows below reduce their
             // power for anything other than "DISABLED".
             if (c[P::CLOCK_GATING] == "ENABLED") return 0.0f;
             // With the defaults, the clock's coefficient counts 460 times and that of the load
             // 460 * 0.1 = 46 times.
             return c[P::VCCINTSMX_VOLTAGE_SCALING] * blockPower(c.data.SmxData, "PMU_IOU_CLOCK", "SMX_IOU_DYNAMIC",
                                                                 c[P::IOU_CLOCK_FREQ], c[P::IOU_LOAD]);
         }},
        {P::INTERCONNECT_CLOCK_FREQ, 460.0f},
        {P::INTERCONNECT_LOAD, 0.1f},
        {P::SMX_INTERCONNECT_VCCINTSMX_POWER,
         [](Cells& c) {
             if (c[P::CLOCK_GATING] == "ENABLED") return 0.0f;
             return c[P::VCCINTSMX_VOLTAGE_SCALING] *
                    blockPower(c.data.SmxData, "SMX_INTERCONNECT_CLK", "SMX_INTERCONNECT_DYNAMIC",
                               c[P::INTERCONNECT_CLOCK_FREQ], c[P::INTERCONNECT_LOAD]);
         }},

        // the analog circuits, which follow no voltage
        {P::SMX_AUXSMXSYSMON_POWER,
         [](Cells& c) {
             // The voltage acts only as a switch here: any positive value gives the same power.
             if (c[P::VCCAUXSMX] <= 0) return 0.0f;
             const float always = c.data.SmxData("CFG_BBR_TOP_DYNAMIC_VCCAUX_SMX") +
                                  c.data.SmxData("CFG_SMX_POR_TOP_DYNAMIC_VCCAUX_SMX");
             // Two circuits keep drawing when the clocks are gated; the other three are added only
             // without gating.
             if (c[P::CLOCK_GATING] != "DISABLED") return always;
             return always + c.data.SmxData("CFG_RTC_SPLYSW_DYNAMIC_VCCAUX_SMX") +
                    c.data.SmxData("CFG_VGG_TOP_DYNAMIC_VCCAUX_SMX") +
                    c.data.SmxData("CFG_GLITCH_DET_TOP_DYNAMIC_VCCAUX_SMX");
         }},
        {P::SMX_AMSAUXPOWER,
         [](Cells& c) {
             if (c[P::CLOCK_GATING] != "DISABLED") return 0.0f;
             return c.data.SmxData("CFG_SMX_POR_TOP_DYNAMIC_VCCAUX") + c.data.SmxData("CFG_PROBE_TOP_DYNAMIC_VCCAUX") +
                    c.data.SmxData("CFG_VGG_TOP_DYNAMIC_VCCAUX");
         }},
        {P::SMX_AMSVCCSOCPOWER, [](Cells& c) { return c.data.SmxData("CFG_SMX_POR_TOP_DYNAMIC_VCCINT_SOC"); }},
        {P::SMX_AMSINTPOWER,
         [](Cells& c) {
             // These draw regardless of CLOCK_GATING, as do the shares on VCC_SOC and the
             // satellites.
             return c.data.SmxData("CFG_SMX_POR_TOP_DYNAMIC_VCCINT") + c.data.SmxData("CFG_PROBE_TOP_DYNAMIC_VCCINT") +
                    c.data.SmxData("CFG_GLITCH_DET_TOP_DYNAMIC_VCCINT") +
                    c.data.SmxData("CFG_RTC_LVLSH_DYNAMIC_VCCINT") + c.data.SmxData("CFG_RTC_SPLYSW_DYNAMIC_VCCINT") +
                    c.data.SmxData("CFG_VGG_TOP_DYNAMIC_VCCINT") + c.data.SmxData("TRNG_ANALOG_DYNAMIC_VCCINT");
         }},
        {P::SMX_AMSSMXPOWER, [](Cells& c) { return 2 * c.data.SmxData("AMS_SATELLITE_PS_CORE_DYNAMIC_VCCINT_SMX"); }},
        {P::SMX_AMS_SYSMON_DYNAMIC_POWER, sum({P::SMX_AUXSMXSYSMON_POWER, P::SMX_AMSAUXPOWER, P::SMX_AMSVCCSOCPOWER,
                                               P::SMX_AMSINTPOWER, P::SMX_AMSSMXPOWER})},

        // the totals
        {P::VCCINT_SMX_POWER,
         sum({P::SMX_IOU_VCCINTSMX_POWER, P::SMX_INTERCONNECT_VCCINTSMX_POWER, P::SMX_PLL_VCCINTSMX_POWER,
              P::NOC_PLL_VCCINTSMX_POWER, P::SMX_IO_BANK0_VCCINTSMX_POWER, P::SMX_USB0_BANK0_VCCINTSMX_POWER,
              P::SMX_QSPI_BANK0_VCCINTSMX_POWER, P::SMX_OSPI_BANK0_VCCINTSMX_POWER, P::SMX_I2C_BANK0_VCCINTSMX_POWER,
              P::SMX_SD_BANK0_VCCINTSMX_POWER, P::GEM0_BANK1_VCCINTSMX_POWER, P::GEM1_BANK1_VCCINTSMX_POWER,
              P::DED_IO_VCCINTSMX_POWER})},
        {P::VCCAUX_SMX_POWER,
         sum({P::SMX_PLL_VCCAUXSMX_POWER, P::NOC_PLL_VCCAUXSMX_POWER, P::SMX_IO_BANK0_VCCAUX_POWER,
              P::SMX_USB0_BANK0_VCCAUXSMX_POWER, P::SMX_QSPI_BANK0_VCCAUXSMX_POWER, P::SMX_OSPI_BANK0_VCCAUXSMX_POWER,
              P::SMX_I2C_BANK0_VCCAUXSMX_POWER, P::SMX_SD_BANK0_VCCAUXSMX_POWER, P::GEM0_BANK1_VCCAUXSMX_POWER,
              P::GEM1_BANK1_VCCAUXSMX_POWER, P::DED_IO_VCCAUXSMX_POWER})},
        {P::VCCPMIO0_POWER,
         sum({P::SMX_USB0_BANK0_VCCPMIO0_POWER, P::SMX_QSPI_BANK0_VCCPMIO0_POWER, P::SMX_OSPI_BANK0_VCCPMIO0_POWER,
              P::SMX_I2C_BANK0_VCCPMIO0_POWER, P::SMX_SD_BANK0_VCCPMIO0_POWER})},
        {P::VCCPMIO1_POWER, sum({P::GEM0_BANK1_VCCPMIO1_POWER, P::GEM1_BANK1_VCCPMIO1_POWER})},
        {P::VCC_FIO_POWER, sum({P::DED_IO_VCCFIO_POWER})},
        {P::SMX_DYNAMIC_POWER,
         sum({P::VCCINT_SMX_POWER, P::VCCAUX_SMX_POWER, P::VCCPMIO0_POWER, P::VCCPMIO1_POWER, P::VCC_FIO_POWER})},
        {P::TOTAL_DYNAMIC_POWER, sum({P::SMX_DYNAMIC_POWER, P::SMX_AMS_SYSMON_DYNAMIC_POWER})},
    });

    for (std::string pll : {"SMX_PLL", "NOC_PLL"}) {
        const auto clock = floatSlot(pll + "_CLOCK");
        const auto usage = stringSlot(pll + "_USAGE");
        const auto power = [=](Cells& c, PllKeys keys) {
            // Only "POWERDOWN" gives 0; a clock of 0 would not, as the line through the two points
            // does not start at 0. The default of 2600 MHz lies (2600 - 2160) / 2160, or about
            // 0.2, of the way from the slow to the fast value.
            return c[usage] == "POWERDOWN" ? 0 : pllPower(c.data.SmxData, keys, c[clock]);
        };
        // Only the VCCINTSMX share follows the voltage, against a fixed 0.85 V instead of the
        // PSIM_VOLTAGE that the core uses.
        rows({
            {clock, 2600.0f},
            {usage, "ON"},
            {floatSlot(pll + "_VCCAUXSMX_POWER"), [=](Cells& c) { return power(c, PLL_VCCAUX); }},
            {floatSlot(pll + "_VCCINTSMX_POWER"),
             [=](Cells& c) { return power(c, PLL_VCCINT) * voltageScaling(c[P::VCCINTSMX], 0.85); }},
        });
    }

    // The rows of a group of pins, and what reads them.
    const auto pinRows = [=, this](std::string const& name, P::FloatEnum frequency, Pins const& defaults) {
        const auto inputs = intSlot(name + "_INPUTS");
        const auto outputs = intSlot(name + "_OUTPUTS");
        const auto bidis = intSlot(name + "_BIDIS");
        // No row is made for the frequency, so defaults.frequency is not used here. The caller has
        // to register that slot itself, as the loop over the peripherals does.
        rows({
            {stringSlot(name + "_USAGE"), "ENABLED"},
            {inputs, defaults.inputs},
            {outputs, defaults.outputs},
            {bidis, defaults.bidis},
        });
        // The reader holds slots, not values, so a formula sees the counts and the frequency as
        // they are when it runs.
        return [=](Cells& c) { return Pins{c[inputs], c[outputs], c[bidis], c[frequency]}; };
    };

    // The numbers in braces are inputs, outputs, bidirectional pins and MHz; the load comes last.
    // Apart from the I/O power of USB, they are just the starting values of inputs.
    const Peripheral peripherals[] = {
        {"SMX_USB0", "SMX_USB0_BANK0", "USB0_MIO", "VCCPMIO0", {1, 1, 4, 60}, 0.05f},
        {"SMX_QSPI", "SMX_QSPI_BANK0", "QSPI_MIO", "VCCPMIO0", {0, 0, 7, 300}, 0.05f},
        {"SMX_OSPI", "SMX_OSPI_BANK0", "OSPI_MIO", "VCCPMIO0", {0, 0, 6, 200}, 0.05f},
        {"SMX_I2C", "SMX_I2C_BANK0", "I2C_MIO", "VCCPMIO0", {0, 0, 2, 100}, 0.05f},
        {"SMX_SD", "SMX_SD_BANK0", "SD_MIO", "VCCPMIO0", {2, 2, 9, 200}, 0.05f},
        {"SMX_GEM0", "GEM0_BANK1", "GEM0_MIO", "VCCPMIO1", {3, 3, 0, 125}, 0.1f},
        {"SMX_GEM1", "GEM1_BANK1", "GEM1_MIO", "VCCPMIO1", {3, 3, 0, 125}, 0.1f},
        {"SMX_DED_IO", "DED_IO", "DED_IO_FIO", "VCCFIO", {0, 0, 2, 250}, 0.01f},
    };
    for (Peripheral const& each : peripherals) {
        const auto frequency = floatSlot(each.inputs + "_FREQ");
        const auto load = floatSlot(each.inputs + "_LOAD");
        const auto usage = stringSlot(each.inputs + "_USAGE");
        // The dedicated pins, on VCCFIO, follow the I/O standard of bank 0 as well.
        const auto ioStandard = each.ioSupply == "VCCPMIO1" ? P::SMX_BANK1_IOSTD : P::SMX_BANK0_IOSTD;
        const auto at18 = floatSlot(each.ioVoltage + "_18_POWER");
        const auto pins = pinRows(each.inputs, frequency, each.pins);
        // The load weights the power on the I/O supply only; the shares on VCCINTSMX and VCCAUXSMX
        // depend on pins and frequency alone.
        rows({
            {frequency, each.pins.frequency},
            {load, each.load},
            {floatSlot(each.outputs + "_VCCINTSMX_POWER"),
             [=](Cells& c) { return c[usage] == "ENABLED" ? pinPowerVccintsmx(c, pins(c)) : 0; }},
            {floatSlot(each.outputs + "_VCCAUXSMX_POWER"), [=](Cells& c) { return pinPowerVccauxsmx(c, pins(c)); }},
            {floatSlot(each.outputs + "_" + each.ioSupply + "_POWER"),
             [=](Cells& c) {
                 if (c[usage] != "ENABLED") return 0.0f;
                 // Any text other than these two counts as 3.3 V. The result is an offset from the
                 // 18 slot, so the slots for 18, 25 and 33 have to follow one another.
                 const unsigned voltage = c[ioStandard] == "LVCMOS18" ? 0 : c[ioStandard] == "LVCMOS25" ? 1 : 2;
                 return c[load] * c[nth(at18, voltage)];
             }},
        });

        // USB has the same pins whatever is counted; dedicated pins are driven harder and have circuits of their own
        const bool isUsb = each.inputs == "SMX_USB0";
        const bool isDedicated = each.inputs == "SMX_DED_IO";
        for (BufferKeys const& keys : bufferKeys()) {
            // At 1.8 V the dedicated pins use the 4 mA driver like the others; their 12 mA driver
            // comes in at 2.5 and 3.3 V.
            const std::string driver = isDedicated && keys.digits != "18" ? keys.driver12mA : keys.driver4mA;
            const std::string reset = "MIO_POR_RCVR_VCCO_PMIO_" + keys.volts + "_DYNAMIC";
            // The captures are copies because both the table of peripherals and the keys are gone
            // once the constructor returns. For USB, usbPins also fixes the frequency at 60, so
            // SMX_USB0_FREQ does not change this power.
            row({floatSlot(each.ioVoltage + "_" + keys.digits + "_POWER"), [=, usbPins = each.pins](Cells& c) {
                     auto const& smx = c.data.SmxData;
                     // The capacitance affects the driver only; at a CAP_LOAD of 5 the factor is
                     // 1.
                     const float loaded = loadFactor(smx("CAP_LOAD"), smx(keys.loadScale)) * smx(driver);
                     const float power = pinPower(isUsb ? usbPins : pins(c), smx(keys.receiver), loaded);
                     if (!isDedicated) return power;
                     // The bias does not depend on the frequency, while the reset receiver does.
                     // BIAS and POR from the table weight the two.
                     return power + smx(keys.bias) * smx("BIAS") + smx(reset) * c[frequency] * smx("POR");
                 }});
        }
    }

    // I/O bank 0 as a whole. On VCCINTSMX, two of its peripherals are counted apart.
    const auto bank0 = pinRows("SMX_IO_BANK0", P::IOU_CLOCK_FREQ, {0, 0, 13, 0});
    // The bank runs at IOU_CLOCK_FREQ, whose row is made with those of the core, so the 0 given as
    // its frequency above has no effect.
    const auto isBank0On = [](Cells& c) { return c[P::SMX_IO_BANK0_USAGE] == "ENABLED"; };
    rows({
        {P::SMX_BANK0_VCCINTSMX_POWER, [=](Cells& c) { return isBank0On(c) ? pinPowerVccintsmx(c, bank0(c)) : 0; }},
        {P::SMX_BANK0_VCCAUXSMX_POWER, [=](Cells& c) { return isBank0On(c) ? pinPowerVccauxsmx(c, bank0(c)) : 0; }},
        {P::SMX_IO_BANK0_VCCAUX_POWER, [=](Cells& c) { return isBank0On(c) ? c[P::SMX_BANK0_VCCAUXSMX_POWER] : 0; }},
        {P::SMX_IO_BANK0_VCCINTSMX_POWER,
         [=](Cells& c) {
             if (!isBank0On(c)) return 0.0f;
             // USB and SD enter VCCINT_SMX_POWER through their own rows, so their share comes off
             // here; it is 0 when they are not enabled. With the defaults, 13 * 460 = 5980 times
             // receiver plus driver, less 5 * 60 = 300 for USB and 11 * 200 = 2200 for SD, leaves
             // 3480 times.
             return c[P::SMX_BANK0_VCCINTSMX_POWER] - c[P::SMX_USB0_BANK0_VCCINTSMX_POWER] -
                    c[P::SMX_SD_BANK0_VCCINTSMX_POWER];
         }},
    });
}
