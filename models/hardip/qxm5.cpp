/*
 * Estimates the power of a module with two PCIe controllers. Mode, speed and width of a controller
 * form its configuration name; the clocks follow from these names, the modes and the link speeds,
 * and a part's power is its table value per MHz times its clock. Channel and top sums gather the
 * parts, and the last formulas scale them to the supply voltage and add the PLL.
 */
#include "models/hardip/qxm5.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraQxm5Data)
QELM_GLOBAL_OBJECT(QELMKelvraQxm5Model)

namespace {

using P = QELMKelvraQxm5Params;
using Cells = QELMKelvraQxm5Model::Cells;

bool isSlow(std::string const& linkSpeed) { return isOneOf(linkSpeed, {"GEN2", "GEN3", "ESM20G"}); }

int cmnClock(Cells& c) {
    // One controller in CCIX mode is enough to start this clock, and a slow link on either, even
    // on the one without CCIX, holds it at 900.
    if (c[P::A0_MODES] != "QXM5_CCIX" && c[P::A1_MODES] != "QXM5_CCIX") return 0;
    return isSlow(c[P::A0_LINK_SPEED]) || isSlow(c[P::A1_LINK_SPEED]) ? 900 : 1200;
}

int l2Clock(Cells& c) {
    // L2 follows A0 alone; nothing of A1 is read here.
    if (c[P::A0_MODES] == "QXM5_PCISTREAM" || c[P::A0_QXM5_MODES] == "NONE") return 0;
    return isSlow(c[P::A0_LINK_SPEED]) ? 900 : 1200;
}

int wrapperClock(std::string const& linkSpeed) {
    // "GEN3" gives 825, "GEN4" 1000 and "GEN5" 1200, as does a speed not named here.
    if (isSlow(linkSpeed)) return 825;
    return isOneOf(linkSpeed, {"GEN4", "ESM25G"}) ? 1000 : 1200;
}
int bottomWrapperClock(Cells& c) { return c[P::A0_QXM5_MODES] == "NONE" ? 0 : wrapperClock(c[P::A0_LINK_SPEED]); }
int topWrapperClock(Cells& c) {
    if (c[P::A0_QXM5_MODES] == "NONE") return 0;
    // With A1 off, the top wrapper still runs at 100 while A0 is in use.
    return c[P::A1_QXM5_MODES] == "NONE" ? 100 : wrapperClock(c[P::A1_LINK_SPEED]);
}

// The first engine follows the link of the second controller too.
int dma0Clock(Cells& c) {
    std::string const& linkSpeed = c[P::A0_LINK_SPEED];
    if (isOneOf(linkSpeed, {"ESM20G", "ESM25G"})) return 0;
    if (linkSpeed == "GEN4" || c[P::A0_QXM5_MODES] == "QXM5_DMA_A0_GEN5_x8") return 500;
    if (linkSpeed == "GEN3" || c[P::A0_MODES] == "QXM5_PCISTREAM") return 250;
    // Reached only when A0's own settings have not fixed the clock: A0 at "GEN2" gets 250 instead
    // of 125 beside A1 at "GEN3".
    if (c[P::A1_LINK_SPEED] == "GEN3" || c[P::A1_QXM5_MODES] == "QXM5_CCIX_A1_GEN5_x8") return 250;
    return linkSpeed == "GEN2" ? 125 : 0;
}
int dma1Clock(Cells& c) {
    std::string const& linkSpeed = c[P::A1_LINK_SPEED];
    if (c[P::A1_QXM5_MODES] == "NONE" || isOneOf(linkSpeed, {"ESM20G", "ESM25G"})) return 0;
    if (linkSpeed == "GEN4" || c[P::A1_QXM5_MODES] == "QXM5_DMA_A1_GEN5_x8") return 500;
    if (linkSpeed == "GEN3" || c[P::A1_QXM5_MODES] == "QXM5_CCIX_A1_GEN5_x8") return 250;
    return linkSpeed == "GEN2" ? 125 : 0;
}

// What a part draws for each MHz of its clock, in W.
struct Part {
    explicit Part(std::string const& name)
        : dynamic("QXM5_" + name + "_DYNAMIC_MHZ"), clock("QXM5_" + name + "_CLOCK_MHZ") {}

    float perMhz(Cells& c) const { return c.data.Qxm5Data(dynamic) + c.data.Qxm5Data(clock); }

    std::string dynamic;
    std::string clock;
};

// The part is copied into the formula, which outlives the temporary that callers pass.
auto power(Part const& part, P::IntEnum clock) {
    return [=](Cells& c) { return part.perMhz(c) * c[clock]; };
}
// The same for parts whose two powers are rounded before they are added.
auto roundedPower(Part const& part, P::IntEnum clock) {
    // Rounding can make this differ from power() in the last digits, so the two are not
    // interchangeable.
    return [=](Cells& c) { return c.data.Qxm5Data(part.dynamic) * c[clock] + c.data.Qxm5Data(part.clock) * c[clock]; };
}

}  // namespace

