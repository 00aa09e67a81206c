/*
 * Works out the static power of the system monitor rail by rail. The constructor fills a sheet of
 * cells: counts looked up for DEVICE, rail voltages with their scaling factors, then powers whose
 * lambdas read those cells by slot. TOTAL_STATIC_POWER ends the chain, joining each power to the
 * factor of its rail.
 */
#include "models/ps/sysmon.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraSysmonData)
QELM_GLOBAL_OBJECT(QELMKelvraSysmonModel)

namespace {

using P = QELMKelvraSysmonParams;
using Cells = QELMKelvraSysmonModel::Cells;

float satellitePower(Cells& c) {
    return c.data.SysmonData("SATELLITE_DYNAMIC") + c.data.SysmonData("SATELLITE_LEAKAGE");
}

// The satellites outside the processing system and the SMX, less those that are given.
std::int64_t otherSatellites(Cells& c, std::int64_t without) {
    // With 20 satellites, 4 slices and 5 given, 20 - 3 - 4 - 5 = 8 are left; the floor of 0 keeps
    // small counts from giving negative power. VCCSOC_POWER gives 0 and so counts decommissioned
    // satellites too, while VCCAUX_POWER leaves them out.
    return std::max<std::int64_t>(c[P::NUM_SATELLITE] - 3 - c[P::NUM_SLICES] - without, 0);
}

}  // namespace

QELMKelvraSysmonModel::QELMKelvraSysmonModel() {
    // DEVICE is read when a cell is computed, not here. Only the pointer to the key is captured,
    // so pass string literals.
    const auto ofDevice = [](char const* key) {
        return [key](Cells& c) { return c.data.DeviceData(c[P::DEVICE], key); };
    };
    const auto scaling = [](P::FloatEnum voltage) {
        return [voltage](Cells& c) { return voltageScaling(c[voltage], c.data.SimConditions("PSIM_VOLTAGE"), 2); };
    };
    rows({
        {P::DEVICE, "K40"},
        {P::NUM_SATELLITE, ofDevice("NUM_SAT")},
        {P::NUM_SLICES, ofDevice("SLICE_COUNT")},
        {P::ANALOG_POWER, ofDevice("AVG_SATELLITE_ANALOG_POWER")},
        {P::NUM_DECOMMISSIONED_SATS, ofDevice("DECOMMISSIONED_SATS")},

        {P::VCCSMX, 0.88f},
        {P::VCCPSLP, 0.72f},
        {P::VCCPSFP, 0.72f},
        {P::VCCSOC, 0.78f},
        {P::VCCSMX_SCALING, scaling(P::VCCSMX)},
        {P::VCCPSLP_SCALING, scaling(P::VCCPSLP)},
        {P::VCCPSFP_SCALING, scaling(P::VCCPSFP)},
        {P::VCCSOC_SCALING, scaling(P::VCCSOC)},
        {P::VCCAUXSMX_SCALING, 1.0f},
        {P::VCCAUXSMON_SCALING, 1.0f},
        {P::VCCAUX_SCALING, 1.0f},

        {P::VCCSMX_POWER,
         [](Cells& c) {
             // A root and two satellites for each slice: dynamic 10 and 3, leakage 2 and 1, with 4
             // slices make (10 + 6 + 2 + 2) * 4 = 80 mW.
             return (c.data.SysmonData("ROOT_DYNAMIC") + 2 * c.data.SysmonData("SATELLITE_DYNAMIC") +
                     c.data.SysmonData("ROOT_LEAKAGE") + 2 * c.data.SysmonData("SATELLITE_LEAKAGE")) *
                    c[P::NUM_SLICES];
         }},
        {P::VCCPSLP_POWER, satellitePower},
        {P::VCCPSFP_POWER, satellitePower},
        {P::VCCSOC_POWER, [](Cells& c) { return satellitePower(c) * otherSatellites(c, 0); }},
        {P::VCCAUXSMX_POWER,
         [](Cells& c) { return c.data.SysmonData("ROOT_STATIC_FROM_VCCAUX_SMX") * c[P::NUM_SLICES]; }},
        {P::VCCAUXSYSMON_POWER,
         [](Cells& c) {
             // The slices + 3 satellites are those that otherSatellites takes off, so their analog
             // power is counted here and that of the rest in VCCAUX_POWER. Change the 3 in both
             // places.
             return c.data.SysmonData("ROOT_STATIC_FROM_VCCUAX_SYSMON") * c[P::NUM_SLICES] +
                    c[P::ANALOG_POWER] * (c[P::NUM_SLICES] + 3);
         }},
        {P::VCCAUX_POWER,
         [](Cells& c) { return otherSatellites(c, c[P::NUM_DECOMMISSIONED_SATS]) * c[P::ANALOG_POWER]; }},
        {P::TOTAL_STATIC_POWER,
         [](Cells& c) {
             // A new rail must be added here by hand, with its factor.
             return c[P::VCCSMX_POWER] * c[P::VCCSMX_SCALING] + c[P::VCCPSLP_POWER] * c[P::VCCPSLP_SCALING] +
                    c[P::VCCPSFP_POWER] * c[P::VCCPSFP_SCALING] + c[P::VCCSOC_POWER] * c[P::VCCSOC_SCALING] +
                    c[P::VCCAUXSMX_POWER] * c[P::VCCAUXSMX_SCALING] +
                    c[P::VCCAUXSYSMON_POWER] * c[P::VCCAUXSMON_SCALING] + c[P::VCCAUX_POWER] * c[P::VCCAUX_SCALING];
         }},
    });
    // without effect
    onRequest({{P::SYSMON_ENABLED, "YES"}, {P::VCCAUX, 0.78f}, {P::VCCAUXSMX, 0.78f}, {P::VCCAUXSMON, 0.78f}});
}
