#include <iostream>

#include "engine/tabs/power_intf.h"

int main() {
    QELMKelvraStaticParams store;
    store[store.DEVICE_NAME] = QELEKelvraPowerIntf::getInternalDeviceName("klaa2100");
    QELEKelvraPowerIntf::getGlobal().getPower(store);
    std::cout << "The device leaks " << store[store.TOTAL_STATIC_POWER] << " W.\n";
}
