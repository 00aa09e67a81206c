// The supplies of a device, what it leaks, and what the whole estimate adds up to.

#include "engine/tabs/power_design_tab.h"

#include <set>

#include "engine/project/version.h"
#include "engine/tabs/power_intf.h"
#include "models/catalogue/parts.h"
#include "tests/support/coefficient_files.h"
#include "tests/support/device_book.h"
#include "tests/support/tab_cases.h"

namespace {

float total(std::string const& key) { return valueOf<float>(findCell("SUMMARY.POWER_INFO[" + key + "]", "VALUE")); }

// What the blocks and the device say themselves, without the summary.
float sumOfTabs() {
    QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    using P = QELMKelvraStaticParams;
    // The static slots are added by name, so a new static part of the device has to be added here
    // too, or the sum falls short of the summary.
    P const& device = QELEKelvraPowerDesignTab::getStaticPower(book);
    float sum = device[P::PL_STATIC_POWER] + device[P::PS_SMX_STATIC_POWER] + device[P::VXL_STATIC_POWER] +
                device[P::NOC_STATIC_POWER] + device[P::GT_STATIC_POWER];
    for (unsigned type = 0; type < book.getTabCount(); ++type) {
        float watts = 0;
        // A type without a tab, or a tab that reports no active power, adds nothing. watts starts
        // at 0 in each turn, so no value is carried over.
        if (QELETab* tab = book.getTab(type); tab && tab->getTabActivePower(watts)) sum += watts;
    }
    return sum;
}

// What the blocks draw, as the supplies see it.
float drawnFromSupplies() {
    float sum = 0;
    QELETable const& supplies = *findCell("POWER_DESIGN.POWER_DESIGN[1]", "VOLTAGE")->getRow()->getTable();
    for (unsigned row = 1; row < supplies.getRowCount(); ++row) {
        const std::string supply = "POWER_DESIGN.POWER_DESIGN[" + std::to_string(row) + "]";
        float volts = 0;
        float amperes = 0;
        // Volts times amperes gives the watts back: 0.7 V and 3 A count as 2.1 W. Heading rows
        // have no voltage, so they are passed over.
        if (findCell(supply, "VOLTAGE")->peek(volts) && findCell(supply, "DYNAMIC")->peek(amperes)) {
            sum += volts * amperes;
        }
    }
    return sum;
}

// Checks one state of the workbook from several sides: the summary against its own parts, the
// tabs, the supplies and the totals shown elsewhere. It reads results from the cells, so edits
// must have been calculated before.
void expectTotalsAgree() {
    EXPECT_TRUE(QELECalculationMgr::getGlobal().verifyIncrVsFull());
    // Without real leakage the totals could all agree at 0 and prove little.
    EXPECT_GT(total("STATIC"), 1);
    EXPECT_FLOAT_EQ(total("TOTAL"), total("STATIC") + total("DYNAMIC"));
    EXPECT_NEAR(total("TOTAL"), sumOfTabs(), 1e-4);
    EXPECT_NEAR(total("DYNAMIC"), drawnFromSupplies(), 1e-4);
    // This table shows three decimals, as in the 25.000 of its second row, so rounding alone can
    // shift the value by 0.0005. The tolerance lies just above that.
    EXPECT_NEAR(valueOf<float>(findCell("SUMMARY.SUMMARY_HEADER[1]", "SELECTION")), total("TOTAL"), 6e-4);
    EXPECT_FLOAT_EQ(valueOf<float>(findCell("POWER_DESIGN.POWER_SUMMARY[Total (W)]", "SELECTION")), total("TOTAL"));
}

// dynamicPower is the sum of the watts entered in the enabled blocks. The static part depends on
// the device and is only checked for consistency.
void expectTotals(float dynamicPower) {
    EXPECT_NEAR(total("DYNAMIC"), dynamicPower, 1e-4);
    expectTotalsAgree();
}

// A failed ASSERT_TRUE leaves only this function, not the test that called it, and then neither
// apply nor calculate runs. calculate comes last so that the cells hold the results of the project
// just read.
void open(TemporaryDirectory const& project, DeviceBook& book) {
    QELEVersion version(project.path());
    ASSERT_TRUE(version.parse());
    version.apply();
    book.calculate();
}

// A block whose tab has one input: the watts it draws from VCCINT.
class PowerTab : public TestTab {
  public:
    using TestTab::TestTab;
    // Tables are looked up by the address of their title, as in getTable(&m_table), so one static
    // title serves the PowerTab of every type.
    static QELETitle const m_table;
    static QELETitle const m_watts;
    void init() override {
        addPowerTable({{"VCCINT", updatePower}});
        addTable(m_table, {}, 1, {{m_watts, Editable, 0.0f}});
    }
    // Being static, it finds its tab through uid. The input is the single cell of BLOCKS at row 1,
    // column 0, and an empty one counts as 0 W.
    static void updatePower(QELEUID const& uid) {
        writeWatts(uid, m_ActivePowerColumn, valueOr<float>(uid.tab()->getTable(&m_table)->getCellAt(1, 0), 0));
    }
};
QELETitle const PowerTab::m_table("BLOCKS");
QELETitle const PowerTab::m_watts("WATTS");

// Every tab of the workbook that draws power.
std::set<QELEEnums::TabType> const& blocks() {
    // Filled once, on the first call, and kept for the rest of the run. The scratch workbook ends
    // with the lambda, so the set holds types and no pointers to tabs.
    static const std::set<QELEEnums::TabType> types = [] {
        std::set<QELEEnums::TabType> found;
        QELEBook book(0);
        for (QELEEnums::TabType type{}; type != QELEEnums::TabType::NumItems; ++type) {
            QELETab const* tab = book.getOrCreateTab(type);
            // Having a power table is what makes a tab a block here. SUMMARY and POWER_DESIGN have
            // none, so BlockFactory leaves them as they are.
            if (tab && tab->getTable(&QELETab::m_PowerTable)) found.insert(type);
        }
        return found;
    }();
    return types;
}

// Puts a PowerTab in place of each block and leaves the other tabs to the base factory. The draw
// is then exactly what a test enters, while the summary and the supplies are computed by the real
// tabs. Rows that belong to a real block tab do not exist in such a workbook.
struct BlockFactory : QELEKelvraTabFactory {
    using QELEKelvraTabFactory::QELEKelvraTabFactory;
    std::unique_ptr<QELETab> createTab(QELEEnums::TabType type) override {
        return blocks().contains(type) ? make<PowerTab>(type) : QELEKelvraTabFactory::createTab(type);
    }
};

TEST(Estimate, FollowsTheDeviceThereAndBack) {
    DeviceBook book("klaa1200", std::type_identity<BlockFactory>());
    // The real PS tab draws power with nothing entered. The PowerTab in its place does not, so the
    // start is exactly 0.
    expectTotals(0);

    checkLines(R"(
        VXL.BLOCKS[1] WATTS=2        -> WATTS=2
        LOGIC.BLOCKS[1] WATTS=3      -> WATTS=3
        SUMMARY.ONCHIP_HEADER[Vexel] -> POWER_W=2
    )",
               false);
    expectTotals(5);

