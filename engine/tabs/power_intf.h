#pragma once

#include <string>

#include "models/static/static.h"

// The engine's way to the static power model. The power-design tab collects the model's inputs.
class QELEKelvraPowerIntf {
  public:
    static QELEKelvraPowerIntf& getMutableGlobal();
    static QELEKelvraPowerIntf const& getGlobal() { return getMutableGlobal(); }
    std::string className() const { return "QELEKelvraPowerIntf"; }

    // The maker's own name of a device of the catalogue, as the model of the array takes it; that of the reference
    // device for an unknown one. The static power model takes the name in the catalogue, in capitals.
    static std::string getInternalDeviceName(std::string const& device);

    // Runs the model. The results are in the store; the value returned is always 0.
    float getPower(QELMKelvraStaticParams& store) const;
};
