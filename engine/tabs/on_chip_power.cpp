/*
 * Lists the rows of the on-chip power table, each with a function that finds its power in a book.
 * Small builders make these functions from one tab, from several tabs or from an output of the
 * static power model, and can tie them to the resources of the device.
 */
#include "engine/tabs/on_chip_power.h"

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/ps_tab.h"
#include "models/static/static.h"

namespace {

using P = QELMKelvraStaticParams;
using TabType = QELEEnums::TabType;
using Watts = std::optional<float>;
using Source = std::function<Watts(QELEBook const&)>;

// The power of a block that the device may lack.
Source tab(TabType type) {
    return [type](QELEBook const& book) {
        QELETab* const tab = book.getTab(type);
        float watts = 0;
        // Nothing comes back when the tab is absent or when it reports no active power.
        return tab && tab->getTabActivePower(watts) ? Watts(watts) : Watts();
    };
}

// The power of several blocks together. Those that are off add nothing.
Source tabs(std::vector<TabType> const& types) {
    return [types](QELEBook const& book) {
        float sum = 0;
        // A missing block counts as 0 here, so a row of several tabs always has a number, unlike a
        // row of a single tab.
        for (TabType type : types) sum += tab(type)(book).value_or(0);
        return sum;
    };
}

// Nothing for a device that offers none of these resources.
Source ifOffered(std::vector<std::string> const& resources, Source const& source) {
    // The captures are copies, as the returned function outlives the arguments. The device is
    // asked at each call, so the row follows the selected part.
    return [=](QELEBook const& book) {
        return QELEPartSelection::getGlobal()->hasAnyOf(resources) ? source(book) : Watts();
    };
}

Source staticPower(P::FloatEnum output) {
    // getStaticPower keeps its result while the inputs are the same, so these rows can share one
    // run of the model.
    return [output](QELEBook const& book) { return QELEKelvraPowerDesignTab::getStaticPower(book)[output]; };
}

const Source notEstimated = [](QELEBook const&) { return 0.0f; };

}  // namespace

std::vector<QELEOnChipRow> const& QELEOnChipRow::getRows() {
    using enum QELEEnums::TabType;
    // The list is built once, but its functions read the book anew at each call. An entry with
    // just a label is a heading: its function is empty and must not be called. Leading spaces set
    // a row under its heading.
    static const std::vector<QELEOnChipRow> rows{
        {"SMX", Dynamic, QELEKelvraPsTab::getSmxPower},
        {"Processing System"},
        {"    LPD", Dynamic, QELEKelvraPsTab::getLpdPower},
        {"    FPD", Dynamic, QELEKelvraPsTab::getFpdPower},
        {"Vexel", Dynamic, tab(VXL)},
        {"Network On Chip", Dynamic, tab(NOC_DDRMC)},
        {"Programmable Logic"},
        {"    Clocking", Dynamic, tabs({CLOCK})},
        {"    Logic", Dynamic, tab(LOGIC)},
        {"    BRAM", Dynamic, tab(BRAM)},
        {"    JRAM", Dynamic, tab(JRAM)},
        {"    DSP", Dynamic, tab(DSP)},
        {"    Other", Dynamic, notEstimated},
        {"I/O"},
        {"    Interface", Dynamic, tab(IO)},
        {"    Hard Mem IP", Dynamic, notEstimated},
        {"Transciever"},
        {"    TQA", Dynamic, ifOffered({"TQA", "TQB"}, tabs({TQA, TQB}))},
        {"    TQC", Dynamic, ifOffered({"TQC"}, tabs({TQC}))},
        {"    Hard IP", Dynamic, tabs({QXM, PCIE, QXM5, PCIE5, LXMAC, ILKN, KXMAC, FEC, QSC})},
        {"Static"},
        {"    PL", Static, staticPower(P::PL_STATIC_POWER)},
        {"    PS+SMX", Static, staticPower(P::PS_SMX_STATIC_POWER)},
        {"    VXL", Static, staticPower(P::VXL_STATIC_POWER)},
        {"    NoC+DDRMC", Static, staticPower(P::NOC_STATIC_POWER)},
        {"    GTs", Static, staticPower(P::GT_STATIC_POWER)},
    };
    return rows;
}
