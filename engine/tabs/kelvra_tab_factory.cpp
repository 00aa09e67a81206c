#include "engine/tabs/kelvra_tab_factory.h"

std::unique_ptr<QELETab> QELEKelvraTabFactory::createTab(QELEEnums::TabType type) {
    return QELETabFactory::createTab(type);
}
