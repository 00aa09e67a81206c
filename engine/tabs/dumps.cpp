// What a formula gave to its model, and what came of it, on standard output: for whoever looks for the cause of a wrong
// figure. Nothing calls these functions; a call belongs behind the model's run. A slot is printed as it stands.

#include <iostream>
#include <map>
#include <variant>

#include "engine/tabs/io_tab.h"
#include "engine/tabs/ps_tab.h"
#include "engine/tabs/vxl_tab.h"
#include "models/framework/reflection.h"
#include "models/io/dnio.h"
#include "models/io/kpio.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"

namespace {

// A variant over the three enums lets one list mix integer, float and text slots in the order in
// which they are to be printed.
template <typename P>
using Slots = std::vector<std::variant<typename P::IntEnum, typename P::FloatEnum, typename P::StringEnum>>;

// P is deduced from the store alone, because the compiler cannot deduce it from enums nested in P.
// That is why callers can pass a bare braced list of slots. A label replaces the leading name of
// each slot in the list, so it suits lists of one.
template <typename P>
void printSlots(P const& store, Slots<P> const& slots, char const* label = nullptr) {
    // Generic, as std::visit calls it with the slot's real enum type. That type selects the
    // matching overloads of enum_to_string and of the store's index operator.
    const auto print = [&](auto slot) {
        // The slot's own name stays inside the brackets even under a label: with the label "VCCO",
        // the slot VCCO15 starts its line with "VCCO:" but still shows VCCO15 as the parameter.
        const std::string name = P::enum_to_string(slot);
        std::cout << " " << (label ? label : name) << ": params[" << store.className() << "::" << name
                  << "] = " << QELMReflection::toText(store[slot]) << "\n\n";
    };
    for (auto const& slot : slots) std::visit(print, slot);
    // A newline alone need not flush the stream. Flushing here gets the list out even if the
    // program stops soon afterwards.
    std::cout << std::flush;
}

}  // namespace

void QELEKelvraVxlTab::printParams(QELEUID const& uid, QELMKelvraVxlParams const& store) {
    using P = QELMKelvraVxlParams;
    // A row without cores prints nothing, and a blank count is taken as 0.
    if (get<int>(uid, m_Cores, 0) == 0) return;
    printSlots(store, {P::VCCINT, P::CLK_FREQ, P::VXL_CORES, P::KERNEL_TYPE, P::CORE_LOAD, P::NUM_MEMORY_BANKS,
                       P::MEMORY_READ_WRITE_RATE, P::PL_INTERFACE_STREAMS, P::NOC_AXIMMS_INTERFACE_STREAMS,
                       P::VXL_TILES, P::INTERCONNECT_LOAD});
    // The voltage scaling and the powers form a list of their own, after the settings of the row.
    printSlots(store,
               {P::VOLTAGE_SCALING, P::VXL_CORE_MEM_POWER, P::VXL_CORE_POWER, P::VXL_MEM_POWER, P::VXL_SHIM_POWER,
                P::VXL_PL_SHIM_POWER, P::VXL_NOC_SHIM_POWER, P::VXL_VCCINT_POWER, P::VXL_VCCAUX_POWER, P::TOTAL_POWER});
}

// The type of the store selects between this overload and the one for DN banks, and the heading
// tells their output apart.
void QELEKelvraIoTab::print(QELMKelvraKpioParams const& store) {
    using P = QELMKelvraKpioParams;
    std::cout << "IOTYPE: KP\n";
    printSlots(store, {P::VCC_IO, P::VCCAUX});
    // Needs a call of its own, because the label would otherwise rename the other supplies too. It
    // makes the line start as it does for a DN bank, whose slot is called VCCO already.
    printSlots(store, {P::VCCO15}, "VCCO");
    printSlots(store,
               {P::INPUT_IO_STANDARD, P::INPUT_TERMINATION, P::IBUF_DISABLE, P::TERM_DISABLE, P::OUTPUT_IO_STANDARD,
                P::OUTPUT_ENABLE, P::OUTPUT_IMPEDANCE, P::OUTPUT_LOAD, P::PRE_EMPHASIS, P::TOGGLE_RATE, P::CLOCK_FREQ,
                P::DATA_RATE, P::VCCIO_POWER, P::VCCAUX_POWER, P::VCCO_POWER, P::OFFCHIP_POWER});
}

void QELEKelvraIoTab::print(QELMKelvraDnioParams const& store) {
    using P = QELMKelvraDnioParams;
    std::cout << "IOTYPE: DN\n";
    printSlots(store, {P::IO_DIRECTION, P::VCCINT, P::VCCAUX, P::VCCO, P::INPUT_IO_STANDARD, P::INPUT_TERMINATION,
                       P::IBUF_DISABLE, P::OUTPUT_IO_STANDARD, P::OUTPUT_ENABLE, P::OUTPUT_IMPEDANCE, P::OUTPUT_LOAD,
                       P::TOGGLE_RATE, P::CLOCK_FREQ, P::DATA_RATE, P::VCCINT_POWER, P::VCCAUX_POWER, P::VCCO_POWER,
                       P::OFFCHIP_POWER});
}

