/*
 * Checks the import of power exports and of compiler reports into the workbook, which is global
 * and shared with the device selection. An export is imported into a closed project and so starts
 * a new workbook, while a report changes the current one. Both go through a file in a temporary
 * directory, after which the workbook is calculated and its cells are compared. The expectations
 * name a tab, a table and a row by number or name, with inputs to enter before the arrow and the
 * values to find after it.
 */
#include "engine/import/xml_import.h"

#include <boost/algorithm/string/replace.hpp>
#include <set>

#include "tests/support/device_book.h"
#include "tests/support/files.h"
#include "tests/support/tab_cases.h"

namespace {

using TabType = QELEEnums::TabType;

class XmlImport : public testing::Test {
  protected:
    // HUX_DATADIR must be set, as getenv otherwise returns null, from which no string can be made.
    static std::string sample(std::string const& name) {
        return readFile(std::string(std::getenv("HUX_DATADIR")) + "/imports/" + name);
    }
    // Successive calls overwrite the same file, so a path must be used before the next text is
    // written.
    std::string fileOf(std::string const& text) const {
        writeFile(m_directory / "import.xml", text);
        return (m_directory / "import.xml").string();
    }
    // A new workbook from an export, as the front end gets it.
    void importExport(std::string const& text) {
        // Rows of an earlier import would otherwise remain and mix with the new ones.
        QELEBookMgr::getGlobal().closeProject();
        EXPECT_TRUE(QELEXmlImport().importZamFile(fileOf(text), false));
        m_book.calculate();
    }
    // Clocks and blocks without a device.
    void importBlocks(std::string const& blocks) {
        importExport("<POWERDATA><BLOCKDETAILS><BYTYPE>" + blocks + "</BYTYPE></BLOCKDETAILS></POWERDATA>");
    }

    // Lists the cells by table, row and column. The order is the same for two workbooks of the
    // same shape, so their lists can be compared by index. The pointers belong to the current book
    // and have to be fetched again once the project was closed.
    static std::vector<QELECell*> cells() {
        std::vector<QELECell*> cells;
        for (QELETable const* table : QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTables()) {
            // Row 0 is the header. The columns have no count here; the first null cell ends the
            // row.
            for (unsigned row = 1; row < table->getRowCount(); ++row) {
                for (unsigned column = 0; QELECell* cell = table->getCellAt(row, column); ++column) {
                    cells.push_back(cell);
                }
            }
        }
        return cells;
    }
    static std::vector<std::string> texts() {
        std::vector<std::string> texts;
        for (QELECell* cell : cells()) texts.push_back(valueOf<std::string>(cell));
        return texts;
    }

    // Makes two demands on a row. Each text must be the default of its column or, where the cell
    // offers choices, one of them, since an import could otherwise enter what a user cannot pick.
    // And a row with an editable, filled first cell must have a calculated number above 0.
    static void checkRow(QELETable const& table, unsigned row) {
        bool hasResult = false;
        for (unsigned column = 0; QELECell* cell = table.getCellAt(row, column); ++column) {
            // A result is a number that cannot be edited; a positive input alone does not count.
            hasResult |=
                cell->getCellType() == QELEEnums::CellType::FLOAT && !cell->m_isEditable && valueOf<float>(cell) > 0;
            const auto text = valueOf<std::string>(cell);
            std::vector<std::string> choices;
            cell->getDDVals(choices);
            const bool isDefault = text == valueOf<std::string>(table.getHeaderRow()->getDefaultCell(column));
            EXPECT_TRUE(isDefault || choices.empty() ||
                        std::find(choices.begin(), choices.end(), text) != choices.end())
                << QELEUID(cell).describe() << text;
        }
        QELECell* name = table.getCellAt(row, 0);
        EXPECT_TRUE(hasResult || !name->m_isEditable || valueOf<std::string>(name).empty())
            << QELEUID(name).describe() << valueOf<std::string>(name);
    }
    // Imports into the current workbook. The message is compared only after a successful import,
    // and the empty default then demands that there is none. A refused import just returns false
    // for the caller to judge.
    bool importReport(std::string const& text, std::string const& message = {}) {
        QELEXmlImport import;
        const bool isImported = import.importBlockXmlFile(fileOf(text));
        EXPECT_TRUE(!isImported || import.getMessage() == message) << import.getMessage();
        m_book.calculate();
        return isImported;
    }

