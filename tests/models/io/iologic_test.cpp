/*
 * Checks a current proportional to frequency, and the power made from it.
 */
#include "models/io/iologic.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Iologic, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraIologicData",
                "FINAL_DATA = { IDDR_CURR = 0.02; ODDR_CURR = 0.04; }; SIM_VOLTAGE = { VCCINT_IO = 0.8; };");
    // The current is 0.02 * 125 = 2.5. Power is 2.5 * 0.8 = 2 at 0.85 V, using the simulated
    // voltage; a supply of 0 clears the power but not the current.
    checkModel(QELMKelvraIologicModel::getGlobal(), R"(
        -> FREQUENCY=125 VCC_IO=0.85 MODE=IDDR MODE_CURR_DATA_TAG=IDDR_CURR VCC_IO_CURRENT=2.5 VCC_IO_PWR=2
        MODE=ODDR FREQUENCY=250 VCC_IO=1 -> VCC_IO_CURRENT=10 VCC_IO_PWR=8
        VCC_IO=0 -> VCC_IO_CURRENT=2.5 VCC_IO_PWR=0
        MODE= -> MODE_CURR_DATA_TAG=_CURR VCC_IO_PWR=0
    )");
}