QELMKelvraQxm5Model::QELMKelvraQxm5Model() {
    struct Controller {
        std::string name;
        P::StringEnum mode, linkSpeed, linkWidth, configuration;
        P::IntEnum pcieClock;
        P::FloatEnum pciePower;
    };
    for (Controller const& own : {
             Controller{"_A0_", P::A0_MODES, P::A0_LINK_SPEED, P::A0_LINK_WIDTH, P::A0_QXM5_MODES,
                        P::PCI_OPERATIONAL_FREQUENCY_PCIE0, P::QXM5_PCIE0_PWR},
             Controller{"_A1_", P::A1_MODES, P::A1_LINK_SPEED, P::A1_LINK_WIDTH, P::A1_QXM5_MODES,
                        P::PCI_OPERATIONAL_FREQUENCY_PCIE1, P::QXM5_PCIE1_PWR},
         }) {
        // The formulas copy own, since the list it refers to is gone after the loop.
        rows({
            {own.mode, "QXM5_CCIX"},
            {own.linkSpeed, "GEN5"},
            {own.linkWidth, "x8"},
            {own.configuration,
             [=](Cells& c) {
                 // The underscores in the name make the defaults join to "QXM5_CCIX_A0_GEN5_x8",
                 // the form that the clock functions compare with.
                 const std::string link = own.name + c[own.linkSpeed] + "_" + c[own.linkWidth];
                 return c[own.mode] == "NONE" ? "NONE" : c[own.mode] + link;
             }},
            {own.pcieClock,
             [=](Cells& c) {
                 if (c[own.configuration] == "NONE") return 0;
                 if (c[own.linkSpeed] == "ESM25G") return 196;
                 if (c[own.linkSpeed] == "ESM20G") return 157;
                 // The default "GEN5" falls through to 1000, as does a speed not named here.
                 return isOneOf(c[own.linkSpeed], {"GEN2", "GEN3", "GEN4"}) ? 250 : 1000;
             }},
            {own.pciePower, roundedPower(Part("PCIE"), own.pcieClock)},
        });
    }

    rows({
        {P::CMN_CLK_FREQ, cmnClock},
        {P::DMA0_FREQUENCY, dma0Clock},
        {P::DMA1_FREQUENCY, dma1Clock},
        {P::INT_WRAP_CLK_BOT_FREQ, bottomWrapperClock},
        {P::INT_WRAP_CLK_TOP_FREQ, topWrapperClock},
        {P::L2_CLK_FREQUENCY, l2Clock},

        {P::QXM5_CMN_PWR,
         [cmn = Part("CMN"), cxla = Part("CMN_CXLA"), hnf = Part("CMN_HNF"), cxrh = Part("CMN_CXRH")](Cells& c) {
             // One CMN and two each of CXLA, HNF and CXRH share the common clock.
             return (cmn.perMhz(c) + 2 * cxla.perMhz(c) + 2 * hnf.perMhz(c) + 2 * cxrh.perMhz(c)) * c[P::CMN_CLK_FREQ];
         }},
        {P::QXM5_DMA0_PWR, power(Part("DMA"), P::DMA0_FREQUENCY)},
        {P::QXM5_DMA1_PWR, power(Part("DMA"), P::DMA1_FREQUENCY)},
        {P::QXM5_INT_WRAP_BOT_PWR, power(Part("INT_WRAP_BOT"), P::INT_WRAP_CLK_BOT_FREQ)},
        {P::QXM5_INT_WRAP_TOP_PWR, roundedPower(Part("INT_WRAP_TOP"), P::INT_WRAP_CLK_TOP_FREQ)},
        {P::QXM5_L2_PWR, power(Part("L2"), P::L2_CLK_FREQUENCY)},

        {P::A0_CHANNEL_PWR, sum({P::QXM5_PCIE0_PWR, P::QXM5_DMA0_PWR})},
        {P::A1_CHANNEL_PWR, sum({P::QXM5_PCIE1_PWR, P::QXM5_DMA1_PWR})},
        {P::QXM5_TOP_POWER,
         [](Cells& c) {
             // QXM5_L2_PWR holds the power of one L2, which counts twice here.
             return c[P::QXM5_INT_WRAP_TOP_PWR] + c[P::QXM5_INT_WRAP_BOT_PWR] + c[P::QXM5_CMN_PWR] +
                    2 * c[P::QXM5_L2_PWR];
         }},

        {P::VCC_QXM5, 0.88f},
        {P::DYNAMIC_PWR_VCC_QXM5,
         [](Cells& c) {
             // The parts are in W; the factor 1000 brings them to mW.
             const float parts = (c[P::A0_CHANNEL_PWR] + c[P::A1_CHANNEL_PWR] + c[P::QXM5_TOP_POWER]) * 1000;
             const double scale = voltageScaling(c[P::VCC_QXM5], c.data.SimConditions("PSIM_VOLTAGE"));
             const float slowPll = c.data.Qxm5Data("PLL_DYNAMIC_POWER_2160MHZ_VCCINT");
             const float fastPll = c.data.Qxm5Data("PLL_DYNAMIC_POWER_4320MHZ_VCCINT");
             // A straight line through the PLL's powers at 2160 and 4320 MHz, taken 2160 above the
             // lower point, so the PLL's share is fastPll but for rounding. It is not scaled with
             // the voltage.
             return (fastPll - slowPll) / 2160 * 2160 + (parts * scale + slowPll);
         }},
        {P::DYNAMIC_PWR_VCCAUX,
         [](Cells& c) {
             const float slowPll = c.data.Qxm5Data("PLL_DYNAMIC_POWER_2160MHZ_VCCAUX");
             const float fastPll = c.data.Qxm5Data("PLL_DYNAMIC_POWER_4320MHZ_VCCAUX");
             // The same line at 2160 + 440 = 2600 MHz: powers of 10 and 31.6 would give 0.01 * 440
             // + 10 = 14.4.
             return (fastPll - slowPll) / 2160 * 440 + slowPll;
         }},
    });
    onRequest({{P::VCCAUX_QXM, 1.2f}});  // VCCAUX power is that at the characterised voltage
}