    TemporaryDirectory m_directory;
    // The tests start with a device that has the array, which the array reports need; klab3600 has
    // none and is selected where a test wants it.
    DeviceBook m_book{"klaa2100"};
};

TEST_F(XmlImport, AnExportFillsTheWorkbookAsIfEnteredByHand) {
    importExport(sample("radio_unit.xml"));
    EXPECT_EQ(QELEPartSelection::getGlobal()->getSelectedDeviceName(), "klab3600-pkga3100-2MP-e-S-es1");
    checkLines(R"(
        SUMMARY.ENV_HEADER[1]                   -> ENV_VAL=85
        POWER_DESIGN.POWER_DESIGN[VCCINT]       -> VOLTAGE=0.8
        CLOCK.CLOCK_CONFIGURATION[radio]        -> FANOUT=910000 CLKMGR_TYPE=ZCM MULT_COUNTER=24
        BRAM.BRAM_CONFIGURATION[sample buffers] -> TOGGLE_RATE=0.25 PORT_A_CLOCK='491.5 MHz (radio)'
        BRAM.BRAM_CONFIGURATION[sample buffers] -> PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=36
        IO.IO_SETTINGS[memory data]             -> OUTPUT_IMPEDANCE=RDRV_40
    )",
               true);

    // Remember the imported workbook as texts and numbers, because its cells are gone once the
    // project is closed.
    const std::vector<std::string> imported = texts();
    std::vector<float> numbers;
    std::vector<bool> isInput;  // which may depend on other inputs
    for (QELECell* cell : cells()) {
        numbers.push_back(valueOf<float>(cell));
        // Recorded from the finished import. In the blank workbook a cell may still be disabled
        // until another input enables it.
        isInput.push_back(cell->m_isEditable && cell->isEnabled());
    }

    // The selected device stays, so redrawing gives a blank workbook with the same tabs and
    // tables.
    QELEBookMgr::getGlobal().closeProject();
    QELEPartSelection::getGlobal()->redrawTabs();
    m_book.calculate();
    const std::vector<QELECell*> entered = cells();
    // The loops below use one index for both lists, so a difference in size has to end the test
    // here.
    ASSERT_EQ(entered.size(), imported.size());
    for (std::size_t i = 0; i < entered.size(); ++i) {
        if (!isInput[i]) continue;
        // Numbers are entered as numbers, so that no digits are lost should the text be rounded.
        if (entered[i]->getCellType() == QELEEnums::CellType::FLOAT) {
            edit(entered[i], numbers[i]);
        } else {
            edit(entered[i], imported[i]);
        }
    }
    m_book.calculate();
    for (std::size_t i = 0; i < entered.size(); ++i) {
        // Compares results as well as inputs, so an import that fills the inputs but skips a
        // dependent step is noticed.
        EXPECT_EQ(valueOf<std::string>(entered[i]), imported[i]) << QELEUID(entered[i]).describe();
    }
}

// The sample design has every block of its device; the array is another device's. What they enter is what the tabs
// offer, and each row has a result.
TEST_F(XmlImport, EveryBlockArrives) {
    // Adds the block of the array as the last one inside BYTYPE, where the sample has none.
    const std::string text = boost::replace_all_copy(sample("radio_unit.xml"), "</BYTYPE>", R"(
        <BLOCKTYPE name="VXL"><INTERFACE plStreams="32" nocStreams="8"/>
            <VXL_MODULE clk_freq="1000" num_cores="160" kernelType="Int16" int_core_load="0.7" memRate="0.2"/>
        </BLOCKTYPE></BYTYPE>)");
    // The same blocks are imported for both parts by changing the part's name in the text. A block
    // that a device lacks must do no harm there.
    for (std::string device : {"KLAB3600", "KLAA2100"}) {
        importExport(boost::replace_all_copy(text, "KLAB3600", device));
        QELEBook const& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
        for (unsigned number = 0; number < book.getTabCount(); ++number) {
            QELETab* tab = book.getTab(number);
            // Disabled tabs and those without a power table have no power to check.
            if (!tab || !tab->isEnabled() || !tab->getTable(&QELETab::m_PowerTable)) continue;
            float watts = 0;
            EXPECT_TRUE(tab->getTabActivePower(watts) && watts > 0.001f) << device << tab->getTypeAsStr();
            std::vector<std::string> rails;
            tab->readColumn(&QELETab::m_PowerTable, &QELETab::m_InternalRailColumn, rails);
            // A set drops duplicates, so equal sizes mean that no supply rail is listed twice.
            EXPECT_EQ(std::set(rails.begin(), rails.end()).size(), rails.size()) << "twice in " << tab->getTypeAsStr();
            for (unsigned index = 0; index < tab->getTableCount(); ++index) {
                QELETable const& table = *tab->getTable(index);
                for (unsigned row = 1; row < table.getRowCount(); ++row) checkRow(table, row);
            }
        }
    }
}

