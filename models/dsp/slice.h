#pragma once

#include "models/dsp/sheet.h"
#include "models/dsp/slice_cells.h"

// The slices of each type. Powers are in mW, currents in mA. Of the text inputs, OPMODE_USAGE is "CONST" or "DYNAMIC",
// DSP_MODE is without effect, and the others are "YES" or "NO".
// NUM_DSP counts slices, for the complex type pairs of slices. To get the figures of the workbook, set USE_GLOBAL_TR to
// "YES", which makes GLOBAL_TR the toggle rate of everything, and say what is used: inputs that end in _USED count as
// "NO" when unset, but for MULT_USED of FP32. Without USE_GLOBAL_TR each input and output has a rate of its own. In the
// legacy type toggle rates, CLOCK_FREQ and NUM_DSP are 0 when unset.

// The intermediate floats stand in the order of their names. So the toggle rates of an operational mode M come in two
// runs, with the modes between them whose names begin with M.
#define RATES_TO_M_DATA(M) M##_AB_DATA_TR, RATES_FROM_AGGREGATED(M)
#define RATES_FROM_AGGREGATED(M)                                                                         \
    M##_AGGREGATED_TR, M##_ALUADD_TR, M##_ALUMUX_TR, M##_ALUREG_TR, M##_CASC_DELAY_TR, COMPLEX_RATES(M), \
        M##_C_DATA_TR, M##_FP_ADD_TR, M##_FP_EXP_TR, M##_FP_NORM_TR, M##_MULT_TR, M##_M_DATA_TR
#define RATES_FROM_OPTINV(M) M##_OPTINV_TR, M##_OUTPUT_TR, M##_PATDET_TR, M##_PREADD_DATA_TR, LAST_RATES(M)
#define RATES(M) RATES_TO_M_DATA(M), RATES_FROM_OPTINV(M)
#define COMPLEX_RATES(M) M##_COMPLEX_TR
#define LAST_RATES(M) M##_PREADD_TR

