#pragma once

#include "models/fabric/signal_cells.h"
#include "models/framework/model.h"

class QELMKelvraSignalData final : public QELMTables {
    QELM_TABLES(QELMKelvraSignalData)
    QELM_TABLE(float, PerNodeCap, "PER_NODE_CAP")  // type of driver: nF of one node
};

struct QELMKelvraSignalSlots {
    QELM_SLOTS(Int, (SIGNAL_COUNT), (), ())
    QELM_SLOTS(Float, (CLOCK_FREQ, ROUTING_COMPLEXITY, TOGGLE_RATE, VCCINT), (SIGNAL_POWER),
               (NUM_NODES_PER_SIGNAL, WIRE_CAPACITANCE))
    QELM_SLOTS(String, (DRIVER_TYPE), (), ())  // listed in PER_NODE_CAP
};

QELM_STORE(QELMKelvraSignalParams, QELMKelvraSignalSlots)

// The routing that carries signals from drivers of one type. A signal has 10^(ROUTING_COMPLEXITY / 10) - 1 nodes.
// Powers are in mW.
class QELMKelvraSignalModel final : public QELMSheet<QELMKelvraSignalParams, QELMKelvraSignalData> {
    QELM_MODEL(QELMKelvraSignalModel)
};