// Refusal comes in two forms: a missing file, a foreign root or an unknown part returns false,
// while a file that cannot be parsed throws. In both cases the cells and the device must stay as
// they were.
TEST_F(XmlImport, OtherFilesChangeNothing) {
    const std::vector<std::string> before = texts();
    const std::string device = QELEPartSelection::getGlobal()->getSelectedDeviceName();
    const auto unknownPart = R"(<POWERDATA><ENVIRONMENT><DEVICE part="KLZZ9" package="PKGA3100"/></ENVIRONMENT>
                                <BLOCKDETAILS/></POWERDATA>)";
    for (std::string text : {"", "<OTHER/>", "<POWERDATA/>", "<POWERDATA data='Vexel'/>", unknownPart}) {
        // The empty text stands for a file that does not exist. The others are well-formed XML but
        // neither an export nor a report, among them one whose data attribute is not the full
        // "Vexel Compiler".
        const std::string path = text.empty() ? (m_directory / "missing.xml").string() : fileOf(text);
        EXPECT_FALSE(QELEXmlImport().isZamFile(path)) << text;
        EXPECT_FALSE(QELEXmlImport().importZamFile(path, false)) << text;
        EXPECT_FALSE(QELEXmlImport().importBlockXmlFile(path)) << text;
    }
    const std::string damaged = fileOf("<POWERDATA>");
    EXPECT_THROW(QELEXmlImport().importZamFile(damaged, false), std::exception);
    EXPECT_THROW(QELEXmlImport().importBlockXmlFile(damaged), std::exception);
    EXPECT_EQ(texts(), before);
    EXPECT_EQ(QELEPartSelection::getGlobal()->getSelectedDeviceName(), device);
}

TEST_F(XmlImport, ClocksAndTheirManagers) {
    // Clock a refers to m1 by src and takes over its type and its divider 9. No clock refers to
    // m9. The empty CLOCK takes up no row, so b comes second, and the second list of clocks is
    // ignored, so row 3 stays empty.
    importBlocks(R"xml(
        <BLOCKTYPE name="ZCM"><ZCM name="m1" clockFreq="100" clock0Div="9"/><ZCM name="m2"/><ZCM name="m9"/></BLOCKTYPE>
        <BLOCKTYPE name="CLOCK">
            <CLOCK name="a" freq="322.265625" src="m1"/><CLOCK/><CLOCK name="b" freq="50" src="m2" Fanout="20000"/>
        </BLOCKTYPE>
        <BLOCKTYPE name="CLOCK"><CLOCK name="later list" freq="1"/></BLOCKTYPE>
        <BLOCKTYPE name="BRAM">
            <BRAM><RAMPORT name="A" clockFreq="322.265625 MHz (a)"/><RAMPORT name="B" clockFreq="50 MHz (b)"/></BRAM>
            <BRAM toggleRate="x"><RAMPORT name="A" clockFreq="7 MHz (gone)"/></BRAM>
        </BLOCKTYPE>)xml");
    // The reference "322.265625 MHz (a)" turns into the tag that the clock itself shows, 322.27
    // MHz. A reference to an unknown clock is kept as it is written. A missing toggle rate leaves
    // the default 0.125, but an unreadable one gives 0. Entering 60 for clock b then changes the
    // reference in the first BRAM row too, so it follows the clock and is no mere text.
    checkLines(R"(
        CLOCK.CLOCK_CONFIGURATION[1] -> CLOCK_TAG='322.27 MHz (a)' CLKMGR_NAME=m1 CLKMGR_TYPE=ZCM FANOUT=1 CLK0DIV=9
        CLOCK.CLOCK_CONFIGURATION[2] -> CLOCK_TAG='50 MHz (b)' CLKMGR_NAME=m2 FANOUT=20000
        CLOCK.CLOCK_CONFIGURATION[3] -> NAME='' CLKMGR_NAME=''
        BRAM.BRAM_CONFIGURATION[1]   -> PORT_A_CLOCK='322.27 MHz (a)' PORT_B_CLOCK='50 MHz (b)' TOGGLE_RATE=0.125
        BRAM.BRAM_CONFIGURATION[2]   -> PORT_A_CLOCK='7 MHz (gone)' TOGGLE_RATE=0
        CLOCK.CLOCK_CONFIGURATION[2] CLOCK_FREQUENCY=60 ->
        BRAM.BRAM_CONFIGURATION[1]   -> PORT_A_CLOCK='322.27 MHz (a)' PORT_B_CLOCK='60 MHz (b)'
    )",
               true);
}

