#pragma once

#include "models/io/bank.h"
#include "models/io/dnio_cells.h"

class QELMKelvraDnioData final : public QELMTables {
    QELM_TABLES(QELMKelvraDnioData)
    QELM_TABLE(float, CapData, "CAP_DATA")      // the capacitances of pads and packages, in pF
    QELM_TABLE(float, Obuf, "OBUF")             // standard; rail and kind of current, "VCCO_AC", or a voltage, ...
    QELM_TABLE(float, Ibuf, "IBUF")             // the same
    QELM_TABLE(std::string, IoList, "IO_LIST")  // row; EXT_NAME: as the user sees the standard, IBUF_INT_NAME, ...
};

struct QELMKelvraDnioSlots {
#define BUFFER(BUFFER) \
    QELM_BUFFER_RAILS(BUFFER, CURRENT), BUFFER##_OFFCHIP_POWER, BUFFER##_ONCHIP_POWER, BUFFER##_VOH, BUFFER##_VOL
    QELM_SLOTS(Int, (), (), ())
    QELM_SLOTS(Float,
               (CLOCK_FREQ, IBUF_DISABLE, INPUT_TERMINATION, OFFCHIP_TERMINATION, OUTPUT_ENABLE, OUTPUT_IMPEDANCE,
                OUTPUT_LOAD, TOGGLE_RATE, VCCAUX, VCCINT, VCCO),
               (QELM_BUFFER_RAILS(IBUF, POWER), IBUF_OFFCHIP_POWER, IOB_FREQ, NUM_INPUTS, NUM_OUTPUTS,
                QELM_BUFFER_RAILS(OBUF, POWER), OBUF_OFFCHIP_POWER, OFFCHIP_POWER, VCCAUX_POWER, VCCINT_POWER,
                VCCO_POWER),
               (QELM_BUFFER_RAILS(IBUF, MULTIPLIER), BUFFER(IBUF_DIFF_HSTL_I_18), BUFFER(IBUF_DIFF_SSTL18_I),
                IBUF_ENABLE_FACTOR, BUFFER(IBUF_HSTL_I_18), BUFFER(IBUF_LVCMOS18), BUFFER(IBUF_LVCMOS25),
                BUFFER(IBUF_LVCMOS33), BUFFER(IBUF_LVDS_25), BUFFER(IBUF_LVPECL), BUFFER(IBUF_LVTTL),
                IBUF_OFFCHIP_MULTIPLIER, BUFFER(IBUF_SLVS_400_25), BUFFER(IBUF_SSTL18_I), BUFFER(IBUF_SUB_LVDS),
                QELM_BUFFER_RAILS(OBUF, MULTIPLIER), BUFFER(OBUF_HSTL_I_18), BUFFER(OBUF_LVCMOS18_12),
                BUFFER(OBUF_LVCMOS18_4), BUFFER(OBUF_LVCMOS18_8), BUFFER(OBUF_LVCMOS25_12), BUFFER(OBUF_LVCMOS25_4),
                BUFFER(OBUF_LVCMOS25_8), BUFFER(OBUF_LVCMOS33_12), BUFFER(OBUF_LVCMOS33_4), BUFFER(OBUF_LVCMOS33_8),
                BUFFER(OBUF_LVTTL_12), BUFFER(OBUF_LVTTL_4), BUFFER(OBUF_LVTTL_8), OBUF_OFFCHIP_MULTIPLIER,
                BUFFER(OBUF_SSTL18_I)))
    // standards: listed in IBUF and OBUF; the others: see models/io/bank.h
    QELM_SLOTS(String, (DATA_RATE, INPUT_IO_STANDARD, IO_DIRECTION, OUTPUT_IO_STANDARD), (), ())
#undef BUFFER
};

QELM_STORE(QELMKelvraDnioParams, QELMKelvraDnioSlots)

// A pin of a high-density bank. Powers are in mW.
class QELMKelvraDnioModel final : public QELMIoBankSheet<QELMKelvraDnioParams, QELMKelvraDnioData> {
    QELM_MODEL(QELMKelvraDnioModel)
};
