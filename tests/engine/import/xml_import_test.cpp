#include "engine/import/xml_import.h"

#include <boost/algorithm/string/replace.hpp>
#include <fstream>
#include <iterator>

#include "tests/support/device_book.h"
#include "tests/support/files.h"
#include "tests/support/tab_cases.h"

namespace {

using TabType = QELEEnums::TabType;

class XmlImport : public testing::Test {
  protected:
    static std::string sample(std::string const& name) {
        std::ifstream file(std::string(std::getenv("HUX_DATADIR")) + "/imports/" + name);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    std::string fileOf(std::string const& text) const {
        const std::string path = (m_directory / "import.xml").string();
        std::ofstream(path) << text;
        return path;
    }
    // A new workbook from an export, as the front end gets it.
    void importExport(std::string const& text) {
        QELEBookMgr::getGlobal().closeProject();
        EXPECT_TRUE(QELEXmlImport().importZamFile(fileOf(text), false));
        m_book.calculate();
    }
    // Clocks and blocks without a device.
    void importBlocks(std::string const& blocks) {
        importExport("<POWERDATA><BLOCKDETAILS><BYTYPE>" + blocks + "</BYTYPE></BLOCKDETAILS></POWERDATA>");
    }

    static std::vector<QELECell*> cells() {
        std::vector<QELECell*> cells;
        for (QELETable const* table : QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTables()) {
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

    TemporaryDirectory m_directory;
    DeviceBook m_book{"klaa2100"};
};

TEST_F(XmlImport, AnExportFillsTheWorkbookAsIfEnteredByHand) {
    importExport(sample("radio_unit.xml"));
    EXPECT_EQ(QELEPartSelection::getGlobal()->getSelectedDeviceName(), "klab3600-pkga3100-2MP-e-S-es1");
    checkLines(R"(
        SUMMARY.ENV_HEADER[1]             -> ENV_VAL=85
        POWER_DESIGN.POWER_DESIGN[VCCINT] -> VOLTAGE=0.8
        CLOCK.CLOCK_CONFIGURATION[radio]  -> FANOUT=1200000 CLKMGR_TYPE=ZCM MULT_COUNTER=24
        BRAM.BRAM_CONFIGURATION[1]        -> TOGGLE_RATE=0.25 PORT_A_CLOCK='491.5 MHz (radio)'
    )",
               true);

    const std::vector<std::string> imported = texts();
    std::vector<float> numbers;
    std::vector<bool> isInput;  // which may depend on other inputs
    for (QELECell* cell : cells()) {
        numbers.push_back(valueOf<float>(cell));
        isInput.push_back(cell->m_isEditable && cell->isEnabled());
    }

    QELEBookMgr::getGlobal().closeProject();
    QELEPartSelection::getGlobal()->redrawTabs();
    m_book.calculate();
    const std::vector<QELECell*> entered = cells();
    ASSERT_EQ(entered.size(), imported.size());
    for (std::size_t i = 0; i < entered.size(); ++i) {
        if (!isInput[i]) continue;
        if (entered[i]->getCellType() == QELEEnums::CellType::FLOAT) {
            edit(entered[i], numbers[i]);
        } else {
            edit(entered[i], imported[i]);
        }
    }
    m_book.calculate();
    for (std::size_t i = 0; i < entered.size(); ++i) {
        EXPECT_EQ(valueOf<std::string>(entered[i]), imported[i]) << QELEUID(entered[i]).describe();
    }
}

// Every block of the device draws power, and so does the array of the device that has one.
TEST_F(XmlImport, EveryBlockArrives) {
    const std::string text = sample("radio_unit.xml");
    for (std::string device : {"KLAB3600", "KLAA2100"}) {
        importExport(boost::replace_all_copy(text, "KLAB3600", device));
        QELEBook const& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
        for (unsigned number = 0; number < book.getTabCount(); ++number) {
            QELETab* tab = book.getTab(number);
            if (!tab || !tab->getTable(&QELETab::m_PowerTable)) continue;
            float watts = 0;
            EXPECT_TRUE(!tab->getTabActivePower(watts) || watts > 0.001f) << device << tab->getTypeAsStr();
        }
    }
}

TEST_F(XmlImport, OtherFilesChangeNothing) {
    const std::vector<std::string> before = texts();
    const std::string device = QELEPartSelection::getGlobal()->getSelectedDeviceName();
    const auto unknownPart = R"(<POWERDATA><ENVIRONMENT><DEVICE part="KLZZ9" package="PKGA3100"/></ENVIRONMENT>
                                <BLOCKDETAILS/></POWERDATA>)";
    for (std::string text : {"", "<OTHER/>", "<POWERDATA/>", "<POWERDATA data='Vexel'/>", unknownPart}) {
        const std::string path = text.empty() ? (m_directory / "missing.xml").string() : fileOf(text);
        EXPECT_FALSE(QELEXmlImport::isZamFile(path)) << text;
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
    checkLines(R"(
        CLOCK.CLOCK_CONFIGURATION[1] -> CLOCK_TAG='322.27 MHz (a)' CLKMGR_NAME=m1 CLKMGR_TYPE=ZCM FANOUT=1 CLK0DIV=9
        CLOCK.CLOCK_CONFIGURATION[2] -> CLOCK_TAG='50 MHz (b)' CLKMGR_NAME=m2 FANOUT=20000
        CLOCK.CLOCK_CONFIGURATION[3] -> NAME='' CLKMGR_NAME=''
        BRAM.BRAM_CONFIGURATION[1]   -> PORT_A_CLOCK='322.27 MHz (a)' PORT_B_CLOCK='50 MHz (b)' TOGGLE_RATE=0.125
        BRAM.BRAM_CONFIGURATION[2]   -> PORT_A_CLOCK='7 MHz (gone)' TOGGLE_RATE=0
    )",
               true);
}

}  // namespace
