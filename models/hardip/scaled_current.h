#pragma once

#include "models/framework/model.h"

// What the blocks have in common whose current on VCCINT is known at one voltage.

class QELMScaledCurrentTables : public QELMTables {
  public:
    QELM_TABLE(float, DynamicCurrents, "DYNAMIC_CURRENTS")  // configuration: A
    QELM_TABLE(float, Scale, "SCALE")  // VCCINT_SIM: the voltage at which the currents hold; POWER_FACTOR: exponent
};

namespace qelm {

// The power in mW that such a current makes at another voltage; none for a current that the file lacks.
inline double scaledPower(QELMScaledCurrentTables const& data, float current, float voltage) {
    const float exponent = data.Scale.getOrWarn("POWER_FACTOR");
    if (isUnset(current) || isUnset(exponent)) return 0;
    const float simVoltage = data.Scale("VCCINT_SIM");
    return voltageScaling(voltage, simVoltage, exponent) * (current * simVoltage) * 1000;
}

}  // namespace qelm