    book.select("klab3600");  // has no vector array
    // Only the 3 W of LOGIC count now. The 2 W entered in VXL drop out of the totals but stay in
    // their cell.
    expectTotals(3);
    EXPECT_FALSE(findCell("SUMMARY.ONCHIP_HEADER[Vexel]", "POWER_W")->isEnabled());
    checkLines("LOGIC.BLOCKS[1] WATTS=4 ->", false);
    expectTotals(4);

    book.select("klaa1200");
    // The 2 W of VXL come back and join the 4 W that LOGIC got in the meantime.
    expectTotals(6);
    checkLines("VXL.BLOCKS[1] WATTS=1 ->", false);
    expectTotals(5);
}

// But for the processing system, which has rows of its own: see the next test.
TEST(Estimate, CountsEveryBlock) {
    // Holds the blocks that no device has shown yet. The lambda takes it by reference, so it
    // shrinks from device to device and must be empty at the end.
    std::set<QELEEnums::TabType> uncounted = blocks();
    uncounted.erase(QELEEnums::TabType::PS);
    const auto drawAWattEach = [&uncounted](DeviceBook& book) {
        float watts = 0;
        for (QELEEnums::TabType type : blocks()) {
            QELETab const* tab = QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(type);
            // Not every device has every block. A disabled tab adds nothing to the totals, so it
            // must not raise the expected watts or count as covered.
            if (type == QELEEnums::TabType::PS || !tab || !tab->isEnabled()) continue;
            edit(tab->getTable(&PowerTab::m_table)->getCellAt(1, 0), 1);
            uncounted.erase(type);
            ++watts;
        }
        book.calculate();
        expectTotals(watts);
    };
    // The key is cut at the first underscore, so KLAA2100_PKGB1400 would give KLAA2100. A key
    // without an underscore is used whole, because find then returns npos.
    for (std::string const& part : QELMKelvraPartsData::getGlobal().getCfgKeys({"RESOURCE_DATA"})) {
        // Each key gets a workbook of its own, so watts entered for one device do not reach the
        // next.
        DeviceBook book(part.substr(0, part.find('_')), std::type_identity<BlockFactory>());
        drawAWattEach(book);
    }
    DeviceBook book("klab3600", std::type_identity<BlockFactory>());
    drawAWattEach(book);
    // The message is built only when the check fails, so begin() is not dereferenced on an empty
    // set.
    EXPECT_TRUE(uncounted.empty()) << "no device of the sample data has the block " << *uncounted.begin();
    // Each enabled block draws 1 W, so a row shows how many blocks it gathers: two for TQA and at
    // least nine for Hard IP.
    checkLines(R"(
        SUMMARY.ONCHIP_HEADER[Network On Chip] -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[Clocking]        -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[Logic]           -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[BRAM]            -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[JRAM]            -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[DSP]             -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[Interface]       -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[TQA]             -> POWER_W=2
        SUMMARY.ONCHIP_HEADER[TQC]             -> POWER_W=1
        SUMMARY.ONCHIP_HEADER[Hard IP]         -> POWER_W=9..99
    )",
               false);
}

