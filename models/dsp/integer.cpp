/*
 * Gives the toggle rate formulas of the INT24, INT8 and legacy integer slices. The shared sheet
 * registers common formulas, whose factors come from QELMDspIntegerConstants, and each model
 * passes the constants in which it differs from INT24. Rates are set from the general to the
 * special: all modes first, then groups by prefix, then the replacements in the constructor of a
 * model. Since the last formula for a mode and component wins, the order of these blocks matters.
 */
#include "models/dsp/slice.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraDspInt24Data)
QELM_GLOBAL_OBJECT(QELMKelvraDspInt24Model)
QELM_GLOBAL_OBJECT(QELMKelvraDspInt8Data)
QELM_GLOBAL_OBJECT(QELMKelvraDspInt8Model)
QELM_GLOBAL_OBJECT(QELMKelvraDspLegacyData)
QELM_GLOBAL_OBJECT(QELMKelvraDspLegacyModel)

namespace {

// As the limit of a Scale this has to compare greater than the rates, because the smaller value is
// returned.
constexpr float unlimited = unsetValue<float>;

// From the toggle rate of one signal to that of another.
struct Scale {
    double factor;
    float divisor = 1;
    float limit = 0.5f;

    // The product is formed in double and rounded to float before the division. Merging factor and
    // divisor into one number could change the last digits. For 17 and 6, a rate of 0.125 gives
    // 2.125 / 6, about 0.354, and rates above about 0.176 reach the limit of 0.5.
    float operator()(float rate) const { return std::min(limit, static_cast<float>(rate * factor) / divisor); }
};

std::vector<std::string> aluModes() {
    return {"ALU_ONLY",
            "MULT_ALU_MREG",
            "MULT_ALU_NOMREG",
            "PREADD_MULT_ALU",
            "PREADD_MULT_ALU_NOMREG",
            "PREADD_MULT_ALU_NOADREG",
            "PREADD_MULT_ALU_NOMREG_NOADREG"};
}

}  // namespace

// The values given here are those of INT24.
struct QELMDspIntegerConstants {
    // Applied to A_TR only while the opmode is constant; 0.125 becomes about 0.157.
    Scale a{1.2593, 1, unlimited};
    float inmodeLines = 6;
    float preaddDataLimit = 50;
    Scale negateInMult{8};
    Scale negateInPreaddMult{1.33};
    Scale alureg{17, 6};
    // Kept apart from alureg because the two factors differ slightly for INT8.
    Scale optinv{17, 6};
    // 0.125 becomes about 0.142, less than half of what the constant opmode gives.
    Scale dynamicAlureg{17, 15};  // and OPTINV
    Scale dynamicFpAdd{1.13333, 1, unlimited};
    // The width of the output in ALUMUX, and together with cascadeLines the weights in CASC_DELAY.
    float outputLines = 58;
    float cascadeLines = 51;
};

