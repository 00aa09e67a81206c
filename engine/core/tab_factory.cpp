/*
 * Gives the debug type its own class, other types a plain QELETab.
 */
#include "engine/core/tab_factory.h"

#include "engine/core/debug_tab.h"

std::unique_ptr<QELETab> QELETabFactory::createTab(QELEEnums::TabType type) {
    return type == QELEEnums::TabType::DEBUG ? make<QELEDebugTab>(type) : make<QELETab>(type);
}
