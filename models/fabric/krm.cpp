/*
 * Sets out the defaults and formulas for the power of an on-chip memory and its four interfaces.
 * Each interface turns its bandwidth into an efficiency, then efficiency, frequency and banks into
 * dynamic power, and banks alone into static power. The supply voltage scales the powers of the
 * interfaces but not those of the controller. The two top sums gather controller and interfaces by
 * the position of their slots, so they depend on the order in the header.
 */
#include "models/fabric/krm.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraKrmData)
QELM_GLOBAL_OBJECT(QELMKelvraKrmModel)

namespace {

using P = QELMKelvraKrmParams;
using Cells = QELMKelvraKrmModel::Cells;

float supplyScaling(Cells& c, double exponent) {
    return voltageScaling(c[P::PSUPPLY_VOLTAGE], c.data.SimConditions("PSIM_VOLTAGE"), exponent);
}

// The sum over the controller and the interfaces, whose powers of one kind stand three places apart.
float total(Cells& c, P::FloatEnum ofController) {
    float sum = 0;
    // From the controller's dynamic power the offsets 0, 3, 6, 9 and 12 reach the dynamic powers
    // of the controller, the three PL interfaces and the PS interface. A slot put between these
    // lists in the header would shift the sum to other powers without a compile error.
    for (unsigned part = 0; part < 5; ++part) sum += c[nth(ofController, 3 * part)];
    return sum;
}

}  // namespace

QELMKelvraKrmModel::QELMKelvraKrmModel() {
    rows({
        {P::MEM_FREQ, 750.0f},
        {P::PSUPPLY_VOLTAGE, 0.88f},

        {P::DYNAMIC_VOLTAGE_SCALING, [](Cells& c) { return supplyScaling(c, 2.33); }},
        {P::LEAKAGE_VOLTAGE_SCALING, [](Cells& c) { return supplyScaling(c, 1.88); }},
        {P::OCM_CONTROLLER_DYNAMIC_POWER,
         [](Cells& c) { return c.data.KrmPowerParam("OCM_CONTROLLER_DYNAMIC_VCCINT_PSLP") * c[P::MEM_FREQ]; }},
        {P::OCM_CONTROLLER_STATIC_POWER,
         [](Cells& c) { return c.data.KrmPowerParam("OCM_CONTROLLER_STATIC_VCCINT_PSLP"); }},
        {P::OCM_CONTROLLER_TOTAL_POWER,
         [](Cells& c) { return c[P::OCM_CONTROLLER_STATIC_POWER] + c[P::OCM_CONTROLLER_DYNAMIC_POWER]; }},
        {P::KRM_TOP_DYNAMIC_POWER, [](Cells& c) { return total(c, P::OCM_CONTROLLER_DYNAMIC_POWER); }},
        {P::KRM_TOP_STATIC_POWER, [](Cells& c) { return total(c, P::OCM_CONTROLLER_STATIC_POWER); }},
    });

    // The names are spliced into slot names, so they must match the prefixes in the header.
    for (std::string name : {"PL_INTERFACE_1", "PL_INTERFACE_2", "PL_INTERFACE_3", "PS_INTERFACE"}) {
        const bool isPs = name == "PS_INTERFACE";
        const auto banks = intSlot(name + "_NO_OF_MEM_BANKS");
        const auto mode = intSlot(name + "_USAGE_MODES");
        const auto bandwidth = intSlot(name + (isPs ? "_USER_BANDWIDTH" : "_USER_INTERFACE_BANDWIDTH"));
        // The PS interface has no frequency slot of its own and runs at MEM_FREQ, which already
        // has its default above.
        const auto frequency = isPs ? P::MEM_FREQ : floatSlot(name + "_INTF_FREQ");
        const auto maxBandwidth = floatSlot(name + "_MEM_MAX_BANDWIDTH");
        const auto readEfficiency = floatSlot(name + "_READ_EFFICIENCY");
        const auto writeEfficiency = floatSlot(name + "_WRITE_EFFICIENCY");
        const auto dynamicPower = floatSlot(name + "_DYNAMIC_POWER");
        const auto staticPower = floatSlot(name + "_STATIC_POWER");
        // Reads and writes start from the same share of the peak: by default 11200 of 24000 MB/s,
        // about 0.47. The slots are captured by value because the formulas outlive this pass of
        // the loop.
        const auto efficiency = [=](Cells& c) { return ratioOf(c[bandwidth], c[maxBandwidth]); };
        rows({
            {banks, 1},
            {mode, 0},
            {bandwidth, 11200},
            {readEfficiency, efficiency},
            {writeEfficiency, efficiency},
            {dynamicPower,
             [=](Cells& c) {
                 // Only the dynamic power goes away in this mode; the banks still leak.
                 if (c[mode] == 1) return 0.0f;
                 const float writes = c.data.KrmPowerParam("OCM_MEM_WRITE_DYNAMIC_VCCINT_PSLP") * c[writeEfficiency];
                 const float reads = c.data.KrmPowerParam("OCM_MEM_READ_DYNAMIC_VCCINT_PSLP") * c[readEfficiency];
                 return (writes + reads) * c[frequency] * 4 * c[banks] * c[P::DYNAMIC_VOLTAGE_SCALING];
             }},
            {staticPower,
             [=](Cells& c) {
                 const float bank =
                     c.data.KrmPowerParam(isPs ? "OCM_CONTROLLER_STATIC_VCCINT_PSLP" : "OCM_MEM_STATIC_VCCINT_PSLP");
                 return c[banks] * bank * 4 * c[P::LEAKAGE_VOLTAGE_SCALING];
             }},
            {floatSlot(name + "_TOTAL_POWER"), [=](Cells& c) { return c[dynamicPower] + c[staticPower]; }},
        });
        if (isPs) {
            // At 750 MHz this gives 750 * 256 / 8 = 24000 MB/s.
            row({maxBandwidth, [=](Cells& c) { return c[frequency] * 256 / 8; }});
        } else {
            const auto width = intSlot(name + "_INTF_WIDTH");
            // The peak counts two transfers a cycle: 2 * 375 * 256 / 8 = 24000 MB/s.
            rows({
                {frequency, 375.0f},
                {width, 256},
                {maxBandwidth, [=](Cells& c) { return 2 * c[frequency] * c[width] / 8; }},
            });
        }
    }
}
