/*
 * Finds the output toggle rate and display text of a DSP configuration by a chain of lookups. The
 * settings are joined into a usage key, the key selects an operational mode, and the mode selects
 * the fields. The spelling of the key therefore has to match the table exactly.
 */
#include "models/dsp/activity.h"

QELM_GLOBAL_OBJECT(QELMKelvraDspActivityData)
QELM_GLOBAL_OBJECT(QELMKelvraDspActivityModel)

namespace {

using P = QELMKelvraDspActivityParams;
using Cells = QELMKelvraDspActivityModel::Cells;
using U = QELMHelperUtils;

std::string usage(Cells& c) {
    std::string const& mode = c[P::DSP_MODE];
    std::string const& mult = c[P::MULT_USED];
    std::string const& opmode = c[P::OPMODE_USAGE];
    // This key leaves out the pre-adder and the opmode, so it is tested first. With the C input in
    // use the same mode falls through to the last return.
    if (mode == "DSQ2_12X12_INT24" && mult == "YES" && c[P::C_INPUT_USED] == "NO") return mode + "_MULT_YES_CINPUT_NO";
    if (mode == "DSQ2_18X18_INT24" && mult == "YES") return mode + "_MULT_YES_" + opmode;
    if (mode == "DSQ2_CPLX") return mode + "_MULT_YES_" + opmode;
    if (mode == "DSQ2_FP32") {
        return mode + "_MULT_" + mult + "_B16_" + c[P::FPB16_USED] + "_ADDER_" + c[P::FPADDER_USED];
    }
    // DSQ2_INT8 counts as multiplying whatever MULT_USED says. The defaults give
    // DSQ2_INT24_MULT_NO_PREADD_NO_CONST.
    return mode + "_MULT_" + (mode == "DSQ2_INT8" ? "YES" : mult) + "_PREADD_" + c[P::PREADD_USED] + "_" + opmode;
}

}  // namespace

QELMKelvraDspActivityModel::QELMKelvraDspActivityModel() {
    rows({
        {P::DSP_MODE, "DSQ2_INT24"},
        {P::OPMODE_USAGE, "CONST"},
        {P::MULT_USED, "NO"},
        {P::PREADD_USED, "NO"},
        {P::C_INPUT_USED, "NO"},
        {P::FPB16_USED, "NO"},
        {P::FPADDER_USED, "NO"},

        {P::DSP_USAGE, usage},
        {P::OPERATIONAL_MODE,
         [](Cells& c) { return U::IFERROR(c.data.getOperationalModeMap(c[P::DSP_USAGE]), "INVALID_STATE"); }},
        {P::DISPLAY_CONFIG_STR,
         [](Cells& c) {
             return U::IFERROR(c.data.getDspConfigData(c[P::OPERATIONAL_MODE], "DISPLAY_STR"), "INVALID_STATE");
         }},
        {P::OUTPUT_TOGGLE_RATE,
         [](Cells& c) {
             // The table holds text, hence the conversion; a failed one gives 0.
             return U::IFERROR(U::s2f(c.data.getDspConfigData(c[P::OPERATIONAL_MODE], "OUTPUT_TOGGLE")), 0);
         }},
    });
    onRequest({
        {P::A_TR, 0.125f},
        {P::B_TR, 0.125f},
        {P::C_TR, 0.125f},
        {P::GLOBAL_TR, 0.5f},
        {P::USE_GLOBAL_TR, "NO"},
    });
}