TEST_F(XmlImport, OfSeveralClocksOfANameTheNearestIsMeant) {
    // For 321 MHz (clk) the candidates are 100 and 322.265625, and the second is nearer. Clock b
    // has exactly 321 but another name, so it must not be chosen. In the same way 100.4 leads to
    // 100.
    importBlocks(R"xml(
        <BLOCKTYPE name="CLOCK">
            <CLOCK name="clk" freq="100"/><CLOCK name="clk" freq="322.265625"/><CLOCK name="b" freq="321"/>
        </BLOCKTYPE>
        <BLOCKTYPE name="BRAM">
            <BRAM><RAMPORT name="A" clockFreq="321 MHz (clk)"/><RAMPORT name="B" clockFreq="100.4 MHz (clk)"/></BRAM>
        </BLOCKTYPE>)xml");
    checkLines("BRAM.BRAM_CONFIGURATION[1] -> PORT_A_CLOCK='322.27 MHz (clk)' PORT_B_CLOCK='100 MHz (clk)'", true);
}

// The front end sends back the names that it was sent, and reads only UTF-8.
TEST_F(XmlImport, NamesKeepTheirUmlauts) {
    // Replaces the two bytes of the letter in UTF-8 by its single byte in ISO-8859-1, as the
    // declarations below promise.
    const auto inLatin1 = [](std::string const& text) { return boost::replace_all_copy(text, "ä", "\xe4"); };
    importExport(inLatin1(R"xml(<?xml version="1.0" encoding="ISO-8859-1"?><POWERDATA><BLOCKDETAILS><BYTYPE>
        <BLOCKTYPE name="CLOCK"><CLOCK name="Empfänger" freq="100"/></BLOCKTYPE>
        <BLOCKTYPE name="LOGIC"><LOGIC clockFreq="100 MHz (Empfänger)"/></BLOCKTYPE>
    </BYTYPE></BLOCKDETAILS></POWERDATA>)xml"));
    // Clock and reference have to be converted alike, or the block would not find its clock.
    checkLines("LOGIC.LOGIC_CONFIGURATION[1] -> CLOCK='100 MHz (Empfänger)'", true);
    EXPECT_TRUE(importReport(inLatin1(R"(<?xml version="1.0" encoding="ISO-8859-1"?>
        <POWERDATA data="Vexel Compiler"><VXL><VXL_MODULE name="Empfänger"/></VXL></POWERDATA>)")));
    checkLines("VXL.VXL_ENGINE[1] -> MODULE_NAME=Empfänger", true);
}

TEST_F(XmlImport, TheDeviceItsSuppliesAndItsTemperature) {
    // Names of supplies match without regard to case and underscores: vccint is VCCINT and
    // VCCO_FIO is VCCOFIO. A source without a name or with an unknown one is passed over. The
    // empty USER_JUNCTION does not hide the junction temperature of 70.
    importExport(R"(<POWERDATA><ENVIRONMENT>
        <DEVICE part="KLAB3600" package="PKGA3100" deviceGrade="-1M" grade="Industrial" process="typical"/>
        <VOLTAGESOURCES>
            <SOURCE name="vccint" voltage="0.81"/><SOURCE voltage="0.7"/><SOURCE name="VCC_NONE" voltage="0.7"/>
            <SOURCE name="VCCO_503" voltage="2.5"/><SOURCE name="VCCO_FIO" voltage="3.3"/>
            <SOURCE name="VCCINT_IO" voltage="0.79"/>
        </VOLTAGESOURCES>
        <THERMAL><JUNCTIONTEMP value="70"/><USER_JUNCTION value=""/></THERMAL>
    </ENVIRONMENT></POWERDATA>)");
    QELEPartSelection& selection = *QELEPartSelection::getGlobal();
    const std::string device = selection.getSelectedDeviceName();
    // The "-1M" gives 1MP and "Industrial" gives the i.
    EXPECT_EQ(device, "klab3600-pkga3100-1MP-i-S-es1");
    EXPECT_EQ(selection.getCurrentSetting(QELEPartSelection::m_processStr), QELEPartSelection::m_typStr);
    checkLines(R"(
        POWER_DESIGN.POWER_DESIGN[VCCINT]   -> VOLTAGE=0.81
        POWER_DESIGN.POWER_DESIGN[VCCOFIO]  -> VOLTAGE=3.3
        POWER_DESIGN.POWER_DESIGN[VCCINTIO] -> VOLTAGE=0.79
        SUMMARY.ENV_HEADER[1]               -> ENV_VAL=70
    )",
               true);
    // Without an ENVIRONMENT the device selected before is kept.
    importExport("<POWERDATA><SMX/></POWERDATA>");
    EXPECT_EQ(selection.getSelectedDeviceName(), device);
}

TEST_F(XmlImport, TheGradeMayLeaveOutItsLastLetters) {
    for (auto const& [grade, device, message] :
         {std::tuple("-2MS", "2MP-i-S", ""),
          {"-1LL", "1LP-i-L", ""},
          {"-1L", "1LP-i-S", ""},
          {"-1l", "1LP-i-S", ""},
          {"-1", "1MP-i-S", ""},
          {"-1E", "1MP-i-S", ""},
          {"-1H", "1LHP-i-L", "Not in the device catalogue, and replaced: Voltage Range HP"},
          {"-1XL", "1LHP-i-L", "Not in the device catalogue, and replaced: Voltage Range XP"}}) {
        // Ends inside the value of deviceGrade; the grade and the closing quotation mark are added
        // in the call below.
        const std::string part = "<DEVICE part='KLAB3600' package='PKGA3100' grade='I' deviceGrade='";
        QELEXmlImport import;
        EXPECT_TRUE(import.importZamFile(
            fileOf("<POWERDATA><ENVIRONMENT>" + part + grade + "'/></ENVIRONMENT></POWERDATA>"), false));
        EXPECT_EQ(QELEPartSelection::getGlobal()->getSelectedDeviceName(),
                  "klab3600-pkga3100-" + std::string(device) + "-es1");
        EXPECT_EQ(import.getMessage(), message) << grade;
    }
}

TEST_F(XmlImport, APackageThatTheCatalogueLacksIsReplaced) {
    // A package left out is filled in silently, while one that is named but unknown is reported.
    // Both end at the same device.
    for (auto const& [package, message] :
         {std::pair("", ""), {"package='PKGZ9'", "Not in the device catalogue, and replaced: Package PKGZ9"}}) {
        QELEXmlImport import;
        EXPECT_TRUE(import.importZamFile(fileOf("<POWERDATA><ENVIRONMENT><DEVICE part='KLAB3600' deviceGrade='-2MS' " +
                                                std::string(package) + "/></ENVIRONMENT></POWERDATA>"),
                                         false));
        EXPECT_EQ(import.getMessage(), message);
        EXPECT_EQ(QELEPartSelection::getGlobal()->getSelectedDeviceName(), "klab3600-pkga3100-2MP-e-S-es1");
    }
}

TEST_F(XmlImport, BlocksWithWordsOfTheirOwn) {
    // The blocks bring no device, so they are imported for the one selected here.
    m_book.select("klab3600");
    // Rates may be percentages or fractions: 25 becomes 0.25 and 0.5 stays. A numeric sleepRate
    // switches the automatic sleep off even beside autoSleep="Enabled", and the word Auto switches
    // it on and leaves the rate empty. One QXM element describes two controllers, which become two
    // rows of the same name. The processor block is found although the element is called PSV2
    // inside a block named PSV1.
    importBlocks(R"xml(
        <BLOCKTYPE name="CLOCK"><CLOCK name="a" freq="100"/></BLOCKTYPE>
        <BLOCKTYPE name="JRAM">
            <JRAM count="1" sleepRate="25"/><JRAM/><JRAM sleepRate="0.5" autoSleep="Enabled"/><JRAM sleepRate="Auto"/>
        </BLOCKTYPE>
        <BLOCKTYPE name="IO">
            <IO numDN="0" ioStandard="LVCMOS 3.3V 8mA" inputs="4" toggleRate="25" Clock="100.0 MHz (a)"/>
            <IO ioStandard="POD 1.2V" inputs="4" ibufLowPower="High Perf" inTerm="RTT_NONE" extTerm="FP_VTT_48"/>
            <IO ioStandard="POD 1.2V" inputs="4" inTerm="RTT_40" extTerm="FP_VTT_50"/>
        </BLOCKTYPE>
        <BLOCKTYPE name="QXM"><QXM name="host" pcie0Mode="QXM_PS" pcie1Mode="QXM_CCIX" pcie1LaneWidth="4"/></BLOCKTYPE>
        <BLOCKTYPE name="QXM5"><QXM5 pcie0Mode="DMA" pcie0LinkSpeed="GEN5"/></BLOCKTYPE>
        <BLOCKTYPE name="PSV1"><PSV2>
            <LPD><PROCESSOR numCores="2" clockFreq="400" load="0.5"/><LPINTERCONNECT clockFreq="300"/></LPD>
            <FPD><MEMORY numCores="1"/></FPD>
        </PSV2></BLOCKTYPE>)xml");
    // An empty JRAM keeps its place, so the third element is found in row 3, unlike an empty
    // CLOCK. The lane width belongs to the second QXM controller and must not show in the first.
    // Parts of the processor that the file leaves out have empty cells, and a part without a load
    // gets an empty one, not that of its neighbour.
    checkLines(R"(
        JRAM.JRAM_CONFIGURATION[1] -> AUTO_SLEEP=Disabled SLEEP_RATE=0.25
        JRAM.JRAM_CONFIGURATION[3] -> AUTO_SLEEP=Disabled SLEEP_RATE=0.5
        JRAM.JRAM_CONFIGURATION[4] -> AUTO_SLEEP=Enabled SLEEP_RATE=''
        IO.IO_SETTINGS[1]          -> IO_TYPE=DN IBUF='Low Power' TOGGLE_RATE=0.25 CLOCK='100 MHz (a)'
        IO.IO_SETTINGS[2]          -> IO_TYPE=KP IBUF='High Perf' INPUT_TERM=RTT_NONE EXTERNAL_TERMINATION=48
        IO.IO_SETTINGS[3]          -> IO_TYPE=KP IBUF='Low Power' INPUT_TERM=RTT_40 EXTERNAL_TERMINATION=None
        QXM.QXM_CONFIGURATION[1]   -> QXM_NAME=host MODE=QXM_PS LINK_SPEED='' LINK_WIDTH=''
        QXM.QXM_CONFIGURATION[2]   -> QXM_NAME=host MODE=QXM_CCIX LINK_SPEED='' LINK_WIDTH=4
        QXM5.QXM5_CONFIGURATION[1] -> MODE=DMA LINK_SPEED=GEN5
        PS.LOW_POWER_DOMAIN[1]     -> ACTIVE_BLOCKS=2 CLOCK=400 LOAD=0.5
        PS.LOW_POWER_DOMAIN[2]     -> ACTIVE_BLOCKS=''
        PS.LOW_POWER_DOMAIN[4]     -> CLOCK=300 LOAD=''
        PS.FULL_POWER_DOMAIN[1]    -> ACTIVE_BLOCKS='' CLOCK=''
        PS.FULL_POWER_DOMAIN[2]    -> ACTIVE_BLOCKS=1
    )",
               true);
}

TEST_F(XmlImport, TheManagementControllerIsCompleteOrLeftOut) {
    // The answers Yes and No become the name of the interface or None, as with ospi and i2c. The
    // frequency keeps its text, 300.0.
    const std::string smx = R"(<POWERDATA><SMX psPowerMode="Linux Boot Idle" plPowerMode="Power Off" systemFreq="300.0"
        systemLoad="0.25" qspi="No" ospi="Yes" sd="yes" i2c="Yes" jtag="No"/></POWERDATA>)";
    importExport(smx);
    checkLines(R"(
        PS.SMX_HEADER[1]  -> SMX_POWER_MODE_VALUE='Linux Boot Idle'
        PS.SMX_HEADER[2]  -> SMX_POWER_MODE_VALUE='Power Off'
        PS.SMX_HEADER[4]  -> SMX_POWER_MODE_VALUE=300.0
        PS.SMX_HEADER[5]  -> SMX_POWER_MODE_VALUE=0.25
        PS.SMX_HEADER[7]  -> SMX_POWER_MODE_VALUE=OSPI
        PS.SMX_HEADER[8]  -> SMX_POWER_MODE_VALUE=None
        PS.SMX_HEADER[10] -> SMX_POWER_MODE_VALUE=I2C
        PS.SMX_HEADER[11] -> SMX_POWER_MODE_VALUE=None
    )",
               true);
    // Renaming one attribute leaves the element incomplete although the others are still readable.
    // OSPI must then not arrive either, as half a configuration would mix with the defaults.
    importExport(boost::replace_all_copy(smx, "jtag", "other"));
    EXPECT_NE(valueOf<std::string>(findCell("PS.SMX_HEADER[7]", "SMX_POWER_MODE_VALUE")), "OSPI");
}