TEST(Estimate, AddsUpOnEveryDevice) {
    DeviceBook book("klaa2100");
    // The BRAM port names its clock by frequency and name, so the CLOCK line has to come before
    // it.
    checkLines(R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=clk CLOCK_FREQUENCY=300 FANOUT=20000 ->
        BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT=200 PORT_A_CLOCK='300 MHz (clk)' ->
        QSC.QSC_CONFIGURATION[1] MODE=Normal                                   ->
        PS.LOW_POWER_DOMAIN[R-5] ACTIVE_BLOCKS=2 CLOCK=500 LOAD=0.5            ->
        PS.FULL_POWER_DOMAIN[A-72] ACTIVE_BLOCKS=2 CLOCK=1000 LOAD=0.5         ->
        PS.LOW_POWER_DOMAIN_IO[1] GPIOB=6 CLOCK=125 USAGE_RATE=0.5             ->
        PS.SMX_HEADER[4] SMX_POWER_MODE_VALUE=400.0                            ->
        SUMMARY.POWER_INFO[DYNAMIC]                                            -> VALUE=0.5..1
    )",
               false);
    // klab3600 comes up twice, once after klaa2100 and once after klaa1200, so anything left over
    // from the device before would show in the totals. The inputs are entered only once, before
    // the loop.
    for (char const* device : {"klaa2100", "klab3600", "klaa1200", "klab3600"}) {  // the third has no QSC
        SCOPED_TRACE(device);
        book.select(device);
        expectTotalsAgree();
    }
}

TEST(Estimate, OpensAsItWasSaved) {
    const TemporaryDirectory project;
    float saved = 0;
    {
        // The inner block ends this workbook before the next one is made, so only the project
        // directory links the two.
        DeviceBook book("klaa1200");
        // The choice appears below as row 5 of the DEVICE table: choose counts the drop-downs from
        // 0, the rows count from 1.
        book.choose(4, "MP");
        checkLines(R"(
            POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.81 ->
            SUMMARY.ENV_HEADER[1] ENV_VAL=55.5             ->
            SUMMARY.UNITS[TEMPERATURE_SHOW] UNIT=°F        ->
        )",
                   false);
        saved = total("TOTAL");
        QELEVersion(project.path()).write();
    }
    // Starts on another device, so the klaa1200 found below can only come from the project.
    DeviceBook book("klab3600");
    open(project, book);
    checkLines(R"(
        POWER_DESIGN.DEVICE[Device]       -> SELECTION=klaa1200
        POWER_DESIGN.DEVICE[5]            -> SELECTION=MP
        POWER_DESIGN.DEVICE[10]           -> SELECTION=QT12K20
        POWER_DESIGN.POWER_DESIGN[VCCINT] -> VOLTAGE=0.81
        SUMMARY.ENV_HEADER[1]             -> ENV_VAL=55.5
        SUMMARY.UNITS[TEMPERATURE_HIDE]   -> MULTIPLIER=1.8 OFFSET=32
    )",
               false);
    // Compared without tolerance: the voltage and the temperature must come back exactly, since a
    // rounded one would change the leakage.
    EXPECT_EQ(total("TOTAL"), saved);
}