#define REGISTER_MODES(M)                                                                           \
    RATES_TO_M_DATA(M), RATES(M##_NOADREG), RATES_TO_M_DATA(M##_NOMREG), RATES(M##_NOMREG_NOADREG), \
        RATES_FROM_OPTINV(M##_NOMREG), RATES_FROM_OPTINV(M)
#define PIPELINE_MODES(M) RATES_TO_M_DATA(M), RATES(M##_NOFPMPIPEREG), RATES_FROM_OPTINV(M)
#define ALU_MODES(T) \
    RATES(T##_ALU_ONLY), RATES(T##_MULT_ALU_MREG), RATES(T##_MULT_ALU_NOMREG), REGISTER_MODES(T##_PREADD_MULT_ALU)

// The slots of a component K, and runs of components.
#define COEFFICIENTS(K) K##_DYNAMIC_CURRENT, K##_OFF_CURRENT
#define COMPONENT(K) K##_CURRENT, COEFFICIENTS(K), K##_TR
#define FP32_COMPONENT(K) K##_CURRENT, K##_TR
#define AB_DATA_TO_CASC_DELAY(S) S(AB_DATA), AGGREGATED_TR, S(ALUADD), S(ALUMUX), S(ALUREG), S(CASC_DELAY)
#define FP_ADD_TO_FP_NORM(S) S(FP_ADD), S(FP_EXP), S(FP_NORM)
#define MULT_TO_PREADD_DATA(S) S(MULT), S(M_DATA), S(OPTINV), S(OUTPUT), S(PATDET), PREADD_CURRENT, S(PREADD_DATA)
#define PREADD_TO_TOTAL COEFFICIENTS(PREADD), PREADD_TR, TOTAL_COMPONENT_ADJ_CURRENT, COEFFICIENTS(TOTAL_MEASURED)

#define INTEGER_INPUTS \
    ALU_CTRL_CARRYIN_TR, A_TR, B_TR, CLOCK_FREQ, C_TR, D_TR, GLOBAL_TR, INMODE_NEGATE_TR, P_OUTPUT_TR, VCCINT
#define INTEGER_SLICE(MODES)                                                                              \
    AB_DATA_TO_CASC_DELAY(COMPONENT), COMPONENT(COMPLEX), COEFFICIENTS(COMPONENT_SUM), COMPONENT(C_DATA), \
        FP_ADD_TO_FP_NORM(COMPONENT), MODES, MULT_TO_PREADD_DATA(COMPONENT), PREADD_TO_TOTAL
#define OUTPUTS DYNAMIC_VCCINT_CURRENT, DYNAMIC_VCCINT_POWER, VOLTAGE_SCALING

struct QELMKelvraDspInt24Slots {
    QELM_SLOTS(Int, (NUM_DSP), (), ())
    QELM_SLOTS(Float, (INTEGER_INPUTS), (OUTPUTS), (INTEGER_SLICE(ALU_MODES(INT24))))
    QELM_SLOTS(String, (ADREG_USED, DSP_MODE, MREG_USED, MULT_USED, OPMODE_USAGE, PREADD_USED, USE_GLOBAL_TR),
               (OPERATIONAL_MODE), (DSP_USAGE))
};

struct QELMKelvraDspInt8Slots {
#define INT8_MODES RATES(INT8_MULT_MREG), RATES(INT8_MULT_NOMREG), REGISTER_MODES(INT8_PREADD_MULT)
    QELM_SLOTS(Int, (NUM_DSP), (), ())
    QELM_SLOTS(Float, (INTEGER_INPUTS), (OUTPUTS), (INTEGER_SLICE(INT8_MODES)))
    QELM_SLOTS(String, (ADREG_USED, MREG_USED, MULT_USED, OPMODE_USAGE, PREADD_USED, USE_GLOBAL_TR), (OPERATIONAL_MODE),
               (DSP_USAGE))
#undef INT8_MODES
};

struct QELMKelvraDspFp32Slots {
    QELM_SLOTS(Int, (NUM_DSP), (), ())
    QELM_SLOTS(Float,
               (A_EXP_TR, A_MAN_TR, A_SIGN_TR, B_EXP_TR, B_MAN_TR, B_SIGN_TR, CLOCK_FREQ, C_TR, D_EXP_TR, D_MAN_TR,
                D_SIGN_TR, FPA_OUT_TR, FPINMODE_TR, FPM_OUT_TR, FPOPMODE_TR, GLOBAL_TR, VCCINT),
               (OUTPUTS),
               (AB_DATA_TO_CASC_DELAY(FP32_COMPONENT), FP32_COMPONENT(COMPLEX), FP32_COMPONENT(C_DATA),
                RATES(FP32_ADD_ONLY), FP32_B16_MULT_AB_DATA_TR, PIPELINE_MODES(FP32_B16_MULT_ADD),
                RATES_FROM_AGGREGATED(FP32_B16_MULT), RATES(FP32_B16_MULT_NOFPMPIPEREG),
                RATES_FROM_OPTINV(FP32_B16_MULT), PIPELINE_MODES(FP32_MULT_ADD), PIPELINE_MODES(FP32_MULT_ONLY),
                FP_ADD_TO_FP_NORM(FP32_COMPONENT), MULT_TO_PREADD_DATA(FP32_COMPONENT), PREADD_TR,
                TOTAL_COMPONENT_ADJ_CURRENT))
    QELM_SLOTS(String, (ADD_USED, B16_USED, FPMPIPEREG_USED, MULT_USED, USE_GLOBAL_TR), (OPERATIONAL_MODE), (DSP_USAGE))
};

struct QELMKelvraDspLegacySlots {
#undef LAST_RATES
#define LAST_RATES(M) M##_PREADD_TR, M##_WIDE_XOR_TR
    QELM_SLOTS(Int, (NUM_DSP), (), ())
    QELM_SLOTS(Float, (INTEGER_INPUTS), (OUTPUTS),
               (INTEGER_SLICE(ALU_MODES(LEGACY_INT24)), WIDE_XOR_CURRENT, WIDE_XOR_TR))
    QELM_SLOTS(String, (ADREG_USED, MREG_USED, MULT_USED, OPMODE_USAGE, PREADD_USED, USE_GLOBAL_TR, WIDEXOR_USED),
               (OPERATIONAL_MODE), (DSP_USAGE))
#undef LAST_RATES
#define LAST_RATES(M) M##_PREADD_TR
};

struct QELMKelvraDspCplxSlots {
#undef COMPLEX_RATES
#define COMPLEX_RATES(M) M##_COMPLEX_STG0_TR, M##_COMPLEX_STG1_TR
    QELM_SLOTS(Int, (NUM_DSP), (), ())
    QELM_SLOTS(Float,
               (ALU_CTRL_CARRYIN_TR, A_CPLX_L_B_TR, A_TR, B2B1_CPLX_L_TR, B2B1_CPLX_R_TR, B_TR, CLOCK_FREQ,
                CONJ_INPUT_TR, C_TR, D_FROM_A_CPLX_TR, GLOBAL_TR, P_OUTPUT_TR, VCCINT),
               (DYNAMIC_VCCINT_DSQ2C_POWER, DYNAMIC_VCCINT_POWER, DYNAMIC_VCCINT_STAGE0_POWER,
                DYNAMIC_VCCINT_STAGE1_POWER, VOLTAGE_SCALING),
               (AB_DATA_TO_CASC_DELAY(COMPONENT), COMPONENT(COMPLEX_STG0), COMPONENT(COMPLEX_STG1),
                COEFFICIENTS(COMPONENT_SUM), REGISTER_MODES(CPLX_MULT_ALU), COMPONENT(C_DATA),
                FP_ADD_TO_FP_NORM(COMPONENT), MULT_TO_PREADD_DATA(COMPONENT), PREADD_TO_TOTAL))
    QELM_SLOTS(String, (ADREG_USED, MREG_USED, OPMODE_USAGE, USE_GLOBAL_TR), (MULT_USED, OPERATIONAL_MODE, PREADD_USED),
               (DSP_USAGE))
};

#undef RATES_TO_M_DATA
#undef RATES_FROM_AGGREGATED
#undef RATES_FROM_OPTINV
#undef RATES
#undef COMPLEX_RATES
#undef LAST_RATES
#undef REGISTER_MODES
#undef PIPELINE_MODES
#undef ALU_MODES
#undef COEFFICIENTS
#undef COMPONENT
#undef FP32_COMPONENT
#undef AB_DATA_TO_CASC_DELAY
#undef FP_ADD_TO_FP_NORM
#undef MULT_TO_PREADD_DATA
#undef PREADD_TO_TOTAL
#undef INTEGER_INPUTS
#undef INTEGER_SLICE
#undef OUTPUTS

class QELMKelvraDspInt24Data final : public QELMDspTables {
    QELM_TABLES(QELMKelvraDspInt24Data)
};
class QELMKelvraDspInt8Data final : public QELMDspTables {
    QELM_TABLES(QELMKelvraDspInt8Data)
};
class QELMKelvraDspLegacyData final : public QELMDspTables {
    QELM_TABLES(QELMKelvraDspLegacyData)
};
class QELMKelvraDspCplxData final : public QELMDspTables {
    QELM_TABLES(QELMKelvraDspCplxData)
};
class QELMKelvraDspFp32Data final : public QELMDspTables {
    QELM_TABLES(QELMKelvraDspFp32Data)
};

QELM_STORE(QELMKelvraDspInt24Params, QELMKelvraDspInt24Slots)
QELM_STORE(QELMKelvraDspInt8Params, QELMKelvraDspInt8Slots)
QELM_STORE(QELMKelvraDspLegacyParams, QELMKelvraDspLegacySlots)
QELM_STORE(QELMKelvraDspCplxParams, QELMKelvraDspCplxSlots)
QELM_STORE(QELMKelvraDspFp32Params, QELMKelvraDspFp32Slots)

// Slices that work on integers differ in few constants.
struct QELMDspIntegerConstants;
template <typename P, typename Data>
class QELMDspIntegerSheet : public QELMDspSheet<P, Data> {
  public:
    using typename QELMDspSheet<P, Data>::Cells;

  protected:
    using QELMDspSheet<P, Data>::isDynamic;

    QELMDspIntegerSheet(std::string const& type, std::vector<std::string> const& modes,
                        QELMDspIntegerConstants const& constants);
};

class QELMKelvraDspInt24Model final : public QELMDspIntegerSheet<QELMKelvraDspInt24Params, QELMKelvraDspInt24Data> {
    QELM_MODEL(QELMKelvraDspInt24Model)
};
class QELMKelvraDspInt8Model final : public QELMDspIntegerSheet<QELMKelvraDspInt8Params, QELMKelvraDspInt8Data> {
    QELM_MODEL(QELMKelvraDspInt8Model)
};
// The slices of the previous generation, which also have a wide exclusive-or gate.
class QELMKelvraDspLegacyModel final : public QELMDspIntegerSheet<QELMKelvraDspLegacyParams, QELMKelvraDspLegacyData> {
    QELM_MODEL(QELMKelvraDspLegacyModel)
};
// Pairs of slices that multiply complex numbers.
class QELMKelvraDspCplxModel final : public QELMDspSheet<QELMKelvraDspCplxParams, QELMKelvraDspCplxData> {
    QELM_MODEL(QELMKelvraDspCplxModel)
};
// Slices that work on floating-point numbers of 32 bits, or multiply those of 16 bits.
class QELMKelvraDspFp32Model final : public QELMDspSheet<QELMKelvraDspFp32Params, QELMKelvraDspFp32Data> {
    QELM_MODEL(QELMKelvraDspFp32Model)
};