TEST_F(XmlImport, TheReportOfTheArray) {
    EXPECT_TRUE(importReport(sample("array_compiler.xml")));
    // These values come from the sample report. VCCINT_POWER is given as a range because it is
    // calculated, and has to lie between the two numbers.
    checkLines(R"(
        VXL.VXL_ENGINE[1] -> MODULE_NAME=beam_search CORES=3 KERNEL_TYPE=Int16 MEMORY_BANKS=16 MEMORY_RW_RATE=0.19375
        VXL.VXL_ENGINE[1] -> VECTOR_LOAD=0.666667 VCCINT_POWER=0.01..1
        VXL.FREQUENCY[1]  -> VALUE=1000
        VXL.INTERFACE_ARRAY_POWER[PL]  -> NUMBER_OF_STREAMS=6
        VXL.INTERFACE_ARRAY_POWER[NoC] -> NUMBER_OF_STREAMS=2
    )",
               true);
    // Only the first module counts, and its last tile tells the type of the kernels.
    EXPECT_TRUE(importReport(R"(<POWERDATA data="Vexel Compiler"><VXL>
        <VXL_MODULE num_cores="4" interface_type="64" numPlStreams="9" numNocStreams="3">
            <TILE int_core_load="0.5" mem_rw_rate="0.5" mem_util="0.9" mem_banks="2"/>
            <TILE fp_core_load="0.3" mem_banks="x"/>
            <TILE mem_util="0.2" mem_banks="1" type="int8"/>
        </VXL_MODULE>
        <VXL_MODULE num_cores="50"><TILE int_core_load="1"/></VXL_MODULE><VXL_MODULE name="fft"/></VXL></POWERDATA>)",
                             "Only the first module was imported, not: unnamed, fft"));
    // The loads of the tiles are added and spread over the cores: (0.5 + 0.3) / 6 = 0.1333. The
    // banks are 2 + 1, as the unreadable "x" counts for nothing. The access rate is weighted by
    // banks, with mem_util standing in where mem_rw_rate is missing: (2 * 0.5 + 1 * 0.2) / 3 =
    // 0.4. The empty name also shows that beam_search from the earlier report was cleared.
    checkLines(R"(
        VXL.VXL_ENGINE[1] -> MODULE_NAME='' CORES=6 KERNEL_TYPE=Int8 MEMORY_BANKS=3 MEMORY_RW_RATE=0.4
        VXL.VXL_ENGINE[1] -> VECTOR_LOAD=0.133333
        VXL.INTERFACE_ARRAY_POWER[PL]  -> NUMBER_OF_STREAMS=0
        VXL.INTERFACE_ARRAY_POWER[NoC] -> NUMBER_OF_STREAMS=3
    )",
               true);
    // A report without a module is accepted and resets the row, so nothing of the previous report
    // goes on using power.
    EXPECT_TRUE(importReport(R"(<POWERDATA data="Vexel Compiler"/>)"));
    checkLines("VXL.VXL_ENGINE[1] -> CORES=0 KERNEL_TYPE=Int16 MEMORY_BANKS=0 MEMORY_RW_RATE=0 VCCINT_POWER=0", true);

    m_book.select("klab3600");
    EXPECT_FALSE(importReport(sample("array_compiler.xml"))) << "a device without an array";
}