TEST(Estimate, ReadsProjectsWithOtherRows) {
    const TemporaryDirectory project;
    // Device is the first row in this file but the second in the workbook. The option name has to
    // decide where a selection goes, not its position.
    writeFile(project / "versions/topVersion/version.xml", R"(<Version><Book><POWER_DESIGN><Device>
        <params Option="Device" Selection="klaa1200"/>
        <params Option="Package" Selection="pkgb1400"/></Device></POWER_DESIGN></Book></Version>)");
    DeviceBook book("klaa2100");
    open(project, book);
    checkLines(R"(
        POWER_DESIGN.DEVICE[2]                             -> OPTION=Device SELECTION=klaa1200
        POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[DEVICE_NAME] -> DEBUG_SELECTION=KLAA1200
    )",
               false);
}

// Another version may have a block where this one has a heading.
TEST(Estimate, HeadingsTakeNoNumbersFromProjects) {
    const TemporaryDirectory project;
    std::string rows;
    // Every row carries 100 W, so it does not matter which of them meet a heading in this
    // workbook.
    for (int row = 1; row <= 26; ++row) rows += R"(<params PowerW="100" PowerPercentage="0.5"/>)";
    writeFile(project / "versions/topVersion/version.xml",
              "<Version><Book><SUMMARY><OnchipHeader>" + rows + "</OnchipHeader></SUMMARY></Book></Version>");
    DeviceBook book("klaa2100");
    const float before = total("TOTAL");
    open(project, book);
    EXPECT_EQ(total("TOTAL"), before);
    checkLines("SUMMARY.ONCHIP_HEADER[Processing System] -> POWER_W='' POWER_PERCENTAGE=''", true);
}

// A damaged project file can bring rows that mean nothing.
TEST(Estimate, IgnoresSurplusRows) {
    DeviceBook book("klaa2100");
    const float before = total("TOTAL");
    for (auto type : {QELEEnums::TabType::SUMMARY, QELEEnums::TabType::POWER_DESIGN}) {
        QELETab const* tab = QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(type);
        // Row 100 lies beyond the rows these tables use. Sums that run up to getRowCount, like the
        // one in drawnFromSupplies, have to pass over it.
        for (unsigned table = 0; table < tab->getTableCount(); ++table) tab->getTable(table)->getOrCreateRow(100);
    }
    book.calculate();
    EXPECT_EQ(total("TOTAL"), before);
    expectTotalsAgree();
}

TEST(PowerDesign, VoltagesStayInTheRangeOfThePart) {
    // The same script runs with both settings of the flag, so its results may not depend on it.
    for (bool compareAlways : {true, false}) {
        DeviceBook book("klaa2100");
        // 0.72 lies in the range of the part and stays. 5 does not and gives way to the nominal
        // 0.7, as does an emptied cell. Row 1 is a heading and shows no numbers. The debug table
        // takes no input: the 7 typed there turns back into 500.
        checkLines(R"(
            POWER_DESIGN.POWER_DESIGN[VCCINT]              -> SUPPLY='   VCCINT' VOLTAGE=0.7 STATIC=1..40 POWERUP=-1
            POWER_DESIGN.POWER_DESIGN[VCCRAM]              -> SUPPLY='   VCCBRAM' VOLTAGE=0.8
            POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.72 -> VOLTAGE=0.72
            POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=5    -> VOLTAGE=0.7
            POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.72 VOLTAGE='' -> VOLTAGE=0.7
            POWER_DESIGN.POWER_DESIGN[1]                   -> VOLTAGE='' STATIC='' TOTAL='' POWERUP=''
            POWER_DESIGN.DEBUG_INT_RESOURCE_TABLE[USED_BRAMS_ACTIVE] DEBUG_SELECTION=7 -> DEBUG_SELECTION=500
            POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[DEVICE_NAME]   -> DEBUG_SELECTION=KLAA2100
            POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[GT_PACKAGE]    -> DEBUG_SELECTION=KLAA2100_PKGB1400
            POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[HAS_SMX_IO]    -> DEBUG_SELECTION=''
            POWER_DESIGN.DEVICE[INT_DEVICE_NAME]                 -> SELECTION=QT22K40
        )",
                   compareAlways);
    }
}

