/*
 * Checks the VXL tab against a direct run of the model, then its handling of missing cores and
 * blank cells, and last its figures on whole device books, including an imported compiler file.
 * The first test gives model and tab the same inputs and builds its expected power lines from the
 * model's slots. In the other two the order of lines matters, since entries last through later
 * edits and changes of device.
 */
#include "models/noc/vxl.h"

#include "engine/import/xml_import.h"
#include "platform/protocol.pb.h"
#include "tests/support/device_book.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using P = QELMKelvraVxlParams;

// The first test repeats the 0.7 V in its model inputs, so the two must change together.
const BlockBook::Supplies supplies{{"VCCINT", 0.7f}, {"VCCAUX", 1.5f}};

// With a single kernel the model's own totals are those of the tab.
TEST(VxlTab, GivesTheArrayToTheModel) {
    const P store = checkModel(QELMKelvraVxlModel::getGlobal(), R"(
        VCCINT=0.7 CLK_FREQ=1000 VXL_CORES=100 KERNEL_TYPE=Int16 CORE_LOAD=0.8 NUM_MEMORY_BANKS=1000
        MEMORY_READ_WRITE_RATE=0.3 PL_INTERFACE_STREAMS=50 NOC_AXIMMS_INTERFACE_STREAMS=20 ->
    )");
    // Adds up the slots and ends the line, so each use below completes one expected line. The name
    // hides the shared watts helper within this test.
    const auto watts = [&store](std::initializer_list<P::FloatEnum> slots) {
        float sum = 0;
        for (P::FloatEnum slot : slots) sum += store[slot];
        return std::to_string(sum) + "\n";
    };
    // Tiles are the larger of the cores and the banks at 8 to a tile: 1000 / 8 = 125 exceeds 100
    // cores. Utilization is used over available, as in 50 / 312 = 0.160256.
    std::string lines = R"(
        VXL.FREQUENCY[1] VALUE=1000                                                                        ->
        VXL.INTERFACE_ARRAY_POWER[PL] NUMBER_OF_STREAMS=50                                                 ->
        VXL.INTERFACE_ARRAY_POWER[NoC] NUMBER_OF_STREAMS=20                                                ->
        VXL.VXL_ENGINE[7] CORES=100 KERNEL_TYPE=Int16 VECTOR_LOAD=0.8 MEMORY_BANKS=1000 MEMORY_RW_RATE=0.3 -> VXL_TILES=125
        VXL.UTILIZATION[Cores] -> AVAIL=400 USED=100 UTILIZATION=0.25
        VXL.UTILIZATION[PL]    -> AVAIL=312 USED=50 UTILIZATION=0.160256
        VXL.UTILIZATION[NoC]   -> AVAIL=32 USED=20 UTILIZATION=0.625
    )";
    lines += "VXL.VXL_ENGINE[7] -> VCCINT_POWER=" +
             watts({P::VXL_CORE_POWER, P::VXL_MEMORY_POWER, P::VXL_INTERCONNECT_STREAM_POWER});
    lines += "VXL.INTERFACE_ARRAY_POWER[PL] -> POWER=" + watts({P::VXL_PL_SHIM_POWER});
    lines += "VXL.INTERFACE_ARRAY_POWER[NoC] -> POWER=" + watts({P::VXL_NOC_SHIM_POWER});
    lines += "VXL.DYNAMIC_POWER[1] -> TYPE='VXL Core' VALUE=" + watts({P::VXL_CORE_POWER});
    // The table by type is compared with VXL_MEM_POWER, whereas the kernel row above sums
    // VXL_MEMORY_POWER, a different enumerator.
    lines += "VXL.DYNAMIC_POWER[2] -> TYPE=Memory VALUE=" + watts({P::VXL_MEM_POWER});
    lines += "VXL.POWER[VCCINT] -> ACTIVE_POWER=" + watts({P::VXL_VCCINT_POWER});
    lines += "VXL.POWER[VCCAUX] -> ACTIVE_POWER=" + watts({P::VXL_VCCAUX_POWER});
    checkTabs(supplies, {{"VXL", 400}}, lines);
}

