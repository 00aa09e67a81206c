#include "engine/tabs/kelvra_tab_factory.h"

#include "engine/tabs/bram_tab.h"
#include "engine/tabs/clock_tab.h"
#include "engine/tabs/io_tab.h"
#include "engine/tabs/jram_tab.h"
#include "engine/tabs/logic_tab.h"
#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/ps_tab.h"
#include "engine/tabs/qsc_tab.h"
#include "engine/tabs/summary_tab.h"

std::unique_ptr<QELETab> QELEKelvraTabFactory::createTab(QELEEnums::TabType type) {
    using enum QELEEnums::TabType;
    switch (type) {
        case SUMMARY:
            return make<QELEKelvraSummaryTab>(type);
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
        case IO:
            return make<QELEKelvraIoTab>(type);
        case QSC:
            return make<QELEKelvraQscTab>(type);
        case POWER_DESIGN:
            return make<QELEKelvraPowerDesignTab>(type);
        default:
            return QELETabFactory::createTab(type);
    }
}
