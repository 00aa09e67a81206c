// An application may have functions of the same names as the libraries, and macros of the system.
#include <sys/param.h>

#include <iostream>

#include "models/dsp/slice.h"
#include "models/ps/formulas.h"
#include "models/ps/pss.h"

bool isBlank(std::string_view text) { return text.find_first_not_of(' ') == text.npos; }
double average(double a, double b) { return std::sqrt(a * b); }
int bufferKeys() { return 3; }

int main() {
    if (!isBlank(std::string(" ")) || average(2, 8) != 4) return 1;
    QELMKelvraPssParams store;
    QELMKelvraPssModel::getGlobal().calculate(store);  // calls a bufferKeys of its own
    std::cout << "The low-power domain draws " << store[store.LPD_TOTAL_DYNAMIC_POWER] << " mW.\n";
}