template <typename P, typename Data>
QELMDspIntegerSheet<P, Data>::QELMDspIntegerSheet(std::string const& type, std::vector<std::string> const& modes,
                                                  QELMDspIntegerConstants const& k)
    : QELMDspSheet<P, Data>(
          {type,
           modes,
           {{"MULT", P::MULT_USED}, {"MREG", P::MREG_USED}, {"PREADD", P::PREADD_USED}, {"ADREG", P::ADREG_USED}}}) {
    // The base class depends on the template parameters, so its members are reached through this.
    // The usage key starts as MULT_NO_MREG_NO_PREADD_NO_ADREG_NO.
    this->rows({
        {P::MULT_USED, "NO"},
        {P::MREG_USED, "NO"},
        {P::PREADD_USED, "NO"},
        {P::ADREG_USED, "NO"},
        {P::OPMODE_USAGE, "CONST"},
        {P::A_TR, 0.125f},
        {P::B_TR, 0.125f},
        {P::C_TR, 0.125f},
        {P::D_TR, 0.125f},
        {P::INMODE_NEGATE_TR, 0.125f},
        {P::ALU_CTRL_CARRYIN_TR, 0.125f},
        {P::P_OUTPUT_TR, 0.5f},
    });

    // The empty prefix matches every mode. Capturing by value copies the constants behind the
    // reference k, which is necessary because the formulas outlive the temporary that the models
    // pass in.
    this->ratesIn("")({
        {"AB_DATA", [=](Cells& c) { return average(isDynamic(c) ? c[P::A_TR] : k.a(c[P::A_TR]), c[P::B_TR]); }},
        {"PREADD_DATA",
         [=](Cells& c) {
             // The negate lines are spread over 27 data lines: with 6 of them and both rates at
             // 0.125 this is (0.75 + 3.375) / 27, about 0.153.
             const float data = (c[P::INMODE_NEGATE_TR] * k.inmodeLines + c[P::AB_DATA_TR] * 27) / 27;
             return std::min(average(data, c[P::PREADD_TR]), k.preaddDataLimit);
         }},
        {"C_DATA", P::C_TR},
        {"ALUREG", [=](Cells& c) { return (isDynamic(c) ? k.dynamicAlureg : k.alureg)(c[P::ALU_CTRL_CARRYIN_TR]); }},
        {"ALUMUX",
         [=](Cells& c) {
             const float data = average(c[P::AB_DATA_TR], c[P::C_DATA_TR], c[P::M_DATA_TR], c[P::OUTPUT_TR]);
             // Nine times the control rate is spread over the output lines; at 0.125 and 58 lines
             // it adds about 0.019.
             return busRate(k.outputLines, data, 9 * c[P::ALU_CTRL_CARRYIN_TR]);
         }},
        {"ALUADD", P::P_OUTPUT_TR},
        {"PREADD", [](Cells& c) { return capped(c[P::AB_DATA_TR]); }},
        {"MULT", [=](Cells& c) { return busRate(51, c[P::AB_DATA_TR], k.negateInMult(c[P::INMODE_NEGATE_TR])); }},
        {"M_DATA", P::MULT_TR},
        {"PATDET", P::P_OUTPUT_TR},
        {"FP_EXP", P::AB_DATA_TR},
        {"FP_ADD",
         [=](Cells& c) {
             // With an unlimited scale this may exceed 0.5: for INT24 a control rate of 0.5 gives
             // about 0.567.
             if (isDynamic(c)) return k.dynamicFpAdd(c[P::ALU_CTRL_CARRYIN_TR]);
             return average(c[P::C_DATA_TR], c[P::AB_DATA_TR], c[P::OUTPUT_TR]);
         }},
        {"FP_NORM", P::ALUADD_TR},
        {"OUTPUT", P::P_OUTPUT_TR},
        {"OPTINV", [=](Cells& c) { return (isDynamic(c) ? k.dynamicAlureg : k.optinv)(c[P::ALU_CTRL_CARRYIN_TR]); }},
        {"COMPLEX", [](Cells& c) { return average(c[P::AB_DATA_TR], c[P::PREADD_DATA_TR]); }},
        {"CASC_DELAY",
         [=](Cells& c) {
             if (isDynamic(c)) return average(c[P::P_OUTPUT_TR], c[P::AB_DATA_TR]);
             // A mean weighted by lines. With the INT24 defaults AB_DATA is about 0.141, so the
             // result is (29 + 7.2) / 109, about 0.332; the dynamic branch gives 0.3125.
             return (c[P::P_OUTPUT_TR] * k.outputLines + c[P::AB_DATA_TR] * k.cascadeLines) /
                    (k.outputLines + k.cascadeLines);
         }},
    });
    // Replaces two of the rates above in the modes that begin with PREADD, where D and the
    // pre-adder now take part.
    this->ratesIn("PREADD")({
        {"PREADD",
         [](Cells& c) { return busRate(27, peakedAverage(c[P::AB_DATA_TR], c[P::D_TR]), 2 * c[P::INMODE_NEGATE_TR]); }},
        {"MULT",
         [=](Cells& c) {
             return busRate(51, peakedAverage(c[P::PREADD_TR], c[P::AB_DATA_TR]),
                            k.negateInPreaddMult(c[P::INMODE_NEGATE_TR]));
         }},
    });
    // Here A enters without its scale in either opmode. INT8 has no such mode, so this sets
    // nothing there.
    this->ratesIn("ALU_ONLY")({
        {"AB_DATA", [](Cells& c) { return average(c[P::A_TR], c[P::B_TR]); }},
    });
}

// The empty braces select the default constants, which are those of INT24.
QELMKelvraDspInt24Model::QELMKelvraDspInt24Model() : QELMDspIntegerSheet("INT24", aluModes(), {}) {
    onRequest({{P::DSP_MODE, "INT24"}});
    // Replaces the scaled formulas of the shared sheet: the control rate passes through without
    // factor or cap.
    ratesIn("ALU_ONLY")({
        {"ALUREG", P::ALU_CTRL_CARRYIN_TR},
        {"MULT", P::AB_DATA_TR},
        {"OPTINV", P::ALU_CTRL_CARRYIN_TR},
    });
}

