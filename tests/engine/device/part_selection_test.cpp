/*
 * Checks the nine linked drop-downs that pick a part out of a catalogue, and the tabs that the
 * picked part makes visible. Fetching a list also settles the current value of its drop-down, so
 * several tests fetch all nine in order before they choose anything. A choice then corrects the
 * drop-downs after it. Asking for the selected device's name also updates the tabs of the global
 * workbook when the device or package has changed.
 */
#include "engine/device/part_selection.h"

#include <gmock/gmock.h>

#include <boost/algorithm/string/replace.hpp>

#include "engine/core/book.h"
#include "models/catalogue/parts.h"
#include "tests/support/coefficient_files.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using Texts = QELEPartSelection::Texts;
using TabType = QELEEnums::TabType;

namespace {

CoefficientFiles files;
// Initialised before the tests run, and after files, which stands above it in the same source.
// Some entries serve an edge case: klaa2100 is a prefix of klaa21000, one part has no es1 ending,
// and the resources hold a zero, a negative count and GADGET, which is no tab type.
auto const& catalogue = files.write("QELMKelvraPartsData", R"(
    DEVICE_TO_FAMILY_MAP = { KLAA = "Lumora Avoca Series"; KLAB = "Lumora Brevo Series"; KLAC = "Lumora Brevo Series"; };
    DEVICE_CORE_VOLTAGE_MAP = { LP = "0.70V"; MP = "0.80V"; };
    FAMILY_TO_DEFAULT_DEVICE = { AVOCA_DATA = "klaa2100_pkgb_2_LP_e_S_es1"; BREVO_DATA = "klab3_pkgy_1_MP_e_S_es1"; };
    DEVICE_DATA = {
        AVOCA_DATA = {
            klaa1200_pkga_1_LP_e_S_es1 = "Yes";
            klaa21000_pkgc_1_LP_e_S_es1 = "Yes";
            klaa2100_pkgb_1_LP_e_S_es1 = "Yes";
            klaa2100_pkgb_2_LP_e_L_es1 = "Yes";
            klaa2100_pkgb_2_LP_e_S_es1 = "Yes";
            klaa2100_pkgb_2_MP_i_S = "Yes";
        };
        BREVO_DATA = { klab1_pkgx_1_MP_e_S_es1 = "Yes"; klab3_pkgy_1_MP_e_S_es1 = "Yes"; };
    };
    RESOURCE_DATA = {
        klaa1200_pkga = { DSP = 2; };
        klaa2100_pkgb = { BRAM = 4; DSP = 0; LUT = 1000; JRAM = -1; VCU = 1; GADGET = 3; };
    };
)");

// The values are the drop-down numbers passed to the selection, 0 to 8, so the order must stay as
// it is.
enum DropDown { Family, Device, Package, SpeedGrade, VoltageRange, TempGrade, StaticScreen, CoreVoltage, Process };

struct PartSelection : testing::Test {
    QELEPartSelection selection;

    // The book manager is global and outlives the fixture, so a book left by the previous test is
    // closed first.
    PartSelection() { QELEBookMgr::getGlobal().closeProject(); }

