/*
 * Runs the model with only the link speed chosen and prints the power of one rail.
 */
#include <iostream>

#include "models/io/kpipe.h"

int main() {
    QELMKelvraKpipeParams store;
    store[store.LINK_SPEED] = "GEN5";
    QELMKelvraKpipeModel::getGlobal().calculate(store);
    std::cout << "A pipeline draws " << store[store.VCCINT_POWER] << " mW.\n";
}
