/*
 * Finds the power of one Ethernet MAC setup. Port rate and FEC choices form a table key,
 * INVALID_CONFIG tests whether a power is known under it, and POWER scales that power with the
 * square of the voltage.
 */
#include "models/hardip/lxmac.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraLxmacData)
QELM_GLOBAL_OBJECT(QELMKelvraLxmacModel)

QELMKelvraLxmacModel::QELMKelvraLxmacModel() {
    rows({
        {P::VCCINT, 0.88f},
        {P::ACTIVITY, "TYPICAL"},
        {P::FEC_USED, "YES"},
        {P::PORT_DATA_RATE, "100GE"},
        {P::TRANSCODE_BYPASS, "YES"},

        {P::LXMAC_CONFIGURATION,
         [](Cells& c) {
             char const* const fec = c[P::FEC_USED] == "YES" ? "FEC_" : "NO_FEC_";
             // Bypass wins over FEC_USED: the defaults give "FEC_ONLY_100GE", while bypass "NO"
             // with FEC "YES" gives "FEC_100GE".
             return (c[P::TRANSCODE_BYPASS] == "YES" ? "FEC_ONLY_" : fec) + c[P::PORT_DATA_RATE];
         }},
        {P::INVALID_CONFIG,
         [](Cells& c) {
             if (c[P::TRANSCODE_BYPASS] == "YES" && c[P::FEC_USED] != "YES") return "YES";  // nothing would run
             const bool isActivity = isOneOf(c[P::ACTIVITY], {"TYPICAL", "HIGH"});
             const float power =
                 c.data.ConfigPwrData.getOrWarnIf(isActivity, c[P::LXMAC_CONFIGURATION], c[P::ACTIVITY]);
             return isUnset(power) ? "YES" : "NO";
         }},
        {P::POWER,
         [](Cells& c) {
             // An invalid setup may have no table entry, so this returns before the lookup.
             if (c[P::INVALID_CONFIG] == "YES") return 0.0;
             const double scale = ratioOf(c[P::VCCINT], c.data.SimVoltage("VCCINT"));
             return c.data.ConfigPwrData(c[P::LXMAC_CONFIGURATION], c[P::ACTIVITY]) * (scale * scale);
         }},
    });
}
