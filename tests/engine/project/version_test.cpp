/*
 * Checks how the workbook is written to version.xml and what returns from it, for files of this
 * and of other versions. write() turns the rows of the global workbook into XML; parse() reads the
 * file and tells whether it is a workbook, and after it apply() puts the values into the current
 * workbook. Most tests use small tabs defined here, while the last two load a real device's book.
 * The part selection is global too, and decides which tabs are enabled.
 */
#include "engine/project/version.h"

#include <gmock/gmock.h>

#include "engine/device/part_selection.h"
#include "platform/protocol.pb.h"
#include "tests/support/device_book.h"
#include "tests/support/files.h"
#include "tests/support/tab_cases.h"

using namespace qelm;

using testing::HasSubstr;
using testing::Not;
using TabType = QELEEnums::TabType;

namespace {

QELETitle const BLOCKS("BLOCKS");
QELETitle const COUNT("COUNT");
QELETitle const POWER("POWER");
QELETitle const NAME("BLOCK_NAME");
QELETitle const DOUBLE("DOUBLE");
// Its title for the file is empty, so the column has no attribute name and is left out when a row
// is written.
QELETitle const NO_TAG(std::unordered_map<QELEEnums::TitleType, std::string>{{QELEEnums::TitleType::SW, "X"},
                                                                             {QELEEnums::TitleType::QEL, ""}});
QELETitle const DEVICE("DEVICE");
QELETitle const OPTION("OPTION");
QELETitle const PACKAGE("PACKAGE");
QELETitle const PINS("PINS");
QELETitle const LENGTH("LENGTH");
QELETitle const BANKS("BANKS");
QELETitle const SELECTION("SELECTION");

// Gives 2 for a count of 1 and 40 for 20, but 0 when there is no count or it is 100 or more, which
// keeps the product of a large count within an int.
void twice(QELEUID const& uid) {
    int count = 0;
    const bool isThere = uid.row()->getCell(&COUNT)->getVal(count, true);
    uid.cell()->setValAndMarkEngineClean(isThere && count < 100 ? 2 * count : 0);
}

// The vector array has a table of blocks. Only some devices have vector arrays.
struct Tab : TestTab {
    using TestTab::TestTab;
    void init() override {
        if (getType() == TabType::VXL) {
            addTable(BLOCKS, {}, 2,
                     {{COUNT, Editable, 1},
                      {POWER, Editable, 0.5f},
                      {NAME, Editable, "block"},
                      {DOUBLE, Computed, 0, twice},
                      {NO_TAG, Editable, 3}});
            // A table without cells for values. A file may still have rows under its name.
            createTable(&SELECTION, QelGridComponentData_ViewType_SPACER);
        }
        if (getType() == TabType::IO) {
            // PINS and LENGTH have figures of their own, while BANKS starts blank. This difference
            // decides whether a file's value is accepted.
            addTable(PACKAGE, {}, 1,
                     {{PINS, Computed, 600}, {LENGTH, Computed, 1.5f}, {BANKS, Computed, blankValue<int>}});
            addPowerTable({{"VCCOWN", QELECell::NoFormula, QELECell::NoFormula, 0.8f}});
        }
        if (getType() == TabType::POWER_DESIGN) {
            addTable(DEVICE, {}, 3, {{OPTION, Computed, ""}, {SELECTION, Computed, ""}});
        }
    }
};

struct Workbook : testing::Test {
    TemporaryDirectory directory;
    QELEPartSelection& selection = *QELEPartSelection::getGlobal();
    QELEVersion version{directory.path()};
    boost::filesystem::path const file = directory / "versions/topVersion/version.xml";

    // Since the selection outlives a test, the device is set again each time, before the tabs are
    // built.
    Workbook() { select("klaa2100", "pkgb1400"), newTestBook<Tab>(); }

