/*
 * Gives the toggle rate formulas of a complex multiplier slice and the power of whole multipliers.
 * The base class turns the rates into currents and into the power of one slice; the rows at the
 * end add the two complex stages and multiply by the number of multipliers. Many formulas read the
 * results of others, COMPLEX_STG0 feeding PREADD_DATA and COMPLEX_STG1, for instance, so a new
 * dependency must not close a circle.
 */
#include "models/dsp/slice.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraDspCplxData)
QELM_GLOBAL_OBJECT(QELMKelvraDspCplxModel)

QELMKelvraDspCplxModel::QELMKelvraDspCplxModel()
    : QELMDspSheet({.type = "CPLX",
                    .modes = {"MULT_ALU", "MULT_ALU_NOMREG", "MULT_ALU_NOADREG", "MULT_ALU_NOMREG_NOADREG"},
                    .usage = {{"MULT_YES_MREG", P::MREG_USED}, {"PREADD_YES_ADREG", P::ADREG_USED}}}) {
    // These rows come after those of the base and replace its GLOBAL_TR of 0.5. The default flags
    // give the usage key MULT_YES_MREG_NO_PREADD_YES_ADREG_NO.
    rows({
        {P::GLOBAL_TR, 0.125f},
        {P::MULT_USED, "YES"},
        {P::MREG_USED, "NO"},
        {P::PREADD_USED, "YES"},
        {P::ADREG_USED, "NO"},
        {P::OPMODE_USAGE, "CONST"},
        {P::A_TR, 0.125f},
        {P::B_TR, 0.125f},
        {P::C_TR, 0.125f},
        {P::D_FROM_A_CPLX_TR, 0.125f},
        {P::CONJ_INPUT_TR, 0.125f},
        {P::ALU_CTRL_CARRYIN_TR, 0.125f},
        {P::P_OUTPUT_TR, 0.5f},
        {P::B2B1_CPLX_R_TR, 0.125f},
        {P::B2B1_CPLX_L_TR, 0.125f},
        {P::A_CPLX_L_B_TR, 0.125f},
    });

    // Shared by ALUREG and OPTINV. An input of 0.125 gives about 0.354 with a constant opmode and
    // 0.142 with a dynamic one.
    const auto control = [](Cells& c) { return capped(c[P::ALU_CTRL_CARRYIN_TR] * (isDynamic(c) ? 1.1333 : 2.833)); };
    ratesIn("")({
        {"AB_DATA", [](Cells& c) { return capped(average(c[P::A_TR], c[P::B_TR])); }},
        {"PREADD_DATA",
         [](Cells& c) {
             const float data = 0.63 * c[P::PREADD_TR] + 0.37 * c[P::COMPLEX_STG0_TR];
             return capped(average(data, c[P::D_FROM_A_CPLX_TR]));
         }},
        {"C_DATA", P::C_TR},
        {"ALUREG", control},
        {"ALUMUX",
         [](Cells& c) {
             const float data = average(c[P::C_DATA_TR], c[P::M_DATA_TR], c[P::OUTPUT_TR]);
             // The control part is spread over 58 lines: at 0.125 it adds 1.25 / 58, about 0.022,
             // to the data rate.
             return isDynamic(c) ? busRate(58, data, c[P::ALU_CTRL_CARRYIN_TR] * 10) : capped(data);
         }},
        {"ALUADD", P::P_OUTPUT_TR},
        {"PREADD",
         [](Cells& c) { return busRate(27, peakedAverage(c[P::A_TR], c[P::D_FROM_A_CPLX_TR]), c[P::CONJ_INPUT_TR]); }},
        {"MULT", [](Cells& c) { return busRate(51, peakedAverage(c[P::PREADD_TR], c[P::B_TR]), c[P::CONJ_INPUT_TR]); }},
        {"M_DATA", [](Cells& c) { return capped(peakedAverage(c[P::MULT_TR], c[P::COMPLEX_STG1_TR])); }},
        {"PATDET", P::P_OUTPUT_TR},
        {"FP_EXP", P::AB_DATA_TR},
        {"FP_ADD",
         [](Cells& c) {
             // Neither branch is capped: a control rate of 0.5 gives about 0.567 here.
             return isDynamic(c) ? static_cast<float>(c[P::ALU_CTRL_CARRYIN_TR] * 1.13333)
                                 : average(c[P::C_DATA_TR], c[P::AB_DATA_TR], c[P::OUTPUT_TR]);
         }},
        {"FP_NORM", P::ALUADD_TR},
        {"OUTPUT", P::P_OUTPUT_TR},
        {"OPTINV", control},
        {"COMPLEX_STG0",
         [](Cells& c) {
             return busRate(18, peakedAverage(c[P::B2B1_CPLX_R_TR], c[P::B2B1_CPLX_L_TR]), c[P::CONJ_INPUT_TR]);
         }},
        {"COMPLEX_STG1", [](Cells& c) { return peakedAverage(c[P::COMPLEX_STG0_TR], c[P::A_CPLX_L_B_TR]); }},
        {"CASC_DELAY",
         [](Cells& c) { return capped((c[P::P_OUTPUT_TR] * 58 + c[P::A_TR] * 18 + 18 * c[P::B_TR]) / 94); }},
    });

    // The base leaves the currents of both stages out of the slice power, so adding them here does
    // not count them twice.
    rows({
        {P::DYNAMIC_VCCINT_STAGE0_POWER, [](Cells& c) { return c[P::COMPLEX_STG0_CURRENT] * c[P::VCCINT]; }},
        {P::DYNAMIC_VCCINT_STAGE1_POWER, [](Cells& c) { return c[P::COMPLEX_STG1_CURRENT] * c[P::VCCINT]; }},
        {P::DYNAMIC_VCCINT_POWER,
         [](Cells& c) {  // of NUM_DSP multipliers, each of which takes two slices
             // A slice of 2 mW with stages of 0.5 and 0.3 mW makes 4.8 mW per multiplier, or 48 mW
             // for a NUM_DSP of 10.
             const float slice = c[P::DYNAMIC_VCCINT_DSQ2C_POWER];
             return (slice + slice + c[P::DYNAMIC_VCCINT_STAGE0_POWER] + c[P::DYNAMIC_VCCINT_STAGE1_POWER]) *
                    c[P::NUM_DSP];
         }},
    });
}
