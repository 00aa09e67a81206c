/*
 * Turns a tab type into the matching tab object of the Kelvra workbook. A single switch chooses
 * the concrete class, and the new object is returned through a pointer to the common base, which
 * then owns it. Types without a case here go to the base factory.
 */
#include "engine/tabs/kelvra_tab_factory.h"

#include "engine/tabs/bram_tab.h"
#include "engine/tabs/clock_tab.h"
#include "engine/tabs/dsp_tab.h"
#include "engine/tabs/ilkn_tab.h"
#include "engine/tabs/io_tab.h"
#include "engine/tabs/jram_tab.h"
#include "engine/tabs/kxmac_tab.h"
#include "engine/tabs/logic_tab.h"
#include "engine/tabs/lxmac_tab.h"
#include "engine/tabs/noc_tab.h"
#include "engine/tabs/pcie_tab.h"
#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/ps_tab.h"
#include "engine/tabs/qfec_tab.h"
#include "engine/tabs/qsc_tab.h"
#include "engine/tabs/qxm5_tab.h"
#include "engine/tabs/qxm_tab.h"
#include "engine/tabs/summary_tab.h"
#include "engine/tabs/transceiver_tabs.h"
#include "engine/tabs/vxl_tab.h"

// To add a tab, include its header above and give its type a case here. The type is passed on to
// the constructor helper as well, so the case label and the class have to be chosen together.
std::unique_ptr<QELETab> QELEKelvraTabFactory::createTab(QELEEnums::TabType type) {
    using enum QELEEnums::TabType;
    switch (type) {
        case SUMMARY:
            return make<QELEKelvraSummaryTab>(type);
        case VXL:
            return make<QELEKelvraVxlTab>(type);
        case NOC_DDRMC:
            return make<QELEKelvraNocDdrmcTab>(type);
        case PS:
            return make<QELEKelvraPsTab>(type);
        case CLOCK:
            return make<QELEKelvraClockTab>(type);
        case LOGIC:
            return make<QELEKelvraLogicTab>(type);
        case BRAM:
            return make<QELEKelvraBramTab>(type);
        case JRAM:
            return make<QELEKelvraJramTab>(type);
        case DSP:
            return make<QELEKelvraDspTab>(type);
        case IO:
            return make<QELEKelvraIoTab>(type);
        case TQA:
            return make<QELEKelvraTqaTab>(type);
        case TQB:
            return make<QELEKelvraTqbTab>(type);
        case TQC:
            return make<QELEKelvraTqcTab>(type);
        case QXM:
            return make<QELEKelvraQxmTab>(type);
        case PCIE:
            return make<QELEKelvraPcieTab>(type);
        case QXM5:
            return make<QELEKelvraQxm5Tab>(type);
        // PCIE5 has a class of its own and does not share the one for PCIE, just as QXM5 is
        // separate from QXM.
        case PCIE5:
            return make<QELEKelvraPcie5Tab>(type);
        case LXMAC:
            return make<QELEKelvraLxmacTab>(type);
        case ILKN:
            return make<QELEKelvraIlknTab>(type);
        case KXMAC:
            return make<QELEKelvraKxmacTab>(type);
        case FEC:
            return make<QELEKelvraQfecTab>(type);
        case QSC:
            return make<QELEKelvraQscTab>(type);
        case POWER_DESIGN:
            return make<QELEKelvraPowerDesignTab>(type);
        // Because of this default, a forgotten case compiles without a switch warning, and the
        // request ends up in the base factory.
        default:
            return QELETabFactory::createTab(type);
    }
}