TEST(PowerDesign, FollowsTheGradeOfThePart) {
    DeviceBook book("klaa2100");
    // 0.72 is allowed for the first grade but lies below 0.775, the least for MP, so the change to
    // MP has to replace it with the nominal 0.8.
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.72 ->", false);
    book.choose(4, "MP");
    checkLines(R"(
        POWER_DESIGN.POWER_DESIGN[VCCINT]                       -> VOLTAGE=0.8 MIN_VOLTAGE=0.775 MAX_VOLTAGE=0.825
        POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[VOLTAGE_GRADE]    -> DEBUG_SELECTION=MP
        POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[PROCESS]          -> DEBUG_SELECTION=MAX
    )",
               false);
    const float worst = total("STATIC");
    book.choose(8, "Typical");
    EXPECT_LT(total("STATIC"), worst);
    book.choose(8, "Maximum");
    // Going back to Maximum has to give the very same number, so nothing of Typical may stay
    // behind.
    EXPECT_EQ(total("STATIC"), worst);
}

// Other parts may only be a try.
TEST(PowerDesign, AnEnteredVoltageOutlivesOtherParts) {
    DeviceBook book("klaa2100");
    // 0.8 is also the nominal voltage of MP, while LP has 0.7. Passing through MP must not turn
    // the entered 0.8 into a nominal one, or the next change to LP would set 0.7.
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCPSFP] VOLTAGE=0.8 ->", false);
    for (char const* range : {"MP", "LP", "MP", "LP"}) {
        book.choose(4, range);
        checkLines("POWER_DESIGN.POWER_DESIGN[VCCPSFP] -> VOLTAGE=0.8", false);
    }
    // Emptying the cell gives up the entered value. From here on the voltage follows the part: 0.7
    // for LP, 0.8 for MP.
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCPSFP] VOLTAGE='' -> VOLTAGE=0.7", false);
    book.choose(4, "MP");
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCPSFP] -> VOLTAGE=0.8", false);
    book.choose(4, "LP");
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCPSFP] -> VOLTAGE=0.7", false);
}

TEST(PowerDesign, TheSamePartHasTheSameVoltages) {
    // Reads the whole voltage column as text. The workbook is looked up on every call, so the
    // lambda also works after the project has been closed and opened again.
    const auto voltages = [] {
        std::vector<std::string> texts;
        QELEBookMgr::getGlobal()
            .getOrCreateCurrentBook()
            ->getTab(QELEEnums::TabType::POWER_DESIGN)
            ->readColumn(&QELEKelvraPowerDesignTab::m_powerSupplyTable, &QELEKelvraPowerDesignTab::m_voltageColumn,
                         texts);
        return texts;
    };
    const TemporaryDirectory project;
    DeviceBook book("klaa2100");
    const std::vector<std::string> low = voltages();
    book.choose(4, "MP");
    const std::vector<std::string> medium = voltages();
    // Saved while MP is chosen, so the project holds the voltages of medium.
    QELEVersion(project.path()).write();
    book.choose(4, "LP");
    // No voltage was entered, so each one follows the part back to its first value.
    EXPECT_EQ(voltages(), low);
    EXPECT_TRUE(QELECalculationMgr::getGlobal().verifyIncrVsFull());

    // What a file or an import brings stays, also when it is nominal for the part before.
    QELEBookMgr::getGlobal().closeProject();
    open(project, book);
    EXPECT_EQ(voltages(), medium);
    dynamic_cast<QELEKelvraPowerDesignTab&>(
        *QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(QELEEnums::TabType::POWER_DESIGN))
        .forgetFormerPart();
    // Voltages from the project now stay where LP allows them. VCCPSFP is one: 0.8 is accepted
    // under LP, as the test before shows, where low has 0.7. One such text is enough to make the
    // columns differ.
    book.choose(4, "LP");
    EXPECT_NE(voltages(), low);
}

