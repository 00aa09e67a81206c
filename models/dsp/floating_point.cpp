/*
 * Gives the toggle rate formulas of a floating-point slice. Input rates are kept apart for sign,
 * exponent and mantissa, and Multiplier weighs them by the widths of the number format. One lambda
 * registers the multiplying modes for both formats: first the rates common to a format, then
 * replacements for the modes that also add. ADD_ONLY has a block of its own. The base class picks
 * the rate of the mode in use and derives the currents from it.
 */
#include "models/dsp/slice.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraDspFp32Data)
QELM_GLOBAL_OBJECT(QELMKelvraDspFp32Model)

namespace {

using P = QELMKelvraDspFp32Params;
using Cells = QELMKelvraDspFp32Model::Cells;

float signs(Cells& c) { return peakedAverage(c[P::A_SIGN_TR], c[P::B_SIGN_TR], c[P::D_SIGN_TR]); }
// For rates of 0.1, 0.1 and 0.4 the result is 1.0 / 4 = 0.25, where a plain mean would be 0.2.
float exponents(Cells& c) { return peakedAverage(c[P::A_EXP_TR], c[P::B_EXP_TR], c[P::D_EXP_TR]); }
float mantissas(Cells& c) { return peakedAverage(c[P::A_MAN_TR], c[P::B_MAN_TR], c[P::D_MAN_TR]); }
float outputs(Cells& c) { return average(c[P::FPA_OUT_TR], c[P::FPM_OUT_TR]); }

// The toggle rates of a multiplying slice, from the weights of an exponent and a mantissa. A sum is formed in the type
// of the weights and rounded once.
template <typename T>
struct Multiplier {
    T exponent;
    T mantissa;

    // The sign weighs 1, so with weights of 8 and 23 a word stands for 32 lines. The result is a
    // sum over lines, not yet a rate.
    float word(float sign, float exponentRate, float mantissaRate) const {
        return sign + exponent * exponentRate + mantissa * mantissaRate;
    }
    float abData(Cells& c) const {
        // A counts twice, B and D once, which makes four words of 32 lines and hence the divisor
        // 128. Inputs of 0.125 give 0.125 with weights 8 and 23; with 12.8 and 52.9 they give
        // 33.35 / 128, about 0.26.
        const float sum = 2 * c[P::A_SIGN_TR] + 2 * exponent * c[P::A_EXP_TR] + 2 * mantissa * c[P::A_MAN_TR] +
                          c[P::B_SIGN_TR] + exponent * c[P::B_EXP_TR] + mantissa * c[P::B_MAN_TR] + c[P::D_SIGN_TR] +
                          exponent * c[P::D_EXP_TR] + mantissa * c[P::D_MAN_TR];
        return capped(sum / 128);
    }
    // FPINMODE counts as one more line. The callers must divide the sum to get a rate: at 0.125
    // throughout, weight 8 gives 1.125, which is 0.125 after division by 9 and about 0.141 by 8.
    float exponentLines(Cells& c) const { return exponent * exponents(c) + c[P::FPINMODE_TR]; }
    float mantissaLines(Cells& c) const { return mantissa * mantissas(c) + c[P::FPINMODE_TR]; }
    float fpExp(Cells& c) const {
        // A fixed 0.5 stands in the place of the mantissa rate of A, so A_MAN_TR has no influence
        // here. With weights 8 and 23 and inputs of 0.125 the sum is 8.4375 and the rate about
        // 0.264.
        const float sum = exponent * exponents(c) + signs(c) +
                          mantissa * peakedAverage(0.5f, c[P::B_MAN_TR], c[P::D_MAN_TR]) + c[P::FPINMODE_TR];
        return capped(sum / 32);
    }
    float cascDelay(Cells& c, float output) const {
        const float b = word(c[P::B_SIGN_TR], c[P::B_EXP_TR], c[P::B_MAN_TR]);
        const float d = word(c[P::D_SIGN_TR], c[P::D_EXP_TR], c[P::D_MAN_TR]);
        // Only the busier of B and D counts. With weights 8 and 23, inputs of 0.125 and an output
        // of 0.5, this is 4 + 4 + 16 = 24, so the rate is 0.25.
        const float sum =
            c[P::A_SIGN_TR] + exponent * c[P::A_EXP_TR] + mantissa * c[P::A_MAN_TR] + std::max(b, d) + 32 * output;
        return sum / 96;
    }
};

}  // namespace

