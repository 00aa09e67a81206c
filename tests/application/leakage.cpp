/*
 * Names a device in a fresh store, has the power interface fill in its static power and prints the
 * total.
 */
#include <iostream>

#include "engine/tabs/power_intf.h"

int main() {
    QELMKelvraStaticParams store;
    store[store.DEVICE_NAME] = "KLAB3600";
    QELEKelvraPowerIntf::getGlobal().getPower(store);
    std::cout << "The device leaks " << store[store.TOTAL_STATIC_POWER] << " W.\n";
}
