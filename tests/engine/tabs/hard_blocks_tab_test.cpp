/*
 * Checks that the combined tab agrees with the separate tabs of its blocks. A factory puts the
 * combined tab into the book next to the others, the same settings are entered in both places, and
 * the powers are compared rail by rail. The separate tabs serve as the reference, so the test
 * holds whatever the coefficients are.
 */
#include "engine/tabs/hard_blocks_tab.h"

#include "tests/support/device_book.h"
#include "tests/support/tab_cases.h"

namespace {

// Only the type HARD_BLOCKS is replaced; the other tabs still come from the base class, and the
// comparison needs them in the same book.
struct Factory : QELEKelvraTabFactory {
    using QELEKelvraTabFactory::QELEKelvraTabFactory;
    std::unique_ptr<QELETab> createTab(QELEEnums::TabType type) override {
        const bool isCombined = type == QELEEnums::TabType::HARD_BLOCKS;
        return isCombined ? make<QELEKelvraHardBlocksTab>(type) : QELEKelvraTabFactory::createTab(type);
    }
};

float activePower(std::string const& address) { return valueOf<float>(findCell(address, "ACTIVE_POWER")); }

TEST(HardBlocksTab, ShowsWhatTheTabsOfItsBlocksShow) {
    const DeviceBook book("klab3600", std::type_identity<Factory>());
    // Takes the name of the tab for each block, so the same rows can go to one combined tab or to
    // three separate ones.
    const auto fill = [](std::string const& qxm, std::string const& pcie, std::string const& lxmac) {
        checkLines(qxm + ".QXM_CONFIGURATION[1] MODE=QXM_CCIX LINK_SPEED=GEN4 LINK_WIDTH=8 ->\n" +  //
                       qxm + ".QXM_CONFIGURATION[2] MODE=QXM_stream LINK_SPEED=GEN3 LINK_WIDTH=4 ->\n" + pcie +
                       ".PCIE_CONFIGURATION[8] MODE=GEN3 NUM_CHANNELS=4 ->\n" + lxmac +
                       ".LXMAC_CONFIGURATION[9] FEC_USAGE=Enabled NUM_CHANNELS=4 PORT_DATA_RATE=25 ->",
                   true);
    };
    fill("HARD_BLOCKS", "HARD_BLOCKS", "HARD_BLOCKS");
    fill("QXM", "PCIE", "LXMAC");

    float vccint = 0;
    for (std::string const block : {"QXM", "PCIE", "LXMAC"}) {
        const float watts = activePower(block + ".POWER[VCCINT]");
        EXPECT_GT(watts, 0);
        EXPECT_EQ(activePower("HARD_BLOCKS." + block + "_POWER[VCCINT]"), watts);
        vccint += watts;
    }
    // Compared exactly, not within a tolerance: the sum above has to add the blocks in an order
    // that gives the same rounding.
    EXPECT_EQ(activePower("HARD_BLOCKS.POWER[VCCINT]"), vccint);
    // The whole VCCAUX power of the combined tab must be that of QXM; the other two blocks add
    // nothing to this rail.
    const float vccaux = activePower("QXM.POWER[VCCAUX]");
    EXPECT_GT(vccaux, 0);
    EXPECT_EQ(activePower("HARD_BLOCKS.QXM_POWER[VCCAUX]"), vccaux);
    EXPECT_EQ(activePower("HARD_BLOCKS.POWER[VCCAUX]"), vccaux);
    // Both QXM rows together count as 1 used block, not 2.
    checkLines(R"(
        HARD_BLOCKS.QXM_POWER[2]              -> RAIL=VCCAUX VOLTAGE=1.5
        HARD_BLOCKS.UTILIZATION[QXM Blocks]   -> USED=1 AVAIL=1 UTIL=1
        HARD_BLOCKS.UTILIZATION[PCIe Blocks]  -> USED=1 AVAIL=4 UTIL=0.25
        HARD_BLOCKS.UTILIZATION[LXMAC Blocks] -> USED=1 AVAIL=6)",
               true);
}

}  // namespace