// Constants not named here keep their INT24 values, among them the scale of A, inmodeLines and the
// 58 output lines.
QELMKelvraDspInt8Model::QELMKelvraDspInt8Model()
    : QELMDspIntegerSheet("INT8",
                          {"MULT_MREG", "MULT_NOMREG", "PREADD_MULT", "PREADD_MULT_NOMREG", "PREADD_MULT_NOADREG",
                           "PREADD_MULT_NOMREG_NOADREG"},
                          {
                              .preaddDataLimit = 0.5f,
                              .negateInMult{2.666},
                              .negateInPreaddMult{1, 1, unlimited},
                              .alureg{2.2221},
                              .optinv{2.222},
                              .dynamicAlureg{1.111},
                              .dynamicFpAdd{1.111, 1, unlimited},
                              .cascadeLines = 54,
                          }) {}

QELMKelvraDspLegacyModel::QELMKelvraDspLegacyModel()
    : QELMDspIntegerSheet("LEGACY_INT24", aluModes(),
                          {
                              .a{30, 27, unlimited},
                              .inmodeLines = 5,
                              .preaddDataLimit = 0.5f,
                              .negateInPreaddMult{1.6},
                              .outputLines = 48,
                              .cascadeLines = 45,
                          }) {
    // A legacy sheet starts empty. With the clock at 0 the component currents are 0, because both
    // their toggling part and their off part are multiplied by it.
    row({P::NUM_DSP, 0});
    for (auto input : {P::CLOCK_FREQ, P::GLOBAL_TR, P::A_TR, P::B_TR, P::C_TR, P::D_TR, P::INMODE_NEGATE_TR,
                       P::ALU_CTRL_CARRYIN_TR, P::P_OUTPUT_TR}) {
        row({input, 0.0f});
    }

    const auto abData = [](Cells& c) { return capped(c[P::AB_DATA_TR]); };
    // Replaces the shared formulas in every mode. FP_ADD no longer depends on the opmode, so the
    // dynamic scale of the constants does not apply.
    ratesIn("")({
        {"FP_ADD", [](Cells& c) { return average(c[P::AB_DATA_TR], c[P::C_DATA_TR], c[P::OUTPUT_TR]); }},
        {"CASC_DELAY",
         [](Cells& c) {
             if (isDynamic(c)) return average(c[P::AB_DATA_TR], c[P::PREADD_DATA_TR]);
             // The divisor is the sum of the weights, 48 + 45.
             return (c[P::P_OUTPUT_TR] * 48 + c[P::AB_DATA_TR] * 45) / 93;
         }},
        {"WIDE_XOR", [](Cells& c) { return average(c[P::AB_DATA_TR], c[P::C_DATA_TR]); }},
    });
    // Reaches the two modes beginning with MULT_ALU, not those beginning with PREADD_MULT.
    ratesIn("MULT")({
        {"PREADD", P::AB_DATA_TR},
        {"MULT",
         [=](Cells& c) {
             if (!isDynamic(c)) return abData(c);
             // A and B are read directly, without the scale that AB_DATA puts on A.
             return busRate(51, peakedAverage(c[P::PREADD_TR], c[P::A_TR], c[P::B_TR]), c[P::INMODE_NEGATE_TR]);
         }},
    });
    // ALUREG takes the control rate without the factor 17 / 6, but capped. OPTINV keeps its scaled
    // formula.
    ratesIn("ALU_ONLY")({
        {"ALUREG", [](Cells& c) { return capped(c[P::ALU_CTRL_CARRYIN_TR]); }},
        {"PREADD", P::AB_DATA_TR},
        {"MULT", abData},
    });

    // WIDE_XOR is not in the component list of the base, so its rate and current are set here. The
    // base already includes the current in the slice sum, where it counts as 0 unless WIDEXOR_USED
    // is YES.
    rows({
        {P::WIDEXOR_USED, "NO"},
        {P::WIDE_XOR_TR, rateInUse("WIDE_XOR")},
        {P::WIDE_XOR_CURRENT,
         [](Cells& c) {
             return c[P::WIDEXOR_USED] == "YES" ? c[P::WIDE_XOR_TR] * c.data.DynamicData("WIDE_XOR_CURRENT") : 0;
         }},
    });
}
