/*
 * Checks that the two rows of the QXM tab act as one module. The model runs on the inputs of both
 * controllers, and its separate results for A0, A1 and VCCAUX become the expected cells. Edits
 * alternate with such computed lines, so each set of model inputs must describe the rows as the
 * edits above it left them.
 */
#include "models/hardip/qxm.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using P = QELMKelvraQxmParams;

// What the rows of both controllers show when the model has run on these inputs.
std::string powersOf(std::string const& inputs) {
    const P store = checkModel(QELMKelvraQxmModel::getGlobal(), "VCCINT=0.8 VCCAUX=1.5 " + inputs + " ->");
    const float a0 = store[P::VCCINT_POWER_A0];
    const float a1 = store[P::VCCINT_POWER_A1];
    const float vccaux = store[P::VCCAUX_POWER];
    // Row 1 carries the module total, including the share of A1, so row 2 shows POWER=0 beside its
    // own VCCINT watts. Adding up the POWER column thus counts A1 once.
    return "QXM.QXM_CONFIGURATION[1] -> POWER=" + watts(a0 + a1 + vccaux) + " VCCINT_POWER=" + watts(a0) +
           " VCCAUX_POWER=" + watts(vccaux) +
           "\n QXM.QXM_CONFIGURATION[2] -> POWER=0 VCCAUX_POWER=0 VCCINT_POWER=" + watts(a1) +
           "\n QXM.POWER[VCCINT] -> ACTIVE_POWER=" + watts(a0 + a1) +
           "\n QXM.POWER[VCCAUX] -> ACTIVE_POWER=" + watts(vccaux) + "\n";
}

TEST(QxmTab, ControllersOfOneModule) {
    const std::string a0 = "QXM_MODE_A0=QXM_STREAM_W_DMA LINK_SPEED_A0=GEN3 LINK_WIDTH_A0=8 ";
    const std::string a1 = "QXM_MODE_A1=QXM_STREAM LINK_SPEED_A1=GEN4 LINK_WIDTH_A1=4";
    // This text opens with a line break and ends without one, so the piece joined after it has to
    // start with its own.
    const std::string noPower = R"(
        QXM.QXM_CONFIGURATION[1] -> POWER=0 VCCINT_POWER=0 VCCAUX_POWER=0
        QXM.QXM_CONFIGURATION[2] -> POWER=0 VCCINT_POWER=0 VCCAUX_POWER=0)";
    // Both rows reach 64 by different ways: 8 lanes * 8 at GEN3 and 4 lanes * 16 at GEN4. Row 1
    // draws nothing until a width joins its mode and speed, and row 2 without a speed equals
    // QXM_MODE_A1=NONE. Clearing the mode of row 1 keeps its throughput but ends its power and the
    // used count.
    checkTabs({{"VCCINT", 0.8f}, {"VCCAUX", 1.5f}}, {{"QXM", 1}},
              R"(
        QXM.QXM_CONFIGURATION[1] QXM_NAME=a              -> PCIE_CONTROLLER=A0 MODE?=QXM_CCIX,QXM_stream,QXM_stream_wDMA,QXM_PS
        QXM.QXM_CONFIGURATION[2]                         -> PCIE_CONTROLLER=A1 MODE?=QXM_CCIX,QXM_stream LINK_WIDTH?=2,4,8
        QXM.QXM_CONFIGURATION[2] LINK_SPEED=GEN4         -> MAX_THROUGHPUT=0
        QXM.QXM_CONFIGURATION[2] LINK_WIDTH=4            -> MAX_THROUGHPUT=64
        QXM.QXM_CONFIGURATION[1] MODE=QXM_stream_wDMA LINK_SPEED=GEN3 -> MAX_THROUGHPUT=0)" +
                  noPower + R"(
        QXM.QXM_CONFIGURATION[1] LINK_WIDTH=8            -> MAX_THROUGHPUT=64
        )" + powersOf(a0 + "QXM_MODE_A1=NONE") +
                  R"(
        QXM.UTILIZATION[QXM Blocks]                      -> USED=1 AVAIL=1 UTIL=1
        QXM.QXM_CONFIGURATION[2] MODE=QXM_stream         ->
        )" + powersOf(a0 + a1) +
                  R"(
        QXM.QXM_CONFIGURATION[2] LINK_SPEED=''           ->
        )" + powersOf(a0 + "QXM_MODE_A1=NONE") +
                  R"(
        QXM.QXM_CONFIGURATION[1] MODE=''                 -> MAX_THROUGHPUT=64)" +
                  noPower + R"(
        QXM.UTILIZATION[QXM Blocks]                      -> USED=0)");
}

}  // namespace
