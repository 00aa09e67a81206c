#pragma once

#include "models/fabric/lxe_logic_cells.h"
#include "models/framework/model.h"

// Switched capacitances in fF.
class QELMKelvraLxeLogicData final : public QELMTables {
    QELM_TABLES(QELMKelvraLxeLogicData)
    QELM_TABLE(float, LutCap, "LUT_CAP")              // pin, node inside the LUT, or what a write switches
    QELM_TABLE(float, RegCap, "REG_CAP")              // instance type
    QELM_TABLE(float, MiscCap, "MISC_CAP")            // OFMUX, BYP
    QELM_TABLE(float, LookaheadCap, "LOOKAHEAD_CAP")  // carry output
};

struct QELMKelvraLxeLogicSlots {
#define PIN(NAME) NAME##_FREQ, NAME##_PIN_COMPONENT
#define INPUT(NAME) NAME##_FREQ, NAME##_INT_COMPONENT, NAME##_PIN_COMPONENT
    QELM_SLOTS(Int,
               (BYP_OFMUX_INSTANCE_COUNT, INSTANCE_COUNT, LOOKAHEAD_OFMUX_INSTANCE_COUNT, LUT_OFMUX_INSTANCE_COUNT), (),
               ())
    QELM_SLOTS(Float,
               (A1_SIG_RATE, A2_SIG_RATE, A3_SIG_RATE, A4_SIG_RATE, A5_SIG_RATE, A6_SIG_RATE, BYP_SIG_RATE, CLOCK_FREQ,
                COUTB_SIG_RATE, COUTD_SIG_RATE, COUTF_SIG_RATE, COUTH_SIG_RATE, LUT_WE_PROB, OFMUX_SIG_RATE,
                OP_SIG_RATE, Q_SIG_RATE, TOGGLE_RATE, VCCINT),
               (BYP_COMPONENT, BYP_INSTANCE_POWER, BYP_OFMUX_COMPONENT, BYP_POWER, LOGIC_POWER, LOOKAHEAD_COMPONENT,
                LOOKAHEAD_INSTANCE_POWER, LOOKAHEAD_OFMUX_COMPONENT, LOOKAHEAD_POWER, LUT_COMPONENT, LUT_INSTANCE_POWER,
                MEMORY_WRITE_COMPONENT, OFMUX_COMPONENT, OFMUX_INSTANCE_POWER, REG_INSTANCE_POWER, ZAM_LOGIC_POWER),
               (INPUT(A1), INPUT(A2), INPUT(A3), INPUT(A4), INPUT(A5), INPUT(A6), BYP_CAP_FREQ, PIN(BYP), PIN(COUTB),
                PIN(COUTD), PIN(COUTF), PIN(COUTH), LOOKAHEAD_CAP_FREQ, LUT_CAP_FREQ, LUT_ZAM_POWER, MAX_INT_COMPONENT,
                MEMORY_WRITE_CAP_FREQ, OFMUX_CAP_FREQ, PIN(OFMUX), PIN(OP), REG_CAP_FREQ, ZAM_LUT_CAP, ZAM_LUT_INT_CAP,
                ZAM_LUT_PIN_CAP))
    // INSTANCE_TYPE: "LUT_LOGIC", "LUT_SRL", "LUT_DRAM", "OFMUX", "BYP", "LOOKAHEAD", or listed in REG_CAP
    // A5_PIN_TYPE: listed in LUT_CAP, "A5_PIN"
    QELM_SLOTS(String, (A5_PIN_TYPE, INSTANCE_TYPE), (), ())
#undef PIN
#undef INPUT
};

QELM_STORE(QELMKelvraLxeLogicParams, QELMKelvraLxeLogicSlots)

// Equal logic elements: LUTs as logic, shift registers or memory, registers, output multiplexers, bypasses or carry
// chains. ZAM_LOGIC_POWER estimates from one mean capacitance, LOGIC_POWER pin by pin. Both are in mW, the powers of
// one instance in uW. The workbook takes ZAM_LOGIC_POWER, and adds the routing: models/fabric/signal.h. The SIG_RATEs
// are in millions of transitions a second.
class QELMKelvraLxeLogicModel final : public QELMSheet<QELMKelvraLxeLogicParams, QELMKelvraLxeLogicData> {
    QELM_MODEL(QELMKelvraLxeLogicModel)
};