// Puts a value into a device drop-down as a project file does: whether it is offered or not.
void restore(std::string const& dropDown, std::string const& value, DeviceBook& book) {
    QELEPartSelection::getGlobal()->restoreSetting(dropDown, value);
    QELEPartSelection::getGlobal()->redrawTabs();
    book.calculate();
}

TEST(PowerDesign, TellsTheModelTheDeviceInItsOwnWords) {
    DeviceBook book("klaa2100");
    // dropDown and value go into the device settings. input names the row of the debug table in
    // which expected must then appear.
    struct Case {
        char const* dropDown;
        char const* value;
        char const* input;
        char const* expected;
    };
    // The cases share one workbook, and a setting stays until a later case replaces it. One value
    // can feed two inputs: lhp gives the grade LP and also OD_YES. An empty value ends in a
    // default. Capitals matter for the process: Typical gives TYP, but typical gives MAX.
    for (Case const& c : {Case{"Voltage Range", "lhp", "VOLTAGE_GRADE", "LP"},
                          {"Voltage Range", "lhp", "OVER_DRIVE", "OD_YES"},
                          {"Voltage Range", "hp", "VOLTAGE_GRADE", "HP"},
                          {"Voltage Range", "hp", "OVER_DRIVE", "OD_NO"},
                          {"Speed Grade", "2", "SPEED_GRADE", "2"},
                          {"Temp Grade", "e", "TEMP_GRADE", "EXTENDED"},
                          {"Temp Grade", "I", "TEMP_GRADE", "INDUSTRIAL"},
                          {"Temp Grade", "m", "TEMP_GRADE", "MILITARY"},
                          {"Temp Grade", "", "TEMP_GRADE", "AUTOMOTIVE"},
                          {"Static Screen", "l", "POWER_SCREEN", "LOW_POWER"},
                          {"Static Screen", "", "POWER_SCREEN", "STANDARD"},
                          {"Process", "Typical", "PROCESS", "TYP"},
                          {"Process", "typical", "PROCESS", "MAX"},
                          {"Process", "", "PROCESS", "MAX"}}) {
        restore(c.dropDown, c.value, book);
        const std::string row = "POWER_DESIGN.DEBUG_STR_RESOURCE_TABLE[" + std::string(c.input) + "]";
        EXPECT_EQ(valueOf<std::string>(findCell(row, "DEBUG_SELECTION")), c.expected) << c.dropDown << " " << c.value;
    }
}

TEST(PowerDesign, KeepsAnyVoltageWhenThePartHasNoRange) {
    DeviceBook book("klaa1200", std::type_identity<BlockFactory>());
    // No voltage range is known for this speed grade, so there are no limits to hold a voltage to
    // and no nominal value to fall back on.
    restore("Speed Grade", "9", book);
    // PowerTab gives fixed watts, so 2 W at 0.5 V make 4 A. At 0 V no current can be worked out,
    // and DYNAMIC stays empty instead of showing the result of a division by zero.
    checkLines(R"(
        LOGIC.BLOCKS[1] WATTS=2                       ->
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.5 -> VOLTAGE=0.5 MIN_VOLTAGE='' MAX_VOLTAGE='' DYNAMIC=4
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0   -> VOLTAGE=0 DYNAMIC='' TOTAL=0
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=''  -> VOLTAGE='' DYNAMIC=''
    )",
               true);
}

TEST(PowerDesign, FollowsANominalVoltageWithoutARange) {
    // Takes the lower limits of VCCINT out of the data, while the nominal and upper values remain.
    // It is declared before the workbook so that the workbook reads the changed data, and so that
    // it also outlives it.
    const ChangedCoefficients<QELMKelvraStaticData> data(
        {{"VCCINT = { LP = 0.675; LPL = 0.675; LHP = 0.675; MP = 0.775;", "VCCINT = {"}});
    DeviceBook book("klaa1200");
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINT] -> VOLTAGE=0.7 MIN_VOLTAGE='' MAX_VOLTAGE=0.725", false);
    book.choose(4, "MP");
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINT] -> VOLTAGE=0.8", false);
    // 0.9 lies above the upper limit, which is 0.725 for LP, and still stays after the change
    // below. One limit alone does not make a range to check against.
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.9 -> VOLTAGE=0.9", false);
    book.choose(4, "LP");
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINT] -> VOLTAGE=0.9", false);
}

