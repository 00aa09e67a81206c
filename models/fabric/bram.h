#pragma once

#include "models/fabric/bram_cells.h"
#include "models/framework/model.h"

class QELMKelvraBramData final : public QELMTables {
    QELM_TABLES(QELMKelvraBramData)
    QELM_TABLE(float, PerTrCurrent, "PER_TR_CURRENT")                  // primitive; R, W: mA for a per cent of toggling
    QELM_TABLE(float, StandbyCurrent, "STANDBY_CURRENT")               // primitive
    QELM_TABLE(float, DynamicCurrentVccint, "DYNAMIC_CURRENT_VCCINT")  // primitive; write mode and access, "WF_R"
    QELM_TABLE(float, DynamicCurrentVccram, "DYNAMIC_CURRENT_VCCRAM")  // the same
    QELM_TABLE(float, SimVoltage, "SIM_VOLTAGE")                       // rail: the voltage at which the currents hold
};

struct QELMKelvraBramSlots {
#define PORTS(NAME) NAME##_A, NAME##_B
#define PORT_RAILS(NAME) NAME##_A_VCCINT, NAME##_A_VCCRAM, NAME##_B_VCCINT, NAME##_B_VCCRAM
#define PORT_POWERS(MODE) MODE##_A_VCCINT_PWR, MODE##_A_VCCRAM_PWR, MODE##_B_VCCINT_PWR, MODE##_B_VCCRAM_PWR
    QELM_SLOTS(Int, (CASCADE_GROUP_SIZE, NUM_BRAMS, PORT_A_BIT_WIDTH, PORT_B_BIT_WIDTH), (),
               (BRAM_IN_CASC, BRAM_MOD, MOD, UNUSED_BRAM_STDBY))
    QELM_SLOTS(Float,
               (PORT_A_CLOCK, PORT_A_ENABLE_RATE, PORT_A_WRITE_ENABLE, PORT_B_CLOCK, PORT_B_ENABLE_RATE,
                PORT_B_WRITE_ENABLE, TOGGLE_RATE_A, TOGGLE_RATE_B, VCCINT, VCCRAM),
               (VCCINT_POWER, VCCRAM_POWER),
               (PORT_RAILS(ACTIVITY), MOD_STDBY_CURRENT, PORT_POWERS(BLKR18SDP), PORT_POWERS(BLKR18),
                PORT_POWERS(BLKR36SDP), PORT_POWERS(BLKR36SDP_ECC), PORT_POWERS(BLKR36SDP_ECC_DECODE_ONLY),
                PORT_POWERS(BLKR36SDP_ECC_ENCODE_ONLY), PORT_POWERS(BLKR36), PORT_RAILS(READ_CURRENT), PORTS(READ_RATE),
                PORTS(STDBY_CALC), PORTS(TR_CALC_READ), PORTS(TR_CALC_WRITE), PORTS(UNUSED_BRAM_CALC),
                PORT_RAILS(WRITE_CURRENT), PORTS(WRITE_RATE)))
    // MODE: listed in STANDBY_CURRENT, without the widths; the others: "READ_FIRST", "WRITE_FIRST" or "NO_CHANGE"
    QELM_SLOTS(String, (MODE, PORT_A_WRITE_MODE, PORT_B_WRITE_MODE), (), ())
#undef PORTS
#undef PORT_RAILS
#undef PORT_POWERS
};

QELM_STORE(QELMKelvraBramParams, QELMKelvraBramSlots)

// A row of equal block RAMs: two ports, chained in cascade groups. Powers are in mW.
// Only one block of a group is active at a time, and a group has four unless CASCADE_GROUP_SIZE is set: 1 for blocks on
// their own. BLKR18SDP and BLKR36SDP draw nothing unless a port has its full width, 36 or 72 bits.
class QELMKelvraBramModel final : public QELMSheet<QELMKelvraBramParams, QELMKelvraBramData> {
    QELM_MODEL(QELMKelvraBramModel)
};
