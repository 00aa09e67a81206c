/*
 * Compares the QXM5 tab with the model behind it. The powersOf function runs the model and turns
 * its result into expected lines, which the test places between edits of the tab. The two rows are
 * controllers A0 and A1 of one module, so the inputs given to the model must be equivalent to both
 * rows as the edits so far have left them.
 */
#include "models/hardip/qxm5.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using P = QELMKelvraQxm5Params;

// What the tab shows when the model has run on these inputs.
std::string powersOf(std::string const& inputs) {
    const P store = checkModel(QELMKelvraQxm5Model::getGlobal(), "VCC_QXM5=0.8 " + inputs + " ->");
    const float core = store[P::DYNAMIC_PWR_VCC_QXM5];
    const float vccaux = store[P::DYNAMIC_PWR_VCCAUX];
    // The power of the whole module goes in row 1 and row 2 shows 0, so no watt appears twice. The
    // rail lines split the same sum again.
    return "QXM5.QXM5_CONFIGURATION[1] -> POWER=" + watts(core + vccaux) + "\n QXM5.QXM5_CONFIGURATION[2] -> POWER=0" +
           "\n QXM5.POWER[VCCAUX] -> VOLTAGE=1.5 ACTIVE_POWER=" + watts(vccaux) +
           "\n QXM5.POWER[VCCQXM5] -> RAIL=VCCQXM5 VOLTAGE=0.8 ACTIVE_POWER=" + watts(core) + "\n";
}

TEST(Qxm5Tab, ControllersOfOneModule) {
    const std::string a0 = "A0_MODES=QXM5_PCISTREAM A0_LINK_SPEED=GEN4 A0_LINK_WIDTH=x16 ";
    // Throughput is lanes times a rate per lane: GEN3 x4 gives 4 * 8 = 32, GEN4 x16 gives 16 * 16
    // = 256. With a blank width, row 2 shows 64, the GEN3 figure for 8 lanes, but row 1 shows 0
    // and the power and used count of the module drop to 0.
    checkTabs({{"VCCAUX", 1.5f}}, {{"QXM5", 1}},
              R"(
        QXM5.QXM5_CONFIGURATION[1] QXM5_NAME=a             -> PCIE_CONTROLLER=A0 MODE?=CCIX,DMA,PCIEStream LINK_WIDTH?=2,4,8,16
        QXM5.QXM5_CONFIGURATION[2] LINK_SPEED=GEN3         -> PCIE_CONTROLLER=A1 LINK_WIDTH?=2,4,8 MAX_THROUGHPUT=0
        QXM5.QXM5_CONFIGURATION[2] LINK_WIDTH=4            -> MAX_THROUGHPUT=32
        QXM5.QXM5_CONFIGURATION[1] LINK_SPEED=GEN4         ->
        QXM5.QXM5_CONFIGURATION[1] LINK_WIDTH=16           -> MAX_THROUGHPUT=0 POWER=0
        QXM5.QXM5_CONFIGURATION[1] MODE=PCIEStream         -> MAX_THROUGHPUT=256
        )" + powersOf(a0 + "A1_MODES=NONE A1_LINK_SPEED=GEN3") +
                  R"(
        QXM5.UTILIZATION[QXM5 Blocks]                      -> USED=1 AVAIL=1 UTIL=1
        QXM5.QXM5_CONFIGURATION[2] MODE=DMA                ->
        )" + powersOf(a0 + "A1_MODES=QXM5_DMA A1_LINK_SPEED=GEN3 A1_LINK_WIDTH=x4") +
                  R"(
        QXM5.QXM5_CONFIGURATION[2] LINK_WIDTH=''           -> MAX_THROUGHPUT=64
        QXM5.QXM5_CONFIGURATION[2] MODE=''                 -> MAX_THROUGHPUT=64
        QXM5.QXM5_CONFIGURATION[2] MODE=DMA LINK_SPEED=''  -> MAX_THROUGHPUT=0
        )" + powersOf(a0 + "A1_MODES=NONE A1_LINK_SPEED=") +
                  R"(
        QXM5.QXM5_CONFIGURATION[2] MODE='' LINK_SPEED=GEN3 -> MAX_THROUGHPUT=64
        QXM5.QXM5_CONFIGURATION[1] MODE=CCIX               ->
        )" + powersOf("A0_MODES=QXM5_CCIX A0_LINK_SPEED=GEN4 A0_LINK_WIDTH=x16 A1_MODES=NONE A1_LINK_SPEED=") +
                  R"(
        QXM5.QXM5_CONFIGURATION[1] LINK_WIDTH=''           -> MAX_THROUGHPUT=0 POWER=0
        QXM5.POWER[VCCQXM5]                                -> VOLTAGE=0.8 ACTIVE_POWER=0
        QXM5.UTILIZATION[QXM5 Blocks]                      -> USED=0)");
}

}  // namespace
