/*
 * Checks the text that the tabs print for the parameters of a model. The output is captured from
 * stdout; one test compares it literally, under hostile stream settings, and the others reduce it
 * to headings and slot names, so that they pin down which slots are printed and in what order, but
 * not the values. Where a dump depends on a row, the address of one of its cells selects the
 * slots.
 */
#include <functional>
#include <regex>

#include "engine/tabs/io_tab.h"
#include "engine/tabs/ps_tab.h"
#include "engine/tabs/vxl_tab.h"
#include "models/io/dnio.h"
#include "models/io/kpio.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"
#include "tests/support/tab_cases.h"

namespace {

// GoogleTest allows one capture of stdout at a time, so the function passed in may not start its
// own.
std::string outputOf(std::function<void()> const& print) {
    testing::internal::CaptureStdout();
    print();
    return testing::internal::GetCapturedStdout();
}

// The headings, and a word for each slot: its name, behind the label when that is another one.
std::string slotsOf(std::function<void()> const& print) {
    const std::string output = outputOf(print);
    // The back reference \1 matches where label and slot have the same name, and leaves just that
    // name. This has to run first: the looser pattern below matches those entries too and would
    // turn "VCCAUX " into "VCCAUX=VCCAUX ". What is left for it are entries such as label VCCO
    // with slot VCCO15, which become "VCCO=VCCO15 ". Text that fits neither pattern, such as a
    // heading, passes through unchanged.
    const std::string slots = std::regex_replace(output, std::regex(R"( (\w+): params\[\w+::\1\] = .*\n\n)"), "$1 ");
    return std::regex_replace(slots, std::regex(R"( (\w+): params\[\w+::(\w+)\] = .*\n\n)"), "$1=$2 ");
}

QELEUID address(std::string const& row, std::string const& column) { return QELEUID(findCell(row, column)); }

TEST(Dumps, PrintSlotsAsTheyStandWhateverTheStreamIsSetTo) {
    // With this facet a stream writes 0.88 as 0,88 and 1234567 as 1.234.567. The "\3" is a
    // character of value 3, the size of a group, not the digit.
    struct German : std::numpunct<char> {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        std::string do_grouping() const override { return "\3"; }
    };
    QELMKelvraVxlParams store;
    store[store.VCCINT] = 0.88f;
    // Shows the default of six significant digits: 1234567 has seven and comes out as 1.23457e+06.
    store[store.CLK_FREQ] = 1234567;
    store[store.VXL_CORES] = 1200;
    store[store.KERNEL_TYPE] = "Int8, Int16";
    const BlockBook book({}, {});
    const QELEUID kernel = address("VXL.VXL_ENGINE[1]", "CORES");
    const auto print = [&] { QELEKelvraVxlTab::printParams(kernel, store); };
    // The row decides whether anything is printed, the store what is printed: after the edit the
    // row has 3 cores, but the dump says 1200.
    EXPECT_EQ(outputOf(print), "") << "a row without cores";
    edit(kernel.cell(), 3);

    // The locale owns the facet and deletes it. Setting the global locale reaches streams that are
    // created while printing; std::cout exists already and needs its own imbue.
    const std::locale before = std::locale::global(std::locale(std::locale(), new German));
    std::cout.imbue(std::locale());
    // Each of these would show in the dump if it got through: 1200 in hexadecimal, a plus sign, or
    // 0.88 cut to 0.9.
    std::cout << std::hex << std::showpos << std::fixed << std::setprecision(1);
    const std::string output = outputOf(print);
    // Both are undone before the first check, so that a failure leaves nothing behind for other
    // tests. The order counts: a new std::ios takes the global locale, so copying from it before
    // the restore would put the German one back into std::cout.
    std::locale::global(before);
    std::cout.copyfmt(std::ios(nullptr));
    // CORE_LOAD was not set above. Its slot is printed nevertheless, with the largest float,
    // 3.40282e+38.
    EXPECT_TRUE(
        output.starts_with(" VCCINT: params[QELMKelvraVxlParams::VCCINT] = 0.88\n\n"
                           " CLK_FREQ: params[QELMKelvraVxlParams::CLK_FREQ] = 1.23457e+06\n\n"
                           " VXL_CORES: params[QELMKelvraVxlParams::VXL_CORES] = 1200\n\n"
                           " KERNEL_TYPE: params[QELMKelvraVxlParams::KERNEL_TYPE] = Int8, Int16\n\n"
                           " CORE_LOAD: params[QELMKelvraVxlParams::CORE_LOAD] = 3.40282e+38\n\n"))
        << output;
    // Printed again with the stream back to normal, this time for the full list of slots in their
    // order.
    EXPECT_EQ(slotsOf(print),
              "VCCINT CLK_FREQ VXL_CORES KERNEL_TYPE CORE_LOAD NUM_MEMORY_BANKS MEMORY_READ_WRITE_RATE "
              "PL_INTERFACE_STREAMS NOC_AXIMMS_INTERFACE_STREAMS VXL_TILES INTERCONNECT_LOAD VOLTAGE_SCALING "
              "VXL_CORE_MEM_POWER VXL_CORE_POWER VXL_MEM_POWER VXL_SHIM_POWER VXL_PL_SHIM_POWER VXL_NOC_SHIM_POWER "
              "VXL_VCCINT_POWER VXL_VCCAUX_POWER TOTAL_POWER ");
}

TEST(Dumps, OfPins) {
    // Of the two banks, this one has a label that differs from its slot: VCCO stands for VCCO15.
    EXPECT_EQ(slotsOf([] { QELEKelvraIoTab::print(QELMKelvraKpioParams()); }),
              "IOTYPE: KP\n"
              "VCC_IO VCCAUX VCCO=VCCO15 INPUT_IO_STANDARD INPUT_TERMINATION IBUF_DISABLE TERM_DISABLE "
              "OUTPUT_IO_STANDARD OUTPUT_ENABLE OUTPUT_IMPEDANCE OUTPUT_LOAD PRE_EMPHASIS TOGGLE_RATE CLOCK_FREQ "
              "DATA_RATE VCCIO_POWER VCCAUX_POWER VCCO_POWER OFFCHIP_POWER ");
    EXPECT_EQ(slotsOf([] { QELEKelvraIoTab::print(QELMKelvraDnioParams()); }),
              "IOTYPE: DN\n"
              "IO_DIRECTION VCCINT VCCAUX VCCO INPUT_IO_STANDARD INPUT_TERMINATION IBUF_DISABLE OUTPUT_IO_STANDARD "
              "OUTPUT_ENABLE OUTPUT_IMPEDANCE OUTPUT_LOAD TOGGLE_RATE CLOCK_FREQ DATA_RATE VCCINT_POWER VCCAUX_POWER "
              "VCCO_POWER OFFCHIP_POWER ");
}

TEST(Dumps, OfTheProcessingSystem) {
    using Tab = QELEKelvraPsTab;
    const BlockBook book({}, {});
    // Default values are enough, since slotsOf() drops what stands behind the equals sign.
    const QELMKelvraPssParams store;
    for (auto const& [row, slots] :
         {std::pair("R-5",
                    "RPU_CORES DUAL_R5_CLOCK_GATED DUAL_R5_POWER_GATED DUAL_R5_CLK_FREQ DUAL_R5_LOAD "
                    "DUAL_RP_DYNAMIC_POWER "),
          {"TCM",
           "TCM_MEMORY_CORES TCM_MEMORY_POWER_GATED TCM_MEMORY_CLOCK_GATED TCM_MEMORY_CLK_FREQ TCM_MEMORY_LOAD "
           "TCM_MEMORY_DYNAMIC_POWER "},
          {"OCM",
           "OCM_MEMORY_CORES OCM_MEMORY_POWER_GATED OCM_MEMORY_CLOCK_GATED OCM_MEMORY_CLK_FREQ OCM_MEMORY_LOAD "
           "OCM_MEMORY_DYNAMIC_POWER "},
          {"InterConnect",
           "LP_INTERCONNECT_CLOCK_GATED LP_INTERCONNECT_CLK_FREQ LP_INTERCONNECT_LOAD "
           "LP_INTERCONNECT_DYNAMIC_POWER "}}) {
        // Every row of the domain starts with the common supply and goes on with slots of its own;
        // the row in the address tells them apart, as the store is the same for all.
        const QELEUID uid = address(std::string("PS.LOW_POWER_DOMAIN[") + row + "]", "VCCPSLP");
        EXPECT_EQ(slotsOf([&] { Tab::printLpdParams(uid, store); }), std::string("LPD params\nVCCPSLP ") + slots);
    }
    for (auto const& [row, slots] :
         {std::pair("A-72",
                    "APU_CLOCK_GATED APU_CLK_FREQ CPU_CORES CPU_POWER_GATED CPU_CLOCK_GATED CPU_CLK_FREQ CPU_LOAD "
                    "APU_CPU_POWER "),
          {"L2 Cache",
           "L2_MEMORY_ON_OFF L2_MEMORY_POWER_GATED L2_MEMORY_CLOCK_GATED L2_MEMORY_CLK_FREQ L2_MEMORY_LOAD "
           "L2_MEMORY_POWER "},
          {"InterConnect",
           "FP_INTERCONNECT_CLOCK_GATED FP_INTERCONNECT_CLK_FREQ FP_INTERCONNECT_LOAD FP_INTERCONNECT_POWER "},
          {"CCI", "CCI_CLOCK_GATED CCI_CLK_FREQ CCI_LOAD CCI_POWER "}}) {
        const QELEUID uid = address(std::string("PS.FULL_POWER_DOMAIN[") + row + "]", "VCCPSFP");
        EXPECT_EQ(slotsOf([&] { Tab::printFpdParams(uid, store); }), std::string("VCCPSFP ") + slots);
    }
    // Headings also occur in the middle here: the line for bank 0 stays in the text between the
    // slots, with its line break.
    EXPECT_EQ(
        slotsOf([] { Tab::printSmxParams(address("PS.SMX_POWER[SMX_POWER]", "VALUE"), QELMKelvraSmxParams()); }),
        "SMX params\n Suplly Settings:\n"
        "VCCINTSMX CLOCK_GATING SMX_PLL_CLOCK SMX_PLL_USAGE NOC_PLL_CLOCK NOC_PLL_USAGE VCCINTSMX_VOLTAGE_SCALING "
        "SMX_PLL_VCCINTSMX_POWER SMX_PLL_VCCAUXSMX_POWER NOC_PLL_VCCINTSMX_POWER NOC_PLL_VCCAUXSMX_POWER "
        "IOU_CLOCK_FREQ IOU_LOAD SMX_IOU_VCCINTSMX_POWER INTERCONNECT_CLOCK_FREQ INTERCONNECT_LOAD "
        "SMX_INTERCONNECT_VCCINTSMX_POWER SMX_IO_BANK0: \n"
        "SMX_IO_BANK0_USAGE SMX_IO_BANK0_INPUTS SMX_IO_BANK0_OUTPUTS SMX_IO_BANK0_BIDIS SMX_BANK0_IOSTD "
        "SMX_IO_BANK0_VCCINTSMX_POWER SMX_IO_BANK0_VCCAUX_POWER VCCINT_SMX_POWER VCCAUX_SMX_POWER VCCPMIO0_POWER "
        "VCCPMIO1_POWER VCC_FIO_POWER ");
}

}  // namespace