// Prints the supply, then only the slots of the block that the row stands for. The row is
// recognised by the text of its first cell, which must equal a key of the map exactly, capitals
// and hyphen included.
void QELEKelvraPsTab::printLpdParams(QELEUID const& uid, QELMKelvraPssParams const& store) {
    using P = QELMKelvraPssParams;
    // by the text that names their row
    std::map<std::string, Slots<P>> blocks{
        {"R-5",
         {P::RPU_CORES, P::DUAL_R5_CLOCK_GATED, P::DUAL_R5_POWER_GATED, P::DUAL_R5_CLK_FREQ, P::DUAL_R5_LOAD,
          P::DUAL_RP_DYNAMIC_POWER}},
        {"TCM",
         {P::TCM_MEMORY_CORES, P::TCM_MEMORY_POWER_GATED, P::TCM_MEMORY_CLOCK_GATED, P::TCM_MEMORY_CLK_FREQ,
          P::TCM_MEMORY_LOAD, P::TCM_MEMORY_DYNAMIC_POWER}},
        {"OCM",
         {P::OCM_MEMORY_CORES, P::OCM_MEMORY_POWER_GATED, P::OCM_MEMORY_CLOCK_GATED, P::OCM_MEMORY_CLK_FREQ,
          P::OCM_MEMORY_LOAD, P::OCM_MEMORY_DYNAMIC_POWER}},
        {"InterConnect",
         {P::LP_INTERCONNECT_CLOCK_GATED, P::LP_INTERCONNECT_CLK_FREQ, P::LP_INTERCONNECT_LOAD,
          P::LP_INTERCONNECT_DYNAMIC_POWER}},
    };
    std::cout << "LPD params\n";
    printSlots(store, {P::VCCPSLP});
    // Indexing adds an empty list for a text that is not in the map, so an unknown or blank row
    // prints the supply alone. This is also why the map cannot be const.
    printSlots(store, blocks[valueOr<std::string>(uid.row()->getCell(0u), "")]);
}

// Works as printLpdParams does, with the slots of the other domain. Both maps have an
// "InterConnect" key that leads to different slots, so the text of the row alone does not tell
// which of the two functions fits.
void QELEKelvraPsTab::printFpdParams(QELEUID const& uid, QELMKelvraPssParams const& store) {
    using P = QELMKelvraPssParams;
    // by the text that names their row
    std::map<std::string, Slots<P>> blocks{
        {"A-72",
         {P::APU_CLOCK_GATED, P::APU_CLK_FREQ, P::CPU_CORES, P::CPU_POWER_GATED, P::CPU_CLOCK_GATED, P::CPU_CLK_FREQ,
          P::CPU_LOAD, P::APU_CPU_POWER}},
        {"L2 Cache",
         {P::L2_MEMORY_ON_OFF, P::L2_MEMORY_POWER_GATED, P::L2_MEMORY_CLOCK_GATED, P::L2_MEMORY_CLK_FREQ,
          P::L2_MEMORY_LOAD, P::L2_MEMORY_POWER}},
        {"InterConnect",
         {P::FP_INTERCONNECT_CLOCK_GATED, P::FP_INTERCONNECT_CLK_FREQ, P::FP_INTERCONNECT_LOAD,
          P::FP_INTERCONNECT_POWER}},
        {"CCI", {P::CCI_CLOCK_GATED, P::CCI_CLK_FREQ, P::CCI_LOAD, P::CCI_POWER}},
    };
    printSlots(store, {P::VCCPSFP});
    // As above, a row whose text is no key prints only VCCPSFP.
    printSlots(store, blocks[valueOr<std::string>(uid.row()->getCell(0u), "")]);
}

// The cell is not used: the whole store is printed, whichever row the formula ran for.
void QELEKelvraPsTab::printSmxParams(QELEUID const&, QELMKelvraSmxParams const& store) {
    using P = QELMKelvraSmxParams;
    std::cout << "SMX params\n Suplly Settings:\n";  // sic
    printSlots(store, {P::VCCINTSMX, P::CLOCK_GATING, P::SMX_PLL_CLOCK, P::SMX_PLL_USAGE, P::NOC_PLL_CLOCK,
                       P::NOC_PLL_USAGE, P::VCCINTSMX_VOLTAGE_SCALING, P::SMX_PLL_VCCINTSMX_POWER,
                       P::SMX_PLL_VCCAUXSMX_POWER, P::NOC_PLL_VCCINTSMX_POWER, P::NOC_PLL_VCCAUXSMX_POWER,
                       P::IOU_CLOCK_FREQ, P::IOU_LOAD, P::SMX_IOU_VCCINTSMX_POWER, P::INTERCONNECT_CLOCK_FREQ,
                       P::INTERCONNECT_LOAD, P::SMX_INTERCONNECT_VCCINTSMX_POWER});
    std::cout << "SMX_IO_BANK0: \n";
    // The sums over the SMX supplies follow the slots of bank 0 in the same list, and so appear
    // under its heading.
    printSlots(store,
               {P::SMX_IO_BANK0_USAGE, P::SMX_IO_BANK0_INPUTS, P::SMX_IO_BANK0_OUTPUTS, P::SMX_IO_BANK0_BIDIS,
                P::SMX_BANK0_IOSTD, P::SMX_IO_BANK0_VCCINTSMX_POWER, P::SMX_IO_BANK0_VCCAUX_POWER, P::VCCINT_SMX_POWER,
                P::VCCAUX_SMX_POWER, P::VCCPMIO0_POWER, P::VCCPMIO1_POWER, P::VCC_FIO_POWER});
}
