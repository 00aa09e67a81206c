/*
 * Presets the usual DSP configuration and passes the chosen one on as DSP_MODE_USED.
 */
#include "models/dsp/config.h"

QELM_GLOBAL_OBJECT(QELMKelvraDspConfigData)
QELM_GLOBAL_OBJECT(QELMKelvraDspConfigModel)

QELMKelvraDspConfigModel::QELMKelvraDspConfigModel() {
    rows({
        {P::DSP_MODE, "27x24 + 58"},
        {P::DSP_MODE_USED, P::DSP_MODE},
    });
}
