// A program may ask a model while it ends, from the destructor of an object that is older than the model.
#include <iostream>

#include "models/hardip/qfec.h"

struct Report {
    char const* m_mode;
    ~Report() {
        QELMKelvraQfecParams store;
        store[store.MODES] = m_mode;
        store[store.DATARATE] = 100;
        QELMKelvraQfecModel::getGlobal().calculate(store);  // says which coefficient is missing
        std::cout << store.reflect() << "The block draws " << store[store.POWER] << " mW.\n";
    }
};

const Report known{"Turbo_LTE"};
const Report unknown{"Turbo"};

int main() { const Report alsoUnknown{"LTE"}; }