// However many cells and calculations need it.
TEST(PowerDesign, TellsOnceWhatTheStaticDataLack) {
    // Each of the six replacements breaks one lookup and accounts for one of the six warnings
    // below. With SPEED_3 renamed, for example, choosing speed grade 3 misses its entry in
    // SKU_LIST.
    const ChangedCoefficients<QELMKelvraStaticData> data({{"KLAA1200 = {", "KLAA1300 = {"},
                                                          {"SPEED_3 = {", "SPEED_4 = {"},
                                                          {"VCCINT = { A = 1.62e-10;", "VCCNIT = { A = 0.0;"},
                                                          {" VCCAUX = { LP = 1.5;", "VCCAUX = {"},
                                                          {"VCCVZ = { LP = 0.7;", "VCCVZ = {"},
                                                          {"VCCRAM = { ALIASES", "VCCRAM = { OTHER"}});
    // Capturing starts before the workbook is made, because making it already looks up
    // coefficients.
    testing::internal::CaptureStdout();
    DeviceBook book("klaa1200");
    book.choose(3, "3");
    book.select("klaa2100");
    const std::string output = testing::internal::GetCapturedStdout();
    std::istringstream lines(output);
    // A multiset keeps repeated lines, so a warning given twice fails the comparison. It also
    // sorts them, so the order of the lookups does not matter.
    std::multiset<std::string> told;
    for (std::string line; std::getline(lines, line);) told.insert(line);
    EXPECT_EQ(told, (std::multiset<std::string>{
                        "Warning: no coefficient QELMKelvraStaticData SKU_LIST SPEED_3.HP.STANDARD.EXTENDED.OD_NO",
                        "Warning: no coefficient QELMKelvraStaticData SUPPLY_LIST VCCRAM.ALIASES",
                        "Warning: no coefficient QELMKelvraStaticData VOLTAGE_RANGE NOM.VCCAUX.LP",
                        "Warning: no coefficient QELMKelvraStaticData VOLTAGE_RANGE NOM.VCCVZ.LP",
                        "Warning: no coefficient QELMKelvraStaticData VT_COEFFICIENT KLAA1200.MAX",
                        "Warning: no coefficient QELMKelvraStaticData VT_COEFFICIENT KLAA2100.MAX.VCCINT"}))
        << output;
    // Without its alias the supply is listed under its own name instead of VCCBRAM.
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCRAM] -> SUPPLY='   VCCRAM' VOLTAGE=0.8", false);
}

TEST(PowerDesign, HidesTheSuppliesThatTheDeviceLacks) {
    DeviceBook book("klaa2100");
    const auto batteryRow = [] {
        int guiRow = 0;
        // The cell of VCCBATT only leads to the table; the row asked for is the fixed 41. A supply
        // added above it changes this number and the expected ones.
        findCell("POWER_DESIGN.POWER_DESIGN[VCCBATT]", "VOLTAGE")->getRow()->getTable()->engineToGuiIndex(41, guiRow);
        return guiRow;
    };
    EXPECT_EQ(batteryRow(), 40);
    book.select("klaa1200");  // has no TQC transceivers
    // Five more rows are hidden above it than on klaa2100: 40 - 35 = 5.
    EXPECT_EQ(batteryRow(), 35);
    // A hidden supply still takes an edit: 5 falls back to 0.8 as on a visible row, but its
    // currents are empty rather than 0.
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINTGT] VOLTAGE=5 -> VOLTAGE=0.8 STATIC='' DYNAMIC='' TOTAL=''", true);
    book.select("klaa2100");
    EXPECT_EQ(batteryRow(), 40);
    checkLines("POWER_DESIGN.POWER_DESIGN[VCCINTGT] -> VOLTAGE=0.8 STATIC=0..1 DYNAMIC=0", true);
}

// The transceivers of both kinds are on the same supplies.
TEST(PowerDesign, ListsTheSuppliesOfTqaForTqb) {
    // With no TQA left on the device, only TQB can keep the shared supply in the list.
    const ChangedCoefficients<QELMKelvraPartsData> data({{"TQA = 32", "TQA = 0"}});
    const DeviceBook book("klab3600");
    EXPECT_TRUE(findCell("POWER_DESIGN.POWER_DESIGN[MTQAAVCC]", "VOLTAGE")->getRow()->isEnabled());
}