TEST(VxlTab, WithoutCoresOnlyTheInterfacesDrawPower) {
    // With 64 banks, 3 cores take 64 / 8 = 8 tiles and 9 cores take 9. A blank core count keeps
    // the 8 tiles of the banks but draws nothing, while a count of 0 blanks the tiles. VCCAUX
    // falls to 0 with the cores, yet 20 NoC streams alone bring power back to VCCINT.
    checkTabs(supplies, {}, R"(
        VXL.VXL_ENGINE[1] MEMORY_BANKS=64 CORES=0           -> VXL_TILES='' VCCINT_POWER=0
        VXL.VXL_ENGINE[1] CORES=3                           -> VXL_TILES=8 VCCINT_POWER=0.001..0.1
        VXL.VXL_ENGINE[1] CORES=9                           -> VXL_TILES=9
        VXL.FREQUENCY[1] VALUE=1000                         ->
        VXL.VXL_ENGINE[1]                                   -> VCCINT_POWER=0.1..1
        VXL.POWER[VCCAUX]                                   -> ACTIVE_POWER=0.02
        VXL.VXL_ENGINE[1] CORES=''                          -> VXL_TILES=8 VCCINT_POWER=0 MEMORY_POWER=0 INT_POWER=0
        VXL.POWER[VCCAUX]                                   -> ACTIVE_POWER=0
        VXL.POWER[VCCINT]                                   -> ACTIVE_POWER=0
        VXL.INTERFACE_ARRAY_POWER[NoC] NUMBER_OF_STREAMS=20 ->
        VXL.POWER[VCCINT]                                   -> ACTIVE_POWER=0.01..1
        VXL.VXL_ENGINE[1] INTERCONNECT_LOAD=0.5             -> INTERCONNECT_LOAD=0.5
        VXL.VXL_ENGINE[1] INTERCONNECT_LOAD=''              -> INTERCONNECT_LOAD=0
        VXL.UTILIZATION[Cores]                              -> AVAIL='' USED=0 UTILIZATION=''
    )");
}

TEST(VxlTab, FollowsTheDeviceAndItsCompiler) {
    DeviceBook book("klaa1200");
    // Clearing the frequency lifts the kernel from at most 0.1 W to at least 0.2 W, so a blank
    // does not mean a stopped clock.
    checkLines(R"(
        VXL.VXL_ENGINE[1] CORES=12   -> VCCINT_POWER=0.001..0.1
        VXL.FREQUENCY[1] VALUE=''    -> TYPE='Frequency (Mhz)'
        VXL.VXL_ENGINE[1]            -> VCCINT_POWER=0.2..1
        VXL.UTILIZATION[Cores]       -> AVAIL=120 UTILIZATION=0.1
        VXL.UTILIZATION[PL]          -> AVAIL=96
        VXL.POWER[VCCINT]            -> ACTIVE_POWER=0.4..0.6
        SUMMARY.ONCHIP_HEADER[Vexel] -> POWER_W=0.4..0.6
    )",
               true);
    book.select("klaa2100");
    checkLines(R"(
        VXL.UTILIZATION[Cores] -> AVAIL=400
        VXL.UTILIZATION[PL]    -> AVAIL=312
        VXL.POWER[VCCINT]      -> ACTIVE_POWER=0.6..0.8
    )",
               true);
    // HUX_DATADIR must be set, because getenv otherwise returns null, from which no std::string
    // can be built.
    EXPECT_TRUE(
        QELEXmlImport().importBlockXmlFile(std::string(std::getenv("HUX_DATADIR")) + "/imports/array_compiler.xml"));
    book.calculate();
    // The imported kernel replaces the 12 cores entered above. Its 16 banks need 16 / 8 = 2 tiles,
    // so the 3 cores decide and VXL_TILES is 3.
    checkLines(R"(
        VXL.FREQUENCY[1]              -> VALUE=1000
        VXL.INTERFACE_ARRAY_POWER[PL] -> NUMBER_OF_STREAMS=6 POWER=0.01..0.1
        VXL.VXL_ENGINE[1]             -> CORES=3 KERNEL_TYPE=Int16 MEMORY_BANKS=16 VXL_TILES=3 VCCINT_POWER=0.05..0.2
    )",
               true);
    QelBookBundleNodeData message;
    EXPECT_TRUE(QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(QELEEnums::TabType::VXL)->populate(&message));
    EXPECT_EQ(message.buttons(0).description(), "Import Corvane Vexel Compiler power information file");
    EXPECT_EQ(message.buttons(0).kind(), 4);
    EXPECT_EQ(message.grids_size(), 6);
    book.select("klab3600");  // has no array
    // The imported kernel is not cleared first, so the 0 has to come from the device having no
    // array.
    checkLines("SUMMARY.ONCHIP_HEADER[Vexel] -> POWER_W=0", true);
}

}  // namespace
