/*
 * Keeps the user's choice of a device as one text for each drop-down, offers the values that the
 * catalogue allows, and fits the tabs of the workbook to the result. The token drop-downs depend
 * on those before them, so fetchAllLists goes through them in order, and getValidSettings replaces
 * a choice that its list no longer holds. Changes pass through restoreSetting, which requests a
 * full calculation. The tabs follow separately: redrawTabs runs when the device and package tag
 * differs from the one of the last redraw.
 */
#include "engine/device/part_selection.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <iostream>
#include <set>
#include <sstream>

#include "engine/core/book.h"
#include "engine/core/calculation_mgr.h"
#include "engine/core/cell_state_mgr.h"
#include "models/catalogue/parts.h"

using Texts = QELEPartSelection::Texts;
using TabType = QELEEnums::TabType;

namespace {

QELMKelvraPartsData const& catalogue() { return QELMKelvraPartsData::getGlobal(); }

Texts const& dropDowns() {
    using S = QELEPartSelection;
    // The order matters: callers address a drop-down by its position here, tokenDropDowns takes
    // positions 1 to 6 as the tokens of a part name, and each list is computed after those on
    // which it depends.
    static const Texts names{S::m_familyStr,       S::m_devStr,          S::m_pkgStr,
                             S::m_spdGradeStr,     S::m_voltageRangeStr, S::m_tempGradeStr,
                             S::m_staticScreenStr, S::m_coreVoltageStr,  S::m_processStr};
    return names;
}

// The drop-downs whose values are the first tokens of a part name.
Texts const& tokenDropDowns() {
    static const Texts names(dropDowns().begin() + 1, dropDowns().begin() + 7);
    return names;
}

bool contains(Texts const& texts, std::string const& text) {
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

bool contains(std::string const& text, std::string const& part) { return text.find(part) != std::string::npos; }

// Shown for every device.
constexpr TabType COMMON_TABS[] = {TabType::DEBUG, TabType::SUMMARY,    TabType::POWER_DESIGN, TabType::ESTIMATION,
                                   TabType::LOGIC, TabType::CLOCK,      TabType::NOC_DDRMC,    TabType::IO,
                                   TabType::PS,    TabType::HARD_BLOCKS};

// Every other resource has the name of its tab.
const std::set<std::string> RESOURCES_WITHOUT_TAB{"LUT", "FF",  "LUTRAM", "SRL", "KPIO", "DNIO", "DAC",  "ADC",
                                                  "VCU", "ZCM", "KRM",    "HMC", "KPLL", "DPLL", "PCIEB"};

}  // namespace

QELEPartSelection* QELEPartSelection::getGlobal() {
    static QELEPartSelection selection;
    return &selection;
}

void QELEPartSelection::getDeviceSelectionList(Texts& names) const { names = dropDowns(); }

// Returns the position of the current value in the list, or -1 for an unknown index, which leaves
// the list as it was. Asking can change the selection, as getValidSettings replaces a value that
// is not offered.
int QELEPartSelection::getDeviceSelectionValues(int index, Texts& values) {
    if (index < 0 || index >= static_cast<int>(dropDowns().size())) return -1;
    return getValidSettings(dropDowns()[static_cast<std::size_t>(index)], values);
}

// Tells whether the selection differs from the one at the last fetch; the first fetch gives false.
// The lists themselves are thrown away: the calls are made because they fill blank settings and
// replace outdated ones.
bool QELEPartSelection::fetchAllLists() {
    if (!m_currentSettings.empty() && m_currentSettings == m_fetchedSettings) return false;
    Texts values;
    for (std::string const& name : dropDowns()) getValidSettings(name, values);
    // Taken after the loop, which may have corrected settings. Otherwise the next call would not
    // recognise the selection as fetched.
    const auto former = std::exchange(m_fetchedSettings, m_currentSettings);
    return !former.empty() && former != m_currentSettings;
}

int QELEPartSelection::getValidSettings(std::string const& name, Texts& values) {
    if (m_currentSettings.empty()) resetDeviceSelectionToDefault();
    // Adds a blank entry for a name not seen before. setDeviceSelectionCurrentValue refuses names
    // without an entry, so a list has to be fetched before its value can be set.
    std::string current = m_currentSettings[name];
    values.clear();
    if (name == m_processStr) {
        if (current.empty()) restoreSetting(name, current = m_maxStr);
        // The current value comes first and the other one after it, so the position is 0 in either
        // case.
        values.push_back(current);
        if (current == m_typStr) values.push_back(m_maxStr);
        if (current == m_maxStr) values.push_back(m_typStr);
        return 0;
    }
    if (name == m_coreVoltageStr) {
        values.push_back(getCoreVoltage());
    } else if (name == m_familyStr) {
        for (std::string const& prefix : catalogue().getCfgKeys({"DEVICE_TO_FAMILY_MAP"})) {
            const std::string family = catalogue().getDeviceToFamilyMap(prefix);
            // Offers only families for which the catalogue also has device data; without it the
            // lists that follow would be empty.
            if (!getFamilyExternal2InternalStr(family).empty()) values.push_back(family);
        }
    } else {
        values = getValidValues(name);
    }
    if (values.empty()) return 0;
    // A blank setting starts with the matching token of the family's default part.
    if (current.empty()) current = getPartSetting(name, getDefaultPart(getCurrentSetting(m_familyStr)));
    auto chosen = std::find(values.begin(), values.end(), current);
    if (chosen == values.end()) {  // an import may write it in other letters
        chosen = std::find_if(values.begin(), values.end(), [&](std::string const& value) {
            return QELMHelperUtils::toUpper(value) == QELMHelperUtils::toUpper(current);
        });
    }
    // Neither spelling was found, so the first value offered takes the place of the choice.
    if (chosen == values.end()) chosen = values.begin();
    // Writes back the catalogue's spelling, on which the lists after this one build. If nothing
    // differs, restoreSetting does nothing.
    restoreSetting(name, *chosen);
    return static_cast<int>(chosen - values.begin());
}

// What the parts of the family offer that agree with the drop-downs before this one.
Texts QELEPartSelection::getValidValues(std::string const& name) const {
    Texts chosen;
    for (std::string const& before : tokenDropDowns()) {
        if (before == name) break;
        chosen.push_back(getCurrentSetting(before));
    }
    // With device D1 chosen, the parts D1_P1_2, D1_P1_3 and D1_P2_2 offer the packages P1 and P2,
    // each once. For the device itself this text is empty, and every part of the series agrees
    // with it.
    const std::string beginning = boost::join(chosen, "_");
    const std::string series = getFamilyExternal2InternalStr(getCurrentSetting(m_familyStr));
    if (series.empty()) return {};
    Texts values;
    for (std::string const& part : catalogue().getCfgKeys({"DEVICE_DATA", series})) {
        const std::string value = getPartSetting(name, part);
        if (contains(part, beginning) && !contains(values, value)) values.push_back(value);
    }
    return values;
}

// Does not check the value against the list; the next getValidSettings for this drop-down does.
// Returns false for an unknown index or a name without an entry.
bool QELEPartSelection::setDeviceSelectionCurrentValue(int index, std::string const& value) {
    if (index < 0 || index >= static_cast<int>(dropDowns().size())) return false;
    std::string const& name = dropDowns()[static_cast<std::size_t>(index)];
    const auto current = m_currentSettings.find(name);
    if (current == m_currentSettings.end()) return false;
    // Another family starts again with the maximum process. The comparison needs the old family,
    // so it comes before the new one is stored.
    if (name == m_familyStr && current->second != value) restoreSetting(m_processStr, m_maxStr);
    restoreSetting(name, name == m_coreVoltageStr ? getCoreVoltage() : value);
    return true;
}

void QELEPartSelection::restoreSetting(std::string const& name, std::string const& value) {
    std::string& current = m_currentSettings[name];
    // getValidSettings writes back at each call, so without this test merely reading a list would
    // request a full calculation.
    if (current == value) return;
    current = value;
    QELECalculationMgr::getGlobal().requestFullCalculation();  // formulas read the selection unseen by the manager
}

// Returns an empty text if all choices were found, else a message that names those replaced. All
// choices are stored before the lists are fetched, since a list computed from a half restored
// selection could replace a choice that is in fact available.
std::string QELEPartSelection::restoreChoices(std::vector<std::pair<std::string, std::string>> const& choices) {
    for (auto const& [name, choice] : choices) restoreSetting(name, choice);
    fetchAllLists();
    std::string missing;
    for (auto const& [name, choice] : choices) {
        if (choice.empty() || name == m_coreVoltageStr) continue;  // the core voltage follows from the others
        // Upper case on both sides, because the fetch may have changed the letters to those of the
        // catalogue.
        if (QELMHelperUtils::toUpper(getCurrentSetting(name)) == QELMHelperUtils::toUpper(choice)) continue;
        missing += (missing.empty() ? "" : ", ") + name + " " + choice;
    }
    return missing.empty() ? missing : "Not in the device catalogue, and replaced: " + missing;
}

// An unknown index leaves the list empty and gives false. Unlike getValidSettings, this comparison
// is exact about upper and lower case.
bool QELEPartSelection::isCurrentSettingValid(int index, std::string const& value) {
    Texts values;
    getDeviceSelectionValues(index, values);
    return contains(values, value);
}

std::string QELEPartSelection::getCurrentSetting(std::string const& name) const {
    // Before the first selection this answers from the default part without storing anything.
    // Family and process are not tokens of a part name and come out blank.
    if (m_currentSettings.empty()) return getPartSetting(name, getDefaultPart(getDefaultFamily()));
    const auto current = m_currentSettings.find(name);
    return current == m_currentSettings.end() ? std::string() : current->second;
}

// Sets just these two; the other drop-downs are filled or corrected when their lists are fetched.
void QELEPartSelection::resetDeviceSelectionToDefault() {
    restoreSetting(m_familyStr, getDefaultFamily());
    restoreSetting(m_processStr, m_maxStr);
}

std::string QELEPartSelection::getCoreVoltage() const {
    const std::string range = getCurrentSetting(m_voltageRangeStr);  // blank until its list is fetched
    return range.empty() ? range : catalogue().DeviceCoreVoltageMap(range);
}

std::string QELEPartSelection::getDevice2FamilyName(std::string const& part) const {
    if (part.empty()) return {};
    std::string name = QELMHelperUtils::toUpper(part);
    for (char const* prefix : {"KLAA", "KLAB", "KLAC", "KLAD", "KLAE"}) {
        // Shortens the part to its prefix, the key of the family map. A part with none of these
        // prefixes is looked up by its whole name.
        if (contains(name, prefix)) name = prefix;
    }
    return QELMHelperUtils::IFERROR(catalogue().getDeviceToFamilyMap(name), "");
}

// The catalogue's key of a family, which shares one word with the name that the user sees.
std::string QELEPartSelection::getFamilyExternal2InternalStr(std::string const& family) const {
    const std::string name = QELMHelperUtils::toUpper(family);
    for (std::string const& series : catalogue().getCfgKeys({"DEVICE_DATA"})) {
        for (char const* word : {"AVOCA", "BREVO", "CANTU", "DORMA", "ESTRA"}) {
            // Only the family is put in upper case, so a series must have the word in capitals to
            // be found. An empty result means that the catalogue has no data for the family.
            if (contains(name, word) && contains(series, word)) return series;
        }
    }
    return {};
}

std::string QELEPartSelection::getDefaultPart(std::string const& family) const {
    return catalogue().getFamilyToDefaultDevice(getFamilyExternal2InternalStr(family));
}

// Steps through the tokens and their drop-downs together: for D1_P1_2 the package is P1. A name
// that is no token, or a part with too few tokens, gives an empty text.
std::string QELEPartSelection::getPartSetting(std::string const& name, std::string const& part) const {
    std::istringstream tokens(part);
    std::string token;
    for (std::string const& dropDown : tokenDropDowns()) {
        if (!std::getline(tokens, token, '_')) break;
        if (dropDown == name) return token;
    }
    return {};
}

std::string QELEPartSelection::getSelectedDeviceName() {
    // Reading the name can therefore redraw the tabs. A failure to adapt is not thrown here, but
    // kept for redrawTabsAfterDeviceChange.
    if (getDevicePkgTag() != m_lastDevicePkgTag) redrawTabs();
    // Speed grade and voltage range stand together without a dash, as in D1-P1-2M-E-S-es1.
    return getCurrentSetting(m_devStr) + "-" + getCurrentSetting(m_pkgStr) + "-" + getCurrentSetting(m_spdGradeStr) +
           getCurrentSetting(m_voltageRangeStr) + "-" + getCurrentSetting(m_tempGradeStr) + "-" +
           getCurrentSetting(m_staticScreenStr) + "-es1";
}

void QELEPartSelection::getResources(Resources& resources) const {
    resources.clear();
    const std::string device = getDevicePkgTag();
    for (std::string const& name : catalogue().getCfgKeys({"RESOURCE_DATA", device})) {
        resources[name] = catalogue().getResourceData(device, name);
    }
    if (resources.empty()) std::cout << "ERROR: Device resource data is missing for: " << device << std::endl;
}

int QELEPartSelection::getAvailResources(std::string const& name) const {
    Resources resources;
    getResources(resources);
    const auto found = resources.find(name);
    // 0 stands both for a resource that the device lacks and for one listed with none.
    return found == resources.end() ? 0 : found->second;
}

bool QELEPartSelection::hasAnyOf(Texts const& resources) const {
    return std::any_of(resources.begin(), resources.end(),
                       [this](std::string const& name) { return getAvailResources(name) != 0; });
}

void QELEPartSelection::redrawTabsAfterDeviceChange() {
    // redrawTabs always creates the summary tab, so a book without one has not been drawn yet.
    // This has to be asked before the redraw.
    const bool isNewBook = !QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(TabType::SUMMARY);
    // A kept failure forces another attempt although the tag is unchanged. Each call throws again
    // until all enabled tabs have adapted.
    if (isNewBook || m_adaptFailure || getDevicePkgTag() != m_lastDevicePkgTag) redrawTabs();
    if (m_adaptFailure) std::rethrow_exception(m_adaptFailure);
}

void QELEPartSelection::redrawTabs() {
    QELECellStateMgr::getGlobal().markBothDirty();
    QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    std::set<QELETab*> shown;
    for (TabType type : COMMON_TABS) shown.insert(book.getOrCreateTab(type));

    Resources resources;
    getResources(resources);
    for (auto const& [name, count] : resources) {
        // No tab is created for a resource with no units; one left from another device is disabled
        // below.
        if (count <= 0 || RESOURCES_WITHOUT_TAB.contains(name)) continue;
        TabType type;
        QELEEnums::string_to_enum(name, type);
        QELETab* const tab = book.getOrCreateTab(type);
        if (tab == nullptr) std::cout << "Tab type is not supported: " << name << std::endl;
        shown.insert(tab);
    }
    m_adaptFailure = nullptr;
    // Visits all tabs of the book, not just those shown, so that tabs of the former device are
    // disabled. They stay in the book and can be enabled again.
    for (unsigned number = 0; number < book.getTabCount(); ++number) {
        QELETab* const tab = book.getTab(number);
        if (!tab) continue;
        tab->setIsEnabled(shown.contains(tab));
        try {
            if (tab->isEnabled()) tab->adaptToDevice();
        } catch (...) {
            // One tab's failure does not keep the others from adapting. If several fail, the last
            // exception is kept.
            m_adaptFailure = std::current_exception();
        }
    }
    // Recorded even after a failure, so the tag alone would not cause a new attempt;
    // m_adaptFailure does.
    m_lastDevicePkgTag = getDevicePkgTag();
}