TEST(PowerDesign, CurrentsAreWhatTheBlocksDrawAndWhatTheDeviceLeaks) {
    DeviceBook book("klaa1200", std::type_identity<BlockFactory>());
    // The blocks draw 0.7 + 1.4 = 2.1 W whatever the voltage. At 0.7 V that is 3 A, at 0.675 V it
    // is 3.11111 A.
    checkLines(R"(
        VXL.BLOCKS[1] WATTS=0.7                         ->
        LOGIC.BLOCKS[1] WATTS=1.4                       ->
        POWER_DESIGN.POWER_DESIGN[VCCINT]               -> DYNAMIC=3
        POWER_DESIGN.POWER_DESIGN[VCCAUX]               -> DYNAMIC=0
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.675 -> DYNAMIC=3.11111
    )",
               true);
    const auto current = [](std::string const& column) {
        return valueOf<float>(findCell("POWER_DESIGN.POWER_DESIGN[VCCINT]", column));
    };
    EXPECT_EQ(current("TOTAL"), current("STATIC") + current("DYNAMIC"));
}

TEST(Summary, TheJunctionTemperatureReachesTheLeakage) {
    DeviceBook book("klaa2100");
    const float hot = total("STATIC");
    checkLines(R"(
        SUMMARY.ENV_HEADER[1]                -> ENV_VAL=100
        SUMMARY.ENV_HEADER[1] ENV_VAL=25     -> ENV_VAL=25
        SUMMARY.SUMMARY_HEADER[2]            -> SELECTION=25.000
    )",
               true);
    // Going from 100 to 25 degrees must cut the leakage to less than a third, so the edit has to
    // reach the static model and not just the display.
    EXPECT_LT(total("STATIC"), hot / 3);
    // A nan would spread through every sum it enters. It is refused, and the default of 100
    // returns together with the first leakage.
    checkLines("SUMMARY.ENV_HEADER[1] ENV_VAL=nan -> ENV_VAL=100", true);
    EXPECT_EQ(total("STATIC"), hot);
}

TEST(Debug, OffersTheResourcesOfTheDevice) {
    DeviceBook book("klab3600");
    // The list has to be filled anew for each device: with entries left from klab3600, klaa1200
    // would offer resources it lacks. The order of the entries is compared too.
    for (char const* device : {"klab3600", "klaa1200"}) {  // the second has fewer
        book.select(device);
        QELEPartSelection::Resources resources;
        QELEPartSelection::getGlobal()->getResources(resources);
        std::vector<std::string> types;
        for (auto const& [type, count] : resources) types.push_back(type);
        std::vector<std::string> offered;
        findCell("DEBUG.API_DEMO[1]", "TYPE")->getDDVals(offered);
        EXPECT_EQ(offered, types) << device;
    }
}

TEST(Summary, UnitsMultiplyWhatIsShown) {
    DeviceBook book("klaa2100");
    // A temperature is shown as its value times MULTIPLIER plus OFFSET: 100 °C become 100 * 1.8 +
    // 32 = 212 °F. The hidden temperature unit follows the shown one, and an emptied unit falls
    // back to a factor of 1.
    checkLines(R"(
        SUMMARY.UNITS[POWER_SHOW]                -> UNIT?=mW,W MULTIPLIER=1
        SUMMARY.UNITS[PERCENTAGE_HIDE]           -> MULTIPLIER=100
        SUMMARY.UNITS[POWER_SHOW] UNIT=mW        -> MULTIPLIER=1000
        SUMMARY.UNITS[TEMPERATURE_SHOW] UNIT=°F  -> MULTIPLIER=1.8 OFFSET=32
        SUMMARY.UNITS[TEMPERATURE_HIDE]          -> MULTIPLIER=1.8 OFFSET=32
        SUMMARY.UNITS[PERCENTAGE_SHOW] UNIT=''   -> MULTIPLIER=1
        SUMMARY.UNITS[FIXED_Gbps_SHOW]           -> MULTIPLIER=1 OFFSET=0
    )",
               true);
}

}  // namespace