    void select(std::string const& device, std::string const& package) {
        selection.restoreSetting("Device", device);
        selection.restoreSetting("Package", package);
    }
    QELETab* tab(TabType type) { return QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getOrCreateTab(type); }
    QELECell& cell(QELETitle const& column, unsigned row = 1) {
        return *tab(TabType::VXL)->getTable(&BLOCKS)->getRow(row)->getCell(&column);
    }
    // Starts from a fresh book, so that whatever differs from the defaults afterwards came from
    // the file. parse has to precede apply, which uses what was read.
    void reopen() {
        newTestBook<Tab>();
        ASSERT_TRUE(version.parse());
        version.apply();
    }
};

TEST_F(Workbook, IsOneElementForEachRow) {
    edit(&cell(NAME), "<a & b>");
    edit(&cell(COUNT), 20);
    // An empty tab that must leave no element in the file.
    tab(TabType::DEBUG);
    version.write();
    // Attributes are in alphabetical order and follow the titles, as BLOCK_NAME becomes BlockName.
    // Double is a computed column and is written with its result, 40 for the count of 20.
    EXPECT_EQ(readFile(file),
              "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
              "<Version>\n"
              "   <Book>\n"
              "      <VXL>\n"
              "         <Blocks>\n"
              "            <params BlockName=\"&lt;a &amp; b&gt;\" Count=\"20\" Double=\"40\" Power=\"0.5\"/>\n"
              "            <params BlockName=\"block\" Count=\"1\" Double=\"2\" Power=\"0.5\"/>\n"
              "         </Blocks>\n"
              "      </VXL>\n"
              "   </Book>\n"
              "</Version>\n");
}

TEST_F(Workbook, ValuesComeBackExactly) {
    const float floats[] = {644.53125f, 0.000001f, 1e30f, -0.1f, 100.004f, unsetValue<float>};
    const int ints[] = {-5, blankValue<int>, unsetValue<int>, 0, 1, 2};
    const std::string texts[] = {"", " ", "a\nb\t\"c\"", "\xc3\xa9", "1.50", "end"};
    for (unsigned i = 0; i < 6; ++i) {
        // The table starts with two rows, so rows 3 to 6 are added here. After reopening it has
        // two again, and apply must add the others for the checks below to find them.
        tab(TabType::VXL)->getTable(&BLOCKS)->getOrCreateRow(i + 1);
        edit(&cell(POWER, i + 1), floats[i]);
        edit(&cell(COUNT, i + 1), ints[i]);
        edit(&cell(NAME, i + 1), texts[i]);
    }
    // XML cannot hold a null character. The four characters entered here are saved without it,
    // which is why the sixth text expected is "end".
    edit(&cell(NAME, 6), std::string("e\0nd", 4));
    version.write();
    reopen();
    for (unsigned i = 0; i < 6; ++i) {
        EXPECT_EQ(valueOf<float>(&cell(POWER, i + 1)), floats[i]);
        EXPECT_EQ(valueOf<int>(&cell(COUNT, i + 1)), ints[i]);
        EXPECT_EQ(valueOf<std::string>(&cell(NAME, i + 1)), texts[i]);
    }
}

TEST_F(Workbook, FilesOfOtherVersionsFillWhatTheyCan) {
    // The unknown tab, the unknown table, the spacer and the unknown column are passed over
    // without an error. Only Count="7" has a place to go; cells that the file does not mention
    // keep their defaults, as does the second row.
    writeFile(file, R"(<Version><Book>
        <NO_TAB><Blocks><params Count="5"/></Blocks></NO_TAB>
        <VXL><Gone><params Count="6"/></Gone>
             <Selection><params Count="6"/></Selection>
             <Blocks><params Count="7" Colour="red"/></Blocks></VXL></Book></Version>)");
    reopen();
    EXPECT_EQ(valueOf<int>(&cell(COUNT)), 7);
    EXPECT_EQ(valueOf<std::string>(&cell(NAME)), "block");
    EXPECT_EQ(valueOf<int>(&cell(COUNT, 2)), 1);
}

// The figures that a tab fills in itself are those of this version. What it leaves blank, an import may have filled.
TEST_F(Workbook, FixedFiguresAreNotTheFiles) {
    writeFile(file, R"(<Version><Book><IO><Package><params Pins="5" Length="2.5" Banks="7"/></Package>
        <Power><params Rail="VCCOLD" Voltage="0.7"/></Power></IO></Book></Version>)");
    reopen();
    QELERow& row = *tab(TabType::IO)->getTable(&PACKAGE)->getRow(1);
    EXPECT_EQ(valueOf<int>(row.getCell(&PINS)), 600);
    EXPECT_EQ(valueOf<float>(row.getCell(&LENGTH)), 1.5f);
    EXPECT_EQ(valueOf<int>(row.getCell(&BANKS)), 7);
    // The power table is checked after a calculation as well, so that neither the file nor the
    // calculation may bring back the old rail or its 0.7 volts.
    EXPECT_TRUE(QELECalculationMgr::getGlobal().fullCalculate());
    QELERow& rail = *tab(TabType::IO)->getTable(&QELETab::m_PowerTable)->getRow(1);
    EXPECT_EQ(valueOf<std::string>(rail.getCell(&QELETab::m_RailColumn)), "VCCOWN");
    EXPECT_EQ(valueOf<float>(rail.getCell(&QELETab::m_VoltageColumn)), 0.8f);
}

TEST_F(Workbook, OnlyAWorkbookIsParsed) {
    // No file and another root element both give false, whereas XML that breaks off throws.
    // Callers have to expect either.
    EXPECT_FALSE(version.parse());
    writeFile(file, "<POWERDATA/>");
    EXPECT_FALSE(version.parse());
    writeFile(file, "<Version>");
    EXPECT_ANY_THROW(version.parse());
}

TEST_F(Workbook, TheSavedDeviceDecidesWhichTabsAreShown) {
    selection.redrawTabs();
    QELETable& device = *tab(TabType::POWER_DESIGN)->getTable(&DEVICE);
    // Each row of this table is a pair, with the setting's name in the first column and its value
    // in the second.
    edit(device.getCellAt(1, 0), "Device"), edit(device.getCellAt(1, 1), "klab3600");
    edit(device.getCellAt(2, 0), "Package"), edit(device.getCellAt(2, 1), "pkga3100");
    edit(device.getCellAt(3, 0), "Family"), edit(device.getCellAt(3, 1), "Lumora Brevo Series");
    edit(&cell(COUNT), 9);
    version.write();

    // This device has no vector arrays. Their rows wait for one that has.
    reopen();
    EXPECT_EQ(selection.getCurrentSetting("Device"), "klab3600");
    EXPECT_FALSE(tab(TabType::VXL)->isEnabled());
    // Written while the tab is disabled: its rows must go into the file even so, or the 9 would be
    // lost on the second reopening.
    version.write();
    reopen();
    select("klaa2100", "pkgb1400");
    // select only stores the settings; this call makes the tabs follow them.
    selection.redrawTabs();
    EXPECT_TRUE(tab(TabType::VXL)->isEnabled());
    EXPECT_TRUE(cell(COUNT).isEnabled());
    EXPECT_EQ(valueOf<int>(&cell(COUNT)), 9);
}

// The former engine wrote 322.265625 MHz as 322.27, which is 322.3 in the texts of today.
TEST_F(Workbook, BlocksFindTheClocksOfAnOlderFile) {
    DeviceBook book("klab3600");
    writeFile(file, R"xml(<Version><Book>
        <CLOCK><ClockConfiguration>
            <params Name="a" ClockFrequency="322.27" ClockTag="322.27 MHz (a)"/></ClockConfiguration></CLOCK>
        <BRAM><BramConfiguration>
            <params BramCount="9" PortAClock="322.27 MHz (a)"/></BramConfiguration></BRAM></Book></Version>)xml");
    ASSERT_TRUE(version.parse());
    version.apply();
    // The port refers to its clock by the text of the tag. When that text is renewed from "322.27
    // MHz (a)" to "322.3 MHz (a)", the port's has to change with it, or it would name a clock that
    // no longer exists.
    book.calculate();
    EXPECT_EQ(valueOf<std::string>(findCell("CLOCK.CLOCK_CONFIGURATION[1]", "CLOCK_TAG")), "322.3 MHz (a)");
    EXPECT_EQ(valueOf<std::string>(findCell("BRAM.BRAM_CONFIGURATION[1]", "PORT_A_CLOCK")), "322.3 MHz (a)");
}

// A real workbook with every tab and with something entered into every cell.
TEST_F(Workbook, EveryValueOfEveryTabComesBack) {
    DeviceBook book("klab3600");
    std::vector<QELECell*> cells;
    QELECellStateMgr::getGlobal().getAllCells(cells);
    int number = 0;
    for (QELECell* cell : cells) {
        std::vector<std::string> choices;
        if (cell->getRow()->getIndex() == 0 || !cell->m_isEditable || !cell->isEnabled()) continue;
        // Takes the last choice where a cell offers a list, and otherwise a number used for no
        // other cell, so that values which return to the wrong place are noticed.
        edit(cell, cell->getDDVals(choices) ? choices.back() : std::to_string(++number));
    }
    book.calculate();
    // Calculates before describing, so that computed cells are compared in the same state before
    // and after.
    const auto values = [] {
        EXPECT_TRUE(QELECalculationMgr::getGlobal().fullCalculate());
        return describeCells();
    };
    const auto saved = values();
    version.write();

    // Drops the book with the entered values, so that they can only return from the file.
    QELEBookMgr::getGlobal().closeProject();
    ASSERT_TRUE(version.parse());
    version.apply();
    EXPECT_EQ(values(), saved);
}

}  // namespace