    Texts values(int dropDown) {
        Texts result;
        selection.getDeviceSelectionValues(dropDown, result);
        return result;
    }
    std::string current(int dropDown) {
        Texts result;
        const int index = selection.getDeviceSelectionValues(dropDown, result);
        // An index of -1 becomes a huge size here, so at() throws and the test fails instead of
        // reading outside the list.
        return result.at(static_cast<std::size_t>(index));
    }
    Texts fetchAll() {
        Texts result;
        for (int dropDown = Family; dropDown <= Process; ++dropDown) result.push_back(current(dropDown));
        return result;
    }
    // The tabs that are shown, in the order of the workbook.
    Texts shownTabs() {
        Texts result;
        QELEBook const& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
        for (unsigned number = 0; number < book.getTabCount(); ++number) {
            QELETab const* const tab = book.getTab(number);
            if (tab != nullptr && tab->isEnabled()) result.push_back(tab->getTypeAsStr());
        }
        return result;
    }
};

TEST_F(PartSelection, BeginsWithTheDefaultPart) {
    EXPECT_EQ(selection.getCurrentSetting("Device"), "klaa2100");
    EXPECT_EQ(selection.getCurrentSetting("Family"), "");
    EXPECT_THAT(fetchAll(),
                ElementsAre("Lumora Avoca Series", "klaa2100", "pkgb", "2", "LP", "e", "S", "0.70V", "Maximum"));
    EXPECT_EQ(selection.getSelectedDeviceName(), "klaa2100-pkgb-2LP-e-S-es1");

    EXPECT_THAT(values(Family), ElementsAre("Lumora Avoca Series", "Lumora Brevo Series", "Lumora Brevo Series"));
    EXPECT_THAT(values(Device), ElementsAre("klaa1200", "klaa21000", "klaa2100"));
    EXPECT_THAT(values(Package), ElementsAre("pkgc", "pkgb")) << "klaa2100 also begins klaa21000";
    EXPECT_THAT(values(SpeedGrade), ElementsAre("1", "2"));
    EXPECT_THAT(values(VoltageRange), ElementsAre("LP", "MP"));
    EXPECT_THAT(values(StaticScreen), ElementsAre("L", "S"));
}

TEST_F(PartSelection, ACoreVoltageThatIsAskedForFirstIsNotMissing) {
    testing::internal::CaptureStdout();
    EXPECT_THAT(values(CoreVoltage), ElementsAre(""));
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");
    EXPECT_EQ(fetchAll()[CoreVoltage], "0.70V");
}

TEST_F(PartSelection, BeginsWithAFamilyThatTheCatalogueHasPartsOf) {
    const boost::filesystem::path file = files.root() / "powercfg/kelvra/QELMKelvraPartsData.cfg";
    const std::string complete = readFile(file);
    // The first change leaves the klaa devices without a family, the second leaves their family
    // without parts. The brace in the second pattern matters, because AVOCA_DATA also stands
    // earlier, among the default devices.
    for (auto const& [entry, other] : {std::pair("KLAA = ", "KLAZ = "), {"AVOCA_DATA = {", "OTHER_DATA = {"}}) {
        writeFile(file, boost::replace_first_copy(complete, entry, other));
        // The catalogue is kept in memory and has to be reset before the rewritten file is read.
        QELMKelvraPartsData::getMutableGlobal().reset();
        selection = {};
        selection.resetDeviceSelectionToDefault();
        EXPECT_THAT(fetchAll(),
                    ElementsAre("Lumora Brevo Series", "klab3", "pkgy", "1", "MP", "e", "S", "0.80V", "Maximum"));
    }
    // The other tests share this file, so the full text goes back and the changed copy in memory
    // is dropped.
    writeFile(file, complete);
    QELMKelvraPartsData::getMutableGlobal().reset();
}

TEST_F(PartSelection, AChoiceCorrectsTheDropDownsAfterIt) {
    fetchAll();
    // For klaa2100 in pkgb with speed grade 2, the one MP part is klaa2100_pkgb_2_MP_i_S. The
    // temperature grade therefore moves from e to i and the core voltage from 0.70V to 0.80V,
    // while the earlier drop-downs stay.
    EXPECT_TRUE(selection.setDeviceSelectionCurrentValue(VoltageRange, "MP"));
    EXPECT_THAT(fetchAll(),
                ElementsAre("Lumora Avoca Series", "klaa2100", "pkgb", "2", "MP", "i", "S", "0.80V", "Maximum"));
    selection.setDeviceSelectionCurrentValue(Device, "klaa1200");
    EXPECT_THAT(fetchAll(),
                ElementsAre("Lumora Avoca Series", "klaa1200", "pkga", "1", "LP", "e", "S", "0.70V", "Maximum"));
    EXPECT_TRUE(selection.isCurrentSettingValid(Device, "klaa2100"));
    EXPECT_FALSE(selection.isCurrentSettingValid(Device, "klab1"));
}

TEST_F(PartSelection, AnotherFamilyBeginsWithItsFirstDeviceAndTheWorstCase) {
    fetchAll();
    selection.setDeviceSelectionCurrentValue(Process, "Typical");
    // Choosing the family that is already current keeps the process, so Typical stays first in its
    // list. A different family puts Maximum back and starts with klab1, the first device listed,
    // not with its default device klab3.
    selection.setDeviceSelectionCurrentValue(Family, "Lumora Avoca Series");
    EXPECT_THAT(values(Process), ElementsAre("Typical", "Maximum"));
    selection.setDeviceSelectionCurrentValue(Family, "Lumora Brevo Series");
    EXPECT_THAT(fetchAll(),
                ElementsAre("Lumora Brevo Series", "klab1", "pkgx", "1", "MP", "e", "S", "0.80V", "Maximum"));
    EXPECT_THAT(values(Process), ElementsAre("Maximum", "Typical"));
}

TEST_F(PartSelection, ValuesFromElsewhere) {
    EXPECT_FALSE(selection.setDeviceSelectionCurrentValue(SpeedGrade, "1")) << "never fetched";
    fetchAll();
    selection.restoreSetting("Process", "Slow");
    EXPECT_THAT(values(Process), ElementsAre("Slow"));
    selection.restoreSetting("Process", "");
    EXPECT_THAT(values(Process), ElementsAre("Maximum", "Typical")) << "saved before the list was fetched";
    // A restored setting is taken unchecked: an unknown family offers no devices until the family
    // list is fetched again and falls back to its first entry.
    selection.restoreSetting("Family", "Unknown");
    EXPECT_THAT(values(Device), IsEmpty());
    EXPECT_EQ(current(Family), "Lumora Avoca Series");
    EXPECT_TRUE(selection.setDeviceSelectionCurrentValue(CoreVoltage, "0.70"));
    EXPECT_EQ(selection.getCurrentSetting("Core Voltage"), "0.70V");
    selection.restoreSetting("Voltage Range", "HP");
    EXPECT_THAT(values(CoreVoltage), ElementsAre("")) << "not in the catalogue";
    for (int outside : {-1, 9}) {
        Texts list{"x"};
        EXPECT_EQ(selection.getDeviceSelectionValues(outside, list), -1);
        EXPECT_THAT(list, ElementsAre("x"));
        EXPECT_FALSE(selection.setDeviceSelectionCurrentValue(outside, "x"));
        EXPECT_FALSE(selection.isCurrentSettingValid(outside, "x"));
    }
    EXPECT_EQ(selection.getDevice2FamilyName("xKlab9"), "Lumora Brevo Series");
    EXPECT_EQ(selection.getDevice2FamilyName("klae1"), "");
    EXPECT_EQ(selection.getDevice2FamilyName(""), "");
    // Empty pieces count when the name is split: in a_b_c__e the voltage range after c is blank,
    // so e is still the temperature grade and nothing is left for the static screen.
    EXPECT_EQ(selection.getPartSetting("Static Screen", "a_b_c__e"), "");
    EXPECT_EQ(selection.getPartSetting("Temp Grade", "a_b_c__e"), "e");
    EXPECT_EQ(selection.getPartSetting("Process", "a_b_c__e"), "");
}

TEST_F(PartSelection, TheDeviceDecidesWhichTabsAreShown) {
    fetchAll();
    testing::internal::CaptureStdout();
    selection.getSelectedDeviceName();
    EXPECT_THAT(testing::internal::GetCapturedStdout(), "Tab type is not supported: GADGET\n");
    EXPECT_THAT(shownTabs(), IsSupersetOf({"SUMMARY", "ESTIMATION", "PS", "BRAM", "POWER_DESIGN", "DEBUG"}));
    // DSP has a count of 0 and JRAM of -1; VCU is not shown either, though its count is 1. Tabs
    // without a count in the catalogue, such as SUMMARY, stay visible.
    EXPECT_THAT(shownTabs(), Not(Contains(testing::AnyOf("DSP", "JRAM", "VCU"))));

    selection.setDeviceSelectionCurrentValue(Device, "klaa1200");
    selection.setDeviceSelectionCurrentValue(Package, "pkga");
    selection.getSelectedDeviceName();
    EXPECT_THAT(shownTabs(), AllOf(Contains("DSP"), Not(Contains("BRAM"))));
    EXPECT_EQ(selection.getAvailResources("DSP"), 2);
    EXPECT_EQ(selection.getAvailResources("BRAM"), 0);

    selection.setDeviceSelectionCurrentValue(Package, "other");
    testing::internal::CaptureStdout();
    EXPECT_EQ(selection.getAvailResources("DSP"), 0);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "ERROR: Device resource data is missing for: klaa1200_other\n");
}

TEST_F(PartSelection, OnlyAnotherDeviceOrPackageRedrawsTheTabs) {
    fetchAll();
    selection.redrawTabs();
    QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    // Hides the BRAM tab by hand and asks for the name. The tab comes back only if that call
    // redraws the tabs, since klaa2100 in pkgb has 4 BRAM.
    const auto isRedrawn = [&] {
        QELETab& tab = *book.getTab(TabType::BRAM);
        tab.setIsEnabled(false);
        selection.getSelectedDeviceName();
        return tab.isEnabled();
    };
    EXPECT_FALSE(isRedrawn());
    selection.setDeviceSelectionCurrentValue(StaticScreen, "L");
    EXPECT_FALSE(isRedrawn());
    // Asking for the name while pkgc is selected makes that package take effect, so going back to
    // pkgb counts as a change again.
    selection.setDeviceSelectionCurrentValue(Package, "pkgc");
    selection.getSelectedDeviceName();
    selection.setDeviceSelectionCurrentValue(Package, "pkgb");
    EXPECT_TRUE(isRedrawn());
}

}  // namespace