QELMKelvraDspFp32Model::QELMKelvraDspFp32Model()
    : QELMDspSheet({.type = "FP32",
                    .modes = {"MULT_ADD", "MULT_ADD_NOFPMPIPEREG", "MULT_ONLY", "MULT_ONLY_NOFPMPIPEREG", "ADD_ONLY",
                              "B16_MULT_ADD", "B16_MULT_ADD_NOFPMPIPEREG", "B16_MULT", "B16_MULT_NOFPMPIPEREG"},
                    .usage = {{"B16", P::B16_USED},
                              {"MULT", P::MULT_USED},
                              {"ADD", P::ADD_USED},
                              {"FPMPIPEREG", P::FPMPIPEREG_USED}},
                    .complexShare = 1}) {
    // With these flags the usage key is B16_NO_MULT_YES_ADD_NO_FPMPIPEREG_NO; its parts follow the
    // order of the list given to the base.
    rows({
        {P::B16_USED, "NO"},
        {P::MULT_USED, "YES"},
        {P::ADD_USED, "NO"},
        {P::FPMPIPEREG_USED, "NO"},
        {P::FPA_OUT_TR, 0.5f},
        {P::FPM_OUT_TR, 0.5f},
    });
    for (auto input : {P::A_SIGN_TR, P::A_EXP_TR, P::A_MAN_TR, P::B_SIGN_TR, P::B_EXP_TR, P::B_MAN_TR, P::C_TR,
                       P::D_SIGN_TR, P::D_EXP_TR, P::D_MAN_TR, P::FPINMODE_TR, P::FPOPMODE_TR}) {
        row({input, 0.125f});
    }

    const auto complex = [](Cells& c) { return average(c[P::AB_DATA_TR], c[P::PREADD_DATA_TR]); };
    const auto multiply = [&](std::string const& modes, auto w, bool isB16) {
        // The prefix is compared from the start of the name, so MULT does not reach the B16 modes.
        // The formulas run after this constructor has returned, so they must capture by value,
        // unlike the lambda around them.
        ratesIn(modes)({
            {"AB_DATA", [=](Cells& c) { return w.abData(c); }},
            {"PREADD_DATA", [=](Cells& c) { return capped(w.exponentLines(c) / 9); }},
            {"C_DATA", P::PREADD_DATA_TR},
            {"ALUREG", P::AB_DATA_TR},
            {"ALUMUX", [=](Cells& c) { return capped(w.mantissaLines(c) / 23); }},
            {"ALUADD", P::ALUMUX_TR},
            {"PREADD", [=](Cells& c) { return capped(w.exponentLines(c) / 8); }},
            {"MULT",
             [=](Cells& c) { return capped(average(w.mantissaLines(c) / (isB16 ? 24 : 23), c[P::FPM_OUT_TR])); }},
            {"M_DATA", P::MULT_TR},
            {"PATDET", P::OUTPUT_TR},
            {"FP_EXP", [=](Cells& c) { return w.fpExp(c); }},
            {"FP_ADD", isB16 ? P::ALUREG_TR : P::AB_DATA_TR},
            {"FP_NORM", P::FPM_OUT_TR},
            {"OUTPUT", P::FPM_OUT_TR},
            {"OPTINV", P::ALUREG_TR},
            {"COMPLEX", [=](Cells& c) { return isB16 ? complex(c) : c[P::PREADD_DATA_TR]; }},
            {"CASC_DELAY", [=](Cells& c) { return w.cascDelay(c, isB16 ? c[P::FPM_OUT_TR] : outputs(c)); }},
        });
        // This has to follow the block above, since the later formula wins. Components not named
        // here, such as MULT and FP_NORM, keep the rates set there.
        ratesIn(modes + "_ADD")({
            {"PREADD_DATA",
             [=](Cells& c) {
                 const float inmode = c[P::FPINMODE_TR];
                 // FPINMODE counts once for B16 and twice otherwise. With inputs of 0.125 the sums
                 // are 5.725 and 5.25, the rates about 0.140 and 0.128.
                 const float sum = w.exponent * exponents(c) + (isB16 ? 0 : inmode) + 32 * c[P::C_TR] + inmode;
                 return capped(sum / 41);
             }},
            {"C_DATA", P::C_TR},
            {"ALUREG", P::FPOPMODE_TR},
            {"FP_ADD", P::FPA_OUT_TR},
            {"OUTPUT", outputs},
            {"COMPLEX", complex},
            {"CASC_DELAY", [=](Cells& c) { return w.cascDelay(c, outputs(c)); }},
        });
    };
    // A single-precision number has 8 exponent and 23 mantissa bits beside its sign.
    multiply("MULT", Multiplier<float>{8, 23}, false);
    // Neither weight is exact in binary, so changing the type to float can alter the last digits
    // of the results.
    multiply("B16_MULT", Multiplier<double>{12.8, 52.9}, true);
    // No other block reaches this mode, so each component needs its entry here. The multiplier
    // inputs A and B play no part; AB_DATA follows D over its 1 + 8 + 23 = 32 lines.
    ratesIn("ADD_ONLY")({
        {"AB_DATA", [](Cells& c) { return capped((c[P::D_SIGN_TR] + 8 * c[P::D_EXP_TR] + 23 * c[P::D_MAN_TR]) / 32); }},
        {"PREADD_DATA", P::AB_DATA_TR},
        {"C_DATA", P::C_TR},
        {"ALUREG", P::FPOPMODE_TR},
        {"ALUMUX", [](Cells& c) { return capped(average(c[P::C_DATA_TR], c[P::OUTPUT_TR])); }},
        {"ALUADD", P::ALUREG_TR},
        {"PREADD", [](Cells& c) { return capped(c[P::AB_DATA_TR]); }},
        {"MULT", [](Cells& c) { return capped(c[P::AB_DATA_TR]); }},
        {"M_DATA", P::MULT_TR},
        {"PATDET", P::OUTPUT_TR},
        {"FP_EXP", [](Cells& c) { return capped(c[P::AB_DATA_TR]); }},
        {"FP_ADD", P::FPA_OUT_TR},
        {"FP_NORM", P::AB_DATA_TR},
        {"OUTPUT", P::FPA_OUT_TR},
        {"OPTINV", P::ALUREG_TR},
        {"COMPLEX", complex},
        {"CASC_DELAY", P::FPA_OUT_TR},
    });
}