// It replaces all controllers, but no paths below its last one.
TEST_F(XmlImport, TheReportOfTheNetwork) {
    // Enters a path by hand in row 3. The report that follows brings two paths, so this row lies
    // below its last one and must survive with its comment.
    checkLines("NOC_DDRMC.NOC_TABLE[3] DATA_PATH=PS_TO_DDR READ_BAND_WIDTH=500 USER_COMMENTS=mine -> SWITCHES=1..9",
               true);
    EXPECT_TRUE(importReport(sample("network_compiler.xml")));
    checkLines(R"(
        NOC_DDRMC.FREQUENCY[1] -> VALUE=950
        NOC_DDRMC.NOC_TABLE[1] -> MODULE_NAME=software DATA_PATH=PS_TO_DDR READ_BAND_WIDTH=2000 WRITE_BAND_WIDTH=1000
        NOC_DDRMC.NOC_TABLE[2] -> MODULE_NAME='' DATA_PATH=PL_TO_DDR READ_BAND_WIDTH=3000 WRITE_BAND_WIDTH=6000
        NOC_DDRMC.NOC_TABLE[2] -> READ_TR_SIZE=64 WRITE_TR_SIZE=64 SWITCHES=1..9 VCCSOC_POWER=0.01..1
        NOC_DDRMC.NOC_TABLE[3] -> DATA_PATH=PS_TO_DDR READ_BAND_WIDTH=500 SWITCHES=1..9 USER_COMMENTS=mine
        NOC_DDRMC.DDRMC_CONFIG[1] -> STANDARD=DDR4 ECC=Enabled TOTAL_DATA_WIDTH=72 READ_BAND_WIDTH=7680 VCCSOC=0.1..1
        NOC_DDRMC.DDRMC_CONFIG[2] -> STANDARD=LPDDR4 CHANNELS=2 TOTAL_DATA_WIDTH=32 WRITE_BAND_WIDTH=4267 VCCSOC=0.1..1
    )",
               true);
    // A path takes over what it leaves out. Channels without the names of their ports stay apart.
    EXPECT_TRUE(importReport(R"(<POWERDATA data="NOC Compiler"><NOC_ROUTES>
            <PATH master_type="VZ_NMU0" slave_type="PCIE_NSU" read_bw="1200" write_transaction_size="128"/>
            <PATH name="b"><CHANNEL/></PATH>
            <PATH master_name="m" type="Read" bandwidth="800"><CHANNEL name="0"/></PATH>
            <PATH master_name="m" type="Write" bandwidth="400"><CHANNEL name="0"/></PATH>
        </NOC_ROUTES><BLOCKTYPE name="PL"/><BLOCKTYPE name="HMC">
            <HMC mode="LPDDR4" eccUsage="Enabled" channels="2" datawidth="16" readBandWidth="700"/>
        </BLOCKTYPE></POWERDATA>)"));
    // The second path names neither ends nor sizes and repeats those of the first: 1200 and 128.
    // The two paths of m share a channel name, but without port names they are not joined, so
    // reading and writing fill separate rows. Two channels of 16 bits make a total width of 32.
    // The second controller of the earlier report is cleared, while its frequency of 950 remains
    // because this report gives none.
    checkLines(R"(
        NOC_DDRMC.FREQUENCY[1] -> VALUE=950
        NOC_DDRMC.NOC_TABLE[1] -> DATA_PATH=VEXEL_TO_QXM READ_BAND_WIDTH=1200 WRITE_BAND_WIDTH=0 READ_TR_SIZE=64
        NOC_DDRMC.NOC_TABLE[2] -> MODULE_NAME=b DATA_PATH=VEXEL_TO_QXM READ_BAND_WIDTH=1200 WRITE_TR_SIZE=128
        NOC_DDRMC.NOC_TABLE[3] -> READ_BAND_WIDTH=800 WRITE_BAND_WIDTH=0
        NOC_DDRMC.NOC_TABLE[4] -> READ_BAND_WIDTH=0 WRITE_BAND_WIDTH=400
        NOC_DDRMC.DDRMC_CONFIG[1] -> TOTAL_DATA_WIDTH=32 READ_BAND_WIDTH=700 WRITE_BAND_WIDTH=0 DATA_RATE=''
        NOC_DDRMC.DDRMC_CONFIG[2] -> STANDARD='' TOTAL_DATA_WIDTH='' VCCSOC=0
    )",
               true);
    // Builds a report that has routes but no controllers.
    const auto withRoutes = [](std::string const& routes) {
        return "<POWERDATA data='NOC Compiler'><NOC_ROUTES>" + routes + "</NOC_ROUTES></POWERDATA>";
    };
    // With a frequency alone the controller of the previous report stays in place.
    EXPECT_TRUE(importReport(withRoutes("<CLK clk_freq='900'/>")));
    checkLines("NOC_DDRMC.DDRMC_CONFIG[1] -> STANDARD=LPDDR4 TOTAL_DATA_WIDTH=32", true);
    // A path without controllers clears the old ones. It replaces the first row of the paths, and
    // b in the second row stays.
    EXPECT_TRUE(importReport(withRoutes("<PATH name='c' master_type='PS' slave_type='DDR'/>")));
    checkLines(R"(
        NOC_DDRMC.NOC_TABLE[1]    -> MODULE_NAME=c READ_BAND_WIDTH=0
        NOC_DDRMC.NOC_TABLE[2]    -> MODULE_NAME=b READ_BAND_WIDTH=1200
        NOC_DDRMC.DDRMC_CONFIG[1] -> STANDARD='' TOTAL_DATA_WIDTH='' VCCSOC=0
    )",
               true);
}

}  // namespace
