#include "engine/tabs/kelvra_tab_factory.h"

#include "engine/tabs/bram_tab.h"
#include "engine/tabs/clock_tab.h"
#include "engine/tabs/qsc_tab.h"

std::unique_ptr<QELETab> QELEKelvraTabFactory::createTab(QELEEnums::TabType type) {
    switch (type) {
        case QELEEnums::TabType::CLOCK:
            return make<QELEKelvraClockTab>(type);
        case QELEEnums::TabType::BRAM:
            return make<QELEKelvraBramTab>(type);
        case QELEEnums::TabType::QSC:
            return make<QELEKelvraQscTab>(type);
        default:
            return QELETabFactory::createTab(type);
    }
}
